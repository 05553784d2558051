#pragma once

#include <array>

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

// Cuts its children to the shapes that a stencil node draws; inverted, to all that these leave free. Without
// a stencil nothing is cut. The stencil lives in this node's points and follows its entries and exits, but is
// no child. Clips can be nested. Pictures count with their whole rectangle.
class ClipNode : public Node {
public:
    static ClipNode* create(Node* stencil = nullptr);
    bool init(Node* stencil);
    ~ClipNode() override;

    void setStencil(Node* stencil);
    void setInverted(bool inverted) { inverted_ = inverted; }

    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    void visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) override;

private:
    using Node::init;

    enum Step { kRaiseAll, kDrawStencil, kDrawChildren, kLowerAll, kLeave, kStepCount };

    void queue(Renderer& renderer, Step step, void (*call)(Renderer&));
    void coverAll(Renderer& renderer) const;

    Ptr<Node> stencil_;
    bool inverted_ = false;
    std::array<CustomCommand, kStepCount> commands_;
};

}  // namespace engine
