#pragma once

#include "ui/AlertBoard.h"

class RestaurantStepCfg;
class TaskBuildStartMenuItem;

// Shows the next build step: what it brings, what will stand there, and how far the chest is.
class RestaurantTaskAlert : public AlertBoard {
public:
    static RestaurantTaskAlert* create() { return createAlert<RestaurantTaskAlert>(); }
    RestaurantTaskAlert();

    std::function<bool()> startCallback;  // true closes the window

    TaskBuildStartMenuItem* getStartMenuItem() const { return startMenuItem_; }

    bool createView() override;
    bool onTouchBegan(engine::Touch* touch, engine::Event* event) override;

private:
    void createRewards();
    void createSlotImage();
    void createProgress();
    void addDecoration(engine::Vec2 corner, engine::Vec2 offset, float scaleX, float scaleY);

    void startMenuItemAction();
    void chestMenuItemAction();
    void createChestRewardPreview();
    void showChestRewardPreview();
    void hiddenChestRewardPreview();

    const engine::Ptr<RestaurantStepCfg> step_;  // null when all is built
    engine::Ptr<TaskBuildStartMenuItem> startMenuItem_;
    engine::Ptr<engine::Node> chestPanel_;
    engine::Ptr<engine::Node> preview_;  // null until it is asked for
    bool previewShown_ = false;
};
