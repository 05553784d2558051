/*
 * Checks the panels that open above an item and the reminder that ends by itself. Items are laid
 * out on a board and changed through their data, then a panel is created from the item's node and
 * asked for its height, buttons and texts. Taps go through the screen, so the tests also see which
 * touches the panel keeps and which go on to the board.
 */
#include "merge/board/MergeItemPanel.h"

#include "config/MergeConfig.h"
#include "data/events/AdData.h"
#include "data/merge/MergeItemBox.h"
#include "engine/base/Clock.h"
#include "merge/board/MergeItemReminder.h"
#include "support/BoardFixture.h"

using namespace engine;

namespace {

class MergeItemPanelTest : public BoardFixture {
protected:
    // The buttons of a panel, from the top down.
    static std::vector<Node*> buttons(const Node* panel) {
        std::vector<Node*> found;
        // Only menus that are direct children of the panel are searched. The heights compared
        // below are relative to each button's own menu.
        for (const Node* const child : panel->getChildren())
            if (dynamic_cast<const Menu*>(child))
                for (Node* const button : child->getChildren()) found.push_back(button);
        std::ranges::sort(found, std::greater(), [](const Node* button) { return button->getPositionY(); });
        return found;
    }
    template <class Panel>
    Ptr<Panel> above(Tile tile) {
        const Ptr<Panel> panel = Panel::create(node(tile));
        stand->addChild(panel, 1);
        // The half second after this lets the panel finish appearing before a test taps on it.
        panel->showAction(place(tile));
        wait(0.5f);
        return panel;
    }
    // Scaled to design units, in which the expected heights are written.
    static float height(const TipNode* panel) { return panel->getHeight() * kDesignScale; }
};

TEST_F(MergeItemPanelTest, TheItemDecidesWhatIsOffered) {
    open({{1001, 3}, {1001, 8}, {407, 1}, {101, 5}, {1001, 4}});
    for (const int col : {0, 1}) item({0, col})->setBubble(true);
    item({0, 2})->getBoxData()->unlock();
    // The button counts below are meant for a player who may watch this video; the test stops here
    // if that does not hold.
    ASSERT_TRUE(user->getAdData()->canWatchVideoAd(kVideoAdUnlockBubble));

    const struct {
        Tile tile;
        float height;
        std::size_t buttons;
    } cases[] = {{{0, 0}, 550, 2}, {{0, 1}, 415, 1}, {{0, 2}, 415, 1}, {{0, 3}, 310, 1}, {{0, 4}, 310, 0}};
    for (const auto& [tile, expectedHeight, count] : cases) {
        const MergeItemTipPanel* const panel = MergeItemTipPanel::create(node(tile));
        EXPECT_NEAR(height(panel), expectedHeight, 0.1f) << tile.col;
        EXPECT_EQ(buttons(panel).size(), count) << tile.col;
    }
    EXPECT_EQ(MergeItemTipPanel::create(nullptr), nullptr);
    EXPECT_EQ(MergeItemCookPanel::create(nullptr), nullptr);
}

TEST_F(MergeItemPanelTest, ButtonsTellTheHostAndTouchesBesideReachTheBoard) {
    // The pairs of zeros keep tiles 1 to 5 of the row free, so the last item lies on tile 0, 6,
    // away from the panel.
    open({{1001, 3}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {0, 0}, {1005, 2}});
    item({0, 0})->setBubble(true);
    const Ptr<MergeItemTipPanel> panel = above<MergeItemTipPanel>({0, 0});
    std::string heard;
    panel->onCoinsAction = [&](const MergeItemNode* paid) { heard += paid == node({0, 0}) ? "coins " : "?"; };
    panel->onTouchOutside = [&] { heard += "outside "; };
    // Counted from the top, so index 1 is the second button.
    tap(buttons(panel)[1]);
    EXPECT_EQ(heard, "coins ");

    heard.clear();
    // A point 10 units in from the panel's top left corner, beside the buttons. The panel must
    // keep this touch without telling anyone.
    const Vec2 inside = panel->convertToWorldSpace({10, panel->getContentSize().height - 10});
    tap(inside);
    EXPECT_EQ(heard, "");
    tapTile({0, 6});
    EXPECT_EQ(heard, "outside ");
    // The same tap did both: it told the panel's host and selected the item below.
    EXPECT_EQ(board->getSelectedNode(), node({0, 6}));
    panel->hiddenAction();
    EXPECT_TRUE(until([&] { return !panel->getParent(); }, 0.5f));
}

TEST_F(MergeItemPanelTest, APriceFallsWithTheTimeThatIsLeft) {
    open({{407, 1}});
    item({0, 0})->getBoxData()->unlock();
    const Ptr<MergeItemTipPanel> panel = above<MergeItemTipPanel>({0, 0});
    // The first text found in the top button, read anew at each call.
    const auto price = [&] {
        const std::function<std::string(const Node*)> search = [&](const Node* parent) {
            for (const Node* const child : parent->getChildren()) {
                if (const auto* const text = dynamic_cast<const TextNode*>(child)) return text->getString();
                if (const std::string found = search(child); !found.empty()) return found;
            }
            return std::string();
        };
        return search(buttons(panel)[0]);
    };
    EXPECT_EQ(price(), std::to_string(item({0, 0})->getAccelerateDiamonds()));
    const std::string before = price();
    Clock::shared().advance(item({0, 0})->getRemainSeconds() / 2);
    // The panel is not touched or rebuilt here; it has to follow the clock by itself within this
    // time.
    wait(1.1f);
    EXPECT_NE(price(), before);
    EXPECT_EQ(price(), std::to_string(item({0, 0})->getAccelerateDiamonds()));
}

TEST_F(MergeItemPanelTest, ARemindersWholeLife) {
    open({{1001, 3}});
    EXPECT_EQ(MergeItemReminder::create(10010003, ItemReminderType(6)), nullptr);
    const Ptr<MergeItemReminder> reminder = MergeItemReminder::create(10010003, kReminderOrderYellow);
    int ends = 0;
    reminder->onReminderFinished = [&](const MergeItemReminder* ended) {
        EXPECT_EQ(ended, reminder);
        // The callback runs while the reminder is still in the scene; it is removed afterwards, as
        // the last check shows.
        EXPECT_TRUE(ended->getParent());
        ++ends;
    };
    stand->addChild(reminder);
    reminder->showAction();
    // The reminder must last longer than 1.7 seconds and be over by 2.2.
    wait(1.7f);
    EXPECT_EQ(ends, 0);
    wait(0.5f);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(reminder->getParent(), nullptr);
}

}  // namespace
