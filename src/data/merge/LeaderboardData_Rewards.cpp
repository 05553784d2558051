// Chests for 1, 3 and 5 stars, and the reward of the final rank.

#include "common/Scenes.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "platform/TAManager.h"

using namespace engine;

namespace {

constexpr int kChests[] = {1, 3, 5};  // stars

void pay(const Vector<Reward*>& rewards) {
    current::user().addRewards(rewards, {.scene = kGemBonusLeaderboard});
}

}  // namespace

Vector<Reward*> LeaderboardData::getStarRewards(int stars) const {
    const LeaderboardCfg* cfg = MergeConfig::shareInstance()->getLeaderboardCfg();
    return cfg ? cfg->getStarRewards(stars) : Vector<Reward*>();
}

Vector<Reward*> LeaderboardData::getRankRewards() const {
    const LeaderboardCfg* cfg = MergeConfig::shareInstance()->getLeaderboardCfg();
    // A final rank below 1 means that none is fixed yet; the rewards then follow the current rank.
    return cfg ? cfg->getRankRewards(finalRank_ >= 1 ? finalRank_ : getRank()) : Vector<Reward*>();
}

// The round is passed in so that a request made for an earlier round cannot open a chest of this
// one. A chest without rewards cannot be claimed.
bool LeaderboardData::canClaimStarReward(int round, int stars) const {
    const bool isUnclaimed = isOpen() && getState() != kLeaderboardClaimed;
    return round == round_ && isUnclaimed && getStars() >= stars && !isStarRewardClaimed(stars) &&
           !getStarRewards(stars).empty();
}

bool LeaderboardData::claimStarReward(int round, int stars) {
    if (!canClaimStarReward(round, stars)) return false;
    // Marked before paying, so a second call finds the chest claimed. Chests 1, 3 and 5 use bits
    // 1, 3 and 5; all together make 42.
    claimedStarMask_ |= 1 << stars;
    dataChanged();
    pay(getStarRewards(stars));
    TAManager::leaderboard(
        TAEventLeaderboard::create(current::merge().getOrderLevel(), kLeaderboardActionStars, round_, stars));
    return true;
}

// A rank without a reward is claimed too: the next round would never begin.
bool LeaderboardData::claimRankReward(int round) {
    checkFinished();
    if (round != round_ || getState() != kLeaderboardFinished) return false;
    Vector<Reward*> rewards = getRankRewards();
    std::vector<int> opened;
    // Chests that were earned but not opened are paid along with the rank.
    for (const int stars : kChests) {
        if (!canClaimStarReward(round, stars)) continue;
        rewards.append(getStarRewards(stars));
        claimedStarMask_ |= 1 << stars;
        opened.push_back(stars);
    }
    // Must come after the loop, since canClaimStarReward() refuses every chest once the state is
    // claimed. It comes before the payment, so that a repeated call stops at the state check.
    roundState_ = kLeaderboardClaimed;
    dataChanged();
    pay(rewards);
    const int level = current::merge().getOrderLevel();
    for (const int stars : opened)
        TAManager::leaderboard(TAEventLeaderboard::create(level, kLeaderboardActionStars, round_, stars));
    TAManager::leaderboard(TAEventLeaderboard::create(level, kLeaderboardActionRank, round_, 0));
    return true;
}
