#include "support/Happenings.h"

#include "app/GameApplication.h"
#include "common/Constants.h"
#include "data/Current.h"
#include "data/events/MissionData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Clock.h"
#include "liveops/ranking/TimeServer.h"
#include "platform/IAPCallback.h"

using engine::Clock;

namespace {

constexpr double kMinute = 60;
constexpr IAPProductID kDiamonds = 1;

void pass(double seconds) { Clock::shared().advance(seconds); }

void spendInBackground(GameApplication& game, double seconds) {
    game.applicationDidEnterBackground();
    pass(seconds);
    game.applicationWillEnterForeground();
}

// Of a task that can't be the one that a login fulfils.
void claimMission() {
    MissionTask* const task = current::missions().getMissionGroup(1)->getMissions().last();
    task->collect(task->getTarget());
    current::missions().claimMission(task);
    ValueData::finishDisplay(task->getReward());
}

}  // namespace

const std::vector<Happening>& happenings() {
    static const std::vector<Happening> all = {
        {"Midnight", "2026-03-10 23:58:00", [](auto&) { pass(5 * kMinute); }},
        {"MidnightToThursday", "2026-03-11 23:58:00", [](auto&) { pass(5 * kMinute); }},
        {"SundayNight", "2026-03-15 23:58:00", [](auto&) { pass(5 * kMinute); }},
        {"MonthsEnd", "2026-03-31 23:58:00", [](auto&) { pass(5 * kMinute); }},
        {"TheServersTime", "2026-03-10 10:00:00", [](auto&) { tellTime(); }, false},
        {"AnHourAway", "2026-03-10 10:00:00", [](auto& game) { spendInBackground(game, 60 * kMinute); }},
        {"ThreeDaysAway", "2026-03-13 10:00:00",
         [](auto& game) { spendInBackground(game, 3 * kSecondsPerDay); }},
        {"Coins", "2026-03-10 10:00:00", [](auto&) { current::coins().add(100000, true); }},
        {"Energy", "2026-03-10 10:00:00", [](auto&) { current::energy().use(30, true); }},
        {"ALatePurchase", "2026-03-10 10:00:00",
         [](auto&) { IAPCallback::purchaseCompleted(IAPTransaction::create("late", kDiamonds)); }},
        {"AClaim", "2026-03-10 10:00:00", [](auto&) { claimMission(); }},
    };
    return all;
}
