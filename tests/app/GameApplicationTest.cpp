#include "app/SplashLayer.h"
#include "common/EventManager.h"
#include "common/Times.h"
#include "engine/files/Files.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "framework/date/TDDateOnline.h"
#include "framework/event/TDEventCenter.h"
#include "framework/localization/TDLanguageManager.h"
#include "platform/AppData.h"
#include "support/GameFixture.h"

using engine::Director;
using namespace tandrel2d;

class Game : public GameFixture {
protected:
    Director& director = Director::shared();
};

TEST_F(Game, FitsScreenAndArtAtLaunch) {
    struct Case {
        engine::Size frame;
        float contentScale;
        std::vector<const char*> folders;
    };
    const std::string root = engine::Files::shared().root();
    for (const Case& c : {Case{{720, 1280}, 1.5f, {"720P/", "720P-R/", "480P-R/", ""}},
                          Case{{1280, 720}, 1.5f, {"720P/", "720P-R/", "480P-R/", ""}},
                          Case{{1080, 2400}, 2.25f, {"1080P/", "720P-R/", "480P-R/", ""}}}) {
        director.getView()->setFrameSize(c.frame);
        EXPECT_TRUE(game.applicationDidFinishLaunching());
        frame(0);
        EXPECT_EQ(director.getView()->getTitle(), "test") << "the view that was there";
        EXPECT_EQ(director.getContentScaleFactor(), c.contentScale);
        EXPECT_FLOAT_EQ(director.getWinSize().width, 480);
        std::vector<std::string> folders;
        for (const char* folder : c.folders) folders.push_back(root + folder);
        EXPECT_EQ(engine::Files::shared().searchFolders(), folders);
        EXPECT_NE(dynamic_cast<SplashLayer*>(director.getRunningScene()->getChildren().first()), nullptr);
    }
    EXPECT_EQ(TDLanguageManager::sharedInstance()->getAllSupportLanguage(),
              TDLanguageManager::getGameLanguages());
}

TEST_F(Game, TellsWhenItLeavesAndComesBack) {
    frame();
    engine::Ref owner;
    std::string events;
    const auto listen = [&](const char* name) {
        TDEventCenter::sharedInstance()->addListener(name, &owner, [&, name](TDEvent*) { events += name; });
    };
    listen(EventManager::kEventAppDidEnterBackground);
    listen(EventManager::kEventAppWillEnterForeground);
    leaveApp();
    EXPECT_TRUE(director.isPaused());
    comeBack();
    EXPECT_FALSE(director.isPaused());
    EXPECT_EQ(events, "kEventAppDidEnterBackgroundkEventAppWillEnterForeground");
    TDEventCenter::sharedInstance()->removeListener(&owner);
}

// Without a network the pauses between two questions have grown.
TEST_F(Game, AsksForTheTimeAsSoonAsThePlayerComesBack) {
    TDDateOnline::setServerDate(nullptr);
    for (int second = 0; second < 50; ++second) {
        askForServerTime();
        wait(1);
    }
    engine::Ref owner;
    int questions = 0;
    TDDateOnline::addFailureListener(&owner, [&] { ++questions; });
    leaveApp();
    comeBack();
    frame();
    EXPECT_EQ(questions, 1);
    for (int second = 0; second < 3; ++second) {
        askForServerTime();
        wait(1);
    }
    EXPECT_EQ(questions, 2) << "the network needs a moment, too";
    TDDateOnline::removeAllListenersForTarget(&owner);
}

TEST_F(Game, KnowsTheTextsOfItsNotifications) {
    EXPECT_EQ(GameApplication::getNotificationTitle(1), "");
    EXPECT_NE(GameApplication::getNotificationMessage(1), "");
    EXPECT_NE(GameApplication::getNotificationTitle(4), "");
    EXPECT_EQ(GameApplication::getNotificationMessage(7), "");

    AppSettings* settings = AppData::shared()->getAppSettings();
    EXPECT_TRUE(game.scheduleNotifications());
    settings->setIsNotificaionOn(false);
    EXPECT_FALSE(game.scheduleNotifications());
    settings->setIsNotificaionOn(true);
}
