#include "config/MergeConfig.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemProduce.h"
#include "debug/Gallery.h"
#include "debug/SampleItems.h"
#include "debug/Shelf.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/board/MergeItemReminder.h"

using namespace engine;
using namespace sample;

namespace {

constexpr ItemID kGenerator = 601, kBox = 301, kIngredient = 1001, kDish = 2001;
constexpr float kTile = 240;

MergeItemNode* locked(ItemID itemID, int itemLevel, ItemLockedLevel level, int areaLevel = 0) {
    return MergeItemNode::createWithData(
        makePooled<MergeItemData>(nullptr, itemID, itemLevel, areaLevel, level));
}

Shelf* board() {
    MergeConfig::shareInstance()->initConfig();
    Shelf* const shelf = Shelf::create();
    for (const char* const sheet : {"MergeItem/MergeItem", "MergeGameLayer/MergeGameLayer"})
        shelf->load("MergeLayer/" + std::string(sheet));
    return shelf;
}

Node* states() {
    const auto bubble = [](MergeItemData* data) { data->setBubble(true); };
    const auto used = [](MergeItemData* data) { data->increaseUses(2); };
    const auto checked = [](MergeItemData* data) { data->setChecked(true); };
    const auto boosted = [](MergeItemData* data) { data->didAddBoostCapacity(12); };
    const auto burning = [](MergeItemData* data) { data->getProduceData()->activateAccelerateMode(); };
    const auto unlocking = [](MergeItemData* data) { data->getBoxData()->unlock(); };
    return board()
        ->row({item(kIngredient, 1), item(kIngredient, 6, checked), item(kIngredient, 8), item(kDish, 1),
               item(101, 5), item(103, 2), item(102, 5)},
              kTile)
        ->row({item(kGenerator, 2), item(kGenerator, 6), item(kGenerator, 6, empty),
               item(kGenerator, 6, boosted), item(kGenerator, 6, burning), item(kGenerator, 6, bubble)},
              kTile)
        ->row({item(kBox, 1), item(kBox, 1, unlocking), item(405, 1), item(406, 1), item(201, 2),
               item(kIngredient, 4, bubble)},
              kTile)
        ->row({item(401, 1), item(401, 1, used), item(402, 1, used), item(409, 1), item(409, 1, used)}, kTile)
        ->row({locked(kIngredient, 3, kItemLockedMergeable), locked(kGenerator, 5, kItemLockedMergeable),
               locked(kIngredient, 3, kItemLocked), locked(kIngredient, 3, kItemUnlocked, 7), item(5002, 3),
               locked(5002, 3, kItemLockedMergeable), locked(5002, 3, kItemLocked)},
              kTile)
        ->row({item(501, 1), item(501, 6), item(502, 6), item(503, 6), item(504, 6), item(505, 6),
               item(506, 6)},
              kTile)
        ->row({item(502, 1, finish), item(502, 2, cookHalf), item(501, 6, cook), item(502, 7, cookHalf),
               item(503, 8, finish), item(504, 9, [](MergeItemData* pan) { fill(pan, 1); }),
               item(505, 10, cook)},
              kTile);
}

Node* motions() {
    using Motion = std::function<void(MergeItemNode*)>;
    struct Moving {
        MergeItemNode* node;
        Motion motion;
    };
    const auto away = [](Vec2 tiles) {
        return [tiles](const MergeItemNode* node) {
            return node->getPosition() + tiles * MergeConfig::shareInstance()->getTileSize();
        };
    };
    const auto right = away({1, 0}), below = away({2, -1});
    const auto bubble = [](MergeItemData* data) { data->setBubble(true); };
    const auto tile = [](int row, int col) { return MergeTilePos::create(row, col); };
    Shelf* const shelf = board();
    const auto row = [shelf](std::initializer_list<Moving> items) {
        Vector<Node*> nodes;
        for (const Moving& item : items) nodes.append(item.node);
        shelf->row(nodes, kTile);
        for (const Moving& item : items) item.motion(item.node);
    };
    row({{item(kIngredient, 2), [](MergeItemNode* node) { node->runTapAction(); }},
         {item(kIngredient, 3), [=](MergeItemNode* node) { node->runMoveAction(right(node)); }},
         {item(kIngredient, 5), [](MergeItemNode* node) { node->runUpgradeAction(0); }},
         {item(kGenerator, 5), [](MergeItemNode* node) { node->runChargeAction(); }},
         {item(kGenerator, 6), [](MergeItemNode* node) { node->runAddBoostCapacityAction(5, 2, 0); }},
         {item(kGenerator, 7, empty), [](MergeItemNode* node) { node->runAccelerateAction(); }}});
    row({{item(kIngredient, 1),
          [=](MergeItemNode* node) {
              node->runProduceAction(tile(1, 2), node->getPosition(), below(node), 0);
          }},
         {item(kIngredient, 4),
          [=](MergeItemNode* node) { node->runPopAction(node->getPosition(), right(node)); }},
         {item(kDish, 1), [](MergeItemNode* node) { node->runProduceAction(0); }},
         {item(kIngredient, 4, bubble),
          [](MergeItemNode* node) {
              node->getItemData()->setBubble(false);
              node->runUnlockBubbleAction();
          }},
         {item(kIngredient, 4, bubble),
          [](MergeItemNode* node) { node->runBubbleDisappearAction(node->getPosition()); }},
         {locked(kIngredient, 3, kItemLocked), [](MergeItemNode* node) {
              node->getItemData()->unlock();
              node->runUnlockAction(0);
          }}});
    row({{item(kIngredient, 3),
          [=](MergeItemNode* node) {
              node->runHintAction(tile(0, 1), {1, 0});
          }},
         {item(kIngredient, 3),
          [=](MergeItemNode* node) {
              node->runHintAction(tile(0, 0), {-1, 0});
          }},
         {locked(kIngredient, 3, kItemLockedMergeable),
          [=](MergeItemNode* node) {
              node->runHintAction(tile(0, 0), {-1, 0});
          }},
         {item(kIngredient, 3), [](MergeItemNode* node) { node->showHintAnimation(); }},
         {item(kIngredient, 6), [](MergeItemNode* node) { node->runDestoryAction(false); }},
         {item(103, 3), [](MergeItemNode* node) { node->runDestoryAction(true); }}});
    row({{item(kGenerator, 6, empty),
          [](MergeItemNode* node) { node->runClockSpeedUpProgressAction(80, 20, false, {}); }},
         {item(kGenerator, 6, empty),
          [](MergeItemNode* node) { node->runClockSpeedUpProgressAction(80, 0, true, {}); }},
         {item(501, 6, cook), [](MergeItemNode* node) { node->playCookwareCookBeginAnimation(); }},
         {item(502, 6, cook),
          [](MergeItemNode* node) {
              node->playCookwareSandglassSpeedUpAnimation();
              node->getItemData()->getCookwareData().finishCooking();
          }},
         {item(kIngredient, 3),
          [=](MergeItemNode* node) { node->runSubmitOrderAction(right(node), 0.5f); }}});
    return shelf;
}

Node* panels() {
    const auto bubble = [](MergeItemData* data) { data->setBubble(true); };
    const auto unlocking = [](MergeItemData* data) { data->getBoxData()->unlock(); };
    const auto tip = [](MergeItemNode* node) { return MergeItemTipPanel::create(node); };
    const auto reminder = [](ItemReminderType type) {
        return MergeItemReminder::create(MergeConfig::getItemIndex(kIngredient, 3), type);
    };
    return board()
        ->row({reminder(kReminderIngredient), reminder(kReminderCookwareOccupied),
               reminder(kReminderCookwareMissing), reminder(kReminderOrderYellow),
               reminder(kReminderOrderGreen)},
              kTile)
        ->row({tip(item(101, 5)),
               MergeItemCookPanel::create(item(502, 6, [](MergeItemData* cookware) { fill(cookware); }))},
              600)
        ->row({tip(item(kIngredient, 3, bubble)), tip(item(kIngredient, 8, bubble)),
               tip(item(407, 1, unlocking))},
              900);
}

}  // namespace

std::vector<GalleryEntry> Gallery::board() {
    return {
        {"BoardItems", states},
        {"BoardMotions", motions},
        {"BoardPanels", panels},
    };
}
