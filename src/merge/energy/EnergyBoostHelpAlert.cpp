#include "merge/energy/EnergyBoostHelpAlert.h"

using namespace engine;

namespace {

constexpr const char* kArrow = "RestaurantHelpAlert/arrow.png";
constexpr float kArrowScale = 0.92f;
constexpr TextLook kTap{.size = 86, .outline = 0xa33e28ff};

}  // namespace

EnergyBoostHelpAlert::EnergyBoostHelpAlert(EnergyBoost boost)
    : StagedAlert(3240, {"RestaurantLayer/RestaurantHelpAlert/RestaurantHelpAlert"}),
      factor_(boost == kEnergyBoostX4 ? "4x" : "2x") {}

bool EnergyBoostHelpAlert::createView() {
    if (!StagedAlert::createView()) return false;
    stageTitle(text("EnergyBoost.Title", kMergeTextFile), 1248);
    stage(createTip(1, {168, -45}, {50, -256}), {-199, 866});
    stage(arrow(kArrow, -17.631f, kArrowScale), {297, 355});
    stage(createTip(2, {-18, 9}, {0, -203}), {209, 31});
    stage(arrow(kArrow, 70.255f, kArrowScale), {291, -428});
    stage(createTip(3, {57, -35}, {45, -268}), {-205, -693}, 0.1f);
    stageTapToContinue(kTap, -1251);
    return true;
}

Node* EnergyBoostHelpAlert::createTip(int number, Vec2 pictureAt, Vec2 textAt) {
    const std::string index = std::to_string(number);
    LocalizedLabel* const info =
        label(text("EnergyBoost." + factor_ + "Help_" + index, kMergeTextFile), style::helpTip, {950, 150});
    return tip("MergeLayer/Alert/EnergyBoost_" + factor_ + "_" + index + ".webp", pictureAt, info, textAt);
}
