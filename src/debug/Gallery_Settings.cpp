/*
 * Builds the list of settings windows for the gallery. Where create() takes an argument, a lambda
 * supplies it, so that every entry can be called without any; the others are listed as plain
 * functions.
 */
#include "debug/Gallery.h"
#include "settings/AboutAlert.h"
#include "settings/EditProfileAlert.h"
#include "settings/LanguagesAlert.h"
#include "settings/MoreGamesAlert.h"
#include "settings/PersonalizedAdsAlert.h"
#include "settings/QuitGameAlert.h"
#include "settings/SettingsAlert.h"
#include "settings/UpdateAlerts.h"

// EditFrame and EditProfile open the same window with a different page. namedSections() in
// TestAlerts.cpp refers to several of these names as strings, so a rename has to be made in both
// places.
std::vector<GalleryEntry> Gallery::settings() {
    return {
        {"About", [] { return AboutAlert::create(true); }},
        {"AskForTracking",
         [] { return ATTPersonalizedAdsAlert::create(ATTPersonalizedAdsAlert::kMainScene); }},
        {"EditFrame", [] { return EditProfileAlert::create(EditProfileAlert::kFrames); }},
        {"EditProfile", [] { return EditProfileAlert::create(EditProfileAlert::kAvatars); }},
        {"Languages", LanguagesAlert::create},
        {"MoreGames", MoreGamesAlert::create},
        {"PersonalizedAds",
         [] { return PersonalizedAdsAlert::create(PersonalizedAdsAlert::kInformational); }},
        {"PersonalizedAdsRefused",
         [] { return PersonalizedAdsAlert::create(PersonalizedAdsAlert::kConsentRefused); }},
        {"QuitGame", QuitGameAlert::create},
        {"Settings", SettingsAlert::create},
        {"UpdateReminder", UpdateReminderAlert::create},
        {"UpdateReward", UpdateRewardAlert::create},
    };
}
