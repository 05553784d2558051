/*
 * Builds two controls for test screens: a flat button, and a drop-down box that translates between
 * positions in its list and the numbers its caller uses. Each static create runs the matching
 * init. The box keeps its numbers in the order of the options, so a number's place there is its
 * index in the list; when the user chooses, the number is stored before the callback is told.
 */
#include "debug/TestItems.h"

#include <algorithm>

#include "common/Design.h"

using namespace engine;

namespace {

constexpr float kTitleSize = 20;  // points
constexpr Color4 kGrey{128, 128, 128, 128};

// Of a combo box, in design units: letters of Chinese take three bytes.
constexpr float kLetterWidth = 70, kRowHeight = 90, kListHeight = 350;
constexpr int kBytesPerLetter = 4;

}  // namespace

// --- TestMenuItem ---

TestMenuItem* TestMenuItem::create(const std::string& title, Size size, const Callback& callback) {
    return createWith<TestMenuItem>([&](TestMenuItem& item) { return item.initItem(title, size, callback); });
}

bool TestMenuItem::initItem(const std::string& title, Size size, const Callback& callback) {
    ColorLayer* const ground = ColorLayer::create(kGrey, size);
    title_ = LabelExt::createWithSystemFont(title, "Arial", kTitleSize);
    title_->setAnchorPoint({0.5f, 0.5f});
    title_->setPosition(size.corner() / 2);
    title_->setTextColor({0, 0, 0, 255});
    ground->addChild(title_);
    return initWithImages(ground, nullptr, nullptr, callback);
}

// --- TestComboBoxNode ---

TestComboBoxNode* TestComboBoxNode::create(const Options& options, const std::function<void(int)>& callback) {
    return createWith<TestComboBoxNode>(
        [&](TestComboBoxNode& box) { return box.initNode(options, callback); });
}

bool TestComboBoxNode::initNode(const Options& options, const std::function<void(int)>& callback) {
    int letters = 1;
    Vector<DropdownOption*> list;
    for (const auto& [number, title] : options) {
        // A title of 12 bytes counts 12 / 4 + 1 = 4 letters. Without options the count stays 1, so
        // the box still has a width.
        letters = std::max(letters, static_cast<int>(title.size()) / kBytesPerLetter + 1);
        list.append(DropdownOption::create(title, number));
        numbers_.push_back(number);
    }
    const float width = design(kLetterWidth) * letters;
    if (!init({width, design(kRowHeight)}, {width, design(kListHeight)})) return false;
    setOptions(list);
    // The first option's number holds until something is selected; without options it is 0.
    if (!numbers_.empty()) number_ = numbers_.front();
    selectionCallback = [this, callback](int, DropdownOption* option) {
        number_ = option->getTag();
        if (callback) callback(number_);
    };
    return true;
}

void TestComboBoxNode::setSelectTag(int number) {
    // Kept even if no option has it: getSelectTag then returns it while the box shows nothing.
    number_ = number;
    const auto found = std::ranges::find(numbers_, number);
    if (found == numbers_.end()) return clearSelection();
    setSelectedIndex(found - numbers_.begin(), false);
}
