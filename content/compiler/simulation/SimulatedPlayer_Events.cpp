// What a player does about live events: now and then a look at each. Whatever is over pays what it owes.

#include "common/Constants.h"
#include "common/Scenes.h"
#include "common/Times.h"
#include "compiler/simulation/SimulatedPlayer.h"
#include "data/LiveOpsManager.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MiniMergeData.h"
#include "data/merge/PinataPartyData.h"
#include "data/player/EnergyData.h"
#include "platform/IAPTransaction.h"

using namespace engine;

namespace pack {
namespace {

constexpr double kVisit = kSecondsPerMinute;
constexpr double kPause = 4 * kSecondsPerHour;
constexpr int kDays = 7, kBoxes = 5;  // of the missions
constexpr int kVipPass = 501;

}  // namespace

bool SimulatedPlayer::visitEvents() {
    if (deviceTime() < nextVisit_) return false;
    nextVisit_ = deviceTime() + kPause;
    watchEvents();
    visitMissions();
    visitSeason();
    visitParty();
    visitGarden();
    visitLeaderboard();
    visitChain();
    LiveOpsManager::getInstance()->checkActive();
    merge_.getOrderManager()->checkNewOrders();
    visitOffers();
    watchEvents();
    spend(kVisit);
    return true;
}

void SimulatedPlayer::watchEvents() {
    const auto watch = [this](LiveEvent event, bool isOn) {
        LiveEventCount& count = events_[event];
        count.begun += isOn && !count.isOn;
        count.ended += !isOn && count.isOn;
        count.isOn = isOn;
    };
    watch(kEventMissions, user_.getMissionData()->isActive());
    watch(kEventSeason, user_.getSeasonPassData()->isActive());
    watch(kEventParty, merge_.getPinataPartyData()->isActive());
    watch(kEventGarden, user_.getMiniMergeData()->isActive());
    if (events_[kEventGarden].begun > static_cast<int>(gardens_.size()))
        gardens_.push_back({.orderLevel = user_.getOrderLevel(), .begin = deviceTime()});
    watch(kEventLeaderboard, merge_.getLeaderboardData()->isUnderWay());
    watch(kEventFire, merge_.getFlambeModeData()->isBoostActive());
    watch(kEventChain, user_.getEndlessSaleData()->isActive());
    watch(kEventEnergySale, merge_.getEnergySaleData()->isActive());
    for (MergeSaleData* const offer : merge_.getSales())
        watch(offerOf(offer->getSaleType()), offer->isActive());
}

void SimulatedPlayer::receive(LiveEvent event, const Vector<Reward*>& rewards) {
    arrive(rewards);
    events_[event].paid += !rewards.empty();
}

bool SimulatedPlayer::buy(LiveEvent event, int productID) {
    if (!buys_) return false;
    IAPTransaction* const purchase = IAPTransaction::create("simulation", productID);
    if (!user_.completePurchase(purchase)) return false;
    receive(event, purchase->getRewards());
    return true;
}

bool SimulatedPlayer::refill() {
    MergeEnergyStoreData& store = *merge_.getEnergyStoreData();
    const int price = store.getEnergyDiamonds();
    if (price > dearestRefill_ || !isTired() || !user_.getDiamondData()->pay(price, kGemConsumeEnergyStore))
        return false;
    store.didPurchase();
    user_.addReward(Reward::create(kRewardEnergy, store.getEnergyCount()));
    return true;
}

void SimulatedPlayer::visitMissions() {
    MissionData& missions = *user_.getMissionData();
    if (missions.isExpired()) return receive(kEventMissions, missions.claimUnclaimedRewards());
    for (int day = 1; day <= kDays && missions.isActive(); ++day)
        for (MissionTask* task : missions.getMissionGroup(day)->getMissions())
            if (missions.claimMission(task)) receive(kEventMissions, {task->getReward()});
    for (int box = 1; box <= kBoxes; ++box)
        if (missions.claimReward(box)) receive(kEventMissions, missions.getRewards(box));
}

void SimulatedPlayer::visitSeason() {
    SeasonPassData& season = *user_.getSeasonPassData();
    if (season.isExpired()) return receive(kEventSeason, season.claimUnclaimedRewards());
    if (season.canPurchase(kSeasonPassPurchaseVip)) buy(kEventSeason, kVipPass);
    const auto claim = [&](const Vector<Reward*>& rewards) {
        user_.addRewards(rewards, {.scene = kGemBonusSeasonPass, .display = true});
        receive(kEventSeason, rewards);
    };
    for (int level = 1; level <= season.getCurrentLevel(); ++level) {
        if (season.canClaimFreeRewards(level)) {
            claim(season.getLevel(level)->getFreeRewards());
            season.claimFreeRewards(level);
        }
        if (season.canClaimPremiumRewards(level)) {
            claim(season.getLevel(level)->getPremiumRewards());
            season.claimPremiumRewards(level);
        }
    }
}

void SimulatedPlayer::visitParty() {
    PinataPartyData& party = *merge_.getPinataPartyData();
    if (party.isExpired()) return receive(kEventParty, party.claimUnclaimedRewards());
    while (party.canClaimReward() || party.smashPinata().first > 0) {
        if (!party.canClaimReward()) continue;
        const Vector<Reward*> rewards = party.getPinataRewards(party.getIndex());
        user_.addRewards(rewards);
        receive(kEventParty, rewards);
        party.didClaimReward();
    }
}

void SimulatedPlayer::visitLeaderboard() {
    LeaderboardData& board = *merge_.getLeaderboardData();
    for (const int stars : {1, 3, 5})
        if (board.claimStarReward(board.getRound(), stars))
            receive(kEventLeaderboard, board.getStarRewards(stars));
    const Vector<Reward*> rewards = board.getRankRewards();
    if (!board.claimRankReward(board.getRound())) return;
    receive(kEventLeaderboard, rewards);
    board.startNextRound();
}

void SimulatedPlayer::visitChain() {
    EndlessSaleData& chain = *user_.getEndlessSaleData();
    chain.checkFinished();
    if (chain.isExpired()) receive(kEventChain, chain.claimUnclaimedRewards());
    chain.checkActive();
    watchEvents();  // it may be over before the visit is
    while (chain.isActive() && chain.getCurrentReward()) {
        const Ptr<EndlessSaleReward> step = chain.getCurrentReward();
        if (!step->isFree() && !buy(kEventChain, step->getProductID())) return;
        chain.claimReward();
        ++events_[kEventChain].paid;
    }
}

void SimulatedPlayer::visitOffers() {
    for (MergeSaleData* const offer : merge_.getSales()) offer->activate();
    merge_.getEnergySaleData()->checkActive();
    watchEvents();
    for (MergeSaleData* const offer : merge_.getSales())
        if (offer->isActive()) buy(offerOf(offer->getSaleType()), offer->getProductID());
    if (merge_.getEnergySaleData()->isActive())
        buy(kEventEnergySale, merge_.getEnergySaleData()->getProductIDs().front());
}

}  // namespace pack
