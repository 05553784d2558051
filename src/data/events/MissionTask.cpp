#include "data/events/MissionTask.h"

#include <algorithm>

#include "common/Records.h"
#include "config/MissionCfg.h"
#include "framework/event/TDEventCenter.h"

using namespace engine;
using namespace tandrel2d;

MissionTask* MissionTask::create(MissionTaskCfg* cfg, TDCodingMark* mark) {
    if (!cfg) return nullptr;
    MissionTask* const task = create(mark);
    task->missionID_ = cfg->getMissionID();
    task->target_ = cfg->getTarget();
    task->medals_ = cfg->getMedals();
    task->reward_ = Reward::create(cfg->getReward());
    return task;
}

MissionTask* MissionTask::create(TDCodingMark* mark) { return makePooled<MissionTask>(mark); }

bool MissionTask::collect(int amount) {
    if (amount < 1 || count_ >= target_ || isClaimed_) return false;
    count_ += std::min(amount, target_ - count_);
    dataChanged();
    if (count_ < target_) return false;
    if (!isLocked_) TDEventCenter::sharedInstance()->postEvent(MissionConstant::kMissionDidCompleted, this);
    return true;
}

void MissionTask::claimReward() {
    if (isClaimed_) return;
    isClaimed_ = true;
    dataChanged();
}

void MissionTask::unlock() {
    if (!isLocked_) return;
    isLocked_ = false;
    dataChanged();
}

void MissionTask::replaceByOrders(int orders) {
    if (count_ >= target_) return;
    missionID_ = kMissionServeOrder;
    target_ = (target_ - count_) * orders;
    count_ = shownCount_ = 0;
    dataChanged();
}

void MissionTask::encodeWithCoder(TDCoder* coder) {
    if (missionID_ != kMissionNone) coder->encodeIntForKey(missionID_, kCoderKey_MissiionID);
    if (target_ > 0) coder->encodeIntForKey(target_, kCoderKey_Target);
    if (count_ > 0) coder->encodeIntForKey(count_, kCoderKey_Count);
    if (medals_ > 0) coder->encodeIntForKey(medals_, kCoderKey_Medals);
    if (reward_) coder->encodeObjectForKey(reward_, kCoderKey_Reward);
    if (isClaimed_) coder->encodeBoolForKey(true, kCoderKey_Claimed);
    if (!isLocked_) coder->encodeBoolForKey(false, kCoderKey_IsLocked);
}

void MissionTask::initWithCoder(TDCoder* coder) {
    missionID_ = static_cast<MissionID>(coder->decodeIntForKey(kCoderKey_MissiionID, missionID_));
    target_ = decodeAmount(coder, kCoderKey_Target, target_);
    count_ = decodeAmount(coder, kCoderKey_Count, count_);
    medals_ = decodeAmount(coder, kCoderKey_Medals, medals_);
    if (TDCoder* reward = coder->decodeObjectForKey(kCoderKey_Reward)) {
        reward_ = Reward::create();
        reward_->initWithCoder(reward);
    }
    isClaimed_ = coder->decodeBoolForKey(kCoderKey_Claimed, false);
    isLocked_ = coder->decodeBoolForKey(kCoderKey_IsLocked, isLocked_);
    shownCount_ = count_;
}

MissionGroup* MissionGroup::create(MissionGroupCfg* cfg, TDCodingMark* mark) {
    if (!cfg) return nullptr;
    MissionGroup* const group = create(mark);
    group->day_ = cfg->getDay();
    for (MissionTaskCfg* task : cfg->getMissionCfgs()) group->tasks_.append(MissionTask::create(task, mark));
    return group;
}

MissionGroup* MissionGroup::create(TDCodingMark* mark) { return makePooled<MissionGroup>(mark); }

MissionTask* MissionGroup::getMissionByID(MissionID mission) const {
    for (MissionTask* task : tasks_)
        if (task->getMissionID() == mission) return task;
    return nullptr;
}

void MissionGroup::unlock() {
    if (!isLocked_) return;
    isLocked_ = false;
    for (MissionTask* task : tasks_) task->unlock();
    dataChanged();
}

int MissionGroup::getCanClaimCount() const {
    if (isLocked_) return 0;
    return std::ranges::count_if(
        tasks_, [](const MissionTask* task) { return !task->isLocked() && task->isCanClaim(); });
}

void MissionGroup::encodeWithCoder(TDCoder* coder) {
    if (day_ >= 1) coder->encodeIntForKey(day_, kCoderKey_Day);
    if (!tasks_.empty()) encodeRecords(coder, tasks_, kCoderKey_Tasks);
    if (!isLocked_) coder->encodeBoolForKey(false, kCoderKey_IsLocked);
}

void MissionGroup::initWithCoder(TDCoder* coder) {
    day_ = coder->decodeIntForKey(kCoderKey_Day, day_);
    tasks_ = decodeRecords<MissionTask>(coder, kCoderKey_Tasks, codingMark);
    isLocked_ = coder->decodeBoolForKey(kCoderKey_IsLocked, isLocked_);
}
