/*
 * Keeps two scenes going while one gives way to the other. The transition is itself the running
 * scene meanwhile: it visits the outgoing scene, the incoming one and then its own children, and
 * on leaving it exits the outgoing scene and completes or undoes the entry of the incoming one.
 */
#include "engine/scene/Transition.h"

#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "engine/scene/Layer.h"

namespace engine {

TransitionScene::~TransitionScene() {
    // A later transition to the same scene may have put itself here.
    if (incoming_ && incoming_->transition_ == this) incoming_->transition_ = nullptr;
}

bool TransitionScene::init(float duration, Scene* incoming) {
    if (!incoming || !Scene::init()) return false;
    duration_ = duration;
    outgoing_ = Director::shared().getRunningScene();
    incoming_ = incoming;
    incoming_->transition_ = this;
    return true;
}

void TransitionScene::finish() {
    Director& director = Director::shared();
    if (director.getRunningScene() == this) director.replaceScene(incoming_);
}

// Reached before the transition runs, from a scene shown early, this does nothing; `onEnter` makes
// up for it.
void TransitionScene::enterIncoming() {
    if (isRunning()) incoming_->enter();
}

void TransitionScene::onEnter() {
    Scene::onEnter();
    if (incoming_->isVisible()) enterIncoming();
}

void TransitionScene::onExit() {
    const Director& director = Director::shared();
    if (outgoing_) {
        outgoing_->exit();
        if (!director.keeps(outgoing_)) outgoing_->cleanup();
    }
    // The director must name the new scene as running before this one exits, or the incoming scene
    // would be cleaned up here.
    if (director.getRunningScene() == incoming_) {
        incoming_->setVisible(true);  // and so enters, if it was hidden until now
        incoming_->onEnterTransitionDidFinish();
    } else {  // another scene came between
        incoming_->exit();
        incoming_->cleanup();
    }
    Scene::onExit();
}

void TransitionScene::visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) {
    if (outgoing_) outgoing_->visit(renderer, parentTransform, parentFlags);
    incoming_->visit(renderer, parentTransform, parentFlags);
    Scene::visit(renderer, parentTransform, parentFlags);
}

void FadeTransition::onEnter() {
    getIncomingScene()->setVisible(false);  // it enters behind the black
    TransitionScene::onEnter();
    ColorLayer* cover = ColorLayer::create({0, 0, 0, 0});
    addChild(cover);
    // With a duration of 1, the scenes change behind the cover at 0.5 and `finish` comes at 1.
    const float half = getDuration() / 2;
    cover->runAction(Sequence::create(FadeTo::in(half), Call::create([this] { changeScenes(); }),
                                      FadeTo::out(half), Call::create([this] { finish(); })));
}

void FadeTransition::onExit() {
    if (Scene* outgoing = getOutgoingScene()) outgoing->setVisible(true);  // it may come back later
    TransitionScene::onExit();
}

// Showing the incoming scene leads through Scene::setVisible to `enterIncoming`, so it enters only
// now.
void FadeTransition::changeScenes() {
    if (Scene* outgoing = getOutgoingScene()) outgoing->setVisible(false);
    getIncomingScene()->setVisible(true);
}

}  // namespace engine
