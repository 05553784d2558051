/*
 * Passes requests about notifications to static methods of a Java class and takes its report when
 * one of them launched the app. The Java methods are named by text, so names and arguments have to
 * agree with that class. The report comes in through the JNI function at the end, which hands the
 * id to NotificationCallback to be sent as an event.
 */
#include "platform/NotificationManager.h"

#include "platform/JavaClass.h"
#include "platform/TAManager.h"

using namespace tandrel2d;

namespace {

constexpr JavaClass NotificationManager_Android{"notification/TDNotificationManager"};

}  // namespace

void NotificationManager::init() { NotificationManager_Android.call("staticInit"); }
void NotificationManager::requestPermission(bool flag) {
    NotificationManager_Android.call("staticRequestPermission", {flag});
}
bool NotificationManager::hasPermission(bool flag) {
    return NotificationManager_Android.call<bool>("staticHasPermission", {flag});
}
void NotificationManager::clearBadgeNumber() { NotificationManager_Android.call("staticClearBadgeNumber"); }

void NotificationManager::scheduleNotification(double seconds, NotificationID id, const std::string& message,
                                               const std::string&, bool flag) {
    NotificationManager_Android.call("staticScheduleNotification", {seconds, id, message, flag});
}

void NotificationManager::scheduleNotification(TDDate* date, NotificationID id, const std::string& message,
                                               const std::string& title, bool flag) {
    // The date is turned into seconds from now for the overload above. A null date schedules
    // nothing.
    if (date) scheduleNotification(date->timeIntervalSinceDate(TDDate::now()), id, message, title, flag);
}

void NotificationManager::cancelNotification(NotificationID id) {
    NotificationManager_Android.call("staticCancelNotification", {id});
}
void NotificationManager::cancelAllNotifications() {
    NotificationManager_Android.call("staticCancelAllNotifications");
}

void NotificationCallback::didLaunchAppWithNotification(NotificationID id) {
    TAManager::event("qv_notification_launch", {{"notification_id", std::to_string(id)}});
}

// The Java runtime finds this function by its name, which spells package, class and method, so it
// has to change together with them.
extern "C" JNIEXPORT void JNICALL
Java_notification_TDNotificationManager_jniLaunchAppWithNotification(JNIEnv*, jclass, jint id) {
    NotificationCallback::didLaunchAppWithNotification(id);
}
