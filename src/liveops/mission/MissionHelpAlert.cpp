#include "liveops/mission/MissionHelpAlert.h"

namespace {

constexpr TextLook kHelpText{.size = 65, .outline = 0xa33e28ff, .outlineWidth = 3};

_HelpAlertOptions::Tip helpTip(int number, float y) {
    const std::string index = std::to_string(number);
    return {.text = text("MissionHelp.info_" + index),
            .image = "LiveOps/Mission/MissionHelpAlertBg_" + index + ".webp",
            .y = y,
            .textY = -267};
}

}  // namespace

MissionHelpAlert::MissionHelpAlert()
    : HelpAlert({.titleY = 1225,
                 .tips = {helpTip(1, 740), helpTip(2, 20), helpTip(3, -700)},
                 .arrowY = {350, -370},
                 .tipLook = kHelpText,
                 .tapLook = kHelpText,
                 .tipFit = {1000}}) {}
