#pragma once

#include <array>
#include <initializer_list>
#include <utility>

#include "framework/localization/TDLanguageManager.h"

// A value with its exceptions, in tables too: `{-120, {{kLanguageHindi, -140}}}`. Read in the current
// language.
class ByLanguage {
public:
    using Exception = std::pair<tandrel2d::TDLanguageType, float>;

    constexpr ByLanguage(float usual = 0, std::initializer_list<Exception> others = {}) : usual_(usual) {
        for (const Exception& other : others) others_[count_++] = other;
    }
    operator float() const;
    constexpr bool hasExceptions() const { return count_ > 0; }

private:
    float usual_;
    int count_ = 0;
    std::array<Exception, 15> others_{};
};
