#include "liveops/sales/SaleButtons.h"

#include "data/DataManager.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "liveops/sales/MergeSaleAlert.h"

using namespace engine;

namespace {

constexpr MergeGuideID kStoreGuide = 41;

}  // namespace

void SaleButtons::create() {
    for (const MergeSaleType type : {kMergeSaleBegin, kMergeSaleClock, kMergeSaleCook}) {
        MergeSaleItem* const item = MergeSaleItem::create(type);
        item->timeUpCallback = [this] { update(); };
        screen_.addMenuItem(item, kDirectionRight, [this, type] { open(type); });
        sales_.append(item);
    }
    energy_ = MergeEnergySaleItem::create();
    energy_->timeUpCallback = [this] { update(); };
    screen_.addMenuItem(energy_, kDirectionRight, [this] {
        if (!screen_.showEnergySaleAlert([this] { update(); })) update();
    });
    update();
}

void SaleButtons::update() {
    MergeData& merge = *DataManager::currentMergeData();
    for (MergeSaleItem* const item : sales_) {
        MergeSaleData* const sale = MergeSaleAlert::dataOf(item->getSaleType());
        item->setVisible(sale->isActive() && sale->getRemainSeconds() > 0);
    }
    if (energy_) energy_->setVisible(merge.getEnergySaleData()->isActive());
    screen_.alignMenuItems();
}

void SaleButtons::open(MergeSaleType type) {
    if (!screen_.showMergeSaleAlert(type, [this] { update(); })) update();
}

bool SaleButtons::check() {
    MergeData& merge = *DataManager::currentMergeData();
    MergeSaleData* const sale = merge.getBeginSaleData();
    if (!merge.getGuideManager()->isGuideFinished(kStoreGuide) || !sale->canAutoShow()) return false;
    update();
    const auto closed = [this] {
        update();
        screen_.delayCheckAutoPopup();
    };
    if (!screen_.showMergeSaleAlert(kMergeSaleBegin, closed)) return false;
    sale->didAutoShow();
    DataManager::saveUserData();
    return true;
}
