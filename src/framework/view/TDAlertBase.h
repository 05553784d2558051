#pragma once

#include <functional>

#include "framework/sprite/TDSpriteFrameManager.h"
#include "framework/view/TDLayerBase.h"

namespace engine {
class Action;
class Menu;
}  // namespace engine

namespace tandrel2d {

// A modal window on a dimmed screen: takes every touch, refuses the back key while it moves, and stacks. An
// alert that pushes another is covered: it leaves the scene with its timers and comes back when the other
// pops.
class TDAlertBase : public TDLayerBase, public TDResLayer {
public:
    enum Animation : int { kNone, kPop, kFromTop, kFromLeft, kFromRight };

    bool init() override;

    std::function<void(TDAlertBase*)> willShowCallback, willDismissCallback;
    std::function<void(TDAlertBase*)> didShowCallback, didDismissCallback, didCloseCallback;

    virtual void showInNode(engine::Node* node) { showInNode(node, animation_); }
    virtual void showInNode(engine::Node* node, Animation animation);
    virtual void dismiss() { dismiss(animation_); }
    virtual void dismiss(Animation animation);
    virtual void pushAlert(TDAlertBase* alert) { pushAlert(alert, kFromRight, kFromLeft); }
    virtual void pushAlert(TDAlertBase* alert, Animation show, Animation dismiss);
    virtual void popAlert() { popAlert(kFromLeft, kFromRight); }
    virtual void popAlert(Animation show, Animation dismiss);

    virtual void setAnimation(Animation animation) { animation_ = animation; }
    virtual TDAlertBase* getParentAlert() { return parentAlert_; }
    virtual void setParentAlert(TDAlertBase* alert) { parentAlert_ = alert; }
    virtual bool isShowing() const { return showing_; }
    virtual bool isDismissing() const { return dismissing_; }

    // For subclasses.
    virtual engine::Node* getBGNode() { return nullptr; }
    void loadResources() override {}
    void unloadResources() override {}
    virtual int alertZorder() { return 2000; }
    virtual int alertTag() { return 2000; }
    virtual float alertShadowOpacity() { return 0.7f; }
    virtual float alertContainerScale() { return 1; }
    virtual engine::Vec2 alertOffset() { return {}; }  // of the container from the middle of the window
    virtual void didDismiss();
    virtual void didShow();
    virtual void didClose();
    virtual void enableTouch() { listenToTouches(swallowTouches_); }
    virtual void disableTouch() { stopListeningToTouches(); }

    bool onTouchBegan(engine::Touch*, engine::Event*) override { return true; }
    void onKeyReleased(engine::KeyCode key, engine::Event* event) override;

protected:
    TDSpriteFrameLoader spriteFrameLoader_;
    engine::Ptr<engine::ColorLayer> shadow_;
    engine::Ptr<engine::Node> container_, background_;
    engine::Ptr<engine::Menu> menu_;
    bool swallowTouches_ = true;

private:
    engine::Vec2 restingPlace();
    void lockMenu();
    void fadeShadow(float duration, bool in);
    void later(float seconds, void (TDAlertBase::*step)());
    void enterFromSide(float side);
    void leaveToSide(float side);

    Animation animation_ = kNone;
    bool showing_ = false, dismissing_ = false, covered_ = false;
    bool menuWasEnabled_ = true;
    engine::Ptr<TDAlertBase> parentAlert_;
};

}  // namespace tandrel2d
