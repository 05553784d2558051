#pragma once

#include <vector>

#include "common/SavedRecord.h"
#include "common/Times.h"

class IAPTransaction;
using IAPProductID = int;

// Half an hour in which energy is cheap, offered to those who have run out of it. One purchase ends it.
class MergeEnergySaleData : public SavedRecord {
public:
    static constexpr const char* kCoderKey_BeginDate = "1";
    static constexpr const char* kCoderKey_EndDate = "2";
    static constexpr const char* kCoderKey_SaleType = "3";
    static constexpr const char* kCoderKey_LastAutoShowDate = "4";
    static constexpr const char* kCoderKey_ProductIDs = "5";
    static constexpr const char* kCoderKey_PurchasedProductIDs = "6";
    static constexpr const char* kCoderKey_Finished = "7";

    MergeEnergySaleData();

    bool isActive();
    bool checkActive();  // answers whether a new sale has begun
    void activeSale();
    int getRemainSeconds();
    bool canAutoShow();
    void didAutoShow();
    void onCompletedPurchase(IAPTransaction* transaction);
    bool checkFinished();
    const std::vector<IAPProductID>& getProductIDs() const { return products_; }
    int getEnergySaleType() const { return type_; }
    int getSaleDuration() const { return 30 * kSecondsPerMinute; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    int type_ = 0;  // 1 once there was a sale
    EventWindow window_;
    std::vector<IAPProductID> products_, purchased_;
    bool isFinished_ = false;
    SavedMoment lastAutoShow_;
};
