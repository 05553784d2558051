#include "data/player/PurchaseData.h"

#include <algorithm>
#include <cmath>

#include "common/Times.h"
#include "config/IAPProductCfg.h"
#include "framework/coding/TDCoder.h"
#include "framework/value/TDNumber.h"
#include "platform/IAPProduct.h"
#include "platform/IAPTransaction.h"

using namespace tandrel2d;

namespace {

constexpr const char* kCoderKey_MaxPaidUSD = "1";

}  // namespace

PurchaseData::PurchaseData(TDCodingMark* mark) : TDCoding(mark) {}

PurchaseData::~PurchaseData() = default;

void PurchaseData::onCompletedPurchase(IAPTransaction* transaction) {
    IAPProduct* const product = transaction ? transaction->getProduct() : nullptr;
    if (!product) return;
    transaction->setTransactionDate(deviceTime());
    if (IAPProductCfg* cfg = product->getProductCfg())
        maxPaidUSD_ = std::max(maxPaidUSD_, cfg->getPriceInUSD());
    dataChanged();
}

bool PurchaseData::isPaid() const { return maxPaidUSD_ > 0 && !TDNumber::isFloatEqual(maxPaidUSD_, 0); }

IAPProduct* PurchaseData::getPurchasingProduct() const { return purchasingProduct_; }

void PurchaseData::setPurchasingProduct(IAPProduct* product) { purchasingProduct_ = product; }

void PurchaseData::encodeWithCoder(TDCoder* coder) {
    coder->encodeFloatForKey(maxPaidUSD_, kCoderKey_MaxPaidUSD);
}

void PurchaseData::initWithCoder(TDCoder* coder) {
    const float paid = coder->decodeFloatForKey(kCoderKey_MaxPaidUSD, 0);
    maxPaidUSD_ = std::isfinite(paid) ? std::max(paid, 0.0f) : 0;
}
