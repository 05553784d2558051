#include "liveops/mission/MissionItems.h"

#include <algorithm>

#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/events/MissionData.h"
#include "ui/UISpineRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

int unclaimed() { return current::missions().getUnclaimedCount(); }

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
    showReminder(waiting);
    if (waiting > 0 && !claim_)
        claim_ = put(this, CommonTitleItem::createSmall(text("Common.Claim"), nullptr, 420, 0.5f),
                     anchor::bottom, {0, 120});
    if (claim_) claim_->setVisible(waiting > 0);
}

Vec2 MissionPanel::getReminderPosition() { return design(Vec2{260, 280}); }
