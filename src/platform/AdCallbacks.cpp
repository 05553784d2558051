#include "platform/AdCallbacks.h"

#include <algorithm>

#include "engine/java/JavaBridge.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "framework/event/TDEventCenter.h"
#include "framework/value/TDNumber.h"
#include "platform/AdBanner.h"
#include "platform/AppData.h"
#include "platform/TAManager.h"

using namespace tandrel2d;

namespace {

void post(const char* event) { TDEventCenter::sharedInstance()->postEvent(event); }
void post(const char* event, int network) {
    TDEventCenter::sharedInstance()->postEvent(event, TDNumber::create(network));
}

}  // namespace

// --- Videos

engine::Vector<AdVideoListener*> AdVideoCallback::m_listeners;

void AdVideoCallback::adVideoCompleted(AdVideoPlatform platform) {
    post(kAdVideoCallbackEventCompleted, platform);
}
void AdVideoCallback::adVideoDidCache(AdVideoPlatform platform) {
    AppData::shared()->getAppInfo()->setIsAdSuccessCached(true);
    post(kAdVideoCallbackEventDidCache, platform);
}
void AdVideoCallback::adVideoDidCacheFailed() {
    AdManager::adVideoDidCacheFailed();
    post(kAdVideoCallbackEventDidCacheFailed);
}
void AdVideoCallback::adVideoDidShow(AdVideoPlatform platform) {
    post(kAdVideoCallbackEventDidShow, platform);
}
void AdVideoCallback::adVideoDidShowFailed(AdVideoPlatform platform) {
    post(kAdVideoCallbackEventDidShowFailed, platform);
}
void AdVideoCallback::adVideoDidDismiss(AdVideoPlatform platform) {
    post(kAdVideoCallbackEventDidDismiss, platform);
}

void AdVideoCallback::addListener(engine::Ref* listener) {
    if (listener) m_listeners.append(engine::make<AdVideoListener>(listener));
}
void AdVideoCallback::removeListener(engine::Ref* listener) {
    for (int i = m_listeners.size() - 1; i >= 0; --i)
        if (m_listeners[i]->getListenerRef() == listener) m_listeners.removeAt(i);
}
bool AdVideoCallback::isLatestListener(engine::Ref* listener) {
    return !m_listeners.empty() && m_listeners.last()->getListenerRef() == listener;
}

// --- Interstitials and the banner

void AdInterstitialCallback::adInterstitialDidCache(AdInterstitialPlatform platform) {
    post(kAdInterstitialCallbackEventDidCache, platform);
}
void AdInterstitialCallback::adInterstitialDidShow(AdInterstitialPlatform platform) {
    post(kAdInterstitialCallbackEventDidShow, platform);
}
void AdInterstitialCallback::adInterstitialDidDismiss(AdInterstitialPlatform platform) {
    post(kAdInterstitialCallbackEventDidDismiss, platform);
}

void AdBannerCallback::adBannerDidGetHeight(float framePixels) {
    const engine::View* view = engine::Director::shared().getView();
    if (!view) return;
    const float height = (framePixels - view->getViewportRect().y) / view->getScale();
    AdBanner::setAdHeightInternal(std::max(height, 0.0f));
}
void AdBannerCallback::adBannerWillDisplay() { post(kAdBannerCallbackEventWillDisplay); }
void AdBannerCallback::adBannerWillDismiss() { post(kAdBannerCallbackEventWillDismiss); }

// --- Consent

void AdConsentCallback::adConsentUMPDidCache() { post(kAdConsentCallbackEventUMPDidCache); }
void AdConsentCallback::adConsentUMPUpdateAlertDidCache() {
    post(kAdConsentCallbackEventUMPUpdateAlertDidCache);
}
void AdConsentCallback::adConsentUMPShowFailed() { post(kAdConsentCallbackEventUMPShowFailed); }

void AdConsentCallback::adConsentUMPDidObtain(UMPStatus status) {
    AppInfo& info = *AppData::shared()->getAppInfo();
    const UMPStatus before = info.getUMPStatus();
    info.didUMPConsentObtain(status);
    post(kAdConsentCallbackEventUMPDidObtain);
    if (status != before) TAManager::setUserPropertyInt(TAUserProperty::kUserPropertyNameUMPConsent, status);
}

void AdConsentCallback::adConsentATTDidObtain() { post(kAdConsentCallbackEventATTDidObtain); }

extern "C" {

JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdVideoCompleted(JNIEnv*, jclass, jint platform) {
    AdVideoCallback::adVideoCompleted(platform);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdVideoDidCache(JNIEnv*, jclass, jint platform) {
    AdVideoCallback::adVideoDidCache(platform);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdVideoDidCacheFailed(JNIEnv*, jclass) {
    AdVideoCallback::adVideoDidCacheFailed();
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdVideoDidShow(JNIEnv*, jclass, jint platform) {
    AdVideoCallback::adVideoDidShow(platform);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdVideoDidShowFailed(JNIEnv*, jclass, jint platform) {
    AdVideoCallback::adVideoDidShowFailed(platform);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdVideoDidDismiss(JNIEnv*, jclass, jint platform) {
    AdVideoCallback::adVideoDidDismiss(platform);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdInterstitialDidCache(JNIEnv*, jclass, jint platform) {
    AdInterstitialCallback::adInterstitialDidCache(platform);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdInterstitialDidShow(JNIEnv*, jclass, jint platform) {
    AdInterstitialCallback::adInterstitialDidShow(platform);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdInterstitialDidDismiss(JNIEnv*, jclass, jint platform) {
    AdInterstitialCallback::adInterstitialDidDismiss(platform);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdANRRateDetected(JNIEnv*, jclass, jint rate) {
    AdManager::adANRRateDetected(rate);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdANRRateDetectedIronSource(JNIEnv*, jclass, jint rate) {
    AdManager::adANRRateDetectedIronSource(rate);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdConsentDidCache(JNIEnv*, jclass) {
    AdConsentCallback::adConsentUMPDidCache();
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdConsentUMPUpdateAlertDidCache(JNIEnv*, jclass) {
    AdConsentCallback::adConsentUMPUpdateAlertDidCache();
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdConsentDidObtain(JNIEnv*, jclass, jint status) {
    AdConsentCallback::adConsentUMPDidObtain(status);
}
JNIEXPORT void JNICALL Java_Ads_AdManager_jniAdConsentShowFailed(JNIEnv*, jclass) {
    AdConsentCallback::adConsentUMPShowFailed();
}
JNIEXPORT void JNICALL Java_Ads_AdBanner_jniAdBannerWillDisplay(JNIEnv*, jclass, jfloat height) {
    AdBannerCallback::adBannerDidGetHeight(height);
    AdBannerCallback::adBannerWillDisplay();
}
JNIEXPORT void JNICALL Java_Ads_AdBanner_jniAdBannerWillDismiss(JNIEnv*, jclass) {
    AdBannerCallback::adBannerWillDismiss();
}
}
