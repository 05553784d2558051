#include "merge/iteminfo/MergeItemInfoCells.h"

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeTilePageData.h"
#include "framework/view/TDScrollMenu.h"
#include "ui/CountdownLabel.h"
#include "ui/Format.h"
#include "ui/GridNode.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

using Tile = MergeItemInfoMenuItem;

constexpr float kWidth = 1400, kPanelWidth = 1443;
constexpr int kColumns = 4;
constexpr Size kPitch{330, 330};
constexpr float kRoomAbove = 70;

constexpr TextLook kTitle = style::info.sized(78), kText = style::info.sized(75);
constexpr Color3 kValueColor{0x5a, 0xc1, 0x24};
constexpr float kTextWidth = 1250;

std::string named(const char* name) { return std::string("MergeItemInfoAlert/") + name + ".png"; }

int rowsOf(int tiles) { return (tiles + kColumns - 1) / kColumns; }

// In rows from the top; a single one is centred.
template <class T>
void placeTiles(Node* parent, const Vector<T*>& tiles, float roomAbove) {
    const int count = tiles.size();
    for (int i = 0; i < count; ++i) {
        const bool isSingle = count <= kColumns;
        const Vec2 at = isSingle
                            ? centredPlace(i, count, kColumns, kPitch)
                            : gridPlace(i, kColumns, kPitch) + Vec2{-kPitch.width * kColumns / 2, -roomAbove};
        put(parent, tiles[i], isSingle ? anchor::middle : anchor::top, at);
    }
}

LocalizedLabel* paragraph(const std::string& text, const TextLook& look = kText) {
    LocalizedLabel* const label = ::label(text, look);
    label->setDimensions(design(Size{kTextWidth, 0}));
    return label;
}

}  // namespace

// --- Titled tiles ---

MergeItemInfoCell::MergeItemInfoCell() { setContentSize(design(Size{kWidth, 0})); }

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
        GridNode::create(design(45), frame(named("title_left")),
                         label(text(key, kMergeTextFile), kTitle, {865}), frame(named("title_right"))),
        anchor::middle);
    addRow(row);
}

MergeItemInfoNode* MergeItemInfoCell::createItemNode(ItemID itemID, int itemLevel, bool isCollection,
                                                     Tile::BackgroundColor background) {
    MergeItemInfoNode* const tile = MergeItemInfoNode::create(itemID, itemLevel, isCollection, background);
    tile->tapCallback = [this](ItemID id, int level) { tapItemNode(id, level); };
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
    const float height = rowsOf(tiles_.size()) * kPitch.height + kRoomAbove;
    Node* const row = group({kWidth, height});
    if (hasPanel) put(row, stretched(named("subBg"), {kPanelWidth, height}), anchor::middle);
    placeTiles(row, tiles_, kRoomAbove);
    addRow(row);
}

void MergeItemInfoCell::tapItemNode(ItemID itemID, int itemLevel) {
    if (tapCallback) tapCallback(itemID, itemLevel);
}

// --- Levels ---

namespace {

// With "{0}" for what the item is worth.
const char* levelText(const MergeItemCfg* item) {
    const ItemID itemID = item->getItemID();
    if (isChoice(itemID)) return "ItemChoice.info";
    if (isChest(itemID) || isDailyBox(itemID)) return "MergeBoostItemCell.DailyBoxInfo";
    switch (itemID) {
        case kItemCoin: return "MergeItemLevelCell.CollectCoins";
        case kItemEnergy: return "MergeItemLevelCell.CollectEnergy";
        case kItemDiamond: return "MergeItemLevelCell.CollectGems";
        case kItemCookingBoost: return "MergeItemLevelCell.CollectBoost";
        case kItemCapacityBubble: return "MergeBoostItemCell.CapacityBubbleInfo";
        case kItemRainbow: return "ItemRainbow.info";
        case kItemScissors: return "ItemScissors.info";
        case kItemClock: return "SpecialItem.ClockInfo";
        case kItemLeaderboardIngredient: return "ItemInfoPanel.Recipe";
        default: return nullptr;
    }
}

}  // namespace

MergeItemLevelCell::MergeItemLevelCell(MergeItemCfg* item, bool sells)
    : hasPanel_(levelText(item) && !item->isItemCurrency()), selectedLevel_(item->getItemLevel()) {
    if (levelText(item)) {
        info_ = paragraph(" ", {.size = kText.size});  // its letters have colours of their own
        updateInfo(item);
        const float height = info_->getContentSize().height * kDesignScale;
        Node* const row = group({kWidth, height + (hasPanel_ ? 140 : 65)});
        put<Node>(row, info_, anchor::middle, {0, hasPanel_ ? 0.0f : -45.0f});
        addRow(row);
    }

    const std::string arrow =
        named(hasPanel_ && !isChoice(item->getItemID()) ? "icon_arrow_heavy" : "icon_arrow_light");
    // A recipe never merges, so it stands alone.
    const bool isAlone = item->getItemID() == kItemLeaderboardIngredient;
    const int levels = MergeConfig::shareInstance()->getItemMaxLevel(item->getItemID());
    for (int level = 1; level <= levels; ++level) {
        if (isAlone && level != selectedLevel_) continue;
        MergeItemInfoNode* const tile =
            createItemNode(item->getItemID(), level, true, hasPanel_ ? Tile::kOnPanel : Tile::kOnCard);
        if (sells) tile->showBuyMenuItem();
        if (level == selectedLevel_) tile->getTile()->showCurrentSelected(!hasPanel_);
        if (level % kColumns != 0 && level != levels && !isAlone)
            put(tile, frame(arrow), anchor::right, {25, 0});
    }
    addItems(hasPanel_);
}

void MergeItemLevelCell::updateInfo(const MergeItemCfg* item) {
    if (!info_) return;
    const std::string value = "#" + std::to_string(item->getRewardValue()) + "#";
    info_->setHightLightString(util::Format(text(levelText(item), kMergeTextFile), value), kInfoLabelColor3B,
                               kValueColor);
}

void MergeItemLevelCell::tapItemNode(ItemID itemID, int itemLevel) {
    const MergeItemCfg* const item = MergeConfig::shareInstance()->getItemCfg(itemID, itemLevel);
    if (itemLevel == selectedLevel_ || !item) return;
    tiles_[itemLevel - 1]->getTile()->showCurrentSelected(!hasPanel_);
    tiles_[selectedLevel_ - 1]->getTile()->hiddenCurrentSelected();
    selectedLevel_ = itemLevel;
    updateInfo(item);
    MergeItemInfoCell::tapItemNode(itemID, itemLevel);
}

// --- Generators ---

MergeItemProduceCell* MergeItemProduceCell::create(const Vector<MergeDropItemCfg*>& drops) {
    return makePooled<MergeItemProduceCell>("ItemInfoAlert.Produces", drops);
}

MergeItemProduceCell* MergeItemNextProduceCell::create(const Vector<MergeDropItemCfg*>& drops) {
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
    createItemNode(generator->getItemID(), generator->getItemLevel(), true, Tile::kOnPanel);
    addItems(true);
}

// --- Dishes ---

namespace {

bool liesInCookware(const MergeTilePageData* board, MergeItemDishCfg* dish, MergeItemRecipeCfg* entry) {
    for (const auto& [key, item] : board->getItemDatas())
        if (item->getItemID() == dish->getCookwareItemID() && item->getCookwareData() &&
            item->getCookwareData()->checkIngredientForDish(entry, dish))
            return true;
    return false;
}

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
    if (!tiles_.empty()) addItems(true);
}

Node* MergeDishInfoCell::create(MergeItemCfg* dish) {
    Node* const cell = group({kWidth, 420});
    put(cell, itemPicture(dish->getItemID(), dish->getItemLevel(), 1.6f), anchor::bottomLeft, {180, 185});
    SpriteExt* const note = put(cell, frame(named("recipeBg")), anchor::bottomLeft, {870, 185});
    put(note, label(text("MergeDishInfoCell.Info", kMergeTextFile), style::info.sized(64), {850, 240}),
        anchor::middle);
    return cell;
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
    put(row, frame(named("icon_arrow_green")), anchor::bottom, {0, 455});
    MergeItemInfoNode* const tile = put(row,
                                        createItemNode(cookware->getItemID(), cookware->getItemLevel(), false,
                                                       status == kDone ? Tile::kReady : Tile::kOnCard),
                                        anchor::bottom, {0, 188});
    status == kDone ? tile->getTile()->showDoneIcon() : tile->getTile()->showSandglass();

    CountdownLabel* const time = CountdownLabel::create(design(53), design(kUnitSize));
    time->updateLabel(std::lround(seconds));
    put(row, GridNode::create(design(5), frame(named("icon_countdown")), time), anchor::bottom, {0, 15});
    addRow(row);
}

// --- The dishes of a cookware ---

MergeItemPossibleDishCell::MergeItemPossibleDishCell(const Vector<MergeItemDishCfg*>& dishes) {
    constexpr float kRoom = 40, kMaxHeight = 700;
    addTitle("MergeItemInfoCell.PossibleDish");
    const int rows = rowsOf(dishes.size());
    const float full = rows * kPitch.height + kRoom, shown = std::min(full, kMaxHeight);
    Node* const panel = group({kWidth, shown});
    put(panel, stretched(named("subBg"), {kPanelWidth, shown}), anchor::middle);

    list_ = TDScrollLayer::create(design(Size{kWidth, shown}), design(Size{kWidth, full}));
    list_->setDirection(TDScrollLayer::kDirectionVertical);
    list_->setMaxBounceDistanceY(design(200));
    put<Node>(panel, list_, anchor::middle);
    TDScrollMenu* const menu = TDScrollMenu::create();
    menu->setContentSize(design(Size{kWidth, full}));
    list_->addChild(menu);
    Vector<MergeItemInfoMenuItem*> tiles;
    for (const MergeItemDishCfg* const dish : dishes) {
        const auto tap = [this, dish] { tapItemNode(dish->getItemID(), dish->getItemLevel()); };
        tiles.append(MergeItemInfoMenuItem::create(dish->getItemID(), dish->getItemLevel(), false,
                                                   Tile::kOnPanel, onClick(tap)));
    }
    placeTiles(menu, tiles, kRoom);

    put(panel, frame(named("mask_up")), anchor::top, {0, 5})->setAnchorPoint(anchor::top);
    put(panel, frame(named("mask_down")), anchor::bottom, {0, -5})->setAnchorPoint(anchor::bottom);
    if (rows > 2) createScrollPosBar(panel, rows);
    addRow(panel);
    list_->setContentOffset({0, design(shown - full)}, false);
}

// The thumb stands for the two rows that are seen.
void MergeItemPossibleDishCell::createScrollPosBar(Node* panel, int rows) {
    constexpr float kBar = 24;
    const float height = panel->getContentSize().height * kDesignScale - 50;
    track_ = put(panel, stretched(named("scroll_progress_bg"), {kBar, height}), anchor::right, {-20, 0});
    thumb_ = put(track_, stretched(named("scroll_progress_bar"), {kBar, height * 2 / rows}), anchor::top);
    thumb_->setAnchorPoint(anchor::top);
    list_->didScrollCallback = [this](TDScrollLayer*) { updateThumb(); };
}

void MergeItemPossibleDishCell::updateThumb() {
    const float way = list_->getScrollSize().height - list_->getBoundSize().height;
    const float progress = std::clamp(-list_->getContentOffset().y / way, 0.0f, 1.0f);
    const float thumb = thumb_->getContentSize().height;
    thumb_->setPositionY(thumb + (track_->getContentSize().height - thumb) * progress);
}

// --- Tools ---

Node* MergeBoostItemHelpCell::create(MergeItemCfg* item) {
    const ItemID itemID = item->getItemID();
    const bool isBubble = itemID == kItemCapacityBubble, isClock = itemID == kItemClock,
               isScissors = itemID == kItemScissors;
    LocalizedLabel* const info =
        paragraph(text(isClock ? "SpecialItem.ClockUse" : "MergeBoostItemHelpCell.Info", kMergeTextFile));
    const float infoHeight = std::max(info->getContentSize().height * kDesignScale, 100.0f) + 100;
    const float tipsHeight = isScissors ? 600 : 350;
    Node* const cell = group({kWidth, infoHeight + tipsHeight});
    put(cell, info, anchor::top, {0, -infoHeight / 2});

    const auto putTile = [&](ItemID id, int level, Vec2 at,
                             Tile::BackgroundColor background = Tile::kOnCard) {
        Tile* const tile = Tile::create(id, level, false, background, nullptr);
        tile->showInfoIcon(false);
        tile->setEnabled(false);
        return put(cell, tile, anchor::bottomLeft, {at.x, tipsHeight / 2 + at.y});
    };
    const auto putArrow = [&](const char* name, float x) {
        put(cell, frame(named(name)), anchor::bottomLeft, {x, tipsHeight / 2});
    };
    // What the tool is used on.
    const ItemID target = isBubble ? 601 : 602;
    const int level = isClock ? 8 : 5;
    constexpr float kTool = 215, kFirstArrow = 455, kTarget = 700, kSecondArrow = 945, kResult = 1185;
    constexpr float kCharged = 75;

    putTile(itemID, item->getItemLevel(), {kTool, 0}, isBubble ? Tile::kOnPanel : Tile::kOnCard);
    putArrow(isClock ? "icon_arrow_right_2" : "icon_arrow_right_1", kFirstArrow);
    Tile* const before = putTile(target, level, {kTarget, 0});
    if (isBubble || isClock) before->showCountDown(kCharged);
    putArrow("icon_arrow_right_2", kSecondArrow);
    if (isScissors) {
        for (const float y : {150.0f, -150.0f}) putTile(target, level - 1, {kResult, y});
        return cell;
    }
    Tile* const after = putTile(target, isBubble || isClock ? level : level + 1, {kResult, 0});
    if (isBubble) after->showBoostCapcity(item->getRewardValue());
    if (isBubble || isClock) put(after, frame("MergeItem/energy.png"), anchor::bottomRight, {-40, 55});
    return cell;
}
