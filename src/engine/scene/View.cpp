#include "engine/scene/View.h"

#include <algorithm>

#include "engine/platform/Window.h"

namespace engine {

View* View::create(std::string_view title) { return engine::create<View>(title); }

bool View::init(std::string_view title) {
    title_ = title;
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
    scale_ = std::min(frameSize_.width / designSize_.width, frameSize_.height / designSize_.height);
    const Size shown = designSize_ * scale_;
    viewport_ = {(frameSize_.width - shown.width) / 2, (frameSize_.height - shown.height) / 2, shown.width, shown.height};
}

Vec2 View::frameToWorld(Vec2 pixel) const {
    return Vec2{pixel.x - viewport_.x, frameSize_.height - pixel.y - viewport_.y} / scale_;
}

}  // namespace engine
