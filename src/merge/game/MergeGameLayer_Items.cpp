// What the screen says and offers about the board's items.

#include <algorithm>
#include <string>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/action/InstantActions.h"
#include "engine/scene/Director.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/iteminfo/EnsureAlert.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/orders/MergeOrderLayer.h"
#include "platform/VideoAdDelegate.h"
#include "ui/MotionActions.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr float kItemPanelDrop = -10;

enum ZOrder { kZPanel = 40, kZTip = 50 };

constexpr Vec2 kTipPanelLift{0, 80}, kCookPanelLift{0, 35}, kReminderLift{65, 35};

constexpr float kTipMargin = 40;
constexpr float kTipWidth = 4, kTipRise = 0.35f;  // tiles
constexpr TextLook kTip{
    .size = 85, .color = 0xfff551ff, .outline = 0x972b16ff, .outlineWidth = 3, .shadow = 0xf26417ff};

}  // namespace

// --- The item bar ---

void MergeGameLayer::createItemInfoPanel() {
    itemPanel_ = ItemInfoPanel::create(page_);
    put(bottomPanel_.get(), itemPanel_.get(), anchor::middle, {0, kItemPanelDrop / getFitScale()}, -1);

    MergeTilePageLayer* const board = board_;
    itemPanel_->deleteItemCallback = [board](auto* node) { board->onDeleteItemNode(node); };
    itemPanel_->sellItemCallback = [board](auto* node) { board->onSellItemNode(node); };
    itemPanel_->undoItemCallback = [board](auto* node) { return board->onCancelItemNode(node); };
    itemPanel_->openItemCallback = [board](auto* node) { board->onOpenItemNode(node); };
    itemPanel_->showItemInfoCallback = [this](ItemID itemID, int itemLevel) {
        onShowItemInfo(itemID, itemLevel);
    };
    itemPanel_->returnIngredientCallback = [this](auto* cookware, auto* ingredient, Vec2 from) {
        if (!isGuideShowing()) board_->onReturnIngredient(cookware, ingredient, from);
    };
    itemPanel_->skipCookingCallback = [this](auto* node) {
        if (getGuideLayer()) getGuideLayer()->didClickSpeedUpCook();
        board_->onSkipCooking(node);
    };
    itemPanel_->skipCoolDownCallback = [this](auto* node) {
        if (getGuideLayer()) getGuideLayer()->didClickSkipCoolDown();
        return board_->onItemDidDiamondsSkip(node);
    };
    itemPanel_->breakBubbleCallback = [this](auto* node) { onShowBreakBubbleAlert(node); };
    itemPanel_->startCookCallback = [this](auto* node) { onStartCook(node); };
    itemPanel_->cancelCookCallback = [this](auto* node) { onShowCancelCookAlert(node); };
    itemPanel_->showVideoAdCallback = [this](auto* node) { return watchVideo(node); };
    itemPanel_->checkVideoAdStatusCallback = [this] { video_->updateVideoAdStatus(true); };
    // Not within the touch that has selected it.
    itemPanel_->freeRefillGuideCallback = [this] {
        runAction(Call::create([this] { guides_.check(KitchenGuides::kTired); }));
    };
}

void MergeGameLayer::onUpdateItemInfoPanel(MergeItemNode* node) { itemPanel_->updatePanel(node); }

bool MergeGameLayer::needsCookingBoosts() const {
    const MergeItemNode* const selected = board_ ? board_->getSelectedNode() : nullptr;
    return selected && selected->getItemData()->isCooking() && current::cookingBoost().getPoints() > 0;
}

void MergeGameLayer::onShowItemInfo(ItemID itemID, int itemLevel) {
    if (itemID == 0 || isGuideShowing()) return;
    show(MergeItemInfoAlert::create(itemID, itemLevel, true, false));
}

// --- Questions ---

void MergeGameLayer::ask(EnsureAlert* question, MergeItemNode* node,
                         std::function<void(MergeItemNode*)> act) {
    if (!question || isGuideShowing()) return;
    question->askAbout(node);
    show(question, [question, act = std::move(act), held = Ptr<MergeItemNode>(node)] {
        if (question->isDidClickEnsure()) act(held);
    });
}

void MergeGameLayer::onShowBreakBubbleAlert(MergeItemNode* node) {
    ask(BreakBubbleEnsureAlert::create(node->getItemID(), node->getItemLevel()), node,
        [this](MergeItemNode* bubble) { board_->onBreakBubbleItemNode(bubble); });
}

// Without a question when the orders need more of the dish.
void MergeGameLayer::onStartCook(MergeItemNode* cookware) {
    const MergeItemData* const dish = cookware->getItemData()->getDishItem();
    if (!dish) return;
    const ItemID dishID = dish->getItemID();
    const int dishLevel = dish->getItemLevel();
    const auto cook = [this](MergeItemNode* node) {
        board_->onStartCooking(node);
        itemPanel_->updatePanel(node);
    };
    if (!current::orders().isOrderDish(dishID, dishLevel))
        return ask(CookNoOrderEnsureAlert::create(dishID, dishLevel), cookware, cook);
    if (!current::orders().isNeededDish(dishID, dishLevel))
        return ask(CookMoreOrderEnsureAlert::create(dishID, dishLevel), cookware, cook);
    cook(cookware);
}

void MergeGameLayer::onShowCancelCookAlert(MergeItemNode* cookware) {
    const MergeItemData* const dish = cookware->getItemData()->getDishItem();
    if (!dish || !cookware->getItemData()->isCooking()) return;
    CancelCookEnsureAlert* const question = CancelCookEnsureAlert::create(
        dish->getItemID(), dish->getItemLevel(), cookware->getItemID(), cookware->getItemLevel());
    if (!question) return;
    question->stopCookCallback = [this, node = Ptr<MergeItemNode>(cookware)] {
        board_->onCancelCooking(node);
        itemPanel_->updatePanel(node);
    };
    ask(question, cookware, {});  // nothing is left to do when it has closed
}

void MergeGameLayer::onShowItemChangeEnsureAlert(MergeItemNode* node) {
    const MergeDropItem* const next = node->getItemData()->produceNewItem();
    if (!next) return;
    ask(IngredientChangeEnsureAlert::create(next->getItemID(), next->getItemLevel()), node,
        [this](MergeItemNode* generator) { board_->changeItem(generator); });
}

// --- Floating tips ---

void MergeGameLayer::showTip(TipType type, Vec2 at) {
    const std::string message = tipText(type);
    const bool wasGuided = isGuideShowing();
    if (message.empty() || (type == kTipNewItem && wasGuided)) return;
    if (type == kTipBoardFull) {
        playEffect(kSoundBoardFull);
        checkGuide(kGuideBoardFull);
        if (!wasGuided && isGuideShowing()) return;  // the guide says the same
    }
    const float scale = getFitScale(), tile = MergeConfig::shareInstance()->getTileSize() * scale;
    LocalizedLabel* const tip = label(message, kTip, {kTipWidth * tile / design(1)});
    const float half = tip->getContentSize().width * tip->getScale() / 2 + design(kTipMargin);
    const Vec2 place = convertToNodeSpace(at);
    const float width = Director::shared().getWinSize().width;
    tip->setAnchorPoint(anchor::middle);
    tip->setPosition(std::clamp(place.x, half, std::max(width - half, half)), place.y);
    addChild(tip, kZTip);
    floatTip(tip, kTipRise * tile);
}

// --- For a video ---

bool MergeGameLayer::watchVideo(MergeItemNode* node) {
    return video_->showVideoAd([this, item = Ptr<MergeItemData>(node->getItemData())](bool isScreenThere) {
        if (isScreenThere) board_->onItemDidVideoSkip(item);
        else MergeRules(&current::page()).didWatchVideo(item);
        DataManager::saveUserData();
    });
}

// --- Panels above an item ---

void MergeGameLayer::showItemTipPanel(MergeItemNode* node) {
    if (!node || tipPanel_) return;
    MergeItemTipPanel* const panel = MergeItemTipPanel::create(node);
    if (!panel) return;
    panel->onTouchOutside = [this, node] { hiddenItemTipPanel(node); };
    panel->onVideoAction = [this](MergeItemNode* item) { return watchVideo(item); };
    panel->onCoinsAction = [this](MergeItemNode* item) {
        if (board_->onItemDidDiamondsSkip(item)) hiddenItemTipPanel(item);
    };
    panel->onCollectAction = [this](MergeItemNode* item) { board_->collectItem(item); };
    tipPanel_ = panel;
    showAbove(node, panel, kTipPanelLift);
    video_->updateVideoAdStatus(true);
}

void MergeGameLayer::hiddenItemTipPanel(MergeItemNode* node) {
    if (!tipPanel_ || tipPanel_->getItemNode() != node) return;
    std::exchange(tipPanel_, nullptr)->hiddenAction();
}

void MergeGameLayer::showItemCookPanel(MergeItemNode* node) {
    if (!node || cookPanel_) return;
    MergeItemCookPanel* const panel = MergeItemCookPanel::create(node);
    if (!panel) return;
    panel->onTouchOutside = [this] {
        if (!isGuideShowing()) hiddenItemCookPanel();  // else it is what the guide waits for
    };
    panel->onCookAction = [this](MergeItemNode* cookware) {
        if (MergeGuideLayer* const guide = getGuideLayer()) guide->didClickCookButton();
        board_->onStartCooking(cookware);
        hiddenItemCookPanel();
        itemPanel_->reload();  // the next guide may point at it at once
    };
    cookPanel_ = panel;
    showAbove(node, panel, kCookPanelLift);
}

void MergeGameLayer::hiddenItemCookPanel() {
    if (const Ptr<MergeItemCookPanel> panel = std::exchange(cookPanel_, nullptr)) panel->hiddenAction();
}

void MergeGameLayer::showAbove(const MergeItemNode* node, MergeItemPanel* panel, Vec2 lift) {
    panel->setFitScale(getFitScale());
    panel->setAnchorPoint(anchor::middle);
    addChild(panel, kZPanel);
    panel->showAction(convertToNodeSpace(NodeUtil::convertToWorldSpace(node)) + design(lift));
}

// --- Reminders ---

void MergeGameLayer::showItemReminder(MergeItemNode* node, int itemIndex, ItemReminderType type) {
    MergeItemReminder* const reminder =
        node && itemIndex > 0 ? MergeItemReminder::create(itemIndex, type) : nullptr;
    if (!reminder) return;
    reminder->onReminderFinished = [this](MergeItemReminder* done) { reminders_.remove(done); };
    reminder->setFitScale(getFitScale());
    reminder->setAnchorPoint(anchor::middle);
    reminder->setPosition(
        convertToNodeSpace(board_->getTilePositionForWorldSpace(node->getRow(), node->getCol())) +
        design(kReminderLift));
    addChild(reminder, kZPanel);
    reminders_.append(reminder);
    reminder->showAction();
}

void MergeGameLayer::hiddenItemReminder() {
    for (MergeItemReminder* const reminder : std::exchange(reminders_, {})) reminder->removeFromParent();
}

void MergeGameLayer::showOrderMatchReminder(int itemIndex, const std::vector<int>& dishes) {
    strip_->showOrderReminder(itemIndex, dishes, kReminderOrderYellow);
}

void MergeGameLayer::showOrderNeedReminder(int itemIndex, const std::vector<int>& dishes) {
    strip_->showOrderReminder(itemIndex, dishes, kReminderOrderGreen);
}

// --- Hints ---

bool MergeGameLayer::canShowOrderSubmitHint() {
    return !strip_->isOrderActioning() && strip_->getLeftmostSubmitOrderPanel();
}

bool MergeGameLayer::isHintable(MergeLiveOpsPanelType type) const {
    return !strip_->isOrderActioning() && strip_->getLiveOpsPanel(type);
}

bool MergeGameLayer::canShowTempInventoryHint() {
    return !page_->isBoardFull() && isHintable(kPanelTempInventory);
}

void MergeGameLayer::onShowOrderSubmitHint() {
    if (const MergeOrderPanel* const card = strip_->getLeftmostSubmitOrderPanel())
        hand_->tap(card->getHintTargetNode());
}

void MergeGameLayer::onShowBuildButtonHint() { hand_->tap(strip_->getLiveOpsPanel(kPanelBuilding)); }
void MergeGameLayer::onShowTempInventoryHint() { hand_->tap(strip_->getLiveOpsPanel(kPanelTempInventory)); }
void MergeGameLayer::showClickHint(MergeItemNode* node) { hand_->tap(node); }
void MergeGameLayer::showDragHint(MergeItemNode* from, MergeItemNode* to) { hand_->drag(from, to); }
