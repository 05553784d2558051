#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "restaurant/ComingSoonAlert.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantChoseAlert.h"
#include "restaurant/RestaurantCompleteAlert.h"
#include "restaurant/RestaurantHelpAlert.h"
#include "restaurant/RestaurantRateAlert.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantUnlockAlert.h"

using namespace engine;

namespace {

Node* buttons() {
    Shelf* const shelf = Shelf::create();
    shelf->load("RestaurantLayer/RestaurantLayer/RestaurantLayer");
    CookMenuItem* const cook = CookMenuItem::create();
    cook->showBackToMergeArrow();
    shelf->row({RestaurantTaskMenuItem::create()}, 450);
    shelf->row({cook}, 700);
    shelf->row({MergeCollectionMenuItem::create(), RestaurantMapMenuItem::create()});
    return shelf;
}

AlertBoard* help() {
    RestaurantHelpAlert* const alert = RestaurantHelpAlert::create();
    alert->cookCallback = [] {};
    return alert;
}

}  // namespace

std::vector<GalleryEntry> Gallery::restaurant() {
    return {
        {"ComingSoon", ComingSoonAlert::create},
        {"HomeButtons", buttons},
        {"RestaurantChose", RestaurantChoseAlert::create},
        {"RestaurantComplete", RestaurantCompleteAlert::create},
        {"RestaurantHelp", help},
        {"RestaurantMap", [] { return RestaurantBuildingLayer::create(1, 2); }},
        {"RestaurantRate", RestaurantRateAlert::create},
        {"RestaurantTask", RestaurantTaskAlert::create},
        {"RestaurantUnlock", [] { return RestaurantUnlockAlert::create(2); }},
    };
}
