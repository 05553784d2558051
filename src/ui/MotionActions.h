#pragma once

#include <string>

#include "engine/action/IntervalActions.h"
#include "engine/scene/Node.h"

// Keeps a node on another one as long as both are on screen. Measured from the anchors or the lower left
// corners.
class FollowNode : public engine::Action {
public:
    static FollowNode* create(engine::Node* followed, bool fromAnchor, engine::Vec2 offset) {
        return engine::create<FollowNode>(followed, fromAnchor, offset);
    }
    bool init(engine::Node* followed, bool fromAnchor, engine::Vec2 offset);

    void startWithTarget(engine::Node* target) override;
    float step(float seconds) override;
    bool isDone() const override;

private:
    engine::Ptr<engine::Node> followed_;
    bool fromAnchor_ = false;
    engine::Vec2 offset_;
};

// Turns a node into the direction in which it, or a watched one, moves. Its picture points upwards.
class AutoRotate : public engine::Action {
public:
    static AutoRotate* create(float degrees, engine::Node* watched = nullptr) {
        return engine::create<AutoRotate>(degrees, watched);
    }
    bool init(float degrees, engine::Node* watched);

    void startWithTarget(engine::Node* target) override;
    float step(float seconds) override;
    bool isDone() const override { return !getTarget() || !getTarget()->isRunning(); }

private:
    engine::Vec2 position() const { return (watched_ ? watched_.get() : getTarget())->getPosition(); }

    engine::Ptr<engine::Node> watched_;
    float degrees_ = 0;
    engine::Vec2 last_;
};

// Flies along a curve to a node that may move itself. Both have the same parent.
class TrackingBezierAction : public engine::PathAction {
public:
    static TrackingBezierAction* create(float duration, engine::Vec2 control1, engine::Vec2 control2,
                                        engine::Node* tracked) {
        return engine::create<TrackingBezierAction>(duration, control1, control2, tracked);
    }
    bool init(float duration, engine::Vec2 control1, engine::Vec2 control2, engine::Node* tracked);

    void startWithTarget(engine::Node* target) override;
    Action* clone() const override { return nullptr; }

protected:
    engine::Vec3 offsetAt(float progress) const override;

private:
    engine::Vec2 control1_, control2_, start_;
    engine::Ptr<engine::Node> tracked_;
};

// Moves along a circle, clockwise for a positive angle in radians.
class ArcByAction : public engine::IntervalAction {
public:
    static ArcByAction* create(float duration, engine::Vec2 centre, float angle) {
        return engine::create<ArcByAction>(duration, centre, angle);
    }
    bool init(float duration, engine::Vec2 centre, float angle);

    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;
    ArcByAction* clone() const override { return create(duration_, centre_, angle_); }
    ArcByAction* reverse() const override { return create(duration_, centre_, -angle_); }

private:
    engine::Vec2 centre_, start_;  // the start counts from the centre
    float angle_ = 0;
};

// Counts in any node that shows a text.
class LabelAction : public engine::IntervalAction {
public:
    static LabelAction* create(float duration, int from, int to, const std::string& suffix) {
        return engine::create<LabelAction>(duration, from, to, suffix);
    }
    bool init(float duration, int from, int to, const std::string& suffix);

    void update(float progress) override;
    LabelAction* clone() const override { return create(duration_, from_, to_, suffix_); }
    LabelAction* reverse() const override { return create(duration_, to_, from_, suffix_); }

private:
    int from_ = 0, to_ = 0;
    std::string suffix_;
};

// --- Movements that several screens share; lengths are in points ---

// Lets a mark swell again and again, to call the player.
engine::Action* beckon();

// How bubbles and buttons come, from scale and opacity 0, and how they go.
engine::Action* growIn(float scale);
engine::Action* shrinkOut();

// A new text rises, fades and is gone: a tip stops to be read, an amount rises all the while.
void floatTip(engine::Node* tip, float rise);
void floatAmount(engine::Node* amount, float rise);

// A hand comes down, drags from one place to another and lifts off. It has one scale while it touches, and
// another one when lifted.
engine::Action* dragHand(engine::Vec2 from, engine::Vec2 to, engine::Vec2 lift, float touching, float lifted);
