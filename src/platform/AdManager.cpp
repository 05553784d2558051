#include "platform/AdManager.h"

#include "common/Constants.h"
#include "common/Times.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scheduler.h"
#include "platform/AdBanner.h"
#include "platform/AppData.h"
#include "platform/FirebaseConfig.h"
#include "platform/JavaClass.h"
#include "platform/TAManager.h"

namespace {

constexpr JavaClass AdManager_Android{"Ads/AdManager"};

// What the remote configuration says about a network that hangs this device.
enum HangMode : int {
    kHangWait = 0,    // the other network serves until the cool-down is over
    kHangIgnore = 1,  // it serves all the same
    kHangIronSource = 2,
    kHangStop = 3,
};

// Of the network, after a video that it could not load.
struct VideoPause : engine::Ref {
    static constexpr float kSeconds = 5;
    static constexpr const char* kKey = "VideoPause";

    bool isAsked = false;  // meanwhile

    static VideoPause& shared() {
        static auto* const pause = new VideoPause;
        return *pause;
    }
    static engine::Scheduler& scheduler() { return engine::Director::shared().scheduler(); }

    bool isRunning() const { return scheduler().isScheduled(this, kKey); }
    void begin() {
        scheduler().schedule(this, kKey, {.interval = kSeconds, .times = 1}, [this](float) {
            if (isAsked) AdManager::prepareAdVideo();
        });
    }
};

AppInfo& info() { return *AppData::shared()->getAppInfo(); }
bool isMuted() { return !AppData::shared()->getAppSettings()->getIsBackgroundSoundOn(); }

AdUserANRRate hangRate(AdMediation network) {
    return network == kAdMediationIronSource ? info().getUserANRRateIronSource() : info().getUserANRRate();
}

bool isCoolingDown(AdMediation network) {
    if (hangRate(network) != kUserANRFlagged) return false;
    const double passed = network == kAdMediationIronSource ? info().getSecondsSinceUserANRIronSource()
                                                            : info().getSecondsSinceUserANR();
    const auto hours = static_cast<double>(FirebaseConfig::getAdANRUserCoolTimeHours());
    return passed < hours * kSecondsPerHour;
}

void report(const char* property, AdUserANRRate before, AdUserANRRate rate) {
    if ((rate == kUserANRFlagged) != (before == kUserANRFlagged))
        TAManager::setUserPropertyInt(property, rate);
}

}  // namespace

bool AdManager::m_isInited = false;
AdMediation AdManager::m_initMediation = kAdMediationNone;

AdMediation AdManager::chooseNetwork() {
    const AdMediation network =
        isSupportUMPConsent() ? FirebaseConfig::getAdMediation() : kAdMediationIronSource;
    if (hangRate(network) != kUserANRFlagged) return network;
    switch (FirebaseConfig::getAdMediationANR()) {
        case kHangStop: return kAdMediationNone;
        case kHangIronSource: return kAdMediationIronSource;
        case kHangIgnore: return network;
        default: break;
    }
    if (!isCoolingDown(network)) return network;
    const AdMediation other = network == kAdMediationAdmob ? kAdMediationIronSource : kAdMediationAdmob;
    return isCoolingDown(other) ? kAdMediationNone : other;
}

void AdManager::init() {
    if (m_isInited) return;
    m_isInited = true;
    m_initMediation = chooseNetwork();
    const AdUserANRRate rate = hangRate(m_initMediation);
    const bool isValueMode =
        m_initMediation == kAdMediationAdmob && FirebaseConfig::isAdMediationValueEnabled();
    if (m_initMediation == kAdMediationAdmob && !isSupportAdmobMediation())
        m_initMediation = isCoolingDown(kAdMediationIronSource) ? kAdMediationNone : kAdMediationIronSource;
    if (m_initMediation == kAdMediationNone) return;
    AdManager_Android.call(
        "staticInit",
        {m_initMediation, rate, FirebaseConfig::getAdMediationFill(), FirebaseConfig::isAdConsentDisabled(),
         FirebaseConfig::isAdAutoCacheDisabled(), AdBanner::isBannerEnabled(), isValueMode});
}

bool AdManager::isAdDisabledForANR() {
    if (m_initMediation == kAdMediationNone) return m_isInited;
    return hangRate(m_initMediation) == kUserANRFlagged && FirebaseConfig::getAdMediationANR() != kHangIgnore;
}

bool AdManager::isAdDisabled() { return isAdDisabledForANR() || AdManager_Android.call<bool>("isAdDisable"); }

// --- Videos and interstitials

void AdManager::prepareAdVideo() {
    init();
    VideoPause& pause = VideoPause::shared();
    pause.isAsked = pause.isRunning();
    if (pause.isAsked || isAdDisabledForANR() || isAdVideoCached(true) || isLoadingAdVideo()) return;
    AdManager_Android.call("staticPrepareAdVideo", {isMuted()});
}
void AdManager::adVideoDidCacheFailed() { VideoPause::shared().begin(); }
bool AdManager::isAdVideoCached(bool flag) {
    return !isAdDisabledForANR() && AdManager_Android.call<bool>("staticIsAdVideoCached", {flag});
}
bool AdManager::isLoadingAdVideo() {
    return !isAdDisabledForANR() && AdManager_Android.call<bool>("staticIsLoadingAdVideo");
}
bool AdManager::showAdVideo(bool flag) {
    init();
    return !isAdDisabledForANR() && AdManager_Android.call<bool>("staticShowAdVideo", {isMuted(), flag});
}

void AdManager::prepareInterstitial() {
    if (info().isAdRemoved()) return;
    init();
    if (!isAdDisabledForANR()) AdManager_Android.call("staticPrepareInterstitial", {isMuted()});
}
bool AdManager::showInterstitial(bool flag) {
    if (info().isAdRemoved()) return false;
    init();
    return !isAdDisabledForANR() && AdManager_Android.call<bool>("staticShowInterstitial", {isMuted(), flag});
}

// --- Hangs

void AdManager::adANRRateDetected(AdUserANRRate rate) {
    const AdUserANRRate before = info().getUserANRRate();
    info().detectedUserANRRate(rate);
    report(TAUserProperty::kUserPropertyNameANRAdmob, before, rate);
}
void AdManager::adANRRateDetectedIronSource(AdUserANRRate rate) {
    const AdUserANRRate before = info().getUserANRRateIronSource();
    info().detectedUserANRRateIronSource(rate);
    report(TAUserProperty::kUserPropertyNameANRIronsource, before, rate);
}

// --- What the networks can do, and consent

bool AdManager::isSupportAdmobMediation() {
    return AdManager_Android.call<bool>("staticIsSupportAdmobMediation");
}
void AdManager::forceAllAdsIncludeConsent(bool on) {
    AdManager_Android.call("staticForceAllAdsIncludeConsent", {on});
}
bool AdManager::isSupportUMPConsent() { return AdManager_Android.call<bool>("staticIsSupportAdConsent"); }
bool AdManager::isUMPConsentRequiredAndReady() {
    return AdManager_Android.call<bool>("staticIsConsentRequiredAndReady");
}
void AdManager::showUMPConsentAlert() { AdManager_Android.call("staticShowConsentAlert"); }
bool AdManager::isUMPConsentObtainedAndAccepted() {
    return AdManager_Android.call<bool>("staticIsConsentObtainedAndAccepted");
}
bool AdManager::isUMPConsentObtainedAndRejected() {
    return AdManager_Android.call<bool>("staticIsConsentObtainedAndRejected");
}
bool AdManager::isUMPConsentRejectedAndReadyAgain() {
    return AdManager_Android.call<bool>("staticIsConsentRejectedAndReadyAgain");
}
bool AdManager::isUMPConsentOptionsRequired() {
    return AdManager_Android.call<bool>("staticIsConsentOptionsRequired");
}
void AdManager::showUMPConsentOptionsAlert() { AdManager_Android.call("staticShowConsentOptionsAlert"); }
