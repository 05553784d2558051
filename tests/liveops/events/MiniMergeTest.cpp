#include "common/Times.h"
#include "config/MergeConfig.h"
#include "data/merge/MergeData.h"
#include "engine/base/Clock.h"
#include "liveops/minimerge/MiniMergeCollectionAlert.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "merge/board/MergeItemNode.h"
#include "restaurant/HomeFixture.h"
#include "ui/AlertMenuItem.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/RewardNode.h"

using namespace engine;

namespace {

constexpr double kHour = 3600;
constexpr float kLongFrame = 0.1f;  // while a movement ends that nobody looks at

class MiniMergeTest : public HomeFixture {
protected:
    void SetUp() override {
        HomeFixture::SetUp();
        MergeConfig::shareInstance()->initConfig();
        ASSERT_TRUE(event().active(deviceTime(), deviceTime() + kHour));
    }

    static MiniMergeData& event() { return *DataManager::currentUser()->getMiniMergeData(); }
    static void answer() { tap(find<AlertMenuItem>(window<MiniMergeStateAlert>()).first()); }

    static void openEvent() {
        event().didShowHelp();
        start();
        ASSERT_TRUE(awaitWindow<MiniMergeStateAlert>());
        answer();
        ASSERT_TRUE(awaitWindow<MiniMergeMainAlert>());
    }
    static void rest(float seconds) {
        for (; seconds > 0; seconds -= kLongFrame) frame(kLongFrame);
    }
    static void placeAll() {
        for (int left = event().getItemCount(); left > 0; --left) {
            tap(window<MiniMergeInventoryItem>());
            rest(0.8f);
        }
        ASSERT_EQ(event().getItemCount(), 0);
    }
    static void mergeAll() {
        for (int merges = 0; merges < 40 && mergeAPair(); ++merges) {
        }
    }
    // Two equal items that nothing holds.
    static bool mergeAPair() {
        const auto nodes = find<MergeItemNode>(window<MiniMergeMainAlert>());
        for (MergeItemNode* const a : nodes)
            for (MergeItemNode* const b : nodes)
                if (a != b && !a->getItemData()->isLocked() && b->getItemData()->getItemLockedLevel() < 2 &&
                    a->getItemData()->canMerge(b->getItemData())) {
                    drag(a, b, kLongFrame);
                    rest(1);
                    return true;
                }
        return false;
    }
};

TEST_F(MiniMergeTest, IsPlayedOnItsOwnBoardAndFillsTheBook) {
    openEvent();
    ASSERT_GT(event().getItemCount(), 0);
    placeAll();
    const int before = event().getUnlockedItemLevel();
    ASSERT_TRUE(mergeAPair());
    mergeAll();
    EXPECT_GT(event().getUnlockedItemLevel(), before);
    ASSERT_GT(event().getUnclaimedItemCount(kItemMiniMerge), 0);

    rest(2);
    tap(window<MiniMergeCollectionItem>());
    ASSERT_TRUE(awaitWindow<MiniMergeCollectionAlert>());
    const int waiting = event().getUnclaimedItemCount(kItemMiniMerge);
    for (MiniMergeCollectionNode* const level : find<MiniMergeCollectionNode>(home())) {
        if (!level->isEnabled()) continue;
        tap(level);
        break;
    }
    EXPECT_EQ(event().getUnclaimedItemCount(kItemMiniMerge), waiting - 1);
}

TEST_F(MiniMergeTest, ShowsHintsWhileItsBoardIsInFront) {
    openEvent();
    placeAll();
    const auto hint = [] {
        return find<MergeTilePageLayer>(window<MiniMergeMainAlert>()).first()->getHint();
    };
    ASSERT_TRUE(until(hint));
    tap(window<MiniMergeCollectionItem>());
    ASSERT_TRUE(awaitWindow<MiniMergeCollectionAlert>());
    EXPECT_FALSE(until(hint, 4));
    window<MiniMergeCollectionAlert>()->dismissAlert();
    EXPECT_TRUE(until(hint));
}

TEST_F(MiniMergeTest, AFullChainPaysAndThenTheFullBook) {
    const int lastFlower = MiniMergeData::getItemMaxLevel(kItemMiniMergeFlower);
    for (const ItemID id : MiniMergeData::getCollectionItemIDs())
        for (int level = 1; level <= MiniMergeData::getItemMaxLevel(id); ++level) {
            event().checkItemCollection(id, level, kCollectionCollected);
            if (id == kItemMiniMerge || level < lastFlower) event().claimCollectionItem(id, level);
        }
    event().claimItemFullReward(kItemMiniMerge);
    openEvent();
    tap(window<MiniMergeCollectionItem>());
    ASSERT_TRUE(awaitWindow<MiniMergeCollectionAlert>());
    tap(find<MiniMergeCollectionNode>(home()).last());
    for (const int rewards : {2, 1}) {
        ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
        EXPECT_EQ(find<RewardNode>(window<ClaimRewardsLayer>()).size(), rewards);
        rest(1);
        tap(Vec2{100, 100});
        ASSERT_TRUE(until(
            [] { return !window<ClaimRewardsLayer>() || !window<ClaimRewardsLayer>()->isDidDismiss(); }));
    }
    EXPECT_TRUE(event().hasClaimedAllCollectionReward());
}

TEST_F(MiniMergeTest, AsksBeforeItemsAreLostAndPaysOnceWhenItsEndIsSeen) {
    openEvent();
    Clock::shared().advance(2 * kHour);
    window<MiniMergeMainAlert>()->dismissAlert();
    ASSERT_TRUE(awaitWindow<MiniMergeFinalAlert>());
    tap(find<PositiveAlertMenuItem>(window<MiniMergeFinalAlert>()).first());
    ASSERT_TRUE(until([] { return !window<MiniMergeFinalAlert>(); }));
    EXPECT_TRUE(window<MiniMergeMainAlert>()->isEnabled());

    placeAll();
    mergeAll();
    window<MiniMergeMainAlert>()->dismissAlert();
    ASSERT_TRUE(awaitWindow<MiniMergeStateAlert>());
    EXPECT_TRUE(event().isActive());  // whoever leaves now is paid the next time
    ASSERT_FALSE(event().getUnclimedRewards().empty());
    answer();
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
    EXPECT_FALSE(event().isActive());
    ASSERT_TRUE(until([] { return tap(Vec2{100, 100}), !window<ClaimRewardsLayer>(); }));
}

TEST_F(MiniMergeTest, ThatNobodyPlayedEndsByItself) {
    event().didAutoShowStart();
    Clock::shared().advance(2 * kHour);
    start();
    ASSERT_TRUE(until([] { return window<MiniMergeMainAlert>(); }));  // its items can still be placed
    window<MiniMergeMainAlert>()->dismissAlert();
    ASSERT_TRUE(until([] { return window<MiniMergeFinalAlert>() || window<MiniMergeHelpAlert>(); }));
}

}  // namespace
