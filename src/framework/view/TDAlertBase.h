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

    void showInNode(engine::Node* node) { showInNode(node, animation_); }
    void showInNode(engine::Node* node, Animation animation);
    void dismiss() { dismiss(animation_); }
    void dismiss(Animation animation);
    void pushAlert(TDAlertBase* alert) { pushAlert(alert, kFromRight, kFromLeft); }
    void pushAlert(TDAlertBase* alert, Animation show, Animation dismiss);
    void popAlert() { popAlert(kFromLeft, kFromRight); }
    void popAlert(Animation show, Animation dismiss);

    void setAnimation(Animation animation) { animation_ = animation; }
    TDAlertBase* getParentAlert() const { return parentAlert_; }
    void setParentAlert(TDAlertBase* alert) { parentAlert_ = alert; }
    bool isShowing() const { return showing_; }
    bool isDismissing() const { return dismissing_; }

    bool onTouchBegan(engine::Touch*, engine::Event*) override { return true; }
    bool onWheel(engine::Vec2, engine::Vec2) override { return true; }
    void onKeyReleased(engine::KeyCode key, engine::Event* event) override;

protected:
    virtual engine::Node* getBGNode() { return nullptr; }  // the window's background
    void loadResources() override {}
    void unloadResources() override {}

    int alertZorder() const { return 2000; }
    int alertTag() const { return 2000; }
    float alertShadowOpacity() const { return 0.7f; }
    float alertContainerScale() const { return 1; }
    engine::Vec2 alertOffset() const { return {}; }  // of the container from the middle of the window
    void didDismiss();
    void didShow();
    void didClose();
    void enableTouch() { listenToTouches(swallowTouches_); }
    void disableTouch() { stopListeningToTouches(); }

    TDSpriteFrameLoader spriteFrameLoader_;
    engine::Ptr<engine::ColorLayer> shadow_;
    engine::Ptr<engine::Node> container_, background_;
    engine::Ptr<engine::Menu> menu_;
    bool swallowTouches_ = true;

private:
    engine::Vec2 restingPlace() const;
    void lockMenu();
    void fadeShadow(float duration, bool in);
    void enterFromSide(float side);
    void leaveToSide(float side);

    Animation animation_ = kNone;
    bool showing_ = false, dismissing_ = false, covered_ = false;
    bool menuWasEnabled_ = true;
    engine::Ptr<TDAlertBase> parentAlert_;
};

}  // namespace tandrel2d
