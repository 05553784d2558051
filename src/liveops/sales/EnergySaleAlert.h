#pragma once

#include "data/events/MergeEnergySaleData.h"
#include "liveops/sales/SpecialSaleAlert.h"

// Offers energy to those who have run out of it.
class EnergySaleAlert_BuyAll : public SpecialSaleAlert_BuyAll {
protected:
    EnergySaleAlert_BuyAll(AlertLook look, TAPayScene scene, MergeEnergySaleData* sale)
        : SpecialSaleAlert_BuyAll(std::move(look), scene, sale->getProductIDs()), sale_(sale) {}

    int getRemainSeconds() const { return sale_->getRemainSeconds(); }

private:
    const engine::Ptr<MergeEnergySaleData> sale_;
};

struct EnergySaleAlert {
    static EnergySaleAlert_BuyAll* create();  // null without a running sale
};

// Three amounts side by side, and the energy that comes by itself.
class EnergySaleAlert_1 : public EnergySaleAlert_BuyAll {
public:
    static EnergySaleAlert_1* create(MergeEnergySaleData* sale) {
        return createAlert<EnergySaleAlert_1>(sale);
    }
    explicit EnergySaleAlert_1(MergeEnergySaleData* sale);

    bool createView() override;

protected:
    void createTimer() override;
    SpecialSaleCell* createCell(int index, IAPProduct* product) override;
    void createBuyAllMenuItem() override {}

private:
    void createBanner();
    void createRefillLabel();
    void updateRefillLabel(float seconds);

    engine::Ptr<LocalizedLabel> refill_;
    engine::Ptr<engine::Node> energyIcon_;
};

class EnergySaleCell_1 : public SpecialSaleCell {
public:
    EnergySaleCell_1(int index, IAPProduct* product);
    ~EnergySaleCell_1() override;

    // The price times three, as far as its first digit tells: "$1.99" was "$3.99". Empty without a digit.
    static std::string getOriginalPrice(const std::string& price);

    void updatePriceLabel() override;

protected:
    void createBackgroundNode() override;
    void createRewards() override;
    void createDiscountNode() override;

private:
    struct Look;
    std::string getPicture() const;
    void createOriginalPrice();

    const Look& look_;
    engine::Ptr<engine::Node> original_;  // what belongs to the price that is struck through
    engine::Ptr<LocalizedLabel> originalPrice_;
};
