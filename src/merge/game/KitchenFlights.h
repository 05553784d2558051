#pragma once

#include "main/RewardFlights.h"

class MainChefHatMenuItem;
class MergeGameLayer;

// What flies in the kitchen besides rewards to their counters: items to the reward queue, and the hat of a
// new order level.
class KitchenFlights : public RewardFlights {
public:
    explicit KitchenFlights(MergeGameLayer& kitchen);

    void runCollectMergeItemAction(engine::Vec2 from, Reward* reward) override;
    void onCollectItemReward(Reward* reward, engine::Vec2 from, float delay);  // a customer's
    void runCollectChefHatAction(engine::Vec2 from);

private:
    MainChefHatMenuItem* getChefHatMenuItem() const;
    void flyHatToArea(engine::Node* hat, engine::Vec2 area);
    void flyHatToButton(engine::Node* hat);

    MergeGameLayer& kitchen_;
};
