#pragma once

#include <functional>

#include "engine/action/Action.h"

namespace engine {

// Curves from 0 to 1 that bend the time of an action. Between the ends some swing below 0 or above 1.
namespace ease {

float sineIn(float t);
float sineOut(float t);
float sineInOut(float t);
float exponentialIn(float t);
float exponentialOut(float t);
float exponentialInOut(float t);
float cubicIn(float t);
float backIn(float t);
float backOut(float t);
float backInOut(float t);
float bounceOut(float t);

using Curve = std::function<float(float)>;
Curve in(float rate);
Curve inOut(float rate);
Curve elasticOut(float period = 0.3f);

}  // namespace ease

// Wraps any interval action, also a whole sequence: `Ease::create(action, ease::sineOut)`.
class Ease : public IntervalAction {
public:
    static Ease* create(IntervalAction* action, ease::Curve curve) {
        return engine::create<Ease>(action, std::move(curve));
    }
    bool init(IntervalAction* action, ease::Curve curve);  // false for an endless action

    void startWithTarget(Node* target) override;
    void update(float progress) override;
    void stop() override;
    Ease* clone() const override;
    Ease* reverse() const override;

private:
    Ptr<IntervalAction> action_;
    ease::Curve curve_;
};

}  // namespace engine
