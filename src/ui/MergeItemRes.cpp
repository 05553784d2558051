/*
 * Maps an item's number to the sprite sheet, frame name, skeleton and text that show it. A table
 * of number ranges picks the sheet, and a set of sheet keys remembers which ones are loaded.
 * Asking for a frame name loads its sheet first, so callers can use the name at once; unloading
 * empties the set, and the next request loads again. Skeleton numbers are computed from the item
 * and its level, and names come from the text file.
 */
#include "ui/MergeItemRes.h"

#include <algorithm>
#include <set>
#include <utility>

#include "framework/sprite/TDSpriteFrameManager.h"
#include "ui/Look.h"
#include "ui/UISpineRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// A range of item numbers, both ends included, and the sheet that draws them. Rows with the same
// key must name the same sheet, since loading and unloading go by key.
struct Sheet {
    int key;
    ItemID first, last;
    const char* name;
};

// The first that holds an item counts, the last holds all others.
constexpr Sheet kSheets[] = {
    {900, 1501, 1501, "MergeLayer/MergeItem/MergeItemLeaderboard"},
    {900, 2501, 2501, "MergeLayer/MergeItem/MergeItemLeaderboard"},
    {200, kFirstCookware, kLastCookware, "MergeLayer/MergeItem/MergeItemCookware"},
    {300, 601, 700, "MergeLayer/MergeItem/MergeItemProduce"},
    {400, 1001, 1010, "MergeLayer/MergeItem/MergeItemIngredient1"},
    {600, 1011, 2000, "MergeLayer/MergeItem/MergeItemIngredient2"},
    {500, 2001, 2010, "MergeLayer/MergeItem/MergeItemDish1"},
    {700, 2011, 2020, "MergeLayer/MergeItem/MergeItemDish2"},
    {800, 5002, 5003, "MergeLayer/MergeItem/MergeItemMiniMerge"},
    {100, 0, 0, "MergeLayer/MergeItem/MergeItem"},
};
constexpr int kMiniMergeKey = 800;
constexpr const char* kMiniMergeLocks[] = {"LiveOps/SummerGarden/SummerGardenLock_1",
                                           "LiveOps/SummerGarden/SummerGardenLock_2"};

constexpr int kFirstMovingLevel = 4, kLastMovingLevel = 10;
constexpr int kCookwareSkeletons[] = {1109, 1102, 1116, 1123, 1130, 1137};  // at the first moving level

// Order matters: 1501 also lies in 1011 to 2000, but the row for key 900 stands earlier and wins.
// An item outside every range, such as 3000, gets the last row.
const Sheet& sheetOf(ItemID itemID) {
    for (const Sheet& sheet : kSheets)
        if (itemID >= sheet.first && itemID <= sheet.last) return sheet;
    return *std::prev(std::end(kSheets));
}

std::set<int>& loadedKeys() {
    static std::set<int> keys;
    return keys;
}

// A missing text gives back the key itself, such as "Item_1001_2", so the result is not empty.
std::string nameOf(const std::string& key) {
    const std::string name = text(key, kMergeTextFile);
    return name.empty() ? key : name;
}

}  // namespace

int MergeItemRes::getItemFileID(ItemID itemID) { return sheetOf(itemID).key; }

void MergeItemRes::loadItemRes(ItemID itemID) {
    const Sheet& sheet = sheetOf(itemID);
    // The insertion fails for a key already in the set, so a sheet is loaded once however many of
    // its items ask.
    if (!loadedKeys().insert(sheet.key).second) return;
    if (sheet.key == kMiniMergeKey)
        for (const char* const locks : kMiniMergeLocks) TDSpriteFrameManager::load(locks, kTexturePng);
    TDSpriteFrameManager::load(sheet.name, kTextureWebp);
}

void MergeItemRes::unloadItemResCache() {
    // The set is emptied before the loop, which works on its own copy of the keys.
    const std::set<int> keys = std::exchange(loadedKeys(), {});
    for (const int key : keys) {
        TDSpriteFrameManager::unload(std::ranges::find(kSheets, key, &Sheet::key)->name);
        if (key == kMiniMergeKey)
            for (const char* const locks : kMiniMergeLocks) TDSpriteFrameManager::unload(locks);
    }
}

// Item 1001 at level 2 gives "MergeItem/1001/2.png", and with variant 1 "MergeItem/1001/2_1.png".
std::string MergeItemRes::getItemSpriteFrameName(ItemID itemID, int itemLevel, int variant) {
    loadItemRes(itemID);
    const std::string name = "MergeItem/" + std::to_string(itemID) + "/" + std::to_string(itemLevel);
    return name + (variant < 1 ? "" : "_" + std::to_string(variant)) + ".png";
}

int MergeItemRes::getItemSpineFileID(ItemID itemID, int itemLevel) {
    return itemID == kItemClock ? int{kSpineClockItemActivate} : getCookwareSpineFileID(itemID, itemLevel);
}

// Each cookware has seven skeletons in a row, for levels 4 to 10. The second one at level 6 gives
// 1102 + 6 - 4 = 1104. Other items and levels give 0.
int MergeItemRes::getCookwareSpineFileID(ItemID itemID, int itemLevel) {
    const int index = itemID - kFirstCookware;
    if (index < 0 || index >= static_cast<int>(std::size(kCookwareSkeletons))) return 0;
    if (itemLevel < kFirstMovingLevel || itemLevel > kLastMovingLevel) return 0;
    return kCookwareSkeletons[index] + itemLevel - kFirstMovingLevel;
}

std::string MergeItemRes::getNodeName(ItemID itemID, int itemLevel) {
    return std::to_string(itemID) + "_" + std::to_string(itemLevel);
}

std::string MergeItemRes::getItemName(ItemID itemID, int itemLevel) {
    return nameOf("Item_" + std::to_string(itemID) + "_" + std::to_string(itemLevel));
}

std::string MergeItemRes::getItemName(ItemID itemID) { return nameOf("Item_" + std::to_string(itemID)); }

SpriteExt* itemPicture(ItemID itemID, int itemLevel, float scale) {
    SpriteExt* const picture = frame(MergeItemRes::getItemSpriteFrameName(itemID, itemLevel));
    // Sets the scale outright, so a caller who wants another size should pass it in or multiply
    // the picture's scale afterwards.
    picture->setScale(MergeItemRes::getItemResScale(itemID) * scale);
    return picture;
}
