/*
 * Builds the list of sale windows for the gallery. Each sale is first activated in the player's
 * data and its window created afterwards, both when the entry is called and not when the list is
 * built. The makers take a type or an id and return a function that has captured it by value.
 */
#include "data/Current.h"
#include "data/player/EnergyData.h"
#include "debug/Gallery.h"
#include "liveops/sales/EndlessSaleAlert.h"
#include "liveops/sales/EnergySaleAlert.h"
#include "liveops/sales/MergeSaleAlert.h"
#include "liveops/videospin/VideoSpinAlert.h"

using namespace engine;

namespace {

std::function<Node*()> sale(MergeSaleType type) {
    return [type] {
        current::merge().getSaleData(type)->activate();
        return MergeSaleAlert::create(type);
    };
}

std::function<Node*()> endlessSale(EndlessSaleID id) {
    return [id] {
        // The hundreds of the id choose the kind of sale by integer division: 101 gives 1 and 303
        // gives 3, so both are 6X, while 202 and 404 give 2 and 4 and are 3X.
        const bool hasSixSteps = id / 100 == 1 || id / 100 == 3;
        current::endlessSale().active(hasSixSteps ? kEndlessSale6X : kEndlessSale3X, id);
        return EndlessSaleAlert::create();
    };
}

Node* energySale() {
    // Uses up exactly the energy that the player has, before the sale begins and its window is
    // created.
    current::energy().use(current::energy().getEnergys(), true);
    current::merge().getEnergySaleData()->activeSale();
    return EnergySaleAlert::create();
}

}  // namespace

std::vector<GalleryEntry> Gallery::specialSales() {
    return {
        {"BeginSale", sale(kMergeSaleBegin)},  {"ClockSale", sale(kMergeSaleClock)},
        {"CookSale", sale(kMergeSaleCook)},    {"EndlessSale101", endlessSale(101)},
        {"EndlessSale102", endlessSale(102)},  {"EndlessSale103", endlessSale(103)},
        {"EndlessSale201", endlessSale(201)},  {"EndlessSale202", endlessSale(202)},
        {"EndlessSale301", endlessSale(301)},  {"EndlessSale302", endlessSale(302)},
        {"EndlessSale303", endlessSale(303)},  {"EndlessSale401", endlessSale(401)},
        {"EndlessSale402", endlessSale(402)},  {"EndlessSale403", endlessSale(403)},
        {"EndlessSale404", endlessSale(404)},  {"EnergySale", energySale},
        {"VideoSpin", VideoSpinAlert::create},
    };
}
