#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "common/Constants.h"
#include "ui/LayerBoard.h"
#include "ui/LocalizedLabel.h"
#include "ui/MenuItemSpriteExt.h"

class IAPTransaction;
class PositiveAlertMenuItem;
class Reward;
class UISpineAnimation;

namespace tandrel2d {
class TDEvent;
}

// What a window is before anything stands in it. Lengths are design units.
struct AlertLook {
    std::string background{};  // a picture: in its own size, or stretched to `size`
    engine::Size size{};       // without a picture: of the empty window
    std::string close{};       // frame of the close button; none, no button
    engine::Vec2 closeAt{};
    engine::Size closeBox{120, 120};    // at least so much can be touched
    float perfectHeight = 2880;         // a lower screen shrinks the window
    float scale = 1;                    // on a high enough one
    engine::Vec2 offset{};              // from the middle of the screen
    uint8_t shadow = 204;               // how dark the screen behind becomes
    std::vector<std::string> sheets{};  // loaded with the window, freed with it
};

// A sheet of paper with a close button.
AlertLook card(engine::Size size, engine::Vec2 closeAt);

// A button at the foot of a card. Without a call it closes the window.
struct Answer {
    std::string title;
    std::function<void()> call{};
};

// The base of every window. It darkens the screen, takes all touches and the back key, comes and goes with a
// movement, and can stand on another one. It holds itself until it has come and from its leaving on, and what
// it stands on until it has gone. What is added to it stands in a container that moves and shrinks with the
// window; other windows stand beside this.
class AlertBoard : public LayerBoard {
public:
    enum Animation : int { None, Pop, FromTop, FromLeft, FromRight, FromBottom };

    explicit AlertBoard(AlertLook look = {}, Animation animation = Pop);
    ~AlertBoard() override;

    using Callback = std::function<void(AlertBoard*)>;
    Callback willShowCallback, didShowCallback, willDismissCallback;
    Callback didDismissCallback;  // the window still stands
    // Lets a reward fly from this point of the world to its counter.
    std::function<void(engine::Vec2, Reward*)> collectRewardCallback;

    // --- Coming and going ---
    void showInNode(engine::Node* node, bool animated);
    void showInNode(engine::Node* node, Animation animation);
    virtual void dismiss(bool animated);
    void dismiss(Animation animation);
    void pushAlert(AlertBoard* alert);  // this one steps aside until the other is popped
    void popAlert();
    void dismissAlert() { isFromPush_ ? popAlert() : dismiss(true); }  // the usual way to close
    // Opens another window on this one; its rewards fly where this one's do. `closed` runs in the frame after
    // it has gone; until then no control answers. What can't be shown, for want of a window or because this
    // one is leaving, counts as closed.
    bool open(AlertBoard* alert, std::function<void()> closed = {});

    bool isEnabled() const { return !isHeld(); }
    bool letsTouch(const engine::Node& control) const override;
    void setKeyBackEnabled(bool enabled) { keyBackEnabled_ = enabled; }
    Animation getAnimationType() const { return animation_; }
    void setAnimationType(Animation animation) { animation_ = animation; }
    bool isDidShow() const { return didShow_; }
    bool isDidDismiss() const { return didDismiss_; }
    bool isFromPush() const { return isFromPush_; }
    bool isTestAlert() const { return isTestAlert_; }  // of the gallery: grants and saves nothing
    void setTestAlert(bool test) { isTestAlert_ = test; }

    void closeMenuItemAction(engine::Ref* sender);
    void onDiamondStorePurchaseCompleted(IAPTransaction* transaction);  // shows what was bought

    void load() override;
    bool createView() override;
    void onEnter() override;
    void onExit() override;
    void onKeyBackClicked() override;
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;

    // Into the container, but for other windows.
    void addChild(engine::Node* child) override;
    void addChild(engine::Node* child, int zOrder) override;
    void addChild(engine::Node* child, int zOrder, int tag) override;
    void addChild(engine::Node* child, int zOrder, std::string_view name) override;
    void addChildInLayer(engine::Node* child) { LayerBoard::addChild(child); }
    void addChildInLayer(engine::Node* child, int zOrder) { LayerBoard::addChild(child, zOrder); }
    void addChildInLayer(engine::Node* child, int zOrder, int tag) {
        LayerBoard::addChild(child, zOrder, tag);
    }

protected:
    // The finished window, or null: `return createAlert<StoreAlert>(offers);`
    template <class T, class... Arguments>
    static T* createAlert(Arguments&&... arguments) {
        const engine::Ptr<T> alert = engine::make<T>(std::forward<Arguments>(arguments)...);
        return alert->initAlert() ? engine::pooled(alert) : nullptr;
    }
    bool initAlert();

    bool isAtRest() const override { return !didDismiss_; }
    virtual engine::Node* createBackgroundNode();
    int alertZorder() { return 2000; }
    virtual int alertTag() { return kDefaultAlertTag; }
    SoundEffect showSoundEffect() { return kSoundAlertShow; }
    float alertContainerScale();
    virtual void listenUpdatedLanguage(tandrel2d::TDEvent* event) {}

    // A large picture of this window; its texture leaves the memory with the window.
    engine::Node* picture(const std::string& file, engine::Size size = {});
    // A skeletal animation likewise. Null without its files.
    UISpineAnimation* skeleton(int fileID);
    void updateTitleLabel(const std::string& text, bool recreate = false);

    void addAnswers(const Answer& red, const Answer& green, float y = 245);  // left and right
    PositiveAlertMenuItem* addAnswer(const Answer& green, float y = 245);    // alone in the middle

    virtual void runShowAlertAction(Animation animation);
    virtual void runDismissAlertAction(Animation animation, bool done);
    virtual void showActionDone();
    void answer();  // from now on, for a window that still moves
    void dismissActionDone();

    void hiddenShadowLayer();
    void showShadowLayer(bool animated);
    void dismissShadowLayer(bool animated);

    AlertLook look_;
    engine::Ptr<LocalizedLabel> titleLabel_;
    engine::Ptr<MenuItemSpriteExt> closeMenuItem_;
    engine::Ptr<engine::ColorLayer> shadowLayer_;

private:
    bool standsInContainer(const engine::Node* child) const;
    engine::MenuItem::Callback answering(const Answer& answer);
    void createShadowLayer();
    void createCloseButton();
    engine::Vec2 restingPlace() const;
    engine::Vec2 placeOutside(Animation animation) const;
    void moveContainer(engine::Action* movement, std::function<void()> done);

    Animation animation_;
    Hold awayHold_ = hold();  // until it has come and from its leaving on
    Hold belowHold_;
    bool keyBackEnabled_ = true;
    bool didShow_ = false, didDismiss_ = false, isFromPush_ = false, isTestAlert_ = false;
    std::vector<std::string> pictures_;
    std::vector<int> skeletons_;
};
