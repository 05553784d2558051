/*
 * Keeps two kinds of calls, the per-frame updates of nodes and the keyed, timed entries, and runs
 * them in `step`: updates first, then entries, then a sweep. Each live record stands in a list
 * that gives the order of the walk and in a map from its target that serves the look-ups. Ending a
 * record takes it out of the map at once but only marks it dead in the list, so call-backs can
 * schedule and unschedule while a walk goes on by index.
 */
#include "engine/scene/Scheduler.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <unordered_map>

#include "engine/base/Create.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

// Steps of a sixtieth do not add up to a round delay exactly; without this a call would come a frame late.
constexpr double kTolerance = 1e-5;

}  // namespace

struct Scheduler::State {
    // Stays whole while its call runs, even when it is replaced or ended from inside.
    struct Entry : Ref {
        Ref* target = nullptr;
        const Node* node = nullptr;  // the target, when it is one
        Ptr<Ref> held;               // the target, when it is no node
        uint64_t madeIn = 0;         // frame
        bool alive = true;

        Key key;
        std::function<void(float)> call;
        double interval = 0;
        double wait = 0;     // until the next call
        double elapsed = 0;  // of that
        double sinceCall = 0;
        int callsLeft = forever;
    };
    struct Update : Ref {
        Node* node = nullptr;
        int priority = 0;
        uint64_t madeIn = 0;
        bool alive = true;
    };
    struct Target {
        std::vector<Ptr<Entry>> entries;
        Ptr<Update> update;
        bool empty() const { return entries.empty() && !update; }
    };

    std::vector<Ptr<Entry>> entries;   // in order of scheduling
    std::vector<Ptr<Update>> updates;  // by priority, except for those added since the last step
    bool updatesUnsorted = false, hasDead = false;
    std::unordered_map<const Ref*, Target> targets;

    Entry* find(const Ref* target, const Key& key) const {
        const auto found = targets.find(target);
        if (found == targets.end()) return nullptr;
        for (const Ptr<Entry>& entry : found->second.entries)
            if (entry->key == key) return entry;
        return nullptr;
    }

    // The entry must still be alive, since its target is looked up in the map without a check. The
    // walked list keeps it until the sweep.
    void end(Entry* entry) {
        // Goes at the very end: its destructor may come back here.
        const Ptr<Ref> last = std::move(entry->held);
        entry->alive = false;
        hasDead = true;
        const auto found = targets.find(entry->target);
        std::erase_if(found->second.entries, [&](const Ptr<Entry>& other) { return other == entry; });
        if (found->second.empty()) targets.erase(found);
    }

    void stepUpdates(float seconds) {
        // Sorts between walks only, as a sort inside one would shift the indexes. Equal priorities
        // keep the order in which they were added.
        if (std::exchange(updatesUnsorted, false))
            std::stable_sort(updates.begin(), updates.end(), [](const Ptr<Update>& a, const Ptr<Update>& b) {
                return a->priority < b->priority;
            });
        // The count is taken beforehand, so updates added during the walk wait for the next step;
        // an index stays good when the vector grows.
        for (std::size_t i = 0, count = updates.size(); i < count; ++i) {
            const Ptr<Update> update = updates[i];
            if (!update->alive) continue;
            const Ptr<Node> node = update->node;
            if (const auto passed = node->timeSince(update->madeIn, seconds)) node->update(*passed);
        }
    }

    void stepEntries(float seconds) {
        for (std::size_t i = 0, count = entries.size(); i < count; ++i) {
            const Ptr<Entry> entry = entries[i];
            if (!entry->alive) continue;
            // No value, as for a paused node, leaves the entry unstepped with what it has waited
            // so far.
            const auto passed = entry->node ? entry->node->timeSince(entry->madeIn, seconds)
                                            : Director::shared().timeSince(entry->madeIn, seconds);
            if (passed) step(*entry, *passed);
        }
    }

    // Calls at most once, however many intervals have passed, and hands over all the time since
    // the last call. With an interval and a wait of 0.1, a step of 0.35 gives one call with 0.35
    // and carries about 0.05 over, so the next is due after another 0.05.
    void step(Entry& entry, float seconds) {
        entry.elapsed += seconds;
        entry.sinceCall += seconds;
        if (entry.elapsed + kTolerance < entry.wait) return;
        // If the tolerance let the call come early, the remainder is slightly negative and the
        // next wait is longer by as much.
        entry.elapsed = entry.interval > 0 ? std::fmod(entry.elapsed - entry.wait, entry.interval) : 0;
        entry.wait = entry.interval;
        const float passed = std::exchange(entry.sinceCall, 0);
        // When the entry alone holds the target, `end` would otherwise drop the last reference
        // before the call.
        const Ptr<Ref> target = entry.target;
        // Ended before its last call, so the call-back finds the key free and may schedule it
        // again.
        if (entry.callsLeft != forever && --entry.callsLeft == 0) end(&entry);
        if (entry.call) entry.call(passed);
    }

    void sweep() {
        if (!std::exchange(hasDead, false)) return;
        // What goes may end further schedules: they must find whole lists.
        std::vector<Ptr<Entry>> gone;
        for (Ptr<Entry>& entry : entries)
            if (!entry->alive) gone.push_back(std::move(entry));
        std::erase_if(entries, [](const Ptr<Entry>& entry) { return !entry; });
        std::erase_if(updates, [](const Ptr<Update>& update) { return !update->alive; });
    }
};

Scheduler::Scheduler() : state_(std::make_unique<State>()) {}
Scheduler::~Scheduler() = default;

void Scheduler::schedule(Ref* target, Key key, Rhythm rhythm, std::function<void(float)> call) {
    if (!target) return;
    // Ending the old schedule may give up the last reference to the target.
    const Ptr<Ref> held = target;
    unschedule(target, key);
    if (rhythm.times == 0) return;

    const auto entry = make<State::Entry>();
    entry->target = target;
    entry->node = dynamic_cast<const Node*>(target);
    if (!entry->node) entry->held = target;
    entry->madeIn = Director::shared().getFrameNumber();
    entry->key = std::move(key);
    entry->call = std::move(call);
    entry->interval = rhythm.interval;
    // An interval of 2 with a first delay of 0.5 is due at 0.5, 2.5 and 4.5; a negative delay
    // stands for the interval.
    entry->wait = rhythm.firstDelay >= 0 ? rhythm.firstDelay : rhythm.interval;
    entry->callsLeft = rhythm.times;
    state_->entries.push_back(entry);
    state_->targets[target].entries.push_back(entry);
}

void Scheduler::unschedule(const Ref* target, const Key& key) {
    if (const Ptr<State::Entry> entry = state_->find(target, key)) state_->end(entry);
}

bool Scheduler::isScheduled(const Ref* target, const Key& key) const { return state_->find(target, key); }

void Scheduler::scheduleUpdate(Node* node, int priority) {
    if (!node) return;
    State::Target& target = state_->targets[node];
    // Asking again with the same priority keeps the node's place; another priority makes a new
    // record, and the old one stays in the list, dead, until the sweep.
    if (target.update && target.update->priority == priority) return;
    if (target.update) {
        target.update->alive = false;
        state_->hasDead = true;
    }
    const auto update = make<State::Update>();
    update->node = node;
    update->priority = priority;
    update->madeIn = Director::shared().getFrameNumber();
    target.update = update;
    state_->updates.push_back(update);
    state_->updatesUnsorted = true;
}

void Scheduler::unscheduleUpdate(const Node* node) {
    const auto found = state_->targets.find(node);
    if (found == state_->targets.end() || !found->second.update) return;
    found->second.update->alive = false;
    found->second.update = nullptr;
    state_->hasDead = true;
    if (found->second.empty()) state_->targets.erase(found);
}

void Scheduler::unscheduleAll(const Ref* target) {
    const auto found = state_->targets.find(target);
    if (found == state_->targets.end()) return;
    const State::Target ended = std::move(found->second);
    state_->targets.erase(found);
    state_->hasDead = true;
    if (ended.update) ended.update->alive = false;
    // All are dead before the first reference goes, since that may destroy the target and lead
    // back here.
    for (const Ptr<State::Entry>& entry : ended.entries) entry->alive = false;
    for (const Ptr<State::Entry>& entry : ended.entries) entry->held = nullptr;
}

void Scheduler::step(float seconds) {
    state_->stepUpdates(seconds);
    state_->stepEntries(seconds);
    state_->sweep();
}

}  // namespace engine
