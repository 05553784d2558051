#pragma once

#include <functional>
#include <vector>

#include "data/merge/MergeRules.h"
#include "engine/scene/Layer.h"
#include "merge/board/MergeBoardHost.h"
#include "merge/board/MergeItemLayer.h"
#include "merge/board/MergeMatrixHint.h"
#include "merge/board/MergeTileTouch.h"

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
    void onTouchCancelled(engine::Touch* touch, engine::Event* event) override;
    void clearTileTouch();  // without effect: what is held goes home
    void letGo() override { clearTileTouch(); }
    bool isTouched() const { return touch_; }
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
    void onItemDidVideoSkip(const MergeRules::VideoOffer& offer);
    void checkFreedBubbles();  // by a video that began on an earlier board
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

    // --- Orders and inventory
    using Places = std::function<engine::Vec2(int)>;  // in the world, of an order's items by their number
    void checkOrderItems();                           // marks what the orders want
    // Serves an order by the rules, and lets its items fly there. Nothing happens when it isn't accepted.
    MergeRules::Served submitOrder(MergeOrderData* order, const MergeRules::Serving& serving,
                                   const Places& places);
    void popItemFromInventory();                                      // what it has put on the page
    void onPopTempInventory(MergeItemData* item, engine::Vec2 from);  // onto the tile that the item names
    void checkInventoryHint(engine::Vec2 finger);

    // --- Hints and panels
    void stopHint();  // before what it shows moves otherwise; the next one comes by itself
    MergeHint* getHint() const { return hint_; }  // on show, else null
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
    enum ZOrder : int { kZTiles = 1, kZItems, kZEffect, kZText };

    // --- What all moves share. The rules have changed the page before: a node follows its item.
    MergeItemNode* nodeOf(const MergeItemData* item) const;
    bool isOnBoard(const MergeItemNode* node) const;
    Nodes nodesInOrder() const;  // row by row
    MergeItemNode* addNode(MergeItemData* item);
    void letGo(MergeItemNode* node, bool updatesInfo = true);  // its tile is free; it may play on for a while
    void startItemAction(MergeItemNode* node, float seconds);  // until then it can't be picked up
    void beginItemAction(MergeItemNode* node);
    void itemActionDidFinished(MergeItemNode* node);
    void runLater(float seconds, std::function<void()> call);  // at once for 0
    bool play(int fileID, const char* animation, engine::Vec2 place, ZOrder zOrder, float from = 0);
    void playOnTile(int fileID, const char* animation, const MergeItemNode* node, float from = 0);
    void checkAllTiles();

    // --- Touch
    void startDrag(MergeItemNode* node);
    void setDragTarget(MergeItemNode* node);
    bool isHeld(const MergeItemNode* node) const { return touch_ && touch_->getItemNode() == node; }
    void forgetTouch();
    void endTouch(engine::Vec2 location);
    void tapItem(MergeItemNode* node, const MergeTileTouch& touch, const MergeTilePos& tile);
    bool offerSale(MergeItemNode* node);
    void didDoubleTouch(MergeItemNode* node);
    bool didDoubleTouchLiveOps(MergeItemNode* node);
    MergeTilePos* dropTile(const MergeItemNode* node, engine::Vec2 point) const;
    void dropItem(MergeItemNode* node, const MergeTilePos& tile);
    bool dropOn(MergeItemNode* node, MergeItemNode* target);
    bool canDropOn(const MergeItemNode* node, const MergeItemNode* target) const;
    void moveItem(MergeItemNode* node, const MergeTilePos& tile);
    void sendBack(MergeItemNode* node);
    void settle(MergeItemNode* node);
    void mergeItemNode(MergeItemNode* dragged, MergeItemNode* target);
    void showMerged(const MergeRules::Merged& merged, const MergeItemNode* by, MergeItemNode* target,
                    float delay);
    void showUnlocked(MergeItemNode* node, float delay);

    // --- Generators
    void produceItem(MergeItemNode* generator);
    bool showProduced(MergeItemNode* source, const MergeRules::Produced& produced);
    void showSpent(const MergeItemNode* source, const MergeRules::Produced& produced);
    void flyOut(const MergeItemNode* source, const MergeRules::Produced& produced, float delay);
    float flyFrom(const MergeItemNode* source, MergeItemNode* node, float delay);
    void showEmptied(MergeItemNode* source, MergeRules::Emptied emptied);
    void checkProduceNewItem(int row, int col);
    void checkAutoProduceItemNode(MergeItemNode* generator);
    void checkExtraRewards(int row, int col);
    void burstOut(MergeItemNode* source, const std::function<MergeRules::Produced()>& give);
    void showChanged(MergeItemNode* node, const MergeRules::Produced& changed);
    void useClockItem(MergeItemNode* clock);
    void runClockProduceSpeedUpAction(MergeItemNode* generator, float before, float left);

    // --- Cooking
    void addIngredient(MergeItemNode* ingredient, MergeItemNode* cookware);
    void showOrderMatchReminder(const MergeItemData* ingredient, MergeItemData* cookware,
                                const std::vector<int>& ordered);
    void takeDish(MergeItemNode* cookware);

    // --- Special items
    void joinTools(MergeItemNode* dragged, MergeItemNode* target);
    void askToUseTool(MergeItemNode* tool, MergeItemNode* target);
    void useRainbowItem(MergeItemNode* rainbow, MergeItemNode* target);
    void useScissorsItem(MergeItemNode* scissors, MergeItemNode* target);
    void didUseTool(MergeItemNode* tool);
    void useCapacityBubble(MergeItemNode* bubble, MergeItemNode* target);
    void openBox(MergeItemNode* box);
    void releaseReward(MergeItemNode* chest);
    void offerChoices(MergeItemNode* choice);
    void useChoiceItem(MergeItemNode* choice, const MergeItemData* option);
    void checkItemBubbleDisappear(MergeItemNode* node);
    void itemBubbleDisappear(MergeItemNode* bubble);
    void showFreed(MergeItemNode* bubble);

    // --- Leaving the board
    void destroyItemNode(MergeItemNode* node, bool updatesInfo = true, bool isBouncing = false);
    void shrinkAway(MergeItemNode* node, bool updatesInfo, bool isBouncing);
    void runCollectItemAction(int row, int col, Reward* reward);

    // --- Orders and inventory
    void checkItemChecked(MergeItemNode* node);
    void flyToOrder(MergeItemNode* node, const MergeOrderData* order, engine::Vec2 place);
    bool isInventoryAt(engine::Vec2 finger) const;
    engine::Vec2 inventoryPlace() const;
    bool pushItemToInventory(MergeItemNode* node);
    float popFrom(engine::Vec2 place, MergeItemNode* node);

    // --- Hints and panels
    void checkHint(float seconds);
    MergeHint* chooseHint() const;
    bool isLesserHint(const MergeHint* hint) const;
    void showHint();
    void nudge(MergeItemNode* node, const MergeItemNode* towards);
    void showNewItem(MergeItemNode* node, float delay);
    void checkItemTipPanel(MergeItemNode* node);
    void checkCookwareReminder(MergeItemNode* node);
    bool remindOf(MergeItemNode* node, const std::vector<ItemID>& cookware, ItemReminderType type);
    void checkOrderNeedReminder(const MergeItemNode* node);

    // --- Events
    void listen();
    void onItemChargeFinished(MergeItemNode* generator);
    void onItemUnlockFinished(MergeItemNode* box);
    void onCookwareCookDone(MergeItemNode* cookware);
    void clearLeaderboardItems();
    void followFire(float);

    engine::Ptr<MergeTilePageData> page_;
    MergeRules rules_{nullptr};
    engine::Ptr<MergeMatrixHint> finder_;
    MergeBoardHost* host_;  // never null

    engine::Ptr<MergeItemLayer> itemLayer_;
    engine::Ptr<MergeTileTouch> touch_;  // null without a finger on an item
    engine::Ptr<MergeItemNode> selected_;
    engine::Ptr<MergeItemNode> dragTarget_;  // what the dragged item could be used with here
    Nodes dimmed_;                           // what the dragged tool can't be used on
    Nodes busy_;                             // in an action, once for each
    engine::Ptr<MergeHint> hint_;            // on show
    float untilHint_ = 0;                    // seconds; 0 or less when one was looked for
    unsigned seenChanges_ = 0;               // of the records
    bool didBurn_ = false;                   // the fire of flambe mode, in the last frame
};
