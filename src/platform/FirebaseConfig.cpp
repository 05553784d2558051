#include "platform/FirebaseConfig.h"

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "framework/event/TDEventCenter.h"
#include "platform/AdManager.h"
#include "platform/JavaClass.h"

using namespace tandrel2d;

namespace {

constexpr JavaClass FirebaseConfig_Android{"Analysis/Firebase/FirebaseConfig"};
constexpr JavaClass FirebaseManager_Android{"Analysis/Firebase/FirebaseManager"};

constexpr int kANRCoolHours = 72;

}  // namespace

bool FirebaseConfig::m_didUpdate = false;
bool FirebaseConfig::m_didSucceed = false;
engine::Ptr<TDDictionary> FirebaseConfig::m_cfgDicCache = engine::make<TDDictionary>();
engine::Ptr<FirebaseCfgCache> FirebaseConfig::m_cfgCache = engine::make<FirebaseCfgCache>();

// --- Fetching

void FirebaseConfig::updateConfig() {
    engine::log("=====FirebaseConfig::updateConfig()=====");
    FirebaseConfig_Android.call("update");
}

void FirebaseConfig::callbackUpdateCompleted(bool success) {
    m_didUpdate = true;
    m_didSucceed = m_didSucceed || success;
    m_cfgDicCache->clear();
    m_cfgCache->reset();
    TDEventCenter::sharedInstance()->postEvent(kFirebaseConfigCallbackEventDidUpdate);
    engine::log(std::string("=====FirebaseConfig::callbackUpdateCompleted() => isUpdated: ") +
                (success ? "true" : "false"));
}

// --- Reading

std::string FirebaseConfig::getStringForKey(const std::string& key) {
    if (key.empty()) return {};
    if (const auto* known = valueCast<TDString>(m_cfgDicCache->at(key))) return known->getString();
    const std::string value = FirebaseConfig_Android.call<std::string>("getStringForKey", {key});
    if (!value.empty()) m_cfgDicCache->set(TDString::create(value), key);
    return value;
}

template <class T>
T FirebaseConfig::getNumberForKey(const char* method, const std::string& key, T (TDNumber::*as)() const) {
    if (key.empty()) return T();
    if (const auto* known = valueCast<TDNumber>(m_cfgDicCache->at(key))) return (known->*as)();
    const T value = FirebaseConfig_Android.call<T>(method, {key});
    m_cfgDicCache->set(TDNumber::create(value), key);
    return value;
}

bool FirebaseConfig::getBoolForKey(const std::string& key) {
    return getNumberForKey("getBoolForKey", key, &TDNumber::boolValue);
}
int64_t FirebaseConfig::getLongForKey(const std::string& key) {
    return getNumberForKey("getLongForKey", key, &TDNumber::int64Value);
}
double FirebaseConfig::getDoubleForKey(const std::string& key) {
    return getNumberForKey("getDoubleForKey", key, &TDNumber::doubleValue);
}

// --- The app's version in the store

std::string FirebaseConfig::getLatestVersionStr() {
    if (m_cfgCache->getCfgLatestVersion().empty())
        m_cfgCache->setCfgLatestVersion(getStringForKey("latest_client_version"));
    return m_cfgCache->getCfgLatestVersion();
}

TDVersion* FirebaseConfig::getLatestVersion() {
    const std::string version = getLatestVersionStr();
    return version.empty() ? nullptr : TDVersion::create(version);
}

bool FirebaseConfig::isNewVersionAvailable(bool majorOrMinorOnly) {
    const TDVersion* latest = getLatestVersion();
    if (!latest) return false;
    const TDVersion* current = AppInfo::currentAppVersion();
    return majorOrMinorOnly ? isHigherRelease(*latest, *current) : latest->isHigherThan(*current);
}

// --- Advertising

bool FirebaseConfig::didUpdateAdMediationConfig() {
    return getLongForKey("ad_mediation") != 0 || m_didUpdate;
}

AdMediation FirebaseConfig::getAdMediation() {
    return getLongForKey("ad_mediation") == kAdMediationIronSource ? kAdMediationIronSource
                                                                   : kAdMediationAdmob;
}

int FirebaseConfig::getAdMediationANR() {
    const int64_t mode = getLongForKey("ad_mediation_anr");
    return mode >= 1 && mode <= 3 ? mode : 0;
}

int64_t FirebaseConfig::getAdANRUserCoolTimeHours() {
    const int64_t hours = getLongForKey("ad_anr_cool_hours");
    return hours == 0 && !m_didSucceed ? kANRCoolHours : hours;
}

int FirebaseConfig::getAdMediationFill() { return getLongForKey("ad_mediation_fill") == 1 ? 1 : 0; }
bool FirebaseConfig::isAdAutoCacheDisabled() { return getBoolForKey("ad_auto_cache_disabled"); }
bool FirebaseConfig::isAdMediationValueEnabled() { return getBoolForKey("ad_mediation_value_enable"); }

bool FirebaseConfig::isBannerAdEnabled() {
    if (!m_cfgCache->getIsBannerAdEnabled())
        m_cfgCache->setIsBannerAdEnabled(getBoolForKey("banner_ad_enabled"));
    return m_cfgCache->getIsBannerAdEnabled();
}

int FirebaseConfig::getBannerAdBeginLevel() {
    if (m_didUpdate && m_cfgCache->getBannerAdBeginLevel() <= 0)
        m_cfgCache->setBannerAdBeginLevel(getIntForKey("banner_ad_begin_level"));
    return m_cfgCache->getBannerAdBeginLevel();
}

// --- The game

bool FirebaseConfig::isIAPSpecialOfferEnable() {
    if (!m_didUpdate) return true;
    if (!m_cfgCache->getIsIAPSpecialOfferEnableCached()) {
        m_cfgCache->setIsIAPSpecialOfferEnable(!getBoolForKey("is_limited_purchase"));
        m_cfgCache->setIsIAPSpecialOfferEnableCached(true);
    }
    return m_cfgCache->getIsIAPSpecialOfferEnable();
}

bool FirebaseConfig::isStoreVideoDiamondsEnabled() { return getBoolForKey("store_video_diamonds_enabled"); }

int FirebaseConfig::getABTestStatus(const std::string& key) {
    return getStringForKey(key).empty() ? 1 : getIntForKey(key);
}

void FirebaseManager::init() { FirebaseManager_Android.call("staticInit"); }

extern "C" JNIEXPORT void JNICALL
Java_Analysis_Firebase_FirebaseConfig_jniFirebaseConfigUpdateCompleted(JNIEnv*, jclass, jboolean success) {
    FirebaseConfig::callbackUpdateCompleted(success);
}
