#include "data/events/EndlessSaleData.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "common/Scenes.h"
#include "config/DataConfig.h"
#include "data/Current.h"
#include "framework/value/TDRandom.h"
#include "platform/FirebaseConfig.h"
#include "platform/IAPManager.h"
#include "platform/IAPProduct.h"
#include "platform/IAPTransaction.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kSunday = 7;

const Map<int, EndlessSaleReward*>& stepsOf(EndlessSaleType type) {
    const DataConfig* config = DataConfig::shareInstance();
    return type == kEndlessSale6X ? config->getEndlessSaleRewards_6X() : config->getEndlessSaleRewards_3X();
}

const EndlessSaleHolidayCfg* todaysHoliday() {
    const TDDate now;
    for (const EndlessSaleHolidayCfg* holiday : DataConfig::shareInstance()->getEndlessSaleHolidayCfgs()) {
        const bool isToday = now >= holiday->getStartDate() && now <= holiday->getEndDate();
        if (isToday && !stepsOf(holiday->getEndlessSaleType()).empty()) return holiday;
    }
    return nullptr;
}

// Each theme comes once in a round.
int draw(std::vector<int>& pool, std::initializer_list<int> all) {
    std::erase_if(pool, [&](int id) { return !contains(all, id); });
    if (pool.empty()) pool = all;
    return takeOne(pool);
}

}  // namespace

EndlessSaleData::EndlessSaleData() : SavedRecord(FileConfig::kDataFileName_EndlessSale) {}

EndlessSaleData* EndlessSaleData::create() { return loaded<EndlessSaleData>(); }

// --- The sale

bool EndlessSaleData::repair() {
    if (!isRunning()) return false;
    if (window_.repair(deviceTime())) dataChanged();
    return true;
}

bool EndlessSaleData::checkActive() {
    if (repair() || !FirebaseConfig::isIAPSpecialOfferEnable()) return false;
    if (current::merge().getOrderLevel() < EndlessSaleConstant::kEndlessSaleUnlockLevel) return false;
    if (!window_.mayOpen(deviceTime())) return false;
    EndlessSaleType type;
    EndlessSaleID id;
    getEndlessSaleTypeAndID(type, id);
    if (type == kEndlessSaleNone || id == 0 || stepsOf(type).empty()) return false;
    active(type, id);
    return true;
}

bool EndlessSaleData::isActive() { return repair(); }

void EndlessSaleData::getEndlessSaleTypeAndID(EndlessSaleType& type, EndlessSaleID& id) {
    if (const EndlessSaleHolidayCfg* holiday = todaysHoliday()) {
        type = holiday->getEndlessSaleType();
        id = holiday->getEndlessSaleID();
        return;
    }
    const auto other = [](EndlessSaleType one) {
        return one == kEndlessSale6X ? kEndlessSale3X : kEndlessSale6X;
    };
    if (type_ == kEndlessSaleNone) type = TDRandom::randomBool() ? kEndlessSale6X : kEndlessSale3X;
    else type = other(type_);
    if (stepsOf(type).empty()) type = other(type);
    id = type == kEndlessSale6X ? draw(pool6x_, {101, 102, 103}) : draw(pool3x_, {201, 202});
}

void EndlessSaleData::active(EndlessSaleType type, EndlessSaleID id) {
    type_ = type;
    id_ = id;
    window_.begin = deviceTime();
    window_.end = window_.nextOpen = CommonUtil::getEventEndTime(kSunday);
    isFinished_ = didPurchase_ = false;
    index_ = 1;
    autoShown_.clear();
    autoShownInStore_.clear();
    initRewards();
    unlockReward(index_);
    dataChanged();
}

void EndlessSaleData::initRewards() {
    if (type_ == kEndlessSaleNone) return;
    steps_.clear();
    for (const auto& [index, step] : stepsOf(type_))
        steps_[index] =
            EndlessSaleReward::create(codingMark, index, step->getProductID(), step->getRewards());
    dataChanged();
}

int EndlessSaleData::getRemainSeconds() { return repair() ? window_.remainSeconds(deviceTime()) : 0; }

void EndlessSaleData::checkFinished() {
    if (repair() && isExpired() && getUnclaimedRewards().empty()) didFinished();
}

void EndlessSaleData::didFinished() {
    isFinished_ = true;
    dataChanged();
}

bool EndlessSaleData::canAutoShow() { return repair() && !autoShown_.isToday(); }

void EndlessSaleData::didAutoShow() {
    autoShown_.setNow();
    dataChanged();
}

bool EndlessSaleData::canAutoShowFromEnergyStore() {
    if (!repair()) return false;
    return !autoShownInStore_.isSet() ||
           autoShownInStore_.elapsed(*this) >= EndlessSaleConstant::kEnergyStoreAutoShowCooldown;
}

void EndlessSaleData::didAutoShowFromEnergyStore() {
    autoShownInStore_.setNow();
    dataChanged();
}

// --- Its steps

EndlessSaleReward* EndlessSaleData::getReward(int index) const {
    const auto found = steps_.find(index);
    return found == steps_.end() ? nullptr : found->second.get();
}

void EndlessSaleData::unlockReward(int index) {
    if (EndlessSaleReward* step = getReward(index)) step->didUnlocked();
}

void EndlessSaleData::claimReward() {
    if (index_ > getMaxIndex()) return;
    if (EndlessSaleReward* step = getCurrentReward()) {
        step->didClaimed();
        current::user().addRewards(step->getRewards(),
                                   {.scene = didPurchase_ ? kGemBonusPurchase : kGemBonusEndlessSale});
    }
    if (++index_ <= getMaxIndex()) unlockReward(index_);
    else isFinished_ = true;
    dataChanged();
}

Vector<Reward*> EndlessSaleData::getUnclaimedRewards() const {
    Vector<Reward*> rewards;
    if (!didPurchase_) return rewards;
    for (int i = index_; const EndlessSaleReward* step = getReward(i); ++i) {
        if (!step->isFree()) break;
        rewards.append(step->getRewards());
    }
    return Reward::combineRewards(rewards);
}

Vector<Reward*> EndlessSaleData::claimUnclaimedRewards() {
    if (!isActive() || !isExpired()) return {};
    const Vector<Reward*> owed = getUnclaimedRewards();
    didFinished();
    current::user().addRewards(owed, {.scene = kGemBonusPurchase, .display = true});
    return owed;
}

Vector<IAPProduct*> EndlessSaleData::getNeedLoadPriceProducts() {
    Vector<IAPProduct*> products;
    if (!repair()) return products;
    for (const auto& [index, step] : steps_) {
        if (step->getProductID() == 0) continue;
        IAPProduct* const product = IAPManager::sharedInstance()->getProduct(step->getProductID());
        if (product && (!product->getLocalizedPrice() || product->getLocalizedPrice()->getString().empty()))
            products.append(product);
    }
    return products;
}

bool EndlessSaleData::isStepPurchased() const {
    const EndlessSaleReward* const step = isRunning() ? getReward(index_) : nullptr;
    return step && step->isPurchased();
}

// Of the step that has this price, and of the free ones behind it. The tables come first: a step of this sale
// that was bought holds the rewards of all its pieces.
Vector<Reward*> EndlessSaleData::getRewardsFor(int productID) const {
    Vector<Reward*> rewards;
    const auto collect = [&](const auto& steps) {
        bool isPaid = false;
        for (const auto& [index, step] : steps) {
            if (step->getProductID() != 0) isPaid = step->getProductID() == productID;
            if (isPaid) rewards.append(step->getRewards());
        }
        return !rewards.empty();
    };
    if (!collect(stepsOf(kEndlessSale6X)) && !collect(stepsOf(kEndlessSale3X))) collect(steps_);
    return Reward::combineRewards(rewards);
}

void EndlessSaleData::didPurchased(IAPTransaction* transaction) {
    const IAPProductCfg* product = transaction ? transaction->getProductCfg() : nullptr;
    if (!product) return;
    paidRewards_ = {};
    EndlessSaleReward* const current = repair() ? getCurrentReward() : nullptr;
    if (current && !current->isPurchased() && current->getProductID() == product->getProductID()) {
        current->didPurchased(transaction->timesQuantity(current->getRewards()));
        didPurchase_ = true;
        dataChanged();
        return;
    }
    paidRewards_ = transaction->timesQuantity(getRewardsFor(product->getProductID()));
    current::user().addRewards(paidRewards_, {.scene = kGemBonusPurchase, .display = true});
}

// --- Saving

void EndlessSaleData::encodeWithCoder(TDCoder* coder) {
    if (type_ != kEndlessSaleNone) coder->encodeIntForKey(type_, kCoderKey_EndlessSaleType);
    if (id_ != 0) coder->encodeIntForKey(id_, kCoderKey_EndlessSaleID);
    if (window_.begin > 0) coder->encodeDoubleForKey(window_.begin, kCoderKey_BeginDate);
    if (window_.end > 0) coder->encodeDoubleForKey(window_.end, kCoderKey_EndDate);
    if (index_ > 1) coder->encodeIntForKey(index_, kCoderKey_Index);
    Vector<EndlessSaleReward*> steps;
    for (const auto& [index, step] : steps_) steps.append(step);
    if (!steps.empty()) encodeRecords(coder, steps, kCoderKey_Rewards);
    if (isFinished_) coder->encodeBoolForKey(true, kCoderKey_Finished);
    if (autoShown_.isSet()) coder->encodeDoubleForKey(autoShown_.at, kCoderKey_AutoShowTime);
    if (window_.nextOpen > 0) coder->encodeDoubleForKey(window_.nextOpen, kCoderKey_NextOpenDate);
    if (didPurchase_) coder->encodeBoolForKey(true, kCoderKey_DidPurchased);
    encodeInts(coder, pool3x_, kCoderKey_Random3xSaleIDs);
    encodeInts(coder, pool6x_, kCoderKey_Random6xSaleIDs);
    if (autoShownInStore_.isSet())
        coder->encodeDoubleForKey(autoShownInStore_.at, kCoderKey_EnergyStoreAutoShowTime);
}

void EndlessSaleData::initWithCoder(TDCoder* coder) {
    type_ = static_cast<EndlessSaleType>(
        decodeWithin(coder, kCoderKey_EndlessSaleType, kEndlessSale6X, kEndlessSale3X, kEndlessSaleNone));
    id_ = coder->decodeIntForKey(kCoderKey_EndlessSaleID, id_);
    window_.begin = decodeMoment(coder, kCoderKey_BeginDate, window_.begin);
    window_.end = decodeMoment(coder, kCoderKey_EndDate, window_.end);
    window_.nextOpen = decodeMoment(coder, kCoderKey_NextOpenDate, window_.nextOpen);
    index_ = std::max(coder->decodeIntForKey(kCoderKey_Index, index_), 1);
    steps_.clear();
    for (EndlessSaleReward* step : decodeRecords<EndlessSaleReward>(coder, kCoderKey_Rewards, codingMark))
        steps_[step->getIndex()] = step;
    isFinished_ = coder->decodeBoolForKey(kCoderKey_Finished, isFinished_);
    didPurchase_ = coder->decodeBoolForKey(kCoderKey_DidPurchased, didPurchase_);
    autoShown_.at = decodeMoment(coder, kCoderKey_AutoShowTime, autoShown_.at);
    autoShownInStore_.at = decodeMoment(coder, kCoderKey_EnergyStoreAutoShowTime, autoShownInStore_.at);
    pool3x_ = decodeInts(coder, kCoderKey_Random3xSaleIDs);
    pool6x_ = decodeInts(coder, kCoderKey_Random6xSaleIDs);
}
