#pragma once

#include "common/SavedRecord.h"
#include "common/Times.h"

enum EnergyBoost : int {
    kEnergyBoostNone = 0,
    kEnergyBoostX2 = 1,
    kEnergyBoostX4 = 2,
};

// Half an hour in which main generators cost more energy and give higher items. Whoever receives a lot of energy
// gets it; paid refills lengthen it.
class MergeEnergyBoostData : public SavedRecord {
public:
    static constexpr const char* kCoderKey_EnergyBoost = "1";
    static constexpr const char* kCoderKey_AvailableEnergyBoost = "2";
    static constexpr const char* kCoderKey_BoostEndTime = "3";

    MergeEnergyBoostData();

    bool isActive();
    int getRemainSeconds();
    EnergyBoost getEnergyBoost() { return isActive() ? boost_ : kEnergyBoostNone; }
    EnergyBoost getAvailableEnergyBoost() { return isActive() ? available_ : kEnergyBoostNone; }
    void setEnergyBoost(EnergyBoost boost);

    void checkEnergyBoostActive(int energy);  // what the player holds after receiving some
    EnergyBoost getAvailableEnergyBoostAfterReceivingEnergy(int energy);
    void activeEnergyBoost(EnergyBoost boost);
    int getEnergyStoreDurationMinutes(int purchase) const;  // by the number of the day's refill
    void addEnergyStoreDuration(int purchase);
    void checkExpired();

    int getEnergyConsume();  // for one production
    int getExtraItemLevel() { return getEnergyBoost(); }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    double remaining();
    void changed();

    EnergyBoost boost_ = kEnergyBoostNone;      // chosen by the player
    EnergyBoost available_ = kEnergyBoostNone;  // at most
    SavedMoment end_;
};
