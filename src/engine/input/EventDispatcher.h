#pragma once

#include <memory>
#include <string_view>

#include "engine/input/Listener.h"

namespace engine {

class Node;

// Brings touches, the wheel, keys and named events to their listeners. Retains them, and during a call also
// the node that the listener belongs to. Listeners may come and go during a delivery, also from their own
// call-back.
class EventDispatcher {
public:
    EventDispatcher();
    ~EventDispatcher();

    // Heard while `node` runs; forgotten when it is cleaned up or destroyed.
    void add(TouchListener* listener, Node* node);
    void add(KeyListener* listener, Node* node);
    void add(CustomListener* listener);
    void remove(Ref* listener);
    void removeAll(const Node* node);

    // From the window or a test. Ids are stable from began to ended; locations in world points.
    void touchBegan(int id, Vec2 location);
    void touchMoved(int id, Vec2 location);
    void touchEnded(int id, Vec2 location);
    void cancelTouches();

    // Whether the finger that just goes up taps on without a rest where something has answered it: it may
    // still mean that.
    bool isTappingOn() const;
    void answerTaps();  // something has answered now; a click says so by itself
    void forgetTaps();  // the next one is a first

    void wheelTurned(Vec2 location, Vec2 notches);  // not while a finger is down
    void keyPressed(KeyCode key);  // while a text is typed only back and enter count: they finish it
    void keyReleased(KeyCode key);
    void send(std::string_view name, void* data = nullptr);

    void setEnabled(bool enabled);  // while a transition runs nothing is delivered
    bool isEnabled() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
