package Ads;

import host.Game;
import host.Options;

/** The banner is a height without a picture: the game only makes room for it. */
public final class AdBanner {
    private static boolean displaying;

    private AdBanner() {}

    private static native void jniAdBannerWillDisplay(float height);
    private static native void jniAdBannerWillDismiss();

    static void staticShowBanner() {
        final int height = Options.number("banner", 0);
        if (height <= 0) return;
        Game.report(() -> {
            displaying = true;
            jniAdBannerWillDisplay(height);
        });
    }

    static void staticDismissBanner() {
        Game.report(() -> {
            if (!displaying) return;
            displaying = false;
            jniAdBannerWillDismiss();
        });
    }

    static boolean staticIsBannerDisplaying() {
        return displaying;
    }
}
