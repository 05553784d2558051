package Tandrel2D.Utility;

import host.Options;
import java.util.Arrays;
import java.util.Locale;
import java.util.Set;

public final class TDDeviceHelper {
    private static final Set<String> traditionalRegions = Set.of("TW", "HK", "MO");

    private TDDeviceHelper() {}

    static boolean isChineseTraditionalSystem() {
        final String language = Options.get("language", "").replace('_', '-');
        final Locale locale = language.isEmpty() ? Locale.getDefault() : Locale.forLanguageTag(language);
        if (!locale.getLanguage().equals("zh")) return false;
        return locale.getScript().equals("Hant")
                || locale.getScript().isEmpty() && traditionalRegions.contains(locale.getCountry());
    }

    static boolean isAndroidCutoutEnabled() {
        return getSafeInsets() != null;
    }

    /** Frame pixels: bottom, left, right, top. */
    static int[] getSafeInsets() {
        final String insets = Options.get("insets", "");
        return insets.isEmpty() ? null : Arrays.stream(insets.split(",")).mapToInt(Integer::parseInt).toArray();
    }

    /** The usual rate where the display tells none: 0 would mean "ask again". */
    static float getDeviceFPS() {
        final int rate = Options.number("refresh", 0);
        return rate > 0 ? rate : 60;
    }
}
