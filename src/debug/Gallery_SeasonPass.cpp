/*
 * Builds the list of season pass windows and buttons, each shown in a chosen season. inSeason()
 * wraps a creating function so that startSeason() runs first: it moves the server date, activates
 * the pass and gives it some progress. thanks() and boxes() then add a purchase on top, so they
 * rely on a season that has already been started.
 */
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "framework/date/TDDateOnline.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/seasonpass/SeasonPassItems.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "liveops/seasonpass/SeasonPassWindows.h"
#include "platform/IAPTransaction.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// In the middle of a season, without a pass.
void startSeason(SeasonPassID id) {
    // September's id is mapped to month 9, while any other id is passed as the month itself and so
    // has to equal its month number. The date is set before active(), so the pass starts with the
    // server already in that month.
    TDDate* const middle = TDDate::create();
    middle->setDate(middle->getYear(), id == kSeasonPassSeptember ? 9 : id, 15);
    TDDateOnline::setServerDate(middle);
    // The loop below adds what each level still needs until level 6. It also ends when addExp()
    // returns nothing above zero, so a pass that takes no more experience can't hold it.
    SeasonPassData& pass = current::seasonPass();
    pass.active(id);
    while (pass.getCurrentLevel() < 6 && pass.addExp(pass.getLevelNeedExp()) > 0) {
    }
    // Goes 3 beyond the start of the level, so the progress isn't empty.
    pass.addExp(3);
    pass.claimFreeRewards(2);
    pass.didSyned();
    pass.didShowMainProgress();
}

// Copies both arguments into the closure, as they are used only when the entry is called.
std::function<Node*()> inSeason(SeasonPassID id, std::function<Node*()> create) {
    return [=] {
        startSeason(id);
        return create();
    };
}

// The same 502 goes to the success window in thanks(), so the two have to be changed together.
void buyBothPasses() { current::seasonPass().onCompletedPurchase(IAPTransaction::create("gallery", 502)); }

Node* thanks() {
    buyBothPasses();
    return SeasonPassPurchaseSuccessAlert::create(502);
}

// At its last level, with both passes.
Node* boxes() {
    // Buys the passes before the premium rewards are claimed below.
    buyBothPasses();
    SeasonPassData& pass = current::seasonPass();
    while (pass.getCurrentLevel() < pass.getMaxLevel()) pass.addExp(pass.getLevelNeedExp());
    pass.claimPremiumRewards(pass.getMaxLevel());
    // Repeats the two marks of startSeason(), since the levels have changed after them.
    pass.didSyned();
    pass.didShowMainProgress();
    return SeasonPassAlert::create();
}

Node* buttons() {
    const auto nothing = [](Ref*) {};
    return Shelf::create()
        ->row({SeasonPassItem::create()}, 500)
        ->row({SeasonPassPanel::create(nothing)}, 700);
}

}  // namespace

std::vector<GalleryEntry> Gallery::seasonPass() {
    const auto offer = [] { return SeasonPassPurchaseAlert::create(false); };
    const auto lastChance = [] { return SeasonPassPurchaseAlert::create(true); };
    return {
        {"SeasonPass", inSeason(kSeasonPassSeptember, SeasonPassAlert::create)},
        {"SeasonPassBoxes", inSeason(kSeasonPassSeptember, boxes)},
        {"SeasonPassButtons", inSeason(kSeasonPassSeptember, buttons)},
        {"SeasonPassButtonsHalloween", inSeason(kSeasonPassOctober, buttons)},
        {"SeasonPassButtonsThanksgiving", inSeason(kSeasonPassNovember, buttons)},
        {"SeasonPassFinish", inSeason(kSeasonPassSeptember, SeasonPassStateAlert::createFinishAlert)},
        {"SeasonPassHalloween", inSeason(kSeasonPassOctober, SeasonPassAlert::create)},
        {"SeasonPassHalloweenStart", inSeason(kSeasonPassOctober, SeasonPassStateAlert::createStartAlert)},
        {"SeasonPassHelp", inSeason(kSeasonPassSeptember, SeasonPassHelpAlert::create)},
        {"SeasonPassLastChance", inSeason(kSeasonPassSeptember, lastChance)},
        {"SeasonPassPurchase", inSeason(kSeasonPassSeptember, offer)},
        {"SeasonPassSuccess", inSeason(kSeasonPassSeptember, thanks)},
        {"SeasonPassThanksgiving", inSeason(kSeasonPassNovember, SeasonPassAlert::create)},
    };
}
