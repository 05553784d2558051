#include "merge/energy/EnergyBoostEntry.h"

#include <algorithm>

#include "common/Constants.h"
#include "common/EventManager.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "framework/event/TDEventCenter.h"
#include "framework/value/TDNumber.h"
#include "main/MainLayerBoard.h"
#include "merge/energy/MergeEnergyBoostAlert.h"
#include "merge/game/MergeGuideLayer.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;
using current::energyBoost;

namespace {

constexpr Vec2 kIconRise{-16, 100};
constexpr float kExpiryCheck = 1;
constexpr const char* kTipKey = "EnergyBoostTip";

int minutes(int seconds) { return std::max((seconds + kSecondsPerMinute - 1) / kSecondsPerMinute, 1); }

Action* together(ease::Curve curve, float seconds, Vec2 to, float scale) {
    return Ease::create(Together::create(MoveTo::create(seconds, to), ScaleTo::create(seconds, scale)),
                        std::move(curve));
}

}  // namespace

MergeEnergyBoostMenuItem* EnergyBoostEntry::createEnergyBoostItem() {
    boostItem_ = MergeEnergyBoostMenuItem::create(onClick([this] { showEnergyBoostAction(); }));
    boostItem_->setAnchorPoint(anchor::middle);
    // In place of the counter's picture: on short screens the customers' strip leaves no room below it.
    MainTopCommonPanel* const bar = screen_.getTopBar();
    boostItem_->setPosition(bar->convertToNodeSpace(bar->getPanelIconPosition(kMainPanelEnergy)));
    return boostItem_;
}

// In a guide this button lies above the overlay, and the guide goes on in the window.
void EnergyBoostEntry::showEnergyBoostAction() {
    if (MergeGuideLayer* const guide = screen_.getGuideLayer()) {
        if (!guide->getMaskEnergyBoostItem()) return;
        screen_.removeGuideLayer();
        boostItem_->resetScale();  // it was still pressed
    }
    screen_.show(MergeEnergyBoostAlert::create());
}

// --- What it has gained ---

void EnergyBoostEntry::listenToBoost() {
    const auto listen = [this](const char* event, void (EnergyBoostEntry::*handler)(int)) {
        TDEventCenter::sharedInstance()->addListener(event, &screen_, [this, handler](TDEvent* posted) {
            const auto* const number = dynamic_cast<TDNumber*>(posted->getUserData());
            if (number && number->intValue() > 0) (this->*handler)(number->intValue());
        });
    };
    listen(EventManager::kEventActivatedEnergyBoost, &EnergyBoostEntry::onEnergyBoostActivated);
    listen(EventManager::kEventUnlockedEnergyBoost, &EnergyBoostEntry::onEnergyBoostUnlocked);
    listen(EventManager::kEventAddedEnergyBoostDuration, &EnergyBoostEntry::onEnergyBoostDurationAdded);
    energyBoost().checkExpired();
    screen_.schedule("EnergyBoost", kExpiryCheck, [](float) { energyBoost().checkExpired(); });
}

void EnergyBoostEntry::onEnergyBoostActivated(int minutes) {
    boostMinutes_ = minutes;
    addedBoostMinutes_ = 0;
    announceBoost();
}

// While the lesser one runs, the tip tells that there is more.
void EnergyBoostEntry::onEnergyBoostUnlocked(int unlocked) {
    if (unlocked != kEnergyBoostX4) return;
    if (energyBoost().getEnergyBoost() == kEnergyBoostX2) {
        boostMinutes_ = minutes(energyBoost().getRemainSeconds());
        addedBoostMinutes_ = 0;
    }
    announceBoost();
}

void EnergyBoostEntry::onEnergyBoostDurationAdded(int added) {
    boostItem_->prepareCollectAction(added);
    if (boostMinutes_ < 1)
        boostMinutes_ = minutes(energyBoost().getRemainSeconds() - added * kSecondsPerMinute);
    addedBoostMinutes_ += added;
    announceBoost();
}

void EnergyBoostEntry::announceBoost() {
    screen_.schedule(kTipKey, 0, [this](float) { showPendingEnergyBoostTip(); });
}

bool EnergyBoostEntry::isBoostTipDue() const { return screen_.isScheduled(kTipKey) || isBoostTipShown(); }

// Once the screen is free, also of windows that are about to open, and one after the other.
void EnergyBoostEntry::showPendingEnergyBoostTip() {
    if (screen_.isHeld() || !screen_.isFree()) return;
    screen_.unschedule(kTipKey);
    const int minutes = std::exchange(boostMinutes_, 0), added = std::exchange(addedBoostMinutes_, 0);
    const EnergyBoost available = energyBoost().getAvailableEnergyBoost();
    boostTip_ = available == kEnergyBoostNone
                    ? nullptr
                    : MergeEnergyBoostTipNode::create(available, minutes, added, screen_.getFitScale());
    if (!boostTip_) return toldCallback();
    boostTip_->setPosition(Director::shared().getWinSize().corner() / 2);
    boostTip_->onCollect = [this, available](Vec2 from) { runEnergyBoostIconFlyAction(available, from); };
    screen_.addChild(boostTip_, RewardFlights::kZFlight);
    boostTip_->runShowAction();
}

void EnergyBoostEntry::runEnergyBoostIconFlyAction(EnergyBoost level, Vec2 from) {
    if (!boostItem_->isVisible()) return;
    const char* const picture =
        level == kEnergyBoostX4 ? "MergeEnergyBoostAlert/icon_x4.png" : "MergeEnergyBoostAlert/icon_x2.png";
    const Vec2 start = screen_.convertToNodeSpace(from);
    const Vec2 target = screen_.convertToNodeSpace(NodeUtil::convertToWorldSpace(boostItem_));
    const float scale = screen_.getFitScale();
    SpriteExt* const icon = frame(picture);
    screen_.flights().place(icon, start, scale, RewardFlights::kZFlight + 1);
    icon->runAction(
        Sequence::create(together(ease::sineOut, 0.2f, start + design(kIconRise), 1.25f * scale),
                         together(ease::sineIn, 0.4f, target, 0.35f * scale), Call::create([this, target] {
                             screen_.flights().runCollectAnimation(target, screen_.getFitScale() / 2);
                             boostItem_->runCollectAction(toldCallback);
                         }),
                         RemoveSelf::create()));
}
