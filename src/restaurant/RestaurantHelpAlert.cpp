#include "restaurant/RestaurantHelpAlert.h"

#include "framework/view/Tell.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kInfo = style::helpTip.sized(76);
constexpr TextLook kCook{
    .size = 100, .outline = 0x1f9400ff, .outlineWidth = 3, .shadow = 0x1f9400ff, .shadowOffset = {0, -3}};

Node* shining(const char* name, float scale) {
    SpriteExt* const glow = frame("RestaurantHelpAlert/coin_bg.png");
    put(glow, frame(name), anchor::middle)->setScale(scale);
    return glow;
}

}  // namespace

RestaurantHelpAlert::RestaurantHelpAlert()
    : StagedAlert(3240, {kStepsSheet, "RestaurantLayer/RestaurantLayer/RestaurantLayer"}) {}

bool RestaurantHelpAlert::createView() {
    if (!StagedAlert::createView()) return false;
    const auto words = [](const char* key) { return text(key, kMergeTextFile); };
    stageTitle(text("HowToPlay.title"), 1440);
    stage(label(words("RestaurantHelp.Info"), kInfo, {1200, 200}), {0, 1235}, 0.1f);
    stageSteps({{{picture("RestaurantLayer/Webp/RestaurantHelp/restaurantHelp_1.webp"),
                  words("RestaurantHelp.Tip1")},
                 {shining("RestaurantHelpAlert/coin.png", 1), words("RestaurantHelp.Tip2")},
                 {shining("RestaurantLayer/icon_build.png", 1.9f), words("RestaurantHelp.Tip3")}}},
               0);
    stageItem(createCookItem(), {0, -1277}, 0.3f);
    return true;
}

MenuItemSpriteExt* RestaurantHelpAlert::createCookItem() {
    auto* const item = MenuItemSpriteExt::create(
        "RestaurantHelpAlert/cook_button.png", "RestaurantHelpAlert/cook_button_clicked.png", onClick([this] {
            tell(cookCallback);
            dismissAlert();
        }));
    put(item, frame("RestaurantLayer/icon_dish.png"), anchor::middle, {-134, 7})->setScale(0.82f);
    put(item, label(text("RestaurantHelp.Cook", kMergeTextFile), kCook, {280}), anchor::middle, {113, 13});
    return item;
}
