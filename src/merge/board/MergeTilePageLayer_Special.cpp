// Tools, boxes, choices, chests and bubbles, and what the player pays for with diamonds or a video.

#include "common/Scenes.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemProduce.h"
#include "merge/board/MergeTilePageLayer.h"
#include "platform/SoundManager.h"

using namespace engine;

namespace {

constexpr float kToolDelay = 0.45f;  // until a rainbow or scissors have done their work
constexpr float kChoiceDelay = 0.3f;

}  // namespace

// --- Tools ---

void MergeTilePageLayer::joinTools(MergeItemNode* dragged, MergeItemNode* target) {
    rules_.joinTools(dragged->getItemData(), target->getItemData());
    SoundManager::playMergeSoundEffect(target->getItemLevel());
    letGo(dragged, false);
    selectItemNode(target);
    dragged->runDismissAction(target->getPosition());
    startItemAction(target, target->runUpgradeAction(0));
    itemLayer_->showSelected(true);
    checkProduceNewItem(dragged->getRow(), dragged->getCol());
}

// The answer may come much later: either item may have left by then.
void MergeTilePageLayer::askToUseTool(MergeItemNode* tool, MergeItemNode* target) {
    const auto answer = [this, tool = Ptr<MergeItemNode>(tool),
                         target = Ptr<MergeItemNode>(target)](bool yes) {
        if (!isOnBoard(tool)) return;
        if (!yes || !isOnBoard(target) || !canDropOn(tool, target)) return sendBack(tool);
        if (tool->getItemData()->isItemRainbow()) useRainbowItem(tool, target);
        else useScissorsItem(tool, target);
    };
    if (!host_->askToUseItem(tool->getItemData(), target->getItemData(), answer)) sendBack(tool);
}

void MergeTilePageLayer::useRainbowItem(MergeItemNode* rainbow, MergeItemNode* target) {
    const MergeRules::Merged merged = rules_.useRainbow(rainbow->getItemData(), target->getItemData());
    selectItemNode(target);
    didUseTool(rainbow);
    playOnTile(kSpineRainbow, "LevelUp", target);
    if (merged.didUnlock) showUnlocked(target, kToolDelay);
    showMerged(merged, rainbow, target, kToolDelay);
}

void MergeTilePageLayer::useScissorsItem(MergeItemNode* scissors, MergeItemNode* target) {
    const MergeRules::Produced second = rules_.useScissors(scissors->getItemData(), target->getItemData());
    selectItemNode(target);
    didUseTool(scissors);
    playOnTile(kSpineScissors, "Snip", target);
    startItemAction(target, target->runUpgradeAction(kToolDelay));
    itemLayer_->showSelected(true);
    if (second.item) flyOut(target, second, kToolDelay);
    checkProduceNewItem(scissors->getRow(), scissors->getCol());
}

// It goes back, or away with its last use.
void MergeTilePageLayer::didUseTool(MergeItemNode* tool) {
    if (tool->getItemData()->getLimitedUses() < 1) {
        letGo(tool);
        tool->removeFromParent();
        return;
    }
    tool->updateNode();
    settle(tool);
}

void MergeTilePageLayer::useCapacityBubble(MergeItemNode* bubble, MergeItemNode* target) {
    const MergeItemData& item = *bubble->getItemData();
    rules_.useCapacityBubble(bubble->getItemData(), target->getItemData());
    SoundManager::playEffect(kSoundUpgrade, false);
    letGo(bubble, false);
    selectItemNode(target);
    bubble->removeFromParent();
    startItemAction(target, target->runAddBoostCapacityAction(item.getCurrency(), item.getItemLevel(), 0));
    itemLayer_->showSelected(true);
    checkProduceNewItem(bubble->getRow(), bubble->getCol());
}

// --- Boxes, chests and choices ---

void MergeTilePageLayer::openBox(MergeItemNode* node) {
    MergeItemBox& box = *node->getItemData()->getBoxData();
    if (!box.isLocked()) showProduced(node, rules_.produceFree(node->getItemData(), true));
    else if (box.isUnlocking()) showTip(kTipOpening, node->getRow(), node->getCol());
    else onOpenItemNode(node);
}

void MergeTilePageLayer::onOpenItemNode(MergeItemNode* node) {
    if (!isOnBoard(node) || !node->getItemData()->isItemBox()) return;
    if (page_->checkUnlockingBoxItem()) return showTip(kTipLocked, node->getRow(), node->getCol());
    if (!rules_.startUnlocking(node->getItemData())) return;
    SoundManager::playEffect(kSoundBuildingUnlock, false);
    node->updateNode();
    checkItemTipPanel(node);
}

void MergeTilePageLayer::releaseReward(MergeItemNode* chest) {
    showProduced(chest, rules_.releaseReward(chest->getItemData()));
}

void MergeTilePageLayer::offerChoices(MergeItemNode* choice) {
    rules_.offerChoices(choice->getItemData());
    host_->askToChoose(choice->getItemData(),
                       [this, held = Ptr<MergeItemNode>(choice)](const MergeItemData* option) {
                           if (isOnBoard(held)) useChoiceItem(held, option);
                       });
}

void MergeTilePageLayer::useChoiceItem(MergeItemNode* choice, const MergeItemData* option) {
    const MergeRules::Produced chosen = rules_.choose(choice->getItemData(), option);
    letGo(choice);
    choice->removeFromParent();
    MergeItemNode* const node = addNode(chosen.item);
    const float seconds = node->runProduceAction(kChoiceDelay);
    node->runCreateAction(kChoiceDelay, true);
    startItemAction(node, seconds);
    selectItemNode(node);
    itemLayer_->showSelected(true);
    if (chosen.isNew) showNewItem(node, seconds);
}

void MergeTilePageLayer::clearOptionsItems() {
    const auto clear = [](MergeItemData* item) {
        if (!item->getOptionsItems().empty()) item->setOptionsItems({});
    };
    for (const auto& [key, item] : page_->getItemDatas()) clear(item);
    for (MergeItemData* const item : current::inventory().getItemDatas()) clear(item);
}

// --- Bubbles ---

void MergeTilePageLayer::onBreakBubbleItemNode(MergeItemNode* node) {
    if (isOnBoard(node) && node->isItemBubble()) itemBubbleDisappear(node);
}

// A bubble outlives its time while the player is busy with it.
void MergeTilePageLayer::checkItemBubbleDisappear(MergeItemNode* node) {
    if (isOnBoard(node) && node->isItemBubble() && node->getStatus() == kItemStatusIdle &&
        node != selected_ && node->getItemData()->getRemainSeconds() < 1)
        itemBubbleDisappear(node);
}

void MergeTilePageLayer::itemBubbleDisappear(MergeItemNode* node) {
    const Ptr<MergeItemNode> held = node;
    Reward* const reward = rules_.burstBubble(node->getItemData());
    letGo(node);
    node->runBubbleDisappearAction(getTilePosition(node->getRow(), node->getCol()));
    if (reward) runCollectItemAction(node->getRow(), node->getCol(), reward);
    checkProduceNewItem(node->getRow(), node->getCol());
}

void MergeTilePageLayer::showFreed(MergeItemNode* bubble) {
    startItemAction(bubble, bubble->runUnlockBubbleAction());
}

// --- For diamonds or a video ---

bool MergeTilePageLayer::onItemDidDiamondsSkip(MergeItemNode* node) {
    if (!isOnBoard(node)) return false;
    MergeItemData* const item = node->getItemData();
    if (item->isItemBubble()) {
        const bool isBought = rules_.buyBubble(item);
        if (isBought) showFreed(node);
        else if (item->getBubbleDiamonds() > 0) host_->onOutOfDiamond(kPaySceneBubble);
        return isBought;
    }
    const bool isBox = item->isItemBox();
    if (!isBox && (!item->isItemProduce() || item->getTotalCapacity() > 0)) return false;
    const bool isBought = isBox ? rules_.buyUnlocking(item) : rules_.buyRefill(item);
    if (isBought) startItemAction(node, node->runAccelerateAction());
    else if (item->getAccelerateDiamonds() > 0) host_->onOutOfDiamond(kPaySceneSpeedUp);
    return isBought;
}

void MergeTilePageLayer::onItemDidVideoSkip(const MergeRules::VideoOffer& offer) {
    const MergeItemData* const item = rules_.didWatchVideo(offer);
    MergeItemNode* const node = nodeOf(item);
    if (!node || node->getItemData() != item) return;
    host_->hiddenItemTipPanel(node);
    if (offer.isBubble) return showFreed(node);
    startItemAction(node, node->runAccelerateAction());
}

void MergeTilePageLayer::checkFreedBubbles() {
    for (MergeItemNode* const node : nodesInOrder()) {
        if (!node->isShownInBubble() || node->isItemBubble()) continue;
        host_->hiddenItemTipPanel(node);
        showFreed(node);
    }
}
