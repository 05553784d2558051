#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/action/Action.h"
#include "engine/base/Vector.h"

namespace engine {

// Actions made of other actions. They hold the given objects themselves and never copy them on their own.
// Time left over at the end of one part belongs to the next, so parts and loops keep their rhythm at any
// frame rate.
class Composite : public IntervalAction {
public:
    void startWithTarget(Node* target) override;
    float step(float seconds) override;
    void update(float progress) override;
    bool isDone() const override { return end_ <= time_; }
    void stop() override;

protected:
    static constexpr double never = std::numeric_limits<double>::infinity();

    // One action on the time line of the whole.
    struct Part {
        explicit Part(Action* action);
        void restart(double time);

        Ptr<Action> action;
        IntervalAction* interval;  // the action, if its length is known
        Composite* composite;      // the same, if it has parts of its own
        double length;
        double start = 0;    // when it begins
        double end = never;  // when it ended or will end
        double seen = -1;    // up to when it has been stepped; below 0 before its start
    };

    // Refuses to be without a part, or with a null among them.
    bool init(const Vector<Action*>& actions);
    void setLength(double seconds);
    double length() const { return length_; }

    // Goes to this moment of the time line; answers when the whole ended, or `never`. With `swing` an easing
    // curve may have left the time line, and the part that reaches its end follows.
    virtual double advance(double time, bool swing) = 0;
    void advancePart(Part& part, double time, bool swing);

    std::vector<Part> parts_;

private:
    void moveTo(double time, bool swing);

    double length_ = 0;
    double elapsed_ = 0, time_ = 0, end_ = never;
};

// One after the other. Instant parts run in the step in which their turn comes, exactly once.
class Sequence : public Composite {
public:
    static Sequence* create(const Vector<Action*>& actions);
    template <class... Actions>
    static Sequence* create(Action* first, Actions*... others) {
        return create(Vector<Action*>{first, others...});
    }
    bool init(const Vector<Action*>& actions);

    void startWithTarget(Node* target) override;
    Sequence* clone() const override;
    Sequence* reverse() const override;

protected:
    double advance(double time, bool swing) override;

private:
    std::size_t current_ = 0;
};

// Waits, then calls once.
Action* after(float seconds, std::function<void()> call);

// Side by side; ends with the longest.
class Together : public Composite {
public:
    static Together* create(const Vector<Action*>& actions);
    template <class... Actions>
    static Together* create(Action* first, Actions*... others) {
        return create(Vector<Action*>{first, others...});
    }
    bool init(const Vector<Action*>& actions);

    Together* clone() const override;
    Together* reverse() const override;

protected:
    double advance(double time, bool swing) override;
};

// Restarts one action a number of times or for ever; it reads its start values again each time.
class Repeat : public Composite {
public:
    static constexpr int forever = -1;

    static Repeat* create(Action* action, int times = forever) {
        return engine::create<Repeat>(action, times);
    }
    bool init(Action* action, int times);

    void startWithTarget(Node* target) override;
    Repeat* clone() const override;
    Repeat* reverse() const override;

protected:
    double advance(double time, bool swing) override;

private:
    int times_ = forever, finished_ = 0;
};

}  // namespace engine
