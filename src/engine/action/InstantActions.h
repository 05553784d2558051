/*
 * Declares actions without duration. Each keeps only what it was created with, so clone and
 * reverse build fresh actions from those values and carry over no target.
 */
#pragma once

#include <functional>

#include "engine/action/Action.h"
#include "engine/base/Geometry.h"

namespace engine {

// Calls a function; subclasses may carry their own data and override `execute` and `clone`.
class Call : public InstantAction {
public:
    static Call* create(std::function<void()> function);
    static Call* createWithNode(std::function<void(Node*)> function);
    bool init(std::function<void(Node*)> function);

    void execute() override;
    // The copy holds its own copy of the function object; what the function captured by reference
    // or pointer is shared by both.
    Call* clone() const override { return createWithNode(function_); }
    // Goes through the virtual clone, so a subclass that overrides only clone gets its own type
    // back here too.
    Call* reverse() const override { return clone(); }

private:
    std::function<void(Node*)> function_;
};

class Show : public InstantAction {
public:
    static Show* create(bool visible = true) { return engine::create<Show>(visible); }
    static Show* hide() { return create(false); }
    bool init(bool visible);
    void execute() override;
    Show* clone() const override { return create(visible_); }
    // The opposite of the stored flag, not the visibility the node had before.
    Show* reverse() const override { return create(!visible_); }

private:
    bool visible_ = true;
};

class Place : public InstantAction {
public:
    static Place* create(Vec2 position) { return engine::create<Place>(position); }
    bool init(Vec2 position);
    void execute() override;
    // The position that it replaces is not recorded, so there is nothing here to go back to.
    Place* clone() const override { return create(position_); }

private:
    Vec2 position_;
};

// Takes the node from its parent, with clean-up.
class RemoveSelf : public InstantAction {
public:
    static RemoveSelf* create() { return engine::create<RemoveSelf>(); }
    bool init() { return true; }
    void execute() override;
    RemoveSelf* clone() const override { return create(); }
    RemoveSelf* reverse() const override { return create(); }
};

}  // namespace engine
