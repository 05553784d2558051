/*
 * Plays a small hand-made skeleton on a node in a running scene and checks bone positions, the
 * timing of animations, listener calls and lifetimes. The fixture builds atlas, skeleton, scene
 * and node, each for the next to use, and moves time on by running frames of the shared Director.
 * The animations shift the arm along x at a steady rate, so armX() shows both which animation
 * plays and how far it has come.
 */
#include "engine/skeleton/SkeletonNode.h"

#include <gtest/gtest.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/support/Mutate.h"

using namespace engine;

namespace {

constexpr float kStep = 0.05f;

// Moves bone 1, the arm, from 0 to toX on top of its resting place. A duration of 0 puts both keys
// at the same moment.
SkeletonAnimation move(const std::string& name, float duration, float toX) {
    return {name,
            duration,
            {{SkeletonTrack::Kind::Translate, 1, {{0, {0, 0}, {}}, {duration, {toX, 0}, {}}}}},
            {},
            {}};
}

// A root, an arm that reaches up from (10, 0), and a hand at its end; two pictures and two skins.
SkeletonData makeData() {
    SkeletonData data;
    data.bones = {{"root"}, {"arm", 0, 10, 0, 90, 2, 1}, {"hand", 1, 5, 0}};
    data.slots = {{"sleeve", 1, {}, false, "cloth"}, {"palm", 2, {}, true, ""}};
    // Winter has its own picture for the sleeve and adds one for slot 1, which the default skin
    // does not dress.
    data.skins = {{"default", {{0, "cloth", "red", 0, 0, 0, 10, 10}}},
                  {"Winter", {{0, "cloth", "blue", 0, 0, 0, 10, 10}, {1, "glove", "blue", 0, 0, 0, 4, 4}}}};
    // The speeds lie far apart, 100 units a second for Idle, 20 for Cook and 1000 for CookIdle, so
    // a position betrays a wrong animation.
    data.animations = {move("Idle", 1, 100), move("Cook", 0.5f, 10), move("CookIdle", 1, 1000),
                       move("Still", 0, 0)};
    return data;
}

struct SkeletonNodeTest : testing::Test {
    void SetUp() override {
        // Red fills the left half of a 32 x 16 sheet and blue the right half. The atlas gets no
        // texture, since the tests look at poses and coordinates and not at pixels.
        const Sheet sheet{
            "none.png", 32, 16, {{"red", 0, 0, 16, 16, 0, 0, 16, 16}, {"blue", 16, 0, 16, 16, 0, 0, 16, 16}}};
        atlas = create<SkeletonAtlas>(sheet, nullptr);
        skeleton = create<Skeleton>(atlas.get(), makeData(), 1.0f);
        scene = Scene::create();
        node = SkeletonNode::create(skeleton);
        scene->addChild(node);
        Director::shared().replaceScene(scene);
        // One frame passes before the test body, so a test counts its frames from a scene that has
        // already run.
        frames(1);
    }
    void TearDown() override {
        // The fixture lets go of its nodes before the Director, which the tests share, is shut
        // down.
        node = nullptr;
        scene = nullptr;
        Director::shared().shutDown();
    }
    void frames(int count, float seconds = kStep) {
        while (count-- > 0) Director::shared().frame(seconds);
    }
    std::string current() { return node->getCurrent() ? node->getCurrent()->getName() : ""; }
    float armX() { return node->findBone("arm")->worldX; }

    Ptr<SkeletonAtlas> atlas;
    Ptr<Skeleton> skeleton;
    Ptr<Scene> scene;
    Ptr<SkeletonNode> node;
};

}  // namespace

TEST_F(SkeletonNodeTest, BonesCarryTheirChildren) {
    const BonePose& hand = *node->findBone("hand");
    EXPECT_NEAR(hand.worldX, 10, 1e-4);
    EXPECT_NEAR(hand.worldY, 10, 1e-4);  // 5 along an arm that is stretched twofold
    // (a, c) is the direction of the hand's x axis, here (0, 2). atan2 gives 90 degrees, and the
    // minus sign turns that into a clockwise angle; 57.29578 is 180 / pi.
    EXPECT_NEAR(-std::atan2(hand.c, hand.a) * 57.29578f, -90, 1e-3);
    // The arm's stretch lies along its x axis, so the hand inherits length 2 there and keeps 1
    // along y.
    EXPECT_NEAR(std::hypot(hand.a, hand.c), 2, 1e-4);
    EXPECT_NEAR(std::hypot(hand.b, hand.d), 1, 1e-4);
    // Compares addresses: the slot points at the node's own pose of the bone, not at a copy.
    EXPECT_EQ(node->findSlot("palm")->bone, &hand);
    EXPECT_EQ(node->findBone("tail"), nullptr);
    EXPECT_EQ(node->findSlot("tail"), nullptr);
}

TEST_F(SkeletonNodeTest, StartsInTheNextFrameAtItsFirstMoment) {
    node->play("Idle", true);
    EXPECT_EQ(armX(), 10);
    // The first frame after play() shows time 0; its step is not counted, so n frames give n - 1
    // steps.
    frames(1);
    EXPECT_EQ(node->getCurrent()->getTrackTime(), 0);
    frames(1);
    EXPECT_FLOAT_EQ(node->getCurrent()->getTrackTime(), kStep);
    frames(30);
    // The track time runs on through the loops: 31 steps are 1.55 s. The pose wraps at the
    // duration of 1 s, and 0.55 s at 100 units a second is 55.
    EXPECT_FLOAT_EQ(node->getCurrent()->getTrackTime(), 31 * kStep);
    EXPECT_NEAR(armX(), 10 + 55, 1e-2);

    node->getCurrent()->setTrackTime(0.25f);
    // A new track time reaches the bones with the next update; a step of 0 applies it without
    // moving on.
    node->update(0);
    EXPECT_NEAR(armX(), 10 + 25, 1e-4);
    node->setTimeScale(0);
    frames(5);
    EXPECT_NEAR(armX(), 10 + 25, 1e-4);
    // An unknown name returns null and leaves the running animation alone.
    EXPECT_EQ(node->play("Unknown", true), nullptr);
    EXPECT_EQ(current(), "Idle");
    EXPECT_EQ(node->getAnimationDuration("Unknown"), 0);
    // clear() puts the bones back to rest at once, without waiting for a frame.
    node->clear();
    EXPECT_EQ(armX(), 10);
    EXPECT_EQ(node->getCurrent(), nullptr);
}

TEST_F(SkeletonNodeTest, QueuedAnimationsFollowWithoutAGap) {
    std::vector<std::string> ended;
    node->setCompletionListener([&](const SkeletonEntry& entry) { ended.push_back(entry.getName()); });
    node->play("Idle", true);
    // The delay counts from the start of Idle, so Cook cuts in at 0.1 s although Idle loops.
    // CookIdle has no delay and waits for the end of Cook.
    node->queue("Cook", false, 0.1f);
    node->queue("CookIdle", true);
    frames(2);  // 0.05 s
    EXPECT_EQ(current(), "Idle");
    frames(1);
    EXPECT_EQ(current(), "Cook");
    EXPECT_NEAR(node->getCurrent()->getTrackTime(), 0, 1e-5);
    frames(1, 0.7f);  // Cook ends in the middle of the step; the rest belongs to the next
    EXPECT_EQ(current(), "CookIdle");
    // Cook lasts 0.5 s of the 0.7 s step, which leaves 0.2 s for CookIdle, or 200 units.
    EXPECT_NEAR(node->getCurrent()->getTrackTime(), 0.2, 1e-5);
    EXPECT_NEAR(armX(), 10 + 200, 1e-2);
    // Idle is missing here because it was replaced before its first loop was full.
    EXPECT_EQ(ended, (std::vector<std::string>{"Cook"}));

    ended.clear();
    node->queue("Idle", true);  // behind a looping one: at the end of the running loop
    // CookIdle goes from 0.2 to 1.2 s. Its loop ends at 1 s and Idle takes over with the remaining
    // 0.2 s; three more seconds then complete three loops of Idle.
    frames(1, 1);
    EXPECT_EQ(current(), "Idle");
    frames(1, 3);
    EXPECT_EQ(ended, (std::vector<std::string>{"CookIdle", "Idle", "Idle", "Idle"}));
}

TEST_F(SkeletonNodeTest, FollowsAtOnceWhatHasEndedLongAgo) {
    node->play("Still", false);
    frames(10);
    EXPECT_EQ(current(), "Still");
    // Still ended at time 0 but stays current. The time spent waiting since then is not handed on:
    // Idle shows 0 in its first frame and one step in the second.
    node->queue("Idle", false);
    frames(2);
    EXPECT_EQ(current(), "Idle");
    EXPECT_FLOAT_EQ(node->getCurrent()->getTrackTime(), kStep);
}

TEST_F(SkeletonNodeTest, TheListenerMayDismissEverything) {
    node->play("Cook", false);
    int calls = 0;
    // The listener replaces itself, starts another animation and drops the node's references in
    // scene and test, all while the node's update is running. The entry and the captured guard
    // must stay alive until it returns.
    node->setCompletionListener([&, guard = std::make_shared<int>(1)](const SkeletonEntry& entry) {
        node->setCompletionListener({});
        node->play("Idle", true);
        node->removeFromParent();
        node = nullptr;
        EXPECT_EQ(entry.getName(), "Cook");
        calls += *guard;  // the running function is still whole
    });
    frames(3);
    // Ends Cook, which lasts 0.5 s. The call goes through a pointer that the listener sets to null
    // on the way.
    node->update(1);
    EXPECT_EQ(calls, 1);
}

TEST_F(SkeletonNodeTest, AFollowerOfABoneShowsNoLag) {
    struct Follower : Node {
        void update(float) override { setPositionX(bone->worldX); }
        const BonePose* bone = nullptr;
    };
    const Ptr<Follower> follower = create<Follower>();
    follower->bone = node->findBone("arm");
    follower->scheduleUpdate(1);
    // Both the place in the scene and the age of the updates put the follower first. The pose must
    // still be ready when it reads the bone, or it would trail by 5 units, one step of Idle.
    scene->addChild(follower, -1);
    node->removeFromParent();
    scene->addChild(node);  // its update is now the younger one
    node->play("Idle", true);
    for (int i = 0; i < 5; ++i) {
        frames(1);
        EXPECT_EQ(follower->getPositionX(), armX());
    }
    // Equal positions would prove nothing if the arm stood still; after five frames it is at 30.
    EXPECT_GT(armX(), 10);
}

TEST_F(SkeletonNodeTest, SkinsGivePicturesAndFallBackToTheFirst) {
    const int cloth = node->findSlot("sleeve")->look;
    const int winter = skeleton->findSkin("Winter");
    ASSERT_NE(skeleton->getPicture(0, cloth), nullptr);
    // Red begins at 0 and blue at 16 / 32 = 0.5 of the sheet's width; 1 is the full height of 16
    // pixels.
    EXPECT_EQ(skeleton->getPicture(0, cloth)->texCoords[0], (Vec2{0, 1}));
    EXPECT_EQ(skeleton->getPicture(winter, cloth)->texCoords[0], (Vec2{0.5f, 1}));
    EXPECT_EQ(node->findSlot("palm")->look, Skeleton::none);
    node->setSkin("Winter");
    node->setSkin("Unknown");
}

TEST_F(SkeletonNodeTest, GoesOnAfterACleanUpAndOutlivesItsLoader) {
    // The node has to keep alive what it needs of skeleton and atlas.
    skeleton = nullptr;
    atlas = nullptr;
    node->removeFromParent();
    // The node spends this frame outside the scene. Played there and then added again, it starts
    // at 0 in the first of the three frames below, which makes two steps.
    frames(1);
    node->play("Idle", true);
    scene->addChild(node);
    frames(3);
    EXPECT_FLOAT_EQ(node->getCurrent()->getTrackTime(), 2 * kStep);
}

TEST_F(SkeletonNodeTest, DamagedFilesAreHarmlessAlsoWhenTheyPassForSkeletons) {
    int passed = 0;
    std::string problem;
    readMutated(writeSkeleton(makeData()), [&](const std::string& bytes) {
        std::optional<SkeletonData> data = readSkeleton(bytes, problem);
        if (!data) return;
        ++passed;
        // Bytes that still read as a skeleton go on to be built and played, because wrong values
        // may do harm only there.
        const Ptr<SkeletonNode> played =
            SkeletonNode::create(create<Skeleton>(atlas.get(), std::move(*data), 0.3f));
        for (const char* name : {"Idle", "Cook"}) {
            played->play(name, true);
            // A damaged name may leave no animation to play. The huge time sends the track through
            // very many loops at once.
            if (played->getCurrent()) played->getCurrent()->setTrackTime(1e6f);
            played->update(0);
        }
        frames(1);
    });
    // Makes sure that enough damaged files get past the reader for the playing above to be tested
    // at all.
    EXPECT_GT(passed, 10);
    readMutated(writeSheet(atlas->getSheet()), [&](const std::string& list) { readSheet(list, problem); });
}
