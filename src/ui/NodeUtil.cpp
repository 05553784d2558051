#include "ui/NodeUtil.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "engine/draw/TextureCache.h"
#include "framework/resolution/TDResolutionManager.h"
#include "ui/Scale9SpriteExt.h"
#include "ui/SpriteExt.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kPopIn = 0.4f, kFadeIn = 0.3f;
constexpr float kStretched = 4;  // points in the middle of a background

float scaleFor(bool fit) {
    return fit ? TDResolutionManager::sharedInstance()->getFitBackgroundNodeScale() : 1;
}

Node* holderOf(Node* picture, float scale) {
    Node* const holder = Node::create();
    holder->setContentSize(picture->getContentSize() * scale);
    picture->setAnchorPoint({0.5f, 0.5f});
    picture->setPosition(holder->getContentSize().corner() / 2);
    picture->setScale(scale);
    holder->addChild(picture);
    return holder;
}

Size shownSize(const Node& node) {
    return {node.getContentSize().width * node.getScaleX(), node.getContentSize().height * node.getScaleY()};
}

}  // namespace

// --- Pictures ---

Node* NodeUtil::createBackgroundNode(const std::string& file, bool fit) {
    return holderOf(SpriteExt::create(file), scaleFor(fit));
}

Node* NodeUtil::createBackgroundNode(const std::string& file, TDDefinitionType definition) {
    return holderOf(SpriteExt::create(file),
                    TDResolutionManager::sharedInstance()->getFitBackgroundNodeScale(definition));
}

Node* NodeUtil::createBackgroundNode(const std::string& file, const Rect& centre, const Size& size,
                                     bool fit) {
    Scale9SpriteExt* const picture = Scale9SpriteExt::createWithFile(centre, file);
    picture->setPreferredSize(size);
    return holderOf(picture, scaleFor(fit));
}

Node* NodeUtil::createBackgroundNode(const std::string& file, const Size& size, bool fit) {
    Texture* const texture = TextureCache::shared().load(file);
    const Size own = texture ? texture->getContentSize() : Size();
    const Rect centre{(own.width - kStretched) / 2, (own.height - kStretched) / 2, kStretched, kStretched};
    Scale9SpriteExt* const picture = Scale9SpriteExt::createWithTexture(texture, {Vec2{}, own}, centre);
    const float scale = scaleFor(fit);
    picture->setPreferredSize({size.width > 0 ? size.width / scale : own.width,
                               size.height > 0 ? size.height / scale : own.height});
    return holderOf(picture, scale);
}

// --- Movement and place ---

void NodeUtil::runShowAction(Node* node, float delay) {
    if (!node) return;
    const float scale = node->getScale();
    node->setScale(0);
    node->setOpacity(0);
    node->runAction(Sequence::create(
        Delay::create(delay), Together::create(Ease::create(ScaleTo::create(kPopIn, scale), ease::backOut),
                                               Ease::create(FadeTo::in(kFadeIn), ease::sineOut))));
}

Vec2 NodeUtil::convertToWorldSpace(const Node* node) {
    return node ? node->convertToWorldSpace(node->getContentSize().corner() / 2) : Vec2();
}

float NodeUtil::getRealScale(const Node* node) {
    float scale = 1;
    for (; node; node = node->getParent()) scale *= node->getScale();
    return scale;
}

// --- Rows ---

void NodeUtil::Arch(const Vector<Node*>& nodes, Vec2 centre, float radius, float angleScale, int direction) {
    if (std::abs(direction) != 1) return;
    const float side = direction;
    const Vec2 pivot = centre + Vec2{0, radius * side};
    for (Node* const node : nodes) {
        const Vec2 place = node->getPosition();
        const float angle = -(centre.x - place.x) / radius * side * angleScale;
        const float distance = place.y - pivot.y;
        node->setPosition(pivot + Vec2{-std::sin(angle) * distance, std::cos(angle) * distance});
        node->setRotation(-angle * 180 / std::numbers::pi_v<float>);
    }
}

void NodeUtil::alignChildrenVertically(Node* parent, float spacing, Vec2 anchor) {
    if (parent->getChildrenCount() == 0) return;
    Size size{0, -spacing};
    for (Node* const child : parent->getChildren()) {
        if (!child->isVisible()) continue;
        size.height += spacing;
        child->setPositionY(size.height + child->getContentSize().height / 2);
        size.height += shownSize(*child).height;
        size.width = std::max(size.width, shownSize(*child).width);
    }
    size.height = std::max(size.height, 0.0f);
    parent->setContentSize(size);
    parent->ignoreAnchorForPosition(false);
    parent->setAnchorPoint(anchor);
    for (Node* const child : parent->getChildren())
        if (child->isVisible())
            child->setPositionX(size.width * anchor.x + (0.5f - anchor.x) * child->getContentSize().width);
}

void NodeUtil::alignChildrenHorizontally(Node* parent, float spacing, Vec2 anchor) {
    if (parent->getChildrenCount() == 0) return;
    Size size{-spacing, 0};
    for (Node* const child : parent->getChildren()) {
        if (!child->isVisible()) continue;
        size.width += spacing;
        child->setPosition(Vec2{size.width, 0} + child->getContentSize().corner() / 2);
        size.width += shownSize(*child).width;
        size.height = std::max(size.height, shownSize(*child).height);
    }
    size.width = std::max(size.width, 0.0f);
    parent->setContentSize(size);
    parent->ignoreAnchorForPosition(false);
    parent->setAnchorPoint(anchor);
}

void NodeUtil::updateNodeAnchorPoint(Node* node, Vec2 anchor) {
    const Vec2 moved = anchor - node->getAnchorPoint();
    const Size size = shownSize(*node);
    node->setAnchorPoint(anchor);
    node->setPosition(node->getPosition() + Vec2{moved.x * size.width, moved.y * size.height});
}

// --- Time ---

void NodeUtil::pauseAllNodes(Node* node) {
    if (!node) return;
    node->pause();
    for (Node* const child : node->getChildren()) pauseAllNodes(child);
}

void NodeUtil::resumeAllNodes(Node* node) {
    if (!node) return;
    node->resume();
    for (Node* const child : node->getChildren()) resumeAllNodes(child);
}
