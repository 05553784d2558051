#include "liveops/mission/MissionCompletedPanel.h"

#include "common/CommonUtil.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/scene/Director.h"
#include "framework/action/TDActions.h"
#include "liveops/mission/MissionCell.h"
#include "ui/Look.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kBannerTitle{.size = 60, .color = 0x0b6497ff};
constexpr TextLook kClaim{.size = 100, .outline = 0x0e8000ff, .shadow = 0x0e8000ff};

constexpr float kDrop = 0.35f, kFade = 0.2f;
constexpr float kUntilCompleted = 0.1f, kUntilLeave = 1.5f;  // after the bar is full

Vec2 topOfScreen() {
    const Size screen = Director::shared().getWinSize();
    return {screen.width / 2, screen.height};
}

}  // namespace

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
    showBackground("LiveOps/Mission/MissionCellBg_2.webp");
    put(this, label(text("Common.Claim"), kClaim, {500}), anchor::bottomLeft, {550, 175});
    title_->setPositionY(design(75));
    title_->setTextColor({11, 105, 0, 255});
}

void MissionCompletedPanel::leave() {
    task_->updateTempCount();
    stopAllActions();
    runAction(Sequence::create(
        Together::create(
            Ease::create(TDMoveY::create(kDrop, topOfScreen().y + getContentSize().height), ease::backIn),
            Ease::create(FadeTo::out(kDrop), ease::sineIn)),
        RemoveSelf::create()));
}
