package host;

import notification.TDNotificationManager;

/** What the phone's system tells the app's Java part by itself. */
public final class Device {
    private Device() {}

    public static void enteredBackground() {
        Game.report(TDNotificationManager::appEnteredBackground);
    }
}
