#pragma once

#include <map>
#include <string>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "config/SeasonPassCfg.h"
#include "data/events/SeasonPassLevel.h"

class IAPTransaction;

enum SeasonPassPurchaseType : int {
    kSeasonPassPurchaseVip = 1,
    kSeasonPassPurchaseSuper = 2,         // with the VIP pass
    kSeasonPassPurchaseSuperUpgrade = 3,  // for those who have the VIP pass
};

// The season pass of the month: points from orders raise its level, and each level has a free reward and one
// for those who bought the pass. Beyond the last level the super pass earns box after box. It runs on trusted
// time.
class SeasonPassData : public SavedRecord {
public:
    SeasonPassData();
    static SeasonPassData* create();  // loaded
    bool save() override;

    // --- The season
    double getNowTimestamp();          // trusted
    bool checkActive();                // answers whether a new season has begun
    bool active(SeasonPassID season);  // none: that of the month
    bool isActive() const { return !isClosed_ && isSetUp(); }
    bool isExpired();
    bool isPendingSettlement() const { return isPending_; }
    bool checkFinished();
    int getRemainSeconds();
    bool canAutoShow();
    void didAutoShow();
    const std::string& getSeasonKey() const { return seasonKey_; }
    SeasonPassID getNextSeason();  // after the one that runs
    SeasonPassID getSeasonPassID() const { return seasonID_; }
    // Pays what a season that is over still owes, and closes it.
    engine::Vector<Reward*> claimUnclaimedRewards();
    void didFinished();  // closes one that owes nothing any more

    // --- What is bought
    bool isVipPassUnlocked() const { return hasVip_; }
    bool isSuperPassUnlocked() const { return hasSuper_; }
    bool canPurchase(SeasonPassPurchaseType type);
    // Unlocks a pass and pays what comes with it. False when the season can't take it, or none runs: the
    // purchase waits.
    bool onCompletedPurchase(IAPTransaction* transaction);
    static engine::Vector<Reward*> getPurchaseRewards(int productID);
    // What the latest purchase has paid, for the window that lets it fly.
    const engine::Vector<Reward*>& getPaidRewards() const { return paidRewards_; }
    bool canShowFinalVipOffer();
    void didShowFinalVipOffer();

    // --- Points
    int getOrderProgress(int orderID) const;  // that an order would earn now
    int onOrderCompleted(int orderID);        // answers the points that counted
    int addExp(int points);
    int getMaxLevel() const { return levels_.size(); }
    int getCurrentLevel() const { return level_; }
    int getCurrentExp() const { return points_; }
    int getLevelNeedExp() const { return targetOf(level_ + 1); }
    int getMaxLevelNeedExp() const { return targetOf(getMaxLevel()); }  // of a box, too
    SeasonPassLevel* getLevel(int level) const;

    // --- Rewards
    bool canClaimFreeRewards(int level) const;
    bool canClaimPremiumRewards(int level) const;
    bool canShowClaimFreeRewards(int level) const {
        return level <= shown_.level && canClaimFreeRewards(level);
    }
    bool canShowClaimPremiumRewards(int level) const {
        return level <= shown_.level && canClaimPremiumRewards(level);
    }
    void claimFreeRewards(int level);  // the caller pays
    void claimPremiumRewards(int level);
    int getCanClaimRewardsCount() const;
    engine::Vector<Reward*> getUnclaimedRewards() const;
    void didClaimAllRewards();

    int getEndlessBoxCount() const { return boxes_; }
    int getEndlessBoxCountDisplay() const { return shown_.boxes; }
    const engine::Vector<Reward*>& getEndlessBoxRewards() const { return boxPool_; }
    engine::Vector<Reward*> drawEndlessBoxRewards();
    void claimEndlessBoxRewards();

    // --- What the player has seen: the pass's own windows, and the buttons of the main screens
    int getCurrentLevelDisplay() const { return shown_.level; }
    int getCurrentExpDisplay() const { return shown_.points; }
    int getLevelNeedExpDisplay() const { return targetOf(shown_.level + 1); }
    bool isSyned() const { return shown_ == current(); }
    void didSyned();
    int getMainLevelDisplay() const { return shownOnMain_.level; }
    int getMainExpDisplay() const { return shownOnMain_.points; }
    int getMainBoxCountDisplay() const { return shownOnMain_.boxes; }
    void didShowMainProgress();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    struct Progress {
        int level = 1, points = 0, boxes = 0;
        bool operator==(const Progress&) const = default;
    };

    bool canTake(int productID, bool hasWaited) const;
    bool isSetUp() const;
    void beginMonth(double now);
    bool isOver(double now) const { return now > 0 && end_ > 0 && now >= end_; }
    Progress current() const { return {level_, points_, boxes_}; }
    int targetOf(int level) const;
    void setLevels(const engine::Vector<SeasonPassLevel*>& levels);
    int increaseExp(int points);
    Reward* drawOneEndlessBoxReward();

    std::string seasonKey_;  // its year and month
    SeasonPassID seasonID_ = kSeasonPassNone;
    double begin_ = -1, end_ = -1, startShown_ = -1;
    TrustedClock clock_;
    bool isClosed_ = false, isPending_ = false;
    bool hasVip_ = false, hasSuper_ = false, isFinalOfferShown_ = false;
    int level_ = 1, points_ = 0, boxes_ = 0;
    Progress shown_, shownOnMain_;
    std::map<int, engine::Ptr<SeasonPassLevel>> levels_;
    engine::Vector<Reward*> boxPool_, boxBag_;  // the bag: what is not yet drawn of the pool
    engine::Vector<Reward*> paidRewards_;       // not saved
};
