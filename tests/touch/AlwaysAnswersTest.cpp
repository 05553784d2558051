#include <algorithm>

#include "common/Times.h"
#include "config/MergeConfig.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/PinataPartyData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "debug/SampleItems.h"
#include "debug/SampleRound.h"
#include "engine/input/EventDispatcher.h"
#include "liveops/events/EventFixture.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/pinata/PinataPartyWindows.h"
#include "liveops/seasonpass/SeasonPassAlert.h"
#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/inventory/MergeInventoryAlert.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "merge/orders/ClaimPlateRewardsLayer.h"
#include "merge/orders/MergeOrderLayer.h"
#include "merge/store/MergeStoreAlert.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTaskItems.h"
#include "support/BoardStand.h"
#include "ui/NodeUtil.h"
#include "ui/PurchaseAlert.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr double kHour = 3600;
constexpr Vec2 kNowhere{5, 5}, kOutside{-500, -500};
constexpr int kEnergyForBoost = 100;
constexpr ItemID kGarden = 601, kCounter = 501, kFirstDish = 2001, kIngredient = 1001;

// However fast and with however many fingers the player taps: the screens go on answering, nothing happens
// behind a window, and what would have opened by itself still does.
class AlwaysAnswersTest : public EventFixture {
protected:
    // --- Records
    static MergeData& merge() { return *DataManager::currentMergeData(); }
    static MergeTilePageData& page() { return *merge().getTilePageData(); }
    static MergeOrderManager& orders() { return *merge().getOrderManager(); }
    static EnergyData& energy() { return *DataManager::currentUser()->getEnergyData(); }
    static void serveUntil(const std::function<bool()>& isDone) {
        for (orders().checkNewOrders(); !isDone(); orders().checkNewOrders())
            orders().onOrderDidSubmited(Ptr<MergeOrderData>(orders().getOrderDatas().first()), nullptr);
    }
    static void beginParty() {
        ASSERT_TRUE(merge().getPinataPartyData()->active(deviceTime(), deviceTime() + kHour));
    }
    static void beginSeason() {
        TDDate* const date = TDDate::create();
        date->setDate(date->getYear(), 9, 15);
        TDDateOnline::setServerDate(date);
        ASSERT_TRUE(DataManager::currentUser()->getSeasonPassData()->active(kSeasonPassNone));
    }

    // --- Screens
    static MergeGameLayer& kitchen() { return *shown<MergeGameLayer>().first(); }
    static Vec2 tile(int row, int col) {
        return kitchen().getBoard()->getTilePositionForWorldSpace(row, col);
    }
    static const Node* counter(MainPanelType type) {
        return shown<MainTopCommonPanel>().first()->getMainPanel(type);
    }
    static const Node* house() { return shown<RestaurantBuildingLayer>().first()->getBuildItem(); }
    static bool isAlone() { return shown<AlertBoard>().empty(); }
    static bool isGuided() { return !shown<MergeGuideLayer>().empty(); }

    static void enter(LayerType screen) {
        goTo(screen);
        ASSERT_TRUE(comes(isFree));
        wait(1);
    }
    // Closes whatever still comes by itself.
    static void settle() {
        static_cast<void>(comes([] { return false; }, 12));
    }
    static void pressBack() {
        Director::shared().events().keyReleased(KeyCode::Back);
        wait(1);
    }
    // Closes it, and presses Back in the very frame in which it has gone.
    static void closeAndPressBack(const Ptr<AlertBoard>& window) {
        window->dismissAlert();
        ASSERT_TRUE(until([&] { return !window->getParent(); }, 2));
        pressBack();
    }
    static void tapWithSecondFinger(Vec2 at) {
        down(at, 1);
        frame();
        up(at, 1);
        frame();
    }

    // The last guest of a level, so that one of the next can be served at once.
    static void serveLastGuest() {
        serveUntil(
            [] { return orders().getFinishedOrderCount() + 1 == orders().getCurrentLevelOrderCount(); });
        std::vector<BoardStand::Spot> wanted{{kIngredient, 1}, {kIngredient, 3}};  // and something that stays
        const auto add = [&](const Vector<MergeOrderItem*>& items) {
            for (const MergeOrderItem* const item : items)
                wanted.insert(wanted.end(), item->getRequiredCount(),
                              {item->getItemID(), item->getItemLevel()});
        };
        add(orders().getOrderDatas().first()->getOrderItems());
        add(MergeConfig::shareInstance()->getOrderCfgs(merge().getOrderLevel() + 1).first()->getOrderItems());
        BoardStand::fill(&page(), wanted);
        enter(kLayerTypeMerge);
        tap(kitchen().getOrderLayer()->getLeftmostSubmitOrderPanel()->getHintTargetNode());
    }
    // A party begins before the next guests come.
    static void finishLevel() {
        serveLastGuest();
        ASSERT_TRUE(until([] { return !isAlone(); }));
        beginParty();
        ASSERT_TRUE(comes([] { return !shown<MergeOrderPanel>().empty(); }));
    }
    // Before the pop-ups go on.
    static void askNewGuestsForTheirDishes() {
        wait(0.3f);
        for (const MergeOrderPanel* const guest : shown<MergeOrderPanel>()) tap(guest->getOrderItemNode(0));
    }

    static void expectAnswers() {
        settle();
        tap(counter(kMainPanelEnergy));
        EXPECT_TRUE(awaitWindow<MergeEnergyStoreAlert>(2)) << "the buttons are dead";
        settle();
        EXPECT_TRUE(isAlone()) << "a window can't be closed";
        shown<MergeGameLayer>().empty() ? expectMapAnswers() : expectBoardAnswers();
    }
    static void expectMapAnswers() {
        const Vec2 finger = Director::shared().getWinSize().corner() / 2,
                   before = NodeUtil::convertToWorldSpace(house());
        down(finger);
        for (const float way : {20, 40, 60}) move(finger + Vec2{way, way});
        EXPECT_NE(NodeUtil::convertToWorldSpace(house()), before) << "the map is dead";
        up(finger);
    }
    static void expectBoardAnswers() {
        const auto& items = page().getItemDatas();
        const auto other = std::ranges::find_if(items, [](const auto& entry) {
            return !entry.second->isLocked() && entry.second != page().getSelectedItem();
        });
        ASSERT_NE(other, items.end());
        const Ptr<MergeItemData> item = other->second;
        tap(tile(item->getRow(), item->getCol()));
        EXPECT_EQ(page().getSelectedItem(), item) << "the board is dead";
    }
};

// --- Faster than what opens by itself ---

TEST_F(AlwaysAnswersTest, WhoeverAsksForADishRightAfterALevel) {
    serveUntil([] { return orders().checkUpgrade(); });
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes([] { return !shown<MergeOrderPanel>().empty(); }));
    askNewGuestsForTheirDishes();
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverAsksForADishRightAfterARound) {
    TDDateOnline::setServerDate(TDDate::create());
    SampleRound{.isFinished = true}.begin();
    const LeaderboardData& board = *merge().getLeaderboardData();
    const int round = board.getRound();
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes([&] { return board.getRound() > round; }));
    ASSERT_TRUE(comes(isAlone));
    askNewGuestsForTheirDishes();
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverIsGuidedInAStoreBeforeAnAnnouncement) {
    latePlayer();
    finishGuides({kGuideFreeEnergy});
    finishLevel();
    energy().use(energy().getEnergys(), true);
    tap(counter(kMainPanelEnergy));
    ASSERT_TRUE(until(isGuided, 2));
    wait(1);
    tap(shown<MergeEnergyStoreAlert>().first()->getFreeEnergyItem());
    EXPECT_TRUE(comes<PinataPartyStateAlert>(10));
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverServesAGuestBeforeAnAnnouncement) {
    finishLevel();
    const MergeOrderPanel* const guest = kitchen().getOrderLayer()->getLeftmostSubmitOrderPanel();
    ASSERT_TRUE(guest);
    ASSERT_TRUE(until([&] { return guest->getHintTargetNode()->isVisible(); }, 1));
    tap(guest->getHintTargetNode());
    ASSERT_TRUE(kitchen().getOrderLayer()->isOrderActioning());
    EXPECT_TRUE(comes<PinataPartyStateAlert>(10));
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverLeavesBeforeAnAnnouncement) {
    finishLevel();
    wait(0.3f);
    pressBack();
    ASSERT_TRUE(until([] { return !shown<RestaurantLayer>().empty(); }));
    EXPECT_TRUE(comes<PinataPartyStateAlert>(20));
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverLeavesWithTheLastGuestOfALevel) {
    serveLastGuest();
    ASSERT_TRUE(until([] { return shown<MergeOrderPanel>().empty(); }));
    pressBack();
    ASSERT_TRUE(until([] { return !shown<RestaurantLayer>().empty(); }));
    goTo(kLayerTypeMerge);
    EXPECT_TRUE(comes<ClaimPlateRewardsLayer>(20)) << "nobody saw what the level has brought";
    expectAnswers();
}

// The store opens below his finger, with the price where the generator was.
TEST_F(AlwaysAnswersTest, WhoeverHarvestsOnWithoutEnergy) {
    enter(kLayerTypeMerge);
    tap(counter(kMainPanelEnergy));
    ASSERT_TRUE(awaitWindow<MergeEnergyStoreAlert>(2));
    const Vec2 finger = NodeUtil::convertToWorldSpace(window<MergeEnergyStoreAlert>()->getFreeEnergyItem());
    const MergeTilePageLayer* const board = kitchen().getBoard();
    const Ptr<MergeTilePos> tile = board->getTilePos(board->convertToNodeSpace(finger));
    for (const bool isGuided : {false, true})
        for (const float rhythm : {0.2f, 0.3f, 0.4f, 0.5f}) {
            SCOPED_TRACE((isGuided ? "guided, every " : "every ") + std::to_string(rhythm));
            show(Node::create());
            latePlayer();
            isGuided ? finishGuides({kGuideFreeEnergy}) : finishGuides();
            if (!isGuided) merge().getEnergyStoreData()->didPurchase();  // the first one is free
            const int tilesBefore = page().getMaxTileWidth() * tile->getRow() + tile->getCol();
            std::vector<BoardStand::Spot> spots(tilesBefore);
            spots.push_back({kGarden, 6});
            BoardStand::fill(&page(), spots);
            enter(kLayerTypeMerge);
            energy().use(energy().getEnergys() - 3, true);
            const int diamonds = current::diamonds().getDiamonds();
            for (float left = 8; left > 0; left -= rhythm) {
                tap(finger);
                wait(rhythm);
            }
            EXPECT_EQ(current::diamonds().getDiamonds(), diamonds);
            EXPECT_EQ(energy().getEnergys() > 0, isGuided);
        }
}

// --- Faster than what follows a window ---

TEST_F(AlwaysAnswersTest, WhoeverPressesBackAfterBuyingThePass) {
    beginSeason();
    enter(kLayerTypeMerge);
    SeasonPassData& pass = *DataManager::currentUser()->getSeasonPassData();
    while (pass.getCurrentLevel() < 5) ASSERT_GT(pass.addExp(pass.getLevelNeedExp()), 0);
    ASSERT_TRUE(kitchen().showSeasonPassAlert());
    ASSERT_TRUE(awaitWindow<SeasonPassPurchaseAlert>());
    const Ptr<AlertBoard> offer = window<SeasonPassPurchaseAlert>();
    IAPCallback::purchaseCompleted(IAPTransaction::create("pass", 501));
    ASSERT_TRUE(until([&] { return offer->isDidDismiss(); }, 2));
    closeAndPressBack(offer);
    EXPECT_TRUE(awaitWindow<SeasonPassPurchaseSuccessAlert>(2)) << "nobody has thanked for it";
    expectAnswers();
    EXPECT_EQ(energy().getDisplayValue(), energy().getRealValue());
}

TEST_F(AlwaysAnswersTest, WhoeverPressesBackAfterTheInventory) {
    MergeInventoryData& inventory = *merge().getInventoryData();
    const Ptr<MergeItemData> item = MergeItemData::create(kIngredient, 1);
    BoardStand::fill(&page(), {{kIngredient, 3}, {kIngredient, 5}});
    ASSERT_TRUE(inventory.pushItem(item));
    enter(kLayerTypeMerge);
    tap(shown<MergeInventoryItem>().first());
    ASSERT_TRUE(awaitWindow<MergeInventoryAlert>(2));
    ASSERT_TRUE(inventory.popItem(inventory.getItemDatas().size() - 1));
    closeAndPressBack(window<MergeInventoryAlert>());
    ASSERT_FALSE(shown<MergeGameLayer>().empty());
    EXPECT_TRUE(kitchen().getBoard()->getMergeItemNode(item->getRow(), item->getCol()));
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverPressesBackBetweenTwoBoxesOfMissions) {
    enter(kLayerTypeMerge);
    TDDateOnline::setServerDate(TDDate::create());
    MissionData& missions = *DataManager::currentUser()->getMissionData();
    ASSERT_TRUE(missions.active());
    for (int day = 1; !missions.isCanClaimReward(2); ++day) {
        ASSERT_LE(day, MissionConstant::kMaxDay);
        missions.getMissionGroup(day)->unlock();
        for (MissionTask* const task : missions.getMissionGroup(day)->getMissions()) {
            task->collect(task->getTarget());
            missions.claimMission(task);
        }
    }
    ASSERT_TRUE(kitchen().showMissionAlert());
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>(3));
    closeAndPressBack(window<ClaimRewardsLayer>());
    EXPECT_TRUE(awaitWindow<ClaimRewardsLayer>(3)) << "the next box stays closed";
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverPressesBackAfterTheEnergyStore) {
    BoardStand::fill(&page(), {{kGarden, 6}, {kIngredient, 1}});
    enter(kLayerTypeMerge);
    energy().use(energy().getEnergys(), true);
    for (int i = 0; i < 2; ++i) tap(tile(0, 0));
    ASSERT_TRUE(awaitWindow<MergeEnergyStoreAlert>(2));
    closeAndPressBack(window<MergeEnergyStoreAlert>());
    ASSERT_FALSE(shown<MergeGameLayer>().empty()) << "the offer is lost";
    EXPECT_TRUE(awaitWindow<IAPAlert>(2));
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverPressesBackAfterASale) {
    enter(kLayerTypeMerge);
    MergeSaleData& sale = *merge().getClockSaleData();
    ASSERT_TRUE(sale.activate());
    ASSERT_TRUE(kitchen().showMergeSaleAlert(kMergeSaleClock, {}));
    ASSERT_TRUE(awaitWindow<IAPAlert>(2));
    const Ptr<AlertBoard> offer = window<IAPAlert>();
    IAPCallback::purchaseCompleted(IAPTransaction::create("sale", sale.getProductID()));
    ASSERT_TRUE(until([&] { return offer->isDidDismiss(); }, 2));
    closeAndPressBack(offer);
    EXPECT_TRUE(awaitWindow<PurchaseSuccessLayer>(2)) << "nobody has thanked for it";
    expectAnswers();
}

// --- With an item in the hand ---

TEST_F(AlwaysAnswersTest, WhoeverDragsAnItemAsSoonAsAWindowHasGone) {
    BoardStand::fill(&page(), {{kIngredient, 1}, {kIngredient, 3}});
    beginParty();
    enter(kLayerTypeMerge);
    ASSERT_TRUE(kitchen().showPinataPartyAlert());
    ASSERT_TRUE(awaitWindow<PinataPartyAlert>());
    window<PinataPartyAlert>()->dismissAlert();
    ASSERT_TRUE(until(isAlone));
    const Ptr<MergeItemData> item = page().getItemData(0, 0);
    drag(tile(0, 0), tile(3, 3), 1);
    EXPECT_EQ(page().getItemData(3, 3), item);
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverOpensAWindowOverADraggedItem) {
    BoardStand::fill(&page(), {{kIngredient, 1}, {kIngredient, 1}, {kIngredient, 3}});
    enter(kLayerTypeMerge);
    down(tile(0, 0));
    frame();
    move(tile(0, 1));
    tapWithSecondFinger(NodeUtil::convertToWorldSpace(shown<MergeInventoryItem>().first()));
    EXPECT_FALSE(isAlone());
    wait(1);
    up(tile(0, 1));
    wait(1);
    EXPECT_TRUE(page().getItemData(0, 0) && page().getItemData(0, 1)) << "they have merged by themselves";
    expectAnswers();
}

// The system takes the finger away.
TEST_F(AlwaysAnswersTest, WhoeverIsCalledWithAFingerOnTheBoard) {
    BoardStand::fill(&page(), {{kGarden, 6}, {kIngredient, 1}});
    enter(kLayerTypeMerge);
    const auto call = [] {
        leaveApp();
        comeBack();
        wait(1);
    };
    tap(tile(0, 0));
    const int before = energy().getEnergys();
    down(tile(0, 0));
    call();
    EXPECT_EQ(energy().getEnergys(), before) << "that was no tap";

    const Ptr<MergeItemData> item = page().getItemData(0, 1);
    down(tile(0, 1));
    frame();
    move(tile(3, 3));
    call();
    EXPECT_EQ(page().getItemData(3, 3), item);
    expectAnswers();
}

// A dish is ready, and a guide wants to say so.
TEST_F(AlwaysAnswersTest, WhoeverDragsAnItemWhenAGuideComesDue) {
    newPlayer();
    finishGuides({kGuideTakeDish});
    orders().upgradeOrderLevel(5);
    serveUntil([] {
        const MergeOrderManager::Orders& open = orders().getOrderDatas();
        return std::ranges::any_of(open,
                                   [](const MergeOrderData* order) { return order->getOrderID() == 3; });
    });
    BoardStand::fill(&page(), {{kCounter, 4}, {kIngredient, 1}, {kIngredient, 1}});
    MergeItemData* const cookware = page().getItemData(0, 0);
    MergeItemCookware& pot = cookware->getCookwareData();
    for (const MergeItemDishCfg* const dish : MergeConfig::shareInstance()->getDishCfgs(kCounter))
        if (dish->getItemID() == kFirstDish)
            for (const auto& part : dish->getItemRecipeCfgs())
                pot.addIngredientItem(MergeItemData::create(part->getItemID(), part->getItemLevel()));
    pot.startCook();
    enter(kLayerTypeMerge);
    pot.speedUpCooking(cookware->getRemainSeconds() - 2);

    const Ptr<MergeItemData> item = page().getItemData(0, 1);
    drag(tile(0, 1), tile(3, 3), 4);
    EXPECT_EQ(page().getItemData(3, 3), item);
    ASSERT_TRUE(until(isGuided, 3));
    wait(1);
    tap(tile(0, 0));
    wait(1);
    EXPECT_FALSE(cookware->isCookDone()) << "the dish can't be taken";
    EXPECT_EQ(page().getItemData(3, 3), item);
    expectAnswers();
}

// The boost has told what it has gained, and wants to be explained.
TEST_F(AlwaysAnswersTest, WhoeverHoldsAnItemWhenTheBoostIsToBeExplained) {
    latePlayer();
    finishGuides({kGuideBoostX2});
    BoardStand::fill(&page(), {{kIngredient, 1}, {kIngredient, 3}});
    enter(kLayerTypeMerge);
    merge().getEnergyBoostData()->checkEnergyBoostActive(kEnergyForBoost);
    drag(tile(0, 0), tile(3, 3), 5);
    EXPECT_TRUE(until(isGuided, 2));
}

TEST_F(AlwaysAnswersTest, WhoeverTapsATiredGardenWithAFreeRefill) {
    latePlayer();
    finishGuides({kGuideTiredGarden});
    BoardStand::fill(&page(), {{kGarden, 7}, {kGarden, 7}});
    sample::empty(page().getItemData(0, 0));
    enter(kLayerTypeMerge);
    tap(tile(0, 0));
    ASSERT_TRUE(until(isGuided, 2));
    wait(1);
    tap(shown<ItemInfoPanel>().first()->getSkipCoolDownButton());
    wait(1);
    tap(tile(0, 1));
    wait(1);
    EXPECT_TRUE(page().getItemData(0, 0) && page().getItemData(0, 1)) << "two gardens have become one";
    expectAnswers();
}

// --- Windows ---

TEST_F(AlwaysAnswersTest, WhoeverCancelsAPurchaseWhileTheSeasonPassCatchesUp) {
    beginSeason();
    enter(kLayerTypeMerge);
    SeasonPassData& pass = *DataManager::currentUser()->getSeasonPassData();
    while (pass.getCurrentLevel() < 4) ASSERT_GT(pass.addExp(pass.getLevelNeedExp()), 0);
    ASSERT_TRUE(kitchen().showSeasonPassAlert());
    wait(1.5f);
    IAPCallback::purchaseFailed(IAPManager::sharedInstance()->getProduct(501), kIAPErrorUserCancel);
    wait(8);
    for (int i = 0; i < 4 && !isAlone(); ++i) pressBack();
    EXPECT_TRUE(isAlone());
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverClosesTheStoreBeforeTwoPurchasesArrive) {
    enter(kLayerTypeRestaurant);
    tap(counter(kMainPanelDiamonds));
    ASSERT_TRUE(awaitWindow<MergeStoreAlert>(2));
    wait(1);
    for (const char* const id : {"a", "b"}) IAPCallback::purchaseCompleted(IAPTransaction::create(id, 1));
    window<MergeStoreAlert>()->dismissAlert();
    int windows = 0;
    for (float time = 0; time < 4; time += kFrame) {
        frame();
        windows = std::max(windows, shown<AlertBoard>().size());
    }
    EXPECT_EQ(windows, 1) << "they stand side by side";
    settle();
    EXPECT_TRUE(DataManager::sharedAppPurchase()->getWaiting().empty());
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverClosesTheStoreBeforeAVideoIsRewarded) {
    latePlayer();
    finishGuides({kGuideNextDailyBox});
    enter(kLayerTypeRestaurant);
    tap(counter(kMainPanelDiamonds));
    ASSERT_TRUE(awaitWindow<MergeStoreAlert>(2));
    wait(1);
    const Ptr<MergeStoreAlert> store = window<MergeStoreAlert>();
    MergeStoreSpecialsPanel* const specials = store->getSpecialsPanel();
    specials->onWatchVideo = [](const VideoAdDelegate::Pay& pay) { pay(true); };
    store->dismissAlert();
    specials->watchVideo();
    EXPECT_FALSE(isGuided()) << "by a store that has gone";
    expectAnswers();
}

TEST_F(AlwaysAnswersTest, WhoeverTapsTwoButtonsAtOnce) {
    RestaurantBuildData& progress = *DataManager::currentRestaurantData();
    for (const bool isMap : {false, true}) {
        SCOPED_TRACE(isMap ? "the map" : "a counter");
        enter(kLayerTypeRestaurant);
        DataManager::currentUser()->getCoinData()->init(10 * progress.getCurrentStepCfg()->getCoinConsume());
        const int steps = progress.getCurrentRestaurantProgressStep();
        const Vec2 first = NodeUtil::convertToWorldSpace(isMap ? house() : counter(kMainPanelDiamonds)),
                   second = NodeUtil::convertToWorldSpace(shown<RestaurantTaskMenuItem>().first());
        down(first, 0);
        down(second, 1);
        wait(0.2f);
        up(first, 0);
        up(second, 1);
        wait(1);
        EXPECT_EQ(shown<AlertBoard>().size(), 1);
        // Builds, closes what is left, and looks at the profile meanwhile.
        for (int i = 0; i < 2 && isOpen<AlertBoard>(); ++i) {
            if (const auto* const task = window<RestaurantTaskAlert>()) tap(task->getStartMenuItem());
            else window<AlertBoard>()->dismissAlert();
            wait(1);
        }
        tap(NodeUtil::convertToWorldSpace(shown<MainProfileMenuItem>().first()));
        wait(5);
        EXPECT_LE(progress.getCurrentRestaurantProgressStep(), steps + 1) << "two steps are paid";
        expectAnswers();
    }
}

TEST_F(AlwaysAnswersTest, WhoeverRestsAFingerOnAWindow) {
    BoardStand::fill(&page(), {{kGarden, 6}, {kIngredient, 1}});
    for (const LayerType screen : {kLayerTypeRestaurant, kLayerTypeMerge}) {
        enter(screen);
        const Vector<MenuItemSpriteExt*> behind = shown<MenuItemSpriteExt>();
        tap(counter(kMainPanelEnergy));
        ASSERT_TRUE(awaitWindow<MergeEnergyStoreAlert>(2));
        down(kNowhere);
        for (const MenuItemSpriteExt* const button : behind) {
            down(NodeUtil::convertToWorldSpace(button), 1);
            EXPECT_FALSE(button->isSelected()) << typeid(*button).name();
            move(kOutside, 1);
            up(kOutside, 1);
        }
        const int before = energy().getEnergys();
        for (int i = 0; i < 2 && screen == kLayerTypeMerge; ++i) tapWithSecondFinger(tile(0, 0));
        EXPECT_EQ(energy().getEnergys(), before);
        up(kNowhere);
        expectAnswers();
    }
}

}  // namespace
