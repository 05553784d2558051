#include <gtest/gtest.h>

#include "compiler/text/Translation.h"

namespace pack {
namespace {

TEST(Translation, KeepsTheKeysAndPlaceholdersOfEnglish) {
    const Language english = {
        {"GameText", {{"Wait", "{0} until {1}"}, {"Play", "Play"}, {"SpecialOffer.off", "OFF"}}}};
    struct Case {
        const char* language;
        const char* key;
        const char* text;
        const char* problem;
    };
    constexpr Case kCases[] = {
        {"De", "Wait", "Bis {1}: {0}", ""},
        {"De", "Wait", "Noch {0}", "De, GameText \"Wait\": English has other placeholders"},
        {"De", "Wait", "{0} bis {2}", "De, GameText \"Wait\": English has other placeholders"},
        {"De", "Wait", "{0} bis {1", "De, GameText \"Wait\": English has other placeholders"},
        {"De", "Play", "Spiel {0}", "De, GameText \"Play\": English has other placeholders"},
        {"De", "Plays", "Spielen", "De, GameText \"Plays\": English has no such text"},
        {"Zht", "SpecialOffer.off", "{0}折", ""},
        {"De", "SpecialOffer.off", "{0}",
         "De, GameText \"SpecialOffer.off\": English has other placeholders"},
    };
    for (const Case& test : kCases) {
        Problems problems;
        checkTranslation(test.language, {{"GameText", {{test.key, test.text}}}}, english, problems);
        EXPECT_EQ(problems.empty() ? "" : problems.front(), test.problem) << test.text;
    }
}

}  // namespace
}  // namespace pack
