#include "platform/AppPurchase.h"

#include "common/Records.h"
#include "common/Times.h"
#include "engine/base/Clock.h"
#include "framework/coding/TDCoder.h"
#include "platform/IAPTransaction.h"

using namespace tandrel2d;

namespace {

constexpr const char* kCoderKeyPurchasedTransactions = "t";
constexpr const char* kCoderKeyPendingTransactions = "2";
constexpr const char* kCoderKeyBegunTransactions = "3";

constexpr int kMostBegun = 20;
constexpr double kLongestAnswer = 30 * kSecondsPerDay;  // who pays in cash takes some days

bool isMissing(const TDDictionary* transactions) { return !transactions || transactions->empty(); }

engine::Ptr<TDDictionary> decodeTransactions(const TDCoder* coder, const char* key) {
    const TDDictionary* records = coder->decodeDictionaryForKey(key);
    if (!records) return nullptr;
    engine::Ptr<TDDictionary> transactions = engine::make<TDDictionary>();
    for (const auto& [id, record] : *records) {
        auto* values = valueCast<TDCoder>(record.get());
        if (!values) continue;
        const engine::Ptr<IAPTransaction> transaction = engine::make<IAPTransaction>();
        transaction->initWithCoder(values);
        transactions->set(transaction, id);
    }
    return transactions;
}

}  // namespace

void AppPurchase::add(Transactions& transactions, IAPTransaction* transaction) {
    if (!transaction || transaction->getTransactionID().empty()) return;
    if (!transactions) transactions = engine::make<TDDictionary>();
    transactions->set(transaction, transaction->getTransactionID());
    dataChanged();
}

void AppPurchase::remove(const Transactions& transactions, const std::string& transactionId) {
    if (!transactions || !transactions->contains(transactionId)) return;
    transactions->remove(transactionId);
    dataChanged();
}

void AppPurchase::addBegun(IAPTransaction* transaction) {
    if (begun_.size() >= kMostBegun) begun_.removeAt(0);  // the store has never answered
    transaction->setTransactionDate(deviceTime());
    begun_.append(transaction);
    dataChanged();
}

IAPTransaction* AppPurchase::takeBegun(IAPProductID product) {
    for (int i = begun_.size() - 1; i >= 0; --i) {
        if (begun_[i]->getProductID() != product) continue;
        const engine::Ptr<IAPTransaction> transaction = begun_[i];
        begun_.removeAt(i);
        dataChanged();
        const bool isForgotten = deviceTime() - transaction->getTransactionDate() > kLongestAnswer;
        return isForgotten ? nullptr : engine::pooled(transaction);
    }
    return nullptr;
}

std::string AppPurchase::createTransactionID() const {
    int64_t number = engine::Clock::shared().wallMicroseconds();
    while (isAlreadyRewarded("own-" + std::to_string(number))) ++number;
    return "own-" + std::to_string(number);
}

void AppPurchase::addPurchased(IAPTransaction* transaction) {
    add(purchased_, transaction);
    if (isAlreadyRewarded(transaction)) transaction->setTransactionDate(deviceTime());
}
void AppPurchase::removePurchased(IAPTransaction* transaction) {
    if (transaction) remove(purchased_, transaction->getTransactionID());
}

void AppPurchase::addPending(IAPTransaction* transaction) { add(pending_, transaction); }
void AppPurchase::removePending(IAPTransaction* transaction) {
    if (transaction && !transaction->isPending()) remove(pending_, transaction->getTransactionID());
}
void AppPurchase::removePending(const std::string& transactionId) { remove(pending_, transactionId); }

engine::Vector<IAPTransaction*> AppPurchase::getWaiting() {
    engine::Vector<IAPTransaction*> waiting, finished;
    if (!pending_) return waiting;
    for (const auto& [id, object] : *pending_) {
        auto* const transaction = static_cast<IAPTransaction*>(object.get());
        if (!transaction->isPending()) finished.append(transaction);
        else if (transaction->getProductCfg()) waiting.append(transaction);
    }
    for (IAPTransaction* const transaction : finished) removePending(transaction);
    return waiting;
}

bool AppPurchase::isAlreadyRewarded(const std::string& transactionId) const {
    return !transactionId.empty() && purchased_ && purchased_->contains(transactionId);
}
bool AppPurchase::isAlreadyRewarded(IAPTransaction* transaction) const {
    return transaction && isAlreadyRewarded(transaction->getTransactionID());
}

bool AppPurchase::isEmpty() const { return isMissing(purchased_) && isMissing(pending_); }
bool AppPurchase::isOnlyOnePurchase() const { return purchased_ && purchased_->count() == 1; }

void AppPurchase::encodeWithCoder(TDCoder* coder) {
    if (!isMissing(purchased_)) coder->encodeDictionaryForKey(purchased_, kCoderKeyPurchasedTransactions);
    if (!isMissing(pending_)) coder->encodeDictionaryForKey(pending_, kCoderKeyPendingTransactions);
    if (!begun_.empty()) encodeRecords(coder, begun_, kCoderKeyBegunTransactions);
}

void AppPurchase::initWithCoder(TDCoder* coder) {
    purchased_ = decodeTransactions(coder, kCoderKeyPurchasedTransactions);
    pending_ = decodeTransactions(coder, kCoderKeyPendingTransactions);
    begun_ = decodeRecords<IAPTransaction>(coder, kCoderKeyBegunTransactions,
                                           [] { return engine::make<IAPTransaction>(); });
    if (!purchased_) return;
    for (const auto& [id, transaction] : *purchased_)
        static_cast<IAPTransaction*>(transaction.get())->setIsPending(false);
}
