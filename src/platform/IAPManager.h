#pragma once

#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "platform/IAPTransaction.h"

using IAPSystemAlert = int;

// The shop: the products that the tables offer, their prices, and the way to buy them.
class IAPManager : public engine::Ref {
public:
    static IAPManager* sharedInstance();

    void init();
    void loadAllProducts();  // by itself on the first look-up
    void setSystemAlert(IAPSystemAlert mode);

    // Null without such a product. From any thread.
    IAPProductCfg* getProductCfg(IAPProductID id);
    IAPProductCfg* getProductCfg(const std::string& identifier);
    IAPProduct* getProduct(IAPProductID id);
    IAPProduct* getProduct(const std::string& identifier);
    const engine::Vector<IAPProductCfg*>& getAllProductCfgs();
    const engine::Vector<IAPProduct*>& getAllProducts();

    void updateAllPrices();  // one request at a time
    bool isUpdatingPrices() const { return isUpdatingPrices_; }
    void setIsUpdatingPrices(bool updating) { isUpdatingPrices_ = updating; }
    bool isPricesUpdated() const { return isPricesUpdated_; }
    void setDidUpdatePrices() { isPricesUpdated_ = true; }

    // The event is sent when the purchase is complete. What the price promises beyond the product's table is
    // paid then, see IAPTransaction. Nothing happens while the store still owes the answer to an earlier
    // request: a second tap would buy again.
    void purchaseProduct(IAPProduct* product, TAEventPay* event,
                         const engine::Vector<Reward*>& promised = {});
    void purchaseProduct(IAPProductID id, TAEventPay* event) { purchaseProduct(getProduct(id), event); }
    void didAnswerPurchase() { awaitsAnswerUntil_ = 0; }
    TAEventPay* getEventPay() const { return eventPay_; }
    void restorePurchasedProducts();

private:
    IAPManager();
    ~IAPManager() override;

    std::once_flag loaded_;  // the lists never change afterwards
    engine::Vector<IAPProductCfg*> cfgs_;
    engine::Vector<IAPProduct*> products_;
    std::unordered_map<std::string, IAPProduct*> productsByIdentifier_;

    bool isUpdatingPrices_ = false;
    bool isPricesUpdated_ = false;
    double awaitsAnswerUntil_ = 0;      // on the boot clock
    engine::Ptr<TAEventPay> eventPay_;  // of the purchase started last
};

// The billing service of the app's Java part.
class IAPManager_Android {
public:
    static void init();
    static void setSystemAlert(IAPSystemAlert mode);
    static void updateAllPrices();
    static void purchaseProduct(IAPProduct* product);
    static void restorePurchasedProducts() {}  // this store does it by itself
    static void showAlertPurchaseSuccess(const std::string& text);

    // The store's report of a purchase. It is saved when this returns; false for one that is known already.
    static bool purchaseCompleted(const std::string& identifier, const std::string& transactionId,
                                  int quantity, bool showAlert) {
        return purchaseCompleted(std::vector{identifier}, transactionId, quantity, showAlert);
    }
    static bool purchaseCompleted(const std::vector<std::string>& identifiers,
                                  const std::string& transactionId, int quantity, bool showAlert);
};
