/*
 * Plays a new player from the start of the game to order level 3 and checks on the way which
 * guides are finished, that something has been built and that energy is left.
 */
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "merge/game/KitchenFixture.h"

using namespace engine;

namespace {

using FirstMinutesTest = KitchenFixture;

// From the splash on, with real touches and nothing but what the game points at.
TEST_F(FirstMinutesTest, ANewPlayerIsLedToHisFirstOrdersAndCoinsAndBuilds) {
    ASSERT_TRUE(until([] { return restaurant(); }, 20));
    ASSERT_TRUE(playUntil([] { return merge().getOrderLevel() == 2; }, 300));
    // Checked as soon as level 2 is reached. The guide about several guests is missing here
    // because it belongs to the way to level 3.
    for (const MergeGuideID guide :
         {kGuideKitchen, kGuideMerge, kGuideMergeAgain, kGuideMergeGarden, kGuideHarvest, kGuideHarvestAgain,
          kGuideMergeHarvest, kGuideServe, kGuideBuild, kGuideTask, kGuideOrderItem, kGuideItemInfo})
        EXPECT_TRUE(guides().isGuideFinished(guide)) << guide;
    // A step above 1 shows that he has built and not just looked at the restaurant.
    EXPECT_GT(DataManager::currentRestaurantData()->getStep(), 1);
    EXPECT_TRUE(orders().isBeginOrdersDone());

    ASSERT_TRUE(playUntil([] { return merge().getOrderLevel() == 3; }, 600));
    EXPECT_TRUE(guides().isGuideFinished(kGuideManyGuests)) << "when several guests wait for the first time";
    EXPECT_GT(DataManager::currentUser()->getEnergyData()->getEnergys(), 50)
        << "nobody waits in these minutes";
}

}  // namespace
