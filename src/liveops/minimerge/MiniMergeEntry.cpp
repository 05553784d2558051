#include "liveops/minimerge/MiniMergeEntry.h"

#include "data/DataManager.h"
#include "data/LiveOpsManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"

using namespace engine;

namespace {

MiniMergeData& event() { return *DataManager::currentUser()->getMiniMergeData(); }

}  // namespace

void MiniMergeEntry::update() { showButton(event().isActive(), MiniMergeMainItem::create); }

bool MiniMergeEntry::check() {
    if (!mayOpen() || !event().isActive()) return false;
    if (event().isExpired()) {
        if (event().getItemCount() < 1 || !open()) end();
        return true;
    }
    MiniMergeStateAlert* const start =
        event().canAutoShowStart() ? MiniMergeStateAlert::createStartAlert() : nullptr;
    if (!start) return false;
    event().didAutoShowStart();
    save();
    show(start, [this, start] {
        if (event().isExpired()) finish();
        if (!event().isActive() || !start->isDidClickPlay() || !open()) resume();
    });
    return true;
}

bool MiniMergeEntry::open() {
    MiniMergeMainAlert* const window =
        mayOpen() && event().isActive() ? MiniMergeMainAlert::create() : nullptr;
    if (!window) return false;
    event().didAutoShowStart();
    save();
    window->collectCurrencyCallback = [this](Reward* reward, Vec2 from, float delay) {
        collect(reward, from, delay);
    };
    window->collectMergeItemCallback = [this](Vec2 from, Reward* reward) {
        screen_.runCollectMergeItemAction(from, reward);
    };
    show(window, [this, window] {
        save();
        update();
        if (event().isExpired()) end();
        else if (window->isDidClickPlay() && playCallback) playCallback();
        else resume();
    });
    return true;
}

void MiniMergeEntry::collect(Reward* reward, Vec2 from, float delay) {
    switch (reward->getType()) {
        case kRewardCoin: return screen_.runCollectCoinsAction(reward, from, delay);
        case kRewardDiamond: return screen_.runCollectDiamondAction(reward, from, delay);
        case kRewardEnergy: return screen_.runCollectEnergyAction(reward, from, delay);
        case kRewardCookingBoost: return screen_.runCollectCookingBoostAction(reward, from, delay);
        default: return;
    }
}

// --- The end ---

void MiniMergeEntry::end() {
    show(MiniMergeStateAlert::createTimeoutAlert(), [this] { event().isActive() ? payTheRest() : resume(); });
}

// Paid and finished in one save: whoever leaves before gets it the next time.
void MiniMergeEntry::payTheRest() {
    const Vector<Reward*> rest = event().getUnclimedRewards();
    DataManager::currentUser()->addRewards(rest, false);
    finish();
    settle(rest, text("SummerGardenReward.info") + "\n" + text("Common.UnclaimedRewards"),
           [this] { beginNext(); });
}

void MiniMergeEntry::finish() {
    event().didFinished();
    DataManager::currentMergeData()->getOrderManager()->updateLiveOpsReward();
    save();
    update();
}

void MiniMergeEntry::beginNext() {
    if (LiveOpsManager::getInstance()->checkMiniMergeActive()) {
        DataManager::currentMergeData()->getOrderManager()->updateLiveOpsReward();
        save();
        update();
    }
    resume();
}
