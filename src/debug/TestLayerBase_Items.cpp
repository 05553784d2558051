/*
 * Builds the rows of a developers' screen: clickable titles, number fields, toggles and drop-down
 * lists. Finished rows go straight into itemMenu_, which must therefore exist before the first
 * call; createEditBox alone leaves placing its result to the caller. The two methods with
 * drop-down lists share dropdownCount_, so the order of their calls decides which open list covers
 * which.
 */
#include "common/Design.h"
#include "debug/TestLayerBase.h"
#include "ui/GridNode.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kFontSize = 20, kPlaceholderSize = 30;
constexpr float kEditWidth = 100, kEditHeight = 25, kEditGap = 2;
constexpr float kChoiceGap = 10, kDropdownGap = design(10);
constexpr int kFirstDropdownZOrder = 500;  // an open list covers what follows

}  // namespace

LabelItem* TestLayerBase::createMenuItem(const std::string& title, const Callback& callback) {
    LabelItem* const item = itemOf(title, kFontSize, callback);
    itemMenu_->addChild(item);
    return item;
}

// The tag lands on the box and not on the returned item, so that editBoxReturn can tell by it
// which number was entered.
MenuItemSpriteExt* TestLayerBase::createMenuItemWithEditBox(const std::string& title, int value, int tag,
                                                            const Callback& callback) {
    GridNode* const row =
        GridNode::create(kEditGap, textOf(title, kFontSize), createEditBox("数量", value, kEditWidth, tag));
    MenuItemSpriteExt* const item = MenuItemSpriteExt::create(row, nullptr, callback);
    itemMenu_->addChild(item);
    return item;
}

EditBox* TestLayerBase::createEditBox(const std::string& placeholder, long value, float width, int tag) {
    EditBox* const box = EditBox::create({width, kEditHeight});
    box->setFont("Arial", kFontSize);
    box->setPlaceholderFont("Arial", kFontSize);
    box->setInputMode(EditBox::InputMode::Numeric);
    box->setDelegate(this);
    // Shows only once the field has been emptied, since a value is filled in below in any case, 0
    // as "0".
    box->setPlaceholder(placeholder);
    box->setString(std::to_string(value));
    box->setTag(tag);
    return box;
}

ToggleItem* TestLayerBase::createToggleMenuItem(const Options& options, const Callback& callback) {
    ToggleItem* const item = toggleOf(options, kFontSize, callback);
    itemMenu_->addChild(item);
    return item;
}

LabelItem* TestLayerBase::createMenuItemWithToogle(const std::string& title, const Callback& callback,
                                                   const Options& options, const Callback& toggleCallback) {
    LabelItem* const item = createMenuItem(title, callback);
    TDScrollMenu* const menu = TDScrollMenu::create();
    // The inner menu sits at the right edge of the title, at half its height, so the toggle needs
    // no more than the gap as its x.
    menu->setPosition(item->getContentSize().width, item->getContentSize().height / 2);
    item->addChild(menu);
    ToggleItem* const toggle = toggleOf(options, kFontSize, toggleCallback);
    toggle->setAnchorPoint({0, 0.5f});
    toggle->setPosition(kChoiceGap, 0);
    menu->addChild(toggle);
    return item;
}

DropdownNode* TestLayerBase::createDropdownNode(const Options& options, const DropdownCallback& callback,
                                                int selected) {
    DropdownNode* const node = dropdownOf(options, callback, selected);
    // Counts down, 500 for the first list and 499 for the second, so that an open list lies over
    // those added after it.
    itemMenu_->addChild(node, kFirstDropdownZOrder - dropdownCount_++);
    return node;
}

LabelItem* TestLayerBase::createMenuItemWithDropdown(const std::string& title, const Callback& callback,
                                                     const Options& options,
                                                     const DropdownCallback& dropdownCallback, int selected) {
    LabelItem* const item = itemOf(title, kFontSize, callback);
    // The list is nested in this item, so the item itself must carry the descending order;
    // createMenuItem would add it without one.
    itemMenu_->addChild(item, kFirstDropdownZOrder - dropdownCount_++);
    Menu* const menu = Menu::create();
    menu->setPosition(0, 0);
    item->addChild(menu);
    DropdownNode* const node = dropdownOf(options, dropdownCallback, selected);
    node->setAnchorPoint({0, 0.5f});
    node->setPosition(item->getContentSize().width + kDropdownGap, item->getContentSize().height / 2);
    menu->addChild(node);
    return item;
}

void TestLayerBase::createPlaceholderMenuItem(int count) {
    // These have no callback and serve as empty rows; a count of 0 or less adds none.
    for (int i = 0; i < count; ++i) itemMenu_->addChild(itemOf("    ", kPlaceholderSize, nullptr));
}
