#pragma once

#include "common/Types.h"
#include "ui/ClaimRewardsLayer.h"

class IAPTransaction;

// Shows what was bought.
class PurchaseSuccessLayer : public ClaimRewardsLayer {
public:
    static PurchaseSuccessLayer* create(const engine::Vector<Reward*>& rewards) {
        return createAlert<PurchaseSuccessLayer>(rewards);
    }
    static ClaimRewardsLayer* createIAPTransaction(IAPTransaction* transaction);  // one pack has its own
    using ClaimRewardsLayer::ClaimRewardsLayer;

protected:
    void showTitle() override;
    void showInfo() override;
};

// Tells how a purchase has ended.
class PurchaseAlert : public AlertBoard {
public:
    static PurchaseAlert* createWithProductID(IAPProductID product, bool successful) {
        return createAlert<PurchaseAlert>(product, successful);
    }
    // Of a successful one, with something to be said about it.
    static PurchaseAlert* createWithInfo(IAPProductID product, const std::string& info) {
        return createAlert<PurchaseAlert>(product, true, info);
    }
    PurchaseAlert(IAPProductID product, bool successful, std::string info = {});

    bool createView() override;

private:
    const char* getPurchaseIconFileName() const;

    const IAPProductID product_;
    const bool successful_;
    const std::string info_;  // empty: the usual one
};
