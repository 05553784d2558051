#pragma once

#include "engine/scene/Scene.h"

namespace engine {

// A scene that leads from the running one to the next; draws its own children above both, the incoming scene
// above the outgoing one. No input is delivered while it runs. A hidden incoming scene enters when it is made
// visible, at the latest at the finish; so its content can be built under a cover. The duration ends nothing
// by itself: subclasses call `finish`.
class TransitionScene : public Scene {
public:
    ~TransitionScene() override;
    using Scene::init;
    bool init(float duration, Scene* incoming);

    float getDuration() const { return duration_; }
    Scene* getIncomingScene() const { return incoming_; }
    Scene* getOutgoingScene() const { return outgoing_; }

    void finish();  // replaces this by the incoming scene

    void onEnter() override;  // overrides call the base first in both
    void onExit() override;
    void visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) override;

private:
    friend class Scene;
    void enterIncoming();

    float duration_ = 0;
    Ptr<Scene> incoming_, outgoing_;
};

// Fades through black.
class FadeTransition : public TransitionScene {
public:
    static FadeTransition* create(float duration, Scene* incoming) {
        return engine::create<FadeTransition>(duration, incoming);
    }
    void onEnter() override;
    void onExit() override;

private:
    void changeScenes();
};

}  // namespace engine
