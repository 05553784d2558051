#pragma once

#include "ui/AlertBoard.h"

class IAPProduct;
class IAPProductCfg;

// The base of every window that sells. While it is on screen it hands purchases of its own products to the
// player; all others wait for a window that knows them, or for the main screen.
class IAPAlert : public AlertBoard {
public:
    using AlertBoard::AlertBoard;
    ~IAPAlert() override;

    std::function<void(IAPTransaction*)> didPurchaseCallback;

    bool isPurchaseSuccess() const { return purchased_; }
    IAPTransaction* getPurchasedTransaction() const { return purchased_; }
    void setPurchasedTransaction(IAPTransaction* transaction);

    // Hands over what was bought earlier, one purchase after the other.
    void checkPendingTransaction();

    void addIAPPurchaseListener();
    void removeIAPPurchaseListener();

    void onEnter() override;

protected:
    virtual bool isCanHandleProduct(IAPProductCfg* product) { return false; }
    virtual void updateProductPrice() {}
    void purchaseCompletedCallback(engine::Ref* transaction);
    virtual void didPurchaseCompleted();  // the player has what was bought here
    virtual void didPendingPurchaseCompleted(IAPTransaction* transaction);
    void purchaseFailedCallback(engine::Ref* product);

private:
    void askForPrices(float);
    void later(void (IAPAlert::*handle)(engine::Ref*), engine::Ref* object);

    engine::Ptr<IAPTransaction> purchased_;
};
