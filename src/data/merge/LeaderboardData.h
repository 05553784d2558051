#pragma once

#include <array>
#include <vector>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "config/LeaderboardOrderGenerator.h"
#include "config/Reward.h"
#include "data/merge/LeaderboardOpponents.h"

class MergeOrderData;

namespace LeaderboardConstant {

inline constexpr int kFirstOrderID = 10000;  // of the orders of all rounds
inline constexpr int kSpecialOrders = 5;     // of a round

}  // namespace LeaderboardConstant

enum LeaderboardState : int {
    kLeaderboardIdle = 0,
    kLeaderboardRunning = 1,
    kLeaderboardFinished = 2,  // its rewards wait
    kLeaderboardClaimed = 3,   // the next round may begin
};

// The event behind the last order level: rounds of five days in which served orders bring medals, against
// nine made-up opponents. Five special dishes bring stars, and these open chests. It runs on trusted time.
//
// The sources: _Orders (groups of orders, recipes, medals), _Rewards.
class LeaderboardData : public SavedRecord {
public:
    static constexpr const char* kItemsCleared = "LeaderboardItemsCleared";

    struct Entry {
        int id;  // 0: the player
        int64_t medals;
    };

    LeaderboardData();
    bool save() override;

    // --- The round
    double getNowTimestamp();  // trusted
    bool checkActive();        // answers whether the first round has begun
    void startRound(double now);
    bool checkFinished();
    bool startNextRound();
    // Whether the customers are the leaderboard's: from its first round on, for good. While order levels are
    // left to do, because their record was lost, it rests and answers that it is idle.
    bool isOpen() const { return getState() != kLeaderboardIdle; }
    LeaderboardState getState() const;
    bool isActive() const { return getState() == kLeaderboardRunning; }
    bool isUnderWay() { return isActive() && getNowTimestamp() < end_; }  // ends no round
    bool canCollect();
    bool isExpired();
    int getRemainSeconds();  // -1 when the time is not known
    bool canAutoShowAlert();
    bool didShowAlert();
    void clearActivityItems();
    int getRound() const { return round_; }  // 0 before the first
    int getGroup() const { return group_; }

    // --- The ranking
    int64_t getMedals() const { return medals_; }
    int getRank() const;
    int getFinalRank() const { return finalRank_; }
    std::vector<Entry> getRanking() const;  // the best first
    const LeaderboardOpponents& getOpponents() const { return opponents_; }
    bool setBotMedals(int round, int slot, int64_t medals);
    // What the window has shown last.
    int getDisplayedStars() const { return displayedStars_; }
    void didDisplayStars(int stars);
    int getDisplayedRank() const { return displayedRank_; }
    void didDisplayRank(int rank);

    // --- Its orders
    int takeNextOrderID();
    void beginNextGroup();
    void recordGeneratedGroup(const std::vector<LeaderboardOrderGenerator::Order>& orders);
    const LeaderboardOrderGenerator::History& getOrderHistory() const { return orderHistory_; }
    double getMinimumNextGroupEnergy() const;
    bool mayServe(const MergeOrderData* order);  // its round goes on; always true for main orders
    void onOrderCompleted(MergeOrderData* order);

    // --- The five special dishes. The recipe of one comes with an order; with it, its level is settled.
    int getNextRecipeRewardLevel() const;
    int getSpecialDishLevel(int special) const;
    bool isSpecialOrderCompleted(int special) const;
    void onItemObtained(ItemID itemID, int itemLevel);
    int getStars() const;

    // --- Rewards. The round is the one that the asking window shows.
    engine::Vector<Reward*> getStarRewards(int stars) const;
    engine::Vector<Reward*> getRankRewards() const;
    bool canClaimStarReward(int round, int stars) const;
    bool isStarRewardClaimed(int stars) const { return claimedStarMask_ & (1 << stars); }
    bool claimStarReward(int round, int stars);
    bool claimRankReward(int round);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    void beginAgain(double now);
    void updateOpponents(double now);

    LeaderboardState roundState_ = kLeaderboardIdle;  // of the round, also while the leaderboard rests
    int round_ = 0;
    int group_ = 0;
    double begin_ = 0, end_ = 0;
    TrustedClock clock_;
    bool isAlertDue_ = false;    // nobody has seen the round yet
    bool isCompleting_ = false;  // an order is being booked: the round must not end now

    int64_t medals_ = 0;
    int finalRank_ = 0;
    int displayedStars_ = 0, displayedRank_ = 0;
    int claimedStarMask_ = 0;  // by stars

    LeaderboardOpponents opponents_;

    int nextOrderID_;
    LeaderboardOrderGenerator::History orderHistory_;
    double groupEnergy_ = 0, cycleEnergy_ = 0, previousCycleEnergy_ = 0;
    int completedSpecialMask_ = 0;  // by special
    std::array<int, 5> specialDishLevels_{};
};
