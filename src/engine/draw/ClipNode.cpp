#include "engine/draw/ClipNode.h"

#include <GLES2/gl2.h>

namespace engine {
namespace {

// A pixel of the stencil buffer holds how many of the present clips it lies in. `depth` clips lie around this
// one, so its children show where the number is `depth` + 1.

void paint(bool colors) {
    const GLboolean on = colors ? GL_TRUE : GL_FALSE;
    glColorMask(on, on, on, on);
}

// From here on triangles count pixels up or down instead of painting them. Overlapping shapes count once.
void countPixels(int from, GLenum change) {
    paint(false);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, from, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, change);
}

void showPixels(int number) {
    paint(true);
    glStencilFunc(GL_EQUAL, number, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
}

}  // namespace

ClipNode* ClipNode::create(Node* stencil) { return engine::create<ClipNode>(stencil); }

bool ClipNode::init(Node* stencil) {
    setStencil(stencil);
    return Node::init();
}

ClipNode::~ClipNode() {
    if (stencil_ && stencil_->isRunning()) stencil_->onExit();
}

void ClipNode::setStencil(Node* stencil) {
    const Ptr<Node> old = std::exchange(stencil_, stencil);
    if (old && old->isRunning()) old->onExit();
    if (stencil && isRunning()) stencil->onEnter();
}

void ClipNode::onEnter() {
    Node::onEnter();
    if (stencil_) stencil_->onEnter();
}

void ClipNode::onExit() {
    if (stencil_) stencil_->onExit();
    Node::onExit();
}

void ClipNode::cleanup() {
    if (stencil_) stencil_->cleanup();
    Node::cleanup();
}

void ClipNode::queue(Renderer& renderer, Step step, void (*call)(Renderer&)) {
    commands_[step].call = [&renderer, call] { call(renderer); };
    renderer.addCommand(getGlobalZOrder(), &commands_[step]);
}

void ClipNode::coverAll(Renderer& renderer) const {
    const Rect all = renderer.getTarget().worldToClip.inverse().apply(Rect(-1, -1, 2, 2));
    const std::span<Vertex, 4> corners = renderer.addQuad(getGlobalZOrder(), {});
    corners[0].position = {all.minX(), all.minY()};
    corners[1].position = {all.maxX(), all.minY()};
    corners[2].position = {all.minX(), all.maxY()};
    corners[3].position = {all.maxX(), all.maxY()};
}

void ClipNode::visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) {
    if (!isVisible()) return;
    if (!stencil_) return Node::visit(renderer, parentTransform, parentFlags);

    const Transform world = parentTransform * getNodeToParentTransform();
    if (inverted_) {
        queue(renderer, kRaiseAll, [](Renderer& r) { countPixels(r.getStencilDepth(), GL_INCR); });
        coverAll(renderer);
        queue(renderer, kDrawStencil, [](Renderer& r) { countPixels(r.getStencilDepth() + 1, GL_DECR); });
    } else {
        queue(renderer, kDrawStencil, [](Renderer& r) { countPixels(r.getStencilDepth(), GL_INCR); });
    }
    stencil_->visit(renderer, world, parentFlags);

    queue(renderer, kDrawChildren, [](Renderer& r) {
        r.setStencilDepth(r.getStencilDepth() + 1);
        showPixels(r.getStencilDepth());
    });
    Node::visit(renderer, parentTransform, parentFlags);

    queue(renderer, kLowerAll, [](Renderer& r) { countPixels(r.getStencilDepth(), GL_DECR); });
    coverAll(renderer);
    queue(renderer, kLeave, [](Renderer& r) {
        r.setStencilDepth(r.getStencilDepth() - 1);
        showPixels(r.getStencilDepth());
        if (r.getStencilDepth() == 0) glDisable(GL_STENCIL_TEST);
    });
}

}  // namespace engine
