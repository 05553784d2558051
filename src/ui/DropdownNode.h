#pragma once

#include <functional>
#include <string>

#include "engine/menu/MenuItem.h"
#include "framework/view/TDScrollLayer.h"
#include "ui/LabelExt.h"

class DropdownOption : public engine::Ref {
public:
    static DropdownOption* create(const std::string& title, int tag) {
        return engine::makePooled<DropdownOption>(title, tag);
    }
    DropdownOption(std::string title, int tag) : title_(std::move(title)), tag_(tag) {}

    const std::string& getTitle() const { return title_; }
    int getTag() const { return tag_; }

private:
    std::string title_;
    int tag_;
};

// A box that shows one of several options; a tap opens their list. Of all lists one is open at a time.
class DropdownNode : public engine::MenuItem {
public:
    static DropdownNode* create(engine::Size row, int rows) {  // that are seen at once
        return create(row, engine::Size{row.width, row.height * rows});
    }
    static DropdownNode* create(engine::Size row, engine::Size list);

    ~DropdownNode() override;

    std::function<void(int, DropdownOption*)> selectionCallback;

    void setOptions(const engine::Vector<DropdownOption*>& options);  // and selects the first
    void addOptions(const engine::Vector<DropdownOption*>& options);  // likewise, behind those that are there
    int getSelectedIndex() const { return selected_; }
    void setSelectedIndex(int index, bool notify);  // an unknown one changes nothing
    void clearSelection();                          // the box is empty
    void showList();
    void hideList();

    void activate() override {}  // touches come past the menu
    void onEnter() override;
    void onExit() override;

protected:
    bool init(engine::Size row, engine::Size list);

private:
    engine::MenuItem* createRow(int index);
    bool onTouchBegan(const engine::Touch* touch);
    void onTouchEnded(const engine::Touch* touch);

    engine::Size listSize_;
    engine::Vector<DropdownOption*> options_;
    int selected_ = 0;
    engine::Ptr<LabelExt> title_;
    engine::Ptr<tandrel2d::TDScrollLayer> list_;  // null while it is closed
    engine::Ptr<engine::TouchListener> listener_;
};
