#include "liveops/sales/SaleMenuItems.h"

#include "data/Current.h"
#include "data/events/MergeEnergySaleData.h"
#include "liveops/sales/MergeSaleAlert.h"

using namespace engine;

namespace {

// The look that all of them share.
EventFace saleFace(const char* picture, std::function<int()> secondsLeft) {
    return {.picture = std::string("MainButton/Sale/") + picture,
            .timerY = 47,
            .secondsLeft = std::move(secondsLeft)};
}

const char* pictureOf(MergeSaleType type) {
    switch (type) {
        case kMergeSaleClock: return "button_clockSale.png";
        case kMergeSaleCook: return "button_cookSale.png";
        default: return "button_beginSale.png";
    }
}

}  // namespace

bool MergeSaleItem::init(MergeSaleType type) {
    type_ = type;
    const Ptr<MergeSaleData> sale = MergeSaleAlert::dataOf(type);
    return MainMenuItem::init(saleFace(pictureOf(type), [sale] { return sale->getRemainSeconds(); }));
}

bool MergeEnergySaleItem::init() {
    const Ptr<MergeEnergySaleData> sale = current::merge().getEnergySaleData();
    EventFace face = saleFace("button_energySale.png", [sale] { return sale->getRemainSeconds(); });
    face.button = SideButton::EnergySale;
    return MainMenuItem::init(face);
}
