/*
 * Runs the change of scenes as a chain in which each step starts the next: cover the old scene,
 * empty it, wait a moment, build the new one, uncover it and finish. init chooses between sliding
 * and fading, and isVertical_ keeps that choice for both the way in and the way out. Sliding needs
 * two scenes that each hold a LayerBoard of a known type, the types being different, and is not
 * used at the start. The new scene stays invisible until its layer is built.
 */
#include "ui/LoadingTransitionScene.h"

#include "common/Constants.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Layer.h"
#include "ui/LayerBoard.h"

using namespace engine;

namespace {

// Given to the base class as the duration; the real end is the call of finish() after slideOut or
// fadeOut.
constexpr float kLongest = 10;                       // seconds; it ends by itself long before
constexpr float kMargin = 0.015f, kStretch = 1.01f;  // of the screen's height, while the cover moves
constexpr float kDown = 0.22f, kSettle = 0.15f, kLoosen = 0.13f, kUp = 0.2f;
constexpr float kFade = 0.25f, kPause = 0.1f, kFadeOut = 0.4f;
// The graphics driver frees pictures only when it has drawn some frames without them.
constexpr float kFreed = 0.05f;

// Null for a missing scene, for one without a child of this tag and for a child of another class.
LayerBoard* layerOf(Scene* scene) {
    return scene ? dynamic_cast<LayerBoard*>(scene->getChildByTag(kSceneLayerTag)) : nullptr;
}

LayerType typeOf(Scene* scene) {
    const LayerBoard* const layer = layerOf(scene);
    return layer ? layer->getLayerType() : kLayerTypeNone;
}

}  // namespace

bool LoadingTransitionScene::init(Scene* incoming, bool isStartup) {
    // Comes first, as the lines below ask the base for the outgoing scene and the size.
    if (!TransitionScene::init(kLongest, incoming)) return false;
    const LayerType from = typeOf(getOutgoingScene()), to = typeOf(incoming);
    isVertical_ = !isStartup && from != to && from != kLayerTypeNone && to != kLayerTypeNone;
    cover_ = put(this, LoadingLayer::create(isStartup), anchor::middle);
    cover_->setVisible(false);
    if (isVertical_) coverHeight_ = cover_->prepareVerticalTransition(kMargin * getContentSize().height);
    incoming->setVisible(false);  // it enters when it is built
    return true;
}

void LoadingTransitionScene::onEnter() {
    TransitionScene::onEnter();
    isVertical_ ? slideIn() : fadeIn();
}

// --- Covering ---

void LoadingTransitionScene::slideIn() {
    const Size size = getContentSize();
    const Vec2 middle = size.corner() / 2;
    cover_->setScale(1, kStretch);
    // The lower edge of the stretched cover just touches the top of the screen. At a height of
    // 2000 and a cover of 2060 it is stretched to 2080.6, so its middle starts at 3040.3.
    cover_->setPosition(middle.x, size.height + coverHeight_ * kStretch / 2);
    showLoadingLayer();
    // The cover drops a little too far, then settles. In the example above its middle sinks to
    // 970, and its upper edge is still at 2010.3, so the margin and the stretch keep the old scene
    // hidden.
    cover_->runAction(Sequence::create(
        Ease::create(MoveTo::create(kDown, middle - Vec2{0, kMargin * size.height}), ease::cubicIn),
        Ease::create(Together::create(MoveTo::create(kSettle, middle), ScaleTo::create(kSettle, 1)),
                     ease::sineInOut),
        Call::create(
            [this] { scheduleOnce("loading_create_scene", 0, [this](float) { changeScenes(); }); })));
}

void LoadingTransitionScene::fadeIn() {
    // Black lies above the cover, which is shown while black is opaque, so it appears without a
    // jump. The pause comes before the building, which would hold up the fade.
    ColorLayer* const black = ColorLayer::create({0, 0, 0, 0});
    addChild(black, 1);
    black->runAction(Sequence::create(FadeTo::in(kFade), Call::create([this] { showLoadingLayer(); }),
                                      FadeTo::out(kFade), Delay::create(kPause),
                                      Call::create([this] { changeScenes(); })));
}

// --- Building ---

// The pictures of the old scene leave memory before those of the new one come.
void LoadingTransitionScene::changeScenes() {
    hideOutScene();
    runAction(after(kFreed, [this] { createInSceneLayer(); }));
}

void LoadingTransitionScene::hideOutScene() {
    Scene* const scene = getOutgoingScene();
    if (!scene) return;
    // Only the children go; the scene itself still belongs to the transition.
    scene->removeAllChildren();
    scene->setVisible(false);
}

void LoadingTransitionScene::createInSceneLayer() {
    // A scene without a LayerBoard has nothing to build here and is simply shown.
    if (LayerBoard* const layer = layerOf(getIncomingScene())) {
        layer->load();
        layer->build();
    }
    getIncomingScene()->setVisible(true);
    isVertical_ ? slideOut() : fadeOut();
}

// --- Uncovering ---

void LoadingTransitionScene::slideOut() {
    const Size size = getContentSize();
    const Vec2 middle = size.corner() / 2;
    // The way in, reversed: a small dip with a stretch, then up until the lower edge leaves the
    // screen at the top, at a scale of 1 again.
    cover_->runAction(Sequence::create(
        Ease::create(Together::create(MoveTo::create(kLoosen, middle - Vec2{0, kMargin * size.height}),
                                      ScaleTo::create(kLoosen, 1, kStretch)),
                     ease::sineInOut),
        Together::create(
            Ease::create(MoveTo::create(kUp, {middle.x, size.height + coverHeight_ / 2}), ease::cubicIn),
            Ease::create(ScaleTo::create(kUp, 1), ease::sineInOut)),
        Call::create([this] { finish(); })));
}

void LoadingTransitionScene::fadeOut() {
    // The waiting time is this file's own kFadeOut, so it has to stay at least as long as the one
    // in LoadingLayer.cpp; both are 0.4.
    cover_->dismiss();
    runAction(after(kFadeOut, [this] { finish(); }));
}
