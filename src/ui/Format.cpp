#include "ui/Format.h"

#include <cstdlib>

namespace {

// What stands between two braces: index [, width] [: anything].
std::string fillPlace(const std::string& place, const std::vector<std::string>& arguments) {
    char* end = nullptr;
    const long index = std::strtol(place.c_str(), &end, 10);
    if (index < 0 || index >= static_cast<long>(arguments.size())) return {};
    std::string text = arguments[index];
    const long width = *end == ',' ? std::strtol(end + 1, nullptr, 10) : 0;
    const long missing = std::abs(width) - static_cast<long>(text.size());
    if (missing > 0) text.insert(width > 0 ? 0 : text.size(), missing, ' ');
    return text;
}

}  // namespace

std::string util::fill(const std::string& format, const std::vector<std::string>& arguments) {
    std::string filled;
    std::size_t start = 0;
    while (true) {
        const std::size_t open = format.find('{', start);
        filled += format.substr(start, open - start);
        if (open == std::string::npos) return filled;
        if (format.compare(open, 2, "{{") == 0) {
            filled += '{';
            start = open + 2;
            continue;
        }
        const std::size_t close = format.find('}', open);
        if (close == std::string::npos) return filled + format.substr(open);
        filled += fillPlace(format.substr(open + 1, close - open - 1), arguments);
        start = close + 1;
    }
}
