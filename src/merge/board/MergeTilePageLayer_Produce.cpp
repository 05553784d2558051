// Generators: by a tap, by themselves, with a clock, and what becomes of them when they are empty.

#include "merge/board/MergeTilePageLayer.h"
#include "platform/SoundManager.h"

using namespace engine;

namespace {

constexpr float kBurstStep = 0.02f;       // between items that come by themselves
constexpr float kClockActivation = 2.5f;  // until it can be used again
constexpr float kClockLead = 1.8f;        // until it reaches the generators

}  // namespace

// --- By a tap ---

void MergeTilePageLayer::produceItem(MergeItemNode* generator) {
    const MergeRules::Produced produced = rules_.produce(generator->getItemData());
    if (produced.refusal == MergeRules::Refusal::Recharging)
        return showTip(kTipRecharging, generator->getRow(), generator->getCol());
    if (produced.refusal == MergeRules::Refusal::OutOfEnergy) return host_->onOutOfEnergy();
    if (produced.refusal == MergeRules::Refusal::NotNeeded)
        return host_->onShowItemChangeEnsureAlert(generator);
    if (produced.item == generator->getItemData()) showChanged(generator, produced);
    else if (!showProduced(generator, produced)) return;
    host_->onGuideDidProduceItem();
}

// What a generator, box, chest or pan has given, or why it hasn't.
bool MergeTilePageLayer::showProduced(MergeItemNode* source, const MergeRules::Produced& produced) {
    if (produced.refusal == MergeRules::Refusal::BoardFull)
        showTip(kTipBoardFull, source->getRow(), source->getCol());
    if (!produced.item) return false;
    SoundManager::playEffect(kSoundProduceItem, false);
    showSpent(source, produced);
    flyOut(source, produced, 0);
    showEmptied(source, produced.emptied);
    return true;
}

void MergeTilePageLayer::showSpent(const MergeItemNode* source, const MergeRules::Produced& produced) {
    const Vec2 from = getTilePositionForWorldSpace(source->getRow(), source->getCol());
    if (produced.gaveEventItem) host_->onEnergyUsedByProduce(from);
    if (produced.energySaved > 0) host_->runEnergyReturnAction(from);
}

void MergeTilePageLayer::flyOut(const MergeItemNode* source, const MergeRules::Produced& produced,
                                float delay) {
    MergeItemNode* const node = addNode(produced.item);
    const float seconds = flyFrom(source, node, delay);
    if (produced.isNew) showNewItem(node, seconds);
}

float MergeTilePageLayer::flyFrom(const MergeItemNode* source, MergeItemNode* node, float delay) {
    const float seconds = node->runProduceAction(source->getItemData()->getTilePos(),
                                                 getTilePosition(source->getRow(), source->getCol()),
                                                 node->getPosition(), delay);
    startItemAction(node, seconds);
    runLater(seconds, [this] { host_->onCheckProduceGuide(); });
    return seconds;
}

void MergeTilePageLayer::showEmptied(MergeItemNode* source, MergeRules::Emptied emptied) {
    if (emptied == MergeRules::Emptied::Gone) return destroyItemNode(source);
    if (emptied == MergeRules::Emptied::RolledBack) startItemAction(source, source->runRollbackAction());
    else source->updateNode();
}

// --- By themselves ---

// A tile has become free, or what lies on it has come to rest.
void MergeTilePageLayer::checkProduceNewItem(int row, int col) {
    if (page_->isLiveOps()) return checkExtraRewards(row, col);
    for (const MergeItemData* const generator : rules_.automaticGenerators(row, col))
        checkAutoProduceItemNode(nodeOf(generator));
}

void MergeTilePageLayer::checkAutoProduceItemNode(MergeItemNode* generator) {
    if (!generator || generator->getStatus() != kItemStatusIdle) return;  // without a node until it is shown
    burstOut(generator, [&] { return rules_.produceFree(generator->getItemData(), false); });
}

// As many as there are, or as there is room for.
void MergeTilePageLayer::burstOut(MergeItemNode* source, const std::function<MergeRules::Produced()>& give) {
    float delay = 0;
    for (;; delay += kBurstStep) {
        const MergeRules::Produced produced = give();
        if (!produced.item) break;
        flyOut(source, produced, delay);
        showEmptied(source, produced.emptied);
    }
}

// --- Changing into what it would have given ---

void MergeTilePageLayer::changeItem(MergeItemNode* node) {
    if (!isOnBoard(node)) return;
    const MergeRules::Produced changed = rules_.change(node->getItemData());
    if (changed.refusal == MergeRules::Refusal::OutOfEnergy) host_->onOutOfEnergy();
    else showChanged(node, changed);
}

void MergeTilePageLayer::showChanged(MergeItemNode* node, const MergeRules::Produced& changed) {
    const float seconds = node->runChangeAction();
    startItemAction(node, seconds);
    SoundManager::playEffect(kSoundProduceItem, false);
    showSpent(node, changed);
    if (changed.isNew) showNewItem(node, seconds);
    checkOrderNeedReminder(node);
}

// --- Clocks ---

void MergeTilePageLayer::useClockItem(MergeItemNode* clock) {
    const std::vector<MergeRules::SpedUp> spedUp = rules_.useClock(clock->getItemData());
    if (spedUp.empty()) return showTip(kTipNobodyRests, clock->getRow(), clock->getCol());
    for (const auto& [generator, wasEmpty, before, left] : spedUp) {
        MergeItemNode* const node = itemLayer_->getItemNode(generator->getTilePosKey());
        if (busy_.contains(node)) continue;
        if (wasEmpty) runClockProduceSpeedUpAction(node, before, left);
        else node->updateNode();
    }
    playOnTile(kSpineClockItemActivate, "Activate", clock);
    SoundManager::playEffect(kSoundUpgrade, false);
    if (clock->getItemData()->getLimitedUses() < 1) {
        destroyItemNode(clock);
    } else {
        clock->updateNode();
        startItemAction(clock, kClockActivation);
    }
    host_->onGuideDidUseClockItem();
}

// Its clock stands still until then, and runs to what is left now.
void MergeTilePageLayer::runClockProduceSpeedUpAction(MergeItemNode* generator, float before, float left) {
    generator->stopClockUpdate();
    beginItemAction(generator);
    runLater(kClockLead, [this, held = Ptr<MergeItemNode>(generator), before, left] {
        MergeItemNode* const node = held;
        if (!isOnBoard(node)) return itemActionDidFinished(node);
        const bool isCharged = !node->getItemData()->isProduceEmpty();
        runLater(node->runClockSpeedUpProgressAction(before, left, isCharged, {}),
                 [this, held] { itemActionDidFinished(held); });
    });
}
