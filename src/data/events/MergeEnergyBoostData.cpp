#include "data/events/MergeEnergyBoostData.h"

#include <algorithm>

#include "common/EventManager.h"
#include "common/FileConfig.h"
#include "common/Records.h"
#include "config/MergeConstant.h"
#include "data/Current.h"

using namespace tandrel2d;

namespace {

constexpr int kX2Energy = 100, kX4Energy = 200;
constexpr int kMinutes = 30;
constexpr int kSeconds = kMinutes * kSecondsPerMinute;
constexpr int kStoreMinutes[] = {0, 15, 15, 20, 25, 30};  // by the number of the refill

EnergyBoost boostFor(int energy) {
    const int level = current::merge().getOrderLevel();
    if (energy >= kX4Energy && level >= MergeConstant::kEnergyBoostX4UnlockLevel) return kEnergyBoostX4;
    if (energy >= kX2Energy && level >= MergeConstant::kEnergyBoostX2UnlockLevel) return kEnergyBoostX2;
    return kEnergyBoostNone;
}

}  // namespace

MergeEnergyBoostData::MergeEnergyBoostData() : SavedRecord(FileConfig::kDataFileName_EnergyBoost) {}

// No refills lengthen it by a day.
double MergeEnergyBoostData::remaining() { return end_.remaining(kSeconds, kSecondsPerDay, *this); }

bool MergeEnergyBoostData::isActive() { return available_ != kEnergyBoostNone && remaining() > 0; }

int MergeEnergyBoostData::getRemainSeconds() { return isActive() ? wholeSeconds(remaining()) : 0; }

void MergeEnergyBoostData::changed() {
    dataChanged();
    EventManager::postEventUpdatedEnergyBoost();
}

void MergeEnergyBoostData::setEnergyBoost(EnergyBoost boost) {
    if (boost != kEnergyBoostNone && boost > getAvailableEnergyBoost()) return;
    if (boost == boost_) return;
    boost_ = boost;
    changed();
}

void MergeEnergyBoostData::checkEnergyBoostActive(int energy) {
    const EnergyBoost boost = boostFor(energy);
    if (boost == kEnergyBoostNone) return;
    if (!isActive()) {
        activeEnergyBoost(boost);
        EventManager::postEventActivatedEnergyBoost(kMinutes);
    } else if (boost > available_) {
        available_ = boost;
        changed();
        EventManager::postEventUnlockedEnergyBoost(boost);
    }
}

EnergyBoost MergeEnergyBoostData::getAvailableEnergyBoostAfterReceivingEnergy(int energy) {
    return std::max(boostFor(energy), getAvailableEnergyBoost());
}

void MergeEnergyBoostData::activeEnergyBoost(EnergyBoost boost) {
    boost_ = available_ = boost;
    end_.at = deviceTime() + kSeconds;
    changed();
}

int MergeEnergyBoostData::getEnergyStoreDurationMinutes(int purchase) const {
    return kStoreMinutes[std::clamp<int>(purchase, 0, std::size(kStoreMinutes) - 1)];
}

void MergeEnergyBoostData::addEnergyStoreDuration(int purchase) {
    if (purchase < 1 || !isActive()) return;
    const int minutes = getEnergyStoreDurationMinutes(purchase);
    end_.at += minutes * kSecondsPerMinute;
    changed();
    EventManager::postEventAddedEnergyBoostDuration(minutes);
}

void MergeEnergyBoostData::checkExpired() {
    if (available_ == kEnergyBoostNone || isActive()) return;
    boost_ = available_ = kEnergyBoostNone;
    end_.clear();
    changed();
}

int MergeEnergyBoostData::getEnergyConsume() { return 1 << getEnergyBoost(); }

void MergeEnergyBoostData::encodeWithCoder(TDCoder* coder) {
    if (boost_ != kEnergyBoostNone) coder->encodeIntForKey(boost_, kCoderKey_EnergyBoost);
    if (available_ != kEnergyBoostNone) coder->encodeIntForKey(available_, kCoderKey_AvailableEnergyBoost);
    if (end_.isSet()) coder->encodeDoubleForKey(end_.at, kCoderKey_BoostEndTime);
}

void MergeEnergyBoostData::initWithCoder(TDCoder* coder) {
    available_ = static_cast<EnergyBoost>(decodeWithin(coder, kCoderKey_AvailableEnergyBoost,
                                                       kEnergyBoostNone, kEnergyBoostX4, kEnergyBoostNone));
    boost_ = static_cast<EnergyBoost>(
        decodeWithin(coder, kCoderKey_EnergyBoost, kEnergyBoostNone, available_, kEnergyBoostNone));
    end_.at = decodeMoment(coder, kCoderKey_BoostEndTime);
}
