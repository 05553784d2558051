#pragma once

#include <map>
#include <set>

#include "common/SavedRecord.h"
#include "common/Times.h"
#include "data/events/MissionTask.h"

// The weekly missions: tasks for each day of the week, medals for their completion, and boxes that enough
// medals open. A week runs on trusted time and ends with Sunday; what is unclaimed then is paid before the
// next begins.
class MissionData : public SavedRecord {
public:
    MissionData();
    static MissionData* create();  // loaded
    bool save() override;

    double getNowTimestamp();  // trusted

    bool checkActive();  // answers whether a new week has begun
    bool active();
    bool hasValidConfig() const;
    bool isActive() const { return !isClosed_ && isSetUp(); }
    bool isExpired() { return isOver(getNowTimestamp()); }
    bool checkFinished();
    int getRemainSeconds();
    bool canAutoShow();
    void didAutoShow();

    MissionGroup* getMissionGroup(int day) const;
    void unlockMissionGroup();
    void checkLoginMission();
    void collect(MissionID mission, int amount);
    void updateTempCount(MissionID mission);  // none: of all tasks

    bool claimMission(MissionTask* task);
    bool isCanClaimReward(int index) const;  // a box, 1 to 5
    bool claimReward(int index);
    bool isClaimedReward(int index) const { return openedBoxes_.contains(index); }
    int getTargetMedals(int index) const;
    engine::Vector<Reward*> getRewards(int index) const;

    int getCanClaimCount(int day) const;
    int getUnclaimedCount() const;
    bool isShowRedDot() const { return getUnclaimedCount() > 0; }
    engine::Vector<Reward*> getUnclaimedRewards() const;
    // Pays what a week that is over still owes, and closes it.
    engine::Vector<Reward*> claimUnclaimedRewards();
    void didFinished() { claimUnclaimedRewards(); }
    static engine::Vector<Reward*> combineRewards(const engine::Vector<Reward*>& rewards);

    int getMedals() const { return medals_; }
    int getOrderLevel() const { return orderLevel_; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    bool isSetUp() const { return window_.isSet() && window_.begin < window_.end && !groups_.empty(); }
    bool isOver(double now) const { return now > 0 && window_.end > 0 && now >= window_.end; }
    void beginWeek(double now);
    void replaceVainTasks();
    void openBox(int index);

    std::map<int, engine::Ptr<MissionGroup>> groups_;  // by day
    std::set<int> openedBoxes_;
    EventWindow window_;
    double autoShown_ = -1, lastLogin_ = -1;
    TrustedClock clock_;
    int medals_ = 0;
    int orderLevel_ = 0;  // when the week began
    bool isClosed_ = false;
};
