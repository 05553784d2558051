#pragma once

#include <utility>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "config/PinataPartyCfg.h"

// From Thursday to Sunday orders bring bats, and bats break eight pinatas, one after the other. What the last
// bats would still have broken is paid at the end.
class PinataPartyData : public SavedRecord {
public:
    PinataPartyData();
    static PinataPartyData* create();  // loaded

    // --- The party
    void checkActive();
    bool active(double begin, double end);
    bool isActive() { return repair(); }
    bool isExpired() { return getRemainSeconds() < 1; }
    int getRemainSeconds();
    bool canAutoShowStart() { return !isExpired() && canShowStart_; }
    bool canAutoShowMain() { return !isExpired() && canShowMain_; }
    void didAutoShowStart();
    void didAutoShowMain();
    // Pays what a party that is over still owes, and closes it.
    engine::Vector<Reward*> claimUnclaimedRewards();
    void didFinished();
    double getNowTimestamp() const { return deviceTime(); }
    double getBeginDate() const { return window_.begin; }
    int getOrderLevel() const { return orderLevel_; }  // when it began

    // --- Bats
    static int getOrderPointCount(double energy);  // for an order that costs so much
    bool addPointCount(int count);
    int getPointCount() const { return points_; }
    int getSmashBoost() const { return boost_; }  // bats a smash: 1, 5 or 10
    void setSmashBoost(int boost);
    void switchSmashBoost();
    bool checkSmashBoost();

    // --- Pinatas
    std::pair<int, bool> smashPinata();  // hits, 0 when refused, and whether it was critical
    int getIndex() const { return index_; }
    int getSmashCount() const { return hits_; }
    bool canClaimReward();
    bool didClaimReward();  // goes on to the next; the caller pays
    bool canPlay() { return repair() && !isClaimAllRewards(); }
    bool isClaimAllRewards() const { return index_ > getPinataMaxCount(); }
    int getPinataTargetCount() const;
    int getRemainTargetCount() const;
    int getPinataMaxCount() const { return steps_.size(); }
    PinataPartyCfg* getPinataPartyCfg(int index) const { return steps_.find(index); }
    engine::Vector<Reward*> getPinataRewards(int index) const;
    engine::Vector<Reward*> getUnclimedRewards() const;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    bool repair();  // answers whether a party runs
    void close();

    EventWindow window_;
    bool isFinished_ = false;
    bool canShowStart_ = false, canShowMain_ = false;
    int points_ = 0, index_ = 0, hits_ = 0, boost_ = 1;
    int orderLevel_ = 0;
    engine::Map<int, PinataPartyCfg*> steps_;  // as they were when it began
};
