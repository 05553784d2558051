#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/ValueData.h"
#include "debug/SampleRound.h"
#include "liveops/events/EventFixture.h"
#include "standing/Subjects.h"

namespace {

struct Screens : EventFixture {
    template <LayerType type>
    static Boards open() {
        goTo(type);
        EXPECT_TRUE(comes(isFree));
        return {{"the screen", shown<MainLayerBoard>().first()}};
    }
};

// Somebody who can't pay the next step.
void bePoor() { current::coins().init(0); }

// With the round's own items wherever they can lie.
void playRound() {
    bePoor();
    SampleRound{}.begin();
    current::inventory().pushItem(MergeItemData::create(kItemLeaderboardIngredient, 1));
    current::queue().addItem(kItemLeaderboardIngredient, 1, 1);
}

}  // namespace

std::vector<Subject> screens() {
    return {{"Home", Screens::open<kLayerTypeRestaurant>, bePoor},
            {"Kitchen", Screens::open<kLayerTypeMerge>, bePoor},
            {"KitchenInARound", Screens::open<kLayerTypeMerge>, playRound},
            {"KitchenAfterTheLastLevel", Screens::open<kLayerTypeMerge>, GameFixture::finishLevels}};
}
