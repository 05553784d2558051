#include "platform/IAPCallback.h"

#include "common/Player.h"
#include "config/IAPProductCfg.h"
#include "framework/coding/SaveSet.h"
#include "framework/event/TDEventCenter.h"
#include "framework/value/TDNumber.h"
#include "platform/AdBanner.h"
#include "platform/AppData.h"
#include "platform/IAPManager.h"
#include "platform/TAManager.h"

using namespace tandrel2d;

namespace {

void post(const char* event, engine::Ref* payload = nullptr) {
    TDEventCenter::sharedInstance()->postEvent(event, payload);
}

void reportPayment(IAPTransaction& transaction, bool isFirstPay, int diamondsBefore) {
    if (!transaction.getEventPay())
        transaction.setEventPay(TAEventPay::create(transaction.getProduct(), transaction.getPayScene()));
    TAEventPay& event = *transaction.getEventPay();
    event.setTransactionID(transaction.getTransactionID());
    event.setIsFirstPay(isFirstPay);
    event.setUserDiamonds(diamondsBefore);
    event.setCookLevel(Player::current().getOrderLevel());
    event.setQuantity(transaction.getQuantity());
    TAManager::pay(&event);
}

}  // namespace

// --- Prices

void IAPCallback::updateAllPricesCompleted() {
    IAPManager::sharedInstance()->setIsUpdatingPrices(false);
    IAPManager::sharedInstance()->setDidUpdatePrices();
    post(kIAPCallbackEventUpdateAllPricesCompleted);
}

void IAPCallback::updateAllPricesFailed() {
    IAPManager::sharedInstance()->setIsUpdatingPrices(false);
    post(kIAPCallbackEventUpdateAllPricesFailed);
}

// --- Reports of the store

void IAPCallback::purchaseCompleted(const engine::Vector<IAPTransaction*>& transactions) {
    IAPManager::sharedInstance()->didAnswerPurchase();
    for (IAPTransaction* transaction : transactions) {
        transaction->setIsPending(true);
        AppData::shared()->getAppPurchase()->addPending(transaction);
    }
    Player::current().saveAll();
    AppData::shared()->save();  // also when the store is faster than the game, which has no player yet
    // The store forgets the purchase when this returns. What a full disk refuses is tried again until the
    // game ends; the player has the goods meanwhile.
    SaveSet::finish();
    // One of an unknown product waits in the list until a later version of the tables knows it.
    for (IAPTransaction* transaction : transactions)
        if (transaction->getProductCfg()) post(kIAPCallbackEventPurchaseCompleted, transaction);
}

void IAPCallback::purchaseFailed(IAPProduct* product, IAPErrorCode code) {
    IAPManager::sharedInstance()->didAnswerPurchase();
    if (!product || !product->getProductCfg() || code != kIAPErrorUserCancel) return;
    AppData::shared()->getAppPurchase()->takeBegun(product->getProductID());
    post(kIAPCallbackEventPurchaseFailed, product);
}

void IAPCallback::purchaseDeferred(IAPProduct*) {
    IAPManager::sharedInstance()->didAnswerPurchase();
    post(kIAPCallbackEventPurchaseDeferred);
}
void IAPCallback::restorePurchaseCompleted(const engine::Vector<IAPTransaction*>&) {
    post(kIAPCallbackEventRestorePurchaseCompleted);
}
void IAPCallback::restorePurchaseFailed(IAPErrorCode) { post(kIAPCallbackEventRestorePurchaseFailed); }

// --- What was paid for reaches the player

void IAPCallback::handlePendingTransaction(IAPTransaction* transaction) {
    if (!transaction || !transaction->isPending() || !transaction->getProductCfg()) return;
    const engine::Ptr<IAPTransaction> held = transaction;  // perhaps only the list holds it
    Player& player = Player::current();
    const bool isFirstPay = !player.isPaid(), isPreregPack = transaction->getProductCfg()->isPreregPack();
    const int diamondsBefore = player.getDiamonds();

    transaction->setIsPending(false);
    if (!player.completePurchase(transaction)) return transaction->setIsPending(true);
    AppData& app = *AppData::shared();
    app.getAppPurchase()->removePending(transaction);
    if (!isPreregPack) {
        app.getAppInfo()->setIsAdRemoved(true);
        AdBanner::dismissBanner();
    }
    player.saveAll();  // as one state: it is no longer pending as soon as the player has its goods
    SaveSet::finish();

    if (!isPreregPack) reportPayment(*transaction, isFirstPay, diamondsBefore);
    post(kIAPCallbackEventPendingPurchaseCompleted, TDNumber::create(transaction->getProductID()));
}

const char* IAPCallback::errorCodeName(IAPErrorCode code) {
    switch (code) {
        case kIAPErrorUserCancel: return "UserCancel";
        case kIAPErrorSystemDisable: return "SystemDisable";
        case kIAPErrorInvalidProduct: return "InvalidProduct";
        case kIAPErrorConnectionFailed: return "ConnectionFailed";
        case kIAPErrorRestoreFailed: return "RestoreFailed";
        case kIAPErrorProductRewarded: return "ProductRewarded";
        case kIAPErrorValidateFailed: return "ValidateFailed";
        case kIAPErrorValidateCancel: return "ValidateCancel";
        case kIAPErrorItemAlreadyOwned: return "ItemAlreadyOwned";
        default: return "Unknow";
    }
}
