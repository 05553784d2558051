#include <set>

#include "framework/sprite/SheetFixture.h"
#include "framework/view/TDMapLayer.h"
#include "framework/view/ViewFixture.h"

using namespace tandrel2d;

namespace {

// Twenty pages of 800 points in a view of 1000.
class Map : public SheetFixture {
protected:
    void SetUp() override {
        SheetFixture::SetUp();
        engine::Clock::shared().driveByHand();
        std::vector<std::string> images;
        for (int i = 0; i < 20; ++i) {
            images.push_back("page" + std::to_string(i) + ".png");
            writePicture(images.back(), 4, 8);
        }
        map = TDMapLayer::create(images, 1, {480, 1000}, {480, 800}, {});
    }
    void TearDown() override {
        engine::Director::shared().replaceScene(engine::Scene::create());
        frames(1);
        map = nullptr;
        frames(2);
        SheetFixture::TearDown();
    }
    void open(float y) {
        engine::Scene* scene = engine::Scene::create();
        engine::Director::shared().replaceScene(scene);
        map->showInNode(scene, {0, 500 - y});
        frames(1);
    }
    static void frames(int count) {
        for (int i = 0; i < count; ++i) engine::Director::shared().frame(1 / 60.0f);
    }
    std::set<int> inMemory() {
        std::set<int> pages;
        for (int i = 0; i < map->getNumberOfPage(); ++i)
            if (map->getPage(i)->isLoaded()) pages.insert(i);
        return pages;
    }

    engine::Ptr<TDMapLayer> map;
};

}  // namespace

TEST_F(Map, KeepsThePagesAroundTheView) {
    for (const auto& [y, pages] : {std::pair{-4000.0f, std::set{3, 4, 5, 6, 7, 8, 9}},
                                   {0.0f, std::set{0, 1, 2, 3, 4, 5, 6}},
                                   {-15000.0f, std::set{13, 14, 15, 16, 17, 18, 19}}}) {
        open(y);
        EXPECT_EQ(map->getContentOffset().y, y);
        EXPECT_EQ(inMemory(), pages) << y;
        map->removeFromParent();
        for (int i = 0; i < 20; ++i) map->unloadPage(i);
    }
}

TEST_F(Map, ScrollingLoadsAheadAndWaitsForMissingPages) {
    open(-4000);
    map->setContentOffset({0, -5600}, false);
    frames(3);
    EXPECT_EQ(inMemory(), (std::set{5, 6, 7, 8, 9, 10, 11}));
    EXPECT_TRUE(map->getPage(7)->isDisplayed());
    for (const engine::Node* const page : map->getChildren())
        EXPECT_NE(dynamic_cast<const engine::Sprite&>(*page).getTexture()->getPath(), "")
            << "a lost context would leave it empty";

    map->getPage(9)->unload();
    EXPECT_EQ(map->checkMoveY(-700), -599);  // one point short of the missing page
    EXPECT_TRUE(map->getPage(9)->isLoading());
    frames(3);
    EXPECT_EQ(map->checkMoveY(-700), -700);

    map->getPage(9)->unload();
    files.remove(folder.path() + "page9.png");
    EXPECT_EQ(map->checkMoveY(-700), -700);
}

TEST_F(Map, WithoutPagesNothingIsNeeded) {
    map = TDMapLayer::create({}, 1, {480, 1000}, {480, 0}, {});
    open(0);
    EXPECT_EQ(map->checkMoveY(-50), -50);
}
