#include <set>

#include "common/EventManager.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/player/EnergyData.h"
#include "data/player/ProfileData.h"
#include "engine/scene/Scene.h"
#include "engine/text/EditBox.h"
#include "platform/SoundEngine.h"
#include "platform/SoundManager.h"
#include "player/Find.h"
#include "restaurant/RestaurantLayer.h"
#include "settings/EditProfileAlert.h"
#include "settings/LanguagesAlert.h"
#include "settings/PersonalizedAdsAlert.h"
#include "settings/QuitGameAlert.h"
#include "settings/SettingsAlert.h"
#include "settings/UpdateAlerts.h"
#include "support/GameFixture.h"
#include "ui/AlertMenuItem.h"
#include "ui/LoadingTransitionScene.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class SettingsTest : public GameFixture {
protected:
    void SetUp() override {
        DataManager::forget();
        GameFixture::SetUp();
    }
    void TearDown() override {
        TDLanguageManager::sharedInstance()->setCurrentGameLanguage(kLanguageEnglish);
        GameFixture::TearDown();
        DataManager::forget();
    }

    static bool shows(Node* alert, const std::string& words) {
        for (const Label* const label : find<Label>(alert))
            if (label->getString() == words) return true;
        return false;
    }
    static std::multiset<std::string> textsOn(Node* node) {
        std::multiset<std::string> texts;
        for (const Label* const label : find<Label>(node))
            if (label->isVisibleWithAncestors()) texts.insert(label->getString());
        return texts;
    }
    static void chooseLanguage(TDLanguageType language) {
        const Ptr<LanguagesAlert> languages = LanguagesAlert::create();
        for (LanguageMenuItem* const item : find<LanguageMenuItem>(languages))
            if (item->getLanguageType() == language) item->activate();
    }
};

TEST_F(SettingsTest, SwitchesChangeTheSettingsAndNameTheirNewState) {
    AppSettings* const settings = DataManager::sharedAppSettings();
    SoundManager::playMapBackground(false);
    const auto alert = open(SettingsAlert::create());
    const auto switches = find<SwitchMenuItem>(alert);
    ASSERT_EQ(switches.size(), 4);
    const struct {
        bool (AppSettings::*isOn)() const;
        const char* off;
        const char* on;
    } cases[] = {{&AppSettings::getIsBackgroundSoundOn, "Settings.musicOff", "Settings.musicOn"},
                 {&AppSettings::getIsEffectSoundOn, "Settings.soundsOff", "Settings.soundsOn"},
                 {&AppSettings::getIsHintOn, "Settings.hintsOff", "Settings.hintsOn"},
                 {&AppSettings::getIsVibrationOn, "Settings.vibrationOff", "Settings.vibrationOn"}};
    for (int i = 0; i < 4; ++i) {
        const auto isOn = cases[i].isOn;
        switches[i]->activate();
        EXPECT_FALSE((settings->*isOn)());
        EXPECT_TRUE(shows(alert, text(cases[i].off)));
        if (i == 0) {
            EXPECT_FALSE(SoundEngine::sharedInstance()->isPlayingBackground());
        }
        switches[i]->activate();
        EXPECT_TRUE((settings->*isOn)());
        EXPECT_TRUE(shows(alert, text(cases[i].on)));
        EXPECT_FALSE(shows(alert, text(cases[i].off)));
    }
}

TEST_F(SettingsTest, ALanguageReachesTheWindowBelowAndIsRemembered) {
    const auto settings = open(SettingsAlert::create());
    const Ptr<LanguagesAlert> languages = LanguagesAlert::create();
    settings->pushAlert(languages);
    ASSERT_TRUE(until([&] { return languages->isEnabled(); }, 2));
    const std::string english = text("Settings.title");
    for (LanguageMenuItem* const item : find<LanguageMenuItem>(languages))
        if (item->getLanguageType() == kLanguageGerman) item->activate();
    EXPECT_EQ(DataManager::sharedAppSettings()->getLanguageSetting(), kLanguageGerman);
    EXPECT_NE(text("Settings.title"), english);
    EXPECT_TRUE(shows(settings, text("Settings.title")));
    EXPECT_TRUE(shows(settings, text("Settings.language")));
    EXPECT_TRUE(shows(languages, text("Language.title")));
    languages->dismissAlert();
    EXPECT_TRUE(until([&] { return settings->isEnabled(); }, 3));
}

TEST_F(SettingsTest, TwoQuickTapsCloseOneWindow) {
    const auto settings = open(SettingsAlert::create());
    const Node* const button = find<MenuItemSpriteExt>(settings).first();
    const Ptr<LanguagesAlert> languages = LanguagesAlert::create();
    settings->pushAlert(languages);
    ASSERT_TRUE(until([&] { return languages->isEnabled(); }, 2));
    languages->dismissAlert();
    ASSERT_TRUE(until([&] { return !languages->getParent(); }, 2));
    tap(button);
    EXPECT_FALSE(settings->isDidDismiss()) << "it still slides back";
    ASSERT_TRUE(until([&] { return settings->isEnabled(); }, 2));
    tap(button);
    EXPECT_TRUE(settings->isDidDismiss());
}

TEST_F(SettingsTest, ALanguageReachesTheHomeSceneBelowItsWindows) {
    latePlayer();
    for (const MergeGuideID guide :
         {kGuideKitchen, kGuideStore})  // no guide runs while the settings are open
        DataManager::currentMergeData()->getGuideManager()->didFinishGuide(guide);
    const auto enterHome = [] {  // and closes what opens by itself
        Director::shared().replaceScene(
            LoadingTransitionScene::create(RestaurantLayer::scene(kLayerTypeNone, false), true));
        for (int second = 0; second < 10; ++second) {
            wait(1);
            for (AlertBoard* const alert : find<AlertBoard>(Director::shared().getRunningScene()))
                alert->dismissAlert();
        }
        return Director::shared().getRunningScene();
    };
    Scene* const home = enterHome();
    const std::multiset<std::string> english = textsOn(home);
    chooseLanguage(kLanguageGerman);
    wait(1);
    const std::multiset<std::string> changed = textsOn(home);
    EXPECT_NE(changed, english);
    EXPECT_EQ(changed, textsOn(enterHome())) << "as a scene that is built in this language";
}

TEST_F(SettingsTest, WhatWasChosenIsThereAfterARestart) {
    const auto settings = open(SettingsAlert::create());
    for (SwitchMenuItem* const item : find<SwitchMenuItem>(settings)) item->activate();
    chooseLanguage(kLanguageThai);
    const auto profile = open(EditProfileAlert::create(EditProfileAlert::kAvatars));
    EditBox* const name = find<EditBox>(profile).first();
    name->openKeyboard();
    name->setString("Mira");
    tap(Vec2{5, 5});
    wait(1);
    tap(find<MenuItemSpriteExt>(find<TDTableLayer>(profile).first()->cellForRow(0))[2]);
    tap(find<PositiveAlertMenuItem>(profile).first());

    leaveApp();  // where the system may end it
    comeBack();
    DataManager::forget();
    const AppSettings& kept = *DataManager::sharedAppSettings();
    EXPECT_FALSE(kept.getIsBackgroundSoundOn() || kept.getIsEffectSoundOn() || kept.getIsHintOn() ||
                 kept.getIsVibrationOn());
    EXPECT_EQ(kept.getLanguageSetting(), kLanguageThai);
    EXPECT_EQ(DataManager::currentUser()->getProfileData()->getUserName(), "Mira");
    EXPECT_EQ(DataManager::currentUser()->getProfileData()->getAvatarID(), 3);
}

TEST_F(SettingsTest, TheNameStaysWhenTheWindowGoesWhileItIsEdited) {
    ProfileData* const profile = DataManager::currentUser()->getProfileData();
    const auto alert = open(EditProfileAlert::create(EditProfileAlert::kAvatars));
    EditBox* const box = find<EditBox>(alert).first();
    box->openKeyboard();
    ASSERT_TRUE(box->isEditing());
    EXPECT_FALSE(alert->isEnabled());
    box->setString("Mira");
    alert->removeFromParent();
    EXPECT_EQ(profile->getUserName(), "Mira");
}

TEST_F(SettingsTest, AFrameIsWornOnceItIsConfirmed) {
    ProfileData* const profile = DataManager::currentUser()->getProfileData();
    const auto alert = open(EditProfileAlert::create(EditProfileAlert::kFrames));
    find<TDTableLayer>(alert).first()->scrollRowToTop(0, false);
    frame();
    const auto tiles = find<MenuItemSpriteExt>(find<TDTableLayer>(alert).first()->cellForRow(0));
    ASSERT_EQ(tiles.size(), 4);
    tap(tiles[2]);
    EXPECT_NE(profile->getFrameID(), 3);
    tap(find<PositiveAlertMenuItem>(alert).first());
    EXPECT_EQ(profile->getFrameID(), 3);
    EXPECT_TRUE(isClosed());
}

TEST_F(SettingsTest, AnUpdateIsRewardedOnceAndOnlyByItsButton) {
    EnergyData* const energy = DataManager::currentUser()->getEnergyData();
    const int before = energy->getEnergys();
    const auto alert = open(UpdateRewardAlert::create());
    alert->onKeyBackClicked();
    EXPECT_FALSE(alert->isDidDismiss());
    MenuItemSpriteExt* const claim = find<MenuItemSpriteExt>(alert).first();
    tap(claim);
    tap(claim);
    EXPECT_EQ(energy->getEnergys(), before + 50);
    EXPECT_TRUE(isClosed());
}

}  // namespace
