package Network;

import host.Options;

public final class NetworkManager {
    private NetworkManager() {}

    static boolean isNetworkAvailable() {
        return !Options.get("network", "on").equals("off");
    }
}
