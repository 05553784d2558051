#include "support/SavedRecords.h"

#include "data/DataManager.h"
#include "data/LiveOpsManager.h"
#include "data/events/AdData.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeSaleData.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "data/player/ProfileData.h"
#include "data/player/RestaurantBuildData.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"

using tandrel2d::TDDate;
using tandrel2d::TDDateOnline;

std::vector<tandrel2d::TDCoding*> savedRecords() {
    UserData* const user = DataManager::currentUser();
    MergeData* const merge = user->getMergeData();
    return {user,
            user->getProfileData(),
            user->getAdData(),
            merge,
            merge->getEnergySaleData(),
            merge->getBeginSaleData(),
            merge->getClockSaleData(),
            merge->getCookSaleData(),
            merge->getEnergyBoostData(),
            merge->getFlambeModeData(),
            merge->getLeaderboardData(),
            merge->getPinataPartyData(),
            merge->getItemCollection(),
            merge->getGuideManager(),
            user->getRestaurantBuildData(),
            user->getMissionData(),
            user->getMiniMergeData(),
            user->getEndlessSaleData(),
            user->getSeasonPassData(),
            DataManager::sharedAppData()};
}

void startEvents() {
    TDDateOnline::setServerDate(TDDate::now());
    LiveOpsManager::getInstance()->checkActive();
    UserData* const user = DataManager::currentUser();
    MergeData* const merge = user->getMergeData();
    merge->getEnergySaleData()->activeSale();
    for (MergeSaleData* const sale :
         {merge->getBeginSaleData(), merge->getClockSaleData(), merge->getCookSaleData()})
        sale->activate();
    merge->getEnergyBoostData()->checkEnergyBoostActive(300);
    merge->getFlambeModeData()->active(CookLevelCfg::kCombeFiveFire);
    user->getEndlessSaleData()->checkActive();
}
