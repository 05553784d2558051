/*
 * Decides which language the game runs in and looks up codes, names and fonts in one table. While
 * current_ is kLanguageNone nothing is chosen yet, and the first question resolves it from the
 * device, with English for an unsupported language. Setting a language requires it to be in
 * supported_, so that list has to be filled first. current_ is exchanged atomically because
 * several threads may ask for it, and replacing a choice clears the cache of TDLocalizedString.
 */
#include "framework/localization/TDLanguageManager.h"

#include <algorithm>
#include <cstring>

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "framework/AppConstants.h"
#include "framework/localization/TDLocalizedString.h"
#include "framework/system/TDDeviceHelper.h"

namespace tandrel2d {
namespace {

struct Language {
    const char *code, *name, *nameCN;
    // The address of the font constant, not its text: the table reads nothing from the constants
    // while it is set up, and getLanguageFontName follows the pointer when asked.
    const char* const* font;
};

// In the order of TDLanguageType.
const Language kLanguages[] = {
    {"", "Other", "其他", &kDefaultFontName},
    {"En", "English", "英语", &kDefaultFontName},
    {"Zh", "SimpleChinese", "简体中文", &kFontNameZH},
    {"Zht", "TraditionalChinese", "繁体中文", &kFontNameZHT},
    {"Fr", "French", "法语", &kDefaultFontName},
    {"It", "Italian", "意大利语", &kDefaultFontName},
    {"De", "German", "德语", &kDefaultFontName},
    {"Es", "Spanish", "西班牙语", &kDefaultFontName},
    {"Nl", "Dutch", "荷兰语", &kDefaultFontName},
    {"Ru", "Russian", "俄语", &kDefaultFontName},
    {"Ko", "Korean", "韩语", &kFontNameKo},
    {"Ja", "Japanese", "日语", &kFontNameJa},
    {"Hu", "Hungarian", "匈牙利语", &kDefaultFontName},
    {"Pt", "Portuguese", "葡萄牙语", &kDefaultFontName},
    {"Ar", "Arabic", "阿拉伯语", &kDefaultFontName},
    {"No", "Norwegian", "挪威语", &kDefaultFontName},
    {"Pl", "Polish", "波兰语", &kDefaultFontName},
    {"Tr", "Turkish", "土耳其语", &kDefaultFontName},
    {"Uk", "Ukrainian", "乌克兰语", &kDefaultFontName},
    {"Ro", "Romanian", "罗马尼亚语", &kDefaultFontName},
    {"Bg", "Bulgarian", "保加利亚语", &kDefaultFontName},
    {"Th", "Thai", "泰语", &kFontNameTh},
    {"Vi", "Vietnamese", "越南语", &kFontNameVi},
    {"Id", "Indonesian", "印尼语", &kDefaultFontName},
    {"Hi", "Hindi", "印地语", &kFontNameHi},
};
// Catches a language without a row and a row without a language, but not rows in the wrong order.
static_assert(std::size(kLanguages) == kLanguageCount);

// Values outside the table get the row of kLanguageNone, so a number cast to the type cannot read
// past the array.
const Language& row(TDLanguageType language) {
    const bool known = language > kLanguageNone && language < kLanguageCount;
    return kLanguages[known ? language : kLanguageNone];
}

TDLanguageType deviceLanguage() {
    return TDLanguageManager::getLanguageFromPlatformLanguage(engine::Device::language());
}

}  // namespace

TDLanguageManager* TDLanguageManager::sharedInstance() {
    // Made on first use, and once only even if several threads come first together. Nothing here
    // deletes it.
    static TDLanguageManager* manager = new TDLanguageManager;
    return manager;
}

const std::vector<TDLanguageType>& TDLanguageManager::getGameLanguages() {
    // Codes are matched against these alone, so a language that has just a table row, such as
    // Dutch, is resolved as English. kLanguageNone must stay out: its empty code would match every
    // text.
    static const std::vector languages = {kLanguageEnglish,
                                          kLanguageSimplifiedChinese,
                                          kLanguageTraditionalChinese,
                                          kLanguageRussian,
                                          kLanguagePortuguese,
                                          kLanguageSpanish,
                                          kLanguageGerman,
                                          kLanguageFrench,
                                          kLanguageItalian,
                                          kLanguageJapanese,
                                          kLanguageKorean,
                                          kLanguageVietnamese,
                                          kLanguageTurkish,
                                          kLanguageThai,
                                          kLanguageIndonesian,
                                          kLanguageHindi};
    return languages;
}

std::string TDLanguageManager::getLanguageCode(TDLanguageType language) { return row(language).code; }
std::string TDLanguageManager::getLanguageName(TDLanguageType language) { return row(language).name; }
std::string TDLanguageManager::getLanguageNameCN(TDLanguageType language) { return row(language).nameCN; }
std::string TDLanguageManager::getLanguageFontName(TDLanguageType language) { return *row(language).font; }

TDLanguageType TDLanguageManager::getLanguageFromPlatformLanguage(std::string_view code) {
    // The device is asked for the script because only two letters go on from here: zh-Hans and
    // zh-Hant would both become "zh", which matches Simplified Chinese.
    if (code.starts_with("zh") && TDDeviceHelper::isChineseTraditionalSystem())
        return kLanguageTraditionalChinese;
    // "pt-BR" becomes "pt" and gives Portuguese; an empty code stays empty and gives English. The
    // copy supplies the closing NUL that a string_view need not have.
    return getLanguageFromMissedCode(std::string(code.substr(0, 2)).c_str());
}

TDLanguageType TDLanguageManager::getLanguageFromMissedCode(const char* code) {
    if (!code) return kLanguageEnglish;
    if (std::string_view(code).starts_with("in")) return kLanguageIndonesian;  // its older code
    for (const TDLanguageType language : getGameLanguages()) {
        const char* const own = row(language).code;
        // Compares without regard to case and only over the length of the table's code, so "ru"
        // and "RU-ru" both match "Ru". A shorter code such as "r" does not match, as its NUL
        // differs.
        if (::strncasecmp(code, own, std::strlen(own)) == 0) return language;
    }
    return kLanguageEnglish;
}

TDLanguageType TDLanguageManager::getCurrentGameLanguage() {
    // A local copy, because the exchange at the end needs one: if another thread was first, the
    // exchange fails and writes that thread's language into it, and this is returned.
    TDLanguageType current = current_;
    if (current != kLanguageNone) return current;
    const TDLanguageType device = deviceLanguage();
    // English is the fallback even when the support list lacks it.
    const TDLanguageType resolved = isSupportLanguage(device) ? device : kLanguageEnglish;
    // Another thread may ask at the same time, and a choice made meanwhile stands.
    return current_.compare_exchange_strong(current, resolved) ? resolved : current;
}

TDLanguageType TDLanguageManager::getSystemLanguage() {
    // Asked once and kept, so a later change in the device settings is not seen. Unlike the game
    // language, the result need not be supported.
    if (system_ == kLanguageNone) system_ = deviceLanguage();
    return system_;
}

void TDLanguageManager::setCurrentGameLanguage(TDLanguageType language) {
    if (!isSupportLanguage(language))
        return engine::log(
            "Warning: setCurrentGameLanguage failed! Unsupport language! Add to support list first!!!!");
    // exchange returns the former language, so setting the same one again keeps the cache. The new
    // language is in place before the cache is cleared, so texts looked up afterwards are not
    // cached in the old one.
    if (current_.exchange(language) != language) TDLocalizedString::clearCache();
}

bool TDLanguageManager::isSupportLanguage(TDLanguageType language) const {
    return std::ranges::find(supported_, language) != supported_.end();
}

void TDLanguageManager::setSupportLanguage(const std::vector<TDLanguageType>& languages) {
    if (languages == supported_) return;  // another thread may be reading
    // Stored before the test below, which has to judge the current language by the new list.
    supported_ = languages;
    if (current_ == kLanguageNone || isSupportLanguage(current_)) return;
    // The choice is no longer supported. The next getCurrentGameLanguage resolves it from the
    // device again, against the new list.
    current_ = kLanguageNone;
    TDLocalizedString::clearCache();
}

void TDLanguageManager::addSupportLanguage(TDLanguageType language) {
    // Keeps the list free of duplicates. An addition cannot make the current language unsupported,
    // so neither it nor the cache is reset; a fallback to English made earlier stays too.
    if (!isSupportLanguage(language)) supported_.push_back(language);
}

}  // namespace tandrel2d
