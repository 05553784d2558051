#include "engine/platform/TextInput.h"

#include <SDL.h>

#include <utility>

#include "engine/scene/Director.h"
#include "engine/scene/View.h"

namespace engine {
namespace {

// Input methods want the area in window pixels from the upper left corner.
void showKeyboard(const Rect& area) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    if (const View* view = Director::shared().getView()) {
        const Rect viewport = view->getViewportRect();
        const float scale = view->getScale();
        SDL_Rect place{static_cast<int>(viewport.x + area.x * scale),
                       static_cast<int>(view->getFrameSize().height - viewport.y - area.maxY() * scale),
                       static_cast<int>(area.width * scale), static_cast<int>(area.height * scale)};
        SDL_SetTextInputRect(&place);
    }
    SDL_StartTextInput();
}

void hideKeyboard() {
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_StopTextInput();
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
    hideKeyboard();
}

void TextInput::insert(std::string_view text) {
    if (receiver_) receiver_->insertText(text);
}

void TextInput::deleteBackward() {
    if (receiver_) receiver_->deleteBackward();
}

void TextInput::setUnfinished(std::string_view text) {
    if (receiver_) receiver_->setUnfinishedText(text);
}

void TextInput::finish() {
    Receiver* receiver = std::exchange(receiver_, nullptr);
    if (!receiver) return;
    hideKeyboard();
    receiver->finishText();
}

}  // namespace engine
