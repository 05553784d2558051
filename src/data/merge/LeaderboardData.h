#pragma once

#include <array>
#include <string>
#include <vector>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "config/LeaderboardOrderGenerator.h"
#include "config/Reward.h"

class MergeOrderData;

namespace LeaderboardConstant {

inline constexpr int kFirstOrderID = 10000;  // of the orders of all rounds
inline constexpr int kSpecialOrders = 5;     // of a round
inline constexpr int kBotCount = 9;
inline constexpr int kBotScoreUnit = 100;      // medals of the player that give each opponent a chance
inline constexpr double kBotCooldown = 100;    // seconds between two answers to the player
inline constexpr double kBotPointScale = 0.6;  // medals of an attempt, of a unit
inline constexpr double kBotRandomMin = 0.8, kBotRandomMax = 1.2;
inline constexpr int kBotMaxMiss = 3;
inline constexpr double kBotEarlyRatio = 0.35;  // of the round is played at the quicker pace

struct BotAbility {
    int count;  // opponents of this kind in every round
    double zeroChance, missChance, catchUpChance;
    double earlyInterval, lateInterval;  // seconds between attempts of its own
};
inline constexpr BotAbility kBotAbilities[] = {
    {1, 0.1, 0.05, 0.6, 10800, 14400}, {2, 0.2, 0.1, 0.5, 14400, 21600}, {3, 0.4, 0.2, 0.4, 21600, 28800},
    {2, 0.5, 0.3, 0.3, 28800, 43200},  {1, 0.7, 0.5, 0.2, 43200, 86400},
};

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
// The sources: _Opponents (who they are and how they score), _Orders (groups of orders, recipes, medals),
// _Rewards.
class LeaderboardData : public SavedRecord {
public:
    static constexpr const char* kItemsCleared = "LeaderboardItemsCleared";

    struct BotState {
        int ability = 0;
        int missCount = 0;
        int64_t autoCount = 0;
        uint32_t scoreRandom = 1,
                 autoRandom = 2;  // their own chance, so that a loaded round goes on as it would have
    };
    struct Entry {
        int id;  // 0: the player
        int64_t medals;
    };

    LeaderboardData();
    bool save() override;

    // --- The round
    double getNowTimestamp();  // trusted; 0 when not known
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
    const std::vector<std::string>& getBotNames() const { return botNames_; }
    void initBots();
    std::vector<std::string> createBotNames() const;
    void initBotNames();
    bool updateBots(double now);  // answers whether anything changed
    static double nextBotRandom(unsigned int& state);
    int attemptBot(BotState& bot, bool isAutomatic);
    int64_t getBotAutoCount(int ability, double now) const;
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
    void encodeBots(tandrel2d::TDCoder* coder);
    void decodeBots(tandrel2d::TDCoder* coder);
    void beginAgain(double now);

    LeaderboardState state_ = kLeaderboardIdle;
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

    std::array<BotState, LeaderboardConstant::kBotCount> bots_;
    std::array<int64_t, LeaderboardConstant::kBotCount> botMedals_{};
    std::vector<std::string> botNames_;
    int64_t answeredUnits_ = 0;  // of the player's medals
    double lastAnswer_ = -1;

    int nextOrderID_;
    LeaderboardOrderGenerator::History orderHistory_;
    double groupEnergy_ = 0, cycleEnergy_ = 0, previousCycleEnergy_ = 0;
    int completedSpecialMask_ = 0;  // by special
    std::array<int, 5> specialDishLevels_{};
};
