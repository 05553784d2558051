#include "config/IAPProductCfg.h"
#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MissionTask.h"
#include "data/events/SeasonPassData.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "liveops/mission/MissionCompletedPanel.h"
#include "liveops/sales/EndlessSaleBaseAlert.h"
#include "liveops/sales/EnergySaleAlert.h"
#include "liveops/sales/MergeSaleAlert.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "main/MainLayerBoard.h"
#include "merge/game/MergeGuideLayer.h"
#include "platform/AdManager.h"
#include "platform/IAPCallback.h"
#include "settings/PersonalizedAdsAlert.h"
#include "settings/UpdateAlerts.h"
#include "ui/Format.h"
#include "ui/PurchaseAlert.h"
#include "ui/SeasonPassTheme.h"

using namespace engine;

namespace {

constexpr float kNextPurchase = 1;  // after the last one has been shown
constexpr float kNextTry = 0.5f;    // of a pass that found the screen taken
constexpr const char* kPopupKey = "autoPopup";
constexpr int kBannerTag = 8887;  // of a banner that waits

}  // namespace

// --- Windows ---

bool MainLayerBoard::isAlertShowedInLayer() const {
    for (Node* const child : getChildren())
        if (dynamic_cast<AlertBoard*>(child)) return true;
    return false;
}

void MainLayerBoard::showAlertInLayer(AlertBoard* alert, bool topAndBottom, bool leftAndRight) {
    if (!alert || isLeaving()) return;
    if (!alert->collectRewardCallback)
        alert->collectRewardCallback = [this](Vec2 from, Reward* reward) {
            flights().collectRewardAction(from, reward);
        };
    const bool hidesPanels = topAndBottom || leftAndRight;
    alertWillOpen();
    if (Node* const banner = getChildByTag(MissionCompletedPanel::kTag))
        static_cast<MissionCompletedPanel*>(banner)->leave();  // it would cover the title
    alert->didDismissCallback = [=, this, then = alert->didDismissCallback](AlertBoard* gone) {
        alertDidClose();
        if (isAutoPopupRunning()) delayCheckAutoPopup();  // counted from now
        if (then) then(gone);
        if (hidesPanels) showUILayer(topAndBottom, leftAndRight);
    };
    alert->showInNode(this, true);
    if (hidesPanels) hiddenUILayer(topAndBottom, leftAndRight);
}

MainLayerBoard::Use MainLayerBoard::getUse() const {
    if (isLeaving()) return Use::Leaving;
    if (isAlertShowedInLayer()) return Use::Window;
    if (isGuideShowing()) return Use::Guide;
    return flights_.isAnythingFlying() ? Use::Flight : Use::None;
}

bool MainLayerBoard::show(AlertBoard* alert, std::function<void()> closed) {
    if (isLeaving()) return false;
    if (!alert) {
        if (closed) closed();
        return false;
    }
    if (!canShowAlert()) return showWhenFree(alert, std::move(closed));
    if (closed) {
        alert->didDismissCallback = [=, this, then = alert->didDismissCallback](AlertBoard* gone) {
            if (then) then(gone);
            runWhen(&MainLayerBoard::hasNoWindow,
                    holdUntil([closed, held = Ptr<AlertBoard>(gone)] { closed(); }));
        };
    }
    showAlertInLayer(alert);
    return true;
}

bool MainLayerBoard::showWhenFree(AlertBoard* alert, std::function<void()> closed) {
    if (!alert || isLeaving() || isFree()) return show(alert, std::move(closed));
    runWhen(&MainLayerBoard::isFree,
            holdUntil([this, held = Ptr<AlertBoard>(alert), closed] { show(held, closed); }));
    return true;
}

void MainLayerBoard::runWhen(bool (MainLayerBoard::*isDue)() const, std::function<void()> call, int tag) {
    Action* const next = Call::create([this, isDue, call = std::move(call), tag] {
        if (isLeaving()) return;
        if ((this->*isDue)()) call();
        else runWhen(isDue, call, tag);
    });
    runAction(next, tag);
}

// --- What shows by itself ---

void MainLayerBoard::delayCheckAutoPopup(float seconds) {
    scheduleOnce(kPopupKey, seconds, [this](float) { checkAutoPopup(); });
}

bool MainLayerBoard::isAutoPopupRunning() const { return isScheduled(kPopupKey); }

// What shows something is followed by the next pass, whatever becomes of its window.
void MainLayerBoard::checkAutoPopup() {
    if (isLeaving()) return;
    if (!isNextPassDue() || (autoPopupFinished_ ? showLaterPopup() : showFirstPopup()))
        return delayCheckAutoPopup(kNextTry);
    popupHold_ = nullptr;
    if (std::exchange(autoPopupFinished_, true)) didFinishLaterPopup();
    else didFinishAutoPopup();
}

bool MainLayerBoard::checkNewVersion() {
    AppInfo* const info = DataManager::sharedAppInfo();
    AlertBoard* alert = nullptr;
    if (info->shouldClaimUpdateReward()) {
        alert = UpdateRewardAlert::create();
    } else if (info->autoPopNewVersion()) {
        alert = UpdateReminderAlert::create();
        if (alert) info->didAutoPopNewVersion();
    }
    return showWithoutPanels(alert);
}

bool MainLayerBoard::checkPersonalizedAds() {
    if (AdManager::isATTConsentRequiredAndMainSceneReady())
        return showWithoutPanels(ATTPersonalizedAdsAlert::create(ATTPersonalizedAdsAlert::kMainScene));
    AppInfo* const info = DataManager::sharedAppInfo();
    if (!info->shouldAutoPopupUMPConsent()) return false;
    AlertBoard* const alert = PersonalizedAdsAlert::create(PersonalizedAdsAlert::kConsentRefused);
    if (alert) info->addAutoPopupUMPConsentTimes();
    return showWithoutPanels(alert);
}

bool MainLayerBoard::showWithoutPanels(AlertBoard* alert) {
    if (!alert) return false;
    showAlertInLayer(alert, true, true);
    return true;
}

// --- Sales ---

bool MainLayerBoard::showSale(IAPAlert* alert, std::function<void()> closed) {
    if (!alert) return false;
    alert->didPurchaseCallback = [this](IAPTransaction* transaction) { onPurchaseCompleted(transaction); };
    return show(alert, std::move(closed));
}

bool MainLayerBoard::showMergeSaleAlert(MergeSaleType type, std::function<void()> closed) {
    return showSale(MergeSaleAlert::create(type), std::move(closed));
}

bool MainLayerBoard::showEnergySaleAlert(std::function<void()> closed) {
    return showSale(EnergySaleAlert::create(), std::move(closed));
}

// --- Purchases ---

// One that a window has sold is that window's to hand over. What the store reports late waits until the
// screen is free; what comes when the player leaves it, for the next screen.
void MainLayerBoard::purchaseCompleted(IAPTransaction* transaction) {
    if (!transaction->isPending() || isLeaving()) return;
    if (!isFree())
        return runWhen(&MainLayerBoard::isFree,
                       [this, held = Ptr<IAPTransaction>(transaction)] { purchaseCompleted(held); });
    if (!handOver(transaction) && !transaction->isPending()) checkPendingTransaction();
}

// Answers whether anything is shown.
bool MainLayerBoard::handOver(IAPTransaction* transaction) {
    IAPCallback::handlePendingTransaction(transaction);
    return transaction->isPending() ? announceWaitingPass(transaction) : showPurchase(transaction);
}

void MainLayerBoard::onPurchaseCompleted(IAPTransaction* transaction) {
    if (transaction && !showPurchase(transaction)) checkPendingTransaction();
}

AlertBoard* MainLayerBoard::createPurchaseAlert(IAPTransaction* transaction) {
    if (IAPProductCfg::isEndlessSale(transaction->getProductID()))
        return EndlessSaleBaseAlert::createThanks(transaction);
    if (IAPProductCfg::isSeasonPass(transaction->getProductID()))
        return SeasonPassPurchaseSuccessAlert::createThanks(transaction);
    return transaction->getRewards().empty() ? nullptr
                                             : PurchaseSuccessLayer::createIAPTransaction(transaction);
}

bool MainLayerBoard::showPurchase(IAPTransaction* transaction) {
    AlertBoard* const alert = createPurchaseAlert(transaction);
    if (!dynamic_cast<ClaimRewardsLayer*>(alert))  // nothing will fly
        for (Reward* const reward : transaction->getRewards()) RewardFlights::didCollectReward(reward);
    return alert && show(alert, [this] {
               current::seasonPass().didSyned();  // no points fly from here
               openPurchasedStep();
               delayCheckPendingTransaction(kNextPurchase);
           });
}

// Its window claims the step, also one of an earlier run.
bool MainLayerBoard::openPurchasedStep() {
    return current::endlessSale().isStepPurchased() && openEndlessSale();
}

// A pass that no season can take today is kept for the next one. The player hears of it once. An upgrade that
// comes when the pass it was bought for has gone is taken by the present season.
bool MainLayerBoard::announceWaitingPass(IAPTransaction* transaction) {
    if (!IAPProductCfg::isSeasonPass(transaction->getProductID()) || transaction->isAnnounced()) return false;
    transaction->setIsAnnounced(true);
    IAPCallback::handlePendingTransaction(transaction);
    if (!transaction->isPending()) return showPurchase(transaction);
    DataManager::sharedAppPurchase()->addPending(transaction);
    const std::string season =
        text("SeasonPassVL." + seasonPassThemeName(current::seasonPass().getNextSeason()));
    return show(PurchaseAlert::createWithInfo(transaction->getProductID(),
                                              util::Format(text("SeasonPassVL.Waiting"), season)),
                [this] { delayCheckPendingTransaction(kNextPurchase); });
}

bool MainLayerBoard::hasPendingTransaction() const {
    return !DataManager::sharedAppPurchase()->getWaiting().empty();
}

bool MainLayerBoard::checkPendingTransaction() {
    if (isLeaving()) return false;
    for (IAPTransaction* const transaction : DataManager::sharedAppPurchase()->getWaiting())
        if (handOver(transaction)) return true;
    return openPurchasedStep();
}

void MainLayerBoard::delayCheckPendingTransaction(float seconds) {
    const auto handOver = [this] {
        if (!checkPendingTransaction()) checkAutoPopup();
    };
    runAction(after(seconds, [this, handOver] { runWhen(&MainLayerBoard::isFree, handOver); }));
}

void MainLayerBoard::showCompletedMission(MissionTask* task) {
    if (!task || task->isLocked()) return;
    const auto tell = [this, held = Ptr<MissionTask>(task)] {
        const bool isNews = held->isCanClaim() && held->getTempCount() < held->getCount();
        if (!isNews || getChildByTag(MissionCompletedPanel::kTag)) return;
        MissionCompletedPanel* const banner = MissionCompletedPanel::create(held, fitScale_);
        addChild(banner, kZBanner, MissionCompletedPanel::kTag);
        banner->showAction();
    };
    runWhen(&MainLayerBoard::isQuiet, tell, kBannerTag);
}

// --- Guides ---

MergeGuideLayer* MainLayerBoard::addGuideLayer(MergeGuideData* guide, int zOrder, AlertBoard* window,
                                               std::function<void()> ended) {
    if (guideLayer_ || (window && window->isDidDismiss())) return nullptr;
    guideLayer_ = MergeGuideLayer::create(guide, fitScale_);
    if (!guideLayer_) return nullptr;
    guideWindow_ = window;
    if (window) {
        guideHold_ = window->hold(kHoldBackKey);
        window->willDismissCallback = [this, then = window->willDismissCallback](AlertBoard* leaving) {
            if (guideWindow_ == leaving) removeGuideLayer();  // comes again with the window
            if (then) then(leaving);
        };
        guideLayer_->setPosition(window->convertToNodeSpace({}));  // it covers the whole screen
        window->addChildInLayer(guideLayer_, zOrder);
    } else {
        guideHold_ = hold(kHoldControls);
        addChild(guideLayer_, zOrder);
    }
    guideLayer_->endGuideCallback = [this, ended = std::move(ended)](MergeGuideID guideID) {
        const bool isLearnt = guideLayer_->isLearnt();
        removeGuideLayer();
        if (isLearnt) current::guides().didFinishGuide(guideID);
        if (ended) ended();
    };
    return guideLayer_;
}

void MainLayerBoard::removeGuideLayer() {
    const Ptr<MergeGuideLayer> guide = std::exchange(guideLayer_, nullptr);
    guideWindow_ = nullptr;
    guideHold_ = nullptr;
    if (guide) guide->removeFromParent();
}
