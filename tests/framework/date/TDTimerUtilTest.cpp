/*
 * Checks how spans of time are put into words: singular or plural, short forms, and the marks and
 * spaces of a language. The words come from a table written to a temporary folder, which serves as
 * the asset root until the end of the test.
 */
#include <gtest/gtest.h>

#include "engine/files/PropertyList.h"
#include "engine/support/TemporaryFolder.h"
#include "framework/date/TDTimerUtil.h"
#include "framework/localization/TDLanguageManager.h"
#include "framework/localization/TDLocalizedString.h"

using namespace tandrel2d;

TEST(TimerUtil, DurationsInWords) {
    const TemporaryFolder folder;
    auto& files = engine::Files::shared();
    const std::string oldRoot = files.root();
    files.setRoot(folder.path());
    files.createFolder(folder.path() + "Text/TDDateText");
    engine::ValueMap words;
    for (const char* key : {"Day", "Days", "Hour", "Hours", "Minute", "Minutes", "Second", "Seconds"})
        words[key] = engine::Value(key);
    // Adding 32 turns an ASCII capital into its small letter: "Days" gives 'D', 68, and so "d",
    // 100.
    for (const char* key : {"Days", "Hours", "Minutes", "Seconds"})
        words[std::string(key) + ".Short"] = engine::Value(std::string(1, static_cast<char>(key[0] + 32)));
    engine::writePropertyList(words, folder.path() + TDTimerUtil::kLocalizedFile);
    // Texts cached from another root would hide the new table; the same holds at the end, when the
    // old root returns.
    TDLocalizedString::clearCache();
    auto* languages = TDLanguageManager::sharedInstance();
    languages->setCurrentGameLanguage(kLanguageEnglish);

    using T = TDTimerUtil;
    // Hours become a fraction of a day, 12 as .5, while 2 vanish in rounding. 75 s carry over: 2
    // minutes become 3 and 15 s stay.
    const std::pair<std::string, const char*> cases[] = {
        {T::localizedDays(1, 12), "1.5 Days"},
        {T::localizedDays(1, 2), "1 Day"},
        {T::localizedDays(0, 36), "1.5 Days"},
        {T::localizedDays(0, 0), "0 Day"},
        {T::localizedDaysShort(3, 0), "3d"},
        {T::localizedDaysHoursShort(3, 4), "3d 4h"},
        {T::localizedHoursMinutes(2, 0), "2 Hours"},
        {T::localizedHoursMinutes(1, 1), "1 Hour 1 Minute"},
        {T::localizedMinutesSeconds(2, 75), "3 Minutes 15 Seconds"},
        {T::localizedSeconds(1), "1 Second"},
        {T::localizedSecondsShort(9), "9s"},
    };
    for (const auto& [text, wanted] : cases) EXPECT_EQ(text, wanted);

    // The words stay the same, as there is one table; only the decimal comma, and for Japanese the
    // missing spaces, differ.
    languages->setCurrentGameLanguage(kLanguageGerman);
    EXPECT_EQ(T::localizedDays(1, 12), "1,5 Days");
    languages->setCurrentGameLanguage(kLanguageJapanese);
    EXPECT_EQ(T::localizedHoursMinutes(1, 30), "1Hour30Minutes");

    languages->setCurrentGameLanguage(kLanguageEnglish);
    TDLocalizedString::clearCache();
    files.setRoot(oldRoot);
}
