// What customers take from the board, and the way to the inventory and back.

#include "config/MergeConfig.h"
#include "config/MergeConstant.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "merge/board/MergeTilePageLayer.h"

using namespace engine;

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

MergeInventoryData* inventory() { return DataManager::currentMergeData()->getInventoryData(); }
MergeOrderManager* orders() { return DataManager::currentMergeData()->getOrderManager(); }

}  // namespace

// --- Marks ---

void MergeTilePageLayer::checkOrderItems() {
    orders()->updateOrderItemIndexs();
    for (const auto& [key, node] : itemLayer_->getItemNodes()) checkItemChecked(node);
    restartHint();
}

void MergeTilePageLayer::checkItemChecked(MergeItemNode* node) {
    if (page_->isLiveOps() || !isMarked(node)) return;
    const ItemID itemID = node->getItemID();
    const int itemLevel = node->getItemLevel(), row = node->getRow(), col = node->getCol();
    const bool isChecked = orders()->isCheckedItemIndex(itemID, itemLevel);
    node->setChecked(isChecked);
    if (node->getStatus() == kItemStatusDragged) return;
    if (isChecked) itemLayer_->showCheckedBg(row, col, orders()->isAllCheckedItemIndex(itemID, itemLevel));
    else if (orders()->isNeededIngredientIndex(itemID, itemLevel)) itemLayer_->showRemindBg(row, col);
    else if (node->getItemData()->isCookDone()) itemLayer_->showCookDoneBg(row, col);
    else itemLayer_->hiddenCheckedBg(row, col);
}

// --- Serving ---

// Each item once, in the order of the tiles.
MergeTilePageLayer::Nodes MergeTilePageLayer::checkSubmitOrder(const MergeOrderData* order) const {
    Nodes served;
    if (!order || order->getStatus() != kOrderReady) return served;
    const Nodes nodes = nodesInOrder();
    for (const MergeOrderItem* const wanted : order->getOrderItems()) {
        int missing = std::max(wanted->getRequiredCount(), 1);
        for (MergeItemNode* const node : nodes) {
            if (missing < 1) break;
            if (!node->getItemData()->isSameItem(wanted->getItemID(), wanted->getItemLevel()) ||
                node->getStatus() != kItemStatusIdle || !isMarked(node) || served.contains(node))
                continue;
            served.append(node);
            --missing;
        }
    }
    return served;
}

void MergeTilePageLayer::didSubmitOrder(const MergeOrderData* order, const std::map<int, Nodes>& served,
                                        const Places& places) {
    for (const auto& [number, nodes] : served) {
        for (MergeItemNode* const node : nodes) {
            if (!isOnBoard(node)) continue;
            rules_.remove(node->getItemData());
            letGo(node);
            itemLayer_->reorderItemNode(node, MergeItemLayer::kZItemSubmitting);
            node->runSubmitOrderAction(itemLayer_->convertToNodeSpace(places(number)), orderScale(order));
            runAfter(kServedDelay,
                     [this, row = node->getRow(), col = node->getCol()] { checkProduceNewItem(row, col); });
        }
    }
    restartHint();
}

void MergeTilePageLayer::didSubmitOrderFromInventory(const MergeOrderData* order,
                                                     const std::map<int, std::vector<int>>& itemIndexes,
                                                     const Places& places) {
    for (const auto& [number, indexes] : itemIndexes) {
        for (const int index : indexes) {
            const ItemID itemID = MergeConfig::getItemID(index);
            const int itemLevel = MergeConfig::getItemLevel(index);
            inventory()->removeItem(itemID, itemLevel);
            // It is shown only: it never lay on the page.
            MergeItemNode* const node =
                MergeItemNode::createWithData(MergeItemData::create(itemID, itemLevel));
            itemLayer_->addItemNodeInLayer(node);
            itemLayer_->reorderItemNode(node, MergeItemLayer::kZItemSubmitting);
            node->setPosition(itemLayer_->convertToNodeSpace(inventoryPlace()));
            node->runSubmitOrderAction(itemLayer_->convertToNodeSpace(places(number)), orderScale(order));
        }
    }
    restartHint();
}

// --- Into the inventory ---

bool MergeTilePageLayer::isInventoryAt(Vec2 finger) const {
    return !page_->isLiveOps() && inventory()->isActive() && host_->onGetInventoryRect().contains(finger) &&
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
        shrinkAway(node, true, false);
        host_->onPushItemToInventory();
        pageDidChange();
        return true;
    }
    runAfter(kRefusalDelay, [this, tip = canStore ? kTipInventoryFull : kTipCannotStore, row = node->getRow(),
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
    const Vector<MergeItemData*> items = inventory()->getPopItemDatas();
    if (items.empty()) return;
    inventory()->clearPopItemDatas();
    for (MergeItemData* const item : items) {
        MergeItemNode* const node = addNode(item);
        popFrom(inventoryPlace(), node);
        selectItemNode(node);
    }
    rules_.boardDidChange();
    pageDidChange();
    inventory()->checkMainProduceItems();
}

void MergeTilePageLayer::onPopTempInventory(MergeItemData* item, Vec2 from) {
    if (!item) return;
    const MergeRules::Produced received = rules_.receive(item);
    MergeItemNode* const node = addNode(received.item);
    const float seconds = popFrom(from, node);
    if (received.isNew) showNewItem(node, seconds);
    pageDidChange();
}
