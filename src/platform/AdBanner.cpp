#include "platform/AdBanner.h"

#include "common/BuildSettings.h"
#include "framework/value/TDNumber.h"
#include "platform/AdManager.h"
#include "platform/AppData.h"
#include "platform/FirebaseConfig.h"
#include "platform/JavaClass.h"

namespace {

constexpr JavaClass kBanner{"Ads/AdBanner"};

bool isAdRemoved() { return AppData::shared()->getAppInfo()->isAdRemoved(); }

}  // namespace

bool AdBanner::m_isInited = false;
bool AdBanner::m_isBannerEnabled = false;
float AdBanner::m_bannerAdHeight = 0;

void AdBanner::init() {
    m_isInited = true;
    m_isBannerEnabled = !isAdRemoved() && *kAdmobBannerID && FirebaseConfig::isBannerAdEnabled();
}

bool AdBanner::isBannerEnabled() {
    if (!m_isInited || !AdManager::isInited()) init();
    return m_isBannerEnabled;
}

void AdBanner::showBanner() {
    if (isAdRemoved() || !isBannerEnabled() || AdManager::isAdDisabled()) return;
    if (FirebaseConfig::getBannerAdBeginLevel() < 1) return;
    AdManager::init();
    if (!AdManager::isAdDisabledForANR()) kBanner.call("staticShowBanner");
}

void AdBanner::dismissBanner() { kBanner.call("staticDismissBanner"); }
bool AdBanner::isBannerDisplaying() { return kBanner.call<bool>("staticIsBannerDisplaying"); }
float AdBanner::getAdHeight() { return isBannerDisplaying() ? m_bannerAdHeight : 0; }

void AdBanner::setAdHeightInternal(float height) {
    if (height > 0 && !tandrel2d::TDNumber::isFloatEqual(height, 0)) m_bannerAdHeight = height;
}
