// Cookware: filling it, cooking, and taking the dish.

#include "common/Scenes.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "merge/board/MergeTilePageLayer.h"
#include "platform/SoundManager.h"

using namespace engine;

namespace {

constexpr float kStartLead = 0.5f;  // of the shine that is left out
constexpr Vec2 kFullTipOffset{0, 50};

}  // namespace

void MergeTilePageLayer::addIngredient(MergeItemNode* ingredient, MergeItemNode* cookware) {
    const std::vector<int> ordered =  // once it lies in there, its dish counts as provided for
        current::orders().getUncookedDishIndexs(ingredient->getItemID(), ingredient->getItemLevel());
    if (!rules_.addIngredient(ingredient->getItemData(), cookware->getItemData()))
        return sendBack(ingredient);
    SoundManager::playEffect(kSoundMove, false);
    letGo(ingredient, false);
    selectItemNode(cookware);
    itemLayer_->showSelected(true);
    ingredient->runDismissAction(cookware->getPosition());
    cookware->updateNode();
    showOrderMatchReminder(ingredient->getItemData(), cookware->getItemData(), ordered);
    checkItemTipPanel(cookware);
    checkProduceNewItem(ingredient->getRow(), ingredient->getCol());
    host_->onGuideDidAddIngredient();
}

// The ordered dishes that this ingredient can become here.
void MergeTilePageLayer::showOrderMatchReminder(const MergeItemData* ingredient, MergeItemData* cookware,
                                                const std::vector<int>& ordered) {
    std::vector<int> dishes;
    for (const MergeItemDishCfg* const dish : cookware->getCookwareData().getCurrentPossibleDishes()) {
        const int index = MergeConfig::getItemIndex(dish->getItemID(), dish->getItemLevel());
        if (std::ranges::count(ordered, index) > 0) dishes.push_back(index);
    }
    host_->showOrderMatchReminder(ingredient->getItemIndex(), dishes);
}

void MergeTilePageLayer::onReturnIngredient(MergeItemNode* cookware, MergeItemData* ingredient, Vec2 from) {
    if (!isOnBoard(cookware) || !ingredient) return;
    if (!rules_.returnIngredient(ingredient, cookware->getItemData()))
        return host_->showTip(kTipBoardFull, from + design(kFullTipOffset));
    cookware->updateNode();
    popFrom(from, addNode(ingredient));
    host_->hiddenItemCookPanel();
    checkItemTipPanel(cookware);
}

void MergeTilePageLayer::onStartCooking(MergeItemNode* cookware) {
    if (!isOnBoard(cookware)) return;
    const bool isStarted = rules_.startCooking(cookware->getItemData());
    cookware->updateNode();
    host_->hiddenItemCookPanel();
    if (!isStarted) return;
    cookware->playCookwareCookBeginAnimation();
    playOnTile(kSpineCookwareShine, "Start", cookware, kStartLead);
}

void MergeTilePageLayer::onCancelCooking(MergeItemNode* cookware) {
    if (!isOnBoard(cookware) || !rules_.cancelCooking(cookware->getItemData())) return;
    cookware->updateNode();
    checkItemTipPanel(cookware);
}

// The node's own timer reports the dish when it is done.
void MergeTilePageLayer::onSkipCooking(MergeItemNode* cookware) {
    if (!isOnBoard(cookware) || !cookware->getItemData()->isCooking()) return;
    if (!rules_.skipCooking(cookware->getItemData())) return host_->onOutOfDiamond(kPaySceneSpeedUp);
    cookware->playCookwareSandglassSpeedUpAnimation();
}

void MergeTilePageLayer::takeDish(MergeItemNode* cookware) {
    if (showProduced(cookware, rules_.takeDish(cookware->getItemData()))) {
        playOnTile(kSpineCookwareShine, "Take", cookware);
        checkItemChecked(cookware);
        host_->onGuideDidProduceItem();
    }
}
