/*
 * Builds the cells of the information cards from rows stacked downwards: titles, texts and grids
 * of item tiles. A constructor first creates its tiles with createItemNode, which collects them in
 * tiles_; addItems then lays them all out in a single row, so it has to come after the last tile.
 * Taps and purchases travel from the tile through the cell to the callbacks that its owner sets.
 * The level cell steps in between to move its selection before it passes a tap on.
 */
#include "merge/iteminfo/MergeItemInfoCells.h"

#include "common/Constants.h"
#include "config/MergeConfig.h"
#include "ui/Format.h"
#include "ui/GridNode.h"

using namespace engine;
using namespace tandrel2d;

namespace {

using Tile = MergeItemInfoMenuItem;

constexpr int kColumns = 4;
constexpr float kPanelWidth = 1443, kRoomAbove = 70;

constexpr TextLook kTitle = style::info.sized(78);
constexpr Color3 kValueColor{0x5a, 0xc1, 0x24};

}  // namespace

// --- Titled tiles ---

MergeItemInfoCell::MergeItemInfoCell() { setContentSize(design(Size{kWidth, 0})); }

// Each new row makes the cell taller, and y counts from the bottom, so the rows above must be
// placed again too. Rows of 180 and 400 points give a height of 580, with the title's top at 580
// and the grid's top at 400.
void MergeItemInfoCell::addRow(Node* row) {
    rows_.append(row);
    float y = 0;
    for (Node* const each : rows_) y += each->getContentSize().height;
    setContentSize({design(kWidth), y});
    addChild(row);
    for (Node* const each : rows_) {
        each->setAnchorPoint(anchor::top);
        each->setPosition(design(kWidth) / 2, y);
        y -= each->getContentSize().height;
    }
}

void MergeItemInfoCell::addTitle(const char* key) {
    Node* const row = group({kWidth, 180});
    put(row,
        GridNode::create(design(45), frame("MergeItemInfoAlert/title_left.png"),
                         label(text(key, kMergeTextFile), kTitle, {865}),
                         frame("MergeItemInfoAlert/title_right.png")),
        anchor::middle);
    addRow(row);
}

MergeItemInfoNode* MergeItemInfoCell::createItemNode(ItemID itemID, int itemLevel, bool isCollection,
                                                     Tile::BackgroundColor background) {
    MergeItemInfoNode* const tile = MergeItemInfoNode::create(itemID, itemLevel, isCollection, background);
    // Goes through tapItemNode and not straight to tapCallback, so that the level cell can handle
    // the tap first.
    tile->tapCallback = [this](ItemID id, int level) { tapItemNode(id, level); };
    // The owner sets the cell's callbacks after construction, so they are looked up when the tile
    // calls and may still be empty.
    tile->showStoreCallback = [this] {
        if (showStoreCallback) showStoreCallback();
    };
    tile->purchaseCallback = [this](Reward* reward) {
        if (claimCallback) claimCallback(reward);
    };
    tiles_.append(tile);
    return tile;
}

void MergeItemInfoCell::addItems(bool hasPanel) {
    // With 6 tiles this is two lines of kPitch plus 70 of room above them.
    const float height = rowsOf(tiles_.size()) * kPitch + kRoomAbove;
    Node* const row = hasPanel ? panelRow(height) : group({kWidth, height});
    for (int i = 0; i < tiles_.size(); ++i)
        put(row, tiles_[i], anchor::top, tilePlace(i, tiles_.size(), kRoomAbove));
    addRow(row);
}

Node* MergeItemInfoCell::panelRow(float height) {
    Node* const row = group({kWidth, height});
    put(row, stretched("MergeItemInfoAlert/subBg.png", {kPanelWidth, height}), anchor::middle);
    return row;
}

// Rounds up: 4 tiles take 1 line, 5 take 2.
int MergeItemInfoCell::rowsOf(int tiles) { return (tiles + kColumns - 1) / kColumns; }

// A single row is centred.
Vec2 MergeItemInfoCell::tilePlace(int index, int count, float roomAbove) {
    // Places are relative to the middle of the row's upper edge. More than 4 tiles form a grid
    // whose left edge lies half its width, 2 * kPitch, to the left, so a short last line stays on
    // the left.
    if (count > kColumns)
        return gridPlace(index, kColumns, {kPitch, kPitch}) - Vec2{kPitch * kColumns / 2, roomAbove};
    // A single line makes a row of kPitch + roomAbove, and half of that leads to its middle.
    return centredPlace(index, count, kColumns, {kPitch, kPitch}) - Vec2{0, (kPitch + roomAbove) / 2};
}

LocalizedLabel* MergeItemInfoCell::paragraph(const std::string& text, const TextLook& look) {
    // The local variable hides the function of the same name, hence the `::`.
    LocalizedLabel* const label = ::label(text, look);
    label->setDimensions(design(Size{1250, 0}));
    return label;
}

void MergeItemInfoCell::tapItemNode(ItemID itemID, int itemLevel) {
    if (tapCallback) tapCallback(itemID, itemLevel);
}

// --- Levels ---

ItemPurpose purposeOf(ItemID itemID) {
    // These kinds are told by a test on the ID, so they come before the switch over single IDs.
    if (isChoice(itemID)) return {"ItemChoice.info"};
    if (isChest(itemID)) return {"ItemChest.info"};
    if (isDailyBox(itemID)) return {"MergeBoostItemCell.DailyBoxInfo"};
    switch (itemID) {
        case kItemCoin: return {"MergeItemLevelCell.CollectCoins", "ItemInfoPanel.CollectCoins"};
        case kItemEnergy: return {"MergeItemLevelCell.CollectEnergy", "ItemInfoPanel.CollectEnergy"};
        case kItemDiamond: return {"MergeItemLevelCell.CollectGems", "ItemInfoPanel.CollectGems"};
        case kItemCookingBoost: return {"MergeItemLevelCell.CollectBoost", nullptr};
        case kItemCapacityBubble: return {"MergeBoostItemCell.CapacityBubbleInfo", nullptr};
        case kItemRainbow: return {"ItemRainbow.info"};
        case kItemScissors: return {"ItemScissors.info"};
        case kItemClock: return {"SpecialItem.ClockInfo"};
        case kItemLeaderboardIngredient: return {"ItemInfoPanel.Recipe"};
        default: return {};
    }
}

MergeItemLevelCell::MergeItemLevelCell(MergeItemCfg* item, bool sells)
    : hasPanel_(purposeOf(item->getItemID()).inWindow && !item->isItemCurrency()),
      selectedLevel_(item->getItemLevel()) {
    // Currency gets the text without the panel; items with neither keep info_ null, which
    // updateInfo checks.
    if (hasPanel_ || item->isItemCurrency()) {
        info_ = paragraph(" ", {.size = kText.size});  // its letters have colours of their own
        // The text must be filled in before its height is measured, because the row is made to fit
        // it.
        updateInfo(item);
        const float height = info_->getContentSize().height * kDesignScale;
        Node* const row = group({kWidth, height + (hasPanel_ ? 140 : 65)});
        put<Node>(row, info_, anchor::middle, {0, hasPanel_ ? 0.0f : -45.0f});
        addRow(row);
    }

    const char* const arrow = hasPanel_ && !isChoice(item->getItemID())
                                  ? "MergeItemInfoAlert/icon_arrow_heavy.png"
                                  : "MergeItemInfoAlert/icon_arrow_light.png";
    // A recipe never merges, so it stands alone.
    const bool isAlone = item->getItemID() == kItemLeaderboardIngredient;
    // Makes the tiles in the order of the levels, starting at 1. tapItemNode relies on this when
    // it finds level n at tiles_[n - 1].
    const int levels = MergeConfig::shareInstance()->getItemMaxLevel(item->getItemID());
    for (int level = 1; level <= levels; ++level) {
        if (isAlone && level != selectedLevel_) continue;
        MergeItemInfoNode* const tile =
            createItemNode(item->getItemID(), level, true, hasPanel_ ? Tile::kOnPanel : Tile::kOnCard);
        if (sells) tile->showBuyMenuItem();
        if (level == selectedLevel_) tile->getTile()->showCurrentSelected(!hasPanel_);
        // No arrow after the fourth tile of a line or after the last level: with 6 levels they
        // follow 1, 2, 3 and 5.
        if (level % kColumns != 0 && level != levels && !isAlone)
            put(tile, frame(arrow), anchor::right, {25, 0});
    }
    addItems(hasPanel_);
}

void MergeItemLevelCell::updateInfo(const MergeItemCfg* item) {
    if (!info_) return;
    const char* const purpose = purposeOf(item->getItemID()).inWindow;
    // A value of 25 goes into the text as "#25#", marked for setHightLightString, which gets the
    // two colours.
    const std::string value = "#" + std::to_string(item->getRewardValue()) + "#";
    info_->setHightLightString(util::Format(text(purpose, kMergeTextFile), value), kInfoLabelColor3B,
                               kValueColor);
}

void MergeItemLevelCell::tapItemNode(ItemID itemID, int itemLevel) {
    const MergeItemCfg* const item = MergeConfig::shareInstance()->getItemCfg(itemID, itemLevel);
    // A tap on the chosen level ends here. That also covers an item shown alone: its one tile is
    // the chosen level, so the indexing below isn't reached.
    if (itemLevel == selectedLevel_ || !item) return;
    tiles_[itemLevel - 1]->getTile()->showCurrentSelected(!hasPanel_);
    // selectedLevel_ must still hold the old level here. Going from 2 to 5 marks tiles_[4], then
    // clears tiles_[1], and only then stores 5.
    tiles_[selectedLevel_ - 1]->getTile()->hiddenCurrentSelected();
    selectedLevel_ = itemLevel;
    updateInfo(item);
    // Told last, because the owner answers by rebuilding the card around this cell, with the
    // selection already moved.
    MergeItemInfoCell::tapItemNode(itemID, itemLevel);
}

// --- Generators ---

MergeItemProduceCell* MergeItemProduceCell::create(const Vector<MergeDropItemCfg*>& drops) {
    return makePooled<MergeItemProduceCell>("ItemInfoAlert.Produces", drops);
}

MergeItemProduceCell* MergeItemNextProduceCell::create(const Vector<MergeDropItemCfg*>& drops) {
    // The same kind of cell as above; only the title differs.
    return makePooled<MergeItemProduceCell>("ItemInfoAlert.NextProduces", drops);
}

MergeItemProduceCell::MergeItemProduceCell(const char* title, const Vector<MergeDropItemCfg*>& drops) {
    addTitle(title);
    for (const MergeDropItemCfg* const drop : drops)
        createItemNode(drop->getDropItemID(), drop->getDropItemLevel(), false, Tile::kOnPanel);
    addItems(true);
}

MergeItemProduceByCell::MergeItemProduceByCell(MergeItemCfg* generator) {
    addTitle("ItemInfoAlert.ProducedBy");
    // One tile, which tilePlace centres in the panel.
    createItemNode(generator->getItemID(), generator->getItemLevel(), true, Tile::kOnPanel);
    addItems(true);
}
