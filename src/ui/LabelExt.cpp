#include "ui/LabelExt.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "common/Design.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Director.h"
#include "framework/localization/TDLanguageManager.h"
#include "ui/NodeUtil.h"
#include "ui/PackedColor.h"
#include "ui/TDShaders.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kSizeStep = 0.1f;  // points between two font sizes that are worth telling apart

// In place of a font file that can't be used.
constexpr const char* kSystemFont = "Arial-BoldMT";
constexpr float kSystemFontSize = 38;  // points, as large as the prices, whose size is that of their file

template <class Init>
LabelExt* createAligned(TextHAlignment horizontal, TextVAlignment vertical, Init&& init) {
    return createWith<LabelExt>([&](LabelExt& label) {
        label.setAlignment(horizontal, vertical);
        return init(label);
    });
}

uint8_t mean(uint8_t a, uint8_t b) { return static_cast<uint8_t>((a + b) / 2); }

float onePixel() { return 1 / Director::shared().getContentScaleFactor(); }

}  // namespace

LabelExt* LabelExt::createWithSystemFont(const std::string& text, const std::string& family, float fontSize,
                                         const Size& dimensions, HAlignment horizontal, VAlignment vertical) {
    return createAligned(horizontal, vertical, [&](LabelExt& label) {
        return label.initWithSystemFont(text, family, fontSize, dimensions);
    });
}

LabelExt* LabelExt::createWithBMFont(const std::string& fontFile, const std::string& text,
                                     HAlignment horizontal, int maxLineWidth, Vec2 imageOffset) {
    return createAligned(horizontal, VAlignment::Top, [&](LabelExt& label) {
        return label.initWithBMFont(fontFile, text, maxLineWidth, imageOffset);
    });
}

LabelExt* LabelExt::createWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                                  const Size& dimensions, HAlignment horizontal, VAlignment vertical) {
    return createAligned(horizontal, vertical, [&](LabelExt& label) {
        return label.initWithTTF(text, fontFile, fontSize, dimensions);
    });
}

LabelExt* LabelExt::createWithTTF(const TTFConfig& config, const std::string& text, HAlignment horizontal,
                                  int maxLineWidth) {
    return createAligned(horizontal, VAlignment::Top,
                         [&](LabelExt& label) { return label.initWithTTF(config, text, maxLineWidth); });
}

LabelExt* LabelExt::createWithLocalizationTTF(const std::string& text, float fontSize, float maxLineWidth,
                                              HAlignment horizontal, VAlignment vertical) {
    return createAligned(horizontal, vertical, [&](LabelExt& label) {
        return label.initWithLocalizationTTF(text, fontSize, maxLineWidth);
    });
}

LabelExt::LabelExt(HAlignment horizontal, VAlignment vertical) : Label(horizontal, vertical) {
    const TDLanguageType language = TDLanguageManager::currentGameLanguage();
    if (language == kLanguageSimplifiedChinese || language == kLanguageTraditionalChinese)
        setLineBreaking(LineBreaking::Anywhere);
}

bool LabelExt::initWithLocalizationTTF(const std::string& text, float fontSize, float maxLineWidth) {
    const std::string font = TDLanguageManager::getLanguageFontName(TDLanguageManager::currentGameLanguage());
    if (!initWithTTF(text, font, fontSize)) return false;
    setMaxLineWidth(maxLineWidth);
    return true;
}

// --- Text and size ---

void LabelExt::setString(const std::string& text) {
    setFontSize(requestedFontSize_);
    Label::setString(text);
    updatePerfectSize();
}

bool LabelExt::setTTFConfig(const TTFConfig& config) {
    requestedFontSize_ = config.fontSize;
    if (Label::setTTFConfig(config)) return true;
    setSystemFontName(kSystemFont);
    setSystemFontSize(config.fontSize);
    enableOutline(getOutlineColor(), config.outlineWidth);
    return true;
}

bool LabelExt::setBMFontFilePath(const std::string& fontFile, Vec2 imageOffset, float fontSize) {
    requestedFontSize_ = fontSize;
    if (Label::setBMFontFilePath(fontFile, imageOffset, fontSize)) return true;
    setSystemFontName(kSystemFont);
    setSystemFontSize(fontSize > 0 ? fontSize : kSystemFontSize);
    return true;
}

void LabelExt::setSystemFontSize(float fontSize) {
    requestedFontSize_ = fontSize;
    Label::setSystemFontSize(fontSize);
}

void LabelExt::setOriginalScale(float scale) {
    originalScale_ = scale;
    setScale(scale);
    updatePerfectSize();
}

void LabelExt::setPerfectWidth(float width) {
    perfectWidth_ = width;
    updatePerfectSize();
}

void LabelExt::setPerfectHeight(float height) {
    perfectHeight_ = height;
    updatePerfectSize();
}

void LabelExt::updatePerfectSize() {
    if (perfectDimension_ != Size::zero) return setPerfectDimension(perfectDimension_);
    if (perfectWidth_ < 0 && perfectHeight_ < 0) return;
    const Size size = getContentSize() * originalScale_;
    const auto fit = [](float limit, float length) {
        return limit > 0 && length > limit ? limit / length : 1;
    };
    setScale(originalScale_ * std::min(fit(perfectWidth_, size.width), fit(perfectHeight_, size.height)));
}

void LabelExt::setPerfectDimension(const Size& box) {
    if (box.height <= 0) {
        if (box.width > 0) setPerfectWidth(box.width);
        return;
    }
    if (box != perfectDimension_) {
        perfectDimension_ = box;
        setFontSize(requestedFontSize_);
        setDimensions({box.width, 0});
    }
    if (getContentSize().height > box.height) shrinkFontTo(box.height);
}

// The largest size whose lines fit, but never below what can be seen.
void LabelExt::shrinkFontTo(float height) {
    float low = std::min(onePixel(), requestedFontSize_), high = requestedFontSize_;
    while (high - low > kSizeStep) {
        const float middle = (low + high) / 2;
        setFontSize(middle);
        if (getContentSize().height > height) high = middle;
        else low = middle;
    }
    setFontSize(low);
}

void LabelExt::setLetterKerning(float points) {
    setLetterSpacing(points * Director::shared().getContentScaleFactor());
}

// --- Looks ---

void LabelExt::setLabelColor(uint32_t color) { setTextColor(exColor4B(color)); }

void LabelExt::setLabelOutline(uint32_t color, float width) {
    enableOutline(exColor4B(color), design(width));
}

void LabelExt::setLabelShadow(uint32_t color, float x, float y, float blur) {
    enableShadow(exColor4B(color), design(Size{x, y}), blur);
}

void LabelExt::enableVerticalGradient(Color4 top, Color4 bottom) {
    hasGradient_ = true;
    gradientTop_ = top;
    gradientBottom_ = bottom;
    updateShaderProgram();
    if (getKind() == Kind::TrueType) return;
    setTextColor(
        {mean(top.r, bottom.r), mean(top.g, bottom.g), mean(top.b, bottom.b), mean(top.a, bottom.a)});
}

void LabelExt::updateShaderProgram() {
    if (!hasGradient_) return Label::updateShaderProgram();
    setEffectProgram(TDShaders::getInstance()->createProgram(TDShaders::kVerticalGradient));
    setEffectUniform("u_topColor", channels(gradientTop_));
    setEffectUniform("u_bottomColor", channels(gradientBottom_));
}

void LabelExt::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    if (hasGradient_) {
        setEffectUniform("u_textHeight", getContentSize().height + getLineSpacing());
        setEffectUniform("u_line", static_cast<float>(getLineCount()));
    }
    Label::draw(renderer, transform, flags);
}

void LabelExt::setHightLightString(const std::string& text, Color3 normal, Color3 highlight) {
    std::string plain;
    std::vector<std::pair<int, int>> spans;  // in code points
    int length = 0;
    for (std::size_t start = 0, piece = 0; start <= text.size(); ++piece) {
        const std::size_t end = std::min(text.find('#', start), text.size());
        const std::string part = text.substr(start, end - start);
        const int partEnd = length + toCodePoints(part).value_or(U"").size();
        if (piece % 2 == 1) spans.emplace_back(length, partEnd);
        plain += part;
        length = partEnd;
        start = end + 1;
    }
    setString(plain);
    const auto tint = [this](int first, int end, Color3 color) {
        for (int i = first; i < end; ++i)
            if (Sprite* const letter = getLetter(i)) letter->setColor(color);
    };
    tint(0, length, normal);
    for (const auto& [first, end] : spans) tint(first, end, highlight);
}

void LabelExt::setArched(float radius, float angleScale, int direction) {
    if (getKind() != Kind::TrueType || radius < 0.1f) return;
    for (int i = 0; i < getStringLength(); ++i) getLetter(i);
    NodeUtil::Arch(getChildren(), getContentSize().corner() / 2, radius, angleScale, direction);
}
