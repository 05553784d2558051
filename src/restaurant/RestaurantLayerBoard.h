#pragma once

#include <optional>

#include "main/MainLayerBoard.h"
#include "restaurant/RestaurantPeople.h"

class RestaurantBuildingLayer;
class RestaurantChoseAlert;

// A screen that shows a restaurant: its map with people on it, a button to the other restaurants, and the
// back key, which asks whether to quit.
class RestaurantLayerBoard : public MainLayerBoard {
public:
    explicit RestaurantLayerBoard(LayerType fromType);

    RestaurantBuildingLayer* getBuildingLayer() const { return buildingLayer_; }

    void load() override;
    void onKeyBackClicked() override;

protected:
    float getTopUIPanelHeight() const override;
    float getBottomUIPanelHeight() const override { return 0; }
    float getLeftUIPanelWidth() const override;
    float getRightUIPanelWidht() const override;

    bool createBuildingLayer(int restaurantID);
    virtual bool isBehindButtons(engine::Vec2 place) const { return false; }  // of the map
    // On the left panel; the place is in design units. `lead` says where the list of restaurants leads.
    void createMapItem(engine::Vec2 place, std::function<void(RestaurantChoseAlert*)> lead);
    void leaveFor(engine::Scene* scene);

    engine::Ptr<RestaurantBuildingLayer> buildingLayer_;
    std::optional<RestaurantPeople> people_;  // on the map
};
