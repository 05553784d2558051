#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/EnergyData.h"
#include "engine/base/Clock.h"
#include "support/BoardFixture.h"

using namespace engine;

namespace {

using TouchTest = BoardFixture;

TEST_F(TouchTest, ATapSelectsAndTheNextOneActs) {
    open({{601, 5}, {1001, 1}, {1001, 2, kItemLockedMergeable}});
    tapTile({0, 0});
    EXPECT_EQ(board->getSelectedNode(), node({0, 0}));
    EXPECT_EQ(page->getItemDatas().size(), 3u);
    wait(5);

    const int energy = user->getEnergyData()->getEnergys();
    down(place({0, 0}));
    up(place({0, 0}));  // no frame has passed
    EXPECT_EQ(page->getItemDatas().size(), 4u);
    EXPECT_EQ(user->getEnergyData()->getEnergys(), energy - 1);
    expectAgreement();

    tapTwice({0, 2});
    EXPECT_EQ(stand->heard("showTip7"), 2);
    stand->isGuided = true;
    tapTile({0, 1});
    EXPECT_EQ(board->getSelectedNode(), node({0, 2}));
}

TEST_F(TouchTest, ABoxThatOpensUnderTheFingerLooksOpen) {
    open({{407, 1}});
    item({0, 0})->getBoxData()->unlock();
    node({0, 0})->updateNode();
    down(place({0, 0}));
    frame();
    move(place({3, 3}));
    Clock::shared().advance(item({0, 0})->getRemainSeconds() + 1);
    wait(1);
    up(place({3, 3}));
    expectFreshLooks();
}

TEST_F(TouchTest, ItemsMoveSwapAndComeBack) {
    open({{1001, 1}, {1005, 1}, {1009, 1, kItemLockedMergeable}, {1002, 1}});
    down(place({0, 0}));
    frame();
    move(place({0, 0}) + Vec2{4, 0});
    EXPECT_EQ(node({0, 0})->getStatus(), kItemStatusIdle) << "a finger is never quite still";
    move(place({4, 4}));
    EXPECT_EQ(node({0, 0})->getStatus(), kItemStatusDragged);
    EXPECT_LT(node({0, 0})->getPosition().distance(board->getTilePosition(4, 4)), 1)
        << "it sticks to the finger";
    up(place({4, 4}));
    EXPECT_TRUE(holds({4, 4}, 1001, 1));
    rest();

    dragTile({4, 4}, {0, 1});
    EXPECT_TRUE(holds({4, 4}, 1005, 1));
    EXPECT_TRUE(holds({0, 1}, 1001, 1));
    rest();
    const Tile refusals[] = {{0, 2}, {20, 1}};
    for (const Tile target : refusals) {
        dragTile({0, 1}, target);
        EXPECT_TRUE(holds({0, 1}, 1001, 1));
        rest();
    }
    dragTile({0, 2}, {5, 5});
    EXPECT_TRUE(holds({0, 2}, 1009, 1)) << "what is locked stays";
    stand->isGuided = false;
    rest();
    expectAgreement();
}

TEST_F(TouchTest, EqualItemsMerge) {
    open({{1001, 1}, {1001, 1}, {1005, 2, kItemLocked}, {1001, 2, kItemLockedMergeable}});
    const Ptr<MergeItemNode> dragged = node({0, 0});
    dragTile({0, 0}, {0, 1});
    EXPECT_TRUE(holds({0, 1}, 1001, 2));
    EXPECT_EQ(item({0, 0}), nullptr);
    EXPECT_EQ(item({0, 2})->getItemLockedLevel(), kItemLockedMergeable);
    EXPECT_EQ(board->getSelectedNode(), node({0, 1}));
    EXPECT_EQ(stand->heard("onGuideDidMergeItem"), 1);
    rest();
    expectAgreement();
    EXPECT_EQ(dragged->getParent(), nullptr);

    dragTile({0, 1}, {0, 3});
    EXPECT_TRUE(holds({0, 3}, 1001, 3));
    EXPECT_FALSE(item({0, 3})->isLocked());
    rest();
    dragTile({0, 3}, {4, 4});
    EXPECT_TRUE(holds({4, 4}, 1001, 3)) << "it is free";
}

TEST_F(TouchTest, WhatHasJustMergedCanBeTakenAtOnce) {
    open({{1001, 1}, {1001, 1}, {1005, 1}});
    dragTile({0, 0}, {0, 1});
    down(place({0, 1}));
    move(place({1, 1}));
    wait(0.3f);
    move(place({3, 3}));
    up(place({3, 3}));
    EXPECT_TRUE(holds({3, 3}, 1001, 2));
    down(place({3, 3}));
    up(place({5, 5}));
    EXPECT_TRUE(holds({5, 5}, 1001, 2)) << "also with a flick";
    rest();
    expectAgreement();
}

TEST_F(TouchTest, TheGroundGoesWithTheItemThatIsWanted) {
    const auto grounds = [this] {
        int count = 0;
        for (const Node* const layer : board->getChildren())
            for (const Node* const child : layer->getChildren())
                count += dynamic_cast<const MergeItemLayer*>(layer) &&
                         child->getLocalZOrder() == MergeItemLayer::kZTileBackground;
        return count;
    };
    open({{1001, 2}, {1005, 1}});
    const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, 1, kOrderDifficultyEasy, kOrderMain);
    order->addOrderItems(make<MergeOrderItem>(nullptr, 1001, 2, 1));
    user->getMergeData()->getOrderManager()->addNewOrder(order);
    frame(0);
    EXPECT_EQ(grounds(), 1);
    dragTile({0, 0}, {3, 3});
    down(place({3, 3}));
    up(place({5, 5}));  // with a flick
    EXPECT_TRUE(holds({5, 5}, 1001, 2));
    rest();
    EXPECT_EQ(grounds(), 1);
}

TEST_F(TouchTest, ADropNearTheEdgeMayMeanTheNeighbour) {
    const struct {
        Vec2 offset;  // from the middle of the tile below and right of the equal item
        bool merges;
    } cases[] = {{{-0.35f, 0.35f}, true}, {{0, 0}, false}, {{-0.35f, 0}, false}, {{0.35f, -0.35f}, false}};
    for (const auto& [offset, merges] : cases) {
        open({{1001, 1}, {1001, 1}});
        dragTile({0, 1}, {4, 4});
        rest();
        dragTile({4, 4}, {1, 1}, offset);
        EXPECT_EQ(page->getItemDatas().size(), merges ? 1u : 2u) << offset.x << ", " << offset.y;
    }
    open({{1001, 1}, {1005, 1}, {1001, 1}});
    dragTile({0, 2}, {0, 1}, {-0.35f, 0});
    EXPECT_TRUE(holds({0, 0}, 1001, 2)) << "also past an item that it can't be merged with";
}

TEST_F(TouchTest, OneFingerAtATime) {
    open({{1001, 1}, {1005, 1}});
    down(place({0, 0}), 0);
    move(place({3, 3}), 0);
    down(place({0, 1}), 1);
    move(place({5, 5}), 1);
    up(place({5, 5}), 1);
    EXPECT_TRUE(holds({0, 1}, 1005, 1));
    up(place({3, 3}), 0);
    EXPECT_TRUE(holds({3, 3}, 1001, 1));
}

TEST_F(TouchTest, WhatIsHeldIsDroppedWithTheSceneAndElseGoesHome) {
    open({{1001, 1}, {1001, 1}, {401, 1}});
    down(place({0, 0}));
    frame();
    move(place({0, 1}));
    show(Node::create());
    EXPECT_TRUE(holds({0, 1}, 1001, 2));

    open(page);
    rest();
    down(place({0, 2}));
    frame();
    move(place({0, 1}));
    board->clearTileTouch();
    EXPECT_EQ(stand->heard("askToUseItem"), 0);
    rest();
    expectAgreement();
    EXPECT_TRUE(holds({0, 2}, 401, 1));
}

TEST_F(TouchTest, APauseBringsAHintAndATouchEndsIt) {
    open({{1001, 1}, {1001, 1}, {1005, 1}});
    wait(2.5f);
    const Ptr<MergeItemNode> hinted = node({0, 0});
    EXPECT_GT(hinted->getLocalZOrder(), node({0, 2})->getLocalZOrder());
    tapTile({0, 2});
    EXPECT_LT(hinted->getLocalZOrder(), MergeItemLayer::kZItemActioning);
}

TEST_F(TouchTest, AreasOpenWithTheOrderLevel) {
    open({{1005, 1}});
    const Ptr<MergeItemData> closed = make<MergeItemData>(nullptr, 1001, 2, 2);
    closed->setPos(4, 4);
    page->setItemData(closed);
    const Ptr<MergeItemData> later = make<MergeItemData>(nullptr, 1001, 2, 9);
    later->setPos(5, 5);
    page->setItemData(later);
    open(page);
    tapTile({4, 4});
    EXPECT_EQ(board->getSelectedNode(), nullptr);
    Vec2 tag;
    EXPECT_TRUE(board->getAreaLockTagWorldPosition(2, tag));

    user->getMergeData()->orderUpgrade(2);
    board->runAreaUnlockShineAction(tag);
    wait(1);
    EXPECT_FALSE(closed->isLocked());
    EXPECT_TRUE(later->isLocked());
    EXPECT_FALSE(board->getAreaLockTagWorldPosition(2, tag));
    dragTile({4, 4}, {0, 1});
    EXPECT_TRUE(holds({0, 1}, 1001, 2));
}

}  // namespace
