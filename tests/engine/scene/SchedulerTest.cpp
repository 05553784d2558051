/*
 * Checks when scheduled calls come: intervals, counts, delays, pausing, priorities and what a call
 * may do to its own entry or node. Time passes only through the frames a test runs. The first
 * frame after something was scheduled counts no time for it, so many tests run one extra frame,
 * often a long one, before they measure. The fixture puts a Ticker on the scene and counts calls
 * in a member.
 */
#include "engine/scene/Scheduler.h"

#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/base/Create.h"
#include "engine/base/GameThread.h"
#include "engine/support/Stage.h"

using namespace engine;

namespace {

class Ticker : public Node {
public:
    static Ticker* create() { return engine::create<Ticker>(); }
    void tick(float seconds) { ticks.push_back(seconds); }
    void update(float) override {
        if (onUpdate) onUpdate();
    }

    std::vector<float> ticks;
    std::function<void()> onUpdate;
};

class Schedules : public Stage {
protected:
    void SetUp() override {
        Stage::SetUp();
        scene->addChild(node = Ticker::create());
    }
    void TearDown() override {
        // Let go before the base class takes the stage down, so the fixture does not keep the node
        // beyond it.
        node = nullptr;
        Stage::TearDown();
    }
    std::function<void(float)> counted() {
        return [this](float) { ++calls; };
    }

    Ptr<Ticker> node;
    int calls = 0;
};

}  // namespace

TEST_F(Schedules, SameKeyReplaces) {
    node->schedule("key", 1, counted());
    node->schedule("key", 2, counted());
    frame(5);
    // The first entry with its 1 s would have come by now; the second needs 2 s, which the next
    // 0.5 s completes.
    frame(1.5f);
    EXPECT_EQ(calls, 0);
    frame(0.5f);
    EXPECT_EQ(calls, 1);
    node->unschedule("key");
    // Taking away a key that was never scheduled does nothing.
    node->unschedule("other");
    frame(5);
    EXPECT_EQ(calls, 1);
}

TEST_F(Schedules, OneCallAFrameThatKeepsItsRhythm) {
    node->schedule(&Ticker::tick, 1);
    frame();
    // Ten intervals have passed, but they make one call with all the time in it. The 0.25 s left
    // over stay in the count, so the next call is due after 0.75 s, not after 1 s.
    frame(10.25f);
    EXPECT_EQ(node->ticks, (std::vector<float>{10.25f}));
    frame(0.5f);
    frame(0.25f);
    EXPECT_EQ(node->ticks, (std::vector<float>{10.25f, 0.75f}));
    EXPECT_TRUE(node->isScheduled(&Ticker::tick));
}

TEST_F(Schedules, CountsCallsAfterAFirstDelay) {
    // Two calls in all: the first after 1.2 s, or 12 steps of 0.1 s, the second 0.6 s later; then
    // the entry is gone.
    node->schedule("tip", 0.6f, counted(), 2, 1.2f);
    frame();
    frames(11, 0.1f);
    EXPECT_EQ(calls, 0);
    frame(0.1f);
    EXPECT_EQ(calls, 1);
    frames(6, 0.1f);
    EXPECT_EQ(calls, 2);
    EXPECT_FALSE(node->isScheduled("tip"));
    frame(9);
    EXPECT_EQ(calls, 2);
}

TEST_F(Schedules, CallMayScheduleItselfAgain) {
    const std::function<void(float)> again = [&](float) {
        ++calls;
        // Takes away the very entry that is being called and puts a new one under the same key.
        node->unschedule("again");
        node->schedule("again", 1, again);
    };
    node->schedule("again", 1, again);
    frames(2, 1);
    EXPECT_EQ(calls, 1);
    frames(2, 1);  // the new one counts 0 seconds in its first frame
    EXPECT_EQ(calls, 2);
}

TEST_F(Schedules, WaitWhileTheNodeIsOff) {
    const Ptr<Ticker> later = Ticker::create();
    later->schedule(&Ticker::tick, 1);
    later->resume();  // off the scene it is always paused
    frames(3, 1);
    scene->addChild(later);
    // Counts no time, being the first frame on the scene. The 0.5 s after it and the 0.5 s after
    // the return add up to the interval, while the 3 s in between are left out.
    frame(5);
    frame(0.5f);
    later->removeFromParent(false);
    frames(3, 1);
    EXPECT_TRUE(later->ticks.empty());
    scene->addChild(later);
    frame();
    frame(0.5f);
    EXPECT_EQ(later->ticks.size(), 1u);
    later->removeFromParent();
    EXPECT_FALSE(later->isScheduled(&Ticker::tick));
}

TEST_F(Schedules, CallMayDestroyItsNode) {
    // The copy lives inside the callable itself, so reading it at the end shows that the callable
    // was not destroyed during its own call.
    const std::string text(100, 'x');
    std::string seen;
    node->scheduleOnce("last", 0, [&, text](float) {
        const Ticker* const self = node;
        std::exchange(node, nullptr)->removeFromParent();
        // Drained on the spot, so no pooled reference can be what keeps the node alive.
        ReleasePool::shared().drain();
        EXPECT_FALSE(self->isRunning());  // it lives until the call returns
        seen = text;
    });
    frame();
    EXPECT_EQ(seen, text);
}

TEST_F(Schedules, PausedNodesStillHearTouches) {
    node->schedule(&Ticker::tick, 0);
    const auto listener = make<TouchListener>();
    listener->onBegan = [&](Touch*, Event*) { return ++calls, true; };
    director.events().add(listener, node);
    node->pause();
    frames(3);
    tap({});
    EXPECT_TRUE(node->ticks.empty());
    EXPECT_EQ(calls, 1);
    node->resume();
    frames(2);
    EXPECT_FALSE(node->ticks.empty());
}

// The time of the frame in which something was started belongs to what came before it.
TEST_F(Schedules, ABlockedCallShortensNothing) {
    node->scheduleOnce("block", 0, [&](float) {
        node->runAction(after(0.7f, [this] { ++calls; }));
        node->scheduleOnce("late", 0.7f, counted());
    });
    frame();
    // Longer than both waits of 0.7 s, but it counts for neither; 0.65 s is still too short and
    // 0.71 s is enough.
    frame(1);  // the block
    EXPECT_EQ(calls, 0);
    frame(0.65f);
    EXPECT_EQ(calls, 0);
    frame(0.06f);
    EXPECT_EQ(calls, 2);
}

TEST_F(Schedules, ADelayOfNothingRunsInTheNextFrame) {
    const auto start = [this] {
        node->runAction(after(0, [this] { ++calls; }));
        node->scheduleOnce("soon", 0, counted());
    };
    const auto listener = make<TouchListener>();
    listener->onBegan = [&](Touch*, Event*) { return start(), true; };
    director.events().add(listener, node);

    // Three ways by which game code gets to run in a frame: a touch, an action and a scheduled
    // call. From each, a delay of 0 has to wait for the next frame, not the same one and not the
    // one after.
    const std::function<void()> places[] = {
        [&] { GameThread::shared().run([&] { tap({}); }); },  // within the frame, as the window's touches
        [&] { node->runAction(Call::create(start)); },
        [&] { node->scheduleOnce("start", 0, [&](float) { start(); }); },
    };
    for (const auto& place : places) {
        calls = 0;
        place();
        frame();
        EXPECT_EQ(calls, 0);
        frame();
        EXPECT_EQ(calls, 2);
    }
}

TEST_F(Schedules, UpdatesRunByPriorityBeforeAllElse) {
    std::string order;
    const auto add = [&](const char* name, int priority) {
        Ticker* ticker = Ticker::create();
        ticker->onUpdate = [&order, name] { order += name; };
        scene->addChild(ticker);
        ticker->scheduleUpdate(priority);
    };
    // Scheduled before the updates, yet it must come after them all, hence the "s" behind
    // "follower".
    node->schedule("every frame", 0, [&](float) { order += "s"; });
    add("follower", 1);
    add("bone ", 0);
    add("other bone ", 0);
    frame();
    EXPECT_EQ(order, "bone other bone followers");
}

TEST_F(Schedules, OtherObjectsAreHeldAndNeverPaused) {
    struct Fade : Ref {
        explicit Fade(int& gone) : gone(gone) {}
        ~Fade() override { ++gone; }
        int& gone;
    };
    int gone = 0;
    Scheduler& scheduler = director.scheduler();
    Ptr<Fade> fade = make<Fade>(gone);
    // Only an address to ask the scheduler by; it does not keep the object alive.
    const Fade* target = fade;
    scheduler.schedule(fade, "fade", {0.1f, 2}, counted());
    fade = nullptr;
    // The first frame counts no time and the second makes the first of two calls, so the scheduler
    // still holds the object. The last call lets it go.
    frames(2, 0.1f);
    EXPECT_TRUE(scheduler.isScheduled(target, "fade"));
    EXPECT_EQ(gone, 0);
    frame(0.1f);
    EXPECT_EQ(calls, 2);
    EXPECT_EQ(gone, 1);
}
