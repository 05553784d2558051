/*
 * Shows the current language above a menu with an item for each supported one. A tap goes through
 * useLanguage, which sets and stores the language and then calls reload, where the text and the
 * colours are refreshed. The end of init calls the same reload, so they are filled in one place.
 */
#include "debug/TestLanguageLayer.h"

#include "debug/TestLayer.h"
#include "engine/scene/Director.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kFontSize = 20;
constexpr Vec2 kCurrent{20, 50};  // from the upper left corner
constexpr int kColumns = 2;
constexpr Color3 kChosen{255, 255, 255}, kOther{128, 128, 128};

}  // namespace

bool TestLanguageLayer::init() {
    if (!TestLayerBase::init()) return false;
    current_ = textOf("", kFontSize);
    current_->setAnchorPoint({0, 1});
    current_->setPosition(kCurrent.x, Director::shared().getWinSize().height - kCurrent.y);
    addChild(current_);

    Menu* const menu = Menu::create();
    for (const TDLanguageType language : TDLanguageManager::sharedInstance()->getAllSupportLanguage()) {
        LabelItem* const item = itemOf(TDLanguageManager::getLanguageNameCN(language), kFontSize,
                                       [this, language](Ref*) { selectLanguageAction(language); });
        item->setTag(language);
        menu->addChild(item);
        items_.append(item);
    }
    // Fills the last row: five languages get an empty sixth item. It stays out of items_, so
    // reload doesn't colour it.
    if (items_.size() % kColumns != 0) menu->addChild(itemOf("", kFontSize, nullptr));
    menu->alignItemsInRows(kColumns);
    addChild(menu);
    // Only now, since it needs current_ and the finished items_.
    reload();
    return true;
}

void TestLanguageLayer::reload() {
    TestLayerBase::reload();
    const TDLanguageType language = TDLanguageManager::currentGameLanguage();
    current_->setString("当前语言: " + TDLanguageManager::getLanguageNameCN(language));
    for (LabelItem* const item : items_) item->setColor(item->getTag() == language ? kChosen : kOther);
}

void TestLanguageLayer::selectLanguageAction(TDLanguageType language) {
    // The current language needs no second store and reload.
    if (language != TDLanguageManager::currentGameLanguage()) useLanguage(language);
}

void TestLanguageLayer::backAction(Ref*) { replaceSceneWithFade(TestLayer::scene()); }
