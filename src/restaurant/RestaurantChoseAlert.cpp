#include "restaurant/RestaurantChoseAlert.h"

#include <algorithm>

#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "restaurant/RestaurantBuildingLayer.h"
#include "ui/AlertMenuItem.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kPage{1620, 2880};
constexpr float kFoot = 435;  // below the cards
constexpr float kCardHeight = 1130, kGap = 90, kMargin = 80;
constexpr int kCards = RestaurantBuildingLayer::kNewestRestaurant + 1;  // with the one to come
constexpr float kContentHeight = kCards * (kCardHeight + kGap) - kGap + 2 * kMargin;

constexpr float kFadeIn = 0.3f, kFadeOut = 0.25f;
constexpr float kPopIn = 0.5f, kPopOut = 0.4f;

float cardY(int restaurantID) {
    return kMargin + kCardHeight / 2 + (restaurantID - 1) * (kCardHeight + kGap);
}

// As high as the screen.
float pageHeight() { return std::max(kPage.height, Director::shared().getWinSize().height * kDesignScale); }

}  // namespace

RestaurantChoseAlert::RestaurantChoseAlert()
    : AlertBoard({.size = {kPage.width, pageHeight()},
                  .perfectHeight = pageHeight(),
                  .sheets = {"RestaurantLayer/RoomChoseAlert/RoomChoseAlert"}},
                 None) {}

RestaurantCard::Status RestaurantChoseAlert::getCardStatus(int restaurantID, int currentID) {
    return restaurantID < currentID    ? RestaurantCard::Completed
           : restaurantID == currentID ? RestaurantCard::Current
                                       : RestaurantCard::Locked;
}

bool RestaurantChoseAlert::createView() {
    if (!AlertBoard::createView()) return false;
    createScrollLayer();
    bottom_ = put(this, picture("RestaurantLayer/RoomPreviewWebp/bottom.webp"), anchor::bottom, {}, 5);
    bottom_->setAnchorPoint(anchor::bottom);
    const float seen = design(kPage.width) * alertContainerScale();  // less than the screen of a tablet
    bottom_->setScaleX(bottom_->getScaleX() * std::max(Director::shared().getWinSize().width / seen, 1.0f));
    returnItem_ = put(menu_.get(),
                      BigAlertMenuItem::createWithTitle(text("RestaurantCard.Return", kMergeTextFile),
                                                        onClick([this] { returnAction(); })),
                      anchor::bottom, {0, 305});
    return true;
}

// The first restaurant stands at the bottom; the list opens at the present one.
void RestaurantChoseAlert::createScrollLayer() {
    const Size page = getContentSize();
    const Size view{page.width, page.height - design(kFoot)};
    scroll_ = TDScrollLayer::create(view, {view.width, design(kContentHeight)});
    scroll_->setDirection(TDScrollLayer::kDirectionVertical);
    scroll_->setPosition(0, design(kFoot));
    addChild(scroll_);

    const int current = current::restaurants().getRestaurantID();
    for (int id = 1; id <= kCards; ++id) {
        RestaurantCard* const card = RestaurantCard::create(
            id == kCards ? RestaurantCard::ComingSoon : getCardStatus(id, current), id);
        card->enterCallback = [this](int restaurant) { enterRestaurantAction(restaurant); };
        card->setAnchorPoint(anchor::middle);
        card->setPosition(view.width / 2, design(cardY(id)));
        scroll_->addChild(card);
        cards_.append(card);
    }
    const float shown = design(cardY(std::min(current, kCards - 1)));
    scroll_->setContentOffset({0, std::clamp(view.height / 2 - shown, scroll_->minOffsetY(), 0.0f)}, 0.0f);
}

// --- Coming and going ---

void RestaurantChoseAlert::runShowAlertAction(Animation) {
    showShadowLayer(true);
    for (Node* const node : {bottom_.get(), static_cast<Node*>(returnItem_.get())}) {
        node->setOpacity(0);
        node->runAction(Ease::create(FadeTo::in(kFadeIn), ease::sineOut));
    }
    for (RestaurantCard* const card : cards_) {
        card->setOpacity(0);
        card->setScale(0.4f);
        card->runAction(Together::create(Ease::create(ScaleTo::create(kPopIn, 1), ease::backOut),
                                         Ease::create(FadeTo::in(kFadeIn), ease::sineOut)));
    }
    runAction(after(kFadeIn, [this] { showActionDone(); }));
}

void RestaurantChoseAlert::runDismissAlertAction(Animation, bool) {
    for (Node* const node : {bottom_.get(), static_cast<Node*>(returnItem_.get())})
        node->runAction(Ease::create(FadeTo::out(kFadeOut), ease::sineIn));
    for (RestaurantCard* const card : cards_) {
        card->setScale(1);
        card->runAction(Together::create(Ease::create(ScaleTo::create(kPopOut, 0.3f), ease::sineIn),
                                         Ease::create(FadeTo::out(kFadeOut), ease::sineIn)));
    }
    runAction(after(kFadeOut, [this] { dismissActionDone(); }));
}

// --- Choices ---

void RestaurantChoseAlert::leaveFor(std::function<void()> next) {
    didDismissCallback = [next, then = didDismissCallback](AlertBoard* gone) {
        if (then) then(gone);
        next();
    };
    dismissAlert();
}

void RestaurantChoseAlert::enterRestaurantAction(int restaurantID) {
    if (const auto enter = std::exchange(enterRestaurantCallback, nullptr))
        leaveFor([enter, restaurantID] { enter(restaurantID); });
}

void RestaurantChoseAlert::returnAction() {
    if (const auto leave = std::exchange(returnCallback, nullptr)) leaveFor(leave);
    else dismissAlert();
}
