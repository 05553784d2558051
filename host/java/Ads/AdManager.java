package Ads;

import Network.NetworkManager;
import engine.Engine;
import host.Game;
import host.Options;
import java.util.function.IntConsumer;

/** Videos, interstitials and the consent form, answered as the options "video" and "consent" say. */
public final class AdManager {
    private static final double LOAD_SECONDS = 1;
    private static final double VIDEO_SECONDS = 3;  // the game unlocks its buttons 5 s after a start
    private static final double CLOSED_EARLY_SECONDS = 1;
    private static final double LATE_SECONDS = 1;
    private static final double QUESTION_SECONDS = 0.5;
    private static final int ACCEPTED = 3;
    private static final int REJECTED = 4;

    private enum Load { NONE, LOADING, READY }

    private static int network = 1;
    private static Load video = Load.NONE;
    private static Load interstitial = Load.NONE;
    private static boolean accepted = true;

    static {
        Options.onChange("consent-again", () -> {
            if (Options.isOn("consent-again")) Game.report(AdManager::jniAdConsentUMPUpdateAlertDidCache);
        });
    }

    private AdManager() {}

    private static native void jniAdVideoDidCache(int network);
    private static native void jniAdVideoDidCacheFailed();
    private static native void jniAdVideoDidShow(int network);
    private static native void jniAdVideoCompleted(int network);
    private static native void jniAdVideoDidDismiss(int network);
    private static native void jniAdVideoDidShowFailed(int network);
    private static native void jniAdInterstitialDidCache(int network);
    private static native void jniAdInterstitialDidShow(int network);
    private static native void jniAdInterstitialDidDismiss(int network);
    private static native void jniAdConsentDidCache();
    private static native void jniAdConsentUMPUpdateAlertDidCache();
    private static native void jniAdConsentShowFailed();
    private static native void jniAdConsentDidObtain(int status);
    private static native void jniAdANRRateDetected(int rate);
    private static native void jniAdANRRateDetectedIronSource(int rate);

    static void staticInit(int chosenNetwork, int hangRate, int fill, boolean consentDisabled,
            boolean autoCacheDisabled, boolean bannerEnabled, boolean valueMode) {
        network = chosenNetwork;
        if (!consentDisabled && hasForm()) Game.report(AdManager::jniAdConsentDidCache);
    }

    static boolean staticIsSupportAdmobMediation() {
        return true;
    }

    static void staticForceAllAdsIncludeConsent(boolean on) {}

    static boolean isAdDisable() {
        return false;
    }

    // Consent

    private static boolean hasForm() {
        return !Options.get("consent", "none").equals("none");
    }

    static boolean staticIsSupportAdConsent() {
        return true;
    }

    static boolean staticIsConsentRequiredAndReady() {
        return hasForm();
    }

    static boolean staticIsConsentObtainedAndAccepted() {
        return accepted;
    }

    static boolean staticIsConsentObtainedAndRejected() {
        return !accepted;
    }

    static boolean staticIsConsentRejectedAndReadyAgain() {
        return Options.isOn("consent-again");
    }

    static boolean staticIsConsentOptionsRequired() {
        return Options.isOn("consent-options");
    }

    static void staticShowConsentAlert() {
        switch (Options.get("consent", "none")) {
            case "failed" -> Game.report(QUESTION_SECONDS, AdManager::jniAdConsentShowFailed);
            case "rejected" -> Game.report(QUESTION_SECONDS, () -> obtain(false));
            case "ask" -> Engine.ask("Advertising", "May advertisements be chosen for you?",
                    new String[] {"Accept", "Reject"}, index -> Game.call(() -> obtain(index == 0)));
            default -> Game.report(QUESTION_SECONDS, () -> obtain(true));
        }
    }

    static void staticShowConsentOptionsAlert() {
        staticShowConsentAlert();
    }

    private static void obtain(boolean answer) {
        accepted = answer;
        jniAdConsentDidObtain(answer ? ACCEPTED : REJECTED);
    }

    static void staticEnableConsentTestAndAddTestDevice(String device) {}

    static void staticEnableConsentTestClearConsentInfo() {
        accepted = true;
    }

    static void staticShowIronSourceTestSuite() {}

    // Videos

    static void staticPrepareAdVideo(boolean muted) {
        if (video == Load.LOADING) Engine.log("A video is asked for again while it loads");
        if (video != Load.NONE) return;
        video = Load.LOADING;
        Game.report(LOAD_SECONDS, () -> {
            final boolean loaded = isLoadable();
            video = loaded ? Load.READY : Load.NONE;
            if (loaded) {
                jniAdVideoDidCache(network);
            } else {
                jniAdVideoDidCacheFailed();
            }
        });
    }

    private static boolean isLoadable() {
        return NetworkManager.isNetworkAvailable() && !Options.get("video", "completed").equals("unloadable");
    }

    static boolean staticIsAdVideoCached(boolean flag) {
        return video == Load.READY;
    }

    static boolean staticIsLoadingAdVideo() {
        return video == Load.LOADING;
    }

    static boolean staticShowAdVideo(boolean muted, boolean flag) {
        final String ending = Options.get("video", "completed");
        if (video != Load.READY || ending.equals("refused")) return false;
        video = Load.NONE;
        switch (ending) {
            case "silent" -> {}
            case "failed" -> Game.report(() -> jniAdVideoDidShowFailed(network));
            case "closed" -> show(CLOSED_EARLY_SECONDS, AdManager::jniAdVideoDidShow, () -> jniAdVideoDidDismiss(network));
            // Some networks tell only afterwards that a closed video was watched to its end.
            case "late" -> {
                show(VIDEO_SECONDS, AdManager::jniAdVideoDidShow, () -> jniAdVideoDidDismiss(network));
                Game.report(VIDEO_SECONDS + LATE_SECONDS, () -> jniAdVideoCompleted(network));
            }
            default -> show(VIDEO_SECONDS, AdManager::jniAdVideoDidShow, () -> {
                Game.call(() -> jniAdVideoCompleted(network));
                jniAdVideoDidDismiss(network);
            });
        }
        return true;
    }

    /** Covers the game for this time. */
    private static void show(double seconds, IntConsumer begin, Runnable end) {
        Game.report(() -> {
            Engine.cover("An advertisement would play now");
            begin.accept(network);
        });
        Game.report(seconds, () -> {
            Engine.uncover();
            end.run();
        });
    }

    // Interstitials

    static void staticPrepareInterstitial(boolean muted) {
        if (interstitial != Load.NONE) return;
        interstitial = Load.LOADING;
        Game.report(LOAD_SECONDS, () -> {
            interstitial = Load.READY;
            jniAdInterstitialDidCache(network);
        });
    }

    static boolean staticShowInterstitial(boolean muted, boolean flag) {
        if (interstitial != Load.READY) return false;
        interstitial = Load.NONE;
        show(VIDEO_SECONDS, AdManager::jniAdInterstitialDidShow, () -> jniAdInterstitialDidDismiss(network));
        return true;
    }
}
