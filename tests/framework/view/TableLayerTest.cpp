#include <set>
#include <vector>

#include "engine/menu/MenuItem.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/TDTableLayer.h"
#include "framework/view/ViewFixture.h"

using namespace tandrel2d;

namespace {

int cellsAlive = 0;

struct Cell : TDTableLayerCell {
    Cell() { ++cellsAlive; }
    ~Cell() override { --cellsAlive; }
    int row = -1;
};

// Rows of 44 points, or of given heights, in a view of 300 x 200 points.
class Table : public ViewFixture, public TDTableLayerDataSource, public TDTableLayerDelegate {
protected:
    void open() {
        table = TDTableLayer::create({300, 200}, this);
        table->setDelegate(this);
        show(table);
    }
    void TearDown() override {
        ViewFixture::TearDown();
        table = nullptr;
        frame();
        EXPECT_EQ(cellsAlive, 0);
    }

    std::set<int> visibleRows() {
        std::set<int> visible;
        for (const auto& [row, cell] : table->getVisibleCells()) {
            EXPECT_EQ(static_cast<Cell*>(cell.get())->row, row);
            visible.insert(row);
        }
        return visible;
    }

    unsigned int tableLayerNumberOfRows(TDTableLayer*) override { return rows; }
    float tableLayerHeightForRow(TDTableLayer*, unsigned int row) override {
        EXPECT_LT(row, rows);
        return heights.empty() ? kTDTableLayerRowSameHeight : heights.at(row);
    }
    TDTableLayerCell* tableLayerCellForRow(TDTableLayer* from, unsigned int row) override {
        auto* cell = static_cast<Cell*>(from->dequeueReusableCellWithIdentifier("row"));
        if (!cell) cell = engine::createWith<Cell>([](Cell& made) { return made.init("row"); });
        cell->row = row;
        return cell;
    }
    void tableLayerDidSelectRow(TDTableLayer*, int row) override { chosen.push_back(row); }

    engine::Ptr<TDTableLayer> table;
    unsigned int rows = 10;
    std::vector<float> heights;
    std::vector<int> chosen;
};

}  // namespace

TEST_F(Table, ShowsTheRowsInView) {
    open();
    EXPECT_EQ(table->getContentOffset().y, -240);
    EXPECT_EQ(visibleRows(), (std::set{0, 1, 2, 3, 4}));
    table->scrollRowToTop(99, false);
    EXPECT_EQ(table->getContentOffset().y, 0);
    EXPECT_EQ(visibleRows(), (std::set{5, 6, 7, 8, 9}));
    EXPECT_EQ(table->cellForRow(9)->getPositionY(), 0);
    table->setContentOffset({0, -64}, false);  // the lower edge of the view lies on a row's top edge
    EXPECT_EQ(visibleRows(), (std::set{4, 5, 6, 7, 8}));
}

TEST_F(Table, RowsWithHeightsOfTheirOwn) {
    heights = {100, 20, 300, 40};
    rows = 4;
    open();
    EXPECT_EQ(visibleRows(), (std::set{0, 1, 2}));
    EXPECT_EQ(table->getScrollSize().height, 460);
    table->scrollRowToTop(2, false);
    EXPECT_EQ(table->getVisibleCellRowInfo().first()->row, 1);  // it touches the upper edge
    EXPECT_EQ(table->cellForRow(2)->getContentSize().height, 300);
}

TEST_F(Table, KeepsItsDistanceToTheTop) {
    open();
    table->scrollRowToTop(3, false);
    const auto firstRow = [this] { return table->getVisibleCellRowInfo().first()->row; };
    for (const unsigned int count : {20u, 12u}) {
        rows = count;
        table->reloadData();
        EXPECT_EQ(firstRow(), 3) << count;
    }
    rows = 6;  // too few for that: the last row rests at the lower edge
    table->reloadData();
    EXPECT_EQ(table->getContentOffset().y, 0);

    rows = 20;  // also on the way
    table->reloadData();
    table->scrollRowToTop(10, true);
    frames(5);
    rows = 30;
    table->reloadData();
    frames(60);
    EXPECT_EQ(firstRow(), 10);
}

TEST_F(Table, EndsWithinItsBoundsWhenItShrinksWhileSpringingBack) {
    rows = 20;
    open();
    table->setContentOffset({0, -700}, false);  // beyond the top by 20 points
    frames(5);
    rows = 15;
    table->reloadData();
    frames(60);
    EXPECT_EQ(table->getContentOffset().y, 200 - 15 * 44);
}

TEST_F(Table, EmptyListsAskForNothing) {
    rows = 0;
    open();
    EXPECT_EQ(table->getScrollSize().height, 201);
    EXPECT_TRUE(table->getVisibleCells().empty());
    table->scrollRowToTop(3, true);
    EXPECT_EQ(table->getContentOffset().y, -1);
}

TEST_F(Table, LongListsKeepFewCells) {
    rows = 10000;
    open();
    for (int i = 0; i < 300; ++i) {
        table->setContentOffset(table->getContentOffset() + engine::Vec2{0, 77}, false);
        frame();
        ASSERT_LE(cellsAlive, 6 + 2);
    }
}

TEST_F(Table, ButtonsWorkInUsedCells) {
    rows = 10000;
    open();
    int presses = 0;
    for (const auto& [row, cell] : table->getVisibleCells()) {
        engine::MenuItem* button = engine::MenuItem::create([&](engine::Ref*) { ++presses; });
        button->setContentSize({600, 88});
        TDScrollMenu* menu = TDScrollMenu::create();
        menu->addChild(button);
        cell->addChild(menu);
    }
    for (int row = 1; row < 9; ++row) table->scrollRowToTop(row, false);
    down({100, 180});
    up({100, 180});
    EXPECT_EQ(presses, 1);
}

TEST_F(Table, TapsChooseAndDragsDoNot) {
    open();
    Cell* first = static_cast<Cell*>(table->cellForRow(0));
    down({100, 190});
    EXPECT_TRUE(first->getIsSelected());
    move({100, 186});
    up({100, 186});
    EXPECT_EQ(chosen, std::vector{0});
    EXPECT_FALSE(first->getIsSelected());

    down({100, 190});
    move({100, 184});
    EXPECT_FALSE(first->getIsSelected());
    up({100, 184});
    down({100, 190});
    engine::Director::shared().events().cancelTouches();
    EXPECT_EQ(chosen.size(), 1u);

    down({100, 190}, 1);
    down({100, 150}, 2);  // of two fingers the later one chooses
    EXPECT_FALSE(first->getIsSelected());
    EXPECT_TRUE(table->cellForRow(1)->getIsSelected());
}
