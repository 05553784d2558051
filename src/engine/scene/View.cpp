/*
 * Fits the design area into the frame and converts between frame pixels, world points and the GL
 * scissor box. Both size setters end in fit, which derives the scale and viewport that
 * frameToWorld reads. The scissor calls bypass that state: they take the mapping of the current
 * render target and leave the box itself to GL.
 */
#include "engine/scene/View.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>

#include "engine/draw/Graphics.h"
#include "engine/draw/Renderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Director.h"

namespace engine {
namespace {

// Where the scene is being drawn now: the window, or a render texture.
Transform worldToPixels() { return Director::shared().renderer().getTarget().worldToPixels(); }

}  // namespace

View* View::create(std::string_view title) { return engine::create<View>(title); }

bool View::init(std::string_view title) {
    title_ = title;
    // Stays in force when there is no window or its frame has a side of 0, which setFrameSize
    // refuses.
    setFrameSize({720, 1280});
    if (Window* window = Window::current()) {
        window->setTitle(title);
        setFrameSize(window->getFrameSize());
    }
    return true;
}

void View::setFrameSize(Size pixels) {
    if (pixels.width <= 0 || pixels.height <= 0) return;
    frameSize_ = pixels;
    fit();
}

void View::setDesignSize(Size points) {
    if (points.width <= 0 || points.height <= 0) return;
    designSize_ = points;
    fit();
}

void View::fit() {
    // The smaller ratio keeps both sides inside: a 1080 x 1280 frame with the default design gives
    // min(2.25, 1.5) = 1.5, so 720 x 1280 are used and 180 pixels stay free on the left and right.
    scale_ = std::min(frameSize_.width / designSize_.width, frameSize_.height / designSize_.height);
    const Size shown = designSize_ * scale_;
    viewport_ = {(frameSize_.width - shown.width) / 2, (frameSize_.height - shown.height) / 2, shown.width,
                 shown.height};
}

Vec2 View::frameToWorld(Vec2 pixel) const {
    // Pixel y runs down and world y up, hence the flip.
    return Vec2{pixel.x - viewport_.x, frameSize_.height - pixel.y - viewport_.y} / scale_;
}

bool View::isScissorEnabled() const { return Graphics::hasContext() && glIsEnabled(GL_SCISSOR_TEST); }

Rect View::getScissorRect() const {
    if (!Graphics::hasContext()) return {};
    GLint box[4] = {};
    glGetIntegerv(GL_SCISSOR_BOX, box);
    const Rect pixels(box[0], box[1], box[2], box[3]);
    return worldToPixels().inverse().apply(pixels);
}

void View::setScissorRect(const Rect& rect) {
    if (!Graphics::hasContext()) return;
    const Rect pixels = worldToPixels().apply(rect).rounded();
    glScissor(static_cast<GLint>(pixels.x), static_cast<GLint>(pixels.y), static_cast<GLsizei>(pixels.width),
              static_cast<GLsizei>(pixels.height));
}

}  // namespace engine
