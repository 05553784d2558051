// The energy boost: its button below the energy, the tip about what it has gained, and its guides.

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
#include "merge/energy/MergeEnergyBoostAlert.h"
#include "merge/energy/MergeEnergyBoostMenuItem.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;
using current::energyBoost;

namespace {

constexpr Vec2 kBelowEnergy{4, -60};
constexpr int kTipZOrder = 2001;
constexpr Vec2 kIconRise{-16, 100};
constexpr float kExpiryCheck = 1;

int minutes(int seconds) { return std::max((seconds + kSecondsPerMinute - 1) / kSecondsPerMinute, 1); }

Action* together(ease::Curve curve, float seconds, Vec2 to, float scale) {
    return Ease::create(Together::create(MoveTo::create(seconds, to), ScaleTo::create(seconds, scale)),
                        std::move(curve));
}

}  // namespace

void MergeGameLayer::createEnergyBoostItem() {
    boostItem_ = MergeEnergyBoostMenuItem::create(onClick([this] { showEnergyBoostAction(); }));
    boostItem_->setAnchorPoint(anchor::top);
    boostItem_->setPosition(menu_->convertToNodeSpace(topBar_->getPanelIconPosition(kMainPanelEnergy)) +
                            design(kBelowEnergy) * getFitScale());
    boostItem_->setOriginalScale(getFitScale());
    menu_->addChild(boostItem_);
}

// In a guide this button lies above the overlay, and the guide goes on in the window.
void MergeGameLayer::showEnergyBoostAction() {
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (!guide->getMaskEnergyBoostItem()) return;
        removeGuideLayer();
        boostItem_->resetScale();  // it was still pressed
    }
    show(MergeEnergyBoostAlert::create());
}

// --- What it has gained ---

void MergeGameLayer::listenToBoost() {
    const auto listen = [this](const char* event, void (MergeGameLayer::*handler)(int)) {
        TDEventCenter::sharedInstance()->addListener(event, this, [this, handler](TDEvent* posted) {
            const auto* const number = dynamic_cast<TDNumber*>(posted->getUserData());
            if (number && number->intValue() > 0) (this->*handler)(number->intValue());
        });
    };
    listen(EventManager::kEventActivatedEnergyBoost, &MergeGameLayer::onEnergyBoostActivated);
    listen(EventManager::kEventUnlockedEnergyBoost, &MergeGameLayer::onEnergyBoostUnlocked);
    listen(EventManager::kEventAddedEnergyBoostDuration, &MergeGameLayer::onEnergyBoostDurationAdded);
    energyBoost().checkExpired();
    schedule("EnergyBoost", kExpiryCheck, [](float) { energyBoost().checkExpired(); });
}

void MergeGameLayer::onEnergyBoostActivated(int minutes) {
    boostMinutes_ = minutes;
    addedBoostMinutes_ = 0;
    announceBoost();
}

// While the lesser one runs, the tip tells that there is more.
void MergeGameLayer::onEnergyBoostUnlocked(int unlocked) {
    if (unlocked != kEnergyBoostX4) return;
    if (energyBoost().getEnergyBoost() == kEnergyBoostX2) {
        boostMinutes_ = minutes(energyBoost().getRemainSeconds());
        addedBoostMinutes_ = 0;
    }
    announceBoost();
}

void MergeGameLayer::onEnergyBoostDurationAdded(int added) {
    boostItem_->prepareCollectAction(added);
    if (boostMinutes_ < 1)
        boostMinutes_ = minutes(energyBoost().getRemainSeconds() - added * kSecondsPerMinute);
    addedBoostMinutes_ += added;
    schedule(&MergeGameLayer::showPendingEnergyBoostTip, 0);
}

void MergeGameLayer::announceBoost() {
    isBoostGuideDue_ = true;
    schedule(&MergeGameLayer::showPendingEnergyBoostTip, 0);
}

// Once no window hides it, and one after the other.
void MergeGameLayer::showPendingEnergyBoostTip(float) {
    if (isAlertShowedInLayer() || isBoostTipShown()) return;
    unschedule(&MergeGameLayer::showPendingEnergyBoostTip);
    const int minutes = std::exchange(boostMinutes_, 0), added = std::exchange(addedBoostMinutes_, 0);
    const EnergyBoost available = energyBoost().getAvailableEnergyBoost();
    boostTip_ = available == kEnergyBoostNone
                    ? nullptr
                    : MergeEnergyBoostTipNode::create(available, minutes, added, getFitScale());
    if (!boostTip_) return checkEnergyBoostGuide();
    boostTip_->setPosition(Director::shared().getWinSize().corner() / 2);
    boostTip_->onCollect = [this, available](Vec2 from) { runEnergyBoostIconFlyAction(available, from); };
    addChild(boostTip_, kTipZOrder);
    boostTip_->runShowAction();
}

bool MergeGameLayer::isBoostTipShown() const { return boostTip_ && boostTip_->isRunning(); }

void MergeGameLayer::runEnergyBoostIconFlyAction(EnergyBoost level, Vec2 from) {
    if (!boostItem_->isVisible()) return;
    const char* const picture =
        level == kEnergyBoostX4 ? "MergeEnergyBoostAlert/icon_x4.png" : "MergeEnergyBoostAlert/icon_x2.png";
    const Vec2 start = convertToNodeSpace(from);
    const Vec2 target = convertToNodeSpace(NodeUtil::convertToWorldSpace(boostItem_));
    const float scale = getFitScale();
    SpriteExt* const icon = frame(picture);
    icon->setAnchorPoint(anchor::middle);
    icon->setPosition(start);
    icon->setScale(scale);
    addChild(icon, kTipZOrder + 1);
    icon->runAction(Sequence::create(together(ease::sineOut, 0.2f, start + design(kIconRise), 1.25f * scale),
                                     together(ease::sineIn, 0.4f, target, 0.35f * scale),
                                     Call::create([this, target] {
                                         runCollectAnimation(target, getFitScale() / 2, kTipZOrder);
                                         boostItem_->runCollectAction([this] { checkEnergyBoostGuide(); });
                                     }),
                                     RemoveSelf::create()));
}

// --- Guides ---

void MergeGameLayer::checkEnergyBoostGuide() {
    if (!isBoostGuideDue_ || isBoostTipShown() || !boostItem_->isVisible()) return;
    if (!isFreeForGuide()) return schedule(&MergeGameLayer::checkDueGuides, 0);
    isBoostGuideDue_ = false;
    checkGuide(kGuideBoostX2);
    checkGuide(kGuideBoostX4);
}
