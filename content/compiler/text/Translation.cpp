/*
 * Checks that each translated key exists in English with the same placeholders; keys that only
 * English has are not reported, since addTexts fills them in, and english must hold every table of
 * the language, or at throws.
 */
#include "compiler/text/Translation.h"

#include <set>

namespace pack {
namespace {

std::multiset<std::string> placeholders(const std::string& text) {
    std::multiset<std::string> found;
    // In "{n} of {max}" the first brace is at 0 and its end at 2, which gives the three characters
    // "{n}". Order does not matter in the multiset, but a placeholder used twice must appear twice
    // in both texts.
    for (std::size_t at = 0; (at = text.find('{', at)) != std::string::npos; ++at)
        found.insert(text.substr(at, text.find('}', at) - at + 1));
    return found;
}

// Chinese tells how many tenths of the price are left, where others write "off" below the percentage.
bool hasOwnPlaceholders(const std::string& code, const std::string& key) {
    return key == "SpecialOffer.off" && code.starts_with("Zh");
}

}  // namespace

void checkTranslation(const std::string& code, const Language& language, const Language& english,
                      Problems& problems) {
    for (const auto& [table, strings] : language)
        for (const auto& [key, text] : strings) {
            const auto original = english.at(table).find(key);
            const std::string place = code + ", " + table + " \"" + key + "\"";
            if (original == english.at(table).end()) {
                problems.push_back(place + ": English has no such text");
                continue;
            }
            if (placeholders(text) != placeholders(original->second) && !hasOwnPlaceholders(code, key))
                problems.push_back(place + ": English has other placeholders");
        }
}

}  // namespace pack
