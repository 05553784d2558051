/*
 * Holds the shader sources in a table and builds a program when its number is first asked for.
 * programs_ caches the results, so later requests share one Program, while createShader wraps it
 * in a new ProgramState that carries its own uniform values. The update functions write those
 * values by name, so a renamed uniform must change in the source and in the setter together. After
 * a lost context, reloadShader rebuilds what the cache holds.
 */
#include "ui/TDShaders.h"

#include "engine/base/Create.h"
#include "ui/PackedColor.h"

using namespace engine;

namespace {

struct Source {
    int index;
    std::string_view vertex, fragment;
};

// Letters that run from one colour at the top of their line to another at its bottom.
constexpr std::string_view kGradientVertex = R"(
uniform mat4 u_modelViewProjection;
attribute vec4 a_position;
attribute vec2 a_texCoord;
attribute vec4 a_color;
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
varying vec4 v_position;
void main() {
    gl_Position = u_modelViewProjection * a_position;
    v_fragmentColor = a_color;
    v_texCoord = a_texCoord;
    v_position = a_position;
}
)";

// The texture has the glyph in alpha and the glyph with its effect in red, so type 1 colours only
// the rim and other non-zero types the whole shape. For the text, height 120 in 3 lines gives 40 a
// line; y = 90 folds to 10, a quarter up from the bottom, and percent becomes about 0.87, close to
// the bottom colour. A single line isn't folded, because mod would turn its top edge into 0 and
// give it the bottom colour.
constexpr std::string_view kGradientFragment = R"(
uniform sampler2D u_texture;
uniform vec4 u_textColor, u_topColor, u_bottomColor, u_effectColor;
uniform float u_textHeight, u_line;
uniform int u_effectType;
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
varying vec4 v_position;
void main() {
    vec4 texel = texture2D(u_texture, v_texCoord);
    float glyph = texel.a;
    float whole = texel.r;
    if (u_effectType == 0) {
        float lineHeight = u_textHeight / u_line;
        float y = u_line > 1.5 ? mod(v_position.y, lineHeight) : v_position.y;
        float percent = 1.0 - smoothstep(0.04, 0.96, y / lineHeight);
        gl_FragColor = v_fragmentColor * vec4(mix(u_topColor.rgb, u_bottomColor.rgb, percent),
                                              u_textColor.a * glyph);
    } else {
        float cover = u_effectType == 1 ? whole * (1.0 - glyph) : whole;
        gl_FragColor = v_fragmentColor * vec4(u_effectColor.rgb, u_effectColor.a * cover);
    }
}
)";

// For all others. Positions are world points.
constexpr std::string_view kPlainVertex = R"(
uniform mat4 u_projection;
attribute vec4 a_position;
attribute vec2 a_texCoord;
attribute vec4 a_color;
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
varying vec4 v_position;
void main() {
    gl_Position = u_projection * a_position;
    v_fragmentColor = a_color;
    v_texCoord = a_texCoord;
    v_position = a_position;
}
)";

// A band of light that runs across a picture. Without a length or between equal positions there is none.
constexpr std::string_view kShineFragment = R"(
uniform sampler2D u_texture;
uniform float u_shineWidth, u_shineTime;
uniform vec2 u_shineXY1, u_shineXY2;
uniform vec4 u_shineColor1, u_shineColor2, u_shineColor3;
uniform vec3 u_shinePositions;
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
varying vec4 v_position;
void main() {
    gl_FragColor = v_fragmentColor * texture2D(u_texture, v_texCoord);
    vec2 axis = u_shineXY2 - u_shineXY1;
    float span = abs(axis.x);
    float offset = u_shineTime * (2.0 * span + u_shineWidth) - span;
    vec2 low = min(u_shineXY1, u_shineXY2), high = max(u_shineXY1, u_shineXY2);
    vec2 point = v_position.xy;
    if (span <= 0.0 || point.x < low.x + offset - span || point.x > high.x + offset + span ||
        point.y < low.y || point.y > high.y)
        return;
    float along = dot(axis, point - vec2(u_shineXY1.x + offset, u_shineXY1.y)) / dot(axis, axis);
    vec3 at = u_shinePositions;
    vec4 light = vec4(0.0);
    if (at.x < at.y && along >= at.x && along <= at.y)
        light = mix(u_shineColor1, u_shineColor2, smoothstep(at.x, at.y, along));
    else if (at.y < at.z && along > at.y && along <= at.z)
        light = mix(u_shineColor2, u_shineColor3, smoothstep(at.y, at.z, along));
    gl_FragColor.rgb += gl_FragColor.a * light.a * light.rgb;
}
)";

// The loops have constant bounds, which GLSL ES 1.00 may require, and leave early by the radius: 2
// gives offsets from -2 to 2 and 25 samples, the cap of 10 gives 441. Dividing by the summed
// weights keeps the brightness. Alpha comes from the middle sample alone, so the picture's edge
// stays sharp.
constexpr std::string_view kBlurFragment = R"(
uniform sampler2D u_texture;
uniform vec2 u_Blur_unit;
uniform float u_Blur_radius, u_Blur_sigma;
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
void main() {
    float radius = clamp(u_Blur_radius, 1.0, 10.0);
    vec3 sum = vec3(0.0);
    float weights = 0.0;
    for (int i = 0; i <= 20; ++i) {
        float x = float(i) - radius;
        if (x > radius) break;
        for (int j = 0; j <= 20; ++j) {
            float y = float(j) - radius;
            if (y > radius) break;
            float weight = exp(-(x * x + y * y) / (2.0 * u_Blur_sigma * u_Blur_sigma));
            sum += weight * texture2D(u_texture, v_texCoord + vec2(x, y) * u_Blur_unit).rgb;
            weights += weight;
        }
    }
    gl_FragColor = v_fragmentColor * vec4(sum / weights, texture2D(u_texture, v_texCoord).a);
}
)";

constexpr std::string_view kHighlightFragment = R"(
uniform sampler2D u_texture;
uniform float u_highlight_rate;
varying vec4 v_fragmentColor;
varying vec2 v_texCoord;
void main() {
    vec4 color = v_fragmentColor * texture2D(u_texture, v_texCoord);
    gl_FragColor = vec4(color.rgb * (1.0 + u_highlight_rate), color.a);
}
)";

// A lens around the picture's first corner.
constexpr std::string_view kMagnifierFragment = R"(
uniform sampler2D u_texture;
uniform float u_magnifier_size;
varying vec2 v_texCoord;
void main() {
    float strength = 1.0 - smoothstep(u_magnifier_size, u_magnifier_size + 0.1, length(v_texCoord));
    gl_FragColor = texture2D(u_texture, v_texCoord * (1.0 - 0.02 * strength));
}
)";

// The gradient has a vertex shader of its own because it needs y within the label, whereas the
// others take points already in the world. An index must appear only once.
constexpr Source kSources[] = {
    {TDShaders::kShine, kPlainVertex, kShineFragment},
    {TDShaders::kVerticalGradient, kGradientVertex, kGradientFragment},
    {TDShaders::kBlur, kPlainVertex, kBlurFragment},
    {TDShaders::kHighlight, kPlainVertex, kHighlightFragment},
    {TDShaders::kMagnifier, kPlainVertex, kMagnifierFragment},
};

}  // namespace

TDShaders* TDShaders::getInstance() {
    static const Ptr<TDShaders>& shaders = *new Ptr<TDShaders>(make<TDShaders>());
    return shaders;
}

Program* TDShaders::createProgram(int index) {
    if (Program* const program = programs_.find(index)) return program;
    // An unknown number matches nothing, so the last lookup returns null. A program put in by
    // addShader beforehand is found above and wins over the table.
    for (const Source& source : kSources)
        if (source.index == index) addShader(Program::create(source.vertex, source.fragment), index);
    return programs_.find(index);
}

void TDShaders::loadDefaultShaders() {
    for (const int index : {kVerticalGradient, kShine}) createProgram(index);
}

void TDShaders::reloadShader() {
    for (const auto& [index, program] : programs_) program->rebuild();
}

ProgramState* TDShaders::createShader(int index) {
    return ProgramState::create(getInstance()->createProgram(index));
}

// Time runs from 0 to 1. With an axis 100 wide and a width of 100, the shader shifts the band by
// time * 300 - 100: from -100, left of the axis, to 200, right of it. Both ends must be world
// points, as the vertex shader passes on world positions.
void TDShaders::updateShine(const Shine& shine, float time, ProgramState* state) {
    if (!state) return;
    state->setUniform("u_shineWidth", shine.width);
    state->setUniform("u_shineTime", time);
    state->setUniform("u_shineXY1", shine.from);
    state->setUniform("u_shineXY2", shine.to);
    state->setUniform("u_shineColor1", channels(shine.colors[0]));
    state->setUniform("u_shineColor2", channels(shine.colors[1]));
    state->setUniform("u_shineColor3", channels(shine.colors[2]));
    state->setUniform("u_shinePositions", shine.positions);
}

// The pixel argument is the step between samples in texture coordinates: 1/256 for a texture 256
// wide. Sigma must not be 0, since the weights divide by its square.
void TDShaders::updateBlur(Vec2 pixel, float radius, float sigma, ProgramState* state) {
    if (!state) return;
    state->setUniform("u_Blur_unit", pixel);
    state->setUniform("u_Blur_radius", radius);
    state->setUniform("u_Blur_sigma", sigma);
}

void TDShaders::updateHighlight(float rate, ProgramState* state) {
    if (state) state->setUniform("u_highlight_rate", rate);
}

// The size is a radius in texture coordinates. With 0.3, a point at 0.2 reads from 0.196, which
// enlarges by about 2 percent, and the effect fades out between 0.3 and 0.4.
void TDShaders::updateMagnifier(float size, ProgramState* state) {
    if (state) state->setUniform("u_magnifier_size", size);
}
