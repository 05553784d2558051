#include "main/RewardFlights.h"

#include <algorithm>

#include "common/Constants.h"
#include "data/player/ValueData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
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

constexpr int kSkeletons[] = {kSpineCurrencyCollect, kSpineCoinCollection, kSpineDiamondCollection,
                              kSpineEnergyCollection, kSpineOrderSubmitShine};

IntervalAction* scaled(float seconds, float scale, ease::Curve curve) {
    return Ease::create(ScaleTo::create(seconds, scale), std::move(curve));
}

// Icons of one kind are used again.
void leave(Node* icon) {
    if (auto* const skeleton = dynamic_cast<UISpineAnimation*>(icon))
        UISpineLoader::sharedInstance()->removeAndCacheAnimation(skeleton);
    else icon->removeFromParent();
}

}  // namespace

void RewardFlights::load() {
    for (const int fileID : kSkeletons) UISpineLoader::sharedInstance()->load(fileID);
}

void RewardFlights::unload() {
    for (const int fileID : kSkeletons) UISpineLoader::sharedInstance()->unload(fileID);
}

void RewardFlights::collectRewardAction(Vec2 from, Reward* reward) {
    if (!reward) return;
    if (reward->getType() == kRewardItem) runCollectMergeItemAction(from, reward);
    else runCollectCurrencyAction(reward, from);
}

void RewardFlights::runCollectCurrencyAction(Reward* reward, Vec2 from, float delay) {
    switch (reward->getType()) {
        case kRewardCoin: return runCollectCoinsAction(reward, from, delay);
        case kRewardDiamond: return runCollectDiamondAction(reward, from, delay);
        case kRewardEnergy: return runCollectEnergyAction(reward, from, delay);
        case kRewardCookingBoost: return runCollectCookingBoostAction(reward, from, delay);
        default: return;
    }
}

// --- Starts ---

int RewardFlights::iconsFor(int count) {
    for (const Crowd& crowd : kCrowds)
        if (count <= crowd.count) return crowd.icons;
    return kLargestCrowd;
}

void RewardFlights::launch(Reward* reward, Vec2 from, float delay, float interval, FlyIcon fly) {
    Vector<Action*> steps{Delay::create(delay)};
    for (int i = 0; i < iconsFor(reward->getCount()); ++i) {
        steps.append(Call::create([=, this, held = Ptr<Reward>(reward)] { (this->*fly)(held, from, i); }));
        steps.append(Delay::create(interval));
    }
    screen_.runAction(Sequence::create(steps), kLaunchTag);
}

bool RewardFlights::isAnythingFlying() const {
    const auto flies = [](const Node* child) {
        return child->getLocalZOrder() >= kZFlight && child->getLocalZOrder() < MainLayerBoard::kZBanner;
    };
    const Vector<Node*>& children = screen_.getChildren();
    return screen_.getActionByTag(kLaunchTag) || std::ranges::any_of(children, flies);
}

void RewardFlights::runCollectCoinsAction(Reward* reward, Vec2 from, float delay) {
    if (!reward) return;
    UISpineAnimation* const coin = UISpineLoader::sharedInstance()->getAnimation(kSpineCoinCollection);
    if (coin) coin->setAnimation(kAwardAnimation_Idle, true);
    showGain(coin, reward->getCount(), from, delay);
    launch(reward, from, delay + kCoinsDelay, kInterval, &RewardFlights::createCollectCoinsAction);
}

void RewardFlights::showGain(Node* picture, int count, Vec2 from, float delay) {
    const Vec2 at = screen_.convertToNodeSpace(from);
    const float fit = screen_.getFitScale();
    if (UISpineAnimation* const shine = animate(kSpineOrderSubmitShine, at, fit, kZFlight - 1)) {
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
    place(badge, at, 0);
    badge->runAction(Sequence::create(Delay::create(delay + kBadgeDelay),
                                      scaled(kBadgeSwell, 1.2f * fit, ease::sineOut),
                                      scaled(kBadgeSettle, fit, ease::sineInOut), Delay::create(kBadgeHold),
                                      scaled(kBadgeShrink, 0, ease::sineIn), RemoveSelf::create()));
}

void RewardFlights::runCollectEnergyAction(Reward* reward, Vec2 from, float delay) {
    if (reward)
        launch(reward, from, delay + kDippingDelay, kInterval, &RewardFlights::createCollectEnergyAction);
}

void RewardFlights::runCollectDiamondAction(Reward* reward, Vec2 from, float delay) {
    if (reward)
        launch(reward, from, delay + kDippingDelay, kInterval, &RewardFlights::createCollectDiamondAction);
}

void RewardFlights::runCollectCookingBoostAction(Reward* reward, Vec2 from, float delay) {
    if (reward) launch(reward, from, delay, kBoostInterval, &RewardFlights::createCollectCookingBoostAction);
}

// --- Icons on their way ---

void RewardFlights::place(Node* icon, Vec2 at, float scale, int zOrder) {
    icon->setAnchorPoint(anchor::middle);
    icon->setPosition(at);
    icon->setScale(scale);
    screen_.addChild(icon, zOrder);
}

UISpineAnimation* RewardFlights::animate(int fileID, Vec2 at, float scale, int zOrder) {
    UISpineAnimation* const made = UISpineLoader::sharedInstance()->getAnimation(fileID);
    if (made) place(made, at, scale, zOrder);
    return made;
}

// Without an icon the reward arrives at once, so that no counter stays behind.
void RewardFlights::fly(Node* icon, Action* way, std::function<void()> arrive, Reward* reward) {
    if (!icon) return didCollectReward(reward);
    icon->runAction(Sequence::create(way, Show::hide(), Call::create([=, held = Ptr<Reward>(reward)] {
                                         arrive();
                                         didCollectReward(held);
                                         leave(icon);
                                     })));
}

void RewardFlights::createCollectCoinsAction(Reward* reward, Vec2 from, int index) {
    const float fit = screen_.getFitScale();
    const Vec2 start =
        screen_.convertToNodeSpace(from) +
        Vec2{TDRandom::randomFloatBetween(-25, 25), TDRandom::randomFloatBetween(-20, 20)} * fit;
    UISpineAnimation* const coin = animate(kSpineCoinCollection, start, 0);
    if (coin) coin->setAnimation("Collect", true);
    fly(
        coin,
        Together::create(
            Sequence::create(
                Delay::create(kUntilCoinFlight),
                Ease::create(MoveTo::create(kCoinFlight, screen_.getCollectCoinPosition()), ease::sineIn)),
            Sequence::create(scaled(kCoinGrow, fit, ease::sineInOut), Delay::create(kCoinStay),
                             ScaleTo::create(kCoinFlight, 0.5f * fit))),
        [this] { arriveAt(kMainPanelCoins); }, index == 0 ? reward : nullptr);
}

void RewardFlights::createCollectEnergyAction(Reward* reward, Vec2 from, int index) {
    flyDipping(kSpineEnergyCollection, kMainPanelEnergy, scatteredBelow(from), index == 0 ? reward : nullptr);
}

void RewardFlights::createCollectDiamondAction(Reward* reward, Vec2 from, int index) {
    flyDipping(kSpineDiamondCollection, kMainPanelDiamonds, scatteredBelow(from),
               index == 0 ? reward : nullptr);
}

void RewardFlights::runEnergyReturnAction(Vec2 from) {
    flyDipping(kSpineEnergyCollection, kMainPanelEnergy, screen_.convertToNodeSpace(from), nullptr);
}

Vec2 RewardFlights::scatteredBelow(Vec2 from) const {
    return screen_.convertToNodeSpace(from) +
           Vec2{TDRandom::randomFloatBetween(-50, 50), TDRandom::randomFloatBetween(-50, 0)} *
               screen_.getFitScale();
}

// Down a little, then up to the counter.
void RewardFlights::flyDipping(int skeleton, MainPanelType counter, Vec2 start, Reward* reward) {
    const float fit = screen_.getFitScale();
    UISpineAnimation* const icon = animate(skeleton, start, 0);
    if (icon) icon->setAnimation("Collect", false);
    fly(
        icon,
        Together::create(
            Sequence::create(
                Delay::create(kDippingGrow),
                Ease::create(MoveTo::create(kDipTime, start + kDip * fit), ease::sineOut),
                Ease::create(MoveTo::create(kDippingRise, screen_.getCollectIconPosition(counter)),
                             ease::sineIn)),
            Sequence::create(scaled(kDippingGrow, fit, ease::sineOut), Delay::create(kDippingStay),
                             ScaleTo::create(kDippingShrink, 0.6f * fit))),
        [=, this] { arriveAt(counter); }, reward);
}

void RewardFlights::createCollectCookingBoostAction(Reward* reward, Vec2 from, int index) {
    const Vec2 start = scatteredBelow(from), target = screen_.getInventoryPosition();
    const auto speed = static_cast<float>(Random::shared().between(kSlowBoost, kFastBoost));
    const float seconds = std::clamp(start.distance(target) / speed, kShortestBoost, kLongestBoost);
    SpriteExt* const icon = frame("Common/icon_accelerate.png");
    place(icon, screen_.convertToNodeSpace(from), 1.2f * screen_.getFitScale());
    icon->setOpacity(0);
    fly(
        icon,
        Sequence::create(
            Ease::create(Together::create(MoveTo::create(kBoostScatter, start), FadeTo::in(kBoostScatter)),
                         ease::sineOut),
            Ease::create(MoveTo::create(seconds, target), ease::sineIn)),
        [=, this] {
            SoundManager::playMatchVibration(false);
            MainLayerBoard::playEffect(kSoundCoins);
            runCollectAnimation(target, 0.8f * screen_.getFitScale());
        },
        index == 0 ? reward : nullptr);
}

// Up first, then down onto its place.
void RewardFlights::runCollectMergeItemAction(Vec2 from, Reward* reward) {
    if (!reward || reward->getType() != kRewardItem) return;
    const Vec2 start = screen_.convertToNodeSpace(from), target = screen_.getCollectMergeItemPosition();
    const Vec2 above{(start.x + target.x) / 2, start.y + design(kItemRise)};
    const Vec2 beside{target.x, (start.y + target.y) / 2};
    const float length = BezierUtil::getBezierLength(start, above, beside, target);
    const float seconds = std::min(length / design(kItemSpeed), kLongestItem);

    RewardNode* const icon = RewardNode::create(reward, false);
    place(icon, start, screen_.getFitScale());
    icon->setOpacity(0);
    icon->runAction(Sequence::create(
        FadeTo::in(kItemFade),
        Ease::create(Together::create(BezierUtil::createBezierToAction(above, beside, target, seconds),
                                      ScaleTo::create(seconds, 0.75f * screen_.getFitScale())),
                     ease::in(1.2f)),
        Call::create([=, this] {
            SoundManager::playMatchVibration(false);
            runCollectAnimation(target, screen_.getFitScale());
        }),
        FadeTo::out(kItemFade), RemoveSelf::create()));
}

// --- Arrivals ---

void RewardFlights::arriveAt(MainPanelType counter) {
    MainLayerBoard::playEffect(kSoundCoins);
    SoundManager::playMatchVibration(false);
    if (screen_.getTopBar()) screen_.getTopBar()->runCollectAction(counter);
    runCollectAnimation(screen_.getCollectIconPosition(counter), screen_.getFitScale());
}

void RewardFlights::runCollectAnimation(Vec2 at, float scale, int zOrder) {
    UISpineAnimation* const burst = animate(kSpineCurrencyCollect, at, scale, zOrder);
    if (!burst) return;
    burst->setRotation(Random::shared().between(0, 360));
    burst->setAnimation("Collect", false, true);
}

void RewardFlights::didCollectReward(Reward* reward) { ValueData::finishDisplay(reward); }
