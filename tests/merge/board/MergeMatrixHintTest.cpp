#include "merge/board/MergeMatrixHint.h"

#include <set>

#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "support/MergeTables.h"

using namespace engine;

namespace {

// A hint as text: its type, then the columns of its items. All items of these tests lie in the first row.
std::string look(const MergeHint* hint) {
    if (!hint) return "none";
    const auto column = [](const MergeItemData* item) { return item ? std::to_string(item->getCol()) : ""; };
    return std::to_string(hint->getHintType()) + ": " + column(hint->getBaseItemData()) +
           column(hint->getTargetItemData());
}

class MergeMatrixHintTest : public MergeTables {
protected:
    MergeTilePageData& page = *player.merge->getTilePageData();
    MergeOrderManager& orders = *player.merge->getOrderManager();
    const Ptr<MergeMatrixHint> hints = MergeMatrixHint::create(&page);

    MergeItemData* put(ItemID itemID, int itemLevel, int col, ItemLockedLevel lock = kItemUnlocked) {
        const Ptr<MergeItemData> item = make<MergeItemData>(nullptr, itemID, itemLevel, 0, lock);
        item->setPos(0, col);
        page.setItemData(item);
        return item;
    }

    void fillPage() {  // with what no hint is about
        for (const MergeTilePos* tile : page.getEmptyTilePosList()) {
            const Ptr<MergeItemData> item = make<MergeItemData>(2001, 1);
            item->setPos(tile->getRow(), tile->getCol());
            page.setItemData(item);
        }
    }

    MergeOrderItem* order(ItemID itemID, int itemLevel, int count = 1) {
        const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, 50, kOrderDifficultyEasy, kOrderMain);
        const Ptr<MergeOrderItem> item = make<MergeOrderItem>(nullptr, itemID, itemLevel, count);
        order->addOrderItems(item);
        orders.addNewOrder(order);
        return item;
    }

    // Everything that the player may be shown, drawn until all must have come.
    std::set<std::string> search(bool isNewPlayer = false, bool hasMultipleOrders = true) {
        orders.updateOrderItemIndexs();
        hints->checkMergeHints(isNewPlayer, hasMultipleOrders);
        std::set<std::string> found;
        for (int i = 0; i < 200; ++i) found.insert(look(hints->getMergeHint()));
        return found;
    }
};

using Hints = std::set<std::string>;

TEST_F(MergeMatrixHintTest, PairsThatCanMergeAreShownTheLockedOnesFirst) {
    EXPECT_EQ(search(), Hints{"none"});
    put(1001, 2, 0);
    put(1001, 3, 1);
    put(1001, 8, 5);
    put(1001, 8, 6);
    EXPECT_EQ(search(), Hints{"none"}) << "the highest level merges no more";
    put(1001, 2, 2);
    EXPECT_EQ(search(), Hints{"5: 02"});
    put(1001, 3, 3, kItemLockedMergeable);
    EXPECT_EQ(search(), Hints{"4: 13"});
    page.setSelectedItem(page.getItemData(0, 0));
    EXPECT_EQ(search(), Hints{"5: 02"}) << "what the player has just picked up";
}

TEST_F(MergeMatrixHintTest, WhatServesNothingElseIsMergedLast) {
    put(501, 1, 0);
    put(501, 1, 1);
    EXPECT_EQ(search(), Hints{"5: 01"});
    put(601, 1, 2);
    put(601, 1, 3);
    EXPECT_EQ(search(), Hints{"5: 23"});
    put(101, 1, 4);
    put(101, 1, 5);
    EXPECT_EQ(search(), Hints{"5: 45"});
}

TEST_F(MergeMatrixHintTest, OrdersKeepWhatTheyAskFor) {
    order(1001, 2);
    put(1001, 2, 0)->setChecked(true);
    put(1001, 2, 1)->setChecked(true);
    EXPECT_EQ(search(), Hints{"none"}) << "one for the order, and one to spare";
    put(1001, 2, 2)->setChecked(true);
    EXPECT_EQ(search(), (Hints{"5: 01", "5: 02", "5: 12"}));
}

TEST_F(MergeMatrixHintTest, WhatStillGivesAnOrderedItemIsNotMergedAway) {
    order(401, 1);
    put(1002, 5, 0);
    put(1002, 5, 1);
    EXPECT_EQ(search(), Hints{"none"});
    put(401, 1, 2);
    EXPECT_EQ(search(), Hints{"5: 01"}) << "the order has what it needs";
}

TEST_F(MergeMatrixHintTest, WhatLeadsToAnOrderComesFirstInItsHighestLevel) {
    order(1001, 5);
    for (const int col : {0, 1}) put(1005, 1, col);
    for (const int col : {2, 3}) put(1001, 2, col);
    for (const int col : {4, 5}) put(1001, 3, col);
    EXPECT_EQ(search(), Hints{"5: 45"});
    EXPECT_EQ(search(true, false), Hints{"5: 45"});
}

TEST_F(MergeMatrixHintTest, NewPlayersAreLedToGeneratorsCookwareAndIngredients) {
    MergeOrderItem* const dish = order(2002, 1);  // of a 1001 of level 2
    MergeItemData* const generator = put(601, 1, 0);
    put(601, 2, 1);
    EXPECT_EQ(search(true, false), Hints{"6: 1"}) << "the higher generator";
    page.setSelectedItem(generator);
    EXPECT_EQ(search(true, false), Hints{"6: 0"});
    EXPECT_EQ(search(false), Hints{"none"}) << "others know";

    MergeItemData* const pan = put(501, 1, 2);
    MergeItemCookware& pot = pan->getCookwareData();
    const Ptr<MergeItemData> ingredient = put(1001, 2, 3);
    page.removeItemData(0);
    page.removeItemData(1);
    EXPECT_EQ(search(true, false), Hints{"8: 32"});
    page.setSelectedItem(ingredient);
    EXPECT_EQ(search(false), Hints{"none"}) << "others see it only for the cookware that they touch";
    page.setSelectedItem(pan);
    EXPECT_EQ(search(false), Hints{"8: 32"});

    page.removeItemData(ingredient);
    ASSERT_TRUE(pot.addIngredientItem(ingredient));
    pot.startCook();
    pot.finishCooking();
    dish->setCookDoneCount(1);
    orders.getOrderDatas().last()->setStatus(kOrderCooking);
    EXPECT_EQ(search(true, false), Hints{"7: 2"});
    orders.getOrderDatas().last()->setStatus(kOrderIncomplete);
    EXPECT_EQ(search(true, false), Hints{"7: 2"}) << "it keeps the next dish out";
}

TEST_F(MergeMatrixHintTest, NewPlayersAreLedToWhatTheyHavePutAway) {
    order(2002, 1);  // of a 1001 of level 2
    put(501, 1, 0);
    player.merge->getInventoryData()->pushItem(item(1005, 2));
    EXPECT_EQ(search(true, false), Hints{"none"});
    player.merge->getInventoryData()->pushItem(item(1001, 2));
    EXPECT_EQ(search(true, false), Hints{"9: "});
    EXPECT_EQ(search(true, true), Hints{"9: "});
    EXPECT_EQ(search(false), Hints{"none"});
    put(601, 2, 1);
    EXPECT_EQ(search(true, false), Hints{"9: "}) << "another one is not needed";
}

TEST_F(MergeMatrixHintTest, NewPlayersAreLedToAPanThatTheyHavePutAway) {
    order(2002, 1);  // of a 1001 of level 2
    put(1001, 2, 0);
    put(501, 1, 2, kItemLocked);
    const Ptr<MergeItemData> pan = item(501, 1);
    player.merge->getInventoryData()->pushItem(pan);
    EXPECT_EQ(search(true), Hints{"9: "});
    put(501, 1, 1);
    EXPECT_EQ(search(true), Hints{"8: 01"});
    ASSERT_TRUE(pan->getCookwareData().addIngredientItem(item(1001, 2)));
    pan->getCookwareData().startCook();
    EXPECT_EQ(search(true), Hints{"9: "}) << "with the dish";
}

TEST_F(MergeMatrixHintTest, NewPlayersAreLedToEmptyAPanThatTheyHaveFilledWithSomethingElse) {
    order(2002, 1);  // of a 1001 of level 2
    put(1001, 2, 0);
    MergeItemCookware& pot = put(501, 1, 1)->getCookwareData();
    const Ptr<MergeItemData> wrong = item(1005, 1);
    ASSERT_TRUE(pot.addIngredientItem(wrong));
    for (const bool hasMultipleOrders : {false, true})
        EXPECT_EQ(search(true, hasMultipleOrders), Hints{"12: 1"});
    EXPECT_EQ(search(false), Hints{"none"});
    ASSERT_TRUE(pot.removeIngredientItem(wrong));
    EXPECT_EQ(search(true), Hints{"8: 01"});
}

TEST_F(MergeMatrixHintTest, WhatTurnsIntoAnOrderedItemIsMergedFirst) {
    order(401, 1);
    for (const int col : {0, 1}) put(1002, 2, col);
    for (const int col : {2, 3}) put(1001, 3, col);
    EXPECT_EQ(search(true, false), Hints{"5: 01"});
}

TEST_F(MergeMatrixHintTest, NobodyIsLedToChangeWhatACustomerWaitsFor) {
    order(1002, 5);
    order(401, 1);
    const auto putRipe = [this](int col) {
        MergeItemData* const item = put(1002, 5, col);
        while (!item->canProduce()) pass(5);
    };
    putRipe(0);
    EXPECT_EQ(search(true, false), Hints{"none"});
    putRipe(1);
    EXPECT_EQ(search(true, false), Hints{"6: 0"}) << "the other one is left for him";
}

TEST_F(MergeMatrixHintTest, AFullBoardLeavesOnlyGeneratorsThatChange) {
    order(1001, 2);
    order(401, 1);
    fillPage();
    put(601, 1, 0);
    put(1002, 5, 1);
    EXPECT_EQ(search(true, false), Hints{"none"}) << "the other one still charges";
    setTime("2026-03-02 12:10:00");
    EXPECT_EQ(search(true, false), Hints{"6: 1"});
}

TEST_F(MergeMatrixHintTest, AFullBoardChangesNothingAboutWhatLeadsToAnOrder) {
    order(1001, 5);
    fillPage();
    for (const int col : {0, 1}) put(1001, 2, col);
    put(1005, 1, 2);
    put(1005, 1, 3, kItemLockedMergeable);
    EXPECT_EQ(search(true, false), Hints{"5: 01"});
}

TEST_F(MergeMatrixHintTest, NewPlayersAreLedToFreeATileOfAFullBoard) {
    fillPage();
    MergeItemData* const pan = put(501, 1, 0);
    MergeItemCookware& pot = pan->getCookwareData();
    ASSERT_TRUE(pot.addIngredientItem(item(1001, 2)));
    pot.startCook();
    pot.finishCooking();
    order(2002, 1)->setCookDoneCount(1);
    orders.getOrderDatas().last()->setStatus(kOrderCooking);
    page.setSelectedItem(pan);
    put(101, 2, 1);
    put(102, 1, 2);
    for (const bool hasMultipleOrders : {false, true})
        EXPECT_EQ(search(true, hasMultipleOrders), Hints{"10: 2"}) << "the dish has no place yet";
    EXPECT_EQ(search(false), Hints{"none"});
    page.removeItemData(2);
    EXPECT_EQ(search(true), Hints{"7: 0"});
}

TEST_F(MergeMatrixHintTest, BoardsOfEventsKnowNoOrders) {
    struct EventPage : MergeTilePageData {
        EventPage() : MergeTilePageData(nullptr, 4, 4, true) {}
    };
    order(1001, 2, 9);
    const Ptr<EventPage> eventPage = make<EventPage>();
    for (const int col : {0, 1}) {
        const Ptr<MergeItemData> item = make<MergeItemData>(1001, 2);
        item->setPos(0, col);
        eventPage->setItemData(item);
    }
    orders.updateOrderItemIndexs();
    const Ptr<MergeMatrixHint> eventHints = MergeMatrixHint::create(eventPage);
    eventHints->checkMergeHints(false, true);
    EXPECT_EQ(look(eventHints->getMergeHint()), "5: 01");
}

}  // namespace
