#include "app/GameApplication.h"

#include "app/SplashLayer.h"
#include "common/BuildSettings.h"
#include "common/Constants.h"
#include "common/EventManager.h"
#include "common/FitResolution.h"
#include "common/Texts.h"
#include "data/DataManager.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Image.h"
#include "engine/java/JavaBridge.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "framework/coding/SaveSet.h"
#include "framework/date/TDDateOnline.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/resolution/TDResolutionManager.h"
#include "framework/system/TDAppHelper.h"
#include "platform/AppData.h"
#include "platform/SoundEngine.h"
#include "ui/TDShaders.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr double kFrameInterval = 1.0 / 60;

// The text keys of a notification; an empty one means that it has no such text.
struct NotificationText {
    NotificationID id;
    const char *title, *message;
};
constexpr NotificationText kNotificationTexts[] = {
    {1, "", "LivesRefilled.message"},
    {2, "", "DailyBonus.message"},
    {3, "", "DailyBonusForget.message"},
    {4, "BoatRaceStart.title", "BoatRaceStart.message"},
    {5, "BalloonRaceStart.title", "BalloonRaceStart.message"},
    {6, "", "EnergyRefilled.message"},
};

std::string notificationText(NotificationID id, const char* NotificationText::*key) {
    for (const NotificationText& entry : kNotificationTexts)
        if (entry.id == id && *(entry.*key)) return text(entry.*key, kNotificationTextFile);
    return {};
}

}  // namespace

GameApplication::~GameApplication() { SoundEngine::end(); }

bool GameApplication::applicationDidFinishLaunching() {
    TDAppHelper::didStartGame();
    Director& director = Director::shared();
    if (!director.getView()) director.setView(View::create("Velmorrand"));
    director.setShowStatistics(false);
    director.setFrameInterval(kFrameInterval);
    Image::setCompressedPicturesPremultiplied(true);
    if (kTextureEncryption) Image::setCompressedPicturesKey(kTextureKey);
    Graphics::setProgramRebuilder([] { TDShaders::getInstance()->reloadShader(); });
    setSupportLanguage();
    setSupportResolutions();
    fitResolution();
    director.runWithScene(SplashLayer::scene(testMode_));
    return true;
}

void GameApplication::applicationDidEnterBackground() {
    Director::shared().pause();
    DataManager::saveDataManager();
    SoundEngine::appResignActive();
    EventManager::postEventAppDidEnterBackground();
    SaveSet::finish();  // the system may end the app from now on
}

void GameApplication::applicationWillEnterForeground() {
    Director::shared().resume();
    SoundEngine::appResumeActvie();
    EventManager::postEventAppWillEnterForeground();
    // The network may have come back meanwhile: this waits for no pause.
    if (!TDDateOnline::isUpdated()) TDDateOnline::updateServerTime(kServerTimeTimeout);
}

void GameApplication::applicationWillResignActive() { SoundEngine::appResignActive(); }
void GameApplication::applicationDidBecomeActive() { SoundEngine::appResumeActvie(); }
void GameApplication::frameDidEnd() { DataManager::frameDidEnd(); }

void GameApplication::setSupportLanguage() {
    TDLanguageManager::sharedInstance()->setSupportLanguage(TDLanguageManager::getGameLanguages());
}

void GameApplication::setSupportResolutions() {
    TDResolutionManager::sharedInstance()->setSupportResolutions(
        {TDResolution::create(kResolution720x1280), TDResolution::create(kResolution1080x1920)});
}

bool GameApplication::scheduleNotifications() {
    NotificationManager::cancelAllNotifications();
    return AppData::shared()->getAppSettings()->getIsNotificaionOn();
}

void GameApplication::scheduleNotification(double seconds, NotificationID id) {
    NotificationManager::scheduleNotification(TDDate::createWithSecondsSinceNow(seconds), id,
                                              getNotificationMessage(id), getNotificationTitle(id), false);
}

std::string GameApplication::getNotificationTitle(NotificationID id) {
    return notificationText(id, &NotificationText::title);
}
std::string GameApplication::getNotificationMessage(NotificationID id) {
    return notificationText(id, &NotificationText::message);
}

extern "C" JNIEXPORT jboolean JNICALL
Java_notification_TDNotificationManager_jniScheduleNotification(JNIEnv*, jclass) {
    auto* application = dynamic_cast<GameApplication*>(Application::current());
    return application && application->scheduleNotifications();
}
