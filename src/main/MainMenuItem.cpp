/*
 * Builds a side button from an EventFace: a picture or an empty group of a given size, on it an
 * optional animation, a title or a clock, and a badge. setFace exchanges the animation and the
 * clock, while updateMenuItem reads the number for the badge and sets the clock going again. The
 * functions in the face are asked anew each time, so the button keeps no copy of the time or the
 * count. Title and clock are made again when the language changes.
 */
#include "main/MainMenuItem.h"

#include "common/Constants.h"
#include "common/EventManager.h"
#include "engine/draw/FrameCache.h"
#include "framework/event/TDEventCenter.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/Tell.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kRestingScale = 0.8f;
constexpr float kTextWidth = 220;
constexpr int kTextZOrder = 1;
constexpr uint32_t kTextColor = 0xb95031ff;
constexpr float kKerning = -0.5f;

constexpr ByLanguage kTitleSize{65,
                                {{kLanguageSimplifiedChinese, 60},
                                 {kLanguageTraditionalChinese, 60},
                                 {kLanguageJapanese, 60},
                                 {kLanguageKorean, 60},
                                 {kLanguageThai, 70},
                                 {kLanguageHindi, 60}}};
constexpr ByLanguage kTitleLift{1,  // points
                                {{kLanguageSimplifiedChinese, 0.5f},
                                 {kLanguageTraditionalChinese, 0},
                                 {kLanguageJapanese, 0},
                                 {kLanguageVietnamese, 0},
                                 {kLanguageThai, 0},
                                 {kLanguageHindi, -2}}};
constexpr ByLanguage kUnitSize{60,
                               {{kLanguageSimplifiedChinese, 50},
                                {kLanguageTraditionalChinese, 50},
                                {kLanguageJapanese, 50},
                                {kLanguageKorean, 50},
                                {kLanguageThai, 65}}};

LabelExt* textOf(const std::string& text, float size) {
    LabelExt* const label = LabelExt::createWithLocalizationTTF(text, design(size));
    label->setLabelColor(kTextColor);
    label->setLetterKerning(kKerning);
    return label;
}

// A name unknown to the frame cache is taken as a file, so a sheet has to be loaded before a
// button uses one of its frames.
Node* pictureOf(const std::string& name) {
    return FrameCache::shared().find(name) ? frame(name) : SpriteExt::create(name);
}

}  // namespace

// --- The time ---

MapItemTimerLabel::MapItemTimerLabel()
    : TimerLabel({.fontSize = 60,
                  .color = kTextColor,
                  .width = design(kTextWidth),
                  .daysY = 1,
                  .daysAndHoursY = 1}) {}

LabelExt* MapItemTimerLabel::createTimeLabel_2(const std::string& text) { return textOf(text, kUnitSize); }

Node* MapItemTimerLabel::createTimeLabel_3(const std::string& text) {
    return TDLabelSpriteFrame::create(text, "MainMenuLayer/Button/Number/");
}

// --- The button ---

MainMenuItem::MainMenuItem() { setOriginalScale(kRestingScale); }

// Gives back the skeleton that the last setFace asked for; each earlier one was given back by the
// setFace that replaced it.
MainMenuItem::~MainMenuItem() {
    if (face_.skeleton) UISpineLoader::sharedInstance()->unload(face_.skeleton);
}

// With a size set, the picture is not looked at: a face of 200 x 180 gets an empty group of that
// size to carry its skeleton. A skeleton that yields no animation makes the whole button fail.
bool MainMenuItem::init(const EventFace& face) {
    Node* const image = face.size == Size::zero ? pictureOf(face.picture) : group(face.size);
    if (!initWithImages(image, nullptr, nullptr, nullptr)) return false;
    setFace(face);
    if (face.skeleton && !animation_) return false;
    updateMenuItem();
    return true;
}

// The old skeleton is unloaded before face_ is overwritten, as its number is known only there. The
// old clock goes first too, because showTimeLabel keeps one that exists and would ignore the new
// options. The image from init stays.
void MainMenuItem::setFace(const EventFace& face) {
    if (animation_) animation_->removeFromParent();
    if (face_.skeleton) UISpineLoader::sharedInstance()->unload(face_.skeleton);
    hiddenTimeLabel();
    face_ = face;
    animation_ = face.skeleton ? UISpineLoader::sharedInstance()->getAnimation(face.skeleton) : nullptr;
    if (animation_) put(this, animation_.get(), anchor::middle)->setAnimation(kAwardAnimation_Idle, true);
    if (face.secondsLeft) showTimeLabel();
}

void MainMenuItem::updateMenuItem() {
    // With 0 seconds left the clock is not started again, since its end leads back to this method.
    if (time_ && getRemainSeconds() != 0) countDown();  // it stops at the end of each event
    // A face without `waiting` leaves badge and wiggling untouched. With it, 3 waiting wiggles if
    // the face wants that, and 0 stops it.
    if (!face_.waiting) return;
    const int waiting = face_.waiting();
    showReminder(waiting);
    setRepeatRemindAction(face_.wiggles && waiting > 0);
}

// --- Title and time ---

void MainMenuItem::showTitleLabel(const std::string& key) {
    if (title_ && key == titleKey_) return;
    hiddenTitleLabel();
    titleKey_ = key;
    title_ = put(this, textOf(text(key), kTitleSize), anchor::bottom, {0, face_.timerY}, kTextZOrder);
    // The lift is in points already, so it is added without design(); the -2 for Hindi lowers the
    // title.
    title_->setPositionY(title_->getPositionY() + kTitleLift);
    title_->setPerfectWidth(design(kTextWidth));
}

// The member is emptied before the label leaves its parent, and the local Ptr holds the label
// until that is done.
void MainMenuItem::hiddenTitleLabel() {
    if (const Ptr<LabelExt> title = std::exchange(title_, nullptr)) title->removeFromParent();
}

void MainMenuItem::showTimeLabel() {
    if (time_) return;
    time_ = face_.timer ? TimerLabel::create(*face_.timer) : MapItemTimerLabel::create();
    put(this, time_.get(), anchor::bottom, {0, face_.timerY}, kTextZOrder);
    countDown();
}

// Needs time_ to be set; both callers see to that.
void MainMenuItem::countDown() {
    time_->countDown([this] { return getRemainSeconds(); },
                     [this] {
                         // timeUpCallback may take the button off the screen, so it is held until
                         // the callback returns. The update comes first: if secondsLeft already
                         // counts towards a next end, say 3600, the clock runs again before the
                         // callback is told.
                         const Ptr<MainMenuItem> held = this;
                         updateMenuItem();
                         tell(timeUpCallback);
                     });
}

void MainMenuItem::hiddenTimeLabel() {
    if (const Ptr<TimerLabel> time = std::exchange(time_, nullptr)) time->removeFromParent();
}

// --- Language ---

void MainMenuItem::onEnter() {
    MenuItemSpriteExt::onEnter();
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventUpdatedLanguage, this,
                                                 [this](TDEvent*) { listenUpdatedLanguage(); });
}

// The listener lives only while the button is on the stage, so a change of language reaches no
// button outside it.
void MainMenuItem::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    MenuItemSpriteExt::onExit();
}

// Text and font size are fixed when a label is made, so both labels are replaced. Each must be
// hidden first, as the show methods return early for one that is still there.
void MainMenuItem::listenUpdatedLanguage() {
    if (title_) {
        hiddenTitleLabel();
        showTitleLabel(titleKey_);
    }
    if (time_) {
        hiddenTimeLabel();
        showTimeLabel();
    }
}
