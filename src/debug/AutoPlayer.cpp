#include "debug/AutoPlayer.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/iteminfo/ItemInfoButtons.h"
#include "merge/orders/MergeOrderLayer.h"
#include "merge/store/MergeStoreCells.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantLayer.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTaskItems.h"
#include "ui/AlertMenuItem.h"
#include "ui/CommonItems.h"
#include "ui/NodeUtil.h"

using namespace engine;
using current::page;

using Move = AutoPlayer::Move;

namespace {

constexpr Vec2 kNowhere{5, 5};      // a corner without anything
constexpr int kDearestRefill = 20;  // diamonds

Move tap(const Node* node) {
    if (!node || !node->isVisibleWithAncestors()) return {};
    return {Move::Tap, NodeUtil::convertToWorldSpace(node)};
}

Move drag(const Node* from, const Node* to) {
    return {Move::Drag, NodeUtil::convertToWorldSpace(from), NodeUtil::convertToWorldSpace(to)};
}

// What stands on the strip may have been moved off the screen.
Move tapOnStrip(const Node* node) {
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

// Its tick shows it, also while no hint points there.
const Node* cookwareWithDish() {
    for (const auto& [key, item] : page().getItemDatas())
        if (item->isItemCookware() && !item->isLocked() && item->isCookDone())
            return nodeAt(item->getTilePos());
    return nullptr;
}

bool isOutOfEnergy() { return current::energy().isEmptyReal(); }

// He buys the cheap refills of a day, and saves for more than that.
bool canRefill() {
    const int price = current::merge().getEnergyStoreData()->getEnergyDiamonds();
    return price <= std::min(kDearestRefill, current::user().getDiamonds());
}

Move refill(const MergeEnergyStoreAlert& store) {
    const Move forFree = tap(store.getFreeEnergyItem());
    return forFree.kind == Move::None ? tap(seen<CommonDiamondsItem>()) : forFree;
}

const Node* collectable() {
    for (const auto& [key, item] : page().getItemDatas())
        if (item->isCanCollected() && !item->isLocked() && !item->isItemBubble())
            return nodeAt(item->getTilePos());
    return nullptr;
}

Move playAtHome() {
    if (current::restaurants().canUpgrade()) return tap(seen<RestaurantTaskMenuItem>());
    return tap(seen<CookMenuItem>());
}

// Tomatoes for an order of tomato sauce.
bool givesSourceOfWanted(const MergeItemData* generator) {
    return std::ranges::any_of(current::orders().getProduceHintItemIndexs(), [generator](int index) {
        const MergeItemCfg* const source =
            MergeConfig::shareInstance()->getItemProduceByItemCfg(MergeConfig::getItemID(index));
        return source && generator->getItemCfg()->canProduceItem(source->getItemID());
    });
}

// Hints leave alone what a customer wants as it is, also when there is enough of it for the cookware.
Move fillCookware() {
    for (const auto& [key, item] : page().getItemDatas()) {
        const ItemID itemID = item->getItemID();
        const int itemLevel = item->getItemLevel();
        if (item->isLocked() || item->isItemBubble() ||
            !current::orders().isNeededIngredientIndex(itemID, itemLevel))
            continue;
        for (const int cookwareKey : page().getPopRemindCookwarePosKeys(itemID, itemLevel)) {
            MergeItemData* const cookware = page().getItemData(cookwareKey);
            if (cookware && !cookware->isCooking() && !cookware->isCookDone())
                return drag(nodeAt(item->getTilePos()), nodeAt(cookware->getTilePos()));
        }
    }
    return {};
}

Move harvest() {
    std::vector<MergeItemData*> generators;
    for (const auto& [key, item] : page().getItemDatas())
        if (item->isItemProduceMain() && !item->isLocked()) generators.push_back(item);
    if (std::ranges::any_of(generators, givesSourceOfWanted))
        std::erase_if(generators, std::not_fn(givesSourceOfWanted));
    const auto ready = std::ranges::find_if(generators, &MergeItemData::canProduce);
    return ready == generators.end() ? Move() : tap(nodeAt((*ready)->getTilePos()));
}

// Sells the best of what no customer waits for.
Move sellSpareItem() {
    const MergeItemData* spare = nullptr;
    for (const auto& [key, item] : page().getItemDatas())
        if (item->isItemIngredient() && !item->isLocked() && !item->isItemBubble() && item->canSell() &&
            !current::orders().isNeededIngredientIndex(item->getItemID(), item->getItemLevel()) &&
            !current::orders().isCheckedItemIndex(item->getItemID(), item->getItemLevel()) &&
            (!spare || item->getItemLevel() > spare->getItemLevel()))
            spare = item;
    if (!spare) return {};
    const MergeItemNode* const node = nodeAt(spare->getTilePos());
    if (seen<MergeTilePageLayer>()->getSelectedNode() == node) return tap(seen<ItemInfoSellButton>());
    return tap(node);
}

Move makeRoom() {
    for (const auto& [key, item] : page().getItemDatas())
        for (const auto& [otherKey, other] : page().getItemDatas())
            if (other != item && !item->isLocked() && !other->isLocked() && item->canMerge(other))
                return drag(nodeAt(item->getTilePos()), nodeAt(other->getTilePos()));
    return collectable() ? tap(collectable()) : sellSpareItem();
}

// Leads home when there is something to build; another one does while customers wait for that.
const Node* buildingPanel(const MergeOrderLayer& strip) {
    const Node* const lock = strip.getOrderLockPanel();
    const bool isLocked = lock && lock->isVisible() && current::restaurants().canUpgrade();
    return isLocked ? lock : strip.getLiveOpsPanel(kPanelBuilding);
}

// Some things grow out of others: he builds, makes room, and harvests on.
Move workWithoutHint(const MergeGameLayer& kitchen) {
    if (const Node* const panel = buildingPanel(*kitchen.getOrderLayer())) return tapOnStrip(panel);
    if (const Move move = fillCookware(); move.kind != Move::None) return move;
    return page().isBoardFull() ? makeRoom() : harvest();
}

Move playInKitchen(const MergeGameLayer& kitchen) {
    const MergeOrderLayer& strip = *kitchen.getOrderLayer();
    if (strip.isOrderActioning()) return {};
    if (const MergeOrderPanel* const card = strip.getLeftmostSubmitOrderPanel())
        return tapOnStrip(card->getHintTargetNode());
    if (strip.getLiveOpsPanel(kPanelTempInventory) && !page().isBoardFull())
        return tapOnStrip(strip.getLiveOpsPanel(kPanelTempInventory));
    if (const auto* const panel = seen<MergeItemCookPanel>()) return tap(panel->getCookItem());
    if (const Node* const cookware = cookwareWithDish(); cookware && !page().isBoardFull())
        return tap(cookware);
    const Node* const building = buildingPanel(strip);
    if (isOutOfEnergy() && collectable()) return tap(collectable());
    if (isOutOfEnergy() && building) return tapOnStrip(building);

    const Ptr<MergeMatrixHint> finder = MergeMatrixHint::create(&page());
    finder->checkMergeHints(true, current::orders().hasMultipleOrders());
    const Ptr<MergeHint> hint = finder->getMergeHint();
    if (!hint) return workWithoutHint(kitchen);
    if (hint->getHintType() == kMergeHintProduceClick && isOutOfEnergy() && !canRefill()) return {};
    const MergeItemNode* const base = nodeAt(hint->getBaseItemData()->getTilePos());
    return hint->getTargetItemData() ? drag(base, nodeAt(hint->getTargetItemData()->getTilePos()))
                                     : tap(base);
}

}  // namespace

Move AutoPlayer::next() {
    if (seen<MergeGuideLayer>()) return followGuide();
    const auto* const home = seen<RestaurantLayer>();
    const auto* const task = seen<RestaurantTaskAlert>();
    if (task && task->isEnabled() && current::restaurants().canUpgrade())
        return tap(task->getStartMenuItem());
    // Whoever only closes windows would never get out of a garden with items left.
    if (auto* const question = seen<MiniMergeFinalAlert>(); question && question->isEnabled())
        return tap(seen<NegativeAlertMenuItem>());
    if (const auto* const store = seen<MergeEnergyStoreAlert>();
        store && store->isEnabled() && isOutOfEnergy() && canRefill())
        return refill(*store);
    if (const auto* const window = seen<AlertBoard>()) return window->isEnabled() ? leaveWindow() : Move();
    if (home) return home->isLayerEnabled() ? playAtHome() : Move();
    const auto* const kitchen = seen<MergeGameLayer>();
    return kitchen && kitchen->isAutoPopupFinished() ? playInKitchen(*kitchen) : Move();
}

Move AutoPlayer::leaveWindow() {
    triesBack_ = !triesBack_;
    return triesBack_ ? Move{Move::Tap, kNowhere} : Move{Move::Back};
}
