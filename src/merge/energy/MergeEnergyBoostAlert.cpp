#include "merge/energy/MergeEnergyBoostAlert.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "merge/game/MergeGuideLayer.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kDrop = -82;  // of all places, from the middle
constexpr TextLook kTitle{.size = 110, .outline = 0x8c10a0ff, .outlineWidth = 8};
constexpr TextLook kInfo{.size = 65, .outline = 0x8137bbff};
constexpr float kStill = 0.2f;  // until the illustration opens

constexpr int kFactors[] = {1, 2, 4};

}  // namespace

MergeEnergyBoostAlert::MergeEnergyBoostAlert()
    : GuidedAlert({.background = "MergeLayer/Alert/MergeEnergyBoostAlertBg.webp",
                   .close = "MergeEnergyBoostAlert/button_close.png",
                   .perfectHeight = 3240,
                   .offset = {0, 82},
                   .sheets = {"MergeLayer/Alert/MergeEnergyBoostAlert"}}),
      data_(current::energyBoost()) {}

bool MergeEnergyBoostAlert::createView() {
    if (!AlertBoard::createView()) return false;
    closeMenuItem_->setPosition(getContentSize().corner() / 2 + design(Vec2{675, 799 + kDrop}));
    put(this, label(text("EnergyBoost.Title", kMergeTextFile), kTitle, {1000}), anchor::middle,
        {0, 980 + kDrop});

    time_ = put(this, TDLabelSpriteFrame::create("", "MergeEnergyBoostAlert/CountDownNumber/"),
                anchor::middle, {0, 626 + kDrop});
    schedule(&MergeEnergyBoostAlert::updateCountdown, 1);
    showTime();

    illustration_ = skeleton(kSpineEnergyBoostIllustration);
    if (illustration_) {
        put<Node>(this, illustration_, anchor::middle, {0, kDrop});
        illustration_->setAnimation("Open", false);
        illustration_->addAnimation("Idle", true);
        illustration_->setTimeScale(0);
        illustration_->runAction(after(kStill, [this] { illustration_->setTimeScale(1); }));
    }
    info_ = put(this, label("", kInfo, {1330, 225}), anchor::middle, {0, -619 + kDrop});
    switch_ = MenuItemSpriteExt::create(group({10, 10}), nullptr, onClick([this] { switchBoost(); }));
    put<Node>(menu_, switch_, anchor::middle, {0, -920 + kDrop});
    updateView(false);
    return true;
}

void MergeEnergyBoostAlert::updateView(bool animated) {
    shown_ = data_.getEnergyBoost();
    const std::string factor = std::to_string(kFactors[shown_]);
    info_->setString(
        text(shown_ == kEnergyBoostX4 ? "EnergyBoost.Info4x" : "EnergyBoost.Info2x", kMergeTextFile));
    switch_->setNormalImage(picture("MergeLayer/Alert/EnergyBoostButton_" + factor + "x.webp"));
    if (!illustration_) return;
    illustration_->setSkin("Energy_" + factor);
    if (!animated) return;
    illustration_->setAnimation("Switch", false);
    illustration_->addAnimation("Idle", true);
}

void MergeEnergyBoostAlert::showTime() {
    std::string time = CommonUtil::secondsFormatting(data_.getRemainSeconds(), true);
    std::ranges::replace(time, ':', '_');  // as its picture is named
    time_->setString(time);
}

void MergeEnergyBoostAlert::updateCountdown(float) {
    showTime();
    if (data_.getRemainSeconds() > 0) return;
    unschedule(&MergeEnergyBoostAlert::updateCountdown);
    data_.checkExpired();
    dismiss(true);
}

// x2, x4 when the player has it, x1, and again.
void MergeEnergyBoostAlert::switchBoost() {
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        const bool isFirst = guide->getGuideData()->getGuideID() == kGuideBoostX2;
        data_.setEnergyBoost(isFirst ? kEnergyBoostX2 : kEnergyBoostX4);
        updateView(true);
        return guide->didClickEnergyBoostItem();
    }
    const bool hasHigher = shown_ < data_.getAvailableEnergyBoost();
    data_.setEnergyBoost(hasHigher ? static_cast<EnergyBoost>(shown_ + 1) : kEnergyBoostNone);
    if (data_.getEnergyBoost() != shown_) updateView(true);
}

// --- Guides ---

void MergeEnergyBoostAlert::showActionDone() {
    AlertBoard::showActionDone();
    if (!isDidDismiss()) checkGuide();
}

// Its first step was the button that opened this window.
void MergeEnergyBoostAlert::checkGuide() {
    for (const MergeGuideID guideID : {kGuideBoostX2, kGuideBoostX4}) {
        MergeGuideData* const data = current::guides().checkGuide(guideID);
        if (!data) continue;
        updateView(false);
        data->nextStepCfg();
        MergeGuideLayer* const guide = addGuideLayer(data);
        if (!guide) return;
        guide->setShowShadowLayer(false);
        guide->maskEnergyBoostItemCallback = [this] { return GuideTarget{switch_}; };
        return guide->startGuide();
    }
}
