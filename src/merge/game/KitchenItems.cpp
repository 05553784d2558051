#include "merge/game/KitchenItems.h"

#include "data/Current.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/iteminfo/EnsureAlert.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "platform/VideoAdDelegate.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr int kZCookPanel = 34, kZPanel = 40;  // the hand of hints points at the first only
constexpr Vec2 kTipPanelLift{0, 80}, kCookPanelLift{0, 35}, kReminderLift{65, 35};

}  // namespace

KitchenItems::KitchenItems(MergeGameLayer& kitchen) : kitchen_(kitchen) {}
KitchenItems::~KitchenItems() = default;

// --- The item bar ---

ItemInfoPanel* KitchenItems::createItemInfoPanel() {
    itemPanel_ = ItemInfoPanel::create(&current::page());
    MergeTilePageLayer* const board = kitchen_.getBoard();
    itemPanel_->deleteItemCallback = [board](auto* node) { board->onDeleteItemNode(node); };
    itemPanel_->sellItemCallback = [board](auto* node) { board->onSellItemNode(node); };
    itemPanel_->undoItemCallback = [board](auto* node) { return board->onCancelItemNode(node); };
    itemPanel_->openItemCallback = [board](auto* node) { board->onOpenItemNode(node); };
    itemPanel_->showItemInfoCallback = [this](ItemID itemID, int itemLevel) {
        onShowItemInfo(itemID, itemLevel);
    };
    itemPanel_->returnIngredientCallback = [this, board](auto* cookware, auto* ingredient, Vec2 from) {
        if (!kitchen_.isGuideShowing()) board->onReturnIngredient(cookware, ingredient, from);
    };
    itemPanel_->skipCookingCallback = [this, board](auto* node) {
        if (kitchen_.getGuideLayer()) kitchen_.getGuideLayer()->didClickSpeedUpCook();
        board->onSkipCooking(node);
    };
    itemPanel_->skipCoolDownCallback = [this, board](auto* node) {
        if (kitchen_.getGuideLayer()) kitchen_.getGuideLayer()->didClickSkipCoolDown();
        return board->onItemDidDiamondsSkip(node);
    };
    itemPanel_->breakBubbleCallback = [this](auto* node) { onShowBreakBubbleAlert(node); };
    itemPanel_->startCookCallback = [this](auto* node) { onStartCook(node); };
    itemPanel_->cancelCookCallback = [this](auto* node) { onShowCancelCookAlert(node); };
    itemPanel_->showVideoAdCallback = [this](auto* node) { return watchVideo(node); };
    itemPanel_->checkVideoAdStatusCallback = [this] { video_->updateVideoAdStatus(true); };
    return itemPanel_;
}

void KitchenItems::onUpdateItemInfoPanel(MergeItemNode* node) { itemPanel_->updatePanel(node); }

void KitchenItems::onShowItemInfo(ItemID itemID, int itemLevel) {
    if (itemID == 0 || kitchen_.isGuideShowing()) return;
    kitchen_.show(MergeItemInfoAlert::create(itemID, itemLevel, true, false));
}

// --- Questions ---

void KitchenItems::ask(EnsureAlert* question, MergeItemNode* node, std::function<void(MergeItemNode*)> act) {
    if (!question || kitchen_.isGuideShowing()) return;
    question->askAbout(node);
    kitchen_.show(question, [question, act = std::move(act), held = Ptr<MergeItemNode>(node)] {
        if (question->isDidClickEnsure()) act(held);
    });
}

void KitchenItems::onShowBreakBubbleAlert(MergeItemNode* node) {
    ask(BreakBubbleEnsureAlert::create(node->getItemID(), node->getItemLevel()), node,
        [this](MergeItemNode* bubble) { kitchen_.getBoard()->onBreakBubbleItemNode(bubble); });
}

// Without a question when the orders need more of the dish.
void KitchenItems::onStartCook(MergeItemNode* cookware) {
    const MergeItemData* const dish = cookware->getItemData()->getDishItem();
    if (!dish) return;
    const ItemID dishID = dish->getItemID();
    const int dishLevel = dish->getItemLevel();
    const auto cook = [this](MergeItemNode* node) {
        kitchen_.getBoard()->onStartCooking(node);
        itemPanel_->updatePanel(node);
    };
    if (!current::orders().isOrderDish(dishID, dishLevel))
        return ask(CookNoOrderEnsureAlert::create(dishID, dishLevel), cookware, cook);
    if (!current::orders().isNeededDish(dishID, dishLevel))
        return ask(CookMoreOrderEnsureAlert::create(dishID, dishLevel), cookware, cook);
    cook(cookware);
}

void KitchenItems::onShowCancelCookAlert(MergeItemNode* cookware) {
    const MergeItemData* const dish = cookware->getItemData()->getDishItem();
    if (!dish || !cookware->getItemData()->isCooking()) return;
    CancelCookEnsureAlert* const question = CancelCookEnsureAlert::create(
        dish->getItemID(), dish->getItemLevel(), cookware->getItemID(), cookware->getItemLevel());
    if (!question) return;
    question->stopCookCallback = [this, node = Ptr<MergeItemNode>(cookware)] {
        kitchen_.getBoard()->onCancelCooking(node);
        itemPanel_->updatePanel(node);
    };
    ask(question, cookware, {});  // nothing is left to do when it has closed
}

void KitchenItems::onShowItemChangeEnsureAlert(MergeItemNode* node) {
    const MergeDropItem* const next = node->getItemData()->produceNewItem();
    if (!next) return;
    ask(IngredientChangeEnsureAlert::create(next->getItemID(), next->getItemLevel()), node,
        [this](MergeItemNode* generator) { kitchen_.getBoard()->changeItem(generator); });
}

// --- For a video ---

void KitchenItems::createVideo() {
    video_ = VideoAdDelegate::create();
    kitchen_.holdDuring(*video_);
    video_->updateStatusCallback = [this] {
        itemPanel_->onUpdateVideoAdStatus();
        if (tipPanel_) tipPanel_->onUpdateVideoAdStatus();
    };
    kitchen_.addChild(video_);
}

void KitchenItems::listenToVideos() { video_->addVideoAdListener(); }

bool KitchenItems::watchVideo(MergeItemNode* node) {
    return video_->showVideoAd(
        [this, offer = MergeRules::VideoOffer(node->getItemData())](bool isScreenThere) {
            if (isScreenThere) kitchen_.getBoard()->onItemDidVideoSkip(offer);
            else MergeRules(&current::page()).didWatchVideo(offer);
        });
}

// --- Panels above an item ---

void KitchenItems::showItemTipPanel(MergeItemNode* node) {
    if (!node || tipPanel_) return;
    MergeItemTipPanel* const panel = MergeItemTipPanel::create(node);
    if (!panel) return;
    panel->onTouchOutside = [this, node] { hiddenItemTipPanel(node); };
    panel->onVideoAction = [this](MergeItemNode* item) { return watchVideo(item); };
    panel->onCoinsAction = [this](MergeItemNode* item) {
        if (kitchen_.getBoard()->onItemDidDiamondsSkip(item)) hiddenItemTipPanel(item);
    };
    panel->onCollectAction = [this](MergeItemNode* item) { kitchen_.getBoard()->collectItem(item); };
    tipPanel_ = panel;
    showAbove(node, panel, kTipPanelLift, kZPanel);
    video_->updateVideoAdStatus(true);
}

void KitchenItems::hiddenItemTipPanel(MergeItemNode* node) {
    if (!tipPanel_ || tipPanel_->getItemNode() != node) return;
    std::exchange(tipPanel_, nullptr)->hiddenAction();
}

void KitchenItems::showItemCookPanel(MergeItemNode* node) {
    if (!node || cookPanel_) return;
    MergeItemCookPanel* const panel = MergeItemCookPanel::create(node);
    if (!panel) return;
    panel->onTouchOutside = [this] {
        if (!kitchen_.isGuideShowing()) hiddenItemCookPanel();  // else it is what the guide waits for
    };
    panel->onCookAction = [this](MergeItemNode* cookware) {
        if (MergeGuideLayer* const guide = kitchen_.getGuideLayer()) guide->didClickCookButton();
        kitchen_.getBoard()->onStartCooking(cookware);
        hiddenItemCookPanel();
        itemPanel_->reload();  // the next guide may point at it at once
    };
    cookPanel_ = panel;
    showAbove(node, panel, kCookPanelLift, kZCookPanel);
}

void KitchenItems::hiddenItemCookPanel() {
    if (!cookPanel_) return;
    std::exchange(cookPanel_, nullptr)->hiddenAction();
    kitchen_.getBoard()->stopHint();  // it may have pointed there
}

void KitchenItems::showAbove(const MergeItemNode* node, MergeItemPanel* panel, Vec2 lift, int zOrder) {
    panel->setFitScale(kitchen_.getFitScale());
    panel->setAnchorPoint(anchor::middle);
    kitchen_.addChild(panel, zOrder);
    panel->showAction(kitchen_.convertToNodeSpace(NodeUtil::convertToWorldSpace(node)) + design(lift));
}

// --- Reminders ---

void KitchenItems::showItemReminder(MergeItemNode* node, int itemIndex, ItemReminderType type) {
    MergeItemReminder* const reminder =
        node && itemIndex > 0 ? MergeItemReminder::create(itemIndex, type) : nullptr;
    if (!reminder) return;
    reminder->onReminderFinished = [this](MergeItemReminder* done) { reminders_.remove(done); };
    reminder->setFitScale(kitchen_.getFitScale());
    reminder->setAnchorPoint(anchor::middle);
    reminder->setPosition(kitchen_.convertToNodeSpace(kitchen_.getBoard()->getTilePositionForWorldSpace(
                              node->getRow(), node->getCol())) +
                          design(kReminderLift));
    kitchen_.addChild(reminder, kZPanel);
    reminders_.append(reminder);
    reminder->showAction();
}

void KitchenItems::hiddenItemReminder() {
    for (MergeItemReminder* const reminder : std::exchange(reminders_, {})) reminder->removeFromParent();
}

void KitchenItems::hidePanels() {
    if (tipPanel_) hiddenItemTipPanel(tipPanel_->getItemNode());
    hiddenItemCookPanel();
    hiddenItemReminder();
}
