#pragma once

#include "common/FileConfig.h"
#include "common/SavedRecord.h"
#include "common/Times.h"
#include "common/Types.h"

class IAPTransaction;

enum MergeSaleType : int {
    kMergeSaleBegin = 1,  // for starters
    kMergeSaleClock = 2,  // recharges generators
    kMergeSaleCook = 3,
};

// One row for each offer, in the order of their types.
struct MergeSale {
    MergeSaleType type;
    const char* name;  // of its pictures
    const char* fileName;
    IAPProductID productID;
    int duration, coolDown;  // seconds
};
inline constexpr MergeSale kMergeSales[] = {
    {kMergeSaleBegin, "begin", FileConfig::kDataFileName_BeginSale, 301, 12 * kSecondsPerHour,
     24 * kSecondsPerHour},
    {kMergeSaleClock, "clock", FileConfig::kDataFileName_ClockSale, 302, 6 * kSecondsPerHour, 0},
    {kMergeSaleCook, "cook", FileConfig::kDataFileName_CookSale, 303, 2 * kSecondsPerHour, 0},
};

// An offer of a single product for some hours.
class MergeSaleData : public SavedRecord {
public:
    static constexpr const char* kCoderKey_BeginDate = "1";
    static constexpr const char* kCoderKey_EndDate = "2";
    static constexpr const char* kCoderKey_FinishedDate = "3";
    static constexpr const char* kCoderKey_DidAutoShow = "4";

    explicit MergeSaleData(MergeSaleType type)
        : SavedRecord(kMergeSales[type - kMergeSaleBegin].fileName), type_(type) {}

    MergeSaleType getSaleType() const { return type_; }
    const char* getName() const { return getSale().name; }
    int getProductID() const { return getSale().productID; }
    int getSaleDuration() const { return getSale().duration; }
    int getCooldownDuration() const { return getSale().coolDown; }
    const char* getFileName() const { return getSale().fileName; }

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
    const MergeSale& getSale() const { return kMergeSales[type_ - kMergeSaleBegin]; }

    const MergeSaleType type_;
    EventWindow window_;
    SavedMoment finished_;
    bool didAutoShow_ = false;
};
