#include "main/UIPanel.h"

#include "common/CommonUtil.h"
#include "engine/action/Easing.h"
#include "engine/scene/Director.h"
#include "framework/action/TDActions.h"
#include "framework/event/TDEventCenter.h"
#include "platform/AdBanner.h"
#include "platform/AdCallbacks.h"

using namespace engine;
using namespace tandrel2d;

bool UIPanel::init(DirectionType direction, float width, float height, float fitScale) {
    if (!Node::init()) return false;
    direction_ = direction;
    fitScale_ = fitScale;
    setScale(fitScale);
    setContentSize(isUpright() ? Size{width / fitScale, height} : Size{width, height / fitScale});
    menu_ = Menu::create();
    menu_->ignoreAnchorForPosition(false);
    menu_->setAnchorPoint({0, 0});
    menu_->setPosition(0, 0);
    menu_->setContentSize(getContentSize());  // buttons are placed by its edges
    addChild(menu_);
    return true;
}

void UIPanel::addMenuItem(MenuItem* item) {
    if (item) menu_->addChild(item);
}

// --- Sliding ---

float UIPanel::getBottomUIPanelPositionY() const {
    if (direction_ != kDirectionBottom) return 0;
    return AdBanner::isBannerDisplaying() ? AdBanner::getAdHeight() : CommonUtil::getSafeBottomEdge();
}

float UIPanel::shownAt() const {
    const Size window = Director::shared().getWinSize();
    switch (direction_) {
        case kDirectionTop: return window.height - CommonUtil::getSafeTopEdge();
        case kDirectionBottom: return getBottomUIPanelPositionY();
        case kDirectionRight: return window.width;
        default: return 0;
    }
}

float UIPanel::hiddenAt() const {
    const Size window = Director::shared().getWinSize(), size = getContentSize();
    switch (direction_) {
        case kDirectionTop: return window.height + size.height;
        case kDirectionBottom: return -size.height;
        case kDirectionRight: return window.width + size.width;
        default: return -size.width;
    }
}

void UIPanel::setPlace(float place) { isUpright() ? setPositionY(place) : setPositionX(place); }

void UIPanel::slideTo(float place) {
    IntervalAction* const move = isUpright() ? static_cast<IntervalAction*>(TDMoveY::create(kSlide, place))
                                             : TDMoveX::create(kSlide, place);
    dropTouches();
    stopAllActions();
    runAction(Ease::create(move, ease::sineOut));
}

bool UIPanel::letsTouch(const Node& control) const {
    return getRunningActionCount() == 0 && Node::letsTouch(control);
}

void UIPanel::showAction() {
    if (status_ == Shown) return;
    status_ = Shown;
    setPlace(hiddenAt());
    slideTo(shownAt());
}

void UIPanel::hiddenAction() {
    if (status_ == Hidden) return;
    status_ = Hidden;
    slideTo(hiddenAt());
}

void UIPanel::showImmediately() {
    status_ = Shown;
    stopAllActions();
    setPlace(shownAt());
}

void UIPanel::hiddenImmediately() {
    status_ = Hidden;
    stopAllActions();
    setPlace(hiddenAt());
}

// --- The banner ---

void UIPanel::followBanner() {
    if (direction_ == kDirectionBottom && status_ == Shown) slideTo(shownAt());
}

void UIPanel::onEnter() {
    Node::onEnter();
    for (const char* event : {kAdBannerCallbackEventWillDisplay, kAdBannerCallbackEventWillDismiss})
        TDEventCenter::sharedInstance()->addListener(event, this, [this](TDEvent*) { followBanner(); });
}

void UIPanel::onExit() {
    TDEventCenter::sharedInstance()->removeListener(this);
    Node::onExit();
}
