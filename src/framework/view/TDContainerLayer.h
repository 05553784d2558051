#pragma once

#include "framework/view/TDClipLayer.h"

namespace tandrel2d {

// A clipped view of a container that moves inside it. Children go into the container; those that should stay
// in place are added to the bound. The layer listens to touches itself.
class TDContainerLayer : public TDClipLayer {
public:
    void enableTouch();
    void disableTouch();
    void setSwallowTouch(bool swallow);
    bool getSwallowTouch() const { return swallowTouch_; }
    void setIsSupportMultiTouches(bool support);
    bool getIsSupportMultiTouches() const { return multiTouches_; }

    void addChildToBound(engine::Node* node);
    void addChildToBound(engine::Node* node, int zOrder);
    void addChildToBound(engine::Node* node, int zOrder, int tag);
    void addChildToBound(engine::Node* node, int zOrder, std::string_view name);
    void removeChildFromBound(engine::Node* node, bool cleanup);

    void addChild(engine::Node* child) override;
    void addChild(engine::Node* child, int zOrder) override;
    void addChild(engine::Node* child, int zOrder, int tag) override;
    void addChild(engine::Node* child, int zOrder, std::string_view name) override;
    engine::Node* getChildByTag(int tag) const override { return container->getChildByTag(tag); }
    engine::Node* getChildByName(std::string_view name) const override {
        return container->getChildByName(name);
    }
    engine::Vector<engine::Node*>& getChildren() override { return container->getChildren(); }
    const engine::Vector<engine::Node*>& getChildren() const override { return container->getChildren(); }
    int getChildrenCount() const override { return container->getChildrenCount(); }
    void removeChild(engine::Node* child, bool cleanup = true) override {
        container->removeChild(child, cleanup);
    }
    void removeAllChildren() override { container->removeAllChildren(); }
    void removeAllChildrenWithCleanup(bool cleanup) override {
        container->removeAllChildrenWithCleanup(cleanup);
    }

protected:
    bool makeContainer(engine::Size contentSize);  // the last step of an init that concerns places
    bool isParentsVisiable() const;
    bool canTake(engine::Vec2 worldPoint) const;  // visible, and there where the view clips
    // Between two places of a finger, as the container has to go: the view can be scaled.
    engine::Vec2 wayInView(engine::Vec2 from, engine::Vec2 to) const {
        return convertToNodeSpace(to) - convertToNodeSpace(from);
    }

    engine::Ptr<engine::Node> container;

private:
    void renewListener();

    bool swallowTouch_ = true, multiTouches_ = true, touchEnabled_ = false;
};

}  // namespace tandrel2d
