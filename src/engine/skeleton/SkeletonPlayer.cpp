/*
 * Keeps the time of the playing entry and hands over to the next one when its start is reached.
 * `queue` fixes that start on the clock of the entry before; `advance` spends the given seconds
 * entry by entry and collects the ends passed on the way.
 */
#include "engine/skeleton/SkeletonPlayer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {
namespace {

// A loop that is shorter ends once a step: a damaged duration must not end a billion times.
constexpr double kShortestLoop = 0.001;

}  // namespace

void SkeletonEntry::setTrackTime(float seconds) {
    // Clearing the mark below lets a single run that was set back end once more.
    time_ = std::max(seconds, 0.0f);
    ended_ = false;
}

float SkeletonEntry::getAnimationTime() const {
    const double duration = animation_->duration;
    if (loop_ && duration > 0) return std::fmod(time_, duration);
    return std::min(time_, duration);
}

int SkeletonEntry::countEnds(double until) {
    const double duration = animation_->duration;
    if (loop_ && duration < kShortestLoop) return 1;
    // Counts the loop borders passed: with a duration of 2, going from 1.5 to 5 gives 2 - 0 = 2
    // ends.
    if (loop_) return std::floor(until / duration) - std::floor(time_ / duration);
    // The mark is set when the end is reached, not before, so a single run that stays on its last
    // picture reports one end.
    return until >= duration && !std::exchange(ended_, true) ? 1 : 0;
}

void SkeletonPlayer::play(const SkeletonAnimation& animation, bool loop) {
    entries_.clear();
    entries_.emplace_back(animation, loop, 0);
}

bool SkeletonPlayer::queue(const SkeletonAnimation& animation, bool loop, float delay) {
    double start = 0;
    bool over = entries_.empty();
    if (!over) {
        const SkeletonEntry& last = entries_.back();
        const double duration = last.getDuration();
        // A loop of 2 seconds that stands at 5 is in its third round, so the next entry starts at
        // 2 * (2 + 1) = 6.
        if (delay > 0) start = delay;
        else if (last.loop_ && duration > 0) start = duration * (std::floor(last.time_ / duration) + 1);
        else start = duration;
        over = last.time_ > start || last.ended_;
    }
    if (over) play(animation, loop);
    else entries_.emplace_back(animation, loop, start);
    return over;
}

void SkeletonPlayer::advance(double seconds, std::vector<SkeletonEntry>& ended) {
    while (!entries_.empty()) {
        SkeletonEntry& current = entries_.front();
        const bool followed = entries_.size() > 1 && current.time_ + seconds >= entries_[1].start_;
        // The track time may have been set beyond the start of the next entry; the larger value
        // keeps time from going back. What is left of the seconds goes to the next entry.
        const double until = followed ? std::max(entries_[1].start_, current.time_) : current.time_ + seconds;
        const int ends = current.countEnds(until);
        seconds -= until - current.time_;
        current.time_ = until;
        ended.insert(ended.end(), ends, current);
        if (!followed) return;
        entries_.erase(entries_.begin());
    }
}

}  // namespace engine
