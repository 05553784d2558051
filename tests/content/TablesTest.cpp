#include <gtest/gtest.h>

#include <cstring>
#include <fstream>
#include <regex>

#include "compiler/Steps.h"
#include "compiler/tables/Rules.h"
#include "compiler/tables/TableSources.h"
#include "engine/files/PropertyList.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/AppConstants.h"
#include "framework/coding/TDKeyedArchiver.h"

namespace pack {
namespace {

std::string joined(const Problems& problems) {
    std::string all;
    for (const std::string& problem : problems) all += problem + "\n";
    return all;
}

std::string problemsOf(const TableTexts& texts) {
    Problems problems;
    const Tables tables = readTables(texts, problems);
    checkTables(tables, problems);
    return joined(problems);
}

TableTexts soundTexts() {
    Problems problems;
    TableTexts texts = readTableSources(CONTENT_FOLDER, problems);
    EXPECT_EQ(joined(problems), "");
    return texts;
}

TEST(Tables, KeepAllRules) { EXPECT_EQ(problemsOf(soundTexts()), ""); }

// One change to the real tables, found by a key, since prices and rewards change, and the words by which the
// compiler must name the fault.
struct Fault {
    const char* table;
    const char* find;
    const char* replace;
    const char* expected;
    const char* alsoReplaced = "";  // these letters, as far as they follow what was found
};
constexpr const char* kAndItsNumber = "0123456789";

constexpr Fault kFaults[] = {
    // Form
    {"MergeConfig/CookLevel", "\"Diamonds\"", "\"Diamond\"", "cook level 1: nothing reads \"Diamond\""},
    {"MergeConfig/CookLevel", "\"Items\"", "\"FlambeMode\"", "cook level 1: \"FlambeMode\" is not a number"},
    {"MergeConfig/CookLevel", "\"Items\": \"", "\"Items\": \"601-3|", "is no list of items"},
    {"BaseConfig/VideoSpinReward", "\"Rewards\": \"", "\"Rewards\": \"4_1_406|", "is no list of rewards"},
    {"MergeConfig/MergeOrderCfg", "]\n}", "],\n}", "MergeConfig/MergeOrderCfg: no sound JSON"},
    // Items
    {"MergeConfig/MergeOrderCfg", "\"OrderItems\": \"", "\"OrderItems\": \"1999_3|",
     "order 1 of level 1 names item 1999 level 3"},
    {"MergeConfig/MergeOrderCfg", "\"OrderItems\": \"", "\"OrderItems\": \"1001_9|",
     "order 1 of level 1 names item 1001 level 9"},
    {"BaseConfig/PinataPartyCfg", "\"Rewards\": \"", "\"Rewards\": \"4_1_411_1|",
     "PinataPartyCfg entry 1 names item 411 level 1"},
    {"MergeConfig/MergeItemCfg", "\"MaxLevel\": 3", "\"MaxLevel\": 4", "item 201 of 4 levels"},
    {"MergeConfig/MergeItemCfg", "{\"IngredientID\": 1001, \"IngredientLevel\": 3}",
     "{\"IngredientID\": 2001, \"IngredientLevel\": 1}", "have no loops: item 2001 level 1"},
    {"MergeConfig/MergeItemCfg", "\"ChargeCD\": ", "\"ChargeCD\": -", "item 601 level 2 recharges without"},
    {"MergeConfig/MergeItemCfg", "\"ChargeCD\": ", "\"ChargeCD\": 0", "item 601 level 2 recharges without",
     kAndItsNumber},
    {"MergeConfig/MergeItemCfg", "\"ProduceType\": 1,", "\"ProduceType\": 4,",
     "item 601 level 2 would lose levels"},
    {"BaseConfig/PinataPartyCfg", "\"Rewards\": \"", "\"Rewards\": \"4_1_601_1|",
     "PinataPartyCfg entry 1 gives item 601 level 1"},
    {"MergeConfig/MergeItemCfg", "\"DropID\": 1001", "\"DropID\": 1005",
     "item 1005 comes from several generators"},
    {"MergeConfig/MergeItemCfg", "\"DropID\": 1001, \"DropLevel\": 1", "\"DropID\": 1001, \"DropLevel\": 2",
     "item 601 level 2 lacks item 1001 level 1"},
    {"MergeConfig/MergeItemCfg",
     "{\"IngredientID\": 1001, \"IngredientLevel\": 4}, {\"IngredientID\": 1002, \"IngredientLevel\": 3}",
     "{\"IngredientID\": 1001, \"IngredientLevel\": 3}",
     "item 2002 level 1 is cooked like item 2001 level 1"},
    {"MergeConfig/MergeItemCfg", "\"ItemID\": 506", "\"ItemID\": 507", "item 507 has no picture"},
    {"MergeConfig/MergeItemCfg", "\"ItemID\": 1002,", "\"ItemID\": 1902,", "from the start: item 1002"},
    {"MergeConfig/MergeItemCfg", "\"ItemID\": 5003", "\"ItemID\": 5004", "item 5003 needs exactly 8 levels"},
    {"MergeConfig/MergeItemCfg", "{\"Level\": 4, \"SellPrice\": ", "{\"Level\": 4, \"SellPrice\": 9",
     "more energy than it costs: item 1001 level 4"},
    {"MergeConfig/MergeItemCfg", "\"Rarity\": 2", "\"Rarity\": 0", "worth: item 1002 has no rarity"},
    {"MergeConfig/MergeItemDifficulty", "\"Lv8\"", "\"Lv9\"", "worth: item 1001 level 8 has no difficulty"},
    // Orders
    {"MergeConfig/MergeOrderCfg", "\"7\": [", "\"70\": [", "level 7 has no orders"},
    {"MergeConfig/CookLevel", "\"CookLevel\": 9,", "\"CookLevel\": 99,", "cook level 9 is missing"},
    {"MergeConfig/MergeOrderCfg", "\"PreIDs\": \"1\"", "\"PreIDs\": \"3\"", "turn comes: order 2 of level 1"},
    {"MergeConfig/MergeOrderCfg", "\"OrderItems\": \"", "\"OrderItems\": \"1002_2|1002_2|",
     "order 1 of level 1 asks for a thing twice"},
    {"MergeConfig/MergeOrderCfg", "\"OrderItems\": \"", "\"OrderItems\": \"1013_2|",
     "order 1 of level 1 asks for item 1013"},
    {"MergeConfig/CookLevel", "\"CookLevel\": 1,", "\"CookLevel\": 1, \"FlambeMode\": 2,",
     "light the fire for others: level 1 has only 5"},
    {"MergeConfig/CookLevel", "504_4", "504_3", "level: order 5 of level 6 asks for item 2011"},
    {"MergeConfig/CookLevel", "601_3|501_3", "501_3|601_3",
     "cook level 4 gives the cookware of the lesson last"},
    {"MergeConfig/MainIngredientPrices", "{\"Level\": 13,", "{\"Level\": 14,",
     "price in medals: item 1003 level 8"},
    {"MergeConfig/LeaderboardCfg", "\"7\"", "\"70\"", "rank 7 brings nothing"},
    {"MergeConfig/MergeOrderCfg", "]\n}", "],\n\"999\": []\n}", "MergeOrderCfg 999: holds nothing"},
    {"MergeConfig/MergeItemCfg", "\"IngredientID\": 1501", "\"IngredientID\": 1001",
     "can be cooked: item 2501 level 1 needs item 1501 level 1"},
    {"MergeConfig/MergeOrderCfg", "\"ID\": 4", "\"ID\": 9", "level 1 has no order 4"},
    // Restaurants
    {"RestaurantConfig/RestaurantCfg", "\"CoinConsume\": ", "\"CoinConsume\": 99", "restaurant 1 needs"},
    {"RestaurantConfig/RestaurantCfg", "\"CoinConsume\": ", "\"CoinConsume\": 99",
     "first building: they pay"},
    {"RestaurantConfig/RestaurantCfg", "\"Step\": 2", "\"Step\": 20",
     "restaurant 1 chest 1 step 2 is missing"},
    {"RestaurantConfig/RestaurantCfg", "{\"AnimationID\": 1,", "{\"AnimationID\": 11,",
     "a guest of restaurant 1 waits for animation 11"},
    {"RestaurantConfig/RestaurantSoundCfg", "\"SoundID\": 33,", "\"SoundID\": 31,",
     "plays the unknown sound 31"},
    // Events and shop
    {"BaseConfig/IAPProductCfg", "\"ID\": 203", "\"ID\": 204", "product 203 must be there once"},
    {"BaseConfig/IAPProductCfg", "\"ID\": 303", "\"ID\": 304", "product 303 must be there once"},
    {"BaseConfig/IAPProductCfg", "\"ID\": 401,", "\"ID\": 401, \"Diamonds\": 5,",
     "product 401 would pay twice"},
    {"BaseConfig/VideoSpinReward", "\"ID\": 8", "\"ID\": 9", "the wheel needs the entries 0 to 8"},
    {"BaseConfig/MissionCfg", "\"MissionID\": ", "\"MissionID\": 9", "of day 1 never progresses"},
    {"BaseConfig/MissionCfg", "\"MissionID\": ", "\"MissionID\": 10", "mission 10 of day 1 never progresses",
     kAndItsNumber},
    {"BaseConfig/SeasonPassLevelCfg", "\"Level\": 3", "\"Level\": 30", "the season needs the entries 1 to"},
    {"BaseConfig/EndlessSaleCfg_3X", "\"Index\": 8, \"ProductID\": 0", "\"Index\": 8, \"ProductID\": 408",
     "ends with 2 gifts"},
    {"BaseConfig/EndlessSaleHolidayCfg", "\"ID\": 302", "\"ID\": 304", "holiday 304 has no window of type 1"},
    {"BaseConfig/EndlessSaleHolidayCfg", "2027-02-08", "2027-02-10",
     "holiday 403 of 2027-02-10 does not last"},
    {"BaseConfig/EndlessSaleHolidayCfg", "2027-10-31", "2027-11-01",
     "holiday 301 of 2027-10-25 does not last"},
    // Tutorial
    {"MergeConfig/MergeTilePage", "\"3\": \"1001_1\"", "\"2\": \"1001_1\"",
     "guide 2 step 1, 1001_1 does not lie free"},
    {"MergeConfig/MergeTilePage", "\"4\": \"601_1_1\"", "\"4\": \"601_2_1\"",
     "guide 4 step 1, 601_1 does not lie there"},
    {"MergeConfig/ProduceItemPool", "{\"DropID\": 1001, \"DropLevel\": 1}, ", "",
     "guide 6 step 1, the product is left to chance"},
    {"MergeConfig/ProduceItemPool", "\"Index\": 1", "\"Index\": 2", "from 1: generator 601 level 2"},
    {"MergeGuide/MergeGuide", "\"GuideMergeButton\": true", "\"GuideMergeButton\": false",
     "guide 1 step 1 has no end"},
    {"MergeConfig/MergeItemCfg", "\"ProduceType\": 12", "\"ProduceType\": 3",
     "that recharges: item 1001 level 6 does not"},
    {"MergeConfig/MergeItemCfg", "\"MaxCapacity\": 1,\n          \"ChargeCD\": ",
     "\"MaxCapacity\": 1,\n          \"ChargeCD\": 9", "item 1001 level 6 keeps everybody waiting"},
    {"MergeConfig/MergeTilePage", "501_3_1", "501_2_1", "no locked 501_3 lies on tile 6,3"},
    {"MergeConfig/MergeTilePage", "102_2_0_6", "102_2_0_7", "the area of level 7 has several parts"},
};

TEST(Tables, AreRefusedWithTheNameOfTheFault) {
    const TableTexts sound = soundTexts();
    for (const Fault& fault : kFaults) {
        SCOPED_TRACE(std::string(fault.table) + ": " + fault.find + " -> " + fault.replace);
        TableTexts texts = sound;
        const std::string table = fault.table;
        std::string& text = texts.at(table.substr(0, table.find('/'))).at(table.substr(table.find('/') + 1));
        const std::size_t place = text.find(fault.find);
        if (place == std::string::npos) {
            ADD_FAILURE() << "nothing to replace";
            continue;
        }
        const std::size_t end = text.find_first_not_of(fault.alsoReplaced, place + std::strlen(fault.find));
        text.replace(place, end - place, fault.replace);
        EXPECT_NE(problemsOf(texts).find(fault.expected), std::string::npos) << problemsOf(texts);
    }
}

TEST(Tables, AreRefusedWhenLevelsBoreOrNobodyCanPlayOn) {
    Problems none;
    const Tables sound = readTables(soundTexts(), none);
    const auto problemsAfter = [&](const std::function<void(Tables&)>& change) {
        Tables tables = sound;
        change(tables);
        Problems problems;
        checkTables(tables, problems);
        return joined(problems);
    };
    const std::string twice = problemsAfter([](Tables& tables) { tables.orders[40] = tables.orders[39]; });
    EXPECT_NE(twice.find("level 40 repeats the level before"), std::string::npos) << twice;
    const std::string old = problemsAfter([](Tables& tables) {
        for (int level = 40; level < 44; ++level) tables.orders[level] = tables.orders[level - 10];
    });
    EXPECT_NE(old.find("level 42 has had nothing new for long"), std::string::npos) << old;
    const std::string few = problemsAfter(
        [](Tables& tables) { tables.orders.erase(tables.orders.find(30), tables.orders.end()); });
    EXPECT_NE(few.find("level 35, for the fourfold energy boost"), std::string::npos) << few;
    const std::string closed = problemsAfter([](Tables& tables) { tables.restaurants.erase(3); });
    EXPECT_NE(closed.find("restaurant 3 is missing, so level 34 never begins"), std::string::npos) << closed;
}

// Somebody who wants to play on and can't is lost on the first day; an event of a week is not to be over in
// minutes.
TEST(Pack, IsRefusedWhenNewPlayersWaitOrAGardenNeedsNoOrders) {
    const TemporaryFolder temporary;
    const std::filesystem::path folder = temporary.path();
    std::filesystem::copy(CONTENT_FOLDER, folder / "content", std::filesystem::copy_options::recursive);
    const std::filesystem::path items = folder / "content/tables/MergeConfig/MergeItemCfg.json";
    std::string text = readFile(items);
    text = std::regex_replace(text, std::regex(R"("ChargeCD": \d\d)"), "$&0");  // ten times as long
    text = std::regex_replace(text, std::regex(R"("Rewards": ")"), "$&4_2_5002_3|");
    std::ofstream(items) << text;

    Build build({folder / "content", "", folder / "assets"});
    addTables(build);
    ASSERT_TRUE(build.run());
    const std::vector<std::string> faults = findFaultsOfPlay(build.folders());
    ASSERT_GE(faults.size(), 2u);
    EXPECT_TRUE(faults.front().starts_with("New players have to wait at order level ")) << faults.front();
    EXPECT_EQ(faults.back(), "The garden's book is full before an order is served");
}

TEST(Pack, IsReadByTheGame) {
    const TemporaryFolder temporary;
    const std::filesystem::path assets = temporary.path() + "assets";
    Build build({CONTENT_FOLDER, "", assets});
    addTables(build);
    addTexts(build);
    ASSERT_TRUE(build.run());
    const auto* config = tandrel2d::TDKeyedArchiver::unarchiveDictionaryWithFile(
        (assets / "Config/MergeConfig.bin").string(), kGameEncryptKey);
    ASSERT_NE(config, nullptr);
    EXPECT_EQ(config->tryToGetDictionaryValue("MergeOrderCfg")->count(), 120);

    const auto german = engine::readPropertyMap((assets / "Text/Game/GameText-De.plist").string());
    EXPECT_EQ(german.at("Common.Cancel").asText(), "Abbrechen");
}

}  // namespace
}  // namespace pack
