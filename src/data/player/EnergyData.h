#pragma once

#include "data/player/ValueData.h"

namespace DataConstant {
inline constexpr int kEnergyMaxNum = 100;   // reached by waiting; rewards may go beyond
inline constexpr int kEnergyChargeCD = 120;  // seconds a point
}  // namespace DataConstant

// Energy comes back by itself, a point every two minutes: on the trusted time when it is known, else on the boot
// clock. The wall clock has no say.
class EnergyData : public ValueData {
public:
    static constexpr const char* kCoderKey_EnergyCoolBeginBoot = "3";

    EnergyData(tandrel2d::TDCodingMark* mark, int amount) : ValueData(mark, amount) {}
    RewardType getRewardType() const override { return kRewardEnergy; }
    int getEnergys() const { return getRealValue(); }
    int getDisplayEnergys() const { return getDisplayValue(); }

    void updateEnergy();  // adds what has come back
    void add(int amount, bool display) override;
    bool use(int amount, bool display) override;
    bool takeBack(int amount, bool display);  // what a reversed deal gave: counts for no mission
    void refill(bool display);

    void changeToDisplayTemp() override;
    void addTemp(int amount) override;

    int getMaxNum() const { return DataConstant::kEnergyMaxNum; }
    bool isFullReal() const { return getRealValue() >= getMaxNum(); }
    bool isFullTemp() const { return displayValue_ >= getMaxNum(); }
    bool isDisplayFull() const { return getDisplayValue() >= getMaxNum(); }
    bool isEmptyReal();
    double getDisplayNextEnergyTime() const;  // seconds to the next point; -1 when nobody knows

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    // When the point that is coming back began to, on either clock; -1 when none does.
    struct Charge {
        double server = -1, boot = -1;

        void begin();
        int take(int missing);  // the whole points since, at most the missing ones; goes on with the rest
        bool operator==(const Charge&) const = default;
    };

    void updateEnergyReal();
    void updateEnergyTemp();

    Charge charge_, displayCharge_;
};
