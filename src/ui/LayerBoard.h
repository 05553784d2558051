#pragma once

#include <array>
#include <functional>
#include <memory>

#include "common/Types.h"
#include "config/SoundEffects.h"
#include "engine/menu/Menu.h"
#include "framework/sprite/TDSpriteFrameManager.h"

class VideoAdDelegate;

namespace engine {
class Scene;
}

// Keeps a screen or window quiet for as long as somebody has it. Copies are one hold; the screen may go
// before.
using Hold = std::shared_ptr<const void>;

// What every screen and every window stands on: a menu for its buttons, sheets that live as long as it does,
// touches, the back key, sounds, and the way to other scenes.
//
// It answers exactly when nobody holds it. A hold reaches its controls, whenever they were made and wherever
// they came from, but neither the windows nor the guides that stand on it.
class LayerBoard : public engine::Layer {
public:
    virtual void load() {}      // sheets and other art, before the view is built
    void unload() {}            // what does not go with the layer by itself
    virtual bool createView();  // builds the menu, once
    bool build();               // creates the view and fills it
    virtual void onKeyBackClicked() {}
    virtual LayerType getLayerType() const { return kLayerTypeNone; }
    bool getLayerCreated() const { return layerCreated_; }

    // --- Who may touch it
    enum HoldReach : int { kHoldBackKey, kHoldControls, kHoldAll };  // each takes what the one before takes
    // Gestures on its controls end at once, without effect. `kHoldControls` leaves the layer's own touches.
    Hold hold(HoldReach reach = kHoldAll);
    // This call, for later: it holds the controls until just before it runs.
    std::function<void()> holdUntil(std::function<void()> call);
    bool isHeld(HoldReach reach = kHoldControls) const;     // whether so much is taken
    bool isLeaving() const { return leaving_ != nullptr; }  // for another scene
    void holdDuring(VideoAdDelegate& video);                // from its start to its end
    bool letsTouch(const engine::Node& control) const override;
    void dropTouches() override {}  // what lies below is dropped without it

    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override { return true; }
    bool onWheel(engine::Vec2, engine::Vec2) override { return isVisibleWithAncestors(); }
    void onKeyReleased(engine::KeyCode key, engine::Event* event) override;

    // The layer takes the size of this node, which is added in its middle with a container around it.
    void setBackgroundNode(engine::Node* node);
    engine::Node* getLayerContainer() const { return layerContainer_; }

    static void preloadEffect(SoundEffect effect);
    static void unloadEffect(SoundEffect effect);
    static void playEffect(SoundEffect effect, bool loops = false);
    static void stopEffect(int audioID);
    static void delayPlayEffectCallBack(SoundEffect effect) { playEffect(effect); }
    void delayPlayEffect(SoundEffect effect, float seconds);  // lost when the layer leaves before

    // From now on nothing answers and nothing opens here.
    void replaceSceneWithLoading(engine::Scene* scene, bool isStartup = false);
    void replaceSceneWithFade(engine::Scene* scene);
    void pushScene(engine::Scene* scene);
    void popScene();

protected:
    // --- What it shows
    // Reads the records and sets what differs. Nobody calls it after a change: it runs once the view is
    // created, and then in the first frame at rest after any record has changed, also below a window.
    virtual void refresh() {}
    virtual bool isAtRest() const { return !isLeaving(); }  // else a movement shows the change

    engine::Ptr<engine::Menu> menu_;
    engine::Ptr<engine::Node> layerContainer_;
    tandrel2d::TDSpriteFrameLoader spriteFrameLoader_;

private:
    bool beginLeaving();  // false when it has begun already
    void showChanges();
    void followChanges(float);

    unsigned shownChanges_ = 0;
    bool layerCreated_ = false;
    std::array<Hold, 3> holds_;  // by their reach: each is held while others share it
    Hold leaving_, videoHold_;
};
