#pragma once

#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/LabelExt.h"

// A text whose letters move one by one.
class LabelAnimated : public LabelExt {
public:
    static LabelAnimated* createWithLocalizationTTF(const std::string& text, float fontSize,
                                                    float maxLineWidth, HAlignment horizontal,
                                                    VAlignment vertical);
    using LabelExt::LabelExt;

    // Shows the letters one after another, spread over the duration. A text without letters is done at once.
    void animateInTypeWriter(float duration, engine::Call* done = nullptr);
    void stopActionsOnAllSprites();
    void setAllCharsScale(float scale);

private:
    engine::Vector<engine::Node*> letters();
};
