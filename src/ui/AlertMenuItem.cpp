/*
 * Builds the titled buttons of windows from constant tables, one for each kind, that hold
 * pictures, sizes and numbers by language. A kind hands its table to the base class, whose
 * initWithTitle makes the pictures, then the icon, then the title label, and last sets the text;
 * the order matters because the label's place and width depend on the icon. A change of language
 * goes through the last two steps again, with the title kept as it was given. The button listens
 * for that change only while it is on stage. The switch and the countdown stand beside this family
 * and take nothing from the tables.
 */
#include "ui/AlertMenuItem.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "common/EventManager.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/Program.h"
#include "framework/event/TDEventCenter.h"
#include "ui/Scale9SpriteExt.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// Without `size` the frames keep their own size. In the numbers by language the first is for
// languages not listed: a German title has size 120 and lift 15, a Thai one 130 and 10. Fields
// must stay in the order in which AlertItemLook declares them, or the initializer doesn't compile.
constexpr AlertItemLook kPlain{
    .normal = "Common/buttonBg_1_1.png",
    .selected = "Common/buttonBg_1_2.png",
    .fontSize = {120,
                 {{kLanguageSimplifiedChinese, 110},
                  {kLanguageTraditionalChinese, 110},
                  {kLanguageJapanese, 110},
                  {kLanguageKorean, 110},
                  {kLanguageHindi, 110},
                  {kLanguageVietnamese, 100},
                  {kLanguageIndonesian, 100},
                  {kLanguageThai, 130}}},
    .lift = {15,
             {{kLanguageSimplifiedChinese, 5},
              {kLanguageTraditionalChinese, 5},
              {kLanguageJapanese, 5},
              {kLanguageKorean, 5},
              {kLanguageVietnamese, 5},
              {kLanguageThai, 10},
              {kLanguageHindi, 0}}},
    .lineSpacing = {-30, {{kLanguageThai, -50}}},
    .fit = {670, 210},
    .shadowDrop = 6,
    .outlineWidth = 6,
};

// Without an icon the title may be 470 wide around the middle. With one it is centred 370 from the
// left edge and may be 380 wide, so it spans 180 to 560 of the 635 and leaves the icon at 120
// free. A height of 0 in `fit` sets no limit.
constexpr AlertItemLook kPositive{
    .normal = "Common/buttonBg_7_1.png",
    .selected = "Common/buttonBg_7_2.png",
    .size = {635, 242},
    .centre = {110, 110, 20, 20},
    .fontSize = {100,
                 {{kLanguageSimplifiedChinese, 95},
                  {kLanguageTraditionalChinese, 95},
                  {kLanguageJapanese, 95},
                  {kLanguageKorean, 95},
                  {kLanguageVietnamese, 95},
                  {kLanguageThai, 110}}},
    .lift = {10,
             {{kLanguageSimplifiedChinese, 3},
              {kLanguageTraditionalChinese, 3},
              {kLanguageJapanese, 3},
              {kLanguageKorean, 3},
              {kLanguageVietnamese, 3},
              {kLanguageThai, 5},
              {kLanguageHindi, 0}}},
    .fit = {470, 0},
    .titleX = 370,
    .fitWithIcon = 380,
    .iconX = 120,
};

// Starts as a copy of kPositive, so what isn't set here, such as the pictures and the lift,
// changes along with it. A title of 600 in a width of 780 leaves 90 on either side.
constexpr AlertItemLook kBig = [] {
    AlertItemLook look = kPositive;
    look.size = {780, 242};
    look.bounces = false;
    look.fontSize = 120;
    look.fit = {600, 0};
    look.shadowDrop = look.outlineWidth = 3;
    return look;
}();

// Only pictures and colours differ; a change to the measures of kPositive reaches the red button
// too.
constexpr AlertItemLook kNegative = [] {
    AlertItemLook look = kPositive;
    look.normal = "Common/buttonBg_3_1.png";
    look.selected = "Common/buttonBg_3_2.png";
    look.outline = look.shadow = kRedItemTitleShadowColor;
    return look;
}();

// Font sizes go down to 65 for Russian, and line spacing is set by language as well, for titles
// that wrap. There are no icon measures, as createWithTitle of this kind takes no icon.
constexpr AlertItemLook kPrivacy{
    .normal = "Common/buttonBg_7_1.png",
    .selected = "Common/buttonBg_7_2.png",
    .size = {635, 242},
    .centre = {110, 50, 20, 50},
    .fontSize = {90,
                 {{kLanguageSimplifiedChinese, 95},
                  {kLanguageTraditionalChinese, 95},
                  {kLanguageJapanese, 95},
                  {kLanguageKorean, 95},
                  {kLanguageVietnamese, 70},
                  {kLanguageRussian, 65},
                  {kLanguagePortuguese, 70},
                  {kLanguageGerman, 70},
                  {kLanguageSpanish, 70},
                  {kLanguageItalian, 70},
                  {kLanguageFrench, 70},
                  {kLanguageIndonesian, 70},
                  {kLanguageThai, 80}}},
    .lift = {10,
             {{kLanguageSimplifiedChinese, 3},
              {kLanguageTraditionalChinese, 3},
              {kLanguageJapanese, 3},
              {kLanguageKorean, 3},
              {kLanguageVietnamese, 5},
              {kLanguageThai, 6},
              {kLanguageHindi, 0}}},
    .lineSpacing = {-12,
                    {{kLanguageJapanese, -40},
                     {kLanguageVietnamese, -25},
                     {kLanguageGerman, -16},
                     {kLanguageIndonesian, -15},
                     {kLanguageThai, -20}}},
    .fit = {470, 0},
    .outline = kGreenItemTitleShadowColor,
};

// The title begins at 250 and may run 740 to the right, up to 990 of 1035. There is no `fit`: a
// width limit applies only with an icon.
constexpr AlertItemLook kSettings{
    .normal = "Common/buttonBg_7_1.png",
    .selected = "Common/buttonBg_7_2.png",
    .size = {1035, 242},
    .centre = {110, 50, 20, 50},
    .bounces = false,
    .fontSize = {90,
                 {{kLanguageGerman, 85},
                  {kLanguageSimplifiedChinese, 100},
                  {kLanguageTraditionalChinese, 100},
                  {kLanguageKorean, 95},
                  {kLanguageVietnamese, 85},
                  {kLanguageTurkish, 88},
                  {kLanguageThai, 110},
                  {kLanguageHindi, 80},
                  {kLanguageIndonesian, 82}}},
    .lift = {10,
             {{kLanguageSimplifiedChinese, 3},
              {kLanguageTraditionalChinese, 3},
              {kLanguageJapanese, 3},
              {kLanguageKorean, 3},
              {kLanguageVietnamese, 3},
              {kLanguageThai, 12},
              {kLanguageHindi, 0},
              {kLanguageIndonesian, 0}}},
    .lineSpacing = {0,
                    {{kLanguageRussian, -12 * kDesignScale},
                     {kLanguageSpanish, -10 * kDesignScale},
                     {kLanguageThai, -12 * kDesignScale}}},
    .titleX = 250,
    .fitWithIcon = 740,
    .iconX = 140,
    .startsAtTitleX = true,
};

constexpr const char* kCountdownFrames = "Common/CountdownNumber/";
constexpr float kCountdownY = 145;

// Null or a node that is no Sprite is passed over, so callers needn't check whether there is an
// icon. A null program takes the grey away again.
void setGrey(Node* node, bool isGrey) {
    if (auto* const sprite = dynamic_cast<Sprite*>(node))
        sprite->setProgram(isGrey ? Program::grey() : nullptr);
}

// T needs a constructor without arguments; each kind names its table there.
template <class T>
T* createItem(const std::string& title, const MenuItem::Callback& callback, const std::string& icon = {}) {
    return createWith<T>([&](T& item) { return item.initWithTitle(title, callback, icon); });
}

}  // namespace

// Can't go through createItem, because the base class has to be told its table.
AlertMenuItem* AlertMenuItem::createWithTitle(const std::string& title, const Callback& callback) {
    const Ptr<AlertMenuItem> item = make<AlertMenuItem>(kPlain);
    return item->initWithTitle(title, callback) ? pooled(item) : nullptr;
}

// Keeps a reference, not a copy: the table must outlive the button, as the constants above do.
AlertMenuItem::AlertMenuItem(const AlertItemLook& look) : look_(look) {}

bool AlertMenuItem::initWithTitle(const std::string& title, const Callback& callback,
                                  const std::string& icon) {
    // No picture for the disabled state is given; setEnabled greys the normal one instead.
    if (!initWithImages(getNormalSprite(), getSelectedSprite(), nullptr, callback)) return false;
    // Must come before createTitleLabel, which looks at icon_ to choose the title's place and
    // width.
    if (!icon.empty()) icon_ = put(this, frame(icon), anchor::left, {look_.iconX, 0});
    setRepeatBonuceAction(look_.bounces);
    createTitleLabel();
    updateTitle(title);
    return true;
}

// Makes a new node at each call, so the normal and the selected picture never share one.
Node* AlertMenuItem::background(const char* name) const {
    if (look_.size == Size::zero) return frame(name);
    Scale9SpriteExt* const sprite = Scale9SpriteExt::createWithSpriteFrameName(name, design(look_.centre));
    sprite->setPreferredSize(design(look_.size));
    return sprite;
}

// Makes an empty label, so updateTitle has to follow. Font size, lift and line spacing depend on
// the language, which is why a new label replaces the old one.
void AlertMenuItem::createTitleLabel() {
    if (titleLabel_) titleLabel_->removeFromParent();
    LabelExt* const title = LabelExt::createWithLocalizationTTF("", design(look_.fontSize));
    const float width = icon_ ? look_.fitWithIcon : look_.fit.width;
    titleLabel_ =
        put(this, title, icon_ ? anchor::left : anchor::middle, {icon_ ? look_.titleX : 0, look_.lift});
    // With the anchor at its left edge the title grows to the right from titleX; otherwise it
    // spreads evenly around its place.
    if (look_.startsAtTitleX) title->setAnchorPoint(anchor::left);
    else title->setAlignment(TextHAlignment::Center, TextVAlignment::Top);
    title->setLineKerning(design(look_.lineSpacing));
    if (width > 0) title->setPerfectWidth(design(width));
    if (look_.fit.height > 0) title->setPerfectHeight(design(look_.fit.height));
    // Shadow and outline went with the old label; this brings them back to match the button's
    // present state.
    setTitleEnabled(isEnabled());
}

void AlertMenuItem::updateTitle(const std::string& title) {
    // Keeps the title as given, not the text found for it, so that a key can be looked up again in
    // another language. The argument may be title_ itself.
    title_ = title;
    // SettingsAlertMenuItem gets here from its constructor, before there is a label.
    if (!titleLabel_) return;
    const std::string found = followsLanguage_ ? text(title) : title;
    // A key without a text is shown itself rather than an empty button.
    titleLabel_->setString(found.empty() ? title : found);
}

void AlertMenuItem::setTitleEnabled(bool enabled) {
    if (!titleLabel_) return;
    titleLabel_->enableShadow(enabled ? look_.shadow : kDisableTitleShadowColor,
                              design(Size{0, -look_.shadowDrop}));
    titleLabel_->enableOutline(enabled ? look_.outline : kDisableTitleOutlineColor,
                               design(look_.outlineWidth));
}

void AlertMenuItem::setEnabled(bool enabled) {
    MenuItemSpriteExt::setEnabled(enabled);
    setGrey(getNormalImage(), !enabled);
    setGrey(icon_, !enabled);
    setTitleEnabled(enabled);
}

// --- Language ---

void AlertMenuItem::enableListenUpdatedLanguage() {
    // A second call must not add a second listener.
    if (followsLanguage_) return;
    followsLanguage_ = true;
    // Off stage, onEnter does this later.
    if (isRunning()) listen();
    // The title has been shown literally until now; from here on it is read as a key.
    updateTitle(title_);
}

void AlertMenuItem::disableListenUpdatedLanguage() {
    // With the flag down onEnter won't listen again. The text on show stays until the next
    // updateTitle.
    followsLanguage_ = false;
    TDEventCenter::sharedInstance()->removeListener(this);
}

// The listener holds a bare `this`, so it has to be removed before the button goes; onExit does
// that.
void AlertMenuItem::listen() {
    TDEventCenter::sharedInstance()->addListener(EventManager::kEventUpdatedLanguage, this,
                                                 [this](TDEvent*) { listenUpdatedLanguage(); });
}

void AlertMenuItem::listenUpdatedLanguage() {
    createTitleLabel();
    updateTitle(title_);
}

void AlertMenuItem::onEnter() {
    MenuItemSpriteExt::onEnter();
    // Pairs with onExit: each stay on stage adds the listener once and removes it once.
    if (followsLanguage_) listen();
}

void AlertMenuItem::onExit() {
    if (followsLanguage_) TDEventCenter::sharedInstance()->removeListener(this);
    MenuItemSpriteExt::onExit();
}

// --- Kinds ---

PositiveAlertMenuItem::PositiveAlertMenuItem() : AlertMenuItem(kPositive) {}

PositiveAlertMenuItem* PositiveAlertMenuItem::createWithTitle(const std::string& title,
                                                              const std::string& icon,
                                                              const Callback& callback) {
    return createItem<PositiveAlertMenuItem>(title, callback, icon);
}

BigAlertMenuItem::BigAlertMenuItem() : AlertMenuItem(kBig) {}

BigAlertMenuItem* BigAlertMenuItem::createWithTitle(const std::string& title, const Callback& callback) {
    return createItem<BigAlertMenuItem>(title, callback);
}

NegativeAlertMenuItem::NegativeAlertMenuItem() : AlertMenuItem(kNegative) {}

NegativeAlertMenuItem* NegativeAlertMenuItem::createWithTitle(const std::string& title,
                                                              const std::string& icon,
                                                              const Callback& callback) {
    return createItem<NegativeAlertMenuItem>(title, callback, icon);
}

PrivacyAlertMenuItem::PrivacyAlertMenuItem() : AlertMenuItem(kPrivacy) {}

PrivacyAlertMenuItem* PrivacyAlertMenuItem::createWithTitle(const std::string& title,
                                                            const Callback& callback) {
    return createItem<PrivacyAlertMenuItem>(title, callback);
}

// Switched on before initWithTitle, so that its first updateTitle already looks the key up.
// Nothing is on stage yet, so listening itself waits for onEnter.
SettingsAlertMenuItem::SettingsAlertMenuItem() : AlertMenuItem(kSettings) { enableListenUpdatedLanguage(); }

SettingsAlertMenuItem* SettingsAlertMenuItem::create(const std::string& icon, const std::string& titleKey,
                                                     const Callback& callback) {
    return createItem<SettingsAlertMenuItem>(titleKey, callback, icon);
}

// --- Switch ---

SwitchMenuItem* SwitchMenuItem::create(const std::string& normalFrame, const std::string& selectedFrame,
                                       const std::string& onIcon, const std::string& offIcon,
                                       const std::string& offOverlay, const Callback& callback) {
    return createWith<SwitchMenuItem>([&](SwitchMenuItem& item) {
        // switchFlag below reads both names and the overlay, so all three are set before it.
        item.onIcon_ = onIcon;
        item.offIcon_ = offIcon;
        if (!item.initWithImages(frame(normalFrame), frame(selectedFrame), nullptr, callback)) return false;
        // Order 1 keeps it above the icon, which switchFlag adds afterwards.
        item.overlay_ = put(&item, frame(offOverlay), anchor::middle, {}, 1);
        item.switchFlag(true);
        return true;
    });
}

void SwitchMenuItem::switchFlag(bool isOn) {
    overlay_->setVisible(!isOn);
    SpriteFrame* const shown = FrameCache::shared().find(isOn ? onIcon_ : offIcon_);
    // If the frame isn't found the former icon stays, though the overlay has already changed.
    if (!shown) return;
    // The icon is made once, at the first call; later calls only exchange its frame.
    if (icon_) icon_->setSpriteFrame(shown);
    else icon_ = put(this, SpriteExt::createWithSpriteFrame(shown), anchor::middle);
}

// --- Countdown ---

CountdownMenuItem* CountdownMenuItem::create() {
    return createWith<CountdownMenuItem>([](CountdownMenuItem& item) {
        SpriteExt* const background = frame("Common/buttonBg_1_1.png");
        // Greyed by hand, since this class doesn't have the setEnabled of AlertMenuItem that would
        // do it.
        setGrey(background, true);
        if (!item.initWithImages(background, nullptr, nullptr, nullptr)) return false;
        item.digits_ =
            put(&item, TDLabelSpriteFrame::create("", kCountdownFrames), anchor::bottom, {0, kCountdownY});
        item.setEnabled(false);
        return true;
    });
}

void CountdownMenuItem::updateTimerLabel(int seconds, bool canBeShort) {
    // A time that has run out stays at zero: -3 is shown as 0.
    digits_->setString(CommonUtil::secondsFormatting(std::max(seconds, 0), canBeShort));
}
