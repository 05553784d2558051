#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <set>

#include "common/Times.h"
#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/LiveOpsManager.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "data/merge/PinataPartyData.h"
#include "data/player/ValueData.h"
#include "debug/SampleRound.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/scene/Director.h"
#include "framework/date/TDDate.h"
#include "framework/date/TDDateOnline.h"
#include "merge/orders/MergeOrderRewardNode.h"
#include "platform/SoundManager.h"
#include "player/Find.h"
#include "support/BoardStand.h"
#include "support/GameFixture.h"
#include "support/StripStand.h"
#include "ui/NodeUtil.h"

using namespace engine;
using tandrel2d::TDDate;
using tandrel2d::TDDateOnline;

namespace {

constexpr float kCard = design(500);
constexpr float kFastest = design(350);  // in a frame: more is a jump

class StripTest : public GameFixture {
protected:
    using Wishes = std::vector<std::vector<StripStand::Wish>>;

    void open() {
        BoardStand::clear(merge().getTilePageData());
        stand = StripStand::create();
        show(stand);
        strip = stand->strip();
    }
    // Customers 1, 2, ... who want one ingredient each.
    void open(int customers) {
        Wishes wishes;
        for (int i = 0; i < customers; ++i) wishes.push_back({{1001, 1 + i}});
        StripStand::invite(wishes);
        open();
    }

    static MergeData& merge() { return *DataManager::currentMergeData(); }
    static const MergeOrderManager::Orders& orders() { return merge().getOrderManager()->getOrderDatas(); }
    MergeOrderPanel* card(int orderID) const { return strip->getOrderPanel(orderID); }
    float placeOf(int orderID) const { return card(orderID)->getPositionX(); }

    // From the left.
    std::vector<int> row() const {
        std::vector<int> ids;
        for (const MergeOrderData* const order : orders()) ids.push_back(order->getOrderID());
        std::ranges::sort(ids, {}, [this](int id) { return placeOf(id); });
        return ids;
    }

    // Every frame is looked at: nobody may jump.
    void watch(float seconds) {
        for (; seconds > 0; seconds -= kFrame) {
            frame();
            std::map<const MergeOrderPanel*, float> places;
            for (const MergeOrderData* const order : orders()) {
                const MergeOrderPanel* const shown = card(order->getOrderID());
                if (!shown) continue;
                const float x = shown->convertToWorldSpace({}).x;
                places[shown] = x;
                const auto before = seen.find(shown);
                if (before == seen.end()) continue;
                ASSERT_LT(std::abs(x - before->second), kFastest) << "order " << order->getOrderID();
            }
            seen = places;
        }
    }

    // Customers stand one beside the other, behind all panels, and can all be reached.
    void expectOrder() const {
        const std::vector<int> ids = row();
        for (std::size_t i = 1; i < ids.size(); ++i)
            EXPECT_NEAR(placeOf(ids[i]) - placeOf(ids[i - 1]), kCard, 0.1f);
        if (ids.empty()) return;
        for (const Node* const panel : strip->getMenu()->getChildren())
            if (panel->isVisible()) {
                const Rect box = panel->getBoundingBox();
                EXPECT_LE(box.x + box.width, placeOf(ids.front()) - kCard / 2 + 0.1f);
            }
        EXPECT_GE(strip->getOrderContainer()->getScrollSize().width, placeOf(ids.back()) + kCard / 2 - 0.1f);
        const float offset = strip->getOrderContainer()->getContentOffset().x;
        EXPECT_GE(offset, strip->getOrderContainer()->minOffsetX() - 0.1f);
        EXPECT_LE(offset, 0);
    }

    void serve(int orderID) {
        stand->give(card(orderID)->getOrderData());
        watch(1.1f);  // until it is in sight
        tap(card(orderID)->getHintTargetNode());
        ASSERT_TRUE(strip->isOrderActioning());
        for (float seconds = 3; strip->isOrderActioning() && seconds > 0; seconds -= kFrame) watch(kFrame);
        watch(1);
        expectOrder();
    }

    Ptr<StripStand> stand;
    MergeOrderLayer* strip = nullptr;
    std::map<const MergeOrderPanel*, float> seen;
};

}  // namespace

TEST_F(StripTest, CustomersAreServedInEverySequence) {
    constexpr int kAll = 4, kMost = 8;
    for (int customers = 1; customers <= kMost; ++customers) {
        std::vector<int> sequence(customers);
        std::iota(sequence.begin(), sequence.end(), 1);
        const bool isTriedWhole = customers <= kAll;
        for (int tries = 0; isTriedWhole || tries < 2; ++tries) {
            SCOPED_TRACE(testing::PrintToString(sequence));
            open(customers);
            for (const int orderID : sequence) serve(orderID);
            EXPECT_TRUE(orders().empty());
            if (HasFailure()) return;
            if (!isTriedWhole) std::ranges::reverse(sequence);
            else if (!std::ranges::next_permutation(sequence).found) break;
        }
    }
}

TEST_F(StripTest, TapsWhileACustomerLeavesWaitForTheNextOne) {
    open(4);
    for (int orderID = 1; orderID <= 4; ++orderID) stand->give(card(orderID)->getOrderData());
    watch(1.1f);
    strip->scrollToMainPanels();
    seen.clear();
    for (float seconds = 20; !orders().empty() && seconds > 0; seconds -= 0.1f) {  // as fast as a finger can
        const Node* const button = strip->getLeftmostSubmitOrderPanel()->getHintTargetNode();
        if (button->isVisible()) tap(button);
        watch(0.1f);
        if (HasFailure()) return;
    }
    EXPECT_EQ(stand->heard("onSubmitOrder"), 4);
    EXPECT_TRUE(until([&] { return !strip->isOrderActioning(); }));
}

// Through the first levels, while new customers come, the restaurant can be built and the level rises.
TEST_F(StripTest, NewCustomersComeWhileOthersLeave) {
    open();
    for (int served = 0; served < 25; ++served) {
        if (served % 8 == 5) DataManager::currentUser()->getCoinData()->add(100000, true);
        ASSERT_FALSE(orders().empty()) << served;
        serve(orders().random()->getOrderID());
        if (HasFailure()) return;
    }
    EXPECT_GT(merge().getOrderLevel(), 3);
    EXPECT_TRUE(strip->getLiveOpsPanel(kPanelBuilding));
}

TEST_F(StripTest, NobodyIsServedOnceHisRoundOfTheLeaderboardIsOver) {
    TDDateOnline::setServerDate(TDDate::now());
    SampleRound{.secondsLeft = 5}.begin();
    const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, LeaderboardConstant::kFirstOrderID,
                                                           kOrderDifficultyNormal, kOrderLeaderboard);
    order->setLeaderboardContext(merge().getLeaderboardData()->getRound(), 1, 1);
    order->addOrderItems(make<MergeOrderItem>(nullptr, 1001, 1, 1));
    merge().getOrderManager()->addNewOrder(order);
    open();
    stand->give(order);
    const MergeOrderPanel* const card = strip->getLeftmostSubmitOrderPanel();
    ASSERT_TRUE(card);
    EXPECT_TRUE(card->getHintTargetNode()->isVisible());
    EXPECT_TRUE(until([&] { return !card->getHintTargetNode()->isVisible(); }, 7));
    EXPECT_FALSE(strip->getLeftmostSubmitOrderPanel()) << "nor does a hint point at him";
    TDDateOnline::setServerDate(nullptr);
}

TEST_F(StripTest, WhoCanBeServedStandsInFrontAndIsShown) {
    open(6);
    EXPECT_EQ(row(), (std::vector{1, 2, 3, 4, 5, 6}));  // by energy
    stand->give(card(5)->getOrderData());
    watch(1.2f);
    EXPECT_EQ(row(), (std::vector{5, 1, 2, 3, 4, 6}));
    EXPECT_EQ(strip->getLeftmostSubmitOrderPanel(), card(5));
    stand->give(card(6)->getOrderData());
    EXPECT_EQ(merge().getOrderManager()->getOrderDatas()[5]->getPanelPriority(), 1);
    EXPECT_EQ(card(5)->getPanelPriority(), 2);
    stand->take(card(5)->getOrderData());
    strip->updateOrderStatus();
    watch(1.2f);
    EXPECT_EQ(row(), (std::vector{6, 1, 2, 3, 4, 5}));

    open();  // as the player last saw them
    EXPECT_EQ(row(), (std::vector{1, 2, 3, 4, 5, 6}));
}

TEST_F(StripTest, WhoIsServedMovesWithTheOthers) {
    open(3);
    stand->give(card(1)->getOrderData());
    watch(1.1f);
    const Ptr<MergeOrderPanel> served = card(1);
    tap(served->getHintTargetNode());
    ASSERT_TRUE(strip->isOrderActioning());
    const float before = placeOf(2);
    merge().getTempInventoryData()->addItem(1001, 1, 1);
    strip->updateTempInventoryPanel(false);
    wait(0.35f);
    ASSERT_TRUE(served->isRunning());
    EXPECT_GT(placeOf(2), before);
    EXPECT_NEAR(placeOf(2) - served->getPositionX(), kCard, 0.1f);
}

TEST_F(StripTest, TellsWhyNobodyComesWhereverThePlayerHasScrolled) {
    open(8);
    merge().orderUpgrade(1);
    strip->updateOrderLockPanel();
    MergeOrderContainer* const view = strip->getOrderContainer();
    view->setContentOffset({view->minOffsetX(), 0}, false);
    merge().orderUpgrade(MergeConfig::shareInstance()->getMaxOrderLevel() + 1);
    strip->updateOrderLockPanel();
    wait(1.1f);
    const Node* const lock = strip->getOrderLockPanel();
    ASSERT_TRUE(lock->isVisible());
    EXPECT_GE(lock->convertToWorldSpace({}).x, 0);
    EXPECT_LE(lock->convertToWorldSpace(lock->getContentSize().corner()).x,
              Director::shared().getWinSize().width);
}

TEST_F(StripTest, NobodyStandsOnAnotherOnASlowPhone) {
    const auto rest = [] { static_cast<void>(until([] { return false; }, 2)); };
    untilFrame = 0.5f;
    open(6);
    stand->give(card(5)->getOrderData());
    rest();
    tap(card(5)->getHintTargetNode());
    ASSERT_TRUE(until([this] { return !card(5); }));
    stand->give(card(3)->getOrderData());  // he is called to the front while the others close the gap
    ASSERT_TRUE(until([this] { return !strip->isOrderActioning(); }));
    rest();
    expectOrder();
}

// Each season's panel is of another width, which adds up to other roundings.
TEST_F(StripTest, TheChefStaysInSightWhenAnEventComesOrGoes) {
    enum Start { kAtRest, kSeesEvents, kGlides };
    for (const char* const season : {"2026-09-08 12:00:00", "2026-10-06 12:00:00", "2026-11-03 12:00:00"}) {
        ASSERT_TRUE(Clock::shared().startAt(season));
        latePlayer();
        TDDateOnline::setServerDate(TDDate::now());
        PinataPartyData& party = *merge().getPinataPartyData();
        const auto begin = [&] { party.active(deviceTime(), deviceTime() + 3600); };
        for (const Start start : {kAtRest, kSeesEvents, kGlides}) {
            SCOPED_TRACE(season + std::string(" ") + std::to_string(start));
            begin();
            LiveOpsManager::getInstance()->checkActive();
            open();
            strip->scrollToMainPanels();
            MergeOrderContainer* const view = strip->getOrderContainer();
            const Vec2 rest = view->getContentOffset();
            const float place = strip->getFlambeModePanel()->convertToWorldSpace({}).x;
            if (start == kSeesEvents) view->setContentOffset(rest + Vec2{50, 0}, false);
            if (start == kGlides) {
                view->setContentOffset({}, false);
                view->scrollTo(rest.x);
                wait(0.2f);
            }
            for (int change = 0; change < 4; ++change) {
                party.isActive() ? party.didFinished() : begin();
                strip->refresh();
                wait(1.1f);
                EXPECT_NEAR(strip->getFlambeModePanel()->convertToWorldSpace({}).x, place, 0.1f) << change;
            }
            stand->give(orders().first());  // he comes to the front and is shown
            wait(1.1f);
            EXPECT_NEAR(strip->getFlambeModePanel()->convertToWorldSpace({}).x, place, 0.1f);
        }
    }
    TDDateOnline::setServerDate(nullptr);
}

TEST_F(StripTest, ItScrollsWithTheFingerAndStaysWithIt) {
    open(8);
    MergeOrderContainer* const view = strip->getOrderContainer();
    const Vec2 at = NodeUtil::convertToWorldSpace(strip);
    down(at);
    move(at - Vec2{30, 0});
    frame();
    EXPECT_TRUE(view->isTouched());
    const float held = view->getContentOffset().x;
    EXPECT_LT(held, 0);
    stand->give(card(1)->getOrderData());  // does not tear the strip away
    wait(1);
    EXPECT_EQ(view->getContentOffset().x, held);
    up(at - Vec2{30, 0});
    EXPECT_FALSE(view->isTouched());
    drag(at, at - Vec2{200, 0}, 0.1f);
    const float released = view->getContentOffset().x;
    wait(0.5f);
    EXPECT_LT(view->getContentOffset().x, released - 50);  // coasts
    EXPECT_EQ(stand->heard("onSubmitOrder") + stand->heard("onShowOrderItemInfo"), 0);
}

TEST_F(StripTest, WaitingItemsGoOntoTheBoardOneByOne) {
    open(2);
    MergeTempInventoryData* const queue = merge().getTempInventoryData();
    EXPECT_FALSE(strip->getTempInventoryPanel());
    queue->addItem(1001, 1, 1);
    queue->addItem(501, 4, 1);  // moves
    queue->addItem(kItemClock, 1, 1);
    strip->updateTempInventoryPanel(false);
    watch(0.5f);
    expectOrder();
    const Node* const panel = strip->getTempInventoryPanel();
    ASSERT_TRUE(panel);
    EXPECT_EQ(strip->getLiveOpsPanelsPostion(kPanelTempInventory), NodeUtil::convertToWorldSpace(panel));

    stand->takesItems = false;
    tap(panel);
    EXPECT_EQ(queue->getItemCount(), 3);
    stand->takesItems = true;
    for (int left = 2; left >= 0; --left) {
        tap(panel);
        EXPECT_EQ(queue->getItemCount(), left);
        watch(0.5f);
    }
    EXPECT_FALSE(panel->isVisible());
    EXPECT_EQ(merge().getTilePageData()->getItemCount(501, 4), 1);
    expectOrder();

    BoardStand::fill(merge().getTilePageData(), std::vector<BoardStand::Spot>(63, {1001, 1}));
    queue->addItem(1001, 1, 1);
    strip->updateTempInventoryPanel(false);
    wait(0.5f);
    tap(panel);
    EXPECT_EQ(stand->heard("showTip1"), 1);
    EXPECT_EQ(queue->getItemCount(), 1);
}

TEST_F(StripTest, GuidesBeginAfterTheFirstCustomers) {
    open();
    for (const int orderID : {1, 2}) serve(orderID);
    stand->forget();
    serve(3);
    EXPECT_EQ(stand->heard("checkGuide" + std::to_string(kGuideBuild)), 1);
    serve(4);
    EXPECT_EQ(stand->heard("checkOrderFourGuide"), 1);
}

// --- One card ---

namespace {

class OrderCardTest : public StripTest {
protected:
    void SetUp() override {
        StripTest::SetUp();
        MergeConfig::shareInstance()->initConfig();
    }
    void put(ItemID itemID, int itemLevel, int count = 1) {
        MergeTilePageData* const page = merge().getTilePageData();
        for (int i = 0; i < count; ++i) {
            const MergeTilePos* const tile = page->getEmptyTilePos(false);
            page->setItemData(page->createNewItemData(itemID, itemLevel, tile->getRow(), tile->getCol()));
        }
        strip->updateOrderStatus();
    }
};

}  // namespace

TEST_F(OrderCardTest, CountsEachThingOnce) {
    StripStand::invite({{{1001, 2}, {1001, 2}}, {{1001, 3, 2}}});
    open();
    put(1001, 2);
    EXPECT_EQ(card(1)->getOrderItems()[0]->getCount(), 1);
    EXPECT_EQ(card(1)->getOrderItems()[1]->getCount(), 0);
    EXPECT_EQ(card(1)->getOrderStatus(), kOrderIncomplete);
    put(1001, 2);
    EXPECT_TRUE(card(1)->canSubmitOrder());
    put(1001, 3, 5);
    EXPECT_EQ(card(2)->getOrderItems()[0]->getCount(), 2);
    EXPECT_TRUE(card(2)->getHintTargetNode()->isVisible());
    stand->take(card(2)->getOrderData());
    stand->take(card(2)->getOrderData());
    EXPECT_TRUE(strip->updateOrderStatus());
    EXPECT_FALSE(card(2)->getHintTargetNode()->isVisible());
    EXPECT_FALSE(strip->updateOrderStatus());
}

// An order that waits over a Sunday night gets those of the next events behind the others.
TEST_F(OrderCardTest, ShowsTheRewardsOfEventsInOneOrder) {
    open();
    std::set<std::vector<int>> rows;
    std::vector types{kOrderRewardPinataParty, kOrderRewardMiniMerge, kOrderRewardSeasonPass};
    do {
        const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, 1, kOrderDifficultyEasy, kOrderMain);
        for (const OrderRewardType type : types)
            order->addOrderReward(make<MergeOrderReward>(nullptr, type, 1, kItemMiniMerge, 1));
        MergeOrderPanel* const card =
            MergeOrderPanel::create(order, merge().getTilePageData(), merge().getInventoryData());
        auto shown = find<MergeOrderRewardNode>(card);
        shown.sort([](const auto* a, const auto* b) { return a->getPositionX() < b->getPositionX(); });
        std::vector<int> row;
        for (const MergeOrderRewardNode* const node : shown)
            row.push_back(node->getOrderReward()->getRewardType());
        rows.insert(row);
    } while (std::ranges::next_permutation(types).found);
    EXPECT_EQ(rows.size(), 1);
}

TEST_F(OrderCardTest, SoundsOnceWhenItIsReady) {
    // An effect that was heard a moment ago is left out.
    const auto wasHeard = [] {
        return SoundManager::playEffect(kSoundOrderChecked, false) == SoundEngine::INVALID_AUDIO_ID;
    };
    open(1);
    stand->give(card(1)->getOrderData());
    EXPECT_TRUE(wasHeard());
    wait(1);
    strip->updateOrderStatus();
    EXPECT_FALSE(wasHeard()) << "nothing new for the player";
}

TEST_F(OrderCardTest, WaitsForWhatCooks) {
    const MergeItemDishCfg* const dish = MergeConfig::shareInstance()->getDishCfg(2001, 1);
    StripStand::invite({{{1001, 1}}, {{2001, 1}}});
    open();
    MergeTilePageData* const page = merge().getTilePageData();
    MergeItemData* const cookware = page->createNewItemData(dish->getCookwareItemID(), 4, 0, 0);
    page->setItemData(cookware);
    for (const MergeItemRecipeCfg* const part : dish->getItemRecipeCfgs())
        cookware->getCookwareData().addIngredientItem(
            MergeItemData::create(part->getItemID(), part->getItemLevel()));
    cookware->getCookwareData().startCook();
    page->reloadDishCountCache();
    strip->updateOrderStatus();
    EXPECT_EQ(card(2)->getOrderStatus(), kOrderCooking);
    EXPECT_EQ(card(2)->getOrderItems()[0]->getCookingCount(), 1);
    wait(1.2f);
    EXPECT_EQ(row(), (std::vector{2, 1}));
}

TEST_F(OrderCardTest, TellsWhereItsThingsAre) {
    StripStand::invite({{{1001, 1}, {1005, 2}, {1009, 3}}});
    open();
    wait(1);
    const Vec2 first = card(1)->getOrderItemPosition(0), last = card(1)->getOrderItemPosition(1009, 3);
    EXPECT_NEAR(last.x - first.x, design(250), 0.1f);
    EXPECT_EQ(card(1)->getOrderItemPosition(3), Vec2());
    EXPECT_EQ(card(1)->getOrderItemPosition(1010, 1), Vec2());
    tap(card(1)->getOrderItemNode(1));
    EXPECT_EQ(stand->heard("onShowOrderItemInfo"), 1);
}
