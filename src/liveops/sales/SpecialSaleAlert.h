#pragma once

#include <vector>

#include "common/Types.h"
#include "platform/IAPProduct.h"
#include "ui/CommonItems.h"
#include "ui/IAPAlert.h"

// A window with some products, each with its price on a button. The first purchase closes it; when the time
// is over it stays.
class SpecialSaleAlert : public IAPAlert {
protected:
    // Products that the store doesn't know are left out.
    SpecialSaleAlert(AlertLook look, TAPayScene scene, const std::vector<IAPProductID>& products);

    const engine::Vector<IAPProduct*>& getProducts() const { return products_; }
    // Into the menu, at a place from the middle of the window.
    void addBuyItem(IAPProduct* product, CommonIAPItem* item, engine::Vec2 at);

    bool isCanHandleProduct(IAPProductCfg* product) override;
    void updateProductPrice() override;
    void didPendingPurchaseCompleted(IAPTransaction* transaction) override;  // closes it too
    void showActionDone() override;

private:
    struct Offer {
        engine::Ptr<IAPProduct> product;
        engine::Ptr<CommonIAPItem> item;
    };

    const TAPayScene scene_;
    engine::Vector<IAPProduct*> products_;
    std::vector<Offer> offers_;
};
