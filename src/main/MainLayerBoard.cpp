#include "main/MainLayerBoard.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "common/Constants.h"
#include "common/Times.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/LiveOpsManager.h"
#include "data/events/AdData.h"
#include "data/events/MissionTask.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/action/Composite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "framework/event/TDEventCenter.h"
#include "merge/game/MergeGuideLayer.h"
#include "platform/AdBanner.h"
#include "platform/AdManager.h"
#include "platform/IAPCallback.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kPanelZOrder = 20;
constexpr float kPerfectHeight = 3250, kTopHeight = 250, kBottomHeight = 300, kSideWidth = 320;
constexpr float kLeastFitScale = 0.1f;
constexpr float kItemX = 140, kItemTop = 80, kItemPitch = 280;  // of the buttons at the sides
constexpr float kPurchaseDelay = 0.2f;

DirectionType sideOf(const MainMenuItem* item) {
    return item->getSideButton() <= SideButton::Leaderboard ? kDirectionLeft : kDirectionRight;
}

}  // namespace

Scene* MainLayerBoard::sceneOf(const Ptr<MainLayerBoard>& layer) {
    Scene* const scene = Scene::create();
    if (layer->init()) scene->addChild(layer, 0, kSceneLayerTag);
    return scene;
}

MainLayerBoard::MainLayerBoard(LayerType type, LayerType fromType) : type_(type), fromType_(fromType) {}

MainLayerBoard::~MainLayerBoard() { RewardFlights::unload(); }
void MainLayerBoard::load() { RewardFlights::load(); }

// --- The view ---

float MainLayerBoard::getPerfectLayerHeight() const { return design(kPerfectHeight); }
float MainLayerBoard::getTopUIPanelHeight() const { return design(kTopHeight); }
float MainLayerBoard::getBottomUIPanelHeight() const { return design(kBottomHeight); }
float MainLayerBoard::getLeftUIPanelWidth() const { return design(kSideWidth); }
float MainLayerBoard::getRightUIPanelWidht() const { return design(kSideWidth); }

bool MainLayerBoard::createView() {
    if (!LayerBoard::createView()) return false;
    createPanels();
    createTopUIItems();
    createBottomUIItems();
    createLeftUIItems();
    createRightUIItems();
    schedule(&MainLayerBoard::followTime, 1);
    return true;
}

void MainLayerBoard::createPanels() {
    const Size window = Director::shared().getWinSize();
    const float safeTop = CommonUtil::getSafeTopEdge();
    const float usable = window.height - safeTop - CommonUtil::getSafeBottomEdge();
    fitScale_ = std::clamp(usable / getPerfectLayerHeight(), kLeastFitScale, 1.0f);

    const float top = getTopUIPanelHeight() * fitScale_, bottom = getBottomUIPanelHeight() * fitScale_;
    const float sides = usable - top - bottom, sidesTop = window.height - safeTop - top;
    const auto add = [this](DirectionType edge, Size size, Vec2 corner, Vec2 position) {
        UIPanel* const panel = UIPanel::create(edge, size.width, size.height, fitScale_);
        panel->setAnchorPoint(corner);
        panel->setPosition(position);
        addChild(panel, kPanelZOrder);
        return panel;
    };
    topPanel_ = add(kDirectionTop, {window.width, getTopUIPanelHeight()}, anchor::top,
                    {window.width / 2, window.height - safeTop});
    bottomPanel_ = add(kDirectionBottom, {window.width, getBottomUIPanelHeight()}, anchor::bottom, {});
    bottomPanel_->setPosition(window.width / 2, bottomPanel_->getBottomUIPanelPositionY());
    leftPanel_ = add(kDirectionLeft, {getLeftUIPanelWidth(), sides}, anchor::topLeft, {0, sidesTop});
    rightPanel_ =
        add(kDirectionRight, {getRightUIPanelWidht(), sides}, anchor::topRight, {window.width, sidesTop});
}

void MainLayerBoard::setTopBar(MainTopCommonPanel* bar) {
    for (ValueData* const amount :
         {static_cast<ValueData*>(&current::energy()), static_cast<ValueData*>(&current::coins()),
          static_cast<ValueData*>(&current::diamonds())})
        amount->changeToDisplayReal();  // what flew on the last screen has arrived
    topBar_ = put(topPanel_.get(), bar, anchor::middle);
    topBar_->needsCookingBoosts = [this] { return needsCookingBoosts(); };
    leadToStores();
}

void MainLayerBoard::updateCount(MainPanelType type) {
    if (topBar_) topBar_->updatePanel(type, true);
}

// Where the counter stands when its panel has slid in.
Vec2 MainLayerBoard::getCollectIconPosition(MainPanelType type) const {
    if (!topBar_) return {};
    const Size window = Director::shared().getWinSize();
    const Vec2 shown{window.width / 2, window.height - CommonUtil::getSafeTopEdge()};
    const Vec2 slid = topPanel_->getPosition() - shown;
    return convertToNodeSpace(topBar_->getPanelIconPosition(type) - slid);
}

// --- Life ---

void MainLayerBoard::onEnter() {
    LayerBoard::onEnter();
    TDEventCenter::sharedInstance()->addListener(
        MissionConstant::kMissionDidCompleted, this,
        [this](TDEvent* event) { showCompletedMission(dynamic_cast<MissionTask*>(event->getUserData())); });
}

void MainLayerBoard::onEnterTransitionDidFinish() {
    LayerBoard::onEnterTransitionDidFinish();
    if (current::ads().isAdEnabled()) AdManager::prepareAdVideo();
    askForServerTime();
    if (!topBar_) return;  // purchases wait for a screen with counters
    listenToPurchases();
}

void MainLayerBoard::refresh() {
    if (topBar_) topBar_->updatePanels(true);
}

// A window may still show an event that is over: the next one begins when the screen is free. A pass of the
// pop-ups that runs will see it.
void MainLayerBoard::followTime(float) {
    hasTimeTurned_ |= LiveOpsManager::getInstance()->hasTimeTurned();
    if (!hasTimeTurned_ || isHeld() || !canShowEventAlert()) return;
    hasTimeTurned_ = false;
    LiveOpsManager::getInstance()->checkActive();
    // A round of the ranking that has just begun has no guests yet.
    if (current::leaderboard().isUnderWay()) current::orders().checkNewOrders();
    if (std::exchange(autoPopupFinished_, false)) delayCheckAutoPopup();
}

// What is bought before this, the first pass of the pop-ups hands over.
void MainLayerBoard::listenToPurchases() {
    TDEventCenter::sharedInstance()->addListener(
        kIAPCallbackEventPurchaseCompleted, this, [this](TDEvent* event) {
            const Ptr<IAPTransaction> transaction = dynamic_cast<IAPTransaction*>(event->getUserData());
            if (!transaction) return;
            runAction(after(kPurchaseDelay, [this, transaction] { purchaseCompleted(transaction); }));
        });
}

void MainLayerBoard::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    LayerBoard::onExit();
}

// --- Panels ---

std::vector<UIPanel*> MainLayerBoard::panels(bool topAndBottom, bool leftAndRight) const {
    std::vector<UIPanel*> chosen;
    if (!topPanel_) return chosen;
    if (topAndBottom) chosen = {topPanel_, bottomPanel_};
    if (leftAndRight) chosen.insert(chosen.end(), {leftPanel_, rightPanel_});
    return chosen;
}

void MainLayerBoard::showUILayer(bool topAndBottom, bool leftAndRight) {
    showUILayerWithCallback(topAndBottom, leftAndRight, nullptr);
}

void MainLayerBoard::showUILayerWithCallback(bool topAndBottom, bool leftAndRight,
                                             std::function<void()> done) {
    for (UIPanel* const panel : panels(topAndBottom, leftAndRight)) panel->showAction();
    if (done) runAction(after(UIPanel::kSlide, std::move(done)));
}

void MainLayerBoard::hiddenUILayer(bool topAndBottom, bool leftAndRight) {
    for (UIPanel* const panel : panels(topAndBottom, leftAndRight)) panel->hiddenAction();
}

void MainLayerBoard::hiddenUILayerImmediately(bool topAndBottom, bool leftAndRight) {
    for (UIPanel* const panel : panels(topAndBottom, leftAndRight)) panel->hiddenImmediately();
}

// --- Buttons at the sides ---

void MainLayerBoard::addMenuItem(MainMenuItem* item, const std::function<void()>& click) {
    if (!item) return;
    item->setAnchorPoint(anchor::middle);
    item->setCallback(onClick(click));
    (sideOf(item) == kDirectionLeft ? leftPanel_ : rightPanel_)->addMenuItem(item);
    sideItems_.append(item);
    sideItems_.sort([](const MainMenuItem* upper, const MainMenuItem* lower) {
        return upper->getSideButton() < lower->getSideButton();
    });
    alignMenuItems();
}

void MainLayerBoard::removeMenuItem(MainMenuItem* item) {
    if (!item) return;
    const Ptr<MainMenuItem> held = item;
    sideItems_.remove(item);
    item->removeFromParent();
    alignMenuItems();
}

void MainLayerBoard::alignMenuItems() {
    int atTheLeft = 0, atTheRight = 0;
    for (MainMenuItem* const item : sideItems_) {
        if (!item->isVisible()) continue;
        const DirectionType side = sideOf(item);
        item->setPosition(getMenuItemPosition(side == kDirectionLeft ? atTheLeft++ : atTheRight++, side));
    }
}

Vec2 MainLayerBoard::getMenuItemPosition(int index, DirectionType side) const {
    const Size panel = (side == kDirectionLeft ? leftPanel_ : rightPanel_)->getContentSize();
    const float x = side == kDirectionLeft ? design(kItemX) : panel.width - design(kItemX);
    return {x, panel.height - design(kItemTop + kItemPitch * (index + 0.5f))};
}

// --- The banner ---

void MainLayerBoard::showBanner() {
    if (type_ == kLayerTypeRestaurant) AdBanner::showBanner();
}

void MainLayerBoard::dismissBanner() {
    if (type_ == kLayerTypeRestaurant) AdBanner::dismissBanner();
}
