#pragma once

#include <string>

#include "config/Reward.h"
#include "platform/IAPProduct.h"

class TAEventPay;
enum TAPayScene : int;

using LuckyCouponType = int;

// One purchase, from the tap on its price until the player has what was paid for: begun until the store
// answers, then pending. The answer may come when the offer has gone, or in another run of the game.
class IAPTransaction : public tandrel2d::TDCoding {
public:
    static IAPTransaction* create(const std::string& transactionId, IAPProduct* product);
    static IAPTransaction* create(const std::string& transactionId, IAPProductID productId);
    static IAPTransaction* create(const std::string& transactionId, const std::string& productIdentifier);
    IAPTransaction();
    ~IAPTransaction() override;

    const std::string& getTransactionID() const { return transactionID_; }  // empty until the store answers
    void setTransactionID(const std::string& id) { transactionID_ = id; }
    IAPProductID getProductID();
    int getQuantity() const { return quantity_; }
    void setQuantity(int quantity);  // at least 1
    bool isPending() const { return isPending_; }
    void setIsPending(bool pending) { isPending_ = pending; }
    LuckyCouponType getCouponType() const { return couponType_; }
    void setCouponType(LuckyCouponType type) { couponType_ = type; }
    double getTransactionDate() const { return transactionDate_; }
    void setTransactionDate(double seconds) { transactionDate_ = seconds; }

    // Null while the tables lack the product.
    IAPProduct* getProduct();
    IAPProductCfg* getProductCfg();
    std::string getProductIdentifier();

    TAEventPay* getEventPay() const { return eventPay_; }
    void setEventPay(TAEventPay* event);
    TAPayScene getPayScene() const { return payScene_; }  // of the last such event, also in another run

    // What stood beside the price, when that is more than the tables know of the product.
    const engine::Vector<Reward*>& getPromised() const { return promised_; }
    void setPromised(const engine::Vector<Reward*>& rewards) { promised_ = rewards; }
    const engine::Vector<Reward*>& getRewards();  // of all that was bought
    // What one piece brings, for all of them.
    engine::Vector<Reward*> timesQuantity(const engine::Vector<Reward*>& rewards) const;

    // It had to wait for something that wasn't there yet, and the player has been told.
    bool isAnnounced() const { return isAnnounced_; }
    void setIsAnnounced(bool announced) { isAnnounced_ = announced; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    std::string transactionID_;
    IAPProductID productID_ = 0;
    std::string unknownIdentifier_;  // of a product that the tables did not have yet
    int quantity_ = 1;
    bool isPending_ = false, isAnnounced_ = false;
    LuckyCouponType couponType_ = 0;
    double transactionDate_ = -1;
    engine::Ptr<IAPProduct> product_;
    engine::Ptr<TAEventPay> eventPay_;
    TAPayScene payScene_{};
    engine::Vector<Reward*> promised_, rewards_;
};
