#include "support/Happenings.h"

#include "common/Constants.h"
#include "data/Current.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Clock.h"
#include "liveops/ranking/TimeServer.h"
#include "platform/IAPCallback.h"
#include "support/GameFixture.h"

using engine::Clock;

namespace {

constexpr double kMinute = 60;
constexpr IAPProductID kDiamonds = 1, kClockOffer = 302, kDeal = 401, kSuperPass = 502;

void pass(double seconds) { Clock::shared().advance(seconds); }

void spendAway(double seconds) {
    GameFixture::leaveApp();
    pass(seconds);
    GameFixture::comeBack();
}

void buyLate(IAPProductID product) {
    IAPCallback::purchaseCompleted(IAPTransaction::create("late " + std::to_string(product), product));
}

void claim(Reward* reward) { ValueData::finishDisplay(reward); }

// One reward of each kind, as the windows do.
void claimEverywhere() {
    // A task that can't be the one that a login fulfils.
    MissionTask* const task = current::missions().getMissionGroup(1)->getMissions().last();
    task->collect(task->getTarget());
    current::missions().claimMission(task);
    claim(task->getReward());

    SeasonPassData& season = current::seasonPass();
    season.addExp(season.getLevelNeedExp());
    season.didSyned();  // the points have flown
    season.claimFreeRewards(1);

    PinataPartyData& party = current::pinataParty();
    party.addPointCount(party.getPinataTargetCount());
    while (!party.canClaimReward()) party.smashPinata();
    party.didClaimReward();

    for (Reward* const reward : current::miniMerge().claimCollectionItem(kItemMiniMerge, 1)) claim(reward);
    current::itemCollection().checkItemCollection(kFirstCookware, 1, kCollectionClaimed);
    current::store().refreshItems(false);
    current::store().getStoreItem(0)->didPurchase();
}

// As on another screen that lies over this one.
void serveAll() {
    while (MergeOrderData* const order = current::orders().getOrderDatas().first())
        current::orders().onOrderDidSubmited(engine::Ptr<MergeOrderData>(order), nullptr);
    current::orders().checkNewOrders();
    current::seasonPass().didSyned();  // the points have flown
}

}  // namespace

const std::vector<Happening>& happenings() {
    static const std::vector<Happening> all = {
        {"Midnight", "2026-09-08 23:58:00", [] { pass(5 * kMinute); }},
        {"MidnightToThursday", "2026-09-09 23:58:00", [] { pass(5 * kMinute); }},
        {"SundayNight", "2026-09-13 23:58:00", [] { pass(5 * kMinute); }},
        {"MonthsEnd", "2026-09-30 23:58:00", [] { pass(5 * kMinute); }},
        {"TheServersTime", "2026-09-08 10:00:00", [] { tellTime(); }, false},
        {"AnHourAway", "2026-09-08 10:00:00", [] { spendAway(60 * kMinute); }},
        {"ThreeDaysAway", "2026-09-11 10:00:00", [] { spendAway(3 * kSecondsPerDay); }},
        {"Coins", "2026-09-08 10:00:00", [] { current::coins().add(100000, true); }},
        {"Energy", "2026-09-08 10:00:00", [] { current::energy().use(30, true); }},
        {"ALatePurchase", "2026-09-08 10:00:00",
         [] {
             for (const IAPProductID product : {kDiamonds, kClockOffer, kDeal, kSuperPass}) buyLate(product);
         }},
        {"OrdersServed", "2026-09-08 10:00:00", [] { serveAll(); }, true, true},
        {"AClaim", "2026-09-11 10:00:00", [] { claimEverywhere(); }},
    };
    return all;
}
