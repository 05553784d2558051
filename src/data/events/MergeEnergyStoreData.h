#pragma once

#include <vector>

#include "framework/coding/TDCoding.h"

// The sales that take turns when somebody leaves the energy store with empty hands.
enum LiveOpsType : int {
    kLiveOpsEnergySale = 0,
    kLiveOpsEndlessSale = 1,
};

// Refills of energy: one is free, ever; the others grow dearer with every one of the day.
class MergeEnergyStoreData : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_FreeCount = "1";
    static constexpr const char* kCoderKey_PurchaseCount = "2";
    static constexpr const char* kCoderKey_RefreshDate = "3";
    static constexpr const char* kCoderKey_SaleIndex = "4";

    using TDCoding::TDCoding;

    void checkRefresh();  // on a new day of the trusted time
    int getEnergyCount() const { return 100; }
    int getVideoEnergyCount() const { return 10; }
    int getEnergyDiamonds();
    int getNextEnergyBoostPurchaseCount();
    int didPurchase();  // answers the number of the day's refill

    const std::vector<LiveOpsType>& getLiveOpsSales() const;
    int getLiveOpsSaleIndex() const { return saleIndex_; }
    void didPopupLiveOpsSale(int index);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    int freeCount_ = 0, purchaseCount_ = 0;
    double refreshDate_ = -1;
    int saleIndex_ = 0;
};
