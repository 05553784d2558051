/*
 * Builds the start screen of the tests and brings back the last choices. The stored language is
 * set first, then the menu is made, and last the definition is restored, which refits the screen.
 * Index 0 of the toggle stands for all definitions and index n for the nth of them; this index is
 * what the settings keep. The back button begins the game, while the back key saves and ends the
 * app.
 */
#include "debug/TestLayer.h"

#include <utility>

#include "data/DataManager.h"
#include "debug/TestGameAlert.h"
#include "debug/TestLanguageLayer.h"
#include "debug/TestResolutionLayer.h"
#include "engine/files/Settings.h"
#include "engine/scene/Director.h"
#include "framework/resolution/TDResolutionManager.h"
#include "framework/system/TDAppHelper.h"
#include "restaurant/RestaurantLayer.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kFontSize = 22, kTitleY = 50;  // from the top
constexpr const char* kDefinitionKey = "TestDefinitionIndex";

std::string languageName() {
    return TDLanguageManager::getLanguageNameCN(TDLanguageManager::currentGameLanguage());
}

}  // namespace

bool TestLayer::init() {
    // Before the base's init, whose status lines already name the current language. A setting of 0
    // leaves the language as it is.
    if (const TDLanguageType language = DataManager::sharedAppSettings()->getLanguageSetting())
        TDLanguageManager::sharedInstance()->setCurrentGameLanguage(language);
    if (!TestLayerBase::init()) return false;
    createLayerForTest();
    // Ends in reload, which writes to the menu's items, so they must exist by now.
    restoreDefinition();
    return true;
}

void TestLayer::createLayerForTest() {
    const Size window = Director::shared().getWinSize();
    LabelExt* const title = textOf("选择语言分辨率测试", kFontSize);
    title->setAnchorPoint({0.5f, 0.5f});
    title->setPosition(window.width / 2, window.height - kTitleY - TDResolutionManager::getSafeTopEdge());
    addChild(title);
    // The back button of the base gets a new title, as backAction enters the game here.
    backItem_->setString("开始游戏");
    backItem_->setName("开始游戏");

    Options widths{{0, "清晰度: 自动"}};
    // The map already holds option 0, so the first definition becomes option 1.
    for (const TDDefinitionType definition : definitions())
        widths[widths.size()] =
            "清晰度: " + std::to_string(static_cast<int>(TDResolution::getPortraitWidth(definition))) + "P";
    definitionItem_ = toggleOf(widths, kFontSize, [this](Ref*) { definitionSelectedAction(); });

    // Keeps only the function: the next scene is created at the tap, not together with this menu.
    const auto leadsTo = [this](Scene* (*scene)()) {
        return [this, scene](Ref*) { replaceSceneWithFade(scene()); };
    };
    languageItem_ = itemOf("当前语言 : " + languageName(), kFontSize, leadsTo(TestLanguageLayer::scene));
    resolutionItem_ =
        itemOf("机器分辨率: " + describe(TDResolutionManager::sharedInstance()->getSystemFrameSize()),
               kFontSize, leadsTo(TestResolutionLayer::scene));
    Menu* const menu =
        Menu::create({languageItem_.get(), definitionItem_.get(), resolutionItem_.get(),
                      itemOf("测试工具GM", kFontSize, nullptr), itemOf("广告测试", kFontSize, nullptr),
                      itemOf("测试弹出框界面", kFontSize, leadsTo(TestGameAlert::scene))});
    menu->alignItemsInColumn();
    addChild(menu);
}

void TestLayer::reload() {
    TestLayerBase::reload();
    languageItem_->setString("当前语言: " + languageName());
    resolutionItem_->setString("机器分辨率: " +
                               describe(TDResolutionManager::sharedInstance()->getSystemFrameSize()));
}

// --- Definition ---

// The one that was chosen last, also before a restart.
void TestLayer::restoreDefinition() {
    const int stored = Settings::shared().get(kDefinitionKey);
    // With three definitions the toggle has four items, so 1 to 3 are restored. Any other number
    // leaves toggle and fit as they are, and keeps the index below within definitions().
    if (stored <= 0 || stored >= definitionItem_->getItems().size()) return;
    definitionItem_->setShownIndex(stored);
    definitionSelectedAction();
}

void TestLayer::definitionSelectedAction() {
    const int index = definitionItem_->getShownIndex();  // 0: all of them
    useDefinitions(index == 0 ? definitions() : std::vector{definitions()[index - 1]});
    Settings::shared().set(kDefinitionKey, index);
    Settings::shared().flush();
}

// --- Ways out ---

void TestLayer::enterGameAction() {
    replaceSceneWithLoading(RestaurantLayer::scene(kLayerTypeNone, false), true);
}

void TestLayer::exitGame() {
    // Gives the old value and sets the new one, so a second press of the key neither saves nor
    // exits again.
    if (std::exchange(isExiting_, true)) return;
    DataManager::saveDataManager();
    TDAppHelper::exitGame();
}
