/*
 * Checks who hears an event, in which order, and what happens when listeners are added, removed or
 * destroyed while one is delivered. Each listener writes its letter into a shared string and may
 * then act on the centre, so the string that post() returns is the order of the calls. The rule
 * throughout is that a running delivery keeps its listeners and changes take effect for events
 * posted afterwards.
 */
#include "framework/event/TDEventCenter.h"

#include <gtest/gtest.h>

#include "engine/base/Create.h"
#include "framework/value/TDNumber.h"

using namespace tandrel2d;

namespace {

struct Target : engine::Ref {};

class EventCenter : public testing::Test {
protected:
    // Registers a listener that writes its letter down and then does something.
    void listen(engine::Ref* target, char letter, const std::function<void()>& act = {},
                const char* name = "event") {
        // The callback holds its own copy of the letter and the action, since it runs long after
        // listen() has returned.
        centre.addListener(name, target, [this, letter, act](TDEvent*) {
            calls += letter;
            if (act) act();
        });
    }
    // The letters of those who heard the event.
    std::string post(const char* name = "event") {
        calls.clear();
        centre.postEvent(name);
        return calls;
    }

    Target a, b, c;
    TDEventCenter centre;
    std::string calls;
};

}  // namespace

TEST_F(EventCenter, CallsInTheOrderOfRegistration) {
    listen(&a, 'a');
    listen(&b, 'b');
    listen(&a, 'c');
    // A listener without a target is not registered.
    listen(nullptr, 'x');
    listen(&a, 'x', {}, "");
    EXPECT_EQ(post(), "abc");
    centre.removeListener("other", &a);
    centre.removeListener("event", nullptr);
    centre.forceRemoveListenerForTarget("event", nullptr);
    EXPECT_EQ(post(), "abc");
    centre.removeListener(&a);
    EXPECT_EQ(post(), "b");
    centre.removeAllListeners();
    EXPECT_EQ(post(), "");
}

TEST_F(EventCenter, HandsOverTheDataAndLetsItGo) {
    TDNumber data = 5;
    int sum = 0;
    const auto take = [&](TDEvent* event) {
        sum += static_cast<TDNumber*>(event->getUserData())->intValue();
        event->setIsHandled(true);
    };
    centre.addListener("event", &a, take);
    centre.addListener("event", &b, take);
    centre.postEvent("event", &data);
    centre.postEvent("nobody", &data);
    // Both add 5: marking the event as handled does not keep it from the second listener.
    EXPECT_EQ(sum, 10);
    // Back to the single reference it began with, so neither event held on to the data.
    EXPECT_EQ(data.referenceCount(), 1);
}

TEST_F(EventCenter, AppliesChangesAfterTheDelivery) {
    bool isFirst = true;
    listen(&a, 'a', [&] {
        if (!std::exchange(isFirst, false)) return;
        centre.removeListener(&b);
        listen(&c, 'c');
    });
    listen(&b, 'b');
    listen(&b, 'b', {}, "other");
    // The removed b still hears the event in progress, and c has to wait for the next.
    EXPECT_EQ(post(), "ab");
    EXPECT_EQ(post(), "ac");
    // Removing a target without a name takes it out of all events.
    EXPECT_EQ(post("other"), "");
}

TEST_F(EventCenter, KeepsWhatIsAddedAfterRemovingAll) {
    bool isFirst = true;
    listen(&a, 'a', [&] {
        if (!std::exchange(isFirst, false)) return;
        // The order of the two changes must survive until they are applied, or b would be swept
        // away with the rest.
        centre.removeAllListeners();
        listen(&b, 'b');
    });
    EXPECT_EQ(post(), "a");
    EXPECT_EQ(post(), "b");
}

TEST_F(EventCenter, DeliversNestedEventsFirstAndWithoutTheRemoved) {
    listen(&a, 'a', [&] {
        centre.removeListener(&b);
        centre.postEvent("inner");
    });
    listen(&c, 'c');
    listen(&b, 'x', {}, "inner");
    listen(&c, 'i', {}, "inner");
    // The inner event is delivered whole before c hears the outer one. It was posted after b's
    // removal, so b's x is absent although the outer delivery is still running.
    EXPECT_EQ(post(), "aic");
}

TEST_F(EventCenter, KeepsTargetsAliveWhileItDelivers) {
    struct Panel : engine::Ref {
        explicit Panel(TDEventCenter& centre) : centre(centre) {}
        ~Panel() override { centre.removeListener(this); }
        TDEventCenter& centre;
        int heard = 0;
    };
    auto panel = engine::make<Panel>(centre);
    // Needed because the first listener clears the owning pointer during the delivery.
    Panel* const raw = panel;
    // Kept outside the panel, which is gone by the time this is checked.
    int heard = 0;
    listen(&a, 'a', [&] { panel = nullptr; });
    centre.addListener("event", raw, [&heard, raw](TDEvent*) { heard = ++raw->heard; });
    EXPECT_EQ(post(), "a");
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(post(), "a");
    EXPECT_EQ(heard, 1);
}

TEST_F(EventCenter, LetsCallbacksChangeItWhileTheyGo) {
    struct Guard : engine::Ref {
        ~Guard() override { leave(); }
        std::function<void()> leave;
    };
    auto guard = engine::make<Guard>();
    guard->leave = [this] { centre.removeListener(&b); };
    centre.addListener("event", &a, [guard](TDEvent*) {});
    // The callback now holds the last reference to the guard.
    guard = nullptr;
    listen(&b, 'b');
    // Destroying a's callback destroys the guard, whose destructor calls removeListener() again
    // while this removal is still going on.
    centre.removeListener(&a);
    EXPECT_EQ(post(), "");
}
