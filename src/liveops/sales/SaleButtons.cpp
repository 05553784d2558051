#include "liveops/sales/SaleButtons.h"

#include "data/Current.h"
#include "data/merge/MergeGuideManager.h"
#include "main/MainLayerBoard.h"

using namespace engine;

void SaleButtons::create() {
    for (const MergeSaleData* const sale : current::merge().getSales())
        add(MergeSaleItem::create(sale->getSaleType()), [this, type = sale->getSaleType()] { open(type); });
    add(MergeEnergySaleItem::create(), [this] { screen_.showEnergySaleAlert({}); });
}

void SaleButtons::add(MainMenuItem* item, const std::function<void()>& click) {
    screen_.addMenuItem(item, click);
    items_.append(item);
}

void SaleButtons::update() {
    for (MainMenuItem* const item : items_) {
        const bool isOn = item->getRemainSeconds() > 0;
        item->setVisible(isOn);
        if (isOn) item->updateMenuItem();  // its clock may have stopped with an earlier sale
    }
    screen_.alignMenuItems();
}

void SaleButtons::open(MergeSaleType type) { screen_.showMergeSaleAlert(type, {}); }

bool SaleButtons::check() {
    MergeData& merge = current::merge();
    MergeSaleData* const sale = merge.getBeginSaleData();
    if (!merge.getGuideManager()->isGuideFinished(kGuideStore) || !sale->canAutoShow()) return false;
    if (!screen_.showMergeSaleAlert(kMergeSaleBegin, {})) return false;
    sale->didAutoShow();
    return true;
}
