#pragma once

#include <map>
#include <string>

#include "framework/localization/TDLanguageManager.h"
#include "platform/TAEvents.h"

// Names of what the analytics service knows about a player.
class TAUserProperty {
public:
    static constexpr const char* kUserPropertyNameCookLevel = "qv_cook_level";
    static constexpr const char* kUserPropertyNameGems = "qv_gems";
    static constexpr const char* kUserPropertyNameUMPConsent = "qv_ump_status";
    static constexpr const char* kUserPropertyNameUserGroup = "qv_user_group";
    static constexpr const char* kUserPropertyNameANRAdmob = "qv_anr_admob";
    static constexpr const char* kUserPropertyNameANRIronsource = "qv_anr_ironsource";
};

// Hands events to the analytics service at once. Without an event, or with one that says nothing, it does
// nothing.
class TAManager {
public:
    static void appLaunch(bool firstLaunch, tandrel2d::TDLanguageType language, int cookLevel, int diamonds);
    static void pay(TAEventPay* event);
    static void videoAdCompleted(TAEventVideoAd* event);
    static void gemsChanged(TAEventGems* event);
    static void restaurantBuild(int restaurant, int chest, int step);
    static void cookLevelUp(int level);
    static void purchaseEnergy(TAEventPurchaseEnergy* event);
    static void seasonPass(TAEventSeasonPass* event);
    static void seasonPassPurchase(TAEventSeasonPassPurchase* event);
    static void miniMerge(TAEventMiniMerge* event);
    static void leaderboard(TAEventLeaderboard* event);
    static void mission(TAEventMission* event);
    static void missionCompleted(TAEventMissionCompleted* event);
    static void mergeOrder(TAEventMergeOrder* event);
    static void ATTConsentEvent(TAEventATTConsent* event) {}
    static void event(const std::string& name);
    static void event(const std::string& name, const std::map<std::string, std::string>& properties);

    static void abTest1(ABTestTag tag) { abTest("abTest1", tag); }
    static void abTest2(ABTestTag tag) { abTest("abTest2", tag); }
    static void abTest3(ABTestTag tag) { abTest("abTest3", tag); }
    static void setUserPropertyInt(const std::string& name, int value);
    static void setUserPropertyOnceInt(const std::string& name, int value);

private:
    static void abTest(const char* method, ABTestTag tag);
};
