/*
 * Declares a comet node and the streak that trails it. The inline factories hand their arguments
 * through engine::create to init, so the parameter order must stay the same in both. The streak
 * hangs beside the node and not below it, so placing, showing and removing are overridden here:
 * the scene tree alone wouldn't carry such a change from the comet to its streak.
 */
#pragma once

#include "engine/particle/MotionStreak.h"
#include "ui/SpriteExt.h"

// A trail that has room for all points of a fast screen.
class MotionStreakExt : public engine::MotionStreak {
public:
    static MotionStreakExt* create(float fadeSeconds, float shortestSegment, float stroke,
                                   engine::Color3 color, engine::Texture* texture) {
        return engine::create<MotionStreakExt>(fadeSeconds, shortestSegment, stroke, color, texture);
    }
    static MotionStreakExt* create(float fadeSeconds, float shortestSegment, float stroke,
                                   engine::Color3 color, const std::string& file);
    bool init(float fadeSeconds, float shortestSegment, float stroke, engine::Color3 color,
              engine::Texture* texture);
};

// A comet: its head points along its way and draws a trail. The trail hangs beside it.
class StreakEffectNode : public engine::Node {
public:
    static StreakEffectNode* create(float fadeSeconds, float shortestSegment, float stroke,
                                    engine::Color3 color, engine::Texture* texture) {
        return engine::create<StreakEffectNode>(fadeSeconds, shortestSegment, stroke, color, texture);
    }
    static StreakEffectNode* create(float fadeSeconds, float shortestSegment, float stroke,
                                    engine::Color3 color, const std::string& file);
    bool init(float fadeSeconds, float shortestSegment, float stroke, engine::Color3 color,
              engine::Texture* texture);

    void showInNode(engine::Node* parent, int zOrder);
    engine::MotionStreak* getMotionStreak() const { return streak_; }

    using engine::Node::setPosition;
    // Declaring this override hides the base's other overloads by name, and the using-declaration
    // above brings them back.
    void setPosition(engine::Vec2 position) override;
    void setVisible(bool visible) override;
    void removeFromParent(bool cleanup = true) override;

private:
    // Holds a reference, so the streak outlives a removal from its parent.
    engine::Ptr<engine::MotionStreak> streak_;
    engine::Vec2 last_;
};
