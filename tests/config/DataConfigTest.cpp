/*
 * Feeds DataConfig and the config classes small JSON tables, most of them damaged on purpose, and
 * checks what survives. Two policies show up: pinata tables, the wheel and the season pass are
 * taken whole or refused, while missions, products and restaurants drop bad rows and keep the
 * rest. Further tests cover plain files that replace tables, lookups across gaps, build sounds,
 * merge guides and the saving of a sale step. The JSON is written inline or built by small
 * helpers, so expected numbers can be traced to the text beside them.
 */
#include "config/DataConfig.h"

#include <gtest/gtest.h>

#include "config/MissionCfg.h"
#include "engine/files/Files.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/LogLines.h"
#include "framework/coding/TDCoder.h"
#include "support/Tables.h"

using namespace engine;
using tandrel2d::TDCoder;

namespace {

// Builds a table with steps 1 to count, in which the last step alone gets the given rewards. A
// test can so damage one row and leave the others valid.
std::string pinatas(int count, const std::string& last) {
    std::string rows;
    for (int step = 1; step <= count; ++step)
        rows += "{\"Step\": " + std::to_string(step) + ", \"Count\": 5, \"Rewards\": \"" +
                (step == count ? last : "3_10") + "\"},";
    // Turns the comma after the last row into the closing bracket. The count must be at least 1,
    // since back() needs a non-empty string.
    rows.back() = ']';
    return "[" + rows;
}

TEST(DataConfig, PinatasComeAllOrNone) {
    openPack();
    DataConfig config;
    // Items are checked when a party starts.
    config.parsePinataPartyConfig(tableOf(pinatas(8, "4_1_9999_1")));
    ASSERT_EQ(config.getPinataPartyCfgs().size(), 8u);
    // The parser took the unknown item 9999; the check with true is what refuses it.
    EXPECT_FALSE(PinataPartyCfg::isValidConfig(config.getPinataPartyCfgs(), true));
    // The damage is, in order: a missing step, two rewards in one step, no reward, a count of
    // zero, a repeated step, and a row that is no object.
    for (const std::string& damaged :
         {pinatas(7, "3_10"), pinatas(8, "3_10|4_1"), pinatas(8, ""), pinatas(8, "3_0"),
          std::string(R"([{"Step": 1, "Rewards": "3_1"}, {"Step": 1, "Rewards": "3_1"}])"),
          std::string("[5]")}) {
        // The same config is reused on purpose: eight steps and item 9999 prove that a refused
        // table leaves the earlier one in place.
        config.parsePinataPartyConfig(tableOf(damaged));
        EXPECT_EQ(config.getPinataPartyCfgs().size(), 8u) << damaged;
        EXPECT_EQ(config.getPinataPartyCfgs().find(8)->getRewards().first()->getItemID(), 9999) << damaged;
    }
}

TEST(DataConfig, PlainFilesReplaceTables) {
    const TemporaryFolder folder;
    const auto write = [&](const char* name, const std::string& text) {
        Files::shared().createFolder(folder.path() + "Config");
        // A failed assertion here leaves just the lambda, not the test.
        ASSERT_TRUE(Files::shared().write(folder.path() + "Config/" + name, text));
    };
    // The root is shared by the whole process, so it is kept here and put back at the end.
    const std::string root = Files::shared().root();
    Files::shared().setRoot(folder.path());
    LogLines log;
    DataConfig config;
    // Loaded first with a count of 10, so that the 77 read below can come from nowhere but the
    // file.
    config.parsePinataPartyConfig(tableOf(pinatas(8, "3_10")));

    write("PinataPartyCfg.json", pinatas(8, "1_77"));
    write("MissionCfg.json", R"({"2": [{"MissionID": 2, "Target": 5, "Medal": 1, "Reward": "1_5"}]})");
    write("MissionBoxCfg.json", "{}");
    config.init();
    EXPECT_EQ(config.getPinataPartyCfgs().find(8)->getRewards().first()->getCount(), 77);
    EXPECT_NE(config.getMissionGroupCfg(2), nullptr);

    // A file that cannot be parsed must not wipe what is loaded: the eight steps stay.
    write("PinataPartyCfg.json", "no JSON");
    config.init();
    EXPECT_EQ(config.getPinataPartyCfgs().size(), 8u);
    EXPECT_FALSE(log.take().empty()) << "the archives are missing";
    Files::shared().setRoot(root);
}

TEST(DataConfig, MissionsNeedWhatTheyNeed) {
    DataConfig config;
    // Day 1 keeps its first mission; the others have no medals, a reward count of zero or no
    // reward. Day 2 is left without a valid mission and day 3 is no list, so neither gets a group.
    // Day 8 is refused although its mission is sound.
    config.parseMissionGroupCfg(rowOf(R"({
      "1": [{"MissionID": 2, "Target": 10, "Medal": 3, "Reward": "1_5"}, {"MissionID": 3, "Target": 10, "Medal": 0, "Reward": "1_5"},
            {"MissionID": 3, "Target": 10, "Medal": 1, "Reward": "1_0"}, {"MissionID": 3, "Target": 10, "Medal": 1}],
      "2": [{"MissionID": 3}], "8": [{"MissionID": 2, "Target": 10, "Medal": 3, "Reward": "1_5"}], "3": 1})"));
    ASSERT_NE(config.getMissionGroupCfg(1), nullptr);
    EXPECT_EQ(config.getMissionGroupCfg(1)->getMissionCfgs().size(), 1u);
    for (const int day : {0, 2, 3, 8}) EXPECT_EQ(config.getMissionGroupCfg(day), nullptr) << day;

    // The second row has an unreadable reward, the third no step.
    config.parseMissionRewardCfg(tableOf(
        R"([{"Step": 1, "Medals": 5, "Rewards": "1_5"}, {"Step": 2, "Medals": 5, "Rewards": "x"}, {"Medals": 5, "Rewards": "1_5"}])"));
    EXPECT_NE(config.getMissionRewardCfg(1), nullptr);
    EXPECT_EQ(config.getMissionRewardCfg(2), nullptr);
}

TEST(DataConfig, TheWheelNeedsEverySegmentAndAJackpot) {
    // Segment n brings n of reward type 3 and a second reward, so the count of 5 for segment 5
    // shows that the first one is handed out.
    const auto wheel = [](int segments, const char* rest) {
        std::string rows = "[";
        for (int id = 1; id <= segments; ++id)
            rows +=
                "{\"ID\": " + std::to_string(id) + ", \"Rewards\": \"3_" + std::to_string(id) + "|1_9\"},";
        return VideoSpinRewardCfg::createWithCfg(tableOf(rows + rest + "]"));
    };
    // ID 0 holds the jackpot. The row without an ID must not be read as 0, or it would replace the
    // jackpot's three rewards with one.
    const VideoSpinRewardCfg* whole =
        wheel(8, R"({"ID": 0, "Rewards": "2_1|3_1|1_1"}, {"ID": 9, "Rewards": "1_1"}, {"Rewards": "1_1"})");
    ASSERT_NE(whole, nullptr);
    EXPECT_EQ(whole->getSpinReward(5)->getCount(), 5);
    EXPECT_EQ(whole->getJackpotRewards().size(), 3u);
    EXPECT_EQ(whole->getSpinReward(9), nullptr);
    // An ID outside the wheel does not stand in for the jackpot, and in the next case segment 8 is
    // missing.
    EXPECT_EQ(wheel(8, R"({"ID": 9, "Rewards": "1_1"})"), nullptr);
    EXPECT_EQ(wheel(7, R"({"ID": 0, "Rewards": "1_1"})"), nullptr);
    EXPECT_EQ(VideoSpinRewardCfg::createWithCfg(nullptr), nullptr);
}

TEST(DataConfig, ASeasonPassIsWholeOrMissing) {
    // The first level is the one that carries no target.
    const std::string level1 = R"({"Level": 1, "FreeRewards": "1_1", "PremiumRewards": "1_1"})";
    // Starts with a comma, so levels can be appended to level1 without further joining.
    const auto level = [](int number, int target, const char* premium = "1_1") {
        return ",{\"Level\": " + std::to_string(number) + ", \"Target\": " + std::to_string(target) +
               ", \"FreeRewards\": \"1_1\", \"PremiumRewards\": \"" + premium + "\"}";
    };
    // The defaults for points and box are valid, so each case below breaks a single input.
    const auto pass = [](const std::string& levels, const char* points = "1,1,1,1,1,1,1",
                         const char* box = "1_5") {
        return SeasonPassCfg::create(tableOf("[" + levels + "]"),
                                     tableOf("[{\"Reward\": \"" + std::string(box) + "\"}]"),
                                     rowOf("{\"OrderBaseProgress\": \"" + std::string(points) + "\"}"));
    };
    const SeasonPassCfg* whole = pass(level1 + level(2, 5) + level(2, 7));
    ASSERT_NE(whole, nullptr);
    EXPECT_EQ(whole->getLevels().find(2)->getTarget(), 7) << "the later row holds";
    EXPECT_EQ(whole->getUnlockLevel(), 8);
    EXPECT_EQ(whole->getPurchaseEnergy(), 150);

    // In order: a lone first level, a target of zero, a gap at level 3, and a level without
    // premium rewards.
    EXPECT_EQ(pass(level1), nullptr);
    EXPECT_EQ(pass(level1 + level(2, 0)), nullptr);
    EXPECT_EQ(pass(level1 + level(2, 5) + level(4, 5)), nullptr);
    EXPECT_EQ(pass(level1 + level(2, 5, "")), nullptr);
    EXPECT_EQ(pass(level1 + level(1, 5) + level(2, 5)), nullptr) << "the first level has no target";
    // The order progress needs seven numbers, none of them zero.
    EXPECT_EQ(pass(level1 + level(2, 5), "1,1,1,1,1,1"), nullptr);
    EXPECT_EQ(pass(level1 + level(2, 5), "1,1,1,0,1,1,1"), nullptr);
    EXPECT_EQ(pass(level1 + level(2, 5), "1,1,1,1,1,1,1", "1_0"), nullptr);
    EXPECT_EQ(SeasonPassCfg::create(nullptr, nullptr, nullptr), nullptr);

    EXPECT_EQ(SeasonPassConstant::getSeasonPassIDByMonth(9), kSeasonPassSeptember);
    // A month without a season pass gives kSeasonPassNone, which does not count as a released
    // theme either.
    EXPECT_EQ(SeasonPassConstant::getSeasonPassIDByMonth(12), kSeasonPassNone);
    EXPECT_FALSE(SeasonPassConstant::isReleasedTheme(kSeasonPassNone));
}

TEST(DataConfig, ProductsListWhatTheyBring) {
    DataConfig config;
    // Item rewards read as type, count, item and level, so 4_2_406_1 is two of item 406. ID 0 and
    // the bare 7 drop out, while 401 stays though it lists no rewards.
    config.parseIAPConfig(tableOf(R"([
      {"ID": 5, "Price_USD": 0.99, "Energy": 3, "Coins": 100, "Diamonds": 0, "Rewards": "4_1_401_1|4_2_406_1|1_5"},
      {"ID": 0}, 7, {"ID": 401}])"));
    ASSERT_EQ(config.getAllIAPProductCfgArray().size(), 2u);
    const IAPProductCfg* product = config.getAllIAPProductCfgArray().first();
    EXPECT_EQ(product->getProductPrice(), "$0.99");
    EXPECT_TRUE(product->isConsumable());
    // Coins and energy from their own fields plus three from the list; zero diamonds add nothing.
    ASSERT_EQ(product->getRewards().size(), 5u);
    EXPECT_EQ(product->getRewards().first()->getType(), kRewardCoin);
    EXPECT_EQ(product->getRewards().last()->getType(), kRewardItem);
    // Sums both sources: 100 from the field and 5 from the list. The items add up in the same way,
    // 1 + 2 = 3.
    EXPECT_EQ(product->getRewardCount(kRewardCoin), 105);
    EXPECT_EQ(product->getRewardCount(kRewardItem), 3);
    EXPECT_TRUE(config.getAllIAPProductCfgArray().last()->isEndlessSale());
}

TEST(DataConfig, HolidaysCoverWholeDays) {
    DataConfig config;
    LogLines log;
    config.parseEndlessSaleHolidayCfgs(tableOf(R"([
      {"SaleType": 2, "ID": 402, "StartDate": "2026-12-24", "EndDate": "2026-12-26"},
      {"SaleType": 1, "ID": 301, "StartDate": "2026-10", "EndDate": "2026-10-25"},
      {"SaleType": 1, "ID": 402, "StartDate": "2026-12-24", "EndDate": "2026-12-26"},
      {"SaleType": 2, "ID": 401, "StartDate": "2026-12-24"}])"));
    EXPECT_EQ(log.take(), (std::vector<std::string>{"holiday sale 402 has no window: left out"}));
    ASSERT_EQ(config.getEndlessSaleHolidayCfgs().size(), 2u);
    const EndlessSaleHolidayCfg* christmas = config.getEndlessSaleHolidayCfgs().first();
    EXPECT_EQ(christmas->getStartDate()->getString(), "2026-12-24 00:00:00");
    // The end day counts in full, so the window closes at the midnight after the 26th.
    EXPECT_EQ(christmas->getEndDate()->getString(), "2026-12-27 00:00:00");
    EXPECT_EQ(config.getEndlessSaleHolidayCfgs().last()->getStartDate(), nullptr);
}

// Shared by three tests, so a change here can shift expectations in each of them. Restaurant 2 and
// chest 2 are numbers instead of objects, steps 3 and 4 and chest 3 are absent, and slot 2 appears
// twice.
constexpr const char* kRestaurant = R"({"1": {
  "Width": 2400, "Height": 5200, "Bgs": [{"SpriteID": 0, "AnchorX": 0.5}],
  "RoleIdle": [{"PositionX": 3, "Scale": -1}], "Customer": [{"AnimationID": 0}, {"AnimationID": 2, "ZOrder": 4}],
  "MainEnvironment": [{"Index": 0}, {"Index": 1}],
  "Chests": {
    "1": [{"Step": 1, "CoinConsume": 10, "Energy": 5, "Items": "1001_3|1002_2_4|7", "IconPosition": "12", "BuildOffset": "3,4.5",
           "RoleClap": {"PositionY": 2}, "ChestEnergy": 0, "ChestDiamond": 20,
           "Buildings": [{"SlotID": 2, "AnimationType": 1, "OldIdle": "Old"}, {"SlotID": 2, "NewIdle": "New"}]},
          {"Step": 2, "ChestEnergy": 10}, {"Step": 5}],
    "2": 7, "4": [{"Step": 1}]}}, "2": 5})";

TEST(DataConfig, RestaurantsAreChestsOfStepsOfSlots) {
    DataConfig config;
    config.parseRestaurantCfg(rowOf(kRestaurant));
    const MainRestaurantCfg* restaurant = config.getRestaurantCfg(1);
    ASSERT_NE(restaurant, nullptr);
    EXPECT_EQ(config.getRestaurantCfg(2), nullptr);
    EXPECT_EQ(restaurant->getMapSize(), (Size{2400, 5200}));
    EXPECT_EQ(restaurant->getBgs().size(), 1u);
    EXPECT_EQ(restaurant->getCustomers().size(), 1u);
    EXPECT_EQ(restaurant->getEnvironments().size(), 1u);

    const BuildingChestCfg* chest = restaurant->getChestCfg(1);
    // Counts the steps present, 1, 2 and 5, and not the highest number.
    EXPECT_EQ(chest->getTotalStep(), 3);
    // Step 1 names 20 diamonds and zero energy, which gives one reward; the chest energy of step 2
    // is no longer looked at.
    ASSERT_EQ(chest->getRewards().size(), 1u) << "from the first step that names any";
    EXPECT_EQ(chest->getRewards().first()->getType(), kRewardDiamond);

    const RestaurantStepCfg* step = chest->getStepCfg(1);
    // The energy of 5 comes first, then the two items. An item reads as id, level and an optional
    // count, so 1002_2_4 has count 4, and the 7 without a level is dropped.
    ASSERT_EQ(step->getRewards().size(), 3u);
    EXPECT_EQ(step->getRewards().first()->getType(), kRewardEnergy);
    EXPECT_EQ(step->getRewards().last()->getCount(), 4);
    // A text that is not a pair falls back to the zero point.
    EXPECT_EQ(step->getIconPosition(), Vec2());
    EXPECT_EQ(step->getBuildOffset(), (Vec2{3, 4.5f}));
    EXPECT_EQ(step->getBuildScale(), 1);
    // Naming a position is enough to have a clap; the action then takes its default name.
    EXPECT_TRUE(step->hasRoleClap());
    EXPECT_EQ(step->getRoleClap().action, "Clap");
    EXPECT_EQ(step->getSlotCfg(2)->getNewIdle(), "New") << "the later row of a slot holds";
    EXPECT_FALSE(chest->getStepCfg(2)->hasRoleClap());
}

TEST(DataConfig, TheNextStepIsFoundBehindGaps) {
    DataConfig config;
    config.parseRestaurantCfg(rowOf(kRestaurant));
    const MainRestaurantCfg* restaurant = config.getRestaurantCfg(1);
    const BuildingChestCfg* chest = restaurant->getChestCfg(1);
    // Returns the step asked for or the next higher one, and null past the last: 3 leads to 5, 6
    // to nothing.
    EXPECT_EQ(chest->getStepCfgFrom(2)->getStep(), 2);
    EXPECT_EQ(chest->getStepCfgFrom(3)->getStep(), 5);
    EXPECT_EQ(chest->getStepCfgFrom(6), nullptr);
    EXPECT_EQ(restaurant->getChestCfgFrom(0)->getChestID(), 1);
    EXPECT_EQ(restaurant->getChestCfgFrom(2)->getChestID(), 4) << "the second chest has no steps";
    EXPECT_EQ(restaurant->getChestCfgFrom(5), nullptr);
}

TEST(DataConfig, BuildSoundsStandInTheirOrder) {
    const auto soundsOf = [](int version) {
        // A new config for each version, so that sounds of version 2 cannot linger in the result
        // of version 1.
        DataConfig config;
        config.parseRestaurantCfg(rowOf(kRestaurant));
        config.parseRestaurantSoundCfg(rowOf("{\"Version\": " + std::to_string(version) + R"(,
          "SoundFiles": {"1": "restaurant_build_sfx_01", "9": "restaurant_build_sfx_9", "10": "restaurant_build_sfx_09",
                         "31": "restaurant_build_sfx_31", "40": "button_click", "58": "restaurant_build_sfx_58"},
          "Restaurants": {"7": [{"ChestID": 1, "Step": 1}], "1": [{"ChestID": 1, "Step": 9}, {"ChestID": 9},
            {"ChestID": 1, "Step": 1, "Sounds": [
              {"SoundID": 1, "DelayMs": 300}, {"SoundID": 58, "DelayMs": 300}, {"SoundID": 9, "DelayMs": 0},
              {"SoundID": 10, "DelayMs": 1}, {"SoundID": 31, "DelayMs": 1}, {"SoundID": 40, "DelayMs": 1}, {"SoundID": 1}]}]}})"));
        std::vector<std::pair<int, int>> sounds;
        for (const auto& event :
             config.getRestaurantCfg(1)->getChestCfg(1)->getStepCfg(1)->getBuildSoundEvents())
            sounds.emplace_back(event.sound, event.delay);
        return sounds;
    };
    // Sorted by delay; at 300 sound 1 stays before 58, as in the rows. The ids are 2000 plus the
    // sound number. Left out are 10, whose file bears another number, 31, 40, whose file is no
    // build sound, and the last row, which repeats sound 1 without a delay.
    EXPECT_EQ(soundsOf(2), (std::vector<std::pair<int, int>>{{2009, 0}, {2001, 300}, {2058, 300}}));
    EXPECT_TRUE(soundsOf(1).empty());
}

TEST(MergeGuide, StepsReadTheirTargetsAndKeepMovedTiles) {
    // Step a has no number and is found as step 1; the entry c is no object and is skipped.
    MergeGuideCfg* guide = MergeGuideCfg::createWithCfg(rowOf(R"({"GuideID": 7, "Steps": {
      "a": {"GuideActionType": "Drag", "BeganTilePos": "3,5", "EndedTilePos": "x", "BeganGuideItem": "1001_2", "EndedGuideItem": "1001",
            "GuideShop": true, "MaskRects": ["{{1,2},{3,4}}", 5], "MaskTiles": ["1,2", "1"]},
      "b": {"Step": 2, "GuideActionType": "tap", "PositionY": -20, "ShowGuideInfo": false}, "c": 5}})"));
    ASSERT_NE(guide, nullptr);
    MergeGuideStepCfg* step = guide->getGuideStepCfg(1);
    ASSERT_NE(step, nullptr);
    EXPECT_EQ(step->getGuideContentKey(), "MergeGuide_7_1");
    EXPECT_TRUE(step->isDragAction());
    EXPECT_TRUE(step->getBeganTilePos()->isEqual(3, 5));
    EXPECT_EQ(step->getEndedTilePos(), nullptr);
    EXPECT_TRUE(step->hasFixedEndedTilePos()) << "any text fixes it";
    EXPECT_EQ(step->getBeganGuideItemLevel(), 2);
    // An item text without a level is not taken at all, so even the id reads 0.
    EXPECT_EQ(step->getEndedGuideItemID(), 0);
    EXPECT_TRUE(step->isGuideShop());
    EXPECT_TRUE(step->isShowGuideInfo());
    // The bare 5 among the rectangles is skipped, as is the tile text with a single number.
    EXPECT_EQ(step->getMaskRects(), (std::vector{Rect(1, 2, 3, 4)}));
    EXPECT_EQ(step->getMaskTiles().size(), 1u);
    EXPECT_FALSE(step->hasGuidePositionY());
    // The guide hands out its own step and not a copy, so the change is visible through a second
    // lookup. Without a tile the row reads 0.
    step->setBeganTilePos(nullptr);
    EXPECT_EQ(guide->getGuideStepCfg(1)->getBeganTileRow(), 0);

    const MergeGuideStepCfg* second = guide->getGuideStepCfg(2);
    // The action type tap is not recognised and falls back to none, while the rest of the step is
    // still read.
    EXPECT_EQ(second->getGuideActionType(), MergeGuideStepCfg::kActionNone);
    EXPECT_EQ(second->getGuidePositionY(), -20);
    EXPECT_FALSE(second->isShowGuideInfo());
    EXPECT_EQ(guide->getGuideStepCfg(3), nullptr);
    EXPECT_EQ(MergeGuideCfg::createWithCfg(nullptr), nullptr);
}

TEST(EndlessSaleReward, ASavedStepKeepsItsState) {
    // The mark is what the step reports its changes to; creating a step must leave it unset,
    // buying and unlocking must set it.
    const Ptr<tandrel2d::TDCodingMark> mark = make<tandrel2d::TDCodingMark>();
    EndlessSaleReward* step =
        EndlessSaleReward::create(mark, rowOf(R"({"Index": 2, "ProductID": 401, "Rewards": "1_5|3_2"})"));
    EXPECT_FALSE(step->isFree());
    EXPECT_FALSE(mark->isCoderNeed());
    step->didPurchased(step->getRewards());
    step->didUnlocked();
    // Once bought, a step counts as free, even though it has a product.
    EXPECT_TRUE(step->isFree());
    EXPECT_TRUE(mark->isCoderNeed());

    // Starts without table data, so whatever it knows afterwards came through the encoded
    // dictionary.
    EndlessSaleReward* loaded = EndlessSaleReward::create(mark);
    loaded->initWithCoder(TDCoder::decodeDictionaryToObject(TDCoder::getEncodeObjectDictionary(step)));
    EXPECT_EQ(loaded->getIndex(), 2);
    EXPECT_TRUE(loaded->isPurchased());
    EXPECT_FALSE(loaded->isClaimed());
    EXPECT_FALSE(loaded->isLocked());
    ASSERT_EQ(loaded->getRewards().size(), 2u);
    EXPECT_EQ(loaded->getRewards()[1]->getCount(), 2);
}

}  // namespace
