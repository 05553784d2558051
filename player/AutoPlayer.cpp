#include "player/AutoPlayer.h"

#include <algorithm>

#include "common/Constants.h"
#include "data/Current.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "liveops/leaderboard/LeaderboardStarRewardsAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/iteminfo/EnsureAlert.h"
#include "merge/iteminfo/ItemInfoButtons.h"
#include "merge/iteminfo/UseItemAlert.h"
#include "merge/orders/MergeOrderLayer.h"
#include "merge/store/MergeStoreCells.h"
#include "player/BoardPlan.h"
#include "player/Find.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantLayer.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTaskItems.h"
#include "ui/AlertMenuItem.h"
#include "ui/CommonItems.h"
#include "ui/NodeUtil.h"
#include "ui/TDRadioMenu.h"

using namespace engine;

using Move = AutoPlayer::Move;

namespace {

constexpr Vec2 kNowhere{5, 5};      // a corner without anything
constexpr int kDearestRefill = 20;  // diamonds

Move tap(const Node* node) {
    if (!node || !node->isVisibleWithAncestors()) return {};
    return {Move::Tap, NodeUtil::convertToWorldSpace(node)};
}

Move drag(const Node* from, const Node* to) {
    if (!from || !to) return {};
    return {Move::Drag, NodeUtil::convertToWorldSpace(from), NodeUtil::convertToWorldSpace(to)};
}

// What stands on the strip may have been moved off the screen.
Move tapOnStrip(const Node* node) {
    if (!node) return {};
    const Vec2 place = NodeUtil::convertToWorldSpace(node);
    const float width = Director::shared().getWinSize().width;
    if (place.x > 0 && place.x < width) return tap(node);
    const float towards = place.x > 0 ? -width / 3 : width / 3;
    return {Move::Drag, {width / 2, place.y}, {width / 2 + towards, place.y}};
}

MergeItemNode* nodeAt(const MergeTilePos* tile) {
    return tile ? seen<MergeTilePageLayer>()->getMergeItemNode(tile->getRow(), tile->getCol()) : nullptr;
}

// What a guide has lifted for the finger; null when it wants something else.
const Node* guidedButton(const MergeGuideLayer& guide) {
    if (const auto* const card = dynamic_cast<MergeOrderPanel*>(guide.getMaskOrderPanel())) {
        const bool isItem = guide.getGuideData()->currentStepCfg()->isGuideOrderItemNode();
        return isItem ? card->getOrderItemNode(0) : card->getHintTargetNode();
    }
    if (const auto* const panel = dynamic_cast<MergeItemCookPanel*>(guide.getMaskCookPanel()))
        return panel->getCookItem();
    if (const auto* const cell = dynamic_cast<MergeStoreItemCell*>(guide.getMaskStoreDailyBoxCell()))
        return cell->getPurchaseItem();
    for (const Node* const button :
         {guide.getMaskMergeButton(), guide.getMaskTaskAlertButton(), guide.getMaskBuildingPanel(),
          guide.getMaskTempInventoryPanel(), guide.getMaskFlambeModePanel(), guide.getMaskInventoryItem(),
          guide.getMaskSpeedUpCook(), guide.getMaskSkipCoolDown(), guide.getMaskShopItem(),
          guide.getMaskFreeEnergyItem(), guide.getMaskEnergyBoostItem()})
        if (button) return button;
    return nullptr;
}

Move followGuide() {
    const MergeGuideLayer& guide = *seen<MergeGuideLayer>();
    if (const Node* const button = guidedButton(guide)) return tap(button);
    const MergeGuideStepCfg* const step = guide.getGuideData()->currentStepCfg();
    if (!step) return {};
    if (step->isTapToContinue() || step->isGuideItemInfoPanel() || step->isGuideItemInfoAlert())
        return {Move::Tap, kNowhere};
    const MergeItemNode* const began = nodeAt(step->getBeganTilePos());
    if (step->isGuideBoardFull()) return drag(began, guide.inventoryItemCallback());
    return step->isDragAction() ? drag(began, nodeAt(step->getEndedTilePos())) : tap(began);
}

bool isTired(const BoardPlan::Step& next) { return current::energy().getEnergys() < next.energy; }

// He buys the cheap refills of a day, and saves for more than that.
bool canRefill() {
    const int price = current::merge().getEnergyStoreData()->getEnergyDiamonds();
    return price <= std::min(kDearestRefill, current::user().getDiamonds());
}

Move refill(const MergeEnergyStoreAlert& store) {
    const Move forFree = tap(store.getFreeEnergyItem());
    return forFree.kind == Move::None ? tap(seen<CommonDiamondsItem>()) : forFree;
}

Move playAtHome() {
    if (current::restaurants().canUpgrade()) return tap(seen<RestaurantTaskMenuItem>());
    return tap(seen<CookMenuItem>());
}

// Leads home when there is something to build; another one does while customers wait for that.
const Node* buildingPanel(const MergeOrderLayer& strip) {
    const Node* const lock = strip.getOrderLockPanel();
    const bool isLocked = lock && lock->isVisible() && current::restaurants().canUpgrade();
    return isLocked ? lock : strip.getLiveOpsPanel(kPanelBuilding);
}

Move carryOut(const BoardPlan::Step& step, const MergeGameLayer& kitchen) {
    using Step = BoardPlan::Step;
    const MergeTilePageLayer& board = *kitchen.getBoard();
    const auto nodeOf = [&board](const MergeItemData* item) {
        return item ? board.getMergeItemNode(item->getRow(), item->getCol()) : nullptr;
    };
    const MergeItemNode *const node = nodeOf(step.item), *const target = nodeOf(step.target);
    if (const auto* const panel = seen<MergeItemPanel>()) {
        const auto* const cook = dynamic_cast<const MergeItemCookPanel*>(panel);
        const bool isWanted = cook && step.kind == Step::Cook && panel->getItemNode() == node;
        return isWanted ? tap(cook->getCookItem()) : Move{Move::Tap, kNowhere};  // it covers tiles
    }
    for (const MergeItemNode* const touched : {node, target})
        if (touched && touched->getStatus() != kItemStatusIdle) return {};  // he would miss it
    // The bar under the board tells of the selected item.
    const auto tapBar = [&](const Node* button) {
        return tap(board.getSelectedNode() == node ? button : node);
    };
    switch (step.kind) {
        case Step::None: return {};
        case Step::Tap: return tap(node);
        case Step::Drag: return drag(node, target);
        case Step::Cook: return tapBar(seen<ItemInfoCookButton>());
        case Step::PutAway: return drag(node, seen<MergeInventoryItem>());
        case Step::GiveUp:
            return step.item->canSell() ? tapBar(seen<ItemInfoSellButton>())
                                        : tapBar(seen<ItemInfoDeleteButton>());
        case Step::TakeReward:
            return tapOnStrip(kitchen.getOrderLayer()->getLiveOpsPanel(kPanelTempInventory));
    }
    return {};
}

}  // namespace

Move AutoPlayer::next() {
    if (seen<MergeGuideLayer>()) return followGuide();
    if (const auto* const window = seen<AlertBoard>()) {
        if (!window->isEnabled()) return {};
        const Move move = answer(*window);
        return move.kind == Move::None ? leaveWindow() : move;
    }
    const Scene* const scene = Director::shared().getRunningScene();
    const Node* const screen = scene ? scene->getChildByTag(kSceneLayerTag) : nullptr;
    if (const auto* const home = dynamic_cast<const RestaurantLayer*>(screen))
        return home->isLayerEnabled() ? playAtHome() : Move();
    const auto* const kitchen = dynamic_cast<const MergeGameLayer*>(screen);
    return kitchen && kitchen->isAutoPopupFinished() ? playInKitchen(*kitchen) : Move();
}

Move AutoPlayer::playInKitchen(const MergeGameLayer& kitchen) {
    const MergeOrderLayer& strip = *kitchen.getOrderLayer();
    if (strip.isOrderActioning()) return {};
    if (const MergeOrderPanel* const card = strip.getLeftmostSubmitOrderPanel())
        return tapOnStrip(card->getHintTargetNode());
    if (const Node* const panel = buildingPanel(strip)) return tapOnStrip(panel);
    const BoardPlan::Step step = BoardPlan(current::merge()).next();
    return isTired(step) && !canRefill() ? Move() : carryOut(step, kitchen);
}

Move AutoPlayer::answer(const AlertBoard& window) {
    if (const auto* const task = dynamic_cast<const RestaurantTaskAlert*>(&window))
        return current::restaurants().canUpgrade() ? tap(task->getStartMenuItem()) : Move();
    if (const auto* const store = dynamic_cast<const MergeEnergyStoreAlert*>(&window))
        return canRefill() && isTired(BoardPlan(current::merge()).next()) ? refill(*store) : Move();
    if (dynamic_cast<const LeaderboardStarRewardsAlert*>(&window)) return tap(seen<CommonTitleItem>());
    // Whoever only closes windows would never get out of a garden with items left.
    if (dynamic_cast<const EnsureAlert*>(&window) || dynamic_cast<const MiniMergeFinalAlert*>(&window))
        return tap(seen<NegativeAlertMenuItem>());
    if (!dynamic_cast<const UseItemAlert*>(&window)) return {};
    const auto* const yes = seen<PositiveAlertMenuItem>();  // once a choice is made
    return tap(yes->isEnabled() ? yes : seen<TDRadioMenu>()->getChildren().first());
}

Move AutoPlayer::leaveWindow() {
    triesBack_ = !triesBack_;
    return triesBack_ ? Move{Move::Tap, kNowhere} : Move{Move::Back};
}
