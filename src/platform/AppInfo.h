#pragma once

#include <string>

#include "common/Times.h"
#include "engine/base/Ptr.h"
#include "framework/coding/TDCoding.h"
#include "framework/coding/TDVersion.h"
#include "framework/date/TDDate.h"
#include "platform/InAppEvent.h"

// How often the app hung while a network's advertisements ran, as that network rates it.
using AdUserANRRate = int;
inline constexpr AdUserANRRate kUserANRFlagged = 4;

using UMPStatus = int;  // the state of the consent to advertising, in the platform's numbers

// Counts the first two codes alone: 1.5.3 is no higher release than 1.5.0.
bool isHigherRelease(const tandrel2d::TDVersion& version, const tandrel2d::TDVersion& than);

// The installation: its version and the reminders of newer ones, advertising and consent, the player's group.
class AppInfo : public tandrel2d::TDCoding {
public:
    using TDCoding::TDCoding;

    // --- The app's version
    tandrel2d::TDVersion* localAppVersion() const;  // of the last run
    const std::string& localAppVersionStr() const { return appVersion_; }
    static tandrel2d::TDVersion* currentAppVersion();  // the installed one
    static std::string currentAppVersionStr();
    bool updateVersion();  // at the start; answers whether another version ran before

    // --- Newer versions in the store. Each major or minor one reminds once.
    bool canUpgradeVersion();
    bool remindNewVersion() { return canUpgradeVersion() && !didRemindNewVersion_; }
    void didRemindNewVersion();
    bool autoPopNewVersion() { return canUpgradeVersion() && !didAutoPopNewVersion_; }
    void didAutoPopNewVersion();
    void didClickUpdateVersion();
    bool shouldClaimUpdateReward() const { return shouldClaimUpdateReward_; }
    void didClaimUpdateReward();

    // --- The installation
    bool isFirstLaunch() const { return isFirstLaunch_; }  // no saved record was found
    void setIsFirstLaunch(bool first) { isFirstLaunch_ = first; }
    void applicationLaunched();
    tandrel2d::TDDate* getInstallDate() const { return installDate_; }
    void setInstallDate(double seconds);
    UserGroup getUserGroup() const { return userGroup_; }
    void setUserGroup(UserGroup group);  // the first one stays
    int getRatedRestaurantID() const { return ratedRestaurantID_; }
    void setRatedRestaurantID(int restaurant);

    // --- Advertising
    bool isAdRemoved() const { return isAdRemoved_; }
    void setIsAdRemoved(bool removed);
    bool isAdSuccessCached() const { return isAdSuccessCached_; }
    void setIsAdSuccessCached(bool cached);
    bool isUserBeforeBannerAd() const { return isUserBeforeBannerAd_; }
    void setIsUserBeforeBannerAd(bool before);

    AdUserANRRate getUserANRRate() const { return admob_.rate; }
    double getUserANRDetectedTime() const { return admob_.flaggedAt.at; }
    double getSecondsSinceUserANR() { return admob_.flaggedAt.elapsed(*this); }
    void detectedUserANRRate(AdUserANRRate rate) { detected(admob_, rate); }
    AdUserANRRate getUserANRRateIronSource() const { return ironSource_.rate; }
    double getUserANRDetectedTimeIronSource() const { return ironSource_.flaggedAt.at; }
    double getSecondsSinceUserANRIronSource() { return ironSource_.flaggedAt.elapsed(*this); }
    void detectedUserANRRateIronSource(AdUserANRRate rate) { detected(ironSource_, rate); }
    bool isANRUser() const { return admob_.rate == kUserANRFlagged || ironSource_.rate == kUserANRFlagged; }

    // --- Consent
    bool isAcceptConsentGDPR() const { return isAcceptConsentGDPR_; }
    void setIsAcceptConsentGDPR(bool accepted);
    double getAcceptConsentGDPRTime() const { return acceptConsentGDPRTime_; }
    void setAcceptConsentGDPRTime(double time);
    UMPStatus getUMPStatus() const { return umpStatus_; }
    void didUMPConsentObtain(UMPStatus status);
    void addAutoPopupUMPConsentTimes();
    bool shouldAutoPopupUMPConsent();

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    struct Hangs {
        AdUserANRRate rate = 0;
        SavedMoment flaggedAt{0};
    };

    void forgetReminders();
    void detected(Hangs& hangs, AdUserANRRate rate);

    std::string appVersion_;
    bool isFirstLaunch_ = true;  // not saved
    engine::Ptr<tandrel2d::TDDate> installDate_;
    UserGroup userGroup_ = 0;
    int ratedRestaurantID_ = 2;  // the restaurant from which the next question may come

    engine::Ptr<tandrel2d::TDVersion> latestVersion_;  // of those that the store offered
    bool didRemindNewVersion_ = false;
    bool didAutoPopNewVersion_ = false;
    double autoPopNewVersionTime_ = -1;
    std::string clickUpdateVersion_;
    bool shouldClaimUpdateReward_ = false;

    bool isAdRemoved_ = false;
    bool isAdSuccessCached_ = false;
    bool isUserBeforeBannerAd_ = false;
    Hangs admob_, ironSource_;

    bool isAcceptConsentGDPR_ = false;
    double acceptConsentGDPRTime_ = -1;
    int autoPopupUMPNum_ = 0;
    SavedMoment lastPopupUMPDate_{0};
    UMPStatus umpStatus_ = 0;
};
