#include "common/Records.h"

#include <algorithm>
#include <cmath>

#include "common/Lists.h"
#include "engine/base/Number.h"

using namespace tandrel2d;

namespace {

constexpr int kHighestItemLevel = 31;
constexpr double kLatestMoment = 1e11;  // some three thousand years from now

}  // namespace

void encodeInts(TDCoder* coder, const std::vector<int>& numbers, const std::string& key) {
    if (!numbers.empty()) coder->encodeStringForKey(joinInts(numbers, ','), key);
}

std::vector<int> decodeInts(const TDCoder* coder, const std::string& key) {
    return splitInts(decodeText(coder, key), ',');
}

int decodeAmount(const TDCoder* coder, const std::string& key, int fallback) {
    return std::max(coder->decodeIntForKey(key, fallback), 0);
}

double decodeMoment(const TDCoder* coder, const std::string& key, double fallback) {
    const double moment = coder->decodeDoubleForKey(key, fallback);
    return std::isfinite(moment) && moment >= 0 && moment < kLatestMoment ? moment : fallback;
}

int decodeWithin(const TDCoder* coder, const std::string& key, int low, int high, int fallback) {
    const int value = coder->decodeIntForKey(key, fallback);
    return value >= low && value <= high ? value : fallback;
}

int decodeItemLevel(const TDCoder* coder, const std::string& key, int fallback) {
    return decodeWithin(coder, key, 0, kHighestItemLevel, fallback);
}

std::string decodeText(const TDCoder* coder, const std::string& key) {
    const TDString* text = coder->decodeStringForKey(key);
    return text ? text->getString() : "";
}

int addAmounts(int a, int b) { return engine::saturate<int>(int64_t{a} + b); }
