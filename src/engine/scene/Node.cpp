#include "engine/scene/Node.h"

#include <cmath>
#include <numbers>

#include "engine/action/Action.h"
#include "engine/action/ActionRunner.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Event.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"

namespace engine {
namespace {

Director& director() { return Director::shared(); }

uint8_t scaled(uint8_t own, uint8_t parent) { return static_cast<uint8_t>(own * parent / 255); }

uint64_t nextArrival() {
    static uint64_t last = 0;
    return ++last;
}

bool isSelfOrAncestor(const Node* candidate, const Node* node) {
    for (; node; node = node->getParent())
        if (node == candidate) return true;
    return false;
}

}  // namespace

Node::Node() = default;

Node::~Node() {
    for (Node* child : children_) child->parent_ = nullptr;
    director().actions().forget(this);
    director().scheduler().unscheduleAll(this);
    director().events().removeAll(this);
}

// --- Place and looks ---

void Node::setPosition(Vec2 position) {
    position_ = position;
    markTransformChanged();
}

Vec2 Node::getAnchorInPoints() const {
    const Size& size = getContentSize();
    return {anchorPoint_.x * size.width, anchorPoint_.y * size.height};
}

void Node::setAnchorPoint(Vec2 anchor) {
    anchorPoint_ = anchor;
    markTransformChanged();
}

void Node::ignoreAnchorForPosition(bool ignore) {
    ignoresAnchor_ = ignore;
    markTransformChanged();
}

void Node::setContentSize(const Size& size) {
    if (size == contentSize_) return;
    contentSize_ = size;
    contentSizeChanged_ = true;
    markTransformChanged();
}

void Node::setScaleX(float scale) {
    scaleX_ = scale;
    markTransformChanged();
}

void Node::setScaleY(float scale) {
    scaleY_ = scale;
    markTransformChanged();
}

void Node::setScale(float scale) {
    scaleX_ = scaleY_ = scale;
    markTransformChanged();
}

void Node::setScale(float x, float y) {
    setScaleX(x);
    setScaleY(y);
}

void Node::setRotation(float degrees) {
    rotation_ = degrees;
    markTransformChanged();
}

void Node::setVisible(bool visible) { visible_ = visible; }

bool Node::isVisibleWithAncestors() const {
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_) return false;
    return true;
}

void Node::dropTouches() {
    for (const Ptr<Node>& child : heldChildren()) child->dropTouches();
}

uint8_t Node::opacityFromParent() const {
    return parent_ && parent_->cascadeOpacity_ ? parent_->displayedOpacity_ : 255;
}

Color3 Node::colorFromParent() const {
    return parent_ && parent_->cascadeColor_ ? parent_->displayedColor_ : Color3::white;
}

void Node::setOpacity(uint8_t opacity) {
    opacity_ = opacity;
    updateDisplayedOpacity(opacityFromParent());
}

void Node::updateDisplayedOpacity(uint8_t parentOpacity) {
    displayedOpacity_ = scaled(opacity_, parentOpacity);
    if (!cascadeOpacity_) return;
    for (int i = 0; i < children_.size(); ++i) children_[i]->updateDisplayedOpacity(displayedOpacity_);
}

void Node::setCascadeOpacityEnabled(bool enabled) {
    if (enabled == cascadeOpacity_) return;
    cascadeOpacity_ = enabled;
    for (int i = 0; i < children_.size(); ++i)
        children_[i]->updateDisplayedOpacity(children_[i]->opacityFromParent());
}

void Node::setColor(Color3 color) {
    color_ = color;
    updateDisplayedColor(colorFromParent());
}

void Node::updateDisplayedColor(Color3 parentColor) {
    displayedColor_ = {scaled(color_.r, parentColor.r), scaled(color_.g, parentColor.g),
                       scaled(color_.b, parentColor.b)};
    if (!cascadeColor_) return;
    for (int i = 0; i < children_.size(); ++i) children_[i]->updateDisplayedColor(displayedColor_);
}

void Node::setCascadeColorEnabled(bool enabled) {
    if (enabled == cascadeColor_) return;
    cascadeColor_ = enabled;
    for (int i = 0; i < children_.size(); ++i)
        children_[i]->updateDisplayedColor(children_[i]->colorFromParent());
}

// --- Tree ---

void Node::addChild(Node* child) {
    if (child) attachChild(child, child->zOrder_, child->tag_, child->name_);
    else log("Node: a null child is not added");
}

void Node::addChild(Node* child, int zOrder) {
    if (child) attachChild(child, zOrder, child->tag_, child->name_);
    else log("Node: a null child is not added");
}

void Node::addChild(Node* child, int zOrder, int tag) {
    if (child) attachChild(child, zOrder, tag, child->name_);
    else log("Node: a null child is not added");
}

void Node::addChild(Node* child, int zOrder, std::string_view name) {
    if (child) attachChild(child, zOrder, child->tag_, name);
    else log("Node: a null child is not added");
}

void Node::attachChild(Node* child, int zOrder, int tag, std::string_view name) {
    if (!child || child->parent_ || isSelfOrAncestor(child, this)) {
        log("Node: a child that is null, has a parent or is one is not added");
        return;
    }
    const Ptr<Node> held = child;  // its entry may take it out again
    child->zOrder_ = zOrder;
    child->tag_ = tag;
    if (name != child->name_) child->name_ = name;
    child->arrival_ = nextArrival();
    if (!children_.empty() && children_.last()->zOrder_ > zOrder) childrenUnsorted_ = true;
    children_.append(child);
    child->parent_ = this;
    child->updateDisplayedOpacity(child->opacityFromParent());
    child->updateDisplayedColor(child->colorFromParent());
    if (running_) child->enter();
}

void Node::attachFirst(Node* child) {
    if (!child || child->parent_) return log("Node: a child that is null or has a parent is not added");
    const Ptr<Node> held = child;
    attachChild(child, child->zOrder_, child->tag_, child->name_);
    child->arrival_ = 0;
    childrenUnsorted_ = true;
}

void Node::detachChild(Node* child, bool cleanup) {
    if (!child || child->parent_ != this) return;
    const Ptr<Node> held = child;
    if (director().renderer().isDrawing()) pooled(held);  // what is queued points to it
    childWillLeave(child);
    child->exit();
    if (child->parent_ != this) return;  // its own exit has taken it out already
    if (cleanup) child->cleanup();
    if (child->parent_ != this) return;
    child->parent_ = nullptr;
    children_.remove(child);
    if (cascadeOpacity_) child->updateDisplayedOpacity(255);
    if (cascadeColor_) child->updateDisplayedColor(Color3::white);
}

Node* Node::getChildByTag(int tag) const {
    for (Node* child : children_)
        if (child->tag_ == tag) return child;
    return nullptr;
}

Node* Node::getChildByName(std::string_view name) const {
    for (Node* child : children_)
        if (child->name_ == name) return child;
    return nullptr;
}

Scene* Node::getScene() {
    Node* root = this;
    while (root->parent_) root = root->parent_;
    return dynamic_cast<Scene*>(root);
}

void Node::removeFromParent(bool cleanup) {
    if (parent_) parent_->detachChild(this, cleanup);
}

void Node::removeChild(Node* child, bool cleanup) { detachChild(child, cleanup); }

void Node::removeAllChildrenWithCleanup(bool cleanup) {
    for (const Ptr<Node>& child : heldChildren()) detachChild(child, cleanup);
}

void Node::setLocalZOrder(int zOrder) {
    if (zOrder == zOrder_) return;
    zOrder_ = zOrder;
    arrival_ = nextArrival();
    if (parent_) parent_->childrenUnsorted_ = true;
}

void Node::sortChildren() {
    if (!childrenUnsorted_) return;
    childrenUnsorted_ = false;
    children_.sort([](const Node* a, const Node* b) {
        return a->zOrder_ != b->zOrder_ ? a->zOrder_ < b->zOrder_ : a->arrival_ < b->arrival_;
    });
}

Node* Node::findInFront(const std::function<bool(const Node*)>& matches) {
    if (!visible_) return nullptr;
    sortChildren();
    const bool matched = matches(this);
    Node* front = matched ? this : nullptr;
    for (Node* child : children_) {
        if (matched && child->zOrder_ < 0) continue;  // drawn behind this node
        if (Node* found = child->findInFront(matches)) front = found;
    }
    return front;
}

// --- Life ---

std::vector<Ptr<Node>> Node::heldChildren() const {
    std::vector<Ptr<Node>> held;
    held.reserve(children_.size());
    for (Node* child : children_) held.emplace_back(child);
    return held;
}

void Node::enter() {
    if (!running_) onEnter();
}

void Node::exit() {
    if (!running_ || exiting_) return;
    exiting_ = true;
    onExit();
    exiting_ = false;
}

void Node::onEnter() {
    running_ = true;
    resume();
    for (const Ptr<Node>& child : heldChildren())
        if (running_ && child->parent_ == this) child->enter();
}

void Node::onEnterTransitionDidFinish() {
    for (const Ptr<Node>& child : heldChildren())
        if (child->parent_ == this && child->running_) child->onEnterTransitionDidFinish();
}

void Node::onExit() {
    running_ = false;
    pause();
    for (const Ptr<Node>& child : heldChildren()) child->exit();
}

void Node::cleanup() {
    stopAllActions();
    unscheduleAll();
    director().events().removeAll(this);
    for (const Ptr<Node>& child : heldChildren()) child->cleanup();
}

// --- Time ---

Action* Node::runAction(Action* action) {
    if (action) director().actions().run(action, this);
    else log("Node \"" + name_ + "\": there is no action to run");
    return action;
}

Action* Node::runAction(Action* action, int tag) {
    if (action) action->setTag(tag);
    return runAction(action);
}

void Node::stopAllActions() { director().actions().stopAll(this); }

void Node::stopActionByTag(int tag) { director().actions().stopByTag(this, tag); }
Action* Node::getActionByTag(int tag) const { return director().actions().findByTag(this, tag); }
int Node::getRunningActionCount() const { return director().actions().count(this); }

void Node::scheduleUpdate(int priority) { director().scheduler().scheduleUpdate(this, priority); }
void Node::unscheduleUpdate() { director().scheduler().unscheduleUpdate(this); }

void Node::schedule(std::string_view key, float interval, std::function<void(float)> call, int times,
                    float firstDelay) {
    director().scheduler().schedule(this, std::string(key), {interval, times, firstDelay}, std::move(call));
}

void Node::unschedule(std::string_view key) { director().scheduler().unschedule(this, std::string(key)); }

bool Node::isScheduled(std::string_view key) const {
    return director().scheduler().isScheduled(this, std::string(key));
}

void Node::scheduleMember(ScheduledMember member, float interval, std::function<void(float)> call, int times,
                          float firstDelay) {
    director().scheduler().schedule(this, member, {interval, times, firstDelay}, std::move(call));
}

void Node::unscheduleMember(ScheduledMember member) { director().scheduler().unschedule(this, member); }

bool Node::isMemberScheduled(ScheduledMember member) const {
    return director().scheduler().isScheduled(this, member);
}

void Node::unscheduleAll() { director().scheduler().unscheduleAll(this); }

void Node::pause() {
    if (paused_) return;
    paused_ = true;
    pauseFrame_ = director().getFrameNumber();
}

void Node::resume() {
    if (!running_ || !paused_) return;
    paused_ = false;
    // A node that only changed its parent within a frame has lost no time.
    const uint64_t now = director().getFrameNumber();
    if (pauseFrame_ != now) resumeFrame_ = now;
}

std::optional<float> Node::timeSince(uint64_t startFrame, float seconds) const {
    if (paused_) return std::nullopt;
    return director().timeSince(std::max(startFrame, resumeFrame_), seconds);
}

// --- Geometry ---

const Transform& Node::getNodeToParentTransform() const {
    const Vec2 anchor = getAnchorInPoints();
    if (!transformDirty_) return toParent_;
    transformDirty_ = false;

    float cosine = 1, sine = 0;
    if (rotation_ != 0) {
        const double radians = rotation_ * std::numbers::pi / 180;
        cosine = std::cos(radians);
        sine = std::sin(radians);
    }
    toParent_ = {cosine * scaleX_, -sine * scaleX_, sine * scaleY_, cosine * scaleY_, 0, 0};
    const Vec2 pivot = ignoresAnchor_ ? position_ + anchor : position_;
    const Vec2 corner = pivot - toParent_.apply(anchor);
    toParent_.tx = corner.x;
    toParent_.ty = corner.y;
    return toParent_;
}

Transform Node::getNodeToWorldTransform() const {
    Transform transform = getNodeToParentTransform();
    for (const Node* node = parent_; node; node = node->parent_)
        transform = node->getNodeToParentTransform() * transform;
    return transform;
}

Vec2 Node::convertToNodeSpaceFromAnchor(Vec2 worldPoint) const {
    const Transform inverse = getWorldToNodeTransform();
    if (inverse == Transform{0, 0, 0, 0, 0, 0}) return {};
    return inverse.apply(worldPoint) - getAnchorInPoints();
}

Vec2 Node::convertTouchToNodeSpace(const Touch* touch) const {
    return touch ? convertToNodeSpace(touch->getLocation()) : Vec2{};
}

Vec2 Node::convertTouchToNodeSpaceFromAnchor(const Touch* touch) const {
    return touch ? convertToNodeSpaceFromAnchor(touch->getLocation()) : Vec2{};
}

Rect Node::getBoundingBox() const { return getNodeToParentTransform().apply(Rect(Vec2{}, getContentSize())); }

bool Node::isHit(Vec2 worldPoint) const {
    const Transform toNode = getWorldToNodeTransform();
    const bool isFlat = toNode.a * toNode.d == toNode.b * toNode.c;
    return !isFlat && Rect({}, getContentSize()).contains(toNode.apply(worldPoint));
}

bool Node::isHit(const Touch* touch) const { return isHit(touch->getLocation()); }

// --- Drawing ---

uint32_t Node::enterVisit(const Transform& parentTransform, uint32_t parentFlags) {
    const Transform world = parentTransform * getNodeToParentTransform();
    uint32_t flags = parentFlags;
    if (world != worldTransform_) flags |= kTransformChanged;
    if (contentSizeChanged_) flags |= kContentSizeChanged;
    worldTransform_ = world;
    contentSizeChanged_ = false;
    return flags;
}

void Node::visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags) {
    if (!visible_) return;
    const uint32_t flags = enterVisit(parentTransform, parentFlags);
    const Transform world = worldTransform_;
    sortChildren();

    int i = 0;
    const auto visitNext = [&] {
        const Ptr<Node> child = children_[i++];
        child->visit(renderer, world, flags);
    };
    while (i < children_.size() && children_[i]->zOrder_ < 0) visitNext();
    draw(renderer, world, flags);
    while (i < children_.size()) visitNext();
}

}  // namespace engine
