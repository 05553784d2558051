// Defaults until the sources stand.
#include "config/MergeItemPartCfg.h"
#include "config/MergeTilePageCfg.h"
#include "config/Reward.h"
#include "data/merge/MergeBubbleData.h"
#include "data/merge/MergeDropItem.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemBasic.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemData.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/base/Create.h"

// Only the mark goes to the base; id and level are stored unchecked, and the begin time starts at
// 0.
MergeBubbleData::MergeBubbleData(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel)
    : TDCoding(mark), itemID_(itemID), itemLevel_(itemLevel), beginTime_(0) {}
// Doesn't look at beginTime_, so the answer is 0 however long the bubble has existed.
int MergeBubbleData::getRemainSeconds() { return 0; }
// Adds no key to the coder. The matching initWithCoder reads none, so a bubble keeps the values
// its constructor gave it.
void MergeBubbleData::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeBubbleData::initWithCoder(tandrel2d::TDCoder* coder) {}
bool MergeInventoryData::isProduceInventoryActive() const { return false; }
bool MergeInventoryData::isMaxProduceInventoryActive() const { return false; }
// The price is 0 and unlockNewSlot changes nothing, so asking and unlocking in any order gives the
// same price again.
int MergeInventoryData::getNewSlotUnlockDiamonds() const { return 0; }
void MergeInventoryData::unlockNewSlot() {}
// Answers false without reading the pointer, so null is accepted and the item isn't kept. A caller
// that drops its item must test the result first.
bool MergeInventoryData::pushItem(MergeItemData* item) { return false; }
void MergeInventoryData::pushProduceItem(MergeItemData* item) {}
void MergeInventoryData::checkMainProduceItems() {}
// Any index gives false, negative ones included, as no list is looked up.
bool MergeInventoryData::popItem(int displayIndex) { return false; }
bool MergeInventoryData::popProduceItem(ItemID itemID) { return false; }
void MergeInventoryData::reloadItemDatasCache() {}
// Independent of the add and remove calls below: after addItemCount(7, 2) the count for that pair
// is still 0.
int MergeInventoryData::getItemCount(ItemID itemID, int itemLevel) const { return 0; }
void MergeInventoryData::addItemCount(ItemID itemID, int itemLevel) {}
void MergeInventoryData::removeItemCount(ItemID itemID, int itemLevel) {}
void MergeInventoryData::reloadItemCount() {}
// The 64-bit result should be kept in a 64-bit variable, since int may be narrower.
int64_t MergeInventoryData::getItemValue(ItemID itemID) const { return 0; }
void MergeInventoryData::removeItem(ItemID itemID, int itemLevel) {}
// Returns a new empty collection by value, so the caller may loop over it without a test.
MergeInventoryData::Items MergeInventoryData::removeItems(ItemID itemID) { return {}; }
void MergeInventoryData::clearItemTag(ItemTag tag) {}
void MergeInventoryData::checkFlambeMode() {}
// Reads neither pointer, so both may be null.
void MergeInventoryData::checkFlambeAccelerateToItem(MergeItemData* item, FlambeModeData* flambe) {}
void MergeInventoryData::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeInventoryData::initWithCoder(tandrel2d::TDCoder* coder) {}
// Gives callers that need a reference a valid object instead of null. The static is built on the
// first call, once even with several threads, and lives until the program ends. All callers share
// this one box, so anything stored in it would show up everywhere. The cast picks the constructor
// that takes a config: a bare nullptr would fit the one that takes a coder equally well, and the
// call wouldn't compile.
MergeItemBasic& MergeItemBasic::none() {
    static MergeItemBox none(nullptr, 0, 0, static_cast<MergeItemBoxCfg*>(nullptr));
    return none;
}
MergeItemTypeCfg* MergeItemBasic::getItemTypeCfg() const { return nullptr; }
// Passes mark, id and level to the base and doesn't read cfg, which is why none() can hand it a
// null one.
MergeItemBox::MergeItemBox(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, MergeItemBoxCfg* cfg)
    : MergeItemBasic(mark, itemID, itemLevel) {}
// Differs from the constructor above only in the type of its last argument. The coder isn't read
// here, so nothing is taken from it during construction.
MergeItemBox::MergeItemBox(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel,
                           tandrel2d::TDCoder* coder)
    : MergeItemBasic(mark, itemID, itemLevel) {}
// Not locked doesn't imply ready: canProduce is false as well. Callers must ask the question they
// mean and not derive one answer from another.
bool MergeItemBox::isLocked() { return false; }
void MergeItemBox::unlock() {}
bool MergeItemBox::isUnlocking() { return false; }
void MergeItemBox::checkUnlock() {}
void MergeItemBox::accelerate() {}
bool MergeItemBox::canProduce() { return false; }
// The result is null, so a caller has to test it before reading the drop or going on to
// didProduce.
MergeDropItem* MergeItemBox::produceNewItem() { return nullptr; }
void MergeItemBox::didProduce() {}
void MergeItemBox::reloadDropItemsPool() {}
int MergeItemBox::getRemainSeconds() { return 0; }
float MergeItemBox::getRemainPercentage() { return 0; }
// The config is null, and the two getters below return 0 without going through it. They can
// therefore be called when there is no config, while code that uses the pointer itself must test
// it.
MergeItemBoxCfg* MergeItemBox::getBoxCfg() { return nullptr; }
int MergeItemBox::getCapacityCfg() { return 0; }
int MergeItemBox::getUnlockCDCfg() { return 0; }
void MergeItemBox::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeItemBox::initWithCoder(tandrel2d::TDCoder* coder) {}
void MergeItemCollection::load() {}
void MergeItemCollection::save() {}
void MergeItemCollection::init(const engine::Map<int, MergeItemData*>& items) {}
void MergeItemCollection::addItems(const engine::Map<int, MergeItemData*>& items) {}
// The answer doesn't depend on what was set: after any setItemCollection call the status of the
// same pair is still kCollectionUnknown.
CollectionStatus MergeItemCollection::getItemCollection(ItemID itemID, int itemLevel) const {
    return kCollectionUnknown;
}
void MergeItemCollection::setItemCollection(ItemID itemID, int itemLevel, CollectionStatus status) {}
// Returns false without comparing with getItemCollection, whichever status is asked for.
bool MergeItemCollection::checkItemCollection(ItemID itemID, int itemLevel, CollectionStatus status) {
    return false;
}
int MergeItemCollection::getMaxCollectedItemLevel(ItemID itemID) const { return 0; }
void MergeItemCollection::markUnclaimedReward(ItemID itemID) {}
void MergeItemCollection::clearUnclaimedReward(ItemID itemID) {}
// The two overloads differ only in the argument type, category or item, so the static type of the
// argument decides which one runs.
bool MergeItemCollection::checkUnclaimedReward(ItemCategoryID category) const { return false; }
bool MergeItemCollection::checkUnclaimedReward(ItemID itemID) const { return false; }
// Zero agrees with both checks above, which report no unclaimed reward; markUnclaimedReward
// doesn't raise it.
int MergeItemCollection::getUnclaimedRewardCount() const { return 0; }
void MergeItemCollection::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeItemCollection::initWithCoder(tandrel2d::TDCoder* coder) {}
// The config isn't read, so a null one is accepted; only the base receives values.
MergeItemCookware::MergeItemCookware(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel,
                                     MergeItemCookwareCfg* cfg)
    : MergeItemBasic(mark, itemID, itemLevel) {}
MergeItemCookware::MergeItemCookware(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel,
                                     tandrel2d::TDCoder* coder)
    : MergeItemBasic(mark, itemID, itemLevel) {}
// The item is neither read nor kept, and false tells the caller that it still has to look after
// it.
bool MergeItemCookware::addIngredientItem(MergeItemData* item) { return false; }
bool MergeItemCookware::removeIngredientItem(MergeItemData* item) { return false; }
// The result is a reference, so it needs an object that outlives the call. The static provides
// that; returning a temporary would leave the caller with a dangling reference. All cookware
// shares the same empty collection, which is const and can't be filled by a caller.
const MergeItemCookware::Dishes& MergeItemCookware::getCurrentPossibleDishes() {
    static const MergeItemCookware::Dishes none;
    return none;
}
// Returned by value, so no static is needed here, unlike in getCurrentPossibleDishes.
MergeItemCookware::Dishes MergeItemCookware::getPossibleDishItems(const Items& ingredients) { return {}; }
void MergeItemCookware::clearPossibleDishItems() {}
// The answer is false for a whole and for a partial recipe alike, even with no ingredients at all.
// The dish may be null, since it isn't read.
bool MergeItemCookware::isIngredientsMatchDish(MergeItemDishCfg* dish, const Items& ingredients,
                                               bool isWholeRecipe) {
    return false;
}
bool MergeItemCookware::checkIngredientForDish(MergeItemRecipeCfg* entry, MergeItemDishCfg* dish) {
    return false;
}
// Both lookups give null, so callers must test for a dish before they use its recipe or cooking
// time.
MergeItemDishCfg* MergeItemCookware::checkItemDishCfgWithIngredients() { return nullptr; }
MergeItemDishCfg* MergeItemCookware::getItemDishCfgWithIngredients() { return nullptr; }
// Starting, cancelling and finishing leave the state alone. After startCook, isCooking and
// isCookDone are still false, so code that loops until a dish is done would not come to an end.
void MergeItemCookware::startCook() {}
void MergeItemCookware::cancelCooking() {}
void MergeItemCookware::finishCooking() {}
// Any number of seconds is accepted, negative ones too, because it isn't used.
void MergeItemCookware::speedUpCooking(double seconds) {}
void MergeItemCookware::updateCooking() {}
void MergeItemCookware::didFinishCooking() {}
MergeItemData* MergeItemCookware::getDishItem() { return nullptr; }
void MergeItemCookware::popDishItem() {}
// Cooking, done and empty are all false at the same time. Code that treats "not cooking and not
// done" as empty would get a different answer from isEmpty.
bool MergeItemCookware::isCooking() { return false; }
bool MergeItemCookware::isCookDone() { return false; }
bool MergeItemCookware::isEmpty() { return false; }
// Callers must not divide by this total: remaining over total would be 0 / 0, which is NaN for
// floats. getCookingTimePercent returns its 0 directly and does no such division.
float MergeItemCookware::getTotalCookTime() { return 0; }
float MergeItemCookware::getCookingTimePercent() { return 0; }
float MergeItemCookware::getCookingRemainSeconds() { return 0; }
float MergeItemCookware::getCookingRemainSecondsWithoutAccelerate() { return 0; }
int MergeItemCookware::getRemainSeconds() { return 0; }
MergeItemCookwareCfg* MergeItemCookware::getCookwareCfg() { return nullptr; }
// Multiplying a time by this scale gives 0, and dividing by it gives infinity for a positive float
// time, so a caller should test it before dividing.
float MergeItemCookware::getCookTimeScale() { return 0; }
// The new level is dropped, so the one handed to the base by the constructor isn't changed here.
void MergeItemCookware::setItemLevel(int level) {}
void MergeItemCookware::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeItemCookware::initWithCoder(tandrel2d::TDCoder* coder) {}
// The item is made first and then passed through engine::pooled, whose result is what the caller
// gets. Id and level go in unchecked.
MergeItemData* MergeItemData::create(ItemID itemID, int itemLevel) {
    return engine::pooled(engine::make<MergeItemData>(itemID, itemLevel));
}
// Stores its arguments as they are, without range checks. No part for produce, box or cookware is
// built here.
MergeItemData::MergeItemData(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, int areaUnlockLevel,
                             ItemLockedLevel lockedLevel)
    : TDCoding(mark),
      itemID_(itemID),
      itemLevel_(itemLevel),
      areaUnlockLevel_(areaUnlockLevel),
      lockedLevel_(lockedLevel) {}
// Delegates with id 0 and level 0 and doesn't read cfg, so a null config and a real one lead to
// the same item.
MergeItemData::MergeItemData(tandrel2d::TDCodingMark* mark, MergeItemCfg* cfg) : MergeItemData(mark, 0, 0) {}
// Defaulted here and not in the class, so the code that destroys the members is generated where
// the headers of the produce, box and cookware parts are included.
MergeItemData::~MergeItemData() = default;
int MergeItemData::getItemIndex() const { return 0; }
// This and the kind tests that follow, down to isItemLiveOps, answer false whatever the id. A
// chain of if and else over the kinds therefore ends in its last branch, which has to cope with an
// item of no kind.
bool MergeItemData::isItemProduce() const { return false; }
bool MergeItemData::isItemProduceMain() const { return false; }
bool MergeItemData::isItemBox() const { return false; }
bool MergeItemData::isItemIngredient() const { return false; }
bool MergeItemData::isItemDish() const { return false; }
bool MergeItemData::isItemCookware() const { return false; }
bool MergeItemData::isItemSpecial() const { return false; }
bool MergeItemData::isItemLiveOps() const { return false; }
// Null for item and group alike. The getters below return their values without reading a config,
// so they don't depend on this pointer.
MergeItemCfg* MergeItemData::getItemCfg() const { return nullptr; }
MergeItemGroupCfg* MergeItemData::getItemGroupCfg() const { return nullptr; }
int MergeItemData::getMaxLevel() const { return 0; }
// Not derived from getMaxLevel: that gives 0, yet an item of level 0 isn't reported as being at
// its maximum.
bool MergeItemData::isMaxLevel() const { return false; }
// Width and height are both 0, so code that loops over the tiles an item covers would visit none.
int MergeItemData::getWidth() const { return 0; }
int MergeItemData::getHeight() const { return 0; }
// The braces value-initialise the result, which for an enum means the value 0, whether or not an
// enumerator has that value.
ItemRarity MergeItemData::getItemRarity() const { return {}; }
ItemCategoryID MergeItemData::getItemCategoryID() const { return {}; }
int MergeItemData::getItemDifficulty() const { return 0; }
int MergeItemData::getItemProduceType() const { return 0; }
void MergeItemData::setPos(int row, int col) {}
// Leaves both items as they are and doesn't read the other, so null is accepted.
void MergeItemData::exchangeData(MergeItemData* other) {}
void MergeItemData::unlock() {}
void MergeItemData::unlockArea() {}
void MergeItemData::assignProduceItemPool() {}
// False for any pair, including an item with itself. mergeData and didMerge don't repeat the test;
// they simply change nothing.
bool MergeItemData::canMerge(MergeItemData* other) { return false; }
void MergeItemData::mergeData(MergeItemData* other) {}
void MergeItemData::didMerge(MergeItemData* other) {}
void MergeItemData::didSplit() {}
// The number of levels isn't used, so rollback(2) leaves the level where it was.
void MergeItemData::rollback(int levels) {}
void MergeItemData::didChange() {}
void MergeItemData::didAddBoostCapacity(int count) {}
bool MergeItemData::checkNewBubbleItem() { return false; }
bool MergeItemData::canEnergyBoost() { return false; }
bool MergeItemData::isProduceEmpty() { return false; }
int MergeItemData::getRemainSeconds() { return 0; }
float MergeItemData::getRemainSecondsWithoutAccelerate() { return 0; }
bool MergeItemData::speedUpProduce(double seconds) { return false; }
// Both prices are 0, so a caller that charges them takes nothing; it can't read 0 as proof that an
// item is being accelerated.
int MergeItemData::getAccelerateCost() { return 0; }
int MergeItemData::getAccelerateDiamonds() { return 0; }
// Returns a reference to one empty list shared by all items. It is static because the reference
// must stay valid after the call.
const MergeItemData::Items& MergeItemData::getIngredientItems() {
    static const MergeItemData::Items none;
    return none;
}
bool MergeItemData::addIngredientItem(MergeItemData* item) { return false; }
bool MergeItemData::removeIngredientItem(MergeItemData* item) { return false; }
// Has a static of its own, since its element type differs from that of the ingredients. Holding
// the reference is fine until the program ends.
const engine::Vector<MergeItemDishCfg*>& MergeItemData::getCurrentPossibleDishes() {
    static const engine::Vector<MergeItemDishCfg*> none;
    return none;
}
void MergeItemData::startCook() {}
void MergeItemData::speedUpCooking(double seconds) {}
void MergeItemData::stopCooking() {}
void MergeItemData::skipCooking() {}
// Null, so the dish must be tested before use; popDishItem needs no dish and may be called
// regardless.
MergeItemData* MergeItemData::getDishItem() { return nullptr; }
void MergeItemData::popDishItem() {}
// The cooking answers are fixed here and not forwarded to a cookware part, so they don't need
// getCookwareData to give one.
bool MergeItemData::isCooking() { return false; }
bool MergeItemData::isCookDone() { return false; }
bool MergeItemData::isCookwareEmpty() { return false; }
int MergeItemData::getDishCookTime() const { return 0; }
void MergeItemData::setBubble(bool isBubble) {}
int MergeItemData::getBubbleDiamonds() const { return 0; }
// A price of 0 goes together with canSell answering false, but neither is computed from the other.
int MergeItemData::getSellPrice() const { return 0; }
bool MergeItemData::canSell() const { return false; }
bool MergeItemData::canDelete() const { return false; }
int MergeItemData::getCurrency() const { return 0; }
int MergeItemData::getStoreCoins() const { return 0; }
bool MergeItemData::canStoreToInventory() { return false; }
void MergeItemData::increaseUses(int count) {}
// The list comes by reference and isn't copied, so the caller's items aren't kept alive by this
// call.
void MergeItemData::setOptionsItems(const Items& items) {}
void MergeItemData::clearOptionsItems() {}
void MergeItemData::setItemRewards(const Items& items) {}
// Answers null without drawing, also after setItemRewards was given a filled list. The same holds
// for getRandomExtraReward after addExtraRewards, so both results need a test.
MergeItemData* MergeItemData::getRandomItemReward() { return nullptr; }
void MergeItemData::addExtraRewards(const Items& items) {}
void MergeItemData::checkExtraRewards() {}
MergeItemData* MergeItemData::getRandomExtraReward() { return nullptr; }
void MergeItemData::setItemTag(ItemTag tag) {}
// All three part getters give null, in line with the kind tests above. Code must test the pointer
// before reaching into a part.
MergeItemProduce* MergeItemData::getProduceData() { return nullptr; }
MergeItemBox* MergeItemData::getBoxData() { return nullptr; }
MergeItemCookware* MergeItemData::getCookwareData() { return nullptr; }
// Puts neither id nor level into the coder, and initWithCoder doesn't read them back, so an item
// keeps what its constructor stored.
void MergeItemData::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeItemData::initWithCoder(tandrel2d::TDCoder* coder) {}
// Returns the shared box from MergeItemBasic::none(), so the reference is valid without a null
// test. It is the same object for every item: two items compared by the address of their part look
// equal, and a change made through one would be seen through the other.
MergeItemBasic& MergeItemData::part() { return MergeItemBasic::none(); }
// Only the base is given values; the config isn't read and may be null.
MergeItemProduce::MergeItemProduce(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel,
                                   MergeItemProduceCfg* cfg)
    : MergeItemBasic(mark, itemID, itemLevel) {}
MergeItemProduce::MergeItemProduce(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel,
                                   tandrel2d::TDCoder* coder)
    : MergeItemBasic(mark, itemID, itemLevel) {}
// Stays 0 after addCapacity or addBoostCapacity: adding 5 and asking again still gives 0.
int MergeItemProduce::getCapacity() { return 0; }
void MergeItemProduce::addCapacity(int count) {}
void MergeItemProduce::addBoostCapacity(int count) {}
// Not worked out from the capacity: getCapacity is 0 while this is false. Code that is about to
// produce should rely on the result of produceNewItem, which can be null.
bool MergeItemProduce::isEmpty() { return false; }
bool MergeItemProduce::isConsumeEnergy() { return false; }
MergeDropItem* MergeItemProduce::produceNewItem() { return nullptr; }
void MergeItemProduce::didProduce() {}
// Not charging fits the remaining time and percentage of 0 below. A percentage of 0 is thus no
// sign that a charge has just begun.
bool MergeItemProduce::isCharging() { return false; }
int MergeItemProduce::getRemainSeconds() { return 0; }
float MergeItemProduce::getRemainPercentage() { return 0; }
bool MergeItemProduce::speedUpCharge(double seconds) { return false; }
void MergeItemProduce::accelerate() {}
void MergeItemProduce::finishCycleCharge() {}
bool MergeItemProduce::isCycleCharge() const { return false; }
void MergeItemProduce::activateAccelerateMode() {}
void MergeItemProduce::assignProduceItemPool() {}
// Reads neither source, so either may be null, and no pool passes from them to this one.
void MergeItemProduce::inheritProduceItemPools(MergeItemProduce* first, MergeItemProduce* second) {}
MergeItemProduceCfg* MergeItemProduce::getProduceCfg() { return nullptr; }
// The three config values from here on are plain zeros, not read through getProduceCfg, which
// gives null.
int MergeItemProduce::getCapacityCfg() { return 0; }
int MergeItemProduce::getMaxCapacityCfg() { return 0; }
int MergeItemProduce::getChargeCDCfg() { return 0; }
int MergeItemProduce::getProduceType() { return 0; }
bool MergeItemProduce::canChargeCapacity() { return false; }
void MergeItemProduce::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeItemProduce::initWithCoder(tandrel2d::TDCoder* coder) {}
// The braces build a value-initialised Merged, so the caller gets a complete object and not
// garbage. The page isn't touched and neither item is read.
MergeRules::Merged MergeRules::merge(MergeTilePageData& page, MergeItemData* dragged, MergeItemData* target) {
    return {};
}
// An empty list means that no neighbour was opened; both positions are left unread and may be
// null.
engine::Vector<MergeItemData*> MergeRules::breakLockedNeighbours(MergeTilePageData& page, MergeTilePos* from,
                                                                 MergeTilePos* to) {
    return {};
}
MergeItemData* MergeRules::createBubble(MergeTilePageData& page, MergeItemData* item) { return nullptr; }
// Producing, producing free and changing share one result type, so a caller can treat the three
// alike. Each returns it value-initialised and leaves the page as it was.
MergeRules::Produced MergeRules::produce(MergeTilePageData& page, MergeItemData* producer) { return {}; }
MergeRules::Produced MergeRules::produceFree(MergeTilePageData& page, MergeItemData* producer, bool isWide) {
    return {};
}
MergeRules::Produced MergeRules::change(MergeTilePageData& page, MergeItemData* producer) { return {}; }
MergeRules::Emptied MergeRules::checkEmptied(MergeTilePageData& page, MergeItemData* producer) { return {}; }
void MergeRules::didChange(MergeTilePageData& page) {}
// Takes the page as const, so a true answer could not come with items being removed from it; here
// it is false for any item.
bool MergeRules::collect(const MergeTilePageData& page, ItemID itemID, int itemLevel) { return false; }
MergeTempInventoryData::MergeTempInventoryData(tandrel2d::TDCodingMark* mark) : TDCoding(mark) {}
MergeTempInventoryData::~MergeTempInventoryData() = default;
// Stays false after addItem or insertItem, whatever the count.
bool MergeTempInventoryData::containItem(ItemID itemID, int itemLevel) const { return false; }
void MergeTempInventoryData::addItem(ItemID itemID, int itemLevel, int count) {}
void MergeTempInventoryData::insertItem(ItemID itemID, int itemLevel, int count) {}
void MergeTempInventoryData::didPopItem() {}
// The result is a new empty list, so handing it on item by item does nothing.
MergeTempInventoryData::Items MergeTempInventoryData::removeItems(ItemID itemID) { return {}; }
// The reward isn't kept, so clearTempReward has nothing to undo and may be called without a
// matching add.
void MergeTempInventoryData::addTempReward(Reward* reward) {}
void MergeTempInventoryData::clearTempReward(Reward* reward) {}
void MergeTempInventoryData::clearTempRewards() {}
void MergeTempInventoryData::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeTempInventoryData::initWithCoder(tandrel2d::TDCoder* coder) {}
// Returns false without reading the config, so a caller that takes false as failure will stop here
// even with a valid one.
bool MergeTilePageData::init(MergeTilePageCfg* cfg) { return false; }
// Needs no range check on row or column, as nothing is indexed: (-1, 0) is answered like (0, 0).
bool MergeTilePageData::isTileActive(int row, int col) const { return false; }
engine::Vec2 MergeTilePageData::getTilePosition(int row, int col) const { return {}; }
// Null for any position, so touch handling must test the tile before it reads a row or column.
MergeTilePos* MergeTilePageData::getTilePos(engine::Vec2 position) const { return nullptr; }
engine::Size MergeTilePageData::getTilePageContentSize() const { return {}; }
MergeItemData* MergeTilePageData::getItemData(int row, int col) const { return nullptr; }
// False doesn't promise a free tile: getEmptyTilePos gives null at the same time. Code that places
// items while the board isn't full must test the tile and stop on null, or it would loop on.
bool MergeTilePageData::isBoardFull() const { return false; }
void MergeTilePageData::setItemData(MergeItemData* item) {}
void MergeTilePageData::removeItemData(MergeItemData* item) {}
// Overloaded by item, by key and by row and column. A literal 0 matches int exactly and so means
// the key 0, while nullptr selects the overload that takes an item.
void MergeTilePageData::removeItemData(int key) {}
void MergeTilePageData::removeItemData(int row, int col) {}
engine::Vector<MergeItemData*> MergeTilePageData::removeItems(ItemID itemID) { return {}; }
// Creates nothing and leaves the tile alone; the null result has to be tested before the item is
// used.
MergeItemData* MergeTilePageData::createNewItemData(ItemID itemID, int itemLevel, int row, int col) {
    return nullptr;
}
void MergeTilePageData::resetItemStatus() {}
void MergeTilePageData::clearItemTag(ItemTag tag) {}
// The counts aren't stored, so adding 3 and removing 1 leaves getItemCount at 0, not at 2.
void MergeTilePageData::addItemCount(MergeItemData* item, int count) {}
void MergeTilePageData::removeItemCount(MergeItemData* item, int count) {}
int MergeTilePageData::getItemCount(ItemID itemID, int itemLevel) const { return 0; }
int MergeTilePageData::getCookingDishCount(ItemID itemID, int itemLevel) const { return 0; }
int MergeTilePageData::getCookDoneDishCount(ItemID itemID, int itemLevel) const { return 0; }
void MergeTilePageData::reloadDishCountCache() {}
int64_t MergeTilePageData::getItemValue(ItemID itemID, int levelCap) const { return 0; }
int MergeTilePageData::getChargingMainProducerCount() const { return 0; }
void MergeTilePageData::didUnlockBubbleItem() {}
MergeTilePos* MergeTilePageData::getEmptyTilePos(bool isFromBottom) const { return nullptr; }
// Agrees with getEmptyTilePos: where that gives null, this gives an empty list. Picking a random
// entry needs a test for empty first.
engine::Vector<MergeTilePos*> MergeTilePageData::getEmptyTilePosList() const { return {}; }
MergeTilePos* MergeTilePageData::getProductTilePos(int row, int col, bool isWide) const { return nullptr; }
MergeItemData* MergeTilePageData::getGuideInventoryItem() const { return nullptr; }
// The item isn't remembered, so getUnlockingBoxItem gives null straight after this call.
void MergeTilePageData::setUnlockingBoxItem(MergeItemData* item) {}
MergeItemData* MergeTilePageData::getUnlockingBoxItem() { return nullptr; }
// The level isn't stored: setting 3 and reading it back through getProduceItemLevel gives 0.
void MergeTilePageData::setProduceItemLevel(ItemID itemID, int itemLevel) {}
int MergeTilePageData::getProduceItemLevel(ItemID itemID) const { return 0; }
// Asking and using agree: this is false, and tryUseFreeProduceRefill is false as well. The price
// of 0 from getProduceRefillDiamonds must not be taken as a free refill.
bool MergeTilePageData::canUseFreeProduceRefill(ItemID itemID, int itemLevel) const { return false; }
int MergeTilePageData::getProduceRefillDiamonds(MergeItemData* item) const { return 0; }
bool MergeTilePageData::tryUseFreeProduceRefill(MergeItemData* item) { return false; }
bool MergeTilePageData::tryUseFreeCookingSpeedUp() { return false; }
void MergeTilePageData::checkAreaLock() {}
void MergeTilePageData::checkFlambeMode() {}
void MergeTilePageData::checkFlambeAccelerateToItem(MergeItemData* item, FlambeModeData* flambe) {}
void MergeTilePageData::updatePreparedIngredients() {}
int MergeTilePageData::getCookwarePreparedIngredientsCount(int itemIndex) const { return 0; }
// Both lookups return new empty vectors by value, so callers may keep or change them without
// affecting the page.
std::vector<int> MergeTilePageData::getPopRemindCookwarePosKeys(ItemID itemID, int itemLevel) { return {}; }
std::vector<ItemID> MergeTilePageData::getPossibleCookwareIDs(ItemID itemID, int itemLevel) { return {}; }
// Adds nothing to the coder, and its counterpart reads nothing, so loading leaves the page as it
// was before the call.
void MergeTilePageData::encodeWithCoder(tandrel2d::TDCoder* coder) {}
void MergeTilePageData::initWithCoder(tandrel2d::TDCoder* coder) {}
