#include "data/player/EnergyData.h"

#include <algorithm>

#include "common/EventManager.h"
#include "common/Records.h"
#include "common/Times.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "framework/coding/Changes.h"
#include "framework/date/TDDateOnline.h"

using namespace tandrel2d;

namespace {

constexpr int kMax = DataConstant::kEnergyMaxNum;
constexpr int kSecondsPerPoint = DataConstant::kEnergyChargeCD;

}  // namespace

void EnergyData::Charge::begin() {
    if (server <= 0 && TDDateOnline::isUpdated()) server = serverTime();
    if (boot <= 0) boot = bootTime();
}

int EnergyData::Charge::take(int missing) {
    const double running = bootTime();
    double elapsed = 0;
    if (TDDateOnline::isUpdated()) {
        const double now = serverTime();
        if (server <= 0) server = boot > 0 && running >= boot ? now - (running - boot) : now;
        server = std::min(server, now);
        elapsed = now - server;
        // The device has restarted since. At 0 there would be no moment to count from.
        if (boot <= 0 || boot > running) boot = std::max(running - elapsed, 1.0);
    } else {
        if (boot <= 0) return 0;
        boot = std::min(boot, running);
        elapsed = running - boot;
    }

    const int points = wholeSeconds(elapsed / kSecondsPerPoint);
    if (points >= missing) {
        *this = {};
        return missing;
    }
    if (server > 0) server += points * kSecondsPerPoint;
    if (boot > 0) boot += points * kSecondsPerPoint;
    return points;
}

void EnergyData::updateEnergy() {
    updateEnergyReal();
    updateEnergyTemp();
}

void EnergyData::updateEnergyReal() {
    if (isFullReal()) {
        charge_ = {};
        return;
    }
    askForServerTime();
    const Charge before = charge_;
    const int points = charge_.take(kMax - realValue_);
    if (charge_ == before) return;
    // After a restart of the device only the trusted time can say again what has come back.
    before.server > 0 ? dataRenewed() : dataChanged();
    if (points < 1) return;
    realValue_ += points;
    didChange();
    if (isFullReal()) EventManager::postEventUpdatedEnergy();
}

void EnergyData::updateEnergyTemp() {
    if (!isTempDisplay()) return;
    if (isFullTemp()) displayCharge_ = {};
    else if (displayCharge_.server <= 0 && displayCharge_.boot <= 0) displayValue_ = kMax;
    else displayValue_ += displayCharge_.take(kMax - displayValue_);
}

void EnergyData::add(int amount, bool display) {
    if (amount < 1) return;
    const bool wasFull = isFullReal();
    ValueData::add(amount, display);
    if (!wasFull && isFullReal()) EventManager::postEventUpdatedEnergy();
    updateEnergy();
}

bool EnergyData::use(int amount, bool display) {
    const bool isPaid = takeBack(amount, display);
    if (isPaid) current::user().collect(kMissionSpendEnergy, amount);
    return isPaid;
}

bool EnergyData::takeBack(int amount, bool display) {
    updateEnergy();
    if (amount < 1) return false;

    const bool isPaid = realValue_ >= amount;
    if (isPaid) {
        realValue_ -= amount;
        if (!isFullReal()) {
            charge_.begin();
            askForServerTime();
        }
        dataChanged();
        EventManager::postEventUpdatedEnergy();
    }
    if (display && isTempDisplay() && displayValue_ >= amount) {
        displayValue_ -= amount;
        if (!isFullTemp()) displayCharge_.begin();
    }
    return isPaid;
}

void EnergyData::refill(bool display) {
    updateEnergy();
    if (!isFullReal()) {
        realValue_ = kMax;
        charge_ = {};
        dataChanged();
    }
    if (display && isTempDisplay() && !isFullTemp()) {
        displayValue_ = kMax;
        displayCharge_ = {};
    }
}

void EnergyData::changeToDisplayTemp() {
    if (!isTempDisplay()) displayCharge_ = charge_;
    ValueData::changeToDisplayTemp();
}

void EnergyData::addTemp(int amount) {
    if (amount < 1) return;
    ValueData::addTemp(amount);
    updateEnergyTemp();
}

bool EnergyData::isEmptyReal() {
    updateEnergy();
    return getRealValue() < 1;
}

double EnergyData::getDisplayNextEnergyTime() const {
    if (isDisplayFull()) return 0;
    const Charge& charge = isTempDisplay() ? displayCharge_ : charge_;
    if (TDDateOnline::isUpdated() && charge.server > 0)
        return kSecondsPerPoint - (serverTime() - charge.server);
    if (charge.boot > 0) return kSecondsPerPoint - std::max(bootTime() - charge.boot, 0.0);
    return -1;
}

void EnergyData::encodeWithCoder(TDCoder* coder) {
    ValueData::encodeWithCoder(coder);
    if (charge_.server > 0) coder->encodeDoubleForKey(charge_.server, kCoderKey_EnergyCoolBegin);
    if (charge_.boot > 0) coder->encodeDoubleForKey(charge_.boot, kCoderKey_EnergyCoolBeginBoot);
}

void EnergyData::initWithCoder(TDCoder* coder) {
    ValueData::initWithCoder(coder);
    charge_.server = decodeMoment(coder, kCoderKey_EnergyCoolBegin, charge_.server);
    charge_.boot = decodeMoment(coder, kCoderKey_EnergyCoolBeginBoot, charge_.boot);
}
