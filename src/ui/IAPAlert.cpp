#include "ui/IAPAlert.h"

#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "framework/event/TDEventCenter.h"
#include "platform/AppData.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/PurchaseAlert.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kAfterEvent = 0.1f, kNextPrices = 5;

}  // namespace

IAPAlert::~IAPAlert() = default;

void IAPAlert::setPurchasedTransaction(IAPTransaction* transaction) { purchased_ = transaction; }

// --- Events ---

void IAPAlert::onEnter() {
    AlertBoard::onEnter();
    addIAPPurchaseListener();
    updateProductPrice();  // they may have come since it was made
    schedule(&IAPAlert::askForPrices, kNextPrices, Scheduler::forever, 0);
}

// Without a network the game's own prices stand here.
void IAPAlert::askForPrices(float) {
    IAPManager* const shop = IAPManager::sharedInstance();
    if (!shop->isPricesUpdated() && !shop->isUpdatingPrices()) shop->updateAllPrices();
}

void IAPAlert::addIAPPurchaseListener() {
    TDEventCenter* const events = TDEventCenter::sharedInstance();
    events->addListener(kIAPCallbackEventPurchaseFailed, this, [this](TDEvent* event) {
        later(&IAPAlert::purchaseFailedCallback, event->getUserData());
    });
    events->addListener(kIAPCallbackEventPurchaseCompleted, this, [this](TDEvent* event) {
        later(&IAPAlert::purchaseCompletedCallback, event->getUserData());
    });
    events->addListener(kIAPCallbackEventUpdateAllPricesCompleted, this,
                        [this](TDEvent*) { runAction(Call::create([this] { updateProductPrice(); })); });
}

void IAPAlert::later(void (IAPAlert::*handle)(Ref*), Ref* object) {
    runAction(after(kAfterEvent, [this, handle, held = Ptr<Ref>(object)] { (this->*handle)(held); }));
}

void IAPAlert::removeIAPPurchaseListener() {
    for (const char* const event : {kIAPCallbackEventPurchaseFailed, kIAPCallbackEventPurchaseCompleted,
                                    kIAPCallbackEventUpdateAllPricesCompleted})
        TDEventCenter::sharedInstance()->removeListener(event, this);
}

// --- Purchases ---

// The window in front tells it.
void IAPAlert::purchaseFailedCallback(Ref* object) {
    auto* const product = dynamic_cast<IAPProduct*>(object);
    if (product && !purchased_ && !getChildByTag(kDefaultAlertTag))
        open(PurchaseAlert::createWithProductID(product->getProductID(), false));
}

// What comes late waits until neither a window nor a guide stands on this one. What comes while it leaves is
// the screen's: no window could stand here any more.
void IAPAlert::purchaseCompletedCallback(Ref* object) {
    auto* const transaction = dynamic_cast<IAPTransaction*>(object);
    if (!transaction || purchased_ || isDidDismiss() || !transaction->isPending()) return;
    IAPProductCfg* const product = transaction->getProductCfg();
    if (!product || !isCanHandleProduct(product)) return;
    if (isHeld(kHoldBackKey)) return later(&IAPAlert::purchaseCompletedCallback, transaction);
    purchased_ = transaction;
    IAPCallback::handlePendingTransaction(transaction);
    if (transaction->isPending()) purchased_ = nullptr;  // it waits until the player can have it
    else didPurchaseCompleted();
}

void IAPAlert::didPurchaseCompleted() {
    if (!purchased_) return;
    if (didPurchaseCallback) didPurchaseCallback(purchased_);
    dismiss(true);
}

void IAPAlert::checkPendingTransaction() {
    if (isDidDismiss()) return;
    for (IAPTransaction* const transaction : AppData::shared()->getAppPurchase()->getWaiting()) {
        if (!isCanHandleProduct(transaction->getProductCfg())) continue;
        IAPCallback::handlePendingTransaction(transaction);
        if (!transaction->isPending()) return didPendingPurchaseCompleted(transaction);
    }
}

void IAPAlert::didPendingPurchaseCompleted(IAPTransaction* transaction) {
    open(PurchaseSuccessLayer::createIAPTransaction(transaction), [this] { checkPendingTransaction(); });
}
