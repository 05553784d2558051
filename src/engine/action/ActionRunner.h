#pragma once

#include <memory>

namespace engine {

class Action;
class Node;

// Steps all actions once a frame. Holds the action and its node while it steps; actions may be started,
// stopped and replaced from inside, and added ones wait for the next frame. Nodes have short forms for all of
// this.
class ActionRunner {
public:
    ActionRunner();
    ~ActionRunner();

    void run(Action* action, Node* node);
    void stopByTag(const Node* node, int tag);
    void stopAll(const Node* node);
    void forget(const Node* node);  // the node is being destroyed
    Action* findByTag(const Node* node, int tag) const;
    int count(const Node* node) const;

    void step(float seconds);

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
