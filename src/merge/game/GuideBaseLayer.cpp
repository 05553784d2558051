#include "merge/game/GuideBaseLayer.h"

#include "common/CommonUtil.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/Look.h"
#include "ui/MotionActions.h"
#include "ui/ResourceManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

enum ZOrder { kTapZOrder, kShadeZOrder, kMenuZOrder, kInfoZOrder, kHandZOrder, kArrowZOrder };

constexpr uint8_t kShade = 165;
constexpr float kShadeFade = 0.5f;
constexpr float kInfoTime = 0.5f, kInfoMoveOut = 0.4f;

// The hand drags, or comes down, taps twice and lifts off.
constexpr Vec2 kDragLift = design(Vec2{20, -20});
constexpr Vec2 kTapLift{25, -40};  // points
constexpr float kTapTouch = 0.4f, kBetweenTaps = 0.2f, kTapPause = 0.6f;

constexpr Vec2 kArrowWay{0, design(50)};
constexpr float kArrowTime = 0.8f;
constexpr float kTapHeight = 400, kTapDelay = 0.8f, kTapFade = 0.3f;  // once the bubble has been read

}  // namespace

GuideBaseLayer::~GuideBaseLayer() { ResourceManager::removeTextureForKey("GuideNode/MainRole.webp"); }

bool GuideBaseLayer::initLayer() {
    if (!Layer::init()) return false;
    sheets_.load("Common/Common", kTextureWebp);
    sheets_.load("GuideNode/GuideNode", kTextureWebp);
    ignoreAnchorForPosition(false);
    setAnchorPoint({0, 0});

    holes_ = DrawNode::create();
    clip_ = ClipNode::create(holes_);
    clip_->setInverted(true);
    clip_->setContentSize(getContentSize());
    addChild(clip_, kShadeZOrder);

    menu_ = createMenu(kMenuZOrder);
    info_ = put(this, GuideInfoNode::create(), anchor::middle, {}, kInfoZOrder);
    info_->setScale(0);
    hand_ = put(this, frame("Common/hand.png"), anchor::bottomLeft, {}, kHandZOrder);
    hand_->setAnchorPoint(anchor::topLeft);
    hand_->setVisible(false);
    return true;
}

Menu* GuideBaseLayer::createMenu(int zOrder) {
    Menu* const menu = Menu::create();
    menu->ignoreAnchorForPosition(false);
    menu->setAnchorPoint({0, 0});
    menu->setPosition(0, 0);
    addChild(menu, zOrder);
    return menu;
}

void GuideBaseLayer::addMenuItem(MenuItem* item) {
    if (item) menu_->addChild(item);
}

// --- Touches ---

void GuideBaseLayer::enableTouch() {
    takesTouches_ = true;
    listenToTouches(swallowsTouches_, true);
}

void GuideBaseLayer::disableTouch() {
    takesTouches_ = false;
    stopListeningToTouches();
}

void GuideBaseLayer::setSwallowTouch(bool swallows) {
    swallowsTouches_ = swallows;
    if (takesTouches_) listenToTouches(swallows, true);
}

bool GuideBaseLayer::onTouchBegan(Touch*, Event*) { return true; }

void GuideBaseLayer::showTapToContinue() {
    if (!tapToContinue_) {
        tapToContinue_ = MenuItem::create(onClick([this] { tapToContinueAction(tapToContinue_); }));
        tapToContinue_->setContentSize(getContentSize() * 2);
        tapToContinue_->setPosition(getContentSize().corner() / 2);
        createMenu(kTapZOrder)->addChild(tapToContinue_);
        tapHint_ = put(this, tapHint(), anchor::bottom, Vec2{0, kTapHeight} * scale_, kInfoZOrder);
        tapHint_->setPositionY(tapHint_->getPositionY() + CommonUtil::getSafeBottomEdge());
        tapHint_->setScale(tapHint_->getScale() * scale_);  // it may have been fitted
    }
    tapToContinue_->setEnabled(true);
    enableTouch();  // for what is no tap: the mouse wheel and further fingers
    tapHint_->stopAllActions();
    tapHint_->setOpacity(0);
    tapHint_->runAction(Sequence::create(Delay::create(kTapDelay), FadeTo::in(kTapFade)));
}

void GuideBaseLayer::hiddenTapToContinue() {
    if (!tapToContinue_) return;
    tapToContinue_->setEnabled(false);
    tapHint_->stopAllActions();
    tapHint_->setOpacity(0);
}

// --- The shade ---

void GuideBaseLayer::addMaskRectAt(const Rect& hole) {
    const Vec2 corners[] = {{hole.minX(), hole.minY()},
                            {hole.maxX(), hole.minY()},
                            {hole.maxX(), hole.maxY()},
                            {hole.minX(), hole.maxY()}};
    holes_->drawPolygon(corners, {255, 255, 255, 255});
}

void GuideBaseLayer::cleanMask() { holes_->clear(); }

void GuideBaseLayer::fadeInShadowLayer() {
    if (!showsShade_) return;
    if (!shade_) {
        shade_ = ColorLayer::create({0, 0, 0, 0}, getContentSize() * 2);
        put(clip_.get(), shade_.get(), anchor::middle);
    }
    shade_->stopAllActions();
    shade_->runAction(FadeTo::create(kShadeFade, kShade));
}

void GuideBaseLayer::fadeOutShadowLayer() {
    if (!shade_) return;
    shade_->stopAllActions();
    shade_->runAction(FadeTo::out(kShadeFade));
}

// --- The hand ---

void GuideBaseLayer::runHand(Action* cycle) {
    hand_->stopAllActions();
    hand_->setVisible(true);
    hand_->runAction(Repeat::create(cycle));
}

void GuideBaseLayer::showHandSpriteAt(Vec2 from, Vec2 to) {
    runHand(dragHand(from, to, kDragLift * scale_, scale_, 1.1f * scale_));
}

void GuideBaseLayer::showHandDoubleClick(Vec2 at) {
    const Vec2 lift = kTapLift * scale_;
    const auto step = [&](float seconds, float scale, Vec2 to) {
        return Ease::create(
            Together::create(ScaleTo::create(seconds, scale * scale_), MoveTo::create(seconds, to)),
            ease::sineOut);
    };
    runHand(Sequence::create(Place::create(at + lift), ScaleTo::create(0, scale_), FadeTo::out(0),
                             Together::create(step(kTapTouch, 0.95f, at), FadeTo::in(kTapTouch)),
                             step(kBetweenTaps, 0.98f, at + lift / 2), step(kBetweenTaps, 0.95f, at),
                             Together::create(step(kTapTouch, 1, at + lift), FadeTo::out(kTapTouch)),
                             Delay::create(kTapPause)));
}

void GuideBaseLayer::hiddenHandSprite() {
    hand_->stopAllActions();
    hand_->setVisible(false);
}

// --- The arrow ---

void GuideBaseLayer::showArrowSpriteAt(Vec2 at) { showArrowSpriteAt(at, 0, kArrowWay * scale_); }

void GuideBaseLayer::showArrowSpriteAt(Vec2 at, float rotation, Vec2 way) {
    if (!arrow_) arrow_ = put(this, frame("GuideNode/arrow.png"), anchor::bottomLeft, {}, kArrowZOrder);
    arrow_->stopAllActions();
    arrow_->setVisible(true);
    arrow_->setScale(scale_);
    arrow_->setRotation(rotation);
    arrow_->setPosition(at - way / 2);
    const auto move = [](Vec2 distance) {
        return Ease::create(MoveBy::create(kArrowTime, distance), ease::sineInOut);
    };
    arrow_->runAction(Repeat::create(Sequence::create(move(way), move(-way))));
}

void GuideBaseLayer::hiddenArrowSprite() {
    if (!arrow_) return;
    arrow_->stopAllActions();
    arrow_->setVisible(false);
}

// --- The bubble ---

void GuideBaseLayer::showGuideInfoNode() {
    if (std::exchange(isInfoShown_, true)) return;
    info_->stopAllActions();
    info_->setScale(0);
    info_->setOpacity(0);
    info_->runAction(Together::create(Ease::create(FadeTo::in(kInfoTime), ease::sineOut),
                                      Ease::create(ScaleTo::create(kInfoTime, scale_), ease::backOut)));
}

void GuideBaseLayer::hiddenGuideInfoNode() {
    if (!std::exchange(isInfoShown_, false)) return;
    info_->stopAllActions();
    info_->setScale(scale_);
    info_->setOpacity(255);
    info_->runAction(Together::create(Ease::create(FadeTo::out(kInfoTime), ease::sineIn),
                                      Ease::create(ScaleTo::create(kInfoTime, 0), ease::backIn)));
}

void GuideBaseLayer::moveInGuideInfoNode() {
    info_->stopAllActions();
    info_->setOpacity(0);
}

void GuideBaseLayer::moveOutGuideInfoNode() {
    info_->stopAllActions();
    info_->setOpacity(255);
    info_->runAction(Ease::create(FadeTo::out(kInfoMoveOut), ease::sineOut));
}
