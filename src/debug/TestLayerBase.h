#pragma once

#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/text/EditBox.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/resolution/TDResolution.h"
#include "framework/view/TDScrollMenu.h"
#include "ui/DropdownNode.h"
#include "ui/LayerBoard.h"
#include "ui/MenuItemSpriteExt.h"

// What every developers' screen stands on: it shows the languages, the fitted resolution and the safe area,
// and has a button that leads back, as the back key does. Lengths are points. The texts are for developers
// and not translated.
class TestLayerBase : public LayerBoard, public engine::EditBoxDelegate {
public:
    using Callback = engine::MenuItem::Callback;
    using Options = std::map<int, std::string>;  // what can be chosen, by its number

    bool init() override;
    virtual void reload();  // after a change of language or resolution
    virtual void backAction(engine::Ref* sender) {}
    void onKeyBackClicked() override { backAction(nullptr); }
    void editBoxReturn(engine::EditBox* box) override {}

    // --- Items for the item menu, which the screen lays out
    engine::LabelItem* createMenuItem(const std::string& title, const Callback& callback);
    MenuItemSpriteExt* createMenuItemWithEditBox(const std::string& title, int value, int tag,
                                                 const Callback& callback);
    engine::EditBox* createEditBox(const std::string& placeholder, long value, float width, int tag);
    engine::ToggleItem* createToggleMenuItem(const Options& options, const Callback& callback);
    engine::LabelItem* createMenuItemWithToogle(const std::string& title, const Callback& callback,
                                                const Options& options, const Callback& toggleCallback);
    using DropdownCallback = std::function<void(int, DropdownOption*)>;
    DropdownNode* createDropdownNode(const Options& options, const DropdownCallback& callback, int selected);
    engine::LabelItem* createMenuItemWithDropdown(const std::string& title, const Callback& callback,
                                                  const Options& options,
                                                  const DropdownCallback& dropdownCallback, int selected);
    void createPlaceholderMenuItem(int count);

protected:
    static engine::Scene* sceneOf(TestLayerBase* layer);
    static std::string describe(engine::Size pixels);  // "720x1280"

    static LabelExt* textOf(const std::string& text, float fontSize);
    // Scripts find it by its title.
    static engine::LabelItem* itemOf(const std::string& title, float fontSize, const Callback& callback);
    static engine::ToggleItem* toggleOf(const Options& options, float fontSize, const Callback& callback);
    static DropdownNode* dropdownOf(const Options& options, const DropdownCallback& callback, int selected);

    // --- Choices that all screens offer
    static const std::vector<tandrel2d::TDDefinitionType>& definitions();  // for which there is art
    void useDefinitions(const std::vector<tandrel2d::TDDefinitionType>& definitions);
    void useLanguage(tandrel2d::TDLanguageType language);
    void refit();  // after a change at the resolution manager

    engine::Ptr<engine::LabelItem> backItem_;
    engine::Ptr<tandrel2d::TDScrollMenu> itemMenu_;

private:
    void showStatus();
    void showSafeArea();

    std::array<engine::Ptr<LabelExt>, 4> status_;
    engine::Ptr<engine::ColorLayer> background_;
    std::array<engine::Ptr<engine::ColorLayer>, 4> cutOuts_;
    int dropdownCount_ = 0;
};
