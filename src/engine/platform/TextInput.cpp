#include "engine/platform/TextInput.h"

#include <SDL.h>

#include <utility>

#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"

namespace engine {
namespace {

// Input methods want the area in the desktop's pixels from the window's upper left corner.
void showKeyboard(const Rect& area) {
    const Window* const window = Window::current();
    if (!window) return;
    if (const View* view = Director::shared().getView()) {
        const Size frame = view->getFrameSize();
        const Rect pixels = area * view->getScale();
        const Vec2 corner = view->getViewportRect().origin() + pixels.origin();
        const Rect place =
            Rect(corner.x, frame.height - corner.y - pixels.height, pixels.width, pixels.height) /
            window->getPixelDensity();
        const SDL_Rect rect{static_cast<int>(place.x), static_cast<int>(place.y),
                            static_cast<int>(place.width), static_cast<int>(place.height)};
        SDL_SetTextInputRect(&rect);
    }
    SDL_StartTextInput();
}

void hideKeyboard() {
    if (Window::current()) SDL_StopTextInput();
}

}  // namespace

TextInput& TextInput::shared() {
    static TextInput input;
    return input;
}

void TextInput::open(Receiver* receiver, const Rect& area) {
    if (receiver_ != receiver) finish();
    receiver_ = receiver;
    showKeyboard(area);
}

void TextInput::close(const Receiver* receiver) {
    if (!receiver_ || receiver_ != receiver) return;
    receiver_ = nullptr;
    unfinished_.clear();
    hideKeyboard();
}

void TextInput::insert(std::string_view text) {
    unfinished_.clear();
    const std::string kept = std::exchange(kept_, {});
    if (receiver_ && (kept.empty() || text != kept)) receiver_->insertText(text);
}

void TextInput::deleteBackward() {
    if (receiver_) receiver_->deleteBackward();
}

void TextInput::setUnfinished(std::string_view text) {
    unfinished_ = text;
    if (!text.empty()) kept_.clear();
    if (receiver_) receiver_->setUnfinishedText(text);
}

void TextInput::finish() {
    Receiver* receiver = std::exchange(receiver_, nullptr);
    if (!receiver) return;
    hideKeyboard();
    kept_ = std::exchange(unfinished_, {});
    if (!kept_.empty()) receiver->insertText(std::string(kept_));
    receiver->finishText();
}

}  // namespace engine
