#pragma once

#include "engine/draw/Renderer.h"
#include "engine/scene/Layer.h"

namespace tandrel2d {

// A layer that shows nothing of its subtree outside its own rectangle. Clips inside clips do not intersect:
// each sets its own rectangle and puts the outer one back afterwards. Turned layers clip as if they were
// upright.
class TDClipLayer : public engine::Layer {
public:
    static TDClipLayer* create() { return engine::create<TDClipLayer>(); }
    static TDClipLayer* create(engine::Size size) { return engine::create<TDClipLayer>(size); }
    bool init() override;  // window size
    bool init(engine::Size size);

    void setClipToBounds(bool clip) { clipToBounds_ = clip; }
    bool getClipTopBounds() const { return clipToBounds_; }
    virtual engine::Rect getWorldClipBoundRect();  // subclasses may widen it

    void visit(engine::Renderer& renderer, const engine::Transform& parentTransform,
               uint32_t parentFlags) override;

protected:
    // The two steps around the drawing of the subtree.
    void onBeforeVisitScissor();
    void onAfterVisitScissor();

private:
    bool clipToBounds_ = true;
    engine::CustomCommand before_{[this] { onBeforeVisitScissor(); }};
    engine::CustomCommand after_{[this] { onAfterVisitScissor(); }};
    bool scissorWasEnabled_ = false;
    engine::Rect outerRect_, clipRect_;
};

}  // namespace tandrel2d
