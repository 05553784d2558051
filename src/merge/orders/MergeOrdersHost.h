#pragma once

#include "data/merge/MergeGuideManager.h"
#include "engine/base/Geometry.h"

class MergeItemData;
class MergeOrderItem;
class MergeOrderPanel;
enum TipType : int;

// What the customers' strip asks of the screen around it, which outlives it. Points are places in the world.
class MergeOrdersHost {
public:
    // --- Orders. The strip asks for nothing else while a served customer leaves.
    virtual void onShowOrderItemInfo(MergeOrderItem* item) = 0;
    virtual void onSubmitOrder(MergeOrderPanel* card) = 0;  // serves it, then tells the strip
    virtual void onCreateNewOrder() = 0;                    // at least one has come
    // A served customer has left: the order level rises, or new orders come next.
    virtual void showOrderLevelUpgradeRewards() = 0;
    virtual void showPendingFlambeChefAlert() = 0;

    // --- Panels beside the orders
    virtual void onClickBuildingPanel() = 0;  // to the restaurant
    // The item has been given an empty tile; true when it lies there now.
    virtual bool onPopTempInventory(MergeItemData* item, engine::Vec2 from) = 0;
    virtual void onShowOrderTargetAlert() = 0;
    // Each answers whether it is shown.
    virtual bool showPinataPartyAlert() = 0;
    virtual bool showMissionAlert() = 0;
    virtual bool showMiniMergeAlert() = 0;
    virtual bool showSeasonPassAlert() = 0;
    virtual bool showLeaderboardAlert() = 0;
    virtual void checkLeaderboardAutoPopup() = 0;  // once a second

    // --- Guides and tips
    virtual void checkGuide(MergeGuideID guideID) = 0;
    virtual void checkOrderFourGuide() = 0;
    virtual void checkOrderSubmitGuide() = 0;
    virtual void showTip(TipType type, engine::Vec2 at) = 0;

protected:
    ~MergeOrdersHost() = default;
};
