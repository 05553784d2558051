#include "engine/platform/MessageBox.h"

#include <SDL.h>

#include <thread>

#include "engine/base/GameThread.h"
#include "engine/base/Log.h"
#include "engine/platform/Window.h"

namespace engine {
namespace {

int ask(const std::string& title, const std::string& text, const std::vector<std::string>& buttons) {
    std::vector<SDL_MessageBoxButtonData> choices;
    for (const std::string& button : buttons) {
        const bool first = choices.empty();
        const Uint32 flags = first ? SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT : 0;
        choices.push_back({flags, static_cast<int>(choices.size()), button.c_str()});
    }
    const SDL_MessageBoxData box{
        SDL_MESSAGEBOX_INFORMATION,       nullptr,        title.c_str(), text.c_str(),
        static_cast<int>(choices.size()), choices.data(), nullptr};
    int pressed = -1;
    if (SDL_ShowMessageBox(&box, &pressed) != 0) log("No dialog: " + std::string(SDL_GetError()));
    return pressed;
}

}  // namespace

void showMessageBox(std::string title, std::string text, std::vector<std::string> buttons,
                    std::function<void(int)> answer) {
    if (buttons.empty()) buttons.emplace_back("OK");
    const auto reply = [answer = std::move(answer)](int pressed) {
        GameThread::shared().run([answer, pressed] {
            if (answer) answer(pressed);
        });
    };
    const Window* window = Window::current();
    if (!window || window->isOffscreen()) {
        log(title + ": " + text + " [" + buttons.front() + "]");
        reply(0);
        return;
    }
    std::thread([=] { reply(ask(title, text, buttons)); }).detach();
}

}  // namespace engine
