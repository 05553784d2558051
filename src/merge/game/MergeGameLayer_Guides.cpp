// Leads new players: when a guide starts, what it points at, and what follows it.

#include <algorithm>

#include "data/Current.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/action/InstantActions.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/orders/MergeOrderLayer.h"

using namespace engine;
using current::guides;

namespace {

constexpr int kGuideZOrder = 100, kWindowZOrder = 20;

// In the order in which they are asked for.
constexpr MergeGuideID kEntryGuides[] = {
    kGuideMerge,        kGuideMergeAgain,    kGuideMergeGarden, kGuideHarvest,  kGuideHarvestAgain,
    kGuideMergeHarvest, kGuideServe,         kGuideServe2,      kGuideServe3,   kGuideBuild,
    kGuideMergePair,    kGuideOrderItem,     kGuideServe4,      kGuideFire,     kGuideServe5,
    kGuideBuild2,       kGuideManyGuests,    kGuideServe6,      kGuideServe7,   kGuideBuild3,
    kGuideBuild4,       kGuideServe8,        kGuideCrate,       kGuideDelivery, kGuideMergeCounter,
    kGuideRecipe,       kGuideAddIngredient, kGuideCook,        kGuideTakeDish, kGuideTakeClock,
    kGuideUseClock};
constexpr MergeGuideID kServeGuides[] = {kGuideServe2, kGuideServe3, kGuideServe4, kGuideServe5,
                                         kGuideServe6, kGuideServe7, kGuideServe8};
constexpr MergeGuideID kCookGuides[] = {kGuideDelivery,      kGuideMergeCounter, kGuideRecipe,
                                        kGuideAddIngredient, kGuideCook,         kGuideTakeDish};
constexpr std::pair<MergeGuideID, MergeGuideID> kFollowers[] = {
    {kGuideMerge, kGuideMergeAgain},          {kGuideMergeAgain, kGuideMergeGarden},
    {kGuideMergeGarden, kGuideHarvest},       {kGuideHarvest, kGuideHarvestAgain},
    {kGuideHarvestAgain, kGuideMergeHarvest}, {kGuideMergeHarvest, kGuideServe},
    {kGuideMergePair, kGuideOrderItem},       {kGuideMergeCounter, kGuideRecipe},
    {kGuideAddIngredient, kGuideIngredients}, {kGuideIngredients, kGuideCook},
    {kGuideCook, kGuideSpeedUpCook},          {kGuideSpeedUpCook, kGuideTakeDish}};

// These look for their tiles on the board, and those for their place on the strip.
constexpr MergeGuideID kTileGuides[] = {kGuideMergePair,     kGuideCrate,    kGuideMergeCounter,
                                        kGuideAddIngredient, kGuideTakeDish, kGuideUseClock};
constexpr MergeGuideID kStripGuides[] = {kGuideBuild, kGuideFire, kGuideManyGuests, kGuideDelivery,
                                         kGuideTakeClock};

constexpr std::pair<MergeGuideID, bool (MergeItemData::*)() const> kNewItemGuides[] = {
    {kGuideRainbow, &MergeItemData::isItemRainbow},
    {kGuideScissors, &MergeItemData::isItemScissors},
    {kGuideChoice, &MergeItemData::isItemChoice}};

constexpr ItemID kHens = 602;
constexpr ItemID kCounter = 501;  // the first cookware
constexpr int kHalfCounterLevel = 3, kCounterLevel = 4;
constexpr ItemID kFirstDish = 2001;
constexpr int kServeGuideLevels = 5, kClockGuideLevel = 10;

template <std::size_t N>
bool isOneOf(const MergeGuideID (&guides)[N], MergeGuideID guideID) {
    return std::ranges::count(guides, guideID) > 0;
}

const MergeGuideStepCfg* firstStep(const MergeGuideData* guide) {
    return guide->getGuideCfg()->getGuideStepCfg(1);
}

// Cookware with all that a dish of the orders needs.
bool canCook(MergeItemData* item) {
    if (!item || !item->isSameItem(kCounter, kCounterLevel) || item->isLocked() || item->isCooking() ||
        item->isCookDone())
        return false;
    const MergeItemData* const dish = item->getDishItem();
    return dish && current::orders().isNeededDish(dish->getItemID(), dish->getItemLevel());
}

}  // namespace

// --- When they start ---

void MergeGameLayer::checkGuide() {
    for (const MergeGuideID guideID : kEntryGuides) checkGuide(guideID);
    isBoostGuideDue_ = true;
    checkEnergyBoostGuide();
}

void MergeGameLayer::checkGuide(MergeGuideID guideID) {
    if (guides().isGuideFinished(guideID)) return;
    if (!isFreeForGuide()) {
        dueGuides_.insert(guideID);
        return schedule(&MergeGameLayer::checkDueGuides, 0);
    }
    MergeGuideData* const guide = guides().checkGuide(guideID);
    if (!guide || !canStartGuide(guide)) return;
    if (isOneOf(kStripGuides, guideID)) strip_->scrollToMainPanels();
    showGuideLayer(guide);
}

bool MergeGameLayer::isFreeForGuide() const { return canShowAlert() && !isHeld() && !board_->isTouched(); }

void MergeGameLayer::checkDueGuides(float) {
    if (!isFreeForGuide()) return;
    unschedule(&MergeGameLayer::checkDueGuides);
    for (const MergeGuideID guideID : std::exchange(dueGuides_, {})) checkGuide(guideID);
    checkEnergyBoostGuide();
}

void MergeGameLayer::checkEnergyBoostGuide() {
    if (!isBoostGuideDue_ || energyBoost_.isBoostTipShown() || !energyBoost_.getEnergyBoostItem()) return;
    if (!isFreeForGuide()) return schedule(&MergeGameLayer::checkDueGuides, 0);
    isBoostGuideDue_ = false;
    checkGuide(kGuideBoostX2);
    checkGuide(kGuideBoostX4);
}

bool MergeGameLayer::canStartGuide(MergeGuideData* guide) {
    const MergeGuideID guideID = guide->getGuideID();
    const MergeGuideStepCfg* const step = firstStep(guide);
    if (!step || (isOneOf(kTileGuides, guideID) && !setupTileGuidePositions(guide))) return false;
    if (step->isGuideOrderItemNode() && !strip_->getOrderPanel(step->getGuideOrderID())) return false;
    if (guideID == kGuideManyGuests && !current::orders().hasMultipleOrders()) return false;
    if (guideID == kGuideTakeClock) {
        const MergeItemData* const next = current::queue().getLastItem();
        if (!next || !next->isItemClock()) return false;
    }
    if (step->isGuideTempInventory() && !canShowTempInventoryHint()) return false;
    if (step->isGuideBuilding() && !strip_->getLiveOpsPanel(kPanelBuilding)) return false;
    if (step->isGuideBoardFull() && current::inventory().isInventoryFull()) return false;
    if (step->isGuideFlambeModePanel() && !strip_->getLiveOpsPanel(kPanelFlambeMode)) return false;
    if (step->isGuideSkipCoolDown() && !itemPanel_->canGuideSkipCoolDown()) return false;
    if (step->isGuideNewItem()) return selectNewItem(guideID);
    if (guideID == kGuideIngredients) return itemPanel_->canGuideCookIngredients();
    if (guideID == kGuideSpeedUpCook) return itemPanel_->canGuideSpeedUpCook();
    return guideID != kGuideCook || prepareCookButtonGuide();
}

void MergeGameLayer::checkOrderFourGuide() { checkGuide(kGuideFire); }

void MergeGameLayer::checkOrderSubmitGuide() {
    if (current::merge().getOrderLevel() >= kServeGuideLevels) return;
    for (const MergeGuideID guideID : kServeGuides) checkGuide(guideID);
}

// After new orders, once nothing else is on.
void MergeGameLayer::checkCookGuides(float) {
    if (!canShowAlert() || strip_->isOrderActioning()) return;
    unschedule(&MergeGameLayer::checkCookGuides);
    for (const MergeGuideID guideID : kCookGuides) checkGuide(guideID);
}

// For what just came out of the reward queue.
void MergeGameLayer::checkNewItemGuide(const MergeItemData* item) {
    if (item->isSameItem(kCounter, kHalfCounterLevel)) checkGuide(kGuideMergeCounter);
    else if (item->isItemClock()) checkGuide(kGuideUseClock);
    for (const auto& [guideID, isKind] : kNewItemGuides)
        if ((item->*isKind)()) checkGuide(guideID);
}

// The guide speaks of the selected item.
bool MergeGameLayer::selectNewItem(MergeGuideID guideID) {
    for (const auto& [id, isKind] : kNewItemGuides) {
        if (id != guideID) continue;
        const MergeItemData* const item =
            findItem([isKind](MergeItemData* other) { return (other->*isKind)() && !other->isLocked(); });
        if (item) board_->selectItemNode(board_->getMergeItemNode(item->getRow(), item->getCol()));
        return item;
    }
    return false;
}

// For the generator that the item bar shows at rest.
void MergeGameLayer::checkRefillGuide() {
    if (const MergeItemData* const item = page_->getSelectedItem())
        checkGuide(item->getItemID() == kHens ? kGuideTiredHens : kGuideTiredGarden);
}

// Shows the player a clock when all generators of one kind sleep, and gives it to him.
void MergeGameLayer::checkTempInventoryClockGuide() {
    MergeTempInventoryData& queue = current::queue();
    if (current::merge().getOrderLevel() <= kClockGuideLevel || guides().isGuideFinished(kGuideTakeClock) ||
        !hasEmptyProduceItemOnBoard() || queue.hasTempRewards() || !canShowAlert())
        return;
    const MergeItemData* const next = queue.getLastItem();
    if (!next || !next->isItemClock()) queue.addItem(kItemClock, 1, 1);
    strip_->updateTempInventoryPanel(false);
    checkGuide(kGuideTakeClock);
}

bool MergeGameLayer::hasEmptyProduceItemOnBoard() const {
    return std::ranges::any_of(page_->getItemDatas(), [](const auto& entry) {
        MergeItemData* const item = entry.second;
        return !item->isLocked() && item->isItemProduce() && item->isProduceEmpty();
    });
}

// --- Their course ---

void MergeGameLayer::showGuideLayer(MergeGuideData* guide) {
    board_->stopHint();
    MergeGuideLayer* const layer =
        addGuideLayer(guide, kGuideZOrder, nullptr, [this, id = guide->getGuideID()] { didEndGuide(id); });
    if (!layer) return;
    layer->setGuideInfoPositionY(board_->getPositionY());
    nameGuideTargets(layer);
    if (guide->getGuideID() == kGuideManyGuests) layer->subjectCallback = [this] { return strip_; };
    layer->startGuide();
}

// It goes on in a window about an item.
void MergeGameLayer::showItemInfoAlertGuideLayer(AlertBoard* window) {
    MergeGuideData* const guide = guides().checkGuide(kGuideItemInfo);
    MergeGuideLayer* const layer = guide ? addGuideLayer(guide, kWindowZOrder, window) : nullptr;
    if (!layer) return;
    layer->setGuideInfoPositionY(board_->getPositionY());
    layer->startGuide();
}

void MergeGameLayer::didEndGuide(MergeGuideID guideID) {
    board_->startHint();
    // What the player has just done must have happened: it may open a window.
    runAction(Call::create([this, guideID] {
        for (const auto& [before, next] : kFollowers)
            if (before == guideID) checkGuide(next);
        checkEnergyBoostGuide();
    }));
}

void MergeGameLayer::nameGuideTargets(MergeGuideLayer* layer) {
    layer->tilePositionCallback = [this](int row, int col) {
        return board_->getTilePositionForWorldSpace(row, col);
    };
    layer->itemNodeCallback = [this](int row, int col) { return board_->getMergeItemNode(row, col); };
    layer->maskOrderPanelCallback = [this](int orderID) { return orderTarget(orderID, false); };
    layer->maskOrderItemPanelCallback = [this](int orderID) { return orderTarget(orderID, true); };
    layer->maskBuildingPanelCallback = [this] { return panelTarget(kPanelBuilding); };
    layer->maskTempInventoryPanelCallback = [this] { return panelTarget(kPanelTempInventory); };
    layer->maskFlambeModePanelCallback = [this] { return panelTarget(kPanelFlambeMode); };
    layer->maskEnergyBoostItemCallback = [this] { return GuideTarget{energyBoost_.getEnergyBoostItem()}; };
    layer->maskShopItemCallback = [this] { return GuideTarget{topBar_->getShopMenuItem()}; };
    layer->maskInventoryItemCallback = [this] { return GuideTarget{inventory_}; };
    layer->inventoryItemCallback = [this] { return inventory_; };
    layer->itemInfoPanelCallback = [this] { return itemPanel_; };
    layer->maskItemInfoPanelCallback = [this] {
        return itemPanel_->canGuideCookIngredients() ? GuideTarget{itemPanel_} : GuideTarget();
    };
    layer->maskSpeedUpCookCallback = [this] {
        return itemPanel_->canGuideSpeedUpCook() ? GuideTarget{itemPanel_->getSkipButton()} : GuideTarget();
    };
    layer->maskSkipCoolDownCallback = [this] {
        return itemPanel_->canGuideSkipCoolDown() ? GuideTarget{itemPanel_->getSkipCoolDownButton()}
                                                  : GuideTarget();
    };
    layer->maskCookPanelCallback = [this]() -> GuideTarget {
        if (!cookPanel_) return {};
        return {cookPanel_, cookPanel_->getCookItem(), cookPanel_->getItemNode()};
    };
}

GuideTarget MergeGameLayer::orderTarget(int orderID, bool isItem) const {
    MergeOrderPanel* const card = strip_->getOrderPanel(orderID);
    if (!card || (!isItem && !card->canSubmitOrder())) return {};
    strip_->revealOrderPanel(card);
    return {card, isItem ? card->getOrderItemNode(0) : card->getHintTargetNode()};
}

GuideTarget MergeGameLayer::panelTarget(MergeLiveOpsPanelType type) const {
    return {strip_->getLiveOpsPanel(type)};
}

// --- What the board asks and tells ---

bool MergeGameLayer::canTouchBeganAt(int row, int col) {
    return !getGuideLayer() || getGuideLayer()->canTouchBeganAt(row, col);
}
bool MergeGameLayer::canTouchEndedAt(int row, int col) {
    return !getGuideLayer() || getGuideLayer()->canTouchEndedAt(row, col);
}
bool MergeGameLayer::canTouchEndedAtInventory() {
    return !getGuideLayer() || getGuideLayer()->canTouchEndedAtInventory();
}
bool MergeGameLayer::isCanCollectItem(MergeItemData* item) {
    return !getGuideLayer() || getGuideLayer()->isCanCollectItem(item);
}

void MergeGameLayer::onGuideDidMergeItem() {
    if (getGuideLayer()) getGuideLayer()->didMergeItem();
}
void MergeGameLayer::onGuideDidProduceItem() {
    if (getGuideLayer()) getGuideLayer()->didProduceItem();
}
void MergeGameLayer::onGuideDidAddIngredient() {
    if (getGuideLayer()) getGuideLayer()->didAddIngredient();
}
void MergeGameLayer::onGuideDidUseClockItem() {
    if (getGuideLayer()) getGuideLayer()->didUseClockItem();
}

void MergeGameLayer::onCheckChargeGuide() { checkGuide(kGuideCrate); }
void MergeGameLayer::onCheckProduceGuide() { checkGuide(kGuideAddIngredient); }
void MergeGameLayer::onCheckCookDoneGuide() {
    if (getGuideLayer()) getGuideLayer()->didCookwareCookDone();
    checkGuide(kGuideTakeDish);
}

// --- Where on the board ---

// The tiles of a guide's first step, where its items lie now. False when they aren't there.
bool MergeGameLayer::setupTileGuidePositions(MergeGuideData* guide) {
    MergeGuideStepCfg* const step = guide->getGuideCfg()->getGuideStepCfg(1);
    const MergeGuideID guideID = guide->getGuideID();
    const auto isBegan = [step](const MergeItemData* item) {
        return item->isSameItem(step->getBeganGuideItemID(), step->getBeganGuideItemLevel()) &&
               !item->isLocked();
    };

    if (step->isTapAction()) {
        MergeItemData* const item = findItem([&](MergeItemData* other) {
            return isBegan(other) && (guideID != kGuideTakeDish || canTakeFirstDish(other));
        });
        if (!item) return false;
        if (guideID == kGuideTakeDish && page_->getSelectedItem() != item)
            board_->selectItemNode(board_->getMergeItemNode(item->getRow(), item->getCol()));
        step->setBeganTilePos(item->getTilePos());
        step->setEndedTilePos(item->getTilePos());
        return true;
    }

    const auto isEnded = [&](MergeItemData* item) {
        return item->isSameItem(step->getEndedGuideItemID(), step->getEndedGuideItemLevel()) &&
               (guideID != kGuideAddIngredient || item->isCookwareEmpty());
    };
    MergeItemData* began = nullptr;
    MergeItemData* ended = nullptr;
    if (step->hasFixedEndedTilePos()) {
        ended = page_->getItemData(step->getEndedTileRow(), step->getEndedTileCol());
        if (!ended || !isEnded(ended) || ended->getItemLockedLevel() != kItemLockedMergeable) return false;
        began = findItem([&](MergeItemData* item) { return item != ended && isBegan(item); });
    } else {
        began = findItem(isBegan);
        ended = findItem(
            [&](MergeItemData* item) { return item != began && !item->isLocked() && isEnded(item); });
    }
    if (!began || !ended) return false;
    step->setBeganTilePos(began->getTilePos());
    step->setEndedTilePos(ended->getTilePos());
    return true;
}

// The first one, row by row.
MergeItemData* MergeGameLayer::findItem(const std::function<bool(MergeItemData*)>& suits) const {
    for (int row = 0; row < page_->getMaxTileHeight(); ++row)
        for (int col = 0; col < page_->getMaxTileWidth(); ++col)
            if (MergeItemData* const item = page_->getItemData(row, col); item && suits(item)) return item;
    return nullptr;
}

bool MergeGameLayer::canTakeFirstDish(MergeItemData* cookware) const {
    return cookware->isCookDone() && cookware->getDishItem() &&
           cookware->getDishItem()->isSameItem(kFirstDish, 1) &&
           page_->getProductTilePos(cookware->getRow(), cookware->getCol(), true);
}

// Opens the panel with the cook button, above the selected cookware when that one can cook.
bool MergeGameLayer::prepareCookButtonGuide() {
    MergeItemData* const selected = page_->getSelectedItem();
    MergeItemData* const cookware = canCook(selected) ? selected : findItem(canCook);
    MergeItemNode* const node =
        cookware ? board_->getMergeItemNode(cookware->getRow(), cookware->getCol()) : nullptr;
    if (!node) return false;
    if (selected != cookware) board_->selectItemNode(node);
    if (cookPanel_ && cookPanel_->getItemNode() == node) return true;
    hiddenItemCookPanel();
    board_->checkItemCookPanel(node);
    return cookPanel_ && cookPanel_->getItemNode() == node;
}

void MergeGameLayer::onProduceCoolDownFinished(MergeItemNode* node) {
    if (getGuideLayer() && itemPanel_->isCurrentItemNode(node)) getGuideLayer()->didProduceCoolDownFinished();
}
