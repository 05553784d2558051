#pragma once

#include <string>

#include "common/Types.h"
#include "engine/base/Vector.h"
#include "framework/coding/TDCoding.h"
#include "framework/value/TDDictionary.h"

class IAPTransaction;

// The store's transactions by id. What was purchased stays on record for good, so that no report of the store
// is paid twice; what is pending waits for its goods. What is begun has no id yet.
class AppPurchase : public tandrel2d::TDCoding {
public:
    using TDCoding::TDCoding;

    void addBegun(IAPTransaction* transaction);
    // Null for none of the last weeks. Of several the latest: the store may never have answered the others.
    IAPTransaction* takeBegun(IAPProductID product);

    std::string createTransactionID() const;  // for a purchase that the store has given none

    void addPurchased(IAPTransaction* transaction);  // dates it
    void removePurchased(IAPTransaction* transaction);
    void addPending(IAPTransaction* transaction);
    // One that still waits for its goods stays: its product may become known later.
    void removePending(IAPTransaction* transaction);
    void removePending(const std::string& transactionId);

    // The pending ones whose product is known. Forgets those that have had their goods.
    engine::Vector<IAPTransaction*> getWaiting();

    bool isAlreadyRewarded(const std::string& transactionId) const;
    bool isAlreadyRewarded(IAPTransaction* transaction) const;
    bool isEmpty() const;
    bool isOnlyOnePurchase() const;

    // Null until there was one.
    tandrel2d::TDDictionary* getPurchasedTransactions() const { return purchased_; }
    tandrel2d::TDDictionary* getPendingTransactions() const { return pending_; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    using Transactions = engine::Ptr<tandrel2d::TDDictionary>;

    void add(Transactions& transactions, IAPTransaction* transaction);
    void remove(const Transactions& transactions, const std::string& transactionId);

    Transactions purchased_, pending_;
    engine::Vector<IAPTransaction*> begun_;
};
