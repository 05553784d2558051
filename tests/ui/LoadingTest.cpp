/*
 * Drives scene changes through LoadingTransitionScene frame by frame and checks how long the
 * phases take, that pictures are released and that the loading cover fills the screen. MainLayer
 * notes whether load() was called. change() puts one transition through to its end and returns the
 * times that the first test compares; the other tests replace scenes at odd moments or look at a
 * LoadingLayer alone.
 */
#include <set>

#include "common/Constants.h"
#include "engine/draw/TextureCache.h"
#include "engine/scene/Scene.h"
#include "support/GameFixture.h"
#include "ui/LayerBoard.h"
#include "ui/LoadingTransitionScene.h"
#include "ui/ResourceManager.h"

using namespace engine;

namespace {

constexpr float kStep = 0.01f;

class MainLayer : public LayerBoard {
public:
    static Scene* scene(LayerType type) {
        Scene* const scene = Scene::create();
        const Ptr<MainLayer> layer = make<MainLayer>(type);
        layer->init();
        // layerOf() finds the layer again by this tag.
        scene->addChild(layer, 0, kSceneLayerTag);
        return scene;
    }
    explicit MainLayer(LayerType type) : type_(type) {}

    void load() override { isLoaded = true; }
    LayerType getLayerType() const override { return type_; }

    bool isLoaded = false;

private:
    const LayerType type_;
};

MainLayer* layerOf(Scene* scene) { return dynamic_cast<MainLayer*>(scene->getChildByTag(kSceneLayerTag)); }

class LoadingTest : public GameFixture {
protected:
    static Scene* running() { return Director::shared().getRunningScene(); }

    // Seconds until the old scene is emptied, until the next one is built, and until it runs alone.
    struct Times {
        float emptied = 0, built = 0, done = 0;
    };
    static Times change(Scene* to, bool isStartup = false) {
        // Both scenes are held because the loop goes on reading the old one after it is replaced
        // and the new one before it runs.
        const Ptr<Scene> from = running(), held = to;
        Director::shared().replaceScene(LoadingTransitionScene::create(to, isStartup));
        Times times;
        // A change that does not end is given up after about 5 seconds, and the checks below then
        // fail.
        while (running() != to && times.done < 5) {
            frame(kStep);
            times.done += kStep;
            // Overwritten while the condition still holds, so what stays is the last frame in
            // which the old scene had children. The same goes for the next line and the hidden new
            // scene.
            if (from->getChildrenCount() > 0) times.emptied = times.done;
            if (!to->isVisible()) times.built = times.done;
        }
        EXPECT_EQ(from->getChildrenCount(), 0);
        EXPECT_TRUE(to->isRunning());
        return times;
    }
};

TEST_F(LoadingTest, MainScenesSlideAndAllOthersFade) {
    // A slide needs a change between restaurant and merge outside startup. Startup, two equal
    // types or kLayerTypeNone lead to a fade.
    const struct {
        LayerType from, to;
        bool isStartup, slides;
    } cases[] = {{kLayerTypeRestaurant, kLayerTypeMerge, false, true},
                 {kLayerTypeMerge, kLayerTypeRestaurant, false, true},
                 {kLayerTypeRestaurant, kLayerTypeMerge, true, false},
                 {kLayerTypeMerge, kLayerTypeMerge, false, false},
                 {kLayerTypeNone, kLayerTypeMerge, false, false},
                 {kLayerTypeMerge, kLayerTypeNone, false, false}};
    for (const auto& [from, to, isStartup, slides] : cases) {
        SCOPED_TRACE(testing::Message() << from << " to " << to << ", " << isStartup);
        Director::shared().replaceScene(MainLayer::scene(from));
        frame();
        const Ptr<Scene> next = MainLayer::scene(to);
        const Times times = change(next, isStartup);
        // A slide adds up to about 0.37 + 0.05 + 0.33 = 0.75 seconds, a fade to 0.6 + 0.05 + 0.4 =
        // 1.05.
        EXPECT_NEAR(times.emptied, slides ? 0.37f : 0.6f, 0.06f) << "it stands until it is covered";
        EXPECT_NEAR(times.built - times.emptied, 0.05f, 0.02f) << "its pictures go first";
        EXPECT_NEAR(times.done - times.built, slides ? 0.33f : 0.4f, 0.06f);
        EXPECT_TRUE(layerOf(next)->isLoaded);
        EXPECT_TRUE(layerOf(next)->getLayerCreated());
    }
    // A scene without a tagged layer has to get through as well; change() does the checking.
    Scene* const plain = Scene::create();
    plain->addChild(Node::create());
    change(plain);
}

TEST_F(LoadingTest, AnotherSceneMayComeAtAnyMoment) {
    // Counted in steps of 0.01 seconds, so the interruptions run from 0 to 0.78 seconds and span
    // the whole slide of about 0.75.
    for (int moment = 0; moment < 80; moment += 2) {
        Director::shared().replaceScene(MainLayer::scene(kLayerTypeRestaurant));
        frame();
        layerOf(running())->replaceSceneWithLoading(MainLayer::scene(kLayerTypeMerge));
        for (int i = 0; i < moment; ++i) frame(kStep);
        Scene* const last = MainLayer::scene(kLayerTypeRestaurant);
        Director::shared().replaceScene(last);
        wait(1);
        ASSERT_EQ(running(), last) << moment;
    }
}

TEST_F(LoadingTest, LargePicturesLeaveWithTheirScene) {
    constexpr const char* kPicture = "MergeLayer/Alert/ComingSoonIllu.webp";
    Director::shared().replaceScene(MainLayer::scene(kLayerTypeRestaurant));
    frame();
    // Loaded twice, so that one change of scene has to undo both loads.
    for (int i = 0; i < 2; ++i) ResourceManager::loadWebpTextureFile(kPicture);
    picture(kPicture);
    ASSERT_TRUE(TextureCache::shared().find(kPicture));
    layerOf(running())->replaceSceneWithLoading(MainLayer::scene(kLayerTypeMerge));
    // No frame has passed: the texture must be gone when replaceSceneWithLoading() returns.
    EXPECT_FALSE(TextureCache::shared().find(kPicture));
}

TEST_F(LoadingTest, TheCoverReachesBeyondTheScreen) {
    LoadingLayer* const cover = LoadingLayer::create(false);
    const Size screen = Director::shared().getWinSize();
    // The margin counts twice: for 10 the result must be at least the screen height plus 20.
    EXPECT_GE(cover->prepareVerticalTransition(10), screen.height + 20 - 0.01f);
}

class TallPhone : public LoadingTest {
protected:
    // googletest constructs the fixture before it calls SetUp(), so the size is known by then.
    TallPhone() { frameSize = {540, 1260}; }
};

TEST_F(TallPhone, IsCoveredFromTopToBottom) {
    for (const bool isStartup : {false, true}) {
        const LoadingLayer* const cover = LoadingLayer::create(isStartup);
        const Rect picture = cover->getChildren().first()->getBoundingBox();
        EXPECT_LE(picture.minY(), 0.01f) << isStartup;
        EXPECT_GE(picture.maxY(), cover->getContentSize().height - 0.01f) << isStartup;
    }
}

TEST_F(LoadingTest, TipsTakeTurns) {
    LoadingLayer* const cover = LoadingLayer::create(true);
    show(cover);
    cover->show();
    // The tip is the last child; the cast to a reference throws if that is no LabelExt.
    const auto tip = [&] { return dynamic_cast<LabelExt&>(*cover->getChildren().last()).getString(); };
    std::vector<std::string> tips{tip()};
    wait(1.1f);
    EXPECT_EQ(tip(), tips.front());
    for (int i = 0; i < 12; ++i) {
        wait(0.6f);
        tips.push_back(tip());
    }
    // Thirteen readings with twelve different texts, the last equal to the first, make one full
    // round of twelve tips.
    EXPECT_EQ(tips.back(), tips.front());
    EXPECT_EQ(std::set(tips.begin(), tips.end()).size(), 12u);
}

}  // namespace
