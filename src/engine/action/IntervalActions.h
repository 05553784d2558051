/*
 * Declares the actions that spread a change over time, in three groups: paths that add an offset
 * to a start point, values led from a present to a given state, and calls that receive a number. A
 * subclass mostly supplies just the part that differs, such as offsetAt or read and write, while
 * its base does the stepping. Clones are built from the creation parameters, never from what a
 * start recorded, so a copy of a running action begins afresh.
 */
#pragma once

#include <array>
#include <functional>
#include <string>

#include "engine/action/Action.h"
#include "engine/base/Color.h"
#include "engine/base/Geometry.h"

namespace engine {

// The actions that take time. "To" actions start from where the node is when their turn comes; "by" actions
// are relative to it. Points are in the parent's space.

class Delay : public IntervalAction {
public:
    static Delay* create(float duration) { return engine::create<Delay>(duration); }
    // Nothing to change: only the duration counts, for instance as a gap in a sequence.
    void update(float) override {}
    Delay* clone() const override { return create(duration_); }
    Delay* reverse() const override { return create(duration_); }
};

// Moves along a path. Whatever else moves the node meanwhile adds up with it.
class PathAction : public IntervalAction {
public:
    void startWithTarget(Node* target) override;
    // Subclasses that override startWithTarget must call the one above first, or this works with a
    // stale start point.
    void update(float progress) override;

protected:
    virtual Vec3 offsetAt(float progress) const = 0;  // from the start point

    // Not fixed while the action runs: update shifts it by what others moved the node.
    Vec3 startPosition_;

private:
    // What update last gave the node; the node's distance from it tells how far others moved it.
    Vec3 written_;
};

// Leads to a point. An axis on which it moves is its own, whatever else moves the node there; the others it
// leaves alone.
class MoveTo : public IntervalAction {
public:
    static MoveTo* create(float duration, Vec2 end) {
        // The z of 0 is only a filler, since startWithTarget puts the node's own z in its place.
        return engine::create<MoveTo>(duration, Vec3{end.x, end.y, 0});
    }
    bool init(float duration, Vec3 end);
    void startWithTarget(Node* target) override;
    void update(float progress) override;
    MoveTo* clone() const override;

protected:
    // An axis whose distance is 0 counts as not moved, so update writes back what the node has
    // there.
    Vec3 startPosition_, distance_, endPosition_;  // distance: end minus start
};

class MoveBy : public PathAction {
public:
    static MoveBy* create(float duration, Vec2 distance) {
        return engine::create<MoveBy>(duration, distance);
    }
    bool init(float duration, Vec2 distance);
    MoveBy* clone() const override { return create(duration_, distance_); }
    // Needs no start point: going by (30, 0) and then by (-30, 0) leads back to wherever the node
    // was.
    MoveBy* reverse() const override { return create(duration_, -distance_); }

protected:
    Vec3 offsetAt(float progress) const override {
        return {distance_.x * progress, distance_.y * progress, 0};
    }

private:
    Vec2 distance_;
};

class JumpTo : public PathAction {
public:
    // The node makes the given number of equal arcs on the straight way to the end, each rising by
    // the height at its middle.
    static JumpTo* create(float duration, Vec2 end, float height, int jumps) {
        return engine::create<JumpTo>(duration, end, height, jumps);
    }
    bool init(float duration, Vec2 end, float height, int jumps);
    void startWithTarget(Node* target) override;
    JumpTo* clone() const override { return create(duration_, end_, height_, jumps_); }

protected:
    Vec3 offsetAt(float progress) const override;

private:
    // The end is kept in the parent's space for clone; the distance is valid only after a start.
    Vec2 end_, distance_;
    float height_ = 0;
    int jumps_ = 1;
};

// A cubic curve through two control points.
struct BezierPath {
    // The curve passes through the end but is only drawn towards the control points. BezierBy
    // takes all three relative to the start, BezierTo as points in the parent's space.
    Vec2 control1, control2, end;
};

class BezierBy : public PathAction {
public:
    static BezierBy* create(float duration, const BezierPath& path) {
        return engine::create<BezierBy>(duration, path);
    }
    bool init(float duration, const BezierPath& path);
    BezierBy* clone() const override { return create(duration_, path_); }
    BezierBy* reverse() const override;

protected:
    Vec3 offsetAt(float progress) const override;

    BezierPath path_;  // relative to the start
};

class BezierTo : public BezierBy {
public:
    // Runs as a BezierBy whose relative path is worked out when it starts.
    static BezierTo* create(float duration, const BezierPath& path) {
        return engine::create<BezierTo>(duration, path);
    }
    bool init(float duration, const BezierPath& path);
    void startWithTarget(Node* target) override;
    BezierTo* clone() const override { return create(duration_, absolute_); }
    // The start is not known before the action runs, so no way back can be built. Callers must
    // expect null.
    BezierBy* reverse() const override { return nullptr; }

private:
    // Kept beside path_, which a start overwrites with relative points; a clone made from those
    // would lead elsewhere.
    BezierPath absolute_;
};

// Leads some floats of a node from where they are to given values.
template <int count>
class ValueAction : public IntervalAction {
public:
    using Values = std::array<float, count>;

    // Stores only the target values; the starting ones are read when the action's turn comes, so
    // changes made to the node before then count.
    bool init(float duration, const Values& to) {
        to_ = to;
        return IntervalAction::init(duration);
    }
    void startWithTarget(Node* target) override {
        IntervalAction::startWithTarget(target);
        from_ = read(*target);
    }
    // Progress may lie outside 0 to 1 under an easing curve, and the values then run past their
    // ends: from 0 to 10 at 1.1 gives 11.
    void update(float progress) override {
        if (!getTarget()) return;
        Values now = to_;
        // At exactly 1 the target values stay as copied, free of rounding.
        if (progress != 1)
            for (int i = 0; i < count; ++i) now[i] = from_[i] + (to_[i] - from_[i]) * progress;
        write(*getTarget(), now);
    }

protected:
    // Must return the values in the order in which write takes them, since both ends are mixed
    // index by index.
    virtual Values read(const Node& node) const = 0;
    virtual void write(Node& node, const Values& values) const = 0;

    // The first is filled at each start, the second by init or, in RotateBy, also at the start.
    Values from_{}, to_{};
};

class ScaleTo : public ValueAction<2> {
public:
    // One factor for both axes; x and y still start from their own present scales.
    static ScaleTo* create(float duration, float scale) { return create(duration, scale, scale); }
    static ScaleTo* create(float duration, float x, float y) {
        return engine::create<ScaleTo>(duration, Values{x, y});
    }
    ScaleTo* clone() const override { return create(duration_, to_[0], to_[1]); }

protected:
    Values read(const Node& node) const override;
    void write(Node& node, const Values& values) const override;
};

// Degrees, clockwise, any number of turns: straight from the present value to the target.
class RotateTo : public ValueAction<1> {
public:
    static RotateTo* create(float duration, float degrees) {
        return engine::create<RotateTo>(duration, Values{degrees});
    }
    // Turns from 350 to 10 degrees go back through 340 degrees, as the shorter way over 360 is not
    // looked for.
    RotateTo* clone() const override { return create(duration_, to_[0]); }

protected:
    Values read(const Node& node) const override;
    void write(Node& node, const Values& values) const override;
};

class RotateBy : public RotateTo {
public:
    static RotateBy* create(float duration, float degrees) {
        return createWith<RotateBy>([&](RotateBy& action) { return action.init(duration, degrees); });
    }
    // Leaves to_ unset, because the target angle depends on the angle at the start.
    bool init(float duration, float degrees);
    void startWithTarget(Node* target) override;
    // Passes on the turn and not to_, which holds an absolute angle once the action has started.
    RotateBy* clone() const override { return create(duration_, degrees_); }
    RotateBy* reverse() const override { return create(duration_, -degrees_); }

private:
    float degrees_ = 0;
};

class FadeTo : public ValueAction<1> {
public:
    static FadeTo* create(float duration, uint8_t opacity) {
        return engine::create<FadeTo>(duration, Values{static_cast<float>(opacity)});
    }
    // Starts from the present opacity and does not set it to 0 first, so a node that is already
    // opaque shows no change.
    static FadeTo* in(float duration) { return create(duration, 255); }
    static FadeTo* out(float duration) { return create(duration, 0); }
    // The value came from a uint8_t in create, so the cast back loses nothing.
    FadeTo* clone() const override { return create(duration_, static_cast<uint8_t>(to_[0])); }
    FadeTo* reverse() const override;  // only of a fade in or out

protected:
    Values read(const Node& node) const override;
    void write(Node& node, const Values& values) const override;
};

class TintTo : public ValueAction<3> {
public:
    static TintTo* create(float duration, Color3 color) {
        return engine::create<TintTo>(
            duration,
            Values{static_cast<float>(color.r), static_cast<float>(color.g), static_cast<float>(color.b)});
    }
    // Hands over the stored floats directly, with no detour through a Color3.
    TintTo* clone() const override { return engine::create<TintTo>(duration_, to_); }

protected:
    Values read(const Node& node) const override;
    void write(Node& node, const Values& values) const override;
};

// Calls a function with the value at every step.
class FloatAction : public IntervalAction {
public:
    using Call = std::function<void(float)>;

    static FloatAction* create(float duration, float from, float to, Call call) {
        return engine::create<FloatAction>(duration, from, to, std::move(call));
    }
    bool init(float duration, float from, float to, Call call);
    // Does not touch the node, so the function alone decides what the value is for.
    void update(float progress) override;
    FloatAction* clone() const override { return create(duration_, from_, to_, call_); }
    // Swaps the ends and keeps the function, which then receives the values in falling instead of
    // rising order, or the reverse.
    FloatAction* reverse() const override { return create(duration_, to_, from_, call_); }

private:
    float from_ = 0, to_ = 0;
    Call call_;
};

// What a node implements to be led by tween actions.
class TweenDelegate {
public:
    virtual ~TweenDelegate() = default;
    // The key tells apart several tweens that lead the same node; it is passed on unchanged at
    // every step.
    virtual void updateTweenAction(float value, const std::string& key) = 0;
};

class TweenAction : public IntervalAction {
public:
    static TweenAction* create(float duration, std::string key, float from, float to) {
        return engine::create<TweenAction>(duration, std::move(key), from, to);
    }
    bool init(float duration, std::string key, float from, float to);
    void startWithTarget(Node* target) override;
    void update(float progress) override;
    TweenAction* clone() const override { return create(duration_, key_, from_, to_); }
    TweenAction* reverse() const override { return create(duration_, key_, to_, from_); }

private:
    std::string key_;
    float from_ = 0, to_ = 0;
    TweenDelegate* delegate_ = nullptr;  // the target itself
};

}  // namespace engine
