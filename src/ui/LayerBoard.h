#pragma once

#include "common/Types.h"
#include "config/SoundEffects.h"
#include "engine/menu/Menu.h"
#include "framework/sprite/TDSpriteFrameManager.h"

namespace engine {
class Scene;
}

// What every screen and every window stands on: a menu for its buttons, sheets that live as long as it does,
// touches, the back key, sounds, and the way to other scenes.
class LayerBoard : public engine::Layer {
public:
    virtual void load() {}       // sheets and other art, before the view is built
    void unload() {}             // what does not go with the layer by itself
    virtual bool createView();   // builds the menu, once
    virtual void enableLayer();  // menu and back key
    virtual void disableLayer();
    virtual void onKeyBackClicked() {}
    virtual LayerType getLayerType() const { return kLayerTypeNone; }
    bool getLayerCreated() const { return layerCreated_; }

    void enableKeyboard();
    void disableKeyboard();
    void enableTouch() { listenToTouches(); }
    void disableTouch() { stopListeningToTouches(); }

    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override { return true; }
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

    void replaceSceneWithLoading(engine::Scene* scene);
    void replaceSceneWithFade(engine::Scene* scene);
    void pushScene(engine::Scene* scene);
    void popScene();

protected:
    engine::Ptr<engine::Menu> menu_;
    engine::Ptr<engine::Node> layerContainer_;
    bool layerEnabled_ = true;  // as last set
    tandrel2d::TDSpriteFrameLoader spriteFrameLoader_;

private:
    bool layerCreated_ = false, keyboardEnabled_ = false;
};
