/*
 * Declares moves, calls with bound objects and ready-made scale changes. TDMoveAxis holds the
 * arithmetic of a move along one axis and leaves access to the coordinate to its subclasses
 * through read and write. TDCallObjects keeps a function together with its arguments until execute
 * passes them on. Clones are built anew from the parameters, so they carry over no progress.
 */
#pragma once

#include <array>
#include <functional>
#include <utility>

#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"

namespace tandrel2d {

// Moves along one axis and leaves the other alone; what else moves the node meanwhile adds up.
class TDMoveAxis : public engine::MoveTo {
public:
    bool init(float duration, float target);
    void startWithTarget(engine::Node* node) override;
    void update(float progress) override;

protected:
    // Must return the coordinate that write sets: update takes any difference between the two for
    // a move made by others.
    virtual float read(const engine::Node& node) const = 0;
    virtual void write(engine::Node& node, float value) const = 0;

    // Open to subclasses because their clone passes it to create.
    float target_ = 0;

private:
    // distance_ is fixed at the start, start_ drifts with foreign moves, and previous_ is the
    // value last written.
    float distance_ = 0, start_ = 0, previous_ = 0;
};

class TDMoveX : public TDMoveAxis {
public:
    static TDMoveX* create(float duration, float x) { return engine::create<TDMoveX>(duration, x); }
    TDMoveX* clone() const override { return create(duration_, target_); }

protected:
    float read(const engine::Node& node) const override;
    void write(engine::Node& node, float value) const override;
};

class TDMoveY : public TDMoveAxis {
public:
    static TDMoveY* create(float duration, float y) { return engine::create<TDMoveY>(duration, y); }
    TDMoveY* clone() const override { return create(duration_, target_); }

protected:
    float read(const engine::Node& node) const override;
    void write(engine::Node& node, float value) const override;
};

// Moves to a point, whatever else moves the node; the scroll layers read its ends and aim it anew on the way.
class TDMoveTo : public engine::MoveTo {
public:
    static TDMoveTo* create(float duration, engine::Vec2 end) {
        return engine::create<TDMoveTo>(duration, engine::Vec3{end.x, end.y, 0});
    }
    engine::Vec2 getStartPosition() const { return {startPosition_.x, startPosition_.y}; }
    engine::Vec2 getEndPosition() const { return {endPosition_.x, endPosition_.y}; }
    void set(engine::Vec2 start, engine::Vec2 end);

    void update(float progress) override;
    // Takes the current end, so after set() a clone heads for the new point. The start isn't
    // copied.
    TDMoveTo* clone() const override { return create(duration_, getEndPosition()); }
};

// Calls a function with the objects given to it, which live as long as the action.
template <std::size_t... Index>
class TDCallObjects : public engine::Call {
    // Ignores its number; it only turns each index into one more Ref* parameter, so that <0, 1>
    // gives void(Ref*, Ref*).
    template <std::size_t>
    using Object = engine::Ref*;

public:
    using Function = std::function<void(Object<Index>...)>;

    static TDCallObjects* create(Function function, Object<Index>... objects) {
        return engine::createWith<TDCallObjects>(
            [&](TDCallObjects& action) { return action.initWithFunction(std::move(function), objects...); });
    }
    bool initWithFunction(Function function, Object<Index>... objects) {
        function_ = std::move(function);
        objects_ = {objects...};
        return true;
    }

    void execute() override {
        // Without a function the action does nothing. Objects are passed on as given, null ones
        // too, so the function has to expect them.
        if (function_) function_(objects_[Index]...);
    }
    TDCallObjects* clone() const override {
        // An action without a function is cloned into an empty one, and its objects are left
        // behind.
        if (!function_) return engine::createWith<TDCallObjects>([](TDCallObjects&) { return true; });
        // The function is copied, but both actions refer to the same objects.
        return create(function_, objects_[Index]...);
    }

private:
    Function function_;
    // In the order of the parameters; Ptr holds on to each object, where a plain Ref* could be
    // left dangling before the call.
    std::array<engine::Ptr<engine::Ref>, sizeof...(Index)> objects_;
};

using TDCallFuncO = TDCallObjects<0>;
using TDCallFuncO2 = TDCallObjects<0, 1>;
using TDCallFuncO3 = TDCallObjects<0, 1, 2>;
using TDCallFuncO4 = TDCallObjects<0, 1, 2, 3>;
using TDCallFuncO5 = TDCallObjects<0, 1, 2, 3, 4>;
using TDCallFuncO6 = TDCallObjects<0, 1, 2, 3, 4, 5>;
using TDCallFuncO7 = TDCallObjects<0, 1, 2, 3, 4, 5, 6>;

// Ready-made changes of scale.
class TDActionCommon {
public:
    static engine::Action* scaleUp(float scale);
    static engine::Action* popUp(float scale);
    static engine::Action* buttonStandby();
};

}  // namespace tandrel2d
