#include "data/DataManager.h"

#include "config/DataConfig.h"
#include "config/MergeConfig.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/files/Files.h"
#include "framework/coding/SaveSet.h"

using namespace engine;
using namespace tandrel2d;

namespace {

Ptr<DataManager>& instance() {
    static Ptr<DataManager> manager;
    return manager;
}

}  // namespace

DataManager* DataManager::sharedInstance() {
    if (!instance()) instance() = Ptr<DataManager>::adopt(new DataManager);
    return instance();
}

void DataManager::loadGame() {
    sharedInstance();
    DataConfig::shareInstance()->initConfig();
    MergeConfig::shareInstance()->initConfig();
    MergeData* const merge = currentMergeData();
    merge->checkProgressItemRewards();
    if (merge->getOrderManager()->migrateOrderConfig()) saveUserData();
}

void DataManager::forget() {
    SaveSet::finish();
    instance() = nullptr;
}

DataManager::DataManager() {
    SaveSet::finishInterrupted(Files::shared().writablePath() + "Data/");
    user_ = make<UserData>();
    user_->load();
    app_ = make<AppData>();
    app_->load();
    app_->getAppInfo()->updateVersion();
}

void DataManager::save() {
    SaveSet set;
    userDataSave();
    appDataSave();
    set.closeLater();
}

void DataManager::userDataSave() {
    SaveSet set;
    user_->save();
    set.closeLater();
}

void DataManager::appDataSave() { app_->save(); }

void DataManager::saveDataManager() {
    if (instance()) instance()->save();
}

void DataManager::saveUserData() {
    if (instance()) instance()->userDataSave();
}

void DataManager::saveAppData() {
    if (instance()) instance()->appDataSave();
}

void DataManager::applicationLaunched() {
    if (!instance()) return;
    instance()->app_->applicationLaunched();
    saveAppData();
}
