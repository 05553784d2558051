#include "ui/TDShaders.h"

#include "engine/base/Create.h"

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

constexpr std::string_view kGradientFragment = R"(
#ifdef GL_ES
precision mediump float;
#endif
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

constexpr Source kSources[] = {
    {TDShaders::kVerticalGradient, kGradientVertex, kGradientFragment},
};

}  // namespace

TDShaders* TDShaders::getInstance() {
    static const Ptr<TDShaders>& shaders = *new Ptr<TDShaders>(make<TDShaders>());
    return shaders;
}

Program* TDShaders::createProgram(int index) {
    if (Program* const program = programs_.find(index)) return program;
    for (const Source& source : kSources)
        if (source.index == index) programs_.insert(index, Program::create(source.vertex, source.fragment));
    return programs_.find(index);
}
