package Analysis.Firebase;

import Network.NetworkManager;
import host.Game;
import host.Table;
import java.util.Properties;

/** The remote configuration comes from a local file; a fetch reads it anew and needs the network. */
public final class FirebaseConfig {
    private static Properties values;

    private FirebaseConfig() {}

    private static native void jniFirebaseConfigUpdateCompleted(boolean success);

    static void update() {
        Game.report(0.2, () -> {
            final boolean online = NetworkManager.isNetworkAvailable();
            if (online) values = null;
            jniFirebaseConfigUpdateCompleted(online && !values().isEmpty());
        });
    }

    static String getStringForKey(String key) {
        return values().getProperty(key, "").strip();
    }

    static boolean getBoolForKey(String key) {
        return Boolean.parseBoolean(getStringForKey(key));
    }

    static long getLongForKey(String key) {
        return (long) getDoubleForKey(key);
    }

    static double getDoubleForKey(String key) {
        try {
            return Double.parseDouble(getStringForKey(key));
        } catch (NumberFormatException notANumber) {
            return 0;
        }
    }

    private static synchronized Properties values() {
        if (values == null) values = Table.read("remote-config.properties");
        return values;
    }
}
