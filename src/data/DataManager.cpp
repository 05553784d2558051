#include "data/DataManager.h"

#include "common/FileConfig.h"
#include "config/DataConfig.h"
#include "config/MergeConfig.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Director.h"
#include "framework/coding/Changes.h"
#include "framework/coding/SaveSet.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int64_t kSavePause = 4'000'000'000;  // nanoseconds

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
    currentMergeData()->checkProgressItemRewards();
    currentMergeData()->getOrderManager()->migrateOrderConfig();
}

void DataManager::forget() {
    SaveSet::finish();
    instance() = nullptr;
}

DataManager::DataManager() {
    SaveSet::finishInterrupted(FileConfig::getDataFolder());
    user_ = make<UserData>();
    user_->load();
    app_ = make<AppData>();
    app_->load();
    app_->getAppInfo()->updateVersion();
}

void DataManager::save() {
    saved_ = lastingChanges();  // before: a record that is being saved may still change another
    SaveSet set;
    userDataSave();
    appDataSave();
}

void DataManager::userDataSave() {
    SaveSet set;
    user_->save();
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

void DataManager::frameDidEnd() {
    DataManager* const manager = instance();
    // The game never waits for a slow disk, which gets fewer saves.
    if (!manager || lastingChanges() == manager->saved_ || SaveSet::isWriting()) return;
    const int64_t now = Clock::shared().steadyNanoseconds();
    const bool mayEndSoon = Director::shared().isPaused();  // by the system, while the player is elsewhere
    if (now < manager->nextSave_ && !mayEndSoon) return;
    manager->nextSave_ = now + kSavePause;
    manager->save();
}

void DataManager::applicationLaunched() {
    if (!instance()) return;
    instance()->app_->applicationLaunched();
}
