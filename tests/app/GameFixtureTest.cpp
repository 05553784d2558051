#include "engine/menu/Menu.h"
#include "support/GameFixture.h"

using namespace engine;

TEST_F(GameFixture, PlaysWithTheScreen) {
    int pressed = 0;
    const auto item = [&](Vec2 at) {
        MenuItem* item = MenuItem::create([&](Ref*) { ++pressed; });
        item->setContentSize({60, 40});
        item->setPosition(at);
        return item;
    };
    MenuItem *left = item({-100, 0}), *right = item({100, 0});
    show(Menu::create({left, right}));
    tap(left);
    EXPECT_EQ(pressed, 1);
    drag(left, right);
    EXPECT_EQ(pressed, 2) << "the menu presses what the finger leaves";

    left->scheduleOnce("late", 1, [&](float) { ++pressed; });
    EXPECT_FALSE(until([&] { return pressed == 3; }, 0.5f));
    EXPECT_TRUE(until([&] { return pressed == 3; }));
}
