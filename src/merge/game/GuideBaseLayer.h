#pragma once

#include "engine/draw/ClipNode.h"
#include "engine/draw/DrawNode.h"
#include "engine/menu/Menu.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "merge/game/GuideInfoNode.h"
#include "ui/SpriteExt.h"

// The overlay of a guide: a shade with holes, a hand and an arrow that point, and a speech bubble. All places
// are its own, in points.
class GuideBaseLayer : public engine::Layer {
public:
    explicit GuideBaseLayer(float scale) : scale_(scale) {}
    ~GuideBaseLayer() override;
    bool initLayer();

    // --- Touches. What is lifted answers, whoever holds the screen below.
    bool letsTouch(const engine::Node& control) const override { return true; }
    // Those that no lifted control takes
    void enableTouch();
    void disableTouch();
    void setSwallowTouch(bool swallows);
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;
    bool onWheel(engine::Vec2, engine::Vec2) override { return swallowsTouches_; }

    // --- The shade. Its holes only show what lies there.
    void addMaskRectAt(const engine::Rect& hole);
    void cleanMask();
    void fadeInShadowLayer();
    void fadeOutShadowLayer();
    void setShowShadowLayer(bool shows) { showsShade_ = shows; }

    // --- What points
    void showHandSpriteAt(engine::Vec2 from, engine::Vec2 to);  // drags
    void showHandDoubleClick(engine::Vec2 at);                  // taps
    void hiddenHandSprite();
    void showArrowSpriteAt(engine::Vec2 at);
    void showArrowSpriteAt(engine::Vec2 at, float rotation, engine::Vec2 way);
    void hiddenArrowSprite();

    // --- The bubble
    void showGuideInfoNode();
    void hiddenGuideInfoNode();
    void moveInGuideInfoNode();
    void moveOutGuideInfoNode();

    // --- A tap anywhere, below all lifted controls
    void showTapToContinue();
    void hiddenTapToContinue();

    void addMenuItem(engine::MenuItem* item);

protected:
    virtual void tapToContinueAction(engine::Ref* sender) {}

    const float scale_;
    bool isInfoShown_ = false;
    engine::Ptr<GuideInfoNode> info_;
    engine::Ptr<engine::Menu> menu_;

private:
    engine::Menu* createMenu(int zOrder);
    void runHand(engine::Action* cycle);

    tandrel2d::TDSpriteFrameLoader sheets_;
    bool takesTouches_ = false, swallowsTouches_ = true, showsShade_ = true;
    engine::Ptr<engine::DrawNode> holes_;
    engine::Ptr<engine::ClipNode> clip_;
    engine::Ptr<engine::ColorLayer> shade_;  // these four are made when first needed
    engine::Ptr<SpriteExt> arrow_;
    engine::Ptr<engine::MenuItem> tapToContinue_;
    engine::Ptr<engine::Node> tapHint_;  // says so
    engine::Ptr<SpriteExt> hand_;
};
