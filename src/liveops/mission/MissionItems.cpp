#include "liveops/mission/MissionItems.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/events/MissionData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/scene/Director.h"
#include "framework/action/TDActions.h"
#include "framework/event/TDEventCenter.h"
#include "liveops/mission/MissionCell.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kHelpText{.size = 65, .outline = 0xa33e28ff, .outlineWidth = 3};
constexpr TextLook kBannerTitle{.size = 60, .color = 0x0b6497ff};
constexpr TextLook kClaim{.size = 100, .outline = 0x0e8000ff, .shadow = 0x0e8000ff};

constexpr float kDrop = 0.35f, kFade = 0.2f;
constexpr float kUntilCompleted = 0.1f, kUntilLeave = 1.5f;  // after the bar is full

int unclaimed() { return current::missions().getUnclaimedCount(); }

_HelpAlertOptions::Tip helpTip(int number, float y) {
    const std::string index = std::to_string(number);
    return {.text = text("MissionHelp.info_" + index),
            .image = "LiveOps/Mission/MissionHelpAlertBg_" + index + ".webp",
            .y = y,
            .textY = -267};
}

Vec2 topOfScreen() {
    const Size screen = Director::shared().getWinSize();
    return {screen.width / 2, screen.height};
}

}  // namespace

int secondsOfMissions() {
    return current::missions().getNowTimestamp() > 0 ? std::max(0, current::missions().getRemainSeconds())
                                                     : -1;
}

// --- The button ---

MissionItem* MissionItem::create() {
    const EventFace face{.button = SideButton::Missions,
                         .skeleton = kSpineMissionItem,
                         .size = {295, 361},
                         .badgeAt = {255, 270},
                         .timer = _TimerOptions{.fontSize = 60,
                                                .color = 0xffffffff,
                                                .outline = 0x950505ff,
                                                .outlineWidth = 2,
                                                .width = design(200)},
                         .timerY = 74,
                         .secondsLeft = secondsOfMissions,
                         .waiting = unclaimed,
                         .wiggles = true};
    return createWith<MissionItem>([&](MissionItem& item) { return item.init(face); });
}

void MissionItem::onEnter() {
    MainMenuItem::onEnter();
    TDEventCenter::sharedInstance()->addListener(MissionConstant::kMissionDidCompleted, this,
                                                 [this](TDEvent*) { updateMenuItem(); });
}

// --- The panel ---

MissionPanel* MissionPanel::create(const Callback& callback) {
    return createWith<MissionPanel>([&](MissionPanel& panel) { return panel.initPanel(callback); });
}

bool MissionPanel::initPanel(const Callback& callback) {
    if (!MergeLiveOpsPanel::initPanel(kPanelMission, {300, 360}, callback)) return false;
    setZoomActionEnable(false);
    sheet_.load("LiveOps/Mission/MissionPanel", kTextureWebp);
    put(this, frame("MissionPanel/background.png"), anchor::bottom, {0, -10})->setAnchorPoint(anchor::bottom);
    timerLabel_ = TimerLabel::create({.fontSize = 48,
                                      .color = 0xffffffff,
                                      .outline = 0x950505ff,
                                      .outlineWidth = 3,
                                      .width = design(210)});
    put(this, timerLabel_.get(), anchor::bottom, {0, 45});
    updatePanel(false);
    return true;
}

void MissionPanel::updatePanel(bool) {
    timerLabel_->countDown(secondsOfMissions);
    const int waiting = unclaimed();
    waiting > 0 ? showReminder(waiting) : hiddenReminder();
    if (waiting > 0 && !claim_)
        claim_ = put(this, CommonTitleItem::createSmall(text("Common.Claim"), nullptr, 420, 0.5f),
                     anchor::bottom, {0, 120});
    if (claim_) claim_->setVisible(waiting > 0);
}

void MissionPanel::onEnter() {
    MergeLiveOpsPanel::onEnter();
    TDEventCenter::sharedInstance()->addListener(MissionConstant::kMissionDidCompleted, this,
                                                 [this](TDEvent*) { updatePanel(false); });
}

void MissionPanel::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    MergeLiveOpsPanel::onExit();
}

Vec2 MissionPanel::getReminderPosition() { return design(Vec2{260, 280}); }

// --- Help ---

MissionHelpAlert::MissionHelpAlert()
    : HelpAlert({.titleY = 1225,
                 .tips = {helpTip(1, 740), helpTip(2, 20), helpTip(3, -700)},
                 .arrowY = {350, -370},
                 .tipLook = kHelpText,
                 .tapLook = kHelpText,
                 .tipFit = {600}}) {}

// --- The banner ---

bool MissionCompletedPanel::init(MissionTask* task, float scale) {
    task_ = task;
    setContentSize(design(MissionCell::kSize));
    setScale(scale);
    for (const char* const sheet : {"LiveOps/Mission/MissionTask", "Common/RewardNode"})
        sheets_.load(sheet, kTextureWebp);
    showBackground("LiveOps/Mission/MissionCellBg_1.webp");
    put(this, frame("MissionTask/Icon/" + std::to_string(task->getMissionID()) + ".png"), anchor::bottomLeft,
        {120, 140});
    put(this, mission::medals(task->getMedals()), anchor::bottomRight, {-310, 140});
    put(this, mission::reward(task->getReward()), anchor::bottomRight, {-120, 140});
    title_ = put(this, label(mission::title(task), kBannerTitle, {640}), anchor::bottomLeft, {550, 180});
    bar_ = put(this, mission::progressBar(), anchor::bottomLeft, {550, 90});
    bar_->updateProgress(task->getTempCount(), task->getTarget(), false);
    return true;
}

MissionCompletedPanel::~MissionCompletedPanel() {
    UISpineLoader::sharedInstance()->unload(kSpineMainItemCollect);
}

void MissionCompletedPanel::showBackground(const char* file) {
    if (background_) background_->removeFromParent();
    background_ = put(this, picture(file), anchor::middle, {}, -1);
}

void MissionCompletedPanel::showAction() {
    stopAllActions();
    setAnchorPoint(anchor::top);
    setPosition(topOfScreen() + Vec2{0, getContentSize().height});
    setOpacity(0);
    runAction(Sequence::create(
        Together::create(Ease::create(TDMoveY::create(kDrop, topOfScreen().y - CommonUtil::getSafeTopEdge()),
                                      ease::backOut),
                         Ease::create(FadeTo::in(kFade), ease::sineOut)),
        Call::create([this] { showActionDone(); })));
}

void MissionCompletedPanel::showActionDone() {
    const float seconds = bar_->updateProgress(task_->getCount(), task_->getTarget(), true);
    runAction(
        Sequence::create(Delay::create(seconds + kUntilCompleted), Call::create([this] { showCompleted(); }),
                         Delay::create(kUntilLeave - kUntilCompleted), Call::create([this] { leave(); })));
}

void MissionCompletedPanel::showCompleted() {
    bar_->setVisible(false);
    if (UISpineAnimation* const burst =
            UISpineLoader::sharedInstance()->getAnimation(kSpineMainItemCollect)) {
        put(this, burst, anchor::bottomLeft, {550, 115}, 100)->setScale(0.8f);
        burst->setAnimation("Collect", false, true);
    }
    task_->updateTempCount();
    showBackground("LiveOps/Mission/MissionCellBg_2.webp");
    put(this, label(text("Common.Claim"), kClaim, {500}), anchor::bottomLeft, {550, 175});
    title_->setPositionY(design(75));
    title_->setTextColor({11, 105, 0, 255});
}

void MissionCompletedPanel::leave() {
    runAction(Sequence::create(
        Together::create(
            Ease::create(TDMoveY::create(kDrop, topOfScreen().y + getContentSize().height), ease::backIn),
            Ease::create(FadeTo::out(kDrop), ease::sineIn)),
        RemoveSelf::create()));
}
