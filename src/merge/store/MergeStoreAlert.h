#pragma once

#include "common/Types.h"
#include "ui/IAPAlert.h"

class MergeStoreItemCell;

// The store: today's specials, offers of items, and packs of diamonds.
class MergeStoreAlert : public IAPAlert {
public:
    // `showsDiamonds`: scrolled to the packs of diamonds, for who lacks some.
    static MergeStoreAlert* create(TAPayScene scene, bool showsDiamonds) { return nullptr; }

    // For guides
    std::function<void(MergeStoreItemCell*)> onDidPurchaseSpecialItem;
    std::function<void(ItemID, int)> onDidClaimRewardItem;
    void setDailyBoxGuideFree(bool isFree) {}
};
