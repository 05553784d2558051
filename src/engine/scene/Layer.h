#pragma once

#include "engine/input/Listener.h"
#include "engine/scene/Node.h"

namespace engine {

// A node of window size that can listen to touches and keys. It ignores its anchor for positioning.
class Layer : public Node {
public:
    static Layer* create() { return engine::create<Layer>(); }
    Layer();
    bool init() override;

    // Registers this layer's own handlers below; asking again replaces the old listener.
    void listenToTouches(bool swallow = true, bool multiTouch = false);
    void stopListeningToTouches();
    void listenToKeys();
    void stopListeningToKeys();

    virtual bool onTouchBegan(Touch* touch, Event* event) { return false; }
    virtual void onTouchMoved(Touch* touch, Event* event) {}
    virtual void onTouchEnded(Touch* touch, Event* event) {}
    virtual void onTouchCancelled(Touch* touch, Event* event) {}
    virtual void onKeyPressed(KeyCode key, Event* event) {}
    virtual void onKeyReleased(KeyCode key, Event* event) {}

private:
    Ptr<TouchListener> touchListener_;
    Ptr<KeyListener> keyListener_;
};

// A rectangle of one colour; its alpha is its opacity.
class ColorLayer : public Layer {
public:
    static ColorLayer* create(Color4 color) { return engine::create<ColorLayer>(color); }
    static ColorLayer* create(Color4 color, Size size) { return engine::create<ColorLayer>(color, size); }
    using Layer::init;
    bool init(Color4 color);
    bool init(Color4 color, Size size);

    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;
};

}  // namespace engine
