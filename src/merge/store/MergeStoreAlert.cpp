/*
 * Builds the store window: a wall and an awning around a vertical scroll of panels. createPanels()
 * collects the panels in panels_ from top to bottom, and addPanel() links each one back to the
 * alert for claims, videos and the jump to the diamonds. Purchases go out through IAPManager, and
 * didPurchaseCompleted() shows the finished transaction. One video delegate serves all panels, and
 * its status callback reaches each of them.
 */
#include "merge/store/MergeStoreAlert.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "common/Times.h"
#include "config/IAPProductCfg.h"
#include "data/Current.h"
#include "engine/scene/Director.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "platform/IAPManager.h"
#include "platform/NetworkManager.h"
#include "platform/TAEvents.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/PurchaseAlert.h"
#include "ui/ResourceManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kHeader = 480;  // above the wall
// The awning hangs before the wall's upper part, and reaches above it.
constexpr float kAwning = 150, kAwningRise = 95;
constexpr Vec2 kClose{95, 90};                               // from the wall's upper right corner
// kMargin is the sum of both ends: 50 above the first panel and 100 below the last.
constexpr float kMargin = 150, kFirstPanel = 50, kGap = 20;  // around the panels
// Lower screens show them smaller, so that the first two still fit.
constexpr float kHighScreen = 2880, kMinScale = 0.7f, kFirstTwo = 2635, kRoomAround = 170;
constexpr float kScrollSpeed = 6750;  // a second

}  // namespace

MergeStoreAlert::MergeStoreAlert(TAPayScene scene, bool showsDiamonds)
    : IAPAlert({.close = "MergeStoreAlert/button_close.png",
                .perfectHeight = 1,
                .sheets = {"MergeLayer/Alert/MergeStoreAlert"}},
               FromBottom),
      scene_(scene),
      showsDiamonds_(showsDiamonds),
      video_(VideoAdDelegate::create()) {}

// Of the panels.
MergeStoreAlert::~MergeStoreAlert() {
    ResourceManager::removeTextureForKey("MergeLayer/Alert/MergeStoreBg_3.webp");
}

Node* MergeStoreAlert::createBackgroundNode() {
    return group(Director::shared().getWinSize() * kDesignScale);
}

bool MergeStoreAlert::createView() {
    if (!IAPAlert::createView()) return false;
    const Size screen = getContentSize() * kDesignScale;
    // In design units from the bottom. On a screen 2800 high without a safe edge the wall ends at
    // 2320, the shelves at 2170 and the awning at 2415.
    const float wall = screen.height - CommonUtil::getSafeTopEdge() * kDesignScale - kHeader;
    const auto hang = [this](const char* file, float y, int zOrder) {
        put(this, picture(file), anchor::bottom, {0, y}, zOrder)->setAnchorPoint(anchor::top);
    };
    hang("MergeLayer/Alert/MergeStoreBg_1.webp", wall, 0);
    closeMenuItem_->setPosition(design(Vec2{screen.width, wall} - kClose));
    createShelves(wall - kAwning);
    // In front of the shelves, so that panels scroll away behind the awning.
    hang("MergeLayer/Alert/MergeStoreBg_2.webp", wall + kAwningRise, 1);

    holdDuring(*video_);
    video_->updateStatusCallback = [this] {
        for (MergeStorePanel* const panel : panels_) panel->updateVideoStatus();
    };
    addChild(video_);
    askForServerTime();
    return true;
}

// --- Shelves ---

void MergeStoreAlert::createPanels() {
    if (current::store().isStoreItemActive()) {
        current::store().refreshItems(false);
        current::store().refreshSpecials();
        specials_ = MergeStoreSpecialsPanel::create();
        MergeStoreItemPanel* const items = MergeStoreItemPanel::create();
        addPanel(specials_);
        addPanel(items);
        // The cast gives both entries one type, which a braced list in a loop needs.
        for (MergeStoreItemPanel* const panel : {static_cast<MergeStoreItemPanel*>(specials_), items}) {
            panel->onItemInfo = [this](ItemID itemID, int itemLevel) {
                open(MergeItemInfoAlert::create(itemID, itemLevel, false, false));
            };
        }
        specials_->onDidPurchaseItem = [this](MergeStoreItemCell* cell) {
            if (onDidPurchaseSpecialItem) onDidPurchaseSpecialItem(cell);
        };
    }
    diamonds_ =
        MergeStoreDiamondsPanel::create([this](IAPProduct* product) { onDidClickBuyMenuItem(product); });
    // Added last and so the lowest panel, which scrollToDiamondsPanel() and showsDiamonds_ rely
    // on.
    addPanel(diamonds_);
}

void MergeStoreAlert::createShelves(float view) {
    createPanels();
    const Size screen = getContentSize() * kDesignScale;
    // A screen 2800 high with a view of 2170 gives (2170 - 170) / 2635, about 0.76. At 2600 the
    // view is 1970 and the quotient about 0.68, so kMinScale holds.
    const float scale =
        screen.height >= kHighScreen ? 1 : std::max(kMinScale, (view - kRoomAround) / kFirstTwo);
    const auto heightOf = [scale](const MergeStorePanel* panel) {
        return panel->getContentSize().height * kDesignScale * scale;
    };
    // One gap is taken off because the loop adds one behind each panel, the last included. Panels
    // of 1000 and 800 give 130 + 1020 + 820 = 1970.
    float content = kMargin - kGap;
    for (const MergeStorePanel* const panel : panels_) content += heightOf(panel) + kGap;
    // Content lower than the view would leave the first panel hanging below the top.
    content = std::max(content, view);

    shelves_ = TDScrollLayer::create(design(Size{screen.width, view}), design(Size{screen.width, content}));
    shelves_->setDirection(TDScrollLayer::kDirectionVertical);
    addChild(shelves_);
    float y = content - kFirstPanel;
    for (MergeStorePanel* const panel : panels_) {
        put(shelves_.get(), panel, anchor::bottom, {0, y})->setAnchorPoint(anchor::top);
        panel->setScale(scale);
        y -= heightOf(panel) + kGap;
    }
    // Offset 0 shows the lower end. The top needs a negative offset: a view of 1500 and a content
    // of 1970 give -470.
    shelves_->setContentOffset({0, showsDiamonds_ ? 0 : design(view - content)}, false);
}

void MergeStoreAlert::addPanel(MergeStorePanel* panel) {
    panel->onDiamondsNotEnough = [this] { scrollToDiamondsPanel(); };
    panel->onClaimReward = [this](Reward* reward) { onShowClaimReward(reward); };
    panel->onWatchVideo = [this](VideoAdDelegate::Pay pay) { watchVideo(std::move(pay)); };
    panel->onPrepareAdVideo = [this] { video_->updateVideoAdStatus(true); };
    panels_.append(panel);
}

void MergeStoreAlert::scrollToDiamondsPanel() {
    // The time follows the distance: 1350 design units take 0.2 seconds, and from the lower end
    // itself it is 0.
    shelves_->setContentOffset({0, 0}, std::abs(shelves_->getContentOffset().y) / design(kScrollSpeed));
}

void MergeStoreAlert::setDailyBoxGuideFree(bool isFree) {
    if (specials_) specials_->setDailyBoxGuideFree(isFree);
}

void MergeStoreAlert::onEnter() {
    IAPAlert::onEnter();
    video_->addVideoAdListener();
    video_->updateVideoAdStatus(true);
}

void MergeStoreAlert::refresh() {
    for (MergeStorePanel* const panel : panels_) panel->refresh();
}

// --- Purchases ---

bool MergeStoreAlert::isCanHandleProduct(IAPProductCfg* product) { return product->isMergeStoreDiamonds(); }

void MergeStoreAlert::onDidClickBuyMenuItem(IAPProduct* product) {
    if (!NetworkManager::isNetworkAvailable()) return;
    const Ptr<TAEventPay> event = make<TAEventPay>(product, scene_);
    IAPManager::sharedInstance()->purchaseProduct(product, event);
}

void MergeStoreAlert::didPurchaseCompleted() {
    // This pointer keeps the transaction alive while the stored one is cleared. Clearing it before
    // the window opens keeps a second call from showing it again.
    const Ptr<IAPTransaction> transaction = getPurchasedTransaction();
    if (!transaction) return;
    setPurchasedTransaction(nullptr);
    open(PurchaseSuccessLayer::createIAPTransaction(transaction));
}

void MergeStoreAlert::onShowClaimReward(Reward* reward) {
    ClaimRewardsLayer* const claim = ClaimRewardsLayer::create(reward);
    // Item and level are copied now, so the callback does not depend on the reward living on. It
    // reports rewards of other types too, not just items.
    const auto claimed = [this, itemID = reward->getItemID(), itemLevel = reward->getItemLevel()] {
        if (onDidClaimRewardItem) onDidClaimRewardItem(itemID, itemLevel);
    };
    // Items lie in the reward queue already.
    if (open(claim, claimed) && reward->getType() == kRewardItem)
        claim->collectRewardCallback = [](Vec2, Reward*) {};
}

// --- Videos ---

void MergeStoreAlert::watchVideo(VideoAdDelegate::Pay pay) {
    // The callback may touch the alert only when isScreenThere is true. The payment has been moved
    // into the lambda, so it runs in either case without the alert.
    video_->showVideoAd([this, pay = std::move(pay)](bool isScreenThere) {
        pay(isScreenThere);
        if (isScreenThere) video_->updateVideoAdStatus(true);
    });
}
