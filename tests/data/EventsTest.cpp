#include <array>
#include <cmath>
#include <filesystem>
#include <limits>
#include <set>

#include "common/CommonUtil.h"
#include "common/EventManager.h"
#include "config/IAPProductCfg.h"
#include "config/VideoSpinRewardCfg.h"
#include "data/APlayer.h"
#include "data/LiveOpsManager.h"
#include "data/ReadBack.h"
#include "data/events/AdData.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeSaleData.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "data/player/EnergyData.h"
#include "framework/event/TDEventCenter.h"
#include "platform/FirebaseConfig.h"
#include "platform/IAPTransaction.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kHour = 3600, kDay = 86400;

class EventsTest : public APlayer {
protected:
    void SetUp() override {
        APlayer::SetUp();
        merge()->orderUpgrade(20);
    }
    static PinataPartyData& party() { return *merge()->getPinataPartyData(); }
    static MiniMergeData& garden() { return *user()->getMiniMergeData(); }
    static EndlessSaleData& chain() { return *user()->getEndlessSaleData(); }
    static int energy() { return user()->getEnergyData()->getEnergys(); }
    static int count(RewardType type, const Vector<Reward*>& rewards) {
        int sum = 0;
        for (const Reward* reward : rewards)
            if (reward->getType() == type) sum += reward->getCount();
        return sum;
    }
};

// --- The time

// Also on a phone whose own clock is hours late.
TEST_F(EventsTest, MissionsSeasonAndRankingKnowTheTimeWithoutANetwork) {
    const auto times = [] {
        return std::array{user()->getMissionData()->getNowTimestamp(),
                          user()->getSeasonPassData()->getNowTimestamp(),
                          merge()->getLeaderboardData()->getNowTimestamp()};
    };
    const double server = deviceTime() + 3 * kHour;
    TDDateOnline::setServerDate(TDDate::createWithSecondsSince1970(server));
    times();
    restart();
    TDDateOnline::setServerDate(nullptr);
    pass(600);
    for (const double time : times()) EXPECT_NEAR(time, server + 600, 1);
}

// --- The pinata party

TEST_F(EventsTest, APartyLastsFromThursdayToSunday) {
    party().checkActive();
    EXPECT_FALSE(party().isActive()) << "it is Tuesday";
    setTime("2026-03-12 00:00:01");
    party().checkActive();
    EXPECT_EQ(party().getRemainSeconds(), 4 * kDay - 1);
    EXPECT_EQ(party().getPointCount(), 15);
    merge()->getOrderManager()->checkNewOrders();
    EXPECT_GE(merge()->getOrderManager()->getOrderDatas()[0]->getRewardCount(kOrderRewardPinataParty), 1);
    party().didFinished();
    EXPECT_EQ(merge()->getOrderManager()->getOrderDatas()[0]->getRewardCount(kOrderRewardPinataParty), 0);
    pass(2 * kDay);
    party().checkActive();
    EXPECT_FALSE(party().isActive()) << "one a week";
    pass(5 * kDay);
    party().checkActive();
    EXPECT_TRUE(party().isActive());
}

TEST_F(EventsTest, AClockThatStoodAheadClosesNoEventForYears) {
    setTime("2031-07-03 12:00:00");  // a Thursday
    party().checkActive();
    garden().checkActive();
    chain().checkActive();
    party().didFinished();
    garden().didFinished();
    chain().didFinished();
    setTime("2026-03-12 12:00:00");
    party().checkActive();
    EXPECT_TRUE(party().isActive());
    EXPECT_TRUE(garden().checkActive());
    EXPECT_TRUE(chain().checkActive());
}

TEST_F(EventsTest, ARunningEventFollowsTheClockBack) {
    constexpr struct {
        const char* now;
        int seconds;
    } kCases[] = {{"2026-03-06 12:00:00", 3 * kDay - kHour * 12}, {"2026-03-10 00:00:00", 6 * kDay}};
    for (const auto& row : kCases) {
        PinataPartyData again;
        setTime("2026-03-13 12:00:00");
        again.checkActive();
        setTime(row.now);
        EXPECT_EQ(again.getRemainSeconds(), row.seconds) << row.now;
    }
}

// It was wrong for one start: the battery had been empty, or somebody tried out a date.
TEST_F(EventsTest, AWrongClockTakesNoEventAway) {
    constexpr const char* kFriday = "2026-03-13 12:00:00";
    const auto look = [] {
        party().claimUnclaimedRewards();
        garden().claimUnclaimedRewards();
        chain().checkFinished();
        party().checkActive();
        garden().checkActive();
        chain().checkActive();
        return std::array{party().getRemainSeconds(), garden().getRemainSeconds(),
                          chain().getRemainSeconds()};
    };
    constexpr struct {
        const char* wrong;
        bool isAhead;  // then this week's events may have ended
    } kCases[] = {{"1970-01-01 02:00:00", false},
                  {"2020-06-01 12:00:00", false},
                  {"2026-03-05 12:00:00", false},
                  {"2026-03-17 12:00:00", true},
                  {"2031-07-03 12:00:00", true}};
    for (const auto& row : kCases) {
        SCOPED_TRACE(row.wrong);
        DataManager::forget();
        std::filesystem::remove_all(folder.path() + "Data");
        merge()->orderUpgrade(20);
        setTime(kFriday);
        const auto before = look();
        garden().addItem(1, 10);
        const int items = garden().getItemCount();
        setTime(row.wrong);
        look();
        restart();
        setTime(kFriday);
        const auto after = look();
        EXPECT_TRUE(row.isAhead || (after == before && garden().getItemCount() == items));
        pass(7 * kDay);
        EXPECT_EQ(look(), before) << "a week later";
    }
}

TEST_F(EventsTest, OrdersPayBatsByTheirEnergy) {
    constexpr double kInfinite = std::numeric_limits<double>::infinity();
    constexpr struct {
        double energy;
        int bats, level, count;
    } kCases[] = {
        {-1, 0, 1, 0},  {0, 0, 1, 1},    {40, 1, 1, 1},    {80, 2, 1, 2},        {219, 5, 1, 5},
        {220, 9, 2, 3}, {480, 24, 3, 3}, {1000, 80, 4, 4}, {kInfinite, 0, 1, 0},
    };
    for (const auto& row : kCases) {
        int level = 0, count = 0;
        MiniMergeData::getOrderReward(row.energy, level, count);
        EXPECT_EQ(PinataPartyData::getOrderPointCount(row.energy), row.bats) << row.energy;
        EXPECT_EQ(std::pair(level, count), std::pair(row.level, row.count)) << row.energy;
    }
}

TEST_F(EventsTest, BatsBreakPinatas) {
    setTime("2026-03-12 12:00:00");
    party().checkActive();
    party().setSmashBoost(10);
    EXPECT_GE(party().smashPinata().first, 10);
    EXPECT_EQ(party().smashPinata().first, 0) << "five bats are too few";
    EXPECT_TRUE(party().checkSmashBoost());
    EXPECT_EQ(party().getSmashBoost(), 5);
    EXPECT_TRUE(party().addPointCount(5000));
    EXPECT_FALSE(party().addPointCount(2147483647));
    restart();
    party().setSmashBoost(10);
    for (int claimed = 0; claimed < 8;) {
        if (party().canClaimReward()) {
            EXPECT_EQ(party().smashPinata().first, 0) << "first its reward";
            EXPECT_FALSE(party().getPinataRewards(party().getIndex()).empty());
            party().didClaimReward();
            ++claimed;
        } else {
            ASSERT_GT(party().smashPinata().first, 0);
        }
    }
    EXPECT_FALSE(party().isActive());
}

TEST_F(EventsTest, TheLastBatsArePaidAtTheEnd) {
    setTime("2026-03-12 12:00:00");
    party().checkActive();
    int bats = -1;  // one too few for the third pinata
    for (int index = 1; index <= 3; ++index) bats += party().getPinataPartyCfg(index)->getTargetCount();
    ASSERT_TRUE(party().addPointCount(bats - party().getPointCount()));
    const int owed =
        count(kRewardEnergy, party().getPinataRewards(1)) + count(kRewardEnergy, party().getPinataRewards(2));
    EXPECT_TRUE(party().claimUnclaimedRewards().empty()) << "it still runs";
    pass(4 * kDay);
    const int before = energy();
    party().claimUnclaimedRewards();
    EXPECT_EQ(energy(), before + owed);
    EXPECT_FALSE(party().isActive());
}

// --- The mini-merge event

TEST_F(EventsTest, AGardenBeginsOnAnyDayOfItsWeek) {
    EXPECT_TRUE(garden().checkActive());
    EXPECT_EQ(garden().getItemCount(), 5);
    EXPECT_EQ(garden().getRemainSeconds(), 6 * kDay - 10 * kHour);
    int drops = 0;
    for (int i = 0; i < 1000; ++i) drops += garden().checkProduceItem(4);
    EXPECT_NEAR(drops, 100, 40);
    EXPECT_TRUE(garden().checkProduceItem(40));
    restart();
    EXPECT_EQ(garden().getInventoryData()->getFirstItem()->getItemID(), kItemMiniMerge);
    garden().addItem(2, 2'000'000'000);
    EXPECT_LT(garden().getItemCount(), 2000);
}

TEST_F(EventsTest, ABookFillsOnlyForwards) {
    garden().checkActive();
    const auto check = [](ItemID id, int level, CollectionStatus status) {
        return garden().checkItemCollection(id, level, status);
    };
    EXPECT_FALSE(check(5002, 13, kCollectionCollected) || check(5003, 9, kCollectionCollected) ||
                 check(5002, 0, kCollectionCollected) || check(5004, 1, kCollectionCollected));
    EXPECT_TRUE(check(5003, 8, kCollectionSeen));
    EXPECT_FALSE(check(5003, 8, kCollectionClaimed));
    EXPECT_TRUE(check(5003, 8, kCollectionCollected));
    EXPECT_FALSE(check(5003, 8, kCollectionSeen));

    for (int level = 1; level <= 8; ++level) {
        check(5003, level, kCollectionCollected);
        EXPECT_EQ(garden().claimCollectionItem(5003, level).size(), 1);
        EXPECT_TRUE(garden().claimCollectionItem(5003, level).empty());
    }
    EXPECT_EQ(garden().claimItemFullReward(5003).size(), 2);
    EXPECT_FALSE(garden().canClaimItemFullReward(5003));
    restart();
    EXPECT_TRUE(garden().hasClaimedItemFullReward(5003));
    EXPECT_FALSE(garden().canClaimAllCollectionReward());

    for (int level = 1; level <= 12; ++level) check(5002, level, kCollectionCollected);
    pass(7 * kDay);
    const int before = energy();
    EXPECT_FALSE(garden().claimUnclaimedRewards().empty());
    EXPECT_GE(energy(), before + 12 * 10 + 50 + 200);
}

TEST_F(EventsTest, OrdersKeepWhatTheyPayForAGardenUntilItIsClosed) {
    MergeOrderManager& orders = *merge()->getOrderManager();
    garden().checkActive();
    orders.checkNewOrders();
    ASSERT_GE(orders.getOrderDatas().size(), 2);
    const auto paid = [&](int order) {
        orders.updateLiveOpsReward();
        return orders.getOrderDatas()[order]->getRewardCount(kOrderRewardMiniMerge);
    };
    const int before = paid(0);
    EXPECT_GE(before, 1);
    orders.getOrderDatas()[1]->setStatus(kOrderServed);
    pass(7 * kDay);
    EXPECT_EQ(paid(0), before) << "its time is up, but it still owes its rewards";
    garden().didFinished();
    EXPECT_EQ(paid(0), 0);
    EXPECT_GE(paid(1), 1) << "it is served already";
}

// --- Sales

TEST_F(EventsTest, SalesOfOneProduct) {
    MergeSaleData begin(kMergeSaleBegin), clock(kMergeSaleClock), cook(kMergeSaleCook);
    for (MergeSaleData* sale : {&begin, &clock, &cook}) {
        EXPECT_FALSE(sale->isActive());
        EXPECT_TRUE(sale->activate());
    }
    pass(kHour);
    EXPECT_FALSE(clock.activate());
    EXPECT_TRUE(cook.activate()) << "every level starts it afresh";
    EXPECT_EQ(cook.getRemainSeconds(), 2 * kHour);
    clock.onCompletedPurchase(IAPTransaction::create("t", 302));
    begin.onCompletedPurchase(IAPTransaction::create("t", 302));
    EXPECT_FALSE(clock.isActive());
    EXPECT_TRUE(begin.isActive());

    pass(11 * kHour + 23 * kHour);  // nobody looked at its end
    EXPECT_FALSE(begin.activate()) << "23 hours after it";
    pass(kHour);
    EXPECT_TRUE(begin.activate());
    begin.finish(deviceTime() + 1e9);  // the clock stood ahead
    EXPECT_FALSE(begin.activate());
    pass(kDay);
    EXPECT_TRUE(begin.activate());
}

TEST_F(EventsTest, EnergyIsCheapForHalfAnHour) {
    MergeEnergySaleData sale;
    EXPECT_TRUE(sale.checkActive());
    EXPECT_TRUE(sale.canAutoShow());
    sale.didAutoShow();
    pass(100);
    EXPECT_FALSE(sale.canAutoShow());
    sale.onCompletedPurchase(IAPTransaction::create("t", 301));
    EXPECT_TRUE(sale.isActive());
    MergeEnergySaleData again;
    readBack(sale, again);
    EXPECT_EQ(again.getRemainSeconds(), 1700);
    again.onCompletedPurchase(IAPTransaction::create("t", 202));
    EXPECT_FALSE(again.isActive());
    setTime("2020-01-01 00:00:00");
    EXPECT_EQ(sale.getRemainSeconds(), 1800);
}

TEST_F(EventsTest, EachStepOfAChainOpensTheNext) {
    ASSERT_TRUE(chain().checkActive());
    EXPECT_EQ(chain().getRemainSeconds(), 6 * kDay - 10 * kHour);
    chain().claimReward();
    const IAPProductID wanted = chain().getCurrentReward()->getProductID();
    ASSERT_NE(wanted, 0);
    int last = chain().getMaxIndex();  // that is sold
    Vector<Reward*> rest;              // what its price brings
    for (; chain().getReward(last)->isFree(); --last) rest.append(chain().getReward(last)->getRewards());
    rest.append(chain().getReward(last)->getRewards());
    const auto twice = [](IAPProductID product) {
        IAPTransaction* const transaction = IAPTransaction::create("t", product);
        transaction->setQuantity(2);
        return transaction;
    };

    int before = user()->getDiamonds();
    chain().didPurchased(twice(chain().getReward(last)->getProductID()));
    EXPECT_EQ(user()->getDiamonds(), before + 2 * count(kRewardDiamond, rest))
        << "another step's: paid at once";
    EXPECT_EQ(count(kRewardEnergy, chain().getPaidRewards()), 2 * count(kRewardEnergy, rest));
    EXPECT_FALSE(chain().getCurrentReward()->isPurchased());

    const int diamonds = count(kRewardDiamond, chain().getCurrentReward()->getRewards());
    ASSERT_GT(diamonds, 0);
    chain().didPurchased(twice(wanted));
    EXPECT_TRUE(chain().getCurrentReward()->isFree());
    EXPECT_TRUE(chain().getPaidRewards().empty()) << "they wait for the player";
    restart();
    before = user()->getDiamonds();
    chain().claimReward();
    EXPECT_EQ(user()->getDiamonds(), before + 2 * diamonds);
    before = user()->getDiamonds();
    chain().didPurchased(twice(wanted));
    EXPECT_EQ(user()->getDiamonds(), before + 2 * diamonds) << "bought again in the same sale";
    restart();
    pass(7 * kDay);
    EXPECT_TRUE(chain().isActive());
    chain().checkFinished();
    EXPECT_TRUE(chain().isActive()) << "it owes what was paid for";
    EXPECT_FALSE(chain().claimUnclaimedRewards().empty());
    EXPECT_TRUE(chain().checkActive());
}

TEST_F(EventsTest, ThemesTakeTurns) {
    EndlessSaleData sale;
    std::set<int> themes;
    EndlessSaleType last = kEndlessSaleNone;
    for (int week = 0; week < 6; ++week) {
        EndlessSaleType type;
        EndlessSaleID id;
        sale.getEndlessSaleTypeAndID(type, id);
        EXPECT_NE(type, last);
        sale.active(type, id);
        if (type == kEndlessSale6X) themes.insert(id);
        last = type;
    }
    EXPECT_EQ(themes, (std::set{101, 102, 103}));

    DataConfig::shareInstance()->parseEndlessSaleCfg_3X(tableOf("[]"));
    for (int i = 0; i < 3; ++i) {
        EndlessSaleType type;
        EndlessSaleID id;
        sale.getEndlessSaleTypeAndID(type, id);
        EXPECT_EQ(type, kEndlessSale6X) << "the other has no steps";
        sale.active(type, id);
    }
}

TEST_F(EventsTest, AHolidaysSaleRunsOnItsDayAndComesOnce) {
    const std::map<std::pair<int, int>, EndlessSaleID> holidays = {
        {{2, 14}, 403}, {{3, 17}, 302}, {{10, 31}, 301}, {{12, 25}, 402}};
    std::map<std::pair<int, EndlessSaleID>, int> begun;  // by year and theme
    for (setTime("2026-01-05 12:00:00"); TDDate().getYear() <= 2030; pass(kDay)) {
        const TDDate today;
        chain().checkFinished();
        begun[{today.getYear(), chain().getEndlessSaleID()}] += chain().checkActive();
        const bool isMothersDay =
            today.getMonth() == 5 && today.getWeekday() == 7 && (today.getDay() - 1) / 7 == 1;
        const auto holiday = holidays.find({today.getMonth(), today.getDay()});
        if (isMothersDay || holiday != holidays.end()) {
            EXPECT_EQ(chain().getEndlessSaleID(), isMothersDay ? 401 : holiday->second) << today.getString();
        }
    }
    for (const auto& [sale, times] : begun)
        if (sale.second > 300) {
            EXPECT_EQ(times, 1) << sale.first << ": " << sale.second;
        }
}

TEST_F(EventsTest, ASaleOfAnUnknownTypeCountsAsNone) {
    EndlessSaleData sale;
    TDCoder coder;
    coder.encodeIntForKey(7, EndlessSaleData::kCoderKey_EndlessSaleType);
    sale.initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    EXPECT_EQ(sale.getEndlessSaleType(), kEndlessSaleNone);
    EXPECT_TRUE(sale.checkActive());
}

// --- Videos

TEST_F(EventsTest, VideosAreLimited) {
    AdData& ads = *user()->getAdData();
    EXPECT_TRUE(ads.canWatchVideoAd(kVideoAdEnergyStore));
    ads.videoAdDidCompleted(kVideoAdEnergyStore);
    EXPECT_EQ(ads.getVideoAdData(kVideoAdEnergyStore)->getRemainSeconds(), 300);
    EXPECT_FALSE(ads.canWatchVideoAd(kVideoAdEnergyStore));
    pass(299.5);
    EXPECT_TRUE(ads.canWatchVideoAd(kVideoAdEnergyStore));
    for (int i = 0; i < 10; ++i) ads.videoAdDidCompleted(kVideoAdUnlockBubble);
    EXPECT_FALSE(ads.canWatchVideoAd(kVideoAdUnlockBubble));
    restart();
    EXPECT_FALSE(user()->getAdData()->canWatchVideoAd(kVideoAdUnlockBubble));
    pass(14 * kHour);
    EXPECT_TRUE(user()->getAdData()->canWatchVideoAd(kVideoAdUnlockBubble));
    EXPECT_FALSE(user()->getAdData()->canWatchVideoAd(VideoAdType(77)));
}

TEST_F(EventsTest, TheDaysVideosAreBackAtMidnight) {
    user()->getAdData()->videoAdDidCompleted(kVideoAdUnlockBubble);
    const VideoAdData& videos = *user()->getAdData()->getVideoAdData(kVideoAdUnlockBubble);
    setTime("2026-03-10 23:59:59");
    pass(0.5);
    EXPECT_EQ(videos.getResetRemainSeconds(), 1);
    pass(0.5);
    EXPECT_EQ(videos.getResetRemainSeconds(), 0);
}

TEST_F(EventsTest, TheWheelComesBackAfterAClockThatStoodAhead) {
    SpinVideoAdData& wheel = *user()->getAdData()->getSpinVideoAdData();
    setTime("2027-03-10 10:00:00");
    wheel.didAutoPop();
    setTime("2026-03-10 10:00:00");
    EXPECT_FALSE(wheel.checkAutoPop());
    pass(kDay);
    EXPECT_TRUE(wheel.checkAutoPop());
}

TEST_F(EventsTest, ANegativeLimitAllowsNoVideo) {
    AdData& ads = *user()->getAdData();
    ads.videoAdDidCompleted(kVideoAdEnergyStore);
    ads.getVideoAdData(kVideoAdEnergyStore)->updateConfig("-2147483648,-2147483648");
    EXPECT_EQ(ads.getVideoAdData(kVideoAdEnergyStore)->getRemainCount(), 0);
    EXPECT_FALSE(ads.canWatchVideoAd(kVideoAdEnergyStore));
}

TEST_F(EventsTest, EveryFifthSpinWinsTheJackpot) {
    SpinVideoAdData& wheel = *user()->getAdData()->getSpinVideoAdData();
    wheel.updateConfig("12,0");
    const auto spin = [&](int count) {
        for (; count > 0; --count) wheel.didWatchCompleted();
    };
    spin(5);
    EXPECT_EQ(wheel.getJackpotProgress(), 5);
    wheel.didClaimJackpotReward();
    spin(7);
    EXPECT_EQ(wheel.getRemainCount(), 3) << "a run that has begun can be finished";
    spin(2);
    setTime("2026-03-10 23:59:50");
    wheel.markJackpotVideoAd();
    wheel.setVideoAdStartTime(deviceTime());
    pass(30);
    spin(1);
    EXPECT_EQ(wheel.getJackpotProgress(), 5) << "it counts for the day on which it began";
    wheel.didClaimJackpotReward();
    EXPECT_EQ(wheel.getRemainCount(), 0);
    spin(1);
    EXPECT_EQ(wheel.getJackpotProgress(), 1) << "a new day, a new run";
}

// The address sanitiser would tell.
TEST_F(EventsTest, RemoteLimitsReachNoRecordThatIsGone) {
    make<VideoAdData>(nullptr, kVideoAdEnergyStore);
    TDEventCenter::sharedInstance()->postEvent(FirebaseConfig::kFirebaseConfigCallbackEventDidUpdate);
}

TEST_F(EventsTest, ASaveWithoutADayLocksNoVideo) {
    VideoAdData video(nullptr, kVideoAdEnergyStore);
    TDCoder coder;
    coder.encodeIntForKey(2147483647, VideoAdData::kCoderKey_WatchCount);
    video.initWithCoder(TDCoder::getDecodeObject(coder.getEncodeDic()));
    EXPECT_TRUE(video.canWatchVideoAd());
}

}  // namespace
