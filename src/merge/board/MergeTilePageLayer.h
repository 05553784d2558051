#pragma once

#include <functional>
#include <map>
#include <vector>

#include "data/merge/MergeRules.h"
#include "engine/scene/Layer.h"
#include "merge/board/MergeBoardHost.h"
#include "merge/board/MergeItemLayer.h"
#include "merge/board/MergeMatrixHint.h"
#include "merge/board/MergeTileTouch.h"
#include "ui/UISpineRes.h"

class MergeOrderData;

// The board of one page. It turns touches into the player's moves, lets the rules carry them out on the
// records, and shows what they answer. Everything around it is its host's.
//
// The sources: _Touch (selecting, dragging, dropping, merging), _Produce (generators, clocks), _Cook,
// _Special (tools, boxes, choices, bubbles), _Collect (how items leave), _Orders (with the inventory),
// _Hints (tips and reminders too), _Events (areas, the fire, and what timers report).
class MergeTilePageLayer : public engine::Layer {
public:
    using Nodes = engine::Vector<MergeItemNode*>;

    static MergeTilePageLayer* create(MergeTilePageData* page);
    MergeTilePageLayer();
    ~MergeTilePageLayer() override;
    void setHost(MergeBoardHost* host);  // outlives the board; without one nobody is told

    // --- Touches: the host passes them on, or lets the board listen itself
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    void onTouchMoved(engine::Touch* touch, engine::Event* event) override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override { onTouchEnded(touch, event); }
    void clearTileTouch();  // before something opens above the board: what is held is dropped where it is
    void selectItemNode(MergeItemNode* node);  // null: nothing
    void unselectItemNode(bool updatesInfo);
    MergeItemNode* getSelectedNode() const { return selected_; }

    // --- Tiles
    MergeTilePageData* getPageData() const { return page_; }
    MergeItemNode* getMergeItemNode(int row, int col) const { return itemLayer_->getItemNode(row, col); }
    MergeTilePos* getTilePos(engine::Vec2 point) const { return page_->getTilePos(point); }
    engine::Vec2 getTilePosition(int row, int col) const { return page_->getTilePosition(row, col); }
    engine::Vec2 getTilePositionForWorldSpace(int row, int col) const;

    // --- Generators, boxes and bubbles
    void changeItem(MergeItemNode* node);
    void onOpenItemNode(MergeItemNode* node);
    void onBreakBubbleItemNode(MergeItemNode* node);
    bool onItemDidDiamondsSkip(MergeItemNode* node);  // false: nothing was bought
    bool onItemDidVideoSkip(MergeItemNode* node);
    void clearOptionsItems();  // choices are offered anew

    // --- Cooking
    void onStartCooking(MergeItemNode* cookware);
    void onCancelCooking(MergeItemNode* cookware);
    void onSkipCooking(MergeItemNode* cookware);
    void onReturnIngredient(MergeItemNode* cookware, MergeItemData* ingredient, engine::Vec2 from);

    // --- Leaving the board
    bool collectItem(MergeItemNode* node);
    void onSellItemNode(MergeItemNode* node);
    bool onCancelItemNode(MergeItemNode* node);  // the sale; false when its energy is spent already
    void onDeleteItemNode(MergeItemNode* node);
    engine::Vector<MergeItemData*> removeItems(ItemID itemID);
    void removeItem(ItemID itemID, int itemLevel);
    void clearItemTag(ItemTag tag);

    // --- Orders and inventory. Who serves an order asks for its items, pays, and lets them fly.
    using Places = std::function<engine::Vec2(int)>;  // in the world, of an order's items by their number
    void checkOrderItems();                           // marks what the orders want
    Nodes checkSubmitOrder(const MergeOrderData* order) const;
    void didSubmitOrder(const MergeOrderData* order, const std::map<int, Nodes>& served,
                        const Places& places);
    void didSubmitOrderFromInventory(const MergeOrderData* order,
                                     const std::map<int, std::vector<int>>& itemIndexes,
                                     const Places& places);
    void popItemFromInventory();                                      // what it has put on the page
    void onPopTempInventory(MergeItemData* item, engine::Vec2 from);  // onto the tile that the item names
    void checkInventoryHint(engine::Vec2 finger);

    // --- Hints and panels
    void startHint();  // after a pause
    void stopHint();
    void restartHint();  // searches anew
    void checkItemCookPanel(MergeItemNode* node);
    void showTip(TipType type, int row, int col);

    // --- Areas and the fire of flambe mode
    bool getAreaLockTagWorldPosition(int areaLevel, engine::Vec2& position) const;
    void runAreaUnlockShineAction(engine::Vec2 position);
    void checkAreaLock();
    void checkFlambeMode();
    void prepareFlambeModeCharge();
    void playFlambeModeCharge();

    void onEnter() override;
    void onExit() override;

protected:
    bool initLayer(MergeTilePageData* page);

private:
    engine::Ptr<MergeTilePageData> page_;
    MergeRules rules_{nullptr};
    MergeBoardHost* host_;  // never null

    engine::Ptr<MergeItemLayer> itemLayer_;
    engine::Ptr<MergeTileTouch> touch_;  // null without a finger on an item
    engine::Ptr<MergeItemNode> selected_;
};
