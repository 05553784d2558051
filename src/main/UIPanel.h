#pragma once

#include "engine/menu/Menu.h"
#include "ui/TipNode.h"

// The buttons along one edge of a main screen. They slide out of it and back together; those at the bottom
// stay above the banner of the advertisers.
class UIPanel : public engine::Node {
public:
    enum Status : int { Shown = 1, Hidden = 2 };
    static constexpr float kSlide = 0.3f;  // seconds

    // In points. The length along the edge is the one on the screen, the other one shrinks with the fit
    // scale.
    static UIPanel* create(DirectionType direction, float width, float height, float fitScale) {
        return engine::create<UIPanel>(direction, width, height, fitScale);
    }
    bool init(DirectionType direction, float width, float height, float fitScale);

    void addMenuItem(engine::MenuItem* item);

    void showAction();
    void hiddenAction();
    void showImmediately();
    void hiddenImmediately();

    DirectionType getDirection() const { return direction_; }
    Status getUIStatus() const { return status_; }
    float getFitScale() const { return fitScale_; }
    float getBottomUIPanelPositionY() const;  // where it rests; 0 for the other edges

    bool letsTouch(const engine::Node& control) const override;  // none while it slides
    void onEnter() override;
    void onExit() override;

private:
    bool isUpright() const { return direction_ == kDirectionTop || direction_ == kDirectionBottom; }
    float shownAt() const;
    float hiddenAt() const;
    void setPlace(float place);
    void slideTo(float place);
    void followBanner();

    DirectionType direction_ = kDirectionTop;
    Status status_ = Shown;
    float fitScale_ = 1;
    engine::Ptr<engine::Menu> menu_;
};
