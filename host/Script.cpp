#include "host/Script.h"

#include <SDL.h>

#include <algorithm>
#include <cctype>
#include <fstream>
#include <sstream>
#include <utility>

#include "engine/base/Log.h"
#include "engine/scene/Director.h"
#include "engine/scene/View.h"
#include "host/VirtualMachine.h"

namespace host {
namespace {

using engine::Vec2;

constexpr double kTapSeconds = 0.05;
constexpr double kKeySeconds = 0.05;

void push(SDL_Event event) { SDL_PushEvent(&event); }

void finger(Uint32 type, int id, Vec2 point) {
    const engine::View* view = engine::Director::shared().getView();
    if (!view) return;
    const engine::Size frame = view->getFrameSize();
    const engine::Rect viewport = view->getViewportRect();
    const Vec2 pixel = viewport.origin() + point * view->getScale();
    SDL_Event event{};
    event.tfinger.type = type;
    event.tfinger.fingerId = id;
    event.tfinger.x = pixel.x / frame.width;
    event.tfinger.y = 1 - pixel.y / frame.height;
    push(event);
}

void key(Uint32 type, SDL_Keycode code) {
    SDL_Event event{};
    event.key.type = type;
    event.key.keysym.sym = code;
    push(event);
}

void window(Uint8 change) {
    SDL_Event event{};
    event.window.type = SDL_WINDOWEVENT;
    event.window.event = change;
    push(event);
}

// An event has room for a few letters only.
void type(const std::string& text) {
    for (std::size_t start = 0; start < text.size();) {
        std::size_t end = start + 1;
        while (end < text.size() && (static_cast<unsigned char>(text[end]) & 0xC0) == 0x80) ++end;
        SDL_Event event{};
        event.text.type = SDL_TEXTINPUT;
        text.copy(event.text.text, std::min(end - start, sizeof event.text.text - 1), start);
        push(event);
        start = end;
    }
}

// Something that lasts: told the time since its start, it answers whether it goes on.
using Gesture = std::function<bool(double)>;

// How far a movement from one value to another has come.
template <class T>
T between(T from, T to, double elapsed, double duration) {
    return from + (to - from) * (duration > 0 ? static_cast<float>(std::min(elapsed / duration, 1.0)) : 1.0f);
}

Vec2 point(const Step& step, std::size_t first) {
    return {static_cast<float>(step.numbers[first]), static_cast<float>(step.numbers[first + 1])};
}

// The game sees each step's end before the next one begins.
Gesture oneFrame() {
    return [first = true](double) mutable { return std::exchange(first, false); };
}

Gesture tap(const Step& step) {
    const Vec2 at = point(step, 0);
    finger(SDL_FINGERDOWN, 0, at);
    return [at](double elapsed) {
        if (elapsed < kTapSeconds) return true;
        finger(SDL_FINGERUP, 0, at);
        return false;
    };
}

Gesture drag(const Step& step) {
    const Vec2 from = point(step, 0), to = point(step, 2);
    finger(SDL_FINGERDOWN, 0, from);
    return [from, to, duration = step.numbers[4]](double elapsed) {
        finger(SDL_FINGERMOTION, 0, between(from, to, elapsed, duration));
        if (elapsed < duration) return true;
        finger(SDL_FINGERUP, 0, to);
        return false;
    };
}

void twoFingers(Uint32 type, Vec2 centre, float distance) {
    const Vec2 reach{distance / 2, 0};
    finger(type, 0, centre + reach);
    finger(type, 1, centre - reach);
}

Gesture pinch(const Step& step) {
    const Vec2 centre = point(step, 0), distances = point(step, 2);
    twoFingers(SDL_FINGERDOWN, centre, distances.x);
    return [centre, distances, duration = step.numbers[4]](double elapsed) {
        twoFingers(SDL_FINGERMOTION, centre, between(distances.x, distances.y, elapsed, duration));
        if (elapsed < duration) return true;
        twoFingers(SDL_FINGERUP, centre, distances.y);
        return false;
    };
}

Gesture pressBack(const Step&) {
    key(SDL_KEYDOWN, SDLK_ESCAPE);
    return [](double elapsed) {
        if (elapsed < kKeySeconds) return true;
        key(SDL_KEYUP, SDLK_ESCAPE);
        return false;
    };
}

Gesture wait(const Step& step) {
    return [duration = step.numbers[0]](double elapsed) { return elapsed < duration; };
}

Gesture typeText(const Step& step) { return type(step.text), oneFrame(); }
Gesture changeLanguage(const Step& step) { return VirtualMachine::setLanguage(step.text), oneFrame(); }
Gesture goToBackground(const Step&) { return window(SDL_WINDOWEVENT_MINIMIZED), oneFrame(); }
Gesture comeBack(const Step&) { return window(SDL_WINDOWEVENT_RESTORED), oneFrame(); }
Gesture quit(const Step&) { return push({.type = SDL_QUIT}), oneFrame(); }

struct Form {
    std::string_view name;
    std::size_t numbers;
    bool text;
    Gesture (*begin)(const Step&);
};
constexpr Form kForms[] = {
    {"tap", 2, false, tap},
    {"drag", 5, false, drag},
    {"wait", 1, false, wait},
    {"key", 0, true, pressBack},
    {"type", 0, true, typeText},
    {"shot", 0, true, [](const Step&) { return oneFrame(); }},  // saved by the script's owner
    {"pinch", 5, false, pinch},
    {"language", 0, true, changeLanguage},
    {"background", 0, false, goToBackground},
    {"foreground", 0, false, comeBack},
    {"quit", 0, false, quit},
};

const Form* find(std::string_view name) {
    const auto form = std::ranges::find(kForms, name, &Form::name);
    return form == std::end(kForms) ? nullptr : form;
}

}  // namespace

std::optional<Step> Step::parse(std::string_view line) {
    std::istringstream words{std::string(line)};
    Step step;
    words >> step.name;
    const Form* form = find(step.name);
    if (!form) return std::nullopt;
    for (double number = 0; step.numbers.size() < form->numbers && words >> number;)
        step.numbers.push_back(number);
    std::getline(words >> std::ws, step.text);
    if (step.numbers.size() != form->numbers || step.text.empty() == form->text) return std::nullopt;
    if (step.name == "key" && step.text != "back") return std::nullopt;
    const bool lasts = step.name == "wait" || step.name == "drag" || step.name == "pinch";
    if (lasts && step.numbers.back() < 0) return std::nullopt;
    return step;
}

bool Script::load(const std::string& file) {
    std::ifstream lines(file);
    if (!lines) {
        engine::log("Cannot read the script " + file);
        return false;
    }
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.pop_back();
        if (line.empty() || line.front() == '#') continue;
        const std::optional<Step> step = Step::parse(line);
        if (!step) {
            engine::log(file + ':' + std::to_string(number) + ": not a step: " + line);
            return false;
        }
        steps_.push_back(*step);
    }
    if (!lines.bad()) return true;
    engine::log("Cannot read the script " + file);  // a folder, for one, opens but cannot be read
    return false;
}

void Script::play(double seconds) {
    elapsed_ += seconds;
    while (true) {
        if (gesture_ && gesture_(elapsed_)) return;
        gesture_ = nullptr;
        if (next_ == steps_.size()) return;
        elapsed_ = 0;
        const Step& step = steps_[next_++];
        if (step.name == "shot" && onShot) onShot(step.text);
        gesture_ = find(step.name)->begin(step);
    }
}

}  // namespace host
