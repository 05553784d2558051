#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Create.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/base/Vector.h"
#include "engine/scene/Scheduler.h"

namespace engine {

class Action;
class Renderer;
class Scene;
class Touch;

// The unit of the scene graph: a place with children. Its parent owns it; actions, schedules and listeners
// that are registered for it run while it hangs in the running scene and end with its clean-up.
//
// Classes that route children into an inner container override the virtual operations on children. The
// engine's own walks never use those: they go through `children_`.
class Node : public Ref {
public:
    static constexpr int noTag = -1;

    // What `visit` is told about its parent in this frame.
    enum VisitFlags : uint32_t { kTransformChanged = 1, kContentSizeChanged = 2 };

    static Node* create() { return engine::create<Node>(); }
    Node();
    ~Node() override;
    Node(const Node&) = delete;  // a copy would share the children
    Node& operator=(const Node&) = delete;
    virtual bool init() { return true; }

    // --- Place and looks ---
    Vec2 getPosition() const { return position_; }
    float getPositionX() const { return position_.x; }
    float getPositionY() const { return position_.y; }
    float getPositionZ() const { return positionZ_; }
    virtual void setPosition(Vec2 position);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setPositionX(float x) { setPosition(Vec2{x, position_.y}); }
    void setPositionY(float y) { setPosition(Vec2{position_.x, y}); }
    void setPositionZ(float z) { positionZ_ = z; }

    Vec2 getAnchorPoint() const { return anchorPoint_; }  // in fractions of the content size
    Vec2 getAnchorInPoints() const;
    void setAnchorPoint(Vec2 anchor);
    void ignoreAnchorForPosition(bool ignore);

    const Size& getContentSize() const {
        refreshContentSize();
        return contentSize_;
    }
    virtual void setContentSize(const Size& size);

    float getScaleX() const { return scaleX_; }
    float getScaleY() const { return scaleY_; }
    float getScale() const { return scaleX_; }
    void setScaleX(float scale);
    void setScaleY(float scale);
    void setScale(float scale);
    void setScale(float x, float y);

    float getRotation() const { return rotation_; }  // degrees, clockwise on screen
    void setRotation(float degrees);

    bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible);
    bool isVisibleWithAncestors() const;

    uint8_t getOpacity() const { return opacity_; }
    uint8_t getDisplayedOpacity() const { return displayedOpacity_; }
    virtual void setOpacity(uint8_t opacity);
    virtual void updateDisplayedOpacity(uint8_t parentOpacity);
    void setCascadeOpacityEnabled(bool enabled);

    Color3 getColor() const { return color_; }
    Color3 getDisplayedColor() const { return displayedColor_; }
    virtual void setColor(Color3 color);
    virtual void updateDisplayedColor(Color3 parentColor);
    void setCascadeColorEnabled(bool enabled);

    int getTag() const { return tag_; }
    void setTag(int tag) { tag_ = tag; }
    const std::string& getName() const { return name_; }
    void setName(std::string_view name) { name_ = name; }
    Ref* getUserObject() const { return userObject_; }
    void setUserObject(Ref* object) { userObject_ = object; }

    // --- Tree ---
    // The four forms are independent of one another, so that a class may route each of them.
    virtual void addChild(Node* child);
    virtual void addChild(Node* child, int zOrder);
    virtual void addChild(Node* child, int zOrder, int tag);
    virtual void addChild(Node* child, int zOrder, std::string_view name);

    virtual Vector<Node*>& getChildren() { return children_; }
    virtual const Vector<Node*>& getChildren() const { return children_; }
    virtual int getChildrenCount() const { return children_.size(); }
    virtual Node* getChildByTag(int tag) const;
    virtual Node* getChildByName(std::string_view name) const;

    Node* getParent() const { return parent_; }
    Scene* getScene();
    virtual void removeFromParent(bool cleanup = true);  // the real one, also out of a routed container
    virtual void removeChild(Node* child, bool cleanup = true);
    virtual void removeAllChildren() { removeAllChildrenWithCleanup(true); }
    virtual void removeAllChildrenWithCleanup(bool cleanup);

    int getLocalZOrder() const { return zOrder_; }
    void setLocalZOrder(int zOrder);  // the node becomes the last of its new group
    float getGlobalZOrder() const { return globalZOrder_; }
    void setGlobalZOrder(float zOrder) { globalZOrder_ = zOrder; }
    void sortChildren();  // before drawing and before a touch is dispatched, never during a walk by index
    // Of the visible nodes from here on that match, the one drawn last; null when none does.
    Node* findInFront(const std::function<bool(const Node*)>& matches);

    // --- Touches ---
    // Whether a touch that begins now may reach this control, which stands here or below. The question goes
    // up the tree until a node decides; by itself none does.
    virtual bool letsTouch(const Node& control) const { return !parent_ || parent_->letsTouch(control); }
    // Ends the gestures of all controls here and below, without effect.
    virtual void dropTouches();
    // The mouse wheel turned, or two fingers moved on a touch pad: so many notches to the right and up, also
    // parts of one, with the pointer at this place in the world. Those who listen to touches are asked, the
    // foremost first, until one answers that it keeps the turn from all behind.
    virtual bool onWheel(Vec2 place, Vec2 notches) { return false; }

    // --- Life ---
    bool isRunning() const { return running_; }
    virtual void onEnter();  // overrides call the base first
    virtual void onEnterTransitionDidFinish();
    virtual void onExit();   // overrides call the base last
    virtual void cleanup();  // ends all actions and schedules of the subtree

    // --- Time ---
    Action* runAction(Action* action);  // answers the action
    Action* runAction(Action* action, int tag);
    void stopAllActions();
    void stopActionByTag(int tag);  // all of that tag
    Action* getActionByTag(int tag) const;
    int getRunningActionCount() const;

    virtual void update(float seconds) {}   // every frame after scheduleUpdate
    void scheduleUpdate(int priority = 0);  // lower priorities run first
    void unscheduleUpdate();

    // Under a text key, or as one of the node's own functions: `schedule(&Clock::tick, 1.0f)`. Scheduling
    // under an identity that is in use replaces it and times it anew.
    void schedule(std::string_view key, float interval, std::function<void(float)> call,
                  int times = Scheduler::forever, float firstDelay = Scheduler::afterInterval);
    void scheduleOnce(std::string_view key, float delay, std::function<void(float)> call) {
        schedule(key, 0, std::move(call), 1, delay);
    }
    void unschedule(std::string_view key);
    bool isScheduled(std::string_view key) const;

    template <class T>
    void schedule(void (T::*member)(float), float interval, int times = Scheduler::forever,
                  float firstDelay = Scheduler::afterInterval) {
        T* self = static_cast<T*>(this);
        scheduleMember(
            ScheduledMember(member), interval, [self, member](float s) { (self->*member)(s); }, times,
            firstDelay);
    }
    template <class T>
    void scheduleOnce(void (T::*member)(float), float delay) {
        schedule(member, 0, 1, delay);
    }
    template <class T>
    void unschedule(void (T::*member)(float)) {
        unscheduleMember(ScheduledMember(member));
    }
    template <class T>
    bool isScheduled(void (T::*member)(float)) const {
        return isMemberScheduled(ScheduledMember(member));
    }
    void unscheduleAll();

    // Actions and schedules of this node alone; touches are still heard. Off the scene it is always paused.
    void pause();
    void resume();
    bool isPaused() const { return paused_; }
    // The director's rule of the same name for something that this node runs; nothing while it is paused.
    // What went on after a pause counts as started anew.
    std::optional<float> timeSince(uint64_t startFrame, float seconds) const;

    // --- Geometry ---
    const Transform& getNodeToParentTransform() const;
    Transform getNodeToWorldTransform() const;
    Transform getWorldToNodeTransform() const { return getNodeToWorldTransform().inverse(); }
    Vec2 convertToWorldSpace(Vec2 nodePoint) const { return getNodeToWorldTransform().apply(nodePoint); }
    Vec2 convertToNodeSpace(Vec2 worldPoint) const { return getWorldToNodeTransform().apply(worldPoint); }
    // Measured from the anchor in place of the lower left corner.
    Vec2 convertToWorldSpaceFromAnchor(Vec2 nodePoint) const {
        return convertToWorldSpace(nodePoint + getAnchorInPoints());
    }
    Vec2 convertToNodeSpaceFromAnchor(Vec2 worldPoint) const;
    Vec2 convertTouchToNodeSpace(const Touch* touch) const;
    Vec2 convertTouchToNodeSpaceFromAnchor(const Touch* touch) const;
    Rect getBoundingBox() const;        // in the parent's space
    bool isHit(Vec2 worldPoint) const;  // a node scaled to nothing never is
    bool isHit(const Touch* touch) const;

    // --- Drawing ---
    virtual void visit(Renderer& renderer, const Transform& parentTransform, uint32_t parentFlags);
    // `transform` leads to the world.
    virtual void draw(Renderer& renderer, const Transform& transform, uint32_t flags) {}

protected:
    // The real tree, for walks that must not be routed.
    Vector<Node*> children_;

    // Add to and take from this very node, past any routing.
    void attachChild(Node* child, int zOrder, int tag, std::string_view name);
    void attachFirst(Node* child);  // the first among children of its z-order
    void detachChild(Node* child, bool cleanup);
    virtual void childWillLeave(Node* child) {}

    // For classes whose size is computed when it is asked for (labels).
    virtual void refreshContentSize() const {}
    void markTransformChanged() { transformDirty_ = true; }
    // Computes the world transform of this visit and its flags; for overrides of `visit`.
    uint32_t enterVisit(const Transform& parentTransform, uint32_t parentFlags);
    const Transform& visitTransform() const { return worldTransform_; }

private:
    friend class Director;
    friend class EventDispatcher;
    friend class TransitionScene;

    // The one way in and out of the running tree: each step happens once, whatever the overrides do.
    void enter();
    void exit();
    std::vector<Ptr<Node>> heldChildren() const;
    void scheduleMember(ScheduledMember member, float interval, std::function<void(float)> call, int times,
                        float firstDelay);
    void unscheduleMember(ScheduledMember member);
    bool isMemberScheduled(ScheduledMember member) const;
    uint8_t opacityFromParent() const;
    Color3 colorFromParent() const;

    Node* parent_ = nullptr;
    Vec2 position_;
    float positionZ_ = 0;
    Vec2 anchorPoint_;
    Size contentSize_;
    float scaleX_ = 1, scaleY_ = 1;
    float rotation_ = 0;
    int zOrder_ = 0;
    uint64_t arrival_ = 0;    // tells the order of adding among equal z-orders
    uint32_t drawOrder_ = 0;  // as of the last touch or key
    float globalZOrder_ = 0;
    int tag_ = noTag;
    uint8_t opacity_ = 255, displayedOpacity_ = 255;
    Color3 color_, displayedColor_;
    bool visible_ = true;
    bool ignoresAnchor_ = false;
    bool cascadeOpacity_ = true, cascadeColor_ = false;
    bool running_ = false, exiting_ = false;
    bool paused_ = true;
    bool hasListeners_ = false;  // or had some: most nodes never do
    uint64_t pauseFrame_ = 0, resumeFrame_ = 0;
    bool childrenUnsorted_ = false;
    mutable bool transformDirty_ = true;
    bool contentSizeChanged_ = true;
    mutable Transform toParent_;
    Transform worldTransform_;
    std::string name_;
    Ptr<Ref> userObject_;
};

}  // namespace engine
