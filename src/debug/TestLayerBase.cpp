/*
 * Gives the test screens their common frame and the parts they are built from. init lays out a
 * coloured ground, strips over the edges outside the safe area, the back button and the status
 * lines. Changes take one path: useLanguage and useDefinitions first set the managers and then
 * reach reload, which a derived screen overrides to refresh its own texts as well. The building
 * blocks make texts, items, toggles and drop-downs from numbered options.
 */
#include "debug/TestLayerBase.h"

#include <algorithm>

#include "common/FitResolution.h"
#include "data/DataManager.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "framework/resolution/TDResolutionManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kFont = "Arial";
constexpr float kBackSize = 25, kBackY = 80, kStatusSize = 14;
constexpr int kBehind = -1;
constexpr Color4 kGround{240, 82, 47, 150}, kCutOut{0, 255, 0, 150};

constexpr Size kDropdownRow{100, 25};
constexpr int kDropdownRows = 5;

// From the bottom up.
std::array<std::string, 4> statusTexts(const std::string& frame) {
    // In the order of status_, whose first line stands lowest. showStatus writes each text to the
    // line of the same index, so a new text needs a line there.
    const TDResolutionManager& manager = *TDResolutionManager::sharedInstance();
    return {"机器语言: " + TDLanguageManager::getLanguageNameCN(TDLanguageManager::systemLanguage()),
            "游戏语言: " + TDLanguageManager::getLanguageNameCN(TDLanguageManager::currentGameLanguage()),
            "适配分辨率: " + TDResolution::getDescription(manager.getResolutionType()) + "(" +
                TDResolution::getDescription(manager.getFitResolutionType()) + ")",
            "机器分辨率: " + frame};
}

}  // namespace

bool TestLayerBase::init() {
    if (!LayerBoard::init() || !createView()) return false;
    addChild(background_ = ColorLayer::create(kGround), kBehind);
    for (Ptr<ColorLayer>& cutOut : cutOuts_) addChild(cutOut = ColorLayer::create(kCutOut), kBehind);
    showSafeArea();

    const Size window = Director::shared().getWinSize();
    backItem_ = itemOf("返回", kBackSize, [this](Ref* sender) { backAction(sender); });
    backItem_->setAnchorPoint({0.5f, 0});
    backItem_->setPosition(window.width / 2, kBackY);
    menu_->addChild(backItem_);

    for (Ptr<LabelExt>& line : status_) addChild(line = textOf("", kStatusSize));
    // The texts come before the layout, which uses the height they give each line.
    showStatus();
    float y = TDResolutionManager::getSafeBottomEdge();
    for (LabelExt* const line : status_) {
        line->setAnchorPoint({1, 0});
        line->setPosition(window.width, y);
        y += line->getContentSize().height;
    }

    addChild(itemMenu_ = TDScrollMenu::create());
    return true;
}

void TestLayerBase::reload() {
    showStatus();
    showSafeArea();
}

void TestLayerBase::showStatus() {
    const auto texts = statusTexts(describe(TDResolutionManager::sharedInstance()->getSystemFrameSize()));
    for (std::size_t i = 0; i < texts.size(); ++i) status_[i]->setString(texts[i]);
}

void TestLayerBase::showSafeArea() {
    const Size window = Director::shared().getWinSize();
    background_->setContentSize(window);
    const float top = TDResolutionManager::getSafeTopEdge(),
                bottom = TDResolutionManager::getSafeBottomEdge(),
                left = TDResolutionManager::getSafeLeftEdge(),
                right = TDResolutionManager::getSafeRightEdge(), height = window.height - top - bottom;
    // Bottom and top take the full width, the sides only the height between them, so the
    // translucent strips don't overlap. In a window 640 high with 40 at the top and 20 at the
    // bottom, the sides are 580 high and begin at 20.
    const Rect places[] = {{0, 0, window.width, bottom},
                           {0, window.height - top, window.width, top},
                           {0, bottom, left, height},
                           {window.width - right, bottom, right, height}};
    for (std::size_t i = 0; i < cutOuts_.size(); ++i) {
        cutOuts_[i]->setContentSize(places[i].size());
        cutOuts_[i]->setPosition(places[i].origin());
        // An edge without a cut-out gives a strip of no width or height, which is hidden.
        cutOuts_[i]->setVisible(places[i].width > 0 && places[i].height > 0);
    }
}

// --- Building blocks ---

Scene* TestLayerBase::sceneOf(TestLayerBase* layer) {
    Scene* const scene = Scene::create();
    // Without a layer, when its creation failed, the caller still gets a scene, an empty one.
    if (layer) scene->addChild(layer);
    return scene;
}

std::string TestLayerBase::describe(Size pixels) {
    return std::to_string(static_cast<int>(pixels.width)) + "x" +
           std::to_string(static_cast<int>(pixels.height));
}

LabelExt* TestLayerBase::textOf(const std::string& text, float fontSize) {
    return LabelExt::createWithSystemFont(text, kFont, fontSize);
}

LabelItem* TestLayerBase::itemOf(const std::string& title, float fontSize, const Callback& callback) {
    LabelItem* const item = LabelItem::create(textOf(title, fontSize), callback);
    item->setName(title);
    return item;
}

ToggleItem* TestLayerBase::toggleOf(const Options& options, float fontSize, const Callback& callback) {
    Vector<MenuItem*> items;
    for (const auto& [number, title] : options) {
        // The items have no callback of their own: the toggle has the only one, and its receiver
        // asks for the shown index.
        items.append(itemOf(title, fontSize, nullptr));
        items.last()->setTag(number);
    }
    return ToggleItem::create(callback, items);
}

DropdownNode* TestLayerBase::dropdownOf(const Options& options, const DropdownCallback& callback,
                                        int selected) {
    DropdownNode* const node = DropdownNode::create(kDropdownRow, kDropdownRows);
    Vector<DropdownOption*> list;
    for (const auto& [number, title] : options) list.append(DropdownOption::create(title, number));
    node->setOptions(list);
    node->setSelectedIndex(selected, false);
    // Set last, so that the first selection above can't reach it as if the user had chosen.
    node->selectionCallback = callback;
    return node;
}

// --- Choices ---

const std::vector<TDDefinitionType>& TestLayerBase::definitions() {
    // Made at the first call and kept, so the reference stays valid and the indexes of the toggles
    // stay the same. It starts from the default resolutions, not from those useDefinitions sets,
    // so narrowing the support doesn't shorten the choice. Definitions keep the order of their
    // first appearance: A, B, A gives A, B.
    static const std::vector<TDDefinitionType> all = [] {
        std::vector<TDDefinitionType> found;
        for (const TDResolution* const resolution : TDResolutionManager::getDefaultSupportResolutions()) {
            const TDDefinitionType definition = TDResolution::getDefinition(resolution->getResolutionType());
            if (std::ranges::find(found, definition) == found.end()) found.push_back(definition);
        }
        return found;
    }();
    return all;
}

void TestLayerBase::useDefinitions(const std::vector<TDDefinitionType>& definitions) {
    Vector<TDResolution*> supported;
    // The last resolution of a definition stands for it, so each definition must have at least
    // one.
    for (const TDDefinitionType definition : definitions)
        supported.append(TDResolution::create(TDResolution::getResolutions(definition).back()));
    TDResolutionManager::sharedInstance()->setSupportResolutions(supported);
    refit();
}

void TestLayerBase::useLanguage(TDLanguageType language) {
    // Before reload, which reads the current language from the manager. The setting is what
    // TestLayer takes over at its next init.
    TDLanguageManager::sharedInstance()->setCurrentGameLanguage(language);
    DataManager::sharedAppSettings()->setLanguageSetting(language);
    reload();
}

void TestLayerBase::refit() {
    // Fits first, because reload reads the window size and the safe edges that result from it.
    fitResolution();
    reload();
}
