#include "engine/scene/Layer.h"

#include "engine/base/Create.h"
#include "engine/draw/Renderer.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"

namespace engine {

Layer::Layer() {
    ignoreAnchorForPosition(true);
    setAnchorPoint({0.5f, 0.5f});
}

bool Layer::init() {
    setContentSize(Director::shared().getWinSize());
    return Node::init();
}

void Layer::listenToTouches(bool swallow, bool multiTouch) {
    stopListeningToTouches();
    touchListener_ = make<TouchListener>();
    touchListener_->swallows = swallow;
    touchListener_->multiTouch = multiTouch;
    touchListener_->onBegan = [this](Touch* touch, Event* event) { return onTouchBegan(touch, event); };
    touchListener_->onMoved = [this](Touch* touch, Event* event) { onTouchMoved(touch, event); };
    touchListener_->onEnded = [this](Touch* touch, Event* event) { onTouchEnded(touch, event); };
    touchListener_->onCancelled = [this](Touch* touch, Event* event) { onTouchCancelled(touch, event); };
    Director::shared().events().add(touchListener_, this);
}

void Layer::stopListeningToTouches() {
    if (const Ptr<TouchListener> listener = std::exchange(touchListener_, nullptr))
        Director::shared().events().remove(listener);
}

void Layer::listenToKeys() {
    stopListeningToKeys();
    keyListener_ = make<KeyListener>();
    keyListener_->onPressed = [this](KeyCode key, Event* event) { onKeyPressed(key, event); };
    keyListener_->onReleased = [this](KeyCode key, Event* event) { onKeyReleased(key, event); };
    Director::shared().events().add(keyListener_, this);
}

void Layer::stopListeningToKeys() {
    if (const Ptr<KeyListener> listener = std::exchange(keyListener_, nullptr))
        Director::shared().events().remove(listener);
}

bool ColorLayer::init(Color4 color) { return init(color, Director::shared().getWinSize()); }

bool ColorLayer::init(Color4 color, Size size) {
    if (!Layer::init()) return false;
    setContentSize(size);
    setColor(color.rgb());
    setOpacity(color.a);
    return true;
}

void ColorLayer::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    const Size size = getContentSize();
    if (getDisplayedOpacity() == 0 || size.width == 0 || size.height == 0) return;
    const Color4 color = premultiplied(getDisplayedColor(), getDisplayedOpacity());
    const std::span<Vertex, 4> corners = renderer.addQuad(getGlobalZOrder(), Material{});
    corners[0] = {transform.apply(Vec2{}), {}, color};
    corners[1] = {transform.apply(Vec2{size.width, 0}), {}, color};
    corners[2] = {transform.apply(Vec2{0, size.height}), {}, color};
    corners[3] = {transform.apply(size.corner()), {}, color};
}

}  // namespace engine
