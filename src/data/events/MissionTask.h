#pragma once

#include "config/MissionCfg.h"
#include "engine/base/Vector.h"
#include "framework/coding/TDCoding.h"

// One task of the running week: do something so many times.
class MissionTask : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_MissiionID = "1";
    static constexpr const char* kCoderKey_Target = "2";
    static constexpr const char* kCoderKey_Count = "3";
    static constexpr const char* kCoderKey_Medals = "4";
    static constexpr const char* kCoderKey_Reward = "5";
    static constexpr const char* kCoderKey_Claimed = "6";
    static constexpr const char* kCoderKey_IsLocked = "7";

    static MissionTask* create(MissionTaskCfg* cfg, tandrel2d::TDCodingMark* mark);  // null without one
    static MissionTask* create(tandrel2d::TDCodingMark* mark);                       // to be read from a save
    using TDCoding::TDCoding;

    MissionID getMissionID() const { return missionID_; }
    int getTarget() const { return target_; }
    int getCount() const { return count_; }
    int getMedals() const { return medals_; }
    Reward* getReward() const { return reward_; }
    bool isClaimed() const { return isClaimed_; }
    bool isLocked() const { return isLocked_; }
    bool isCanClaim() const { return !isClaimed_ && target_ > 0 && count_ >= target_; }

    bool collect(int amount);  // answers whether this completed it
    void claimReward();        // the caller pays
    void unlock();
    // What can't be done any more becomes orders to serve, so many for each time that is left.
    void replaceByOrders(int orders);

    // The count that the player has seen last.
    int getTempCount() const { return shownCount_; }
    void updateTempCount() { shownCount_ = count_; }

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    MissionID missionID_ = kMissionNone;
    int target_ = 0, count_ = 0, medals_ = 0, shownCount_ = 0;
    engine::Ptr<Reward> reward_;
    bool isClaimed_ = false, isLocked_ = true;
};

// The tasks of one day.
class MissionGroup : public tandrel2d::TDCoding {
public:
    static constexpr const char* kCoderKey_Day = "1";
    static constexpr const char* kCoderKey_Tasks = "2";
    static constexpr const char* kCoderKey_IsLocked = "3";

    static MissionGroup* create(MissionGroupCfg* cfg, tandrel2d::TDCodingMark* mark);  // null without one
    static MissionGroup* create(tandrel2d::TDCodingMark* mark);
    using TDCoding::TDCoding;

    int getDay() const { return day_; }
    const engine::Vector<MissionTask*>& getMissions() const { return tasks_; }
    MissionTask* getMissionByID(MissionID mission) const;
    bool isLocked() const { return isLocked_; }
    void unlock();
    int getCanClaimCount() const;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    int day_ = 0;
    engine::Vector<MissionTask*> tasks_;
    bool isLocked_ = true;
};
