/*
 * Gives a label a shader that blends two colours over the height of each line, and offers a
 * function that bends a label's letters into an arc. setColors() hands over the two ends of the
 * blend, draw() adds the line height before the base class draws, and updateShaderProgram()
 * supplies the program that uses them. The uniform names in the calls must match those in the
 * shader source.
 */
#pragma once

#include <array>
#include <cmath>

#include "engine/base/Create.h"
#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"

// A label with a program of its own, as a game would write it: every line runs from one colour to another.
class GradientLabel : public engine::Label {
public:
    static GradientLabel* create(const std::string& text, const std::string& font, float size) {
        return engine::createWith<GradientLabel>(
            [&](GradientLabel& label) { return label.initWithTTF(text, font, size); });
    }
    void setColors(engine::Color4F top, engine::Color4F bottom) {
        setEffectUniform("u_top", std::array{top.r, top.g, top.b, top.a});
        setEffectUniform("u_bottom", std::array{bottom.r, bottom.g, bottom.b, bottom.a});
    }
    void draw(engine::Renderer& renderer, const engine::Transform& transform, uint32_t flags) override {
        // One more spacing makes all lines count alike: three lines of 20 with gaps of 5 are 70
        // high, and (70 + 5) / 3 gives a step of 25. It is worked out at each draw, so it follows
        // changes of the text.
        const float height = getContentSize().height + getLineSpacing();
        setEffectUniform("u_lineStep", height / static_cast<float>(getLineCount()));
        Label::draw(renderer, transform, flags);
    }

protected:
    void updateShaderProgram() override {
        setEffectProgram(engine::Program::create(kVertexSource, kFragmentSource));
    }

private:
    // v_y carries the vertex's height to the fragment shader, which finds the place within the
    // line from it.
    static constexpr std::string_view kVertexSource = R"(
        uniform mat4 u_modelViewProjection;
        attribute vec4 a_position; attribute vec2 a_texCoord; attribute vec4 a_color;
        varying vec2 v_texCoord; varying vec4 v_color; varying float v_y;
        void main() {
            gl_Position = u_modelViewProjection * a_position;
            v_texCoord = a_texCoord; v_color = a_color; v_y = a_position.y;
        })";
    // The blend is 0 at the foot of a line and 1 at its top: with a step of 25, height 30 gives 5
    // / 25 = 0.2, a fifth of the way to u_top. Effect type 0 draws the letters from the texture's
    // alpha; the others draw in the effect colour from its red, and type 1 takes out what the
    // alpha covers.
    static constexpr std::string_view kFragmentSource = R"(
        uniform sampler2D u_texture;
        uniform int u_effectType;
        uniform vec4 u_effectColor, u_top, u_bottom;
        uniform float u_lineStep;
        varying vec2 v_texCoord; varying vec4 v_color; varying float v_y;
        void main() {
            vec4 texel = texture2D(u_texture, v_texCoord);
            vec4 text = mix(u_bottom, u_top, mod(v_y, u_lineStep) / u_lineStep);
            float band = u_effectType == 1 ? texel.r * (1.0 - texel.a) : texel.r;
            gl_FragColor = v_color * (u_effectType == 0 ? vec4(text.rgb, texel.a)
                                                        : vec4(u_effectColor.rgb, u_effectColor.a * band));
        })";
};

// Lays the letters on a circle.
inline void bend(engine::Label& label, float radius) {
    // The middle of the label stays where it is. A letter's distance from it becomes arc length:
    // 50 to the right at radius 100 is 0.5 radians, so the letter turns by 28.6 degrees, lands
    // 47.9 to the right and sinks by 12.2. The radius must not be 0, and a second call would start
    // from the bent positions.
    const float middle = label.getContentSize().width / 2;
    for (int i = 0; i < label.getStringLength(); ++i) {
        engine::Sprite* const letter = label.getLetter(i);
        // Some places in the string may have no sprite.
        if (!letter) continue;
        const float angle = (letter->getPositionX() - middle) / radius;
        letter->setRotation(angle * 57.29578f);
        letter->setPosition(middle + radius * std::sin(angle),
                            letter->getPositionY() - radius * (1 - std::cos(angle)));
    }
}
