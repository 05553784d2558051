/*
 * Reads the shared type of an item and the roles a level can have: generator, box, cookware or
 * dish. Generators and boxes build their drop list in a common base class, which adds up the rates
 * while reading; lookups, draws and the canProduceItem tests then work on that list. The values
 * are fixed once constructed, except the type's highest level, which can be set later.
 */
#include "config/MergeItemPartCfg.h"

#include "common/Lists.h"
#include "common/Records.h"
#include "config/Tables.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kDefaultPeriods = 3;  // that a generator stores when its table names no highest charge

}  // namespace

// The highest level is 1 only without a dictionary; when there is one but it lacks "MaxLevel", the
// lookup's own default applies.
MergeItemTypeCfg::MergeItemTypeCfg(ItemID itemID, const TDDictionary* cfg)
    : itemID_(itemID),
      category_(static_cast<ItemCategoryID>(TDDictionary::tryToGetIntValue(cfg, "CategoryID"))),
      rarity_(TDDictionary::tryToGetIntValue(cfg, "Rarity")),
      maxLevel_(cfg ? cfg->tryToGetIntValue("MaxLevel") : 1) {}

MergeDropItemCfg::MergeDropItemCfg(const TDDictionary* cfg)
    : itemID_(TDDictionary::tryToGetIntValue(cfg, "DropID")),
      itemLevel_(TDDictionary::tryToGetIntValue(cfg, "DropLevel", 1)),
      rate_(TDDictionary::tryToGetIntValue(cfg, "Rate")) {}

MergeDropsCfg::MergeDropsCfg(MergeItemTypeCfg* type, int itemLevel, const TDDictionary* cfg)
    : MergeItemBasicCfg(type, itemLevel) {
    // Rates are weights and need not add up to 100: rows with 30 and 10 give a total of 40.
    for (const TDDictionary* row : tableRows(cfg, "Rule")) {
        drops_.append(make<MergeDropItemCfg>(row));
        totalRate_ = addAmounts(totalRate_, drops_.last()->getRate());
    }
}

// Finds a drop whatever its rate, unlike canProduceItem, so one with rate 0 is returned too. Of
// two equal rows the first wins.
MergeDropItemCfg* MergeDropsCfg::getDropItemCfg(ItemID itemID, int itemLevel) const {
    for (MergeDropItemCfg* drop : drops_)
        if (drop->getDropItemID() == itemID && drop->getDropItemLevel() == itemLevel) return drop;
    return nullptr;
}

MergeDropItemCfg* MergeDropsCfg::randomDropItemCfg() const {
    // This skips the draw, so a sole drop with rate 0 still comes, although canProduceItem says
    // false for it.
    if (drops_.size() == 1) return drops_.first();
    return drawByWeight(drops_, [](const MergeDropItemCfg* drop) { return drop->getRate(); });
}

// An empty list gives false.
bool MergeDropsCfg::canProduceItem() const {
    return std::ranges::any_of(drops_, [](const auto* drop) { return drop->getRate() > 0; });
}

bool MergeDropsCfg::canProduceItem(ItemID itemID) const {
    return std::ranges::any_of(
        drops_, [&](const auto* drop) { return drop->getDropItemID() == itemID && drop->getRate() > 0; });
}

bool MergeDropsCfg::canProduceItem(ItemID itemID, int itemLevel) const {
    // One and the same drop has to meet all three conditions; an id from one row and a level from
    // another do not count.
    return std::ranges::any_of(drops_, [&](const auto* drop) {
        return drop->getDropItemID() == itemID && drop->getDropItemLevel() == itemLevel &&
               drop->getRate() > 0;
    });
}

// The default for maxCapacity_ uses capacity_, so capacity_ has to stay declared before it in the
// class. A "Capacity" of 10 without "MaxCapacity" gives a highest charge of 30.
MergeItemProduceCfg::MergeItemProduceCfg(MergeItemTypeCfg* type, int itemLevel, const TDDictionary* cfg)
    : MergeDropsCfg(type, itemLevel, cfg),
      produceType_(static_cast<ItemProduceType>(
          TDDictionary::tryToGetIntValue(cfg, "ProduceType", kProduceRecharging))),
      capacity_(TDDictionary::tryToGetIntValue(cfg, "Capacity")),
      maxCapacity_(TDDictionary::tryToGetIntValue(cfg, "MaxCapacity", kDefaultPeriods * capacity_)),
      chargeCD_(TDDictionary::tryToGetIntValue(cfg, "ChargeCD")) {}

MergeItemBoxCfg::MergeItemBoxCfg(MergeItemTypeCfg* type, int itemLevel, const TDDictionary* cfg)
    : MergeDropsCfg(type, itemLevel, cfg),
      capacity_(TDDictionary::tryToGetIntValue(cfg, "Capacity")),
      unlockCD_(TDDictionary::tryToGetIntValue(cfg, "UnlockCD")) {}

// The table holds percent: 80 becomes 0.8, and a missing value leaves the cook time unchanged. The
// cast comes before the division, as whole numbers would turn 80 / 100 into 0.
MergeItemCookwareCfg::MergeItemCookwareCfg(MergeItemTypeCfg* type, int itemLevel, const TDDictionary* cfg)
    : MergeItemBasicCfg(type, itemLevel),
      timeScale_(static_cast<float>(TDDictionary::tryToGetIntValue(cfg, "TimeScale", 100)) / 100) {}

MergeItemRecipeCfg::MergeItemRecipeCfg(const TDDictionary* cfg)
    : itemID_(TDDictionary::tryToGetIntValue(cfg, "IngredientID")),
      itemLevel_(TDDictionary::tryToGetIntValue(cfg, "IngredientLevel", 1)) {}

MergeItemDishCfg::MergeItemDishCfg(MergeItemTypeCfg* type, int itemLevel, const TDDictionary* cfg)
    : MergeItemBasicCfg(type, itemLevel),
      cookwareID_(TDDictionary::tryToGetIntValue(cfg, "CookwareID")),
      cookTime_(TDDictionary::tryToGetIntValue(cfg, "CookTime")) {
    // Each row is one piece, so a dish that takes two of an ingredient lists it twice.
    for (const TDDictionary* row : tableRows(cfg, "Recipes")) recipes_.append(make<MergeItemRecipeCfg>(row));
}

// With rows for item 5 at level 1, again 5 at level 1, and 6 at level 2, asking for 5 at level 1
// gives 2. Another level of the same item gives 0, since levels are not interchangeable.
int MergeItemDishCfg::getRecipeCount(ItemID itemID, int itemLevel) const {
    return std::ranges::count_if(recipes_, [&](const auto* recipe) {
        return recipe->getItemID() == itemID && recipe->getItemLevel() == itemLevel;
    });
}
