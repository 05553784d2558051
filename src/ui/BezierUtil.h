#pragma once

#include "engine/action/IntervalActions.h"

// The curves along which rewards fly.
class BezierUtil {
public:
    static engine::BezierTo* createBezierToAction(engine::Vec2 control1, engine::Vec2 control2,
                                                  engine::Vec2 end, float duration) {
        return engine::BezierTo::create(duration, {control1, control2, end});
    }
    // All points count from the start.
    static engine::BezierBy* createBezierByAction(engine::Vec2 control1, engine::Vec2 control2,
                                                  engine::Vec2 end, float duration) {
        return engine::BezierBy::create(duration, {control1, control2, end});
    }
    static float getBezierLength(engine::Vec2 start, engine::Vec2 control1, engine::Vec2 control2,
                                 engine::Vec2 end);
};
