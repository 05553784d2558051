/*
 * Checks how the device's locale leads to a game language and how that language picks files, texts
 * and values. The language manager is shared by the process, and so are the file root and the
 * locale; the fixture therefore gives each test an empty folder and English, and restores the root
 * and locale afterwards. Tests then choose a language and look at what the file, text and value
 * classes make of it.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/files/Files.h"
#include "engine/files/PropertyList.h"
#include "engine/platform/Device.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/LogLines.h"
#include "framework/localization/TDLanguageValues.h"
#include "framework/localization/TDLocalizedFile.h"
#include "framework/localization/TDLocalizedString.h"

using namespace tandrel2d;
using engine::Files;

namespace {

// An asset root of its own, with the default languages and none chosen.
class Localization : public testing::Test {
protected:
    void SetUp() override {
        oldRoot = Files::shared().root();
        Files::shared().setRoot(folder.path());
        device("en");
    }
    void TearDown() override {
        Files::shared().setRoot(oldRoot);
        device(oldLocale.c_str());
    }

    // Forgets the language in use: the next question asks the device again.
    void device(const char* locale) {
        engine::Device::setLocale(locale);
        // A copy, because the list is emptied on the next line. With no language supported the one
        // in use is dropped, and putting the list back leaves the choice to the new locale.
        const std::vector<TDLanguageType> languages = manager->getAllSupportLanguage();
        manager->setSupportLanguage({});
        manager->setSupportLanguage(languages);
    }
    void writeTable(const char* name, const char* text) {
        engine::writePropertyList(
            engine::ValueMap{{"Hello", engine::Value(text)}, {"Empty", engine::Value("")}},
            folder.path() + name);
    }

    TDLanguageManager* manager = TDLanguageManager::sharedInstance();
    TemporaryFolder folder;
    // Read while the fixture is being built, before SetUp() changes the locale.
    std::string oldRoot, oldLocale = engine::Device::locale();
};

}  // namespace

TEST_F(Localization, DeviceLanguagesLeadToTheGames) {
    // The region does not matter for German, so de_AT is enough; "in" is the older code for
    // Indonesian, and locales that name no known language end in English.
    const std::pair<const char*, TDLanguageType> cases[] = {{"en_US.UTF-8", kLanguageEnglish},
                                                            {"de_AT", kLanguageGerman},
                                                            {"in", kLanguageIndonesian},
                                                            {"hi", kLanguageHindi},
                                                            {"zh_CN", kLanguageSimplifiedChinese},
                                                            {"vi_VN", kLanguageVietnamese},
                                                            {"x", kLanguageEnglish},
                                                            {"C.UTF-8", kLanguageEnglish}};
    for (const auto& [locale, language] : cases) {
        device(locale);
        EXPECT_EQ(TDLanguageManager::currentGameLanguage(), language) << locale;
    }
    // Feeds each language's own code back as the locale: it must lead to the same language, or to
    // English where the game does not support it.
    for (int i = kLanguageEnglish; i < kLanguageCount; ++i) {
        const auto language = static_cast<TDLanguageType>(i);
        if (language == kLanguageTraditionalChinese) continue;  // the app's Java part tells it
        device(TDLanguageManager::getLanguageCode(language).c_str());
        EXPECT_EQ(TDLanguageManager::currentGameLanguage(),
                  manager->isSupportLanguage(language) ? language : kLanguageEnglish);
    }
}

TEST_F(Localization, UnsupportedLanguagesAreRefused) {
    LogLines log;
    // The count is one past the last language, so it is refused with a warning and English stays
    // in use.
    manager->setCurrentGameLanguage(kLanguageCount);
    EXPECT_EQ(log.take().at(0),
              "Warning: setCurrentGameLanguage failed! Unsupport language! Add to support list first!!!!");
    EXPECT_EQ(TDLanguageManager::currentGameLanguage(), kLanguageEnglish);
    EXPECT_EQ(TDLanguageManager::getLanguageCode(kLanguageTraditionalChinese), "Zht");
    EXPECT_EQ(TDLanguageManager::getLanguageName(static_cast<TDLanguageType>(99)), "Other");
}

TEST_F(Localization, NamesOfVariants) {
    manager->setCurrentGameLanguage(kLanguageJapanese);
    auto* files = TDLocalizedFile::sharedInstance();
    // The language goes before the ending. ".pvr.ccz" counts as one ending but ".tar.bz2" does
    // not, and a name that already carries a language is left alone.
    const std::pair<const char*, const char*> cases[] = {{"Sheets/Hud.pvr.ccz", "Sheets/Hud-Ja.pvr.ccz"},
                                                         {"Sheets/Hud.png", "Sheets/Hud-Ja.png"},
                                                         {"Hud.CCZ", "Hud-Ja.CCZ"},
                                                         {"Map.tar.bz2", "Map.tar-Ja.bz2"},
                                                         {"Save.", "Save-Ja."},
                                                         {"Intro", "Intro-Ja"},
                                                         {".gz", "-Ja.gz"},
                                                         {"Hud-Ja.png", "Hud-Ja.png"}};
    for (const auto& [name, variant] : cases) EXPECT_EQ(files->getLocalizedFile(name, false), variant);
    manager->setCurrentGameLanguage(kLanguageSimplifiedChinese);
    // A name marked for another language than the current one is kept too.
    EXPECT_EQ(files->getLocalizedFile("UI/Title-Zht.png", false), "UI/Title-Zht.png");
}

TEST_F(Localization, MissingVariantsAreReplaced) {
    manager->setCurrentGameLanguage(kLanguageTraditionalChinese);
    auto* files = TDLocalizedFile::sharedInstance();
    EXPECT_EQ(files->getLocalizedFile("Text.plist", true), "Text.plist");
    // Writes the variants from the poorest match to the best, and each new one takes over. For
    // traditional Chinese the order of preference is therefore Zht, Zh, En and last the plain
    // name.
    for (const char* name : {"Text-En.plist", "Text-Zh.plist", "Text-Zht.plist"}) {
        writeTable(name, "x");
        EXPECT_EQ(files->getLocalizedFile("Text.plist", true), name);
    }
    // When no variant exists the name comes back unchanged, even if that file is missing as well.
    EXPECT_EQ(files->getLocalizedFile(folder.path() + "None.plist", true), folder.path() + "None.plist");
    manager->setCurrentGameLanguage(kLanguageEnglish);
    Files::shared().remove(folder.path() + "Text-En.plist");
    // The Chinese files are still there, but English does not fall back to them.
    EXPECT_EQ(files->getLocalizedFile("Text.plist", true), "Text.plist");
}

TEST_F(Localization, TextsFollowTheLanguage) {
    // Asked before any table exists. The empty answer must not be remembered, as the same question
    // finds the text once the files are written.
    EXPECT_EQ(TDLocalizedString::getLocalizedString("Hello", "T.plist")->getString(), "");
    writeTable("T-En.plist", "Hello!");
    writeTable("T-De.plist", "Hallo!");
    EXPECT_EQ(TDLocalizedString::getLocalizedString("Hello", "T.plist")->getString(), "Hello!");
    manager->setCurrentGameLanguage(kLanguageGerman);
    std::string elsewhere;
    // Looks the text up away from the main thread; join() makes the result ready to read below.
    std::thread([&] {
        elsewhere = TDLocalizedString::sharedInstance()->getLocalizedStringThreadSafe("Hello", "T.plist");
    }).join();
    EXPECT_EQ(elsewhere, "Hallo!");
    // An empty key, an empty text and an unknown key all give an empty string, not null.
    for (const char* key : {"", "Empty", "Missing"})
        EXPECT_EQ(TDLocalizedString::getLocalizedString(key, "T.plist")->getString(), "") << key;
}

TEST_F(Localization, ValuesPerLanguage) {
    manager->setCurrentGameLanguage(kLanguageGerman);
    TDLanguageFitNumber width(60, kLanguageEnglish);
    width.setNumber(80, kLanguageFrench);
    // German has no number yet, so the English 60 stands in and the French 80 is ignored.
    EXPECT_EQ(width.intValue(), 60);
    width.setNumber(52, kLanguageGerman);
    // A second number for the same language replaces the first.
    width.setNumber(53, kLanguageGerman);
    EXPECT_EQ(width.intValue(), 53);
    EXPECT_EQ(TDLanguageFitString().getString(), nullptr);
    // With neither a German nor an English value the answer is the default vector, not the French
    // one; a string without values gives null instead.
    EXPECT_EQ(TDLanguageFitVec2(engine::Vec2{1, 2}, kLanguageFrench).getVec2(), engine::Vec2());
}
