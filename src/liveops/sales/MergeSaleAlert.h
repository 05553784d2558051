#pragma once

#include "data/events/MergeSaleData.h"
#include "liveops/sales/SpecialSaleAlert.h"

// The window of an offer of a single product.
class MergeSaleAlert : public SpecialSaleAlert_Single {
public:
    static MergeSaleAlert* create(MergeSaleType type) { return createAlert<MergeSaleAlert>(type); }
    explicit MergeSaleAlert(MergeSaleType type);

    bool createView() override;

protected:
    void createTitle() override;
    void createTimer() override;
    SpecialSaleCell* createCell(int index, IAPProduct* product) override;

private:
    struct Look;
    static const Look& lookOf(MergeSaleType type);

    const Look& sale_;
    const engine::Ptr<MergeSaleData> data_;
};

// What it gives, as large as the window.
class MergeSaleCell : public SpecialSaleCell {
public:
    explicit MergeSaleCell(IAPProduct* product);

    std::function<void(ItemID, int)> infoCallback;

protected:
    void createBackgroundNode() override;
    void createRewards() override;
    void createDiscountNode() override;
    CommonIAPItem* createBuyMenuItem() override;

private:
    engine::Node* createReward(Reward* reward);
    void createRewardInfoButton(engine::Node* node, Reward* reward);
};
