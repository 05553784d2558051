#include "support/SavedRecords.h"

#include "data/DataManager.h"
#include "data/LiveOpsManager.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeSaleData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeData.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"

using tandrel2d::TDDate;
using tandrel2d::TDDateOnline;

std::vector<SavedRecord*> savedRecords() {
    UserData* const user = DataManager::currentUser();
    std::vector<SavedRecord*> all{user, DataManager::sharedAppData()};
    for (const auto& records : {user->getRecords(), user->getMergeData()->getRecords()})
        all.insert(all.end(), records.begin(), records.end());
    return all;
}

void startEvents() {
    TDDateOnline::setServerDate(TDDate::now());
    LiveOpsManager::getInstance()->checkActive();
    UserData* const user = DataManager::currentUser();
    MergeData* const merge = user->getMergeData();
    merge->getEnergySaleData()->activeSale();
    for (MergeSaleData* const sale : merge->getSales()) sale->activate();
    merge->getEnergyBoostData()->checkEnergyBoostActive(300);
    merge->getFlambeModeData()->active(CookLevelCfg::kCombeFiveFire);
    user->getEndlessSaleData()->checkActive();
}
