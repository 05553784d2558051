package Tandrel2D.Localization;

/** The game's texts for the Java part, from any thread. */
public final class TDLocalizedString {
    private TDLocalizedString() {}

    public static native String jniGetLocalizedString(String key, String table);
}
