#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "ui/DropdownNode.h"
#include "ui/MenuItemSpriteExt.h"

// A grey button with a black title.
class TestMenuItem : public MenuItemSpriteExt {
public:
    static TestMenuItem* create(const std::string& title, engine::Size size, const Callback& callback);
    void setTitle(const std::string& title) { title_->setString(title); }

private:
    bool initItem(const std::string& title, engine::Size size, const Callback& callback);

    engine::Ptr<LabelExt> title_;
};

// A drop-down box whose options have numbers, wide enough for the longest of them.
class TestComboBoxNode : public DropdownNode {
public:
    using Options = std::map<int, std::string>;

    static TestComboBoxNode* create(const Options& options, const std::function<void(int)>& callback);

    int getSelectTag() const { return number_; }
    void setSelectTag(int number);  // of none: the box is empty

private:
    bool initNode(const Options& options, const std::function<void(int)>& callback);

    std::vector<int> numbers_;
    int number_ = 0;
};
