#pragma once

#include <map>
#include <string>

#include "framework/localization/TDLanguageManager.h"
#include "ui/ByLanguage.h"
#include "ui/LabelExt.h"

// Scripts whose letters look smaller or larger than Latin ones are set in another size.
class LocalizedConstant {
public:
    static std::string getLocalizedFont(tandrel2d::TDLanguageType language) {
        return tandrel2d::TDLanguageManager::getLanguageFontName(language);
    }
    static float getLocalizedFontSize(tandrel2d::TDLanguageType language, float size);
};

// Sizes are design units, the line width is in points.
class LocalizedLabelOptions : public engine::Ref {
public:
    static LocalizedLabelOptions* create(float defaultFontSize, float maxLineWidth);
    LocalizedLabelOptions(float defaultFontSize, float maxLineWidth)
        : defaultFontSize_(defaultFontSize), maxLineWidth_(maxLineWidth) {}

    void setLocalizedFontSize(tandrel2d::TDLanguageType language, float size) { exact_[language] = size; }
    float getLocalizedFontSize(tandrel2d::TDLanguageType language) const;  // in points
    static std::string getLocalizedFont(tandrel2d::TDLanguageType language) {
        return LocalizedConstant::getLocalizedFont(language);
    }
    float getMaxLineWidth() const { return maxLineWidth_; }

private:
    float defaultFontSize_, maxLineWidth_;
    std::map<tandrel2d::TDLanguageType, float> exact_;  // taken as they are
};

// A text in the font and size of the language in which it was made.
class LocalizedLabel : public LabelExt {
public:
    static LocalizedLabel* create(const std::string& text, LocalizedLabelOptions* options);
    // One size for all languages follows the script; sizes that were chosen by language are taken as they
    // are.
    static LocalizedLabel* create(const std::string& text, const ByLanguage& fontSize, float maxLineWidth);

    LocalizedLabel() : LabelExt(HAlignment::Center, VAlignment::Center) {}
    bool initLabel(const std::string& text, const LocalizedLabelOptions* options);
};
