#pragma once

#include "data/events/MergeEnergySaleData.h"
#include "liveops/sales/SpecialSaleAlert.h"

// Three amounts of energy for those who have run out of it.
class EnergySaleAlert : public SpecialSaleAlert {
public:
    static EnergySaleAlert* create();  // null without a running sale
    explicit EnergySaleAlert(MergeEnergySaleData* sale);

    bool createView() override;

    // The price times three, as far as its first digit tells: "$1.99" was "$3.99". Empty without a digit.
    static std::string getOriginalPrice(const std::string& price);

protected:
    void updateProductPrice() override;

private:
    struct Cell;

    void createTitle();
    void createCell(const Cell& cell, IAPProduct* product);
    void createOriginalPrice(engine::Node* paper, const Cell& cell, IAPProduct* product);
    void createRefillLabel();
    void updateRefillLabel(float seconds);

    const engine::Ptr<MergeEnergySaleData> sale_;
    engine::Ptr<LocalizedLabel> refill_;
    engine::Ptr<engine::Node> energyIcon_;
    std::vector<std::pair<engine::Ptr<IAPProduct>, engine::Ptr<LocalizedLabel>>> originalPrices_;
};
