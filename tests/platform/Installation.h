#pragma once

#include <gtest/gtest.h>

#include "common/FileConfig.h"
#include "config/DataConfig.h"
#include "engine/base/Create.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/SaveSet.h"
#include "platform/AppData.h"
#include "support/Tables.h"

// An installed app with a folder of its own, which sells four products.
class Installation : public testing::Test {
protected:
    static constexpr const char* kProducts = R"([
        {"ID": 3, "Identifier": "diamonds", "Price_USD": 4.99, "Diamonds": 50},
        {"ID": 101, "Identifier": "prereg", "Coins": 10},
        {"ID": 301, "Identifier": "sale", "IsConsumable": false, "Price_USD": 0.5, "Coins": 5, "Diamonds": 1},
        {"ID": 401, "Price_USD": 1}])";

    static void SetUpTestSuite() {
        openPack();
        DataConfig::shareInstance()->parseIAPConfig(tableOf(kProducts));
    }
    Installation() { start(); }
    ~Installation() override { tandrel2d::SaveSet::finish(); }

    // Ends the app as if it were killed, and starts it again.
    void start() {
        app = nullptr;
        tandrel2d::SaveSet::finishInterrupted(folder.path() + "Data/");
        app = engine::make<AppData>();
        app->load();
    }

    TemporaryFolder folder;
    engine::Ptr<AppData> app;
};
