/*
 * Works out small sums by recursive descent, one method for each level of binding: comparison,
 * sum, product, factor, then names and calls. Each method eats its part from the front of rest_
 * and answers a number. A fault only clears good_ and the parsing goes on, so results mean nothing
 * until whole() has checked that flag.
 */
#include "compiler/art/Expression.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <numbers>
#include <vector>

namespace pack {
namespace {

double radians(double degrees) { return degrees * std::numbers::pi / 180; }

// The same scattered number from 0 to 1 for the same seed, so that pictures stay as they are.
double noise(double seed) {
    // Only whole thousandths of the seed count, so 2 and 2.0001 give the same number. Changing a
    // constant here changes every picture that uses noise.
    uint32_t bits = static_cast<uint32_t>(static_cast<int64_t>(seed * 1000)) * 2654435761u;
    bits = (bits ^ (bits >> 15)) * 2246822519u;
    // The shift leaves 24 bits, and dividing by 2 to the power of 24 keeps the result below 1.
    return ((bits ^ (bits >> 13)) >> 8) / 16777216.0;
}

class Parser {
public:
    Parser(std::string_view text, const std::function<std::optional<double>(std::string_view)>& value)
        : rest_(text), value_(value) {}

    std::optional<double> whole() {
        const double result = comparison();
        skipBlanks();
        // Text left over, as in "2 3", makes it no sum, and so does a division by zero that
        // reaches the result.
        if (!good_ || !rest_.empty() || !std::isfinite(result)) return std::nullopt;
        return result;
    }

private:
    void skipBlanks() {
        while (!rest_.empty() && rest_.front() == ' ') rest_.remove_prefix(1);
    }
    bool take(char letter) {
        skipBlanks();
        if (rest_.empty() || rest_.front() != letter) return false;
        rest_.remove_prefix(1);
        return true;
    }

    double comparison() {
        const double left = sum();
        // The tolerance lets 0.1 + 0.2 = 0.3 answer 1. Only one comparison fits a level: 1 < 2 < 3
        // leaves text over and fails, (1 < 2) < 3 works.
        if (take('=')) return std::abs(left - sum()) < 1e-9;
        if (take('<')) return left < sum();
        if (take('>')) return left > sum();
        return left;
    }
    double sum() {
        // Adding up in a loop binds to the left: 10 - 4 - 3 is 3, not 9.
        double result = product();
        while (true) {
            if (take('+')) result += product();
            else if (take('-')) result -= product();
            else return result;
        }
    }
    double product() {
        double result = factor();
        while (true) {
            if (take('*')) result *= factor();
            else if (take('/')) result /= factor();
            else return result;
        }
    }
    double factor() {
        if (take('-')) return -factor();
        if (take('(')) {
            const double result = comparison();
            good_ = good_ && take(')');
            return result;
        }
        double number = 0;
        // from_chars skips no blanks itself; the two calls of take above have done it, even when
        // they found nothing.
        const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number);
        if (error == std::errc()) {
            rest_.remove_prefix(end - rest_.data());
            return number;
        }
        return named();
    }
    double named() {
        const auto isLetter = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
        const auto end = std::ranges::find_if_not(rest_, isLetter);
        const std::string_view name = rest_.substr(0, end - rest_.begin());
        rest_.remove_prefix(name.size());
        if (take('(')) return call(name);
        // An empty name means that an operand is missing, as in "2 +", and is not looked up.
        const std::optional<double> number = name.empty() ? std::nullopt : value_(name);
        good_ = good_ && number;
        return number.value_or(0);
    }
    double call(std::string_view name) {
        // All arguments are worked out before the function is chosen. In if(w > 0, 10 / w, 0) with
        // w = 0 the infinite middle value is simply not used, but an unknown name in either branch
        // spoils the whole sum.
        std::vector<double> values{comparison()};
        while (take(',')) values.push_back(comparison());
        good_ = good_ && take(')');
        const double first = values.front(), last = values.back();
        if (name == "sin") return std::sin(radians(first));
        if (name == "cos") return std::cos(radians(first));
        if (name == "floor") return std::floor(first);
        // fmod keeps the sign of the first number: mod(-30, 360) is -30.
        if (name == "mod") return std::fmod(first, last);
        if (name == "min") return std::ranges::min(values);
        if (name == "max") return std::ranges::max(values);
        if (name == "noise") return noise(first);
        if (name == "if" && values.size() == 3) return first != 0 ? values[1] : last;
        good_ = false;
        return 0;
    }

    std::string_view rest_;
    const std::function<std::optional<double>(std::string_view)>& value_;
    bool good_ = true;
};

}  // namespace

std::optional<double> evaluate(std::string_view text,
                               const std::function<std::optional<double>(std::string_view)>& value) {
    return Parser(text, value).whole();
}

std::string numberText(double number) {
    char text[64];
    std::snprintf(text, sizeof text, "%.2f", number);
    std::string result = text;
    // The zeros end at the point at the latest: 100.00 becomes "100." and then 100, 2.50 becomes
    // 2.5.
    result.erase(result.find_last_not_of('0') + 1);
    if (result.back() == '.') result.pop_back();
    return result == "-0" ? "0" : result;
}

}  // namespace pack
