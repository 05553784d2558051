#include "common/CommonUtil.h"
#include "common/Constants.h"
#include "common/EventManager.h"
#include "data/player/ValueData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "framework/value/TDRandom.h"
#include "main/MainLayerBoard.h"
#include "platform/SoundManager.h"
#include "ui/BezierUtil.h"
#include "ui/RewardNode.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kLaunchTag = 8889;  // of icons that are still to leave

// So many icons fly for a reward of up to this count.
struct Crowd {
    int count, icons;
};
constexpr Crowd kCrowds[] = {{0, 4}, {1, 1}, {5, 4}, {10, 5}, {20, 6}, {50, 8}, {80, 9}};
constexpr int kLargestCrowd = 10;

constexpr float kInterval = 0.067f, kBoostInterval = 0.06f;
constexpr float kShineDelay = 0.1f, kBadgeDelay = 0.15f, kCoinsDelay = 0.484f;
constexpr float kDippingDelay = 0.267f;

// The badge with the amount
constexpr float kBadgeSwell = 0.134f, kBadgeSettle = 0.1f, kBadgeHold = 0.25f, kBadgeShrink = 0.1f;

// A coin grows and stays a moment before it flies.
constexpr float kCoinGrow = 0.167f, kCoinStay = 0.3f, kUntilCoinFlight = 0.467f, kCoinFlight = 0.5f;

// Energy and diamonds grow, dip and rise to their counter. They shrink on the last part of the way.
constexpr Vec2 kDip{0, -30};  // points, as all below
constexpr float kDippingGrow = 0.2f, kDipTime = 0.233f, kDippingRise = 0.7f;
constexpr float kDippingStay = 0.6f, kDippingShrink = 0.333f;

constexpr float kBoostScatter = 0.15f;
constexpr float kShortestBoost = 0.45f, kLongestBoost = 0.75f;
constexpr int kSlowBoost = 700, kFastBoost = 800;    // a second
constexpr float kItemRise = 300, kItemSpeed = 2600;  // design units
constexpr float kLongestItem = 0.6f, kItemFade = 0.1f;

IntervalAction* scaled(float seconds, float scale, ease::Curve curve) {
    return Ease::create(ScaleTo::create(seconds, scale), std::move(curve));
}

UISpineAnimation* animation(int fileID, Vec2 at, float scale, Node* layer,
                            int zOrder = MainLayerBoard::kZFlight) {
    UISpineAnimation* const made = UISpineLoader::sharedInstance()->getAnimation(fileID);
    if (!made) return nullptr;
    made->setAnchorPoint(anchor::middle);
    made->setPosition(at);
    made->setScale(scale);
    layer->addChild(made, zOrder);
    return made;
}

// Icons of one kind are used again.
void leave(Node* icon) {
    if (auto* const skeleton = dynamic_cast<UISpineAnimation*>(icon))
        UISpineLoader::sharedInstance()->removeAndCacheAnimation(skeleton);
    else icon->removeFromParent();
}

}  // namespace

void MainLayerBoard::collectRewardAction(Vec2 from, Reward* reward) {
    if (!reward) return;
    if (reward->getType() == kRewardItem) runCollectMergeItemAction(from, reward);
    else runCollectCurrencyAction(reward, from);
}

void MainLayerBoard::runCollectCurrencyAction(Reward* reward, Vec2 from, float delay) {
    switch (reward->getType()) {
        case kRewardCoin: return runCollectCoinsAction(reward, from, delay);
        case kRewardDiamond: return runCollectDiamondAction(reward, from, delay);
        case kRewardEnergy: return runCollectEnergyAction(reward, from, delay);
        case kRewardCookingBoost: return runCollectCookingBoostAction(reward, from, delay);
        default: return;
    }
}

// --- Places ---

// Where the counter stands when its panel has slid in.
Vec2 MainLayerBoard::getCollectIconPosition(MainPanelType type) const {
    if (!topBar_) return {};
    const Size window = Director::shared().getWinSize();
    const Vec2 shown{window.width / 2, window.height - CommonUtil::getSafeTopEdge()};
    const Vec2 slid = topPanel_->getPosition() - shown;
    return convertToNodeSpace(topBar_->getPanelIconPosition(type) - slid);
}

// --- Starts ---

int MainLayerBoard::iconsFor(int count) {
    for (const Crowd& crowd : kCrowds)
        if (count <= crowd.count) return crowd.icons;
    return kLargestCrowd;
}

void MainLayerBoard::launch(Reward* reward, Vec2 from, float delay, float interval, FlyIcon fly) {
    Vector<Action*> steps{Delay::create(delay)};
    for (int i = 0; i < iconsFor(reward->getCount()); ++i) {
        steps.append(Call::create([=, this, held = Ptr<Reward>(reward)] { (this->*fly)(held, from, i); }));
        steps.append(Delay::create(interval));
    }
    runAction(Sequence::create(steps), kLaunchTag);
}

bool MainLayerBoard::isAnythingFlying() const {
    const auto flies = [](const Node* child) {
        return child->getLocalZOrder() >= kZFlight && child->getLocalZOrder() < kZBanner;
    };
    return getActionByTag(kLaunchTag) || std::any_of(getChildren().begin(), getChildren().end(), flies);
}

void MainLayerBoard::runCollectCoinsAction(Reward* reward, Vec2 from, float delay) {
    if (!reward) return;
    UISpineAnimation* const coin = UISpineLoader::sharedInstance()->getAnimation(kSpineCoinCollection);
    if (coin) coin->setAnimation(kAwardAnimation_Idle, true);
    showGain(coin, reward->getCount(), from, delay);
    launch(reward, from, delay + kCoinsDelay, kInterval, &MainLayerBoard::createCollectCoinsAction);
}

void MainLayerBoard::showGain(Node* picture, int count, Vec2 from, float delay) {
    const Vec2 at = convertToNodeSpace(from);
    if (UISpineAnimation* const shine =
            animation(kSpineOrderSubmitShine, at, fitScale_, this, kZFlight - 1)) {
        shine->setVisible(false);
        shine->runAction(
            Sequence::create(Delay::create(delay + kShineDelay), Show::create(), Call::create([shine] {
                                 const int kind = Random::shared().between(1, 3);
                                 shine->setAnimation("Show" + std::to_string(kind), false, true);
                             })));
    }
    if (!picture) return;
    Node* const badge = Node::create();
    put(badge, picture, anchor::bottomLeft);
    TDLabelSpriteFrame* const label =
        TDLabelSpriteFrame::create("+" + std::to_string(count), "MergeGameLayer/Order/RewardNumber/");
    put(badge, label, anchor::bottomLeft, {45, -35}, kZFlight + 1)->setAnchorPoint(anchor::left);
    label->setPerfectWidth(design(130));
    badge->setPosition(at);
    badge->setScale(0);
    addChild(badge, kZFlight);
    badge->runAction(Sequence::create(
        Delay::create(delay + kBadgeDelay), scaled(kBadgeSwell, 1.2f * fitScale_, ease::sineOut),
        scaled(kBadgeSettle, fitScale_, ease::sineInOut), Delay::create(kBadgeHold),
        scaled(kBadgeShrink, 0, ease::sineIn), RemoveSelf::create()));
}

void MainLayerBoard::runCollectEnergyAction(Reward* reward, Vec2 from, float delay) {
    if (reward)
        launch(reward, from, delay + kDippingDelay, kInterval, &MainLayerBoard::createCollectEnergyAction);
}

void MainLayerBoard::runCollectDiamondAction(Reward* reward, Vec2 from, float delay) {
    if (reward)
        launch(reward, from, delay + kDippingDelay, kInterval, &MainLayerBoard::createCollectDiamondAction);
}

void MainLayerBoard::runCollectCookingBoostAction(Reward* reward, Vec2 from, float delay) {
    if (reward) launch(reward, from, delay, kBoostInterval, &MainLayerBoard::createCollectCookingBoostAction);
}

// --- Icons on their way ---

// Without an icon the reward arrives at once, so that no counter stays behind.
void MainLayerBoard::fly(Node* icon, Action* way, std::function<void()> arrive, Reward* reward) {
    if (!icon) return didCollectReward(reward);
    icon->runAction(Sequence::create(way, Show::hide(), Call::create([=, this, held = Ptr<Reward>(reward)] {
                                         arrive();
                                         didCollectReward(held);
                                         leave(icon);
                                     })));
}

void MainLayerBoard::createCollectCoinsAction(Reward* reward, Vec2 from, int index) {
    const Vec2 start =
        convertToNodeSpace(from) +
        Vec2{TDRandom::randomFloatBetween(-25, 25), TDRandom::randomFloatBetween(-20, 20)} * fitScale_;
    UISpineAnimation* const coin = animation(kSpineCoinCollection, start, 0, this);
    if (coin) coin->setAnimation("Collect", true);
    fly(
        coin,
        Together::create(
            Sequence::create(
                Delay::create(kUntilCoinFlight),
                Ease::create(MoveTo::create(kCoinFlight, getCollectCoinPosition()), ease::sineIn)),
            Sequence::create(scaled(kCoinGrow, fitScale_, ease::sineInOut), Delay::create(kCoinStay),
                             ScaleTo::create(kCoinFlight, 0.5f * fitScale_))),
        [this] { arriveAt(kMainPanelCoins); }, index == 0 ? reward : nullptr);
}

void MainLayerBoard::createCollectEnergyAction(Reward* reward, Vec2 from, int index) {
    flyDipping(kSpineEnergyCollection, kMainPanelEnergy, scatteredBelow(from), index == 0 ? reward : nullptr);
}

void MainLayerBoard::createCollectDiamondAction(Reward* reward, Vec2 from, int index) {
    flyDipping(kSpineDiamondCollection, kMainPanelDiamonds, scatteredBelow(from),
               index == 0 ? reward : nullptr);
}

void MainLayerBoard::runEnergyReturnAction(Vec2 from) {
    flyDipping(kSpineEnergyCollection, kMainPanelEnergy, convertToNodeSpace(from), nullptr);
}

Vec2 MainLayerBoard::scatteredBelow(Vec2 from) const {
    return convertToNodeSpace(from) +
           Vec2{TDRandom::randomFloatBetween(-50, 50), TDRandom::randomFloatBetween(-50, 0)} * fitScale_;
}

// Down a little, then up to the counter.
void MainLayerBoard::flyDipping(int skeleton, MainPanelType counter, Vec2 start, Reward* reward) {
    UISpineAnimation* const icon = animation(skeleton, start, 0, this);
    if (icon) icon->setAnimation("Collect", false);
    fly(
        icon,
        Together::create(
            Sequence::create(
                Delay::create(kDippingGrow),
                Ease::create(MoveTo::create(kDipTime, start + kDip * fitScale_), ease::sineOut),
                Ease::create(MoveTo::create(kDippingRise, getCollectIconPosition(counter)), ease::sineIn)),
            Sequence::create(scaled(kDippingGrow, fitScale_, ease::sineOut), Delay::create(kDippingStay),
                             ScaleTo::create(kDippingShrink, 0.6f * fitScale_))),
        [=, this] { arriveAt(counter); }, reward);
}

void MainLayerBoard::createCollectCookingBoostAction(Reward* reward, Vec2 from, int index) {
    const Vec2 start = scatteredBelow(from), target = getInventoryPosition();
    const auto speed = static_cast<float>(Random::shared().between(kSlowBoost, kFastBoost));
    const float seconds = std::clamp(start.distance(target) / speed, kShortestBoost, kLongestBoost);
    SpriteExt* const icon = frame("Common/icon_accelerate.png");
    icon->setAnchorPoint(anchor::middle);
    icon->setPosition(convertToNodeSpace(from));
    icon->setScale(1.2f * fitScale_);
    icon->setOpacity(0);
    addChild(icon, kZFlight);
    fly(
        icon,
        Sequence::create(
            Ease::create(Together::create(MoveTo::create(kBoostScatter, start), FadeTo::in(kBoostScatter)),
                         ease::sineOut),
            Ease::create(MoveTo::create(seconds, target), ease::sineIn)),
        [=, this] {
            SoundManager::playMatchVibration(false);
            playEffect(kSoundCoins);
            runStoreCookingBoostAction();
            runCollectAnimation(target, 0.8f * fitScale_);
        },
        index == 0 ? reward : nullptr);
}

// Up first, then down onto its place.
void MainLayerBoard::runCollectMergeItemAction(Vec2 from, Reward* reward) {
    if (!reward || reward->getType() != kRewardItem) return;
    const Vec2 start = convertToNodeSpace(from), target = getCollectMergeItemPosition();
    const Vec2 above{(start.x + target.x) / 2, start.y + design(kItemRise)};
    const Vec2 beside{target.x, (start.y + target.y) / 2};
    const float length = BezierUtil::getBezierLength(start, above, beside, target);
    const float seconds = std::min(length / design(kItemSpeed), kLongestItem);

    RewardNode* const icon = RewardNode::create(reward, false);
    icon->setAnchorPoint(anchor::middle);
    icon->setPosition(start);
    icon->setScale(fitScale_);
    icon->setOpacity(0);
    addChild(icon, kZFlight);
    icon->runAction(Sequence::create(
        FadeTo::in(kItemFade),
        Ease::create(Together::create(BezierUtil::createBezierToAction(above, beside, target, seconds),
                                      ScaleTo::create(seconds, 0.75f * fitScale_)),
                     ease::in(1.2f)),
        Call::create([=, this] {
            SoundManager::playMatchVibration(false);
            runCollectAnimation(target, fitScale_);
        }),
        FadeTo::out(kItemFade), RemoveSelf::create()));
}

// --- Arrivals ---

void MainLayerBoard::arriveAt(MainPanelType counter) {
    playEffect(kSoundCoins);
    SoundManager::playMatchVibration(false);
    if (topBar_) topBar_->runCollectAction(counter);
    runCollectAnimation(getCollectIconPosition(counter), fitScale_);
}

void MainLayerBoard::runCollectAnimation(Vec2 at, float scale, int zOrder) {
    UISpineAnimation* const burst = animation(kSpineCurrencyCollect, at, scale, this, zOrder);
    if (!burst) return;
    burst->setRotation(Random::shared().between(0, 360));
    burst->setAnimation("Collect", false, true);
}

void MainLayerBoard::didCollectReward(Reward* reward) {
    if (!reward) return;
    ValueData::finishDisplay(reward);
    EventManager::postUpdated(reward->getType());
}
