#pragma once

#include <vector>

#include "config/Reward.h"
#include "engine/base/Map.h"

namespace tandrel2d {
class TDArray;
}

// The theme of a season.
enum SeasonPassID : int {
    kSeasonPassNone = 0,
    kSeasonPassSeptember = 8,
    kSeasonPassOctober = 10,
    kSeasonPassNovember = 11,
};

namespace SeasonPassConstant {

SeasonPassID getSeasonPassIDByMonth(int month);  // none from December to August
bool isReleasedTheme(SeasonPassID id);

// What is sold: the first pass, both, and the second one to those who have the first.
inline constexpr IAPProductID kVipProduct = 501, kSuperProduct = 502, kSuperUpgradeProduct = 503;

// The levels at which the premium pass is offered.
inline constexpr int kVipPassAlertFirstLevel = 5;
inline constexpr int kVipPassAlertLevelStep = 5;

}  // namespace SeasonPassConstant

class SeasonPassLevelCfg : public engine::Ref {
public:
    static SeasonPassLevelCfg* create(const tandrel2d::TDDictionary* cfg);

    bool initCfg(const tandrel2d::TDDictionary* cfg);

    int getLevel() const { return level_; }
    int getTarget() const { return target_; }  // points from the level below
    const engine::Vector<Reward*>& getFreeRewards() const { return freeRewards_; }
    const engine::Vector<Reward*>& getPremiumRewards() const { return premiumRewards_; }

private:
    int level_ = 0, target_ = 0;
    engine::Vector<Reward*> freeRewards_, premiumRewards_;
};

class SeasonPassCfg : public engine::Ref {
public:
    // Null unless the pass is whole.
    static SeasonPassCfg* create(const tandrel2d::TDArray* levels, const tandrel2d::TDArray* endlessBoxes,
                                 const tandrel2d::TDDictionary* settings);

    bool init(const tandrel2d::TDArray* levels, const tandrel2d::TDArray* endlessBoxes,
              const tandrel2d::TDDictionary* settings);
    bool isValid() const;

    int getUnlockLevel() const { return unlockLevel_; }  // order level
    // Points for an order: of the ids 1 to 7, and of those above; and what the super pass adds.
    const std::vector<int>& getOrderBaseProgress() const { return orderPoints_; }
    int getOrderBaseProgressAfterIndex7() const { return laterOrderPoints_; }
    int getSuperOrderExtraProgress() const { return superOrderExtra_; }
    // What a purchase brings along.
    int getPurchaseEnergy() const { return purchaseEnergy_; }
    int getPurchaseExp() const { return purchaseExp_; }
    const engine::Map<int, SeasonPassLevelCfg*>& getLevels() const { return levels_; }
    const engine::Vector<Reward*>& getEndlessBoxRewards() const { return endlessBoxRewards_; }

private:
    int unlockLevel_ = 8;
    int laterOrderPoints_ = 4;
    int superOrderExtra_ = 1;
    int purchaseEnergy_ = 150;
    int purchaseExp_ = 10;
    std::vector<int> orderPoints_;
    engine::Map<int, SeasonPassLevelCfg*> levels_;
    engine::Vector<Reward*> endlessBoxRewards_;
};
