#include "liveops/events/EventFixture.h"
#include "standing/Subjects.h"

namespace {

struct Screens : EventFixture {
    template <LayerType type>
    static LayerBoard* open() {
        goTo(type);
        EXPECT_TRUE(comes(isFree));
        return shown<MainLayerBoard>().first();
    }
};

}  // namespace

std::vector<Subject> screens() { return {{"Home", Screens::open<kLayerTypeRestaurant>}}; }
