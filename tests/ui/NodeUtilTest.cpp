/*
 * Checks the layout helpers of NodeUtil with plain boxes of known size, then pictures on several
 * screens and menu rows after a change of language. Most tests build a node, call one helper and
 * compare sizes or positions worked out by hand. The picture test runs once for each frame size in
 * its list, and the language test needs the event posted after the switch.
 */
#include "ui/NodeUtil.h"

#include "common/EventManager.h"
#include "framework/resolution/TDResolutionManager.h"
#include "support/GameFixture.h"
#include "ui/AlertMenuItem.h"
#include "ui/Languages.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

using NodeUtilTest = GameFixture;

Node* box(float width, float height) {
    Node* const node = Node::create();
    node->setContentSize({width, height});
    // With the anchor in the middle, the positions expected below are centres of boxes.
    node->setAnchorPoint(anchor::middle);
    return node;
}

TEST_F(NodeUtilTest, StacksVisibleChildren) {
    Node* const column = Node::create();
    for (const float height : {100.0f, 50.0f, 80.0f, 70.0f}) column->addChild(box(height, height));
    // Hidden, so neither its 70 nor a gap for it counts: 100 + 10 + 50 + 10 + 80 = 250.
    column->getChildren()[3]->setVisible(false);
    NodeUtil::alignChildrenVertically(column, 10, anchor::middle);
    EXPECT_EQ(column->getContentSize(), (Size{100, 250}));
    EXPECT_EQ(column->getChildren()[0]->getPosition(), (Vec2{50, 50}));
    // The second centre lies at 100 + 10 + 25 = 135, the third at 100 + 10 + 50 + 10 + 40 = 210.
    EXPECT_EQ(column->getChildren()[1]->getPosition(), (Vec2{50, 135}));
    EXPECT_EQ(column->getChildren()[2]->getPosition(), (Vec2{50, 210}));
    NodeUtil::alignChildrenHorizontally(column, 10, anchor::bottom);
    EXPECT_EQ(column->getContentSize(), (Size{250, 100}));
    // Lined up at the bottom, the box of 50 has its centre at a height of 25.
    EXPECT_EQ(column->getChildren()[1]->getPosition(), (Vec2{135, 25}));
}

TEST_F(NodeUtilTest, ABackgroundTakesTheSizeThatIsAskedFor) {
    const Size size = design(Size{1567, 1150});
    EXPECT_EQ(NodeUtil::createBackgroundNode("Common/AlertBg_1.webp", size, true)->getContentSize(), size);
    // A picture that cannot be found must not cost the layout its size.
    EXPECT_EQ(NodeUtil::createBackgroundNode("Missing.webp", size, true)->getContentSize(), size);
    const Size own = NodeUtil::createBackgroundNode("Common/AlertBg_1.webp", false)->getContentSize();
    const float scale = TDResolutionManager::sharedInstance()->getFitBackgroundNodeScale();
    EXPECT_EQ(NodeUtil::createBackgroundNode("Common/AlertBg_1.webp", true)->getContentSize(), own * scale);
}

// Some pictures are drawn for every class of screens, some once for all.
struct PicturesTest : GameFixture, testing::WithParamInterface<Size> {
    // The parameter is set before the fixture is constructed, and SetUp() comes later, so it finds
    // the right frame size.
    PicturesTest() { frameSize = GetParam(); }
};

TEST_P(PicturesTest, AreAsLargeAsTheLayoutWants) {
    // Multiplied by kDesignScale, the width is in design units and must come out the same on all
    // three screens, whichever picture was chosen.
    EXPECT_NEAR(picture("LiveOps/Leaderboard/order_medal.webp")->getContentSize().width * kDesignScale, 700,
                3);
    EXPECT_NEAR(
        picture("LiveOps/SummerGarden/SummerGardenHelpAlertBg_1.webp")->getContentSize().width * kDesignScale,
        999, 3);
}

INSTANTIATE_TEST_SUITE_P(Screens, PicturesTest,
                         testing::Values(Size{720, 1280}, Size{1080, 2340}, Size{1536, 2048}));

TEST_F(NodeUtilTest, ANewAnchorLeavesANodeInPlace) {
    Node* const node = box(100, 40);
    // The scale has to enter the correction. From the middle to the upper left the anchor moves by
    // -50, 20 inside the node, which is -100, 40 outside at scale 2.
    node->setScale(2);
    const Vec2 corner = node->convertToWorldSpace({});
    NodeUtil::updateNodeAnchorPoint(node, {0, 1});
    EXPECT_EQ(node->getAnchorPoint(), (Vec2{0, 1}));
    EXPECT_EQ(node->convertToWorldSpace({}), corner);
}

TEST_F(NodeUtilTest, PopsInToItsOwnSize) {
    Node* const node = box(100, 40);
    node->setScale(0.8f);
    // Called after setScale(), since the scale found here is the one to grow back to. The node
    // drops to 0 at once, before a frame has passed.
    NodeUtil::runShowAction(node, 0.1f);
    show(node);
    EXPECT_FLOAT_EQ(node->getScale(), 0);
    wait(0.6f);
    EXPECT_FLOAT_EQ(node->getScale(), 0.8f);
    EXPECT_EQ(node->getOpacity(), 255);
}

TEST_F(NodeUtilTest, ARowOfTheSettingsFollowsTheLanguage) {
    // This row is given a key and can look its text up again; the plain item below gets a finished
    // text and has to keep it.
    AlertMenuItem* const row = SettingsAlertMenuItem::create("", "Settings.language", nullptr);
    AlertMenuItem* const plain = PositiveAlertMenuItem::createWithTitle(text("Common.OK"), nullptr);
    Node* const both = Node::create();
    both->addChild(row);
    both->addChild(plain);
    show(both);
    // The title is expected as the last child of the item.
    const auto titleOf = [](const Node* item) {
        return dynamic_cast<LabelExt&>(*item->getChildren()[item->getChildrenCount() - 1]).getString();
    };
    const std::string english = titleOf(row), fixed = titleOf(plain);
    const InLanguage german(kLanguageGerman);
    // InLanguage posts no event itself, so the rows hear of the new language here.
    EventManager::postEventUpdatedLanguage();
    EXPECT_NE(titleOf(row), english);
    EXPECT_EQ(titleOf(row), text("Settings.language"));
    EXPECT_EQ(titleOf(plain), fixed);
}

}  // namespace
