#pragma once

#include "liveops/flambe/FlambeClock.h"
#include "ui/AlertBoard.h"

// Announces that the fire of flambe mode burns, and closes by itself.
class FlambeChefAlert : public AlertBoard {
public:
    static FlambeChefAlert* create(bool isRelay, int seconds) {
        return createAlert<FlambeChefAlert>(isRelay, seconds);
    }
    FlambeChefAlert(bool isRelay, int seconds);

    bool createView() override;

protected:
    void runShowAlertAction(Animation animation) override;

private:
    void updateCountdown(float seconds);
    void pop(engine::Node* node, float delay);

    const bool isRelay_;
    int secondsLeft_;
    engine::Ptr<UISpineAnimation> chef_;  // null without its files
    engine::Ptr<engine::Node> banner_, title_;
    engine::Ptr<FlambeClock> clock_;
};
