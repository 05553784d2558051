#pragma once

#include "engine/scene/Layer.h"

namespace tandrel2d {

// Loads and unloads the art of a layer.
class TDResLayer {
public:
    virtual ~TDResLayer() = default;
    virtual void loadResources() = 0;
    virtual void unloadResources() = 0;
};

// A layer that turns the device's back key into one call, so that one press is acted on by one layer: the
// first in front that answers true.
class TDLayerBase : public engine::Layer {
public:
    void enableKeyboard() { listenToKeys(); }
    void disableKeyboard() { stopListeningToKeys(); }
    virtual bool onKeyBackAction() { return false; }

    void onKeyReleased(engine::KeyCode key, engine::Event* event) override;
};

}  // namespace tandrel2d
