#pragma once

#include <string>

#include "config/MainRestaurantCfg.h"
#include "engine/scene/Node.h"

class RestaurantBuildingLayer;
class UISpineAnimation;

// The parts of a restaurant on its map: each is seen as it was found or as it was built.
class RestaurantSlots {
public:
    explicit RestaurantSlots(RestaurantBuildingLayer& map);
    ~RestaurantSlots();
    RestaurantSlots(const RestaurantSlots&) = delete;

    float renovate(const RestaurantStepCfg* step);  // plays the work and answers how long it takes

private:
    bool isBuilt(const RestaurantSlotCfg* slot) const;
    const std::string& idleOf(const RestaurantSlotCfg* slot) const;  // empty while nothing stands there
    void createSlot(const RestaurantSlotCfg* slot);
    void showSlot(const RestaurantSlotCfg* slot, engine::Node* node);

    void createAnimationSprite(const RestaurantSlotCfg* slot);
    float playAnimationSpriteFadeOut(const RestaurantSlotCfg* slot);
    UISpineAnimation* createSlotAnimation(const RestaurantSlotCfg* slot);
    UISpineAnimation* getSlotAnimation(const RestaurantSlotCfg* slot) const;
    float playSlotUpgradeAnimation(const RestaurantSlotCfg* slot);

    RestaurantBuildingLayer& map_;
    const engine::Ptr<MainRestaurantCfg> cfg_;
    engine::Map<int, engine::Node*> nodes_;  // what is seen of them
};
