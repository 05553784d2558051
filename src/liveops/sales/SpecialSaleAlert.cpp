#include "liveops/sales/SpecialSaleAlert.h"

#include "config/IAPProductCfg.h"
#include "platform/IAPManager.h"
#include "platform/TAEvents.h"
#include "ui/Look.h"

using namespace engine;

SpecialSaleAlert::SpecialSaleAlert(AlertLook look, TAPayScene scene,
                                   const std::vector<IAPProductID>& products)
    : IAPAlert(std::move(look)), scene_(scene) {
    for (const IAPProductID id : products)
        if (IAPProduct* const product = IAPManager::sharedInstance()->getProduct(id))
            products_.append(product);
}

void SpecialSaleAlert::addBuyItem(IAPProduct* product, CommonIAPItem* item, Vec2 at) {
    item->setCallback(onClick([this, held = Ptr<IAPProduct>(product)] {
        const Ptr<TAEventPay> event = make<TAEventPay>(held, scene_);
        IAPManager::sharedInstance()->purchaseProduct(held, event);
    }));
    item->setRepeatBonuceAction(true);
    item->updatePrice(product->getPrice()->getString());
    put(menu_.get(), item, anchor::middle, at);
    offers_.push_back({product, item});
}

bool SpecialSaleAlert::isCanHandleProduct(IAPProductCfg* product) {
    if (!product) return false;
    for (const IAPProduct* const own : products_)
        if (own->getProductID() == product->getProductID()) return true;
    return false;
}

void SpecialSaleAlert::updateProductPrice() {
    for (const Offer& offer : offers_) offer.item->updatePrice(offer.product->getPrice()->getString());
}

void SpecialSaleAlert::didPendingPurchaseCompleted(IAPTransaction* transaction) {
    setPurchasedTransaction(transaction);
    didPurchaseCompleted();
}

void SpecialSaleAlert::showActionDone() {
    IAPAlert::showActionDone();
    checkPendingTransaction();
}
