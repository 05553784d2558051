/*
 * Carries one purchase through saving and loading and works out what it pays. A purchase starts
 * with an id or with the store's identifier; the identifier waits in unknownIdentifier_ until
 * IAPManager finds the product, and is then traded for the id. getProductID, getProductCfg and
 * getProductIdentifier go through getProduct, so whichever comes first settles this. The rewards
 * are the promised ones, or else the table's, multiplied by the quantity.
 */
#include "platform/IAPTransaction.h"

#include <algorithm>

#include "common/Records.h"
#include "common/Scenes.h"
#include "config/IAPProductCfg.h"
#include "engine/base/Number.h"
#include "platform/IAPManager.h"
#include "platform/TAEvents.h"

using namespace tandrel2d;

namespace {

// These names stand in saves. Encoder and decoder share them, so after a change the value saved
// under the old name would no longer be found.
constexpr const char* kCoderKeyTransactionID = "tid";
constexpr const char* kCoderKeyProductID = "pid";
constexpr const char* kCoderKeyTransactionDate = "3";
constexpr const char* kCoderKeyIsPending = "4";
constexpr const char* kCoderKeyQuantity = "5";
constexpr const char* kCoderKeyCouponType = "6";
constexpr const char* kCoderKeyUnknownIdentifier = "7";
constexpr const char* kCoderKeyIsAnnounced = "8";
constexpr const char* kCoderKeyPayScene = "9";
constexpr const char* kCoderKeyPromised = "a";

}  // namespace

IAPTransaction::IAPTransaction() = default;
IAPTransaction::~IAPTransaction() = default;

IAPTransaction* IAPTransaction::create(const std::string& transactionId, IAPProduct* product) {
    IAPTransaction* transaction = create(transactionId, product ? product->getProductID() : 0);
    // The given product is kept as it is, which spares getProduct the look-up. A null one leaves
    // id 0.
    transaction->product_ = product;
    return transaction;
}

IAPTransaction* IAPTransaction::create(const std::string& transactionId, IAPProductID productId) {
    auto* transaction = engine::makePooled<IAPTransaction>();
    transaction->transactionID_ = transactionId;
    transaction->productID_ = productId;
    return transaction;
}

IAPTransaction* IAPTransaction::create(const std::string& transactionId,
                                       const std::string& productIdentifier) {
    IAPTransaction* transaction = create(transactionId, 0);
    transaction->unknownIdentifier_ = productIdentifier;
    // Tries at once to trade the identifier for an id. If the tables lack the product, the
    // identifier stays and later calls try again.
    transaction->getProduct();
    return transaction;
}

void IAPTransaction::setQuantity(int quantity) { quantity_ = std::max(quantity, 1); }

IAPProductID IAPTransaction::getProductID() {
    getProduct();
    return productID_;
}

IAPProduct* IAPTransaction::getProduct() {
    if (product_) return product_;
    IAPManager* manager = IAPManager::sharedInstance();
    // While an identifier is kept, productID_ is not settled yet and must not be used for the
    // look-up.
    if (unknownIdentifier_.empty()) {
        product_ = manager->getProduct(productID_);
    } else if ((product_ = manager->getProduct(unknownIdentifier_))) {
        productID_ = product_->getProductID();
        unknownIdentifier_.clear();
    }
    return product_;
}

IAPProductCfg* IAPTransaction::getProductCfg() {
    IAPProduct* product = getProduct();
    return product ? product->getProductCfg() : nullptr;
}

std::string IAPTransaction::getProductIdentifier() {
    IAPProduct* product = getProduct();
    return product ? product->getProductIdentifier() : "";
}

void IAPTransaction::setEventPay(TAEventPay* event) {
    eventPay_ = event;
    // The scene is copied because the event itself is not saved. A null event resets the scene
    // too.
    payScene_ = event ? event->getScene() : kPaySceneNone;
}

// The result is kept once it is not empty, so quantity and promises have to be set before the
// first call. While the product is unknown the list is empty, even with promises, and the next
// call works it out again.
const engine::Vector<Reward*>& IAPTransaction::getRewards() {
    const IAPProductCfg* cfg = rewards_.empty() ? getProductCfg() : nullptr;
    if (cfg) rewards_ = timesQuantity(promised_.empty() ? cfg->getRewards() : promised_);
    return rewards_;
}

engine::Vector<Reward*> IAPTransaction::timesQuantity(const engine::Vector<Reward*>& rewards) const {
    engine::Vector<Reward*> all;
    for (const Reward* one : rewards) {
        // The count is changed on a copy, since the originals may belong to the product's table.
        Reward* reward = Reward::create(one);
        // Multiplied in 64 bits, because two int values can exceed int; saturate then brings the
        // result back into range. A count of 50 with quantity 3 gives 150.
        reward->setCount(engine::saturate<int>(int64_t{one->getCount()} * quantity_));
        all.append(reward);
    }
    return all;
}

// Values at their defaults are mostly left out, and initWithCoder has to assume the same ones: a
// missing quantity is read as 1, a missing scene as kPaySceneNone.
void IAPTransaction::encodeWithCoder(TDCoder* coder) {
    if (!transactionID_.empty()) coder->encodeStringForKey(transactionID_, kCoderKeyTransactionID);
    coder->encodeIntForKey(productID_, kCoderKeyProductID);
    if (isPending_) coder->encodeBoolForKey(true, kCoderKeyIsPending);
    if (isAnnounced_) coder->encodeBoolForKey(true, kCoderKeyIsAnnounced);
    if (quantity_ != 1) coder->encodeIntForKey(quantity_, kCoderKeyQuantity);
    if (couponType_ != 0) coder->encodeIntForKey(couponType_, kCoderKeyCouponType);
    coder->encodeDoubleForKey(transactionDate_, kCoderKeyTransactionDate);
    if (!unknownIdentifier_.empty())
        coder->encodeStringForKey(unknownIdentifier_, kCoderKeyUnknownIdentifier);
    if (payScene_ != kPaySceneNone) coder->encodeIntForKey(payScene_, kCoderKeyPayScene);
    if (!promised_.empty()) encodeRecords(coder, promised_, kCoderKeyPromised);
}

void IAPTransaction::initWithCoder(TDCoder* coder) {
    transactionID_ = decodeText(coder, kCoderKeyTransactionID);
    productID_ = coder->decodeIntForKey(kCoderKeyProductID);
    isPending_ = coder->decodeBoolForKey(kCoderKeyIsPending);
    isAnnounced_ = coder->decodeBoolForKey(kCoderKeyIsAnnounced);
    // Goes through the setter, so that a saved 0 or negative number becomes 1.
    setQuantity(coder->decodeIntForKey(kCoderKeyQuantity, 1));
    couponType_ = coder->decodeIntForKey(kCoderKeyCouponType, couponType_);
    transactionDate_ = decodeMoment(coder, kCoderKeyTransactionDate);
    unknownIdentifier_ = decodeText(coder, kCoderKeyUnknownIdentifier);
    payScene_ = static_cast<TAPayScene>(coder->decodeIntForKey(kCoderKeyPayScene, kPaySceneNone));
    promised_ = decodeRecords<Reward>(coder, kCoderKeyPromised, [] { return engine::make<Reward>(); });
    // Dropped so that the next getProduct searches by the id or identifier just read.
    product_ = nullptr;
}
