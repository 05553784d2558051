#pragma once

#include <initializer_list>

#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/UISpineLoader.h"

// What the movements of items on the board are made of.

// To this scale in so many seconds.
struct ScaleStep {
    float scale, seconds;
    float (*curve)(float) = engine::ease::sineInOut;
};
inline engine::IntervalAction* scales(std::initializer_list<ScaleStep> steps) {
    engine::Vector<engine::Action*> actions;
    for (const ScaleStep& step : steps)
        actions.append(engine::Ease::create(engine::ScaleTo::create(step.seconds, step.scale), step.curve));
    return engine::Sequence::create(actions);
}

// The end of many movements: from any scale a last swing to 1, which takes 0.4 s.
inline engine::IntervalAction* settle() {
    return scales({{1.2f, 0.1f}, {0.9f, 0.1f}, {1.1f, 0.1f}, {1, 0.1f, engine::ease::sineOut}});
}

inline engine::IntervalAction* glide(float seconds, engine::Vec2 target,
                                     float (*curve)(float) = engine::ease::sineOut) {
    return engine::Ease::create(engine::MoveTo::create(seconds, target), curve);
}

// An effect: plays once, rests and goes back to the loader. Answers the seconds until then.
inline float playOnce(UISpineAnimation* effect, const std::string& animation, float rest) {
    effect->setAnimation(animation, false);
    const float seconds = effect->getAnimationDuration(animation) + rest;
    effect->runAction(engine::after(
        seconds, [effect] { UISpineLoader::sharedInstance()->removeAndCacheAnimation(effect); }));
    return seconds;
}
