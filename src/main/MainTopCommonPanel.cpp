#include "main/MainTopCommonPanel.h"

#include <algorithm>

#include "data/Current.h"
#include "data/merge/MergeStoreData.h"
#include "data/player/ValueData.h"
#include "engine/action/Easing.h"
#include "engine/scene/Director.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kHeight = 250;
constexpr float kSideMargin = 250;           // on the screen, beside the counters
constexpr float kGap = 20, kWidestGap = 50;  // between them
constexpr float kWidestPanel = 450;
constexpr float kShopMargin = 25, kWidestShopMargin = 30;
constexpr float kOutside = 500;  // above the bar
constexpr float kSwapIn = 0.2f, kSwapOut = 0.25f;
constexpr float kLastDiamonds = 1;  // of several that fly, after the first one

}  // namespace

// The bar stands in a panel that shrinks with the screen, so lengths of the screen are larger in it.
bool MainTopCommonPanel::init(float fitScale) {
    if (!Node::init()) return false;
    scale_ = fitScale;
    setContentSize({Director::shared().getWinSize().width / fitScale, getPanelHeight()});
    menu_ = Menu::create();
    menu_->ignoreAnchorForPosition(false);
    menu_->setAnchorPoint({0, 0});
    menu_->setPosition(0, 0);
    menu_->setContentSize(getContentSize());
    addChild(menu_);

    const float gap = design(std::min(kGap / fitScale, kWidestGap));
    const float free = getContentSize().width - 2 * design(kSideMargin) / fitScale;
    const float width = std::min((free - 2 * gap) / 3, design(kWidestPanel));
    addPanel(MainEnergyPanel::create(width), -gap - width);
    addPanel(MainCoinPanel::create(width), 0);
    addPanel(MainDiamondPanel::create(width), gap + width);
    MainBasePanel* const boost = addPanel(MainCookingBoostPanel::create(width), gap + width);
    boost->setPositionY(getPanelHeight() + design(kOutside));
    scheduleUpdate();
    return true;
}

MainBasePanel* MainTopCommonPanel::addPanel(MainBasePanel* panel, float x) {
    put(menu_.get(), panel, anchor::middle, {x * kDesignScale, 0});
    panels_.append(panel);
    return panel;
}

float MainTopCommonPanel::getPanelHeight() const { return design(kHeight); }

void MainTopCommonPanel::addMenuItem(MenuItem* item) {
    if (item) menu_->addChild(item);
}

// --- Counters ---

MainBasePanel* MainTopCommonPanel::getMainPanel(MainPanelType type) const {
    for (MainBasePanel* const panel : panels_)
        if (panel->getPanelType() == type) return panel;
    return nullptr;
}

void MainTopCommonPanel::setPanelCallback(MainPanelType type, const Callback& callback) {
    getMainPanel(type)->setCallback(callback);
    getMainPanel(type)->showAddSprite();  // it leads somewhere
}

void MainTopCommonPanel::updatePanel(MainPanelType type, bool animated) {
    getMainPanel(type)->updatePanel(animated);
}

void MainTopCommonPanel::updatePanels(bool animated) {
    for (MainBasePanel* const panel : panels_) panel->updatePanel(animated);
    if (shop_) shop_->updateReminder();
}

void MainTopCommonPanel::runCollectAction(MainPanelType type) { getMainPanel(type)->runCollectAction(); }

Vec2 MainTopCommonPanel::getPanelPosition(MainPanelType type, bool world) const {
    const Vec2 position = getMainPanel(type)->getPosition();
    return world ? convertToWorldSpace(position) : position;
}

Vec2 MainTopCommonPanel::getPanelIconPosition(MainPanelType type) const {
    return getMainPanel(type)->getIconPosition();
}

void MainTopCommonPanel::update(float seconds) {
    diamondsArrive_ =
        current::diamonds().isTempDisplay() ? kLastDiamonds : std::max(diamondsArrive_ - seconds, 0.0f);
    const bool showsBoosts =
        !isInStore_ && diamondsArrive_ == 0 && needsCookingBoosts && needsCookingBoosts();
    const float step = showsBoosts ? seconds / kSwapIn : -seconds / kSwapOut;
    const float shown = std::clamp(boostsShown_ + step, 0.0f, 1.0f);
    if (shown == boostsShown_) return;
    boostsShown_ = shown;
    const float seen = getMainPanel(kMainPanelCoins)->getPositionY();
    const float way = getContentSize().height + design(kOutside) - seen;
    const float share = ease::sineInOut(shown);
    getMainPanel(kMainPanelCookingBoost)->setPositionY(seen + way * (1 - share));
    getMainPanel(kMainPanelDiamonds)->setPositionY(seen + way * share);
}

// --- The store ---

bool MainTopCommonPanel::canShowShopMenuItem() { return current::store().isStoreItemActive(); }

void MainTopCommonPanel::setShopCallback(const Callback& callback) {
    shopCallback_ = callback;
    if (shop_) shop_->setCallback(callback);
    else updateShopMenuItem();
}

bool MainTopCommonPanel::updateShopMenuItem() {
    if (!shop_ && shopCallback_ && canShowShopMenuItem()) {
        const float margin = std::min(kShopMargin / scale_, kWidestShopMargin);
        shop_ = put(menu_.get(), MainShopMenuItem::create(), anchor::right, {-margin, 0});
        shop_->setAnchorPoint(anchor::right);
        shop_->setCallback(shopCallback_);
    }
    return shop_ && shop_->isVisible();
}

void MainTopCommonPanel::setInStore(bool inStore) {
    isInStore_ = inStore;
    updatePanels(true);
    for (MainBasePanel* const panel : panels_) inStore ? panel->hiddenAddSprite() : panel->showAddSprite();
}
