/*
 * Explains a tool in pictures: a text, and below it the tool, the item before its use and what
 * becomes of it, with arrows between. What differs from tool to tool stands in a table, where the
 * constructor looks up the entry by the tool's item ID. The tiles are mere pictures and take no
 * taps.
 */
#include <algorithm>

#include "merge/iteminfo/MergeItemInfoCells.h"

using namespace engine;

namespace {

using Tile = MergeItemInfoMenuItem;

// What a tool does to an item, as the rules have it.
struct ToolUse {
    ItemID tool, item;
    int level, levelAfter;  // lower: the item becomes two
    bool refills = false;   // it was charging
    const char* text = "MergeBoostItemHelpCell.Info";
    const char* arrow = "MergeItemInfoAlert/icon_arrow_right_1.png";  // from the tool
    Tile::BackgroundColor ground = Tile::kOnCard;                     // of the tool
};
// The search takes the first entry with the tool's ID, so a second one for the same tool would
// have no effect.
constexpr ToolUse kUses[] = {
    {.tool = kItemCapacityBubble,
     .item = 601,
     .level = 5,
     .levelAfter = 5,
     .refills = true,
     .ground = Tile::kOnPanel},
    {.tool = kItemRainbow, .item = 1001, .level = 3, .levelAfter = 4},
    {.tool = kItemScissors, .item = 602, .level = 5, .levelAfter = 4},
    {.tool = kItemClock,
     .item = 602,
     .level = 8,
     .levelAfter = 8,
     .refills = true,
     .text = "SpecialItem.ClockUse",
     .arrow = "MergeItemInfoAlert/icon_arrow_right_2.png"},
};

// Measured from the left edge and mirrored around 700, the middle of the row: 215 matches 1185,
// and 455 matches 945.
constexpr float kTool = 215, kFirstArrow = 455, kBefore = 700, kSecondArrow = 945, kAfter = 1185;
constexpr float kHeight = 350, kHeightOfTwo = 600, kTwoApart = 300;
constexpr float kCharged = 75;  // percent

}  // namespace

MergeBoostItemHelpCell::MergeBoostItemHelpCell(const MergeItemCfg* tool) {
    const auto* const use = std::ranges::find(kUses, tool->getItemID(), &ToolUse::tool);
    // A tool without an entry leaves the cell without rows.
    if (use == std::end(kUses)) return;
    LocalizedLabel* const info = paragraph(text(use->text, kMergeTextFile));
    // A text 60 high counts as 100 and gives 200; one 180 high gives 280.
    Node* const words = group({kWidth, std::max(info->getContentSize().height * kDesignScale, 100.0f) + 100});
    put(words, info, anchor::middle);
    addRow(words);

    const bool becomesTwo = use->levelAfter < use->level;
    Node* const row = group({kWidth, becomesTwo ? kHeightOfTwo : kHeight});
    addRow(row);
    const auto putTile = [row](ItemID itemID, int itemLevel, Vec2 at, Tile::BackgroundColor ground) {
        Tile* const tile = Tile::create(itemID, itemLevel, false, ground, nullptr);
        // Tile::create enables the tile of a configured item and gives it the info icon, so both
        // are taken back. The icon would also sit in the corner of the countdown and the capacity.
        tile->showInfoIcon(false);
        tile->setEnabled(false);
        return put(row, tile, anchor::left, at);
    };
    const auto putItem = [&](int level, Vec2 at) { return putTile(use->item, level, at, Tile::kOnCard); };
    putTile(tool->getItemID(), tool->getItemLevel(), {kTool, 0}, use->ground);
    put(row, frame(use->arrow), anchor::left, {kFirstArrow, 0});
    Tile* const before = putItem(use->level, {kBefore, 0});
    put(row, frame("MergeItemInfoAlert/icon_arrow_right_2.png"), anchor::left, {kSecondArrow, 0});
    // The two results stand 150 above and below the middle. Returning here means that `refills`
    // matters only for an item that stays one.
    if (becomesTwo) {
        for (const float y : {kTwoApart / 2, -kTwoApart / 2}) putItem(use->levelAfter, {kAfter, y});
        return;
    }
    Tile* const after = putItem(use->levelAfter, {kAfter, 0});
    if (!use->refills) return;
    before->showCountDown(kCharged);
    // A value of 0 shows no capacity.
    if (const int capacity = tool->getRewardValue()) after->showBoostCapcity(capacity);
    put(after, frame("MergeItem/energy.png"), anchor::bottomRight, {-40, 55});
}
