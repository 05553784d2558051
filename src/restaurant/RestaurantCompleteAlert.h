#pragma once

#include "ui/AlertBoard.h"

// A restaurant is finished. A tap anywhere goes on.
class RestaurantCompleteAlert : public AlertBoard {
public:
    static constexpr int kTag = 8890;

    static RestaurantCompleteAlert* create() { return createAlert<RestaurantCompleteAlert>(); }
    RestaurantCompleteAlert();

    bool createView() override;
    void onTouchEnded(engine::Touch* touch, engine::Event* event) override;

protected:
    int alertTag() override { return kTag; }
    void runShowAlertAction(Animation animation) override;
    void runDismissAlertAction(Animation animation, bool done) override;
    void showActionDone() override;

private:
    void runCompletedAnimation();
    void dropIn(engine::Node* node);
    void flyOut(engine::Node* node);

    bool closesOnTouch_ = false;
    engine::Ptr<engine::Node> content_;
    engine::Ptr<engine::Node> tapBackground_, tapLabel_;
    engine::Ptr<UISpineAnimation> celebration_;  // null without its files
};
