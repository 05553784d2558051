#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace pack {

// Works out a sum such as "w / 2 - 10" or "sin(i * 45)". Angles are degrees; `=`, `<` and `>` answer 1 or 0.
// Names are looked up by `value`. None when the text is no sum or a name has no value.
std::optional<double> evaluate(std::string_view text,
                               const std::function<std::optional<double>(std::string_view)>& value);

// A number as SVG likes it: no trailing zeros, no exponent.
std::string numberText(double number);

}  // namespace pack
