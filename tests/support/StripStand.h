#pragma once

#include <map>
#include <string>
#include <vector>

#include "framework/sprite/TDSpriteFrameManager.h"
#include "merge/orders/MergeOrderLayer.h"

// The customers' strip alone on the screen. This host serves what the player taps, raises the order level
// when it is due, and counts what else it is asked for, by the name of the operation.
class StripStand : public engine::Layer, public MergeOrdersHost {
public:
    struct Wish {
        ItemID itemID;
        int itemLevel;
        int count = 1;
    };

    // With the present orders of the player.
    static StripStand* create(float scale = 1);
    // A level without orders of its own, and customers who want these things.
    static void invite(const std::vector<std::vector<Wish>>& orders);
    static MergeOrderData* invite(int orderID, const std::vector<Wish>& wishes);

    MergeOrderLayer* strip() const { return strip_; }
    int heard(const std::string& operation) { return heard_[operation]; }
    void forget() { heard_.clear(); }

    void give(const MergeOrderData* order);  // all that it asks for, onto the board
    void take(const MergeOrderData* order);
    bool takesItems = true;  // from the queue

    void onShowOrderItemInfo(MergeOrderItem*) override { hear("onShowOrderItemInfo"); }
    void onSubmitOrder(MergeOrderPanel* card) override;
    void onCreateNewOrder() override { hear("onCreateNewOrder"); }
    void showOrderLevelUpgradeRewards() override;
    void showPendingFlambeChefAlert() override { hear("showPendingFlambeChefAlert"); }
    void onClickBuildingPanel() override { hear("onClickBuildingPanel"); }
    bool onPopTempInventory(MergeItemData* item, engine::Vec2 from) override;
    void onShowOrderTargetAlert() override { hear("onShowOrderTargetAlert"); }
    bool showPinataPartyAlert() override { return hear("showPinataPartyAlert"); }
    bool showMissionAlert() override { return hear("showMissionAlert"); }
    bool showMiniMergeAlert() override { return hear("showMiniMergeAlert"); }
    bool showSeasonPassAlert() override { return hear("showSeasonPassAlert"); }
    bool showLeaderboardAlert() override { return hear("showLeaderboardAlert"); }
    void checkLeaderboardAutoPopup() override { hear("checkLeaderboardAutoPopup"); }
    void checkGuide(MergeGuideID guideID) override { hear("checkGuide" + std::to_string(guideID)); }
    void checkOrderFourGuide() override { hear("checkOrderFourGuide"); }
    void checkOrderSubmitGuide() override { hear("checkOrderSubmitGuide"); }
    void showTip(TipType type, engine::Vec2) override { hear("showTip" + std::to_string(type)); }

private:
    bool initStand(float scale);
    bool hear(const std::string& operation) { return ++heard_[operation] > 0; }

    tandrel2d::TDSpriteFrameLoader sheets_;
    engine::Ptr<MergeOrderLayer> strip_;
    std::map<std::string, int> heard_;
};
