#pragma once

#include "platform/AppInfo.h"

// The networks that bring advertisements.
enum AdMediation : int {
    kAdMediationNone = 0,
    kAdMediationAdmob = 1,
    kAdMediationIronSource = 2,
};

using ATTDisplayScene = int;
using ATTPreScene = int;

// The door to videos, interstitials and the consent to advertising. One network serves a whole run; while it
// is known to hang this device, nothing is shown.
class AdManager {
public:
    static void init();  // by itself on the first use, at the latest
    // The network for a run that starts now; none when those that may serve hang this device.
    static AdMediation chooseNetwork();
    static bool isInited() { return m_isInited; }
    static bool isAdDisabledForANR();
    static bool isAdDisabled();

    // Unless there is one or it loads. May be called with every change of a record: after a video that could
    // not be loaded the network has a pause, and who asks meanwhile is heard at its end.
    static void prepareAdVideo();
    static void adVideoDidCacheFailed();
    static bool isAdVideoCached(bool flag);
    static bool isLoadingAdVideo();
    static bool showAdVideo(bool flag);  // whether the video started
    static void prepareInterstitial();
    static bool showInterstitial(bool flag);

    // A network's report about this device.
    static void adANRRateDetected(AdUserANRRate rate);
    static void adANRRateDetectedIronSource(AdUserANRRate rate);

    static bool isSupportAdmobMediation();
    static void forceAllAdsIncludeConsent(bool on);

    // --- Consent
    static bool isSupportUMPConsent();
    static bool isUMPConsentRequiredAndReady();
    static void showUMPConsentAlert();
    static bool isUMPConsentObtainedAndAccepted();
    static bool isUMPConsentObtainedAndRejected();
    static bool isUMPConsentRejectedAndReadyAgain();
    static bool isUMPConsentOptionsRequired();
    static void showUMPConsentOptionsAlert();

    // --- The tracking question of another platform
    static bool isOnlyATTConsentRequired() { return false; }
    static bool isATTConsentRequired() { return false; }
    static bool isATTConsentRequiredAndMainSceneReady() { return false; }
    static bool showATTConsentAlert(ATTDisplayScene, ATTPreScene) { return false; }

private:
    static bool m_isInited;
    static AdMediation m_initMediation;  // none after init: no network may serve this run
};
