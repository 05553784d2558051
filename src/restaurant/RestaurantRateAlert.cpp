#include "restaurant/RestaurantRateAlert.h"

#include "data/DataManager.h"
#include "framework/system/TDAppHelper.h"
#include "ui/AlertMenuItem.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Vec2 kStars[] = {{-495, -85}, {-260, -25}, {0, 10}, {260, -25}, {495, -85}};
constexpr int kBest = std::size(kStars);

}  // namespace

RestaurantRateAlert::RestaurantRateAlert()
    : AlertBoard({.size = {1620, 3240},
                  .close = "Common/button_close_8.png",
                  .closeAt = {1445, 1777.5f},
                  .closeBox = {},
                  .perfectHeight = 3240,
                  .sheets = {"MergeLayer/Alert/MergeRateAlert"}}) {}

bool RestaurantRateAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, picture("MergeLayer/Alert/RateCharacter.webp"), anchor::middle, {23.3f, 687.8f});
    auto* const panel =
        Scale9SpriteExt::createWithSpriteFrameName("MergeRateAlert/bg.png", design(Rect{150, 200, 89, 751}));
    panel->setPreferredSize(design(Size{1558.5f, 1148.4f}));
    put(this, panel, anchor::middle, {0, -278.3f});
    createStarMenuItems();
    put(this, label(text("RateAlert.RateUs", kMergeTextFile), style::info.sized(77), {1240, 200}),
        anchor::middle, {-32.8f, -333.9f});
    rateItem_ = addAnswer({text("Common.OK"), [this] { rateMenuItemAction(); }}, 1000);
    rateItem_->setEnabled(false);
    return true;
}

void RestaurantRateAlert::createStarMenuItems() {
    for (int i = 0; i < kBest; ++i) {
        ToggleItem* const star = ToggleItem::create(onClick([this, i] { starMenuItemAction(i + 1); }),
                                                    {SpriteItem::create(frame("MergeRateAlert/star_bg.png")),
                                                     SpriteItem::create(frame("MergeRateAlert/star.png"))});
        stars_.append(put(menu_.get(), star, anchor::middle, kStars[i]));
    }
}

void RestaurantRateAlert::starMenuItemAction(int stars) {
    selected_ = stars;
    for (int i = 0; i < kBest; ++i) stars_[i]->setShownIndex(i < stars ? 1 : 0);
    rateItem_->setEnabled(true);
}

void RestaurantRateAlert::rateMenuItemAction() {
    if (!isTestAlert()) {
        DataManager::sharedAppInfo()->setRatedRestaurantID(kNeverAgain);
        if (selected_ == kBest) TDAppHelper::showStoreRate();
    }
    dismiss(false);
}
