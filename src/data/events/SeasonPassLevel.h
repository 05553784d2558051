/*
 * Holds one level of the pass: its number, its target, two reward lists and a claimed flag for
 * each list. The flags are independent, so the free side can be claimed while the premium side
 * stays open. Only these flags are tested here; whether the level is reached or the pass is bought
 * is for the caller to check.
 */
#pragma once

#include "config/Reward.h"
#include "engine/base/Vector.h"
#include "framework/coding/TDCoding.h"

class SeasonPassLevelCfg;

// One level of the running season, with the target and rewards that it had when the season began.
class SeasonPassLevel : public tandrel2d::TDCoding {
public:
    // These keys name the saved fields, so changing or swapping them would make existing saves
    // unreadable or mix up their values.
    static constexpr const char* kCoderKey_Level = "1";
    static constexpr const char* kCoderKey_Target = "2";
    static constexpr const char* kCoderKey_FreeRewardsClaimed = "3";
    static constexpr const char* kCoderKey_PremiumRewardsClaimed = "4";
    static constexpr const char* kCoderKey_FreeRewards = "5";
    static constexpr const char* kCoderKey_PremiumRewards = "6";

    static SeasonPassLevel* create(tandrel2d::TDCodingMark* mark);
    static SeasonPassLevel* create(SeasonPassLevelCfg* cfg, tandrel2d::TDCodingMark* mark);  // null without one
    using TDCoding::TDCoding;

    int getLevel() const { return level_; }
    // Sets the number without calling dataChanged, unlike a claim.
    void setLevel(int level) { level_ = level; }
    int getTarget() const { return target_; }  // points that lead from the level below to this one
    const engine::Vector<Reward*>& getFreeRewards() const { return freeRewards_; }
    const engine::Vector<Reward*>& getPremiumRewards() const { return premiumRewards_; }
    bool isFreeRewardsClaimed() const { return isFreeClaimed_; }
    bool isPremiumRewardsClaimed() const { return isPremiumClaimed_; }
    bool canClaimFreeRewards() const { return !isFreeClaimed_; }
    bool canClaimPremiumRewards() const { return !isPremiumClaimed_; }
    void didClaimFreeRewards() { claim(isFreeClaimed_); }  // the caller pays
    void didClaimPremiumRewards() { claim(isPremiumClaimed_); }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    void claim(bool& isClaimed);

    int level_ = 0, target_ = 0;
    bool isFreeClaimed_ = false, isPremiumClaimed_ = false;
    engine::Vector<Reward*> freeRewards_, premiumRewards_;
};
