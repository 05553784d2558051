#include "debug/TestLayer.h"

#include <set>

#include "app/SplashLayer.h"
#include "config/Reward.h"
#include "data/DataManager.h"
#include "debug/TestGameAlert.h"
#include "debug/TestItems.h"
#include "debug/TestLanguageLayer.h"
#include "debug/TestResolutionLayer.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transition.h"
#include "framework/LogLines.h"
#include "framework/resolution/TDResolutionManager.h"
#include "player/Find.h"
#include "restaurant/RestaurantLayer.h"
#include "settings/SettingsAlert.h"
#include "settings/UpdateAlerts.h"
#include "support/GameFixture.h"

using namespace engine;
using namespace tandrel2d;

namespace {

class TestLayerTest : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        forgetChoices();
    }
    void TearDown() override {
        forgetChoices();
        TDResolutionManager::sharedInstance()->enableTestFrameSize(Size::zero);
        TDLanguageManager::sharedInstance()->setCurrentGameLanguage(kLanguageEnglish);
        GameFixture::TearDown();
    }
    static void forgetChoices() {
        for (const char* const key : {"TestDefinitionIndex", "TestAlertSection"})
            Settings::shared().set(key, 0);
    }

    static Scene* scene() { return Director::shared().getRunningScene(); }
    template <class T>
    static T* screen() {
        const auto found = find<T>(scene());
        return found.empty() ? nullptr : found.first();
    }
    template <class T>
    [[nodiscard]] static bool appears(float seconds = 3) {
        return until([] { return !dynamic_cast<TransitionScene*>(scene()) && screen<T>(); }, seconds);
    }
    void press(const std::string& title) {
        for (const MenuItem* const item : find<MenuItem>(scene()))
            if (item->getName() == title) return tap(item);
        ADD_FAILURE() << "There is no " << title;
    }
    static bool shows(const std::string& text) {
        for (const Label* const label : find<Label>(scene()))
            if (label->getString() == text && label->isVisibleWithAncestors()) return true;
        return false;
    }
    static TDDefinitionType definition() { return TDResolutionManager::sharedInstance()->getDefinition(); }
};

TEST_F(TestLayerTest, ADeveloperBeginsHereAndGoesOnToTheGame) {
    Director::shared().replaceScene(SplashLayer::scene(true));
    frame(0);
    ASSERT_TRUE(appears<TestLayer>(5));
    press("开始游戏");
    EXPECT_TRUE(appears<RestaurantLayer>(20));
}

TEST_F(TestLayerTest, TheDefinitionIsKeptForTheNextStart) {
    show(TestLayer::create());
    EXPECT_TRUE(shows("清晰度: 自动"));
    press("清晰度: 自动");
    press("清晰度: 720P");
    EXPECT_EQ(definition(), kDefinition1080);
    show(TestLayer::create());
    EXPECT_TRUE(shows("清晰度: 1080P"));
    press("清晰度: 1080P");
    EXPECT_TRUE(shows("清晰度: 自动"));
    EXPECT_EQ(definition(), kDefinition720) << "the best for this screen";

    Settings::shared().set("TestDefinitionIndex", 3);
    show(TestLayer::create());
    EXPECT_TRUE(shows("清晰度: 自动")) << "there is no such choice";
}

TEST_F(TestLayerTest, ALanguageIsChosenForThisAndTheNextStart) {
    show(TestLayer::create());
    press("当前语言 : 英语");
    ASSERT_TRUE(appears<TestLanguageLayer>());
    press("德语");
    EXPECT_TRUE(shows("当前语言: 德语"));
    EXPECT_TRUE(shows("游戏语言: 德语"));
    DataManager::saveDataManager();
    DataManager::forget();
    EXPECT_EQ(DataManager::sharedAppSettings()->getLanguageSetting(), kLanguageGerman);
    press("返回");
    EXPECT_TRUE(appears<TestLayer>());
}

TEST_F(TestLayerTest, TheGameIsLaidOutAsOnAnotherDevice) {
    show(TestResolutionLayer::create());
    press("iPhone 4(640x960)");
    EXPECT_TRUE(shows("机器分辨率: 640x960"));
    EXPECT_EQ(Director::shared().getWinSize(), Size(480, 720));
    show(TestResolutionLayer::create());
    press("当前设备: 720x1280");
    EXPECT_TRUE(shows("机器分辨率: 720x1280"));
    EXPECT_EQ(TDResolutionManager::sharedInstance()->getEnableTestFrameSize(), Size::zero);
}

TEST_F(TestLayerTest, TheGalleryOpensWhatIsPressed) {
    show(TestGameAlert::create());
    press("其他");
    EXPECT_EQ(Settings::shared().get("TestAlertSection"), 5);
    press("Settings");
    ASSERT_TRUE(appears<SettingsAlert>());
    SettingsAlert* const alert = screen<SettingsAlert>();
    wait(3);
    EXPECT_TRUE(alert->isEnabled()) << "it stays until somebody closes it";
    alert->dismissAlert();
    EXPECT_TRUE(until([] { return !screen<SettingsAlert>(); }, 2));
    wait(1);
    EXPECT_FALSE(screen<AlertBoard>()) << "no other window follows";
}

TEST_F(TestLayerTest, APassShowsASectionInEachLanguageAndDefinition) {
    const std::string folder = Files::shared().writablePath() + "TestGameAlert";
    const std::string old = folder + "/Old", foreign = folder + "Notes";
    ASSERT_TRUE(Files::shared().createFolder(old) && Files::shared().createFolder(foreign));
    LogLines log;
    show(TestGameAlert::create());
    press("新版本");
    press("测试全部语言及分辨率");
    EXPECT_FALSE(Files::shared().folderExists(old));
    EXPECT_TRUE(Files::shared().folderExists(foreign));

    std::set<std::string> seen;
    bool isOver = false;
    const auto watch = [&] {
        if (screen<UpdateRewardAlert>())
            seen.insert(std::to_string(definition()) +
                        TDLanguageManager::getLanguageCode(TDLanguageManager::currentGameLanguage()));
        for (const std::string& line : log.take())
            isOver |= line.find("弹出框界面测试完毕") != std::string::npos;
        return isOver;
    };
    EXPECT_TRUE(until(watch, 120));
    EXPECT_EQ(seen.size(), 2 * TDLanguageManager::sharedInstance()->getAllSupportLanguage().size());
}

TEST_F(TestLayerTest, SampleRewardsAreAtMostOneOfAKind) {
    for (const int count : {-1, 0, 1, 3, 7}) {
        const auto rewards = TestGameAlert::getTestRewards(count);
        EXPECT_EQ(rewards.first()->getType(), kRewardCoin);
        if (count < 1) EXPECT_TRUE(rewards.size() >= 1 && rewards.size() <= 3);
        else EXPECT_EQ(rewards.size(), std::min(count, 3));
    }
}

TEST_F(TestLayerTest, AComboBoxIsEmptyWithoutAKnownOption) {
    const Ptr<TestComboBoxNode> box = TestComboBoxNode::create({{3, "Three"}, {7, "Seven"}}, nullptr);
    const auto title = [&] { return find<Label>(box).first()->getString(); };
    EXPECT_EQ(title(), "Three");
    box->setSelectTag(7);
    EXPECT_EQ(title(), "Seven");
    box->setSelectTag(5);
    EXPECT_EQ(title(), "");
    box->showList();
    EXPECT_EQ(find<Label>(TestComboBoxNode::create({}, nullptr)).first()->getString(), "");
}

}  // namespace
