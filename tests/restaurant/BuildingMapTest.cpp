#include <map>

#include "common/Design.h"
#include "engine/input/EventDispatcher.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantFixture.h"
#include "ui/NodeUtil.h"
#include "ui/UISpineAnimation.h"

using namespace engine;

namespace {

class BuildingMapTest : public RestaurantFixture {
protected:
    RestaurantBuildingLayer* showMap(int restaurantID = RestaurantBuildingLayer::kOwnRestaurant) {
        map = RestaurantBuildingLayer::create(1, restaurantID);
        if (map) show(map);
        return map;
    }

    // What each part plays, by its number.
    std::map<int, std::string> looks() const {
        std::map<int, std::string> looks;
        const int first = UISpineRes::getMainBuildingFileID(map->getRestaurantDisplayID(), 1);
        for (UISpineAnimation* const part : find<UISpineAnimation>(map))
            if (part->getCurrent()) looks[part->getFileID() - first + 1] = part->getCurrent()->getName();
        return looks;
    }
    int countOf(const std::string& look) const {
        int count = 0;
        for (const auto& [part, name] : looks()) count += name == look;
        return count;
    }

    Ptr<RestaurantBuildingLayer> map;
};

TEST_F(BuildingMapTest, ShowsWhatIsBuiltAndWhatIsNot) {
    build(7);
    showMap();
    EXPECT_EQ(countOf("NewIdle"), 7);
    EXPECT_EQ(countOf("OldIdle"), 3);
    EXPECT_EQ(looks().at(7), "NewIdle");
    EXPECT_TRUE(map->getBuildItem()->isVisible());
}

TEST_F(BuildingMapTest, ShowsTheNewestRestaurantFinishedOnceAllAreBuilt) {
    buildRestaurants(5);
    ASSERT_EQ(progress().getRestaurantID(), 6);
    showMap();
    EXPECT_EQ(map->getRestaurantDisplayID(), 5);
    EXPECT_EQ(countOf("NewIdle"), 45);
    EXPECT_FALSE(map->getBuildItem());

    EXPECT_EQ(showMap(2)->getRestaurantDisplayID(), 2);
    EXPECT_EQ(countOf("NewIdle"), 30);
    for (const int unknown : {-1, 6}) EXPECT_FALSE(RestaurantBuildingLayer::create(1, unknown));
}

TEST_F(BuildingMapTest, TheBuildButtonTellsHowMuchOfThePriceIsThere) {
    build(9);  // what is left costs more than 100 coins, and a multiple of five
    const int price = progress().getCurrentStepCfg()->getCoinConsume();
    const struct {
        int coins;
        const char* text;
    } cases[] = {{0, "0%"}, {price / 5, "20%"}, {price - 1, "99%"}, {price, "100%"}, {price * 5, "100%"}};
    showMap();
    for (const auto& [amount, text] : cases) {
        coins().init(amount);
        map->updateBuildItem();
        EXPECT_EQ(find<tandrel2d::TDLabelSpriteFrame>(map->getBuildItem()).first()->getString(), text);
    }
}

// Neither counters nor buttons may hide the button of the next part when the map opens.
TEST_F(BuildingMapTest, OpensWithTheNextPartInSight) {
    const Size window = Director::shared().getWinSize();
    const Rect clear(design(60), design(560), window.width - design(120), window.height - design(820));
    for (int restaurant = 1; restaurant <= RestaurantBuildingLayer::kNewestRestaurant; ++restaurant) {
        while (progress().getRestaurantID() == restaurant) {
            SCOPED_TRACE(std::to_string(restaurant) + ", " +
                         std::to_string(progress().getCurrentRestaurantProgressStep()));
            RestaurantBuildingLayer* const opened = showMap();
            EXPECT_TRUE(clear.contains(NodeUtil::convertToWorldSpace(opened->getBuildItem())));
            build(7);
        }
    }
}

TEST_F(BuildingMapTest, OpensWhereTheNextPartWillBeBuiltAlsoAtTheMapsEdge) {
    buildRestaurants(4);
    build(1);
    map = RestaurantBuildingLayer::create(0.8f, RestaurantBuildingLayer::kOwnRestaurant);
    show(map);
    const Vec2 looksAt = design(progress().getCurrentStepCfg()->getBuildOffset());
    EXPECT_NEAR(map->convertContainerToWorldSpace(looksAt).x, Director::shared().getWinSize().width / 2, 1);
}

TEST_F(BuildingMapTest, OnlyAFingerThatStaysPressesTheBuildButton) {
    int presses = 0;
    showMap()->buildCallback = [&] { ++presses; };
    const Vec2 at = NodeUtil::convertToWorldSpace(map->getBuildItem());
    tap(at);
    EXPECT_EQ(presses, 1);
    drag(at, at + Vec2{0, 4});
    EXPECT_EQ(presses, 2);
    drag(at, at + Vec2{0, 8});
    EXPECT_EQ(presses, 2);
    down(at);
    Director::shared().events().cancelTouches();
    frame();
    EXPECT_EQ(presses, 2);
}

TEST_F(BuildingMapTest, TwoFingersZoomAndTheButtonKeepsItsSize) {
    showMap();
    const float width = map->getBuildItem()->getParent()->getScale() * map->getZoomScale();
    const Vec2 middle = Director::shared().getWinSize().corner() / 2;
    const auto pinch = [&](float from, float to) {
        down(middle - Vec2{from, 0}, 0);
        down(middle + Vec2{from, 0}, 1);
        for (int i = 1; i <= 10; ++i) {
            const float reach = from + (to - from) * static_cast<float>(i) / 10;
            move(middle - Vec2{reach, 0}, 0);
            move(middle + Vec2{reach, 0}, 1);
            frame();
        }
        up(middle, 0);
        up(middle, 1);
        wait(1);
    };
    pinch(40, 200);
    EXPECT_FLOAT_EQ(map->getZoomScale(), map->getMaxZoomScale());
    EXPECT_FLOAT_EQ(map->getBuildItem()->getParent()->getScale() * map->getZoomScale(), width);
    pinch(200, 40);
    EXPECT_FLOAT_EQ(map->getZoomScale(), map->getMinZoomScale());
}

// A step is played in this order, and then the next one can be built.
TEST_F(BuildingMapTest, BuildsAStep) {
    build(2);
    showMap();
    RestaurantStepCfg* const step = progress().getCurrentStepCfg();
    std::vector<std::string> calls;
    map->upgradeBeganCallback = [&](RestaurantStepCfg*) { calls.emplace_back("began"); };
    map->buildFocusedCallback = [&](RestaurantStepCfg*) { calls.emplace_back("focused"); };
    map->renovateBeganCallback = [&](RestaurantStepCfg*, float seconds) {
        calls.emplace_back("renovates");
        EXPECT_NEAR(seconds, 2.6f, 0.01f);
        EXPECT_EQ(looks().at(3), "Renovate");
    };
    map->upgradeEndedCallback = [&](RestaurantStepCfg* built, Vec2 at) {
        calls.emplace_back("ended");
        EXPECT_EQ(built, step);
        EXPECT_TRUE(Rect(Vec2{}, Director::shared().getWinSize()).contains(at));
    };
    build(1);
    map->upgradeSlot(step);
    EXPECT_EQ(calls, std::vector<std::string>{"began"});
    ASSERT_TRUE(until([&] { return calls.size() == 4; }, 6));
    EXPECT_EQ(calls, (std::vector<std::string>{"began", "focused", "renovates", "ended"}));
    frame();
    EXPECT_EQ(looks().at(3), "NewIdle");
    EXPECT_EQ(map->getBuildItem()->getParent()->getPosition(),
              map->getBuildItemPosition(progress().getCurrentStepCfg()));
}

class WideMapTest : public BuildingMapTest {
protected:
    WideMapTest() { frameSize = {2560, 1600}; }
};

TEST_F(WideMapTest, TheMapFillsEveryWindow) {
    showMap();
    const Size window = Director::shared().getWinSize(), size = map->getScrollSize() * map->getZoomScale();
    EXPECT_GE(size.width, window.width - 0.1f);
    EXPECT_GE(size.height, window.height - 0.1f);
    EXPECT_GE(map->getMaxZoomScale(), map->getMinZoomScale());
}

}  // namespace
