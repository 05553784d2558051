/*
 * Rebuilds the dashes along path_ on each update, so nothing is drawn before the first one. phase_
 * moves with the time passed, and a positive speed makes the dashes crawl towards the start of the
 * path.
 */
#include "ui/DashLine.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

constexpr float kShortestPeriod = 0.5f;  // points; nobody sees smaller dashes
constexpr Color4 kWhite{255, 255, 255, 255};

}  // namespace

DashLine* DashLine::create(Vec2 from, Vec2 to, float lineWidth, float length, float stipple, float speed) {
    DashLine* const line = create(lineWidth, length, stipple, speed);
    if (line) line->path_ = {from, to};
    return line;
}

bool DashLine::init(float lineWidth, float length, float stipple, float speed) {
    length_ = length;
    stipple_ = stipple;
    speed_ = speed;
    return DrawNode::init(lineWidth);
}

void DashLine::update(float seconds) {
    phase_ = std::fmod(phase_ + speed_ * seconds, 100.0f);
    // fmod keeps the sign, so with a negative speed -30 becomes 70.
    if (phase_ < 0) phase_ += 100;
    clear();
    const float period = length_ + stipple_;
    // Also keeps a period of 0 out of the divisions and the loop below.
    if (period < kShortestPeriod) return;

    float travelled = phase_ / 100 * period;  // the pattern runs on around corners
    for (std::size_t i = 1; i < path_.size(); ++i) {
        const Vec2 from = path_[i - 1];
        const float length = from.distance(path_[i]), end = travelled + length;
        if (length <= 0) return;
        const Vec2 way = (path_[i] - from) / length;
        // Starts with the dash already under way. With a period of 40 and travelled at 10, it
        // begins at 0 and max cuts off the first 10.
        for (float dash = std::floor(travelled / period) * period; dash < end; dash += period) {
            const float first = std::max(dash, travelled), last = std::min(dash + length_, end);
            if (first < last)
                drawLine(from + way * (first - travelled), from + way * (last - travelled), kWhite);
        }
        travelled = std::fmod(end, period);
    }
}
