#include <future>
#include <thread>

#include "common/BuildSettings.h"
#include "engine/files/PropertyList.h"
#include "engine/java/JavaBridge.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/date/TDDateBoot.h"
#include "framework/date/TDDateOnline.h"
#include "framework/localization/TDLocalizedString.h"
#include "framework/system/TDAppHelper.h"
#include "framework/system/TDDeviceHelper.h"
#include "framework/system/TDInAppReview.h"
#include "framework/system/TDSystemAlert.h"
#include "host/JavaFixture.h"

using namespace tandrel2d;
using engine::Director;
using host::VirtualMachine;

namespace {

// The framework's facades with the Java part behind them. Its answers come to the game thread in a later
// frame, never inside the call.
class Facade : public JavaFixture {
protected:
    // What the Java part may do at any time: report from a thread of its own.
    static void report(const char* className, const char* callBack,
                       std::initializer_list<engine::java::Argument> arguments = {}) {
        std::thread([=] { engine::java::call(className, callBack, arguments); }).join();
    }
};

TEST_F(Facade, DialogLivesUntilItsButtonIsPressed) {
    std::string pressed;
    const auto token = std::make_shared<int>();
    TDSystemAlert* alert = TDSystemAlert::create("Title", "Text");
    alert->addButton("Yes", [&, token](TDSystemAlert* alert, TDSystemAlertButton* button) {
        pressed += alert->getTitle() + button->getTitle();
    });
    alert->addButton("No", {});
    alert->show();
    engine::ReleasePool::shared().drain();
    EXPECT_EQ(pressed, "");
    runFrames(0.5);
    EXPECT_EQ(pressed, "TitleYes");
    EXPECT_EQ(token.use_count(), 1);
}

TEST_F(Facade, ReviewTellsWhenItIsOver) {
    VirtualMachine::setOption("review", "on");
    int completed = 0;
    EXPECT_TRUE(TDInAppReview::isSupportInAppReview());
    EXPECT_TRUE(TDInAppReview::tryToShow([&] { ++completed; }));
    EXPECT_EQ(completed, 0);
    runFrames(2);
    EXPECT_EQ(completed, 1);
    VirtualMachine::setOption("review", "off");
}

TEST_F(Facade, QuitsAlsoWhileTheLoopIsPausedAndWhenStartedAgain) {
    Director& director = Director::shared();
    for (int start = 0; start < 2; ++start) {
        TDAppHelper::didStartGame();
        director.pause();
        TDAppHelper::exitGame();
        EXPECT_FALSE(director.isEnding());
        for (int i = 0; i < 3; ++i) director.frame(0.1f);
        EXPECT_TRUE(director.isEnding());
        director.shutDown();
    }
}

TEST_F(Facade, ReportsFromOtherThreadsWaitForTheGameThread) {
    std::string heard;
    TDInAppReview::tryToShow([&] { heard += "review "; });
    TDSystemAlert* alert = TDSystemAlert::create("", "");
    alert->addButton("first", {});
    alert->addButton("second",
                     [&](TDSystemAlert*, TDSystemAlertButton* button) { heard += button->getTitle(); });
    alert->show();
    report("Tandrel2D/Utility/TDInAppReview", "jniInAppReviewCompleted");
    for (const int id : {-1, 0, 1, 2})
        report("Tandrel2D/Utility/TDSystemAlertHelper", "jniAlertCallback", {id, 1});
    report("Tandrel2D/Utility/TDAppHelper", "jniExitGame");
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(Director::shared().isEnding());
    runFrames(0.5);
    EXPECT_EQ(heard, "review second");
    EXPECT_TRUE(Director::shared().isEnding());
    Director::shared().shutDown();
}

TEST_F(Facade, JavaPartKnowsTheBuild) {
    const auto ask = [](const char* setting) {
        return engine::java::call<std::string>("Global/GlobalConfig", setting);
    };
    EXPECT_EQ(engine::java::call<int32_t>("Global/GlobalConfig", "jniGameTarget"), kGameTarget);
    EXPECT_EQ(ask("jniAppID"), kAppID);
    for (const char* setting :
         {"jniTAAppID", "jniTAServerUrl", "jniAdmobAppID", "jniAdmobInterstitialID", "jniAdmobVideoID",
          "jniAdmobVideoIDHigh", "jniAdmobVideoIDExtra", "jniAdmobBannerID", "jniAdmobVideoIDValue",
          "jniAdmobInterstitialIDValue", "jniAdIronSourceAppKey", "jniAdIronSourceInterstitialID"})
        ask(setting);
    EXPECT_TRUE(lines.empty()) << lines.front();  // a missing one would be named there
}

TEST_F(Facade, TextsAreAnsweredOnTheThreadThatAsks) {
    const TemporaryFolder folder;
    engine::Files& files = engine::Files::shared();
    const std::string root = files.root();
    files.setRoot(folder.path());
    engine::writePropertyList(engine::ValueMap{{"Greeting", engine::Value("Grüße 🍰")}},
                              folder.path() + "Words.plist");
    const auto ask = [](const char* key) {
        return std::async(std::launch::async, [key] {
            return engine::java::call<std::string>("Tandrel2D/Localization/TDLocalizedString",
                                                   "jniGetLocalizedString", {key, "Words.plist"});
        });
    };
    EXPECT_EQ(ask("Greeting").get(), "Grüße 🍰");
    EXPECT_EQ(ask("Missing").get(), "");
    TDLocalizedString::clearCache();
    files.setRoot(root);
}

TEST_F(Facade, CutOutsNarrowTheSafeArea) {
    Director& director = Director::shared();
    director.setView(engine::View::create(""));
    engine::View* view = director.getView();
    view->setFrameSize({1080, 1920});
    view->setDesignSize({480, 853.3333f});
    EXPECT_EQ(TDDeviceHelper::getAnroidSafeAreaRect(), view->getVisibleRect());

    VirtualMachine::setOption("insets", "90,0,0,120");
    const engine::Rect safe = TDDeviceHelper::getAnroidSafeAreaRect();
    EXPECT_NEAR(safe.y, 40, 0.01f);
    EXPECT_NEAR(safe.height, 760, 0.01f);
    EXPECT_EQ(safe.width, 480);
    VirtualMachine::setOption("insets", "");
    director.shutDown();
}

TEST_F(Facade, TrustedTimeFollowsTheBootClock) {
    TDDateOnline::setServerAddresses({VirtualMachine::startTimeServer()});
    VirtualMachine::setOption("network", "off");
    TDDateOnline::updateServerTime(20);
    runFrames(1);
    EXPECT_FALSE(TDDateOnline::isUpdated() || TDDateOnline::isUpdating());
    VirtualMachine::setOption("network", "on");
    TDDateOnline::updateServerTime(20);
    EXPECT_FALSE(TDDateOnline::isUpdated());
    runFrames(0.5);
    ASSERT_TRUE(TDDateOnline::isUpdated());
    const engine::Ptr<TDDate> first = TDDateOnline::serverDate();
    EXPECT_NEAR(first->timeIntervalSinceDate(TDDate::now()), 0, 1);

    const TDDateBoot boot;
    runFrames(5);
    EXPECT_NEAR(TDDateBoot().getSeconds() - boot.getSeconds(), 5, 0.2);
    EXPECT_NEAR(TDDateOnline::serverDate()->timeIntervalSinceDate(first), 5, 0.2);
}

}  // namespace
