#include "merge/board/MergeItemPanel.h"

#include <utility>

#include "data/Current.h"
#include "data/events/AdData.h"
#include "engine/action/InstantActions.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "platform/AdManager.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kPanelWidth = 440;
constexpr int kArrow = 32;
constexpr float kButtonWidth = 500, kButtonScale = 0.7f;
constexpr int kMaxVideoPrice = 50;  // what costs more can't be had for a video
constexpr float kTitleWidth = 360;
constexpr TextLook kTitle{.size = 65, .outline = 0x2468bbff};
constexpr _TimerOptions kTimer{
    .fontSize = 55, .color = 0xffffffff, .outline = 0xb56e2dff, .outlineWidth = 4, .width = design(200)};

}  // namespace

// --- What both panels share ---

bool MergeItemPanel::initPanel(MergeItemNode* node) {
    if (!node || !node->getItemData()) return false;
    itemNode_ = node;
    menu_ = Menu::create();
    menu_->setPosition(Vec2());
    addChild(menu_, 1);
    return true;
}

void MergeItemPanel::showAction(Vec2 position) {
    enableTouch();
    menu_->setEnabled(false);
    TipNode::showAction(position);
    runAction(Call::create([this] { menu_->setEnabled(true); }));
}

void MergeItemPanel::hiddenAction() {
    disableTouch();
    menu_->setEnabled(false);
    TipNode::hiddenAction();
}

void MergeItemPanel::placeButton(MenuItem* button, float y) {
    put(menu_.get(), button, anchor::bottomLeft)->setPosition(getContentSize().width / 2, design(y));
}

void MergeItemPanel::enableTouch() {
    if (touchListener_) return;
    touchListener_ = make<TouchListener>();
    touchListener_->swallows = true;
    touchListener_->onBegan = [this](const Touch* touch, Event*) { return onTouchBegan(touch); };
    Director::shared().events().add(touchListener_, this);
}

void MergeItemPanel::disableTouch() {
    if (const Ptr<TouchListener> listener = std::exchange(touchListener_, nullptr))
        Director::shared().events().remove(listener);
}

bool MergeItemPanel::onTouchBegan(const Touch* touch) const {
    const Size size = getContentSize();
    if (Rect{0, 0, size.width, size.height}.contains(convertTouchToNodeSpace(touch))) return true;
    if (onTouchOutside && letsTouch(*this)) onTouchOutside();
    return false;
}

// --- Tip panel ---

MergeItemTipPanel::MergeItemTipPanel()
    : MergeItemPanel({.direction = kDirectionBottom,
                      .sideEdge = kArrow,
                      .topBottomEdge = kArrow,
                      .background = "MergeGameLayer/ItemTip/bg_1.png",
                      .centre = {65, 150, 10, 10},
                      .arrow = "MergeGameLayer/ItemTip/arraw.png"}) {}

MergeItemTipPanel* MergeItemTipPanel::create(MergeItemNode* node) {
    return createWith<MergeItemTipPanel>([node](MergeItemTipPanel& panel) { return panel.initPanel(node); });
}

bool MergeItemTipPanel::initPanel(MergeItemNode* node) {
    if (!MergeItemPanel::initPanel(node)) return false;
    MergeItemData* const item = node->getItemData();
    const bool isBubble = item->isItemBubble();
    if (isBubble || item->isItemBox()) {
        const bool hasVideo =
            isBubble && getCoins() <= kMaxVideoPrice && current::ads().canWatchVideoAd(kVideoAdUnlockBubble);
        build(isBubble ? "ItemTipPanel.PopBubble" : "ItemTipPanel.Skip", hasVideo ? 550 : 415);
        showTime();
        if (hasVideo) showVideo();
        showCoins();
    } else {
        const bool canCollect = item->isItemCurrency() && item->isMaxLevel();
        build(canCollect ? "ItemTipPanel.MaxLevel" : nullptr, 310);
        if (canCollect) showCollect();
    }
    return true;
}

void MergeItemTipPanel::build(const char* titleKey, float height) {
    options_.size = {kPanelWidth, height};
    initNode();
    if (titleKey)
        put(this, label(text(titleKey, kMergeTextFile), kTitle, {kTitleWidth}), anchor::top,
            {0, ByLanguage(-62, {{kLanguageHindi, -70}})});
}

void MergeItemTipPanel::showTime() {
    SpriteExt* const ground =
        put(this, frame("MergeGameLayer/ItemTip/timeBg.png"), anchor::top, {0, -155 - kArrow});
    put(ground, frame("MergeGameLayer/ItemTip/icon_clock.png"), anchor::bottomLeft, {30, 40});
    TimerLabel* const timer = put(ground, TimerLabel::create(kTimer), anchor::bottomLeft, {190, 40});
    timer->countDown([this] {
        updateCoins();
        return itemNode_->getItemData()->getRemainSeconds();
    });
}

void MergeItemTipPanel::showVideo() {
    const auto watch = [this] {
        if (onVideoAction && onVideoAction(itemNode_)) video_->resetScale();
    };
    video_ = CommonVideoItem::createBlueSmall(onPrice(watch), kButtonWidth);
    placeButton(video_, 270);
    video_->setOriginalScale(kButtonScale);
    onUpdateVideoAdStatus();
}

void MergeItemTipPanel::showCoins() {
    const auto pay = [this] {
        if (onCoinsAction) onCoinsAction(itemNode_);
    };
    coins_ = CommonDiamondsItem::createSmall(0, onPrice(pay), kButtonWidth);
    placeButton(coins_, 135);
    coins_->setOriginalScale(kButtonScale);
    coins_->setRepeatBonuceAction(true);
    updateCoins();
}

void MergeItemTipPanel::showCollect() {
    const auto collect = [this] {
        if (onCollectAction) onCollectAction(itemNode_);
    };
    placeButton(CommonTitleItem::createSmall(text("ItemTipPanel.Collect", kMergeTextFile), onClick(collect),
                                             kButtonWidth, kButtonScale),
                135);
}

int MergeItemTipPanel::getCoins() const {
    MergeItemData* const item = itemNode_->getItemData();
    return item->isItemBubble() ? item->getBubbleDiamonds()
           : item->isItemBox()  ? item->getAccelerateDiamonds()
                                : 0;
}

void MergeItemTipPanel::updateCoins() {
    const int price = getCoins();
    if (!coins_ || price < 1 || price == shownPrice_) return;
    shownPrice_ = price;
    coins_->updateDiamonds(price);
}

void MergeItemTipPanel::onUpdateVideoAdStatus() {
    if (!video_) return;
    if (AdManager::isAdVideoCached(true)) video_->showTitle(true);
    else video_->showLoading();
}

// --- Cook panel ---

MergeItemCookPanel::MergeItemCookPanel()
    : MergeItemPanel({.direction = kDirectionBottom,
                      .size = {269, 295},
                      .sideEdge = 0,
                      .topBottomEdge = 0,
                      .background = "MergeGameLayer/ItemTip/bg_2.png",
                      .arrow = ""}) {}

MergeItemCookPanel* MergeItemCookPanel::create(MergeItemNode* node) {
    return createWith<MergeItemCookPanel>(
        [node](MergeItemCookPanel& panel) { return panel.initPanel(node); });
}

bool MergeItemCookPanel::initPanel(MergeItemNode* node) {
    if (!MergeItemPanel::initPanel(node) || !initNode()) return false;
    createDish();
    createCookButton();
    return true;
}

void MergeItemCookPanel::createDish() {
    const MergeItemData* const dish = itemNode_->getItemData()->getDishItem();
    if (dish)
        put(this, itemPicture(dish->getItemID(), dish->getItemLevel(), 0.72f), anchor::bottom, {0, 210});
}

void MergeItemCookPanel::createCookButton() {
    const auto cook = [this](Ref*) {
        if (onCookAction) onCookAction(itemNode_);
    };
    cookItem_ = CommonTitleItem::create(cook, {.normalFrame = "MergeGameLayer/ItemTip/button_cook.png",
                                               .title = text("MergeItemCookPanel.Cook", kMergeTextFile),
                                               .fontSize = 65,
                                               .width = 236,
                                               .titleWidth = 200});
    placeButton(cookItem_, 90);
    cookItem_->setRepeatBonuceAction(false);
}
