#include "merge/inventory/MergeInventoryAlert.h"

#include <algorithm>

#include "common/Scenes.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/DataManager.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/ValueData.h"
#include "framework/event/TDEventCenter.h"
#include "main/MainLayerBoard.h"
#include "merge/board/MergeMatrixHint.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/inventory/CookingBoostInfoAlert.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "ui/MergeItemRes.h"
#include "ui/MotionActions.h"

using namespace engine;
using namespace tandrel2d;

namespace {

using Constant = MergeInventoryConstant;

constexpr TextLook kTitle{
    .size = 110, .outline = 0x004e55ff, .outlineWidth = 6, .shadow = 0x00000066, .shadowOffset = {0, -6}};
constexpr ByLanguage kTitleY{2240, {{kLanguageHindi, 2220}}};
constexpr TextLook kProducersInfo{.size = 60, .outline = 0x8c4d20ff};
constexpr TextLook kTip{.size = 105, .color = 0xfbff3cff, .outline = 0x853e0aff, .outlineWidth = 6};

constexpr float kDrawerPitch = 440, kDrawerY = 175;
constexpr float kHeaderY = 2065, kTableTop = 748;  // of the table, above the middle
constexpr float kFirstRowRoom = 70;
constexpr int kHandZOrder = 15, kTipZOrder = 20;
constexpr float kTipRise = 0.35f;  // tiles

std::string art(int number) {
    return "MergeLayer/Alert/MergeInventoryAlertBg_" + std::to_string(number) + ".webp";
}

}  // namespace

MergeInventoryAlert::MergeInventoryAlert(MergeGuideID guideID)
    : GuidedAlert({.background = "MergeLayer/Alert/MergeInventoryAlertFrame.webp",
                   .close = "MergeInventoryAlert/button_close.png",
                   .closeAt = {1510, 2065},
                   .offset = {0, 20},
                   .sheets = {"MergeLayer/Alert/MergeInventoryAlert"}},
                  FromLeft),
      guideID_(guideID),
      inventory_(current::inventory()) {
    inventory_.reloadItemDatasCache();
}

bool MergeInventoryAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, label(text("ItemInventory.Title1", kMergeTextFile), kTitle, {750}), anchor::bottom,
        {0, kTitleY});
    put(this, picture(art(4)), anchor::bottom, {-2, 245}, 1);

    const auto closedDrawer = [this](float x) {
        put(this, frame("MergeInventoryAlert/button_drawer_1.png"), anchor::bottom, {x, kDrawerY}, 1);
    };
    put(menu_, createRadioMenuItem(kItems, 1010, 4), anchor::bottom, {-kDrawerPitch, kDrawerY});
    if (inventory_.isMaxProduceInventoryActive())
        put(menu_, createRadioMenuItem(kProducers, 505, 9), anchor::bottom, {0, kDrawerY});
    else closedDrawer(0);
    closedDrawer(kDrawerPitch);
    openDrawer(kItems);
    hand_ = put(this, MergeHintHand::create(), {}, {}, kHandZOrder);
    drawers_[kItems].table->beginDragCallback = [this](auto*) { hand_->hide(); };
    return true;
}

void MergeInventoryAlert::refresh() {
    points_->updatePoints();
    if (isDidShow()) pointAtWanted();
}

// A hint of the kitchen leads new players here for it.
void MergeInventoryAlert::pointAtWanted() {
    hand_->hide();
    if (!current::guides().showNewPlayerGuide() || !DataManager::sharedAppSettings()->getIsHintOn()) return;
    const MergeItemData* const wanted = MergeMatrixHint::create(&current::page())->findWantedInInventory();
    for (const auto& [index, item] : inventory_.getItemDatasCache()) {
        if (item != wanted) continue;
        const auto* const shelf = static_cast<MergeInventoryItemCell*>(
            drawers_[kItems].table->cellForRow(index / Constant::kItemCountPerRow));
        if (shelf) hand_->tap(shelf->getPlaces()[index % Constant::kItemCountPerRow]);
    }
}

// --- Drawers ---

RadioMenuItem* MergeInventoryAlert::createRadioMenuItem(DrawerID id, ItemID itemID, int itemLevel) {
    RadioMenuItem* const button = RadioMenuItem::create(frame("MergeInventoryAlert/button_drawer_3.png"),
                                                        frame("MergeInventoryAlert/button_drawer_2.png"),
                                                        onClick([this, id] { openDrawer(id); }));
    button->setSelectedScaleOffset(0.03f);
    put(button, itemPicture(itemID, itemLevel, 0.8f), anchor::middle);
    drawers_[id].button = button;
    return button;
}

void MergeInventoryAlert::openDrawer(DrawerID id) {
    if (!drawers_[id].view) createDrawer(id);
    for (int i = 0; i < kDrawers; ++i) {
        const Drawer& drawer = drawers_[i];
        if (drawer.button) drawer.button->switchMenuItem(i == id);
        if (drawer.view) drawer.view->setVisible(i == id);
    }
}

void MergeInventoryAlert::createDrawer(DrawerID id) {
    Drawer& drawer = drawers_[id];
    const Size size = getContentSize();
    drawer.view = put(this, group(size * kDesignScale), anchor::middle);
    put(drawer.view, id == kItems ? createItemsHeader() : createProducersHeader(), anchor::bottom,
        {-2, kHeaderY}, 1);
    drawer.table = TDTableLayer::create(design(Size{Constant::kTableWidth, Constant::kTableHeight}), this);
    put<Node>(drawer.view, drawer.table, anchor::middle, {0, kTableTop})->setAnchorPoint(anchor::top);
}

Node* MergeInventoryAlert::createItemsHeader() {
    Node* const header = picture(art(1));
    points_ = put(header, InventoryCookingBoostPanel::create(), anchor::middle);
    points_->onShowInfo = [this] { open(CookingBoostInfoAlert::create()); };
    return header;
}

Node* MergeInventoryAlert::createProducersHeader() {
    Node* const header = picture(art(2));
    put(header, label(text("MergeInventoryAlert.ProduceInfo", kMergeTextFile), kProducersInfo, {1180}),
        anchor::middle);
    return header;
}

// --- Shelves ---

unsigned int MergeInventoryAlert::tableLayerNumberOfRows(TDTableLayer* table) {
    const int places = table == drawers_[kProducers].table
                           ? static_cast<int>(MergeInventoryData::KMaxProduceUnlockDates.size())
                           : inventory_.getCapacity();
    const int rows = (places + Constant::kItemCountPerRow - 1) / Constant::kItemCountPerRow;
    return static_cast<unsigned int>(std::max(rows, Constant::kMinRow));
}

float MergeInventoryAlert::tableLayerHeightForRow(TDTableLayer*, unsigned int row) {
    return design(Constant::kItemCellHeight + (row == 0 ? kFirstRowRoom : 0));
}

template <class Cell>
Cell* MergeInventoryAlert::cell(TDTableLayer* table, const char* identifier) {
    if (TDTableLayerCell* const used = table->dequeueReusableCellWithIdentifier(identifier))
        return static_cast<Cell*>(used);
    Cell* const cell = Cell::create(identifier, picture(art(3)));
    for (auto* const place : cell->getPlaces())
        place->onShowItemInfo = [this](ItemID itemID, int itemLevel) { onShowItemInfo(itemID, itemLevel); };
    return cell;
}

TDTableLayerCell* MergeInventoryAlert::tableLayerCellForRow(TDTableLayer* table, unsigned int row) {
    const int index = static_cast<int>(row);
    const int zOrder = index + 1;  // what stands on a shelf hides the edge of the one above
    if (table == drawers_[kProducers].table) {
        auto* const shelf = cell<MergeInventoryProduceCell>(table, "kProduceCellIdentifier");
        shelf->onTakeOut = [this](MergeInventoryProduceNode* place, Vec2 from) {
            return didPop(inventory_.popProduceItem(place->getItemID()), from);
        };
        shelf->setLocalZOrder(zOrder);
        shelf->reload(index);
        return shelf;
    }
    auto* const shelf = cell<MergeInventoryItemCell>(table, "kItemCellIdentifier");
    shelf->onTakeOut = [this](MergeInventoryItemNode* place, Vec2 from) {
        return didPop(inventory_.popItem(place->getIndex()), from);
    };
    for (MergeInventoryItemNode* const place : shelf->getPlaces())
        place->onUnlock = [this] { onUnlockNewSlot(); };
    shelf->setLocalZOrder(zOrder);
    shelf->reload(index);
    return shelf;
}

void MergeInventoryAlert::onEnter() {
    AlertBoard::onEnter();
    TDEventCenter::sharedInstance()->addListener(LeaderboardData::kItemsCleared, this, [this](TDEvent*) {
        for (const Drawer& drawer : drawers_)
            if (drawer.table) drawer.table->reloadData();
    });
}

void MergeInventoryAlert::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    AlertBoard::onExit();
}

// --- What the player does ---

void MergeInventoryAlert::onShowItemInfo(ItemID itemID, int itemLevel) {
    open(MergeItemInfoAlert::create(itemID, itemLevel, false, false));
}

void MergeInventoryAlert::onUnlockNewSlot() {
    if (!current::diamonds().pay(inventory_.getNewSlotUnlockDiamonds(), kGemConsumeInventorySlot)) {
        MainLayerBoard::openShop(*this, kPaySceneInventorySlot);
        return;
    }
    inventory_.unlockNewSlot();
    drawers_[kItems].table->reloadData();
}

bool MergeInventoryAlert::didPop(bool isOut, Vec2 from) {
    if (isOut) return true;
    playEffect(kSoundBoardFull);
    showTip(text("MergeTip.BoardFull", kMergeTextFile), layerContainer_->convertToNodeSpace(from));
    return false;
}

void MergeInventoryAlert::showTip(const std::string& text, Vec2 at) {
    LocalizedLabel* const tip =
        put(layerContainer_.get(), label(text, kTip, {500}), anchor::bottomLeft, {}, kTipZOrder);
    tip->setPosition(at);
    floatTip(tip, kTipRise * MergeConfig::shareInstance()->getTileSize());
}

void MergeInventoryAlert::showActionDone() {
    AlertBoard::showActionDone();
    pointAtWanted();
    if (!guideID_ || isDidDismiss()) return;
    MergeGuideManager& guides = current::guides();
    if (MergeGuideLayer* const guide = addGuideLayer(guides.checkGuide(guideID_))) guide->startGuide();
}
