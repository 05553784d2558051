/*
 * Shows an alert over a shadow and takes it away again; what moves is a container that holds the
 * background and the menu. showInNode and dismiss lock the menu and start the moves and the fade,
 * while a timer on the alert itself ends the phase through didShow or didDismiss. showing_ and
 * dismissing_ turn away calls that come in between. pushAlert covers this alert with another and
 * popAlert brings the covered one back; covered_ tells such a break from a real close, which
 * didClose passes down the chain.
 */
#include "framework/view/TDAlertBase.h"

#include <utility>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "engine/menu/Menu.h"
#include "engine/scene/Director.h"
#include "framework/action/TDActions.h"
#include "framework/resolution/TDResValues.h"
#include "framework/view/Tell.h"

namespace tandrel2d {

using engine::after;
using engine::Ease;
using engine::MoveTo;
using engine::ScaleTo;
using engine::Sequence;
using engine::Size;
using engine::Vec2;
namespace ease = engine::ease;

namespace {

// Seconds of its steps: a swing away from where it goes, the slide, and the way back to rest. From above it
// slides at once, dips below its place and settles.
constexpr float kSwing = 0.1f, kSlide = 0.25f, kSettle = 0.15f, kDip = 0.15f;
// 0.5 and 0.55 seconds. The timers count these sums and do not wait for the container's own
// sequence, so both must change together.
constexpr float kEntry = kSwing + kSlide + kSettle, kEntryFromTop = kSlide + kDip + kSettle;
constexpr float kGrow = 0.2f, kVanish = 0.1f;  // of a pop that leaves

// How far the container swings past its place.
float dip() { return TDResNumber::createFloatValue(40, kResolution480x800); }
float recoil() { return TDResNumber::createFloatValue(15, kResolution480x800); }

Size windowSize() { return engine::Director::shared().getWinSize(); }

}  // namespace

bool TDAlertBase::init() {
    if (!Layer::init()) return false;
    enableTouch();

    shadow_ = engine::ColorLayer::create({0, 0, 0, 0}, windowSize());
    addChild(shadow_);

    container_ = Node::create();
    container_->setAnchorPoint({0.5f, 0.5f});
    container_->setPosition(restingPlace());
    addChild(container_);

    background_ = getBGNode();
    if (background_) {
        const Size size = background_->getContentSize();
        // The content size leaves the node's scale out: 200 by 100 at scale 1.5 makes a container
        // of 300 by 150.
        container_->setContentSize(
            {size.width * background_->getScaleX(), size.height * background_->getScaleY()});
        background_->setAnchorPoint({0.5f, 0.5f});
        background_->setPosition(container_->getContentSize().corner() / 2);
        container_->addChild(background_);
    }

    menu_ = engine::Menu::create();
    menu_->setPosition(0, 0);
    container_->addChild(menu_, 10);
    container_->setScale(alertContainerScale());
    return true;
}

Vec2 TDAlertBase::restingPlace() const { return windowSize().corner() / 2 + alertOffset(); }

void TDAlertBase::lockMenu() {
    if (!menu_) return;
    // A second lock before the unlock would save false, and the menu would stay disabled; the
    // checks of showing_ and dismissing_ in the callers prevent that.
    menuWasEnabled_ = menu_->isEnabled();
    menu_->setEnabled(false);
}

void TDAlertBase::fadeShadow(float duration, bool in) {
    if (!shadow_) return;
    // alertShadowOpacity must lie between 0 and 1: 0.5 gives 127.
    const auto opacity = static_cast<uint8_t>(alertShadowOpacity() * 255);
    if (in) shadow_->setOpacity(duration > 0 ? 0 : opacity);
    if (duration > 0) shadow_->runAction(engine::FadeTo::create(duration, in ? opacity : 0));
}

// --- Showing ---

void TDAlertBase::showInNode(Node* node, Animation animation) {
    if (!node || showing_ || dismissing_) return;
    // Set before the callback, so that a show or dismiss called from there is ignored.
    showing_ = true;
    lockMenu();
    tell(willShowCallback, this);

    const Vec2 place = restingPlace();
    setPosition(0, 0);
    // An earlier dismissal may have left them on the way.
    shadow_->stopAllActions();
    container_->stopAllActions();
    // A pop that left has faded and shrunk the container.
    container_->setOpacity(255);
    container_->setScale(alertContainerScale());
    container_->setPosition(place);
    float duration = kEntry;
    switch (animation) {
        case kNone:
            fadeShadow(0, true);
            node->addChild(this, alertZorder(), alertTag());
            return didShow();
        case kPop:
            container_->setScale(0);
            container_->runAction(TDActionCommon::scaleUp(alertContainerScale()));
            break;
        case kFromTop:
            duration = kEntryFromTop;
            // Just above the window: a height of 800 and a container of 200 at scale 1 give y 900,
            // its lower edge at 800.
            container_->setPosition(place.x, windowSize().height + container_->getContentSize().height / 2);
            container_->runAction(
                Sequence::create(Ease::create(MoveTo::create(kSlide, place), ease::sineIn),
                                 Ease::create(MoveTo::create(kDip, place + Vec2{0, dip()}), ease::sineInOut),
                                 Ease::create(MoveTo::create(kSettle, place), ease::sineOut)));
            break;
        case kFromLeft: enterFromSide(-1); break;
        case kFromRight: enterFromSide(1); break;
    }
    fadeShadow(duration, true);
    node->addChild(this, alertZorder(), alertTag());
    runAction(after(duration, [this] { didShow(); }));
}

// A step back, a long slide past the place, and to rest. The side is -1 for left, 1 for right.
void TDAlertBase::enterFromSide(float side) {
    // With a window 480 wide, a width of 300, recoil 15 and no offset, the way from the left
    // starts at x -330, steps back to -345, slides to 255 and rests at 240.
    const float width = container_->getContentSize().width, window = windowSize().width;
    const Vec2 place = restingPlace(), swing{side * recoil(), 0};
    const Vec2 start{side < 0 ? width / 2 - window : window + width / 2, place.y};
    container_->setPosition(start);
    container_->runAction(
        Sequence::create(MoveTo::create(kSwing, start + swing),
                         Ease::create(MoveTo::create(kSlide, place - swing), ease::sineInOut),
                         MoveTo::create(kSettle, place)));
}

void TDAlertBase::didShow() {
    // Cleared before the callback, which may thus dismiss the alert at once.
    showing_ = false;
    if (menu_) menu_->setEnabled(menuWasEnabled_);
    tell(didShowCallback, this);
}

// --- Dismissing ---

void TDAlertBase::dismiss(Animation animation) {
    if (showing_ || dismissing_) return;
    dismissing_ = true;
    lockMenu();
    tell(willDismissCallback, this);

    const Vec2 place = restingPlace();
    switch (animation) {
        case kNone: return didDismiss();
        case kPop:
            fadeShadow(kGrow + kVanish, false);
            container_->runAction(Sequence::create(
                ScaleTo::create(kGrow, alertContainerScale() * 1.1f),
                engine::Together::create(engine::FadeTo::out(kVanish), ScaleTo::create(kVanish, 0.8f))));
            runAction(after(kGrow + kVanish, [this] { didDismiss(); }));
            return;
        case kFromTop: {
            const Vec2 above{place.x, windowSize().height + container_->getContentSize().height / 2};
            container_->runAction(
                Sequence::create(Ease::create(MoveTo::create(kDip, place - Vec2{0, dip()}), ease::sineOut),
                                 Ease::create(MoveTo::create(kSlide, above), ease::sineIn)));
            break;
        }
        case kFromLeft: leaveToSide(-1); break;
        case kFromRight: leaveToSide(1); break;
    }
    // The shadow is gone after 0.4 seconds, the alert after 0.5, when the sideways exit ends.
    fadeShadow(kSlide + kSettle, false);
    runAction(after(kEntry, [this] { didDismiss(); }));
}

void TDAlertBase::leaveToSide(float side) {
    const Vec2 swing{side * recoil(), 0};
    const Vec2 exit{side < 0 ? container_->getContentSize().width / 2 - windowSize().width
                             : windowSize().width + getContentSize().width / 2,
                    getContentSize().height / 2 + alertOffset().y};
    // The entry in reverse. To the left, in the numbers of enterFromSide: from 240 inwards to 255,
    // out past the exit to -345, and to rest at -330.
    container_->runAction(Sequence::create(
        MoveTo::create(kSwing, container_->getPosition() - swing),
        Ease::create(MoveTo::create(kSlide, exit + swing), ease::sineInOut), MoveTo::create(kSettle, exit)));
}

void TDAlertBase::didDismiss() {
    // Leaving the parent may release the last reference, and the lines below still use the alert.
    const engine::Ptr<TDAlertBase> held = this;
    if (menu_) menu_->setEnabled(menuWasEnabled_);
    removeFromParent(!covered_);
    tell(didDismissCallback, this);
    if (!covered_) didClose();
    // Cleared last, so the callbacks above can't show this alert again.
    dismissing_ = false;
}

void TDAlertBase::didClose() {
    // The alerts underneath hear of the close first, the lowest before the others.
    if (const engine::Ptr<TDAlertBase> parent = parentAlert_) parent->didClose();
    tell(didCloseCallback, this);
}

// --- Stacking ---

void TDAlertBase::pushAlert(TDAlertBase* alert, Animation show, Animation dismissal) {
    // Taken before dismiss, which with kNone removes this alert at once.
    Node* stage = getParent();
    if (showing_ || dismissing_ || !alert || !stage) return;
    // Must be set before dismiss, or didDismiss would report a close.
    covered_ = true;
    alert->setParentAlert(this);  // first: leaving the scene could be this alert's end
    dismiss(dismissal);
    alert->showInNode(stage, show);
}

void TDAlertBase::popAlert(Animation show, Animation dismissal) {
    if (showing_ || dismissing_) return;
    // Unlinking the parent keeps didClose from reaching it when this alert goes; the local pointer
    // holds it meanwhile.
    if (const engine::Ptr<TDAlertBase> parent = std::exchange(parentAlert_, nullptr)) {
        parent->covered_ = false;
        parent->showInNode(getParent(), show);
    }
    dismiss(dismissal);
}

void TDAlertBase::onKeyReleased(engine::KeyCode key, engine::Event* event) {
    // Checked first: a covered alert that is still sliding out must not swallow a Back meant for
    // the one above it.
    if (covered_) return;
    if (showing_ || dismissing_) {
        if (key == engine::KeyCode::Back) event->setHandled(true);
        return;
    }
    TDLayerBase::onKeyReleased(key, event);
}

}  // namespace tandrel2d
