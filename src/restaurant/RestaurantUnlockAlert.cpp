/*
 * Presents a newly opened restaurant as a card under an arched title, with a button that leads on.
 * createView builds everything but leaves the button at scale zero and disabled; showActionDone
 * then starts the sound, the card's animation and the delay after which the button grows in. The
 * card and the button must therefore exist before showActionDone runs.
 */
#include "restaurant/RestaurantUnlockAlert.h"

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "engine/files/Files.h"
#include "restaurant/RestaurantCard.h"
#include "ui/AlertMenuItem.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kTitle{.size = 160,
                          .color = 0xfff600ff,
                          .outline = 0xb93400ff,
                          .shadow = 0x9c2d02ff,
                          .shadowOffset = {0, -7},
                          .shadowBlur = 2};
constexpr ByLanguage kTitleY{2800, {{kLanguageHindi, 2785}, {kLanguageThai, 2810}}};
constexpr float kRibbonY = 2760, kTitleRadius = 3500;
constexpr float kSoundAt = 0.2f, kButtonAt = 0.5333f, kPopIn = 0.4f;

}  // namespace

RestaurantUnlockAlert::RestaurantUnlockAlert(int restaurantID)
    : AlertBoard({.size = {1620, 3240},
                  .perfectHeight = 3240,
                  .sheets = {"RestaurantLayer/RoomChoseAlert/RoomChoseAlert",
                             "RestaurantLayer/RestaurantUnlockAlert/RestaurantUnlockAlert"}}),
      restaurantID_(restaurantID) {}

bool RestaurantUnlockAlert::createView() {
    const std::string preview = "RestaurantLayer/RoomPreviewWebp/" + std::to_string(restaurantID_) + ".webp";
    // The picture is looked for before the card is made, so a restaurant without one ends creation
    // here.
    if (!AlertBoard::createView() || !Files::shared().exists(preview)) return false;
    card_ = put(this, RestaurantCard::create(RestaurantCard::Unlocking, restaurantID_), anchor::bottom,
                {0, 1780});
    // showActionDone uses the card without a check, so the window must not come up without it.
    if (!card_) return false;
    createTitle();
    confirmItem_ = put(menu_.get(),
                       BigAlertMenuItem::createWithTitle(text("RestaurantUnlock.GO", kMergeTextFile),
                                                         onClick([this] { dismiss(true); })),
                       anchor::bottom, {0, 600});
    // Scale zero hides the button, and disabling it keeps it from being pressed early;
    // showConfirmMenuItem undoes both.
    confirmItem_->setScale(0);
    confirmItem_->setEnabled(false);
    return true;
}

void RestaurantUnlockAlert::createTitle() {
    put(this, frame("RestaurantUnlockAlert/title_bg.png"), anchor::bottom, {0, kRibbonY});
    put(this, label(text("RestaurantUnlock.New", kMergeTextFile), kTitle, {1030}), anchor::bottom,
        {0, kTitleY}, 1)
        ->setArched(design(kTitleRadius), 1, -1);
}

void RestaurantUnlockAlert::showActionDone() {
    AlertBoard::showActionDone();
    delayPlayEffect(kSoundRestaurantUnlock, kSoundAt);
    card_->playUnlockAnimation();
    // The button starts at 0.5333 s and has its full size 0.4 s later, at about 0.93 s.
    runAction(after(kButtonAt, [this] { showConfirmMenuItem(); }));
}

void RestaurantUnlockAlert::showConfirmMenuItem() {
    confirmItem_->setEnabled(true);
    // The easing overshoots scale 1 a little before it settles there.
    confirmItem_->runAction(Ease::create(ScaleTo::create(kPopIn, 1), ease::backOut));
}
