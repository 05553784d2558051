/*
 * Checks the layer that holds a board's item nodes, tile grounds and area tags. Each test starts
 * from a page with two items in row 0 and two locked areas; the layer is built from that page and
 * shown. The tests then ask for nodes by row and column, or count the layer's direct children by z
 * order to tell grounds from tags.
 */
#include "merge/board/MergeItemLayer.h"

#include "support/BoardFixture.h"

using namespace engine;

namespace {

class MergeItemLayerTest : public BoardFixture {
protected:
    void SetUp() override {
        BoardFixture::SetUp();
        open({{1001, 1}, {1005, 1}});
        // An area over two rows and three columns, and a tile of another one.
        for (const Tile tile : {Tile{2, 1}, Tile{2, 3}, Tile{3, 2}}) lock(tile, 5);
        // Area 12 is a single tile, so its tag must stay when area 5 opens. Both areas are on the
        // page before the layer is created from it.
        lock({8, 6}, 12);
        layer = MergeItemLayer::create(page);
        show(layer);
    }
    void lock(Tile tile, int areaLevel) {
        const Ptr<MergeItemData> item = make<MergeItemData>(nullptr, 1001, 1, areaLevel);
        item->setPos(tile.row, tile.col);
        page->setItemData(item);
    }
    int countAt(int zOrder) const {
        return static_cast<int>(std::ranges::count_if(
            layer->getChildren(), [=](const Node* child) { return child->getLocalZOrder() == zOrder; }));
    }

    Ptr<MergeItemLayer> layer;
};

TEST_F(MergeItemLayerTest, EveryItemHasItsNodeAndTilesBesideThePageHaveNone) {
    EXPECT_EQ(layer->getItemNodes().size(), page->getItemDatas().size());
    EXPECT_EQ(layer->getItemNode(0, 1)->getItemData(), item({0, 1}));
    EXPECT_EQ(layer->getItemNode(1, 1), nullptr);
    for (const Tile tile : {Tile{-1, 0}, Tile{9, 0}, Tile{0, 7}})
        EXPECT_EQ(layer->getItemNode(tile.row, tile.col), nullptr) << tile.row << ", " << tile.col;
    layer->removeItemNode(0, 1);
    EXPECT_EQ(layer->getItemNode(0, 1), nullptr);
}

TEST_F(MergeItemLayerTest, ATileHasOneGroundWhateverItsColour) {
    layer->showCheckedBg(0, 0, true);
    layer->showCookDoneBg(0, 0);
    layer->showRemindBg(0, 1);
    // Three calls touch two tiles: the second call on tile 0, 0 must not add another ground, so
    // the count is 2.
    EXPECT_EQ(countAt(MergeItemLayer::kZTileBackground), 2);
    layer->hiddenCheckedBg(0, 0);
    // Hiding where no ground is shown changes nothing, so the count falls from 2 to 1.
    layer->hiddenCheckedBg(4, 4);
    EXPECT_EQ(countAt(MergeItemLayer::kZTileBackground), 1);
    layer->hiddenAllCheckedBgs();
    EXPECT_EQ(countAt(MergeItemLayer::kZTileBackground), 0);
}

TEST_F(MergeItemLayerTest, AnAreaTellsItsLevelInItsMiddleUntilItOpens) {
    Vec2 tag;
    ASSERT_TRUE(layer->getAreaLockTagWorldPosition(5, tag));
    // The area spans rows 2 to 3 and columns 1 to 3, so its middle lies halfway between tiles 2, 1
    // and 3, 3, even though 3, 3 is not one of its locked tiles.
    const Vec2 middle = (page->getTilePosition(2, 1) + page->getTilePosition(3, 3)) / 2;
    EXPECT_LT(tag.distance(layer->convertToWorldSpace(middle + design(Vec2{0, 15}))), 0.01f);
    EXPECT_FALSE(layer->getAreaLockTagWorldPosition(6, tag));
    layer->unlockAreaTag(5);
    EXPECT_FALSE(layer->getAreaLockTagWorldPosition(5, tag));
    EXPECT_TRUE(layer->getAreaLockTagWorldPosition(12, tag));
    wait(0.5f);
    EXPECT_EQ(countAt(MergeItemLayer::kZAreaLockTag), 1);
}

TEST_F(MergeItemLayerTest, WhatMovesLiesAboveWhatRests) {
    MergeItemNode* const first = layer->getItemNode(0, 0);
    const int atRest = first->getLocalZOrder();
    EXPECT_EQ(atRest, layer->getItemNode(0, 1)->getLocalZOrder()) << "of one sheet";
    layer->reorderItemNodeActioning(first);
    EXPECT_GT(first->getLocalZOrder(), MergeItemLayer::kZAreaLockTag);
    layer->reorderItemNodeNormal(first);
    EXPECT_EQ(first->getLocalZOrder(), atRest);
}

}  // namespace
