#include "engine/platform/WindowInput.h"

#include <algorithm>
#include <utility>

#include "engine/input/EventDispatcher.h"
#include "engine/platform/TextInput.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"

namespace engine {
namespace {

constexpr int kMouse = 1;
constexpr int kMirrored = 2;
constexpr int kFirstFinger = 3;
constexpr Vec2 kPinchReach{60, 0};  // points from the pointer to each of the two fingers
constexpr int kFirstPlatformKey = 1000;

EventDispatcher& dispatcher() { return Director::shared().events(); }

KeyCode toKeyCode(SDL_Keycode key) {
    switch (key) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return KeyCode::Back;
        case SDLK_RETURN:
        case SDLK_KP_ENTER: return KeyCode::Enter;
        case SDLK_SPACE: return KeyCode::Space;
        default: return static_cast<KeyCode>(kFirstPlatformKey + SDL_GetScancodeFromKey(key));
    }
}

}  // namespace

WindowInput::WindowInput(SDL_Window* window) : window_(window) {}

void WindowInput::handle(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                mousePressed(fromWindow(event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION: mouseMoved(fromWindow(event.motion.x, event.motion.y)); break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                mouseReleased(fromWindow(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL: wheelTurned(event.wheel); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: finger(event.tfinger); break;
        case SDL_KEYDOWN: keyPressed(event.key.keysym.sym, event.key.repeat != 0); break;
        case SDL_KEYUP: keyReleased(event.key.keysym.sym); break;
        case SDL_TEXTINPUT: TextInput::shared().insert(event.text.text); break;
        case SDL_TEXTEDITING: TextInput::shared().setUnfinished(event.edit.text); break;
        default: break;
    }
}

void WindowInput::forgetTouches() {
    mouseDown_ = false;
    pinch_.reset();
    fingers_.fill(std::nullopt);
}

void WindowInput::mousePressed(Vec2 point) {
    if (pinch_) endPinch();
    if (SDL_GetModState() & KMOD_CTRL) {
        beginPinch(point);
        return;
    }
    mouseDown_ = true;
    dispatcher().touchBegan(kMouse, point);
}

void WindowInput::mouseMoved(Vec2 point) {
    if (pinch_) movePinch(kPinchReach + (point - pinch_->centre));
    if (mouseDown_) dispatcher().touchMoved(kMouse, point);
}

void WindowInput::mouseReleased(Vec2 point) {
    if (pinch_) endPinch();
    if (!std::exchange(mouseDown_, false)) return;
    dispatcher().touchEnded(kMouse, point);
}

void WindowInput::wheelTurned(const SDL_MouseWheelEvent& event) {
    Vec2 notches{event.preciseX, event.preciseY};
    if (SDL_GetModState() & KMOD_SHIFT) notches = {notches.x - notches.y, 0};  // it turns sideways
    dispatcher().wheelTurned(fromWindow(event.mouseX, event.mouseY), notches);
}

void WindowInput::beginPinch(Vec2 centre) {
    pinch_ = {centre, kPinchReach};
    dispatcher().touchBegan(kMouse, centre + kPinchReach);
    dispatcher().touchBegan(kMirrored, centre - kPinchReach);
}

void WindowInput::movePinch(Vec2 reach) {
    pinch_->reach = reach;
    dispatcher().touchMoved(kMouse, pinch_->centre + reach);
    dispatcher().touchMoved(kMirrored, pinch_->centre - reach);
}

void WindowInput::endPinch() {
    const Pinch pinch = *pinch_;
    pinch_.reset();
    dispatcher().touchEnded(kMouse, pinch.centre + pinch.reach);
    dispatcher().touchEnded(kMirrored, pinch.centre - pinch.reach);
}

void WindowInput::finger(const SDL_TouchFingerEvent& event) {
    const bool begins = event.type == SDL_FINGERDOWN;
    const auto place =
        std::ranges::find(fingers_, begins ? std::nullopt : std::optional<SDL_FingerID>(event.fingerId));
    if (place == fingers_.end()) return;
    const int id = kFirstFinger + static_cast<int>(place - fingers_.begin());
    const Vec2 point = fromSurface(event.x, event.y);
    if (begins) {
        *place = event.fingerId;
        dispatcher().touchBegan(id, point);
    } else if (event.type == SDL_FINGERMOTION) {
        dispatcher().touchMoved(id, point);
    } else {
        place->reset();
        dispatcher().touchEnded(id, point);
    }
}

void WindowInput::keyPressed(SDL_Keycode key, bool repeated) {
    TextInput::shared().keyPressed();
    if (key == SDLK_BACKSPACE) TextInput::shared().deleteBackward();
    if (repeated) return;
    pressed_.insert(key);
    dispatcher().keyPressed(toKeyCode(key));
}

void WindowInput::keyReleased(SDL_Keycode key) {
    if (pressed_.erase(key)) dispatcher().keyReleased(toKeyCode(key));
}

Vec2 WindowInput::fromWindow(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    return fromSurface(x / static_cast<float>(std::max(width, 1)),
                       y / static_cast<float>(std::max(height, 1)));
}

Vec2 WindowInput::fromSurface(float x, float y) const {
    const View* view = Director::shared().getView();
    if (!view) return {};
    const Size frame = view->getFrameSize();
    return view->frameToWorld({x * frame.width, y * frame.height});
}

}  // namespace engine
