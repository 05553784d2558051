#include "restaurant/RestaurantCard.h"

#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/Tell.h"
#include "ui/AlertMenuItem.h"
#include "ui/GridNode.h"
#include "ui/Look.h"
#include "ui/ProgressNode.h"
#include "ui/ResourceManager.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kCard{1490, 1130};
constexpr float kPaperY = 540, kPictureY = 645, kFootY = 135;
constexpr float kLockSwell = 0.2f, kLockSettle = 0.167f, kMaskFade = 0.367f;

constexpr TextLook kTitle{.size = 90, .outline = 0xb04b00ff, .outlineWidth = 5, .shadow = 0xb04b00ff};
constexpr TextLook kNumber{.size = 72, .outline = 0xb95907ff},
    kLockedNumber{.size = 72, .outline = 0x737373ff};
constexpr TextLook kBanner{.size = 72, .outline = 0xba194aff};
constexpr AlertItemLook kEnter{.normal = "RoomChoseAlert/card_button.png",
                               .selected = "RoomChoseAlert/card_button_clicked.png",
                               .size = {620, 196},
                               .centre = {98, 0, 4, 196},
                               .bounces = false,
                               .fontSize = 90,
                               .lift = kButtonTitleLift,
                               .fit = {500, 0},
                               .shadowDrop = 3,
                               .outlineWidth = 3};

std::string nameOf(int restaurantID) {
    return text("Restaurant.Name" + std::to_string(restaurantID), kMergeTextFile);
}

}  // namespace

RestaurantCard* RestaurantCard::create(Status status, int restaurantID) {
    return createWith<RestaurantCard>(
        [&](RestaurantCard& card) { return card.initCard(status, restaurantID); });
}

RestaurantCard::~RestaurantCard() {
    ResourceManager::removeTextureForKey(preview_);
    if (lock_) UISpineLoader::sharedInstance()->unload(kSpineRestaurantLock);
}

bool RestaurantCard::initCard(Status status, int restaurantID) {
    if (restaurantID < 1) return false;
    status_ = status;
    restaurantID_ = restaurantID;
    setContentSize(design(kCard));
    setCascadeColorEnabled(true);

    preview_ = "RestaurantLayer/RoomPreviewWebp/" + std::to_string(status == ComingSoon ? 0 : restaurantID) +
               ".webp";
    put(this, stretched("RoomChoseAlert/room_bg.png", {1490, 1080}), anchor::bottom, {0, kPaperY});
    put(this, picture(preview_), anchor::bottom, {0, kPictureY}, 1);
    if (status != Unlocking) createTitle();
    switch (status) {
        case Completed:
            createRoomNumber(false);
            createBanner();
            createEnterButton();
            break;
        case Current:
            createRoomNumber(false);
            createProgress();
            break;
        case Locked:
            createLock();
            createRoomNumber(true);
            createDescription(text("Common.Locked"), 100, true);
            break;
        case Unlocking:
            createLock();
            createDescription(nameOf(restaurantID), 68, true);
            break;
        case ComingSoon:
            createDescription(text("RestaurantCard.ComingSoon", kMergeTextFile), 100, false);
            break;
    }
    return true;
}

void RestaurantCard::createTitle() {
    const std::string title =
        status_ == ComingSoon ? text("RestaurantCard.NewRestaurant", kMergeTextFile) : nameOf(restaurantID_);
    SpriteExt* const ribbon = put(this, frame("RoomChoseAlert/title_bg.png"), anchor::bottom, {0, 1015}, 4);
    put(ribbon, label(title, kTitle, {900}), anchor::middle, {0, 27});
}

void RestaurantCard::createRoomNumber(bool isLocked) {
    SpriteExt* const star = put(
        this,
        frame(isLocked ? "RoomChoseAlert/room_number_bg_locked.png" : "RoomChoseAlert/room_number_bg.png"),
        anchor::bottomLeft, {1293, 293}, 5);
    put(star,
        GridNode::create(design(8), label("No.", isLocked ? kLockedNumber : kNumber),
                         TDLabelSpriteFrame::create(
                             std::to_string(restaurantID_),
                             isLocked ? "RoomChoseAlert/RoomNumberLocked/" : "RoomChoseAlert/RoomNumber/")),
        anchor::middle, {0, 8});
}

void RestaurantCard::createBanner() {
    SpriteExt* const banner =
        put(this, frame("RoomChoseAlert/banner.png"), anchor::bottomLeft, {271, 282}, 5);
    put(banner, label(text("RestaurantCard.Completed", kMergeTextFile), kBanner, {390}), anchor::middle,
        {-5, 13});
}

void RestaurantCard::createEnterButton() {
    const Ptr<AlertMenuItem> button = make<AlertMenuItem>(kEnter);
    button->initWithTitle(text("RestaurantChose.View", kMergeTextFile),
                          [this](Ref*) { tell(enterCallback, restaurantID_); });
    TDScrollMenu* const menu = TDScrollMenu::create();
    menu->setContentSize(getContentSize());
    addChild(menu, 6);
    put(menu, button.get(), anchor::bottom, {0, 130});
}

void RestaurantCard::createProgress() {
    const RestaurantBuildData& build = current::restaurants();
    const int done = build.getCurrentRestaurantProgressStep(), total = build.getTotalRestaurantProgressStep();
    auto* const progress = ProgressNode::create({.backgroundFrame = "RoomChoseAlert/progress_bg.png",
                                                 .barFrame = "RoomChoseAlert/progress_bar.png",
                                                 .backgroundWidth = 1040,
                                                 .barWidth = 1040});
    progress->updateProgress(static_cast<float>(done) / total, false);
    put(this, progress, anchor::bottom, {0, kFootY}, 5);

    const int percent = (done * 100 + total / 2) / total;
    auto* const number =
        TDLabelSpriteFrame::create(std::to_string(percent) + "%", "RoomChoseAlert/ProgressNumber/");
    number->setPerfectWidth(design(260));
    put(progress, number, anchor::middle);
}

void RestaurantCard::createDescription(const std::string& text, float fontSize, bool isDecorated) {
    put(this, label(text, style::info.sized(fontSize), {600}), anchor::bottom, {0, kFootY}, 5);
    if (!isDecorated) return;
    put(this, frame("RoomChoseAlert/subtitle_decoration.png"), anchor::bottomLeft, {285, kFootY}, 5)
        ->setScaleX(-1);
    put(this, frame("RoomChoseAlert/subtitle_decoration.png"), anchor::bottomLeft, {1205, kFootY}, 5);
}

// --- The lock ---

void RestaurantCard::createLock() {
    lockedMask_ = put(this, stretched("RoomChoseAlert/locked_mask.png", {1400, 804}), anchor::bottom,
                      {0, kPictureY}, 2);
    lock_ = put(this, UISpineLoader::sharedInstance()->getAnimation(kSpineRestaurantLock), anchor::bottom,
                {0, kPictureY}, 3);
    if (lock_) lock_->setAnimation("Idle", true);
}

void RestaurantCard::playUnlockAnimation() {
    if (status_ != Unlocking || !lock_) return;
    lock_->stopAllActions();
    lock_->setScale(0.8f);
    lock_->setAnimation("Unlock", false);
    lock_->runAction(Sequence::create(Ease::create(ScaleTo::create(kLockSwell, 1.05f), ease::sineOut),
                                      Ease::create(ScaleTo::create(kLockSettle, 1), ease::sineInOut)));
    lockedMask_->runAction(Ease::create(FadeTo::out(kMaskFade), ease::sineInOut));
}
