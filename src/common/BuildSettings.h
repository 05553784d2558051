#pragma once

#include <array>
#include <cstdint>

// Numbers, keys and accounts that differ from build to build; BuildSettings.cmake lists and explains them.
extern const bool kTextureEncryption;
extern const std::array<uint32_t, 4> kTextureKey;  // never logged
extern const int kGameTarget;
extern const char* const kAppID;
extern const char* const kTAAppID;
extern const char* const kTAServerUrl;
extern const char* const kAdmobAppID;
extern const char* const kAdmobInterstitialID;
extern const char* const kAdmobVideoID;
extern const char* const kAdmobVideoIDHigh;
extern const char* const kAdmobVideoIDExtra;
extern const char* const kAdmobBannerID;
extern const char* const kAdmobVideoIDValue;
extern const char* const kAdmobInterstitialIDValue;
extern const char* const kAdIronSourceAppKey;
extern const char* const kAdIronSourceInterstitialID;
extern const char* const kTermsOfUseUrl;
extern const char* const kPrivacyPolicyUrl;
