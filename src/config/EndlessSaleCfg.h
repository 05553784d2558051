#pragma once

#include "config/IAPProductCfg.h"
#include "config/Reward.h"
#include "framework/date/TDDate.h"

enum EndlessSaleType : int {
    kEndlessSaleNone = 0,
    kEndlessSale6X = 1,  // shows six steps at once
    kEndlessSale3X = 2,
};

using EndlessSaleID = int;  // the theme: 101 to 103 and 201, 202 take turns, above are holidays; 0: none

struct EndlessSaleConstant {
    static constexpr int kEndlessSaleUnlockLevel = 7;         // order level
    static constexpr int kEnergyStoreAutoShowCooldown = 180;  // seconds
};

// One step of an endless sale, free or paid: a row of the table as well as part of a saved sale.
class EndlessSaleReward : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_Index = "1";
    static constexpr const char* kCoderKey_ProductID = "2";
    static constexpr const char* kCoderKey_Purchased = "3";
    static constexpr const char* kCoderKey_Claimed = "4";
    static constexpr const char* kCoderKey_Unlocked = "5";
    static constexpr const char* kCoderKey_Rewards = "6";

    static EndlessSaleReward* create(tandrel2d::TDCodingMark* mark);
    static EndlessSaleReward* create(tandrel2d::TDCodingMark* mark, const tandrel2d::TDDictionary* cfg);
    static EndlessSaleReward* create(tandrel2d::TDCodingMark* mark, int index, IAPProductID productID,
                                     const engine::Vector<Reward*>& rewards);

    explicit EndlessSaleReward(tandrel2d::TDCodingMark* mark) : TDCoding(mark) {}
    bool init(const tandrel2d::TDDictionary* cfg);
    bool init(int index, IAPProductID productID, const engine::Vector<Reward*>& rewards);

    int getIndex() const { return index_; }  // from 1
    IAPProductID getProductID() const { return productID_; }
    const engine::Vector<Reward*>& getRewards() const { return rewards_; }
    bool isPurchased() const { return isPurchased_; }
    bool isClaimed() const { return isClaimed_; }
    bool isUnlocked() const { return isUnlocked_; }
    bool isLocked() const { return !isUnlocked_; }
    bool isFree() const { return productID_ == 0 || isPurchased_; }
    void didPurchased(const engine::Vector<Reward*>& rewards);  // which a larger quantity multiplies
    void didClaimed() { set(isClaimed_); }
    void didUnlocked() { set(isUnlocked_); }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    void set(bool& flag);

    int index_ = 0;
    IAPProductID productID_ = 0;
    bool isPurchased_ = false, isClaimed_ = false, isUnlocked_ = false;
    engine::Vector<Reward*> rewards_;
};

// The days on which a holiday's sale takes the place of the others.
class EndlessSaleHolidayCfg : public engine::Ref {
public:
    static EndlessSaleHolidayCfg* createWithCfg(
        const tandrel2d::TDDictionary* cfg);                                 // null without dates or window
    static tandrel2d::TDDate* parseDateFromString(const std::string& text);  // "2026-12-24"; null when not so
    static bool hasWindow(EndlessSaleType type, EndlessSaleID id);

    bool initWithCfg(const tandrel2d::TDDictionary* cfg);

    EndlessSaleType getEndlessSaleType() const { return type_; }
    EndlessSaleID getEndlessSaleID() const { return id_; }
    // The midnights around the days. Null for a date that cannot be read.
    tandrel2d::TDDate* getStartDate() const { return start_; }
    tandrel2d::TDDate* getEndDate() const { return end_; }

private:
    EndlessSaleType type_ = kEndlessSaleNone;
    EndlessSaleID id_ = 0;
    engine::Ptr<tandrel2d::TDDate> start_, end_;
};
