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

}  // namespace

std::vector<Subject> screens() { return {{"Home", Screens::open<kLayerTypeRestaurant>}}; }
