#include "merge/game/KitchenFlights.h"

#include <algorithm>
#include <string>

#include "data/Current.h"
#include "data/merge/MergeTempInventoryData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/base/Random.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/value/TDRandom.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeTopPanel.h"
#include "merge/orders/MergeOrderLayer.h"
#include "platform/SoundManager.h"
#include "ui/BezierUtil.h"
#include "ui/MergeItemRes.h"
#include "ui/NodeUtil.h"
#include "ui/RewardNode.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// --- Items on their way to the reward queue
constexpr float kQueueScale = 0.9f, kBurst = 0.75f;
constexpr float kIconSpeed = 700, kShortestIcon = 0.4f, kLongestIcon = 0.6f;  // points a second
constexpr int kSlowItem = 700, kFastItem = 800;
constexpr float kShortestItem = 0.3f, kLongestItem = 0.5f;
constexpr float kJump = 0.25f, kFirstWait = 0.01f, kInterval = 0.04f;

// --- The chef's hat. It grows out of a picture of 0.38 its size.
constexpr float kHatScale = 1 / 0.38f, kAreaScale = 0.35f / 0.38f;
constexpr Vec2 kAreaJump{245, 400}, kButtonJump{-16, -490};
constexpr float kAreaJumpTime = 0.334f, kAreaFlight = 0.5f, kUntilAreaSound = 0.1f;
constexpr float kButtonJumpTime = 0.267f, kButtonFlight = 0.533f;
constexpr float kDigitsWidth = 60, kDigitsRise = 7;  // less than the hat's width

Node* createHat(int level) {
    SpriteExt* const hat = frame("MergeGameLayer/chef_hat_orange.png");
    TDLabelSpriteFrame* const digits =
        TDLabelSpriteFrame::create(std::to_string(level), "MergeGameLayer/ChefHatNumber/");
    put(hat, digits, anchor::middle, {0, kDigitsRise});
    digits->setPerfectWidth(hat->getContentSize().width - design(kDigitsWidth));
    return hat;
}

}  // namespace

KitchenFlights::KitchenFlights(MergeGameLayer& kitchen) : RewardFlights(kitchen), kitchen_(kitchen) {}

// --- Items, to the reward queue ---

void KitchenFlights::runCollectMergeItemAction(Vec2 from, Reward* reward) {
    if (!reward || reward->getType() != kRewardItem) return;
    kitchen_.getOrderLayer()->updateTempInventoryPanel(false);
    const Vec2 start = kitchen_.convertToNodeSpace(from), target = kitchen_.getCollectMergeItemPosition();
    const float scale = kitchen_.getFitScale();
    RewardNode* const icon = RewardNode::create(reward, false);
    place(icon, start, scale);
    const float seconds = std::clamp(start.distance(target) / kIconSpeed, kShortestIcon, kLongestIcon);
    icon->runAction(Sequence::create(
        Ease::create(
            Together::create(ScaleTo::create(seconds, kQueueScale * scale), MoveTo::create(seconds, target)),
            ease::in(1.2f)),
        Call::create([=, this, held = Ptr<Reward>(reward)] {
            SoundManager::playMatchVibration(false);
            runCollectAnimation(target, kBurst * scale);
            current::queue().clearTempReward(held);
        }),
        RemoveSelf::create()));
}

// A picture for each piece; the queue takes all when the first one lands.
void KitchenFlights::onCollectItemReward(Reward* reward, Vec2 from, float delay) {
    const Vec2 start = kitchen_.convertToNodeSpace(from), target = kitchen_.getCollectMergeItemPosition();
    const float scale = kitchen_.getFitScale();
    for (int i = 0; i < reward->getCount(); ++i) {
        SpriteExt* const picture = itemPicture(reward->getItemID(), reward->getItemLevel(), scale);
        place(picture, start, picture->getScale());
        picture->setVisible(false);
        const Vec2 beside =
            start + Vec2{TDRandom::randomFloatBetween(10, 80), TDRandom::randomFloatBetween(-80, 80)} * scale;
        const float wait = kFirstWait + kInterval * i;
        const auto speed = static_cast<float>(Random::shared().between(kSlowItem, kFastItem));
        const float seconds = std::clamp(beside.distance(target) / speed, kShortestItem, kLongestItem);
        picture->runAction(
            Sequence::create(Delay::create(delay), Show::create(),
                             Ease::create(MoveTo::create(kJump, beside), ease::sineOut), Delay::create(wait),
                             Together::create(ScaleTo::create(seconds, kQueueScale * picture->getScale()),
                                              Ease::create(MoveTo::create(seconds, target), ease::sineInOut)),
                             Call::create([=, this, held = Ptr<Reward>(reward)] {
                                 runCollectAnimation(target, kBurst * scale);
                                 if (i == 0) current::queue().clearTempReward(held);
                             }),
                             RemoveSelf::create()));
    }
}

// --- The chef's hat of a new order level ---

// To the area that it opens, else to its button.
void KitchenFlights::runCollectChefHatAction(Vec2 from) {
    const int level = current::merge().getOrderLevel();
    Node* const hat = createHat(level);
    place(hat, kitchen_.convertToNodeSpace(from), kHatScale, kZFlight + 1);
    Vec2 area;
    if (kitchen_.getBoard()->getAreaLockTagWorldPosition(level, area)) flyHatToArea(hat, area);
    else flyHatToButton(hat);
}

MainChefHatMenuItem* KitchenFlights::getChefHatMenuItem() const {
    return static_cast<MergeTopPanel*>(kitchen_.getTopBar())->getChefHatMenuItem();
}

void KitchenFlights::flyHatToArea(Node* hat, Vec2 area) {
    const Vec2 jump = design(kAreaJump), above = hat->getPosition() + jump,
               target = kitchen_.convertToNodeSpace(area);
    const Vec2 beside{target.x, (target.y + above.y) / 2};
    kitchen_.delayPlayEffect(kSoundAreaUnlock, kUntilAreaSound);
    hat->runAction(Sequence::create(
        Ease::create(MoveTo::create(kAreaJumpTime, above), ease::sineOut),
        Together::create(
            Ease::create(BezierUtil::createBezierToAction(above + jump / 2, beside, target, kAreaFlight),
                         ease::sineIn),
            Ease::create(ScaleTo::create(kAreaFlight, kAreaScale), ease::sineIn)),
        Call::create([this, area] {
            getChefHatMenuItem()->updateOrderLevel(false);
            kitchen_.getBoard()->runAreaUnlockShineAction(area);
        }),
        RemoveSelf::create()));
}

void KitchenFlights::flyHatToButton(Node* hat) {
    const Vec2 target = kitchen_.convertToNodeSpace(NodeUtil::convertToWorldSpace(getChefHatMenuItem()));
    hat->runAction(Sequence::create(
        Ease::create(MoveTo::create(kButtonJumpTime, hat->getPosition() + design(kButtonJump)),
                     ease::sineOut),
        Together::create(Ease::create(MoveTo::create(kButtonFlight, target), ease::sineIn),
                         Ease::create(ScaleTo::create(kButtonFlight, 1), ease::sineIn)),
        Call::create([this] {
            MainLayerBoard::playEffect(kSoundCoins);
            getChefHatMenuItem()->runCollectAction();
        }),
        RemoveSelf::create()));
}
