#pragma once

#include <set>
#include <utility>
#include <vector>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "config/CookLevelCfg.h"

// A fire that served orders light for two hours: the cookware and generators that its orders need work at
// full speed. In relay mode one order carries it and hands it on when it is served; in five-fire mode the
// fifth order of a level lights it for all.
class FlambeModeData : public SavedRecord {
public:
    FlambeModeData();

    bool isActive() const;  // a mode is set and may run now
    bool isRelayMode() const { return mode_ == CookLevelCfg::kCombeRelay; }
    CookLevelCfg::CombeMode getCombeMode() const { return mode_; }
    void checkActive();
    void active(CookLevelCfg::CombeMode mode);
    void onOrderCompleted(int orderID);
    void onCookLevelUpgrade();

    // The fire burns only while its mode is active: a round of the leaderboard takes it along.
    bool isBoostActive() { return getRemainBoostSeconds() > 0; }
    int getRemainBoostSeconds();
    int getFiveFireOrderCount() const { return orderCount_; }
    bool isFiveFireBoostTriggeredThisLevel() const { return isTriggered_; }
    bool isItemAccelerated(ItemID itemID);
    bool isOrderIDAccelerated(int orderID) const;

    bool shouldShowHelpAlert();
    void markHelpAlertShown(bool isRelay);

    void refreshBoostItemIDsFromOrders();
    void addOrderItemToBoostRecursive(ItemID itemID, int itemLevel,
                                      std::set<std::pair<ItemID, int>>& visited);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    void reset();
    void light();

    CookLevelCfg::CombeMode mode_ = CookLevelCfg::kCombeNone;
    SavedMoment end_;     // of the fire; none since the mode was set
    int orderCount_ = 0;  // served at this level
    bool isTriggered_ = false;
    std::vector<ItemID> cookware_, producers_;  // that burn
    std::vector<int> orders_;
    bool didShowFiveFireHelp_ = false, didShowRelayHelp_ = false;
};
