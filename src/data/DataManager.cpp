#include "data/DataManager.h"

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

constexpr int64_t kSavePause = 1'000'000'000;  // nanoseconds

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
    saved_ = changes();  // before: records take over the trusted time while they are saved
    SaveSet set;
    user_->save();
    app_->save();
}

void DataManager::saveDataManager() {
    if (instance()) instance()->save();
}

void DataManager::frameDidEnd() {
    if (!instance() || changes() == instance()->saved_) return;
    const int64_t now = Clock::shared().steadyNanoseconds();
    const bool isDue = now >= instance()->nextSave_ && !SaveSet::isWriting();  // a slow disk gets fewer saves
    if (!isDue && !Director::shared().isPaused()) return;
    instance()->nextSave_ = now + kSavePause;
    instance()->save();
}

void DataManager::applicationLaunched() {
    if (!instance()) return;
    instance()->app_->applicationLaunched();
}
