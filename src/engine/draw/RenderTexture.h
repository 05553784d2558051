#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/draw/Sprite.h"

namespace engine {

class CustomListener;
class Image;

// A texture that nodes are drawn into:
//     texture->begin(Color4F(0, 0, 0, 0));
//     node->visit(Director::shared().renderer(), {}, 0);
//     texture->end();
// What was drawn is in it when `end` returns. The node shows the picture with its sprite, which may carry a
// shader.
class RenderTexture : public Node {
public:
    // The size is in points; clips need the stencil buffer. Null when the card refuses it.
    static RenderTexture* create(Size size, bool depthAndStencil = true);
    RenderTexture();
    ~RenderTexture() override;
    bool init(Size size, bool depthAndStencil);

    void begin();               // keeps what is there
    void begin(Color4F clear);  // straight colour
    void end();

    // Draws its own children into itself in every visit, in place of drawing them with the scene.
    void setDrawingChildren(bool draws) { drawsChildren_ = draws; }
    void drawChildren(Renderer& renderer);

    Sprite* getSprite() const { return sprite_; }

    // Writes a PNG, or a JPEG without alpha, to a path inside the writable one when the renderer has drawn
    // next. The call comes once, with the full path, which is empty when writing failed.
    void save(std::string_view file, std::function<void(RenderTexture*, const std::string&)> call = {});

    // The contents survive a lost context in between. Called by listeners to the app's way to the background
    // and back, which a subclass may remove.
    void keepContents();
    void releaseContents();

    void updateDisplayedOpacity(uint8_t parentOpacity) override;
    void updateDisplayedColor(Color3 parentColor) override;
    void visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) override;
    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

protected:
    void stopListening();

private:
    using Node::init;

    bool attach();
    void forgetBuffers();
    bool read(Image& into);

    Ptr<Texture> texture_;
    Ptr<Sprite> sprite_;
    bool depthAndStencil_ = false, drawsChildren_ = false;
    uint32_t framebuffer_ = 0, depthStencil_ = 0;
    uint32_t context_ = 0;  // the one in which these count
    Ptr<CustomListener> toBackground_, toForeground_;
};

}  // namespace engine
