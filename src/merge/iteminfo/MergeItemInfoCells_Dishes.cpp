/*
 * Builds the parts of the item information that deal with dishes: the ingredients of a recipe, a
 * picture with a note, the cookware with its time, and a scrolling list of dishes. Each
 * constructor fills its cell at once and hands the finished rows to addRow. The recipe takes its
 * marks from the current board page and the inventory as they are at that moment. The list goes on
 * working afterwards: scrolling moves a thumb beside it, and a tap on a dish leads to tapItemNode.
 */
#include <algorithm>
#include <cmath>

#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeTilePageData.h"
#include "framework/view/TDScrollMenu.h"
#include "merge/iteminfo/MergeItemInfoCells.h"
#include "ui/CountdownLabel.h"
#include "ui/GridNode.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

using Tile = MergeItemInfoMenuItem;

// Compares the cookware by item ID alone, so its level doesn't matter. Its cooking data then
// decides for this entry and dish, and the first match ends the search.
bool liesInCookware(const MergeTilePageData* board, MergeItemDishCfg* dish, MergeItemRecipeCfg* entry) {
    for (const auto& [key, item] : board->getItemDatas())
        if (item->getItemID() == dish->getCookwareItemID() &&
            item->getCookwareData().checkIngredientForDish(entry, dish))
            return true;
    return false;
}

// The first two cases exchange the ground, the next three add a mark, and a missing ingredient
// leaves the tile as it was created. Marks pile up when added twice, so this expects a fresh tile.
void markProgress(Tile* tile, MergeDishRecipeCell::Progress progress) {
    switch (progress) {
        case MergeDishRecipeCell::kInCookware: return tile->updateNodeBg(Tile::kReady);
        case MergeDishRecipeCell::kOnBoard: return tile->updateNodeBg(Tile::kOnBoard);
        case MergeDishRecipeCell::kBeingCooked: return tile->showSandglass();
        case MergeDishRecipeCell::kCooked: return tile->showDoneIcon();
        case MergeDishRecipeCell::kInInventory: return tile->showInventoryBubble();
        case MergeDishRecipeCell::kMissing: return;
    }
}

}  // namespace

// The first check that succeeds wins, so their order is a ranking. An ingredient that lies on the
// board and also in the inventory gives kOnBoard; the inventory counts only when all checks of the
// board have failed.
MergeDishRecipeCell::Progress MergeDishRecipeCell::progressOf(MergeItemDishCfg* dish,
                                                              MergeItemRecipeCfg* entry) {
    const MergeTilePageData& board = current::page();
    const ItemID itemID = entry->getItemID();
    const int itemLevel = entry->getItemLevel();
    if (liesInCookware(&board, dish, entry)) return kInCookware;
    if (board.getItemCount(itemID, itemLevel) > 0) return kOnBoard;
    if (board.getCookingDishCount(itemID, itemLevel) > 0) return kBeingCooked;
    if (board.getCookDoneDishCount(itemID, itemLevel) > 0) return kCooked;
    return current::inventory().getItemCount(itemID, itemLevel) > 0 ? kInInventory : kMissing;
}

MergeDishRecipeCell::MergeDishRecipeCell(MergeItemDishCfg* dish, bool showsProgress, bool sells) {
    addTitle("MergeItemInfoCell.Recipe");
    for (MergeItemRecipeCfg* const entry : dish->getItemRecipeCfgs()) {
        MergeItemInfoNode* const tile =
            createItemNode(entry->getItemID(), entry->getItemLevel(), false, Tile::kOnPanel);
        if (sells) tile->showBuyMenuItem();
        if (showsProgress) markProgress(tile->getTile(), progressOf(dish, entry));
    }
    // Lays out the tiles that createItemNode gathered in tiles_. A dish without ingredients keeps
    // just its title, with no empty panel below.
    if (!tiles_.empty()) addItems(true);
}

MergeDishInfoCell::MergeDishInfoCell(const MergeItemCfg* dish) {
    // Both parts are placed from the lower left corner of this row, so the shared 185 puts them at
    // one height, side by side at 180 and 870.
    Node* const row = group({kWidth, 420});
    put(row, itemPicture(dish->getItemID(), dish->getItemLevel(), 1.6f), anchor::bottomLeft, {180, 185});
    SpriteExt* const note =
        put(row, frame("MergeItemInfoAlert/recipeBg.png"), anchor::bottomLeft, {870, 185});
    put(note, label(text("MergeDishInfoCell.Info", kMergeTextFile), style::info.sized(64), {850, 240}),
        anchor::middle);
    addRow(row);
}

MergeDishCookwareCell::MergeDishCookwareCell(MergeItemCfg* cookware, float seconds, CookwareStatus status) {
    constexpr ByLanguage kUnitSize{53,
                                   {{kLanguageSimplifiedChinese, 48},
                                    {kLanguageTraditionalChinese, 48},
                                    {kLanguageKorean, 48},
                                    {kLanguageJapanese, 48},
                                    {kLanguageHindi, 48},
                                    {kLanguageThai, 63}}};
    Node* const row = group({kWidth, 580});
    put(row, frame("MergeItemInfoAlert/icon_arrow_green.png"), anchor::bottom, {0, 455});
    // Placed by hand and not through addItems, because this tile shares its row with the arrow
    // above and the time below. kIdle and kCooking look alike here; kDone changes both the ground
    // and the mark.
    MergeItemInfoNode* const tile = put(row,
                                        createItemNode(cookware->getItemID(), cookware->getItemLevel(), false,
                                                       status == kDone ? Tile::kReady : Tile::kOnCard),
                                        anchor::bottom, {0, 188});
    status == kDone ? tile->getTile()->showDoneIcon() : tile->getTile()->showSandglass();

    CountdownLabel* const time = CountdownLabel::create(design(53), design(kUnitSize));
    // Rounds to the nearest whole second: 89.6 becomes 90, where a plain conversion would cut it
    // to 89.
    time->updateLabel(std::lround(seconds));
    put(row, GridNode::create(design(5), frame("MergeItemInfoAlert/icon_countdown.png"), time),
        anchor::bottom, {0, 15});
    addRow(row);
}

// --- The dishes of a cookware ---

MergeItemPossibleDishCell::MergeItemPossibleDishCell(const Vector<MergeItemDishCfg*>& dishes) {
    constexpr float kRoom = 40, kMaxHeight = 700;
    addTitle("MergeItemInfoCell.PossibleDish");
    const int rows = rowsOf(dishes.size());
    // Two rows need 2 * 330 + 40 = 700, exactly the greatest height, so they fit without
    // scrolling. Nine dishes make three rows, which need 1030 and show 700 of it.
    const float full = rows * kPitch + kRoom, shown = std::min(full, kMaxHeight);
    Node* const panel = panelRow(shown);

    list_ = TDScrollLayer::create(design(Size{kWidth, shown}), design(Size{kWidth, full}));
    list_->setDirection(TDScrollLayer::kDirectionVertical);
    list_->setMaxBounceDistanceY(design(200));
    put<Node>(panel, list_, anchor::middle);
    TDScrollMenu* const menu = TDScrollMenu::create();
    menu->setContentSize(design(Size{kWidth, full}));
    list_->addChild(menu);
    for (int i = 0; i < dishes.size(); ++i) {
        const ItemID itemID = dishes[i]->getItemID();
        const int itemLevel = dishes[i]->getItemLevel();
        // The ID and level are captured by value, since the loop's variables are gone when the tap
        // comes. These tiles bypass createItemNode, so they have no buy button and don't enter
        // tiles_.
        const auto tap = onClick([=, this] { tapItemNode(itemID, itemLevel); });
        put(menu, Tile::create(itemID, itemLevel, false, Tile::kOnPanel, tap), anchor::top,
            tilePlace(i, dishes.size(), kRoom));
    }

    // Added after the list so that they cover its edges, each reaching 5 beyond the border of the
    // panel.
    put(panel, frame("MergeItemInfoAlert/mask_up.png"), anchor::top, {0, 5})->setAnchorPoint(anchor::top);
    put(panel, frame("MergeItemInfoAlert/mask_down.png"), anchor::bottom, {0, -5})
        ->setAnchorPoint(anchor::bottom);
    if (rows > 2) createScrollPosBar(panel, rows);
    addRow(panel);
    // Offset 0 shows the lower end of the list, so it has to start below zero to show the first
    // row: 700 - 1030 = -330 for three rows. A list that fits gets 0.
    list_->setContentOffset({0, design(shown - full)}, false);
}

// The thumb stands for the two rows that are seen.
void MergeItemPossibleDishCell::createScrollPosBar(Node* panel, int rows) {
    constexpr float kBar = 24;
    // The content size is in engine units; kDesignScale turns it back into the design units used
    // for the pictures. A panel of 700 gives a track of 650, and five rows a thumb of 650 * 2 / 5
    // = 260.
    const float height = panel->getContentSize().height * kDesignScale - 50;
    track_ = put(panel, stretched("MergeItemInfoAlert/scroll_progress_bg.png", {kBar, height}), anchor::right,
                 {-20, 0});
    thumb_ = put(track_, stretched("MergeItemInfoAlert/scroll_progress_bar.png", {kBar, height * 2 / rows}),
                 anchor::top);
    thumb_->setAnchorPoint(anchor::top);
    // Set last, because updateThumb uses the track and the thumb without checking them.
    list_->didScrollCallback = [this](TDScrollLayer*) { updateThumb(); };
}

// With the first row in view the offset is -way and progress is 1; at the lower end both are 0.
// The thumb hangs by its upper edge, so its position runs from its own height up to that of the
// track. Bouncing carries the offset past the ends, which the clamp absorbs. The division needs a
// way above 0, and it has one because the callback is set only for more than two rows.
void MergeItemPossibleDishCell::updateThumb() {
    const float way = list_->getScrollSize().height - list_->getBoundSize().height;
    const float progress = std::clamp(-list_->getContentOffset().y / way, 0.0f, 1.0f);
    const float thumb = thumb_->getContentSize().height;
    thumb_->setPositionY(thumb + (track_->getContentSize().height - thumb) * progress);
}
