#pragma once

#include <atomic>
#include <string>
#include <string_view>
#include <vector>

namespace tandrel2d {

enum TDLanguageType : int {
    kLanguageNone = 0,
    kLanguageEnglish,
    kLanguageSimplifiedChinese,
    kLanguageTraditionalChinese,
    kLanguageFrench,
    kLanguageItalian,
    kLanguageGerman,
    kLanguageSpanish,
    kLanguageDutch,
    kLanguageRussian,
    kLanguageKorean,
    kLanguageJapanese,
    kLanguageHungarian,
    kLanguagePortuguese,
    kLanguageArabic,
    kLanguageNorwegian,
    kLanguagePolish,
    kLanguageTurkish,
    kLanguageUkrainian,
    kLanguageRomanian,
    kLanguageBulgarian,
    kLanguageThai,
    kLanguageVietnamese,
    kLanguageIndonesian,
    kLanguageHindi,
    kLanguageCount
};

// Knows all languages, those that the game supports, the device's and the one in use. The player's choice is
// stored by the game. Used on the game thread; only the current language is also read from others.
class TDLanguageManager {
public:
    static TDLanguageManager* sharedInstance();

    static TDLanguageType currentGameLanguage() { return sharedInstance()->getCurrentGameLanguage(); }
    static TDLanguageType systemLanguage() { return sharedInstance()->getSystemLanguage(); }

    // Those that the game speaks, in the order in which the settings offer them. The content compiler makes
    // texts and pictures for them.
    static const std::vector<TDLanguageType>& getGameLanguages();

    static std::string getLanguageCode(TDLanguageType language);  // "En"; the suffix of localised files
    static std::string getLanguageName(TDLanguageType language);  // "English"
    static std::string getLanguageNameCN(TDLanguageType language);
    static std::string getLanguageFontName(TDLanguageType language);
    // From the device's code; English for what the game doesn't speak. The second one can't tell which
    // Chinese the device writes.
    static TDLanguageType getLanguageFromPlatformLanguage(std::string_view code);
    static TDLanguageType getLanguageFromMissedCode(const char* code);

    // The device's language where it is supported, else English, until another one is set.
    TDLanguageType getCurrentGameLanguage();
    TDLanguageType getSystemLanguage();
    void setCurrentGameLanguage(TDLanguageType language);  // telling the screens is the caller's business

    bool isSupportLanguage(TDLanguageType language) const;
    void setSupportLanguage(const std::vector<TDLanguageType>& languages);
    void addSupportLanguage(TDLanguageType language);
    const std::vector<TDLanguageType>& getAllSupportLanguage() const { return supported_; }

private:
    std::atomic<TDLanguageType> system_ = kLanguageNone, current_ = kLanguageNone;
    std::vector<TDLanguageType> supported_ = getGameLanguages();
};

}  // namespace tandrel2d
