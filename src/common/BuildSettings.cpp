#include "common/BuildSettings.h"

#include "engine/java/JavaBridge.h"

const bool kTextureEncryption = BUILD_kTextureEncryption;
const std::array<uint32_t, 4> kTextureKey = {BUILD_kTextureKey};
const int kGameTarget = BUILD_kGameTarget;
const char* const kAppID = BUILD_kAppID;
const char* const kTAAppID = BUILD_kTAAppID;
const char* const kTAServerUrl = BUILD_kTAServerUrl;
const char* const kAdmobAppID = BUILD_kAdmobAppID;
const char* const kAdmobInterstitialID = BUILD_kAdmobInterstitialID;
const char* const kAdmobVideoID = BUILD_kAdmobVideoID;
const char* const kAdmobVideoIDHigh = BUILD_kAdmobVideoIDHigh;
const char* const kAdmobVideoIDExtra = BUILD_kAdmobVideoIDExtra;
const char* const kAdmobBannerID = BUILD_kAdmobBannerID;
const char* const kAdmobVideoIDValue = BUILD_kAdmobVideoIDValue;
const char* const kAdmobInterstitialIDValue = BUILD_kAdmobInterstitialIDValue;
const char* const kAdIronSourceAppKey = BUILD_kAdIronSourceAppKey;
const char* const kAdIronSourceInterstitialID = BUILD_kAdIronSourceInterstitialID;
const char* const kTermsOfUseUrl = BUILD_kTermsOfUseUrl;
const char* const kPrivacyPolicyUrl = BUILD_kPrivacyPolicyUrl;

// The Java part asks by these names, from any thread.
extern "C" JNIEXPORT jint JNICALL Java_Global_GlobalConfig_jniGameTarget(JNIEnv*, jclass) {
    return kGameTarget;
}

#define EXPORT_SETTING(name)                                                                       \
    extern "C" JNIEXPORT jstring JNICALL Java_Global_GlobalConfig_jni##name(JNIEnv* env, jclass) { \
        return engine::java::toJava(env, std::string_view(k##name));                               \
    }

EXPORT_SETTING(AppID)
EXPORT_SETTING(TAAppID)
EXPORT_SETTING(TAServerUrl)
EXPORT_SETTING(AdmobAppID)
EXPORT_SETTING(AdmobInterstitialID)
EXPORT_SETTING(AdmobVideoID)
EXPORT_SETTING(AdmobVideoIDHigh)
EXPORT_SETTING(AdmobVideoIDExtra)
EXPORT_SETTING(AdmobBannerID)
EXPORT_SETTING(AdmobVideoIDValue)
EXPORT_SETTING(AdmobInterstitialIDValue)
EXPORT_SETTING(AdIronSourceAppKey)
EXPORT_SETTING(AdIronSourceInterstitialID)
