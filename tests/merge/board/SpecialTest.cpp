#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/ValueData.h"
#include "support/BoardFixture.h"
#include "ui/MergeItemRes.h"

using namespace engine;

namespace {

struct SpecialTest : BoardFixture {
    bool isDim(Tile tile) const {
        for (const Node* const part : node(tile)->getChildren())
            if (part->getOpacity() < 255) return true;
        return false;
    }
    int lockOpacity(Tile tile) const {
        for (const Node* const part : node(tile)->getChildren())
            if (part->getName().starts_with("MergeItem/lock_")) return part->getOpacity();
        return -1;
    }
};

TEST_F(SpecialTest, ToolsAskAndAct) {
    open({{401, 1}, {402, 1}, {1001, 3}, {1005, 2, kItemLocked}});
    stand->consent = false;
    dragTile({0, 0}, {0, 2});
    EXPECT_TRUE(holds({0, 0}, 401, 1));
    rest();
    stand->consent = true;
    dragTile({0, 0}, {0, 2});
    EXPECT_TRUE(holds({0, 2}, 1001, 4));
    EXPECT_EQ(item({0, 0}), nullptr);
    EXPECT_EQ(item({0, 3})->getItemLockedLevel(), kItemLockedMergeable);
    rest();
    expectAgreement();

    const std::string whole = node({0, 2})->getName();
    dragTile({0, 1}, {0, 2});
    EXPECT_TRUE(holds({0, 2}, 1001, 3));
    EXPECT_EQ(page->getItemCount(1001, 3), 2);
    wait(0.2f);
    EXPECT_EQ(node({0, 2})->getName(), whole) << "until the scissors have cut it";
    rest();
    EXPECT_EQ(node({0, 2})->getName(), MergeItemRes::getNodeName(1001, 3));
    expectAgreement();
}

TEST_F(SpecialTest, WhatAToolHasChangedIsSeenHoweverFewFramesThereAre) {
    open({{401, 1}, {1001, 3}});
    dragTile({0, 0}, {0, 1});
    frame(0.7f);
    tapTile({0, 1});
    expectFreshLooks();
}

TEST_F(SpecialTest, ScissorsThatStayNeedATileForTheSecondItem) {
    std::vector<Spot> full(63, {1005, 1});
    full[0] = {402, 1};
    full[1] = {1001, 3};
    open(full);
    item({0, 0})->increaseUses(1);
    dragTile({0, 0}, {0, 1});
    EXPECT_EQ(stand->heard("showTip1"), 1);
    rest();
    EXPECT_TRUE(holds({0, 0}, 402, 1) && holds({0, 1}, 1001, 3)) << "they have changed places";
    dragTile({0, 0}, {0, 2});
    EXPECT_TRUE(holds({0, 2}, 402, 1)) << "an item that they can't cut at all gives way";
    rest();
    expectAgreement();
}

TEST_F(SpecialTest, AToolIsNotWastedOnWhatHasLeft) {
    open({{401, 1}, {1001, 3}, {402, 1}, {1005, 3}});
    stand->consent.reset();
    dragTile({0, 0}, {0, 1});
    board->removeItem(1001, 3);
    stand->openQuestion(true);
    rest();
    EXPECT_TRUE(holds({0, 0}, 401, 1));

    dragTile({0, 2}, {0, 3});
    board->removeItem(402, 1);
    stand->openQuestion(true);
    EXPECT_TRUE(holds({0, 3}, 1005, 3));

    stand->canAsk = false;
    dragTile({0, 0}, {0, 3});
    rest();
    EXPECT_TRUE(holds({0, 0}, 401, 1));
    expectAgreement();
}

TEST_F(SpecialTest, ToolsDontWasteCookwareOrWhatIsInIt) {
    open({{401, 1}, {501, 2}, {402, 1}, {501, 4}, {1001, 3}});
    dragTile({0, 0}, {0, 1});
    EXPECT_TRUE(holds({0, 0}, 501, 2)) << "a part of cookware can't be raised: the two change places";
    rest();

    dragTile({0, 4}, {0, 3});
    rest();
    dragTile({0, 2}, {0, 3});
    EXPECT_TRUE(holds({0, 2}, 501, 4)) << "a level lower it could not keep its ingredient";
    rest();
    board->onReturnIngredient(node({0, 2}), item({0, 2})->getIngredientItems().first(), {});
    rest();
    dragTile({0, 3}, {0, 2});
    EXPECT_TRUE(holds({0, 2}, 501, 3));
    rest();
    expectAgreement();
}

TEST_F(SpecialTest, ADraggedToolDimsWhatItCannotBeUsedOn) {
    open({{201, 1}, {601, 3}, {1001, 1}, {1005, 2, kItemLockedMergeable}, {1005, 2, kItemLocked}});
    down(place({0, 0}));
    frame();
    move(place({3, 3}));
    frame();
    EXPECT_TRUE(isDim({0, 2}));
    EXPECT_FALSE(isDim({0, 1}));
    EXPECT_EQ(lockOpacity({0, 3}), 100) << "a web goes with its item";
    EXPECT_EQ(lockOpacity({0, 4}), 255) << "a parcel hides its item anyway";
    move(place({0, 1}));
    up(place({0, 1}));
    EXPECT_GT(item({0, 1})->getBoostCapacity(), 0);
    EXPECT_FALSE(isDim({0, 2}));
    EXPECT_EQ(lockOpacity({0, 3}), 255);
    rest();
    expectAgreement();
}

TEST_F(SpecialTest, BoxesOpenOneAfterTheOther) {
    open({{407, 1}, {407, 1}, {301, 1}});
    tapTwice({0, 0});
    EXPECT_TRUE(item({0, 0})->getBoxData()->isUnlocking());
    tapTwice({0, 0});
    EXPECT_EQ(stand->heard("showTip3"), 1);
    tapTwice({0, 1});
    EXPECT_EQ(stand->heard("showTip7"), 1);
    frame(3600);
    rest();
    board->onOpenItemNode(node({0, 1}));
    EXPECT_TRUE(item({0, 1})->getBoxData()->isUnlocking());

    for (int i = 0; i < 10; ++i) tapTwice({0, 2});
    EXPECT_FALSE(holds({0, 2}, 301, 1)) << "it is empty";
    rest();
    expectAgreement();
}

TEST_F(SpecialTest, ChestsAndChoicesGive) {
    open({{406, 1}, {403, 1}});
    item({0, 0})->setItemRewards({MergeItemData::create(101, 1), MergeItemData::create(1001, 2)});
    tapTwice({0, 0});
    EXPECT_EQ(page->getItemDatas().size(), 3u);
    tapTwice({0, 0});
    EXPECT_FALSE(holds({0, 0}, 406, 1));
    rest();

    tapTwice({0, 1});
    EXPECT_EQ(stand->heard("askToChoose"), 1);
    rest();
    expectAgreement();
}

TEST_F(SpecialTest, ChoicesAreOfferedAnewForOtherCustomers) {
    open({{403, 1}, {403, 1}});
    MergeRules rules(page);
    MergeItemData *const lying = item({0, 0}), *const stored = item({0, 1});
    for (MergeItemData* const choice : {lying, stored})
        choice->setOptionsItems({MergeItemData::create(1001, 3)});
    ASSERT_TRUE(rules.store(stored));
    board->clearOptionsItems();
    EXPECT_TRUE(lying->getOptionsItems().empty());
    EXPECT_TRUE(stored->getOptionsItems().empty());
}

// He has bought the item or merged it before the video is reported, or has watched two.
TEST_F(SpecialTest, AVideoGivesWhatItPromisedWhateverHasBecomeOfTheItem) {
    const Spot bubble{1001, 4, kItemUnlocked, true};
    const struct {
        const char* name;
        std::function<void()> happen;
        bool isGivenAnother = true;
    } cases[] = {
        {"still waiting", [] {}, false},
        {"bought",
         [this] {
             board->onItemDidDiamondsSkip(node({0, 0}));
         }},
        {"bought and merged",
         [this] {
             board->onItemDidDiamondsSkip(node({0, 0}));
             rest();
             dragTile({0, 1}, {0, 0});
         }},
        {"burst",
         [this] {
             board->onBreakBubbleItemNode(node({0, 0}));
         }},
        {"freed by another video",
         [this] {
             board->onItemDidVideoSkip(item({0, 0}));
         }},
    };
    for (const auto& [name, happen, isGivenAnother] : cases) {
        SCOPED_TRACE(name);
        open({bubble, {1001, 4}});
        user->getDiamondData()->init(1000);
        MergeTempInventoryData& queue = *user->getMergeData()->getTempInventoryData();
        while (!queue.isEmpty()) queue.didPopItem();
        const MergeRules::VideoOffer offer = item({0, 0});
        happen();
        rest();
        board->onItemDidVideoSkip(offer);
        rest();
        expectAgreement();
        EXPECT_EQ(page->getBubbleItemCount(), 0);
        EXPECT_EQ(queue.getItemCount(), int{isGivenAnother});
        EXPECT_EQ(queue.containItem(1001, 4), isGivenAnother);
    }
}

TEST_F(SpecialTest, AVideoRefillsWhatItsGeneratorHasBecome) {
    const struct {
        const char* name;
        Tile to;
    } cases[] = {{"moved", {3, 3}}, {"merged", {0, 1}}};
    for (const auto& [name, to] : cases) {
        SCOPED_TRACE(name);
        open({{601, 3}, {601, 3}, {601, 1}, {602, 6}});
        const MergeRules::VideoOffer offer = item({0, 0});
        dragTile({0, 0}, to);
        rest();
        const int before = item(to)->getTotalCapacity();
        board->onItemDidVideoSkip(offer);
        EXPECT_GT(item(to)->getTotalCapacity(), before);
        rest();
        expectAgreement();
    }
    open({{601, 3}, {601, 1}});
    const MergeRules::VideoOffer offer = item({0, 0});
    page->removeItemData(0, 0);
    EXPECT_EQ(MergeRules(page).didWatchVideo(offer), offer.item) << "what is left has no charges";
}

TEST_F(SpecialTest, BubblesWaitForThePlayerNotForTheClock) {
    const Spot bubble{1001, 4, kItemUnlocked, true};
    open({bubble, bubble, bubble, {1005, 1}});
    user->getDiamondData()->add(100, true);
    ASSERT_TRUE(board->onItemDidDiamondsSkip(node({0, 0})));
    EXPECT_EQ(page->getItemCount(1001, 4), 1);
    rest();

    tapTile({0, 1});
    EXPECT_GE(stand->heard("showItemTipPanel"), 1);
    frame(100);
    frame();
    EXPECT_EQ(item({0, 2}), nullptr);
    EXPECT_NE(item({0, 1}), nullptr) << "the player looks at it";
    tapTile({0, 3});
    EXPECT_EQ(item({0, 1}), nullptr);
    rest();
    expectAgreement();
}

}  // namespace
