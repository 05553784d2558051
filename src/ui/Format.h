#pragma once

#include <string>
#include <vector>

namespace util {

std::string fill(const std::string& format, const std::vector<std::string>& arguments);

inline std::string toText(const std::string& text) { return text; }
inline std::string toText(int number) { return std::to_string(number); }

// Fills the numbered places of a text: "{0} of {1}". A width pads to the left, a negative one to the right:
// "{0,4}". "{{" is a plain brace. What has no argument is left out.
template <class... Arguments>
std::string Format(const std::string& format, const Arguments&... arguments) {
    return fill(format, {toText(arguments)...});
}

}  // namespace util
