#include "platform/AppData.h"

#include "common/FileConfig.h"
#include "common/Records.h"
#include "framework/coding/SaveSet.h"
#include "platform/IAPTransaction.h"

using namespace tandrel2d;

namespace {

constexpr const char* kCoderKey_AppInfo = "1";
constexpr const char* kCoderKey_AppSettings = "2";
constexpr const char* kCoderKey_AppPurchase = "3";

std::vector<AppData*> all;   // in the order of their making
engine::Ptr<AppData> early;  // for those who ask before anybody has made one; goes when that happens

}  // namespace

AppData* AppData::shared() {
    if (all.empty()) {
        SaveSet::finishInterrupted(FileConfig::getDataFolder());
        early = engine::make<AppData>();
        early->load();
    }
    return all.back();
}

AppData::AppData()
    : SavedRecord(FileConfig::kDataFileName_AppData),
      info_(engine::make<AppInfo>(codingMark)),
      settings_(engine::make<AppSettings>(codingMark)),
      purchase_(engine::make<AppPurchase>(codingMark)) {
    early = nullptr;
    all.push_back(this);
}

AppData::~AppData() { std::erase(all, this); }

void AppData::encodeWithCoder(TDCoder* coder) {
    coder->encodeObjectForKey(info_, kCoderKey_AppInfo);
    coder->encodeObjectForKey(settings_, kCoderKey_AppSettings);
    coder->encodeObjectForKey(purchase_, kCoderKey_AppPurchase);
}

void AppData::initWithCoder(TDCoder* coder) {
    const auto read = [coder](TDCoding& record, const char* key) {
        if (TDCoder* values = coder->decodeObjectForKey(key)) record.initWithCoder(values);
    };
    read(*info_, kCoderKey_AppInfo);
    read(*settings_, kCoderKey_AppSettings);
    read(*purchase_, kCoderKey_AppPurchase);
}
