#include "restaurant/RestaurantHelpAlert.h"

#include "framework/view/Tell.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kArrow = "RestaurantHelpAlert/arrow.png";
constexpr TextLook kTip = style::helpTip.sized(65);
constexpr TextLook kCook{
    .size = 100, .outline = 0x1f9400ff, .outlineWidth = 3, .shadow = 0x1f9400ff, .shadowOffset = {0, -3}};

// A coin's glow with something on it.
Node* coinTip(SpriteExt* icon, float scale, const char* key, float textY) {
    Node* const tip = group({600, 600});
    put(tip, frame("RestaurantHelpAlert/coin_bg.png"), anchor::middle);
    put(tip, icon, anchor::middle)->setScale(scale);
    put(tip, label(text(key, kMergeTextFile), kTip, {600, 160}), anchor::middle, {0, textY});
    return tip;
}

}  // namespace

RestaurantHelpAlert::RestaurantHelpAlert()
    : StagedAlert(3240, {"RestaurantLayer/RestaurantHelpAlert/RestaurantHelpAlert",
                         "RestaurantLayer/RestaurantLayer/RestaurantLayer"}) {}

bool RestaurantHelpAlert::createView() {
    if (!StagedAlert::createView()) return false;
    stageTitle(text("HowToPlay.title"), 1366);
    stage(label(text("RestaurantHelp.Info", kMergeTextFile), kTip, {1000, 200}), {0, 1165}, 0.1f);
    stage(tip("RestaurantLayer/Webp/RestaurantHelp/restaurantHelp_1.webp", {},
              label(text("RestaurantHelp.Tip1", kMergeTextFile), kTip, {600, 160}), {0, -368}),
          {-286, 640});
    stage(arrow(kArrow, -28), {172, 482});
    stage(coinTip(frame("RestaurantHelpAlert/coin.png"), 1, "RestaurantHelp.Tip2", -172), {307, -16});
    stage(arrow(kArrow, 82), {161, -408});
    stage(coinTip(frame("RestaurantLayer/icon_build.png"), 1.44f, "RestaurantHelp.Tip3", -195), {-268, -677},
          0.1f);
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
