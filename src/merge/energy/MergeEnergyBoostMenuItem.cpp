#include "merge/energy/MergeEnergyBoostMenuItem.h"

#include <algorithm>
#include <utility>

#include "common/Constants.h"
#include "common/EventManager.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "framework/event/TDEventCenter.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;
using current::energyBoost;

namespace {

constexpr Size kButton{165, 165};
constexpr float kTimeSize = 10, kGainSize = 12;  // points
constexpr int kCountTag = 89003;
constexpr float kCountTime = 0.5f;

// When minutes arrive, and their number
constexpr float kPress = 0.034f, kSwell = 0.1f, kSettle = 0.1f;
constexpr float kGainFadeIn = 0.1f, kGainHold = 0.9f, kGainFadeOut = 0.2f;

struct Level {
    int factor;
    uint32_t outline;
};
constexpr Level kLevels[] = {{1, 0x005aa6ff}, {2, 0xae3423ff}, {4, 0xa500bdff}};

std::string unit(const char* key) { return text(key, kTDDateTextFile); }

IntervalAction* scaleTo(float seconds, float scale) {
    return Ease::create(ScaleTo::create(seconds, scale), ease::sineInOut);
}

}  // namespace

MergeEnergyBoostMenuItem* MergeEnergyBoostMenuItem::create(const Callback& callback) {
    return createWith<MergeEnergyBoostMenuItem>(
        [&](MergeEnergyBoostMenuItem& item) { return item.initItem(callback); });
}

bool MergeEnergyBoostMenuItem::initItem(const Callback& callback) {
    sheets_.load("MergeLayer/Alert/MergeEnergyBoostAlert", kTextureWebp);
    if (!initWithTitle(group(kButton), nullptr, nullptr, nullptr, nullptr, nullptr, callback)) return false;
    time_ = LabelExt::createWithLocalizationTTF("", kTimeSize, 0, TextHAlignment::Center);
    time_->setPerfectWidth(design(150));
    put<LabelExt>(this, time_, anchor::middle, {-1, -50}, 1);
    shown_ = static_cast<EnergyBoost>(-1);  // none of them
    updateItem();
    return true;
}

void MergeEnergyBoostMenuItem::onEnter() {
    MenuItemSpriteExt::onEnter();
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventUpdatedEnergyBoost, this,
                                                 [this](TDEvent*) { updateItem(); });
    updateItem();
    schedule(&MergeEnergyBoostMenuItem::updateItem, 1);
}

void MergeEnergyBoostMenuItem::onExit() {
    unschedule(&MergeEnergyBoostMenuItem::updateItem);
    time_->stopActionByTag(kCountTag);
    isCollecting_ = false;
    TDEventCenter::sharedInstance()->removeListener(this);
    MenuItemSpriteExt::onExit();
}

void MergeEnergyBoostMenuItem::updateItem(float) {
    const EnergyBoost level = energyBoost().getEnergyBoost();
    if (std::exchange(shown_, level) != level) {
        Node* const ground = group(kButton);
        put(ground, frame("MergeEnergyBoostAlert/button_x" + std::to_string(kLevels[level].factor) + ".png"),
            anchor::middle);
        setNormalImage(ground);
        time_->setLabelOutline(kLevels[level].outline, 2);
    }
    setVisible(energyBoost().isActive());
    if (!isVisible()) pendingSeconds_ = 0;
    else if (!isCollecting_) updateCountdownLabel(energyBoost().getRemainSeconds() - pendingSeconds_);
}

void MergeEnergyBoostMenuItem::updateCountdownLabel(int seconds) {
    shownSeconds_ = std::max(seconds, 0);
    const int hours = shownSeconds_ / kSecondsPerHour;
    const auto twoDigits = [](int value) { return (value < 10 ? "0" : "") + std::to_string(value); };
    const int minutes = shownSeconds_ % kSecondsPerHour / kSecondsPerMinute;
    time_->setString((hours > 0 ? std::to_string(hours) + unit("Hours.Short") + twoDigits(minutes)
                                : std::to_string(minutes)) +
                     unit("Minutes.Short") + twoDigits(shownSeconds_ % kSecondsPerMinute) +
                     unit("Seconds.Short"));
}

// --- Minutes that a refill has added ---

void MergeEnergyBoostMenuItem::prepareCollectAction(int minutes) {
    if (minutes < 1) return;
    pendingSeconds_ += minutes * kSecondsPerMinute;
    updateItem();
}

void MergeEnergyBoostMenuItem::runCollectAction(const std::function<void()>& done) {
    endCollecting();
    const float rest = getOriginalScale();
    stopAllActions();
    setScale(rest);
    runAction(
        Sequence::create(scaleTo(kPress, 0.9f * rest), scaleTo(kSwell, 1.1f * rest), scaleTo(kSettle, rest)));
    collected_ = done;
    if (pendingSeconds_ < 1) return endCollecting();

    const std::string minutes = std::to_string(pendingSeconds_ / kSecondsPerMinute);
    gain_ = LabelExt::createWithLocalizationTTF("+" + minutes + unit("Minutes.Short"), kGainSize);
    gain_->setLabelOutline(kLevels[shown_].outline, 3);
    gain_->setPerfectWidth(design(240));
    put<LabelExt>(this, gain_, anchor::middle, {75, -60}, 2)->setAnchorPoint(anchor::left);
    gain_->setOpacity(0);
    gain_->runAction(Sequence::create(
        Ease::create(FadeTo::in(kGainFadeIn), ease::sineOut), Call::create([this] { finishCollectAction(); }),
        Delay::create(kGainHold), Ease::create(FadeTo::out(kGainFadeOut), ease::sineIn),
        Call::create([this] { endCollecting(); })));
}

void MergeEnergyBoostMenuItem::endCollecting() {
    if (const Ptr<LabelExt> gain = std::exchange(gain_, nullptr)) gain->removeFromParent();
    if (const auto call = std::exchange(collected_, nullptr)) call();
}

// The time counts up to what it has become.
void MergeEnergyBoostMenuItem::finishCollectAction() {
    pendingSeconds_ = 0;
    const int start = shownSeconds_, target = energyBoost().getRemainSeconds();
    if (start >= target) return updateCountdownLabel(target);
    isCollecting_ = true;
    time_->stopActionByTag(kCountTag);
    time_->runAction(
        Sequence::create(Ease::create(FloatAction::create(kCountTime, start, target,
                                                          [this](float seconds) {
                                                              updateCountdownLabel(static_cast<int>(seconds));
                                                          }),
                                      ease::sineOut),
                         Call::create([this] {
                             isCollecting_ = false;
                             updateItem();
                         })),
        kCountTag);
}
