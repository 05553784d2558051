#include "support/MergeTables.h"

#include "config/MergeConfig.h"
#include "data/merge/MergeItemData.h"
#include "support/Tables.h"

namespace {

constexpr char kItems[] = R"([
    {"ItemID": 101, "Type": {"CategoryID": 1, "MaxLevel": 5}, "Levels": [{"RewardValue": 5}, {"Level": 2, "RewardValue": 12}]},
    {"ItemID": 201, "Type": {"CategoryID": 2, "MaxLevel": 3}, "Levels": [{"RewardValue": 5}]},
    {"ItemID": 301, "Type": {"CategoryID": 3, "MaxLevel": 2}, "Levels": [
        {"Box": {"Capacity": 3, "Rule": [{"DropID": 1001, "DropLevel": 2, "Rate": 2}, {"DropID": 1005, "Rate": 1}]}},
        {"Level": 2, "Box": {"Capacity": 5, "Rule": [{"DropID": 1001, "Rate": 1}]}}]},
    {"ItemID": 401, "Type": {"CategoryID": 4, "MaxLevel": 1}, "Levels": [{}]},
    {"ItemID": 402, "Type": {"CategoryID": 4, "MaxLevel": 1}, "Levels": [{}]},
    {"ItemID": 407, "Type": {"CategoryID": 3, "MaxLevel": 2}, "Levels": [
        {"Box": {"Capacity": 2, "UnlockCD": 900, "Rule": [{"DropID": 1001, "Rate": 5}]}}, {"Level": 2}]},
    {"ItemID": 501, "Type": {"CategoryID": 5, "MaxLevel": 3}, "Levels": [
        {"Cookware": {}}, {"Level": 2, "Cookware": {"TimeScale": 50}}, {"Level": 3, "Cookware": {"TimeScale": 25}}]},
    {"ItemID": 601, "Type": {"CategoryID": 6, "MaxLevel": 8}, "Levels": [
        {"Produce": {"Capacity": 1, "MaxCapacity": 5, "ChargeCD": 120,
                     "Rule": [{"DropID": 1001, "Rate": 3}, {"DropID": 1005, "Rate": 1}]}},
        {"Level": 2, "Produce": {"Capacity": 4, "ChargeCD": 120, "Rule": [{"DropID": 1001, "Rate": 1}]}},
        {"Level": 3, "Produce": {"Capacity": 6, "ChargeCD": 0, "Rule": [{"DropID": 1001, "Rate": 1}]}},
        {"Level": 6, "Produce": {"Capacity": 6, "Rule": [{"DropID": 1001, "DropLevel": 8, "Rate": 1}]}},
        {"Level": 7, "Produce": {"Capacity": 1, "ChargeCD": 9000, "Rule": [{"DropID": 1001, "Rate": 1}]}},
        {"Level": 8}]},
    {"ItemID": 701, "Type": {"CategoryID": 6, "MaxLevel": 8}, "Levels": [
        {"Produce": {"ProduceType": 3, "Capacity": 1, "Rule": [{"DropID": 1002, "Rate": 1}]}},
        {"Level": 5, "Produce": {"ProduceType": 5, "Capacity": 1, "Rule": [{"DropID": 1002, "Rate": 1}]}}]},
    {"ItemID": 1001, "Type": {"CategoryID": 7, "Rarity": 1, "MaxLevel": 8}, "Levels": [{"SellPrice": 0}, {"Level": 2, "SellPrice": 1},
        {"Level": 3}, {"Level": 4}, {"Level": 5}, {"Level": 6}, {"Level": 7}, {"Level": 8}]},
    {"ItemID": 1002, "Type": {"CategoryID": 7, "Rarity": 2, "MaxLevel": 8}, "Levels": [{}, {"Level": 2}, {"Level": 5, "Produce": {"ProduceType": 12, "Capacity": 1, "ChargeCD": 5,
                                  "Rule": [{"DropID": 401, "Rate": 1}, {"DropID": 402, "Rate": 1}]}}]},
    {"ItemID": 1005, "Type": {"CategoryID": 7, "Rarity": 1, "MaxLevel": 8}, "Levels": [{}, {"Level": 2}]},
    {"ItemID": 1501, "Type": {"CategoryID": 7, "MaxLevel": 5}, "Levels": [{"SellPrice": 5}, {"Level": 2}]},
    {"ItemID": 2001, "Type": {"CategoryID": 8, "MaxLevel": 2}, "Levels": [{"Dish": {"CookwareID": 501, "CookTime": 600,
        "Recipes": [{"IngredientID": 1001, "IngredientLevel": 2}, {"IngredientID": 1001, "IngredientLevel": 2},
                    {"IngredientID": 1005}]}}]},
    {"ItemID": 2002, "Type": {"CategoryID": 8, "MaxLevel": 2}, "Levels": [{"Dish": {"CookwareID": 501, "CookTime": 60,
        "Recipes": [{"IngredientID": 1001, "IngredientLevel": 2}]}}]},
    {"ItemID": 5002, "Type": {"CategoryID": 11, "MaxLevel": 12}, "Levels": [
        {"Rewards": "4_1_101_1"}, {"Level": 2, "Rewards": "4_1_101_1|4_2_101_2|1_50"}, {"Level": 3}]}
])";

constexpr char kPools[] = R"([{"ItemID": 601, "Levels": [
    {"Level": 2, "Index": 1, "Drops": [{"DropID": 1002, "DropLevel": 1}, {"DropID": 1002, "DropLevel": 2}]},
    {"Level": 2, "Index": 2, "NotInherit": 1, "Drops": [{"DropID": 1005, "DropLevel": 1}]}]}])";

}  // namespace

void MergeTables::SetUpTestSuite() {
    openPack();
    MergeConfig::shareInstance()->parseItemCfg(tableOf(kItems));
    MergeConfig::shareInstance()->parseProduceItemPoolCfg(tableOf(kPools));
    MergeConfig::shareInstance()->parseTilePageCfg(tableOf("[]"));
}

void MergeTables::TearDownTestSuite() { MergeConfig::shareInstance()->init(); }

void MergeTables::SetUp() { setTime("2026-03-02 12:00:00"); }

engine::Ptr<MergeItemData> MergeTables::item(ItemID itemID, int itemLevel) {
    return engine::make<MergeItemData>(itemID, itemLevel);
}
