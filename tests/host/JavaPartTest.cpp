#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "engine/java/JavaBridge.h"
#include "framework/coding/SaveSet.h"
#include "host/JavaFixture.h"

using namespace engine;
using host::VirtualMachine;

namespace {

std::vector<std::string> heard;
std::set<std::string> heardClasses;

// Takes the place of an export of the game and notes its calls, until the test ends.
void hear(const char* className, const char* name, const char* signature, void* function) {
    JNIEnv* env = java::environment();
    const JNINativeMethod method{const_cast<char*>(name), const_cast<char*>(signature), function};
    const jclass type = env->FindClass(className);
    ASSERT_TRUE(type);
    ASSERT_EQ(env->RegisterNatives(type, &method, 1), JNI_OK);
    heardClasses.insert(className);
    env->DeleteLocalRef(type);
}

void note(std::string what) { heard.push_back(std::move(what)); }

class JavaPart : public JavaFixture {
protected:
    void SetUp() override {
        JavaFixture::SetUp();
        heard.clear();
    }
    void TearDown() override {
        JNIEnv* env = java::environment();
        for (const std::string& className : std::exchange(heardClasses, {}))
            env->UnregisterNatives(env->FindClass(className.c_str()));
        JavaFixture::TearDown();
    }
};

struct Method {
    const char *className, *name, *signature;
};

constexpr Method kMethods[] = {
    {"Tandrel2D/Date/TDDateBoot", "getSystemRealUpTime", "()D"},
    {"Tandrel2D/Utility/TDAppHelper", "getAppVersion", "()Ljava/lang/String;"},
    {"Tandrel2D/Utility/TDAppHelper", "getAppName", "()Ljava/lang/String;"},
    {"Tandrel2D/Utility/TDAppHelper", "openInAppUrl", "(Ljava/lang/String;)V"},
    {"Tandrel2D/Utility/TDAppHelper", "showStoreRate", "()V"},
    {"Tandrel2D/Utility/TDAppHelper", "showAppStore", "()V"},
    {"Tandrel2D/Utility/TDAppHelper", "showStore", "(Ljava/lang/String;Ljava/lang/String;)V"},
    {"Tandrel2D/Utility/TDAppHelper", "showContactEmail",
     "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V"},
    {"Tandrel2D/Utility/TDAppHelper", "isInstalledApp", "(Ljava/lang/String;)Z"},
    {"Tandrel2D/Utility/TDAppHelper", "openInstalledApp", "(Ljava/lang/String;)V"},
    {"Tandrel2D/Utility/TDAppHelper", "exitGame", "()V"},
    {"Tandrel2D/Utility/TDInAppReview", "isSupportInAppReview", "()Z"},
    {"Tandrel2D/Utility/TDInAppReview", "prepare", "()V"},
    {"Tandrel2D/Utility/TDInAppReview", "tryToShow", "()Z"},
    {"Tandrel2D/Utility/TDSystemAlertHelper", "showAlert",
     "(ILjava/lang/String;Ljava/lang/String;[Ljava/lang/String;)V"},
    {"Tandrel2D/Utility/TDSystemMessageHelper", "showMessage", "(Ljava/lang/String;)V"},
    {"Tandrel2D/Utility/TDDeviceHelper", "isChineseTraditionalSystem", "()Z"},
    {"Tandrel2D/Utility/TDDeviceHelper", "isAndroidCutoutEnabled", "()Z"},
    {"Tandrel2D/Utility/TDDeviceHelper", "getSafeInsets", "()[I"},
    {"Tandrel2D/Utility/TDDeviceHelper", "getDeviceFPS", "()F"},
    {"Tandrel2D/Utility/TDHapticFeedback", "isAvailable", "()Z"},
    {"Tandrel2D/Utility/TDHapticFeedback", "hapticOccurred", "(I)V"},
    {"Ads/AdManager", "staticInit", "(IIIZZZZ)V"},
    {"Ads/AdManager", "staticIsSupportAdmobMediation", "()Z"},
    {"Ads/AdManager", "staticForceAllAdsIncludeConsent", "(Z)V"},
    {"Ads/AdManager", "staticIsSupportAdConsent", "()Z"},
    {"Ads/AdManager", "staticIsConsentRequiredAndReady", "()Z"},
    {"Ads/AdManager", "staticShowConsentAlert", "()V"},
    {"Ads/AdManager", "staticIsConsentObtainedAndAccepted", "()Z"},
    {"Ads/AdManager", "staticIsConsentObtainedAndRejected", "()Z"},
    {"Ads/AdManager", "staticIsConsentRejectedAndReadyAgain", "()Z"},
    {"Ads/AdManager", "staticIsConsentOptionsRequired", "()Z"},
    {"Ads/AdManager", "staticShowConsentOptionsAlert", "()V"},
    {"Ads/AdManager", "staticPrepareAdVideo", "(Z)V"},
    {"Ads/AdManager", "staticIsAdVideoCached", "(Z)Z"},
    {"Ads/AdManager", "staticIsLoadingAdVideo", "()Z"},
    {"Ads/AdManager", "staticShowAdVideo", "(ZZ)Z"},
    {"Ads/AdManager", "staticPrepareInterstitial", "(Z)V"},
    {"Ads/AdManager", "staticShowInterstitial", "(ZZ)Z"},
    {"Ads/AdManager", "isAdDisable", "()Z"},
    {"Ads/AdManager", "staticEnableConsentTestAndAddTestDevice", "(Ljava/lang/String;)V"},
    {"Ads/AdManager", "staticEnableConsentTestClearConsentInfo", "()V"},
    {"Ads/AdManager", "staticShowIronSourceTestSuite", "()V"},
    {"Ads/AdBanner", "staticShowBanner", "()V"},
    {"Ads/AdBanner", "staticDismissBanner", "()V"},
    {"Ads/AdBanner", "staticIsBannerDisplaying", "()Z"},
    {"Analysis/Firebase/FirebaseManager", "staticInit", "()V"},
    {"Analysis/Firebase/FirebaseConfig", "update", "()V"},
    {"Analysis/Firebase/FirebaseConfig", "getStringForKey", "(Ljava/lang/String;)Ljava/lang/String;"},
    {"Analysis/Firebase/FirebaseConfig", "getBoolForKey", "(Ljava/lang/String;)Z"},
    {"Analysis/Firebase/FirebaseConfig", "getLongForKey", "(Ljava/lang/String;)J"},
    {"Analysis/Firebase/FirebaseConfig", "getDoubleForKey", "(Ljava/lang/String;)D"},
    {"Analysis/ThinkingAnalytics/TAManager", "appLaunch", "(ZLjava/lang/String;II)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "pay", "(IZFIIIILjava/lang/String;)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "videoAdCompleted", "(II)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "gemsChanged", "(ZIIII)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "restaurantBuild", "(III)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "cookLevelUp", "(I)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "purchaseEnergy", "(II)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "seasonPass", "(III)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "seasonPassPurchase", "(IIII)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "miniMerge", "(III)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "leaderboard", "(IIII)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "mission", "(II)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "missionCompleted", "(III)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "mergeOrder", "(IIII)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "event", "(Ljava/lang/String;)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "event",
     "(Ljava/lang/String;[Ljava/lang/String;[Ljava/lang/String;)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "abTest1", "(I)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "abTest2", "(I)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "abTest3", "(I)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "setUserPropertyInt", "(Ljava/lang/String;I)V"},
    {"Analysis/ThinkingAnalytics/TAManager", "setUserPropertyOnceInt", "(Ljava/lang/String;I)V"},
    {"notification/TDNotificationManager", "staticInit", "()V"},
    {"notification/TDNotificationManager", "staticRequestPermission", "(Z)V"},
    {"notification/TDNotificationManager", "staticHasPermission", "(Z)Z"},
    {"notification/TDNotificationManager", "staticClearBadgeNumber", "()V"},
    {"notification/TDNotificationManager", "staticScheduleNotification", "(DILjava/lang/String;Z)V"},
    {"notification/TDNotificationManager", "staticCancelNotification", "(I)V"},
    {"notification/TDNotificationManager", "staticCancelAllNotifications", "()V"},
    {"Network/NetworkManager", "isNetworkAvailable", "()Z"},
    {"IAP/IAPManager", "staticInit", "()V"},
    {"IAP/IAPManager", "staticSetSystemAlert", "(I)V"},
    {"IAP/IAPManager", "staticUpdateAllPrices", "([Ljava/lang/String;)V"},
    {"IAP/IAPManager", "staticPurchaseProduct", "(Ljava/lang/String;Z)V"},
    {"IAP/IAPManager", "staticShowAlertPurchaseSuccess", "(Ljava/lang/String;)V"},
    {"velmorrand/InAppEvent", "getUserGroup", "()I"},
};

TEST_F(JavaPart, HasEveryMethodThatTheGameCalls) {
    for (const auto& [className, name, signature] : kMethods)
        EXPECT_TRUE(java::hasMethod(className, name, signature)) << className << '.' << name << signature;
}

TEST_F(JavaPart, AnswersAndSkipsWhatIsMissing) {
    EXPECT_EQ(java::call<std::string>("Tandrel2D/Utility/TDAppHelper", "getAppName"), "Velmorrand");
    java::call("host/Options", "set", {"refresh", "0"});  // as a display without a rate says
    EXPECT_EQ(java::call<float>("Tandrel2D/Utility/TDDeviceHelper", "getDeviceFPS"), 60);
    EXPECT_TRUE(java::call<bool>("notification/TDNotificationManager", "staticHasPermission", {true}));
    EXPECT_EQ(java::call<int64_t>("Analysis/Firebase/FirebaseConfig", "getLongForKey", {"ad_anr_cool_hours"}),
              72);
    EXPECT_TRUE(java::call<bool>("Analysis/Firebase/FirebaseConfig", "getBoolForKey",
                                 {"store_video_diamonds_enabled"}));
    EXPECT_NEAR(java::call<double>("Tandrel2D/Date/TDDateBoot", "getSystemRealUpTime"),
                static_cast<double>(Clock::shared().bootNanoseconds()) / 1e9, 1e-3);

    EXPECT_FALSE(java::call<bool>("notification/TDNotificationManager", "staticHasPermission", {1}));
    EXPECT_EQ(java::call<std::string>("Tandrel2D/Utility/TDAppHelper", "getAppVersion", {"?"}), "");
    EXPECT_EQ(java::call<double>("No/Such/Class", "at all"), 0.0);
    EXPECT_FALSE(java::hasMethod("Ads/AdManager", "isAdDisable", "()V"));
}

TEST_F(JavaPart, CarriesTextsAndNumbersBothWays) {
    const std::string text = "ไทย हिन्दी 中文 🍰";
    VirtualMachine::setOption("greeting", text);
    EXPECT_EQ(java::call<std::string>("host/Options", "get", {"greeting", ""}), text);
    VirtualMachine::setOption("greeting", "cake \xF0\x9F");
    EXPECT_EQ(java::call<std::string>("host/Options", "get", {"greeting", ""}), "cake \uFFFD");

    const std::vector<std::string> names{"level", "mood"}, values{"7", "🙂"};
    java::call("Analysis/ThinkingAnalytics/TAManager", "event", {"served", names, values});
    EXPECT_EQ(lines, std::vector<std::string>{"Analytics: served level=7 mood=🙂"});

    EXPECT_TRUE(
        java::call<std::vector<int32_t>>("Tandrel2D/Utility/TDDeviceHelper", "getSafeInsets").empty());
    VirtualMachine::setOption("insets", "90,0,0,120");
    EXPECT_EQ(java::call<std::vector<int32_t>>("Tandrel2D/Utility/TDDeviceHelper", "getSafeInsets"),
              (std::vector<int32_t>{90, 0, 0, 120}));
    VirtualMachine::setOption("insets", "");
}

TEST_F(JavaPart, TellsTraditionalChineseFromTheLanguage) {
    const std::pair<const char*, bool> cases[] = {{"zh_TW", true},  {"zh-HK", true},       {"zh-Hant", true},
                                                  {"zh_CN", false}, {"zh-Hans-HK", false}, {"zh", false},
                                                  {"en_TW", false}};
    for (const auto& [language, traditional] : cases) {
        VirtualMachine::setOption("language", language);
        EXPECT_EQ(java::call<bool>("Tandrel2D/Utility/TDDeviceHelper", "isChineseTraditionalSystem"),
                  traditional)
            << language;
    }
}

class Videos : public JavaPart {
protected:
    void SetUp() override {
        JavaPart::SetUp();
        hear("Ads/AdManager", "jniAdVideoDidCache", "(I)V",
             reinterpret_cast<void*>(+[](JNIEnv*, jclass, jint) { note("loaded"); }));
        hear("Ads/AdManager", "jniAdVideoDidCacheFailed", "()V",
             reinterpret_cast<void*>(+[](JNIEnv*, jclass) { note("not loaded"); }));
        hear("Ads/AdManager", "jniAdVideoDidShow", "(I)V",
             reinterpret_cast<void*>(+[](JNIEnv*, jclass, jint) { note("shown"); }));
        hear("Ads/AdManager", "jniAdVideoCompleted", "(I)V",
             reinterpret_cast<void*>(+[](JNIEnv*, jclass, jint) { note("completed"); }));
        hear("Ads/AdManager", "jniAdVideoDidDismiss", "(I)V",
             reinterpret_cast<void*>(+[](JNIEnv*, jclass, jint) { note("dismissed"); }));
        hear("Ads/AdManager", "jniAdVideoDidShowFailed", "(I)V",
             reinterpret_cast<void*>(+[](JNIEnv*, jclass, jint) { note("not shown"); }));
    }
    static bool show() { return java::call<bool>("Ads/AdManager", "staticShowAdVideo", {false, true}); }
};

TEST_F(Videos, ReportTheirCourseInOrderAfterTheCall) {
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"completed", {"loaded", "shown", "completed", "dismissed"}},
        {"late", {"loaded", "shown", "dismissed", "completed"}},
        {"closed", {"loaded", "shown", "dismissed"}},
        {"failed", {"loaded", "not shown"}},
        {"silent", {"loaded"}},
        {"unloadable", {"not loaded"}},
        {"refused", {"loaded"}},
    };
    for (const auto& [mode, course] : cases) {
        heard.clear();
        VirtualMachine::setOption("video", mode);
        java::call("Ads/AdManager", "staticPrepareAdVideo", {false});
        EXPECT_FALSE(show()) << "still loading";
        runFrames(1.5);
        const std::size_t before = heard.size();
        EXPECT_EQ(show(), std::string_view(mode) != "unloadable" && std::string_view(mode) != "refused");
        EXPECT_EQ(heard.size(), before) << "nothing is reported inside the call";
        runFrames(5);
        EXPECT_EQ(heard, course) << mode;
    }
    VirtualMachine::setOption("video", "completed");
    EXPECT_TRUE(show()) << "what was refused is still there";
    runFrames(4);
}

class Shop : public JavaPart {
protected:
    void SetUp() override {
        JavaPart::SetUp();
        transactions.clear();
        hear("IAP/IAPManager", "jniPurchaseCompleted", "(Ljava/lang/String;Ljava/lang/String;Z)V",
             reinterpret_cast<void*>(+[](JNIEnv* env, jclass, jstring id, jstring transaction, jboolean) {
                 note("bought " + java::toText(env, id));
                 transactions.push_back(java::toText(env, transaction));
             }));
        hear("IAP/IAPManager", "jniPurchaseFailed", "(Ljava/lang/String;I)V",
             reinterpret_cast<void*>(
                 +[](JNIEnv*, jclass, jstring, jint code) { note("failed " + std::to_string(code)); }));
        hear("IAP/IAPManager", "jniPurchasePending", "()V",
             reinterpret_cast<void*>(+[](JNIEnv*, jclass) { note("pending"); }));
    }
    static void buy(const char* answer) {
        VirtualMachine::setOption("shop", answer);
        java::call("IAP/IAPManager", "staticPurchaseProduct", {"cake", true});
        EXPECT_TRUE(heard.empty());
    }
    static inline std::vector<std::string> transactions;
};

TEST_F(Shop, AnswersAsAsked) {
    const std::pair<const char*, std::vector<std::string>> cases[] = {
        {"success", {"bought cake"}},
        {"cancelled", {"failed 1"}},
        {"failed", {"failed 4"}},
        {"pending", {"pending", "bought cake"}},
        {"late", {"bought cake"}},
        {"restart", {}},
        {"twice", {"bought cake", "bought cake"}}};
    for (const auto& [answer, course] : cases) {
        heard.clear();
        buy(answer);
        runFrames(25);
        EXPECT_EQ(heard, course) << answer;
    }
    ASSERT_EQ(transactions.size(), 5u);
    EXPECT_EQ(std::set(transactions.begin(), transactions.end()).size(), 4u);
    EXPECT_EQ(transactions[3], transactions[4]) << "one purchase, reported twice";

    heard.clear();
    java::call("IAP/IAPManager", "staticInit");  // what the next run begins with
    runFrames(0.2);
    EXPECT_EQ(heard, std::vector<std::string>{"bought cake"}) << "the one that was left for it";
}

TEST_F(Shop, ReportsAPendingPurchaseInTheNextRun) {
    buy("pending");
    java::call("IAP/IAPManager", "staticInit");  // what the next run begins with
    runFrames(0.2);
    EXPECT_EQ(heard, std::vector<std::string>{"bought cake"});
    runFrames(25);
    EXPECT_EQ(heard, (std::vector<std::string>{"bought cake", "pending"})) << "and only once";
}

TEST_F(Shop, ReportsAgainWhatTheGameCouldNotSave) {
    const std::string folder = saves.path() + "Later/";
    {
        tandrel2d::SaveSet set;
        set.put(folder + "app", "", tandrel2d::TDData(std::string("bytes")), nullptr);
        set.closeLater();
    }
    buy("success");
    const auto start = [] {
        java::call("IAP/IAPManager", "staticInit");
        runFrames(0.2);
    };
    runFrames(1);
    EXPECT_EQ(heard, std::vector<std::string>{"bought cake"});
    start();
    EXPECT_EQ(heard.size(), 2u);
    EXPECT_EQ(transactions.front(), transactions.back());
    std::filesystem::create_directory(folder);
    start();
    start();
    EXPECT_EQ(heard.size(), 3u) << "the game has saved it";
}

TEST_F(JavaPart, KnowsWhatTheStoreAsks) {
    hear("IAP/IAPManager", "jniUpdateAllPricesSuccess", "([Ljava/lang/String;[Ljava/lang/String;)V",
         reinterpret_cast<void*>(+[](JNIEnv* env, jclass, jobjectArray, jobjectArray prices) {
             heard = java::toTexts(env, prices);
         }));
    const std::vector<std::string> ids{"velmorrand.diamonds.3", "", "velmorrand.unknown"};
    java::call("IAP/IAPManager", "staticUpdateAllPrices", {ids});
    runFrames(1);
    EXPECT_EQ(heard, (std::vector<std::string>{"4,99\u00A0€", "", ""}));
}

TEST_F(JavaPart, FetchesNothingWithoutANetwork) {
    hear("IAP/IAPManager", "jniUpdateAllPricesFailed", "()V",
         reinterpret_cast<void*>(+[](JNIEnv*, jclass) { note("no prices"); }));
    hear("Analysis/Firebase/FirebaseConfig", "jniFirebaseConfigUpdateCompleted", "(Z)V",
         reinterpret_cast<void*>(+[](JNIEnv*, jclass, jboolean success) {
             note(success ? "configuration" : "no configuration");
         }));
    hear("Ads/AdManager", "jniAdVideoDidCacheFailed", "()V",
         reinterpret_cast<void*>(+[](JNIEnv*, jclass) { note("no video"); }));
    for (const char* network : {"off", "on"}) {
        VirtualMachine::setOption("network", network);
        java::call("Analysis/Firebase/FirebaseConfig", "update");
        runFrames(0.5);
    }
    VirtualMachine::setOption("network", "off");
    const std::vector<std::string> ids{"velmorrand.diamonds.3"};
    java::call("IAP/IAPManager", "staticUpdateAllPrices", {ids});
    java::call("Ads/AdManager", "staticPrepareAdVideo", {false});
    runFrames(1.5);
    VirtualMachine::setOption("network", "on");
    EXPECT_EQ(heard,
              (std::vector<std::string>{"no configuration", "configuration", "no prices", "no video"}));
}

TEST_F(JavaPart, NamesAMissingExportAtMostOnceAndGoesOn) {
    for (int round = 0; round < 2; ++round) {
        java::call("Ads/AdManager", "staticPrepareInterstitial", {false});
        runFrames(1.5);
        EXPECT_TRUE(java::call<bool>("Ads/AdManager", "staticShowInterstitial", {false, true}));
        runFrames(4);
    }
    EXPECT_EQ(std::set(lines.begin(), lines.end()).size(), lines.size());
}

TEST_F(JavaPart, OpensOnlyWebAndMailAddresses) {
    java::call("Tandrel2D/Utility/TDAppHelper", "openInAppUrl", {"file:///etc/passwd"});
    java::call("Tandrel2D/Utility/TDAppHelper", "showContactEmail",
               {"help@example.org", "A & B", "1 + 1\n=2"});
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0], "Not opened, since it is neither https nor mailto: file:///etc/passwd");
    const std::string mail = "Open mailto:help@example.org?subject=A%20%26%20B&body=1%20%2B%201%0A%3D2";
    EXPECT_TRUE(lines[1].starts_with(mail + "%0ALinux%20")) << lines[1];  // the device below the text
}

}  // namespace
