#include "framework/view/TDContainerLayer.h"

#include <utility>

namespace tandrel2d {

using engine::Node;

bool TDContainerLayer::makeContainer(engine::Size contentSize) {
    container = Node::create();
    if (!container) return false;
    container->setContentSize(contentSize);
    TDClipLayer::addChild(container);
    setAnchorPoint({0, 0});
    ignoreAnchorForPosition(false);
    return true;
}

// --- Touches ---

void TDContainerLayer::enableTouch() {
    if (!std::exchange(touchEnabled_, true)) listenToTouches(swallowTouch_, multiTouches_);
}

void TDContainerLayer::disableTouch() {
    if (std::exchange(touchEnabled_, false)) stopListeningToTouches();
}

void TDContainerLayer::renewListener() {
    if (!touchEnabled_) return;
    disableTouch();
    enableTouch();
}

void TDContainerLayer::setSwallowTouch(bool swallow) {
    if (std::exchange(swallowTouch_, swallow) != swallow) renewListener();
}

void TDContainerLayer::setIsSupportMultiTouches(bool support) {
    if (std::exchange(multiTouches_, support) != support) renewListener();
}

bool TDContainerLayer::isParentsVisiable() const {
    return !getParent() || getParent()->isVisibleWithAncestors();
}

bool TDContainerLayer::canTake(engine::Vec2 worldPoint) const {
    if (!isVisible() || !isParentsVisiable()) return false;
    return !getClipTopBounds() || isHit(worldPoint);
}

// --- Children ---

void TDContainerLayer::addChild(Node* child) { container->addChild(child); }
void TDContainerLayer::addChild(Node* child, int zOrder) { container->addChild(child, zOrder); }
void TDContainerLayer::addChild(Node* child, int zOrder, int tag) { container->addChild(child, zOrder, tag); }
void TDContainerLayer::addChild(Node* child, int zOrder, std::string_view name) {
    container->addChild(child, zOrder, name);
}

void TDContainerLayer::addChildToBound(Node* node) { TDClipLayer::addChild(node); }
void TDContainerLayer::addChildToBound(Node* node, int zOrder) { TDClipLayer::addChild(node, zOrder); }
void TDContainerLayer::addChildToBound(Node* node, int zOrder, int tag) {
    TDClipLayer::addChild(node, zOrder, tag);
}
void TDContainerLayer::addChildToBound(Node* node, int zOrder, std::string_view name) {
    TDClipLayer::addChild(node, zOrder, name);
}
void TDContainerLayer::removeChildFromBound(Node* node, bool cleanup) {
    TDClipLayer::removeChild(node, cleanup);
}

}  // namespace tandrel2d
