/*
 * Keeps the running actions grouped by node and steps them in the order in which they were
 * started. A call from inside an action may add entries or stop them at any moment, so the walks
 * go by index, and a stopped entry stays in place with a null action. Only sweep, at the end of a
 * step, removes such entries and the groups left empty. A node being destroyed has to be reported
 * through forget, since groups hold a plain pointer to it.
 */
#include "engine/action/ActionRunner.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "engine/action/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"

namespace engine {
namespace {

struct Entry {
    Ptr<Action> action;  // null once it is stopped
    uint64_t startFrame;
    bool started = false;
};

// The actions of one node, in order of their start.
struct Group {
    Node* node;  // not retained; null once it has gone
    std::vector<Entry> entries;

    // Stopped entries remain until the next sweep, so the size of the list would be too high.
    int count() const {
        return std::ranges::count_if(entries, [](const Entry& entry) { return entry.action; });
    }
};

}  // namespace

struct ActionRunner::State {
    // Each group has its own allocation, so references to it survive when a new node's group makes
    // this list grow.
    std::vector<std::unique_ptr<Group>> order;  // of the first action of each node
    std::unordered_map<const Node*, Group*> groups;

    Group* find(const Node* node) const {
        const auto found = groups.find(node);
        return found == groups.end() ? nullptr : found->second;
    }

    // Takes the action out first: its `stop` may ask for or start others.
    static void stop(Group& group, std::size_t index) {
        // An action that has not had its first step is dropped without a call of its `stop`.
        const Ptr<Action> action = std::move(group.entries[index].action);
        if (action && group.entries[index].started) action->stop();
    }

    void stepGroup(Group& group, float seconds) {
        const Ptr<Node> node = group.node;
        for (std::size_t i = 0; i < group.entries.size(); ++i) {
            const Ptr<Action> action = group.entries[i].action;
            if (!action) continue;
            // No value means that the entry's turn has not come yet; it stays for a later frame.
            const auto passed = node->timeSince(group.entries[i].startFrame, seconds);
            if (!passed) continue;
            if (!std::exchange(group.entries[i].started, true)) action->startWithTarget(node);
            action->step(*passed);
            // The step may have stopped this action already, which leaves the entry null; the
            // comparison prevents a second `stop`.
            if (group.entries[i].action == action && action->isDone()) stop(group, i);
        }
    }

    // Empty groups go only here, so that no walk is disturbed.
    void sweep() {
        std::erase_if(order, [this](std::unique_ptr<Group>& group) {
            std::erase_if(group->entries, [](const Entry& entry) { return !entry.action; });
            if (!group->entries.empty()) return false;
            // Groups of forgotten nodes are no longer in the map, and their node is null, so there
            // is no key to erase.
            if (group->node) groups.erase(group->node);
            return true;
        });
    }
};

ActionRunner::ActionRunner() : state_(std::make_unique<State>()) {}
// Defaulted here because the unique_ptr needs the complete State to delete it.
ActionRunner::~ActionRunner() = default;

void ActionRunner::run(Action* action, Node* node) {
    if (!action || !node) return;
    Group* group = state_->find(node);
    if (!group) {
        group = state_->order.emplace_back(std::make_unique<Group>(Group{node, {}})).get();
        state_->groups.emplace(node, group);
    }
    group->entries.push_back({action, Director::shared().getFrameNumber()});
}

void ActionRunner::stopByTag(const Node* node, int tag) {
    Group* group = state_->find(node);
    if (!group) return;
    for (std::size_t i = 0; i < group->entries.size(); ++i)
        if (const Action* action = group->entries[i].action; action && action->getTag() == tag)
            State::stop(*group, i);
}

void ActionRunner::stopAll(const Node* node) {
    Group* group = state_->find(node);
    if (!group) return;
    // The size is read anew each round, so an action that a `stop` starts on this node is taken
    // out as well.
    for (std::size_t i = 0; i < group->entries.size(); ++i) State::stop(*group, i);
}

void ActionRunner::forget(const Node* node) {
    stopAll(node);
    if (Group* group = state_->find(node)) group->node = nullptr;
    // A later node may get the same address and must not find this group.
    state_->groups.erase(node);
}

Action* ActionRunner::findByTag(const Node* node, int tag) const {
    if (const Group* group = state_->find(node))
        for (const Entry& entry : group->entries)
            if (entry.action && entry.action->getTag() == tag) return entry.action;
    return nullptr;
}

int ActionRunner::count(const Node* node) const {
    const Group* group = state_->find(node);
    return group ? group->count() : 0;
}

void ActionRunner::step(float seconds) {
    // By index: groups that arrive meanwhile hold only actions of this frame.
    for (std::size_t i = 0; i < state_->order.size(); ++i)
        if (Group& group = *state_->order[i]; group.node && !group.node->isPaused())
            state_->stepGroup(group, seconds);
    state_->sweep();
}

}  // namespace engine
