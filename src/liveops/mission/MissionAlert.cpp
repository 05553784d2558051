#include "liveops/mission/MissionAlert.h"

#include <algorithm>

#include "common/Times.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "liveops/mission/MissionHelpAlert.h"
#include "liveops/mission/MissionItems.h"
#include "platform/SoundManager.h"
#include "ui/BezierUtil.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/Format.h"
#include "ui/TimerPanel.h"
#include "ui/UISpineAnimation.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kTabZOrder = 10, kTipZOrder = 20, kBoxTipZOrder = 1000, kMedalZOrder = 2000;

constexpr TextLook kTitle{.size = 114,
                          .outline = 0x8f1b00ff,
                          .outlineWidth = 5,
                          .shadow = 0x8f1b00ff,
                          .shadowOffset = {0, -6},
                          .gradientTop = 0xfbffb6ff,
                          .gradientBottom = 0xfff83fff};
constexpr ByLanguage kTitleY{2175, {{kLanguageHindi, 2150}}};

constexpr Size kTip{880, 300};

constexpr int kMedals = 5;  // that fly
constexpr float kMedalGap = 0.06f, kMedalFade = 0.1f, kMedalSpeed = 2600, kLongestFlight = 0.6f;

}  // namespace

// What the player has done by now is no news any more.
MissionAlert::MissionAlert()
    : AlertBoard({.background = "LiveOps/Mission/MissionAlertBg.webp",
                  .size = {1535, 2060},
                  .close = "MissionAlert/button_close.png",
                  .closeAt = {1435, 2045},
                  .perfectHeight = 3200,
                  .offset = {0, 100},
                  .sheets = {"LiveOps/Mission/MissionAlert", "LiveOps/Mission/MissionTask"}}),
      missions_(&current::missions()) {
    missions_->updateTempCount(kMissionNone);
    if (missions_->getNowTimestamp() <= 0) askForServerTime();
}

bool MissionAlert::createView() {
    if (!AlertBoard::createView()) return false;
    MenuItemSpriteExt* const help =
        MenuItemSpriteExt::create(frame("MissionAlert/button_help.png"), onClick([this] {
                                      hiddenActiveTip();
                                      open(MissionHelpAlert::create());
                                  }),
                                  design(Size{120, 120}));
    put(menu_.get(), help, anchor::bottomLeft, {100, 2045});
    createTabs();
    put(this, label(text("MissionAlert.title"), kTitle, {880}), anchor::bottom, {0, kTitleY});
    createTimer();
    progress_ = put(this, MissionProgressPanel::create(), anchor::middle, {0, 605});
    progress_->boxCallback = [this] { showBoxRewardTip(); };
    progress_->updateProgressCallback = [this] {
        if (isDidDismiss()) return;
        medalHold_ = nullptr;
        checkCanClaimReward();
    };
    return true;
}

void MissionAlert::createTimer() {
    put(this,
        TimerPanel::create({.frame = "",
                            .text = {.fontSize = 55,
                                     .color = 0xffffffff,
                                     .outline = 0x001891ff,
                                     .outlineWidth = 3,
                                     .width = design(220)},
                            .clockScale = 0.55f,
                            .clockAt = {-130, 0},
                            .textAt = {45, 0}},
                           secondsOfMissions),
        anchor::bottom, {0, 2018});
}

// --- Days ---

void MissionAlert::createTabs() {
    for (int day = 1; day <= MissionConstant::kMaxDay; ++day) {
        MissionGroup* const group = missions_->getMissionGroup(day);
        if (!group) continue;
        MissionTabNode* const tab = MissionTabNode::create(group, onClick([this, day] {
                                                               hiddenActiveTip();
                                                               switchDay(day);
                                                           }));
        tabs_[day] = put(menu_.get(), tab, anchor::bottom, {200.0f * day - 800, 24});
        tab->setAnchorPoint(anchor::top);
    }
}

int MissionAlert::getFirstDay() const {
    for (auto tab = tabs_.rbegin(); tab != tabs_.rend(); ++tab)
        if (!missions_->getMissionGroup(tab->first)->isLocked()) return tab->first;
    return 1;
}

void MissionAlert::switchDay(int day) {
    if (day == selectedDay_) return;
    if (const auto last = panels_.find(selectedDay_); last != panels_.end()) last->second->setVisible(false);
    selectedDay_ = day;
    for (const auto& [number, tab] : tabs_) {
        tab->switchMenuItem(number == day);
        tab->setLocalZOrder(number == day ? kTabZOrder : number);
    }
    Ptr<MissionTaskPanel>& panel = panels_[day];
    if (!panel) {
        MissionGroup* const group = missions_->getMissionGroup(day);
        if (!group) return void(panels_.erase(day));
        panel = put(this, MissionTaskPanel::create(group), anchor::bottom, {0, 770});
        panel->clickCellCallback = [this](MissionCell* cell, int clicked) {
            onClickCellAction(cell, clicked);
        };
    }
    panel->setVisible(true);
    panel->runShowCellsAction();
}

// --- What it shows ---

// Medals count when they land.
void MissionAlert::refresh() {
    for (const auto& [day, tab] : tabs_) tab->refresh();
    for (const auto& [day, panel] : panels_) panel->refresh();
    if (!medalHold_) progress_->refresh();
    if (selectedDay_ == 0) switchDay(getFirstDay());
}

// --- Claiming ---

void MissionAlert::onClickCellAction(MissionCell* cell, int day) {
    const MissionTask* const task = cell->getMissionTask();
    const auto explain = [&](const std::string& info, Vec2 offset) {
        const Vec2 middle = placeOf(cell, cell->getContentSize().corner() / 2);
        showTip(
            task, [&] { return TipNode::createWithInfo(info, kTip, kDirectionBottom); },
            middle + design(offset));
    };
    if (task->isClaimed()) {
        showClaimedTip();
        hiddenActiveTip();
    } else if (!task->isCanClaim()) {
        explain(text("Mission_" + std::to_string(task->getMissionID()) + ".tap"), {-560, 100});
    } else if (task->isLocked()) {
        explain(util::Format(text("MissionAlert.lockedTip"), day), {0, 100});
    } else {
        claimMission(cell);
    }
}

void MissionAlert::claimMission(MissionCell* cell) {
    hiddenActiveTip();
    const Ptr<MissionTask> task = cell->getMissionTask();
    if (!missions_->claimMission(task)) return;
    if (UISpineAnimation* const shine = skeleton(kSpineMissionClaimReward)) {
        put(this, shine, anchor::bottomLeft, {}, kTipZOrder);
        shine->setPosition(placeOf(cell, cell->getContentSize().corner() / 2));
        shine->setAnimation("Claim", false, true);
    }
    if (collectRewardCallback)
        collectRewardCallback(cell->convertToWorldSpace(cell->getRewardPosition()), task->getReward());
    medalHold_ = hold();
    runCollectMedalAction(placeOf(cell, cell->getMedalPosition()));
}

void MissionAlert::runCollectMedalAction(Vec2 from) {
    const Vec2 to = layerContainer_->convertToNodeSpace(progress_->getMedalPosition());
    const Vec2 first{(to.x + from.x) / 2, from.y}, second{to.x, (to.y + from.y) / 2};
    const float length = BezierUtil::getBezierLength(from, first, second, to);
    const float seconds = std::min(length / design(kMedalSpeed), kLongestFlight);
    for (int i = 0; i < kMedals; ++i) {
        SpriteExt* const medal =
            put(this, frame("MissionAlert/icon_medal.png"), anchor::middle, {}, kMedalZOrder);
        medal->setPosition(from);
        medal->setScale(0.8f);
        medal->setOpacity(0);
        medal->runAction(
            Sequence::create(Delay::create(kMedalGap * i), FadeTo::in(kMedalFade),
                             Together::create(BezierUtil::createBezierToAction(first, second, to, seconds),
                                              ScaleTo::create(seconds, 1)),
                             Call::create([this, i, to] {
                                 SoundManager::playMatchVibration(false);
                                 if (i == 0) progress_->updateProgress(true);
                                 UISpineAnimation* const burst = skeleton(kSpineMissionCollectMedal);
                                 if (!burst) return;
                                 put(this, burst, anchor::middle, {}, kMedalZOrder)->setPosition(to);
                                 burst->setAnimation("Collect", false, true);
                             }),
                             FadeTo::out(kMedalFade), RemoveSelf::create()));
    }
}

void MissionAlert::checkCanClaimReward() {
    if (isDidDismiss() || getChildByTag(kDefaultAlertTag)) return;
    for (int step = 1; step <= MissionConstant::kRewardTotalCount; ++step)
        if (missions_->isCanClaimReward(step)) return claimReward(step);
}

void MissionAlert::claimReward(int step) {
    hiddenActiveTip();
    const Vector<Reward*> rewards = missions_->getRewards(step);
    if (!missions_->claimReward(step)) return;
    UISpineAnimation* const box =
        step == MissionConstant::kRewardTotalCount && !rewards.empty() ? skeleton(kSpineBoxReward) : nullptr;
    if (box) {
        box->setSkin("Box_9");
        box->setScale(0.8f);
        box->setPosition(progress_->getBoxPosition());
    }
    ClaimRewardsLayer* const layer = rewards.empty() ? nullptr : ClaimRewardsLayer::create(rewards, box);
    open(layer, [this] { checkCanClaimReward(); });
}

// --- Tips ---

void MissionAlert::showTip(const Ref* opener, const std::function<TipNode*()>& create, Vec2 at) {
    const bool isSame = tip_ && tipOpener_ == opener;
    hiddenActiveTip();
    if (isSame) return;
    tip_ = create();
    tipOpener_ = opener;
    addChild(tip_, opener == progress_ ? kBoxTipZOrder : kTipZOrder);
    tip_->showAction(at);
}

void MissionAlert::hiddenActiveTip() {
    if (const Ptr<TipNode> tip = std::exchange(tip_, nullptr)) tip->hiddenAction();
}

void MissionAlert::showBoxRewardTip() {
    const auto create = [this] {
        TipNode* const tip = TipNode::createWithRewards(
            missions_->getRewards(MissionConstant::kRewardTotalCount), "", kDirectionTop, 0);
        tip->enlargeSmallIcons();
        return tip;
    };
    showTip(progress_, create,
            layerContainer_->convertToNodeSpace(progress_->getBoxPosition()) - design(Vec2{0, 80}));
}

void MissionAlert::showClaimedTip() {
    if (!claimedTip_)
        claimedTip_ = put(this, label(text("MissionAlert.claimedTip"), style::hint, {1400, 200}),
                          anchor::middle, {}, kTipZOrder);
    floatAway(claimedTip_, {0, -400});
}

// --- The window ---

Vec2 MissionAlert::placeOf(const Node* node, Vec2 point) const {
    return layerContainer_->convertToNodeSpace(node->convertToWorldSpace(point));
}

void MissionAlert::showActionDone() {
    AlertBoard::showActionDone();
    checkCanClaimReward();
}

void MissionAlert::onTouchEnded(Touch* touch, Event* event) {
    AlertBoard::onTouchEnded(touch, event);
    hiddenActiveTip();
}
