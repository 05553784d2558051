#pragma once

#include "data/events/MergeSaleData.h"
#include "main/MainMenuItem.h"

// The buttons of sales at the side of the restaurant.

class MergeSaleItem : public MainMenuItem {
public:
    static MergeSaleItem* create(MergeSaleType type) { return engine::create<MergeSaleItem>(type); }
    bool init(MergeSaleType type);
    MergeSaleType getSaleType() const { return type_; }

private:
    MergeSaleType type_ = kMergeSaleBegin;
};

class MergeEnergySaleItem : public MainMenuItem {
public:
    static MergeEnergySaleItem* create() { return engine::create<MergeEnergySaleItem>(); }
    bool init() override;
};
