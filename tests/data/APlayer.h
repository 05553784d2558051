#pragma once

#include "common/HandClock.h"
#include "config/DataConfig.h"
#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"
#include "support/Tables.h"

// The whole tree of records over the real tables, in a fresh folder. The time server has answered.
class APlayer : public HandClock {
protected:
    void SetUp() override {
        openPack();
        MergeConfig::shareInstance()->init();
        DataConfig::shareInstance()->init();
        engine::Files::shared().setWritablePath(folder.path());
        engine::Random::shared().seed(7);
        setTime("2026-03-10 10:00:00");
        askServer();
        DataManager::forget();
    }
    void TearDown() override {
        DataManager::forget();
        tandrel2d::TDDateOnline::setServerDate(nullptr);
    }

    static void askServer() { tandrel2d::TDDateOnline::setServerDate(tandrel2d::TDDate::now()); }
    static void restart() {
        DataManager::saveDataManager();
        DataManager::forget();
    }

    static UserData* user() { return DataManager::currentUser(); }
    static MergeData* merge() { return DataManager::currentMergeData(); }

    TemporaryFolder folder;
};
