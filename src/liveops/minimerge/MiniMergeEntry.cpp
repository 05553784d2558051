#include "liveops/minimerge/MiniMergeEntry.h"

#include "data/Current.h"
#include "data/LiveOpsManager.h"
#include "liveops/minimerge/MiniMergeMainAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"

using namespace engine;
using current::miniMerge;

void MiniMergeEntry::update() { showButton(miniMerge().isActive(), MiniMergeMainItem::create); }

// Items that wait can still be placed.
bool MiniMergeEntry::settle() {
    if (!miniMerge().isActive() || !miniMerge().isExpired()) return false;
    if (miniMerge().getItemCount() < 1 || !showWindow()) end();
    return true;
}

bool MiniMergeEntry::offer() {
    if (!miniMerge().isActive() || !miniMerge().canAutoShowStart()) return false;
    MiniMergeStateAlert* const start = MiniMergeStateAlert::createStartAlert();
    if (!start) return false;
    miniMerge().didAutoShowStart();
    announce(start);
    return true;
}

bool MiniMergeEntry::showWindow() {
    MiniMergeMainAlert* const window = miniMerge().isActive() ? MiniMergeMainAlert::create() : nullptr;
    if (!window) return false;
    miniMerge().didAutoShowStart();
    window->collectCurrencyCallback = [this](Reward* reward, Vec2 from, float delay) {
        screen_.flights().runCollectCurrencyAction(reward, from, delay);
    };
    window->collectMergeItemCallback = [this](Vec2 from, Reward* reward) {
        screen_.flights().runCollectMergeItemAction(from, reward);
    };
    show(window, [this, window] {
        if (miniMerge().isExpired()) end();
        else if (window->isDidClickPlay() && playCallback) playCallback();
        else resume();
    });
    return true;
}

// --- The end ---

void MiniMergeEntry::end() {
    showNext(MiniMergeStateAlert::createTimeoutAlert(),
             [this] { miniMerge().isActive() ? payTheRest() : resume(); });
}

void MiniMergeEntry::payTheRest() {
    const Vector<Reward*> rest = miniMerge().claimUnclaimedRewards();
    showRewards(rest, text("SummerGardenReward.info") + "\n" + text("Common.UnclaimedRewards"), [this] {
        LiveOpsManager::getInstance()->checkMiniMergeActive();
        resume();
    });
}
