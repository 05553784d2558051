#include "engine/scene/Director.h"

#include <algorithm>
#include <vector>

#include "engine/action/ActionRunner.h"
#include "engine/base/Clock.h"
#include "engine/base/GameThread.h"
#include "engine/base/Log.h"
#include "engine/base/ReleasePool.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "engine/input/EventDispatcher.h"
#include "engine/platform/Window.h"
#include "engine/scene/Application.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Transition.h"
#include "engine/scene/View.h"

namespace engine {

struct Director::State {
    Scheduler scheduler;
    ActionRunner actions;
    EventDispatcher events;
    Renderer renderer;

    Ptr<View> view;
    float contentScaleFactor = 1;
    double frameInterval = 1.0 / 60;
    bool statistics = false;
    int countedFrames = 0;
    float countedSeconds = 0;

    Ptr<Scene> running;
    std::vector<Ptr<Scene>> scenes;  // the running one is the last
    std::vector<Ptr<Scene>> wanted;  // the same after the requests of this frame

    uint64_t frame = 0;
    bool paused = false, wasPaused = false, ending = false;
};

Director::Director() : state_(std::make_unique<State>()) {}
Director::~Director() = default;

Director& Director::shared() {
    static Director* director = new Director;  // never destroyed: nodes may go at process end
    return *director;
}

// --- View ---

View* Director::getView() const { return state_->view; }

void Director::setView(View* view) {
    if (!state_->view) state_->view = view;
}

Size Director::getWinSize() const {
    return state_->view ? state_->view->getDesignSize() : View::defaultDesignSize;
}

float Director::getContentScaleFactor() const { return state_->contentScaleFactor; }

void Director::setContentScaleFactor(float factor) {
    if (factor > 0) state_->contentScaleFactor = factor;
}

double Director::getFrameInterval() const { return state_->frameInterval; }

void Director::setFrameInterval(double seconds) {
    if (seconds > 0) state_->frameInterval = seconds;
}

bool Director::isShowingStatistics() const { return state_->statistics; }
void Director::setShowStatistics(bool show) { state_->statistics = show; }

// --- Scenes ---

Scene* Director::getRunningScene() const { return state_->running; }

void Director::replaceScene(Scene* scene) {
    if (!scene) return log("Director: there is no scene to replace the running one by");
    if (state_->wanted.empty()) state_->wanted.emplace_back(scene);
    else state_->wanted.back() = scene;
}

void Director::pushScene(Scene* scene) {
    if (scene) state_->wanted.emplace_back(scene);
    else log("Director: there is no scene to push");
}

void Director::popScene() {
    if (state_->wanted.size() > 1) state_->wanted.pop_back();
    else log("Director: the last scene is not popped");
}

bool Director::keeps(const Scene* scene) const {
    return std::ranges::any_of(state_->scenes, [&](const Ptr<Scene>& kept) { return kept.get() == scene; });
}

void Director::changeScene() {
    if (state_->wanted == state_->scenes) return;
    const std::vector<Ptr<Scene>> before = std::exchange(state_->scenes, state_->wanted);
    const Ptr<Scene> old = state_->running, next = state_->scenes.back();

    if (next != old) {
        state_->events.cancelTouches();
        const auto* finished = dynamic_cast<TransitionScene*>(old.get());
        const auto* starting = dynamic_cast<TransitionScene*>(next.get());
        state_->events.setEnabled(!starting);
        // A transition hands over to a scene that may run already, and takes the running one under its cover.
        if (finished && finished->getIncomingScene() == next) state_->running = next;
        if (old && !(starting && starting->getOutgoingScene() == old)) old->exit();
        state_->running = next;
    }
    for (const Ptr<Scene>& scene : before) {
        const auto* cover = dynamic_cast<TransitionScene*>(next.get());
        if (!keeps(scene) && !(cover && cover->getOutgoingScene() == scene)) scene->cleanup();
    }
    if (next != old && !next->isRunning()) {
        next->enter();
        next->onEnterTransitionDidFinish();
    }
}

// --- Loop ---

void Director::pause() { state_->paused = true; }

void Director::resume() {
    if (std::exchange(state_->paused, false)) state_->wasPaused = true;
}

bool Director::isPaused() const { return state_->paused; }
void Director::end() { state_->ending = true; }
bool Director::isEnding() const { return state_->ending; }
uint64_t Director::getFrameNumber() const { return state_->frame; }

std::optional<float> Director::timeSince(uint64_t startFrame, float seconds) const {
    if (startFrame >= state_->frame) return std::nullopt;
    return startFrame + 1 == state_->frame ? 0 : seconds;
}

void Director::frame(float seconds) {
    Clock::shared().advance(seconds);
    if (state_->paused) return idle();
    // The time of the pause does not count.
    if (std::exchange(state_->wasPaused, false)) seconds = state_->frameInterval;
    ++state_->frame;
    changeScene();
    GameThread::shared().serve();
    if (Window* window = Window::current()) window->deliverEvents();
    state_->actions.step(seconds);
    state_->scheduler.step(seconds);
    drawScene();
    countFrame(seconds);
    endFrame();
}

void Director::idle() {
    GameThread::shared().serve();
    if (Window* window = Window::current()) window->deliverEvents();
    endFrame();
}

void Director::endFrame() {
    ReleasePool::shared().drain();
    if (Application* const application = Application::current()) application->frameDidEnd();
}

void Director::drawScene() {
    const Size size = getWinSize();
    const Rect viewport = state_->view ? state_->view->getViewportRect() : Rect(Vec2{}, size);
    state_->renderer.beginFrame(DrawTarget::window(viewport, size));
    if (const Ptr<Scene> scene = state_->running) scene->visit(state_->renderer, Transform{}, 0);
    state_->renderer.endFrame();
    if (Window* window = Window::current()) window->present();
}

void Director::countFrame(float seconds) {
    if (!state_->statistics) return;
    ++state_->countedFrames;
    state_->countedSeconds += seconds;
    if (state_->countedSeconds < 1) return;
    const Renderer::Statistics& drawn = state_->renderer.lastFrame();
    log(toText(state_->countedFrames / state_->countedSeconds) + " frames a second, " +
        toText(drawn.drawCalls) + " draw calls, " + toText(drawn.vertices) + " vertices");
    state_->countedFrames = 0;
    state_->countedSeconds = 0;
}

void Director::shutDown() {
    state_->events.cancelTouches();
    state_->wanted.clear();
    const auto scenes = std::exchange(state_->scenes, {});
    const Ptr<Scene> last = std::exchange(state_->running, nullptr);
    if (last) last->exit();
    for (const Ptr<Scene>& scene : scenes) scene->cleanup();
    ReleasePool::shared().drain();
    state_->view = nullptr;  // its window closes next
    state_->paused = state_->wasPaused = state_->ending = false;
}

Scheduler& Director::scheduler() { return state_->scheduler; }
ActionRunner& Director::actions() { return state_->actions; }
EventDispatcher& Director::events() { return state_->events; }
Renderer& Director::renderer() { return state_->renderer; }

}  // namespace engine
