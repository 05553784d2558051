#pragma once

#include <array>
#include <compare>
#include <string>

#include "framework/coding/TDCoding.h"

namespace tandrel2d {

// A version such as 1.2.3, of up to four codes that compare as numbers. Compares with versions and texts;
// null counts as 0.0.0.0.
class TDVersion final : public TDCoding {
public:
    static TDVersion* create(const std::string& text);
    static TDVersion* create(int code1, int code2, int code3, int code4);

    TDVersion() = default;
    explicit TDVersion(const std::string& text) { setVersion(text); }
    TDVersion(int code1, int code2, int code3, int code4) : codes_{code1, code2, code3, code4} {}
    TDVersion(const TDVersion& other) : TDCoding(), codes_(other.codes_) {}

    int getVersionCode1() const { return codes_[0]; }
    int getVersionCode2() const { return codes_[1]; }
    int getVersionCode3() const { return codes_[2]; }
    int getVersionCode4() const { return codes_[3]; }
    void setVersionCode1(int code) { codes_[0] = code; }
    void setVersionCode2(int code) { codes_[1] = code; }
    void setVersionCode3(int code) { codes_[2] = code; }
    void setVersionCode4(int code) { codes_[3] = code; }
    void setVersion(const std::string& text);  // a code that the text lacks stays as it is

    TDVersion& operator=(const TDVersion& other) { return *this = &other; }
    TDVersion& operator=(const TDVersion* other) {
        codes_ = codesOf(other);
        return *this;
    }
    TDVersion& operator=(const std::string& text) {
        setVersion(text);
        return *this;
    }

    template <class T>
    bool operator==(const T& other) const {
        return codes_ == codesOf(other);
    }
    template <class T>
    std::strong_ordering operator<=>(const T& other) const {
        // The phone's standard library has no <=> for arrays.
        const Codes codes = codesOf(other);
        if (codes_ == codes) return std::strong_ordering::equal;
        return codes_ < codes ? std::strong_ordering::less : std::strong_ordering::greater;
    }
    template <class T>
    bool isEqual(const T& other) const {
        return *this == other;
    }
    template <class T>
    bool isHigherThan(const T& other) const {
        return *this > other;
    }
    template <class T>
    bool isSmallerThan(const T& other) const {
        return *this < other;
    }

    void encodeWithCoder(TDCoder* coder) override;
    void initWithCoder(TDCoder* coder) override;

private:
    using Codes = std::array<int, 4>;

    static Codes codesOf(const TDVersion& version) { return version.codes_; }
    static Codes codesOf(const TDVersion* version) { return version ? version->codes_ : Codes{}; }
    static Codes codesOf(const std::string& text) { return TDVersion(text).codes_; }

    Codes codes_{};
};

}  // namespace tandrel2d
