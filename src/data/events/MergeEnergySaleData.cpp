#include "data/events/MergeEnergySaleData.h"

#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "config/IAPProductCfg.h"
#include "framework/value/TDNumber.h"
#include "platform/FirebaseConfig.h"
#include "platform/IAPTransaction.h"

using namespace tandrel2d;

namespace {

constexpr int kTheSale = 1;
constexpr int kEnergySaleAutoShowCD = 3 * kSecondsPerMinute;

void encode(TDCoder* coder, const std::vector<int>& ids, const char* key) {
    if (ids.empty()) return;
    TDArray* const numbers = TDArray::create();
    for (const int id : ids) numbers->add(TDNumber::create(id));
    coder->encodeArrayForKey(numbers, key);
}

std::vector<int> decode(const TDCoder* coder, const char* key) {
    std::vector<int> ids;
    if (const TDArray* numbers = coder->decodeArrayForKey(key))
        for (engine::Ref* object : *numbers)
            if (const auto* number = dynamic_cast<TDNumber*>(object)) ids.push_back(number->intValue());
    return ids;
}

}  // namespace

MergeEnergySaleData::MergeEnergySaleData() : SavedRecord(FileConfig::kDataFileName_EnergySale) {}

bool MergeEnergySaleData::isActive() {
    if (isFinished_ || type_ != kTheSale || !window_.isSet() || products_.empty()) return false;
    const double now = deviceTime();
    if (window_.restart(now, getSaleDuration())) dataChanged();
    if (now < window_.end) return true;
    isFinished_ = true;
    dataChanged();
    return false;
}

bool MergeEnergySaleData::checkActive() {
    if (isActive() || !FirebaseConfig::isIAPSpecialOfferEnable()) return false;
    activeSale();
    return true;
}

void MergeEnergySaleData::activeSale() {
    type_ = kTheSale;
    products_ = {201, 202, 203};
    purchased_.clear();
    window_.begin = deviceTime();
    window_.end = window_.begin + getSaleDuration();
    isFinished_ = false;
    dataChanged();
}

int MergeEnergySaleData::getRemainSeconds() { return isActive() ? window_.remainSeconds(deviceTime()) : 0; }

bool MergeEnergySaleData::canAutoShow() {
    if (!isActive()) return false;
    return !lastAutoShow_.isSet() || lastAutoShow_.elapsed(*this) >= kEnergySaleAutoShowCD;
}

void MergeEnergySaleData::didAutoShow() {
    lastAutoShow_.setNow();
    dataChanged();
}

void MergeEnergySaleData::onCompletedPurchase(IAPTransaction* transaction) {
    const IAPProductCfg* product = transaction ? transaction->getProductCfg() : nullptr;
    if (!product || !contains(products_, product->getProductID())) return;
    addOnce(purchased_, product->getProductID());
    isFinished_ = true;
    dataChanged();
}

bool MergeEnergySaleData::checkFinished() {
    if (products_.empty()) return false;
    if (!purchased_.empty() || window_.end <= deviceTime()) isFinished_ = true;
    return isFinished_;
}

void MergeEnergySaleData::encodeWithCoder(TDCoder* coder) {
    if (window_.begin > 0) coder->encodeDoubleForKey(window_.begin, kCoderKey_BeginDate);
    if (window_.end > 0) coder->encodeDoubleForKey(window_.end, kCoderKey_EndDate);
    if (type_ != 0) coder->encodeIntForKey(type_, kCoderKey_SaleType);
    if (lastAutoShow_.isSet()) coder->encodeDoubleForKey(lastAutoShow_.at, kCoderKey_LastAutoShowDate);
    encode(coder, products_, kCoderKey_ProductIDs);
    encode(coder, purchased_, kCoderKey_PurchasedProductIDs);
    if (isFinished_) coder->encodeBoolForKey(true, kCoderKey_Finished);
}

void MergeEnergySaleData::initWithCoder(TDCoder* coder) {
    window_.begin = decodeMoment(coder, kCoderKey_BeginDate, window_.begin);
    window_.end = decodeMoment(coder, kCoderKey_EndDate, window_.end);
    type_ = coder->decodeIntForKey(kCoderKey_SaleType, type_);
    lastAutoShow_.at = decodeMoment(coder, kCoderKey_LastAutoShowDate, lastAutoShow_.at);
    products_ = decode(coder, kCoderKey_ProductIDs);
    purchased_ = decode(coder, kCoderKey_PurchasedProductIDs);
    isFinished_ = coder->decodeBoolForKey(kCoderKey_Finished, isFinished_);
}
