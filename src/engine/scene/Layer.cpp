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
    const bool isListening = touchListener_;
    if (!isListening) touchListener_ = make<TouchListener>();
    touchListener_->swallows = swallow;
    touchListener_->multiTouch = multiTouch;
    if (isListening) return;
    touchListener_->onBegan = [this](Touch* touch, Event* event) { return beginTouch(touch, event); };
    touchListener_->onMoved = whileHeard(&Layer::onTouchMoved, false);
    touchListener_->onEnded = whileHeard(&Layer::onTouchEnded, true);
    touchListener_->onCancelled = whileHeard(&Layer::onTouchCancelled, true);
    Director::shared().events().add(touchListener_, this);
}

// Its beginning may already drop it.
bool Layer::beginTouch(Touch* touch, Event* event) {
    if (!letsTouch(*this)) return false;
    fingers_.append(touch);
    const bool isTaken = onTouchBegan(touch, event);
    if (!isTaken) fingers_.remove(touch);
    return isTaken;
}

std::function<void(Touch*, Event*)> Layer::whileHeard(TouchHandler handler, bool isLast) {
    return [this, handler, isLast](Touch* touch, Event* event) {
        if (!fingers_.contains(touch)) return;
        if (isLast) fingers_.remove(touch);
        (this->*handler)(touch, event);
    };
}

void Layer::stopListeningToTouches() {
    const Ptr<TouchListener> listener = std::exchange(touchListener_, nullptr);
    if (!listener) return;
    fingers_.clear();
    letGo();
    Director::shared().events().remove(listener);
}

void Layer::dropTouches() {
    Node::dropTouches();
    fingers_.clear();
    letGo();
}

// The listeners have gone with it: who asks for them again gets new ones.
void Layer::cleanup() {
    Node::cleanup();
    fingers_.clear();
    touchListener_ = nullptr;
    keyListener_ = nullptr;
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
