#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Ptr.h"
#include "framework/coding/TDVersion.h"
#include "framework/value/TDDictionary.h"

enum AdMediation : int;

// Switches that must not turn round in the middle of a run: they hold until the next fetch.
class FirebaseCfgCache : public engine::Ref {
public:
    bool getIsIAPSpecialOfferEnableCached() const { return isIAPSpecialOfferEnableCached_; }
    void setIsIAPSpecialOfferEnableCached(bool cached) { isIAPSpecialOfferEnableCached_ = cached; }
    bool getIsIAPSpecialOfferEnable() const { return isIAPSpecialOfferEnable_; }
    void setIsIAPSpecialOfferEnable(bool enable) { isIAPSpecialOfferEnable_ = enable; }
    const std::string& getCfgLatestVersion() const { return latestVersion_; }
    void setCfgLatestVersion(const std::string& version) { latestVersion_ = version; }
    bool getIsBannerAdEnabled() const { return isBannerAdEnabled_; }
    void setIsBannerAdEnabled(bool enabled) { isBannerAdEnabled_ = enabled; }
    int getBannerAdBeginLevel() const { return bannerAdBeginLevel_; }
    void setBannerAdBeginLevel(int level) { bannerAdBeginLevel_ = level; }
    void reset() { *this = {}; }

private:
    bool isIAPSpecialOfferEnableCached_ = false;
    bool isIAPSpecialOfferEnable_ = false;
    std::string latestVersion_;
    bool isBannerAdEnabled_ = false;
    int bannerAdBeginLevel_ = 0;
};

// Values that the makers set from afar, fetched once at every start.
class FirebaseConfig {
public:
    static constexpr const char* kFirebaseConfigCallbackEventDidUpdate =
        "kFirebaseConfigCallbackEventDidUpdate";

    static void updateConfig();
    static void callbackUpdateCompleted(bool success);
    static bool isUpdated() { return m_didUpdate; }  // in this run, if only by a failed fetch

    // Each value is read once between two fetches; an empty text is asked for again.
    static std::string getStringForKey(const std::string& key);
    static bool getBoolForKey(const std::string& key);
    static int64_t getLongForKey(const std::string& key);
    static double getDoubleForKey(const std::string& key);
    static int getIntForKey(const std::string& key) { return static_cast<int>(getLongForKey(key)); }
    static float getFloatForKey(const std::string& key) { return getDoubleForKey(key); }
    static bool hasConfigForKey(const std::string& key) { return !getStringForKey(key).empty(); }

    // --- The app's version in the store
    static std::string getLatestVersionStr();
    static tandrel2d::TDVersion* getLatestVersion();  // null when it is not known
    static bool isNewVersionAvailable(bool majorOrMinorOnly);

    // --- Advertising
    static bool didUpdateAdMediationConfig();
    static AdMediation getAdMediation();
    static int getAdMediationANR();
    static int64_t getAdANRUserCoolTimeHours();
    static int getAdMediationFill();
    static bool isAdConsentDisabled() { return false; }
    static bool isAdAutoCacheDisabled();
    static bool isAdMediationValueEnabled();
    static bool isBannerAdEnabled();
    static int getBannerAdBeginLevel();

    // --- The game
    static bool isIAPSpecialOfferEnable();
    static bool isStoreVideoDiamondsEnabled();
    static int getABTestStatus(const std::string& key);

private:
    template <class T>
    static T getNumberForKey(const char* method, const std::string& key,
                             T (tandrel2d::TDNumber::*as)() const);

    static bool m_didUpdate;   // a fetch is over
    static bool m_didSucceed;  // one has brought values
    static engine::Ptr<tandrel2d::TDDictionary> m_cfgDicCache;
    static engine::Ptr<FirebaseCfgCache> m_cfgCache;
};

class FirebaseManager {
public:
    static void init();
};
