package Network;

import host.Options;

public final class NetworkManager {
    private NetworkManager() {}

    /** Also asked by the stand-ins that would need a network. */
    public static boolean isNetworkAvailable() {
        return !Options.get("network", "on").equals("off");
    }
}
