/*
 * Picks the information card that fits an item and builds it from cells.
 * MergeItemInfoAlert::create looks the item up and chooses the class; that class lists its cells
 * in addCells, and reload stacks them and sizes the background to match. refresh rebuilds the card
 * only if getState differs from what was last shown, while updateItemLevel rebuilds it for another
 * level and keeps the level cell. Taps on tiles come back through the callbacks that add sets, and
 * most open a further alert; a tap on a level changes this card in place.
 */
#include "merge/iteminfo/MergeItemInfoAlert.h"

#include <algorithm>

#include "common/Scenes.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTilePageData.h"
#include "main/MainLayerBoard.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/MergeItemRes.h"

using namespace engine;

namespace {

constexpr Size kPage{1620, 2880};
// kFrameHeight is added to the height of the cells, so cells of up to 1261 - 450 = 811 in total
// leave the card at its minimum height.
constexpr float kCardWidth = 1567, kMinHeight = 1261, kFrameHeight = 450;  // of title and foot
constexpr float kFirstCell = 258, kTitle = 125;                            // below the card's upper edge
constexpr ByLanguage kTitleDrop{kTitle, {{tandrel2d::kLanguageHindi, 135}}};
constexpr Vec2 kClose{694, -302};  // from the middle of that edge
constexpr int kMinCookingLevel = 4;

MergeItemCfg* itemCfg(ItemID itemID, int itemLevel) {
    return MergeConfig::shareInstance()->getItemCfg(itemID, itemLevel);
}

}  // namespace

// The first match wins, so the order matters: a box that is also a boost, a chest or a daily box
// gets the boost card, and other boxes reach the generator card further down. Boost and box cards
// offer no sale, whatever `sells` says.
MergeItemInfoAlert* MergeItemInfoAlert::create(ItemID itemID, int itemLevel, bool sells, bool isOfOrder) {
    MergeItemCfg* const item = itemCfg(itemID, itemLevel);
    if (!item) return nullptr;
    if (item->isItemCurrency()) return createAlert<MergeItemInfoAlert>(item, sells);
    if (item->isItemProduceMain()) return createAlert<MergeGeneratorItemInfoAlert>(item, sells);
    if (item->isItemIngredient()) return createAlert<MergeIngredientItemInfoAlert>(item, sells);
    if (item->isItemDish()) return createAlert<MergeDishItemInfoAlert>(item, sells, isOfOrder);
    if (item->isItemCookware()) return createAlert<MergeCookwareItemInfoAlert>(item, sells);
    if (item->isItemBoost() || isChest(itemID) || isDailyBox(itemID))
        return createAlert<MergeBoostItemInfoAlert>(item);
    if (item->isItemBox()) return createAlert<MergeGeneratorItemInfoAlert>(item, false);
    return createAlert<MergeItemInfoAlert>(item, sells);
}

MergeItemInfoAlert::MergeItemInfoAlert(MergeItemCfg* item, bool sells)
    : AlertBoard({.size = kPage,
                  .close = "Common/button_close_7.png",
                  .sheets = {"MergeLayer/Alert/MergeItemInfoAlert"}}),
      item_(item),
      sells_(sells) {}

bool MergeItemInfoAlert::createView() {
    if (!AlertBoard::createView()) return false;
    // Only the title is made here. The cells come with the first refresh, which sees that ground_
    // is still null.
    titleLabel_ = put(this, label("", style::cardTitle, {950}), anchor::middle);
    return true;
}

// --- The card ---

void MergeItemInfoAlert::updateItemLevel(ItemID itemID, int itemLevel) {
    // levels_ is kept on purpose: its tap leads here, after it has moved its own selection to the
    // new level. An unknown level leaves the card unchanged.
    MergeItemCfg* const item = itemCfg(itemID, itemLevel);
    if (!item) return;
    item_ = item;
    reload();
}

void MergeItemInfoAlert::refresh() {
    // exchange stores the new state and returns the old one for the comparison. The test of
    // ground_ makes the first call build the card even if the state equals the empty vector it
    // starts with.
    if (const std::vector<int> now = getState(); now == std::exchange(state_, now) && ground_) return;
    // Offers have changed, so the level cell must be made anew too. With levels_ null, reload
    // finds no cell to spare and removes the old one with the rest.
    levels_ = nullptr;
    reload();
}

std::vector<int> MergeItemInfoAlert::getState() const {
    const ItemID itemID = item_->getItemID();
    std::vector<int> offers;
    // One entry per level, since the level cell can show an offer on each of its tiles.
    for (int level = 1; level <= MergeConfig::shareInstance()->getItemMaxLevel(itemID); ++level)
        offers.push_back(current::store().isStoreItem(itemID, level));
    return offers;
}

void MergeItemInfoAlert::reload() {
    // The level cell keeps its parent and is listed again by addLevels; the other cells are
    // removed and rebuilt.
    for (Node* const cell : cells_)
        if (cell != levels_) cell->removeFromParent();
    cells_.clear();
    addCells();
    // Cell sizes are in points, so the constants pass through design() first. Cells worth 600
    // design units give 450 + 600 = 1050, which is raised to 1261.
    float height = design(kFrameHeight);
    for (const Node* const cell : cells_) height += cell->getContentSize().height;
    height = std::max(height, design(kMinHeight));

    if (ground_) ground_->removeFromParent();
    // picture() takes design units, hence the way back through kDesignScale. The order -1 keeps
    // the new background behind cells that were added before it.
    ground_ = put(this, picture("Common/AlertBg_1.webp", {kCardWidth, height * kDesignScale}), anchor::middle,
                  {}, -1);
    // The middle of the card's upper edge. The card is centred, so it grows both ways, and the
    // title, the cells and the close button are all placed from this point.
    const Vec2 top = getContentSize().corner() / 2 + Vec2{0, height / 2};
    Vec2 place = top - Vec2{0, design(kFirstCell)};
    for (Node* const cell : cells_) {
        cell->setAnchorPoint(anchor::top);
        cell->setPosition(place);
        place.y -= cell->getContentSize().height;
    }
    titleLabel_->setString(MergeItemRes::getItemName(item_->getItemID(), item_->getItemLevel()));
    titleLabel_->setPosition(top - Vec2{0, design(kTitleDrop)});
    closeMenuItem_->setPosition(top + design(kClose));
}

void MergeItemInfoAlert::add(MergeItemInfoCell* cell) {
    cell->showStoreCallback = [this] { showDiamondStore(); };
    cell->claimCallback = [this](Reward* reward) { showClaimReward(reward); };
    cell->tapCallback = [this](ItemID itemID, int itemLevel) { showItemInfo(itemID, itemLevel); };
    cells_.append(cell);
    // The level cell is still a child after a change of level and must not be added twice.
    if (!cell->getParent()) addChild(cell);
}

void MergeItemInfoAlert::addLevels() {
    if (!levels_) levels_ = MergeItemLevelCell::create(item_, sells_);
    add(levels_);
    // Must follow add(), which has just set a tapCallback that opens a new alert. A tap on a level
    // changes this card instead.
    levels_->tapCallback = [this](ItemID itemID, int itemLevel) { updateItemLevel(itemID, itemLevel); };
}

void MergeItemInfoAlert::addDrops() {
    const auto drops = item_->getDropItemCfgs();
    // Without drops there is no cell at all, not a title over an empty panel.
    if (!drops.empty()) add(MergeItemProduceCell::create(drops));
}

// --- What opens from here ---

void MergeItemInfoAlert::showItemInfo(ItemID itemID, int itemLevel) {
    open(MergeItemInfoAlert::create(itemID, itemLevel, sells_, false));
}

void MergeItemInfoAlert::showDiamondStore() { MainLayerBoard::openShop(*this, kPaySceneItemInfo); }

void MergeItemInfoAlert::showClaimReward(Reward* reward) {
    ClaimRewardsLayer* const claim = ClaimRewardsLayer::create(reward);
    if (open(claim)) claim->collectRewardCallback = [](Vec2, Reward*) {};  // it lies in the reward queue
}

// --- Kinds of items ---

void MergeGeneratorItemInfoAlert::addCells() {
    addLevels();
    addDrops();
    if (!item_->isItemProduce() && !item_->isItemBox()) return;
    // Null at the highest level, which leaves drops empty and the cell out.
    const MergeItemCfg* const next = itemCfg(item_->getItemID(), item_->getItemLevel() + 1);
    const auto drops = next ? next->getNewDropItemCfgs(item_) : Vector<MergeDropItemCfg*>();
    if (!drops.empty()) add(MergeItemNextProduceCell::create(drops));
}

void MergeIngredientItemInfoAlert::addCells() {
    addLevels();
    addDrops();
    MergeItemCfg* generator = MergeConfig::shareInstance()->getItemProduceByItemCfg(item_->getItemID());
    if (!generator) return;
    const ItemID generatorID = generator->getItemID();
    const int reached = current::page().getProduceItemLevel(generatorID);
    // Shows the generator at the level the player has reached if that is higher than the one from
    // the tables: 6 replaces 4, but 2 leaves 4. The lookup can fail, hence the test below.
    if (reached > generator->getItemLevel()) generator = itemCfg(generatorID, reached);
    if (generator) add(MergeItemProduceByCell::create(generator));
}

void MergeCookwareItemInfoAlert::addCells() {
    addLevels();
    const auto& dishes = MergeConfig::shareInstance()->getDishCfgs(item_->getItemID());
    // Cookware below level 4 lists no dishes.
    if (!dishes.empty() && item_->getItemLevel() >= kMinCookingLevel)
        add(MergeItemPossibleDishCell::create(dishes));
}

void MergeCookwareItemInfoAlert::showItemInfo(ItemID itemID, int itemLevel) {
    // Taps on levels go to updateItemLevel, so this is reached from the dish tiles. The cookware's
    // level goes along so that the dish card reckons its cooking time with this cookware.
    open(MergeDishItemInfoAlert::createWithSourceCookware(itemID, itemLevel, sells_, item_->getItemLevel()));
}

void MergeBoostItemInfoAlert::addCells() {
    addLevels();
    if (!item_->isItemBox()) add(MergeBoostItemHelpCell::create(item_));
}

MergeDishItemInfoAlert* MergeDishItemInfoAlert::createWithSourceCookware(ItemID itemID, int itemLevel,
                                                                         bool sells, int cookwareLevel) {
    MergeItemCfg* const item = itemCfg(itemID, itemLevel);
    // With isOfOrder false the cookware status is always kIdle and the recipe shows no progress.
    return item ? createAlert<MergeDishItemInfoAlert>(item, sells, false, cookwareLevel) : nullptr;
}

std::vector<int> MergeDishItemInfoAlert::getState() const {
    // Holds the cookware status, then two numbers per ingredient: its progress and whether the
    // store offers it. Two ingredients make 5 entries, and a change in one of them rebuilds the
    // card.
    std::vector<int> state{getCookwareStatus()};
    MergeItemDishCfg* const dish = item_->getDishCfg();
    if (!dish) return state;
    for (MergeItemRecipeCfg* const entry : dish->getItemRecipeCfgs()) {
        state.push_back(MergeDishRecipeCell::progressOf(dish, entry));
        state.push_back(current::store().isStoreItem(entry->getItemID(), entry->getItemLevel()));
    }
    return state;
}

void MergeDishItemInfoAlert::addCells() {
    add(MergeDishInfoCell::create(item_));
    MergeItemDishCfg* const dish = item_->getDishCfg();
    if (!dish) return;
    const MergeDishCookwareCell::CookwareStatus status = getCookwareStatus();
    // Progress on ingredients is shown only for a dish of an order that is neither cooking nor
    // done.
    const bool showsProgress = isOfOrder_ && status == MergeDishCookwareCell::kIdle;
    add(MergeDishRecipeCell::create(dish, showsProgress, sells_));

    const ItemID cookwareID = dish->getCookwareItemID();
    const int level =
        cookwareLevel_ ? cookwareLevel_ : current::itemCollection().getMaxCollectedItemLevel(cookwareID);
    // The level is raised to 4 if it is lower, so a player whose best is level 2 sees the cookware
    // at level 4, with the cooking time of that level.
    MergeItemCfg* const cookware = itemCfg(cookwareID, std::max(level, kMinCookingLevel));
    if (!cookware || !cookware->getCookwareCfg()) return;
    // The cookware scales the time of the dish: a scale of 0.5 turns 60 into 30.
    const float seconds = cookware->getCookwareCfg()->getTimeScale() * dish->getCookTime();
    add(MergeDishCookwareCell::create(cookware, seconds, status));
}

MergeDishCookwareCell::CookwareStatus MergeDishItemInfoAlert::getCookwareStatus() const {
    const MergeTilePageData& board = current::page();
    const ItemID itemID = item_->getItemID();
    const int itemLevel = item_->getItemLevel();
    // Cooking is tested before done, so it wins when the board has both.
    if (isOfOrder_ && board.getCookingDishCount(itemID, itemLevel) > 0)
        return MergeDishCookwareCell::kCooking;
    if (isOfOrder_ && board.getCookDoneDishCount(itemID, itemLevel) > 0) return MergeDishCookwareCell::kDone;
    return MergeDishCookwareCell::kIdle;
}
