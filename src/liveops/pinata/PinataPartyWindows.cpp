/*
 * Builds the pinata party's start, finish and timeout windows and its help window, mostly by
 * filling option structs that the base classes lay out. One status value picks the info text, the
 * answer button and whether a countdown runs. The status window hands its options to the base
 * constructor and adds its info label later, in createView. The header look is a shared constant,
 * so other windows of the party can carry the same title and clock.
 */
#include "liveops/pinata/PinataPartyWindows.h"

#include "data/Current.h"
#include "data/merge/PinataPartyData.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kInfo{.size = 70, .color = 0x86feffff, .outline = 0x125777ff, .shadow = 0x125777ff};

// Timeout has no case of its own: whatever is neither Start nor Finish gets the timeout text.
const char* infoOf(PinataPartyStateAlert::Status status) {
    switch (status) {
        case PinataPartyStateAlert::Start: return "PinataParty.startInfo";
        case PinataPartyStateAlert::Finish: return "PinataParty.finishInfo";
        default: return "PinataParty.timeoutInfo";
    }
}

// The returned function owns a Ptr to the party's data, so it can be called as long as the window
// keeps it. It asks for the remaining time at each call instead of counting down from a stored
// value.
std::function<int()> secondsOfParty() {
    return [party = Ptr(&current::pinataParty())] { return party->getRemainSeconds(); };
}

// Runs before the base class is constructed, so it is a free function that touches no member of
// the window.
_HelpAlertOptions helpOptions() {
    constexpr TextLook kTip{.size = 65, .outline = 0xa33e28ff, .outlineWidth = 3};
    _HelpAlertOptions options;
    options.subtitle = text("PinataPartyHelp.info");
    options.titleY = 1350;
    options.subtitleY = 1150;
    options.tips = {{{.text = text("PinataPartyHelp.info_1"),
                      .image = "RestaurantLayer/Webp/RestaurantHelp/restaurantHelp_1.webp",
                      .y = 795,
                      .textY = -290},
                     {.text = text("PinataPartyHelp.info_2"),
                      .image = "LiveOps/PinataParty/PinataPartyHelpAlertBg_2.webp",
                      .y = -10,
                      .textY = -290},
                     {.text = text("PinataPartyHelp.info_3"),
                      .image = "LiveOps/Mission/MissionHelpAlertBg_3.webp",
                      .y = -755,
                      .textY = -290}}};
    // The two arrows stand between the three tips: 315 lies between the tips at 795 and -10, and
    // -450 between those at -10 and -755. Whoever moves a tip has to move its arrow too.
    options.arrowY = {315, -450};
    options.tapY = -1330;
    options.subtitleLook = options.tipLook = options.tapLook = kTip;
    options.subtitleFit = {1200, 200};
    options.tipFit = {1000};
    return options;
}

}  // namespace

// The title sits at 2160, but at 2135 in Hindi. The header file declares this constant extern,
// which gives it external linkage although it is const.
const EventHeader kPinataPartyHeader{.title = "PinataParty.title",
                                     .titleLook = {.size = 130,
                                                   .outline = 0x9c003eff,
                                                   .outlineWidth = 6,
                                                   .shadow = 0x870049ff,
                                                   .shadowOffset = {0, -5},
                                                   .gradientTop = 0xf2ff61ff,
                                                   .gradientBottom = 0xfdd511ff},
                                     .titleWidth = 860,
                                     .arch = 5000,
                                     .titleY = {2160, {{kLanguageHindi, 2135}}},
                                     .timer = {.fontSize = 60,
                                               .color = 0x9f417dff,
                                               .outline = 0xffe7f7ff,
                                               .outlineWidth = 3,
                                               .width = design(240)},
                                     .clockScale = 0.55f,
                                     .timerY = 1960};

// The base is constructed before status_ is set, so its options must use the parameter and not the
// member. Only the start window gets a countdown and a play button; the other two share the
// finished answer and pass no time source.
PinataPartyStateAlert::PinataPartyStateAlert(Status status)
    : EventStateAlert({.background = "LiveOps/PinataParty/PinataPartyStateAlertBg.webp",
                       .close = "PinataPartyStateAlert/button_close.png",
                       .closeAt = {1520, 2050},
                       .perfectHeight = 3200,
                       .sheets = {"LiveOps/PinataParty/PinataPartyStateAlert"}},
                      {.header = kPinataPartyHeader,
                       .answer = status == Start ? "Common.Play" : "Common.Finished",
                       .answerY = 155,
                       .answerScale = 0.9f},
                      status == Start ? secondsOfParty() : nullptr),
      status_(status) {}

bool PinataPartyStateAlert::createView() {
    // The base builds the board first, and its failure is passed on before anything is added.
    if (!EventStateAlert::createView()) return false;
    LocalizedLabel* const info = label(text(infoOf(status_)), kInfo, {1150, 250});
    info->setLineKerning(design(-10));
    put(this, info, anchor::bottom, {0, 1765});
    return true;
}

PinataPartyHelpAlert::PinataPartyHelpAlert() : HelpAlert(helpOptions()) {}
