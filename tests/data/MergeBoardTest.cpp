#include <climits>

#include "config/MergeConfig.h"
#include "data/ReadBack.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemData.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "framework/LogLines.h"
#include "support/MergeTables.h"
#include "support/Tables.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class MergeBoard : public MergeTables {
protected:
    MergeTilePageData& page = *player.merge->getTilePageData();

    MergeItemData* put(ItemID itemID, int itemLevel, int row, int col) {
        MergeItemData* item = page.createNewItemData(itemID, itemLevel, row, col);
        page.setItemData(item);
        return item;
    }
    void fill(ItemID itemID) {
        while (const MergeTilePos* tile = page.getEmptyTilePos(false))
            put(itemID, 1, tile->getRow(), tile->getCol());
    }
    static std::string textOf(const MergeTilePos* tile) {
        return tile ? std::to_string(tile->getRow()) + "," + std::to_string(tile->getCol()) : "none";
    }
    // A page whose fields were damaged or written by hand.
    static Ptr<MergeTilePageData> read(TDCoder& coder) {
        const Ptr<MergeTilePageData> page = make<MergeTilePageData>(nullptr);
        page->initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
        return page;
    }
};

// --- The board

TEST_F(MergeBoard, BeginsAsItsTableSays) {
    page.init(
        MergeTilePageCfg::create(tableOf(R"([{"Row": 1, "1": "1001_2", "2": "1001_2_1", "3": "601_2_0_3"},
                                                   {"Row": 2, "1": "601_1", "9": "1001_1"}, {"Row": 10, "1": "1001_1"}])")));
    EXPECT_EQ(page.getItemDatas().size(), 4u);
    EXPECT_EQ(page.getItemCount(1001, 2), 1) << "the other one is locked";
    EXPECT_EQ(page.getProduceItemLevel(601), 1) << "the other one's area is closed";

    const MergeItemCollection& book = *player.merge->getItemCollection();
    EXPECT_EQ(book.getItemCollection(601, 2), kCollectionUnknown);
    player.merge->orderUpgrade(3);
    page.checkAreaLock();
    EXPECT_EQ(page.getItemCount(601, 2), 1);
    EXPECT_EQ(book.getItemCollection(601, 2), kCollectionCollected);
}

TEST_F(MergeBoard, CountsWhatThePlayerCanUse) {
    put(1001, 1, 0, 0);
    put(1001, 1, 0, 1);
    MergeItemData* bubble = page.createNewItemData(1001, 2, 0, 2);
    bubble->setBubble(true);
    page.setItemData(bubble);
    put(1001, 3, 0, 3);
    EXPECT_EQ(page.getItemValue(1001, 0), 2 + 4);
    EXPECT_EQ(page.getItemValue(1001, 2), 2);
    EXPECT_EQ(page.getBubbleItemCount(), 1);

    put(1005, 1, 0, 0);  // onto an item
    EXPECT_EQ(page.getItemCount(1001, 1), 1);
    EXPECT_EQ(page.getItemDatas().size(), 4u);
    page.removeItems(1001);
    EXPECT_EQ(page.getItemDatas().size(), 1u);
    EXPECT_EQ(page.getItemValue(1001, 0), 0);
    EXPECT_EQ(page.getBubbleItemCount(), 0);
}

TEST_F(MergeBoard, FindsTheNearestFreeTile) {
    EXPECT_EQ(textOf(page.getProductTilePos(4, 3, false)), "4,3");
    EXPECT_EQ(page.getProductTilePos(9, 0, true), nullptr);
    fill(1001);
    EXPECT_TRUE(page.isBoardFull());
    EXPECT_EQ(page.getProductTilePos(4, 3, true), nullptr);
    page.removeItemData(3, 2);
    page.removeItemData(4, 4);
    EXPECT_EQ(textOf(page.getProductTilePos(4, 3, false)), "4,4") << "the upper left corner comes last";
    EXPECT_EQ(textOf(page.getEmptyTilePos(true)), "4,4");
    EXPECT_EQ(textOf(page.getEmptyTilePos(false)), "3,2");
    EXPECT_EQ(page.getEmptyTilePosList().size(), 2u);

    fill(1001);
    page.removeItemData(0, 0);
    EXPECT_EQ(textOf(page.getProductTilePos(8, 6, true)), "0,0");
    EXPECT_EQ(page.getProductTilePos(8, 6, false), nullptr);
    EXPECT_TRUE(page.isTileEmpty(-1, 0));
}

TEST_F(MergeBoard, UnlocksOneBoxAtATime) {
    MergeItemData* box = put(407, 1, 0, 0);
    page.setUnlockingBoxItem(put(1001, 1, 0, 1));
    EXPECT_FALSE(page.checkUnlockingBoxItem());
    page.setUnlockingBoxItem(box);
    box->getBoxData()->unlock();
    put(kItemCookingBoost, 1, 8, 6);
    EXPECT_EQ(page.getGuideInventoryItem()->getItemID(), 1001) << "a tap collects the other";

    const Ptr<MergeTilePageData> again = make<MergeTilePageData>(nullptr);
    readBack(page, *again);
    EXPECT_EQ(again->getUnlockingBoxItem(), again->getItemData(0, 0));
    pass(900);
    EXPECT_FALSE(page.checkUnlockingBoxItem());
}

TEST_F(MergeBoard, RefillsSomeGeneratorsOnceForFree) {
    MergeItemData* generator = put(601, 7, 0, 0);
    EXPECT_TRUE(page.canUseFreeProduceRefill(601, 7));
    EXPECT_FALSE(page.canUseFreeProduceRefill(601, 6));
    EXPECT_FALSE(page.tryUseFreeProduceRefill(generator)) << "it still has a charge";
    generator->didProduce();
    EXPECT_EQ(page.getProduceRefillDiamonds(generator), 0);
    EXPECT_TRUE(page.tryUseFreeProduceRefill(generator));
    EXPECT_FALSE(page.tryUseFreeProduceRefill(generator));
    EXPECT_EQ(page.getProduceRefillDiamonds(generator), 36);
    EXPECT_TRUE(page.tryUseFreeCookingSpeedUp());
    EXPECT_FALSE(page.tryUseFreeCookingSpeedUp());
}

TEST_F(MergeBoard, SavesSurviveDamage) {
    put(1001, 1, 0, 0);
    put(1001, 2, 8, 6);
    page.setProduceItemLevel(601, 5);
    page.setProduceItemLevel(601, 3);
    TDCoder coder;
    page.encodeWithCoder(&coder);
    EXPECT_EQ(coder.decodeStringForKey("4")->getString(), "601_5");
    TDDictionary* items = coder.decodeDictionaryForKey("1");
    for (const char* key : {"7", "126", "-1", "x", "14x"}) items->set(items->at("0"), key);
    items->set(TDNumber::create(5), "1");
    items->set(TDCoder::getEncodeObjectDictionary(item(INT_MAX, INT_MAX)), "2");

    LogLines log;
    const Ptr<MergeTilePageData> again = read(coder);
    EXPECT_EQ(log.take().size(), 5u);
    EXPECT_EQ(again->getItemDatas().size(), 3u);
    EXPECT_EQ(again->getItemCount(1001, 2), 1);
    EXPECT_EQ(again->getProduceItemLevel(601), 5);
}

// --- Cookware on the board

TEST_F(MergeBoard, KnowsWhatWaitsInItsPans) {
    MergeItemData* first = put(501, 1, 0, 0);
    MergeItemData* second = put(501, 1, 0, 1);
    for (MergeItemData* pan : {first, second})
        ASSERT_TRUE(pan->getCookwareData().addIngredientItem(item(1001, 2)));
    const int tomato = MergeConfig::getItemIndex(1001, 2);
    EXPECT_EQ(page.getCookwarePreparedIngredientsCount(tomato), 2);
    EXPECT_EQ(page.getCookwarePreparedIngredients().at(tomato)[0].size(), 2u) << "it can become two dishes";

    first->getCookwareData().startCook();
    page.reloadDishCountCache();
    EXPECT_EQ(page.getCookwarePreparedIngredientsCount(tomato), 1);
    EXPECT_EQ(page.getCookingDishCount(2002, 1), 1);
    pass(60);
    page.reloadDishCountCache();
    EXPECT_EQ(page.getCookingDishCount(2002, 1), 0);
    EXPECT_EQ(page.getCookDoneDishCount(2002, 1), 1);
}

// --- The inventory

TEST_F(MergeBoard, InventorySellsSlotsAndKeepsFinishedGeneratorsApart) {
    MergeInventoryData& inventory = *player.merge->getInventoryData();
    for (int i = 0; i < 6; ++i) EXPECT_TRUE(inventory.pushItem(item(1001, 1 + i % 2)));
    EXPECT_FALSE(inventory.pushItem(item(1001)));
    EXPECT_EQ(inventory.getNewSlotUnlockDiamonds(), 6);
    inventory.unlockNewSlot();
    EXPECT_EQ(inventory.getNewSlotUnlockDiamonds(), 8);
    EXPECT_TRUE(inventory.pushItem(item(601, 8)));
    EXPECT_EQ(inventory.getItemValue(1001), 3 + 3 * 2);

    player.merge->orderUpgrade(80);
    EXPECT_TRUE(inventory.checkProduceItem(601));
    EXPECT_EQ(inventory.getItemDatas().size(), 6u);

    const Ptr<MergeInventoryData> again = make<MergeInventoryData>(nullptr);
    readBack(inventory, *again);
    EXPECT_EQ(again->getCapacity(), 7);
    EXPECT_EQ(again->getItemCount(1001, 2), 3);
    EXPECT_TRUE(again->checkProduceItem(601));
}

TEST_F(MergeBoard, InventoryGivesBackOntoFreeTiles) {
    MergeInventoryData& inventory = *player.merge->getInventoryData();
    for (const int level : {1, 2, 3}) inventory.pushItem(item(1001, level));
    inventory.pushProduceItem(item(601, 8));
    inventory.reloadItemDatasCache();
    fill(1005);
    EXPECT_FALSE(inventory.popItem(2));
    EXPECT_FALSE(inventory.popProduceItem(601));
    page.removeItemData(5, 5);
    page.removeItemData(6, 5);
    EXPECT_TRUE(inventory.popItem(2));
    EXPECT_FALSE(inventory.popItem(2));
    EXPECT_TRUE(inventory.popProduceItem(601));
    EXPECT_EQ(page.getItemData(5, 5)->getItemLevel(), 3);
    EXPECT_EQ(inventory.getItemCount(1001, 3), 0);
    EXPECT_EQ(inventory.getPopItemDatas().size(), 2u);
    EXPECT_EQ(inventory.removeItems(1001).size(), 2u);
    EXPECT_EQ(inventory.getPopItemDatas().size(), 1u);
}

// --- The reward queue

TEST_F(MergeBoard, QueueGivesTheLatestFirst) {
    MergeTempInventoryData& queue = *player.merge->getTempInventoryData();
    queue.addItem(0, 1, 5);
    queue.addItem(1001, 0, 5);
    EXPECT_TRUE(queue.isEmpty());
    queue.addItem(1001, 1, 2);
    queue.addItem(1005, 1, 1);
    EXPECT_EQ(queue.getLastItem()->getItemID(), 1005);
    queue.didPopItem();

    const Ptr<Reward> flying = make<Reward>(kRewardItem, 3, 601, 2);
    queue.addTempReward(flying);
    queue.addTempReward(make<Reward>(kRewardItem, 1'000'000'000, 1002, 1));
    queue.addTempReward(make<Reward>(kRewardCoin, 5));
    const Ptr<MergeTempInventoryData> again = make<MergeTempInventoryData>(nullptr);
    readBack(queue, *again);
    EXPECT_FALSE(again->hasTempRewards());
    EXPECT_EQ(again->getItemCount(), 2 + 3 + 999) << "no count of a save fills the memory";

    EXPECT_EQ(queue.getItemCount(), 2);
    queue.clearTempReward(flying);
    queue.clearTempReward(flying);
    EXPECT_EQ(queue.getItemCount(), 5);
    EXPECT_EQ(queue.removeItems(601).size(), 3u);
}

// --- The book

TEST_F(MergeBoard, BookKnowsTheGeneratorOfWhatItKnows) {
    MergeItemCollection& book = *player.merge->getItemCollection();
    EXPECT_TRUE(book.checkItemCollection(1001, 2, kCollectionCollected));
    EXPECT_FALSE(book.checkItemCollection(1001, 2, kCollectionCollected));
    EXPECT_FALSE(book.checkItemCollection(1001, 2, kCollectionSeen));
    EXPECT_FALSE(book.checkItemCollection(1005, 2, kCollectionClaimed));
    EXPECT_EQ(book.getItemCollection(601, 1), kCollectionSeen);
    EXPECT_TRUE(book.checkItemCollection(1001, 1, kCollectionCollected));
    for (const ItemID id : {101, 1501})
        EXPECT_TRUE(book.checkItemCollection(id, 1, kCollectionCollected)) << "no row, and so no reward";
    EXPECT_EQ(book.getUnclaimedRewardCount(), 2);
    EXPECT_TRUE(book.checkUnclaimedReward(kCategoryProduce));
    EXPECT_FALSE(book.checkUnclaimedReward(kCategoryIngredient));
    EXPECT_EQ(book.getMaxCollectedItemLevel(1001), 2);

    TDCoder coder;
    book.encodeWithCoder(&coder);
    EXPECT_EQ(coder.decodeStringForKey("1")->getString(), "101|1|3#601|1|2#1001|1|3#1001|2|3#1501|1|3");
    const Ptr<MergeItemCollection> again = make<MergeItemCollection>();
    readBack(book, *again);
    EXPECT_TRUE(again->checkItemCollection(1001, 2, kCollectionClaimed));
    EXPECT_TRUE(again->checkUnclaimedReward(ItemID(1001)));
    EXPECT_TRUE(again->checkItemCollection(1001, 1, kCollectionClaimed));
    EXPECT_FALSE(again->checkUnclaimedReward(kCategoryProduce));
}

}  // namespace
