#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/Program.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextNode.h"

namespace engine {

class BitmapFont;
class Font;
class Sprite;
struct GlyphLook;

// The letters of a TrueType label: can be read back, changed and applied again.
struct TTFConfig {
    std::string fontFile;
    float fontSize = 0;      // points
    float outlineWidth = 0;  // points
    bool operator==(const TTFConfig&) const = default;
};

// A text in the scene. Lines are laid out when somebody asks for the size, the letters or the lines; glyphs
// are painted when the label is drawn. So a text can be tried in a thousand sizes without a trace.
class Label : public Node, public TextNode {
public:
    enum class Kind { TrueType, BitmapFont, SystemFont };
    enum class Effect { Text, Outline, Shadow };

    static Label* createWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                                const Size& dimensions = {}, TextHAlignment horizontal = TextHAlignment::Left,
                                TextVAlignment vertical = TextVAlignment::Top);
    static Label* createWithBMFont(const std::string& fontFile, const std::string& text,
                                   TextHAlignment horizontal = TextHAlignment::Left, float maxLineWidth = 0,
                                   Vec2 imageOffset = {});
    static Label* createWithSystemFont(const std::string& text, const std::string& family, float fontSize,
                                       const Size& dimensions = {},
                                       TextHAlignment horizontal = TextHAlignment::Left,
                                       TextVAlignment vertical = TextVAlignment::Top);

    explicit Label(TextHAlignment horizontal = TextHAlignment::Left,
                   TextVAlignment vertical = TextVAlignment::Top);
    ~Label() override;

    // False, and nothing changed, without a usable font.
    bool initWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                     const Size& dimensions = {});
    bool initWithTTF(const TTFConfig& config, const std::string& text, float maxLineWidth = 0);
    bool initWithBMFont(const std::string& fontFile, const std::string& text, float maxLineWidth = 0,
                        Vec2 imageOffset = {});
    bool initWithSystemFont(const std::string& text, const std::string& family, float fontSize,
                            const Size& dimensions = {});

    // --- Font ---
    Kind getKind() const { return kind_; }
    float getFontSize() const { return config_.fontSize; }
    virtual bool setTTFConfig(const TTFConfig& config);
    const TTFConfig& getTTFConfig() const { return config_; }
    // The offset, in pixels, is that of the font's picture in its texture. A size of 0 is the font's own.
    virtual bool setBMFontFilePath(const std::string& fontFile, Vec2 imageOffset = {}, float fontSize = 0);
    void setSystemFontName(const std::string& family);
    virtual void setSystemFontSize(float fontSize);

    // --- Text and lines ---
    void setString(const std::string& text) override;
    const std::string& getString() const override { return text_; }
    // In code points, line breaks included.
    int getStringLength() const { return static_cast<int>(letters_.size()); }
    int getLineCount();
    float getLineHeight();  // at the present size, with the outline

    void setAlignment(TextHAlignment horizontal, TextVAlignment vertical);
    void setDimensions(const Size& dimensions);  // wraps at the width; a height of 0 grows with the text
    void setMaxLineWidth(float width);           // 0: none
    float getMaxLineWidth() const { return maxLineWidth_; }
    void setLineBreaking(LineBreaking breaking);
    void setLineSpacing(float points);
    float getLineSpacing() const { return style_.lineSpacing; }
    void setLetterSpacing(float pixels);

    // --- Looks ---
    void setTextColor(Color4 color);
    Color4 getTextColor() const { return textColor_; }
    void enableOutline(Color4 color, float width);
    void disableOutline();
    bool hasOutline() const { return config_.outlineWidth > 0 && kind_ != Kind::BitmapFont; }
    Color4 getOutlineColor() const { return outlineColor_; }
    void enableShadow(Color4 color, const Size& offset, float blur = 0);
    void disableShadow();
    bool hasShadow() const { return shadow_; }
    Color4 getShadowColor() const { return shadowColor_; }
    Vec2 getShadowOffset() const { return shadowOffset_; }
    void setBold(bool bold);
    bool isBold() const { return bold_; }
    void setUnderline(bool underline);
    void setStrikeThrough(bool strikeThrough);
    void setLineWidth(float width);  // of both; negative: a sixth of the line height

    Blend getBlend() const;
    void setBlend(Blend blend) { blend_ = blend; }

    // The letter that starts at this code point, as a child that can be moved, coloured and animated alone.
    // Null for spaces, line breaks and letters that another one has taken in. A new text brings new letters.
    Sprite* getLetter(int index);

    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

protected:
    // Lays out what has changed: chooses the glyphs, then places them.
    void updateContent();
    void alignText();
    void updateContentIfNeeded();

    // Chooses the program that paints the letters; the base uses the engine's own. A class with one of its
    // own calls `setEffectProgram` here.
    virtual void updateShaderProgram();

    // The program sees the label's own points, plain instead of premultiplied colours, and a texture with the
    // glyph in alpha and glyph with outline in red. It runs once for each effect, shadow first, and is told
    // which by the uniforms u_effectType (int), u_effectColor and u_textColor (vec4).
    void setEffectProgram(Program* program);  // null: the engine's own
    void setEffectUniform(std::string_view name, const ProgramState::Value& value);

    // The font size alone, past the overridable setters.
    void applyFontSize(float fontSize);

    void markLayoutChanged();
    void refreshContentSize() const override;

private:
    class Letter;
    static constexpr uint32_t kNoCluster = ~0u;
    // One glyph or line on its way to the screen.
    struct Quad {
        Texture* texture;
        Rect place;  // points of the label
        Rect part;   // of the texture, 0 to 1, from the upper left corner
        uint32_t cluster;
    };
    // Quads that go out together.
    struct Batch {
        Texture* texture;
        Effect effect;
        std::size_t firstVertex, endVertex;
    };

    void setFont(Kind kind, Font* font, BitmapFont* bitmapFont);
    void markTextChanged();
    void forgetLetters();
    void placeLetter(Letter& letter);

    bool isOnScreen(const Renderer& renderer, const Transform& transform, uint32_t flags);
    void chooseScale(float pixelsPerPoint, const Transform& transform, uint32_t flags);
    void collectQuads();
    template <class Call>
    void forEachGlyph(Call&& call) const;
    void collectGlyphs(GlyphLook look, std::vector<Quad>& quads);
    void collectPictures(std::vector<Quad>& quads);
    void collectLines(std::vector<Quad>& quads, float growth);
    void buildMesh();
    void addEffect(Effect effect, const std::vector<Quad>& quads, Color4 color, Vec2 offset);
    void addQuad(Effect effect, const Quad& quad, const Letter* letter, Color4 color, Vec2 offset);

    // What the label shows.
    Kind kind_ = Kind::SystemFont;
    std::string text_;
    std::u32string letters_;
    Ptr<Font> font_;
    Ptr<BitmapFont> bitmapFont_;
    Vec2 imageOffset_;
    TTFConfig config_;
    TextStyle style_;
    float maxLineWidth_ = 0;
    float letterSpacing_ = 0;
    LineBreaking breaking_ = LineBreaking::ByScript;

    Color4 textColor_, outlineColor_, shadowColor_;
    Vec2 shadowOffset_;
    float shadowBlur_ = 0;
    float lineWidth_ = -1;
    bool shadow_ = false, bold_ = false, underline_ = false, strikeThrough_ = false;
    std::optional<Blend> blend_;
    std::array<Ptr<ProgramState>, 3> effects_;  // of a program of one's own, by effect

    // Where its letters stand.
    ShapedText shaped_;
    TextLayout layout_;
    bool textChanged_ = false, layoutChanged_ = false;
    std::vector<Ptr<Letter>> sprites_;  // by cluster; empty until one is asked for

    // How they are drawn.
    std::vector<Quad> quads_, softQuads_, underQuads_, lines_, thickLines_;
    std::vector<Vertex> vertices_;
    std::vector<uint16_t> indices_;
    std::vector<Batch> batches_;
    float pixelScale_ = 0;  // painted pixels a point
    uint32_t atlasEdition_ = 0;
    bool quadsChanged_ = true, meshChanged_ = true;
    bool onScreen_ = true;
    int restingFrames_ = 0;
    Transform lastView_;
};

}  // namespace engine
