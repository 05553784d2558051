#include "ui/ClaimChestLayer.h"

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr float kJump = 350;
constexpr float kRise = 0.267f, kFall = 0.1f;             // of the chest
constexpr float kOpening = 0.967f, kWithoutChest = 0.7f;  // until the rewards come
constexpr float kPopFrom = -146, kPopTo = 80;
constexpr float kPopUp = 0.1f, kPopDown = 0.167f;
constexpr float kFadeOut = 0.3f, kAfterwards = 1;

}  // namespace

ClaimRestaurantMainChestLayer::~ClaimRestaurantMainChestLayer() {
    UISpineLoader::sharedInstance()->unload(kSpineRestaurantChest);
}

void ClaimRestaurantMainChestLayer::runShowAlertAction(Animation) {
    showShadowLayer(true);
    createStarlightAnimation();
    if (source_) {
        const Vec2 middle = getContentSize().corner() / 2;
        source_->setPosition(convertToNodeSpace(source_->getPosition()));
        addChildInLayer(source_, -1);
        source_->setSkin(getChestSkin());
        source_->setAnimation("Open", false);
        source_->setScale(0.4f);
        playEffect(kSoundRestaurantChest);
        source_->runAction(Together::create(
            Sequence::create(
                Ease::create(MoveTo::create(kRise, middle + Vec2{0, design(kJump)}), ease::sineOut),
                Ease::create(MoveTo::create(kFall, middle), ease::sineIn)),
            Sequence::create(Ease::create(ScaleTo::create(kRise, 1, 1.5f), ease::sineOut),
                             Ease::create(ScaleTo::create(kFall, 1), ease::sineOut))));
    }
    runAction(after(source_ ? kOpening : kWithoutChest, [this] { showRewards(); }));
}

void ClaimRestaurantMainChestLayer::showRewards() {
    showStarlightAnimation();
    Node* const rewards = addRewards();
    for (RewardNode* const node : rewardNodes_) createRewardItemShine(rewards, node->getPosition());
    showTexts();
    awaitClaim();

    const Vec2 middle = rewards->getPosition();
    rewards->setPosition(middle + design(Vec2{0, kPopFrom}));
    rewards->setScale(0.5f);
    rewards->runAction(Sequence::create(
        Ease::create(Together::create(MoveTo::create(kPopUp, middle + design(Vec2{0, kPopTo})),
                                      ScaleTo::create(kPopUp, 1.2f)),
                     ease::sineOut),
        Ease::create(Together::create(MoveTo::create(kPopDown, middle), ScaleTo::create(kPopDown, 1)),
                     ease::sineIn)));
}

void ClaimRestaurantMainChestLayer::runDismissAlertAction(Animation, bool) {
    runAction(Sequence::create(FadeTo::out(kFadeOut), Delay::create(kAfterwards),
                               Call::create([this] { dismissActionDone(); })));
}

ClaimPreregPackLayer* ClaimPreregPackLayer::create(const Vector<Reward*>& rewards) {
    UISpineAnimation* const chest = UISpineLoader::sharedInstance()->getAnimation(kSpineRestaurantChest);
    if (chest) chest->setPosition(Director::shared().getWinSize().width / 2, 0);
    return createAlert<ClaimPreregPackLayer>(rewards, chest);
}
