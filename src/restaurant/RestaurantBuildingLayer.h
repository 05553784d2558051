#pragma once

#include <functional>
#include <optional>
#include <string>

#include "framework/view/TDScrollLayer.h"
#include "framework/view/TDScrollMenu.h"
#include "restaurant/RestaurantSlots.h"

class RestaurantBuildItem;

// The map of a restaurant, to scroll and to zoom. It shows every part as it was found or as it was built,
// carries the button of the next step, and plays how a step is built. Of the player's own restaurant it shows
// the progress, any other one is finished. Places are design units from the middle of the map.
class RestaurantBuildingLayer : public tandrel2d::TDScrollZoomLayer {
public:
    static constexpr int kOwnRestaurant = 0;
    static constexpr int kNewestRestaurant = 5;
    static constexpr engine::Size kPerson{200, 400};  // who stands on the map, in design units

    // `scale`: of the map at rest. Null for a restaurant that doesn't exist.
    static RestaurantBuildingLayer* create(float scale, int restaurantID);
    ~RestaurantBuildingLayer() override;

    std::function<void()> buildCallback;  // the build button was pressed
    // While a step is built: before the camera flies, when it has arrived, when the work begins, which takes
    // so many seconds, and when all is done; the point is the place of the work in the world.
    std::function<void(RestaurantStepCfg*)> upgradeBeganCallback, buildFocusedCallback;
    std::function<void(RestaurantStepCfg*, float)> renovateBeganCallback;
    std::function<void(RestaurantStepCfg*, engine::Vec2)> upgradeEndedCallback;

    // The newest restaurant that exists stands finished once the player is beyond it.
    int getRestaurantDisplayID() const;
    MainRestaurantCfg* getRestaurantDisplayCfg() const { return cfg_; }
    bool isRestaurantDisplayFullyBuilt() const;

    void upgradeSlot(RestaurantStepCfg* step);  // the camera flies to where the table says
    void upgradeSlotWithBuildFocus(RestaurantStepCfg* step, float buildScale, engine::Vec2 buildOffset);

    // --- The build button ---
    RestaurantBuildItem* getBuildItem() const { return buildItem_; }  // null where nothing can be built
    void updateBuildItem();
    void updateBuildingMenuItems() { updateBuildItem(); }
    void setBuildItemVisible(bool visible);
    bool isBehindBuildItem(engine::Vec2 feet) const;  // somebody who stands there
    void showBuildingMenuItems();
    void hiddenBuildingMenuItems(float seconds);
    engine::Vec2 getBuildItemPosition(const RestaurantStepCfg* step) const;  // on the map, in points
    engine::Vec2 getBuildItemContainerPosition(const RestaurantStepCfg* step) const {
        return getBuildItemPosition(step);
    }

    // Of a place, as the map lies now.
    engine::Vec2 convertPlaceToWorldSpace(engine::Vec2 place) const;

    engine::Node* createPicture(const std::string& name) const;  // of this restaurant
    // Puts a node on the map. A negative scale mirrors it.
    void applyMapNodeLayout(engine::Node* node, engine::Vec2 offset, float scale, int zOrder);

protected:
    void containerDidZoomCallback() override;

private:
    bool initLayer(float scale, int restaurantID);
    bool findRestaurant(int restaurantID);
    void setZoomLimits(float scale);
    void createBackground();
    void createBuildItem();
    void lookAtWork();
    float flyTo(engine::Vec2 point, float buildScale);  // answers how many seconds
    void showNextPart();                                // unless its button is in sight
    engine::Vec2 mapCentre() const { return getScrollSize().corner() / 2; }
    RestaurantStepCfg* currentStep() const;  // null where nothing can be built

    float buildZoom(float scale) const;  // as far as the window allows
    float flightSeconds(engine::Vec2 point, float zoom) const;
    void renovate(RestaurantStepCfg* step);
    void didRenovate(RestaurantStepCfg* step);

    int requestedID_ = kOwnRestaurant;
    engine::Ptr<MainRestaurantCfg> cfg_;
    engine::Ptr<tandrel2d::TDScrollMenu> buildMenu_;  // stands where the next part will be
    engine::Ptr<RestaurantBuildItem> buildItem_;
    std::optional<RestaurantSlots> slots_;
};
