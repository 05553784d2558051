/*
 * Runs a board with tabs for the categories and one table per category, built when that category
 * is first chosen. switchItemCategory is the centre: it sets category_, fills items_ with the rows
 * and then reloads the table, whose data source methods look the rows up by the table's tag. A
 * claim in a cell comes back through onShowClaimReward, which shows the gain, refreshes the dots
 * on the tabs and, once the item has no unclaimed reward left, schedules a scroll to the nearest
 * row that still has one.
 */
#include "merge/iteminfo/MergeItemCollectionAlert.h"

#include <algorithm>

#include "data/Current.h"
#include "data/player/ValueData.h"
#include "framework/AppConstants.h"
#include "ui/Look.h"
#include "ui/MotionActions.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Tabs are placed by their bottom centre, at x = 352.5, 657.5, 962.5 and so on.
constexpr Vec2 kFirstTab{352.5f, 2337};
constexpr float kTabPitch = 305;

constexpr Size kPage{1490, 2200}, kTable{1400, 1974};
constexpr float kTableTop = 116;

constexpr float kScrollDelay = 0.8f;
constexpr TextLook kGain{.size = 110, .color = 0xfffc1eff, .outline = 0xd2511cff};
constexpr int kGainZOrder = 2001;
constexpr float kGainRise = 50;

}  // namespace

MergeItemCollectionAlert::MergeItemCollectionAlert()
    : AlertBoard(
          {.background = "MergeLayer/Alert/MergeItemCollectionBg_1.webp",
           .close = "MergeItemCollectionAlert/button_close.png",
           .offset = {0, -60},
           .sheets = {"MergeLayer/Alert/MergeItemCollectionAlert", "MergeLayer/Alert/MergeItemInfoAlert"}}) {}

bool MergeItemCollectionAlert::createView() {
    if (!AlertBoard::createView()) return false;
    closeMenuItem_->setPosition(getContentSize().corner() - design(Vec2{180, 130}));
    Vec2 place = kFirstTab;
    const auto& chapters = MergeItemCollection::kChapters;
    for (const ItemCategoryID category : chapters) {
        MergeItemCategoryNode* const tab = MergeItemCategoryNode::create(
            category, onClick([this, category] { switchItemCategory(category); }));
        put(menu_, tab, anchor::bottomLeft, place)->setAnchorPoint(anchor::bottom);
        tabs_.append(tab);
        place.x += kTabPitch;
    }
    // The page must exist before the first switchItemCategory, because createTable puts its table
    // into it.
    createTables();
    const auto* const first = std::ranges::find_if(chapters, [](ItemCategoryID category) {
        return current::itemCollection().checkUnclaimedReward(category);
    });
    // Opens at the first chapter with an unclaimed reward, or at the first chapter if there is
    // none.
    switchItemCategory(first == std::end(chapters) ? chapters[0] : *first);
    return true;
}

void MergeItemCollectionAlert::createTables() {
    page_ = put(this, group(kPage), anchor::middle, {}, 9);
    const auto mask = [this](float y) {
        return put(page_, frame("MergeItemCollectionAlert/mask.png"), anchor::top, {0, y}, 1);
    };
    mask(-kTableTop)->setAnchorPoint(anchor::top);
    SpriteExt* const lower = mask(-kTableTop - kTable.height);
    lower->setFlippedY(true);
    lower->setAnchorPoint(anchor::bottom);
}

// --- Categories ---

void MergeItemCollectionAlert::switchItemCategory(ItemCategoryID category) {
    if (category == category_) return;
    // A scroll still waiting would run with the new category_ and move the wrong table.
    unschedule(&MergeItemCollectionAlert::scrollToNextReward);
    lastClaimed_ = 0;
    // createTable takes the tag and the map key from category_, so this has to come first.
    category_ = category;
    if (!tables_.contains(category)) createTable();
    for (const auto& [id, table] : tables_) table->setVisible(id == category);
    for (MergeItemCategoryNode* const tab : tabs_) tab->switchMenuItem(tab->getItemCategoryID() == category);

    items_[category] = MergeItemCollection::getRows(category);
    TDTableLayer* const table = tables_.find(category);
    table->reloadData();
    // findReward gives -1 when nothing waits, which becomes row 0 here.
    table->scrollRowToTop(std::max(findReward(), 0), false);
}

void MergeItemCollectionAlert::createTable() {
    TDTableLayer* const table = TDTableLayer::create(design(kTable), this);
    // A drag by the player cancels the waiting scroll, so that the table doesn't move away from
    // where it was dragged.
    table->beginDragCallback = [this](TDScrollLayer*) {
        unschedule(&MergeItemCollectionAlert::scrollToNextReward);
    };
    put(page_, table, anchor::top, {0, -kTableTop})->setAnchorPoint(anchor::top);
    table->setTag(category_);
    tables_.insert(category_, table);
}

// --- Rows ---

unsigned int MergeItemCollectionAlert::tableLayerNumberOfRows(TDTableLayer* table) {
    return items_[table->getTag()].size();
}

float MergeItemCollectionAlert::tableLayerHeightForRow(TDTableLayer* table, unsigned int row) {
    return MergeItemCollectionCell::heightOf(items_[table->getTag()][row]);
}

TDTableLayerCell* MergeItemCollectionAlert::tableLayerCellForRow(TDTableLayer* table, unsigned int row) {
    constexpr const char* kIdentifier = "ItemCollectionIdentifier";
    auto* cell = static_cast<MergeItemCollectionCell*>(table->dequeueReusableCellWithIdentifier(kIdentifier));
    if (!cell) {
        cell = MergeItemCollectionCell::create(kIdentifier);
        // Set once per cell: it holds nothing of the row, since the cell passes its current item
        // along when it calls.
        cell->onClaim = [this](Vec2 from, Reward* reward, ItemID itemID) {
            onShowClaimReward(from, reward, itemID);
        };
    }
    cell->reload(items_[table->getTag()][row]);
    return cell;
}

// --- Rewards ---

int MergeItemCollectionAlert::findReward() const {
    const std::vector<ItemID>& items = items_.at(category_);
    const int count = items.size();
    const auto last = std::ranges::find(items, lastClaimed_);
    const int start = last == items.end() ? 0 : last - items.begin();
    // Searches outwards from the last claim, with the later row first at equal distance. With 6
    // rows and start 3 the order is 3, 4, 2, 5, 1, 0; rows outside the table are skipped.
    for (int distance = 0; distance < count; ++distance)
        for (const int row : {start + distance, start - distance})
            if (row >= 0 && row < count && current::itemCollection().checkUnclaimedReward(items[row]))
                return row;
    return -1;
}

void MergeItemCollectionAlert::scrollToNextReward(float) {
    const int row = findReward();
    if (row >= 0) tables_.find(category_)->scrollRowToTop(row, true);
}

void MergeItemCollectionAlert::onShowClaimReward(Vec2 from, Reward* reward, ItemID itemID) {
    if (collectRewardCallback) {
        playEffect(kSoundReward);
        collectRewardCallback(from, reward);
    } else ValueData::finishDisplay(reward);
    LabelExt* const gain = LabelExt::createWithTTF("+" + std::to_string(reward->getCount()), kDefaultFontName,
                                                   design(kGain.size));
    applyLook(gain, kGain);
    // The label hangs on the alert's parent, so the world position is converted to that space and
    // the container's scale is copied onto the label below.
    put(getParent(), gain, anchor::bottomLeft, {}, kGainZOrder)
        ->setPosition(getParent()->convertToNodeSpace(from));
    gain->setScale(layerContainer_->getScale());
    floatAmount(gain, design(kGainRise));

    for (MergeItemCategoryNode* const tab : tabs_) tab->updateReminder();
    // While the item still has a reward to claim, the table stays where it is.
    if (current::itemCollection().checkUnclaimedReward(itemID)) return;
    lastClaimed_ = itemID;
    scheduleOnce(&MergeItemCollectionAlert::scrollToNextReward, kScrollDelay);
}
