#pragma once

#include "engine/base/Ptr.h"
#include "framework/coding/TDCoding.h"

class IAPProduct;
class IAPTransaction;

// Tells paying players from others by the dearest product they ever bought.
class PurchaseData : public tandrel2d::TDCoding {
public:
    explicit PurchaseData(tandrel2d::TDCodingMark* mark);
    ~PurchaseData() override;

    void onCompletedPurchase(IAPTransaction* transaction);
    bool isPaid() const;
    float getMaxPaidUSD() const { return maxPaidUSD_; }
    void reset() { maxPaidUSD_ = 0; }

    IAPProduct* getPurchasingProduct() const;
    void setPurchasingProduct(IAPProduct* product);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    float maxPaidUSD_ = 0;
    engine::Ptr<IAPProduct> purchasingProduct_;  // not saved
};
