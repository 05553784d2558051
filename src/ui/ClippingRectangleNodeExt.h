/*
 * Holds a clip rectangle that callers can move or switch off, and a pair of custom commands that
 * call back into the node.
 */
#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

// Shows its children in a rectangle of its own space only. Inside another one both count.
class ClippingRectangleNodeExt : public engine::Node {
public:
    static ClippingRectangleNodeExt* create(const engine::Rect& region = {});

    void setClippingRegion(const engine::Rect& region) { region_ = region; }
    void setClippingEnabled(bool enabled) { isEnabled_ = enabled; }
    engine::Rect getWorldClipBoundRect() const;

    void visit(engine::Renderer& renderer, const engine::Transform& parentTransform,
               uint32_t parentFlags) override;

private:
    void beforeDrawing();
    void afterDrawing();

    engine::Rect region_;
    bool isEnabled_ = true;
    // Both lambdas capture this, so the node must still exist, at the same address, when the
    // commands run.
    engine::CustomCommand before_{[this] { beforeDrawing(); }}, after_{[this] { afterDrawing(); }};
    bool wasClipping_ = false;
    engine::Rect outer_;
};
