/*
 * Checks the mouse wheel against the finger: for the scroll lists found in the gallery's windows
 * and on two screens, a wheel turn must move a list exactly when a drag does. Both actions run
 * through the same measurement, which starts from a known offset and compares offset and zoom
 * afterwards. Lists are collected only after some frames have passed, so that what is still coming
 * in has settled.
 */
#include "debug/Gallery.h"
#include "engine/input/EventDispatcher.h"
#include "framework/view/TDScrollView.h"
#include "liveops/events/EventFixture.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "ui/NodeUtil.h"

using namespace engine;
using tandrel2d::TDScrollView;

namespace {

class WheelTest : public EventFixture {
protected:
    static void settle(float seconds) {
        constexpr float kLongFrame = 0.05f;
        // The wait is made of whole steps, so it may run a little past the requested time.
        for (; seconds > 0; seconds -= kLongFrame) frame(kLongFrame);
    }

    // Whether it moves or scales the list, which is put back afterwards.
    static bool moves(TDScrollView& list, const std::function<void()>& action) {
        // Halfway between both ends there is room in either direction: a lowest offset of -300
        // starts at -150. Clamping to 0 keeps a list that has nothing to scroll on an axis at 0.
        const Vec2 lowest{std::min(list.minOffsetX(), 0.0f), std::min(list.minOffsetY(), 0.0f)};
        list.setContentOffset(lowest / 2, false);
        frame();
        const Vec2 offset = list.getContentOffset();
        const float scale = list.getZoomScale();
        action();
        settle(0.5f);
        const bool moved = list.getContentOffset().distance(offset) > 1 || list.getZoomScale() != scale;
        // Only the scale must be restored, as the next call sets the offset itself.
        list.setZoomScale(scale);
        return moved;
    }

    // Answers how many lists follow the wheel; a finger must be able to move them, too.
    static int follow(const Vector<TDScrollView*>& lists, const std::string& where) {
        int count = 0;
        for (TDScrollView* const list : lists) {
            const Vec2 at = NodeUtil::convertToWorldSpace(list);
            const bool byFinger = moves(*list, [&] { drag(at, at - Vec2{30, 30}, 0.1f); });
            const bool byWheel = moves(*list, [&] {
                Director::shared().events().wheelTurned(at, {0, 0.5f});
            });
            EXPECT_EQ(byWheel, byFinger) << where << ", " << typeid(*list).name();
            count += byWheel;
        }
        return count;
    }
};

}  // namespace

TEST_F(WheelTest, MovesInEveryWindowWhatAFingerMoves) {
    int followed = 0;
    for (const GalleryEntry& entry : Gallery::entries()) {
        Node* const layer = Layer::create();
        show(layer);
        ASSERT_TRUE(Gallery::show(entry, layer));
        settle(2);
        followed += follow(find<TDScrollView>(layer), entry.name);
    }
    // Lists that move by neither means also pass the comparison, so this makes sure that enough of
    // them really followed.
    EXPECT_GT(followed, 15);
}

TEST_F(WheelTest, MovesOnAScreenWhatNoWindowCovers) {
    for (const LayerType screen : {kLayerTypeRestaurant, kLayerTypeMerge}) {
        goTo(screen);
        ASSERT_TRUE(comes(isFree));
        settle(1);
        const Vector<TDScrollView*> lists = shown<TDScrollView>();
        EXPECT_EQ(follow(lists, "screen"), 1);
        // While the hold lives, neither wheel nor finger may move the list; it ends with this
        // round of the loop.
        const Hold hold = shown<MainLayerBoard>().first()->hold();
        EXPECT_EQ(follow(lists, "held screen"), 0);
    }
}
