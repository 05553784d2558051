package Tandrel2D.Utility;

import engine.Engine;
import host.Game;
import host.Opener;
import host.Options;

public final class TDAppHelper {
    private TDAppHelper() {}

    private static native void jniExitGame();

    static String getAppVersion() {
        return Options.get("version", "1.0.0");
    }

    static String getAppName() {
        return "Velmorrand";
    }

    static void openInAppUrl(String url) {
        Opener.open(url);
    }

    static void showStoreRate() {
        showStorePage("rating");
    }

    static void showAppStore() {
        showStorePage("this app");
    }

    static void showStore(String appId, String marketId) {
        showStorePage(appId + " in market " + marketId);
    }

    /** The body ends by asking to keep what stands below it: the device. */
    static void showContactEmail(String address, String subject, String body) {
        final String device = System.getProperty("os.name") + " " + System.getProperty("os.version");
        Opener.writeMail(address, subject, body + "\n" + device);
    }

    static boolean isInstalledApp(String urlScheme) {
        return false;
    }

    static void openInstalledApp(String urlScheme) {}

    static void exitGame() {
        Game.report(TDAppHelper::jniExitGame);
    }

    private static void showStorePage(String what) {
        Engine.log("Store page: " + what);
        final String address = Options.get("store", "");
        if (!address.isEmpty()) Opener.open(address);
    }
}
