#pragma once

#include "ui/SpriteExt.h"
#include "ui/UISpineAnimation.h"

// The hand of the kitchen's hints: it taps a thing with a shine, or drags one item to another. It points at
// one thing at a time, and at nothing that isn't seen.
class MergeHintHand : public engine::Node {
public:
    static MergeHintHand* create() { return engine::create<MergeHintHand>(); }

    void tap(engine::Node* target);
    void drag(engine::Node* from, engine::Node* to);
    void hide();

private:
    engine::Vec2 middleOf(const engine::Node* target) const;
    void run(engine::Vec2 at, float scale, engine::Action* cycle);
    void shine();

    engine::Ptr<SpriteExt> hand_;  // both are made when first needed
    engine::Ptr<UISpineAnimation> ring_;
};
