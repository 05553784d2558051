/*
 * Builds an item with its levels from a table and answers what each level is worth, drops or
 * cooks. The group makes the shared type first, then an item for each row of "Levels", which in
 * turn makes the parts its row describes. Prices are not stored here but looked up in MergeConfig
 * by rarity and level at each call, so the rarities have to be there by then. Questions about
 * drops all go through one list, taken from the generator part or else from the box part.
 */
#include "config/MergeItemCfg.h"

#include "common/Lists.h"
#include "config/MergeConfig.h"
#include "config/Tables.h"
#include "engine/base/Create.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// A part of a level, when the table has it.
template <class Part>
Ptr<Part> readPart(const MergeItemCfg& item, const TDDictionary* cfg, const char* key) {
    // This runs in the item's initialiser list, while its own members are still being set. Only
    // the base class is complete, so nothing but the type and the level may be read from the item
    // here.
    const TDDictionary* part = TDDictionary::tryToGetDictionaryValue(cfg, key);
    return part ? make<Part>(item.getItemTypeCfg(), item.getItemLevel(), part) : nullptr;
}

}  // namespace

// A missing "SellPrice" becomes -1 and not 0, which keeps 0 free as a price that a table can name.
MergeItemCfg::MergeItemCfg(MergeItemTypeCfg* type, const TDDictionary* cfg)
    : MergeItemBasicCfg(type, TDDictionary::tryToGetIntValue(cfg, "Level", 1)),
      width_(TDDictionary::tryToGetIntValue(cfg, "Width", 1)),
      height_(TDDictionary::tryToGetIntValue(cfg, "Height", 1)),
      sellPrice_(TDDictionary::tryToGetIntValue(cfg, "SellPrice", -1)),
      rewardValue_(TDDictionary::tryToGetIntValue(cfg, "RewardValue")),
      rewards_(Reward::parseRewards(tableText(cfg, "Rewards"))),
      produce_(readPart<MergeItemProduceCfg>(*this, cfg, "Produce")),
      cookware_(readPart<MergeItemCookwareCfg>(*this, cfg, "Cookware")),
      dish_(readPart<MergeItemDishCfg>(*this, cfg, "Dish")),
      box_(readPart<MergeItemBoxCfg>(*this, cfg, "Box")) {}

const MergeItemRarityCfg* MergeItemCfg::rarityCfg() const {
    return MergeConfig::shareInstance()->getItemRarityCfg(getItemRarity());
}

// Two items of equal rarity and level pay the same, whatever their ids. The three getters below
// work in the same way.
int MergeItemCfg::getCashReward() const {
    const MergeItemRarityCfg* rarity = rarityCfg();
    return rarity ? rarity->getOrderCash(getItemLevel()) : 0;
}

int MergeItemCfg::getStoreCoins() const {
    const MergeItemRarityCfg* rarity = rarityCfg();
    return rarity ? rarity->getStoreCoins(getItemLevel()) : 0;
}

int MergeItemCfg::getBubbleRate() const {
    const MergeItemRarityCfg* rarity = rarityCfg();
    return rarity ? rarity->getBubbleRate(getItemLevel()) : 0;
}

int MergeItemCfg::getBubbleDiamonds() const {
    const MergeItemRarityCfg* rarity = rarityCfg();
    return rarity ? rarity->getBubbleDiamonds(getItemLevel()) : 0;
}

// The ids decide, not kCategoryBooster: an item of that category counts only if it is listed here.
bool MergeItemCfg::isItemBoost() const {
    switch (getItemID()) {
        case kItemCapacityBubble:
        case kItemDailyBox:
        case kItemRainbow:
        case kItemScissors:
        case kItemClock: return true;
        default: return false;
    }
}

const MergeDropsCfg* MergeItemCfg::drops() const {
    // If a level has both parts, the generator hides the box's drops. With neither the result is
    // null, which callers check.
    if (produce_) return produce_;
    return box_;
}

Vector<MergeDropItemCfg*> MergeItemCfg::getDropItemCfgs() const {
    return drops() ? drops()->getDropItemCfgs() : Vector<MergeDropItemCfg*>();
}

// If this level drops an item at levels 1 and 2 and `other` only at level 1, the level 2 drop is
// returned. A drop that `other` lists with rate 0 counts as new. Without `other` the list is
// empty, not full.
Vector<MergeDropItemCfg*> MergeItemCfg::getNewDropItemCfgs(const MergeItemCfg* other) const {
    Vector<MergeDropItemCfg*> added;
    if (!other) return added;
    for (MergeDropItemCfg* drop : getDropItemCfgs())
        if (!other->canProduceItem(drop->getDropItemID(), drop->getDropItemLevel())) added.append(drop);
    return added;
}

MergeItemGroupCfg::MergeItemGroupCfg(const TDDictionary* cfg)
    : type_(make<MergeItemTypeCfg>(TDDictionary::tryToGetIntValue(cfg, "ItemID"),
                                   TDDictionary::tryToGetDictionaryValue(cfg, "Type"))) {
    // All levels share the one type object, so a later setMaxLevel on it shows in each of them.
    for (const TDDictionary* row : tableRows(cfg, "Levels")) {
        const Ptr<MergeItemCfg> item = make<MergeItemCfg>(type_, row);
        levels_.insert(item->getItemLevel(), item);
    }
}

template <class Matches>
int MergeItemGroupCfg::firstLevel(Matches matches) const {
    // The scan does not rely on the map's order. 0 means nothing found yet: if levels come as 3,
    // 1, 2 and only 2 and 3 match, 3 is taken first and then replaced by 2. Levels above the
    // highest one are ignored, even when the table has them.
    int first = 0;
    for (const auto& [level, item] : levels_)
        if (level >= 1 && level <= getMaxLevel() && (first == 0 || level < first) && matches(item.get()))
            first = level;
    return first;
}

int MergeItemGroupCfg::getMinProduceLevel() const {
    // The category is asked first, so a group of another category gives 0 even if one of its
    // levels has drops.
    if (getCategoryID() != kCategoryBox && getCategoryID() != kCategoryProduce) return 0;
    return firstLevel([](const MergeItemCfg* item) { return item->canProduceItem(); });
}

int MergeItemGroupCfg::getMinProduceLevel(ItemID itemID) const {
    if (getCategoryID() != kCategoryBox && getCategoryID() != kCategoryProduce) return 0;
    return firstLevel([&](const MergeItemCfg* item) { return item->canProduceItem(itemID); });
}

int MergeItemGroupCfg::getMinCookLevel() const {
    if (getCategoryID() != kCategoryCookware) return 0;
    return firstLevel([](const MergeItemCfg* item) { return item->canCookItem(); });
}

void MergeItemGroupCfg::addProduceItemID(ItemID itemID) { addOnce(produceItemIDs_, itemID); }
