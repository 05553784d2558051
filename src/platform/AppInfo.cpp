#include "platform/AppInfo.h"

#include <cctype>
#include <limits>

#include "common/Constants.h"
#include "common/Records.h"
#include "framework/system/TDAppHelper.h"
#include "platform/AdManager.h"
#include "platform/FirebaseConfig.h"

using namespace tandrel2d;

namespace {

constexpr const char* kCoderKey_AppVersion = "1";
constexpr const char* kCoderKey_AdRemoved = "2";
constexpr const char* kCoderKey_ConsentGDPR = "5";
constexpr const char* kCoderKey_ConsentGDPRTime = "6";
constexpr const char* kCoderKey_DidRemindNewVersion = "7";
constexpr const char* kCoderKey_DidAutoPopNewVersion = "8";
constexpr const char* kCoderKey_ClickUpdateVersion = "9";
constexpr const char* kCoderKey_ShouldClaimUpdateReward = "10";
constexpr const char* kCoderKey_LocalLatestVersion = "12";
constexpr const char* kCoderKey_AutoPopNewVersionTime = "13";
constexpr const char* kCoderKey_InstallDate = "14";
constexpr const char* kCoderKeyUserANRRate = "a";
constexpr const char* kCoderKeyUserANRDetectedTime = "b";
constexpr const char* kCoderKeyIsAdSuccessCached = "c";
constexpr const char* kCoderKeyUserANRRateIronSource = "d";
constexpr const char* kCoderKeyUserANRDetectedTimeIronSource = "g";
constexpr const char* kCoderKeyAutoPopupUMPNum = "h";
constexpr const char* kCoderKeyLastPopupUMPDate = "i";
constexpr const char* kCoderKeyUMPStatus = "j";
constexpr const char* kCoderKeyIsUserBeforeBannerAd = "k";
constexpr const char* kCoderKeyUserGroup = "l";
constexpr const char* kCoderKeyRatedRestaurantID = "m";

constexpr int kMostUMPPopups = 4;
constexpr double kFirstUMPWait = kSecondsPerDay;
constexpr double kNextUMPWait = 3 * kSecondsPerDay;
constexpr int kFirstRatedRestaurant = 2;
constexpr int kAnyInt = std::numeric_limits<int>::max();

// A damaged save may hold any text.
bool isVersion(const std::string& text) {
    return !text.empty() && std::isdigit(static_cast<unsigned char>(text.front()));
}

void encodeUnlessZero(TDCoder* coder, int value, const char* key) {
    if (value != 0) coder->encodeIntForKey(value, key);
}
void encodeUnlessZero(TDCoder* coder, double value, const char* key) {
    if (value != 0) coder->encodeDoubleForKey(value, key);
}
void encodeIfTrue(TDCoder* coder, bool value, const char* key) {
    if (value) coder->encodeBoolForKey(value, key);
}

}  // namespace

bool isHigherRelease(const TDVersion& version, const TDVersion& than) {
    return TDVersion(version.getVersionCode1(), version.getVersionCode2(), 0, 0)
        .isHigherThan(TDVersion(than.getVersionCode1(), than.getVersionCode2(), 0, 0));
}

// --- The app's version

TDVersion* AppInfo::localAppVersion() const { return TDVersion::create(appVersion_); }
TDVersion* AppInfo::currentAppVersion() { return TDVersion::create(currentAppVersionStr()); }
std::string AppInfo::currentAppVersionStr() { return TDAppHelper::appVersion(); }

bool AppInfo::updateVersion() {
    const std::string current = currentAppVersionStr();
    if (appVersion_ == current) return false;
    const bool isUpdate = !appVersion_.empty();
    if (isVersion(appVersion_) && isHigherRelease(TDVersion(current), TDVersion(appVersion_)))
        shouldClaimUpdateReward_ = true;
    if (isUpdate) clickUpdateVersion_.clear();
    appVersion_ = current;
    forgetReminders();
    return isUpdate;
}

void AppInfo::forgetReminders() {
    didRemindNewVersion_ = didAutoPopNewVersion_ = false;
    autoPopNewVersionTime_ = -1;
    dataChanged();
}

// --- Newer versions in the store

bool AppInfo::canUpgradeVersion() {
    if (!FirebaseConfig::isNewVersionAvailable(true)) return false;
    TDVersion* latest = FirebaseConfig::getLatestVersion();
    if (!latestVersion_ || isHigherRelease(*latest, *latestVersion_)) {
        latestVersion_ = latest;
        forgetReminders();
    }
    return true;
}

void AppInfo::didRemindNewVersion() {
    didRemindNewVersion_ = true;
    dataChanged();
}

void AppInfo::didAutoPopNewVersion() {
    didAutoPopNewVersion_ = true;
    autoPopNewVersionTime_ = deviceTime();
    dataChanged();
}

void AppInfo::didClickUpdateVersion() {
    if (!latestVersion_) return;
    clickUpdateVersion_ = std::to_string(latestVersion_->getVersionCode1()) + "." +
                          std::to_string(latestVersion_->getVersionCode2());
    dataChanged();
}

void AppInfo::didClaimUpdateReward() {
    shouldClaimUpdateReward_ = false;
    dataChanged();
}

// --- The installation

void AppInfo::applicationLaunched() {
    if (!installDate_) setInstallDate(deviceTime());
}

void AppInfo::setInstallDate(double seconds) {
    installDate_ = TDDate::createWithSecondsSince1970(seconds);
    dataChanged();
}

void AppInfo::setUserGroup(UserGroup group) {
    if (userGroup_ == 0) changeValue(*this, userGroup_, group);
}

void AppInfo::setRatedRestaurantID(int restaurant) { changeValue(*this, ratedRestaurantID_, restaurant); }

// --- Advertising

void AppInfo::setIsAdRemoved(bool removed) { changeValue(*this, isAdRemoved_, removed); }
void AppInfo::setIsAdSuccessCached(bool cached) { changeValue(*this, isAdSuccessCached_, cached); }
void AppInfo::setIsUserBeforeBannerAd(bool before) { changeValue(*this, isUserBeforeBannerAd_, before); }

void AppInfo::detected(Hangs& hangs, AdUserANRRate rate) {
    changeValue(*this, hangs.rate, rate);
    if (rate == kUserANRFlagged) changeValue(*this, hangs.flaggedAt.at, deviceTime());
}

// --- Consent

void AppInfo::setIsAcceptConsentGDPR(bool accepted) { changeValue(*this, isAcceptConsentGDPR_, accepted); }
void AppInfo::setAcceptConsentGDPRTime(double time) { changeValue(*this, acceptConsentGDPRTime_, time); }

void AppInfo::didUMPConsentObtain(UMPStatus status) {
    if (!lastPopupUMPDate_.isSet()) changeValue(*this, lastPopupUMPDate_.at, deviceTime());
    changeValue(*this, umpStatus_, status);
}

void AppInfo::addAutoPopupUMPConsentTimes() {
    autoPopupUMPNum_ = addAmounts(autoPopupUMPNum_, 1);
    lastPopupUMPDate_.setNow();
    dataChanged();
}

bool AppInfo::shouldAutoPopupUMPConsent() {
    if (autoPopupUMPNum_ >= kMostUMPPopups) return false;
    const double wait = autoPopupUMPNum_ == 0 ? kFirstUMPWait : kNextUMPWait;
    if (lastPopupUMPDate_.isSet() && lastPopupUMPDate_.elapsed(*this) < wait) return false;
    return AdManager::isUMPConsentRejectedAndReadyAgain();
}

// --- Saving

void AppInfo::encodeWithCoder(TDCoder* coder) {
    coder->encodeStringForKey(appVersion_, kCoderKey_AppVersion);
    coder->encodeBoolForKey(isAdRemoved_, kCoderKey_AdRemoved);
    coder->encodeBoolForKey(isAcceptConsentGDPR_, kCoderKey_ConsentGDPR);
    coder->encodeDoubleForKey(acceptConsentGDPRTime_, kCoderKey_ConsentGDPRTime);
    if (installDate_) coder->encodeDoubleForKey(installDate_->getSecondsSince1970(), kCoderKey_InstallDate);
    coder->encodeBoolForKey(didRemindNewVersion_, kCoderKey_DidRemindNewVersion);
    coder->encodeBoolForKey(didAutoPopNewVersion_, kCoderKey_DidAutoPopNewVersion);
    coder->encodeDoubleForKey(autoPopNewVersionTime_, kCoderKey_AutoPopNewVersionTime);
    coder->encodeStringForKey(clickUpdateVersion_, kCoderKey_ClickUpdateVersion);
    coder->encodeBoolForKey(shouldClaimUpdateReward_, kCoderKey_ShouldClaimUpdateReward);
    coder->encodeObjectForKey(latestVersion_, kCoderKey_LocalLatestVersion);
    encodeUnlessZero(coder, admob_.rate, kCoderKeyUserANRRate);
    encodeUnlessZero(coder, admob_.flaggedAt.at, kCoderKeyUserANRDetectedTime);
    encodeIfTrue(coder, isAdSuccessCached_, kCoderKeyIsAdSuccessCached);
    encodeUnlessZero(coder, ironSource_.rate, kCoderKeyUserANRRateIronSource);
    encodeUnlessZero(coder, ironSource_.flaggedAt.at, kCoderKeyUserANRDetectedTimeIronSource);
    encodeUnlessZero(coder, autoPopupUMPNum_, kCoderKeyAutoPopupUMPNum);
    encodeUnlessZero(coder, lastPopupUMPDate_.at, kCoderKeyLastPopupUMPDate);
    encodeUnlessZero(coder, umpStatus_, kCoderKeyUMPStatus);
    encodeIfTrue(coder, isUserBeforeBannerAd_, kCoderKeyIsUserBeforeBannerAd);
    encodeUnlessZero(coder, userGroup_, kCoderKeyUserGroup);
    coder->encodeIntForKey(ratedRestaurantID_, kCoderKeyRatedRestaurantID);
}

void AppInfo::initWithCoder(TDCoder* coder) {
    isFirstLaunch_ = false;
    appVersion_ = decodeText(coder, kCoderKey_AppVersion);
    isAdRemoved_ = coder->decodeBoolForKey(kCoderKey_AdRemoved);
    isAcceptConsentGDPR_ = coder->decodeBoolForKey(kCoderKey_ConsentGDPR);
    acceptConsentGDPRTime_ = decodeMoment(coder, kCoderKey_ConsentGDPRTime);
    if (const double date = decodeMoment(coder, kCoderKey_InstallDate); date > 0)
        installDate_ = TDDate::createWithSecondsSince1970(date);
    didRemindNewVersion_ = coder->decodeBoolForKey(kCoderKey_DidRemindNewVersion);
    didAutoPopNewVersion_ = coder->decodeBoolForKey(kCoderKey_DidAutoPopNewVersion);
    autoPopNewVersionTime_ = decodeMoment(coder, kCoderKey_AutoPopNewVersionTime);
    clickUpdateVersion_ = decodeText(coder, kCoderKey_ClickUpdateVersion);
    shouldClaimUpdateReward_ = coder->decodeBoolForKey(kCoderKey_ShouldClaimUpdateReward);
    if (TDCoder* version = coder->decodeObjectForKey(kCoderKey_LocalLatestVersion)) {
        latestVersion_ = engine::make<TDVersion>();
        latestVersion_->initWithCoder(version);
    }
    admob_ = {coder->decodeIntForKey(kCoderKeyUserANRRate),
              {decodeMoment(coder, kCoderKeyUserANRDetectedTime, 0)}};
    isAdSuccessCached_ = coder->decodeBoolForKey(kCoderKeyIsAdSuccessCached);
    ironSource_ = {coder->decodeIntForKey(kCoderKeyUserANRRateIronSource),
                   {decodeMoment(coder, kCoderKeyUserANRDetectedTimeIronSource, 0)}};
    autoPopupUMPNum_ = decodeAmount(coder, kCoderKeyAutoPopupUMPNum);
    lastPopupUMPDate_.at = decodeMoment(coder, kCoderKeyLastPopupUMPDate, 0);
    umpStatus_ = coder->decodeIntForKey(kCoderKeyUMPStatus);
    isUserBeforeBannerAd_ = coder->decodeBoolForKey(kCoderKeyIsUserBeforeBannerAd);
    userGroup_ = decodeAmount(coder, kCoderKeyUserGroup);
    ratedRestaurantID_ = decodeWithin(coder, kCoderKeyRatedRestaurantID, 1, kAnyInt, kFirstRatedRestaurant);
}
