#include "merge/inventory/MergeInventoryCells.h"

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/draw/Program.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;
using current::inventory;

namespace {

constexpr Size kPlace{200, 200};
constexpr uint8_t kFaint = 175;
constexpr float kTextWidth = 210;

constexpr TextLook kNewSlot{
    .size = 52, .outline = 0x004b59ff, .outlineWidth = 3, .shadow = 0x004b59ff, .shadowOffset = {0, -3}};
constexpr TextLook kUnlock{.size = 45, .outline = 0x004b59ff, .shadow = 0x004b59ff, .shadowOffset = {1, -2}};
constexpr TextLook kUnlockLevel{
    .size = 55, .color = 0xa1f70cff, .outline = 0x148219ff, .shadow = 0x148219ff, .shadowOffset = {1, -2}};

}  // namespace

// --- What all places show ---

MergeInventoryBaseNode::MergeInventoryBaseNode() : menu_(TDScrollMenu::create()), front_(group(kPlace)) {
    setContentSize(design(kPlace));
    setCascadeColorEnabled(true);
    menu_->setContentSize(getContentSize());
    addChild(menu_, 1);
    addChild(front_, 2);
}

void MergeInventoryBaseNode::showItemSprite(ItemID itemID, int itemLevel) {
    itemID_ = itemID;
    itemLevel_ = itemLevel;
    if (!item_) {
        item_ = MenuItemSpriteExt::create(group({150, 150}), nullptr, onClick([this] {
                                              if (onTakeOut) onTakeOut();
                                          }));
        put<Node>(menu_, item_, anchor::middle);
        picture_ = put(item_, SpriteExt::create(), anchor::middle);
        info_ = MenuItemSpriteExt::create("MergeInventoryAlert/button_help.png", onClick([this] {
                                              if (onShowItemInfo) onShowItemInfo(itemID_, itemLevel_);
                                          }),
                                          design(Size{90, 90}));
        put<Node>(menu_, info_, anchor::bottomLeft, {190, 190}, 1);
    }
    picture_->setSpriteFrame(MergeItemRes::getItemSpriteFrameName(itemID, itemLevel));
    picture_->setName(MergeItemRes::getNodeName(itemID, itemLevel));
    picture_->setScale(MergeItemRes::getItemResScale(itemID));
    item_->setVisible(true);
    setHeld(true);
}

void MergeInventoryBaseNode::hiddenItemSprite() {
    itemID_ = itemLevel_ = 0;
    if (!item_) return;
    item_->setVisible(false);
    info_->setVisible(false);
}

void MergeInventoryBaseNode::setHeld(bool isHeld) {
    picture_->setProgram(isHeld ? nullptr : Program::grey());
    picture_->setOpacity(isHeld ? 255 : kFaint);
    item_->setEnabled(isHeld);
    info_->setVisible(isHeld);
}

void MergeInventoryBaseNode::setLocked(bool isLocked) {
    mark(lock_, isLocked, this, "MergeInventoryAlert/lockedBg.png", anchor::bottom, {0, 135});
}

void MergeInventoryBaseNode::setStand(bool isShown) {
    mark(stand_, isShown, this, "MergeInventoryAlert/itemBg.png", anchor::bottom, {0, 45});
}

// --- Slots ---

void MergeInventoryItemNode::reloadNode(int index) {
    index_ = index;
    const MergeItemData* const item = inventory().getItemDataCache(index);
    item ? showItemSprite(item->getItemID(), item->getItemLevel()) : hiddenItemSprite();
    showCount(item ? item->getLimitedUses() : 0);
    mark(tick_, item && current::orders().isCheckedItemIndex(item->getItemID(), item->getItemLevel()), front_,
         "MergeGameLayer/checked.png", anchor::bottom, {55, 45});

    const int capacity = inventory().getCapacity();
    setLocked(index >= capacity);
    setStand(index < capacity);
    index == capacity ? showNewSlot(inventory().getNewSlotUnlockDiamonds()) : hiddenNewSlot();
}

void MergeInventoryItemNode::showCount(int count) {
    const bool isShown = count >= 2;
    mark(count_, isShown, front_, "MergeInventoryAlert/countBg.png", anchor::bottomLeft, {175, 40});
    if (!isShown) return;
    if (!digits_) {
        digits_ = TDLabelSpriteFrame::create("", "MergeInventoryAlert/CountNumber/");
        put<Node>(count_, digits_, anchor::middle);
        digits_->setPerfectWidth(design(55));
    }
    digits_->setString(std::to_string(count));
}

void MergeInventoryItemNode::showNewSlot(int diamonds) {
    if (!buy_) {
        newSlot_ = put(this, label(text("ItemInventory.NewSlot", kMergeTextFile), kNewSlot, {kTextWidth}),
                       anchor::bottom, {0, 140});
        buy_ = MenuItemSpriteExt::create("MergeInventoryAlert/button_green_1.png",
                                         "MergeInventoryAlert/button_green_2.png", onPrice([this] {
                                             if (onUnlock) onUnlock();
                                         }));
        put<Node>(menu_, buy_, anchor::bottom, {0, 25});
        price_ = put(buy_,
                     DiamondsLabel::createWithIcon(diamonds, 314.2857f, "Common/DiamondsNumber1/",
                                                   "Common/DiamondsNumber2/", 10),
                     anchor::middle);
        price_->setOriginalScale(0.7f);
    }
    newSlot_->setVisible(true);
    buy_->setVisible(true);
    price_->updateDiamonds(diamonds);
}

void MergeInventoryItemNode::hiddenNewSlot() {
    if (!buy_) return;
    newSlot_->setVisible(false);
    buy_->setVisible(false);
}

// --- Finished generators ---

void MergeInventoryProduceNode::reloadNode(int index) {
    index_ = index;
    const auto& levels = MergeInventoryData::KMaxProduceUnlockDates;
    const bool isUsed = index < std::ssize(levels);
    const ItemID itemID = isUsed ? std::next(levels.begin(), index)->first : 0;
    const int level = isUsed ? MergeInventoryData::getProduceUnlockLevel(itemID) : 0;
    const bool isOpen = isUsed && current::merge().getOrderLevel() >= level;
    setLocked(!isOpen);
    isUsed && !isOpen ? showUnlockLevel(level) : hiddenUnlockLevel();
    if (!isOpen) return hiddenItemSprite();
    showItemSprite(itemID, MergeConfig::shareInstance()->getItemMaxLevel(itemID));
    setHeld(inventory().checkProduceItem(itemID));
}

void MergeInventoryProduceNode::showUnlockLevel(int level) {
    if (!unlock_) {
        unlock_ = put(front_.get(), group(kPlace), anchor::middle);
        put(unlock_, label("Unlock on", kUnlock, {kTextWidth}), anchor::bottom, {0, 150});
        level_ = label("", kUnlockLevel, {kTextWidth});
        put<Node>(unlock_, level_, anchor::bottom, {0, 75});
        put(unlock_, frame("MergeInventoryAlert/icon_lock.png"), anchor::bottomLeft, {180, 235});
    }
    unlock_->setVisible(true);
    level_->setString("Level " + std::to_string(level));
}

void MergeInventoryProduceNode::hiddenUnlockLevel() {
    if (unlock_) unlock_->setVisible(false);
}
