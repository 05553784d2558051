package Global;

/** The build's identifiers for the services that the Java part starts; from any thread. */
public final class GlobalConfig {
    private GlobalConfig() {}

    public static native int jniGameTarget();
    public static native String jniAppID();
    public static native String jniTAAppID();
    public static native String jniTAServerUrl();
    public static native String jniAdmobAppID();
    public static native String jniAdmobInterstitialID();
    public static native String jniAdmobVideoID();
    public static native String jniAdmobVideoIDHigh();
    public static native String jniAdmobVideoIDExtra();
    public static native String jniAdmobBannerID();
    public static native String jniAdmobVideoIDValue();
    public static native String jniAdmobInterstitialIDValue();
    public static native String jniAdIronSourceAppKey();
    public static native String jniAdIronSourceInterstitialID();
}
