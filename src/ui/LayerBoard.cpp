#include "ui/LayerBoard.h"

#include <algorithm>

#include "engine/action/Composite.h"
#include "engine/scene/Director.h"
#include "engine/scene/Transition.h"
#include "framework/coding/Changes.h"
#include "platform/SoundManager.h"
#include "platform/VideoAdDelegate.h"
#include "ui/LoadingTransitionScene.h"
#include "ui/ResourceManager.h"

using namespace engine;

namespace {

constexpr int kMenuZOrder = 10;
constexpr float kSceneFade = 0.5f;

}  // namespace

bool LayerBoard::createView() {
    if (layerCreated_) return true;
    layerCreated_ = true;
    menu_ = Menu::create();
    menu_->setAnchorPoint({0, 0});
    menu_->setPosition(0, 0);
    menu_->setContentSize(getContentSize());  // buttons are placed by its edges
    addChild(menu_, kMenuZOrder);
    listenToKeys();
    schedule(&LayerBoard::followChanges, 0);
    return true;
}

bool LayerBoard::build() {
    if (!createView()) return false;
    showChanges();
    return true;
}

// --- What it shows ---

void LayerBoard::followChanges(float) {
    if (shownChanges_ != tandrel2d::changes() && isAtRest()) showChanges();
}

// What is brought up to date on the way is shown, too.
void LayerBoard::showChanges() {
    refresh();
    shownChanges_ = tandrel2d::changes();
}

// --- Who may touch it ---

Hold LayerBoard::hold(HoldReach reach) {
    if (!holds_[reach]) holds_[reach] = std::make_shared<char>();
    if (reach != kHoldBackKey) Layer::dropTouches();
    return holds_[reach];
}

std::function<void()> LayerBoard::holdUntil(std::function<void()> call) {
    return [call = std::move(call), held = hold(kHoldControls)]() mutable {
        held = nullptr;
        call();
    };
}

bool LayerBoard::isHeld(HoldReach reach) const {
    return std::any_of(holds_.begin() + reach, holds_.end(),
                       [](const Hold& hold) { return hold.use_count() > 1; });
}

void LayerBoard::holdDuring(VideoAdDelegate& video) {
    video.disableMenuCallback = [this] { videoHold_ = hold(); };
    video.enableMenuCallback = [this] { videoHold_ = nullptr; };
}

bool LayerBoard::letsTouch(const Node& control) const {
    return !isHeld(&control == this ? kHoldAll : kHoldControls);
}

// One press, one layer: the first in front that answers keeps it from all behind.
void LayerBoard::onKeyReleased(KeyCode key, Event* event) {
    if (key != KeyCode::Back || event->isHandled() || isHeld(kHoldBackKey)) return;
    event->setHandled(true);
    onKeyBackClicked();
}

void LayerBoard::setBackgroundNode(Node* node) {
    if (!node || layerContainer_) return;
    const Size size{node->getContentSize().width * node->getScaleX(),
                    node->getContentSize().height * node->getScaleY()};
    setContentSize(size);
    Node* const container = Node::create();
    container->setCascadeColorEnabled(true);
    container->setContentSize(size);
    for (Node* const centred : {container, node}) {
        centred->setAnchorPoint({0.5f, 0.5f});
        centred->setPosition(size.corner() / 2);
    }
    container->addChild(node);
    addChild(container);
    layerContainer_ = container;
}

// --- Sound ---

void LayerBoard::preloadEffect(SoundEffect effect) { SoundManager::preloadEffect(effect); }
void LayerBoard::unloadEffect(SoundEffect effect) { SoundEngine::sharedInstance()->unloadEffect(effect); }
void LayerBoard::playEffect(SoundEffect effect, bool loops) { SoundManager::playEffect(effect, loops); }
void LayerBoard::stopEffect(int audioID) { SoundEngine::sharedInstance()->stopEffect(audioID); }

void LayerBoard::delayPlayEffect(SoundEffect effect, float seconds) {
    runAction(after(seconds, [effect] { delayPlayEffectCallBack(effect); }));
}

// --- Scenes ---

bool LayerBoard::beginLeaving() {
    if (isLeaving()) return false;
    leaving_ = hold();
    ResourceManager::unloadWebpTextureFiles();
    return true;
}

void LayerBoard::replaceSceneWithLoading(Scene* scene, bool isStartup) {
    if (beginLeaving()) Director::shared().replaceScene(LoadingTransitionScene::create(scene, isStartup));
}

void LayerBoard::replaceSceneWithFade(Scene* scene) {
    if (beginLeaving()) Director::shared().replaceScene(FadeTransition::create(kSceneFade, scene));
}

void LayerBoard::pushScene(Scene* scene) { Director::shared().pushScene(scene); }
void LayerBoard::popScene() { Director::shared().popScene(); }
