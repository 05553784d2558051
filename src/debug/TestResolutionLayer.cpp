/*
 * Offers window sizes to try the layout with: the device's own, one list for each offered
 * definition and one of phones. A click goes to select, which moves the highlight, hands the size
 * to the resolution manager and has the screen refitted. The manager keeps the size in force, and
 * createSizeItem reads it back to highlight the matching item when the screen is opened again.
 */
#include "debug/TestResolutionLayer.h"

#include "debug/TestLayer.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "framework/resolution/TDResolutionManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kFontSize = 22, kDeviceY = 30;  // from the top
constexpr Color3 kChosen{255, 255, 255}, kOther{150, 150, 150};
constexpr TDDefinitionType kOffered[] = {kDefinition480, kDefinition720, kDefinition1080};
// Of the lists, in shares of the window.
constexpr Vec2 kPlaces[] = {{0.25f, 0.4f}, {0.5f, 0.4f}, {0.75f, 0.4f}, {0.5f, 0.7f}};

struct Phone {
    const char* name;
    Size size;
};
constexpr Phone kPhones[] = {{"iPhone 4", {640, 960}},
                             {"iPhone 5", {640, 1136}},
                             {"iPhone 8", {750, 1334}},
                             {"iPhone XS", {1125, 2436}},
                             {"iPhone XS Max", {1242, 2688}}};

}  // namespace

bool TestResolutionLayer::init() {
    if (!TestLayerBase::init()) return false;
    const Size device = Director::shared().getView()->getFrameSize();
    deviceItem_ = createSizeItem("当前设备: " + describe(device), Size::zero);
    menu_->addChild(deviceItem_);

    for (const TDDefinitionType definition : kOffered) {
        Vector<MenuItem*> items;
        for (const TDResolutionType type : TDResolution::getResolutions(definition)) {
            const Size size = TDResolution::getSize(type, false);
            items.append(createSizeItem(describe(size), size));
        }
        lists_.append(Menu::create(items));
    }
    // The phones come last, as lists_ and kPlaces are matched by index: three definitions first,
    // then the fourth place for this list.
    Vector<MenuItem*> phones;
    for (const auto& [name, size] : kPhones)
        phones.append(createSizeItem(std::string(name) + "(" + describe(size) + ")", size));
    lists_.append(Menu::create(phones));

    for (Menu* const list : lists_) {
        list->alignItemsInColumn();
        addChild(list);
    }
    // Must follow the building above, because reload places deviceItem_ and all lists.
    reload();
    return true;
}

// Of the zero size: the device's own.
LabelItem* TestResolutionLayer::createSizeItem(const std::string& title, Size size) {
    LabelItem* const item = itemOf(title, kFontSize, nullptr);
    // Set only now because the callback needs the item itself. It captures a plain pointer, as an
    // owning one would make the item keep itself alive.
    item->setCallback([this, item, size](Ref*) { select(item, size); });
    const bool isInForce = size == TDResolutionManager::sharedInstance()->getEnableTestFrameSize();
    item->setColor(isInForce ? kChosen : kOther);
    if (isInForce) selected_ = item;
    return item;
}

void TestResolutionLayer::select(LabelItem* item, Size size) {
    // Greys the old item before whitening the new one, so a second click on the same item leaves
    // it white.
    if (selected_) selected_->setColor(kOther);
    selected_ = item;
    selected_->setColor(kChosen);
    TDResolutionManager::sharedInstance()->enableTestFrameSize(size);
    refit();
}

void TestResolutionLayer::reload() {
    TestLayerBase::reload();
    const Size window = Director::shared().getWinSize();
    // With a window height of 1280 and a safe edge of 40, y is 1280 - 30 - 40 = 1210.
    deviceItem_->setPosition(window.width / 2,
                             window.height - kDeviceY - TDResolutionManager::getSafeTopEdge());
    for (int i = 0; i < lists_.size(); ++i)
        lists_[i]->setPosition(window.width * kPlaces[i].x, window.height * kPlaces[i].y);
}

void TestResolutionLayer::backAction(Ref*) { replaceSceneWithFade(TestLayer::scene()); }
