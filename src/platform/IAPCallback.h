#pragma once

#include "platform/IAPTransaction.h"

inline constexpr const char* kIAPCallbackEventUpdateAllPricesCompleted =
    "kIAPCallbackEventUpdateAllPricesCompleted";
inline constexpr const char* kIAPCallbackEventUpdateAllPricesFailed =
    "kIAPCallbackEventUpdateAllPricesFailed";
// With the IAPTransaction.
inline constexpr const char* kIAPCallbackEventPurchaseCompleted = "kIAPCallbackEventPurchaseCompleted";
// With the IAPProduct.
inline constexpr const char* kIAPCallbackEventPurchaseFailed = "kIAPCallbackEventPurchaseFailed";
inline constexpr const char* kIAPCallbackEventPurchaseDeferred = "kIAPCallbackEventPurchaseDeferred";
inline constexpr const char* kIAPCallbackEventRestorePurchaseCompleted =
    "kIAPCallbackEventRestorePurchaseCompleted";
inline constexpr const char* kIAPCallbackEventRestorePurchaseFailed =
    "kIAPCallbackEventRestorePurchaseFailed";
// With the product's id.
inline constexpr const char* kIAPCallbackEventPendingPurchaseCompleted =
    "kIAPCallbackEventPendingPurchaseCompleted";

enum IAPErrorCode : int {
    kIAPErrorUnknow = 0,
    kIAPErrorUserCancel,
    kIAPErrorSystemDisable,
    kIAPErrorInvalidProduct,
    kIAPErrorConnectionFailed,
    kIAPErrorRestoreFailed,
    kIAPErrorProductRewarded,
    kIAPErrorValidateFailed,
    kIAPErrorValidateCancel,
    kIAPErrorItemAlreadyOwned,
};

// Turns the store's answers into the state of the game, and posts each as an event. A purchase is first saved
// as pending; whoever shows it then hands it to the player.
class IAPCallback {
public:
    static void updateAllPricesCompleted();
    static void updateAllPricesFailed();

    static void purchaseCompleted(IAPTransaction* transaction) {
        if (transaction) purchaseCompleted(engine::Vector<IAPTransaction*>{transaction});
    }
    static void purchaseCompleted(const engine::Vector<IAPTransaction*>& transactions);  // of one report
    static void purchaseFailed(IAPProduct* product, IAPErrorCode code);  // only a cancelled one is news
    static void purchaseDeferred(IAPProduct* product);
    static void restorePurchaseCompleted(const engine::Vector<IAPTransaction*>& transactions);
    static void restorePurchaseFailed(IAPErrorCode code);

    // Gives the player what was paid for, exactly once.
    static void handlePendingTransaction(IAPTransaction* transaction);

    static const char* errorCodeName(IAPErrorCode code);
};
