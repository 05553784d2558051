#pragma once

#include "config/Reward.h"

// One product of the store.
class IAPProductCfg : public engine::Ref {
public:
    static IAPProductCfg* create(const tandrel2d::TDDictionary* cfg);

    explicit IAPProductCfg(const tandrel2d::TDDictionary* cfg);

    IAPProductID getProductID() const { return productID_; }
    int getRelatedProductID() const { return relatedProductID_; }
    const std::string& getProductIdentifier() const { return identifier_; }  // the platform's name for it
    const std::string& getProductName() const { return name_; }
    bool isConsumable() const { return isConsumable_; }
    float getPriceInUSD() const { return price_; }
    int getDiscount() const { return discount_; }  // percent, for show
    std::string getProductPrice() const;           // "$0.99"

    // Without items that the player may not get.
    engine::Vector<Reward*> getRewards() const;
    int getRewardCount(RewardType type) const;

    static bool isMergeStoreDiamonds(IAPProductID id) { return id >= 1 && id <= 6; }
    static bool isPreregPack(IAPProductID id) { return id == 101; }
    static bool isEndlessSale(IAPProductID id) { return id >= 401 && id <= 408; }
    static bool isSeasonPass(IAPProductID id) { return id >= 501 && id <= 503; }
    bool isMergeStoreDiamonds() const { return isMergeStoreDiamonds(productID_); }
    bool isPreregPack() const { return isPreregPack(productID_); }
    bool isEndlessSale() const { return isEndlessSale(productID_); }
    bool isSeasonPass() const { return isSeasonPass(productID_); }

private:
    IAPProductID productID_;
    int relatedProductID_;
    std::string identifier_, name_;
    bool isConsumable_;
    float price_;
    int discount_;
    engine::Vector<Reward*> rewards_;
};
