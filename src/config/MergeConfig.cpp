/*
 * Loads the tables of the merge game from one encrypted file and answers questions about items,
 * prices, orders and levels from them. decrypt() hands each table to its own parse method, which
 * builds records and keeps them by ID or level. The item table is also worked through a second
 * time, to link products with the generators that drop them and to build lists by category and by
 * cookware. Most getters are short lookups on top of getItemGroupCfg() and getItemCfg(), and the
 * prices fall back to constants or a formula where the tables give none. The board sizes come from
 * initConfig(), not from loading, and are 0 until it has run.
 */
#include "config/MergeConfig.h"

#include <cmath>

#include "common/Design.h"
#include "common/Lists.h"
#include "common/Times.h"
#include "config/Tables.h"
#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "framework/AppConstants.h"
#include "framework/coding/TDKeyedArchiver.h"
#include "framework/value/ValueCast.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kFile = "Config/MergeConfig.bin";

constexpr float kTileSize = 216, kBoardBorder = 32;  // design units
constexpr int kMiniMergeWidth = 6, kMiniMergeHeight = 8;

// Slots below this one cost nothing.
constexpr int kFirstPricedSlot = 7;  // of the inventory

// Store prices of items whose rarity has none.
constexpr int kChefParcelCoins = 20, kDailyBoxCoins = 0, kRainbowCoins = 100;

constexpr int kCommonBubbleDiamonds = 8, kRareBubbleDiamonds = 12;  // a level

constexpr int kLowestOrderedLevel = 3;  // of what main generators drop

// Both ends belong to the range, as getOrderItemLevels() compares with >= and <=.
std::pair<int, int> difficultyRange(OrderDifficulty difficulty) {
    switch (difficulty) {
        case kOrderDifficultyEasy: return {kMergeItemDifficultyEasyMin, kMergeItemDifficultyEasyMax};
        case kOrderDifficultyNormal: return {kMergeItemDifficultyNormalMin, kMergeItemDifficultyNormalMax};
        case kOrderDifficultyHard: return {kMergeItemDifficultyHardMin, kMergeItemDifficultyHardMax};
        default: return {0, 0};
    }
}

// The last digit of the ID plus 8 for each level, for items that no table or constant prices: item
// 601 at level 3 costs 1 + 24 = 25.
int priceOfItsOwn(ItemID itemID, int itemLevel) { return itemID % 10 + itemLevel * 8; }

// Rounded up, so that any time left costs at least 1 at a positive rate: 3 seconds at a rate of
// 0.5 make 1.5 and cost 2. A timer that has run out costs nothing, and saturate keeps a huge
// product within int.
int timerPrice(float seconds, float rate) {
    return seconds <= 0 ? 0 : saturate<int>(std::ceil(seconds * rate));
}

}  // namespace

// The static is set once, after init() has run, so callers get the tables already read. Nothing
// that init() reaches may call shareInstance() itself: entering the initialisation of a static
// again while it runs is undefined behaviour. Such code has to be given the config or wait until
// loading is over.
MergeConfig* MergeConfig::shareInstance() {
    static MergeConfig* const config = [] {
        auto* loaded = new MergeConfig;  // never destroyed: records may look here to the end
        loaded->init();
        return loaded;
    }();
    return config;
}

// True even if the file could not be read: decrypt() only logs that, and the getters then answer
// from whatever was loaded before, or with null, 0 and empty lists.
bool MergeConfig::init() {
    decrypt();
    return true;
}

// Kept apart from init() because design() depends on the screen, which the tables do not. Call it
// before anything is laid out by the tile size.
void MergeConfig::initConfig() {
    tileSize_ = design(kTileSize);
    boardBorder_ = design(kBoardBorder);
}

double MergeConfig::getNowTimestamp(bool isLocal) const { return isLocal ? deviceTime() : serverTime(); }

// --- Reading the tables.

void MergeConfig::decrypt() {
    const TDDictionary* tables = TDKeyedArchiver::unarchiveDictionaryWithFile(kFile, kGameEncryptKey);
    // Leaves before the first parse method, so a failed second load does not touch the tables of
    // the first.
    if (!tables) {
        log(std::string(kFile) + " is missing or damaged");
        return;
    }
    // The leaderboard is the one record made from three tables at once.
    parseLeaderboardCfg(tables->tryToGetDictionaryValue("LeaderboardCfg"),
                        tables->tryToGetArrayValue("MainIngredientPrices"),
                        tables->tryToGetArrayValue("SubIngredientPrices"));
    parseItemRarity(tables->tryToGetArrayValue(kConfigKey_MergeItemRarity));
    parseItemCfg(tables->tryToGetArrayValue(kConfigKey_MergeItemCfg));
    parseTilePageCfg(tables->tryToGetArrayValue(kConfigKey_MergeTilePage));
    parseMiniMergeTilePageCfg(tables->tryToGetArrayValue(kConfigKey_MiniMergeTilePage));
    parseItemDifficulty(tables->tryToGetArrayValue(kConfigKey_MergeItemDifficulty));
    parseProduceItemPoolCfg(tables->tryToGetArrayValue(kConfigKey_ProduceItemPool));
    parseOrderDifficulty(tables->tryToGetDictionaryValue(kConfigKey_MergeOrderDifficulty));
    parseOrderCfg(tables->tryToGetDictionaryValue(kConfigKey_MergeOrderCfg));
    parseOrderCookLevelCfg(tables->tryToGetArrayValue(kConfigKey_CookLevelCfg));
}

void MergeConfig::parseLeaderboardCfg(const TDDictionary* cfg, const TDArray* mainPrices,
                                      const TDArray* subPrices) {
    leaderboard_ = make<LeaderboardCfg>(cfg, mainPrices, subPrices);
}

void MergeConfig::parseItemRarity(const TDArray* table) {
    for (const TDDictionary* row : tableRows(table)) {
        const Ptr<MergeItemRarityCfg> rarity = make<MergeItemRarityCfg>(row);
        rarities_.insert(rarity->getItemRarity(), rarity);
    }
}

void MergeConfig::parseItemCfg(const TDArray* table) {
    // Checked before the clear, so that a missing table keeps the items that are there. The other
    // methods that clear their records first do the same.
    if (!table) return;
    itemGroups_.clear();
    for (const TDDictionary* row : tableRows(table)) {
        const Ptr<MergeItemGroupCfg> group = make<MergeItemGroupCfg>(row);
        itemGroups_.insert(group->getItemID(), group);
    }
    // Both steps need the complete map: a generator may drop an item whose row comes after its
    // own, and linking inside the loop above would miss it.
    linkGenerators();
    sortItems();
}

// Writes each link in both directions: the product learns its generator, the generator lists its
// product. getItemProduceByGroupCfg() and all that builds on it, such as bubble prices and order
// levels, depend on these links.
void MergeConfig::linkGenerators() {
    for (const auto& [generatorID, generator] : itemGroups_) {
        for (const auto& [level, item] : generator->getItemCfgs()) {
            if (!item->isItemProduce()) continue;
            // A product comes up again for every level that drops it, so both setters below must
            // bear being called repeatedly with the same IDs.
            for (const MergeDropItemCfg* drop : item->getDropItemCfgs()) {
                MergeItemGroupCfg* product = getItemGroupCfg(drop->getDropItemID());
                // A drop that the item table does not know is left out, which keeps its ID off the
                // generator's list.
                if (!product) continue;
                product->setProduceByItemID(generatorID);
                generator->addProduceItemID(product->getItemID());
            }
        }
    }
}

// Builds both lists anew from itemGroups_. Without the clears a second load would enter every item
// and dish twice.
void MergeConfig::sortItems() {
    itemIDsByCategory_.clear();
    dishesByCookware_.clear();
    for (const auto& [itemID, group] : itemGroups_) {
        itemIDsByCategory_[group->getCategoryID()].push_back(itemID);
        for (const auto& [level, item] : group->getItemCfgs())
            if (MergeItemDishCfg* dish = item->getDishCfg())
                dishesByCookware_[dish->getCookwareItemID()].append(dish);
    }
    // getCollectionItemIDsByType() promises ascending IDs and copies the list as it stands, so the
    // order is made here once.
    for (auto& [category, itemIDs] : itemIDsByCategory_) std::sort(itemIDs.begin(), itemIDs.end());
}

void MergeConfig::parseTilePageCfg(const TDArray* table) {
    if (table) tilePage_ = MergeTilePageCfg::create(table);
}

// The same kind of record as the main board, but with its size given as 6 by 8; parseTilePageCfg()
// leaves the size to create().
void MergeConfig::parseMiniMergeTilePageCfg(const TDArray* table) {
    if (table) miniMergeTilePage_ = MergeTilePageCfg::create(table, kMiniMergeWidth, kMiniMergeHeight);
}

void MergeConfig::parseItemDifficulty(const TDArray* table) {
    if (table) itemDifficulty_ = make<MergeItemDifficulty>(table);
}

void MergeConfig::parseProduceItemPoolCfg(const TDArray* table) {
    if (!table) return;
    producePools_.clear();
    for (const TDDictionary* row : tableRows(table)) {
        const Ptr<ProduceItemPoolCfg> pool = make<ProduceItemPoolCfg>(row);
        // ID 0 stands for a row without an item, which no lookup should find.
        if (pool->getItemID() != 0) producePools_.insert(pool->getItemID(), pool);
    }
}

void MergeConfig::parseOrderDifficulty(const TDDictionary* table) {
    if (!table) return;
    // The keys are the numbers of the difficulties as text, and a value that is not a list is
    // skipped.
    for (const auto& [key, value] : *table) {
        const auto* options = valueCast<TDArray>(value);
        if (!options) continue;
        const auto difficulty = static_cast<OrderDifficulty>(parseInt(key));
        orderDifficulties_.insert(difficulty, make<MergeOrderDifficulty>(difficulty, options));
    }
}

void MergeConfig::parseOrderCfg(const TDDictionary* table) {
    if (!table) return;
    orders_.clear();
    for (const auto& [key, value] : *table) {
        // The key is the order level, and its list holds the orders of that level. An entry in
        // orders_ appears only with the first order that is kept, so a level whose orders are all
        // left out does not count for getMaxOrderLevel().
        const int level = parseInt(key);
        for (const TDDictionary* row : tableRows(valueCast<TDArray>(value))) {
            const Ptr<MergeOrderCfg> order = make<MergeOrderCfg>(level, row);
            // It could be served at once, for nothing.
            if (order->getOrderItems().empty())
                log("order " + toText(order->getOrderID()) + " of level " + key +
                    " asks for no item: left out");
            else orders_[level].append(order);
        }
    }
}

void MergeConfig::parseOrderCookLevelCfg(const TDArray* table) {
    for (const TDDictionary* row : tableRows(table)) {
        const Ptr<CookLevelCfg> level = make<CookLevelCfg>(row);
        cookLevels_.insert(level->getLevel(), level);
    }
}

// --- Items.

MergeItemTypeCfg* MergeConfig::getItemTypeCfg(ItemID itemID) const {
    const MergeItemGroupCfg* group = getItemGroupCfg(itemID);
    return group ? group->getItemTypeCfg() : nullptr;
}

// Two lookups, first the group by ID, then the level within it. The getters below for parts of an
// item go through here, so an unknown ID and an unknown level end the same way for all of them.
MergeItemCfg* MergeConfig::getItemCfg(ItemID itemID, int itemLevel) const {
    const MergeItemGroupCfg* group = getItemGroupCfg(itemID);
    return group ? group->getItemCfg(itemLevel) : nullptr;
}

MergeItemProduceCfg* MergeConfig::getProduceCfg(ItemID itemID, int itemLevel) const {
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    return item ? item->getProduceCfg() : nullptr;
}

MergeItemBoxCfg* MergeConfig::getBoxCfg(ItemID itemID, int itemLevel) const {
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    return item ? item->getBoxCfg() : nullptr;
}

MergeItemCookwareCfg* MergeConfig::getCookwareCfg(ItemID itemID, int itemLevel) const {
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    return item ? item->getCookwareCfg() : nullptr;
}

MergeItemDishCfg* MergeConfig::getDishCfg(ItemID itemID, int itemLevel) const {
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    return item ? item->getDishCfg() : nullptr;
}

const Vector<MergeItemDishCfg*>& MergeConfig::getDishCfgs(ItemID cookwareID) const {
    // Gives callers a reference to an empty list that outlives the call. A reference to a real
    // list points into dishesByCookware_, which sortItems() clears, so do not keep it over another
    // load.
    static const Vector<MergeItemDishCfg*> kNone;
    const auto dishes = dishesByCookware_.find(cookwareID);
    return dishes == dishesByCookware_.end() ? kNone : dishes->second;
}

int MergeConfig::getItemMaxLevel(ItemID itemID) const {
    const MergeItemGroupCfg* group = getItemGroupCfg(itemID);
    return group ? group->getMaxLevel() : 0;
}

ItemRarity MergeConfig::getItemRarity(ItemID itemID, int itemLevel) const {
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    return item ? item->getItemRarity() : 0;
}

ItemCategoryID MergeConfig::getItemCategoryID(ItemID itemID, int itemLevel) const {
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    return item ? item->getCategoryID() : kCategoryNone;
}

ItemProduceType MergeConfig::getItemProduceType(ItemID itemID, int itemLevel) const {
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    return item ? item->getItemProduceType() : kProduceNone;
}

MergeItemGroupCfg* MergeConfig::getItemProduceByGroupCfg(ItemID itemID) const {
    const MergeItemGroupCfg* group = getItemGroupCfg(itemID);
    // A producer ID of 0 means that no generator drops the item.
    return group && group->getProduceByItemID() != 0 ? getItemGroupCfg(group->getProduceByItemID()) : nullptr;
}

MergeItemCfg* MergeConfig::getItemProduceByItemCfg(ItemID itemID) const {
    const MergeItemGroupCfg* generator = getItemProduceByGroupCfg(itemID);
    if (!generator) return nullptr;
    // Decides which level counts if several drop the item: the lowest for a main generator, the
    // highest for any other.
    const bool isMain = isMainGenerator(generator->getItemID());
    MergeItemCfg* found = nullptr;
    for (const auto& [level, item] : generator->getItemCfgs()) {
        if (level < 1 || level > generator->getMaxLevel()) continue;
        if (!item->isItemProduce() || !item->canProduceItem(itemID)) continue;
        // The first match is taken as it is. After that a lower level replaces it only for a main
        // generator, and a higher one only for the others, so the order of the map does not
        // matter. If levels 4, 5 and 6 drop the item, a main generator gives 4 and another gives
        // 6.
        if (!found || (level < found->getItemLevel()) == isMain) found = item;
    }
    return found;
}

std::vector<ItemID> MergeConfig::getCollectionItemIDsByType(ItemCategoryID category) const {
    const auto found = itemIDsByCategory_.find(category);
    if (found == itemIDsByCategory_.end()) return {};
    // A copy, because the coin is taken out of the currency list below and the stored list must
    // keep it.
    std::vector<ItemID> itemIDs = found->second;
    if (category == kCategoryCurrency) std::erase(itemIDs, kItemCoin);
    return itemIDs;
}

// Goes by the rarity of the item's type, which holds for the whole group, while getItemRarity()
// asks for that of a single level.
bool MergeConfig::isIngredientOf(ItemRarity rarity, ItemID itemID) const {
    const MergeItemTypeCfg* type = getItemTypeCfg(itemID);
    return type && type->isCategoryIngredient() && type->getItemRarity() == rarity;
}

// --- Prices.

int MergeConfig::getItemStoreCoins(ItemID itemID, int itemLevel) const {
    // The price in the table wins if it is above 0. Then come the constants for three special
    // items, and the formula is left for the rest.
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    const int coins = item ? item->getStoreCoins() : 0;
    if (coins > 0) return coins;
    // The daily box ends here with 0 and does not reach the formula, so a price of 0 from this
    // method is a real answer.
    switch (itemID) {
        case kItemChefParcel: return kChefParcelCoins;
        case kItemDailyBox: return kDailyBoxCoins;
        case kItemRainbow: return kRainbowCoins;
        default: return priceOfItsOwn(itemID, itemLevel);
    }
}

int MergeConfig::getItemStoreCoins(int itemIndex) const {
    // An index holds the ID times 10000 plus the level: 6010003 is item 601 at level 3.
    return getItemStoreCoins(getItemID(itemIndex), getItemLevel(itemIndex));
}

int MergeConfig::getItemBubbleDiamonds(ItemID itemID, int itemLevel) const {
    // Ingredients go by level alone, without a look at the table: a common one at level 3 costs 3
    // * 8 = 24 diamonds, a rare one 3 * 12 = 36.
    if (isCommonIngredient(itemID)) return itemLevel * kCommonBubbleDiamonds;
    if (isRareIngredient(itemID)) return itemLevel * kRareBubbleDiamonds;
    // What an ingredient drops costs its own level plus that of the source, at the source's rate.
    // Level 2 of an item that a common ingredient drops from level 5 on, where 5 is the level that
    // counts, costs (2 + 5) * 8 = 56.
    if (const MergeItemCfg* source = getItemProduceByItemCfg(itemID)) {
        const int levels = itemLevel + source->getItemLevel();
        if (isCommonIngredient(source->getItemID())) return levels * kCommonBubbleDiamonds;
        if (isRareIngredient(source->getItemID())) return levels * kRareBubbleDiamonds;
    }
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    // Reached by items that are no such ingredient and do not come from one. The table's price is
    // used if it is above 0, else the formula.
    const int diamonds = item ? item->getBubbleDiamonds() : 0;
    return diamonds > 0 ? diamonds : priceOfItsOwn(itemID, itemLevel);
}

int MergeConfig::getItemBubbleRate(ItemID itemID, int itemLevel) const {
    const MergeItemCfg* item = getItemCfg(itemID, itemLevel);
    return item ? item->getBubbleRate() : 0;
}

int MergeConfig::getItemAccelerateCost(float seconds) const {
    return timerPrice(seconds, kCookTimeAcceleratePointRate);
}

int MergeConfig::getItemAccelerateDiamond(float seconds) const {
    return timerPrice(seconds, kCookTimeDiamondRate);
}

int MergeConfig::getInventoryUnlockDiamonds(int slot) const {
    // Slot 7 costs 2 * 7 - 8 = 6 diamonds, and each slot after it 2 more: 8 for slot 8, 10 for
    // slot 9.
    return slot < kFirstPricedSlot ? 0 : 2 * slot - 8;
}

// --- Orders and levels.

const Vector<MergeOrderCfg*>& MergeConfig::getOrderCfgs(int orderLevel) const {
    // Serves levels without orders, as in getDishCfgs(). A reference to a real list is good only
    // until parseOrderCfg() clears orders_.
    static const Vector<MergeOrderCfg*> kNone;
    const auto orders = orders_.find(orderLevel);
    return orders == orders_.end() ? kNone : orders->second;
}

int MergeConfig::getItemDifficulty(ItemID itemID, int itemLevel) const {
    return itemDifficulty_ ? itemDifficulty_->getItemDifficulty(itemID, itemLevel) : 0;
}

int MergeConfig::getItemDifficulty(int itemIndex) const {
    return getItemDifficulty(getItemID(itemIndex), getItemLevel(itemIndex));
}

std::vector<int> MergeConfig::getOrderItemLevels(ItemID itemID, OrderDifficulty difficulty) const {
    const MergeItemGroupCfg* group = getItemGroupCfg(itemID);
    if (!group) return {};
    const auto [low, high] = difficultyRange(difficulty);
    // Low levels of what main generators drop are not asked for: with a top level of 8 such an
    // item is tried from 3 to 8, any other from 1 to 8. If the top level is below the first, the
    // list stays empty.
    const int first = isMainGenerator(group->getProduceByItemID()) ? kLowestOrderedLevel : 1;
    std::vector<int> levels;
    for (int level = first; level <= group->getMaxLevel(); ++level)
        if (const int value = getItemDifficulty(itemID, level); value >= low && value <= high)
            levels.push_back(level);
    return levels;
}

MergeOrderDifficulty* MergeConfig::getOrderDifficulty(OrderDifficulty difficulty) const {
    return orderDifficulties_.find(difficulty);
}

// The option is drawn at each call, so two calls may differ. Keep the result where one order needs
// the same option more than once.
MergeOrderDifficultyOption* MergeConfig::getOrderDifficultyOption(OrderDifficulty difficulty) const {
    const MergeOrderDifficulty* options = getOrderDifficulty(difficulty);
    return options ? options->getRandomOption() : nullptr;
}

CookLevelCfg::CombeMode MergeConfig::getCombeModeForCookLevel(int level) const {
    const CookLevelCfg* cfg = getCookLevelCfg(level);
    return cfg ? cfg->getCombeMode() : CookLevelCfg::kCombeNone;
}
