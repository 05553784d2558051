#include "data/events/MergeSaleData.h"

#include "common/Records.h"
#include "config/IAPProductCfg.h"
#include "platform/FirebaseConfig.h"
#include "platform/IAPTransaction.h"

using namespace tandrel2d;

bool MergeSaleData::isActive() {
    if (finished_.isSet() || !window_.isSet()) return false;
    const double now = deviceTime();
    if (window_.restart(now, getSaleDuration())) dataChanged();
    if (now < window_.end) return true;
    finish(window_.end);
    return false;
}

bool MergeSaleData::canActivate() {
    if (!FirebaseConfig::isIAPSpecialOfferEnable()) return false;
    if (type_ == kMergeSaleCook) return true;
    if (isActive()) return false;
    if (window_.begin <= 0 || getCooldownDuration() == 0) return true;
    return !finished_.isSet() || finished_.elapsed(*this) >= getCooldownDuration();
}

bool MergeSaleData::activate() {
    if (!canActivate()) return false;
    window_.begin = deviceTime();
    window_.end = window_.begin + getSaleDuration();
    finished_.clear();
    didAutoShow_ = false;
    dataChanged();
    return true;
}

int MergeSaleData::getRemainSeconds() { return isActive() ? window_.remainSeconds(deviceTime()) : 0; }

void MergeSaleData::didAutoShow() {
    if (didAutoShow_) return;
    didAutoShow_ = true;
    dataChanged();
}

void MergeSaleData::onCompletedPurchase(IAPTransaction* transaction) {
    const IAPProductCfg* product = transaction ? transaction->getProductCfg() : nullptr;
    if (product && product->getProductID() == getProductID()) finish(deviceTime());
}

void MergeSaleData::finish(double moment) {
    if (finished_.isSet()) return;
    finished_.at = moment;
    dataChanged();
}

void MergeSaleData::encodeWithCoder(TDCoder* coder) {
    if (window_.begin > 0) coder->encodeDoubleForKey(window_.begin, kCoderKey_BeginDate);
    if (window_.end > 0) coder->encodeDoubleForKey(window_.end, kCoderKey_EndDate);
    if (finished_.isSet()) coder->encodeDoubleForKey(finished_.at, kCoderKey_FinishedDate);
    if (didAutoShow_) coder->encodeBoolForKey(true, kCoderKey_DidAutoShow);
}

void MergeSaleData::initWithCoder(TDCoder* coder) {
    window_.begin = decodeMoment(coder, kCoderKey_BeginDate, window_.begin);
    window_.end = decodeMoment(coder, kCoderKey_EndDate, window_.end);
    finished_.at = decodeMoment(coder, kCoderKey_FinishedDate, finished_.at);
    didAutoShow_ = coder->decodeBoolForKey(kCoderKey_DidAutoShow, didAutoShow_);
}
