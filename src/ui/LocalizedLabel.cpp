/*
 * Chooses the font and the size of a label by the current game language and sets up the text with
 * them. A size comes either from one number, adapted to the script, or from an exact entry for the
 * language; both are then converted by design(). The language is read while the label is made, so
 * a later change doesn't reach it.
 */
#include "ui/LocalizedLabel.h"

#include <cmath>

#include "common/Design.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kLineSpacing = -10;

float sizeFactor(TDLanguageType language) {
    switch (language) {
        case kLanguageSimplifiedChinese:
        case kLanguageTraditionalChinese:
        case kLanguageKorean:
        case kLanguageJapanese:
        case kLanguageVietnamese: return 0.95f;
        case kLanguageThai: return 1.2f;
        default: return 1;
    }
}

}  // namespace

float LocalizedConstant::getLocalizedFontSize(TDLanguageType language, float size) {
    const float factor = sizeFactor(language);
    // Rounded up after scaling: 86 becomes 82 in Korean (81.7) and 104 in Thai (103.2). A factor
    // of 1 leaves even a broken size as it is.
    return factor == 1 ? size : std::ceil(size * factor);
}

LocalizedLabelOptions* LocalizedLabelOptions::create(float defaultFontSize, float maxLineWidth) {
    return makePooled<LocalizedLabelOptions>(defaultFontSize, maxLineWidth);
}

float LocalizedLabelOptions::getLocalizedFontSize(TDLanguageType language) const {
    const auto exact = exact_.find(language);
    // An exact entry skips the factor for the script, but not the conversion to points.
    return design(exact != exact_.end()
                      ? exact->second
                      : LocalizedConstant::getLocalizedFontSize(language, defaultFontSize_));
}

LocalizedLabel* LocalizedLabel::create(const std::string& text, LocalizedLabelOptions* options) {
    return createWith<LocalizedLabel>([&](LocalizedLabel& label) { return label.initLabel(text, options); });
}

LocalizedLabel* LocalizedLabel::create(const std::string& text, const ByLanguage& fontSize,
                                       float maxLineWidth) {
    // May live on the stack, since initLabel only reads it during the call below.
    LocalizedLabelOptions options(fontSize, maxLineWidth);
    // Only the current language needs its entry, as no other is asked for.
    if (fontSize.hasExceptions())
        options.setLocalizedFontSize(TDLanguageManager::currentGameLanguage(), fontSize);
    return createWith<LocalizedLabel>([&](LocalizedLabel& label) { return label.initLabel(text, &options); });
}

bool LocalizedLabel::initLabel(const std::string& text, const LocalizedLabelOptions* options) {
    if (!options) return false;
    const TDLanguageType language = TDLanguageManager::currentGameLanguage();
    if (!initWithTTF(text, options->getLocalizedFont(language), options->getLocalizedFontSize(language)))
        return false;
    // Already in points, so unlike the line spacing it isn't converted.
    setMaxLineWidth(options->getMaxLineWidth());
    setLineSpacing(design(kLineSpacing));
    return true;
}
