#include "ui/BezierUtil.h"

using namespace engine;

float BezierUtil::getBezierLength(Vec2 start, Vec2 control1, Vec2 control2, Vec2 end) {
    constexpr int kChords = 200;
    float length = 0;
    Vec2 last = start;
    for (int i = 1; i <= kChords; ++i) {
        const float t = static_cast<float>(i) / kChords, u = 1 - t;
        const Vec2 point =
            start * (u * u * u) + control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + end * (t * t * t);
        length += point.distance(last);
        last = point;
    }
    return length;
}
