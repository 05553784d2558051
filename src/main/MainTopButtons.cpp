/*
 * Builds the buttons for the store, the chef's hat, the profile and the settings. Levels and
 * reminders are read from the current player data at each update and not kept here, so whoever
 * changes that data has to call the update method or, for the profile, post the event. The profile
 * button can carry a chef's hat of its own and passes level updates on to it.
 */
#include "main/MainTopButtons.h"

#include "common/EventManager.h"
#include "data/Current.h"
#include "data/merge/MergeStoreData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "framework/event/TDEventCenter.h"
#include "ui/Look.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kOldUnlockEvent = "CustomEvent_UnlockNewProfile";  // nobody posts it any more
constexpr float kProfileScale = 0.9f;
constexpr Vec2 kChefHatAt{10, 10};
constexpr float kChefHatScale = 0.5f;

// One part of a bounce; `scale` is a factor on the button's original scale, not a scale of its
// own.
struct Step {
    float seconds, scale;
};
// For a hat that rests at 0.5 this goes to 0.45, 0.55 and back to 0.5, in 0.234 seconds. The last
// factor has to be 1, or the hat would stay at a wrong size.
constexpr Step kHatBounce[] = {{0.034f, 0.9f}, {0.1f, 1.1f}, {0.1f, 1}};

}  // namespace

// --- The store ---

bool MainShopMenuItem::init() {
    if (!initWithImages(frame("Common/button_shop.png"), nullptr, nullptr, nullptr)) return false;
    updateReminder();
    return true;
}

// The badge needs both: active store items and a reminder that is still due.
void MainShopMenuItem::updateReminder() {
    if (current::store().isStoreItemActive() && current::store().checkReminder()) showReminder();
    else hiddenReminder();
}

// Records in the store data that the reminder was seen, then hides the badge without asking again.
void MainShopMenuItem::didReminder() {
    current::store().didReminder();
    hiddenReminder();
}

Vec2 MainShopMenuItem::getReminderPosition() { return design(Vec2{190, 178}); }

// --- The chef's hat ---

bool MainChefHatMenuItem::init() {
    if (!initWithImages(frame("MergeGameLayer/button_chef_hat.png"), nullptr, nullptr, nullptr)) return false;
    level_ = AnimateLabel::createWithSpriteFrame("", "MergeGameLayer/ChefHatNumber/");
    level_->setNumberFormatting(false);
    // Leaves 30 design units free at each side of the centred number.
    level_->setPerfectWidth(getContentSize().width - design(60));
    put(this, level_.get(), anchor::middle, {0, 7});
    updateOrderLevel(false);
    return true;
}

void MainChefHatMenuItem::updateOrderLevel(bool animated) {
    level_->updateLabelNumber(current::merge().getOrderLevel(), animated);
}

// Sets the new level at once, without counting up. The shine is left out if its animation can't be
// had; the bounce runs all the same.
void MainChefHatMenuItem::runCollectAction() {
    updateOrderLevel(false);
    if (UISpineAnimation* const shine =
            UISpineLoader::sharedInstance()->getAnimation(kSpineChefHatIconShine)) {
        put(this, shine, anchor::middle, {}, -1);
        shine->setAnimation("Show", false, true);
    }
    // A second hat may arrive during the bounce. Without the stop and the reset, two bounces would
    // run together, starting from a size in between. Other actions on the button end here too.
    stopAllActions();
    setScale(getOriginalScale());
    Vector<Action*> steps;
    for (const Step& step : kHatBounce)
        steps.append(
            Ease::create(ScaleTo::create(step.seconds, step.scale * getOriginalScale()), ease::sineInOut));
    runAction(Sequence::create(steps));
}

// --- The profile ---

bool MainProfileMenuItem::init(bool withCookLevel) {
    if (!MenuItemSpriteExt::init()) return false;
    // The base is set up without an image that could give a size, so the button gets its own.
    setContentSize(design(Size{160, 160}));
    put(this, ProfileNode::create(), anchor::middle)->setScale(kProfileScale);
    if (withCookLevel) {
        chefHat_ = put(this, MainChefHatMenuItem::create(), anchor::bottomLeft, kChefHatAt, 1);
        chefHat_->setOriginalScale(kChefHatScale);
        // The hat only shows the level here; disabled, it takes no taps meant for the profile.
        chefHat_->setEnabled(false);
    }
    return true;
}

void MainProfileMenuItem::updateCookLevel(bool animated) {
    if (chefHat_) chefHat_->updateOrderLevel(animated);
}

// Only ever adds the dot; it does not take one away when nothing new is left.
void MainProfileMenuItem::checkNewProfile() {
    if (current::profile().isReminderNewProfile()) showDotReminder();
}

void MainProfileMenuItem::onEnter() {
    MenuItemSpriteExt::onEnter();
    // Checked on entering as well, because an unlock posted while the button was off the stage
    // reached no listener.
    checkNewProfile();
    for (const char* event : {kOldUnlockEvent, EventManager::kEventUnlockNewProfile})
        TDEventCenter::sharedInstance()->addListener(event, this, [this](TDEvent*) { checkNewProfile(); });
}

void MainProfileMenuItem::onExit() {
    // One call ends the listening to both events, as both were added under `this`.
    TDEventCenter::sharedInstance()->removeListener(this);
    MenuItemSpriteExt::onExit();
}

Vec2 MainProfileMenuItem::getReminderPosition() { return design(Vec2{155, 155}); }

// --- The settings ---

bool MainSettingsMenuItem::init() {
    return initWithImages(frame("RestaurantLayer/button_setting.png"),
                          frame("RestaurantLayer/button_setting_click.png"), nullptr, nullptr);
}

Vec2 MainSettingsMenuItem::getReminderPosition() { return design(Vec2{145, 155}); }
