/*
 * Keeps how well the player knows each item at each level, and counts the rewards that wait. Items
 * from the board come in through addItem and pass checkItemCollection, which lets a status only
 * rise and marks the generators behind an item as seen. The waiting rewards are a second table
 * derived from the statuses; only the statuses are saved, and loading them builds the counts
 * again.
 */
#include "data/merge/MergeItemCollection.h"

#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "config/MergeConfig.h"
#include "data/merge/MergeItemData.h"

using namespace engine;
using namespace tandrel2d;

namespace {

void appendWithProducts(std::vector<ItemID>& rows, ItemID itemID) {
    // This check also ends the recursion when generators give each other. The order is depth
    // first: if A gives B and C, and B gives D, the rows are A, B, D, C.
    if (contains(rows, itemID)) return;
    rows.push_back(itemID);
    if (const MergeItemGroupCfg* group = MergeConfig::shareInstance()->getItemGroupCfg(itemID))
        for (const ItemID product : group->getProduceItemIDs()) appendWithProducts(rows, product);
}

// The chapter that an item's reward waits in; none for what has no row and so gives no reward.
ItemCategoryID chapterOf(ItemID itemID) {
    // An item listed in several chapters belongs to the first in the order of kChapters, so
    // marking and clearing a reward find the same one. The rows are built anew on each call, which
    // makes this costly in a loop.
    for (const ItemCategoryID chapter : MergeItemCollection::kChapters)
        if (contains(MergeItemCollection::getRows(chapter), itemID)) return chapter;
    return kCategoryNone;
}

}  // namespace

MergeItemCollection::MergeItemCollection() : SavedRecord(FileConfig::kDataFileName_ItemCollection) {}

std::vector<ItemID> MergeItemCollection::getRows(ItemCategoryID chapter) {
    std::vector<ItemID> rows;
    for (const ItemID itemID : MergeConfig::shareInstance()->getCollectionItemIDsByType(chapter))
        appendWithProducts(rows, itemID);
    return rows;
}

void MergeItemCollection::addItems(const Map<int, MergeItemData*>& items) {
    for (const auto& [key, item] : items) addItem(item);
}

void MergeItemCollection::addItem(const MergeItemData* item) {
    // Items in areas still to be unlocked, or at the fully locked level, teach the player nothing.
    // Those locked to a lesser degree count as seen, the rest as collected.
    if (item->getAreaUnlockLevel() > 0 || item->getItemLockedLevel() == kItemLocked) return;
    checkItemCollection(item->getItemID(), item->getItemLevel(),
                        item->isLocked() ? kCollectionSeen : kCollectionCollected);
}

CollectionStatus MergeItemCollection::getItemCollection(ItemID itemID, int itemLevel) const {
    const auto found = statuses_.find(MergeConfig::getItemIndex(itemID, itemLevel));
    return found == statuses_.end() ? kCollectionUnknown : found->second;
}

// Writes without looking at the old status, and each write of collected adds one waiting reward.
// Play should go through checkItemCollection, or an item set twice would be counted twice.
void MergeItemCollection::setItemCollection(ItemID itemID, int itemLevel, CollectionStatus status) {
    statuses_[MergeConfig::getItemIndex(itemID, itemLevel)] = status;
    if (status == kCollectionCollected) markUnclaimedReward(itemID);
    dataChanged();
}

bool MergeItemCollection::checkItemCollection(ItemID itemID, int itemLevel, CollectionStatus status) {
    const CollectionStatus before = getItemCollection(itemID, itemLevel);
    if (status <= before) return false;
    if (status == kCollectionClaimed) {
        // A reward can be claimed only where one waits: an item that was merely seen can't jump to
        // claimed.
        if (before != kCollectionCollected) return false;
        setItemCollection(itemID, itemLevel, status);
        clearUnclaimedReward(itemID);
        return true;
    }
    // Written before the step to the generator, so a ring of generators comes back to an item that
    // is already seen and stops there.
    setItemCollection(itemID, itemLevel, status);
    // Who knows an item knows the generator that gives it.
    if (const MergeItemCfg* generator = MergeConfig::shareInstance()->getItemProduceByItemCfg(itemID))
        checkItemCollection(generator->getItemID(), generator->getItemLevel(), kCollectionSeen);
    return true;
}

int MergeItemCollection::getMaxCollectedItemLevel(ItemID itemID) const {
    // Searches from the top, so gaps don't matter: with levels 1 and 4 collected the answer is 4.
    // Claimed ranks above collected and counts too; 0 means none.
    for (int level = MergeConfig::shareInstance()->getItemMaxLevel(itemID); level > 0; --level)
        if (getItemCollection(itemID, level) >= kCollectionCollected) return level;
    return 0;
}

// --- Rewards that wait

void MergeItemCollection::markUnclaimedReward(ItemID itemID) {
    // Each level brings its own reward, so the item holds a count: levels 1 and 2 both collected
    // make 2.
    if (const ItemCategoryID chapter = chapterOf(itemID)) ++unclaimed_[chapter][itemID];
}

void MergeItemCollection::clearUnclaimedReward(ItemID itemID) {
    const auto chapter = unclaimed_.find(chapterOf(itemID));
    if (chapter == unclaimed_.end()) return;
    const auto reward = chapter->second.find(itemID);
    if (reward == chapter->second.end()) return;
    // Entries that reach zero go, and so does a chapter left empty. Both checkUnclaimedReward
    // questions rely on this, as they test only whether a key exists.
    if (--reward->second < 1) chapter->second.erase(reward);
    if (chapter->second.empty()) unclaimed_.erase(chapter);
}

bool MergeItemCollection::checkUnclaimedReward(ItemCategoryID category) const {
    return unclaimed_.contains(category);
}

bool MergeItemCollection::checkUnclaimedReward(ItemID itemID) const {
    const auto chapter = unclaimed_.find(chapterOf(itemID));
    return chapter != unclaimed_.end() && chapter->second.contains(itemID);
}

int MergeItemCollection::getUnclaimedRewardCount() const {
    int count = 0;
    // Sums the counts rather than the items: two levels of one item and one of another make 3.
    for (const auto& [category, rewards] : unclaimed_)
        for (const auto& [itemID, waiting] : rewards) count += waiting;
    return count;
}

// --- The save

void MergeItemCollection::encodeWithCoder(TDCoder* coder) {
    if (statuses_.empty()) return;
    std::vector<std::vector<int>> rows;
    for (const auto& [index, status] : statuses_)
        rows.push_back({MergeConfig::getItemID(index), MergeConfig::getItemLevel(index), status});
    coder->encodeStringForKey(joinRows(rows, '#', '|'), kCoderKey_ItemCollection);
}

void MergeItemCollection::initWithCoder(TDCoder* coder) {
    const TDString* text = coder->decodeStringForKey(kCoderKey_ItemCollection);
    if (!text) return;
    // Both tables are emptied first, because setItemCollection adds to the counts. Rows that say
    // collected restore their waiting reward, claimed ones don't. A save without the text leaves
    // everything as it was.
    statuses_.clear();
    unclaimed_.clear();
    for (const std::vector<int>& row : splitRows(text->getString(), 3, '#', '|'))
        if (row[2] >= kCollectionUnknown && row[2] <= kCollectionClaimed)
            setItemCollection(row[0], row[1], static_cast<CollectionStatus>(row[2]));
}
