#include "merge/game/EventFlights.h"

#include <algorithm>

#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/base/Random.h"
#include "liveops/leaderboard/LeaderboardItems.h"
#include "liveops/minimerge/MiniMergeItems.h"
#include "main/MainLayerBoard.h"
#include "merge/orders/MergeOrderLayer.h"
#include "platform/SoundManager.h"
#include "ui/MergeItemRes.h"
#include "ui/SeasonPassTheme.h"

using namespace engine;

namespace {

constexpr int kZIcon = 50;
constexpr float kBurst = 0.75f, kMedalBurst = 0.6f;

// --- Points of the season pass, one after the other
constexpr float kPointSize = 65, kPointGrowth = 1 / 0.7f;
constexpr float kPointInterval = 0.1f, kPointTime = 0.5f;

// --- Bats and the garden's items, out of a cloud
constexpr float kCloud = 50, kCloudTime = 0.25f, kCloudWait = 0.02f, kCloudInterval = 0.06f;
constexpr float kSpeed = 800;  // points a second
constexpr float kShortest = 0.4f, kLongest = 0.5f, kStraggle = 0.1f;
constexpr float kLanding = 0.8f;
constexpr int kFewIcons = 5, kManyIcons = 10;  // each of them; of up to so many six, else eight

// --- Medals
constexpr Vec2 kMedalCloud{25, 20};
constexpr float kMedalScale = 0.54f, kMedalLanding = 0.38f;
constexpr float kMedalWait = 0.484f, kMedalInterval = 0.067f;
constexpr float kMedalPop = 0.167f, kMedalRest = 0.3f, kMedalTime = 0.5f;

// --- An item that a harvest has brought. It rises from its tile, jumps and shakes itself, and leaves.
constexpr float kRise = 150, kRiseTime = 0.2f, kJump = 40, kJumpDrop = 20;
constexpr float kJumpTime = 0.14f, kDropTime = 0.12f, kLongestHarvest = 0.6f;
constexpr float kTilt = 0.06f, kSway = 0.12f;

float scatter(float reach) { return reach * (2 * Random::shared().unitFloat() - 1); }

IntervalAction* scaled(float seconds, float scale, ease::Curve curve) {
    return Ease::create(ScaleTo::create(seconds, scale), std::move(curve));
}

int cloudOf(int count) { return count <= kFewIcons ? count : count <= kManyIcons ? 6 : 8; }

}  // namespace

struct EventFlights::Flight {
    MergeLiveOpsPanelType panel;
    Node* icon;
    Vec2 from;
    Action* before;  // until it leaves from there
    float seconds;
    ease::Curve curve = ease::sineIn;
    Action* growth;  // on its way
    float burst = kBurst;
    std::function<void(MergeLiveOpsPanel*)> arrive = {};
    std::function<bool()> isOn = [] { return true; };  // else the event is another one and gets nothing
};

Vec2 EventFlights::landingPlace(const MergeLiveOpsPanel* panel) const {
    return screen_.convertToNodeSpace(panel->getCollectPosition());
}

// The panel may move meanwhile, since customers come and go, or hide itself.
void EventFlights::fly(const Flight& flight) {
    Node* const icon = flight.icon;
    const auto target = [this, type = flight.panel, isOn = flight.isOn] {
        return isOn() ? strip_.getLiveOpsPanel(type) : nullptr;
    };
    const auto move = [=, this, from = flight.from](float progress) {
        const MergeLiveOpsPanel* const panel = target();
        icon->setVisible(panel);
        if (panel) icon->setPosition(from + (landingPlace(panel) - from) * progress);
    };
    const auto arrive = [=, this, burst = flight.burst, tell = flight.arrive] {
        MergeLiveOpsPanel* const panel = target();
        if (!panel) return;
        MainLayerBoard::playEffect(kSoundCoins);
        screen_.flights().runCollectAnimation(landingPlace(panel), burst * screen_.getFitScale(),
                                              icon->getLocalZOrder() + 1);
        if (tell) tell(panel);
    };
    IntervalAction* const way = FloatAction::create(flight.seconds, 0, 1, move);
    icon->runAction(Sequence::create(flight.before,
                                     Together::create(Ease::create(way, flight.curve), flight.growth),
                                     Call::create(arrive), RemoveSelf::create()));
}

void EventFlights::collectSeasonPassPointsAnimation(Vec2 from, int count) {
    if (count < 1) return;
    if (!strip_.getLiveOpsPanel(kPanelSeasonPass)) return current::seasonPass().didSyned();
    const auto isOn = [season = current::seasonPass().getSeasonKey()] {
        return current::seasonPass().getSeasonKey() == season;
    };
    const Vec2 start = screen_.convertToNodeSpace(from);
    for (int i = 0; i < count; ++i) {
        Node* const icon = seasonPassPoint();
        const Size size = icon->getContentSize();
        const float scale = design(kPointSize) / std::max(size.width, size.height) * screen_.getFitScale();
        screen_.flights().place(icon, start, scale, kZIcon);
        icon->setVisible(false);
        fly({.panel = kPanelSeasonPass,
             .icon = icon,
             .from = start,
             .before = Delay::create(kMergeOrderSubmitDuration + kPointInterval * i),
             .seconds = kPointTime,
             .curve = ease::sineInOut,
             .growth = scaled(kPointTime / 2, scale * kPointGrowth, ease::sineOut),
             .isOn = isOn});
    }
    screen_.runAction(after(kMergeOrderSubmitDuration + kPointTime, [=, this] {
        if (!isOn()) return;
        current::seasonPass().didSyned();
        if (auto* const panel = strip_.getLiveOpsPanel(kPanelSeasonPass)) panel->updatePanel(true);
    }));
}

void EventFlights::collectPinataPointsAnimation(Vec2 from, int count, float delay) {
    scatterToPanel(kPanelPinataParty, from, count, delay,
                   [] { return frame("PinataPartyPanel/icon_bat.png"); });
}

void EventFlights::collectMiniMergeItemAnimation(Vec2 from, int itemLevel, int count, float delay) {
    scatterToPanel(kPanelMiniMerge, from, count, delay,
                   [itemLevel] { return itemPicture(kItemMiniMerge, itemLevel); });
}

// The first one brings them all.
void EventFlights::scatterToPanel(MergeLiveOpsPanelType type, Vec2 from, int count, float delay,
                                  const std::function<Node*()>& createIcon) {
    const MergeLiveOpsPanel* const panel = strip_.getLiveOpsPanel(type);
    if (count < 1 || !panel) return;
    const Vec2 start = screen_.convertToNodeSpace(from), target = landingPlace(panel);
    for (int i = 0; i < cloudOf(count); ++i) {
        Node* const icon = createIcon();
        const float scale = screen_.getFitScale() * icon->getScale();
        screen_.flights().place(icon, start, scale, kZIcon);
        icon->setVisible(false);
        const Vec2 beside = start + Vec2{scatter(kCloud), scatter(kCloud)} * screen_.getFitScale();
        const float seconds = std::clamp(beside.distance(target) / kSpeed, kShortest, kLongest) +
                              kStraggle * Random::shared().unitFloat();
        fly({.panel = type,
             .icon = icon,
             .from = beside,
             .before = Sequence::create(Delay::create(delay), Show::create(),
                                        Ease::create(MoveTo::create(kCloudTime, beside), ease::sineOut),
                                        Delay::create(kCloudWait + kCloudInterval * i)),
             .seconds = seconds,
             .growth = ScaleTo::create(seconds, kLanding * scale),
             .arrive = [i, type](MergeLiveOpsPanel* reached) {
                 if (i == 0) reached->updatePanel(type == kPanelMiniMerge);
             }});
    }
}

// Each carries its share, and the panel counts them as they land.
void EventFlights::collectChefMedalsAnimation(Vec2 from, int count, float delay) {
    auto* const panel = static_cast<LeaderboardPanel*>(strip_.getLiveOpsPanel(kPanelLeaderboard));
    if (count < 1 || !panel) return;
    panel->beginCollect(count);
    const auto createMedal = [] {
        Node* const medal = frame("LeaderboardEntry/medal.png");
        medal->setScale(kMedalScale);
        return medal;
    };
    screen_.flights().showGain(createMedal(), count, from, delay);

    const int round = current::leaderboard().getRound(), medals = RewardFlights::iconsFor(count);
    const float scale = screen_.getFitScale();
    for (int i = 0; i < medals; ++i) {
        const int share = count / medals + (i < count % medals ? 1 : 0);
        const Vec2 start =
            screen_.convertToNodeSpace(from) + Vec2{scatter(kMedalCloud.x), scatter(kMedalCloud.y)} * scale;
        Node* const medal = createMedal();
        screen_.flights().place(medal, start, 0);
        fly({.panel = kPanelLeaderboard,
             .icon = medal,
             .from = start,
             .before = Sequence::create(Delay::create(delay + kMedalWait + kMedalInterval * i),
                                        scaled(kMedalPop, kMedalScale * scale, ease::sineInOut),
                                        Delay::create(kMedalRest)),
             .seconds = kMedalTime,
             .growth = ScaleTo::create(kMedalTime, kMedalLanding * scale),
             .burst = kMedalBurst,
             .arrive =
                 [share, round](MergeLiveOpsPanel* reached) {
                     SoundManager::playMatchVibration(false);
                     static_cast<LeaderboardPanel*>(reached)->finishCollect(share, round);
                 },
             .isOn = [round] { return current::leaderboard().getRound() == round; }});
    }
}

void EventFlights::produceMiniMergeItemAnimation(Vec2 from) {
    auto* const panel = static_cast<MiniMergePanel*>(strip_.getLiveOpsPanel(kPanelMiniMerge));
    if (!panel) return;
    panel->beginCollect();
    const float scale = screen_.getFitScale();
    const auto up = [scale](float length) { return Vec2{0, design(length) * scale}; };
    const Vec2 start = screen_.convertToNodeSpace(from), above = start + up(kRise);
    const float distance = above.distance(landingPlace(panel));
    const float seconds = std::clamp(distance / kSpeed, kShortest, kLongestHarvest);
    Node* const icon = itemPicture(kItemMiniMerge, 1);
    screen_.flights().place(icon, start, scale / 2, kZIcon);

    Action* const rise = Ease::create(
        Together::create(MoveTo::create(kRiseTime, above), ScaleTo::create(kRiseTime, 1.2f * scale)),
        ease::sineInOut);
    Action* const shake = Sequence::create(RotateBy::create(kTilt, 5), RotateBy::create(kSway, -10),
                                           RotateBy::create(kSway, 10), RotateBy::create(kTilt, -5));
    Action* const jump = Sequence::create(
        Together::create(MoveBy::create(kJumpTime, up(kJump)), ScaleTo::create(kJumpTime, 1.3f * scale)),
        Together::create(MoveBy::create(kDropTime, up(-kJumpDrop)),
                         ScaleTo::create(kDropTime, 1.2f * scale)));
    fly({.panel = kPanelMiniMerge,
         .icon = icon,
         .from = above + up(kJump - kJumpDrop),
         .before = Sequence::create(rise, Together::create(shake, jump)),
         .seconds = seconds,
         .growth = Sequence::create(Delay::create(seconds), Call::create([held = Ptr(panel)] {
                                        held->finishCollect();  // also when it has hidden itself
                                    }))});
}
