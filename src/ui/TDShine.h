#pragma once

#include "engine/action/Action.h"
#include "ui/TDShaders.h"

// Runs a band of light across a picture, from its upper left to its lower right corner.
class TDShine : public engine::IntervalAction {
public:
    // The colours of the band's start, middle and end, and where these lie along its way.
    static TDShine* create(float duration, engine::Color4 first, engine::Color4 middle, engine::Color4 last,
                           engine::Vec3 positions);
    bool initWithColors(float duration, engine::Color4 first, engine::Color4 middle, engine::Color4 last,
                        engine::Vec3 positions);
    void updatePositions(engine::Vec2 from, engine::Vec2 to);  // in fractions of the picture

    void startWithTarget(engine::Node* target) override;
    void update(float progress) override;
    void stop() override;

private:
    TDShaders::Shine shine_;
    engine::Vec2 from_{0, 1}, to_{1, 0};
    engine::Ptr<engine::Program> before_;  // of the picture
    engine::Ptr<engine::ProgramState> state_;
};
