#include "host/Script.h"

#include <SDL.h>
#include <cxxabi.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <sstream>
#include <typeinfo>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/View.h"
#include "host/VirtualMachine.h"
#include "player/AutoPlayer.h"
#include "ui/NodeUtil.h"

namespace host {
namespace {

using engine::Node;
using engine::Vec2;
using Gesture = Script::Gesture;
using enum Script::Progress;

constexpr int kHeldFinger = 2;  // others tap and pinch beside it
constexpr double kTapSeconds = 0.05;
constexpr double kDragSeconds = 0.3;  // from one node to another
constexpr double kKeySeconds = 0.05;
constexpr double kThinkingSeconds = 0.2;  // between two moves

void push(SDL_Event event) { SDL_PushEvent(&event); }

// In frame pixels from the upper left corner.
Vec2 toFrame(Vec2 point) {
    const engine::View& view = *engine::Director::shared().getView();
    const Vec2 pixel = view.getViewportRect().origin() + point * view.getScale();
    return {pixel.x, view.getFrameSize().height - pixel.y};
}

void finger(Uint32 type, int id, Vec2 point) {
    const engine::Size frame = engine::Director::shared().getView()->getFrameSize();
    const Vec2 pixel = toFrame(point);
    SDL_Event event{};
    event.tfinger.type = type;
    event.tfinger.fingerId = id;
    event.tfinger.x = pixel.x / frame.width;
    event.tfinger.y = pixel.y / frame.height;
    push(event);
}

void wheel(Vec2 point, float notches) {
    const Vec2 place = toFrame(point) / engine::Window::current()->getPixelDensity();
    SDL_Event event{};
    event.wheel.type = SDL_MOUSEWHEEL;
    event.wheel.mouseX = std::lround(place.x);
    event.wheel.mouseY = std::lround(place.y);
    event.wheel.preciseY = notches;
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
    const int size = text.size();
    for (int start = 0, end = 0; start < size; start = end) {
        U8_FWD_1(text.data(), end, size);
        SDL_Event event{};
        event.text.type = SDL_TEXTINPUT;
        text.copy(event.text.text, end - start, start);
        push(event);
    }
}

// --- Nodes by name ---

// Without its namespace: "MenuItem".
std::string className(const Node* node) {
    const std::unique_ptr<char, decltype(&std::free)> full(
        abi::__cxa_demangle(typeid(*node).name(), nullptr, nullptr, nullptr), std::free);
    const std::string name = full ? full.get() : "";
    const std::size_t colon = name.rfind(':');
    return colon == std::string::npos ? name : name.substr(colon + 1);
}

// Where a finger reaches the foremost node of that name or class; nothing while none is on the screen.
std::optional<Vec2> findNode(const std::string& name) {
    engine::Scene* scene = engine::Director::shared().getRunningScene();
    if (!scene) return std::nullopt;
    const engine::Rect screen(Vec2{}, engine::Director::shared().getWinSize());
    const Node* node = scene->findInFront([&](const Node* node) {
        return (node->getName() == name || className(node) == name) &&
               screen.contains(NodeUtil::convertToWorldSpace(node));
    });
    return node ? std::optional(NodeUtil::convertToWorldSpace(node)) : std::nullopt;
}

// --- Steps ---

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
    return [first = true](double) mutable { return std::exchange(first, false) ? GoesOn : Done; };
}

Gesture failure() {
    return [](double) { return Failed; };
}

Gesture tapAt(Vec2 place) {
    finger(SDL_FINGERDOWN, 0, place);
    return [place](double elapsed) {
        if (elapsed < kTapSeconds) return GoesOn;
        finger(SDL_FINGERUP, 0, place);
        return Done;
    };
}

Gesture dragAlong(Vec2 from, Vec2 to, double duration) {
    finger(SDL_FINGERDOWN, 0, from);
    return [=](double elapsed) {
        finger(SDL_FINGERMOTION, 0, between(from, to, elapsed, duration));
        if (elapsed < duration) return GoesOn;
        finger(SDL_FINGERUP, 0, to);
        return Done;
    };
}

Gesture holdAt(Vec2 place) {
    finger(SDL_FINGERDOWN, kHeldFinger, place);
    return oneFrame();
}

Gesture releaseAt(Vec2 place) {
    finger(SDL_FINGERMOTION, kHeldFinger, place);
    finger(SDL_FINGERUP, kHeldFinger, place);
    return oneFrame();
}

Gesture pressBack() {
    key(SDL_KEYDOWN, SDLK_ESCAPE);
    return [](double elapsed) {
        if (elapsed < kKeySeconds) return GoesOn;
        key(SDL_KEYUP, SDLK_ESCAPE);
        return Done;
    };
}

Gesture pressBack(const Step&) { return pressBack(); }
Gesture drag(const Step& step) { return dragAlong(point(step, 0), point(step, 2), step.numbers[4]); }

template <Gesture (*touch)(Vec2)>
Gesture atPoint(const Step& step) {
    return touch(point(step, 0));
}

template <Gesture (*touch)(Vec2)>
Gesture atNode(const Step& step) {
    const auto place = findNode(step.texts[0]);
    return place ? touch(*place) : failure();
}

Gesture dragNode(const Step& step) {
    const auto from = findNode(step.texts[0]), to = findNode(step.texts[1]);
    return from && to ? dragAlong(*from, *to, kDragSeconds) : failure();
}

Gesture waitForNode(const Step& step) {
    return [name = step.texts[0], patience = step.numbers[0]](double elapsed) {
        if (findNode(name)) return Done;
        return elapsed < patience ? GoesOn : Failed;
    };
}

// Leaves the play to somebody who knows the game.
Gesture playUntilNode(const Step& step) {
    return [name = step.texts[0], patience = step.numbers[0], player = AutoPlayer(), move = Gesture(),
            began = 0.0](double elapsed) mutable {
        if (move && move(elapsed - began) == GoesOn) return GoesOn;
        if (std::exchange(move, nullptr)) began = elapsed;
        if (findNode(name)) return Done;
        if (elapsed >= patience) return Failed;
        if (elapsed - began < kThinkingSeconds) return GoesOn;
        began = elapsed;
        const AutoPlayer::Move next = player.next();
        if (next.kind == AutoPlayer::Move::Tap) move = tapAt(next.from);
        if (next.kind == AutoPlayer::Move::Drag) move = dragAlong(next.from, next.to, kDragSeconds);
        if (next.kind == AutoPlayer::Move::Back) move = pressBack();
        return GoesOn;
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
        if (elapsed < duration) return GoesOn;
        twoFingers(SDL_FINGERUP, centre, distances.y);
        return Done;
    };
}

Gesture turnWheel(const Step& step) {
    const auto place = step.texts.empty() ? std::optional(point(step, 0)) : findNode(step.texts[0]);
    if (!place) return failure();
    wheel(*place, static_cast<float>(step.numbers.back()));
    return oneFrame();
}

Gesture wait(const Step& step) {
    return [duration = step.numbers[0]](double elapsed) { return elapsed < duration ? GoesOn : Done; };
}

Gesture changeOption(const Step& step) {
    const std::string &name = step.texts[0], &value = step.texts[1];
    if (name == "language") VirtualMachine::setLanguage(value);
    else if (name != "clock") VirtualMachine::setOption(name, value);
    else if (!engine::Clock::shared().startAt(value)) return failure();
    return oneFrame();
}

Gesture typeText(const Step& step) {
    type(step.texts[0]);
    return oneFrame();
}

Gesture goToBackground(const Step&) {
    window(SDL_WINDOWEVENT_MINIMIZED);
    return oneFrame();
}

Gesture comeBack(const Step&) {
    window(SDL_WINDOWEVENT_RESTORED);
    return oneFrame();
}

Gesture quit(const Step&) {
    push({.type = SDL_QUIT});
    return oneFrame();
}

Gesture nothing(const Step&) { return oneFrame(); }

bool isAnything(const Step&) { return true; }
bool lasts(const Step& step) { return step.numbers.back() >= 0; }
bool isBack(const Step& step) { return step.texts[0] == "back"; }
bool canChange(const Step& step) { return LaunchOptions::canChange(step.texts[0], step.texts[1]); }

}  // namespace

// What a line may look like after its first word: n is a number, w a word that is none, t all the rest.
struct StepForm {
    std::string_view name, arguments;
    Gesture (*begin)(const Step&);
    bool (*makesSense)(const Step&) = isAnything;
};

namespace {

constexpr StepForm kForms[] = {
    {"tap", "nn", atPoint<tapAt>},
    {"tap", "w", atNode<tapAt>},
    {"hold", "nn", atPoint<holdAt>},
    {"hold", "w", atNode<holdAt>},
    {"release", "nn", atPoint<releaseAt>},
    {"release", "w", atNode<releaseAt>},
    {"drag", "nnnnn", drag, lasts},
    {"drag", "ww", dragNode},
    {"pinch", "nnnnn", pinch, lasts},
    {"wheel", "nnn", turnWheel},
    {"wheel", "wn", turnWheel},
    {"wait", "n", wait, lasts},
    {"until", "wn", waitForNode, lasts},
    {"play", "wn", playUntilNode, lasts},
    {"key", "t", pressBack, isBack},
    {"type", "t", typeText},
    {"shot", "t", nothing},  // saved by the script's owner
    {"option", "wt", changeOption, canChange},
    {"background", "", goToBackground},
    {"foreground", "", comeBack},
    {"restart", "", nothing},  // never played: it ends a part
    {"quit", "", quit},
};

std::optional<double> toNumber(const std::string& word) {
    std::istringstream stream(word);
    double number = 0;
    return stream >> number && stream.eof() ? std::optional(number) : std::nullopt;
}

bool takeArguments(Step& step, std::istringstream& words) {
    std::string text;
    for (const char kind : step.form->arguments) {
        if (kind == 't') std::getline(words >> std::ws, text);
        else words >> text;
        const auto number = kind == 't' ? std::nullopt : toNumber(text);
        if (!words || text.empty() || number.has_value() != (kind == 'n')) return false;
        if (number) step.numbers.push_back(*number);
        else step.texts.push_back(text);
    }
    return !(words >> text);
}

}  // namespace

std::optional<Step> Step::parse(std::string_view line) {
    for (const StepForm& form : kForms) {
        std::istringstream words{std::string(line)};
        std::string name;
        Step step;
        step.form = &form;
        if (words >> name && name == form.name && takeArguments(step, words) && form.makesSense(step))
            return step;
    }
    return std::nullopt;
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
        std::optional<Step> step = Step::parse(line);
        const std::string place = file + ':' + std::to_string(number) + ": ";
        if (!step) {
            engine::log(place + "not a step: " + line);
            return false;
        }
        step->place = place + line;
        if (step->form->name == "restart") parts_.emplace_back();
        else parts_.back().push_back(std::move(*step));
    }
    if (!lines.bad()) return true;
    engine::log("Cannot read the script " + file);  // a folder, for one, opens but cannot be read
    return false;
}

void Script::skipPart(LaunchOptions& options) {
    for (const Step& step : parts_.front())
        if (step.form->begin == changeOption) options.set(step.texts[0], step.texts[1]);
    parts_.pop_front();
    next_ = 0;
}

void Script::play(double seconds) {
    elapsed_ += seconds;
    while (!failed_) {
        const Progress progress = gesture_ ? gesture_(elapsed_) : Done;
        if (progress == GoesOn) return;
        gesture_ = nullptr;
        if (progress == Failed) {
            failed_ = true;
            engine::log("Failed at " + parts_.front()[next_ - 1].place);
        }
        if (isFinished()) return;
        elapsed_ = 0;
        const Step& step = parts_.front()[next_++];
        if (step.form->name == "shot" && onShot) onShot(step.texts[0]);
        gesture_ = step.form->begin(step);
    }
}

}  // namespace host
