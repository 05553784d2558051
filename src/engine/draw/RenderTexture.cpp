/*
 * Draws nodes into a texture through a framebuffer and shows the result with a sprite. Drawing
 * goes between begin, which opens a target on the renderer, and end, which sends out what was
 * queued for it and returns to the target before. The framebuffer counts in one GL context only,
 * so attach makes it when it is first needed there. Around a stay in the background, keepContents
 * copies the pixels into memory as the texture's refill, and releaseContents drops that copy
 * again.
 */
#include "engine/draw/RenderTexture.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>

#include <cmath>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Image.h"
#include "engine/files/Files.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"

namespace engine {

RenderTexture* RenderTexture::create(Size size, bool depthAndStencil) {
    return engine::create<RenderTexture>(size, depthAndStencil);
}

RenderTexture::RenderTexture()
    : toBackground_(make<CustomListener>(kEventComeToBackground, [this](Event*) { keepContents(); })),
      toForeground_(make<CustomListener>(kEventComeToForeground, [this](Event*) { releaseContents(); })) {
    Director::shared().events().add(toBackground_);
    Director::shared().events().add(toForeground_);
}

RenderTexture::~RenderTexture() {
    // The listeners hold a bare pointer to this node, so they must be gone before it is.
    stopListening();
    forgetBuffers();
}

// Exchanging each member for null makes a second call do nothing; a subclass may call this early,
// and the destructor calls it again.
void RenderTexture::stopListening() {
    for (Ptr<CustomListener>* listener : {&toBackground_, &toForeground_})
        if (const Ptr<CustomListener> held = std::exchange(*listener, nullptr))
            Director::shared().events().remove(held);
}

bool RenderTexture::init(Size size, bool depthAndStencil) {
    if (!Node::init()) return false;
    const float scale = Director::shared().getContentScaleFactor();
    const Ptr<Texture> texture = make<Texture>();
    // Points become whole pixels: 50 points at scale 2 are 100. A refusal here leaves the former
    // texture and buffers in place.
    if (!texture->init(std::lround(size.width * scale), std::lround(size.height * scale))) return false;
    // With the old framebuffer still known, attach would find it valid and leave it tied to the
    // old texture.
    forgetBuffers();
    texture_ = texture;
    depthAndStencil_ = depthAndStencil;
    // Without a context the buffers wait for the first begin or read that has one.
    if (Graphics::hasContext() && !attach()) return false;

    setContentSize(size);
    sprite_ = Sprite::createWithTexture(texture_);
    sprite_->setAnchorPoint({});
    sprite_->setContentSize(size);
    return true;
}

void RenderTexture::forgetBuffers() {
    // Names from a lost context may belong to other buffers in the present one, so they are
    // dropped without deleting.
    if (framebuffer_ && context_ == Graphics::context()) {
        glDeleteFramebuffers(1, &framebuffer_);
        if (depthStencil_) glDeleteRenderbuffers(1, &depthStencil_);
    }
    framebuffer_ = depthStencil_ = 0;
}

// Makes the buffers of this context when there are none yet.
bool RenderTexture::attach() {
    if (framebuffer_ && context_ == Graphics::context()) return true;
    context_ = Graphics::context();
    // Binding comes before getHandle, since it renews a texture whose context is gone.
    texture_->bind();
    // This may run while another target is bound, so that one is put back at the end.
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture_->getHandle(), 0);
    depthStencil_ = 0;
    if (depthAndStencil_) {
        glGenRenderbuffers(1, &depthStencil_);
        glBindRenderbuffer(GL_RENDERBUFFER, depthStencil_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8_OES, texture_->getPixelsWide(),
                              texture_->getPixelsHigh());
        for (const GLenum use : {GL_DEPTH_ATTACHMENT, GL_STENCIL_ATTACHMENT})
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, use, GL_RENDERBUFFER, depthStencil_);
    }
    // Has to be asked before the old binding returns, because the answer is about the bound
    // framebuffer.
    const bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
    if (!complete) log("The card cannot draw into a texture");
    return complete;
}

// In a size of 200 by 100, the point (0, 0) goes to (-1, 1) in clip space and (200, 100) goes to
// (1, -1).
void RenderTexture::begin() {
    const bool ready = Graphics::hasContext() && attach();
    const Size size = getContentSize();
    // Upside down, so that the texture's first row is the upper one as in every other.
    const Transform worldToClip{2 / size.width, 0, 0, -2 / size.height, -1, 1};
    const Rect all(0, 0, texture_->getPixelsWide(), texture_->getPixelsHigh());
    // Opened even without buffers, so that end finds its level to close.
    Director::shared().renderer().beginTarget({ready ? framebuffer_ : 0, all, worldToClip});
    if (!ready) return;
    // Follows beginTarget, which binds the framebuffer and turns off the scissor test that would
    // limit the clearing. Colour is left alone.
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void RenderTexture::begin(Color4F clear) {
    begin();
    if (!Graphics::hasContext()) return;
    // The texture holds premultiplied colour: straight (1, 0.5, 0, 0.5) is cleared to (0.5, 0.25,
    // 0, 0.5).
    glClearColor(clear.r * clear.a, clear.g * clear.a, clear.b * clear.a, clear.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void RenderTexture::end() { Director::shared().renderer().endTarget(); }

void RenderTexture::drawChildren(Renderer& renderer) {
    begin(Color4F(0, 0, 0, 0));
    sortChildren();
    for (int i = 0; i < children_.size(); ++i) {
        // Holds the child during its visit, even if it is removed meanwhile; the loop asks for the
        // size anew each time.
        const Ptr<Node> child = children_[i];
        child->visit(renderer, {}, kTransformChanged);
    }
    end();
}

void RenderTexture::visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) {
    if (!drawsChildren_) return Node::visit(renderer, parentTransform, parentFlags);
    if (!isVisible()) return;
    const uint32_t flags = enterVisit(parentTransform, parentFlags);
    // The children's target is opened and finished in here, so the texture is complete before the
    // sprite is drawn with the scene.
    drawChildren(renderer);
    draw(renderer, visitTransform(), flags);
}

void RenderTexture::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    sprite_->visit(renderer, transform, flags);
}

void RenderTexture::updateDisplayedOpacity(uint8_t parentOpacity) {
    Node::updateDisplayedOpacity(parentOpacity);
    if (sprite_) sprite_->updateDisplayedOpacity(getDisplayedOpacity());
}

void RenderTexture::updateDisplayedColor(Color3 parentColor) {
    Node::updateDisplayedColor(parentColor);
    if (sprite_) sprite_->updateDisplayedColor(getDisplayedColor());
}

bool RenderTexture::read(Image& into) {
    if (!Graphics::hasContext() || !attach() ||
        !into.init(texture_->getPixelsWide(), texture_->getPixelsHigh()))
        return false;
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    // Reading starts at the framebuffer's lowest row, which begin's matrix has made the picture's
    // upper one, so nothing needs turning over.
    glReadPixels(0, 0, into.getWidth(), into.getHeight(), GL_RGBA, GL_UNSIGNED_BYTE, into.pixels().data());
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
    return true;
}

void RenderTexture::save(std::string_view file,
                         std::function<void(RenderTexture*, const std::string&)> call) {
    // The call runs later, so it holds a reference to this node and its own copy of the full path.
    Director::shared().renderer().callAfterDrawing([self = Ptr<RenderTexture>(this),
                                                    path = Files::shared().writablePath() + std::string(file),
                                                    call = std::move(call)] {
        Image image;
        const bool written = self->read(image) && image.save(path);
        if (!written) log("Picture not written: " + path);
        if (call) call(self, written ? path : "");
    });
}

void RenderTexture::keepContents() {
    auto image = std::make_shared<Image>();
    if (!read(*image)) return;
    // The refill shares the image and not this node, so the two do not keep each other alive. The
    // copy takes four bytes a pixel, 4 MB for 1024 by 1024.
    texture_->setRefill([image](Texture& texture) {
        texture.write(0, 0, image->getWidth(), image->getHeight(), image->pixels());
    });
}

void RenderTexture::releaseContents() {
    // Must come before the refill is dropped, or a texture from a lost context would have nothing
    // to be filled from.
    if (Graphics::hasContext()) texture_->bind();  // fills it again when its context is gone
    texture_->setRefill({});
}

}  // namespace engine
