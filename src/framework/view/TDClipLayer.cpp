#include "framework/view/TDClipLayer.h"

#include <GLES2/gl2.h>

#include "engine/scene/Director.h"
#include "engine/scene/View.h"

namespace tandrel2d {

using engine::Director;

bool TDClipLayer::init() { return init(Director::shared().getWinSize()); }

bool TDClipLayer::init(engine::Size size) {
    if (!Layer::init()) return false;
    setContentSize(size);
    return true;
}

void TDClipLayer::visit(engine::Renderer& renderer, const engine::Transform& parentTransform,
                        uint32_t parentFlags) {
    if (!isVisible()) return;
    const bool clip = clipToBounds_;
    if (clip) renderer.addCommand(getGlobalZOrder(), &before_);
    Layer::visit(renderer, parentTransform, parentFlags);
    if (clip) renderer.addCommand(getGlobalZOrder(), &after_);
}

void TDClipLayer::onBeforeVisitScissor() {
    engine::View* view = Director::shared().getView();
    if (!clipToBounds_ || !view) return;
    scissorWasEnabled_ = view->isScissorEnabled();
    if (!scissorWasEnabled_) glEnable(GL_SCISSOR_TEST);
    clipRect_ = getWorldClipBoundRect();
    outerRect_ = view->getScissorRect();
    if (clipRect_ != outerRect_) view->setScissorRect(clipRect_);
}

void TDClipLayer::onAfterVisitScissor() {
    engine::View* view = Director::shared().getView();
    if (!clipToBounds_ || !view) return;
    if (!scissorWasEnabled_) glDisable(GL_SCISSOR_TEST);
    else if (outerRect_ != clipRect_) view->setScissorRect(outerRect_);
}

engine::Rect TDClipLayer::getWorldClipBoundRect() {
    float scaleX = 1, scaleY = 1;
    for (const Node* node = this; node; node = node->getParent()) {
        scaleX *= node->getScaleX();
        scaleY *= node->getScaleY();
    }
    const engine::Size size = getContentSize();
    return {convertToWorldSpace({0, 0}), {size.width * scaleX, size.height * scaleY}};
}

}  // namespace tandrel2d
