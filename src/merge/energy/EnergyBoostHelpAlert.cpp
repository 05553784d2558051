#include "merge/energy/EnergyBoostHelpAlert.h"

using namespace engine;

namespace {

constexpr TextLook kTap{.size = 86, .outline = 0xa33e28ff};

}  // namespace

EnergyBoostHelpAlert::EnergyBoostHelpAlert(EnergyBoost boost)
    : StagedAlert(3240, {kStepsSheet}), factor_(boost == kEnergyBoostX4 ? "4x" : "2x") {}

bool EnergyBoostHelpAlert::createView() {
    if (!StagedAlert::createView()) return false;
    stageTitle(text("EnergyBoost.Title", kMergeTextFile), 1248);
    stageSteps({{createStep("1"), createStep("2"), createStep("3")}}, 0);
    stageTapToContinue(kTap, -1251);
    return true;
}

StagedAlert::Step EnergyBoostHelpAlert::createStep(const std::string& number) {
    return {picture("MergeLayer/Alert/EnergyBoost_" + factor_ + "_" + number + ".webp"),
            text("EnergyBoost." + factor_ + "Help_" + number, kMergeTextFile)};
}
