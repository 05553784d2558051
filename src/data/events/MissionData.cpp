#include "data/events/MissionData.h"

#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "common/Scenes.h"
#include "config/DataConfig.h"
#include "config/MergeConfig.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "framework/date/TDDate.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kBoxes = MissionConstant::kRewardTotalCount;
constexpr int kOrdersForAStep = 6, kOrdersForALevel = 10;

void pay(const Vector<Reward*>& rewards) {
    current::user().addRewards(rewards, {.scene = kGemBonusMission, .display = true});
}

// The midnight that ends Sunday.
double endOfWeek(double now) {
    return midnight(now, 8 - TDDate::createWithSecondsSince1970(now)->getWeekday());
}

}  // namespace

MissionData::MissionData() : SavedRecord(FileConfig::kDataFileName_Mission) {}

MissionData* MissionData::create() { return loaded<MissionData>(); }

bool MissionData::save() {
    getNowTimestamp();
    return SavedRecord::save();
}

// --- The week

double MissionData::getNowTimestamp() {
    const double now = clock_.now(*this);
    if (isActive() && isAhead(window_.begin, now)) {
        beginWeek(now);
        forgetLater(autoShown_, now);
        forgetLater(lastLogin_, now);
    }
    return now;
}

void MissionData::beginWeek(double now) {
    const double end = endOfWeek(now);
    window_ = {now, end, end};
    dataChanged();
}

bool MissionData::checkActive() {
    if (isActive() && !checkFinished()) return false;
    const double now = getNowTimestamp();
    if (current::merge().getOrderLevel() < MissionConstant::kUnlockLevel || now <= 0) return false;
    if (!window_.mayOpen(now) || !active()) return false;
    TAManager::mission(TAEventMission::create(orderLevel_, 0));
    return true;
}

bool MissionData::active() {
    const double now = getNowTimestamp();
    if (now <= 0 || !hasValidConfig()) return false;
    beginWeek(now);
    autoShown_ = lastLogin_ = -1;
    isClosed_ = false;
    medals_ = 0;
    orderLevel_ = current::merge().getOrderLevel();
    openedBoxes_.clear();
    groups_.clear();
    for (int day = 1; day <= MissionConstant::kMaxDay; ++day)
        groups_[day] = MissionGroup::create(DataConfig::shareInstance()->getMissionGroupCfg(day), codingMark);
    return true;
}

bool MissionData::hasValidConfig() const {
    for (int day = 1; day <= MissionConstant::kMaxDay; ++day)
        if (!DataConfig::shareInstance()->getMissionGroupCfg(day)) return false;
    for (int i = 1; i <= kBoxes; ++i)
        if (getTargetMedals(i) <= 0 || getRewards(i).empty()) return false;
    return true;
}

bool MissionData::checkFinished() {
    if (!isActive() || !isExpired() || !getUnclaimedRewards().empty()) return false;
    isClosed_ = true;
    dataChanged();
    return true;
}

int MissionData::getRemainSeconds() {
    const double now = getNowTimestamp();
    return isActive() && now > 0 ? window_.remainSeconds(now) : 0;
}

bool MissionData::canAutoShow() {
    const double now = getNowTimestamp();
    if (!isActive() || now <= 0 || isOver(now)) return false;
    return autoShown_ <= 0 || !isSameDay(autoShown_, now);
}

void MissionData::didAutoShow() {
    const double now = getNowTimestamp();
    if (now <= 0) return;
    autoShown_ = now;
    dataChanged();
}

// --- Tasks

MissionGroup* MissionData::getMissionGroup(int day) const {
    const auto found = groups_.find(day);
    return found == groups_.end() ? nullptr : found->second.get();
}

void MissionData::unlockMissionGroup() {
    const double now = getNowTimestamp();
    if (!isActive() || now <= 0 || isOver(now)) return;
    const int today = TDDate::createWithSecondsSince1970(now)->getWeekday();
    const double pastMidnight = window_.end - midnight(window_.end, 0);  // of a week that began elsewhere
    for (const auto& [day, group] : groups_) {
        const double begin = midnight(window_.end, day - 8) + pastMidnight;
        const bool hasBegunHere = day == today && begin - now < kSecondsPerDay;  // further east
        if (now >= begin || hasBegunHere) group->unlock();
    }
}

void MissionData::checkLoginMission() {
    const double now = getNowTimestamp();
    if (!isActive() || now <= 0 || isOver(now)) return;
    if (lastLogin_ > 0 && (now <= lastLogin_ || isSameDay(lastLogin_, now))) return;
    lastLogin_ = now;
    dataChanged();
    collect(kMissionLogin, 1);
}

void MissionData::collect(MissionID mission, int amount) {
    if (!isActive() || mission == kMissionNone || amount < 1) return;
    for (const auto& [day, group] : groups_)
        for (MissionTask* task : group->getMissions())
            if (task->getMissionID() == mission && task->collect(amount))
                TAManager::missionCompleted(TAEventMissionCompleted::create(orderLevel_, day, mission));
    replaceVainTasks();
}

// Who has nothing left to build, or no chef level to rise to, serves orders instead.
void MissionData::replaceVainTasks() {
    const bool isAllBuilt = current::user().isAllBuilt();
    const bool isTopChef =
        current::merge().getOrderLevel() > MergeConfig::shareInstance()->getMaxOrderLevel();
    for (const auto& [day, group] : groups_) {
        for (MissionTask* task : group->getMissions()) {
            if (isAllBuilt && task->getMissionID() == kMissionBuildStep)
                task->replaceByOrders(kOrdersForAStep);
            if (isTopChef && task->getMissionID() == kMissionOrderLevel)
                task->replaceByOrders(kOrdersForALevel);
        }
    }
}

void MissionData::updateTempCount(MissionID mission) {
    for (const auto& [day, group] : groups_)
        for (MissionTask* task : group->getMissions())
            if (mission == kMissionNone || task->getMissionID() == mission) task->updateTempCount();
}

bool MissionData::claimMission(MissionTask* task) {
    if (!isActive() || !task || task->isLocked() || !task->isCanClaim()) return false;
    task->claimReward();
    medals_ = addAmounts(medals_, task->getMedals());
    dataChanged();
    pay({task->getReward()});
    return true;
}

// --- Boxes

int MissionData::getTargetMedals(int index) const {
    const MissionRewardCfg* cfg = DataConfig::shareInstance()->getMissionRewardCfg(index);
    return cfg ? cfg->getMedals() : 0;
}

Vector<Reward*> MissionData::getRewards(int index) const {
    const MissionRewardCfg* cfg = DataConfig::shareInstance()->getMissionRewardCfg(index);
    return cfg ? cfg->getRewards() : Vector<Reward*>();
}

bool MissionData::isCanClaimReward(int index) const {
    if (!isActive() || index < 1 || index > kBoxes || isClaimedReward(index)) return false;
    const int target = getTargetMedals(index);
    return target > 0 && medals_ >= target;
}

void MissionData::openBox(int index) {
    openedBoxes_.insert(index);
    dataChanged();
    TAManager::mission(TAEventMission::create(orderLevel_, index));
}

bool MissionData::claimReward(int index) {
    if (!isCanClaimReward(index)) return false;
    openBox(index);
    pay(getRewards(index));
    return true;
}

// --- What is owed

int MissionData::getCanClaimCount(int day) const {
    const MissionGroup* group = getMissionGroup(day);
    return group ? group->getCanClaimCount() : 0;
}

int MissionData::getUnclaimedCount() const {
    if (!isActive()) return 0;
    int count = 0;
    for (int i = 1; i <= kBoxes; ++i) count += isCanClaimReward(i);
    for (const auto& [day, group] : groups_) count += group->getCanClaimCount();
    return count;
}

Vector<Reward*> MissionData::getUnclaimedRewards() const {
    if (!isActive()) return {};
    Vector<Reward*> rewards;
    int medals = medals_;
    for (const auto& [day, group] : groups_) {
        for (MissionTask* task : group->getMissions()) {
            if (!task->isCanClaim()) continue;
            medals = addAmounts(medals, task->getMedals());
            rewards.append(task->getReward());
        }
    }
    for (int i = 1; i <= kBoxes; ++i) {
        const int target = getTargetMedals(i);
        if (target > 0 && !isClaimedReward(i) && medals >= target) rewards.append(getRewards(i));
    }
    return combineRewards(rewards);
}

Vector<Reward*> MissionData::claimUnclaimedRewards() {
    if (!isActive() || !isExpired()) return {};
    const Vector<Reward*> owed = getUnclaimedRewards();
    for (const auto& [day, group] : groups_) {
        for (MissionTask* task : group->getMissions()) {
            if (!task->isCanClaim()) continue;
            task->claimReward();
            medals_ = addAmounts(medals_, task->getMedals());
        }
    }
    for (int i = 1; i <= kBoxes; ++i)
        if (isCanClaimReward(i)) openBox(i);
    isClosed_ = true;
    dataChanged();
    pay(owed);
    return owed;
}

Vector<Reward*> MissionData::combineRewards(const Vector<Reward*>& rewards) {
    Vector<Reward*> real, sum;
    for (Reward* reward : rewards)
        if (reward && reward->getType() != kRewardNone && reward->getCount() >= 1) real.append(reward);
    Reward::addUpRewards(sum, real);
    return sum;
}

// --- Saving

void MissionData::encodeWithCoder(TDCoder* coder) {
    coder->encodeDoubleForKey(window_.begin, "1");
    coder->encodeDoubleForKey(window_.end, "2");
    coder->encodeDoubleForKey(window_.nextOpen, "3");
    coder->encodeDoubleForKey(autoShown_, "4");
    coder->encodeBoolForKey(isClosed_, "5");
    Vector<MissionGroup*> groups;
    for (const auto& [day, group] : groups_) groups.append(group);
    encodeRecords(coder, groups, "6");
    coder->encodeIntForKey(medals_, "7");
    coder->encodeStringForKey(joinInts({openedBoxes_.begin(), openedBoxes_.end()}, ','), "8");
    coder->encodeIntForKey(orderLevel_, "9");
    coder->encodeDoubleForKey(lastLogin_, "a");
    coder->encodeDoubleForKey(clock_.date, "b");
    coder->encodeDoubleForKey(clock_.boot, "c");
    coder->encodeDoubleForKey(clock_.behind, "d");
}

void MissionData::initWithCoder(TDCoder* coder) {
    window_ = {decodeMoment(coder, "1"), decodeMoment(coder, "2"), decodeMoment(coder, "3")};
    autoShown_ = decodeMoment(coder, "4");
    isClosed_ = coder->decodeBoolForKey("5", false);
    groups_.clear();
    for (MissionGroup* group : decodeRecords<MissionGroup>(coder, "6", codingMark))
        if (group->getDay() >= 1 && group->getDay() <= MissionConstant::kMaxDay)
            groups_[group->getDay()] = group;
    medals_ = decodeAmount(coder, "7");
    openedBoxes_.clear();
    if (const TDString* boxes = coder->decodeStringForKey("8"))
        for (const int index : splitInts(boxes->getString(), ','))
            if (index >= 1 && index <= kBoxes) openedBoxes_.insert(index);
    orderLevel_ = decodeAmount(coder, "9");
    lastLogin_ = decodeMoment(coder, "a");
    clock_.date = decodeMoment(coder, "b");
    clock_.boot = decodeMoment(coder, "c");
    clock_.behind = decodeMoment(coder, "d", 0);
}
