#pragma once

#include "common/Types.h"
#include "engine/base/Vector.h"

class CoinData;
class CookingBoostData;
class DiamondData;
class EnergyData;
class IAPTransaction;
class MergeData;
class MiniMergeData;
class RestaurantBuildData;
class Reward;
class SeasonPassData;
enum MissionID : int;
enum TAGemBonus : int;

// How a reward arrives.
struct RewardOptions {
    int multiplier = 1;
    TAGemBonus scene{};  // under which diamonds are reported
    // The caller lets the reward fly to its counter, which shows the old amount until then, see ValueData.
    bool display = false;
};

// What records and services ask of the player without knowing which record answers. UserData answers in the
// game; without one, as in most tests, these defaults do.
class Player {
public:
    static Player& current();  // the latest one made, never null

    Player();
    virtual ~Player();
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    virtual int getOrderLevel() { return 0; }
    virtual ABTestTag getABTest1() { return 0; }
    virtual int getDiamonds() { return 0; }
    virtual bool isPaid() { return false; }  // has ever bought something
    virtual bool isAllBuilt() { return false; }
    virtual void addReward(Reward* reward, const RewardOptions& options = {}) {}
    void addRewards(const engine::Vector<Reward*>& rewards, const RewardOptions& options = {});
    virtual void collect(MissionID mission, int amount) {}
    // Pays a purchase and tells every record; false keeps it pending.
    virtual bool completePurchase(IAPTransaction* transaction) { return false; }
    virtual void saveAll() {}  // the player's files and the app's

    // Records, for those that stand above them. Null without one.
    virtual CoinData* getCoinData() const { return nullptr; }
    virtual DiamondData* getDiamondData() const { return nullptr; }
    virtual EnergyData* getEnergyData() const { return nullptr; }
    virtual CookingBoostData* getCookingBoostData() const { return nullptr; }
    virtual MergeData* getMergeData() { return nullptr; }
    virtual RestaurantBuildData* getRestaurantBuildData() { return nullptr; }
    virtual SeasonPassData* getSeasonPassData() { return nullptr; }
    virtual MiniMergeData* getMiniMergeData() { return nullptr; }
};
