/*
 * Turns a pattern with braces into its full list of names by recursion: expand settles the first
 * pair, once for each option from optionsOf, and calls itself until no pair is left. The first
 * braces vary slowest, so x{1-2}{a,b} gives x1a, x1b, x2a, x2b.
 */
#include "compiler/art/Choices.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "framework/localization/TDLanguageManager.h"

namespace pack {
namespace {

void addOptions(std::string_view part, std::vector<std::string>& options) {
    // The search starts at the second character, so a leading dash is part of the text. With
    // nothing behind the dash the part stays as it is.
    const std::size_t dash = part.find('-', 1);
    if (dash == std::string_view::npos || dash + 1 == part.size()) {
        options.emplace_back(part);
        return;
    }
    const int last = engine::parseInt(part.substr(dash + 1));
    // 08-12 has width 2 and gives 08, 09, 10 and so on; 8-12 has width 1 and gets no zeros.
    const std::size_t digits = part.front() == '0' ? dash : 1;  // 01 to 08 keep their zero
    for (int number = engine::parseInt(part); number <= last; ++number) {
        std::string& option = options.emplace_back(std::to_string(number));
        option.insert(0, digits - std::min(digits, option.size()), '0');
    }
}

std::vector<std::string> optionsOf(std::string_view braces) {
    // One comma anywhere makes blanks a part of the options.
    const char divider = braces.find(',') != std::string_view::npos ? ',' : ' ';
    std::vector<std::string> options;
    if (braces == "languages") {
        std::ranges::transform(tandrel2d::TDLanguageManager::getGameLanguages(), std::back_inserter(options),
                               tandrel2d::TDLanguageManager::getLanguageCode);
        return options;
    }
    while (true) {
        const std::size_t end = braces.find(divider);
        addOptions(braces.substr(0, end), options);
        if (end == std::string_view::npos) return options;
        braces.remove_prefix(end + 1);
    }
}

void replaceAll(std::string& text, std::string_view what, std::string_view with) {
    for (std::size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + with.size()))
        text.replace(at, what.size(), with);
}

void expand(Choice choice, std::vector<Choice>& result) {
    const std::size_t open = choice.name.find('{');
    const std::size_t close = choice.name.find('}', open);
    if (open == std::string::npos || close == std::string::npos) {
        result.push_back(std::move(choice));
        return;
    }
    const std::string braces = choice.name.substr(open, close - open + 1);
    // The key counts the pairs settled so far. Equal braces use up only one key, since replaceAll
    // swaps all of them at once.
    const std::string key(1, static_cast<char>('a' + choice.values.size()));
    for (const std::string& option : optionsOf(std::string_view(braces).substr(1, braces.size() - 2))) {
        Choice next = choice;
        replaceAll(next.name, braces, option);
        next.values[key] = option;
        expand(std::move(next), result);
    }
}

}  // namespace

std::vector<Choice> expandChoices(std::string_view pattern) {
    std::vector<Choice> result;
    expand({std::string(pattern), {}}, result);
    return result;
}

}  // namespace pack
