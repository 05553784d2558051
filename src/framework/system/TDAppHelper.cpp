#include "framework/system/TDAppHelper.h"

#include "engine/base/GameThread.h"
#include "engine/java/JavaBridge.h"
#include "engine/scene/Application.h"
#include "engine/scene/Director.h"
#include "framework/AppConstants.h"
#include "framework/localization/TDLocalizedString.h"

namespace tandrel2d {
namespace {

constexpr const char* kClass = "Tandrel2D/Utility/TDAppHelper";

bool isExitRequested = false;

std::string text(const char* key) { return TDLocalizedString::getLocalizedString(key)->getString(); }

void showSupportMail(const std::string& body) {
    const std::string subject =
        TDAppHelper::appName() + " Android V" + TDAppHelper::appVersion() + " " + text("Support");
    TDAppHelper_Android::showContactEmail(kContactEmail, subject, body);
}

}  // namespace

const char* Tandrel2DVersion() { return "Tandrel2D 1.2.1"; }

std::string TDAppHelper::appVersion() { return TDAppHelper_Android::appVersion(); }
std::string TDAppHelper::appName() { return TDAppHelper_Android::appName(); }

void TDAppHelper::openUrl(const std::string& url) {
    if (engine::Application* application = engine::Application::current()) application->openUrl(url);
}

void TDAppHelper::openInAppUrl(const std::string& url) { TDAppHelper_Android::openInAppUrl(url); }
void TDAppHelper::showStoreRate() { TDAppHelper_Android::showStoreRate(); }
void TDAppHelper::showStore(const std::string& appId, const std::string& marketId) {
    TDAppHelper_Android::showStore(appId, marketId);
}
void TDAppHelper::showStore(bool) { TDAppHelper_Android::showAppStore(); }

void TDAppHelper::showContactEmail() {
    const std::string space(8, '\n'), line(23, '-');
    showSupportMail(text("SupportMessage") + space + line + "\n" + text("SupportMessageKeep"));
}

void TDAppHelper::showFeedbackAssetFailed(int errorCode, const std::string& errorMessage) {
    showSupportMail(text("SupportMessage") + "\n\n\n\n" + text("SupportMessageKeep") + "\n" +
                    text("SupportErrorCode") + std::to_string(errorCode) + "\n" +
                    text("SupportErrorMessage") + errorMessage);
}

bool TDAppHelper::isInstalledApp(const std::string& app) { return TDAppHelper_Android::isInstalledApp(app); }
void TDAppHelper::openInstalledApp(const std::string& app) { TDAppHelper_Android::openInstalledApp(app); }

void TDAppHelper::didStartGame() { isExitRequested = false; }
void TDAppHelper::exitGame() {
    if (!std::exchange(isExitRequested, true)) TDAppHelper_Android::exitGame();
}

std::string TDAppHelper_Android::appVersion() {
    return engine::java::call<std::string>(kClass, "getAppVersion");
}
std::string TDAppHelper_Android::appName() { return engine::java::call<std::string>(kClass, "getAppName"); }
void TDAppHelper_Android::openInAppUrl(const std::string& url) {
    engine::java::call(kClass, "openInAppUrl", {url});
}
void TDAppHelper_Android::showStoreRate() { engine::java::call(kClass, "showStoreRate"); }
void TDAppHelper_Android::showStore(const std::string& appId, const std::string& marketId) {
    engine::java::call(kClass, "showStore", {appId, marketId});
}
void TDAppHelper_Android::showAppStore() { engine::java::call(kClass, "showAppStore"); }
void TDAppHelper_Android::showContactEmail(const std::string& address, const std::string& subject,
                                           const std::string& body) {
    engine::java::call(kClass, "showContactEmail", {address, subject, body});
}
bool TDAppHelper_Android::isInstalledApp(const std::string& app) {
    return engine::java::call<bool>(kClass, "isInstalledApp", {app});
}
void TDAppHelper_Android::openInstalledApp(const std::string& app) {
    engine::java::call(kClass, "openInstalledApp", {app});
}

void TDAppHelper_Android::exitGame() {
    // Without the Java part nobody would answer, and the app could never be left.
    if (!engine::java::hasMethod(kClass, "exitGame", "()V")) return engine::Director::shared().end();
    engine::java::call(kClass, "exitGame");
}

}  // namespace tandrel2d

extern "C" JNIEXPORT void JNICALL Java_Tandrel2D_Utility_TDAppHelper_jniExitGame(JNIEnv*, jclass) {
    engine::GameThread::shared().run([] { engine::Director::shared().end(); });
}
