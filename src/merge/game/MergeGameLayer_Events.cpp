// Live events in the kitchen, and what is told about the fire of flambe mode.
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "liveops/flambe/FireModeHelpAlert.h"
#include "liveops/flambe/FlambeChefAlert.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/orders/MergeOrderLayer.h"

using current::flambe;

// Not while a customer is served.
bool MergeGameLayer::canShowEventAlert() const { return canShowAlert() && !strip_->isOrderActioning(); }

void MergeGameLayer::checkLeaderboardAutoPopup() { events_.leaderboard.checkAutoPopup(); }

void MergeGameLayer::announceFire() {
    show(FlambeChefAlert::create(flambe().isRelayMode(), flambe().getRemainBoostSeconds()),
         [this] { explainFire(); });
}

void MergeGameLayer::explainFire() {
    if (!flambe().shouldShowHelpAlert()) return playFlambeModeCharge();
    const bool isRelay = flambe().isRelayMode();
    flambe().markHelpAlertShown(isRelay);
    show(FireModeHelpAlert::create(isRelay), [this] { playFlambeModeCharge(); });
}
