#include "merge/game/KitchenFixture.h"
#include "support/BoardStand.h"

using namespace engine;

namespace {

using AutoPlayerTest = KitchenFixture;

TEST_F(AutoPlayerTest, HarvestsTomatoesForTomatoSauce) {
    newPlayer();
    finishGuides();
    const auto sendAway = [](int left) {
        while (orders().getOrderDatas().size() > left) {
            orders().onOrderDidSubmited(orders().getOrderDatas().last(), nullptr);
            orders().checkNewOrders();
        }
    };
    sendAway(0);
    orders().upgradeOrderLevel(4);
    orders().checkNewOrders();
    sendAway(1);
    const Ptr<MergeOrderData> order = orders().getOrderDatas().first();
    ASSERT_EQ(order->getOrderItems()[0]->getItemID(), 1003);
    BoardStand::fill(&page(), {{602, 7}, {601, 7}});
    page().getItemData(0, 0)->didAddBoostCapacity(1000);  // the hens would take all his energy
    openKitchen();
    EXPECT_TRUE(playUntil([&] { return order->isServed(); }, 600));
}

}  // namespace
