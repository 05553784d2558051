// How items leave the board other than by merging, and what the items of an event's board give.

#include <algorithm>

#include "config/Reward.h"
#include "framework/AppConstants.h"
#include "merge/board/MergeTilePageLayer.h"
#include "platform/SoundManager.h"
#include "ui/Look.h"
#include "ui/MotionActions.h"

using namespace engine;

namespace {

constexpr float kAmountSize = 110, kAmountRise = 194;
struct AmountLook {
    RewardType type;
    uint32_t color, outline;
};
constexpr AmountLook kAmounts[] = {
    {kRewardCoin, 0xfffc1eff, 0xd2511cff},
    {kRewardDiamond, 0xa5ff29ff, 0x007a2cff},
    {kRewardEnergy, 0x00fcffff, 0x1865c4ff},
    {kRewardCookingBoost, 0xfffc1eff, 0xd2511cff},
};

}  // namespace

// The item has left the page already.
void MergeTilePageLayer::destroyItemNode(MergeItemNode* node, bool updatesInfo, bool isBouncing) {
    playOnTile(kSpineItemDisappear, "Disappear", node);
    shrinkAway(node, updatesInfo, isBouncing);
}

void MergeTilePageLayer::shrinkAway(MergeItemNode* node, bool updatesInfo, bool isBouncing) {
    const Ptr<MergeItemNode> held = node;
    letGo(node, updatesInfo);
    // A sale can be undone: what it is in the middle of then goes on.
    runLater(node->runDestoryAction(isBouncing), [this, held] {
        if (!isOnBoard(held)) held->removeFromParent(false);
    });
    checkProduceNewItem(node->getRow(), node->getCol());
}

// --- Collecting ---

bool MergeTilePageLayer::collectItem(MergeItemNode* node) {
    if (!isOnBoard(node) || node->isLocked() || !host_->isCanCollectItem(node->getItemData())) return false;
    MergeItemData* const item = node->getItemData();
    Reward* const reward = rules_.collect(item);
    if (!reward) return false;
    SoundManager::playEffect(kSoundCoinsFly, false);
    const int row = node->getRow(), col = node->getCol();
    const bool bounces =
        page_->isLiveOps() ? item->isItemCurrency() : item->isItemEnergy() || item->isItemDiamond();
    destroyItemNode(node, true, bounces);
    if (item->isItemCurrency()) runCollectItemAction(row, col, reward);
    else host_->onCollectLiveOpsItemAction(reward, getTilePositionForWorldSpace(row, col));
    host_->hiddenItemTipPanel(node);
    return true;
}

// It flies to its counter, and the amount floats up.
void MergeTilePageLayer::runCollectItemAction(int row, int col, Reward* reward) {
    host_->onCollectItemAction(reward, getTilePositionForWorldSpace(row, col), 0);
    const auto look = std::ranges::find(kAmounts, reward->getType(), &AmountLook::type);
    if (look == std::end(kAmounts)) return;
    LabelExt* const amount = LabelExt::createWithTTF("+" + std::to_string(reward->getCount()),
                                                     kDefaultFontName, design(kAmountSize));
    applyLook(amount, {.color = look->color, .outline = look->outline});
    put(this, amount, anchor::middle, {}, kZText);
    amount->setPosition(getTilePosition(row, col));
    floatAmount(amount, design(kAmountRise));
}

// --- Selling and deleting ---

void MergeTilePageLayer::onSellItemNode(MergeItemNode* node) {
    if (!isOnBoard(node)) return;
    Reward* const reward = rules_.sell(node->getItemData());
    runCollectItemAction(node->getRow(), node->getCol(), reward);
    destroyItemNode(node, false);
}

void MergeTilePageLayer::onDeleteItemNode(MergeItemNode* node) {
    if (!isOnBoard(node)) return;
    rules_.remove(node->getItemData());
    destroyItemNode(node, false);
}

bool MergeTilePageLayer::onCancelItemNode(MergeItemNode* node) {
    if (!node || isOnBoard(node)) return false;
    const MergeRules::Undone undone = rules_.undoSale(node->getItemData());
    if (!undone.isPaid) {
        host_->onOutOfEnergy();
        return false;
    }
    if (undone.displaced) {
        const Ptr<MergeItemNode> displaced = itemLayer_->getItemNode(undone.displaced->getTilePosKey());
        letGo(displaced);
        displaced->removeFromParent();
        host_->onUpdateTempInventoryPanel();
    }
    if (!node->getParent()) itemLayer_->addItemNodeInLayer(node);
    node->setPosition(getTilePosition(node->getRow(), node->getCol()));
    itemLayer_->setItemNode(node);
    node->updateNode();
    startItemAction(node, node->runCancelAction());
    checkOrderNeedReminder(node);
    return true;
}

// --- By their kind ---

Vector<MergeItemData*> MergeTilePageLayer::removeItems(ItemID itemID) {
    Vector<MergeItemData*> removed;
    for (MergeItemNode* const node : nodesInOrder()) {
        if (node->getItemID() != itemID) continue;
        removed.append(node->getItemData());
        page_->removeItemData(node->getItemData());  // unless the event has done so
        letGo(node);
        node->removeFromParent();
        checkProduceNewItem(node->getRow(), node->getCol());
    }
    return removed;
}

void MergeTilePageLayer::removeItem(ItemID itemID, int itemLevel) {
    for (MergeItemNode* const node : nodesInOrder()) {
        if (!node->getItemData()->isSameItem(itemID, itemLevel) || node->isLocked() || node->isItemBubble())
            continue;
        rules_.remove(node->getItemData());
        letGo(node);
        node->removeFromParent();
        return checkProduceNewItem(node->getRow(), node->getCol());
    }
}

void MergeTilePageLayer::clearItemTag(ItemTag tag) {
    for (const auto& [key, node] : itemLayer_->getItemNodes()) {
        if (node->getItemData()->getItemTag() != tag) continue;
        node->getItemData()->setItemTag(0);
        node->hiddenTag();
    }
}

// --- Items of an event, which may hold others ---

// Answers whether that was all.
bool MergeTilePageLayer::didDoubleTouchLiveOps(MergeItemNode* node) {
    if (collectItem(node)) return true;
    MergeItemData* const item = node->getItemData();
    if (item->getExtraRewards().empty()) return false;
    // Below the highest level they come out by themselves, when there is room.
    if (item->isMaxLevel()) releaseReward(node);
    else if (page_->isBoardFull()) showTip(kTipBoardFull, node->getRow(), node->getCol());
    return true;
}

// A free tile takes from the first item that holds something, a taken one from its own.
void MergeTilePageLayer::checkExtraRewards(int row, int col) {
    MergeItemNode* const here = getMergeItemNode(row, col);
    for (MergeItemNode* const node : here ? Nodes{here} : nodesInOrder()) {
        MergeItemData* const item = node->getItemData();
        if (item->isLocked() || item->isMaxLevel() || item->getExtraRewards().empty() ||
            item->getStatus() != kItemStatusIdle)
            continue;
        return burstOut(node, [&] { return rules_.releaseReward(item); });
    }
}
