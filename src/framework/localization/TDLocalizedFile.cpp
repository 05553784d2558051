/*
 * Builds the name of a file's language variant by putting a suffix before the extension.
 * getLocalizedFile() takes the current language, gets its suffix from getSuffix() and, if asked,
 * tries the substitutes on disk in turn. The suffixes are made on first use and shared by the
 * threads under one mutex.
 */
#include "framework/localization/TDLocalizedFile.h"

#include <vector>

#include "engine/base/Create.h"
#include "engine/files/Files.h"

namespace tandrel2d {
namespace {

// Where the extension begins, the point included; packed files have two parts to it ("Tiles.pvr.ccz").
std::size_t extensionStart(const std::string& name) {
    // "Tiles.pvr.ccz" has its last point at 9 and, being packed, is searched again from 8, which
    // gives 5. "Hud.png" gives 3, and a name without a point its full length, so that the suffix
    // lands at the end.
    const std::size_t point = name.rfind('.');
    if (point == std::string::npos) return name.size();
    const std::string extension = name.substr(point);
    const bool packed =
        extension == ".ccz" || extension == ".CCZ" || extension == ".gz" || extension == ".GZ";
    const std::size_t inner = packed && point > 0 ? name.rfind('.', point - 1) : std::string::npos;
    return inner == std::string::npos ? point : inner;
}

// In the order in which a missing variant is replaced.
std::vector<TDLanguageType> substitutes(TDLanguageType language) {
    // French gives French, English; Simplified Chinese gives itself, Traditional, English; English
    // only itself.
    std::vector<TDLanguageType> languages = {language};
    if (language == kLanguageSimplifiedChinese) languages.push_back(kLanguageTraditionalChinese);
    if (language == kLanguageTraditionalChinese) languages.push_back(kLanguageSimplifiedChinese);
    if (language != kLanguageEnglish) languages.push_back(kLanguageEnglish);
    return languages;
}

}  // namespace

TDLocalizedFile* TDLocalizedFile::sharedInstance() {
    static TDLocalizedFile* resolver = new TDLocalizedFile;
    return resolver;
}

TDString* TDLocalizedFile::getSuffix(TDLanguageType language) {
    // The mutex is not recursive, so callers such as getLocalizedFile() must not hold it.
    const std::lock_guard lock(mutex_);
    if (TDString* suffix = suffixes_.find(language)) return suffix;
    // Not from the release pool, which belongs to the game thread.
    const auto suffix = engine::make<TDString>('-' + TDLanguageManager::getLanguageCode(language));
    suffixes_.insert(language, suffix);
    return suffix;
}

// The suffix is stored as given; a leading '-' like the one that getSuffix() adds has to be part
// of it.
void TDLocalizedFile::setSuffixForLanguage(const std::string& suffix, TDLanguageType language) {
    const std::lock_guard lock(mutex_);
    suffixes_.insert(language, engine::make<TDString>(suffix));
}

std::string TDLocalizedFile::getLocalizedFile(const std::string& name, bool checkExist) {
    const TDLanguageType current = TDLanguageManager::currentGameLanguage();
    const std::string& suffix = getSuffix(current)->getString();
    // A name that already carries the suffix, such as "Hud-Ja.png" in Japanese, is not given a
    // second one.
    if (suffix.empty() || name.find(suffix) != std::string::npos) return name;

    const std::size_t end = extensionStart(name);
    const auto variant = [&](TDLanguageType language) {
        return name.substr(0, end) + getSuffix(language)->getString() + name.substr(end);
    };
    if (!checkExist) return variant(current);
    for (const TDLanguageType language : substitutes(current))
        if (std::string file = variant(language); engine::Files::shared().exists(file)) return file;
    return name;
}

}  // namespace tandrel2d
