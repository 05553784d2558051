#pragma once

#include <array>

#include "framework/view/TDTableLayer.h"
#include "merge/game/GuidedAlert.h"
#include "merge/game/MergeHintHand.h"
#include "merge/inventory/InventoryCookingBoostPanel.h"
#include "merge/inventory/MergeInventoryCells.h"
#include "ui/RadioMenuItem.h"

class MergeInventoryData;

// The drawers of what the player has put away. What is taken out lies on the board at once; the screen lets
// it appear there when the window has closed.
class MergeInventoryAlert : public GuidedAlert, public tandrel2d::TDTableLayerDataSource {
public:
    // With a guide, 0 for none, that runs once the window stands.
    static MergeInventoryAlert* create(MergeGuideID guideID = kGuideNone) {
        return createAlert<MergeInventoryAlert>(guideID);
    }
    explicit MergeInventoryAlert(MergeGuideID guideID);

    bool createView() override;
    void onEnter() override;
    void onExit() override;

    unsigned int tableLayerNumberOfRows(tandrel2d::TDTableLayer* table) override;
    tandrel2d::TDTableLayerCell* tableLayerCellForRow(tandrel2d::TDTableLayer* table,
                                                      unsigned int row) override;
    float tableLayerHeightForRow(tandrel2d::TDTableLayer* table, unsigned int row) override;

protected:
    void refresh() override;
    void showActionDone() override;

private:
    enum DrawerID : int { kItems, kProducers, kDrawers };
    struct Drawer {
        engine::Ptr<RadioMenuItem> button;
        engine::Ptr<engine::Node> view;  // made when it is first opened
        engine::Ptr<tandrel2d::TDTableLayer> table;
    };

    RadioMenuItem* createRadioMenuItem(DrawerID id, ItemID itemID, int itemLevel);
    void openDrawer(DrawerID id);
    void createDrawer(DrawerID id);
    engine::Node* createItemsHeader();
    engine::Node* createProducersHeader();
    template <class Cell>
    Cell* cell(tandrel2d::TDTableLayer* table, const char* identifier);

    void onShowItemInfo(ItemID itemID, int itemLevel);
    void onUnlockNewSlot();
    bool didPop(bool isOut, engine::Vec2 from);
    void showTip(const std::string& text, engine::Vec2 at);
    void pointAtWanted();

    const MergeGuideID guideID_;
    MergeInventoryData& inventory_;
    std::array<Drawer, kDrawers> drawers_;
    engine::Ptr<InventoryCookingBoostPanel> points_;
    engine::Ptr<MergeHintHand> hand_;
};
