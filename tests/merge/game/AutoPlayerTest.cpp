/*
 * Lets the automatic player loose in a kitchen arranged beforehand and waits, up to a limit, for a
 * state that only the right move brings about. The tests write the player's records first (orders,
 * coins, items on the board) and open the kitchen after that, so that it starts from them. They
 * judge the player by the data or the scene that he reaches and not by his single taps.
 */
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "merge/game/KitchenFixture.h"
#include "support/BoardStand.h"

using namespace engine;

namespace {

class AutoPlayerTest : public KitchenFixture {
protected:
    // Hands in the last order until the list is empty, so it relies on a submitted order leaving
    // the list and on no new one taking its place.
    static void forgetOrders() {
        while (!orders().getOrderDatas().empty())
            orders().onOrderDidSubmited(orders().getOrderDatas().last(), nullptr);
    }
    using Items = std::vector<std::pair<ItemID, int>>;
    // Each pair becomes an order item with a required count of 1, so {{1010, 4}, {1009, 4}} asks
    // for one of each at level 4.
    static void invite(int orderID, const Items& wanted) {
        const Ptr<MergeOrderData> order =
            make<MergeOrderData>(nullptr, orderID, kOrderDifficultyNormal, kOrderMain);
        for (const auto& [itemID, itemLevel] : wanted)
            order->addOrderItems(make<MergeOrderItem>(nullptr, itemID, itemLevel, 1));
        orders().addNewOrder(order);
    }
};

TEST_F(AutoPlayerTest, HarvestsTomatoesForTomatoSauce) {
    newPlayer();
    finishGuides();
    forgetOrders();
    orders().upgradeOrderLevel(4);
    // Finds an open order whose first item is not 1003. The loop below hands such orders in and
    // asks for new ones until each open order begins with 1003, so first() can then be taken
    // without a search.
    const auto another = []() -> MergeOrderData* {
        for (MergeOrderData* const order : orders().getOrderDatas())
            if (order->getOrderItems()[0]->getItemID() != 1003) return order;
        return nullptr;
    };
    for (orders().checkNewOrders(); MergeOrderData* const served = another(); orders().checkNewOrders())
        orders().onOrderDidSubmited(served, nullptr);
    const Ptr<MergeOrderData> order = orders().getOrderDatas().first();
    BoardStand::fill(&page(), {{602, 7}, {601, 7}});
    for (const ItemID generator : {601, 602}) page().setProduceItemLevel(generator, 7);
    page().getItemData(0, 0)->didAddBoostCapacity(1000);  // the hens would take all his energy
    openKitchen();
    EXPECT_TRUE(playUntil([&] { return order->isServed(); }, 600));
}

TEST_F(AutoPlayerTest, SellsWhatIsOfNoUseWhenTheBoardIsFull) {
    newPlayer();
    finishGuides();
    // The board has 7 columns, so 63 spots fill 9 rows and no tile stays free.
    BoardStand::fill(&page(), std::vector<BoardStand::Spot>(63, {1001, 8}));  // the highest tomatoes
    ASSERT_TRUE(page().isBoardFull());
    openKitchen();
    EXPECT_TRUE(playUntil([] { return !page().isBoardFull(); }, 20));
}

TEST_F(AutoPlayerTest, BuildsWhenCustomersWaitForIt) {
    newPlayer();
    finishGuides();
    orders().upgradeOrderLevel(8);
    forgetOrders();
    DataManager::currentUser()->getCoinData()->init(1000);
    BoardStand::fill(&page(), {{601, 7}});
    openKitchen();
    EXPECT_TRUE(playUntil([] { return restaurant(); }, 20));
}

TEST_F(AutoPlayerTest, CooksWithWhatAnotherCustomerWantsAsItIs) {
    newPlayer();
    finishGuides();
    forgetOrders();
    invite(1, {{2009, 1}});
    invite(2, {{1010, 4}, {1009, 4}});
    // There is no 1009 here, so the second order can't be served; the items 1010 that it wants are
    // there to be cooked instead.
    BoardStand::fill(&page(), {{503, 4}, {1010, 4}, {1010, 4}});
    openKitchen();
    MergeItemData* const pan = page().getItemData(0, 0);
    EXPECT_TRUE(playUntil([&] { return pan->isCooking(); }, 20));
}

TEST_F(AutoPlayerTest, PutsAwayWhatThePotGaveAndNotWhatItFliesOver) {
    newPlayer();
    finishGuides();
    forgetOrders();
    invite(1, {{2009, 1}, {1016, 4}});
    std::vector<BoardStand::Spot> spots(63, {1014, 8});
    // Spot 30 is row 4, column 2 (30 / 7 and 30 % 7), and spot 31 beside it is the only tile that
    // gets no item of its own.
    spots[30] = {503, 6};
    spots[31] = {0, 0};
    BoardStand::fill(&page(), spots);
    MergeItemData* const pot = page().getItemData(30 / 7, 30 % 7);
    MergeItemCookware& cookware = pot->getCookwareData();
    ASSERT_TRUE(cookware.addIngredientItem(MergeItemData::create(1010, 4)));
    // Started and finished before the kitchen opens, so that he finds the dish ready and need not
    // wait for it.
    cookware.startCook();
    cookware.finishCooking();
    openKitchen();
    // Has to be the live list, as the condition below looks at it again and again.
    const auto& inventory = merge().getInventoryData()->getItemDatas();
    ASSERT_TRUE(playUntil([&] { return !inventory.empty(); }, 40));
    EXPECT_TRUE(inventory.first()->isSameItem(2009, 1));
}

}  // namespace
