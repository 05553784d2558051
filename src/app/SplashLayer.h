#pragma once

#include "engine/scene/Layer.h"
#include "engine/scene/Scene.h"

// The first picture: the logo on white. Once it is on screen it loads the game, all in one call.
class SplashLayer : public engine::Layer {
public:
    static engine::Scene* scene(bool testMode);
    static SplashLayer* create(bool testMode) { return engine::create<SplashLayer>(testMode); }
    bool init(bool testMode);  // in test mode the developers' start screen follows, else the game

    void onEnterTransitionDidFinish() override;
    void loadGame(float);

private:
    static void startServices();
    static void reportLaunch();
    static void checkUserGroup();
    void enterGame();

    bool testMode_ = false;
};
