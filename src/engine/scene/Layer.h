#pragma once

#include "engine/input/Listener.h"
#include "engine/scene/Node.h"

namespace engine {

// A node of window size that can listen to touches and keys. It ignores its anchor for positioning. A touch
// begins on it only when the nodes above let it.
class Layer : public Node {
public:
    static Layer* create() { return engine::create<Layer>(); }
    Layer();
    bool init() override;

    // Registers this layer's own handlers below. Asking again changes nothing but the two settings: a gesture
    // goes on.
    void listenToTouches(bool swallow = true, bool multiTouch = false);
    void stopListeningToTouches();
    // Ends the gesture in progress as if it had never begun. Overrides undo what it has done so far.
    virtual void letGo() {}
    void dropTouches()
        override;  // lets go here and below, and hears nothing more of the fingers that are down
    void cleanup() override;
    void listenToKeys();
    void stopListeningToKeys();

    virtual bool onTouchBegan(Touch* touch, Event* event) { return false; }
    virtual void onTouchMoved(Touch* touch, Event* event) {}
    virtual void onTouchEnded(Touch* touch, Event* event) {}
    virtual void onTouchCancelled(Touch* touch, Event* event) {}
    virtual void onKeyPressed(KeyCode key, Event* event) {}
    virtual void onKeyReleased(KeyCode key, Event* event) {}

private:
    using TouchHandler = void (Layer::*)(Touch*, Event*);
    bool beginTouch(Touch* touch, Event* event);
    std::function<void(Touch*, Event*)> whileHeard(TouchHandler handler, bool isLast);

    Ptr<TouchListener> touchListener_;
    Vector<Touch*> fingers_;  // that began here and were not dropped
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
