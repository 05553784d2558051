/*
 * Turns the JSON texts of the tables into one Tables value and collects what is wrong with them as
 * problems. readTables() gathers the tables of a file under one root record and hands it to the
 * reader of that file, which goes down through nested records and fills its own part of the shared
 * Tables. A bad value is noted and reading goes on, so one run can show many problems. Item
 * rewards are stored with the current place of their record, so the place has to be set before the
 * rewards are read.
 */
#include "compiler/tables/Tables.h"

#include <charconv>
#include <cmath>

#include "config/CookLevelCfg.h"
#include "engine/base/ReleasePool.h"
#include "framework/json/TDJson.h"

namespace pack {
namespace {

using Items = Tables::Items;
using Rewards = Tables::Rewards;

// Gives one part more than there are separators, empty ones included: "1__2" makes "1", "" and
// "2", and an empty text makes one empty part.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::size_t begin = 0;
    for (std::size_t end; (end = text.find(separator, begin)) != std::string::npos; begin = end + 1)
        parts.push_back(text.substr(begin, end - begin));
    parts.push_back(text.substr(begin));
    return parts;
}

// Whole numbers of at least 0 joined by the separator; none when anything else stands there.
std::optional<std::vector<int>> parseNumbers(const std::string& text, char separator) {
    std::vector<int> numbers;
    for (const std::string& part : split(text, separator)) {
        int number = 0;
        const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), number);
        // An empty part or a number too large for int sets the error. "12x" stops before the x,
        // which only the end pointer shows, and a minus sign is accepted by from_chars, so it
        // needs its own test.
        if (error != std::errc() || end != part.data() + part.size() || number < 0) return std::nullopt;
        numbers.push_back(number);
    }
    // Holds at least one number, since split() never answers without a part; parseRewards() relies
    // on that.
    return numbers;
}

// Broken text is reported and becomes an empty list, so the caller can go on reading.
Items itemsOf(Record& record, std::string_view key) {
    const std::string text = record.text(key);
    auto items = parseItems(text);
    if (!items) record.fail("\"" + text + "\" is no list of items");
    return items.value_or(Items());
}

Rewards rewardsOf(Record& record, std::string_view key, Tables& tables) {
    const std::string text = record.text(key);
    auto rewards = parseRewards(text);
    if (!rewards) {
        record.fail("\"" + text + "\" is no list of rewards");
        return {};
    }
    // Item rewards of all tables are also gathered in one list, each with the place it came from.
    for (const Tables::Reward& reward : *rewards)
        if (reward.type == kRewardItem) tables.rewardItems.emplace_back(record.getPlace(), reward.item);
    return *rewards;
}

std::vector<Tables::Drop> dropsOf(Record& record, std::string_view key) {
    std::vector<Tables::Drop> drops;
    record.list(key, [&](Record& drop) {
        drops.push_back({drop.integer("DropID"), drop.integer("DropLevel", 1), drop.integer("Rate")});
    });
    return drops;
}

// Parts have no count of their own, so a recipe that needs two of an ingredient has to list it
// twice.
Tables::Dish readDish(Record& record) {
    Tables::Dish dish{record.integer("CookwareID"), record.integer("CookTime"), {}};
    record.list("Recipes", [&](Record& part) {
        dish.recipe.push_back({part.integer("IngredientID"), part.integer("IngredientLevel", 1), 1});
    });
    return dish;
}

Tables::Level readLevel(Record& record, Tables& tables) {
    Tables::Level level;
    // The fallback of -1 tells a missing price from a price of 0.
    level.sellPrice = record.integer("SellPrice", -1);
    record.integer("RewardValue");
    // The list isn't kept with the level, but the call still reports broken text and gathers the
    // item rewards.
    rewardsOf(record, "Rewards", tables);
    record.object("Produce", [&](Record& produce) {
        const int capacity = produce.integer("Capacity");
        // Without a limit of its own a generator holds three times its capacity: 10 gives 30.
        level.produce = {produce.integer("ProduceType", kProduceRecharging), capacity,
                         produce.integer("MaxCapacity", 3 * capacity), produce.integer("ChargeCD"),
                         dropsOf(produce, "Rule")};
    });
    record.object("Box", [&](Record& box) {
        level.box = {box.integer("Capacity"), dropsOf(box, "Rule")};
        box.integer("UnlockCD");
    });
    record.object("Cookware", [&](Record& cookware) {
        level.cooks = true;
        if (cookware.integer("TimeScale", 100) < 1) cookware.fail("\"TimeScale\" is below 1");
    });
    record.object("Dish", [&](Record& dish) { level.dish = readDish(dish); });
    return level;
}

void readItem(Record& record, Tables& tables) {
    Tables::Item item;
    item.id = record.integer("ItemID");
    // The id has to be read before this, because the places of the item and its levels are named
    // after it.
    record.setPlace("item " + std::to_string(item.id));
    record.object("Type", [&](Record& type) {
        item.category = type.integer("CategoryID");
        item.rarity = type.integer("Rarity");
        item.maxLevel = type.integer("MaxLevel");
    });
    record.list("Levels", [&](Record& entry) {
        const int level = entry.integer("Level", 1);
        entry.setPlace("item " + std::to_string(item.id) + " level " + std::to_string(level));
        // emplace() leaves the first entry in place, so a level that comes again is reported and
        // dropped. The place is set before readLevel(), which stores it with item rewards.
        if (!item.levels.emplace(level, readLevel(entry, tables)).second) entry.fail("stands there twice");
    });
    if (!tables.items.emplace(item.id, item).second) record.fail("stands there twice");
}

std::vector<Tables::Cell> readBoard(Record& root, std::string_view key, int rows, int columns) {
    std::vector<Tables::Cell> cells;
    root.list(key, [&](Record& record) {
        const int row = record.integer("Row");
        record.setPlace(std::string(key) + " row " + std::to_string(row));
        if (row < 1 || row > rows) record.fail("the board has no such row");
        for (int column = 1; column <= columns; ++column) {
            const std::string name = std::to_string(column);
            if (!record.has(name)) continue;
            auto parts = parseNumbers(record.text(name), '_');
            if (!parts || parts->size() < 2 || parts->size() > 4) {
                record.fail("column " + name + " is no item");
                continue;
            }
            // Numbers that were left out become 0, so "1001_3" is read as 1001, 3, 0, 0. Rows and
            // columns count from 1 in the table but from 0 in the cell.
            parts->resize(4);
            cells.push_back({row - 1, column - 1, {(*parts)[0], (*parts)[1], 1}, (*parts)[2], (*parts)[3]});
        }
    });
    return cells;
}

std::map<int, Tables::Price> readPrices(Record& root, std::string_view key) {
    std::map<int, Tables::Price> prices;
    root.list(key, [&](Record& row) {
        // A missing price becomes -1, so it can't be taken for a price of 0. A level that is
        // listed again replaces the earlier row.
        prices[row.integer("Level")] = {row.number("RawPrices", -1), row.number("CookPrices", -1)};
    });
    return prices;
}

void readOrders(Record& root, Tables& tables) {
    root.numbered("MergeOrderCfg", [&](int level, Record& record) {
        Tables::Order order;
        order.id = record.integer("ID");
        record.setPlace("order " + std::to_string(order.id) + " of level " + std::to_string(level));
        if (record.has("PreIDs")) {
            const auto ids = parseNumbers(record.text("PreIDs"), '_');
            if (!ids) record.fail("\"PreIDs\" holds something that is no number");
            // Broken ids leave the order without any that come before it, once the problem is
            // noted.
            order.after = ids.value_or(std::vector<int>());
        }
        // The range starts at 0, so 0 passes besides the numbers 1 to 8.
        if (const int role = record.integer("RoleIDs"); role < 0 || role > 8)
            record.fail("there are 8 customers");
        order.items = itemsOf(record, "OrderItems");
        order.coins = record.integer("RewardCoins");
        order.rewards = itemsOf(record, "RewardItems");
        // Orders keep the sequence of the table within their level, and reckonSeason() serves them
        // in it.
        tables.orders[level].push_back(order);
    });
    root.list("CookLevel", [&](Record& record) {
        Tables::CookLevel level;
        level.level = record.integer("CookLevel");
        record.setPlace("cook level " + std::to_string(level.level));
        level.diamonds = record.integer("Diamonds");
        level.energy = record.integer("Energy");
        level.items = itemsOf(record, "Items");
        level.flambe = record.integer("FlambeMode");
        // The modes are taken as one unbroken range, so a constant added beyond these two needs a
        // new bound here.
        if (level.flambe < CookLevelCfg::kCombeNone || level.flambe > CookLevelCfg::kCombeFiveFire)
            record.fail("no such \"FlambeMode\"");
        if (!tables.cookLevels.emplace(level.level, level).second) record.fail("stands there twice");
    });
}

void readDifficulties(Record& root, Tables& tables) {
    root.list("MergeItemDifficulty", [&](Record& record) {
        const int id = record.integer("ItemID");
        // What is kept is which levels of an item have a difficulty above 0, not how high it is.
        for (int level = 1; level <= 15; ++level)
            if (record.integer("Lv" + std::to_string(level)) > 0) tables.difficulties.emplace(id, level);
    });
    // Summed over all rows, because a single rate may be 0: rates of 0, 0 and 5 pass, three zeros
    // fail.
    int rates = 0;
    root.numbered("MergeOrderDifficulty", [&](int, Record& record) {
        record.integer("Option");
        rates += record.integer("Rate");
        // The lower number comes first: "10_20" and "10_10" pass, "20_10" doesn't. The count is
        // tested before the two are compared, since either could be absent.
        const auto range = parseNumbers(record.text("ItemDifficulty"), '_');
        if (!range || range->size() != 2 || (*range)[0] > (*range)[1])
            record.fail("no range of difficulties");
    });
    if (rates < 1) root.fail("no \"Rate\" of MergeOrderDifficulty is above 0");
}

void readMergeConfig(Record& root, Tables& tables) {
    root.list("MergeItemRarity", [&](Record& record) {
        tables.rarities.push_back(record.integer("RarityID"));
        for (int level = 1; level <= 15; ++level)
            for (const char* price : {"OrderLv", "StoreLv"}) record.integer(price + std::to_string(level));
    });
    root.list("MergeItemCfg", [&](Record& record) { readItem(record, tables); });
    // The sizes are rows, then columns. readBoard() reports a row beyond them, but never looks for
    // a column beyond them.
    tables.board = readBoard(root, "MergeTilePage", 9, 7);
    tables.eventBoard = readBoard(root, "MiniMergeTilePage", 8, 6);
    root.list("ProduceItemPool", [&](Record& record) {
        const int generator = record.integer("ItemID");
        record.list("Levels", [&](Record& pool) {
            pool.integer("NotInherit");
            std::vector<Tables::Drop> drops;
            pool.list("Drops", [&](Record& drop) {
                // No rate is read for the drops of a pool, so they all weigh the same with 1.
                drops.push_back({drop.integer("DropID"), drop.integer("DropLevel", 1), 1});
            });
            tables.pools.push_back({generator, pool.integer("Level"), pool.integer("Index"), drops});
        });
    });
    readOrders(root, tables);
    readDifficulties(root, tables);
    root.object("LeaderboardCfg", [&](Record& record) {
        const auto read = [&](std::string_view key, std::map<int, Rewards>& into) {
            record.object(key, [&](Record& rewards) {
                // Only numbers that are there enter the map, so a missing one is absent and not an
                // empty list.
                for (int number = 1; number <= 10; ++number)
                    if (rewards.has(std::to_string(number)))
                        into[number] = rewardsOf(rewards, std::to_string(number), tables);
            });
        };
        read("StarRewards", tables.starRewards);
        read("RankRewards", tables.rankRewards);
    });
    tables.mainPrices = readPrices(root, "MainIngredientPrices");
    tables.otherPrices = readPrices(root, "SubIngredientPrices");
}

void readSeasonPass(Record& root, Tables& tables) {
    root.object("SeasonPassCfg", [](Record& record) {
        // The fallback stands in for a missing key and has to reach the limit itself:
        // "UnlockLevel" falls back to 8 and must be at least 1.
        const auto atLeast = [&](std::string_view key, int least, int fallback) {
            if (record.integer(key, fallback) < least) record.fail("\"" + std::string(key) + "\" is too low");
        };
        atLeast("UnlockLevel", 1, 8);
        atLeast("OrderBaseProgressAfterIndex7", 1, 4);
        atLeast("SuperOrderExtraProgress", 0, 1);
        atLeast("PurchaseEnergy", 0, 150);
        atLeast("PurchaseExp", 0, 10);
        const auto points = parseNumbers(record.text("OrderBaseProgress"), ',');
        // parseNumbers() refuses negative numbers, so looking for 0 is enough to know that all are
        // above it.
        if (!points || points->size() != 7 || std::ranges::count(*points, 0))
            record.fail("\"OrderBaseProgress\" needs 7 numbers above 0");
    });
    root.list("SeasonPassLevelCfg", [&](Record& record) {
        tables.seasonLevels.push_back({record.integer("Level"), record.integer("Target"), 0,
                                       rewardsOf(record, "FreeRewards", tables),
                                       rewardsOf(record, "PremiumRewards", tables)});
    });
    root.list("SeasonPassEndlessBoxCfg", [&](Record& record) {
        // Only one list of rewards is read for a box; the numbers stay 0 and the last list stays
        // empty.
        tables.seasonBoxes.push_back({0, 0, 0, rewardsOf(record, "Reward", tables), {}});
    });
}

void readBaseConfig(Record& root, Tables& tables) {
    root.list("IAPProductCfg", [&](Record& record) {
        Tables::Product product{record.integer("ID"), record.text("Identifier"), record.number("Price_USD"),
                                false};
        record.setPlace("product " + std::to_string(product.id));
        record.text("Name");
        record.flag("IsConsumable");
        record.integer("Discount");
        // The operator |= evaluates its right side even when something was found already. With ||
        // the later keys would go unread, and the item rewards below would not be gathered.
        for (const char* reward : {"Coins", "Diamonds", "Energy", "CookBoost"})
            product.pays |= record.integer(reward) > 0;
        product.pays |= !rewardsOf(record, "Rewards", tables).empty();
        tables.products.push_back(product);
    });
    // An empty name for the target means that none is read, and the step keeps its default. A step
    // without "ProductID" keeps its default product in the same way.
    const auto readSteps = [&](std::string_view key, std::string_view index, std::string_view target) {
        std::vector<Tables::Step> steps;
        root.list(key, [&](Record& record) {
            Tables::Step step;
            step.index = record.integer(index);
            if (!target.empty()) step.target = record.integer(target);
            if (record.has("ProductID")) step.product = record.integer("ProductID");
            step.rewards = rewardsOf(record, "Rewards", tables);
            steps.push_back(step);
        });
        return steps;
    };
    tables.wheel = readSteps("VideoSpinReward", "ID", "");
    tables.pinatas = readSteps("PinataPartyCfg", "Step", "Count");
    tables.missionBoxes = readSteps("MissionBoxCfg", "Step", "Medals");
    tables.sixStepSale = readSteps("EndlessSaleCfg_6X", "Index", "");
    tables.threeStepSale = readSteps("EndlessSaleCfg_3X", "Index", "");
    root.numbered("MissionCfg", [&](int day, Record& record) {
        tables.missions.push_back({day, record.integer("MissionID"), record.integer("Target"),
                                   record.integer("Medal"), rewardsOf(record, "Reward", tables)});
    });
    readSeasonPass(root, tables);
    root.list("EndlessSaleHolidayCfg", [&](Record& record) {
        tables.holidays.push_back({static_cast<EndlessSaleType>(record.integer("SaleType")),
                                   record.integer("ID"), record.text("StartDate"), record.text("EndDate")});
    });
}

// The values are read but not kept; a missing scale counts as 1.
void readPlace(Record& record) {
    for (const char* key : {"PositionX", "PositionY"}) record.number(key);
    record.number("Scale", 1);
    record.integer("ZOrder");
}

void readBuilding(int restaurant, int chest, Record& record, Tables::Restaurant& into) {
    Tables::Building building{restaurant,
                              chest,
                              record.integer("Step"),
                              record.integer("CoinConsume"),
                              record.integer("Energy"),
                              itemsOf(record, "Items"),
                              {}};
    record.setPlace("restaurant " + std::to_string(restaurant) + " chest " + std::to_string(chest) +
                    " step " + std::to_string(building.step));
    building.chestEnergy = record.integer("ChestEnergy");
    record.integer("ChestDiamond");
    record.number("BuildScale", 1);
    for (const char* key : {"IconPosition", "BuildOffset"}) {
        const std::string point = record.text(key);
        float x = 0, y = 0;
        char rest = 0;
        // The %c catches whatever follows the second number: "1.5,2" fills two values, "1.5,2x"
        // three and "1.5" one, so only a result of exactly 2 is a point.
        if (std::sscanf(point.c_str(), "%f,%f%c", &x, &y, &rest) != 2)
            record.fail("\"" + point + "\" is no point");
    }
    record.object("RoleClap", [](Record& role) {
        readPlace(role);
        role.text("Action");
    });
    record.list("Buildings", [&](Record& slot) {
        building.slots.push_back(
            {slot.integer("SlotID"), slot.integer("AnimationID"), slot.integer("AnimationType")});
        for (const char* name : {"OldIdle", "Renovate", "NewIdle"}) slot.text(name);
        readPlace(slot);
    });
    // The order of reading is kept because reckonSeason() builds in it and takes a following step
    // 1 as the start of a new chest. The building is moved away here, so it can't be used after
    // this.
    into.buildings.push_back(std::move(building));
}

void readRestaurantConfig(Record& root, Tables& tables) {
    root.numbered("RestaurantCfg", [&](int id, Record& record) {
        // The first record of an id makes the restaurant, and it stays in the tables even when
        // problems are found below. Further records with that id add to the same one.
        Tables::Restaurant& restaurant = tables.restaurants[id];
        if (record.number("Width") < 1620 || record.number("Height") < 3888)
            record.fail("the map is too small");
        record.list("Bgs", [](Record& tile) {
            tile.integer("SpriteID");
            for (const char* key : {"PositionX", "PositionY", "AnchorX", "AnchorY"}) tile.number(key);
            tile.integer("ZOrder");
        });
        record.list("RoleIdle", [&](Record& spot) {
            readPlace(spot);
            // Of the idle spots only their number is kept, while the customers' spots below keep
            // their animation ids.
            ++restaurant.idleSpots;
        });
        record.list("Customer", [&](Record& spot) {
            restaurant.customerSlots.push_back(spot.integer("AnimationID"));
            readPlace(spot);
        });
        record.list("MainEnvironment", [](Record& environment) {
            environment.integer("Index");
            environment.integer("ZOrder");
        });
        record.numbered("Chests",
                        [&](int chest, Record& step) { readBuilding(id, chest, step, restaurant); });
    });
    root.object("RestaurantSoundCfg", [&](Record& record) {
        if (record.integer("Version") != 2) record.fail("only \"Version\" 2 has sounds");
        record.numbered("Restaurants", [&](int id, Record& step) {
            Tables::BuildSound sound{id, step.integer("ChestID"), step.integer("Step"), {}};
            step.list("Sounds", [&](Record& entry) {
                sound.sounds.push_back(entry.integer("SoundID"));
                // The fallback of -1 lets a missing delay fail the same test as a negative one; 0
                // passes.
                if (entry.integer("DelayMs", -1) < 0) entry.fail("\"DelayMs\" is missing or below 0");
            });
            tables.buildSounds.push_back(sound);
        });
        record.object("SoundFiles", [&](Record& files) {
            // The keys are numbers written as text, so they are tried one after the other from 1
            // to 99, and gaps are skipped.
            for (int number = 1; number < 100; ++number)
                if (files.has(std::to_string(number)))
                    tables.soundFiles[number] = files.text(std::to_string(number));
        });
    });
}

// readGuides() asks for each of these flags and keeps the names of those that are set, in this
// order. A new target has to be added here to reach a step.
constexpr const char* kGuideTargets[] = {
    "GuideBuilding",      "GuideTempInventory",   "GuideInventory",       "GuideBoardFull",
    "GuideShop",          "GuideEnergyBoost",     "GuideMergeButton",     "GuideOrderItemNode",
    "GuideItemInfoAlert", "GuideItemInfoPanel",   "GuideCookButton",      "GuideSpeedUpCook",
    "GuideSkipCoolDown",  "GuideFlambeModePanel", "GuideTaskAlertButton", "GuideFreeEnergy",
    "GuideStoreDailyBox", "GuideNewItem"};

void readGuides(Record& root, Tables& tables) {
    root.numbered("MergeGuide", [&](int guide, Record& record) {
        Tables::GuideStep step;
        step.guide = guide;
        step.step = record.integer("Step", 1);
        record.setPlace("guide " + std::to_string(guide) + " step " + std::to_string(step.step));
        step.action = record.text("GuideActionType");
        step.from = record.text("BeganTilePos");
        step.to = record.text("EndedTilePos");
        step.fromItem = record.text("BeganGuideItem");
        step.toItem = record.text("EndedGuideItem");
        step.order = record.integer("GuideOrderID");
        // A missing key means true here, so a step has to switch its bubble off explicitly.
        step.bubble = !record.has("ShowGuideInfo") || record.flag("ShowGuideInfo");
        step.tapToContinue = record.flag("TapToContinue");
        record.number("PositionY");
        record.texts("MaskRects");
        record.texts("MaskTiles");
        for (const char* target : kGuideTargets)
            if (record.flag(target)) step.targets.push_back(target);
        tables.guides.push_back(step);
    });
}

}  // namespace

// Answers how many units of level 1 a tap brings on average. With a rate of 3 for level 1, a rate
// of 1 for level 2 and a rate of 4 for another id, that is (3 * 1 + 1 * 2) / 8 = 0.625. When the
// rates add up to 0 it answers 0 instead of dividing.
double Tables::Produce::yield(int id) const {
    double total = 0;
    double units = 0;
    for (const Drop& drop : drops) {
        total += drop.rate;
        if (drop.id == id) units += drop.rate * std::exp2(drop.level - 1);
    }
    return total > 0 ? units / total : 0;
}

// The pointer leads into these tables and holds only as long as they do. An unknown id and an
// unknown level both answer null, so callers can't tell them apart.
const Tables::Level* Tables::level(int id, int level) const {
    const auto item = items.find(id);
    if (item == items.end()) return nullptr;
    const auto found = item->second.levels.find(level);
    return found == item->second.levels.end() ? nullptr : &found->second;
}

std::optional<Items> parseItems(const std::string& text) {
    Items items;
    // Tested before the split, which would make one empty part out of it and so turn an empty list
    // into a broken one.
    if (text.empty()) return items;
    for (const std::string& part : split(text, '|')) {
        const auto numbers = parseNumbers(part, '_');
        if (!numbers || numbers->size() < 2 || numbers->size() > 3) return std::nullopt;
        // The count may be left out: "1001_2" is one item of level 2, "1001_2_3" is three of them.
        items.push_back({(*numbers)[0], (*numbers)[1], numbers->size() == 3 ? (*numbers)[2] : 1});
    }
    return items;
}

std::optional<Rewards> parseRewards(const std::string& text) {
    Rewards rewards;
    if (text.empty()) return rewards;
    // A single "|" anywhere makes it the separator, otherwise ";" is. A text that mixes both
    // fails, because parseNumbers() then meets the other sign inside a part.
    for (const std::string& part : split(text, text.find('|') == std::string::npos ? ';' : '|')) {
        const auto numbers = parseNumbers(part, '_');
        // An item reward has four numbers, which are type, count, id and level; the others have
        // only type and count. The first number is looked at only when the part could be parsed.
        const std::size_t expected = numbers && numbers->front() == kRewardItem ? 4 : 2;
        if (!numbers || numbers->size() != expected) return std::nullopt;
        Tables::Reward reward{(*numbers)[0], (*numbers)[1], {}};
        // One unknown type or a count of 0 refuses the whole list, not just this reward.
        if (reward.type < kRewardCoin || reward.type > kRewardSeasonPassExp || reward.count < 1)
            return std::nullopt;
        if (reward.type == kRewardItem) reward.item = {(*numbers)[2], (*numbers)[3], reward.count};
        rewards.push_back(reward);
    }
    return rewards;
}

Tables readTables(const TableTexts& texts, Problems& problems) {
    // Declared before anything is parsed, so it outlives the root dictionaries and the records
    // that read them.
    engine::ReleasePool pool;
    Tables tables;
    // The map sorts by name, so BaseConfig is read first and RestaurantConfig last, whatever their
    // order here. Problems and gathered item rewards follow that order.
    const std::map<std::string, void (*)(Record&, Tables&)> readers = {
        {"MergeConfig", readMergeConfig},
        {"BaseConfig", readBaseConfig},
        {"RestaurantConfig", readRestaurantConfig},
        {"MergeGuide", readGuides}};
    for (const auto& [file, read] : readers) {
        const auto found = texts.find(file);
        // The part of the tables that belongs to a missing file stays empty, and the other files
        // are still read.
        if (found == texts.end()) {
            problems.push_back(file + ": all its tables are missing");
            continue;
        }
        auto* root = tandrel2d::TDDictionary::create();
        for (const auto& [table, text] : found->second) {
            // A table has to be an array or a dictionary. Other JSON, such as a lone number, is
            // reported like text that can't be parsed, and the reader then runs without that
            // table.
            const auto* json = tandrel2d::TDJson::parseJson(text, false);
            if (json && json->isArray()) root->set(json->arrayValue(), table);
            else if (json && json->isDictionary()) root->set(json->dictionaryValue(), table);
            else problems.push_back(file + "/" + table + ": no sound JSON");
        }
        Record record(*root, file, problems);
        read(record, tables);
        record.finish();
    }
    return tables;
}

}  // namespace pack
