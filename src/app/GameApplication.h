#pragma once

#include "engine/scene/Application.h"

// The one object through which the platform starts, pauses and ends the game.
class GameApplication : public engine::Application {
public:
    bool applicationDidFinishLaunching() override;
    void applicationDidEnterBackground() override;
    void applicationWillEnterForeground() override;

private:
    void setSupportLanguage();
    void setSupportResolutions();
    void fitResolution();
};
