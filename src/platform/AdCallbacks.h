#pragma once

#include "engine/base/Vector.h"
#include "platform/AdManager.h"

// Where the app's Java part reports about advertisements. Each report is posted as an event of the name
// below; those with a network carry its number.

inline constexpr const char* kAdVideoCallbackEventCompleted = "kAdVideoCallbackEventCompleted";
inline constexpr const char* kAdVideoCallbackEventDidCache = "kAdVideoCallbackEventDidCache";
inline constexpr const char* kAdVideoCallbackEventDidCacheFailed = "kAdVideoCallbackEventDidCacheFailed";
inline constexpr const char* kAdVideoCallbackEventDidShow = "kAdVideoCallbackEventDidShow";
inline constexpr const char* kAdVideoCallbackEventDidShowFailed = "kAdVideoCallbackEventDidShowFailed";
inline constexpr const char* kAdVideoCallbackEventDidDismiss = "kAdVideoCallbackEventDidDismiss";
inline constexpr const char* kAdInterstitialCallbackEventDidCache = "kAdInterstitialCallbackEventDidCache";
inline constexpr const char* kAdInterstitialCallbackEventDidShow = "kAdInterstitialCallbackEventDidShow";
inline constexpr const char* kAdInterstitialCallbackEventDidDismiss =
    "kAdInterstitialCallbackEventDidDismiss";
inline constexpr const char* kAdBannerCallbackEventWillDisplay = "kAdBannerCallbackEventWillDisplay";
inline constexpr const char* kAdBannerCallbackEventWillDismiss = "kAdBannerCallbackEventWillDismiss";
inline constexpr const char* kAdConsentCallbackEventUMPDidCache = "kAdConsentCallbackEventUMPDidCache";
inline constexpr const char* kAdConsentCallbackEventUMPUpdateAlertDidCache =
    "kAdConsentCallbackEventUMPUpdateAlertDidCache";
inline constexpr const char* kAdConsentCallbackEventUMPShowFailed = "kAdConsentCallbackEventUMPShowFailed";
inline constexpr const char* kAdConsentCallbackEventUMPDidObtain = "kAdConsentCallbackEventUMPDidObtain";
inline constexpr const char* kAdConsentCallbackEventATTDidObtain = "kAdConsentCallbackEventATTDidObtain";

using AdVideoPlatform = int;
using AdInterstitialPlatform = int;

// Somebody interested in videos, not kept alive.
class AdVideoListener : public engine::Ref {
public:
    explicit AdVideoListener(engine::Ref* listener) : listener_(listener) {}
    engine::Ref* getListenerRef() const { return listener_; }

private:
    engine::Ref* listener_;
};

class AdVideoCallback {
public:
    static void adVideoCompleted(AdVideoPlatform platform);
    static void adVideoDidCache(AdVideoPlatform platform);
    static void adVideoDidCacheFailed();
    static void adVideoDidShow(AdVideoPlatform platform);
    static void adVideoDidShowFailed(AdVideoPlatform platform);
    static void adVideoDidDismiss(AdVideoPlatform platform);

    static void addListener(engine::Ref* listener);
    static void removeListener(engine::Ref* listener);
    static bool isLatestListener(engine::Ref* listener);

private:
    static engine::Vector<AdVideoListener*> m_listeners;
};

class AdInterstitialCallback {
public:
    static void adInterstitialDidCache(AdInterstitialPlatform platform);
    static void adInterstitialDidShow(AdInterstitialPlatform platform);
    static void adInterstitialDidDismiss(AdInterstitialPlatform platform);
};

class AdBannerCallback {
public:
    static void adBannerDidGetHeight(float framePixels);
    static void adBannerWillDisplay();
    static void adBannerWillDismiss();
};

class AdConsentCallback {
public:
    static void adConsentUMPDidCache();
    static void adConsentUMPUpdateAlertDidCache();
    static void adConsentUMPShowFailed();
    static void adConsentUMPDidObtain(UMPStatus status);
    static void adConsentATTDidObtain();
};
