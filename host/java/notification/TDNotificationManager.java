package notification;

import engine.Engine;

public final class TDNotificationManager {
    private TDNotificationManager() {}

    private static native boolean jniScheduleNotification();
    private static native void jniLaunchAppWithNotification(int id);

    /** The game cancels what is pending and tells whether the player wants notifications. */
    public static void appEnteredBackground() {
        Engine.log("Notifications wanted: " + jniScheduleNotification());
    }

    static void staticInit() {}

    static void staticRequestPermission(boolean flag) {}

    static boolean staticHasPermission(boolean flag) {
        return true;
    }

    static void staticClearBadgeNumber() {}

    static void staticScheduleNotification(double seconds, int id, String message, boolean flag) {
        Engine.log("Notification " + id + " in " + seconds + " s: " + message);
    }

    static void staticCancelNotification(int id) {
        Engine.log("Notification " + id + " cancelled");
    }

    static void staticCancelAllNotifications() {
        Engine.log("All notifications cancelled");
    }
}
