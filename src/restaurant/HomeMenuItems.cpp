/*
 * Builds the buttons of the home scene and draws on them what the player's records say: the share
 * of a price already in hand, the steps done, the rewards waiting. Each create() runs an init
 * function through createWith, which puts the parts together and, where there is a state to show,
 * fills it in once. After that the buttons don't watch the records; whoever changes them calls the
 * update and check methods again. Only the titles of the wide buttons renew themselves, by an
 * event, while the button is in a scene.
 */
#include "restaurant/HomeMenuItems.h"

#include <algorithm>

#include "common/EventManager.h"
#include "data/Current.h"
#include "data/merge/MergeItemCollection.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "framework/event/TDEventCenter.h"
#include "ui/Look.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kWideButton{725, 318};
// HomeTitledItem keeps a reference to its look, not a copy, so both looks must live as long as the
// program, as constants at this level do.
constexpr HomeTitledItemLook kTaskLook{.normal = "RestaurantLayer/button_task.png",
                                       .selected = "RestaurantLayer/button_task_click.png",
                                       .titleKey = "RestaurantTaskMenuItem.Tasks",
                                       .titleOutline = 0xdd7316ff,
                                       .titleAt = {-115, 50}};
constexpr HomeTitledItemLook kCookLook{.normal = "RestaurantLayer/button_cook.png",
                                       .selected = "RestaurantLayer/button_cook_click.png",
                                       .titleKey = "CookMenuItem.Cook",
                                       .titleOutline = 0x1f9400ff,
                                       .titleAt = {100, 10}};

constexpr float kBuildItemShown = 0.3f;

// Marks the wait before the arrow appears. That wait runs on the cook button, while the swing runs
// on the arrow itself.
constexpr int kArrowTag = 1001;
constexpr float kArrowDelay = 2.5f;
constexpr float kArrowSwing = 50, kArrowSwingTime = 0.8f;

bool initBlueItem(MenuItemSpriteExt& item, const char* icon) {
    item.initWithImages(frame("RestaurantLayer/button_blue.png"),
                        frame("RestaurantLayer/button_blue_click.png"), nullptr, nullptr);
    put(&item, frame(icon), anchor::middle);
    return true;
}

}  // namespace

// --- The build button ---

RestaurantBuildItem* RestaurantBuildItem::create(RestaurantBuildData* buildData, const Callback& callback) {
    return createWith<RestaurantBuildItem>(
        [&](RestaurantBuildItem& item) { return item.initItem(buildData, callback); });
}

// The button's own image is an empty group that only gives it a size; what is seen are children
// stacked by z-order: dark ground, fill 1, icon 2, number 3. updateItem() comes last because it
// writes to fill_ and percent_. Null build data makes create() fail.
bool RestaurantBuildItem::initItem(RestaurantBuildData* buildData, const Callback& callback) {
    if (!buildData || !initWithImages(group({166, 188}), nullptr, nullptr, callback)) return false;
    buildData_ = buildData;
    put(this, frame("RestaurantLayer/build_bg_1.png"), anchor::middle);
    fill_ = put(this, ProgressTimer::create(frame("RestaurantLayer/build_bg_2.png")), anchor::middle, {}, 1);
    fill_->setType(ProgressTimer::Type::Bar);
    // With the midpoint at the bottom and change along y only, the bar grows upwards at full
    // width: at 40 percent the lowest 40 percent of the picture shows.
    fill_->setMidpoint({0, 0});
    fill_->setBarChangeRate({0, 1});
    put(this, frame("RestaurantLayer/icon_build.png"), anchor::bottom, {-5, 107}, 2);
    percent_ = put(this, TDLabelSpriteFrame::create("", "RestaurantLayer/BuildProgressNumber/"),
                   anchor::bottom, {0, 262}, 3);
    updateItem();
    return true;
}

// 150 coins for a price of 200 give 75. The fraction is cut off, so 199 of 200 give 99, and 100
// appears only when the whole price is there. Counting in double and clamping before the cast
// keeps a very large fortune within the range of int.
int RestaurantBuildItem::paidPercent() const {
    const RestaurantStepCfg* const step = buildData_->getCurrentStepCfg();
    if (!step) return 0;
    // A step that costs nothing counts as paid, which also keeps the division below from a zero.
    if (step->getCoinConsume() < 1) return 100;
    const double coins = current::coins().getCoins();
    return static_cast<int>(std::clamp(coins * 100 / step->getCoinConsume(), 0.0, 100.0));
}

void RestaurantBuildItem::updateItem() {
    const int percent = paidPercent();
    fill_->setPercentage(percent);
    percent_->setString(std::to_string(percent) + "%");
    // Enabled as long as there is a step, even when the coins don't suffice: the press is still
    // reported.
    setEnabled(buildData_->getCurrentStepCfg());
}

// Doesn't enable the button again after hiddenAction(); updateItem() or setEnabled() has to do
// that. Stopping the other actions first keeps a shrink still under way from pulling against the
// growth.
void RestaurantBuildItem::showAction() {
    stopAllActions();
    setScale(0);
    runAction(Ease::create(ScaleTo::create(kBuildItemShown, 1), ease::backOut));
}

void RestaurantBuildItem::hiddenAction(float seconds) {
    stopAllActions();
    // Off at once, so that no press counts while the button is shrinking.
    setEnabled(false);
    runAction(Ease::create(ScaleTo::create(seconds, 0), ease::backIn));
}

// --- The wide buttons ---

bool HomeTitledItem::initItem() {
    if (!initWithImages(stretched(look_.normal, kWideButton), stretched(look_.selected, kWideButton), nullptr,
                        nullptr))
        return false;
    createTitle();
    return true;
}

// Runs once from initItem() and again at each change of language heard, so the earlier title has
// to go first, or both would lie on top of each other.
void HomeTitledItem::createTitle() {
    if (title_) title_->removeFromParent();
    const TextLook look{
        .size = 90, .outline = look_.titleOutline, .shadow = look_.titleOutline, .shadowOffset = {0, -2}};
    title_ =
        put(this, label(text(look_.titleKey, kMergeTextFile), look, {320}), anchor::middle, look_.titleAt);
}

// The listener captures this, so it is held only between onEnter() and onExit().
void HomeTitledItem::onEnter() {
    MenuItemSpriteExt::onEnter();
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventUpdatedLanguage, this,
                                                 [this](TDEvent*) { createTitle(); });
}

void HomeTitledItem::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    MenuItemSpriteExt::onExit();
}

// --- The task button ---

RestaurantTaskMenuItem::RestaurantTaskMenuItem() : HomeTitledItem(kTaskLook) {}

RestaurantTaskMenuItem* RestaurantTaskMenuItem::create() {
    return createWith<RestaurantTaskMenuItem>([](RestaurantTaskMenuItem& item) { return item.initTask(); });
}

// The bar must exist before updateStatus() runs, which writes to it. False sets the first state
// without a movement.
bool RestaurantTaskMenuItem::initTask() {
    if (!initItem()) return false;
    chest_ = put(this, frame("RestaurantLayer/restaurant_chest.png"), anchor::middle, {175, 0});
    progress_ = put(this,
                    ProgressNode::create({.backgroundFrame = "RestaurantLayer/progress_bg.png",
                                          .barFrame = "RestaurantLayer/progress_bar.png",
                                          .labelPrefix = "RestaurantLayer/ProgressNumber/",
                                          .backgroundWidth = 302,
                                          .barWidth = 300}),
                    anchor::bottom, {-120, 110});
    updateStatus(false);
    return true;
}

float RestaurantTaskMenuItem::updateStatus(bool animated) {
    const RestaurantBuildData& build = current::restaurants();
    updateReminder();
    // After the last step there is no progress to ask for, so the bar is shown full.
    if (!build.getCurrentStepCfg()) return updateProgressToFull(animated);
    return progress_->updateProgress(build.getCurrentProgressStep(), build.getTotalProgressStep(), animated);
}

void RestaurantTaskMenuItem::updateReminder() {
    current::restaurants().canUpgrade() ? showDotReminder() : hiddenReminder();
}

float RestaurantTaskMenuItem::updateProgressToFull(bool animated) {
    // The bar's own target serves as both numbers: a target of 5 becomes 5 of 5. At least 1, so a
    // bar without a target yet shows 1 of 1 instead of 0 of 0.
    const int target = std::max(progress_->getTarget(), 1);
    return progress_->updateProgress(target, target, animated);
}

Vec2 RestaurantTaskMenuItem::getChestWorldPosition() const { return NodeUtil::convertToWorldSpace(chest_); }

Vec2 RestaurantTaskMenuItem::getReminderPosition() {
    return getContentSize().corner() - design(Vec2{50, 50});
}

// --- The cook button ---

CookMenuItem::CookMenuItem() : HomeTitledItem(kCookLook) {}

CookMenuItem* CookMenuItem::create() {
    return createWith<CookMenuItem>([](CookMenuItem& item) { return item.initCook(); });
}

bool CookMenuItem::initCook() {
    if (!initItem()) return false;
    put(this, frame("RestaurantLayer/icon_dish.png"), anchor::middle, {-175, 0});
    return true;
}

// The arrow follows the visibility: hiding the button also cancels a wait that has begun, and
// showing it starts a new one if the step is still too dear.
void CookMenuItem::setVisible(bool visible) {
    HomeTitledItem::setVisible(visible);
    updateBackToMergeArrow();
}

bool CookMenuItem::shouldShowBackToMergeArrow() const {
    return isVisible() && current::restaurants().getCurrentStepCfg() && !current::restaurants().canUpgrade();
}

// May be called as often as the records change. A wait already running is left alone, as a restart
// at each call could put the arrow off for ever.
void CookMenuItem::updateBackToMergeArrow() {
    if (!shouldShowBackToMergeArrow()) return hideBackToMergeArrow();
    if (getActionByTag(kArrowTag) || (arrow_ && arrow_->isVisible())) return;  // it comes, or is there
    runAction(after(kArrowDelay, [this] {
        // Asked again, because in these 2.5 seconds the player may have earned enough without
        // anybody calling this method.
        if (shouldShowBackToMergeArrow()) showBackToMergeArrow();
    }))->setTag(kArrowTag);
}

void CookMenuItem::showBackToMergeArrow() {
    // The sheet is loaded and the arrow made at the first showing; later ones use the same node
    // again.
    if (!arrow_) {
        arrowSheet_.load("GuideNode/GuideNode", kTextureWebp);
        arrow_ = put(this, frame("GuideNode/arrow.png"), anchor::top, {}, 100);
    }
    const Vec2 rest{getContentSize().width / 2, getContentSize().height + design(170 - 25)};
    const Vec2 swing{0, design(kArrowSwing)};
    arrow_->stopAllActions();
    arrow_->setVisible(true);
    // The swing is relative, and a stop may have caught the arrow halfway. Without going back to
    // its place it would start the next swing from there and drift.
    arrow_->setPosition(rest);
    // Up by 50 design units and down by the same, 0.8 seconds each, so every round ends where it
    // began.
    arrow_->runAction(Repeat::create(
        Sequence::create(Ease::create(MoveBy::create(kArrowSwingTime, swing), ease::sineInOut),
                         Ease::create(MoveBy::create(kArrowSwingTime, -swing), ease::sineInOut))));
}

void CookMenuItem::hideBackToMergeArrow() {
    // Both must end: the wait, which would otherwise bring the arrow back, and the arrow that is
    // already there.
    stopActionByTag(kArrowTag);
    if (!arrow_) return;
    arrow_->stopAllActions();
    arrow_->setVisible(false);
}

// --- The square buttons ---

MergeCollectionMenuItem* MergeCollectionMenuItem::create() {
    return createWith<MergeCollectionMenuItem>([](MergeCollectionMenuItem& item) {
        if (!initBlueItem(item, "RestaurantLayer/icon_collection.png")) return false;
        item.checkReminder();
        return true;
    });
}

void MergeCollectionMenuItem::checkReminder() {
    // The count is read anew at each call, so this is to be called after a reward was won or
    // claimed.
    showReminder(current::itemCollection().getUnclaimedRewardCount());
}

Vec2 MergeCollectionMenuItem::getReminderPosition() { return design(Vec2{220, 220}); }

RestaurantMapMenuItem* RestaurantMapMenuItem::create() {
    return createWith<RestaurantMapMenuItem>(
        [](RestaurantMapMenuItem& item) { return initBlueItem(item, "RestaurantLayer/icon_map.png"); });
}
