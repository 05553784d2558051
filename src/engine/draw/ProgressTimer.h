#pragma once

#include "engine/draw/Sprite.h"

namespace engine {

// Shows a share of a sprite's picture, in this node's colour and opacity: a bar that grows, or the sector of
// a dial.
class ProgressTimer : public Node {
public:
    enum class Type { Radial, Bar };

    static ProgressTimer* create(Sprite* sprite);  // null without a sprite
    ProgressTimer();
    bool initWithSprite(Sprite* sprite);

    Sprite* getSprite() const { return sprite_; }
    void setSprite(Sprite* sprite);

    float getPercentage() const { return percentage_; }
    void setPercentage(float percentage);  // 0 to 100

    Type getType() const { return type_; }
    void setType(Type type) { type_ = type; }
    // A dial starts at the top and fills clockwise, in reverse the other way; a bar fills from the opposite
    // side.
    void setReverseDirection(bool reverse) { reverse_ = reverse; }

    // In fractions of the size: where the bar starts, or the middle of the dial.
    void setMidpoint(Vec2 midpoint);
    // How much of each axis the percentage governs: (1, 0) grows sideways at full height.
    void setBarChangeRate(Vec2 rate) { barChangeRate_ = rate; }

    void updateDisplayedOpacity(uint8_t parentOpacity) override;
    void updateDisplayedColor(Color3 parentColor) override;
    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

private:
    void drawBar(Renderer& renderer, const Transform& transform) const;
    void drawDial(Renderer& renderer, const Transform& transform) const;

    Ptr<Sprite> sprite_;
    float percentage_ = 0;
    Type type_ = Type::Radial;
    bool reverse_ = false;
    Vec2 midpoint_{0.5f, 0.5f};
    Vec2 barChangeRate_{1, 1};
};

}  // namespace engine
