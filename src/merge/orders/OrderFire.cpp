/*
 * Switches an order between no fire, a charge and standing flames. prepareCharge() holds show()
 * back until playCharge() has run its time; a timer on the card then calls finishCharge(), which
 * lights the flames if the boost still covers the order. hide() ends each of these states, and
 * awaitsCharge_ carries the wait from call to call.
 */
#include "merge/orders/OrderFire.h"

#include <utility>

#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "ui/Look.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using current::flambe;

namespace {

constexpr const char* kChargeKey = "charge";
constexpr float kCharge = 1.5f;
constexpr int kZCharge = 2;  // before the card's background; the flames rise behind it

// Blue in the relay.
int inColor(int fileID) { return fileID + (flambe().isRelayMode() ? 0 : 1); }

}  // namespace

void OrderFire::show() {
    if (awaitsCharge_) return;
    const int fileID = inColor(kSpineFlambeOrder);
    // The mode can change the colour, so flames of the other file are given back first. inColor()
    // counts on ids in pairs: the named one for the relay, the one after it otherwise.
    if (flames_ && flames_->getFileID() != fileID)
        UISpineLoader::sharedInstance()->removeAndCacheAnimation(std::exchange(flames_, nullptr));
    if (flames_ && flames_->isVisible()) return;
    if (!flames_) flames_ = add(fileID, 0);
    if (!flames_) return;
    flames_->setVisible(true);
    flames_->setAnimation("Idle", true);
}

void OrderFire::hide() {
    awaitsCharge_ = false;
    clear();
}

void OrderFire::prepareCharge() {
    awaitsCharge_ = true;
    clear();
}

void OrderFire::playCharge() {
    if (!awaitsCharge_) return;
    clear();
    charge_ = add(inColor(kSpineFlambeCharge), kZCharge);
    if (!charge_) return finishCharge();
    charge_->setAnimation("Show", false, true);
    card_.scheduleOnce(kChargeKey, kCharge, [this](float) { finishCharge(); });
}

void OrderFire::finishCharge() {
    // The flag has to fall before show(), which does nothing while it is set.
    if (!std::exchange(awaitsCharge_, false)) return;
    if (flambe().isBoostActive() && flambe().isOrderIDAccelerated(orderID_)) show();
}

void OrderFire::clear() {
    card_.unschedule(kChargeKey);
    if (flames_) flames_->setVisible(false);
    if (charge_) charge_->removeFromParent();
    charge_ = nullptr;
}

UISpineAnimation* OrderFire::add(int fileID, int zOrder) {
    return put(&card_, UISpineLoader::sharedInstance()->getAnimation(fileID), anchor::bottom, {0, height_},
               zOrder);
}
