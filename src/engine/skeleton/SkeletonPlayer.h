#pragma once

#include <string>
#include <vector>

#include "engine/skeleton/SkeletonFormat.h"

namespace engine {

// One animation on its way: it plays, or waits for its turn.
class SkeletonEntry {
public:
    SkeletonEntry(const SkeletonAnimation& animation, bool loop, double start)
        : animation_(&animation), loop_(loop), start_(start) {}

    const std::string& getName() const { return animation_->name; }
    float getDuration() const { return animation_->duration; }
    float getTrackTime() const { return static_cast<float>(time_); }  // grows over all loops
    void setTrackTime(float seconds);

    const SkeletonAnimation& getAnimation() const { return *animation_; }
    float getAnimationTime() const;  // within the animation

private:
    friend class SkeletonPlayer;

    int countEnds(double until);  // from the present time on

    const SkeletonAnimation* animation_;
    bool loop_;
    bool ended_ = false;
    double start_;  // after the start of the entry before
    double time_ = 0;
};

// Decides which animation shows at which time: the first entry plays, the others follow it.
class SkeletonPlayer {
public:
    void play(const SkeletonAnimation& animation, bool loop);  // in place of all others

    // Follows the last entry: at its end (of a looping one: of its running loop), or, with a delay, that long
    // after its start. Answers whether it took the place of what had ended already, like `play`.
    bool queue(const SkeletonAnimation& animation, bool loop, float delay);
    void clear() { entries_.clear(); }

    SkeletonEntry* getCurrent() { return entries_.empty() ? nullptr : &entries_.front(); }
    const SkeletonEntry* getCurrent() const { return entries_.empty() ? nullptr : &entries_.front(); }

    // Adds an entry to `ended` for the end of every loop and every single run that was reached.
    void advance(double seconds, std::vector<SkeletonEntry>& ended);

private:
    std::vector<SkeletonEntry> entries_;
};

}  // namespace engine
