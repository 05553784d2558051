#pragma once

#include <functional>
#include <string>

#include "engine/input/Event.h"

namespace engine {

// Listens at the place of a node in the scene graph: what is drawn last is asked first.
class TouchListener : public Ref {
public:
    std::function<bool(Touch*, Event*)> onBegan;                        // answers whether it claims the touch
    std::function<void(Touch*, Event*)> onMoved, onEnded, onCancelled;  // only for claimed touches

    bool swallows = false;    // keeps a claimed touch from all behind; may change while registered
    bool multiTouch = false;  // without it no second finger is offered while one is held
};

class KeyListener : public Ref {
public:
    std::function<void(KeyCode, Event*)> onPressed, onReleased;
};

// Named events of the engine itself; the game's own go through its event centre.
class CustomListener : public Ref {
public:
    CustomListener(std::string name, std::function<void(Event*)> call)
        : name(std::move(name)), onEvent(std::move(call)) {}

    const std::string name;
    std::function<void(Event*)> onEvent;
};

inline constexpr const char* kEventComeToBackground = "event_come_to_background";
inline constexpr const char* kEventComeToForeground = "event_come_to_foreground";

}  // namespace engine
