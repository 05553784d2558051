#include "data/Current.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeSaleData.h"
#include "debug/SampleRound.h"
#include "liveops/events/EventFixture.h"
#include "standing/Subjects.h"
#include "support/RecordWindows.h"

namespace {

struct Windows : EventFixture {
    // All over one screen, which doesn't go on before they have closed.
    static Boards open() {
        if (!window<AlertBoard>()) {
            goTo(kLayerTypeMerge);
            EXPECT_TRUE(comes(isFree));
        }
        Boards boards;
        for (const RecordWindow& window : recordWindows()) {
            AlertBoard* const alert = window.create();
            if (!alert) continue;
            alert->showInNode(shown<MainLayerBoard>().first(), true);
            boards[window.name] = alert;
        }
        return boards;
    }
};

void startSales() {
    current::merge().getBeginSaleData()->activate();
    current::merge().getEnergySaleData()->activeSale();
}

}  // namespace

std::vector<Subject> windows() {
    return {{"Windows", Windows::open, startSales},
            {"WindowsInARound", Windows::open, [] { SampleRound{.secondsLeft = 4 * 86400}.begin(); }}};
}
