#pragma once

#include <string>

namespace tandrel2d {

// The framework's version text.
const char* Tandrel2DVersion();

// What the app can ask of the system around it: its own version, web pages, stores, mail, other apps,
// quitting.
class TDAppHelper {
public:
    static std::string appVersion();
    static std::string appName();

    static void openUrl(const std::string& url);       // in the system's browser
    static void openInAppUrl(const std::string& url);  // inside the app
    static void showStoreRate();
    static void showStore(const std::string& appId, const std::string& marketId);  // another app's page
    static void showStore(bool);                                                   // this app's own page

    static void showContactEmail();
    static void showFeedbackAssetFailed(int errorCode, const std::string& errorMessage);

    static bool isInstalledApp(const std::string& app);
    static void openInstalledApp(const std::string& app);

    static void didStartGame();  // phones may start it again in the same process
    static void exitGame();      // asks once after each start; save before
};

class TDAppHelper_Android {
public:
    static std::string appVersion();
    static std::string appName();
    static void openInAppUrl(const std::string& url);
    static void showStoreRate();
    static void showStore(const std::string& appId, const std::string& marketId);
    static void showAppStore();
    static void showContactEmail(const std::string& address, const std::string& subject,
                                 const std::string& body);
    static bool isInstalledApp(const std::string& app);
    static void openInstalledApp(const std::string& app);
    static void exitGame();
};

}  // namespace tandrel2d
