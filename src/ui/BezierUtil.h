#pragma once

#include "engine/action/IntervalActions.h"

// The curves on which items and rewards cross the screen.
class BezierUtil {
public:
    static engine::BezierTo* createBezierToAction(engine::Vec2 control1, engine::Vec2 control2,
                                                  engine::Vec2 end, float duration) {
        return engine::BezierTo::create(duration, {control1, control2, end});
    }
    static engine::BezierBy* createBezierByAction(engine::Vec2 control1, engine::Vec2 control2,
                                                  engine::Vec2 end, float duration) {
        return engine::BezierBy::create(duration, {control1, control2, end});
    }
    static float getBezierLength(engine::Vec2 start, engine::Vec2 control1, engine::Vec2 control2,
                                 engine::Vec2 end);  // about
};
