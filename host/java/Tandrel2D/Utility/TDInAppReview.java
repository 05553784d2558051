package Tandrel2D.Utility;

import host.Game;
import host.Options;

public final class TDInAppReview {
    private TDInAppReview() {}

    private static native void jniInAppReviewCompleted();

    static boolean isSupportInAppReview() {
        return Options.isOn("review");
    }

    static void prepare() {}

    static boolean tryToShow() {
        if (!Options.isOn("review")) return false;
        Game.report(1, TDInAppReview::jniInAppReviewCompleted);
        return true;
    }
}
