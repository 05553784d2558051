#pragma once

#include "config/Reward.h"
#include "ui/MenuItemSpriteExt.h"

class SpriteExt;

// What a build step brings: energy, an item, or the coin that leads to the next chest.
class RestaurantTaskRewardCard : public engine::Node {
public:
    static RestaurantTaskRewardCard* create(Reward* reward);  // null for any other reward
    static RestaurantTaskRewardCard* createChestCoin();

private:
    static RestaurantTaskRewardCard* create(SpriteExt* icon, int count);
};

// Starts the next build step; shows its price.
class TaskBuildStartMenuItem : public MenuItemSpriteExt {
public:
    static TaskBuildStartMenuItem* create(const Callback& callback);
};
