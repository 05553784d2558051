/*
 * Runs a video button that shows a title, a loading state or a countdown, one at a time. The
 * factories fill a _VideoItemOptions, and initItem stores it and adds the background and the icon,
 * but no text. The owner then calls showTitle, showLoading or showCD; each makes its label on
 * first use, lets show hide the others and swap the icon, and sets whether the button is enabled,
 * has its badge and bounces. Since the labels are made late, options_ has to stay valid for the
 * life of the button.
 */
#include "ui/CommonVideoItem.h"

#include "common/CommonUtil.h"
#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "framework/AppConstants.h"

using namespace engine;

namespace {

constexpr float kTimeY = 10;
constexpr float kTurn = 2;  // seconds of the loading icon
constexpr uint32_t kGreenShadow = 0x199800ff, kGreenOutline = 0x1aa206ff, kBlue = 0x285df3ff;
constexpr TextLook kWaiting{.outline = 0x8f8f8fff, .shadow = 0x757575ff};

// What the three sizes of a green or blue button share.
_VideoItemOptions optionsOf(char size, bool isGreen, float width) {
    // For 'S' and green this is Common/buttonGreen_S, completed below with _1.png or _2.png. The
    // disabled frame depends on the size only, so both colours share it.
    const std::string frame = std::string("Common/button") + (isGreen ? "Green_" : "Blue_") + size;
    _VideoItemOptions options;
    options.normalFrame = frame + "_1.png";
    options.selectedFrame = frame + "_2.png";
    options.disabledFrame = std::string("Common/buttonDisable_") + size + ".png";
    options.videoIcon = isGreen ? "Common/icon_video_2.png" : "Common/icon_video_1.png";
    options.noVideoIcon = "Common/icon_video_3.png";
    options.titleLook.outline = isGreen ? kGreenOutline : kBlue;
    options.titleLook.shadow = isGreen ? kGreenShadow : kBlue;
    options.width = width;
    return options;
}

// Leaves titleReservedWidth at its default of 190, so a button 500 wide has 310 for its text.
_VideoItemOptions smallOptions(bool isGreen, float width) {
    _VideoItemOptions options = optionsOf('S', isGreen, width);
    options.iconScale = 0.8f;
    options.iconX = 95;
    options.titleLook.size = 95;
    options.timeFontSize = 80;
    options.titleOffset = 65;
    options.reminderOffset = {25, 20};
    return options;
}

_VideoItemOptions mediumOptions(bool isGreen, float width) {
    _VideoItemOptions options = optionsOf('M', isGreen, width);
    options.iconScale = 0.9f;
    options.iconX = 95;
    options.titleLook.size = 100;
    options.timeFontSize = 85;
    options.titleOffset = 60;
    options.titleReservedWidth = 180;
    options.reminderOffset = {35, 20};
    return options;
}

// Keeps the default iconScale of 1. The larger icon costs more room: a button 500 wide has 500 -
// 250 = 250 for its text.
_VideoItemOptions bigOptions(bool isGreen, float width) {
    _VideoItemOptions options = optionsOf('L', isGreen, width);
    options.iconX = 120;
    options.titleLook.size = 105;
    options.timeFontSize = 95;
    options.titleOffset = 80;
    options.titleReservedWidth = 250;
    options.reminderOffset = {40, 20};
    return options;
}

}  // namespace

CommonVideoItem* CommonVideoItem::create(const Callback& callback, const _VideoItemOptions& options) {
    return createWith<CommonVideoItem>(
        [&](CommonVideoItem& item) { return item.initItem(callback, options); });
}

CommonVideoItem* CommonVideoItem::createGreenSmall(const Callback& callback, float width) {
    return create(callback, smallOptions(true, width));
}

CommonVideoItem* CommonVideoItem::createGreenBig(const Callback& callback, float width) {
    return create(callback, bigOptions(true, width));
}

CommonVideoItem* CommonVideoItem::createBlueSmall(const Callback& callback, float width) {
    return create(callback, smallOptions(false, width));
}

CommonVideoItem* CommonVideoItem::createBlueSmallWithIcon(const Callback& callback, float width,
                                                          const std::string& icon) {
    _VideoItemOptions options = smallOptions(false, width);
    // The same picture for both cases, so the icon doesn't change when no video is available.
    options.videoIcon = options.noVideoIcon = icon;
    return create(callback, options);
}

CommonVideoItem* CommonVideoItem::createBlueMedium(const Callback& callback, float width) {
    return create(callback, mediumOptions(false, width));
}

CommonVideoItem* CommonVideoItem::createBlueBig(const Callback& callback, float width) {
    return create(callback, bigOptions(false, width));
}

bool CommonVideoItem::initItem(const Callback& callback, const _VideoItemOptions& options) {
    options_ = options;
    if (!initWithScale9Sprite(options.normalFrame, options.selectedFrame, options.disabledFrame,
                              design(options.width), callback))
        return false;
    icon_ = put(this, frame(options.videoIcon), anchor::left, {options.iconX, 0});
    icon_->setScale(options.iconScale);
    return true;
}

// --- Looks ---

void CommonVideoItem::showTitle(bool available) {
    // Has to exist before setEnabled below, which gives the title its look only if there is one.
    if (!titleLabel_) titleLabel_ = addText(label(options_.title, options_.titleLook), kButtonTitleLift);
    // The loading icon can be stopped at any angle, so the next look has to turn it upright again.
    icon_->setRotation(0);
    show(titleLabel_, getIconFrameName(available), options_.iconScale);
    setEnabled(available);
    updateVideoReminder(available);
    setRepeatBonuceAction(available);
}

void CommonVideoItem::showLoading() {
    // Read only when the label is first made; later calls reuse that label as it is.
    const ByLanguage size =
        options_.loadingFontSize > 0 ? ByLanguage(options_.loadingFontSize) : options_.titleLook.size;
    if (!loadingLabel_)
        loadingLabel_ = addText(label(text("Common.Loading"), kWaiting.sized(size)), kButtonTitleLift);
    show(loadingLabel_, options_.loadingIcon, getStatusIconScale());
    // Must follow show, which stops all actions of the icon. That also keeps a second showLoading
    // from adding a second rotation to the first.
    icon_->runAction(Repeat::create(RotateBy::create(kTurn, 360)));
    wait();
}

void CommonVideoItem::showCD() {
    // Reads "00:00" until updateTimeLabel is called.
    if (!timeLabel_) createTimeLabel();
    icon_->setRotation(0);
    show(timeLabel_, options_.waitingIcon, getStatusIconScale());
    wait();
}

// Shared by loading and countdown: the button can't be used, so it neither bounces nor shows its
// badge.
void CommonVideoItem::wait() {
    setEnabled(false);
    updateVideoReminder(false);
    setRepeatBonuceAction(false);
}

// The label must be one of the three members, already made, or no text stays visible. Labels not
// made yet are null and skipped.
void CommonVideoItem::show(LabelExt* label, const std::string& icon, float iconScale) {
    for (LabelExt* const each : {titleLabel_.get(), loadingLabel_.get(), timeLabel_.get()})
        if (each) each->setVisible(each == label);
    icon_->stopAllActions();
    icon_->setSpriteFrame(icon);
    icon_->setScale(iconScale);
}

LabelExt* CommonVideoItem::addText(LabelExt* label, float y) {
    // Applies to each of the three texts, so none of them runs into the icon.
    label->setPerfectWidth(design(options_.width - options_.titleReservedWidth));
    return put(this, label, anchor::middle, {options_.titleOffset, y});
}

void CommonVideoItem::createTimeLabel() {
    timeLabel_ =
        addText(LabelExt::createWithTTF("00:00", kDefaultFontName, design(options_.timeFontSize)), kTimeY);
    applyLook(timeLabel_, kWaiting);
}

void CommonVideoItem::updateTimeLabel(int seconds) {
    if (!timeLabel_) createTimeLabel();
    timeLabel_->setString(CommonUtil::secondsFormatting(seconds, true));
}

float CommonVideoItem::getStatusIconScale() const {
    // A small button sets no status scale, so its loading and waiting icons use 0.8 like the video
    // icon.
    return options_.statusIconScale > 0 ? options_.statusIconScale : options_.iconScale;
}

void CommonVideoItem::setTitleString(const std::string& title) {
    if (title == options_.title) return;
    // Remembered even without a label, as showTitle later makes it from this text.
    options_.title = title;
    if (titleLabel_) titleLabel_->setString(title);
}

// Recolours the title only; the loading and time labels wear the grey look all the time.
void CommonVideoItem::setEnabled(bool enabled) {
    MenuItemSpriteExt::setEnabled(enabled);
    if (!titleLabel_) return;
    const TextLook& look = enabled ? options_.titleLook : kWaiting;
    applyLook(titleLabel_, look);
    // The grey look has a shadow, so a title look without one must take it off when the button is
    // enabled again.
    if (!look.shadow) titleLabel_->disableShadow();
}

// --- Badge ---

void CommonVideoItem::setRemiderEnabled(bool enabled) {
    // Enabling shows nothing by itself: the badge appears with the next updateVideoReminder(true),
    // for example from showTitle. Disabling hides it at once.
    isReminderEnabled_ = enabled;
    if (!enabled) hiddenReminder();
}

void CommonVideoItem::updateVideoReminder(bool isShown) {
    if (isReminderEnabled_) isShown ? showReminder() : hiddenReminder();
}

Vec2 CommonVideoItem::getReminderPosition() {
    // An offset of {25, 20} puts the badge 25 design units left of the upper right corner and 20
    // below it.
    return getContentSize().corner() - design(options_.reminderOffset);
}
