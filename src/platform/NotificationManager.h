#pragma once

#include <string>

#include "framework/date/TDDate.h"

using NotificationID = int;

// The device's notifications. The app's Java part decides what comes when; the title is not shown.
class NotificationManager {
public:
    static void init();
    static void requestPermission(bool flag);
    static bool hasPermission(bool flag);
    static void clearBadgeNumber();
    static void scheduleNotification(double seconds, NotificationID id, const std::string& message,
                                     const std::string& title, bool flag);
    static void scheduleNotification(tandrel2d::TDDate* date, NotificationID id, const std::string& message,
                                     const std::string& title, bool flag);
    static void cancelNotification(NotificationID id);
    static void cancelAllNotifications();
};

// What the Java part reports about them.
class NotificationCallback {
public:
    static void didRequestPermission(bool granted) {}
    static void didRequestPermissionFailed() {}
    static void didLaunchAppWithNotification(NotificationID id);
};
