/*
 * Plays two cases of the fire through the real merge scene. Each test prepares the data first,
 * with a new player, finished guides, a raised order level and fresh orders, and only then builds
 * MergeGameLayer over it. The first serves an order by a tap and follows the windows that come of
 * it. The second lights the fire in the data alone and lets the clock run on before the scene
 * exists.
 */
#include "common/Constants.h"
#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/base/Clock.h"
#include "engine/scene/Scene.h"
#include "liveops/flambe/FireModeHelpAlert.h"
#include "liveops/flambe/FlambeChefAlert.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/orders/MergeOrderLayer.h"
#include "player/Find.h"
#include "support/GameFixture.h"
#include "ui/LoadingTransitionScene.h"

using namespace engine;

namespace {

using KitchenFireTest = GameFixture;

TEST_F(KitchenFireTest, AServedOrderLightsTheFireAndItsFirstTimeIsExplained) {
    newPlayer();
    MergeData& merge = *DataManager::currentMergeData();
    finishGuides();
    merge.getOrderManager()->upgradeOrderLevel(2);  // the first orders of the game light nothing
    merge.getOrderManager()->checkNewOrders();
    merge.getFlambeModeData()->active(CookLevelCfg::kCombeRelay);
    MergeTilePageData* const page = merge.getTilePageData();
    // Puts one of each wanted item on the board, so that the order can be served at once. The
    // empty tile is asked for anew in each pass, as the item before has just filled one.
    for (const MergeOrderItem* const item :
         merge.getOrderManager()->getOrderDatas().first()->getOrderItems()) {
        const MergeTilePos* const tile = page->getEmptyTilePos(false);
        ASSERT_TRUE(tile);
        page->setItemData(
            page->createNewItemData(item->getItemID(), item->getItemLevel(), tile->getRow(), tile->getCol()));
    }
    Director::shared().replaceScene(LoadingTransitionScene::create(MergeGameLayer::scene(), true));
    ASSERT_TRUE(
        until([] { return window<MergeGameLayer>() && window<MergeGameLayer>()->isAutoPopupFinished(); }));

    // The popups have to be through by now, or one of them could take the tap that is meant for
    // the card.
    MergeOrderPanel* const card = window<MergeGameLayer>()->getOrderLayer()->getLeftmostSubmitOrderPanel();
    ASSERT_TRUE(card);
    wait(1);
    tap(card->getHintTargetNode());
    ASSERT_TRUE(until([] { return window<FlambeChefAlert>() != nullptr; }, 5));
    ASSERT_TRUE(awaitWindow<FireModeHelpAlert>());
    tap(Vec2{100, 100});
    EXPECT_TRUE(until([] { return !window<AlertBoard>(); }, 2));
    // Having been shown once, the help must not ask to be shown again.
    EXPECT_FALSE(merge.getFlambeModeData()->shouldShowHelpAlert());
}

TEST_F(KitchenFireTest, AFireThatWentOutElsewhereHelpsNoMore) {
    newPlayer();
    MergeData& merge = *DataManager::currentMergeData();
    finishGuides();
    merge.getOrderManager()->upgradeOrderLevel(2);
    merge.getOrderManager()->checkNewOrders();
    FlambeModeData& fire = *merge.getFlambeModeData();
    fire.active(CookLevelCfg::kCombeRelay);
    fire.onOrderCompleted(0);
    MergeTilePageData* const page = merge.getTilePageData();
    // Looks upwards from 1 for an item that the lit fire helps. The bound ends the loop if there
    // is none, and the assertion below then fails.
    ItemID helped = 1;
    while (helped < 10000 && !fire.isItemAccelerated(helped)) ++helped;
    ASSERT_TRUE(fire.isItemAccelerated(helped));
    const MergeTilePos* const tile = page->getEmptyTilePos(false);
    ASSERT_TRUE(tile);
    page->setItemData(page->createNewItemData(helped, MergeConfig::shareInstance()->getItemMaxLevel(helped),
                                              tile->getRow(), tile->getCol()));
    // Each item counts as 0 or 1, so the sum is the number of items that are being helped. The
    // page is read at each call, which lets the same check serve before and after the scene.
    const auto countHelped = [page] {
        int count = 0;
        for (const auto& [key, item] : page->getItemDatas()) count += item->isAccelerateModeActive();
        return count;
    };
    ASSERT_GT(countHelped(), 0);

    // The merge scene is not there while the three hours pass, so it cannot have watched the fire
    // go out. Once it is open, the item must have lost its help all the same.
    Clock::shared().advance(3 * kSecondsPerHour);
    Director::shared().replaceScene(LoadingTransitionScene::create(MergeGameLayer::scene(), true));
    ASSERT_TRUE(until([] { return window<MergeGameLayer>() != nullptr; }));
    EXPECT_EQ(countHelped(), 0);
}

}  // namespace
