#pragma once

#include "engine/draw/RenderTexture.h"

// Takes a blurred picture of its children when it is first drawn, and shows that from then on.
class BlurNode : public engine::RenderTexture {
public:
    static BlurNode* create() { return engine::create<BlurNode>(); }  // of window size
    bool init() override;

    void setBlurInfo(float radius, float sigma);  // a change takes a new picture

    void visit(engine::Renderer& renderer, const engine::Transform& parentTransform,
               uint32_t parentFlags) override;

private:
    void capture(engine::Renderer& renderer);

    float radius_ = 10, sigma_ = 3.5f;
    bool isCaptured_ = false;
    float reduction_ = 1;  // weak devices blur a smaller picture
    engine::Ptr<engine::RenderTexture> snapshot_;
};
