/*
 * Runs movements, trails, shaders, lists and menus of the game's ui code in a live scene. The
 * fixture puts an empty stage on show; most tests hang nodes below it, let time pass with wait,
 * and then read back positions, programs or the children that are left. Since actions advance with
 * the frames, the order of setting, waiting and checking matters. Some inputs have no expectation
 * attached and pass simply by coming back from odd sizes, speeds or null arguments.
 */
#include <map>
#include <numbers>
#include <tuple>

#include "engine/draw/Sprite.h"
#include "engine/menu/MenuItem.h"
#include "support/GameFixture.h"
#include "ui/BlurNode.h"
#include "ui/ClippingRectangleNodeExt.h"
#include "ui/DashLine.h"
#include "ui/LabelExt.h"
#include "ui/MotionActions.h"
#include "ui/StreakEffectNode.h"
#include "ui/TDListView.h"
#include "ui/TDRadioScrollMenu.h"
#include "ui/TDShine.h"
#include "ui/UIAnimationLoader.h"

using namespace engine;

namespace {

class ToolsTest : public GameFixture {
protected:
    // The base must be set up first, because show needs the running game it prepares. What hangs
    // below the shown stage gets its actions run by wait.
    void SetUp() override {
        GameFixture::SetUp();
        stage = Node::create();
        show(stage);
    }
    Node* add(Vec2 position) {
        Node* const node = Node::create();
        node->setPosition(position);
        stage->addChild(node);
        return node;
    }
    Node* stage = nullptr;
};

// --- Movements ---

TEST_F(ToolsTest, NodesFollowTurnAndCircle) {
    Node* const leader = add({100, 50});
    Node* const node = add({0, 0});
    node->runAction(FollowNode::create(leader, false, {5, 5}));
    wait(0.1f);
    // The leader moves after the follower was started, so the check proves that the place is read
    // anew: 200 + 5 and 60 + 5 give (205, 65).
    leader->setPosition(200, 60);
    wait(0.1f);
    EXPECT_EQ(node->getPosition(), (Vec2{205, 65}));
    EXPECT_FALSE(FollowNode::create(nullptr, false, {}));

    // The follow action would otherwise put the node back beside the leader and spoil the next
    // movement.
    node->stopAllActions();
    node->runAction(AutoRotate::create(10));
    wait(0.1f);
    node->setPosition(node->getPosition() + Vec2{7, 0});
    wait(0.1f);
    // A step along +x is a heading of 90 degrees, as the comet below shows too; the 10 given to
    // create is taken off, which leaves 80.
    EXPECT_NEAR(node->getRotation(), 80, 0.01f);

    node->stopAllActions();
    node->setPosition(100, 0);
    // Half a turn about the origin in one second, starting at (100, 0). It passes (0, -100) half
    // way, so a positive angle runs clockwise with y pointing up, and ends at (-100, 0).
    node->runAction(ArcByAction::create(1, {}, std::numbers::pi_v<float>));
    wait(0.5f + kFrame);
    EXPECT_NEAR(node->getPosition().distance({0, -100}), 0, 0.1f);
    wait(0.6f);
    EXPECT_NEAR(node->getPosition().distance({-100, 0}), 0, 0.1f);

    // The leader is moved while the curve is under way. The node must end at the new place, (10,
    // 20), and not at the one the leader had at the start.
    node->runAction(TrackingBezierAction::create(0.5f, {0, 300}, {100, 300}, leader));
    wait(0.3f);
    leader->setPosition(10, 20);
    wait(0.4f);
    EXPECT_NEAR(node->getPosition().distance({10, 20}), 0, 0.01f);
}

TEST_F(ToolsTest, ALabelCounts) {
    // The label gets no parent here, so the Ptr is what keeps it alive.
    const Ptr<LabelExt> label = LabelExt::createWithTTF("", "Fonts/PoetsenOne-Regular.ttf", 20);
    const Ptr<LabelAction> count = LabelAction::create(1, 0, 100, "%");
    count->startWithTarget(label);
    // The action is driven by hand, with no scene or clock: progress 0.5 between 0 and 100 must
    // read "50%". The first entry alone names its type; the braces after it are converted to that
    // pair.
    for (const auto& [progress, text] : {std::pair(0.0f, "0%"), {0.5f, "50%"}, {1.0f, "100%"}}) {
        count->update(progress);
        EXPECT_EQ(label->getString(), text);
    }
}

TEST_F(ToolsTest, ACometDrawsItsTrail) {
    Texture* const white = Sprite::create("Common/AlertBg_1.webp")->getTexture();
    // A streak that fades in no time is refused with null, and so is a comet without a texture.
    EXPECT_FALSE(MotionStreakExt::create(0, 2, 10, {}, white));
    EXPECT_TRUE(MotionStreakExt::create(0.5f, 2, 10, {}, white));
    EXPECT_FALSE(StreakEffectNode::create(1, 2, 10, {}, nullptr));
    StreakEffectNode* const comet = StreakEffectNode::create(1, 2, 10, {255, 255, 255}, white);
    comet->showInNode(stage, 0);
    comet->setPosition(Vec2{100, 0});
    // Moving from the origin to (100, 0) turns the comet to 90 degrees, and its streak is carried
    // along to the same position.
    EXPECT_FLOAT_EQ(comet->getRotation(), 90);
    EXPECT_EQ(comet->getMotionStreak()->getPosition(), comet->getPosition());
    wait(0.1f);
    comet->removeFromParent();
    // The test removes just the comet, so the count also proves that it leaves no streak behind on
    // the stage.
    EXPECT_EQ(stage->getChildrenCount(), 0);
}

// --- Drawing ---

TEST_F(ToolsTest, DashesTakeAnyLengthAndSpeed) {
    // Nothing is expected here but an end to the drawing. {0, 0} and {-5, 5} add up to no advance
    // along the line, and a gap of 0.001 would mean 75000 dashes on a path of 45 + 30 units. The
    // point added twice makes a piece of length zero.
    for (const auto& [length, gap, speed] :
         {std::tuple(10.0f, 10.0f, 50.0f), {10, 10, -99999}, {0, 0, 5}, {-5, 5, 5}, {0, 0.001f, 5}}) {
        DashLine* const line = DashLine::create({0, 0}, {45, 0}, 2, length, gap, speed);
        line->addPath({45, 30});
        line->addPath({45, 30});
        line->startAnimation();
        stage->addChild(line);
        wait(0.2f);
    }
}

TEST_F(ToolsTest, ShadersLeaveAPictureAsItWas) {
    // Every call builds a program of its own, so values set for one picture do not reach another.
    // An unknown number gives null.
    EXPECT_NE(TDShaders::createShader(TDShaders::kBlur), TDShaders::createShader(TDShaders::kBlur));
    EXPECT_FALSE(TDShaders::createShader(99));
    TDShaders::updateBlur({}, 1, 1, nullptr);

    Sprite* const picture = Sprite::create("Common/AlertBg_1.webp");
    stage->addChild(picture);
    const Program* const before = picture->getProgram();
    picture->runAction(
        TDShine::create(0.2f, {255, 255, 255, 0}, {255, 255, 255, 255}, {255, 255, 255, 0}, {0, 0.5f, 1}));
    // Half way through the 0.2 seconds the shine has its own program on the picture; once it is
    // over, the former one must be back.
    wait(0.1f);
    EXPECT_NE(picture->getProgram(), before);
    wait(0.2f);
    EXPECT_EQ(picture->getProgram(), before);

    ClippingRectangleNodeExt* const clip = ClippingRectangleNodeExt::create({10, 10, 50, 20});
    clip->setScale(2);
    stage->addChild(clip);
    // The clip is given in the node's own units and asked for in world units, so the scale of 2
    // doubles origin and size alike.
    EXPECT_EQ(clip->getWorldClipBoundRect(), Rect(20, 20, 100, 40));
}

// --- Lists ---

TEST_F(ToolsTest, AListHasCellsForWhatIsSeen) {
    Vector<TDListItemData*> entries;
    for (int i = 0; i < 100; ++i) entries.append(makePooled<TDListItemData>(i, Size{100, 100}));
    TDListView* const list = TDListView::create({300, 600}, {100, 100}, 0);
    stage->addChild(list);
    list->setListView(entries, TDListView::kDirectionVertical);
    // Maps the index of a cell to its place. The map is sorted, so begin is the lowest index
    // present and rbegin the highest.
    const auto shown = [&] {
        std::map<int, Vec2> places;
        for (Node* const node : list->getChildren())
            if (const auto* const cell = dynamic_cast<TDListItemNode*>(node))
                places[cell->getData()->getIndex()] = cell->getPosition();
        return places;
    };
    // Three columns of 100 fit into 300. The view is six rows high and two more are kept ready: 8
    // * 3 = 24 cells for 100 entries.
    EXPECT_EQ(shown().size(), 24u);
    // 100 entries in threes make 34 rows, 3400 high, and the first row lies at the top: y = 3300.
    // Entry 5 is the third of the second row, hence (200, 3200).
    EXPECT_EQ(shown().at(0), (Vec2{0, 3300}));
    EXPECT_EQ(shown().at(5), (Vec2{200, 3200}));
    list->setContentOffset(list->getContentOffset() + Vec2{0, 200}, false);
    // Scrolling by 200 passes two rows of three, so the first index left is 6.
    EXPECT_EQ(shown().begin()->first, 6);
    list->setContentOffset({0, 0}, false);
    EXPECT_EQ(shown().rbegin()->first, 99);

    list->setListView(Vector<TDListItemData*>{entries[0]}, TDListView::kDirectionHorizontal);
    // A single entry is still laid at the top of the view: 600 - 100 = 500.
    EXPECT_EQ(shown(), (std::map<int, Vec2>{{0, Vec2{0, 500}}}));
    list->setListView({}, TDListView::kDirectionVertical);
    EXPECT_TRUE(shown().empty());
    // The cell is wider than the view, so 300 / 400 leaves no whole column. The call has to return
    // all the same.
    TDListView::create({300, 50}, {400, 100}, 0)->setListView(entries, TDListView::kDirectionVertical);
}

TEST_F(ToolsTest, AScrollingMenuKeepsItsCurrentItem) {
    TDRadioScrollMenu* const menu = TDRadioScrollMenu::create();
    int calls = 0;
    MenuItem* items[2];
    for (int i = 0; i < 2; ++i) {
        items[i] = MenuItem::create([&](Ref*) { ++calls; });
        items[i]->setContentSize({50, 50});
        items[i]->setPosition(100 + 100 * static_cast<float>(i), 100);
        menu->addChild(items[i]);
    }
    stage->addChild(menu);
    menu->setCurrentMenuItem(items[0]);
    // A finger that slides from one item to the other scrolls; it neither chooses nor calls. The
    // one call counted below therefore comes from the tap.
    drag(items[1], items[0]);
    EXPECT_EQ(menu->getCurrentMenuItem(), items[0]);
    tap(items[1]);
    EXPECT_EQ(menu->getCurrentMenuItem(), items[1]);
    EXPECT_TRUE(items[1]->isSelected());
    EXPECT_FALSE(items[0]->isSelected());
    EXPECT_EQ(calls, 1);
}

TEST_F(ToolsTest, AnOldAnimationLeavesWhenItIsDone) {
    UIAnimationLoader* const loader = UIAnimationLoader::sharedInstance();
    ArmatureNode* const armature = ArmatureNode::create();
    stage->addChild(armature);
    loader->playArmature(armature, "", true, false);
    wait(0.1f);
    EXPECT_TRUE(armature->getParent());
    loader->playArmature(armature, "Show", true, false);
    wait(0.1f);
    // The armature has left the stage by itself. The stage is asked, and not the armature, because
    // that plain pointer may no longer be valid.
    EXPECT_EQ(stage->getChildrenCount(), 0);
}

}  // namespace
