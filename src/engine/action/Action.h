#pragma once

#include <limits>

#include "engine/base/Create.h"
#include "engine/base/Ref.h"

namespace engine {

class Node;

// Something that changes a node over time. Running it does nothing yet: its first step comes in the next
// frame, takes its start values from the node and counts 0 seconds.
class Action : public Ref {
public:
    static constexpr int noTag = -1;
    static constexpr float endless = std::numeric_limits<float>::infinity();

    virtual void startWithTarget(Node* target) { target_ = target; }
    // Moves on by `seconds`, at the latest to the end; answers the time left over behind the end, else 0.
    virtual float step(float seconds) = 0;
    virtual bool isDone() const = 0;
    virtual void stop() { target_ = nullptr; }

    virtual Action* clone() const { return nullptr; }      // null: cannot be copied
    virtual Action* reverse() const { return nullptr; }    // null: has no way back
    virtual float getDuration() const { return endless; }  // endless also when it is not known beforehand

    Node* getTarget() const { return target_; }  // null before the start and after the end
    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }

private:
    Node* target_ = nullptr;  // the runner holds the node while it steps
    int tag_ = noTag;
};

// An action of known length. Subclasses change the node in `update`.
class IntervalAction : public Action {
public:
    bool init(float duration);

    virtual void update(float progress) = 0;  // 0 to 1, after easing; the last one is exactly 1

    void startWithTarget(Node* target) override;
    float step(float seconds) override;
    bool isDone() const override { return done_; }
    float getDuration() const override { return duration_; }
    float getElapsed() const { return static_cast<float>(elapsed_); }

protected:
    float duration_ = 0;

private:
    double elapsed_ = 0;
    bool done_ = false;
};

// Happens at once, exactly once.
class InstantAction : public Action {
public:
    virtual void execute() = 0;

    void startWithTarget(Node* target) override;
    float step(float seconds) override;
    bool isDone() const override { return done_; }
    float getDuration() const override { return 0; }

private:
    bool done_ = false;
};

}  // namespace engine
