#include "merge/game/KitchenFixture.h"

#include "common/Constants.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/input/EventDispatcher.h"
#include "merge/board/MergeItemNode.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/board/MergeMatrixHint.h"
#include "merge/store/MergeStoreCells.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTaskItems.h"
#include "ui/LoadingTransitionScene.h"

using namespace engine;

namespace {

constexpr float kThinking = 0.2f;
constexpr Vec2 kNowhere{5, 5};  // a corner without anything

}  // namespace

void KitchenFixture::openKitchen() {
    Director::shared().replaceScene(LoadingTransitionScene::create(MergeGameLayer::scene(), true));
    ASSERT_TRUE(until([] { return kitchen() && kitchen()->isAutoPopupFinished(); }));
}

MergeItemNode* KitchenFixture::nodeAt(const MergeTilePos* tile) {
    return tile ? kitchen()->getBoard()->getMergeItemNode(tile->getRow(), tile->getCol()) : nullptr;
}

// --- Guides ---

MergeGuideID KitchenFixture::runningGuide() {
    const MergeGuideLayer* const guide = window<MergeGuideLayer>();
    return guide ? guide->getGuideData()->getGuideID() : 0;
}

// The button that a guide has lifted; null when it wants something else.
const Node* KitchenFixture::guidedButton(const MergeGuideLayer* guide) {
    const MergeGuideStepCfg* const step = guide->getGuideData()->currentStepCfg();
    if (const auto* const card = dynamic_cast<MergeOrderPanel*>(guide->getMaskOrderPanel())) {
        if (step->isGuideOrderItemNode()) return card->getOrderItemNode(0);
        return card->getHintTargetNode();
    }
    if (const auto* const panel = dynamic_cast<MergeItemCookPanel*>(guide->getMaskCookPanel()))
        return panel->getCookItem();
    if (const auto* const cell = dynamic_cast<MergeStoreItemCell*>(guide->getMaskStoreDailyBoxCell()))
        return cell->getPurchaseItem();
    for (const Node* const button :
         {guide->getMaskMergeButton(), guide->getMaskTaskAlertButton(), guide->getMaskBuildingPanel(),
          guide->getMaskTempInventoryPanel(), guide->getMaskFlambeModePanel(), guide->getMaskInventoryItem(),
          guide->getMaskSpeedUpCook(), guide->getMaskSkipCoolDown(), guide->getMaskShopItem(),
          guide->getMaskFreeEnergyItem(), guide->getMaskEnergyBoostItem()})
        if (button) return button;
    return nullptr;
}

void KitchenFixture::followGuide() {
    const Ptr<MergeGuideLayer> guide = window<MergeGuideLayer>();
    if (const Node* const button = guidedButton(guide)) return tap(button);
    const MergeGuideStepCfg* const step = guide->getGuideData()->currentStepCfg();
    if (step->isTapToContinue() || step->isGuideItemInfoPanel() || step->isGuideItemInfoAlert())
        return tap(kNowhere);
    const Ptr<MergeItemNode> began = nodeAt(step->getBeganTilePos()), ended = nodeAt(step->getEndedTilePos());
    if (step->isGuideBoardFull()) return drag(began, guide->inventoryItemCallback());
    if (step->isDragAction()) return drag(began, ended);
    tap(began);
    if (window<MergeGuideLayer>() == guide) tap(began);
}

// --- Playing ---

// Some go with a tap, the others with the back key.
void KitchenFixture::leaveWindow() {
    if (!window<AlertBoard>()->isEnabled()) return;
    tap(kNowhere);
    Director::shared().events().keyReleased(KeyCode::Back);
}

bool KitchenFixture::playUntil(const std::function<bool()>& condition, int moves) {
    for (; moves > 0 && !condition(); --moves) {
        wait(kThinking);
        playOn();
    }
    return condition();
}

void KitchenFixture::playOn() {
    if (restaurant()) playAtHome();
    else if (kitchen()) playInKitchen();
}

void KitchenFixture::playAtHome() {
    if (runningGuide()) return followGuide();
    const bool canBuild = DataManager::currentRestaurantData()->canUpgrade();
    if (const auto* const task = window<RestaurantTaskAlert>(); task && canBuild) {
        if (task->isEnabled()) tap(task->getStartMenuItem());
    } else if (window<AlertBoard>()) {
        leaveWindow();
    } else if (restaurant()->isLayerEnabled()) {
        if (canBuild) tap(find<RestaurantTaskMenuItem>(restaurant()).first());
        else tap(find<CookMenuItem>(restaurant()).first());
    }
}

void KitchenFixture::playInKitchen() {
    const MergeOrderLayer& strip = *kitchen()->getOrderLayer();
    if (runningGuide()) return followGuide();
    if (window<AlertBoard>()) return leaveWindow();
    if (strip.isOrderActioning()) return;
    if (const MergeOrderPanel* const card = strip.getLeftmostSubmitOrderPanel()) {
        const Node* const button = card->getHintTargetNode();
        if (button && button->isVisible()) tap(button);
        return;
    }
    if (strip.getLiveOpsPanel(kPanelTempInventory) && !page().isBoardFull())
        return tap(strip.getLiveOpsPanel(kPanelTempInventory));

    const Ptr<MergeMatrixHint> finder = MergeMatrixHint::create(&page());
    finder->checkMergeHints(true, orders().hasMultipleOrders());
    const Ptr<MergeHint> hint = finder->getMergeHint();
    if (!hint) return workWithoutHint();
    const Ptr<MergeItemNode> base = nodeOf(hint->getBaseItemData()),
                             target = nodeOf(hint->getTargetItemData());
    if (target) return drag(base, target);
    tap(base);
    if (base->isRunning()) tap(base);
}

// Some things grow out of others: he builds, makes room, and harvests on.
void KitchenFixture::workWithoutHint() {
    if (const Node* const panel = kitchen()->getOrderLayer()->getLiveOpsPanel(kPanelBuilding))
        return tap(panel);
    const MergeTilePageData::Items items = page().getItemDatas();
    for (const auto& [key, item] : items) {
        if (item->isLocked()) continue;
        if (page().isBoardFull()) {
            for (const auto& [otherKey, other] : items)
                if (other != item && !other->isLocked() && item->canMerge(other))
                    return drag(nodeOf(item), nodeOf(other));
        } else if (item->isItemProduceMain() && item->canProduce()) {
            const Ptr<MergeItemNode> generator = nodeOf(item);
            tap(generator);
            return tap(generator);
        }
    }
}
