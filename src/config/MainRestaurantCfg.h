#pragma once

#include <string>
#include <vector>

#include "config/Reward.h"
#include "config/SoundEffects.h"
#include "engine/base/Geometry.h"
#include "engine/base/Map.h"

namespace tandrel2d {
class TDArray;
}

// The restaurants that the player builds: each is a map with chests, a chest is a row of steps that ends with
// a reward, a step renovates one or more slots of the map. Positions are in design units from the map's
// centre; a negative scale mirrors.

struct RestaurantRoleCfg {
    engine::Vec2 position;
    float scale = 1;
    int zOrder = 0;
    std::string action;  // the chef's animation there; empty where he only waits
};

struct RestaurantCustomerCfg {
    int animationID = 0;
    engine::Vec2 position;
    float scale = 1;
    int zOrder = 0;
};

struct RestaurantEnvironmentCfg {
    int index = 0;
    int zOrder = 0;
};

struct RestaurantBgCfg {
    int spriteID = 0;
    engine::Vec2 position, anchor;
    int zOrder = 0;
};

struct RestaurantBuildSoundEvent {
    SoundEffect sound = kSoundNone;
    int delay = 0;  // milliseconds from the start of the build
};

// One part of the map that changes its look with a step.
class RestaurantSlotCfg : public engine::Ref {
public:
    enum AnimationType : int { kSkeleton = 1, kSprite = 2 };

    RestaurantSlotCfg(int restaurantID, int chestID, int step, const tandrel2d::TDDictionary* cfg);

    int getRestaurantID() const { return restaurantID_; }
    int getChestID() const { return chestID_; }
    int getStep() const { return step_; }
    int getSlotID() const { return slotID_; }
    int getAnimationID() const { return animationID_; }
    int getAnimationType() const { return animationType_; }
    // Animations, for a sprite its pictures.
    const std::string& getOldIdle() const { return oldIdle_; }
    const std::string& getRenovate() const { return renovate_; }
    const std::string& getNewIdle() const { return newIdle_; }
    float getRenovateDelay() const { return renovateDelay_; }
    engine::Vec2 getPosition() const { return position_; }
    int getZOrder() const { return zOrder_; }

private:
    int restaurantID_, chestID_, step_;
    int slotID_, animationID_, animationType_;
    std::string oldIdle_, renovate_, newIdle_;
    float renovateDelay_;
    engine::Vec2 position_;
    int zOrder_;
};

class RestaurantStepCfg : public engine::Ref {
public:
    RestaurantStepCfg(int restaurantID, int chestID, const tandrel2d::TDDictionary* cfg);

    int getRestaurantID() const { return restaurantID_; }
    int getChestID() const { return chestID_; }
    int getStep() const { return step_; }
    int getCoinConsume() const { return coins_; }
    engine::Vec2 getIconPosition() const { return iconPosition_; }  // of the build button
    float getBuildScale() const { return buildScale_; }             // the map's zoom while it is built
    engine::Vec2 getBuildOffset() const { return buildOffset_; }    // what is looked at, from the lower left
    const engine::Vector<Reward*>& getRewards() const { return rewards_; }
    RestaurantSlotCfg* getSlotCfg(int slotID) const { return slots_.find(slotID); }
    const engine::Map<int, RestaurantSlotCfg*>& getSlotCfgs() const { return slots_; }
    bool hasRoleClap() const { return hasRoleClap_; }
    const RestaurantRoleCfg& getRoleClap() const { return roleClap_; }  // where the chef applauds

    // In the order in which they sound.
    const std::vector<RestaurantBuildSoundEvent>& getBuildSoundEvents() const { return sounds_; }
    void loadBuildSoundCfg(const tandrel2d::TDDictionary* cfg, const tandrel2d::TDDictionary* soundFiles);

private:
    int restaurantID_, chestID_, step_;
    int coins_;
    engine::Vec2 iconPosition_;
    float buildScale_;
    engine::Vec2 buildOffset_;
    engine::Vector<Reward*> rewards_;
    engine::Map<int, RestaurantSlotCfg*> slots_;
    std::vector<RestaurantBuildSoundEvent> sounds_;
    bool hasRoleClap_ = false;
    RestaurantRoleCfg roleClap_;
};

class BuildingChestCfg : public engine::Ref {
public:
    BuildingChestCfg(int restaurantID, int chestID, const tandrel2d::TDArray* steps);

    int getRestaurantID() const { return restaurantID_; }
    int getChestID() const { return chestID_; }
    const engine::Vector<Reward*>& getRewards() const { return rewards_; }
    RestaurantStepCfg* getStepCfg(int step) const { return steps_.find(step); }
    const engine::Map<int, RestaurantStepCfg*>& getStepCfgs() const { return steps_; }
    int getTotalStep() const { return steps_.size(); }
    // The first step from this number on: the table may have gaps. Null behind the last one.
    RestaurantStepCfg* getStepCfgFrom(int step) const;

private:
    int restaurantID_, chestID_;
    engine::Vector<Reward*> rewards_;
    engine::Map<int, RestaurantStepCfg*> steps_;
};

class MainRestaurantCfg : public engine::Ref {
public:
    MainRestaurantCfg(int restaurantID, const tandrel2d::TDDictionary* cfg);

    int getRestaurantID() const { return restaurantID_; }
    engine::Size getMapSize() const { return mapSize_; }
    const std::vector<RestaurantBgCfg>& getBgs() const { return bgs_; }
    const std::vector<RestaurantRoleCfg>& getRoleIdles() const { return roleIdles_; }
    const std::vector<RestaurantCustomerCfg>& getCustomers() const { return customers_; }
    const std::vector<RestaurantEnvironmentCfg>& getEnvironments() const { return environments_; }

    BuildingChestCfg* getChestCfg(int chestID) const { return chests_.find(chestID); }
    const engine::Map<int, BuildingChestCfg*>& getChestCfgs() const { return chests_; }
    // The first chest with steps from this id on. Null behind the last one.
    BuildingChestCfg* getChestCfgFrom(int chestID) const;

private:
    int restaurantID_;
    engine::Size mapSize_;
    std::vector<RestaurantBgCfg> bgs_;
    std::vector<RestaurantRoleCfg> roleIdles_;
    std::vector<RestaurantCustomerCfg> customers_;
    std::vector<RestaurantEnvironmentCfg> environments_;
    engine::Map<int, BuildingChestCfg*> chests_;
};
