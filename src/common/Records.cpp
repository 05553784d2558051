#include "common/Records.h"

#include <algorithm>
#include <cmath>

#include "common/FileConfig.h"
#include "common/Lists.h"
#include "engine/base/Number.h"
#include "framework/AppConstants.h"
#include "framework/coding/SaveSet.h"
#include "framework/coding/TDKeyedArchiver.h"

using namespace tandrel2d;

namespace {

constexpr int kHighestItemLevel = 31;
constexpr double kLatestMoment = 1e11;  // some three thousand years from now

}  // namespace

bool loadRecord(TDCoding& record, const char* fileName) {
    TDCoder* coder = TDKeyedArchiver::loadFromFileWithFallback(FileConfig::getDataFilePath(fileName),
                                                               FileConfig::getDataFilePathForBackup(fileName),
                                                               kGameEncryptKey);
    if (coder) record.initWithCoder(coder);
    return coder;
}

bool saveRecord(TDCoding& record, const char* fileName) {
    SaveSet set;
    if (!record.isCoderNeed()) return true;
    FileConfig::checkDataDirectory();
    const bool isTaken = TDKeyedArchiver::saveToFileWithBackup(&record, FileConfig::getDataFilePath(fileName),
                                                               FileConfig::getDataFilePathForBackup(fileName),
                                                               kGameEncryptKey);
    set.closeLater();
    return isTaken;
}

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
