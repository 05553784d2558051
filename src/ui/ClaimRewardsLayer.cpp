#include "ui/ClaimRewardsLayer.h"

#include <algorithm>

#include "data/player/ValueData.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/GameParticleManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kPage{1620, 2880};
constexpr Size kPitch{380, 420};  // of the rewards
constexpr float kRewardScale = 1.3f, kFewScale = 1.35f;
constexpr int kColumns = 4;
constexpr float kTopMargin = 20, kTitleHalf = 110, kTapTop = 1200, kInfoRoom = 300;

constexpr float kFlight = 0.5f, kOpening = 1;  // of the source
constexpr float kUntilReady = 0.8f, kFadeOut = 0.3f;
constexpr float kUntilTitle = 0.1f, kUntilSubtitle = 0.15f, kUntilTap = 0.25f;

constexpr TextLook kTitle{.size = 180,
                          .color = 0xf0ff00ff,
                          .outline = 0xb93400ff,
                          .shadow = 0x9c2d02ff,
                          .shadowOffset = {0, -7},
                          .shadowBlur = 2};
constexpr float kTitleArc = 3500;
constexpr TextLook kInfo{
    .outline = 0xd65528ff, .outlineWidth = 2, .shadow = 0xc65730ff, .shadowOffset = {0, -2}};
constexpr ByLanguage kInfoSize{80,
                               {{kLanguageSimplifiedChinese, 75},
                                {kLanguageTraditionalChinese, 75},
                                {kLanguageKorean, 75},
                                {kLanguageJapanese, 75},
                                {kLanguageThai, 100}}};

}  // namespace

ClaimRewardsLayer::ClaimRewardsLayer(const Vector<Reward*>& rewards, UISpineAnimation* source, float height)
    : AlertBoard({.size = {kPage.width, height}, .perfectHeight = height}, None),
      rewards_(rewards),
      held_(rewards),
      source_(source) {}

// A window that nobody could open, or whose screen goes before the tap.
ClaimRewardsLayer::~ClaimRewardsLayer() {
    for (Reward* const reward : held_) ValueData::finishDisplay(reward);
}

// --- Showing ---

void ClaimRewardsLayer::runShowAlertAction(Animation) {
    showShadowLayer(true);
    createStarlightAnimation();
    if (source_) return openSource();
    if (UISpineAnimation* const shine = put(this, skeleton(kSpineShine), anchor::middle)) {
        shine->setScale(0.8f);
        shine->setAnimation("Idle", true);
        NodeUtil::runShowAction(shine, 0);
    }
    showRewards();
}

void ClaimRewardsLayer::openSource() {
    const Vec2 start = layerContainer_->convertToNodeSpace(source_->getPosition());
    const Vec2 middle = layerContainer_->getContentSize().corner() / 2;
    source_->setPosition(start);
    source_->setScale(source_->getScale() / layerContainer_->getScale());
    addChild(source_);
    source_->setAnimation("Show", false);
    source_->addAnimation("Open", false);
    source_->addAnimation("Opened", true);
    const Vec2 above{(start.x + middle.x) / 2, middle.y + design(200)};
    source_->runAction(Sequence::create(
        Together::create(ScaleTo::create(kFlight, 2), BezierTo::create(kFlight, {start, above, middle})),
        Delay::create(kOpening), Call::create([this] { showRewards(); })));
}

void ClaimRewardsLayer::showRewards() {
    showStarlightAnimation();
    if (Node* const particles = GameParticleManager::getInstance()->createParticleWithType(kParticleReward))
        put(this, particles, anchor::middle)->setScale(0.5f);
    NodeUtil::runShowAction(addRewards(), 0);
    showTexts();
    awaitClaim();
}

void ClaimRewardsLayer::createStarlightAnimation() {
    if (starlight_) return;
    starlight_ = skeleton(kSpineStarlight);
    if (!starlight_) return;
    starlight_->setVisible(false);
    starlight_->setPosition(getContentSize().corner() / 2);
    addChildInLayer(starlight_, -1);
}

void ClaimRewardsLayer::showStarlightAnimation() {
    if (!starlight_) return;
    starlight_->setVisible(true);
    starlight_->setAnimation("Idle", true);
}

// --- Rewards ---

Node* ClaimRewardsLayer::addRewards() {
    const int count = rewards_.size();
    const int columns = count == 5 ? 3 : kColumns;
    const int rows = std::max(count - 1, 0) / kColumns + 1;
    rewardsHeight_ = std::max(rewardsHeight_, kPitch.height * rows);

    const float top = getTitlePositionY() + 200 + kTitleHalf, bottom = rewardsHeight_ / 2 + kInfoRoom;
    stage_ = put(this, group(kPage), anchor::middle);
    stage_->setScale(std::min({1.0f, (look_.perfectHeight / 2 - kTopMargin) / top, kTapTop / bottom}));

    Node* const page = put(stage_.get(), group(kPage), anchor::middle);
    if (count < kColumns) page->setScale(kFewScale);  // subclasses scale what is answered
    Node* const rewards = put(page, group(kPage), anchor::middle);
    for (int i = 0; i < count; ++i) {
        RewardNode* const node = RewardNode::create(rewards_[i], true);
        put(rewards, node, anchor::middle, centredPlace(i, count, columns, kPitch))->setScale(kRewardScale);
        rewardNodes_.append(node);
    }
    return rewards;
}

void ClaimRewardsLayer::createRewardItemShine(Node* parent, Vec2 point) {
    UISpineAnimation* const shine = skeleton(kSpineRewardItemShine);
    if (!shine) return;
    shine->setPosition(point);
    shine->setAnimation("Idle", true);
    parent->addChild(shine, -1);
}

// --- Texts ---

float ClaimRewardsLayer::getTitlePositionY() const {
    return rewardsHeight_ / 2 + 300 + (subtitle_.empty() ? 0.0f : 250.0f);
}

void ClaimRewardsLayer::showTexts() {
    showTitle();
    showSubtitle();
    showInfo();
    createTapToContinue();
}

void ClaimRewardsLayer::showTitle() {
    const float y = getTitlePositionY() + 200;
    LocalizedLabel* const title = label(text(getTitleLocalizedKey()), kTitle, {getTitlePerfectWidth()});
    const float width = title->getContentSize().width * title->getScale() * kDesignScale;
    const float bend = width * width / (8 * kTitleArc);  // how much lower the ends hang
    title->setArched(design(kTitleArc), 1, -1);
    appear(picture("Common/rewardTitle_bg.webp", {width + 100, 0}), y - 20, kUntilTitle);
    appear(title, y + bend / 2, kUntilTitle, 1);
}

void ClaimRewardsLayer::showSubtitle() {
    if (subtitle_.empty()) return;
    LabelExt* const subtitle = createInfoLabel(subtitle_);
    subtitle->setAlignment(TextHAlignment::Center, TextVAlignment::Center);
    subtitle->setPerfectDimension(design(Size{1400, 300}));
    appear(subtitle, rewardsHeight_ / 2 + 200, kUntilSubtitle);
}

LabelExt* ClaimRewardsLayer::createInfoLabel(const std::string& text) const {
    LabelExt* const label = LabelExt::createWithLocalizationTTF(text, design(kInfoSize));
    applyLook(label, kInfo);
    label->setLineKerning(design(-10));
    return label;
}

void ClaimRewardsLayer::createTapToContinue() {
    Node* const background = put(this, picture("Common/tapToContinue_bg.webp"), anchor::middle, {0, -1280});
    Node* const hint = put(this, tapHint(), anchor::middle, {0, -1275}, 1);
    for (Node* const node : {background, hint}) NodeUtil::runShowAction(node, kUntilTap);
}

// --- Claiming ---

void ClaimRewardsLayer::awaitClaim() {
    playEffect(kSoundReward);
    runAction(after(kUntilReady, [this] { showActionDone(); }));
}

void ClaimRewardsLayer::showActionDone() {
    AlertBoard::showActionDone();
    isReady_ = isEnabled();
}

void ClaimRewardsLayer::onTouchEnded(Touch*, Event*) {
    if (!std::exchange(isReady_, false)) return;
    playEffect(kSoundButtonClick);
    claimMenuItemAction(this);
}

void ClaimRewardsLayer::claimMenuItemAction(Ref* sender) {
    if (claimCallback) claimCallback(sender);
    flyRewards();
    dismissAlert();
}

void ClaimRewardsLayer::flyRewards() {
    const Vector<Reward*> flying = std::exchange(held_, {});
    if (collectRewardCallback) {
        for (RewardNode* const node : rewardNodes_)
            collectRewardCallback(NodeUtil::convertToWorldSpace(node), node->getReward());
        return;
    }
    for (Reward* const reward : flying) ValueData::finishDisplay(reward);
}

void ClaimRewardsLayer::runDismissAlertAction(Animation, bool) {
    runAction(Sequence::create(FadeTo::out(kFadeOut), Call::create([this] { dismissActionDone(); })));
}
