#pragma once

#include <string>

#include "common/Types.h"
#include "engine/base/Ptr.h"
#include "framework/coding/TDCoding.h"
#include "framework/value/TDString.h"

class IAPProductCfg;

// A product as the store knows it: what the tables say about it, and its price in the player's currency.
// Saves know it by its id.
class IAPProduct : public tandrel2d::TDCoding {
public:
    static IAPProduct* create();
    static IAPProduct* create(IAPProductCfg* cfg);
    IAPProduct();
    ~IAPProduct() override;

    IAPProductID getProductID() const { return productID_; }
    void setProductID(IAPProductID id);
    IAPProductCfg* getProductCfg();  // null for an unknown product
    void setProductCfg(IAPProductCfg* cfg);

    std::string getProductIdentifier();
    std::string getProductName();
    float getPriceInUSD();
    bool isConsumable();
    std::string getRewardDescription() const { return {}; }

    // Null until the store told it.
    tandrel2d::TDString* getLocalizedPrice() const { return localizedPrice_; }
    void setLocalizedPrice(const std::string& price);  // tidies it
    tandrel2d::TDString* getPrice();                   // in dollars until the store told its own

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    IAPProductID productID_ = 0;
    engine::Ptr<IAPProductCfg> cfg_;
    engine::Ptr<tandrel2d::TDString> localizedPrice_;
};
