#pragma once

#include <string>
#include <vector>

#include "config/MergeItemPartCfg.h"
#include "data/merge/ItemTimer.h"
#include "data/merge/MergeItemBasic.h"
#include "engine/base/Ptr.h"

// A generator: gives items as long as it has charges, and recharges on a timer.
//
// What it gives comes from scripted pools first (the first gardens of a player give the same to everybody),
// then from a bag that holds each drop as often as its rate says.
class MergeItemProduce : public MergeItemBasic {
public:
    MergeItemProduce(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, MergeItemProduceCfg* cfg);
    MergeItemProduce(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, tandrel2d::TDCoder* coder);

    // --- Charges. Those of capacity bubbles are spent first and never come back.
    int getCapacity() override;
    int getBoostCapacity() const override { return boostCapacity_; }
    void addCapacity(int count);
    void addBoostCapacity(int count);
    bool isEmpty();

    bool canProduce() override { return !isEmpty(); }
    bool isConsumeEnergy() override;
    MergeDropItem* produceNewItem() override;  // the same one until didProduce
    void didProduce() override;

    // --- Recharging
    bool isCharging() override;
    int getRemainSeconds() override;
    float getRemainPercentage() override;
    bool speedUpCharge(double seconds);  // false when nothing charges
    void accelerate();                   // a refill, bought or free; only for an empty generator

    bool isAccelerateModeActive() const override { return isAccelerated_; }
    void activateAccelerateMode() override;
    void deactivateAccelerateMode() override { isAccelerated_ = false; }

    // --- Scripted pools
    void assignProduceItemPool();  // once for each generator that stands free on a board
    void inheritProduceItemPools(MergeItemProduce* first, MergeItemProduce* second);

    MergeItemProduceCfg* getProduceCfg();
    int getCapacityCfg();  // what one charge adds
    ItemProduceType getProduceType();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    static constexpr const char* kCoderKey_Capacity = "1";
    static constexpr const char* kCoderKey_ChargeBeginTime = "2";
    static constexpr const char* kCoderKey_BoostCapacity = "3";
    static constexpr const char* kCoderKey_DropItemPools = "4";
    static constexpr const char* kCoderKey_ProduceItemPools = "5";
    static constexpr const char* kCoderKey_DidAssignProduceItemPool = "6";
    static constexpr const char* kCoderKey_ChargeRound = "7";

    struct ScriptedPool {
        int level, index;  // in the table
        int position;      // of the next drop
    };
    struct Drop {
        ItemID itemID;
        int itemLevel;
        int count;  // how many of it are still in the bag
    };

    bool canChargeCapacity();
    int getMaxCapacityCfg();  // until when it charges
    int getChargeCDCfg();     // seconds
    void updateCapacity();
    void fill();
    // Main generators of a test group recharge wholly, in five rounds of their own lengths.
    bool isCycleCharge() const;
    void finishCycleCharge();

    engine::Ptr<MergeDropItem> itemFromProduceItemPool();
    void commitProduceItemPoolProgress();
    engine::Ptr<MergeDropItem> randomItemFromPool();
    void takeNextFromBag();
    void reloadDropItemsPool();

    std::string getDropItemsPoolDataString() const;
    void parseDropItemsPoolDataString(const std::string& text);
    std::string getProduceItemPoolDataString() const;
    void parseProduceItemPoolDataString(const std::string& text);

    engine::Ptr<MergeItemProduceCfg> cfg_;
    int capacity_ = 0;
    int boostCapacity_ = 0;
    ItemTimer timer_;  // of recharging
    int chargeRound_ = 0;
    bool isAccelerated_ = false;

    bool didAssignPool_ = false;
    std::vector<ScriptedPool> pools_;
    std::vector<Drop> bag_;
    engine::Ptr<MergeDropItem> next_;  // drawn, but not yet given
    bool isNextFromPool_ = false;
};
