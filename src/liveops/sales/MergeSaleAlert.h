#pragma once

#include "data/events/MergeSaleData.h"
#include "liveops/sales/SpecialSaleAlert.h"

// The offer for starters, for generators or for cooks.
class MergeSaleAlert : public SpecialSaleAlert {
public:
    static MergeSaleAlert* create(MergeSaleType type) { return createAlert<MergeSaleAlert>(type); }
    explicit MergeSaleAlert(MergeSaleType type);

    static MergeSaleData* dataOf(MergeSaleType type);

    bool createView() override;

private:
    struct Look;
    static const Look& lookOf(MergeSaleType type);

    void createRewards(const IAPProductCfg* product);
    engine::Node* createReward(Reward* reward);
    void createDiscount(int percent);

    const Look& sale_;
    const engine::Ptr<MergeSaleData> data_;
};
