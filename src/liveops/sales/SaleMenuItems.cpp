#include "liveops/sales/SaleMenuItems.h"

#include "data/Current.h"
#include "data/events/MergeEnergySaleData.h"

using namespace engine;

namespace {

// The look that all of them share.
EventFace saleFace(const std::string& name, std::function<int()> secondsLeft) {
    return {.picture = "MainButton/Sale/button_" + name + "Sale.png",
            .timerY = 47,
            .secondsLeft = std::move(secondsLeft)};
}

}  // namespace

bool MergeSaleItem::init(MergeSaleType type) {
    type_ = type;
    const Ptr<MergeSaleData> sale = current::merge().getSaleData(type);
    return MainMenuItem::init(saleFace(sale->getName(), [sale] { return sale->getRemainSeconds(); }));
}

bool MergeEnergySaleItem::init() {
    const Ptr<MergeEnergySaleData> sale = current::merge().getEnergySaleData();
    EventFace face = saleFace("energy", [sale] { return sale->getRemainSeconds(); });
    face.button = SideButton::EnergySale;
    return MainMenuItem::init(face);
}
