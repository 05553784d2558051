#include "config/EndlessSaleCfg.h"

#include "common/Lists.h"
#include "common/Records.h"
#include "config/Tables.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

using namespace engine;
using namespace tandrel2d;

EndlessSaleReward* EndlessSaleReward::create(TDCodingMark* mark) {
    return pooled(make<EndlessSaleReward>(mark));
}

EndlessSaleReward* EndlessSaleReward::create(TDCodingMark* mark, const TDDictionary* cfg) {
    const Ptr<EndlessSaleReward> step = make<EndlessSaleReward>(mark);
    return step->init(cfg) ? pooled(step) : nullptr;
}

EndlessSaleReward* EndlessSaleReward::create(TDCodingMark* mark, int index, IAPProductID productID,
                                             const Vector<Reward*>& rewards) {
    const Ptr<EndlessSaleReward> step = make<EndlessSaleReward>(mark);
    return step->init(index, productID, rewards) ? pooled(step) : nullptr;
}

bool EndlessSaleReward::init(const TDDictionary* cfg) {
    return cfg && init(cfg->tryToGetIntValue("Index"), cfg->tryToGetIntValue("ProductID"),
                       Reward::parseRewards(tableText(cfg, "Rewards")));
}

bool EndlessSaleReward::init(int index, IAPProductID productID, const Vector<Reward*>& rewards) {
    index_ = index;
    productID_ = productID;
    rewards_ = rewards;
    return true;
}

void EndlessSaleReward::didPurchased(const Vector<Reward*>& rewards) {
    rewards_ = rewards;
    set(isPurchased_);
}

void EndlessSaleReward::set(bool& flag) {
    flag = true;
    dataChanged();
}

void EndlessSaleReward::encodeWithCoder(TDCoder* coder) {
    if (index_ > 0) coder->encodeIntForKey(index_, kCoderKey_Index);
    if (productID_ > 0) coder->encodeIntForKey(productID_, kCoderKey_ProductID);
    if (isPurchased_) coder->encodeBoolForKey(true, kCoderKey_Purchased);
    if (isClaimed_) coder->encodeBoolForKey(true, kCoderKey_Claimed);
    if (isUnlocked_) coder->encodeBoolForKey(true, kCoderKey_Unlocked);
    if (!rewards_.empty()) encodeRecords(coder, rewards_, kCoderKey_Rewards);
}

void EndlessSaleReward::initWithCoder(TDCoder* coder) {
    index_ = decodeAmount(coder, kCoderKey_Index, index_);
    productID_ = decodeAmount(coder, kCoderKey_ProductID, productID_);
    isPurchased_ = coder->decodeBoolForKey(kCoderKey_Purchased, isPurchased_);
    isClaimed_ = coder->decodeBoolForKey(kCoderKey_Claimed, isClaimed_);
    isUnlocked_ = coder->decodeBoolForKey(kCoderKey_Unlocked, isUnlocked_);
    rewards_ = decodeRecords<Reward>(coder, kCoderKey_Rewards, [] { return make<Reward>(); });
}

EndlessSaleHolidayCfg* EndlessSaleHolidayCfg::createWithCfg(const TDDictionary* cfg) {
    return createWith<EndlessSaleHolidayCfg>([&](auto& holiday) { return holiday.initWithCfg(cfg); });
}

bool EndlessSaleHolidayCfg::hasWindow(EndlessSaleType type, EndlessSaleID id) {
    if (type == kEndlessSale6X) return (id >= 101 && id <= 103) || (id >= 301 && id <= 303);
    return type == kEndlessSale3X && (id == 201 || id == 202 || (id >= 401 && id <= 404));
}

bool EndlessSaleHolidayCfg::initWithCfg(const TDDictionary* cfg) {
    const TDString* start = TDDictionary::tryToGetStringValue(cfg, "StartDate");
    const TDString* end = TDDictionary::tryToGetStringValue(cfg, "EndDate");
    if (!start || !end) return false;
    type_ = static_cast<EndlessSaleType>(cfg->tryToGetIntValue("SaleType"));
    id_ = cfg->tryToGetIntValue("ID");
    if (!hasWindow(type_, id_)) {
        log("holiday sale " + toText(id_) + " has no window: left out");
        return false;
    }
    start_ = parseDateFromString(start->getString());
    end_ = parseDateFromString(end->getString());
    if (end_) end_->setDay(end_->getDay() + 1);  // the whole last day belongs to it
    return true;
}

TDDate* EndlessSaleHolidayCfg::parseDateFromString(const std::string& text) {
    const std::vector<int> numbers = splitInts(text, '-');
    if (numbers.size() != 3) return nullptr;
    TDDate* date = TDDate::create();
    date->setDate(numbers[0], numbers[1], numbers[2]);
    date->setTime(0, 0, 0);
    return date;
}
