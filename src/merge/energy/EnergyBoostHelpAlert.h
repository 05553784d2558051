#pragma once

#include "data/events/MergeEnergyBoostData.h"
#include "ui/StagedAlert.h"

// Explains a level of the energy boost in three pictures.
class EnergyBoostHelpAlert : public StagedAlert {
public:
    static EnergyBoostHelpAlert* create(EnergyBoost boost) {  // null without a boost
        return boost == kEnergyBoostNone ? nullptr : createAlert<EnergyBoostHelpAlert>(boost);
    }
    explicit EnergyBoostHelpAlert(EnergyBoost boost);

    bool createView() override;

private:
    Step createStep(const std::string& number);

    const std::string factor_;
};
