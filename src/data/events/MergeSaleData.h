#pragma once

#include "common/SavedRecord.h"
#include "common/Times.h"

class IAPTransaction;

enum MergeSaleType : int {
    kMergeSaleBegin = 1,  // for starters
    kMergeSaleClock = 2,  // recharges generators
    kMergeSaleCook = 3,
};

// One of three offers of a single product for some hours.
class MergeSaleData : public SavedRecord {
public:
    static constexpr const char* kCoderKey_BeginDate = "1";
    static constexpr const char* kCoderKey_EndDate = "2";
    static constexpr const char* kCoderKey_FinishedDate = "3";
    static constexpr const char* kCoderKey_DidAutoShow = "4";

    explicit MergeSaleData(MergeSaleType type);

    MergeSaleType getSaleType() const { return type_; }
    int getProductID() const;
    int getSaleDuration() const;
    int getCooldownDuration() const;
    const char* getFileName() const;

    bool isActive();
    bool canActivate();
    bool activate();
    int getRemainSeconds();
    bool canAutoShow() { return isActive() && !didAutoShow_; }
    void didAutoShow();
    void onCompletedPurchase(IAPTransaction* transaction);
    void finish(double moment);

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    const MergeSaleType type_;
    EventWindow window_;
    SavedMoment finished_;
    bool didAutoShow_ = false;
};

template <MergeSaleType type>
struct MergeSaleOf : MergeSaleData {
    MergeSaleOf() : MergeSaleData(type) {}
};
