#pragma once

#include <cstdint>
#include <string>

#include "engine/text/Label.h"

// The text of all screens: fits into a width, a height or a box, and takes colours as packed numbers
// (0xRRGGBBAA). Font sizes, widths and boxes are points; outlines and shadows are design units,
// but a shadow is blurred by points. Where a font file is missing or damaged, the system's font stands in: no
// screen asks whether its label could be made.
class LabelExt : public engine::Label {
public:
    using HAlignment = engine::TextHAlignment;
    using VAlignment = engine::TextVAlignment;

    static LabelExt* createWithSystemFont(const std::string& text, const std::string& family, float fontSize,
                                          const engine::Size& dimensions = {},
                                          HAlignment horizontal = HAlignment::Left,
                                          VAlignment vertical = VAlignment::Top);
    static LabelExt* createWithBMFont(const std::string& fontFile, const std::string& text,
                                      HAlignment horizontal = HAlignment::Left, int maxLineWidth = 0,
                                      engine::Vec2 imageOffset = {});
    static LabelExt* createWithTTF(const std::string& text, const std::string& fontFile, float fontSize,
                                   const engine::Size& dimensions = {},
                                   HAlignment horizontal = HAlignment::Left,
                                   VAlignment vertical = VAlignment::Top);
    static LabelExt* createWithTTF(const engine::TTFConfig& config, const std::string& text,
                                   HAlignment horizontal = HAlignment::Left, int maxLineWidth = 0);
    // In the font of the current language.
    static LabelExt* createWithLocalizationTTF(const std::string& text, float fontSize,
                                               float maxLineWidth = 0,
                                               HAlignment horizontal = HAlignment::Left,
                                               VAlignment vertical = VAlignment::Top);

    explicit LabelExt(HAlignment horizontal = HAlignment::Left, VAlignment vertical = VAlignment::Top);
    bool initWithLocalizationTTF(const std::string& text, float fontSize, float maxLineWidth);

    // --- Text and size ---
    void setString(const std::string& text) override;  // starts from the requested size and is fitted again
    void setFontSize(float points) { applyFontSize(points); }  // the requested size stays
    bool setTTFConfig(const engine::TTFConfig& config) override;
    bool setBMFontFilePath(const std::string& fontFile, engine::Vec2 imageOffset = {},
                           float fontSize = 0) override;
    void setSystemFontSize(float fontSize) override;
    void setOriginalScale(float scale);  // the one that fitting starts from

    void setPerfectWidth(float width);                  // scales down what is wider; below 0: no limit
    void setPerfectHeight(float height);                // and what is higher
    void setPerfectDimension(const engine::Size& box);  // wraps, and takes a smaller font until it fits

    void setLetterKerning(float points);
    void setLineKerning(float points) { setLineSpacing(points); }
    void setUnderlineWidth(float width) { setLineWidth(width); }

    // --- Looks ---
    void setLabelColor(uint32_t color);
    void setLabelOutline(uint32_t color, float width);
    void setLabelShadow(uint32_t color, float x, float y, float blur = 0);
    void setLabelShadow(uint32_t color, const engine::Size& offset) {
        setLabelShadow(color, offset.width, offset.height);
    }
    void enableVerticalGradient(engine::Color4 top, engine::Color4 bottom);  // of each line
    void setHightLightString(const std::string& text, engine::Color3 normal,
                             engine::Color3 highlight);             // "like #this# one"
    void setArched(float radius, float angleScale, int direction);  // see NodeUtil::Arch

    void draw(engine::Renderer& renderer, const engine::Transform& transform, uint32_t flags) override;

protected:
    void updateShaderProgram() override;

private:
    void updatePerfectSize();
    void shrinkFontTo(float height);

    float perfectWidth_ = -1, perfectHeight_ = -1;
    engine::Size perfectDimension_;
    float originalScale_ = 1;
    float requestedFontSize_ = 0;
    bool hasGradient_ = false;
    engine::Color4 gradientTop_, gradientBottom_;
};
