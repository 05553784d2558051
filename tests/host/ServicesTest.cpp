#include <dlfcn.h>

#include <map>

#include "common/BuildSettings.h"
#include "common/Constants.h"
#include "common/Player.h"
#include "common/Scenes.h"
#include "common/Times.h"
#include "config/IAPProductCfg.h"
#include "engine/java/JavaBridge.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/coding/TDCoder.h"
#include "host/JavaFixture.h"
#include "platform/AdBanner.h"
#include "platform/AdCallbacks.h"
#include "platform/AppData.h"
#include "platform/FirebaseConfig.h"
#include "platform/IAPCallback.h"
#include "platform/IAPManager.h"
#include "platform/NetworkManager.h"
#include "platform/NotificationManager.h"
#include "platform/TAManager.h"
#include "platform/VideoAdDelegate.h"
#include "support/Tables.h"

using namespace tandrel2d;
using engine::Director;
using host::VirtualMachine;

namespace {

constexpr const char* kExports[] = {
    "Ads_AdManager_jniAdVideoCompleted",
    "Ads_AdManager_jniAdVideoDidCache",
    "Ads_AdManager_jniAdVideoDidCacheFailed",
    "Ads_AdManager_jniAdVideoDidShow",
    "Ads_AdManager_jniAdVideoDidShowFailed",
    "Ads_AdManager_jniAdVideoDidDismiss",
    "Ads_AdManager_jniAdInterstitialDidCache",
    "Ads_AdManager_jniAdInterstitialDidShow",
    "Ads_AdManager_jniAdInterstitialDidDismiss",
    "Ads_AdManager_jniAdANRRateDetected",
    "Ads_AdManager_jniAdANRRateDetectedIronSource",
    "Ads_AdManager_jniAdConsentDidCache",
    "Ads_AdManager_jniAdConsentUMPUpdateAlertDidCache",
    "Ads_AdManager_jniAdConsentDidObtain",
    "Ads_AdManager_jniAdConsentShowFailed",
    "Ads_AdBanner_jniAdBannerWillDisplay",
    "Ads_AdBanner_jniAdBannerWillDismiss",
    "IAP_IAPManager_jniIsConsumableProduct",
    "IAP_IAPManager_jniUpdateAllPricesSuccess",
    "IAP_IAPManager_jniUpdateAllPricesFailed",
    "IAP_IAPManager_jniPurchaseCompleted",
    "IAP_IAPManager_jniPurchaseCompletedQuantity",
    "IAP_IAPManager_jniPurchaseCompletedMutiProducts",
    "IAP_IAPManager_jniPurchaseFailed",
    "IAP_IAPManager_jniPurchasePending",
    "Analysis_Firebase_FirebaseConfig_jniFirebaseConfigUpdateCompleted",
    "Analysis_ThinkingAnalytics_TAConstant_jniGetChannel",
    "notification_TDNotificationManager_jniScheduleNotification",
    "notification_TDNotificationManager_jniLaunchAppWithNotification",
    "Sound_SoundEngine_jniResignActive",
    "Sound_SoundEngine_jniResumeActvie",
};

// The game's services with the Java part behind them.
class Services : public JavaFixture {
protected:
    static void SetUpTestSuite() {
        JavaFixture::SetUpTestSuite();
        openPack();
        VirtualMachine::setOption("data", files.path());
    }
    static void TearDownTestSuite() { VirtualMachine::setOption("data", VELMORRAND_HOST_DATA); }

    AppInfo& info() { return *app->getAppInfo(); }

    static void write(const char* file, const std::string& lines) {
        engine::Files::shared().write(files.path() + file, lines);
    }
    // A fetch without lines fails.
    static void fetch(const std::string& lines) {
        write("remote-config.properties", lines);
        FirebaseConfig::updateConfig();
        runFrames(0.5);
    }
    std::vector<std::string> analytics() const {
        std::vector<std::string> events;
        constexpr std::string_view start = "Analytics: ";
        for (const std::string& line : lines)
            if (line.starts_with(start)) events.push_back(line.substr(start.size()));
        return events;
    }

    static inline TemporaryFolder files;
    TemporaryFolder folder;
    engine::Ptr<AppData> app = engine::make<AppData>();
};

}  // namespace

TEST_F(Services, HearWhateverTheJavaPartReports) {
    for (const char* name : kExports)
        EXPECT_TRUE(::dlsym(RTLD_DEFAULT, (std::string("Java_") + name).c_str())) << name;
}

// --- Remote configuration

TEST_F(Services, FollowTheRemoteConfigurationOnceItHasCome) {
    write("remote-config.properties", "");
    EXPECT_EQ(FirebaseConfig::getAdANRUserCoolTimeHours(), 72);
    EXPECT_TRUE(FirebaseConfig::isIAPSpecialOfferEnable());
    EXPECT_EQ(FirebaseConfig::getABTestStatus("ab_test_producer_cooldown"), 1);
    fetch("");
    EXPECT_TRUE(FirebaseConfig::isUpdated());
    EXPECT_EQ(FirebaseConfig::getAdANRUserCoolTimeHours(), 72) << "nothing has come";

    fetch(
        "ad_mediation = 2\nad_mediation_anr = 7\nis_limited_purchase = true\nbanner_ad_begin_level = 4\n"
        "ab_test_producer_cooldown = 2\nvideo_ads_lucky_Spin = 5,30");
    EXPECT_EQ(FirebaseConfig::getAdANRUserCoolTimeHours(), 0);
    EXPECT_EQ(FirebaseConfig::getAdMediation(), kAdMediationIronSource);
    EXPECT_EQ(FirebaseConfig::getAdMediationANR(), 0);
    EXPECT_FALSE(FirebaseConfig::isIAPSpecialOfferEnable());
    EXPECT_FALSE(FirebaseConfig::isBannerAdEnabled());
    EXPECT_EQ(FirebaseConfig::getBannerAdBeginLevel(), 4);
    EXPECT_EQ(FirebaseConfig::getABTestStatus("ab_test_producer_cooldown"), 2);
    EXPECT_EQ(FirebaseConfig::getStringForKey("video_ads_lucky_Spin"), "5,30");
    EXPECT_EQ(FirebaseConfig::getStringForKey(""), "");

    fetch("is_limited_purchase = false\nbanner_ad_enabled = true");
    EXPECT_TRUE(FirebaseConfig::isIAPSpecialOfferEnable());
    EXPECT_TRUE(FirebaseConfig::isBannerAdEnabled());
    EXPECT_EQ(FirebaseConfig::getBannerAdBeginLevel(), 0);
}

// --- Versions

TEST_F(Services, RewardAnUpdateToANewRelease) {
    struct Case {
        std::string before, now;
        bool isUpdate, isRewarded;
    };
    for (const Case& c : {Case{"", "1.4.2", false, false},
                          {"1.4.2", "1.4.2", false, false},
                          {"1.4.2", "1.5.0", true, true},
                          {"1.5.0", "1.5.3", true, false},
                          {"1.5.0", "1.4.0", true, false},
                          {"1.9", "2.0", true, true},
                          {"?!\xFF", "1.5.0", true, false},
                          {"99999999999999999999.1", "1.5.0", true, false}}) {
        app = engine::make<AppData>();
        TDCoder* values = TDCoder::create();
        info().encodeWithCoder(values);
        values->encodeStringForKey(c.before, "1");
        info().initWithCoder(values);
        VirtualMachine::setOption("version", c.now);
        EXPECT_EQ(info().updateVersion(), c.isUpdate) << c.before << " to " << c.now;
        EXPECT_EQ(info().shouldClaimUpdateReward(), c.isRewarded) << c.before << " to " << c.now;
        EXPECT_EQ(info().localAppVersionStr(), c.now);
    }
}

TEST_F(Services, RemindOfEachNewReleaseOnce) {
    VirtualMachine::setOption("version", "1.5.0");
    const auto remind = [this](const char* latest) {
        fetch(std::string("latest_client_version = ") + latest);
        const bool isDue = info().autoPopNewVersion();
        if (isDue) info().didAutoPopNewVersion();
        return isDue;
    };
    EXPECT_FALSE(remind(""));
    EXPECT_FALSE(remind("1.5.9"));
    EXPECT_TRUE(remind("1.6"));
    EXPECT_FALSE(remind("1.6.2"));
    EXPECT_TRUE(info().remindNewVersion());
    info().didRemindNewVersion();
    EXPECT_FALSE(info().remindNewVersion());
    EXPECT_TRUE(remind("2.0"));
    EXPECT_TRUE(info().remindNewVersion());
}

// --- Advertising

TEST_F(Services, AvoidANetworkThatHangsTheDevice) {
    constexpr AdMediation none = kAdMediationNone, admob = kAdMediationAdmob, iron = kAdMediationIronSource;
    struct Case {
        const char* config;
        double admobHours, ironHours;  // since the flag, 0 without one
        AdMediation network;
    };
    for (const Case& c : {Case{"ad_mediation = 1", 0, 0, admob},
                          {"ad_mediation = 2", 0, 0, iron},
                          {"ad_mediation = 1", 10, 0, iron},
                          {"ad_mediation = 1", 80, 0, admob},
                          {"ad_mediation = 1", 10, 80, iron},
                          {"ad_mediation = 1", 10, 10, none},
                          {"ad_mediation = 2", 0, 10, admob},
                          {"ad_mediation_anr = 1", 10, 10, admob},
                          {"ad_mediation_anr = 2", 10, 10, iron},
                          {"ad_mediation_anr = 3", 10, 0, none}}) {
        fetch(std::string(c.config) + "\nad_anr_cool_hours = 72");
        app = engine::make<AppData>();
        TDCoder* values = TDCoder::create();
        const double now = deviceTime();
        if (c.admobHours > 0) {
            values->encodeIntForKey(kUserANRFlagged, "a");
            values->encodeDoubleForKey(now - c.admobHours * kSecondsPerHour, "b");
        }
        if (c.ironHours > 0) {
            values->encodeIntForKey(kUserANRFlagged, "d");
            values->encodeDoubleForKey(now - c.ironHours * kSecondsPerHour, "g");
        }
        info().initWithCoder(values);
        EXPECT_EQ(AdManager::chooseNetwork(), c.network)
            << c.config << ", flagged " << c.admobHours << " and " << c.ironHours << " hours ago";
    }
}

TEST_F(Services, StopAdvertisingWhileItsNetworkHangs) {
    const auto report = [](int rate) { engine::java::call("Ads/AdManager", "jniAdANRRateDetected", {rate}); };
    fetch("ad_mediation = 1");
    AdManager::init();
    EXPECT_FALSE(AdManager::isAdDisabled());
    report(kUserANRFlagged);
    report(kUserANRFlagged);
    EXPECT_TRUE(AdManager::isAdDisabled());
    EXPECT_FALSE(AdManager::showAdVideo(true));
    fetch("ad_mediation_anr = 1");
    EXPECT_FALSE(AdManager::isAdDisabled());
    report(1);
    EXPECT_EQ(analytics(), (std::vector<std::string>{"property qv_anr_admob 4", "property qv_anr_admob 1"}));
}

TEST_F(Services, AskForConsentAgainAFewTimes) {
    EXPECT_FALSE(info().shouldAutoPopupUMPConsent()) << "there is nothing to ask";
    VirtualMachine::setOption("consent-again", "on");
    EXPECT_TRUE(info().shouldAutoPopupUMPConsent());
    engine::Clock::shared().startAt("2031-03-10");
    engine::java::call("Ads/AdManager", "jniAdConsentDidObtain", {4});
    engine::Clock::shared().startAt("2026-03-10");  // it had stood ahead
    EXPECT_FALSE(info().shouldAutoPopupUMPConsent());
    EXPECT_EQ(info().getUMPStatus(), 4);
    EXPECT_EQ(analytics(), std::vector<std::string>{"property qv_ump_status 4"});

    for (const double days : {1, 3, 3, 3}) {
        engine::Clock::shared().advance(days * kSecondsPerDay - 60);
        EXPECT_FALSE(info().shouldAutoPopupUMPConsent());
        engine::Clock::shared().advance(120);
        EXPECT_TRUE(info().shouldAutoPopupUMPConsent());
        info().addAutoPopupUMPConsentTimes();
    }
    engine::Clock::shared().advance(10 * kSecondsPerDay);
    EXPECT_FALSE(info().shouldAutoPopupUMPConsent());
    VirtualMachine::setOption("consent-again", "off");
}

TEST_F(Services, MakeRoomForTheBanner) {
    Director& director = Director::shared();
    director.setView(engine::View::create(""));
    director.getView()->setFrameSize({1080, 1920});
    director.getView()->setDesignSize({480, 853.3333f});
    AdBanner::showBanner();  // this build has none
    runFrames(0.5);
    EXPECT_EQ(AdBanner::getAdHeight(), 0);

    VirtualMachine::setOption("banner", "180");
    engine::java::call("Ads/AdBanner", "staticShowBanner");
    runFrames(0.5);
    EXPECT_NEAR(AdBanner::getAdHeight(), 80, 0.1f);
    AdBannerCallback::adBannerDidGetHeight(-5);
    EXPECT_NEAR(AdBanner::getAdHeight(), 80, 0.1f) << "no height";
    AdBanner::dismissBanner();
    runFrames(0.5);
    EXPECT_EQ(AdBanner::getAdHeight(), 0);
    VirtualMachine::setOption("banner", "0");
    director.shutDown();
}

// --- Rewarded videos

class ScreenVideos : public Services {
protected:
    void SetUp() override {
        Services::SetUp();
        fetch("ad_mediation = 1");
        Director::shared().setView(engine::View::create(""));
        engine::Scene* scene = engine::Scene::create();
        scene->addChild(delegate);
        Director::shared().runWithScene(scene);
        delegate->enableMenuCallback = [this] { course += "unlocked "; };
        delegate->disableMenuCallback = [this] { course += "locked "; };
        delegate->addVideoAdListener();
        delegate->addVideoAdListener();
        play(0.1f);
    }
    void TearDown() override {
        for (int due = 0; due < 2; ++due) AdVideoCallback::adVideoCompleted(1);  // to nobody later
        delegate = nullptr;
        Director::shared().shutDown();
        VirtualMachine::setOption("video", "completed");
        Services::TearDown();
    }
    static void play(float seconds) {
        for (; seconds > 0; seconds -= 0.05f) Director::shared().frame(0.05f);
    }

    VideoAdDelegate::Pay pay() {
        return [this](bool isScreenThere) { course += isScreenThere ? "rewarded " : "paid "; };
    }

    engine::Ptr<VideoAdDelegate> delegate = VideoAdDelegate::create();
    std::string course;
};

TEST_F(ScreenVideos, LockTheButtonsUntilTheyAreOver) {
    const std::pair<const char*, std::string> cases[] = {
        {"completed", "locked unlocked rewarded "},
        {"late", "locked locked unlocked rewarded "},
        {"closed", "locked locked unlocked "},
        {"failed", "locked unlocked "},
        {"silent", "locked unlocked "},
    };
    for (const auto& [ending, expected] : cases) {
        VirtualMachine::setOption("video", ending);
        delegate->updateVideoAdStatus(true);
        play(1.5f);
        EXPECT_FALSE(delegate->isLoadingVideoAd());
        course.clear();
        EXPECT_TRUE(delegate->showVideoAd(pay()));
        EXPECT_EQ(course, "locked ");
        play(8);
        EXPECT_EQ(course, expected) << ending;
        // Only an unfinished video asks for the next one by itself.
        EXPECT_EQ(AdManager::isAdVideoCached(true), !expected.ends_with("rewarded "));
    }
}

TEST_F(ScreenVideos, UnlockAtOnceWhenNoneCanStart) {
    VirtualMachine::setOption("video", "unloadable");
    while (AdManager::showAdVideo(true)) play(6);
    course.clear();
    EXPECT_FALSE(delegate->showVideoAd(pay()));
    EXPECT_EQ(course, "locked unlocked ");
    EXPECT_TRUE(delegate->isLoadingVideoAd());
}

TEST_F(ScreenVideos, AreAskedForAgainUntilTheyCome) {
    VirtualMachine::setOption("video", "unloadable");
    while (AdManager::showAdVideo(true)) play(6);
    delegate->updateVideoAdStatus(true);
    play(20);
    EXPECT_FALSE(AdManager::isAdVideoCached(true));
    VirtualMachine::setOption("video", "completed");
    play(8);
    EXPECT_TRUE(AdManager::isAdVideoCached(true));
    EXPECT_FALSE(delegate->isLoadingVideoAd());
}

TEST_F(ScreenVideos, LeaveTheNetworkAPauseAfterAFailureHoweverOftenTheyAreAskedFor) {
    VirtualMachine::setOption("video", "unloadable");
    while (AdManager::showAdVideo(true) || AdManager::isLoadingAdVideo()) play(0.1f);
    AdVideoCallback::adVideoDidCacheFailed();
    for (int changes = 0; changes < 3; ++changes) {
        AdManager::prepareAdVideo();
        EXPECT_FALSE(AdManager::isLoadingAdVideo());
        play(1);
    }
    play(2.5f);
    EXPECT_TRUE(AdManager::isLoadingAdVideo()) << "who asked meanwhile is heard";
    lines.clear();
    AdManager::prepareAdVideo();
    EXPECT_TRUE(lines.empty()) << lines[0];
}

TEST_F(ScreenVideos, PayOnceAlsoWhenTheScreenHasGone) {
    for (const bool isReportedBefore : {true, false}) {
        SCOPED_TRACE(isReportedBefore);
        const engine::Ptr<VideoAdDelegate> screen = VideoAdDelegate::create();
        Director::shared().getRunningScene()->addChild(screen);
        screen->addVideoAdListener();
        screen->updateVideoAdStatus(true);
        play(1.5f);
        course.clear();
        ASSERT_TRUE(screen->showVideoAd(pay()));
        if (isReportedBefore) AdVideoCallback::adVideoCompleted(1);
        screen->removeFromParent();
        if (!isReportedBefore) AdVideoCallback::adVideoCompleted(1);
        AdVideoCallback::adVideoCompleted(1);
        play(6);
        EXPECT_EQ(course, isReportedBefore ? "rewarded " : "paid ");
    }
}

// The second report says the same again, and not that the one before was watched after all.
TEST_F(ScreenVideos, PayNothingForWhatWasClosedEarlyWheneverThePlatformTellsThatTheyShow) {
    VirtualMachine::setOption("video", "silent");
    enum { AtOnce, WithTheEnd, Never };
    for (const auto shows : {AtOnce, WithTheEnd, Never}) {
        SCOPED_TRACE(shows);
        for (const char* const video : {"closed ", "watched "}) {
            delegate->updateVideoAdStatus(true);
            play(1.5f);
            ASSERT_TRUE(delegate->showVideoAd([this, video](bool) { course += video; }));
            if (shows == AtOnce) AdVideoCallback::adVideoDidShow(1);
            play(3);
            if (video == std::string("closed ")) AdVideoCallback::adVideoDidDismiss(1);
        }
        course.clear();
        if (shows == WithTheEnd) AdVideoCallback::adVideoDidShow(1);
        for (int reports = 0; reports < 2; ++reports) AdVideoCallback::adVideoCompleted(1);
        EXPECT_EQ(course, "unlocked watched ");
    }
}

// --- The shop

namespace {

struct Buyer : Player {
    int getDiamonds() override { return 7; }
    int getOrderLevel() override { return 3; }
    bool completePurchase(IAPTransaction*) override { return true; }
    void saveAll() override { AppData::shared()->save(); }
};

}  // namespace

TEST_F(Services, SellOverTheStore) {
    Buyer player;
    IAPManager& manager = *IAPManager::sharedInstance();
    IAPProduct* product = manager.getProduct(1);
    ASSERT_TRUE(product);

    manager.init();
    write("prices.properties", "");
    manager.updateAllPrices();
    runFrames(1);
    EXPECT_FALSE(manager.isUpdatingPrices() || manager.isPricesUpdated());
    write("prices.properties", product->getProductIdentifier() + " = 1\u00A0000,00 ₽");
    manager.updateAllPrices();
    EXPECT_TRUE(manager.isUpdatingPrices());
    runFrames(1);
    EXPECT_TRUE(manager.isPricesUpdated());
    EXPECT_EQ(product->getPrice()->getString(), "1 000 ₽");

    engine::Ref listener;
    TDEventCenter::sharedInstance()->addListener(
        kIAPCallbackEventPurchaseCompleted, &listener, [this](TDEvent* event) {
            EXPECT_TRUE(engine::Files::shared().exists(folder.path() + "Data/appdata.bin"));
            IAPCallback::handlePendingTransaction(static_cast<IAPTransaction*>(event->getUserData()));
        });
    VirtualMachine::setOption("banner", "180");
    engine::java::call("Ads/AdBanner", "staticShowBanner");
    VirtualMachine::setOption("shop", "success");
    manager.purchaseProduct(product, TAEventPay::create(product, kPaySceneShop));
    runFrames(1);
    TDEventCenter::sharedInstance()->removeListener(&listener);
    VirtualMachine::setOption("banner", "0");
    EXPECT_FALSE(AdBanner::isBannerDisplaying()) << "whoever pays sees no advertisement";
    float price = 0;
    int diamonds = 0, level = 0;
    ASSERT_EQ(analytics().size(), 1u);
    EXPECT_EQ(std::sscanf(analytics()[0].c_str(), "pay 1 true %f 5 7 %d %d", &price, &diamonds, &level), 3);
    EXPECT_EQ(price, product->getPriceInUSD());
    EXPECT_EQ(diamonds, product->getProductCfg()->getRewardCount(kRewardDiamond));
    EXPECT_EQ(level, 3);

    const std::vector<std::string> identifiers{product->getProductIdentifier(), "unknown"};
    engine::java::call("IAP/IAPManager", "jniPurchaseCompletedMutiProducts", {identifiers, "T", 2, true});
    engine::java::call("IAP/IAPManager", "jniPurchaseCompletedQuantity", {identifiers[0], "U", 3, true});
    const TDDictionary* pending = app->getAppPurchase()->getPendingTransactions();
    EXPECT_TRUE(pending->contains("T") && pending->contains("T-1") && pending->contains("U"));
    EXPECT_EQ(static_cast<IAPTransaction*>(pending->at("U"))->getQuantity(), 3);
    EXPECT_TRUE(engine::java::call<bool>("IAP/IAPManager", "jniIsConsumableProduct", {"unknown"}));
}

TEST_F(Services, TellOfEachPurchaseUnderWayWhereItWasMade) {
    Buyer player;
    IAPManager& manager = *IAPManager::sharedInstance();
    const std::map<int, int> scenes{{1, kPaySceneShop}, {2, kPaySceneBubble}};  // by product
    VirtualMachine::setOption("shop", "late");
    for (const auto& [product, scene] : scenes) {
        manager.purchaseProduct(
            product, TAEventPay::create(manager.getProduct(product), static_cast<TAPayScene>(scene)));
        runFrames(6);
    }
    runFrames(20);
    VirtualMachine::setOption("shop", "success");
    for (IAPTransaction* const purchase : app->getAppPurchase()->getWaiting())
        IAPCallback::handlePendingTransaction(purchase);
    std::map<int, int> told;
    for (const std::string& event : analytics()) {
        int product = 0, scene = 0;
        if (std::sscanf(event.c_str(), "pay %d %*s %*f %d", &product, &scene) == 2) told[product] = scene;
    }
    EXPECT_EQ(told, scenes);
}

TEST_F(Services, SellOnceHoweverOftenAPriceIsTapped) {
    IAPManager& manager = *IAPManager::sharedInstance();
    int answers = 0;
    engine::Ref listener;
    for (const char* const event : {kIAPCallbackEventPurchaseFailed, kIAPCallbackEventPurchaseDeferred})
        TDEventCenter::sharedInstance()->addListener(event, &listener, [&](TDEvent*) { ++answers; });
    const auto tapTwice = [&] {
        for (const IAPProductID product : {1, 2}) manager.purchaseProduct(product, nullptr);
        runFrames(1);
    };
    for (const char* const shop : {"cancelled", "pending", "cancelled"}) {
        VirtualMachine::setOption("shop", shop);
        answers = 0;
        tapTwice();
        EXPECT_EQ(answers, 1) << shop;
    }
    VirtualMachine::setOption("shop", "late");
    tapTwice();
    VirtualMachine::setOption("shop", "cancelled");
    answers = 0;
    tapTwice();
    EXPECT_EQ(answers, 0);
    runFrames(4);
    tapTwice();
    EXPECT_EQ(answers, 1);
    TDEventCenter::sharedInstance()->removeListener(&listener);
    VirtualMachine::setOption("shop", "success");
    runFrames(20);
}

TEST_F(Services, LetAPurchaseFailThatCannotBeKept) {
    engine::Ref listener;
    int failures = 0;
    TDEventCenter::sharedInstance()->addListener(kIAPCallbackEventPurchaseFailed, &listener,
                                                 [&](TDEvent*) { ++failures; });
    VirtualMachine::setOption("writable", folder.path() + "missing");
    IAPProduct* const product = IAPManager::sharedInstance()->getProduct(1);
    IAPManager::sharedInstance()->purchaseProduct(product, TAEventPay::create(product, kPaySceneShop));
    runFrames(1);
    VirtualMachine::setOption("writable", saves.path());
    TDEventCenter::sharedInstance()->removeListener(&listener);
    EXPECT_EQ(failures, 1);
}

// --- The small ones

TEST_F(Services, ReportToAnalyticsWhatSaysSomething) {
    TAManager::gemsChanged(TAEventGems::create(kGemBonusMission, 0, 5));
    TAManager::restaurantBuild(1, 0, 3);
    TAManager::abTest2(0);
    TAManager::abTest2(-1);
    TAManager::setUserPropertyInt("", 5);
    TAManager::mission(nullptr);
    EXPECT_EQ(analytics(), std::vector<std::string>());

    TAManager::appLaunch(true, kLanguageThai, 2, 100);
    TAManager::gemsChanged(TAEventGems::create(kGemConsumeBubble, 3, 5));
    TAManager::abTest2(2);
    TAManager::mergeOrder(TAEventMergeOrder::create(203, 1, 3, 2));
    TAManager::event("party", {{"b", "2"}, {"a", "1"}});
    NotificationCallback::didLaunchAppWithNotification(12);
    TAEventPay pay;
    pay.setQuantity(3);
    TAManager::pay(&pay);
    EXPECT_EQ(analytics(), (std::vector<std::string>{"appLaunch true Thai 2 100", "gemsChanged true 2 0 3 5",
                                                     "abTest2 2", "mergeOrder 203 1 3 2", "party a=1 b=2",
                                                     "qv_notification_launch notification_id=12",
                                                     "pay 0 false 0.0 0 0 0 0"}));
    EXPECT_EQ(engine::java::call<std::string>("Analysis/ThinkingAnalytics/TAConstant", "jniGetChannel"),
              "GooglePlay");
}

TEST_F(Services, TellWhetherTheDeviceIsOnline) {
    EXPECT_TRUE(NetworkManager::isNetworkAvailable());
    VirtualMachine::setOption("network", "off");
    EXPECT_FALSE(NetworkManager::isNetworkAvailable());
    VirtualMachine::setOption("network", "on");
}
