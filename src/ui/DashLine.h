#pragma once

#include <vector>

#include "engine/draw/DrawNode.h"

// A dashed line through any number of points; its dashes can crawl. It is drawn while it is animated.
class DashLine : public engine::DrawNode {
public:
    // Dashes of `length`, gaps of `stipple`. The speed is in percent of both together a second.
    static DashLine* create(float lineWidth, float length, float stipple, float speed) {
        return engine::create<DashLine>(lineWidth, length, stipple, speed);
    }
    static DashLine* create(engine::Vec2 from, engine::Vec2 to, float lineWidth, float length, float stipple,
                            float speed);
    bool init(float lineWidth, float length, float stipple, float speed);

    void addPath(engine::Vec2 point) { path_.push_back(point); }
    void startAnimation() { scheduleUpdate(); }
    void stopAnimation() { unscheduleUpdate(); }
    void update(float seconds) override;

private:
    float length_ = 0, stipple_ = 0, speed_ = 0;
    float phase_ = 0;  // percent at the start of the path
    std::vector<engine::Vec2> path_;
};
