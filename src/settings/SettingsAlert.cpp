#include "settings/SettingsAlert.h"

#include <algorithm>

#include "data/DataManager.h"
#include "framework/AppConstants.h"
#include "framework/system/TDAppHelper.h"
#include "platform/SoundManager.h"
#include "settings/AboutAlert.h"
#include "settings/LanguagesAlert.h"
#include "settings/MoreGamesAlert.h"
#include "ui/AlertMenuItem.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kSwitchY = 1355, kSwitchPitch = 290, kSwitchScale = 0.95f;
constexpr float kFirstPageY = 1025, kPagePitch = 240;
constexpr float kVersionFontSize = 57;

constexpr TextLook kTipLook{.color = 0xfcf8eeff,
                            .outline = 0xb96318ff,
                            .shadow = 0xb96318ff,
                            .shadowOffset = {0, -4},
                            .shadowBlur = 4};
constexpr float kTipWidth = 400, kTipTextWidth = 700, kTipMargin = 80, kTipHeight = 155;
constexpr Floating kTipWay{.rise = 190, .riseTime = 0.5f, .fadeIn = 0.5f, .hold = 0.8f, .fadeOut = 0.3f};

std::string iconFrame(const char* icon, const char* state) {
    return std::string("SettingsAlert/icon_") + icon + state;
}

void playMusic(bool isOn) {
    if (isOn) SoundManager::playMapBackground(false);
    else SoundEngine::sharedInstance()->stopBackground();
}

}  // namespace

struct SettingsAlert::Setting {
    const char* icon;
    const char* tip;  // with "On" or "Off"
    bool (AppSettings::*isOn)() const;
    void (AppSettings::*set)(bool);
    void (*apply)(bool) = nullptr;  // at once
};

const SettingsAlert::Setting SettingsAlert::kSettings[] = {
    {"music", "Settings.music", &AppSettings::getIsBackgroundSoundOn, &AppSettings::setIsBackgroundSoundOn,
     playMusic},
    {"sounds", "Settings.sounds", &AppSettings::getIsEffectSoundOn, &AppSettings::setIsEffectSoundOn},
    {"hint", "Settings.hints", &AppSettings::getIsHintOn, &AppSettings::setIsHintOn},
    {"vibration", "Settings.vibration", &AppSettings::getIsVibrationOn, &AppSettings::setIsVibrationOn},
};

SettingsAlert::SettingsAlert()
    : AlertBoard([] {
          AlertLook look = card({1531, 1900}, {1445, 1610});
          look.sheets = {"Alert/Settings/SettingsAlert"};
          return look;
      }()) {}

bool SettingsAlert::createView() {
    if (!AlertBoard::createView()) return false;
    updateTitleLabel(text("Settings.title"));
    createSwitches();
    createPages();
    createVersion();
    return true;
}

void SettingsAlert::createSwitches() {
    put(this, stretched("SettingsAlert/bg.png", {1325, 345}), anchor::bottom, {0, kSwitchY});
    const AppSettings* const settings = DataManager::sharedAppSettings();
    float x = -1.5f * kSwitchPitch;
    for (const Setting& setting : kSettings) {
        SwitchMenuItem* const item = SwitchMenuItem::create(
            "SettingsAlert/buttonBg_settings_1.png", "SettingsAlert/buttonBg_settings_2.png",
            iconFrame(setting.icon, "_1.png"), iconFrame(setting.icon, "_2.png"), "SettingsAlert/redline.png",
            [this, &setting](Ref* sender) { switchAction(sender, setting); });
        item->setOriginalScale(kSwitchScale);
        item->switchFlag((settings->*setting.isOn)());
        put(menu_.get(), item, anchor::bottom, {x, kSwitchY});
        x += kSwitchPitch;
    }
}

void SettingsAlert::createPages() {
    const struct {
        const char* title;
        const char* icon;
        std::function<void()> open;
    } pages[] = {
        {"Settings.language", "icon_language", [this] { pushAlert(LanguagesAlert::create()); }},
        {"Settings.contact", "icon_support2", [] { TDAppHelper::showContactEmail(); }},
        {"Settings.about", "icon_about", [this] { pushAlert(AboutAlert::create(false)); }},
        {"Settings.MoreGames", "icon_moregames", [this] { pushAlert(MoreGamesAlert::create()); }},
    };
    float y = kFirstPageY;
    for (const auto& page : pages) {
        const std::string icon = std::string("SettingsAlert/") + page.icon + ".png";
        put(menu_.get(), SettingsAlertMenuItem::create(icon, page.title, onClick(page.open)), anchor::bottom,
            {0, y});
        y -= kPagePitch;
    }
}

void SettingsAlert::createVersion() {
    LabelExt* const version =
        LabelExt::createWithTTF("V" + TDAppHelper::appVersion(), kDefaultFontName, design(kVersionFontSize));
    version->setTextColor(kInfoLabelColor4B);
    put(this, version, anchor::bottomRight, {-110, 130})->setAnchorPoint(anchor::right);
}

void SettingsAlert::switchAction(Ref* sender, const Setting& setting) {
    playEffect(kSoundButtonClick);
    AppSettings* const settings = DataManager::sharedAppSettings();
    const bool isOn = !(settings->*setting.isOn)();
    (settings->*setting.set)(isOn);
    if (setting.apply) setting.apply(isOn);
    if (auto* const item = dynamic_cast<SwitchMenuItem*>(sender)) item->switchFlag(isOn);
    showTip(std::string(setting.tip) + (isOn ? "On" : "Off"));
}

void SettingsAlert::showTip(const std::string& tip) {
    if (tip_) tip_->removeFromParent();
    LabelExt* const words = label(text(tip), kTipLook, {kTipTextWidth});
    const float width = words->getContentSize().width * words->getScaleX() * kDesignScale + kTipMargin;
    tip_ = stretched("SettingsAlert/tipBg.png", {std::max(kTipWidth, width), kTipHeight});
    put(tip_.get(), words, anchor::middle, {0, 10});
    put(this, tip_.get(), anchor::middle, {}, 200);
    floatAway(tip_, {0, 350}, kTipWay);
}

void SettingsAlert::listenUpdatedLanguage(TDEvent*) { updateTitleLabel(text("Settings.title"), true); }
