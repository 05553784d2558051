/*
 * Checks a dropdown by tapping it: options are set, its list opens and closes, and selections are
 * recorded as pairs of index and tag. Nodes are 100 wide and 25 high and show at most five rows,
 * which the expected heights and tap distances rely on.
 */
#include "engine/menu/Menu.h"
#include "support/GameFixture.h"
#include "ui/DropdownNode.h"

using namespace engine;

namespace {

class DropdownTest : public GameFixture {
protected:
    static Vector<DropdownOption*> options(std::initializer_list<int> tags) {
        Vector<DropdownOption*> list;
        for (const int tag : tags) list.append(DropdownOption::create("Option " + std::to_string(tag), tag));
        return list;
    }
    DropdownNode* add(float x) {
        DropdownNode* const node = DropdownNode::create(Size{100, 25}, 5);
        node->setPosition(x, 500);
        node->selectionCallback = [this](int index, DropdownOption* option) {
            selected.emplace_back(index, option->getTag());
        };
        menu->addChild(node);
        return node;
    }
    // An open list is the node's last child; if that child is of another type the cast gives null,
    // which the tests read as closed.
    static tandrel2d::TDScrollLayer* listOf(const Node* node) {
        return dynamic_cast<tandrel2d::TDScrollLayer*>(node->getChildren().last());
    }
    static void tapBelow(const Node* node, float distance) {
        // 50 is the middle of the node's width, and a negative y lies below its lower edge.
        tap(node->convertToWorldSpace({50, -distance}));
    }

    void SetUp() override {
        GameFixture::SetUp();
        menu = Menu::create();
        menu->setPosition(0, 0);
        show(menu);
    }

    Menu* menu = nullptr;
    std::vector<std::pair<int, int>> selected;
};

TEST_F(DropdownTest, SelectsFromItsList) {
    DropdownNode* const node = add(100);
    node->setOptions(options({7, 8}));
    node->addOptions(options({9}));
    // Setting and adding options each report the current selection, so the first option appears
    // twice.
    EXPECT_EQ(selected, (std::vector<std::pair<int, int>>{{0, 7}, {0, 7}}));
    // Three options end at index 2, so 3 is ignored and nothing is reported.
    node->setSelectedIndex(3, true);
    EXPECT_EQ(selected.size(), 2u);
    EXPECT_FALSE(listOf(node));

    tap(node);
    ASSERT_TRUE(listOf(node));
    EXPECT_EQ(listOf(node)->getContentSize().height, 75);
    // Rows are 25 high, so 40 below the node lies in the second one: index 1, tag 8.
    tapBelow(node, 40);
    EXPECT_EQ(selected.back(), std::pair(1, 8));
    EXPECT_EQ(node->getSelectedIndex(), 1);
    EXPECT_FALSE(listOf(node));

    tap(node);
    tapBelow(node, 200);
    EXPECT_FALSE(listOf(node)) << "a tap beside it closes the list";
    EXPECT_EQ(selected.size(), 3u);
}

TEST_F(DropdownTest, OneListIsOpenAtATime) {
    DropdownNode* const first = add(100);
    DropdownNode* const second = add(300);
    for (DropdownNode* const node : {first, second}) node->setOptions(options({1, 2, 3, 4, 5, 6, 7}));
    first->showList();
    // Seven options would need 175, but the list stops at five rows: 5 * 25 = 125.
    EXPECT_EQ(listOf(first)->getContentSize().height, 125);
    second->showList();
    EXPECT_FALSE(listOf(first));
    EXPECT_TRUE(listOf(second));
    // The scene is left while the second list is still open, so opening a later one must not touch
    // the list that has gone.
    show(Node::create());
    DropdownNode* const later = DropdownNode::create(Size{100, 25}, 5);
    later->setOptions(options({1}));
    later->showList();  // the other one is gone
}

}  // namespace
