#include "ui/ClippingRectangleNodeExt.h"

#include <GLES2/gl2.h>

#include "engine/scene/Director.h"
#include "engine/scene/View.h"

using namespace engine;

ClippingRectangleNodeExt* ClippingRectangleNodeExt::create(const Rect& region) {
    ClippingRectangleNodeExt* const node = makePooled<ClippingRectangleNodeExt>();
    node->region_ = region;
    return node;
}

Rect ClippingRectangleNodeExt::getWorldClipBoundRect() const {
    return getNodeToWorldTransform().apply(region_);
}

void ClippingRectangleNodeExt::visit(Renderer& renderer, const Transform& parentTransform,
                                     uint32_t parentFlags) {
    if (!isVisible()) return;
    const bool clips = isEnabled_;
    if (clips) renderer.addCommand(getGlobalZOrder(), &before_);
    Node::visit(renderer, parentTransform, parentFlags);
    if (clips) renderer.addCommand(getGlobalZOrder(), &after_);
}

void ClippingRectangleNodeExt::beforeDrawing() {
    View* const view = Director::shared().getView();
    wasClipping_ = view->isScissorEnabled();
    const Rect own = getWorldClipBoundRect();
    if (!wasClipping_) {
        glEnable(GL_SCISSOR_TEST);
        return view->setScissorRect(own);
    }
    outer_ = view->getScissorRect();
    view->setScissorRect(own.intersected(outer_));
}

void ClippingRectangleNodeExt::afterDrawing() {
    if (wasClipping_) Director::shared().getView()->setScissorRect(outer_);
    else glDisable(GL_SCISSOR_TEST);
}
