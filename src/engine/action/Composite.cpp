/*
 * Runs several actions on one time line, as a sequence, side by side or repeated. Both step and
 * update end in moveTo, which calls the subclass's advance; that chooses the parts and passes them
 * to advancePart. Parts of known length are set to an absolute moment, so they can also go
 * backwards, while others are stepped by the time since their last step. Each part records when it
 * ended, and from this come the start of its successor, the end of the whole and the time left
 * over.
 */
#include "engine/action/Composite.h"

#include <algorithm>

#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

// Copies of all parts in their order, or nothing when one of them has none.
template <class Make>
Vector<Action*> made(const auto& parts, Make make) {
    Vector<Action*> actions;
    for (const auto& part : parts) {
        Action* action = make(*part.action);
        // The empty list makes Composite::init refuse, so no composite with a part missing comes
        // about.
        if (!action) return {};
        actions.append(action);
    }
    return actions;
}

Action* cloned(const Action& action) { return action.clone(); }
Action* reversed(const Action& action) { return action.reverse(); }

}  // namespace

// A part without a known length, such as an endless Repeat, gets no interval and is driven by
// `step`. The length of a nested composite is taken as a double, since getDuration would round it
// to float.
Composite::Part::Part(Action* action)
    : action(action),
      interval(action->getDuration() == Action::endless ? nullptr : dynamic_cast<IntervalAction*>(action)),
      composite(dynamic_cast<Composite*>(interval)),
      length(composite ? composite->length_ : action->getDuration()) {}

void Composite::Part::restart(double time) {
    start = time;
    end = never;
    seen = -1;
}

bool Composite::init(const Vector<Action*>& actions) {
    if (actions.empty() || actions.contains(nullptr)) {
        log("An action made of others has none, or null among them: it will not run");
        return false;
    }
    parts_.reserve(actions.size());
    for (Action* action : actions) parts_.emplace_back(action);
    return true;
}

void Composite::setLength(double seconds) {
    // The base class stores the length as a float; sums and comparisons here use this exact one.
    length_ = seconds;
    IntervalAction::init(seconds);
}

void Composite::startWithTarget(Node* target) {
    IntervalAction::startWithTarget(target);
    elapsed_ = time_ = 0;
    end_ = never;
    for (Part& part : parts_) part.restart(0);
}

float Composite::step(float seconds) {
    elapsed_ += seconds;
    moveTo(elapsed_, false);
    // With parts of 0.25 and 0.5 seconds, a step to 0.8 finds the end at 0.75 and leaves 0.05 for
    // whoever runs this action.
    return isDone() ? elapsed_ - end_ : 0;
}

// The ends of the parts are summed up on the way and may miss the length by a rounding error, so whatever is
// finished goes past every end and not just up to the length.
void Composite::update(float progress) {
    if (progress == 1) return moveTo(never, false);
    // An easing curve may give values below 0 or above 1, so this moment can lie outside the time
    // line.
    moveTo(progress * length_, true);
}

void Composite::moveTo(double time, bool swing) {
    time_ = time;
    end_ = advance(time, swing);
}

void Composite::stop() {
    // Finished parts keep their target until now, because advancePart never stops them; parts not
    // yet started have none.
    for (Part& part : parts_)
        if (part.action->getTarget()) part.action->stop();
    IntervalAction::stop();
}

void Composite::advancePart(Part& part, double time, bool swing) {
    if (part.seen < 0) {
        part.seen = part.start;
        part.action->startWithTarget(getTarget());
    }
    if (part.interval) {
        part.end = part.start + part.length;
        part.seen = time;
        const double local = time - part.start;
        // A length of 0 counts as finished at once, which avoids dividing by it. With swing, a
        // part of length 0.5 at local time 0.55 gets progress 1.1 instead of being held at 1.
        const bool finished = part.length == 0 || (time >= part.end && !swing);
        if (part.composite) return part.composite->moveTo(finished ? never : local, swing);
        return part.interval->update(finished ? 1 : local / part.length);
    }
    if (part.end != never) return;
    const double before = part.seen;
    // Such a part cannot go back: an earlier time becomes a step of 0 seconds.
    part.seen = std::max(time, before);
    const double left = part.action->step(part.seen - before);
    if (!part.action->isDone()) return;
    // What has a length ends exactly there; only an endless action tells by what it left over.
    part.end =
        part.length == Action::endless ? std::max(part.start, part.seen - left) : part.start + part.length;
}

// --- Sequence ---

Sequence* Sequence::create(const Vector<Action*>& actions) { return engine::create<Sequence>(actions); }

bool Sequence::init(const Vector<Action*>& actions) {
    if (!Composite::init(actions)) return false;
    double length = 0;
    for (const Part& part : parts_) length += part.length;
    setLength(length);
    return true;
}

void Sequence::startWithTarget(Node* target) {
    Composite::startWithTarget(target);
    current_ = 0;
}

double Sequence::advance(double time, bool swing) {
    // A call-back in a part may stop this very sequence: the rest is then dropped.
    while (getTarget()) {
        Part& part = parts_[current_];
        if (current_ > 0 && time < part.start) {  // only an easing curve goes back
            // Puts the part back to its own beginning before the one ahead of it takes over again.
            if (part.interval && part.seen >= 0) advancePart(part, part.start, swing);
            --current_;
            continue;
        }
        const bool last = current_ + 1 == parts_.size();
        advancePart(part, time, swing && last);
        if (!getTarget()) break;
        if (part.end > time || last) return part.end;
        Part& next = parts_[++current_];
        // If the part ended at 0.25 and time is 0.3, the next one starts at 0.25 and is moved to
        // 0.3 in this same call. One that has run before keeps its start.
        if (next.seen < 0) next.start = part.end;
    }
    return never;
}

Sequence* Sequence::clone() const { return create(made(parts_, cloned)); }

Sequence* Sequence::reverse() const {
    Vector<Action*> actions = made(parts_, reversed);
    // Both are needed: each part runs backwards, and the last one comes first.
    actions.reverse();
    return create(actions);
}

Action* after(float seconds, std::function<void()> call) {
    return Sequence::create(Delay::create(seconds), Call::create(std::move(call)));
}

// --- Together ---

Together* Together::create(const Vector<Action*>& actions) { return engine::create<Together>(actions); }

bool Together::init(const Vector<Action*>& actions) {
    if (!Composite::init(actions)) return false;
    double length = 0;
    for (const Part& part : parts_) length = std::max(length, part.length);
    setLength(length);
    return true;
}

double Together::advance(double time, bool swing) {
    double end = 0;
    for (Part& part : parts_) {
        // Comparing exactly is sound, as the length was copied from one of the parts. Several may
        // be the longest.
        const bool longest = part.length == length();
        // A part that has ended writes no more: an action started later may have taken over.
        const bool over = part.seen >= part.end && time >= part.end;
        if (!over || (swing && longest)) advancePart(part, time, swing && longest);
        if (!getTarget()) return never;
        end = std::max(end, part.end);
    }
    return end;
}

Together* Together::clone() const { return create(made(parts_, cloned)); }
Together* Together::reverse() const { return create(made(parts_, reversed)); }

// --- Repeat ---

bool Repeat::init(Action* action, int times) {
    // Refuses 0 and anything below -1; a null action, as from a failed clone, is refused by
    // Composite::init.
    if (times == 0 || times < forever || !Composite::init({action})) return false;
    times_ = times;
    setLength(times == forever ? never : parts_.front().length * times);
    return true;
}

void Repeat::startWithTarget(Node* target) {
    Composite::startWithTarget(target);
    finished_ = 0;
}

double Repeat::advance(double time, bool swing) {
    Part& part = parts_.front();
    while (getTarget()) {
        const bool last = finished_ + 1 == times_;
        advancePart(part, time, swing && last);
        if (!getTarget()) break;
        if (last) return part.end;
        // With a length of 0.2 and time 0.5, two rounds end at 0.2 and 0.4, and the third is left
        // 0.1 into its run.
        if (part.end > time) return never;
        ++finished_;
        const bool stoodStill = part.end <= part.start;
        part.restart(part.end);
        // Without a length of its own an endless repetition would never leave this step.
        if (stoodStill && times_ == forever) {
            part.start = time;
            return never;
        }
    }
    return never;
}

Repeat* Repeat::clone() const { return create(parts_.front().action->clone(), times_); }
Repeat* Repeat::reverse() const { return create(parts_.front().action->reverse(), times_); }

}  // namespace engine
