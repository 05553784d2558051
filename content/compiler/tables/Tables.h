#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "compiler/Record.h"
#include "config/EndlessSaleCfg.h"
#include "config/MergeItemPartCfg.h"
#include "config/MissionCfg.h"

namespace pack {

// The configuration tables as the compiler checks them and reckons with them. The game reads the same files
// by rules of its own; what only it needs is read for its form and not kept.
struct Tables {
    struct ItemCount {
        int id = 0;
        int level = 0;
        int count = 1;
        auto operator<=>(const ItemCount&) const = default;
    };
    struct Reward {
        int type = kRewardNone;
        int count = 0;
        ItemCount item;
    };
    using Items = std::vector<ItemCount>;
    using Rewards = std::vector<Reward>;

    struct Drop {
        int id = 0;
        int level = 1;
        int rate = 0;
    };
    struct Produce {
        int type = kProduceRecharging;
        int capacity = 0;  // charges gained each period
        int maxCapacity = 0;
        int period = 0;
        std::vector<Drop> drops;
        bool recharges() const { return canRecharge(type); }
        double yield(int id) const;  // of a tap, counted in items of level 1
    };
    struct Box {
        int capacity = 0;
        std::vector<Drop> drops;
    };
    struct Dish {
        int cookware = 0;
        int seconds = 0;
        Items recipe;
    };
    struct Level {
        int sellPrice = -1;
        std::optional<Produce> produce;
        std::optional<Box> box;
        std::optional<Dish> dish;
        bool cooks = false;
    };
    struct Item {
        int id = 0;
        int category = 0;
        int rarity = 0;
        int maxLevel = 1;
        std::map<int, Level> levels;
    };

    struct Cell {
        int row = 0;  // from 0, row 0 on top
        int column = 0;
        ItemCount item;
        int lock = 0;
        int area = 0;
    };
    struct Pool {
        int generator = 0;
        int level = 0;
        int index = 0;
        std::vector<Drop> drops;
    };
    struct Order {
        int id = 0;
        std::vector<int> after;
        Items items;
        int coins = 0;
        Items rewards;
    };
    struct CookLevel {
        int level = 0;
        int diamonds = 0;
        int energy = 0;
        Items items;
        int flambe = 0;  // the fire boost while it runs, a CombeMode
    };
    struct Price {
        double raw = -1;
        double cook = -1;
    };

    struct Product {
        int id = 0;
        std::string identifier;
        double price = 0;
        bool pays = false;
    };
    struct Step {  // of a list of rewards: sales, events, wheel, passes
        int index = 0;
        int target = 0;  // hits, medals or points
        int product = 0;
        Rewards rewards;
        Rewards premium;
    };
    struct Mission {
        int day = 0;
        int kind = kMissionNone;
        int target = 0;
        int medals = 0;
        Rewards rewards;
    };
    struct Holiday {
        EndlessSaleType type = kEndlessSaleNone;
        int theme = 0;
        std::string start;
        std::string end;
    };

    struct Slot {
        int id = 0;
        int animation = 0;
        int type = 0;
    };
    struct Building {
        int restaurant = 0;
        int chest = 0;
        int step = 0;
        int coins = 0;
        int energy = 0;
        Items items;
        std::vector<Slot> slots;
        int chestEnergy = 0;  // stands at the first step of a chest, paid after its last
    };
    struct Restaurant {
        int idleSpots = 0;
        std::vector<int> customerSlots;
        std::vector<Building> buildings;  // in the order of building
    };
    struct BuildSound {
        int restaurant = 0;
        int chest = 0;
        int step = 0;
        std::vector<int> sounds;
    };

    struct GuideStep {
        int guide = 0;
        int step = 1;
        std::string action;
        std::string from;
        std::string to;
        std::string fromItem;
        std::string toItem;
        int order = 0;
        bool bubble = true;
        bool tapToContinue = false;
        std::vector<std::string> targets;  // the buttons and panels it points at
    };

    std::map<int, Item> items;
    std::vector<std::pair<std::string, ItemCount>> rewardItems;  // that any table pays, with the places
    std::vector<int> rarities;
    std::set<std::pair<int, int>> difficulties;  // the items and levels that have one
    std::vector<Cell> board;
    std::vector<Cell> eventBoard;
    std::vector<Pool> pools;
    std::map<int, std::vector<Order>> orders;
    std::map<int, CookLevel> cookLevels;
    std::map<int, Rewards> starRewards;
    std::map<int, Rewards> rankRewards;
    std::map<int, Price> mainPrices;
    std::map<int, Price> otherPrices;

    std::vector<Product> products;
    std::vector<Step> wheel;
    std::vector<Step> pinatas;
    std::vector<Mission> missions;
    std::vector<Step> missionBoxes;
    std::vector<Step> seasonLevels;
    std::vector<Step> seasonBoxes;
    std::vector<Step> sixStepSale;
    std::vector<Step> threeStepSale;
    std::vector<Holiday> holidays;

    std::map<int, Restaurant> restaurants;
    std::vector<BuildSound> buildSounds;
    std::map<int, std::string> soundFiles;

    std::vector<GuideStep> guides;

    const Level* level(int id, int level) const;
};

// One configuration file, "MergeConfig" for example, with the text of each of its tables.
using TableTexts = std::map<std::string, std::map<std::string, std::string>>;

// Reads all tables; what their form breaks is added to the problems.
Tables readTables(const TableTexts& texts, Problems& problems);

// `id_level[_count]|...`, as orders and steps name items. None when the text has another form.
std::optional<Tables::Items> parseItems(const std::string& text);
// `type_count|...` or `4_count_id_level|...`.
std::optional<Tables::Rewards> parseRewards(const std::string& text);

}  // namespace pack
