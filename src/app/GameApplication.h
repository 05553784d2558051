#pragma once

#include <string>

#include "engine/scene/Application.h"
#include "platform/NotificationManager.h"

// The one object through which the platform starts, pauses and ends the game.
class GameApplication : public engine::Application {
public:
    explicit GameApplication(bool testMode = false) : testMode_(testMode) {}  // see SplashLayer
    ~GameApplication() override;

    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;
    void applicationWillResignActive() override;
    void applicationDidBecomeActive() override;
    void frameDidEnd() override;

    // Cancels all that are pending; answers whether the player wants new ones, which the app's Java part then
    // schedules.
    bool scheduleNotifications();
    void scheduleNotification(double seconds, NotificationID id);
    static std::string getNotificationTitle(NotificationID id);
    static std::string getNotificationMessage(NotificationID id);

private:
    void setSupportLanguage();
    void setSupportResolutions();

    const bool testMode_;
};
