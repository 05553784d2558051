#include <algorithm>
#include <cmath>

#include "engine/text/BitmapFont.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/LabelLetter.h"

namespace engine {
namespace {

constexpr float kLargestGlyph = 400;  // pixels an em; larger letters are stretched
constexpr float kSmallGlyph = 32;     // below, whole pixels would space letters unevenly

// One program for text, outlines and shadows, so that all labels of an atlas go out together: the whole part
// of half the horizontal texture coordinate tells the effect. The outline leaves out what the text above it
// will cover, so that a faded label does not show it through its letters.
constexpr std::string_view kVertexSource = R"(
uniform mat4 u_projection;
attribute vec4 a_position;
attribute vec2 a_texCoord;
attribute vec4 a_color;
varying vec2 v_texCoord;
varying vec4 v_color;
varying float v_effect;
void main() {
    gl_Position = u_projection * a_position;
    v_effect = floor(a_texCoord.x * 0.5);
    v_texCoord = vec2(a_texCoord.x - 2.0 * v_effect, a_texCoord.y);
    v_color = a_color;
}
)";

constexpr std::string_view kFragmentSource = R"(
uniform sampler2D u_texture;
varying vec2 v_texCoord;
varying vec4 v_color;
varying float v_effect;
void main() {
    vec4 texel = texture2D(u_texture, v_texCoord);
    float glyph = texel.a;
    float whole = texel.r;
    float band = (whole - glyph) / max(1.0 - v_color.a * glyph, 0.002);
    gl_FragColor = v_color * (v_effect < 0.5 ? glyph : v_effect < 1.5 ? band : whole);
}
)";

Program* textProgram() {
    static const Ptr<Program>& program = *new Ptr<Program>(Program::create(kVertexSource, kFragmentSource));
    return program;
}

bool isClose(float a, float b) { return std::abs(a - b) <= 0.002f * std::abs(b); }

std::array<float, 4> channels(Color4 color) {
    const Color4F real(color);
    return {real.r, real.g, real.b, real.a};
}

// Text that stands upright and still is moved onto whole pixels: its glyphs then appear exactly as painted.
Transform onWholePixels(const Transform& transform, const Transform& worldToPixels) {
    const Vec2 corner = worldToPixels.apply(Vec2{transform.tx, transform.ty});
    Transform moved = transform;
    moved.tx += (std::round(corner.x) - corner.x) / worldToPixels.a;
    moved.ty += (std::round(corner.y) - corner.y) / worldToPixels.d;
    return moved;
}

}  // namespace

void Label::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    updateContentIfNeeded();
    if (shaped_.clusters.empty() || !isOnScreen(renderer, transform, flags)) return;

    const Transform toPixels = renderer.getTarget().worldToPixels();
    chooseScale(Vec2{toPixels.a, toPixels.b}.length(), transform, flags);
    if (quadsChanged_ || (!bitmapFont_ && atlasEdition_ != GlyphAtlas::shared().edition())) collectQuads();
    if (meshChanged_ || !sprites_.empty()) buildMesh();

    const bool isUpright = transform.b == 0 && transform.c == 0 && toPixels.b == 0 && toPixels.c == 0;
    const bool isPixelExact = isUpright && isClose(transform.a * toPixels.a, pixelScale_) &&
                              isClose(transform.d * toPixels.d, pixelScale_);
    const Transform place =
        isPixelExact && restingFrames_ > 0 ? onWholePixels(transform, toPixels) : transform;
    const Color4 shown(getDisplayedColor(), getDisplayedOpacity());
    const Color4 tint = effects_[0] ? shown : premultiplied(shown);
    for (const Batch& batch : batches_) {
        ProgramState* const effect = effects_[static_cast<int>(batch.effect)];
        Program* const program = effect ? effect->getProgram() : bitmapFont_ ? nullptr : textProgram();
        const std::size_t count = batch.endVertex - batch.firstVertex;
        renderer.addTriangles(getGlobalZOrder(), {batch.texture, program, effect, getBlend()}, place,
                              std::span(vertices_).subspan(batch.firstVertex, count),
                              std::span(indices_).first(count / 4 * 6), tint);
    }
}

// Asked afresh when the label moves or another target shows it.
bool Label::isOnScreen(const Renderer& renderer, const Transform& transform, uint32_t flags) {
    const Transform view = renderer.getTarget().worldToClip;
    if (!(flags & (kTransformChanged | kContentSizeChanged)) && !quadsChanged_ && view == lastView_ &&
        sprites_.empty())
        return onScreen_;
    lastView_ = view;
    // Letters of their own may be anywhere; others reach out of their lines by less than an em.
    const float reach = config_.fontSize + config_.outlineWidth +
                        (shadow_ ? shadowBlur_ + std::abs(shadowOffset_.x) + std::abs(shadowOffset_.y) : 0);
    const Size size = getContentSize();
    const Rect seen =
        (view * transform).apply(Rect(-reach, -reach, size.width + 2 * reach, size.height + 2 * reach));
    return onScreen_ = !sprites_.empty() || seen.intersects({-1, -1, 2, 2});
}

// Glyphs are painted in the size in which they are seen. While a label grows or shrinks it keeps those that
// it has, and gets new ones when it has come to rest.
void Label::chooseScale(float pixelsPerPoint, const Transform& transform, uint32_t flags) {
    restingFrames_ = flags & kTransformChanged ? 0 : std::min(restingFrames_ + 1, 2);
    float scale = pixelScale_;
    if (restingFrames_ == 2 || scale == 0) scale = pixelsPerPoint * Vec2{transform.a, transform.b}.length();
    if (scale <= 0) scale = pixelsPerPoint;
    scale = std::min(scale, kLargestGlyph / std::max(config_.fontSize, 1.0f));
    if (pixelScale_ > 0 && isClose(scale, pixelScale_)) return;
    pixelScale_ = scale;
    quadsChanged_ = true;
}

// Hands over each glyph with its own pen and the cluster to which it belongs.
template <class Call>
void Label::forEachGlyph(Call&& call) const {
    for (uint32_t i = 0; i < shaped_.clusters.size(); ++i) {
        const Cluster& cluster = shaped_.clusters[i];
        for (uint32_t k = 0; k < cluster.glyphCount; ++k) {
            const ShapedGlyph& glyph = shaped_.glyphs[cluster.firstGlyph + k];
            call(glyph, layout_.pens[i] + glyph.offset * config_.fontSize, i);
        }
    }
}

void Label::collectQuads() {
    quadsChanged_ = false;
    meshChanged_ = true;
    atlasEdition_ = GlyphAtlas::shared().edition();  // first: the atlas may start anew on the way
    quads_.clear();
    softQuads_.clear();
    underQuads_.clear();
    lines_.clear();
    thickLines_.clear();
    if (bitmapFont_) return collectPictures(quads_);
    const GlyphLook look{.size = GlyphLook::units(config_.fontSize * pixelScale_),
                         .outline = GlyphLook::units(config_.outlineWidth * pixelScale_),
                         .bold = bold_};
    collectGlyphs(look, quads_);
    if (shadow_ && shadowBlur_ > 0) {
        GlyphLook soft = look;
        soft.blur = GlyphLook::units(shadowBlur_ * pixelScale_);
        collectGlyphs(soft, softQuads_);
    }
    if (effects_[0] && hasOutline()) {
        GlyphLook underText = look;
        underText.isUnderText = true;
        collectGlyphs(underText, underQuads_);
    }
    if (underline_ || strikeThrough_) {
        collectLines(lines_, 0);
        collectLines(thickLines_, config_.outlineWidth);
    }
}

void Label::collectGlyphs(GlyphLook look, std::vector<Quad>& quads) {
    const float steps = config_.fontSize * pixelScale_ < kSmallGlyph ? 4 : 1;  // in a pixel
    forEachGlyph([&](const ShapedGlyph& glyph, Vec2 pen, uint32_t cluster) {
        const float x = std::round(pen.x * pixelScale_ * steps) / steps;
        look.face = glyph.face;
        look.glyph = glyph.glyph;
        look.shift = GlyphLook::units(x - std::floor(x));
        const GlyphSpot spot = GlyphAtlas::shared().find(look);
        if (!spot.texture) return;
        const Vec2 corner{std::floor(x) + spot.left,
                          std::round(pen.y * pixelScale_) + (spot.top - spot.height)};
        const Size size{static_cast<float>(spot.width), static_cast<float>(spot.height)};
        quads.push_back({spot.texture, {corner / pixelScale_, size / pixelScale_}, spot.part, cluster});
    });
}

void Label::collectPictures(std::vector<Quad>& quads) {
    const float scale = config_.fontSize / bitmapFont_->getPixelSize();
    const float ascent = bitmapFont_->getAscent() * config_.fontSize;
    forEachGlyph([&](const ShapedGlyph& glyph, Vec2 pen, uint32_t cluster) {
        const BitmapFont::Letter& letter = *bitmapFont_->find(glyph.glyph);
        Texture* const texture = bitmapFont_->getTexture(letter.page);
        if (!texture || letter.part.width <= 0 || letter.part.height <= 0) return;
        const Vec2 corner{letter.offset.x * scale, ascent - (letter.offset.y + letter.part.height) * scale};
        const Vec2 start = letter.part.origin() + imageOffset_;
        const float wide = texture->getPixelsWide();
        const float high = texture->getPixelsHigh();
        quads.push_back(
            {texture,
             {pen + corner, letter.part.size() * scale},
             {start.x / wide, start.y / high, letter.part.width / wide, letter.part.height / high},
             cluster});
    });
}

// Underline and strike-through, from the first letter of a line to its last.
void Label::collectLines(std::vector<Quad>& quads, float growth) {
    Texture* const texture = GlyphAtlas::shared().texture();
    const float side = texture->getPixelsWide();
    const float texel = (growth > 0 ? GlyphAtlas::kLineOutlinePixel : GlyphAtlas::kLinePixel) / side;
    const float size = config_.fontSize;
    const float width = lineWidth_ >= 0 ? lineWidth_ : layout_.lineHeight / 6;
    const auto add = [&](const TextLine& line, float middle) {
        const Rect place(line.start.x, line.start.y + middle - width / 2, line.width, width);
        if (place.width <= 0) return;
        quads.push_back(
            {texture,
             {place.x - growth, place.y - growth, place.width + 2 * growth, place.height + 2 * growth},
             {texel, GlyphAtlas::kLinePixel / side, 0, 0},
             kNoCluster});
    };
    for (const TextLine& line : layout_.lines) {
        if (underline_) add(line, -size / 5);
        if (strikeThrough_) add(line, size / 4);
    }
}

void Label::buildMesh() {
    meshChanged_ = false;
    vertices_.clear();
    batches_.clear();
    if (shadow_) {
        addEffect(Effect::Shadow, softQuads_.empty() ? quads_ : softQuads_, shadowColor_, shadowOffset_);
        addEffect(Effect::Shadow, thickLines_, shadowColor_, shadowOffset_);
    }
    if (hasOutline()) {
        addEffect(Effect::Outline, underQuads_.empty() ? quads_ : underQuads_, outlineColor_, {});
        addEffect(Effect::Outline, thickLines_, outlineColor_, {});
    }
    addEffect(Effect::Text, quads_, textColor_, {});
    addEffect(Effect::Text, lines_, textColor_, {});

    std::size_t longest = 0;
    for (const Batch& batch : batches_)
        longest = std::max(longest, (batch.endVertex - batch.firstVertex) / 4);
    for (std::size_t i = indices_.size() / 6; i < longest; ++i)
        for (const std::size_t corner : {0, 1, 2, 2, 1, 3})
            indices_.push_back(static_cast<uint16_t>(4 * i + corner));
}

// Letters that are sprites come last, in the order of the children.
void Label::addEffect(Effect effect, const std::vector<Quad>& quads, Color4 color, Vec2 offset) {
    if (ProgramState* const state = effects_[static_cast<int>(effect)]) {
        state->setUniform("u_effectType", static_cast<int>(effect));
        state->setUniform("u_effectColor", channels(color));
        state->setUniform("u_textColor", channels(textColor_));
    }
    const auto isFree = [this](const Quad& quad) {
        return quad.cluster >= sprites_.size() || !sprites_[quad.cluster];
    };
    for (const Quad& quad : quads)
        if (isFree(quad)) addQuad(effect, quad, nullptr, color, offset);
    if (sprites_.empty()) return;
    for (Node* const child : children_) {
        const auto* const letter = dynamic_cast<const Letter*>(child);
        if (!letter || !letter->isVisible()) continue;
        const auto before = [](const Quad& quad, uint32_t cluster) { return quad.cluster < cluster; };
        for (auto quad = std::lower_bound(quads.begin(), quads.end(), letter->cluster, before);
             quad != quads.end() && quad->cluster == letter->cluster; ++quad)
            addQuad(effect, *quad, letter, color, offset);
    }
}

void Label::addQuad(Effect effect, const Quad& quad, const Letter* letter, Color4 color, Vec2 offset) {
    constexpr std::size_t kMostVertices = 4 * 8192;
    const bool startsBatch = batches_.empty() || batches_.back().texture != quad.texture ||
                             (effects_[0] && batches_.back().effect != effect) ||
                             vertices_.size() - batches_.back().firstVertex >= kMostVertices;
    if (startsBatch) batches_.push_back({quad.texture, effect, vertices_.size(), vertices_.size()});

    // A program of one's own gets the effect's colour and number by uniforms, the engine's by its vertices.
    const bool isPlain = effects_[0] || bitmapFont_;
    const float mark = isPlain ? 0 : 2 * static_cast<float>(effect);
    // A letter's colour is that of its text; its outline and shadow fade with it.
    Color4 own = effects_[0] ? Color4() : color;
    if (letter)
        own = own * Color4(effect == Effect::Text ? letter->getColor() : Color3::white, letter->getOpacity());
    const Color4 tint = effects_[0] ? own : premultiplied(own);
    const Transform place = letter ? letter->getNodeToParentTransform() : Transform();
    const Vec2 home = letter ? letter->home.origin() : Vec2{};
    for (const int corner : {0, 1, 2, 3}) {
        const float x = corner & 1, y = corner >> 1;
        const Vec2 point{quad.place.x + x * quad.place.width, quad.place.y + y * quad.place.height};
        vertices_.push_back(
            {place.apply(point - home) + offset,
             {quad.part.x + x * quad.part.width + mark, quad.part.y + (1 - y) * quad.part.height},
             tint});
    }
    batches_.back().endVertex = vertices_.size();
}

}  // namespace engine
