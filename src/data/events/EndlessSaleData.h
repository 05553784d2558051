#pragma once

#include <map>
#include <vector>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "config/EndlessSaleCfg.h"
#include "config/Reward.h"

class IAPProduct;
class IAPTransaction;

// A chain of steps, some free, some for money; each opens the next one. A sale ends with Sunday. Six-step and
// three-step sales take turns, and so do their themes; holidays bring their own.
class EndlessSaleData : public SavedRecord {
public:
    static constexpr const char* kCoderKey_EndlessSaleType = "1";
    static constexpr const char* kCoderKey_EndlessSaleID = "2";
    static constexpr const char* kCoderKey_BeginDate = "3";
    static constexpr const char* kCoderKey_EndDate = "4";
    static constexpr const char* kCoderKey_Index = "5";
    static constexpr const char* kCoderKey_Rewards = "6";
    static constexpr const char* kCoderKey_Finished = "7";
    static constexpr const char* kCoderKey_AutoShowTime = "8";
    static constexpr const char* kCoderKey_NextOpenDate = "9";
    static constexpr const char* kCoderKey_DidPurchased = "10";
    static constexpr const char* kCoderKey_Random3xSaleIDs = "11";
    static constexpr const char* kCoderKey_Random6xSaleIDs = "12";
    static constexpr const char* kCoderKey_EnergyStoreAutoShowTime = "13";

    EndlessSaleData();
    static EndlessSaleData* create();  // loaded

    // --- The sale
    bool checkActive();  // answers whether a new sale has begun
    bool isActive();
    void getEndlessSaleTypeAndID(EndlessSaleType& type, EndlessSaleID& id);  // of the next sale; draws it
    void active(EndlessSaleType type, EndlessSaleID id);
    void checkFinished();
    bool isExpired() { return getRemainSeconds() < 1; }
    int getRemainSeconds();
    void didFinished();
    bool canAutoShow();
    void didAutoShow();
    bool canAutoShowFromEnergyStore();
    void didAutoShowFromEnergyStore();
    EndlessSaleType getEndlessSaleType() const { return type_; }
    EndlessSaleID getEndlessSaleID() const { return id_; }

    // --- Its steps
    int getIndex() const { return index_; }
    int getMaxIndex() const { return steps_.size(); }
    EndlessSaleReward* getReward(int index) const;
    EndlessSaleReward* getCurrentReward() const { return getReward(index_); }
    void unlockReward(int index);
    void claimReward();  // pays the current step and goes on to the next
    void initRewards();
    engine::Vector<Reward*> getUnclaimedRewards() const;
    // Pays what a sale that is over still owes, and closes it.
    engine::Vector<Reward*> claimUnclaimedRewards();
    engine::Vector<IAPProduct*> getNeedLoadPriceProducts();

    // Marks the step that asks for the product. A purchase that the running sale doesn't wait for is paid at
    // once, with the free steps that it opens.
    void didPurchased(IAPTransaction* transaction);
    bool isStepPurchased() const;  // and not yet claimed
    // What the latest purchase has paid at once, for the window that lets it fly.
    const engine::Vector<Reward*>& getPaidRewards() const { return paidRewards_; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    using Steps = std::map<int, engine::Ptr<EndlessSaleReward>>;

    bool isRunning() const { return !isFinished_ && window_.isSet(); }
    bool repair();  // answers whether a sale runs
    engine::Vector<Reward*> getRewardsFor(int productID) const;

    EndlessSaleType type_ = kEndlessSaleNone;
    EndlessSaleID id_ = 0;
    int index_ = 1;  // of the step that comes next
    EventWindow window_;
    Steps steps_;
    bool isFinished_ = false, didPurchase_ = false;
    SavedMoment autoShown_, autoShownInStore_;
    std::vector<int> pool3x_, pool6x_;     // themes that are still to come in this round
    engine::Vector<Reward*> paidRewards_;  // not saved
};
