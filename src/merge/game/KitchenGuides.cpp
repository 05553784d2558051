#include "merge/game/KitchenGuides.h"

#include <algorithm>

#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/orders/MergeOrderLayer.h"

using namespace engine;
using current::page;

namespace {

constexpr int kGuideZOrder = 100, kWindowZOrder = 20;
constexpr const char* kDueKey = "DueGuides";
constexpr int kClockLevel = 10;  // above it players are given a clock

constexpr ItemID kGarden = 601, kHens = 602;
constexpr ItemID kCounter = 501, kFirstDish = 2001;
constexpr int kCounterLevel = 4;

// --- What guides need in the kitchen

template <MergeLiveOpsPanelType type>
bool hasPanel(MergeGameLayer& kitchen) {
    return kitchen.getOrderLayer()->getLiveOpsPanel(type);
}

bool hasReward(MergeGameLayer& kitchen) { return kitchen.canShowTempInventoryHint(); }
bool hasBoost(MergeGameLayer& kitchen) { return kitchen.getEnergyBoost().getEnergyBoostItem(); }
bool hasManyGuests(MergeGameLayer&) { return current::orders().hasMultipleOrders(); }
bool hasFullBoard(MergeGameLayer&) {
    return page().isBoardFull() && page().getGuideInventoryItem() && !current::inventory().isInventoryFull();
}
bool hasTiredGenerator(MergeGameLayer&) { return page().hasRestingGenerator(); }

bool hasClock(MergeGameLayer& kitchen) {
    const MergeItemData* const next = current::queue().getLastItem();
    return next && next->isItemClock() && hasReward(kitchen) && hasTiredGenerator(kitchen);
}

// --- What items must be that they point at

bool gives(MergeItemData* item) { return MergeRules(&page()).refusalOf(item) == MergeRules::Refusal::None; }

bool isEmpty(MergeItemData* item) { return item->isCookwareEmpty(); }
bool isRainbow(MergeItemData* item) { return item->isItemRainbow(); }
bool areScissors(MergeItemData* item) { return item->isItemScissors(); }
bool isChoice(MergeItemData* item) { return item->isItemChoice(); }
bool isCooking(MergeItemData* item) { return item->isCooking(); }
bool hasIngredients(MergeItemData* item) { return item->takesIngredients() && !item->isCookwareEmpty(); }

template <ItemID generator>
bool hasFreeRefill(MergeItemData* item) {
    return item->getItemID() == generator && item->isProduceEmpty() &&
           page().canUseFreeProduceRefill(generator, item->getItemLevel());
}

// Cookware with all that a dish of the orders needs.
bool canCook(MergeItemData* item) {
    if (!item->isSameItem(kCounter, kCounterLevel) || !item->takesIngredients()) return false;
    const MergeItemData* const dish = item->getDishItem();
    return dish && current::orders().isNeededDish(dish->getItemID(), dish->getItemLevel());
}

bool hasFirstDish(MergeItemData* item) {
    return item->isCookDone() && item->getDishItem() && item->getDishItem()->isSameItem(kFirstDish, 1) &&
           page().getProductTilePos(item->getRow(), item->getCol(), true);
}

// --- Items on the board

MergeItemData* itemAt(const MergeTilePos* tile) {
    return tile ? page().getItemData(tile->getRow(), tile->getCol()) : nullptr;
}

using Test = bool (*)(MergeItemData*);

// One that a step names; any for id 0.
struct Wanted {
    ItemID itemID;
    int itemLevel;
    Test test;  // or null

    bool isKind(const MergeItemData* item) const {
        return item && (itemID == 0 || item->isSameItem(itemID, itemLevel));
    }
    bool suits(MergeItemData* item) const {
        return isKind(item) && !item->isLocked() && !item->isItemBubble() && (!test || test(item));
    }
    // The first one, row by row.
    MergeItemData* find(const MergeItemData* besides = nullptr) const {
        for (int row = 0; row < page().getMaxTileHeight(); ++row)
            for (int col = 0; col < page().getMaxTileWidth(); ++col)
                if (MergeItemData* const item = page().getItemData(row, col); item != besides && suits(item))
                    return item;
        return nullptr;
    }
};

Wanted itemOf(const MergeGuideStepCfg& step, Test test = nullptr) {
    return {step.getBeganGuideItemID(), step.getBeganGuideItemLevel(), test};
}
Wanted targetOf(const MergeGuideStepCfg& step, Test test) {
    return {step.getEndedGuideItemID(), step.getEndedGuideItemLevel(), test};
}

}  // namespace

struct KitchenGuides::Guide {
    MergeGuideID id;
    int moments = 0;                           // in which it is asked for
    bool (*needs)(MergeGameLayer&) = nullptr;  // else it doesn't start, or steps back
    Test item = nullptr;                       // likewise, of the item that it points at
    Test target = nullptr;                     // and of the one that this is dragged onto
    bool scrolls = false;                      // the strip, to its panels
    bool lightsStrip = false;                  // and only speaks of it
    MergeGuideID next = kGuideNone;            // asked for when it has ended
};

const KitchenGuides::Guide KitchenGuides::kGuides[] = {
    {.id = kGuideMerge, .moments = kBegin, .next = kGuideMergeAgain},
    {.id = kGuideMergeAgain, .moments = kBegin, .next = kGuideMergeGarden},
    {.id = kGuideMergeGarden, .moments = kBegin, .next = kGuideHarvest},
    {.id = kGuideHarvest, .moments = kBegin | kChanged, .item = gives, .next = kGuideHarvestAgain},
    {.id = kGuideHarvestAgain, .moments = kBegin | kChanged, .item = gives, .next = kGuideMergeHarvest},
    {.id = kGuideMergeHarvest, .moments = kBegin, .next = kGuideServe},
    {.id = kGuideServe, .moments = kBegin},
    {.id = kGuideServe2, .moments = kBegin | kServed},
    {.id = kGuideServe3, .moments = kBegin | kServed},
    {.id = kGuideBuild, .moments = kBegin, .needs = hasPanel<kPanelBuilding>, .scrolls = true},
    {.id = kGuideMergePair, .moments = kBegin, .next = kGuideOrderItem},
    {.id = kGuideOrderItem, .moments = kBegin},
    {.id = kGuideServe4, .moments = kBegin | kServed},
    {.id = kGuideFire, .moments = kBegin, .needs = hasPanel<kPanelFlambeMode>, .scrolls = true},
    {.id = kGuideServe5, .moments = kBegin | kServed},
    {.id = kGuideBuild2, .moments = kBegin},
    {.id = kGuideManyGuests,
     .moments = kBegin | kInvited,
     .needs = hasManyGuests,
     .scrolls = true,
     .lightsStrip = true},
    {.id = kGuideServe6, .moments = kBegin | kServed},
    {.id = kGuideServe7, .moments = kBegin | kServed},
    {.id = kGuideBuild3, .moments = kBegin},
    {.id = kGuideBuild4, .moments = kBegin},
    {.id = kGuideServe8, .moments = kBegin | kServed},
    {.id = kGuideCrate, .moments = kBegin | kInvited | kMade | kChanged, .item = gives},
    {.id = kGuideDelivery, .moments = kBegin | kInvited, .needs = hasReward, .scrolls = true},
    {.id = kGuideMergeCounter, .moments = kBegin | kInvited | kUnpacked, .next = kGuideRecipe},
    {.id = kGuideRecipe, .moments = kBegin | kInvited, .next = kGuideAddIngredient},
    {.id = kGuideAddIngredient,
     .moments = kBegin | kInvited | kMade,
     .target = isEmpty,
     .next = kGuideIngredients},
    {.id = kGuideIngredients, .item = hasIngredients, .next = kGuideCook},
    {.id = kGuideCook, .moments = kBegin | kInvited, .item = canCook, .next = kGuideSpeedUpCook},
    {.id = kGuideSpeedUpCook, .item = isCooking, .next = kGuideTakeDish},
    {.id = kGuideTakeDish, .moments = kBegin | kInvited | kMade, .item = hasFirstDish},
    {.id = kGuideTiredGarden, .moments = kTired, .item = hasFreeRefill<kGarden>},
    {.id = kGuideTiredHens, .moments = kTired, .item = hasFreeRefill<kHens>},
    {.id = kGuideTakeClock, .moments = kBegin, .needs = hasClock, .scrolls = true},
    {.id = kGuideUseClock, .moments = kBegin | kUnpacked | kChanged, .needs = hasTiredGenerator},
    {.id = kGuideBoardFull, .needs = hasFullBoard},
    {.id = kGuideBoostX2, .moments = kBegin | kBoosted, .needs = hasBoost},
    {.id = kGuideBoostX4, .moments = kBegin | kBoosted, .needs = hasBoost},
    {.id = kGuideRainbow, .moments = kUnpacked, .item = isRainbow},
    {.id = kGuideScissors, .moments = kUnpacked, .item = areScissors},
    {.id = kGuideChoice, .moments = kUnpacked, .item = isChoice},
};

// --- When they start ---

void KitchenGuides::check(Moment moment) {
    for (const Guide& guide : kGuides)
        if (guide.moments & moment) checkSoon(guide.id);
}

void KitchenGuides::checkHindered() {
    for (const MergeGuideID guideID : std::exchange(hindered_, {})) check(guideID);
}

void KitchenGuides::check(MergeGuideID guideID) {
    if (current::guides().isGuideFinished(guideID)) return;
    if (isBusy()) return checkSoon(guideID);
    MergeGuideData* const data = current::guides().checkGuide(guideID);
    MergeGuideStepCfg* const step = data ? data->getGuideCfg()->getGuideStepCfg(1) : nullptr;
    const Guide& guide = *std::ranges::find(kGuides, guideID, &Guide::id);
    if (!step || !findItems(guide, *step)) return;
    if (canGoOn(guide, *step)) start(guide, data);
    else if (guide.moments & kChanged) hindered_.insert(guideID);
}

bool KitchenGuides::isBusy() const {
    return !kitchen_.canShowEventAlert() || kitchen_.isHeld() || kitchen_.getBoard()->isTouched() ||
           kitchen_.getEnergyBoost().isBoostTipShown();
}

void KitchenGuides::checkSoon(MergeGuideID guideID) {
    due_.insert(guideID);
    kitchen_.schedule(kDueKey, 0, [this](float) { checkDue(); });
}

void KitchenGuides::checkDue() {
    if (isBusy()) return;
    kitchen_.unschedule(kDueKey);
    for (const MergeGuideID guideID : std::exchange(due_, {})) check(guideID);
}

// After a rise of the order level.
void KitchenGuides::offerClock() {
    MergeTempInventoryData& queue = current::queue();
    if (current::merge().getOrderLevel() <= kClockLevel ||
        current::guides().isGuideFinished(kGuideTakeClock) || !page().hasRestingGenerator() ||
        queue.hasTempRewards() || !kitchen_.canShowAlert())
        return;
    const MergeItemData* const next = queue.getLastItem();
    if (!next || !next->isItemClock()) queue.addItem(kItemClock, 1, 1);
    kitchen_.getOrderLayer()->updateTempInventoryPanel(false);
    check(kGuideTakeClock);
}

// --- What they point at ---

bool KitchenGuides::canGoOn(const Guide& guide, const MergeGuideStepCfg& step) const {
    if (guide.needs && !guide.needs(kitchen_)) return false;
    if (step.isGuideOrderItemNode() && !kitchen_.getOrderLayer()->getOrderPanel(step.getGuideOrderID()))
        return false;
    // Whoever has moved the item away knows it already.
    MergeItemData* const item = itemAt(step.getBeganTilePos());
    return !guide.item || !itemOf(step).isKind(item) || guide.item(item);
}

// Tells the step where its items lie, unless it says so itself. False when one of them isn't there.
bool KitchenGuides::findItems(const Guide& guide, MergeGuideStepCfg& step) const {
    const MergeItemData* item = itemToSelect(guide, step);
    if (!step.isTapAction() && !step.isDragAction()) return item || !guide.item;
    if (step.getBeganTilePos()) return true;

    const Wanted wanted = targetOf(step, guide.target);
    const MergeItemData* target = itemAt(step.getEndedTilePos());
    if (step.hasFixedEndedTilePos() &&
        !(wanted.isKind(target) && target->getItemLockedLevel() == kItemLockedMergeable))
        return false;
    if (!item) item = itemOf(step).find(target);
    if (!target) target = step.isDragAction() ? wanted.find(item) : item;
    if (!item || !target) return false;
    step.setBeganTilePos(item->getTilePos());
    step.setEndedTilePos(target->getTilePos());
    return true;
}

// What a tap is for, or the item bar tells of. Rather the one that is selected already.
MergeItemData* KitchenGuides::itemToSelect(const Guide& guide, const MergeGuideStepCfg& step) const {
    if (step.isDragAction() || !(step.isTapAction() || guide.item)) return nullptr;
    const Wanted item = itemOf(step, guide.item);
    MergeItemData* const selected = page().getSelectedItem();
    return item.suits(selected) ? selected : item.find();
}

// --- Their course ---

// Whatever the player was at: nothing covers what the guide shows, and one tap is enough.
void KitchenGuides::settle(const Guide& guide, const MergeGuideStepCfg& step) {
    MergeTilePageLayer* const board = kitchen_.getBoard();
    kitchen_.hideItemPanels();
    if (guide.scrolls) kitchen_.getOrderLayer()->scrollToMainPanels();
    if (const MergeItemData* const item = itemToSelect(guide, step))
        board->selectItemNode(board->getMergeItemNode(item->getRow(), item->getCol()));
    board->stopHint();
}

void KitchenGuides::start(const Guide& guide, MergeGuideData* data) {
    const MergeGuideStepCfg* const step = data->getGuideCfg()->getGuideStepCfg(1);
    settle(guide, *step);
    MergeGuideLayer* const layer = kitchen_.addGuideLayer(data, kGuideZOrder, nullptr, [this, &guide] {
        if (guide.next != kGuideNone) checkSoon(guide.next);
        if (guide.moments & kChanged) hindered_.insert(guide.id);  // unless it has been learnt
    });
    if (!layer) return;
    layer->setGuideInfoPositionY(kitchen_.getBoard()->getPositionY());
    layer->canGoOnCallback = [this, &guide, step = Ptr(step)] { return canGoOn(guide, *step); };
    if (guide.lightsStrip) layer->subjectCallback = [this] { return kitchen_.getOrderLayer(); };
    nameTargets(layer);
    layer->startGuide();
}

// It goes on in a window about an item.
void KitchenGuides::explainItemWindow(AlertBoard* window) {
    MergeGuideData* const data = current::guides().checkGuide(kGuideItemInfo);
    MergeGuideLayer* const layer = data ? kitchen_.addGuideLayer(data, kWindowZOrder, window) : nullptr;
    if (!layer) return;
    layer->setGuideInfoPositionY(kitchen_.getBoard()->getPositionY());
    layer->startGuide();
}

void KitchenGuides::nameTargets(MergeGuideLayer* layer) const {
    MergeTilePageLayer* const board = kitchen_.getBoard();
    ItemInfoPanel* const itemPanel = kitchen_.getItemPanel();
    Node* const inventory = kitchen_.getInventoryItem();
    const auto panel = [this](MergeLiveOpsPanelType type) {
        return [this, type] { return GuideTarget{kitchen_.getOrderLayer()->getLiveOpsPanel(type)}; };
    };
    layer->tilePositionCallback = [board](int row, int col) {
        return board->getTilePositionForWorldSpace(row, col);
    };
    layer->itemNodeCallback = [board](int row, int col) { return board->getMergeItemNode(row, col); };
    layer->maskOrderPanelCallback = [this](int orderID) { return orderTarget(orderID, false); };
    layer->maskOrderItemPanelCallback = [this](int orderID) { return orderTarget(orderID, true); };
    layer->maskBuildingPanelCallback = panel(kPanelBuilding);
    layer->maskTempInventoryPanelCallback = panel(kPanelTempInventory);
    layer->maskFlambeModePanelCallback = panel(kPanelFlambeMode);
    layer->maskEnergyBoostItemCallback = [this] {
        return GuideTarget{kitchen_.getEnergyBoost().getEnergyBoostItem()};
    };
    layer->maskShopItemCallback = [this] { return GuideTarget{kitchen_.getTopBar()->getShopMenuItem()}; };
    layer->maskInventoryItemCallback = [inventory] { return GuideTarget{inventory}; };
    layer->inventoryItemCallback = [inventory] { return inventory; };
    layer->itemInfoPanelCallback = [itemPanel] { return itemPanel; };
    layer->maskItemInfoPanelCallback = [itemPanel] { return GuideTarget{itemPanel}; };
    layer->maskSpeedUpCookCallback = [itemPanel] { return GuideTarget{itemPanel->getSkipButton()}; };
    layer->maskSkipCoolDownCallback = [itemPanel] { return GuideTarget{itemPanel->getSkipCoolDownButton()}; };
    layer->maskCookPanelCallback = [this] { return cookTarget(); };
}

GuideTarget KitchenGuides::orderTarget(int orderID, bool isItem) const {
    MergeOrderLayer* const strip = kitchen_.getOrderLayer();
    MergeOrderPanel* const card = strip->getOrderPanel(orderID);
    if (!card || (!isItem && !card->canSubmitOrder())) return {};
    strip->revealOrderPanel(card);
    return {card, isItem ? card->getOrderItemNode(0) : card->getHintTargetNode()};
}

// The panel above the selected cookware.
GuideTarget KitchenGuides::cookTarget() const {
    MergeItemNode* const cookware = kitchen_.getBoard()->getSelectedNode();
    kitchen_.showItemCookPanel(cookware);
    MergeItemCookPanel* const panel = kitchen_.getCookPanel();
    if (!panel) return {};
    panel->setScale(kitchen_.getFitScale());  // it has yet to grow, and the speech keeps clear of it
    return {panel, panel->getCookItem(), cookware};
}
