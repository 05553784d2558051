#include "data/Current.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeSaleData.h"
#include "debug/SampleRound.h"
#include "liveops/events/EventFixture.h"
#include "liveops/leaderboard/LeaderboardAlert.h"
#include "liveops/minimerge/MiniMergeCollectionAlert.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/mission/MissionAlert.h"
#include "liveops/mission/MissionProgressPanel.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/sales/EndlessSaleAlert.h"
#include "liveops/sales/EnergySaleAlert.h"
#include "liveops/sales/MergeSaleAlert.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/videospin/VideoSpinAlert.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/inventory/MergeInventoryAlert.h"
#include "merge/iteminfo/MergeItemCollectionAlert.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/orders/MergeTargetAlert.h"
#include "merge/store/MergeStoreAlert.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "settings/EditProfileAlert.h"
#include "standing/Subjects.h"

namespace {

struct Window {
    const char* name;
    std::function<AlertBoard*()> create;
};

// The player has chosen Monday.
AlertBoard* missions() {
    MissionAlert* const window = MissionAlert::create();
    for (MissionTabNode* const day : find<MissionTabNode>(window))
        if (day->getDay() == 1) day->activate();
    return window;
}

const Window kWindows[] = {
    {"missions", missions},
    {"season pass", SeasonPassAlert::create},
    {"ranking", LeaderboardAlert::create},
    {"garden", MiniMergeMainAlert::create},
    {"the garden's book", MiniMergeCollectionAlert::create},
    {"pinata party", PinataPartyAlert::create},
    {"wheel", VideoSpinAlert::create},
    {"store", [] { return MergeStoreAlert::create(kPaySceneShop, false); }},
    {"energy store", MergeEnergyStoreAlert::create},
    {"inventory", [] { return MergeInventoryAlert::create(); }},
    {"begin sale", [] { return MergeSaleAlert::create(kMergeSaleBegin); }},
    {"energy sale", EnergySaleAlert::create},
    {"endless sale", EndlessSaleAlert::create},
    {"task", RestaurantTaskAlert::create},
    {"target", MergeTargetAlert::create},
    {"generator", [] { return MergeItemInfoAlert::create(601, 3, true, false); }},
    {"ingredient", [] { return MergeItemInfoAlert::create(1001, 3, true, false); }},
    {"dish", [] { return MergeItemInfoAlert::create(2003, 1, true, true); }},
    {"book of items", MergeItemCollectionAlert::create},
    {"profile", [] { return EditProfileAlert::create(EditProfileAlert::kAvatars); }},
};

struct Windows : EventFixture {
    // All over one screen, which doesn't go on before they have closed.
    static Boards open() {
        if (!window<AlertBoard>()) {
            goTo(kLayerTypeMerge);
            EXPECT_TRUE(comes(isFree));
        }
        Boards boards;
        for (const Window& window : kWindows) {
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
