// Live events in the kitchen, and what is told about the fire of flambe mode.
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "liveops/flambe/FireModeHelpAlert.h"
#include "liveops/flambe/FlambeChefAlert.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/orders/MergeOrderLayer.h"

using current::flambe;

void MergeGameLayer::createEvents() {
    events_.pinata.updatePanel = [this] {
        strip_->updatePinataPartyPanel(false);
        refreshOrderRewards();
    };
    events_.seasonPass.updatePanel = [this] {
        strip_->updateSeasonPassPanel(false);
        refreshOrderRewards();
    };
    events_.missions.updatePanel = [this] { strip_->updateMissionPanel(false); };
    events_.miniMerge.updatePanel = [this] {
        strip_->updateMiniMergePanel(false);
        refreshOrderRewards();
    };
    events_.leaderboard.updatePanel = [this] { strip_->updateLeaderboardPanel(false); };
    events_.leaderboard.roundStartedCallback = [this] {
        board_->stopHint();
        strip_->reloadOrders();
        board_->checkOrderItems();
    };
    energyBoost_.begunCallback = [this] { isBoostGuideDue_ = true; };
    energyBoost_.toldCallback = [this] { checkEnergyBoostGuide(); };
    endlessSale_.updatePanel = [this] { strip_->updateTempInventoryPanel(false); };
}

// While a customer is served, the strip does it by itself when he has gone.
void MergeGameLayer::refreshOrderRewards() {
    if (!strip_->isOrderActioning()) strip_->updateOrderRewards();
}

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
