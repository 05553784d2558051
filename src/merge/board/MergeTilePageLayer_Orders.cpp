// What customers take from the board, and the way to the inventory and back.

#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "merge/board/MergeTilePageLayer.h"
#include "platform/SoundManager.h"

using namespace engine;
using current::inventory;
using current::orders;

namespace {

constexpr float kRefusalDelay = 0.15f;  // until an item that can't be stored is back
constexpr float kServedDelay = 0.1f;    // until the tiles count as free
constexpr int kManyItems = 3;           // of one order: they become smaller

float orderScale(const MergeOrderData* order) {
    const bool isCrowded = order->getOrderItems().size() >= kManyItems;
    return isCrowded ? kMergeOrderItemScale * kMergeOrderItemScaleExt : kMergeOrderItemScale;
}

// What no order can ask for.
bool isMarked(const MergeItemNode* node) {
    const MergeItemData* const item = node->getItemData();
    return !item->isItemBox() && !item->isItemCurrency() && !item->isItemBubble() && !item->isLocked();
}

}  // namespace

// --- Marks ---

void MergeTilePageLayer::checkOrderItems() {
    for (const auto& [key, node] : itemLayer_->getItemNodes()) checkItemChecked(node);
}

void MergeTilePageLayer::checkItemChecked(MergeItemNode* node) {
    if (page_->isLiveOps() || !isMarked(node)) return;
    const ItemID itemID = node->getItemID();
    const int itemLevel = node->getItemLevel(), row = node->getRow(), col = node->getCol();
    const bool isChecked = orders().isCheckedItemIndex(itemID, itemLevel);
    node->setChecked(isChecked);
    if (node->getStatus() == kItemStatusDragged) return;
    if (isChecked) itemLayer_->showCheckedBg(row, col, orders().isAllCheckedItemIndex(itemID, itemLevel));
    else if (orders().isNeededIngredientIndex(itemID, itemLevel)) itemLayer_->showRemindBg(row, col);
    else if (node->getItemData()->isCookDone() && !node->isCookwareSandglassSpeedUpAnimating())
        itemLayer_->showCookDoneBg(row, col);
    else itemLayer_->hiddenCheckedBg(row, col);
}

// --- Serving ---

MergeRules::Served MergeTilePageLayer::submitOrder(MergeOrderData* order, const MergeRules::Serving& serving,
                                                   const Places& places) {
    MergeRules::Served served = rules_.serve(order, serving);
    if (!served.isAccepted) return served;
    for (int number = 0; number < order->getOrderItems().size(); ++number) {
        for (const MergeItemData* const item : serving.fromBoard[number]) {
            MergeItemNode* const node = nodeOf(item);
            letGo(node);
            flyToOrder(node, order, places(number));
            runLater(kServedDelay,
                     [this, row = item->getRow(), col = item->getCol()] { checkProduceNewItem(row, col); });
        }
        // What was put away is shown only: it never lay on the page.
        const MergeOrderItem* const wanted = order->getOrderItems()[number];
        for (int count = serving.fromInventory[number]; count > 0; --count) {
            MergeItemNode* const node = MergeItemNode::createWithData(
                MergeItemData::create(wanted->getItemID(), wanted->getItemLevel()));
            itemLayer_->addItemNodeInLayer(node);
            node->setPosition(itemLayer_->convertToNodeSpace(inventoryPlace()));
            flyToOrder(node, order, places(number));
        }
    }
    return served;
}

void MergeTilePageLayer::flyToOrder(MergeItemNode* node, const MergeOrderData* order, Vec2 place) {
    itemLayer_->reorderItemNode(node, MergeItemLayer::kZItemSubmitting);
    node->runSubmitOrderAction(itemLayer_->convertToNodeSpace(place), orderScale(order));
}

// --- Into the inventory ---

bool MergeTilePageLayer::isInventoryAt(Vec2 finger) const {
    return !page_->isLiveOps() && inventory().isActive() && host_->onGetInventoryRect().contains(finger) &&
           host_->canTouchEndedAtInventory();
}

void MergeTilePageLayer::checkInventoryHint(Vec2 finger) {
    if (page_->isLiveOps()) return;
    if (isInventoryAt(finger)) host_->onShowInventoryHint();
    else host_->onHiddenInventoryHint();
}

bool MergeTilePageLayer::pushItemToInventory(MergeItemNode* node) {
    const bool canStore = node->getItemData()->canStoreToInventory();
    if (canStore && rules_.store(node->getItemData())) {
        SoundManager::playEffect(kSoundMove, false);
        shrinkAway(node, true, false);
        host_->onPushItemToInventory();
        return true;
    }
    runLater(kRefusalDelay, [this, tip = canStore ? kTipInventoryFull : kTipCannotStore, row = node->getRow(),
                             col = node->getCol()] { showTip(tip, row, col); });
    return false;
}

// --- Onto the board ---

Vec2 MergeTilePageLayer::inventoryPlace() const {
    const Rect button = host_->onGetInventoryRect();
    return {button.x + button.width / 2, button.y + button.height / 2};
}

float MergeTilePageLayer::popFrom(Vec2 place, MergeItemNode* node) {
    const float seconds = node->runPopAction(itemLayer_->convertToNodeSpace(place), node->getPosition());
    startItemAction(node, seconds);
    return seconds;
}

void MergeTilePageLayer::popItemFromInventory() {
    const Vector<MergeItemData*> items = inventory().getPopItemDatas();
    if (items.empty()) return;
    inventory().clearPopItemDatas();
    for (MergeItemData* const item : items) {
        MergeItemNode* const node = addNode(item);
        popFrom(inventoryPlace(), node);
        selectItemNode(node);
    }
    inventory().checkMainProduceItems();
}

void MergeTilePageLayer::onPopTempInventory(MergeItemData* item, Vec2 from) {
    if (!item) return;
    const MergeRules::Produced received = rules_.receive(item);
    MergeItemNode* const node = addNode(received.item);
    const float seconds = popFrom(from, node);
    if (received.isNew) showNewItem(node, seconds);
}
