/*
 * Reads the missions' tasks, the days that group them and the rewards for collected medals. Each
 * create hands its arguments to init, and a false from init means the row is of no use and yields
 * null.
 */
#include "config/MissionCfg.h"

#include "config/Tables.h"

using namespace engine;
using namespace tandrel2d;

MissionTaskCfg* MissionTaskCfg::create(const TDDictionary* cfg) {
    return engine::create<MissionTaskCfg>(cfg);
}

bool MissionTaskCfg::init(const TDDictionary* cfg) {
    missionID_ = static_cast<MissionID>(TDDictionary::tryToGetIntValue(cfg, "MissionID"));
    target_ = TDDictionary::tryToGetIntValue(cfg, "Target");
    medals_ = TDDictionary::tryToGetIntValue(cfg, "Medal");
    reward_ = Reward::create(tableText(cfg, "Reward"));
    // The reward is tested for null before its count is asked for, so this order matters.
    return missionID_ != kMissionNone && target_ > 0 && medals_ > 0 && reward_ && reward_->getCount() > 0;
}

MissionGroupCfg* MissionGroupCfg::create(int day, const TDArray* tasks) {
    return engine::create<MissionGroupCfg>(day, tasks);
}

bool MissionGroupCfg::init(int day, const TDArray* tasks) {
    day_ = day;
    // A bad task is left out without spoiling its day; the day fails only when no task remains or
    // its number is outside 1 to 7.
    for (const TDDictionary* row : tableRows(tasks))
        if (MissionTaskCfg* task = MissionTaskCfg::create(row)) tasks_.append(task);
    return day >= 1 && day <= MissionConstant::kMaxDay && !tasks_.empty();
}

MissionRewardCfg* MissionRewardCfg::create(const TDDictionary* cfg) {
    return engine::create<MissionRewardCfg>(cfg);
}

// Needs a positive step and medal count and at least one reward that could be read.
bool MissionRewardCfg::init(const TDDictionary* cfg) {
    index_ = TDDictionary::tryToGetIntValue(cfg, "Step");
    medals_ = TDDictionary::tryToGetIntValue(cfg, "Medals");
    rewards_ = Reward::parseRewards(tableText(cfg, "Rewards"));
    return index_ > 0 && medals_ > 0 && !rewards_.empty();
}
