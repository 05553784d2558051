#pragma once

#include <set>

#include "data/merge/MergeGuideManager.h"

class AlertBoard;
class MergeGameLayer;
class MergeGuideLayer;
class MergeItemData;
struct GuideTarget;

// Leads new players through the kitchen, one guide at a time. Its table says of each guide when it is asked
// for, what it needs for as long as it stands, what it points at and what follows; its time, and whether it
// has been seen, are the records'.
//
// One that is asked for while the kitchen is busy is asked for afresh as soon as it isn't. What lies in its
// way is settled when it starts.
class KitchenGuides {
public:
    enum Moment : int {
        kBegin = 1,     // the player may begin
        kServed = 2,    // a customer's order has changed
        kInvited = 4,   // customers have come
        kUnpacked = 8,  // something has come out of the reward queue
        kTired = 16,    // the item bar tells of a free refill
        kBoosted = 32,  // the energy boost has been told of
        kChanged = 64,  // a record has, since it could not be followed
        kMade = 128,    // something has been merged, harvested, charged or cooked
    };

    explicit KitchenGuides(MergeGameLayer& kitchen) : kitchen_(kitchen) {}

    void check(Moment moment);
    void check(MergeGuideID guideID);
    void checkHindered();  // after a change of the records
    void offerClock();     // and gives it to whose generators rest
    void explainItemWindow(AlertBoard* window);

private:
    struct Guide;
    static const Guide kGuides[];

    bool isBusy() const;
    void checkSoon(MergeGuideID guideID);
    void checkDue();
    bool canGoOn(const Guide& guide, const MergeGuideStepCfg& step) const;
    bool findItems(const Guide& guide, MergeGuideStepCfg& step) const;
    MergeItemData* itemToSelect(const Guide& guide, const MergeGuideStepCfg& step) const;
    void settle(const Guide& guide, const MergeGuideStepCfg& step);
    void start(const Guide& guide, MergeGuideData* data);

    void nameTargets(MergeGuideLayer* layer) const;
    GuideTarget orderTarget(int orderID, bool isItem) const;
    GuideTarget cookTarget() const;

    MergeGameLayer& kitchen_;
    std::set<MergeGuideID> due_, hindered_;  // taken in the order of their numbers
};
