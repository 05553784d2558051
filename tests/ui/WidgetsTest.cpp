/*
 * Tests the buttons, labels, bars and rows that the game's windows are built from. The tests
 * create a widget, change its value or state, and read the result from its children: the text of
 * visible labels, the width of a bar, the program of a picture. Where input matters, the widget is
 * shown first and tapped or dragged through the fixture, and callbacks count or record what
 * arrived. Sprite sheets must be loaded before the widgets that take frames from them by name.
 */
#include "engine/draw/Program.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "liveops/videospin/SpinMenuItem.h"
#include "support/GameFixture.h"
#include "ui/AlertMenuItem.h"
#include "ui/CommonItems.h"
#include "ui/CountdownLabel.h"
#include "ui/GridNode.h"
#include "ui/LiftedNode.h"
#include "ui/Look.h"
#include "ui/OfferButton.h"
#include "ui/ProgressNode.h"
#include "ui/RadioMenuItem.h"
#include "ui/TDRadioMenu.h"

using namespace engine;

namespace {

using WidgetsTest = GameFixture;

// Looks through the direct children in their order and returns the first of type T, or null.
// Deeper nodes are not searched.
template <class T>
T* findChild(const Node* parent) {
    for (Node* const child : parent->getChildren())
        if (auto* const found = dynamic_cast<T*>(child)) return found;
    return nullptr;
}

TEST_F(WidgetsTest, ABarCountsToTheVeryNumber) {
    tandrel2d::TDSpriteFrameLoader sheet;
    sheet.load("RestaurantLayer/RestaurantLayer/RestaurantLayer", tandrel2d::kTextureWebp);
    ProgressNode* const bar = ProgressNode::create({.backgroundFrame = "RestaurantLayer/progress_bg.png",
                                                    .barFrame = "RestaurantLayer/progress_bar.png",
                                                    .labelPrefix = "RestaurantLayer/ProgressNumber/",
                                                    .backgroundWidth = 500,
                                                    .barWidth = 500,
                                                    .minBarWidth = 40});
    show(bar);
    const auto count = [&] { return findChild<tandrel2d::TDLabelSpriteFrame>(bar)->getString(); };
    // The bar is taken as the second child, so this depends on the order in which ProgressNode
    // adds its parts. kDesignScale brings the size back to the units of the 500 given above.
    const auto width = [&] { return bar->getChildren()[1]->getContentSize().width * kDesignScale; };

    // The width is the share of 500: 3 of 10 gives 150 and 13 of 22 gives 295.4545. 1 of 100 would
    // be 5 and is raised to the minimum of 40, but 0 stays 0. More than the target is a full bar,
    // and so is 0 of 0. The texts differ in one case: 12 of 10 reads "12/10" when set at once and
    // "10/10" after counting.
    const struct {
        int count, target;
        const char* text;
        float width;
        const char* animated;
    } cases[] = {{3, 10, "3/10", 150, "3/10"},          {12, 10, "12/10", 500, "10/10"},
                 {13, 22, "13/22", 295.4545f, "13/22"}, {0, 10, "0/10", 0, "0/10"},
                 {1, 100, "1/100", 40, "1/100"},        {0, 0, "0/0", 500, "0/0"}};
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.text);
        EXPECT_EQ(bar->updateProgress(expected.count, expected.target, false), 0);
        EXPECT_EQ(count(), expected.text);
        EXPECT_NEAR(width(), expected.width, 0.01f);

        // Puts the bar at half so that the animated update starts from a different width in each
        // case.
        bar->updateProgress(0.5f, false);
        bool done = false;
        bar->didUpdateCallback = [&] { done = true; };
        // The call returns how long the counting will take, at least 0.2 seconds. The wait allows
        // 0.1 more for the callback, and the text and width are read after it.
        const float seconds = bar->updateProgress(expected.count, expected.target, true);
        EXPECT_GE(seconds, 0.2f);
        ASSERT_TRUE(until([&] { return done; }, seconds + 0.1f));
        EXPECT_EQ(count(), expected.animated);
        EXPECT_NEAR(width(), expected.width, 0.01f);
    }
}

TEST_F(WidgetsTest, TimeLeftIsToldInItsTwoLargestUnits) {
    CountdownLabel* const label = CountdownLabel::create();
    // Joins the visible labels in child order. Hidden ones are units not in use at the moment;
    // reading them too would mix in old values.
    const auto told = [&](int seconds) {
        label->updateLabel(seconds);
        std::string text;
        for (Node* const child : label->getChildren())
            if (child->isVisible()) text += dynamic_cast<LabelExt&>(*child).getString();
        return text;
    };
    // The second unit is the next one that is not zero, and seconds if there is none. 86460 is one
    // day, no hours and one minute, so "1d1m"; 3600 has neither minutes nor seconds, so "1h0s". At
    // 90061 the minute and the second are dropped after "1d1h".
    const std::pair<int, const char*> cases[] = {{0, "0s"},       {59, "59s"},     {60, "1m0s"},
                                                 {3600, "1h0s"},  {3661, "1h1m"},  {86400, "1d0s"},
                                                 {86460, "1d1m"}, {90000, "1d1h"}, {90061, "1d1h"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(told(seconds), text) << seconds;
    const float width = label->getContentSize().width;
    label->setPerfectWidth(width / 2);
    // Half the width gives a scale of 0.5, but twice the width leaves it at 1: the label shrinks
    // to fit and is not enlarged.
    EXPECT_FLOAT_EQ(label->getScale(), 0.5f);
    label->setPerfectWidth(width * 2);
    EXPECT_FLOAT_EQ(label->getScale(), 1);
}

TEST_F(WidgetsTest, ARowTakesTheSizeOfItsNodesAndShrinksToFit) {
    const auto box = [](float width, float height) {
        Node* const node = Node::create();
        node->setContentSize({width, height});
        return node;
    };
    Node* const second = box(50, 80);
    GridNode* const row = GridNode::create(10, box(40, 20), second);
    // The widths and the gap add up: 40 + 10 + 50 = 100. The height is that of the first node, 20,
    // although the second is 80 high.
    EXPECT_EQ(row->getContentSize(), (Size{100, 20}));
    // The second node starts after the first and the gap, 40 + 10, and is set to the middle of the
    // height, 20 / 2. Aligned to the bottom it drops to 0.
    EXPECT_EQ(second->getPosition(), (Vec2{50, 10}));
    row->setVAlignment(GridNode::Bottom);
    EXPECT_EQ(second->getPosition(), (Vec2{50, 0}));

    // The original scale is the upper bound: with 200 to spare it stays at 0.8. For 50 the share
    // of the unscaled width, 50 / 100, is multiplied by it: 0.5 * 0.8 = 0.4.
    row->setOriginalScale(0.8f);
    row->setPerfectWidth(200);
    EXPECT_FLOAT_EQ(row->getScale(), 0.8f);
    row->setPerfectWidth(50);
    EXPECT_FLOAT_EQ(row->getScale(), 0.4f);
    // Without nodes there is no gap to count either, so the width is 0; the height is then -1.
    EXPECT_EQ(GridNode::createWithNodes(5, {})->getContentSize(), (Size{0, -1}));
}

TEST_F(WidgetsTest, ARadioMenuHasOneCurrentItem) {
    TDRadioMenu* const menu = TDRadioMenu::create();
    int calls = 0;
    RadioMenuItem* tabs[2];
    for (int i = 0; i < 2; ++i) {
        tabs[i] = RadioMenuItem::create(group({300, 200}), group({300, 200}), [&](Ref*) { ++calls; });
        menu->addChild(tabs[i]);
        tabs[i]->setPositionX(static_cast<float>(i) * 100);
    }
    menu->setCurrentMenuItem(tabs[0]);
    show(menu);
    // A tap on the item that is already current calls nothing, and neither did setting it from
    // code.
    tap(tabs[0]);
    EXPECT_EQ(calls, 0);
    tap(tabs[1]);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(menu->getCurrentMenuItem(), tabs[1]);
    EXPECT_TRUE(tabs[1]->isSelected());
    EXPECT_FALSE(tabs[0]->isSelected());
    EXPECT_FALSE(tabs[1]->isOn()) << "its owner switches it";

    // The finger goes down on one tab and up on the other. Here the end decides, unlike in the
    // scrolling menu, where such a drag changes nothing.
    drag(tabs[1], tabs[0]);
    EXPECT_EQ(menu->getCurrentMenuItem(), tabs[0]) << "the item under the end of the tap counts";
    tabs[0]->removeFromParent();
    // The menu must not go on naming an item that has left it.
    EXPECT_EQ(menu->getCurrentMenuItem(), nullptr);
}

TEST_F(WidgetsTest, APriceIsReducedAndWholeAgain) {
    CommonIAPItem* const item = CommonIAPItem::createSmall(nullptr, 500);
    // Each visible label among the direct children adds its text and a space, so a hidden second
    // price leaves no trace in the result.
    const auto prices = [&] {
        std::string texts;
        for (Node* const child : item->getChildren())
            if (const auto* const label = dynamic_cast<LabelExt*>(child); label && label->isVisible())
                texts += label->getString() + " ";
        return texts;
    };
    EXPECT_EQ(prices(), "$0.99 ");
    // With two prices both labels are shown, the one to pay first. Updating with one price must
    // hide the second label again.
    item->updatePrice("$1", "$5");
    EXPECT_EQ(prices(), "$1 $5 ");
    item->updatePrice("$2");
    EXPECT_EQ(prices(), "$2 ");
}

TEST_F(WidgetsTest, ADisabledButtonLosesItsColour) {
    tandrel2d::TDSpriteFrameLoader sheets;
    for (const char* const sheet : {"Common/Common", "Alert/VideoSpinAlert/VideoSpinAlert"})
        sheets.load(sheet, tandrel2d::kTextureWebp);
    // A picture counts as coloured if it is visible and not drawn with the grey program. A
    // disabled button may thus turn its picture grey or hide it for another. The cast to a
    // reference throws if the normal image is not a Sprite.
    const auto isColoured = [](const MenuItemSpriteExt* item) {
        const auto& picture = dynamic_cast<const Sprite&>(*item->getNormalImage());
        return picture.isVisible() && picture.getProgram() != Program::grey();
    };
    const std::pair<const char*, MenuItemSpriteExt*> buttons[] = {
        {"of a window", PositiveAlertMenuItem::createWithTitle("OK", nullptr)},
        {"with a title", CommonTitleItem::createSmall("OK", nullptr, 500)},
        {"wide", CommonTitleItem::createWide("OK", nullptr, 500)},
        {"with diamonds", CommonDiamondsItem::createSmall(5, nullptr, 500)},
        {"with a video", CommonVideoItem::createBlueSmall(nullptr, 500)},
        {"below the wheel", SpinMenuItem::create("Watch", nullptr)},
    };
    // The enabled state is checked first; a button that was grey from the start would otherwise
    // pass unnoticed.
    for (const auto& [name, button] : buttons) {
        EXPECT_TRUE(isColoured(button)) << name;
        button->setEnabled(false);
        EXPECT_FALSE(isColoured(button)) << name;
    }
}

TEST_F(WidgetsTest, AnOfferShowsOneControlThatCallsForItsState) {
    OfferButton* const offer = OfferButton::create(500);
    std::string calls;
    offer->onBuy = [&] { calls += "buy "; };
    offer->onFree = [&] { calls += "free "; };
    offer->onLocked = [&] { calls += "locked "; };
    Node* const cell = group({1620, 2880});
    put(cell, offer, anchor::middle);
    show(cell);
    // Six states but five calls: Done answers no tap, and both locked states go to onLocked. Buy
    // comes again at the end to show that the control returns after Done.
    for (const int state : {OfferButton::Buy, OfferButton::FreeLocked, OfferButton::Free,
                            OfferButton::BuyLocked, OfferButton::Done, OfferButton::Buy}) {
        offer->show(static_cast<OfferButton::State>(state));
        tap(offer->convertToWorldSpace({}));
        wait(1);  // the finger rests: whoever taps on means what stood there before
    }
    EXPECT_EQ(calls, "buy locked free locked buy ");
}

TEST_F(WidgetsTest, ALiftedButtonStaysWhereItIsAndGoesHome) {
    Node* const stage = Node::create();
    Menu* const menu = Menu::create();
    // The menu's 0.7 and the button's 0.9 make 0.63 on the stage. The overlay has no such scale,
    // so lifting has to make up for the difference.
    menu->setScale(0.7f);
    Layer* const overlay = Layer::create();
    stage->addChild(menu);
    stage->addChild(overlay, 1);
    int clicks = 0;
    MenuItemSpriteExt* const button =
        MenuItemSpriteExt::create(group({300, 200}), nullptr, [&](Ref*) { ++clicks; });
    button->setScale(0.9f);
    button->setPosition(40, -60);
    menu->addChild(button, 3);
    show(stage);

    const auto corner = [&](Vec2 at) { return button->convertToWorldSpace(at); };
    // Two points are noted before the lift: the first gives the place, and both together the size
    // and the turn.
    const Vec2 low = corner({}), high = corner({50, 50});
    {
        // The lift lasts as long as this object. The end of the block destroys it, and that alone
        // brings the button home.
        LiftedNode lifted;
        lifted.lift(button, overlay);
        EXPECT_NE(button->getParent(), menu);
        EXPECT_NEAR(corner({}).distance(low), 0, 0.01f);
        EXPECT_NEAR(corner({50, 50}).distance(high), 0, 0.01f);
        // The button has left its menu, yet it must still answer a tap while it is lifted.
        tap(button);
        EXPECT_EQ(clicks, 1);
    }
    EXPECT_EQ(button->getParent(), menu);
    // Place and order in the menu are restored as they were, and nothing that was put into the
    // overlay for the lift may stay there.
    EXPECT_EQ(button->getLocalZOrder(), 3);
    EXPECT_EQ(button->getPosition(), (Vec2{40, -60}));
    EXPECT_EQ(overlay->getChildrenCount(), 0);
}

}  // namespace
