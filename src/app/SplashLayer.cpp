#include "app/SplashLayer.h"

#include <algorithm>

#include "common/Times.h"
#include "data/Current.h"
#include "data/events/AdData.h"
#include "data/player/ABTestData.h"
#include "debug/TestLayer.h"
#include "engine/action/Composite.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/TextureCache.h"
#include "engine/scene/Director.h"
#include "engine/scene/Transition.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/resolution/TDResolutionManager.h"
#include "platform/AdManager.h"
#include "platform/FirebaseConfig.h"
#include "platform/IAPManager.h"
#include "platform/NetworkManager.h"
#include "platform/SoundManager.h"
#include "platform/TAManager.h"
#include "restaurant/RestaurantLayer.h"
#include "ui/LoadingTransitionScene.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kLogo = "Logo/Logo.png";
constexpr float kBootDelay = 0.01f;  // the logo is drawn first
constexpr float kFade = 0.5f;
constexpr double kShortestStay = 1;  // seconds
constexpr IAPSystemAlert kSystemAlertMode = 2;
constexpr UserGroup kUsualGroup = 1, kUnlockedGroup = 3;

}  // namespace

Scene* SplashLayer::scene(bool testMode) {
    Scene* scene = Scene::create();
    if (SplashLayer* layer = create(testMode)) scene->addChild(layer);
    return scene;
}

bool SplashLayer::init(bool testMode) {
    if (!Layer::init()) return false;
    testMode_ = testMode;
    const Vec2 centre = Director::shared().getWinSize().corner() / 2;

    ColorLayer* white = ColorLayer::create(Color4());
    white->ignoreAnchorForPosition(false);
    white->setPosition(centre);
    addChild(white);

    // The logo keeps its share of the screen in every art class.
    if (Sprite* logo = Sprite::create(kLogo)) {
        const TDDefinitionType definition = TDResolutionManager::sharedInstance()->getDefinition();
        logo->setPosition(centre);
        logo->setScale(TDResolution::getPortraitWidth(definition) /
                       TDResolution::getPortraitWidth(kDefinition1080));
        addChild(logo);
    }
    TextureCache::shared().remove(kLogo);  // nobody shows it again
    return true;
}

void SplashLayer::onEnterTransitionDidFinish() {
    Layer::onEnterTransitionDidFinish();
    scheduleOnce(&SplashLayer::loadGame, kBootDelay);
}

// What the game needs before its first scene, in this order.
void SplashLayer::loadGame(float) {
    const double start = deviceTime();
    DataManager::loadGame();
    DataManager::applicationLaunched();
    SoundManager::preloadSoundEffects();
    if (const TDLanguageType language = DataManager::sharedAppSettings()->getLanguageSetting())
        TDLanguageManager::sharedInstance()->setCurrentGameLanguage(language);
    startServices();
    reportLaunch();
    FirebaseManager::init();
    FirebaseConfig::updateConfig();
    checkUserGroup();

    const double elapsed = std::max(deviceTime() - start, 0.0);
    if (elapsed >= kShortestStay) return enterGame();
    runAction(after(kShortestStay - elapsed, [this] { enterGame(); }));
}

void SplashLayer::startServices() {
    if (current::ads().isAdEnabled() && FirebaseConfig::didUpdateAdMediationConfig()) AdManager::init();
    IAPManager* const shop = IAPManager::sharedInstance();
    shop->init();
    shop->setSystemAlert(kSystemAlertMode);
    shop->updateAllPrices();
    NetworkManager::init();
    askForServerTime();
}

void SplashLayer::reportLaunch() {
    UserData& user = *DataManager::currentUser();
    TAManager::appLaunch(DataManager::sharedAppInfo()->isFirstLaunch(),
                         TDLanguageManager::currentGameLanguage(), user.getOrderLevel(), user.getDiamonds());
    ABTestData* const tests = user.getABTestData();
    TAManager::abTest1(tests->getABTest1());
    TAManager::abTest2(tests->getABTest2());
    TAManager::abTest3(tests->getABTest3());
}

// Settled once for each installation.
void SplashLayer::checkUserGroup() {
    AppInfo* const info = DataManager::sharedAppInfo();
    if (info->getUserGroup() != 0) return;
    info->setUserGroup(InAppEvent::getUserGroup());
    if (info->getUserGroup() == 0) info->setUserGroup(kUsualGroup);
    const UserGroup group = info->getUserGroup();
    if (group != kUsualGroup)
        TAManager::setUserPropertyOnceInt(TAUserProperty::kUserPropertyNameUserGroup, group);
    if (group == kUnlockedGroup) {
        DataManager::currentUser()->setMainLayerType(kLayerTypeRestaurant);
        current::merge().unlock();
    }
}

void SplashLayer::enterGame() {
    Director::shared().replaceScene(
        testMode_ ? static_cast<Scene*>(FadeTransition::create(kFade, TestLayer::scene()))
                  : LoadingTransitionScene::create(RestaurantLayer::scene(kLayerTypeNone, false), true));
}
