#include "data/player/ABTestData.h"

#include "framework/coding/TDCoder.h"
#include "framework/value/TDRandom.h"
#include "platform/FirebaseConfig.h"
#include "platform/TAManager.h"

using namespace tandrel2d;

namespace {

constexpr const char* kRemoteKey = "ab_test_producer_cooldown";
constexpr const char* kCoderKeys[] = {"1", "2", "3"};
constexpr const char* kCoderKeyOrderCfg = "4";

// What the remote configuration asks for.
enum Status { kDrawn = 1, kFirstGroup = 2 };

}  // namespace

ABTestTag ABTestData::getABTest1() {
    if (tags_[0] != kNotChosen) return tags_[0];
    const int status = FirebaseConfig::getABTestStatus(kRemoteKey);
    const bool isFirst = status == kFirstGroup || (status == kDrawn && TDRandom::randomBool());
    store(0, isFirst ? 1 : 2);
    return tags_[0];
}

bool ABTestData::store(int test, ABTestTag tag) {
    if (tags_[test] == tag) return false;
    tags_[test] = tag;
    dataChanged();
    return true;
}

void ABTestData::resetABTest1(ABTestTag tag) {
    if (store(0, tag)) TAManager::abTest1(tag);
}

void ABTestData::resetABTest2(ABTestTag tag) {
    if (store(1, tag)) TAManager::abTest2(tag);
}

void ABTestData::resetABTest3(ABTestTag tag) {
    if (store(2, tag)) TAManager::abTest3(tag);
}

ABOrderCfgTest ABTestData::getABOrderCfg() {
    if (orderCfg_ == 0) resetABOrderCfg(1);
    return orderCfg_;
}

void ABTestData::resetABOrderCfg(ABOrderCfgTest test) {
    orderCfg_ = test;
    dataChanged();
}

void ABTestData::encodeWithCoder(TDCoder* coder) {
    for (int i = 0; i < 3; ++i)
        if (tags_[i] != kNotChosen) coder->encodeIntForKey(tags_[i], kCoderKeys[i]);
    if (orderCfg_ != 0) coder->encodeIntForKey(orderCfg_, kCoderKeyOrderCfg);
}

void ABTestData::initWithCoder(TDCoder* coder) {
    for (int i = 0; i < 3; ++i) tags_[i] = coder->decodeIntForKey(kCoderKeys[i], kNotChosen);
    orderCfg_ = coder->decodeIntForKey(kCoderKeyOrderCfg, 0);
}
