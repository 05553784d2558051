#pragma once

#include <functional>

#include "engine/base/Geometry.h"
#include "main/MainBasePanel.h"

class MainLayerBoard;
class Reward;
class UISpineAnimation;

// Rewards that fly from a place in the world to where the player keeps them. They are paid already; their
// counter shows it when the first picture arrives. The screen owns this, and their pictures are its children.
class RewardFlights {
public:
    static constexpr int kZFlight = 2001;  // over windows, so that all are seen to arrive

    explicit RewardFlights(MainLayerBoard& screen) : screen_(screen) {}
    virtual ~RewardFlights() = default;
    RewardFlights(const RewardFlights&) = delete;
    RewardFlights& operator=(const RewardFlights&) = delete;

    static void load();  // their skeletons
    static void unload();

    void collectRewardAction(engine::Vec2 from, Reward* reward);
    void runCollectCurrencyAction(Reward* reward, engine::Vec2 from, float delay = 0);  // nothing for an item
    void runCollectCoinsAction(Reward* reward, engine::Vec2 from, float delay = 0);
    void runCollectEnergyAction(Reward* reward, engine::Vec2 from, float delay = 0);
    void runCollectDiamondAction(Reward* reward, engine::Vec2 from, float delay = 0);
    void runCollectCookingBoostAction(Reward* reward, engine::Vec2 from, float delay = 0);
    virtual void runCollectMergeItemAction(engine::Vec2 from, Reward* reward);
    void runEnergyReturnAction(engine::Vec2 from);  // one point that was not needed

    static void didCollectReward(Reward* reward);  // its counter shows it from now on
    bool isAnythingFlying() const;

    // --- For all that flies
    // "+12" beside a picture of what was won, with a burst, before its icons leave.
    void showGain(engine::Node* picture, int count, engine::Vec2 from, float delay);
    static int iconsFor(int count);
    // These two count in the screen.
    void place(engine::Node* icon, engine::Vec2 at, float scale, int zOrder = kZFlight);  // by its middle
    void runCollectAnimation(engine::Vec2 at, float scale, int zOrder = kZFlight);        // a burst

private:
    using FlyIcon = void (RewardFlights::*)(Reward* reward, engine::Vec2 from, int index);

    // The first icon of each hands it to its counter.
    void launch(Reward* reward, engine::Vec2 from, float delay, float interval, FlyIcon fly);
    void createCollectCoinsAction(Reward* reward, engine::Vec2 from, int index);
    void createCollectEnergyAction(Reward* reward, engine::Vec2 from, int index);
    void createCollectDiamondAction(Reward* reward, engine::Vec2 from, int index);
    void createCollectCookingBoostAction(Reward* reward, engine::Vec2 from, int index);
    UISpineAnimation* animate(int fileID, engine::Vec2 at, float scale, int zOrder = kZFlight);
    engine::Vec2 scatteredBelow(engine::Vec2 from) const;
    void flyDipping(int skeleton, MainPanelType counter, engine::Vec2 start, Reward* reward);
    void fly(engine::Node* icon, engine::Action* way, std::function<void()> arrive, Reward* reward);
    void arriveAt(MainPanelType counter);

    MainLayerBoard& screen_;
};
