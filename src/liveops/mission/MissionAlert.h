#pragma once

#include <map>

#include "config/MissionCfg.h"
#include "data/events/MissionData.h"
#include "liveops/mission/MissionCell.h"
#include "liveops/mission/MissionProgressPanel.h"
#include "liveops/mission/MissionTabNode.h"
#include "ui/AlertBoard.h"
#include "ui/TipNode.h"

// The missions of the week: a tab for each day, its tasks, and the medals that open the chest.
class MissionAlert : public AlertBoard {
public:
    static MissionAlert* create() { return createAlert<MissionAlert>(); }
    MissionAlert();

    bool createView() override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;

protected:
    void showActionDone() override;
    void refresh() override;

private:
    void createTabs();
    void createTimer();
    int getFirstDay() const;
    void switchDay(int day);

    // --- Claiming
    void onClickCellAction(MissionCell* cell, int day);
    void claimMission(MissionCell* cell);
    void runCollectMedalAction(engine::Vec2 from);
    void checkCanClaimReward();  // one after another
    void claimReward(int step);

    // --- Tips. A second tap on what opened one closes it.
    void showTip(const engine::Ref* opener, const std::function<TipNode*()>& create, engine::Vec2 at);
    void hiddenActiveTip();
    void showBoxRewardTip();
    void showClaimedTip();

    engine::Vec2 placeOf(const engine::Node* node, engine::Vec2 point) const;  // in the container

    const engine::Ptr<MissionData> missions_;
    std::map<int, engine::Ptr<MissionTabNode>> tabs_;      // by day
    std::map<int, engine::Ptr<MissionTaskPanel>> panels_;  // those that were seen
    engine::Ptr<MissionProgressPanel> progress_;
    Hold medalHold_;  // until the medals are counted
    int selectedDay_ = 0;
    engine::Ptr<TipNode> tip_;
    const engine::Ref* tipOpener_ = nullptr;
    engine::Ptr<engine::Node> claimedTip_;
};
