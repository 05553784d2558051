#include <algorithm>

#include "common/Scenes.h"
#include "config/MergeConfig.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "debug/SampleItems.h"
#include "engine/base/Clock.h"
#include "engine/draw/TextureCache.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/View.h"
#include "liveops/minimerge/MiniMergeItems.h"
#include "merge/board/MergeItemNode.h"
#include "merge/board/MergeItemPanel.h"
#include "merge/energy/MergeEnergyBoostMenuItem.h"
#include "merge/energy/MergeEnergyBoostTipNode.h"
#include "merge/game/KitchenFixture.h"
#include "merge/inventory/MergeInventoryAlert.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/iteminfo/EnsureAlert.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/store/MergeStoreAlert.h"
#include "platform/IAPCallback.h"
#include "support/Appearance.h"
#include "support/BoardStand.h"
#include "support/StripStand.h"
#include "ui/LoadingTransitionScene.h"
#include "ui/NodeUtil.h"
#include "ui/ReminderNode.h"

using namespace engine;

namespace {

class KitchenTest : public KitchenFixture {
protected:
    static bool isFlying() { return merge().getTempInventoryData()->hasTempRewards(); }

    // A new player's kitchen.
    Ptr<MergeItemData> openWithPan() {
        newPlayer();
        finishGuides();
        const MergeTilePos* const tile = page().getEmptyTilePos(false);
        const Ptr<MergeItemData> pan = page().createNewItemData(502, 5, tile->getRow(), tile->getCol());
        page().setItemData(pan);
        openKitchen();
        return pan;
    }

    // The smallest one of the item bar, while a dish cooks.
    static MenuItemSpriteExt* stopButton() {
        MenuItemSpriteExt* smallest = nullptr;
        for (MenuItemSpriteExt* const button : find<MenuItemSpriteExt>(window<ItemInfoPanel>()))
            if (button->isVisible() &&
                (!smallest || button->getContentSize().width < smallest->getContentSize().width))
                smallest = button;
        return smallest;
    }

    // Whether this counter stands in the top bar.
    static bool isSeen(MainPanelType type) {
        const MainTopCommonPanel& bar = *kitchen()->getTopBar();
        return std::abs(bar.getPanelPosition(type, false).y -
                        bar.getPanelPosition(kMainPanelCoins, false).y) < 1;
    }

    // All that the player sees of his records.
    static std::string records() {
        std::ostringstream text;
        const auto tell = [&](const MergeItemData* item) {
            text << ' ' << item->getItemIndex() << '@' << item->getTilePosKey() << '/'
                 << item->getItemLockedLevel();
        };
        const auto list = [&](const char* name, const auto& items) {
            text << '\n' << name;
            for (const MergeItemData* const item : items) tell(item);
        };
        text << "board";
        for (int row = 0; row < page().getMaxTileHeight(); ++row)
            for (int col = 0; col < page().getMaxTileWidth(); ++col)
                if (const MergeItemData* const item = page().getItemData(row, col)) tell(item);
        list("inventory", merge().getInventoryData()->getItemDatas());
        list("queue", merge().getTempInventoryData()->getItemDatas());
        text << "\norders";
        for (const MergeOrderData* const order : orders().getOrderDatas()) text << ' ' << order->getOrderID();
        const UserData& user = *DataManager::currentUser();
        text << "\nlevel " << merge().getOrderLevel() << ", energy " << user.getEnergyData()->getEnergys()
             << ", coins " << user.getCoinData()->getRealValue() << ", diamonds "
             << user.getDiamondData()->getRealValue();
        return text.str();
    }
};

TEST_F(KitchenTest, AfterARestartEverythingIsWhereItWas) {
    for (const bool isLate : {false, true}) {
        SCOPED_TRACE(isLate ? "a late player" : "a new one");
        show(Node::create());
        isLate ? latePlayer() : newPlayer();
        finishGuides();
        openKitchen();
        int moves = 80;
        ASSERT_TRUE(playUntil([&] { return --moves < 0 && !window<AlertBoard>() && !isFlying(); }, 200));
        leaveApp();
        comeBack();
        const std::string before = records();
        show(Node::create());
        DataManager::forget();
        EXPECT_EQ(records(), before);
    }
}

TEST_F(KitchenTest, ItsWallReachesTheUpperEdgeOfEveryScreen) {
    newPlayer();
    for (const Size points : {Size{480, 853}, {480, 1200}, {640, 853}}) {
        show(Node::create());
        Director::shared().getView()->setDesignSize(points);
        openKitchen();
        const Texture* const wall = TextureCache::shared().find("MergeLayer/RestaurantBg/Bg_1.webp");
        for (const Sprite* const picture : find<Sprite>(kitchen())) {
            if (picture->getTexture() != wall) continue;
            EXPECT_GT(picture->convertToWorldSpace(picture->getContentSize().corner()).y,
                      points.height - 0.1f);
        }
    }
}

TEST_F(KitchenTest, APurchaseThatIsReportedBehindTheCurtainIsShownAfterIt) {
    latePlayer();
    finishGuides();
    Scene* const scene = MergeGameLayer::scene();
    const Ptr<MergeGameLayer> entering = find<MergeGameLayer>(scene).first();
    Director::shared().replaceScene(LoadingTransitionScene::create(scene, false));
    ASSERT_TRUE(until([&] { return entering->isRunning(); }));
    IAPCallback::purchaseCompleted(IAPTransaction::create("a", 1));
    ASSERT_FALSE(kitchen());
    ASSERT_TRUE(until([&] { return entering->isAlertShowedInLayer(); }));
    EXPECT_TRUE(kitchen());
}

TEST_F(KitchenTest, ACustomerIsServedAlsoWhileHisDishStillFlies) {
    newPlayer();
    finishGuides();
    openKitchen();
    const Ptr<MergeOrderData> order = orders().getOrderDatas().first();
    for (const MergeOrderItem* const wanted : order->getOrderItems()) {
        const MergeTilePos* const tile = page().getEmptyTilePos(false);
        const Ptr<MergeItemData> item = MergeItemData::create(wanted->getItemID(), wanted->getItemLevel());
        item->setPos(tile->getRow(), tile->getCol());
        kitchen()->onPopTempInventory(item, {});
    }
    frame(0);
    const MergeOrderPanel* const card = kitchen()->getOrderLayer()->getOrderPanel(order->getOrderID());
    tap(card->getHintTargetNode());
    wait(0.6f);
    EXPECT_TRUE(order->isServed());
}

TEST_F(KitchenTest, NoHintStaysWhereACustomerHasBeen) {
    latePlayer();
    finishGuides();
    openKitchen();
    const auto hint = [] { return kitchen()->getBoard()->getHint(); };
    ASSERT_TRUE(until(hint));
    const Node* const guests = kitchen()->getOrderLayer()->getOrderContainer();
    Director::shared().events().wheelTurned(NodeUtil::convertToWorldSpace(guests), {0, -1});
    wait(0.1f);
    EXPECT_FALSE(hint());
    EXPECT_TRUE(until(hint));
}

TEST_F(KitchenTest, AHintLeadsBackToARewardThatWasMovedOffTheScreenOnceTheOthersAreRead) {
    newPlayer();
    finishGuides();
    for (const int orderID : {901, 902, 903, 904}) StripStand::invite(orderID, {{2013, 1}});
    BoardStand::clear(&page());
    merge().getTempInventoryData()->addItem(1005, 1, 1);
    openKitchen();
    const Node* const panel = kitchen()->getOrderLayer()->getLiveOpsPanel(kPanelTempInventory);
    const Vec2 place = NodeUtil::convertToWorldSpace(panel);
    drag(place + Vec2{300, 0}, place);
    const auto isSeen = [panel] { return NodeUtil::convertToWorldSpace(panel).x > 0; };
    EXPECT_FALSE(until(isSeen, 5));
    EXPECT_TRUE(until([&] { return pointedAt() && boxOf(panel).contains(*pointedAt()) && isSeen(); }));
}

TEST_F(KitchenTest, HintsLeadToTakeOutOfAPanWhatKeepsAnOrderWaiting) {
    newPlayer();
    finishGuides();
    StripStand::invite(901, {{2001, 1}});  // of a 1001 of level 3
    BoardStand::clear(&page());
    const Ptr<MergeItemData> pan = page().createNewItemData(501, 4, 4, 3);
    ASSERT_TRUE(pan->getCookwareData().addIngredientItem(MergeItemData::create(1001, 4)));
    page().setItemData(pan);
    openKitchen();
    for (int taps = 0; taps < 2; ++taps) {  // the pan, and what the bar shows of it
        ASSERT_TRUE(until([] { return pointedAt().has_value(); }));
        tap(*pointedAt());
    }
    EXPECT_TRUE(pan->isCookwareEmpty());
}

TEST_F(KitchenTest, TheItemBarLeadsToAllAboutItsItem) {
    latePlayer();
    finishGuides();
    openKitchen();
    const auto& items = page().getItemDatas();
    const auto generator = std::ranges::find_if(items, [](const auto& entry) {
        return entry.second->isItemProduceMain() && !entry.second->isLocked();
    });
    ASSERT_NE(generator, items.end());
    kitchen()->getBoard()->selectItemNode(nodeOf(generator->second));
    ItemInfoPanel* const bar = window<ItemInfoPanel>();
    for (MenuItemSpriteExt* const button : find<MenuItemSpriteExt>(bar))
        if (button->isVisible() && !window<MergeItemInfoAlert>()) tap(button);
    EXPECT_TRUE(awaitWindow<MergeItemInfoAlert>());
}

TEST_F(KitchenTest, TheItemBarOfAPotFollowsOrdersAndBoard) {
    const Ptr<MergeItemData> pan = openWithPan();
    const auto& dishes = MergeConfig::shareInstance()->getDishCfgs(pan->getItemID());
    const auto hasParts = [](const MergeItemDishCfg* dish) { return dish->getItemRecipeCfgs().size() > 1; };
    MergeItemDishCfg* const dish = *std::ranges::find_if(dishes, hasParts);
    const MergeItemRecipeCfg* const inside = dish->getItemRecipeCfgs().first();
    const MergeItemRecipeCfg* const missing = dish->getItemRecipeCfgs().last();
    pan->getCookwareData().addIngredientItem(
        MergeItemData::create(inside->getItemID(), inside->getItemLevel()));
    kitchen()->getBoard()->selectItemNode(nodeOf(pan));
    ItemInfoPanel* const bar = window<ItemInfoPanel>();

    const auto order = [&] {
        StripStand::invite(900, {{dish->getItemID(), dish->getItemLevel()}});
        kitchen()->onCreateNewOrder();
    };
    Ptr<MergeItemData> ingredient = MergeItemData::create(missing->getItemID(), missing->getItemLevel());
    const auto take = [&] {
        const MergeTilePos* const tile = page().getEmptyTilePos(false);
        ingredient->setPos(tile->getRow(), tile->getCol());
        kitchen()->onPopTempInventory(ingredient, {});
    };
    const auto serve = [&] { kitchen()->getBoard()->removeItems(ingredient->getItemID()); };
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"an order comes", order}, {"an ingredient leaves the queue", take}, {"it is served", serve}};
    for (const auto& [name, deed] : deeds) {
        SCOPED_TRACE(name);
        const auto before = appearanceOf(bar);
        deed();
        wait(0.1f);
        const auto after = appearanceOf(bar);
        EXPECT_NE(differences(before, after), "");
        bar->updatePanel(nullptr);
        bar->updatePanel(nodeOf(pan));
        EXPECT_EQ(differences(after, appearanceOf(bar)), "");
    }
}

TEST_F(KitchenTest, ADishThatWasPaidToStopIsNotDoneWhileTheWindowCloses) {
    const Ptr<MergeItemData> pan = openWithPan();
    sample::cook(pan);
    ASSERT_TRUE(pan->isCooking());
    pan->getCookwareData().activateAccelerateMode();
    kitchen()->getBoard()->selectItemNode(nodeOf(pan));
    window<ItemInfoPanel>()->cancelCookCallback(nodeOf(pan));
    ASSERT_TRUE(awaitWindow<CancelCookEnsureAlert>());

    pan->getCookwareData().speedUpCooking((pan->getRemainSecondsWithoutAccelerate() - 2) / 10);
    const int diamonds = DataManager::currentUser()->getDiamonds();
    const auto buttons = find<MenuItemSpriteExt>(window<CancelCookEnsureAlert>());
    tap(*std::ranges::min_element(buttons, [](const Node* left, const Node* right) {
        return left->getPositionX() < right->getPositionX();
    }));
    EXPECT_EQ(DataManager::currentUser()->getDiamonds(), diamonds - 1);
    EXPECT_TRUE(until([] { return !window<CancelCookEnsureAlert>(); }, 2));
    EXPECT_FALSE(pan->isCooking());
    EXPECT_FALSE(pan->isCookDone());
    EXPECT_FALSE(pan->isCookwareEmpty());
}

TEST_F(KitchenTest, ADishThatIsDoneUnderTheFingerCantBeStopped) {
    const Ptr<MergeItemData> pan = openWithPan();
    for (const bool hasBarNoticed : {false, true}) {
        SCOPED_TRACE(hasBarNoticed);
        sample::cook(pan);
        kitchen()->getBoard()->selectItemNode(nodeOf(pan));
        const MenuItemSpriteExt* const stop = stopButton();
        const Vec2 at = NodeUtil::convertToWorldSpace(stop);
        down(at);
        ASSERT_TRUE(stop->isSelected());
        pan->getCookwareData().finishCooking();
        if (hasBarNoticed) frame();
        up(at);
        wait(1);
        EXPECT_FALSE(window<CancelCookEnsureAlert>());
        pan->getCookwareData().popDishItem();
    }
}

TEST_F(KitchenTest, APanelAboveAnItemStaysWhateverOtherItemsDo) {
    newPlayer();
    finishGuides();
    BoardStand::fill(&page(), {{1001, 3, kItemUnlocked, true}, {407, 1}, {601, 6}});
    MergeItemData *const bubble = page().getItemData(0, 0), *const box = page().getItemData(0, 1),
                         *const garden = page().getItemData(0, 2);
    const auto isOfferedFor = [](const MergeItemData* item) {
        const MergeItemTipPanel* const panel = window<MergeItemTipPanel>();
        return panel && panel->getItemNode()->getItemData() == item;
    };
    box->getBoxData()->unlock();
    sample::empty(garden);
    openKitchen();
    tap(nodeOf(bubble));
    garden->getProduceData()->speedUpCharge(garden->getRemainSeconds());
    wait(1.5f);
    ASSERT_FALSE(garden->isProduceEmpty());
    EXPECT_TRUE(isOfferedFor(bubble));

    tap(nodeOf(box));
    wait(0.5f);
    ASSERT_TRUE(isOfferedFor(box));
    tap(nodeOf(box));
    for (const auto* const label : find<LocalizedLabel>(kitchen()))
        EXPECT_NE(label->getString(), MergeBoardHost::tipText(kTipOpening)) << "it would lie on the panel";
    ASSERT_TRUE(isOfferedFor(box));
    Clock::shared().advance(box->getRemainSeconds());
    wait(1.5f);
    EXPECT_FALSE(isOfferedFor(box)) << "there is nothing left to skip";
}

TEST_F(KitchenTest, CookingBoostsTakeThePlaceOfDiamondsOnlyWhileTheyAreOfUse) {
    const Ptr<MergeItemData> pan = openWithPan();
    sample::cook(pan);
    tap(nodeOf(pan));
    wait(0.1f);
    kitchen()->getTopBar()->runCollectAction(kMainPanelCookingBoost);
    wait(0.5f);
    EXPECT_TRUE(isSeen(kMainPanelCookingBoost)) << "also when their counter bounces on its way";
    EXPECT_FALSE(isSeen(kMainPanelDiamonds));

    ASSERT_TRUE(kitchen()->showShopAlert(kPaySceneShop));
    ASSERT_TRUE(awaitWindow<MergeStoreAlert>());
    EXPECT_TRUE(isSeen(kMainPanelDiamonds)) << "the shop takes them";
    window<MergeStoreAlert>()->dismissAlert();
    ASSERT_TRUE(until([] { return !kitchen()->isAlertShowedInLayer(); }));
    wait(0.5f);
    EXPECT_TRUE(isSeen(kMainPanelCookingBoost));

    drag(nodeOf(pan), window<MergeInventoryItem>());
    wait(0.5f);
    ASSERT_FALSE(nodeOf(pan));
    EXPECT_TRUE(isSeen(kMainPanelDiamonds)) << "the pan has left the board";
}

TEST_F(KitchenTest, DiamondsAreSeenWhileTheyArriveAlsoWithAPanSelected) {
    const Ptr<MergeItemData> pan = openWithPan();
    sample::cook(pan);
    tap(nodeOf(pan));
    wait(0.5f);
    ASSERT_TRUE(isSeen(kMainPanelCookingBoost));

    UserData* const user = DataManager::currentUser();
    const Ptr<Reward> reward = Reward::create(kRewardDiamond, 100);
    user->addReward(reward, {.display = true});
    kitchen()->flights().collectRewardAction({100, 100}, reward);
    wait(0.27f);
    EXPECT_TRUE(isSeen(kMainPanelDiamonds)) << "the first one takes aim";
    ASSERT_TRUE(until([&] { return !user->getDiamondData()->isTempDisplay(); }, 2));
    wait(0.7f);
    EXPECT_TRUE(isSeen(kMainPanelDiamonds)) << "the last ones arrive";
    wait(1);
    EXPECT_TRUE(isSeen(kMainPanelCookingBoost));
}

TEST_F(KitchenTest, AnItemForTheGardenCountsWhenItLands) {
    latePlayer();
    finishGuides();
    MiniMergeData& garden = *DataManager::currentUser()->getMiniMergeData();
    ASSERT_TRUE(garden.active(deviceTime(), deviceTime() + kSecondsPerDay));
    garden.didAutoShowStart();
    openKitchen();
    const auto counted = [] {
        ReminderNode* const badge = find<ReminderNode>(window<MiniMergePanel>()).first();
        return badge ? std::stoi(find<tandrel2d::TDLabelSpriteFrame>(badge).first()->getString()) : 0;
    };
    const int before = garden.getItemCount();
    ASSERT_EQ(counted(), before);
    for (int i = 0; i < 2; ++i) {  // two harvests, one after the other
        garden.addItem(1, 1);
        kitchen()->onEnergyUsedByProduce(Director::shared().getWinSize().corner() / 2);
        wait(0.2f);
        EXPECT_EQ(counted(), before);
    }
    EXPECT_TRUE(until([&] { return counted() == before + 1; }, 2));
    EXPECT_TRUE(until([&] { return counted() == before + 2; }, 2));
}

TEST_F(KitchenTest, TheBoostsButtonTakesAllMinutesThatItsBannerBrings) {
    latePlayer();
    finishGuides();
    openKitchen();
    MergeEnergyBoostData& boost = *merge().getEnergyBoostData();
    boost.activeEnergyBoost(kEnergyBoostX2);
    boost.addEnergyStoreDuration(1);
    boost.checkEnergyBoostActive(200);  // the second refill unlocks more, and lengthens that too
    boost.addEnergyStoreDuration(2);
    ASSERT_TRUE(until([] { return window<MergeEnergyBoostTipNode>(); }, 3));
    wait(4);
    const LabelExt* const time = find<LabelExt>(window<MergeEnergyBoostMenuItem>()).first();
    EXPECT_EQ(std::stoi(time->getString()), boost.getRemainSeconds() / 60);
}

// On a short screen they rise to the top bar.
TEST_F(KitchenTest, TheBoostsButtonLeavesTheChefAndTheCustomersFree) {
    latePlayer();
    finishGuides();
    merge().getEnergyBoostData()->activeEnergyBoost(kEnergyBoostX4);
    openKitchen();
    const auto boxOf = [](const Node* node) {
        const Vec2 from = node->convertToWorldSpace({});
        const Vec2 to = node->convertToWorldSpace(node->getContentSize().corner());
        return Rect{from.x, from.y, to.x - from.x, to.y - from.y};
    };
    const Node* const card = find<SpriteExt>(kitchen()->getOrderLayer()->getFlambeModePanel()).first();
    const Node* const button = find<SpriteExt>(window<MergeEnergyBoostMenuItem>()).first();
    EXPECT_GE(boxOf(button).minY(), boxOf(card).maxY());
}

TEST_F(KitchenTest, AFireThatWaitedForTheNextCustomerSpeedsUpHisItems) {
    newPlayer();
    finishGuides();
    FlambeModeData& fire = *merge().getFlambeModeData();
    orders().upgradeOrderLevel(4);
    fire.active(CookLevelCfg::kCombeRelay);
    orders().checkNewOrders();
    while (!orders().getOrderDatas().empty())
        orders().onOrderDidSubmited(orders().getOrderDatas().last(), nullptr);
    ASSERT_TRUE(fire.isBoostActive());
    BoardStand::fill(&page(), {{601, 7}, {602, 7}, {603, 7}, {501, 4}, {502, 4}, {503, 4}});
    openKitchen();  // he comes with its strip
    int burning = 0;
    for (const auto& [key, item] : page().getItemDatas()) {
        EXPECT_EQ(item->isAccelerateModeActive(), fire.isItemAccelerated(item->getItemID()));
        burning += item->isAccelerateModeActive();
    }
    EXPECT_GT(burning, 0);
}

}  // namespace
