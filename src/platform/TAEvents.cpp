#include "platform/TAEvents.h"

#include "common/Player.h"
#include "config/IAPProductCfg.h"
#include "platform/IAPProduct.h"

TAEventPay::TAEventPay(IAPProduct* product, TAPayScene scene)
    : scene_(scene), cookLevel_(Player::current().getOrderLevel()) {
    if (!product) return;
    productID_ = product->getProductID();
    priceInUSD_ = product->getPriceInUSD();
    if (const IAPProductCfg* cfg = product->getProductCfg()) diamonds_ = cfg->getRewardCount(kRewardDiamond);
}

bool TAEventPay::isSameProduct(IAPProduct* product) const {
    return product && product->getProductID() == productID_;
}
