/*
 * Checks how Spine skeletons are numbered, lent, shared and freed, and how particles are made by
 * number. The tests take animations from a loader of their own, put them on a shown stage and let
 * frames pass. Whether memory was given back is judged by the texture cache: a texture that can no
 * longer be found there had its last user released. That is why those tests unload the file first,
 * then drop the nodes, and let a frame go by before they look.
 */
#include <filesystem>

#include "engine/draw/TextureCache.h"
#include "engine/files/Files.h"
#include "framework/LogLines.h"
#include "support/GameFixture.h"
#include "ui/GameParticleManager.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

class UISpineTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        stage = Node::create();
        show(stage);
    }

    // The loader hands out the animation and the stage becomes its parent. A null from an unknown
    // number is not caught here, so tests of such numbers ask the loader directly.
    UISpineAnimation* add(int fileID) {
        UISpineAnimation* const animation = loader.getAnimation(fileID);
        stage->addChild(animation);
        return animation;
    }

    UISpineLoader loader;
    Node* stage = nullptr;
};

TEST_F(UISpineTest, EverySkeletonOfThePackHasItsNumber) {
    std::set<std::string> named;
    // An empty prefix marks a number that is not in use. insert reports false for a prefix already
    // seen, so two numbers for one skeleton fail here.
    for (int id = 0; id < 1400; ++id) {
        const std::string prefix = UISpineRes::getFilePrefix(id);
        EXPECT_TRUE(prefix.empty() || named.insert(prefix).second) << "and none has two: " << id;
    }
    const std::string root = Files::shared().root();
    // The other direction: each .skel file on disk needs a number. The path is cut to the part
    // after the root, and the last 5 characters, ".skel", are dropped to match a prefix. A prefix
    // without a file is not noticed by this loop.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(root + "Spine")) {
        if (entry.path().extension() != ".skel") continue;
        const std::string file = entry.path().string().substr(root.size());
        EXPECT_TRUE(named.contains(file.substr(0, file.size() - 5))) << file;
    }

    EXPECT_EQ(UISpineRes::getFilePrefix(1250),
              "Spine/MainBuilding/Building_4/MainBuilding_4_25/MainBuilding_4_25");
    // The numbers run on from building to building: step 10 of building 1 is 1071 and step 1 of
    // building 2 is 1072. Building 4 starts at 1226, so its step 25 is 1226 + 24 = 1250, the file
    // named above. Steps and buildings outside their range give 0.
    const struct {
        int building, step, id;
    } cases[] = {{1, 10, 1071}, {1, 11, 0}, {2, 1, 1072}, {3, 44, 1224}, {4, 1, 1226},
                 {5, 45, 1314}, {5, 0, 0},  {6, 1, 0},    {0, 1, 0}};
    for (const auto& expected : cases)
        EXPECT_EQ(UISpineRes::getMainBuildingFileID(expected.building, expected.step), expected.id);
    // The environment of building 3 sits between 1224, its step 44, and 1226, the start of
    // building 4.
    EXPECT_EQ(UISpineRes::getMainEnvironmentFileID(3, 1), 1225);
    EXPECT_EQ(UISpineRes::getMainEnvironmentFileID(3, 2), 0);
    EXPECT_FALSE(loader.getAnimation(0));
    EXPECT_FALSE(loader.getAnimation(41));
}

TEST_F(UISpineTest, LendsWhatWasGivenBackAsGoodAsNew) {
    Vector<UISpineAnimation*> lent;
    for (int i = 0; i < 6; ++i) lent.append(add(kSpineClock));
    UISpineAnimation* const first = lent.first();
    // Changes as much as a borrower might, so that a value which is not reset shows up when the
    // node is lent again.
    first->setAnimation("Idle", true);
    first->setOpacity(9);
    first->setScale(3, 2);
    first->setRotation(45);
    first->setVisible(false);
    first->setTimeScale(0);
    first->addChild(Node::create());
    for (UISpineAnimation* const animation : lent) {
        loader.removeAndCacheAnimation(animation);
        // Giving the same node back twice must not store it twice, or two borrowers would later
        // share it.
        loader.removeAndCacheAnimation(animation);
        EXPECT_FALSE(animation->getParent());
    }
    loader.removeAndCacheAnimation(nullptr);

    // Five of the six are kept and come back in the order they were returned. The next request
    // gets a node that was not among the six.
    for (int i = 0; i < 5; ++i) EXPECT_EQ(loader.getAnimation(kSpineClock), lent[i]);
    EXPECT_FALSE(lent.contains(loader.getAnimation(kSpineClock)));
    EXPECT_FALSE(first->getCurrent());
    EXPECT_EQ(first->getOpacity(), 255);
    EXPECT_EQ(first->getScaleX(), 1);
    EXPECT_EQ(first->getScaleY(), 1);
    EXPECT_EQ(first->getRotation(), 0);
    EXPECT_TRUE(first->isVisible());
    EXPECT_EQ(first->getTimeScale(), 1);
    EXPECT_EQ(first->getChildrenCount(), 0);
}

TEST_F(UISpineTest, AnUnloadedFileGoesWithTheLastNodeThatShowsIt) {
    const std::string texture = UISpineRes::getFilePrefix(kSpineClock) + ".webp";
    UISpineAnimation* const animation = add(kSpineClock);
    animation->setAnimation("Idle", true);
    loader.unload(kSpineClock);
    // The loader forgets the file at once, while the node on the stage keeps its track and its
    // texture.
    EXPECT_FALSE(loader.isLoaded(kSpineClock));
    frame();
    EXPECT_TRUE(animation->getCurrent());
    EXPECT_TRUE(TextureCache::shared().find(texture));
    // The last user goes. The plain pointer is not touched after this; the cache is asked instead.
    animation->removeFromParent();
    frame();
    EXPECT_FALSE(TextureCache::shared().find(texture));
}

TEST_F(UISpineTest, PlaysOnceAndLeaves) {
    UISpineAnimation* const animation = add(kSpineClock);
    EXPECT_EQ(animation->getCurrentTrackProgress(), 0);
    animation->setAnimation("Idle", true);
    animation->setCurrentTrackProgress(2.5f);
    // Progress is counted in rounds of the animation. 2.5 is two whole rounds and a half, and the
    // half is what remains.
    EXPECT_NEAR(animation->getCurrentTrackProgress(), 0.5f, 0.001f);

    animation->setAnimation("Stop", false, true);
    const float duration = animation->getAnimationDuration("Stop");
    // Two frames before the end the node must still be there; four frames later, two past the end,
    // it must be gone.
    wait(duration - 2 * kFrame);
    EXPECT_EQ(stage->getChildrenCount(), 1);
    wait(4 * kFrame);
    EXPECT_EQ(stage->getChildrenCount(), 0);

    // An animation that does not exist can reach no end, yet the node must leave as if it had
    // played.
    add(kSpineClock)->setAnimation("Unknown", false, true);
    frame();
    frame();
    EXPECT_EQ(stage->getChildrenCount(), 0);
}

TEST_F(UISpineTest, AFollowerRidesOnItsBone) {
    UISpineAnimation* const animation = add(kSpineClock);
    animation->setPosition(100, 50);
    animation->setScale(2);
    animation->setAnimation("Idle", true);
    const std::string bone = animation->getSpineData()->getSkeletonData()->getData().bones.back().name;
    FollowSpineBone* const follower = FollowSpineBone::create(animation, bone);
    follower->setOpacity(9);
    animation->addChild(follower);
    Node* const elsewhere = Node::create();
    elsewhere->setPosition(30, 0);
    stage->addChild(elsewhere);
    Ptr<FollowSpineBone> other = FollowSpineBone::create(animation, bone);
    elsewhere->addChild(other);
    wait(0.3f);
    // The bone's place in the units of the animation. The follower inside the animation takes it
    // unchanged.
    const Vec2 place{animation->findBone(bone)->worldX, animation->findBone(bone)->worldY};
    EXPECT_EQ(follower->getPosition(), place);
    EXPECT_EQ(follower->getRotation(), other->getRotation());
    // The other follower sits below a different parent, so the place is converted: times the scale
    // of 2, plus (100, 50), minus (30, 0). A bone at (10, 20) is at (120, 90) on the stage and at
    // (90, 90) for this follower.
    EXPECT_NEAR(other->getPosition().distance(place * 2 + Vec2{70, 50}), 0, 0.01f);

    EXPECT_FALSE(FollowSpineBone::create(nullptr, bone));
    // A follower of an unknown bone is still created, and updating it must do no harm.
    FollowSpineBone::create(animation, "Unknown")->update(0);

    // Both hold one another, and yet they go.
    const std::string texture = UISpineRes::getFilePrefix(kSpineClock) + ".webp";
    loader.unload(kSpineClock);
    // The test's own reference has to go first, otherwise it would keep the follower, and what the
    // follower holds, alive beyond the stage.
    other = nullptr;
    stage->removeAllChildren();
    frame();
    EXPECT_FALSE(TextureCache::shared().find(texture));
}

TEST_F(UISpineTest, ParticlesAreMadeByNumber) {
    GameParticleManager* const particles = GameParticleManager::getInstance();
    ParticleSystem* const first = particles->createParticleWithType(kParticleReward);
    ASSERT_TRUE(first);
    // Each request makes a new particle system, so one effect can run several times at once.
    EXPECT_NE(first, particles->createParticleWithType(kParticleReward));
    for (const int unknown : {0, 33}) {
        EXPECT_EQ(GameParticleManager::getParticleFile(unknown), "");
        EXPECT_FALSE(particles->createParticleWithType(unknown));
    }
    EXPECT_EQ(GameParticleManager::getParticleFile(4), "Particle/Particle_MapStar.plist");
}

}  // namespace
