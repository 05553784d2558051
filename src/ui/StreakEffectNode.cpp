/*
 * Draws a head picture that turns along its way, with a fading streak behind it. The streak is the
 * head's sibling, not its child, so the head's rotation doesn't turn the trail. For that reason
 * showInNode adds both to the same parent, and position, visibility and removal are each passed on
 * to the streak by hand.
 */
#include "ui/StreakEffectNode.h"

#include <cmath>
#include <numbers>

#include "config/DataConfig.h"
#include "engine/draw/TextureCache.h"

using namespace engine;

// --- MotionStreakExt ---

MotionStreakExt* MotionStreakExt::create(float fadeSeconds, float shortestSegment, float stroke, Color3 color,
                                         const std::string& file) {
    return create(fadeSeconds, shortestSegment, stroke, color, TextureCache::shared().load(file));
}

bool MotionStreakExt::init(float fadeSeconds, float shortestSegment, float stroke, Color3 color,
                           Texture* texture) {
    if (!MotionStreak::init(fadeSeconds, shortestSegment, stroke, color, texture)) return false;
    const float rate = DataConfig::shareInstance()->getDeviceFPS();
    // Room for a point in each frame of the fade, and two more: 0.5 seconds at 60 frames a second
    // gives 32. A larger capacity from the base init is kept.
    capacity_ = std::max(capacity_, static_cast<std::size_t>(fadeSeconds * rate) + 2);
    return true;
}

// --- StreakEffectNode ---

StreakEffectNode* StreakEffectNode::create(float fadeSeconds, float shortestSegment, float stroke,
                                           Color3 color, const std::string& file) {
    return create(fadeSeconds, shortestSegment, stroke, color, TextureCache::shared().load(file));
}

bool StreakEffectNode::init(float fadeSeconds, float shortestSegment, float stroke, Color3 color,
                            Texture* texture) {
    streak_ = MotionStreak::create(fadeSeconds, shortestSegment, stroke, color, texture);
    if (!streak_) return false;
    SpriteExt* const head = SpriteExt::create("Effect/streakContent.png");
    setContentSize(head->getContentSize());
    head->setPosition(getContentSize().corner() / 2);
    addChild(head);
    return true;
}

void StreakEffectNode::showInNode(Node* parent, int zOrder) {
    if (!parent) return;
    // The streak goes in first, so that the head is drawn over it at the same zOrder.
    parent->addChild(streak_, zOrder);
    parent->addChild(this, zOrder);
}

void StreakEffectNode::setPosition(Vec2 position) {
    Node::setPosition(position);
    streak_->setPosition(position);
    // Stores the new position and yields the previous one, so `way` is the step just made.
    const Vec2 way = position - std::exchange(last_, position);
    // Turns the counterclockwise angle from the right into a clockwise one from the top: a step
    // right gives 90, up 0, left -90.
    setRotation(90 - std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
}

void StreakEffectNode::setVisible(bool visible) {
    Node::setVisible(visible);
    streak_->setVisible(visible);
}

void StreakEffectNode::removeFromParent(bool cleanup) {
    // The streak goes first, since removing this node may destroy it, and streak_ with it.
    streak_->removeFromParent(cleanup);
    Node::removeFromParent(cleanup);
}
