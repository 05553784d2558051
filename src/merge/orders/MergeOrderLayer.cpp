#include "merge/orders/MergeOrderLayer.h"

#include <algorithm>

#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/action/Composite.h"
#include "engine/scene/Director.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;
using current::flambe;

namespace {

constexpr float kHeight = 1100;
constexpr float kUntilGone = 0.5f;  // after a card has vanished
constexpr float kUntilMoved = 0.5f, kUntilNext = 0.2f;

bool isOnFire(const MergeOrderPanel* card) {
    return flambe().isBoostActive() && flambe().isOrderIDAccelerated(card->getOrderID());
}

}  // namespace

// --- Building ---

MergeOrderLayer* MergeOrderLayer::create(MergeTilePageData* page, float scale, MergeOrdersHost& host) {
    const Ptr<MergeOrderLayer> strip = Ptr<MergeOrderLayer>::adopt(new MergeOrderLayer(host));
    return strip->initLayer(page, scale) ? pooled(strip) : nullptr;
}

MergeOrderLayer::MergeOrderLayer(MergeOrdersHost& host) : host_(host) {}
MergeOrderLayer::~MergeOrderLayer() = default;

bool MergeOrderLayer::initLayer(MergeTilePageData* page, float scale) {
    if (!page || !init()) return false;
    page_ = page;
    orders_ = &current::orders();
    if (!orders_->checkUpgrade()) orders_->checkNewOrders();
    orders_->updateLiveOpsReward();
    tempInventory_ = &current::queue();
    tempInventory_->clearTempRewards();

    ignoreAnchorForPosition(false);
    setScale(scale);
    setContentSize({Director::shared().getWinSize().width / scale, design(kHeight)});

    container_ = MergeOrderContainer::create(getContentSize());
    container_->setDirection(TDScrollView::kDirectionHorizontal);
    addChild(container_);
    menu_ = TDScrollMenu::create();
    menu_->setPosition(Vec2());
    container_->addChild(menu_);
    row_.setMenu(menu_);
    createOrderPanels();
    return true;
}

void MergeOrderLayer::createOrderPanels() {
    updateLiveOpsPanels(true);
    updateOrderLockPanel();
    for (MergeOrderData* const order : orders_->getOrderDatas()) createOrderPanel(order);
    sortOrderPanels();
    updateScrollSizeWidth();
}

MergeOrderPanel* MergeOrderLayer::createOrderPanel(MergeOrderData* order) {
    MergeOrderPanel* const card = MergeOrderPanel::create(order, page_, &current::inventory());
    if (!card) return nullptr;
    card->setAnchorPoint(anchor::bottom);
    card->setPosition(getOrderPanelPositionX(cards_.size()), 0);
    card->onClickOrderItem = [this](MergeOrderItem* item) {
        if (!isBusy_) host_.onShowOrderItemInfo(item);
    };
    card->onClickComplete = [this](MergeOrderPanel* clicked) {
        if (!isBusy_) host_.onSubmitOrder(clicked);
    };
    container_->addChild(card);
    cards_.append(card);
    card->updateOrderStatus();
    if (isOnFire(card)) card->showFlambeFire();
    return card;
}

// --- What the strip shows ---

void MergeOrderLayer::refresh() {
    updateTempInventoryPanel(false);
    if (isBusy_) return;
    const MergeOrderManager::Orders& orders = orders_->getOrderDatas();
    const bool areOthers =
        cards_.size() != orders.size() || std::ranges::any_of(cards_, [&](const MergeOrderPanel* card) {
            return !orders.contains(card->getOrderData());
        });
    if (areOthers) {
        reloadOrders();
    } else {
        updateOrderRewards();
        updateLiveOpsPanels(true);
        updateOrderLockPanel();
    }
}

bool MergeOrderLayer::updateOrderStatus() {
    orders_->updateOrderItemIndexs();
    bool hasChanged = false;
    for (MergeOrderPanel* const card : cards_) hasChanged |= card->updateOrderStatus();
    if (isBusy_) return hasChanged;
    sortOrderPanels();
    host_.checkOrderSubmitGuide();
    return hasChanged;
}

void MergeOrderLayer::updateOrderRewards() {
    orders_->updateLiveOpsReward();
    for (MergeOrderPanel* const card : cards_) card->updateOrderRewards();
}

MergeOrderPanel* MergeOrderLayer::getOrderPanel(int orderID) const {
    for (MergeOrderPanel* const card : cards_)
        if (card->getOrderID() == orderID) return card;
    return nullptr;
}

MergeOrderPanel* MergeOrderLayer::getLeftmostSubmitOrderPanel() const {
    for (MergeOrderPanel* const card : groups_[kReady])
        if (card->canSubmitOrder()) return card;
    return nullptr;
}

void MergeOrderLayer::showOrderReminder(int itemIndex, const std::vector<int>& itemIndexes,
                                        ItemReminderType type) {
    for (MergeOrderPanel* const card : cards_)
        if (card->getOrderStatus() == kOrderIncomplete) card->checkReminder(itemIndex, itemIndexes, type);
}

// --- Serving ---

void MergeOrderLayer::didSubmitedOrder(MergeOrderPanel* card) {
    if (!card) return;
    isBusy_ = true;
    container_->disableTouch();
    card->didSubmitedOrder();
    MergeLiveOpsPanel* const chef = getFlambeModePanel();
    if (chef && !flambe().isBoostActive()) chef->onOrderServed();
    const float seconds = card->runDisappearAction(kMergeOrderSubmitDuration);
    runAction(after(seconds + kUntilGone,
                    [this, held = Ptr<MergeOrderPanel>(card)] { removeOrderPanelAndReflow(held); }));
}

void MergeOrderLayer::removeOrderPanelAndReflow(MergeOrderPanel* card) {
    cards_.remove(card);
    for (Cards& group : groups_) group.remove(card);
    updateOrderPanelGroups();
    const bool moves = layOutOrderPanels(true);
    updateScrollSizeWidth();
    const Ptr<MergeOrderData> order = card->getOrderData();
    runAction(after(moves ? kUntilMoved : kUntilNext, [this, order] { orderDidDisappear(order); }));
    card->removeFromParent();
}

void MergeOrderLayer::orderDidDisappear(const MergeOrderData* order) {
    isBusy_ = false;
    refresh();
    sortOrderPanels();
    container_->enableTouch();
    if (orders_->checkUpgrade()) {
        host_.showOrderLevelUpgradeRewards();
    } else {
        host_.showPendingFlambeChefAlert();
        checkNewOrders(false);
    }
    if (std::exchange(scrollsToFlambeOrder_, false)) scrollToFlambeModeOrder();
    checkGuides(order);
}

void MergeOrderLayer::checkGuides(const MergeOrderData* served) {
    const bool isFirstLevel = current::merge().getOrderLevel() == 1;
    if (isFirstLevel && served->getOrderID() == 3) host_.checkGuide(kGuideBuild);
    else if (isFirstLevel && served->getOrderID() == 4) host_.checkOrderFourGuide();
    else host_.checkOrderSubmitGuide();
}

// --- New orders ---

void MergeOrderLayer::checkNewOrders(bool sortsByEnergy) {
    const MergeOrderManager::Orders orders = orders_->checkNewOrders();
    updateLeaderboardPanel(true);
    updateBuildingPanel(false);
    updateOrderLockPanel();
    if (orders.empty()) return;
    for (MergeOrderData* const order : orders) {
        if (MergeOrderPanel* const card = createOrderPanel(order)) {
            card->runCreateAction();
            groups_[kOpen].append(card);
        }
    }
    updateScrollSizeWidth();
    sortOrderPanels();
    if (sortsByEnergy) {
        sortUncheckedPanelsByEnergyConsume();
        layOutOrderPanels(true);
    }
    if (sortsByEnergy || orders.first()->getOrderType() == kOrderMain)
        container_->scrollTo(getMainPanelsOffset());
    host_.onCreateNewOrder();
}

void MergeOrderLayer::reloadOrders() {
    if (isBusy_) return;
    container_->setContentOffset({}, false);
    for (MergeOrderPanel* const card : cards_) card->removeFromParent();
    cards_.clear();
    for (Cards& group : groups_) group.clear();
    scrollsToFlambeOrder_ = false;
    orders_->updateLiveOpsReward();
    createOrderPanels();
    scrollToMainPanels();
}

// --- Flambe mode ---

void MergeOrderLayer::checkFlambeFire() {
    for (MergeOrderPanel* const card : cards_)
        isOnFire(card) ? card->showFlambeFire() : card->hiddenFlambeFire();
}

void MergeOrderLayer::prepareFlambeModeCharge() {
    for (MergeOrderPanel* const card : cards_)
        if (isOnFire(card)) card->prepareFlambeModeCharge();
}

void MergeOrderLayer::playFlambeModeCharge() {
    if (!flambe().isBoostActive()) return;
    for (MergeOrderPanel* const card : cards_)
        isOnFire(card) ? card->playFlambeModeCharge() : card->hiddenFlambeFire();
}
