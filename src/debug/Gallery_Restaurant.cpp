/*
 * Builds the list of restaurant windows, cards and buttons for the gallery. Windows whose create()
 * needs no arguments are listed directly, while the others are wrapped in a function that supplies
 * them. Widgets that are no windows of their own are laid out on a Shelf, which has to load their
 * sprite sheets before they are created.
 */
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "restaurant/ComingSoonAlert.h"
#include "restaurant/HomeMenuItems.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "restaurant/RestaurantCard.h"
#include "restaurant/RestaurantChoseAlert.h"
#include "restaurant/RestaurantCompleteAlert.h"
#include "restaurant/RestaurantHelpAlert.h"
#include "restaurant/RestaurantRateAlert.h"
#include "restaurant/RestaurantTaskAlert.h"
#include "restaurant/RestaurantTopPanel.h"
#include "restaurant/RestaurantUnlockAlert.h"

using namespace engine;

namespace {

// The rows are 450, 700 and the default 300 high, so from the shelf's start at -100 they end at
// -550, -1250 and -1550.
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

Node* topPanel() {
    Shelf* const shelf = Shelf::create();
    shelf->load("RestaurantLayer/RestaurantLayer/RestaurantLayer");
    shelf->load("MergeLayer/MergeGameLayer/MergeGameLayer");
    RestaurantTopPanel* const panel = RestaurantTopPanel::create(1);
    // One callback that does nothing serves all three buttons, so a tap on them in the gallery
    // opens nothing.
    const auto nowhere = [](Ref*) {};
    panel->setShopCallback(nowhere);
    panel->setProfileCallback(nowhere);
    panel->setSettingsCallback(nowhere);
    return shelf->row({panel}, 500);
}

// Returns a function instead of a node, so the card is created when its entry is called. The
// status is captured by value because the parameter is gone by then. One maker thus covers the
// four card entries below.
auto card(RestaurantCard::Status status) {
    return [status] {
        Shelf* const shelf = Shelf::create();
        shelf->load("RestaurantLayer/RoomChoseAlert/RoomChoseAlert");
        return shelf->row({RestaurantCard::create(status, 1)}, 1500);
    };
}

AlertBoard* help() {
    RestaurantHelpAlert* const alert = RestaurantHelpAlert::create();
    // Gives the callback an empty body, so that calling it does nothing.
    alert->cookCallback = [] {};
    return alert;
}

}  // namespace

std::vector<GalleryEntry> Gallery::restaurant() {
    return {
        {"ComingSoon", ComingSoonAlert::create},
        {"HomeButtons", buttons},
        {"RestaurantCardCompleted", card(RestaurantCard::Completed)},
        {"RestaurantCardCurrent", card(RestaurantCard::Current)},
        {"RestaurantCardLocked", card(RestaurantCard::Locked)},
        {"RestaurantCardComingSoon", card(RestaurantCard::ComingSoon)},
        {"RestaurantChose", RestaurantChoseAlert::create},
        {"RestaurantComplete", RestaurantCompleteAlert::create},
        {"RestaurantHelp", help},
        {"RestaurantMap", [] { return RestaurantBuildingLayer::create(1, 2); }},
        {"RestaurantRate", RestaurantRateAlert::create},
        {"RestaurantTask", RestaurantTaskAlert::create},
        {"RestaurantTopPanel", topPanel},
        {"RestaurantUnlock", [] { return RestaurantUnlockAlert::create(2); }},
    };
}
