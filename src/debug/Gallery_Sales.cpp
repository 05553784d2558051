#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/player/EnergyData.h"
#include "debug/Gallery.h"
#include "liveops/sales/EnergySaleAlert.h"
#include "liveops/sales/MergeSaleAlert.h"

using namespace engine;

namespace {

std::function<Node*()> sale(MergeSaleType type) {
    return [type] {
        MergeSaleAlert::dataOf(type)->activate();
        return MergeSaleAlert::create(type);
    };
}

Node* energySale() {
    DataManager::currentUser()->getEnergyData()->use(30, true);
    DataManager::currentMergeData()->getEnergySaleData()->activeSale();
    return EnergySaleAlert::create();
}

}  // namespace

std::vector<GalleryEntry> Gallery::specialSales() {
    return {
        {"BeginSale", sale(kMergeSaleBegin)},
        {"ClockSale", sale(kMergeSaleClock)},
        {"CookSale", sale(kMergeSaleCook)},
        {"EnergySale", energySale},
    };
}
