#pragma once

#include "config/Reward.h"

namespace tandrel2d {
class TDArray;
}

struct MissionConstant {
    static constexpr int kMaxDay = 7;
    static constexpr int kUnlockLevel = 7;  // order level
    static constexpr int kRewardTotalCount = 5;
    static constexpr const char* kMissionDidCompleted = "kMissionDidCompleted";  // event, with the task
};

// What the weekly missions count.
enum MissionID : int {
    kMissionNone = 0,
    kMissionLogin = 1,
    kMissionMerge = 2,
    kMissionServeOrder = 3,
    kMissionOrderLevel = 4,
    kMissionEarnCoins = 5,
    kMissionCookDish = 6,
    kMissionSpendDiamonds = 7,
    kMissionSpendEnergy = 8,
    kMissionBuildStep = 9,
    kMissionPurchase = 11,
};

// One task of the weekly missions.
class MissionTaskCfg : public engine::Ref {
public:
    static MissionTaskCfg* create(const tandrel2d::TDDictionary* cfg);  // null unless all is given

    bool init(const tandrel2d::TDDictionary* cfg);

    MissionID getMissionID() const { return missionID_; }
    int getTarget() const { return target_; }
    int getMedals() const { return medals_; }
    Reward* getReward() const { return reward_; }

private:
    MissionID missionID_ = kMissionNone;
    int target_ = 0, medals_ = 0;
    engine::Ptr<Reward> reward_;
};

// The tasks of one day, 1 to 7.
class MissionGroupCfg : public engine::Ref {
public:
    static MissionGroupCfg* create(int day, const tandrel2d::TDArray* tasks);  // null without a good task

    bool init(int day, const tandrel2d::TDArray* tasks);

    int getDay() const { return day_; }
    const engine::Vector<MissionTaskCfg*>& getMissionCfgs() const { return tasks_; }

private:
    int day_ = 0;
    engine::Vector<MissionTaskCfg*> tasks_;
};

// What so many medals of a week pay.
class MissionRewardCfg : public engine::Ref {
public:
    static MissionRewardCfg* create(const tandrel2d::TDDictionary* cfg);  // null unless all is given

    bool init(const tandrel2d::TDDictionary* cfg);

    int getIndex() const { return index_; }
    int getMedals() const { return medals_; }
    const engine::Vector<Reward*>& getRewards() const { return rewards_; }

private:
    int index_ = 0, medals_ = 0;
    engine::Vector<Reward*> rewards_;
};
