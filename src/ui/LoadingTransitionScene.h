#pragma once

#include "engine/scene/Transition.h"
#include "ui/LoadingLayer.h"

class LayerBoard;

// Covers the old scene, builds the new one behind the cover and uncovers it. Between the two main scenes the
// cover slides down from the top, else it fades in.
class LoadingTransitionScene : public engine::TransitionScene {
public:
    static LoadingTransitionScene* create(engine::Scene* incoming, bool isStartup) {
        return engine::create<LoadingTransitionScene>(incoming, isStartup);
    }
    bool init(engine::Scene* incoming, bool isStartup);

    void onEnter() override;

private:
    void slideIn();
    void fadeIn();
    void slideOut();
    void fadeOut();
    void showLoadingLayer() { cover_->show(); }
    void changeScenes();
    void hideOutScene();
    void createInSceneLayer();

    bool isVertical_ = false;
    float coverHeight_ = 0;
    engine::Ptr<LoadingLayer> cover_;
};
