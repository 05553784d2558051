#include "data/events/EndlessSaleData.h"
#include "data/merge/PinataPartyData.h"
#include "liveops/events/EventFixture.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "liveops/pinata/PinataPartyAlert.h"
#include "liveops/pinata/PinataPartyWindows.h"
#include "liveops/sales/EndlessSaleEntry.h"
#include "merge/orders/MergeOrderLayer.h"
#include "ui/AlertMenuItem.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr const char* kThursday = "2026-03-12 10:00:00";  // both events run

PinataPartyData& party() { return *DataManager::currentMergeData()->getPinataPartyData(); }
MiniMergeData& garden() { return *DataManager::currentUser()->getMiniMergeData(); }

template <class Window>
bool says(const char* key) {
    if (!GameFixture::isOpen<Window>()) return false;
    for (const LocalizedLabel* const label : find<LocalizedLabel>(GameFixture::window<Window>()))
        if (label->getString() == text(key)) return true;
    return false;
}

struct WeekEvent {
    const char* name;
    MergeLiveOpsPanelType panel;
    void (*play)();  // from then on something is owed
    Vector<Reward*> (*owed)();
    bool (*isAnnounced)();
    bool (*isOver)();  // a window says so
    bool (*isOpen)();
};

const WeekEvent kEvents[] = {
    {.name = "PinataParty",
     .panel = kPanelPinataParty,
     .play = [] { party().addPointCount(100); },
     .owed = [] { return party().getUnclimedRewards(); },
     .isAnnounced = [] { return says<PinataPartyStateAlert>("PinataParty.startInfo"); },
     .isOver = [] { return says<PinataPartyStateAlert>("PinataParty.timeoutInfo"); },
     .isOpen = GameFixture::isOpen<PinataPartyAlert>},
    {.name = "MiniMerge",
     .panel = kPanelMiniMerge,
     .play =
         [] {
             garden().didShowHelp();
             while (garden().getItemCount() > 0) garden().getInventoryData()->didPopItem();
             garden().checkItemCollection(kItemMiniMerge, 3, kCollectionCollected);
         },
     .owed = [] { return garden().getUnclimedRewards(); },
     .isAnnounced = [] { return says<MiniMergeStateAlert>("SummerGarden.startInfo"); },
     .isOver = [] { return says<MiniMergeStateAlert>("SummerGarden.timeoutInfo"); },
     .isOpen = GameFixture::isOpen<MiniMergeMainAlert>},
};

// By the calendar, without a network.
class WeekTest : public EventFixture {
protected:
    WeekTest() {
        start = kThursday;
        knowsTime = false;
    }

    static void playAll() {
        for (const WeekEvent& event : kEvents) event.play();
    }
    static void answer() { tap(find<AlertMenuItem>(window<AlertBoard>()).first()); }
    static int64_t worth(const Vector<Reward*>& rewards) {
        int64_t sum = 0;
        for (const Reward* const reward : rewards)
            if (reward->getType() == kRewardCoin || reward->getType() == kRewardEnergy)
                sum += reward->getCount();
        return sum;
    }
    static int64_t owned() {
        const UserData& user = *DataManager::currentUser();
        return user.getCoinData()->getRealValue() + user.getEnergyData()->getRealValue();
    }
};

struct EventWeeksTest : WeekTest, testing::WithParamInterface<WeekEvent> {
    // The player closes the window that tells of the end.
    static void expectPayment() {
        const int64_t before = owned(), owed = worth(GetParam().owed());
        ASSERT_GT(owed, 0);
        answer();
        ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
        EXPECT_EQ(owned(), before + owed);
    }
};

TEST_P(EventWeeksTest, IgnoredItEndsPaysAndComesAgain) {
    const WeekEvent& event = GetParam();
    goTo(kLayerTypeRestaurant);
    ASSERT_TRUE(comes(event.isAnnounced));
    playAll();
    ASSERT_TRUE(comes(isFree));

    Clock::shared().advance(kSecondsPerWeek);
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes(event.isOver));
    ASSERT_NO_FATAL_FAILURE(expectPayment());
    ASSERT_TRUE(comes([&] { return event.isAnnounced() || isFree(); }));
    if (!event.isAnnounced()) goTo(kLayerTypeRestaurant);
    EXPECT_TRUE(comes(event.isAnnounced));
}

// As when the phone lies aside for days.
TEST_P(EventWeeksTest, ItPaysAlsoWhenItEndsBehindItsAnnouncement) {
    const WeekEvent& event = GetParam();
    goTo(kLayerTypeRestaurant);
    ASSERT_TRUE(comes(event.isAnnounced));
    event.play();
    Clock::shared().advance(kSecondsPerWeek);
    answer();
    ASSERT_TRUE(comes(event.isOver));
    ASSERT_NO_FATAL_FAILURE(expectPayment());
}

TEST_P(EventWeeksTest, WhoeverClosesTheAppOverItsEndIsPaidOnce) {
    const WeekEvent& event = GetParam();
    goTo(kLayerTypeRestaurant);
    ASSERT_TRUE(comes(event.isAnnounced));
    playAll();
    ASSERT_TRUE(comes(isFree));
    DataManager::saveDataManager();
    restartAfter(kSecondsPerWeek);
    ASSERT_TRUE(comes(event.isOver));
    restartAfter(1);  // before the answer
    ASSERT_TRUE(comes(event.isOver));
    const int64_t before = owned(), owed = worth(event.owed());
    ASSERT_GT(owed, 0);
    answer();
    ASSERT_TRUE(awaitWindow<ClaimRewardsLayer>());
    awaitSave();
    restartAfter(1);  // before the rewards have flown
    EXPECT_EQ(owned(), before + owed);
    EXPECT_TRUE(comes(event.isAnnounced));
}

TEST_P(EventWeeksTest, InTheKitchenItsPanelLeadsToIt) {
    const WeekEvent& event = GetParam();
    goTo(kLayerTypeMerge);
    ASSERT_TRUE(comes(event.isAnnounced));
    playAll();
    answer();
    ASSERT_TRUE(until(event.isOpen));
    ASSERT_TRUE(comes(isFree));
    const Node* const panel = shown<MergeOrderLayer>().first()->getLiveOpsPanel(event.panel);
    const float width = Director::shared().getWinSize().width;
    for (int drags = 0; drags < 5; ++drags) {
        const Vec2 place = NodeUtil::convertToWorldSpace(panel);
        if (place.x > 0 && place.x < width) break;
        drag(Vec2{place.x > 0 ? width - 20 : 20, place.y}, Vec2{width / 2, place.y});
        wait(1);
    }
    tap(panel);
    EXPECT_TRUE(until(event.isOpen));
}

INSTANTIATE_TEST_SUITE_P(, EventWeeksTest, testing::ValuesIn(kEvents),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(WeekTest, APartyThatWasPlayedToItsEndComesAgainInTheNextWeek) {
    constexpr int kEnough = 3000;
    goTo(kLayerTypeRestaurant);
    ASSERT_TRUE(comes(kEvents[0].isAnnounced));
    party().addPointCount(kEnough);
    party().setSmashBoost(10);
    answer();
    ASSERT_TRUE(until(
        [] {
            if (isOpen<ClaimRewardsLayer>() || isOpen<PinataPartyAlert>())
                tap(Director::shared().getWinSize().corner() / 2);
            return says<PinataPartyStateAlert>("PinataParty.finishInfo");
        },
        120));
    answer();
    ASSERT_TRUE(comes(isFree));
    restartAfter(1);
    ASSERT_TRUE(comes(isFree));
    EXPECT_FALSE(party().isActive());
    restartAfter(kSecondsPerWeek);
    EXPECT_TRUE(comes(kEvents[0].isAnnounced));
}

TEST_F(WeekTest, ANewSaleWithTheThemeOfTheLastOneCountsDownAgain) {
    EndlessSaleData& sale = *DataManager::currentUser()->getEndlessSaleData();
    sale.active(kEndlessSale3X, 201);
    goTo(kLayerTypeRestaurant);
    ASSERT_TRUE(comes(isFree));
    EndlessSaleEntry entry(*shown<MainLayerBoard>().first());
    entry.update();
    EndlessSaleItem* const button = shown<EndlessSaleItem>().last();
    const auto saysFinished = [&] {
        for (const LabelExt* const label : find<LabelExt>(button))
            if (label->getString() == text("Common.Ended")) return true;
        return false;
    };
    EXPECT_FALSE(saysFinished());
    Clock::shared().advance(kSecondsPerWeek);
    ASSERT_TRUE(comes(saysFinished));
    sale.active(kEndlessSale3X, 201);
    entry.update();
    EXPECT_FALSE(saysFinished());
}

}  // namespace
