#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/Ref.h"

namespace engine {

class Node;

// A member function of a scheduled object, used as the name of its schedule.
class ScheduledMember {
public:
    template <class T>
    explicit ScheduledMember(void (T::*member)(float)) : member_(static_cast<void (Ref::*)(float)>(member)) {}
    bool operator==(const ScheduledMember&) const = default;

private:
    void (Ref::*member_)(float);
};

// Calls functions in time, each known by its target and a name. What is scheduled in one frame counts 0
// seconds in the next and real time from then on. The director steps it; nodes have short forms for all of
// this. A paused node's call-backs wait. A target that is no node is retained while it is scheduled; nodes
// end their schedules themselves.
class Scheduler {
public:
    static constexpr int forever = -1;
    static constexpr float afterInterval = -1;  // the first call comes after one full interval

    using Key = std::variant<std::string, ScheduledMember>;
    struct Rhythm {
        float interval = 0;  // 0: every frame
        int times = forever;
        float firstDelay = afterInterval;
    };

    void schedule(Ref* target, Key key, Rhythm rhythm, std::function<void(float)> call);
    void unschedule(const Ref* target, const Key& key);
    bool isScheduled(const Ref* target, const Key& key) const;

    void scheduleUpdate(Node* node, int priority);
    void unscheduleUpdate(const Node* node);

    void unscheduleAll(const Ref* target);

    void step(float seconds);

    Scheduler();
    ~Scheduler();

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
