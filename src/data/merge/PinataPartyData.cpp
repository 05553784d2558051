#include "data/merge/PinataPartyData.h"

#include <algorithm>
#include <cmath>

#include "common/CommonUtil.h"
#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "config/DataConfig.h"
#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/MergeOrderManager.h"
#include "engine/base/Text.h"
#include "framework/value/TDRandom.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kThursday = 4, kSunday = 7;
constexpr int kStartPoints = 15;
constexpr int kBoosts[] = {1, 5, 10};
constexpr int kCriticalChance = 15;  // percent
constexpr int kCriticalFactor = 10;
constexpr int kMostHits = 2147483548;  // beyond, a critical smash could overflow
constexpr double kEnergyOfAPoint = 40;
constexpr int kPointFactors[] = {1, 3, 8, 20};  // by how often the amount was halved

void report(int orderLevel, int stage) {
    TAManager::event("pinata_party", {{"order_level", toText(orderLevel)}, {"stage", toText(stage)}});
}

}  // namespace

PinataPartyData::PinataPartyData() : SavedRecord(FileConfig::kDataFileName_PinataParty) {}

PinataPartyData* PinataPartyData::create() { return loaded<PinataPartyData>(); }

// --- The party

bool PinataPartyData::repair() {
    if (isFinished_ || !window_.isSet()) return false;
    if (window_.repair(deviceTime())) dataChanged();
    return true;
}

void PinataPartyData::checkActive() {
    if (repair() || current::merge().getOrderLevel() < MergeConstant::kPinataPartyUnlockLevel) return;
    if (!window_.mayOpen(deviceTime())) return;
    const int64_t begin = CommonUtil::getEventStartTime(kThursday, kSunday);
    if (begin >= 0) active(begin, CommonUtil::getEventEndTime(kSunday));
}

bool PinataPartyData::active(double begin, double end) {
    const Map<int, PinataPartyCfg*>& steps = DataConfig::shareInstance()->getPinataPartyCfgs();
    if (!PinataPartyCfg::isValidConfig(steps, true)) return false;
    steps_ = steps;
    window_ = {begin, end, end};
    isFinished_ = false;
    canShowStart_ = canShowMain_ = true;
    points_ = kStartPoints;
    index_ = 1;
    hits_ = 0;
    boost_ = kBoosts[0];
    orderLevel_ = current::merge().getOrderLevel();
    dataChanged();
    report(orderLevel_, 0);
    return true;
}

int PinataPartyData::getRemainSeconds() { return repair() ? window_.remainSeconds(deviceTime()) : 0; }

void PinataPartyData::didAutoShowStart() {
    canShowStart_ = false;
    dataChanged();
}

void PinataPartyData::didAutoShowMain() {
    canShowMain_ = false;
    dataChanged();
}

Vector<Reward*> PinataPartyData::claimUnclaimedRewards() {
    if (!isActive() || !isExpired()) return {};
    const Vector<Reward*> owed = getUnclimedRewards();
    current::user().addRewards(owed);
    close();
    return owed;
}

void PinataPartyData::didFinished() { close(); }

void PinataPartyData::close() {
    canShowStart_ = canShowMain_ = false;
    isFinished_ = true;
    for (MergeOrderData* order : current::orders().getOrderDatas()) order->setPinataPartyReward(0);
    dataChanged();
}

// --- Bats

int PinataPartyData::getOrderPointCount(double energy) {
    if (!std::isfinite(energy) || energy <= 0) return 0;
    double amount = std::round(std::max(energy, kEnergyOfAPoint) / kEnergyOfAPoint);
    int halvings = 0;
    for (; amount > 5 && halvings < 3; ++halvings) amount = std::round(amount / 2);
    const double points = amount * kPointFactors[halvings];
    return points > std::numeric_limits<int>::max() ? 0 : static_cast<int>(points);
}

bool PinataPartyData::addPointCount(int count) {
    if (!canPlay() || count <= 0 || points_ > std::numeric_limits<int>::max() - count) return false;
    points_ += count;
    dataChanged();
    return true;
}

void PinataPartyData::setSmashBoost(int boost) {
    if (!contains(kBoosts, boost) || boost == boost_) return;
    boost_ = boost;
    dataChanged();
}

void PinataPartyData::switchSmashBoost() { setSmashBoost(boost_ == 1 ? 5 : boost_ == 5 ? 10 : 1); }

bool PinataPartyData::checkSmashBoost() {
    const int before = boost_;
    if (points_ < boost_) setSmashBoost(points_ < 5 ? 1 : 5);
    return boost_ != before;
}

// --- Pinatas

std::pair<int, bool> PinataPartyData::smashPinata() {
    if (!canPlay() || canClaimReward() || points_ < boost_ || hits_ >= kMostHits) return {0, false};
    points_ -= boost_;
    const bool isCritical = TDRandom::randomInt(100) < kCriticalChance;
    const int hits = boost_ * (isCritical ? kCriticalFactor : 1);
    hits_ += hits;
    dataChanged();
    return {hits, isCritical};
}

bool PinataPartyData::canClaimReward() {
    const int target = getPinataTargetCount();
    return canPlay() && target > 0 && hits_ >= target;
}

bool PinataPartyData::didClaimReward() {
    if (!canClaimReward()) return false;
    hits_ -= getPinataTargetCount();
    report(orderLevel_, index_);
    ++index_;
    dataChanged();
    if (isClaimAllRewards()) close();
    return true;
}

int PinataPartyData::getPinataTargetCount() const {
    const PinataPartyCfg* step = getPinataPartyCfg(index_);
    return step ? step->getTargetCount() : 0;
}

int PinataPartyData::getRemainTargetCount() const { return std::max(getPinataTargetCount() - hits_, 0); }

Vector<Reward*> PinataPartyData::getPinataRewards(int index) const {
    Vector<Reward*> rewards;
    if (const PinataPartyCfg* step = getPinataPartyCfg(index))
        for (Reward* reward : step->getRewards()) rewards.append(Reward::create(reward));
    return rewards;
}

Vector<Reward*> PinataPartyData::getUnclimedRewards() const {
    Vector<Reward*> owed;
    int64_t budget = int64_t{points_} + hits_;
    for (int i = index_; i <= getPinataMaxCount(); ++i) {
        const PinataPartyCfg* step = getPinataPartyCfg(i);
        if (!step || step->getTargetCount() < 1 || budget < step->getTargetCount()) break;
        Reward::addUpRewards(owed, step->getRewards());
        budget -= step->getTargetCount();
    }
    return owed;
}

// --- Saving

void PinataPartyData::encodeWithCoder(TDCoder* coder) {
    coder->encodeDoubleForKey(window_.begin, "1");
    coder->encodeDoubleForKey(window_.end, "2");
    coder->encodeDoubleForKey(window_.nextOpen, "3");
    coder->encodeBoolForKey(isFinished_, "4");
    coder->encodeIntForKey(boost_, "5");
    coder->encodeIntForKey(points_, "6");
    coder->encodeIntForKey(index_, "7");
    coder->encodeIntForKey(hits_, "8");
    Vector<PinataPartyCfg*> steps;
    for (const auto& [index, step] : steps_) steps.append(step);
    encodeRecords(coder, steps, "9");
    coder->encodeBoolForKey(canShowStart_, "a");
    coder->encodeBoolForKey(canShowMain_, "b");
    coder->encodeIntForKey(orderLevel_, "c");
}

void PinataPartyData::initWithCoder(TDCoder* coder) {
    window_ = {decodeMoment(coder, "1"), decodeMoment(coder, "2"), decodeMoment(coder, "3")};
    isFinished_ = coder->decodeBoolForKey("4", false);
    const int boost = coder->decodeIntForKey("5", 1);
    boost_ = contains(kBoosts, boost) ? boost : 1;
    points_ = decodeAmount(coder, "6");
    index_ = decodeAmount(coder, "7");
    hits_ = decodeAmount(coder, "8");
    steps_.clear();
    for (PinataPartyCfg* step :
         decodeRecords<PinataPartyCfg>(coder, "9", [] { return PinataPartyCfg::create(); }))
        steps_.insert(step->getIndex(), step);
    canShowStart_ = coder->decodeBoolForKey("a", false);
    canShowMain_ = coder->decodeBoolForKey("b", false);
    orderLevel_ = decodeAmount(coder, "c");
}
