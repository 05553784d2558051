#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

// One name of a pattern, with what each of its braces stands for: `a` for the first pair, `b` for the second.
struct Choice {
    std::string name;
    std::map<std::string, std::string> values;
};

// All names that a pattern of the catalogue stands for. `{1-8}` is a range, `{a,b}` a choice (also of an
// empty part), `{0-9 x}` one name a character, `{languages}` the codes of the game's languages; the same
// braces twice in one pattern stand for the same value.
std::vector<Choice> expandChoices(std::string_view pattern);

}  // namespace pack
