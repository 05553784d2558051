#include "data/events/MergeEnergyStoreData.h"

#include <algorithm>

#include "common/Records.h"
#include "common/Times.h"
#include "data/Current.h"
#include "platform/TAManager.h"

using namespace tandrel2d;

namespace {

constexpr int kDiamonds[] = {10, 20, 40, 80, 160};

}  // namespace

void MergeEnergyStoreData::checkRefresh() {
    const double now = serverTime();
    if (now <= 0 || (refreshDate_ >= 0 && isSameDay(refreshDate_, now))) return;
    refreshDate_ = now;
    purchaseCount_ = 0;
    dataChanged();
}

int MergeEnergyStoreData::getEnergyDiamonds() {
    checkRefresh();
    if (freeCount_ < 1) return 0;
    return kDiamonds[std::min<int>(purchaseCount_, std::size(kDiamonds) - 1)];
}

int MergeEnergyStoreData::getNextEnergyBoostPurchaseCount() {
    checkRefresh();
    return addAmounts(purchaseCount_, 1);
}

int MergeEnergyStoreData::didPurchase() {
    checkRefresh();
    dataChanged();
    if (freeCount_ < 1) return ++freeCount_;
    purchaseCount_ = addAmounts(purchaseCount_, 1);
    TAManager::purchaseEnergy(
        TAEventPurchaseEnergy::create(purchaseCount_, current::merge().getOrderLevel()));
    return purchaseCount_;
}

const std::vector<LiveOpsType>& MergeEnergyStoreData::getLiveOpsSales() const {
    static const std::vector<LiveOpsType> sales = {kLiveOpsEnergySale, kLiveOpsEndlessSale};
    return sales;
}

void MergeEnergyStoreData::didPopupLiveOpsSale(int index) {
    saleIndex_ = (index + 1) % static_cast<int>(getLiveOpsSales().size());
    dataChanged();
}

void MergeEnergyStoreData::encodeWithCoder(TDCoder* coder) {
    if (freeCount_ > 0) coder->encodeIntForKey(freeCount_, kCoderKey_FreeCount);
    if (purchaseCount_ > 0) coder->encodeIntForKey(purchaseCount_, kCoderKey_PurchaseCount);
    if (refreshDate_ > 0) coder->encodeDoubleForKey(refreshDate_, kCoderKey_RefreshDate);
    if (saleIndex_ > 0) coder->encodeIntForKey(saleIndex_, kCoderKey_SaleIndex);
}

void MergeEnergyStoreData::initWithCoder(TDCoder* coder) {
    freeCount_ = decodeAmount(coder, kCoderKey_FreeCount, freeCount_);
    purchaseCount_ = decodeAmount(coder, kCoderKey_PurchaseCount, purchaseCount_);
    refreshDate_ = decodeMoment(coder, kCoderKey_RefreshDate, refreshDate_);
    const int last = getLiveOpsSales().size() - 1;
    saleIndex_ = decodeWithin(coder, kCoderKey_SaleIndex, 0, last, 0);
}
