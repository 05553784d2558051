// What has happened since the player last looked: new stars, chests that they open, and his way in the
// ranking.
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "liveops/leaderboard/LeaderboardAlert.h"
#include "liveops/leaderboard/LeaderboardStarRewardsAlert.h"

using namespace engine;
using current::leaderboard;

namespace {

constexpr float kUntilStars = 0.15f, kNextStar = 0.08f, kAfterStars = 0.2f;
constexpr float kStarGrow = 0.18f, kStarRest = 0.12f;
constexpr float kUnlock = 0.2f;

}  // namespace

void LeaderboardAlert::runIfStillOpen(float seconds, std::function<void()> call) {
    runAction(after(seconds, [this, call = std::move(call)] {
        if (!isDidDismiss()) call();
    }));
}

void LeaderboardAlert::showActionDone() {
    AlertBoard::showActionDone();
    if (isDidDismiss()) return;
    if (displayedStars_ < leaderboard().getStars()) runIfStillOpen(kUntilStars, [this] { lightNextStar(); });
    else showNextStarReward();
}

// --- Stars ---

void LeaderboardAlert::lightNextStar() {
    if (displayedStars_ >= leaderboard().getStars()) return showNextStarReward();
    SpriteExt* const star = stars_[displayedStars_];
    float charge = 0;
    if (UISpineAnimation* const sparks = put(star, skeleton(kSpineFlambeCount), anchor::middle, {}, 1)) {
        charge = sparks->getAnimationDuration("Charge");
        sparks->setAnimation("Charge", false, true);
    }
    SpriteExt* const lit = put(star, frame("LeaderboardAlert/star.png"), anchor::middle);
    lit->setScale(0.8f);
    lit->setOpacity(0);
    lit->runAction(
        Sequence::create(Delay::create(charge),
                         Together::create(Ease::create(ScaleTo::create(kStarGrow, 1.2f), ease::sineOut),
                                          FadeTo::in(kStarGrow)),
                         Ease::create(ScaleTo::create(kStarRest, 1), ease::sineInOut), RemoveSelf::create()));
    runIfStillOpen(charge + kStarGrow + kStarRest, [this] { didLightStar(); });
}

void LeaderboardAlert::didLightStar() {
    ++displayedStars_;
    leaderboard().didDisplayStars(displayedStars_);
    refreshStars();
    refreshChests();
    runIfStillOpen(displayedStars_ < leaderboard().getStars() ? kNextStar : kAfterStars,
                   [this] { lightNextStar(); });
}

// --- Chests ---

void LeaderboardAlert::showNextStarReward() {
    for (Chest& chest : chests_)
        if (displayedStars_ >= chest.stars && showStarReward(chest)) return;
    startRankPresentation();
}

bool LeaderboardAlert::showStarReward(Chest& chest) {
    if (isTestAlert() || !leaderboard().canClaimStarReward(round_, chest.stars)) return false;
    presentationHold_ = hold();
    if (!chest.isUnlocked) {
        unlock(chest);
        return true;
    }
    const Node* const button = chest.button;
    const Vec2 left = button->convertToWorldSpace({}),
               right = button->convertToWorldSpace({button->getContentSize().width, 0});
    const Ptr<LeaderboardStarRewardsAlert> layer =
        LeaderboardStarRewardsAlert::create(leaderboard().getStarRewards(chest.stars), chest.plateFrame,
                                            NodeUtil::convertToWorldSpace(button), right.x - left.x);
    leaderboard().claimStarReward(round_, chest.stars);
    refreshChests();
    open(layer, [this] { showNextStarReward(); });
    return true;
}

void LeaderboardAlert::unlock(Chest& chest) {
    chest.isUnlocked = true;
    chest.plate->runAction(TintTo::create(kUnlock, {255, 255, 255}));
    chest.lock->runAction(
        Together::create(Ease::create(ScaleTo::create(kUnlock, 0), ease::sineIn), FadeTo::out(kUnlock)));
    runIfStillOpen(kUnlock, [this, &chest] {
        if (!showStarReward(chest)) showNextStarReward();
    });
}

// --- The ranking ---

void LeaderboardAlert::startRankPresentation() {
    const int shown = ranking_->getPlayerRank();
    ranking_->show();
    const int rank = ranking_->getPlayerRank();
    if (rank == shown || leaderboard().getDisplayedRank() < 1) return finishPresentation();
    ranking_->show(shown);
    ranking_->movePlayer(rank, [this] { finishPresentation(); });
}

void LeaderboardAlert::finishPresentation() {
    if (isDidDismiss()) return;
    presentationHold_ = nullptr;
    refresh();
    followRound();  // claims when the round is over
}
