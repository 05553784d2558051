#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/base/Geometry.h"
#include "engine/base/Ptr.h"

namespace engine {

class ActionRunner;
class EventDispatcher;
class Renderer;
class Scene;
class Scheduler;
class TransitionScene;
class View;

// Runs the frames: one scene at a time, in a fixed order of steps. Owns the services that a frame needs; they
// live until the process ends, so that destructors of nodes may call them.
class Director {
public:
    static Director& shared();

    View* getView() const;  // null before there is one
    void setView(View* view);
    Size getWinSize() const;  // points
    Size getVisibleSize() const { return getWinSize(); }
    Vec2 getVisibleOrigin() const { return {}; }
    float getContentScaleFactor() const;  // picture pixels a point
    void setContentScaleFactor(float factor);

    double getFrameInterval() const;
    void setFrameInterval(double seconds);
    bool isShowingStatistics() const;  // a line in the log every second
    void setShowStatistics(bool show);

    // Scene changes take place at the start of the next frame; of two requests the last wins.
    Scene* getRunningScene() const;
    void runWithScene(Scene* scene) { replaceScene(scene); }
    void replaceScene(Scene* scene);
    void pushScene(Scene* scene);  // the one below is paused and keeps its actions and schedules
    void popScene();               // the last one stays

    void pause();  // stops the frame loop; functions handed over from other threads still run
    void resume();
    bool isPaused() const;
    void end();  // after the current frame
    bool isEnding() const;

    // One frame with the given step: scene change, handed-over functions, events, actions, schedules,
    // drawing, release pool. The host calls it at the frame interval, tests call it by hand.
    void frame(float seconds);
    // What still works while the loop is paused.
    void idle();
    // Leaves the running scene while every service still lives. Another run may follow.
    void shutDown();
    uint64_t getFrameNumber() const;

    // How much of this frame's step counts for something that was started in that frame: nothing in the frame
    // itself (its turn has not come), 0 seconds in the next, all from then on. So time that passed before a
    // start never counts.
    std::optional<float> timeSince(uint64_t startFrame, float seconds) const;

    Scheduler& scheduler();
    ActionRunner& actions();
    EventDispatcher& events();
    Renderer& renderer();

private:
    friend class TransitionScene;

    Director();
    ~Director();

    void changeScene();
    bool keeps(const Scene* scene) const;  // it will come back
    void drawScene();
    void countFrame(float seconds);
    void endFrame();

    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
