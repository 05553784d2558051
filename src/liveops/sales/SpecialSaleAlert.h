#pragma once

#include <vector>

#include "liveops/sales/SpecialSaleCell.h"
#include "ui/IAPAlert.h"

enum TAPayScene : int;

// A window with some offers. When the time is over it stays.
class SpecialSaleAlert_Base : public IAPAlert {
public:
    bool createView() override;
    bool isClaimedReward() const { return isClaimedReward_; }  // something was taken while it stayed open

protected:
    // A product for each cell; those that the store doesn't know are left out.
    SpecialSaleAlert_Base(AlertLook look, TAPayScene scene, const std::vector<IAPProductID>& products,
                          int cells);

    const engine::Vector<IAPProduct*>& getProducts() const { return products_; }
    const engine::Vector<SpecialSaleCell*>& getCells() const { return cells_; }

    virtual void createTitle() {}
    virtual void createTimer() {}
    // Adds it to the window; null leaves it out.
    virtual SpecialSaleCell* createCell(int index, IAPProduct* product) { return nullptr; }
    virtual SpecialSaleCell::Status getCellStatus(int index) { return OfferButton::Buy; }
    virtual void onDidFreeMenuItem(int index) {}
    virtual void onDidLockedMenuItem(int index) {}

    void onDidPurchaseProduct(IAPProduct* product);
    void showLockedInfo(const char* key);  // rises from below the middle, and leaves

    bool isCanHandleProduct(IAPProductCfg* product) override;
    void updateProductPrice() override;
    void didPendingPurchaseCompleted(IAPTransaction* transaction) override;  // as if it were bought now
    void showActionDone() override;

    bool isClaimedReward_ = false;

private:
    void createCells();

    const TAPayScene scene_;
    const int cellCount_;
    engine::Vector<IAPProduct*> products_;
    engine::Vector<SpecialSaleCell*> cells_;
    engine::Ptr<LocalizedLabel> lockedInfo_;
};

// One product. Its purchase closes the window.
class SpecialSaleAlert_Single : public SpecialSaleAlert_Base {
protected:
    SpecialSaleAlert_Single(AlertLook look, TAPayScene scene, IAPProductID product)
        : SpecialSaleAlert_Base(std::move(look), scene, {product}, 1) {}
};

// Three products, the last of which can be all of them together. The first purchase closes the window.
class SpecialSaleAlert_BuyAll : public SpecialSaleAlert_Base {
public:
    bool createView() override;

protected:
    SpecialSaleAlert_BuyAll(AlertLook look, TAPayScene scene, const std::vector<IAPProductID>& products)
        : SpecialSaleAlert_Base(std::move(look), scene, products, 3) {}

    virtual void createBuyAllMenuItem();
    virtual float getBuyAllPositionY() { return 0; }
    void updateProductPrice() override;

private:
    std::string getBuyAllPrice() const;

    engine::Ptr<LabelExt> buyAllPrice_;
};

// --- Windows that stay open: each purchase or gift opens the next cell, as the sale says.

class SpecialSaleAlert_Steps : public SpecialSaleAlert_Base {
protected:
    SpecialSaleAlert_Steps(AlertLook look, TAPayScene scene, const std::vector<IAPProductID>& products,
                           int cells, const char* lockedInfo)
        : SpecialSaleAlert_Base(std::move(look), scene, products, cells), lockedInfoKey_(lockedInfo) {}

    virtual void onDidClaimFreeReward(int index, const engine::Vector<Reward*>& rewards) {}  // grants them

    void didPurchaseCompleted() override;
    void onDidFreeMenuItem(int index) override;
    void onDidLockedMenuItem(int index) override { showLockedInfo(lockedInfoKey_); }

private:
    void didClaim();

    const char* const lockedInfoKey_;
};

// A product, and the same once more for nothing.
class SpecialSaleAlert_1X1 : public SpecialSaleAlert_Steps {
protected:
    SpecialSaleAlert_1X1(AlertLook look, TAPayScene scene, IAPProductID product)
        : SpecialSaleAlert_Steps(std::move(look), scene, {product, product}, 2, "SpecialOffer.Tip2") {}
};

// A product, and the same twice more for nothing.
class SpecialSaleAlert_1X2 : public SpecialSaleAlert_Steps {
protected:
    SpecialSaleAlert_1X2(AlertLook look, TAPayScene scene, IAPProductID product)
        : SpecialSaleAlert_Steps(std::move(look), scene, {product, product, product}, 3,
                                 "SpecialOffer.Tip1") {}
};

// Three products at one price, one after another.
class SpecialSaleAlert_SamePrice : public SpecialSaleAlert_Steps {
protected:
    SpecialSaleAlert_SamePrice(AlertLook look, TAPayScene scene, const std::vector<IAPProductID>& products)
        : SpecialSaleAlert_Steps(std::move(look), scene, products, 3, "SpecialOffer.Tip2") {}
};
