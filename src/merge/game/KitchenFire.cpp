#include "merge/game/KitchenFire.h"

#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeOrderManager.h"
#include "liveops/flambe/FireModeHelpAlert.h"
#include "liveops/flambe/FlambeChefAlert.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/orders/MergeOrderLayer.h"

using current::flambe;

namespace {

constexpr float kUntilFire = 0.2f;

}  // namespace

void KitchenFire::startFlambeMode(const MergeRules::Served& served) {
    if (served.didLightFire) {
        isChefDue_ = true;
        if (!current::orders().checkUpgrade()) prepareCharge();
    } else if (served.didHandOnFire) {
        kitchen_.getOrderLayer()->prepareFlambeModeOrderScroll();
        prepareCharge();
        playCharge();
    }
}

void KitchenFire::showPendingFlambeChefAlert() {
    if (!std::exchange(isChefDue_, false) || !flambe().isBoostActive()) return;
    prepareCharge();
    announce();
}

void KitchenFire::announce() {
    kitchen_.showWhenFree(FlambeChefAlert::create(flambe().isRelayMode(), flambe().getRemainBoostSeconds()),
                          [this] { explain(); });
}

void KitchenFire::explain() {
    if (!flambe().shouldShowHelpAlert()) return playCharge();
    const bool isRelay = flambe().isRelayMode();
    flambe().markHelpAlertShown(isRelay);
    kitchen_.show(FireModeHelpAlert::create(isRelay), [this] { playCharge(); });
}

void KitchenFire::prepareCharge() {
    kitchen_.getOrderLayer()->prepareFlambeModeCharge();
    kitchen_.getBoard()->prepareFlambeModeCharge();
}

void KitchenFire::playCharge() {
    kitchen_.delayPlayEffect(kSoundFlambeFire, kUntilFire);
    kitchen_.getOrderLayer()->playFlambeModeCharge();
    kitchen_.getBoard()->playFlambeModeCharge();
}
