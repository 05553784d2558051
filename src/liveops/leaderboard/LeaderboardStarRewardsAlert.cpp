#include "liveops/leaderboard/LeaderboardStarRewardsAlert.h"

#include <algorithm>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/CommonItems.h"

using namespace engine;

namespace {

constexpr float kPlateWidth = 720;  // in the middle
constexpr float kFlight = 0.35f, kFlightHeight = 240;
constexpr float kSquash = 0.12f, kSpringBack = 0.16f, kRest = 0.25f;
constexpr float kCrouch = 0.55f, kCrouchDepth = 80, kBurst = 0.12f;
constexpr float kUntilShine = 0.88f, kFlash = 0.05f, kUntilRewards = 1.55f, kUntilButton = 0.25f;
constexpr float kButtonDrop = 500;  // below the rewards

struct Turn {
    float seconds, degrees;
};
constexpr Turn kShakes[] = {{0.07f, -2}, {0.1f, 2},  {0.09f, -2}, {0.08f, 2},
                            {0.07f, -2}, {0.07f, 2}, {0.07f, 0}};

Action* shake() {
    Vector<Action*> turns;
    for (const auto& [seconds, degrees] : kShakes) turns.append(RotateTo::create(seconds, degrees));
    return Sequence::create(turns);
}

}  // namespace

LeaderboardStarRewardsAlert* LeaderboardStarRewardsAlert::create(const Vector<Reward*>& rewards,
                                                                 const std::string& plate, Vec2 place,
                                                                 float width) {
    return rewards.empty() ? nullptr : createAlert<LeaderboardStarRewardsAlert>(rewards, plate, place, width);
}

LeaderboardStarRewardsAlert::LeaderboardStarRewardsAlert(const Vector<Reward*>& rewards, std::string plate,
                                                         Vec2 place, float width)
    : ClaimRewardsLayer(Reward::combineRewards(rewards)),
      plate_(std::move(plate)),
      place_(place),
      width_(width) {
    look_.sheets = {"LiveOps/Leaderboard/LeaderboardAlert", "Common/RewardNode"};
}

void LeaderboardStarRewardsAlert::runShowAlertAction(Animation) {
    showShadowLayer(true);
    createStarlightAnimation();
    flyPlate();
    growShine();
    runAction(after(kUntilRewards, [this] { showRewards(); }));
}

void LeaderboardStarRewardsAlert::flyPlate() {
    SpriteExt* const plate = put(this, frame(plate_), anchor::middle);
    const Vec2 middle = plate->getPosition(), start = layerContainer_->convertToNodeSpace(place_);
    const Vec2 above{(middle.x + start.x) / 2, std::max(start.y, middle.y) + design(kFlightHeight)};
    const float length = plate->getContentSize().width, scale = design(kPlateWidth) / length;
    const auto zoom = [scale](float seconds, float x, float y, ease::Curve curve) {
        return Ease::create(ScaleTo::create(seconds, x * scale, y * scale), std::move(curve));
    };
    plate->setPosition(start);
    plate->setScale(width_ / layerContainer_->getScale() / length);
    plate->runAction(Sequence::create(
        Together::create(BezierTo::create(kFlight, {start, above, middle}),
                         zoom(kFlight, 1, 1, ease::sineOut)),
        ScaleTo::create(kSquash, 1.08f * scale, 0.9f * scale), zoom(kSpringBack, 1, 1, ease::backOut),
        Delay::create(kRest),
        Together::create(
            zoom(kCrouch, 0.84f, 0.66f, ease::sineIn),
            Ease::create(MoveTo::create(kCrouch, middle - Vec2{0, design(kCrouchDepth)}), ease::sineIn),
            shake()),
        Together::create(zoom(kBurst, 1.18f, 1.18f, ease::sineOut), MoveTo::create(kBurst, middle),
                         FadeTo::out(kBurst)),
        RemoveSelf::create()));
}

void LeaderboardStarRewardsAlert::growShine() {
    UISpineAnimation* const shine = put(this, skeleton(kSpineShine), anchor::middle, {}, -1);
    if (!shine) return;
    shine->setAnimation("Idle", true);
    shine->setScale(0.2f);
    shine->setOpacity(0);
    shine->runAction(Sequence::create(
        Delay::create(kUntilShine),
        Together::create(Ease::create(ScaleTo::create(kCrouch, 0.6f), ease::sineIn),
                         FadeTo::create(kCrouch, 120)),
        Together::create(Ease::create(ScaleTo::create(kBurst, 0.8f), ease::sineOut), FadeTo::in(kFlash))));
}

void LeaderboardStarRewardsAlert::createTapToContinue() {
    CommonTitleItem* const button = CommonTitleItem::createWide(
        text("Common.Claim"), onClick([this] { claimMenuItemAction(this); }), 780, 100);
    put(menu_.get(), button, anchor::middle, {0, -rewardsHeight_ / 2 - kButtonDrop})
        ->showAction(kUntilButton);
}
