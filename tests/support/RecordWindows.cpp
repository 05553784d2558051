#include "support/RecordWindows.h"

#include "common/Scenes.h"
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
#include "player/Find.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "settings/EditProfileAlert.h"

namespace {

// The player has chosen Monday.
AlertBoard* missions() {
    MissionAlert* const window = MissionAlert::create();
    for (MissionTabNode* const day : find<MissionTabNode>(window))
        if (day->getDay() == 1) day->activate();
    return window;
}

}  // namespace

const std::vector<RecordWindow>& recordWindows() {
    static const std::vector<RecordWindow> all = {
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
    return all;
}
