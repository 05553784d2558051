/*
 * Holds a text with its font and looks, and turns it into clusters and lines when somebody needs
 * them. Setters store a value and mark how much is out of date: the shaping, the layout, the quads
 * or just the mesh. updateContentIfNeeded then shapes the letters if the text, the font or the way
 * of breaking lines changed, lays out the lines and sets the content size. Letters handed out as
 * sprites are tied to clusters by their index, so they follow a new layout but are dropped before
 * a new shaping.
 */
#include "engine/text/Label.h"

#include <algorithm>

#include "engine/base/Create.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Director.h"
#include "engine/text/BitmapFont.h"
#include "engine/text/Font.h"
#include "engine/text/GlyphPainter.h"
#include "engine/text/LabelLetter.h"

namespace engine {

Label* Label::createWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                            const Size& dimensions, TextHAlignment horizontal, TextVAlignment vertical) {
    return createWith<Label>([&](Label& label) {
        label.setAlignment(horizontal, vertical);
        return label.initWithTTF(text, fontFile, fontSize, dimensions);
    });
}

Label* Label::createWithBMFont(const std::string& fontFile, const std::string& text,
                               TextHAlignment horizontal, float maxLineWidth, Vec2 imageOffset) {
    return createWith<Label>([&](Label& label) {
        label.setAlignment(horizontal, TextVAlignment::Top);
        return label.initWithBMFont(fontFile, text, maxLineWidth, imageOffset);
    });
}

Label* Label::createWithSystemFont(const std::string& text, const std::string& family, float fontSize,
                                   const Size& dimensions, TextHAlignment horizontal,
                                   TextVAlignment vertical) {
    return createWith<Label>([&](Label& label) {
        label.setAlignment(horizontal, vertical);
        return label.initWithSystemFont(text, family, fontSize, dimensions);
    });
}

Label::Label(TextHAlignment horizontal, TextVAlignment vertical) {
    style_.horizontal = horizontal;
    style_.vertical = vertical;
    setAnchorPoint({0.5f, 0.5f});
}

Label::~Label() = default;

bool Label::initWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                        const Size& dimensions) {
    // Takes over the present outline width, because setTTFConfig replaces the whole configuration
    // and would otherwise lose an outline enabled earlier. The font comes first, so a missing one
    // fails before the text is stored.
    if (!init() || !setTTFConfig({fontFile, fontSize, config_.outlineWidth})) return false;
    setDimensions(dimensions);
    setString(text);
    return true;
}

bool Label::initWithTTF(const TTFConfig& config, const std::string& text, float maxLineWidth) {
    if (!init() || !setTTFConfig(config)) return false;
    setMaxLineWidth(maxLineWidth);
    setString(text);
    return true;
}

bool Label::initWithBMFont(const std::string& fontFile, const std::string& text, float maxLineWidth,
                           Vec2 imageOffset) {
    if (!init() || !setBMFontFilePath(fontFile, imageOffset)) return false;
    setMaxLineWidth(maxLineWidth);
    setString(text);
    return true;
}

bool Label::initWithSystemFont(const std::string& text, const std::string& family, float fontSize,
                               const Size& dimensions) {
    // Nothing after this can fail, as a system font is found for every family name.
    if (!init()) return false;
    setSystemFontName(family);
    setSystemFontSize(fontSize);
    setDimensions(dimensions);
    setString(text);
    return true;
}

// --- Font ---

bool Label::setTTFConfig(const TTFConfig& config) {
    // A new size or outline width alone needs no new font and no shaping. The kind is compared
    // too, because config_.fontFile also holds bitmap font names and system families. When the
    // font is missing, the old font and configuration stay in force.
    if (kind_ != Kind::TrueType || config.fontFile != config_.fontFile) {
        Font* const font = Font::named(config.fontFile);
        if (!font) {
            logOnce("Missing font: " + config.fontFile);
            return false;
        }
        setFont(Kind::TrueType, font, nullptr);
    }
    config_ = config;
    markLayoutChanged();
    return true;
}

bool Label::setBMFontFilePath(const std::string& fontFile, Vec2 imageOffset, float fontSize) {
    BitmapFont* const font = BitmapFont::named(fontFile);
    if (!font) {
        logOnce("Missing font: " + fontFile);
        return false;
    }
    // Before the size, since a size of 0 is replaced by the point size of the bitmap font set
    // here.
    setFont(Kind::BitmapFont, nullptr, font);
    config_.fontFile = fontFile;
    imageOffset_ = imageOffset;
    applyFontSize(fontSize);
    return true;
}

void Label::setSystemFontName(const std::string& family) {
    setFont(Kind::SystemFont, Font::system(family), nullptr);
    config_.fontFile = family;
}

void Label::setSystemFontSize(float fontSize) { applyFontSize(fontSize); }

void Label::applyFontSize(float fontSize) {
    // The fallback holds for bitmap fonts alone. For other kinds a size of 0 or less is stored as
    // it is and raised to 0 in alignText.
    config_.fontSize = bitmapFont_ && fontSize <= 0 ? bitmapFont_->getPointSize() : fontSize;
    markLayoutChanged();
}

// Callers pass exactly one font that is not null. placeLetter counts on this when it takes the
// bitmap font wherever font_ is null. The reset of the program at the end also replaces an effect
// set earlier, so effects belong after the font.
void Label::setFont(Kind kind, Font* font, BitmapFont* bitmapFont) {
    kind_ = kind;
    font_ = font;
    bitmapFont_ = bitmapFont;
    markTextChanged();
    updateShaderProgram();
}

// --- Text and lines ---

void Label::setString(const std::string& text) {
    // Done even for an unchanged text, so that setting it again rids the label of letters that
    // were moved or turned.
    forgetLetters();
    if (text == text_) return;
    text_ = text;
    if (std::optional<std::u32string> letters = toCodePoints(text)) {
        letters_ = std::move(*letters);
    } else {
        // The text is kept though nothing is shown: getString still answers it, and setting it
        // once more neither decodes nor logs again.
        letters_.clear();
        log("A label cannot show a text that is not UTF-8");
    }
    markTextChanged();
}

// Brings the layout up to date first, so the answer fits setters called just before.
int Label::getLineCount() {
    updateContentIfNeeded();
    return layout_.lines.size();
}

float Label::getLineHeight() {
    updateContentIfNeeded();
    return layout_.lineHeight;
}

void Label::setAlignment(TextHAlignment horizontal, TextVAlignment vertical) {
    style_.horizontal = horizontal;
    style_.vertical = vertical;
    markLayoutChanged();
}

void Label::setDimensions(const Size& dimensions) {
    style_.box = dimensions;
    markLayoutChanged();
}

void Label::setMaxLineWidth(float width) {
    maxLineWidth_ = width;
    markLayoutChanged();
}

void Label::setLineBreaking(LineBreaking breaking) {
    breaking_ = breaking;
    // Line breaks are found during shaping, so a new layout alone would not do.
    markTextChanged();
}

void Label::setLineSpacing(float points) {
    style_.lineSpacing = points;
    markLayoutChanged();
}

void Label::setLetterSpacing(float pixels) {
    letterSpacing_ = pixels;
    markLayoutChanged();
}

void Label::markTextChanged() {
    textChanged_ = true;
    // A changed text implies a changed layout. updateContentIfNeeded relies on this and checks the
    // layout flag alone.
    markLayoutChanged();
}

void Label::markLayoutChanged() {
    layoutChanged_ = quadsChanged_ = true;
    // The content size may differ after the next layout, so the transform cannot be kept either.
    markTransformChanged();
}

void Label::updateContentIfNeeded() {
    if (!layoutChanged_) return;
    layoutChanged_ = false;  // first: setting the size asks for it
    updateContent();
}

// The size is asked for through const methods, but working it out late writes the layout and the
// size.
void Label::refreshContentSize() const { const_cast<Label*>(this)->updateContentIfNeeded(); }

void Label::updateContent() {
    if (textChanged_) {
        textChanged_ = false;
        // The sprites refer to clusters by index, and shaping is about to replace the clusters.
        forgetLetters();
        if (bitmapFont_) bitmapFont_->shape(letters_, breaking_, shaped_);
        else if (font_) shape(letters_, *font_, breaking_, shaped_);
    }
    alignText();
}

void Label::alignText() {
    TextStyle style = style_;
    style.fontSize = std::max(config_.fontSize, 0.0f);
    style.outline = hasOutline() ? config_.outlineWidth : 0;
    // From pixels to points: 3 pixels at a scale factor of 2 are 1.5 points.
    style.letterSpacing = letterSpacing_ / Director::shared().getContentScaleFactor();
    // The painter thickens letters by the same share of an em, so they would touch without the
    // extra room. At size 28 it is 1 point.
    if (bold_) style.letterSpacing += kBoldExtra * style.fontSize;
    // A fixed box wraps at its own width; the largest line width counts only when the box has
    // none.
    style.wrapWidth = style.box.width > 0 ? style.box.width : maxLineWidth_;
    if (bitmapFont_) {
        style.ascent = bitmapFont_->getAscent();
        style.lineHeight = bitmapFont_->getLineHeight();
    } else if (font_) {
        style.ascent = font_->getAscent();
        style.lineHeight = font_->getLineHeight();
    }
    layOut(shaped_, style, layout_);
    setContentSize(layout_.size);
    // After the layout, since the sprites take their new places from its pens.
    for (const Ptr<Letter>& letter : sprites_)
        if (letter) placeLetter(*letter);
    quadsChanged_ = true;
}

// --- Looks ---

void Label::setTextColor(Color4 color) {
    textColor_ = color;
    // A colour changes neither shapes nor places, so the quads stay.
    meshChanged_ = true;
}

void Label::enableOutline(Color4 color, float width) {
    outlineColor_ = color;
    meshChanged_ = true;
    // A new colour at the same width ends here and spares the layout. Another width changes the
    // room that the lines take.
    if (width == config_.outlineWidth) return;
    config_.outlineWidth = std::max(width, 0.0f);
    markLayoutChanged();
}

void Label::disableOutline() { enableOutline(outlineColor_, 0); }

void Label::enableShadow(Color4 color, const Size& offset, float blur) {
    shadow_ = true;
    shadowColor_ = color;
    shadowOffset_ = offset.corner();
    shadowBlur_ = std::max(blur, 0.0f);
    // The shadow is not part of the layout style, so the size of the label stays the same.
    quadsChanged_ = true;
}

void Label::disableShadow() {
    shadow_ = false;
    quadsChanged_ = true;
}

void Label::setBold(bool bold) {
    bold_ = bold;
    // Bold letters stand further apart, so lines may break elsewhere.
    markLayoutChanged();
}

void Label::setUnderline(bool underline) {
    underline_ = underline;
    quadsChanged_ = true;
}

void Label::setStrikeThrough(bool strikeThrough) {
    strikeThrough_ = strikeThrough;
    quadsChanged_ = true;
}

void Label::setLineWidth(float width) {
    lineWidth_ = width;
    quadsChanged_ = true;
}

void Label::updateShaderProgram() { setEffectProgram(nullptr); }

void Label::setEffectProgram(Program* program) {
    for (Ptr<ProgramState>& effect : effects_) effect = ProgramState::create(program);
    quadsChanged_ = true;
}

void Label::setEffectUniform(std::string_view name, const ProgramState::Value& value) {
    // Reaches the present states only. setEffectProgram makes new ones, so uniforms have to be set
    // after it.
    for (const Ptr<ProgramState>& effect : effects_)
        if (effect) effect->setUniform(name, value);
}

Blend Label::getBlend() const {
    // A blend set by the caller goes first. Otherwise an effect decides for straight alpha, and
    // its absence for premultiplied.
    return blend_.value_or(effects_[0] ? Blend::straight : Blend::premultiplied);
}

// --- Letters ---

Sprite* Label::getLetter(int index) {
    updateContentIfNeeded();
    // Compares with the first letter of a cluster. An index inside a cluster of several letters
    // finds nothing, and so does one beyond the text; both give null, as do clusters that are not
    // letters.
    const auto starts = [index](const Cluster& cluster) { return static_cast<int>(cluster.letter) == index; };
    const auto found = std::ranges::find_if(shaped_.clusters, starts);
    if (found == shaped_.clusters.end() || found->kind != Cluster::Kind::Letter) return nullptr;

    const auto cluster = static_cast<std::size_t>(found - shaped_.clusters.begin());
    // One place for each cluster, null until its letter is asked for.
    sprites_.resize(shaped_.clusters.size());
    Ptr<Letter>& letter = sprites_[cluster];
    // A sprite that was taken out of the label is not used again; a new one replaces it.
    if (letter && letter->getParent() == this) return letter;
    letter = newWith<Letter>([&](Letter& made) { return made.init(); });
    if (!letter) return nullptr;
    // Set before placeLetter, which looks up the pen and the advance with it.
    letter->cluster = cluster;
    placeLetter(*letter);
    attachChild(letter, 0, Node::noTag, {});
    return letter;
}

// A letter's box is as wide as its room in the line and as high as the line: neighbours stay aligned when
// they turn. What has moved it since stays in force: a title on an arc may still change its size or outline.
void Label::placeLetter(Letter& letter) {
    // Measured from the old home before that is replaced. If home's middle was at x 50 and the
    // letter stands at 55, a new middle at 60 puts it at 65.
    const Vec2 moved = letter.getPosition() - Vec2{letter.home.midX(), letter.home.midY()};
    const Cluster& cluster = shaped_.clusters[letter.cluster];
    const float size = config_.fontSize, ascent = font_ ? font_->getAscent() : bitmapFont_->getAscent();
    const float height = font_ ? font_->getLineHeight() : bitmapFont_->getLineHeight();
    // Pens lie on the baseline, so the box starts below by the descent. With an ascent of 0.9, a
    // height of 1.2 and a size of 20 it begins 6 under the pen and is 24 high; an advance of 0.5
    // makes it 10 wide.
    letter.home = {layout_.pens[letter.cluster] - Vec2{0, (height - ascent) * size},
                   Size{cluster.advance, height} * size};
    letter.setContentSize(letter.home.size());
    letter.setPosition(Vec2{letter.home.midX(), letter.home.midY()} + moved);
}

void Label::forgetLetters() {
    // The list is emptied before the first letter is detached, so whatever runs during the removal
    // finds no half-cleared list. The local references keep the letters alive until the end.
    std::vector<Ptr<Letter>> gone;
    gone.swap(sprites_);
    for (const Ptr<Letter>& letter : gone)
        if (letter) detachChild(letter, true);
    if (!gone.empty()) meshChanged_ = true;
}

}  // namespace engine
