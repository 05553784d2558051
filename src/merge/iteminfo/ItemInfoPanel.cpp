#include "merge/iteminfo/ItemInfoPanel.h"

#include <algorithm>
#include <utility>

#include "data/merge/MergeItemBox.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "merge/iteminfo/MergeItemInfoCells.h"
#include "ui/Format.h"
#include "ui/MergeItemRes.h"
#include "ui/PricePause.h"

using namespace engine;

namespace {

constexpr Size kPanel{1100, 300};
constexpr Size kHintFit{1000, 180}, kInfoFit{1000, 170}, kInfoFitBesideAction{820, 170};

constexpr TextLook kInfo = style::info.sized(62);
constexpr TextLook kTitle{.size = 60, .outline = 0x2468bbff};
constexpr TextLook kActionTitle = style::info.sized(55);
constexpr ByLanguage kTitleY{65, {{tandrel2d::kLanguageHindi, 55}}};
constexpr ByLanguage kActionTitleY{250, {{tandrel2d::kLanguageHindi, 240}}};
constexpr ByLanguage kInfoY{140, {{tandrel2d::kLanguageHindi, 125}}};
constexpr float kTitleMinWidth = 450, kTitleMaxWidth = 800;

}  // namespace

ItemInfoPanel::ItemInfoPanel(MergeTilePageData* page) : page_(page), menu_(Menu::create()) {
    setContentSize(design(kPanel));
    put(this, stretched("MergeGameLayer/ItemInfo/infoBg.png", kPanel), anchor::middle);
    menu_->setPosition(Vec2());
    addChild(menu_, 10);
    reload();
}

// --- The selected item ---

void ItemInfoPanel::updatePanel(MergeItemNode* node) {
    const bool isOther = node != node_;
    if (isOther) {
        isSold_ = false;
        neededDishes_.clear();
        unschedule(&ItemInfoPanel::showNextDish);
        menu_->letGo();  // a finger on a button means the item before
    }
    node_ = node;
    reload();
    if (isOther) PricePause::skip();
}

void ItemInfoPanel::reload() {
    if (isSold_) return;
    hideAll();
    showItem();
    followAction();
}

void ItemInfoPanel::showItem() {
    MergeItemData* const item = node_ ? node_->getItemData() : nullptr;
    if (!item) return showHint("ItemInfoPanel.Info");
    if (item->getItemLockedLevel() == kItemLocked) return showHint("ItemInfoPanel.Locked");
    if (item->isItemCookware() && !item->isItemBubble()) return showCookware(item);
    showTitle(item);
    if (!item->isItemBubble() && item->isItemProduce() && item->isProduceEmpty())
        return showProduceCoolDown();
    showActionOf(item);
    showInfo(infoText(item));
}

void ItemInfoPanel::hideAll() {
    unscheduleUpdate();
    unschedule(&ItemInfoPanel::updateProduceCoolDown);
    for (Node* const part : parts_) part->setVisible(false);
    action_ = nullptr;
}

void ItemInfoPanel::showHint(const char* key) {
    showInfo(text(key, kMergeTextFile));
    info_->setPositionY(getContentSize().height / 2);
    info_->setPerfectDimension(design(kHintFit));
}

void ItemInfoPanel::showTitle(MergeItemData* item) {
    show(title_, [this] {
        Scale9SpriteExt* const title =
            putLeft(this, stretched("MergeGameLayer/ItemInfo/titleBg.png", {721, 126}), {0, 275});
        titleLabel_ = putLeft(title, label("", kTitle), {40, kTitleY});
        return title;
    });
    show(titleInfo_, [this] {
        return put(menu_.get(),
                   MenuItemSpriteExt::create("MergeGameLayer/ItemInfo/icon_info.png", onInfo(),
                                             design(Size{130, 130})),
                   anchor::bottomLeft, {620, 285});
    });

    std::string name = MergeItemRes::getItemName(item->getItemID(), item->getItemLevel());
    if (item->getMaxLevel() >= 2 && !item->isItemDish())
        name += " " + util::Format(text("ItemInfoPanel.Level", kMergeTextFile), item->getItemLevel());
    titleLabel_->setPerfectWidth(-1);
    titleLabel_->setString(name);
    const float width = std::clamp(titleLabel_->getContentSize().width + design(200), design(kTitleMinWidth),
                                   design(kTitleMaxWidth));
    titleLabel_->setPerfectWidth(width - design(170));
    title_->setContentSize({width, title_->getContentSize().height});
    titleInfo_->setPositionX(width - design(70));
}

void ItemInfoPanel::showItemIcon(MergeItemData* item) {
    if (!item) return;
    show(iconGround_, [this] {
        SpriteExt* const ground =
            put(this, frame("MergeGameLayer/ItemInfo/dishBg.png"), anchor::left, {160, 0});
        icon_ = put(ground, SpriteExt::create(), anchor::middle);
        return ground;
    });
    icon_->setSpriteFrame(MergeItemRes::getItemSpriteFrameName(item->getItemID(), item->getItemLevel()));
    icon_->setScale(MergeItemRes::getItemResScale(item->getItemID()) * 0.9f);
}

// --- What it tells ---

void ItemInfoPanel::showInfo(const std::string& text) {
    show(info_, [this] {
        LabelExt* const info = putLeft(this, label("", kInfo), {});
        info->setAlignment(TextHAlignment::Left, TextVAlignment::Center);
        info->setLineKerning(design(-10));
        return info;
    });
    const bool hasAction = actionTitle_ && actionTitle_->isVisible();
    info_->setPosition(design(Vec2{40, kInfoY}));
    info_->setString(text);
    info_->setPerfectDimension(design(hasAction ? kInfoFitBesideAction : kInfoFit));
}

std::string ItemInfoPanel::infoText(MergeItemData* item) const {
    const char* const purpose = firstInfo(item);
    const std::string first = purpose ? util::Format(text(purpose, kMergeTextFile), item->getCurrency()) : "";
    const bool isRecipe = item->getItemID() == kItemLeaderboardIngredient;  // never merges
    const char* second = nullptr;
    if (item->isItemBubble() || item->isItemDish() || isRecipe) second = nullptr;
    else if (item->isMaxLevel()) second = item->isItemSpecial() ? nullptr : "ItemInfoPanel.MaxLevel";
    else if (!item->isItemBox() || item->getBoxData()->canMerge()) second = "ItemInfoPanel.Merge";
    if (!second) return first;
    return first + (first.empty() ? "" : "\n") + text(second, kMergeTextFile);
}

const char* ItemInfoPanel::firstInfo(MergeItemData* item) const {
    if (item->isItemBubble()) return "ItemInfoPanel.Bubble";
    if (item->isItemProduce()) {
        switch (item->getItemProduceType()) {
            case kProduceRecharging9:
            case kProduceRecharging10:
            case kProduceRecharging11: return "ItemInfoPanel.MultipleProduce";
            case kProduceChanging: return "ItemInfoPanel.Transform";
            case kProduceAutomatic: return "ItemInfoPanel.AutoProduce";
            default: return "ItemInfoPanel.Produce";
        }
    }
    if (item->isItemBox()) {
        MergeItemBox* const box = item->getBoxData();
        if (!box->isLocked()) return "ItemInfoPanel.Produce";
        if (box->isUnlocking()) return "ItemInfoPanel.BoxUnlocking";
        return isBoxWaiting() ? "ItemInfoPanel.BoxWait" : "ItemInfoPanel.BoxUnlock";
    }
    if (item->isItemDish()) return "ItemInfoPanel.DishReady";
    if (item->isItemCookware()) return "ItemInfoPanel.Cookware";
    return purposeOf(item->getItemID()).inBar;
}

// --- The one action ---

void ItemInfoPanel::showActionOf(MergeItemData* item) {
    if (item->isItemBubble()) {
        showAction(break_, "ItemInfoPanel.Break", [this] {
            return ItemInfoBreakButton::create(onAction([this](MergeItemNode* node) {
                if (breakBubbleCallback) breakBubbleCallback(node);
                reload();
            }));
        });
        return;
    }
    if (item->isLocked()) return;
    if (item->isItemBox()) {
        MergeItemBox* const box = item->getBoxData();
        if (!box->isLocked() || box->isUnlocking() || isBoxWaiting()) return;
        showAction(open_, "ItemInfoPanel.Open", [&] {
            return ItemInfoOpenButton::create(0, onAction([this](MergeItemNode* node) {
                                                  if (openItemCallback) openItemCallback(node);
                                                  reload();
                                              }));
        })->updateUnlockCD(box->getUnlockCDCfg());
    } else if (item->canSell()) {
        showAction(sell_, "ItemInfoPanel.Sell", [this] {
            return ItemInfoSellButton::create(0, onAction([this](auto) { giveAway(sellItemCallback); }));
        })->updateEnergy(item->getSellPrice());
    } else if (item->canDelete()) {
        showAction(delete_, "ItemInfoPanel.Delete", [this] {
            return ItemInfoDeleteButton::create(onAction([this](auto) { giveAway(deleteItemCallback); }));
        });
    }
}

void ItemInfoPanel::showActionTitle(const char* key) {
    show(actionTitle_, [this] {
        LabelExt* const title = label("", kActionTitle, {210});
        return put(this, title, anchor::bottomLeft, {kActionPlace.x, kActionTitleY});
    })->setString(text(key, kMergeTextFile));
}

std::function<void()> ItemInfoPanel::withItem(ItemCallback call) {
    return [this, call = std::move(call)] {
        const Ptr<MergeItemNode> node = node_;
        if (node && node->getStatus() == kItemStatusIdle) call(node);
        else Director::shared().events().forgetTaps();  // in vain: the next one is a first
    };
}

// Another one that takes its place does so in sight of the player: soon whoever taps on means that.
MenuItem::Callback ItemInfoPanel::onAction(ItemCallback call) {
    return onPrice(withItem([this, call = std::move(call)](MergeItemNode* node) {
        const Node* const pressed = action_;
        call(node);
        if (action_ != pressed) Director::shared().events().forgetTaps();
    }));
}

MenuItem::Callback ItemInfoPanel::onInfo() {
    return onTap([this](MergeItemNode* node) {
        if (showItemInfoCallback) showItemInfoCallback(node->getItemID(), node->getItemLevel());
    });
}

// What the board tells meanwhile is not about another item.
void ItemInfoPanel::giveAway(const ItemCallback& callback) {
    if (!callback) return;
    isSold_ = true;
    callback(node_);
    if (isSold_) showUndo();
}

void ItemInfoPanel::showUndo() {
    MergeItemData* const item = node_->getItemData();
    hideAll();
    showItemIcon(item);
    show(sold_, [this] {
        LabelExt* const sold = putLeft(this, label("", style::info), {300, kPanel.height / 2});
        sold->setAlignment(TextHAlignment::Left, TextVAlignment::Center);
        sold->setLineKerning(design(-15));
        sold->setPerfectDimension(design(Size{550, 180}));
        return sold;
    })->setString(text(item->canSell() ? "ItemInfoPanel.Sold" : "ItemInfoPanel.Removed", kMergeTextFile));
    showAction(undo_, "ItemInfoPanel.Cancel", [this] {
        return ItemInfoCancelButton::create(0, onAction([this](MergeItemNode* node) { undo(node); }));
    })->updateEnergy(item->getSellPrice());
    followAction();
}

// It also changes by itself, under a finger that is on its way.
void ItemInfoPanel::followAction() {
    const auto* const skip = dynamic_cast<const ItemInfoSkipButton*>(action_);
    const std::pair action{action_, skip && skip->takesDiamonds()};
    if (action_ && action != std::exchange(lastAction_, action)) PricePause::begin();
}

void ItemInfoPanel::undo(MergeItemNode* node) {
    if (undoItemCallback && !undoItemCallback(node)) return;
    if (node == node_) updatePanel(nullptr);
}

void ItemInfoPanel::restore(MenuItemSpriteExt* button) {
    if (!button || button->getParent() == menu_) return;
    const Ptr<MenuItemSpriteExt> held = button;
    button->removeFromParent(false);
    button->resetScale();
    button->setPosition(design(kActionPlace));
    menu_->addChild(button);
}
