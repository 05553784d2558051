#include "framework/coding/TDVersion.h"

#include <algorithm>

#include "engine/base/Create.h"
#include "framework/coding/TDCoder.h"

namespace tandrel2d {
namespace {

constexpr const char* kKeys[] = {"1", "2", "3", "4"};

}  // namespace

TDVersion* TDVersion::create(const std::string& text) { return engine::makePooled<TDVersion>(text); }

TDVersion* TDVersion::create(int code1, int code2, int code3, int code4) {
    return engine::makePooled<TDVersion>(code1, code2, code3, code4);
}

void TDVersion::setVersion(const std::string& text) {
    const std::vector<std::string> pieces = TDString::componentsSeparatedByStringV(text, ".", false);
    for (std::size_t i = 0; i < std::min(pieces.size(), codes_.size()); ++i)
        codes_[i] = TDString::intValue(pieces[i]);
}

void TDVersion::encodeWithCoder(TDCoder* coder) {
    for (std::size_t i = 0; i < codes_.size(); ++i) coder->encodeIntForKey(codes_[i], kKeys[i]);
}

void TDVersion::initWithCoder(TDCoder* coder) {
    for (std::size_t i = 0; i < codes_.size(); ++i) codes_[i] = coder->decodeIntForKey(kKeys[i]);
}

}  // namespace tandrel2d
