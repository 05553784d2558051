#pragma once

#include "common/SavedRecord.h"
#include "config/MainRestaurantCfg.h"
#include "config/Reward.h"
#include "engine/base/Vector.h"

// Which step of which restaurant the player builds next, and whether a finished chest still waits to be
// opened. Behind the last restaurant the number of one that the tables lack means that everything is built.
class RestaurantBuildData : public SavedRecord {
public:
    static RestaurantBuildData* create() { return create(1, 1, 1); }
    static RestaurantBuildData* create(int restaurantID, int chestID, int step);
    explicit RestaurantBuildData(int restaurantID = 1, int chestID = 1, int step = 1);

    void load() override;

    int getRestaurantID() const { return restaurantID_; }
    int getChestID() const { return chestID_; }
    int getStep() const { return step_; }

    // Null where the tables have none.
    MainRestaurantCfg* getCurrentRestaurantCfg() const;
    BuildingChestCfg* getCurrentChestCfg() const { return getChestCfg(chestID_); }
    BuildingChestCfg* getChestCfg(int chestID) const;
    RestaurantStepCfg* getCurrentStepCfg() const { return getStepCfg(step_); }
    RestaurantStepCfg* getStepCfg(int step) const;

    // Steps of the chest and of the restaurant: all, and those that are built. There is always at least one.
    int getTotalStep() const;
    int getTotalProgressStep() const;
    int getCurrentProgressStep() const;
    int getTotalRestaurantProgressStep() const;
    int getCurrentRestaurantProgressStep() const;

    bool canUpgrade() const;
    bool isMajorUpgrade() const;  // completes its chest
    bool upgradeBuilding();       // pays and builds the current step
    const engine::Vector<Reward*>& getUpgradeRewards();

    engine::Vector<Reward*> getChestRewards() const;
    int getUnclaimChestID() const { return unclaimedChestID_; }
    engine::Vector<Reward*> getUnclaimChestRewards() const;
    void didClaimChestReward();

    // The restaurant that was finished and whose end the player has not celebrated yet; 0 for none.
    int getFinishedID() const;
    // He has seen that it is complete, and not yet what comes next.
    bool isCompletionSeen() const { return isCompletionSeen_; }
    void didSeeCompletion();
    void didCelebrate();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    void completeChest();
    void skipGaps();

    int restaurantID_, chestID_, step_;
    int unclaimedChestID_ = 0, finishedID_ = 0;
    bool isCompletionSeen_ = false;           // of the finished one
    engine::Vector<Reward*> upgradeRewards_;  // of the current step; screens let these very objects fly
};
