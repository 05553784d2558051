#pragma once

#include <SDL.h>

#include <array>
#include <optional>
#include <set>

#include "engine/base/Geometry.h"

namespace engine {

// Turns the window's events into the engine's touches, wheel, keys and typed text. Owned by the window.
class WindowInput {
public:
    explicit WindowInput(SDL_Window* window);

    void handle(const SDL_Event& event);
    void forgetTouches();  // after the system has taken them away

private:
    // The mouse has no second finger: Ctrl with a drag plays two that mirror each other.
    struct Pinch {
        Vec2 centre;
        Vec2 reach;  // from the centre to the first finger
    };

    void mousePressed(Vec2 point);
    void mouseMoved(Vec2 point);
    void mouseReleased(Vec2 point);
    void wheelTurned(const SDL_MouseWheelEvent& event);
    void beginPinch(Vec2 centre);
    void movePinch(Vec2 reach);
    void endPinch();

    void finger(const SDL_TouchFingerEvent& event);
    void keyPressed(SDL_Keycode key, bool repeated);
    void keyReleased(SDL_Keycode key);

    Vec2 fromWindow(int x, int y) const;
    Vec2 fromSurface(float x, float y) const;  // both 0 to 1

    SDL_Window* window_;
    bool mouseDown_ = false;
    std::optional<Pinch> pinch_;
    std::array<std::optional<SDL_FingerID>, 10> fingers_;  // the place is the touch's number
    std::set<SDL_Keycode> pressed_;
};

}  // namespace engine
