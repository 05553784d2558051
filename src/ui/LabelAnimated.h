#pragma once

#include <functional>
#include <string>

#include "engine/action/IntervalActions.h"
#include "ui/LabelExt.h"

// A text whose letters can be moved one by one. They are its only children.
class LabelAnimated : public LabelExt {
public:
    using Done = std::function<void()>;

    static LabelAnimated* createWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                                        const engine::Size& dimensions = {},
                                        HAlignment horizontal = HAlignment::Left,
                                        VAlignment vertical = VAlignment::Top);
    static LabelAnimated* createWithTTF(const engine::TTFConfig& config, const std::string& text,
                                        HAlignment horizontal = HAlignment::Left, int maxLineWidth = 0);
    static LabelAnimated* createWithLocalizationTTF(const std::string& text, float fontSize,
                                                    float maxLineWidth = 0,
                                                    HAlignment horizontal = HAlignment::Left,
                                                    VAlignment vertical = VAlignment::Top);
    using LabelExt::LabelExt;

    void setString(const std::string& text) override;

    // --- Letters; an unknown index does nothing
    void setCharScale(int index, float scale);
    void setCharOpacity(int index, float opacity);
    void setCharRotation(int index, float degrees);
    void setAllCharsScale(float scale);
    void setAllCharsOpacity(float opacity);
    void setAllCharsRotation(float degrees);
    void offsetAllCharsPositionBy(engine::Vec2 offset);

    // Each letter runs a copy of the action. When the last one has ended, `done` is called and, if `removes`
    // is set, that letter leaves.
    void runActionOnSpriteAtIndex(int index, engine::Action* action);  // the action itself
    void runActionOnAllSprites(engine::Action* action, bool removes = false, const Done& done = {});
    // The first starts at once, the last after the duration; reversed, the last one starts at once.
    void runActionOnAllSpritesSequentially(engine::Action* action, float duration, bool removes = false,
                                           const Done& done = {});
    void runActionOnAllSpritesSequentiallyReverse(engine::Action* action, float duration,
                                                  bool removes = false, const Done& done = {});
    void stopActionsOnAllSprites();

    // --- Ready-made
    void animateInTypeWriter(float duration, bool removes = false, const Done& done = {});
    void animateInFlyInFromLeft(float duration);
    void animateInFlyInFromRight(float duration);
    void animateInFlyInFromTop(float duration);
    void animateInFlyInFromBottom(float duration);
    void animateInDropFromTop(float duration);
    void animateInSwell(float duration);
    void animateSwell(float duration);
    void animateRainbow(float duration);
    void animateInRevealFromLeft(float duration);
    void animateInSpin(float duration, int turns);
    void animateInVortex(float duration, int turns) { animateInVortex(false, true, duration, turns); }
    void animateInVortex(bool removesWhenDone, bool hasGhosts, float duration, int turns);
    void animateJump(float spread, float height, float jumpDuration);
    void animateStretchElastic(float moveDuration, float returnDuration, float factor);
    void flyPastAndRemove();

private:
    void runInTurn(const engine::Action* action, float duration, bool isReversed, bool removes,
                   const Done& done);
    void flyIn(engine::Vec2 from, engine::Action* (*move)(engine::Vec2 way), float duration, bool isReversed);
    void addGhosts(float duration, int turns);
};
