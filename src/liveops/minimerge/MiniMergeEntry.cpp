#include "liveops/minimerge/MiniMergeEntry.h"

#include "data/DataManager.h"
#include "data/LiveOpsManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"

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
    // When the time has run out meanwhile, the chain pays what it owes.
    show(start, [this, start] {
        if (!start->isDidClickPlay() || !open()) resume();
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
        screen_.runCollectCurrencyAction(reward, from, delay);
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

// --- The end ---

void MiniMergeEntry::end() {
    show(MiniMergeStateAlert::createTimeoutAlert(), [this] { event().isActive() ? payTheRest() : resume(); });
}

// Paid and finished in one save: whoever leaves before gets it the next time.
void MiniMergeEntry::payTheRest() {
    const Vector<Reward*> rest = event().claimUnclaimedRewards();
    refresh();
    settle(rest, text("SummerGardenReward.info") + "\n" + text("Common.UnclaimedRewards"), [this] {
        if (LiveOpsManager::getInstance()->checkMiniMergeActive()) refresh();
        resume();
    });
}

void MiniMergeEntry::refresh() {
    DataManager::currentMergeData()->getOrderManager()->updateLiveOpsReward();
    save();
    update();
}
