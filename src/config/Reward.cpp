#include "config/Reward.h"

#include <tuple>

#include "common/Lists.h"
#include "common/Player.h"
#include "common/Records.h"
#include "engine/base/Text.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kCoderKey_Type = "1";
constexpr const char* kCoderKey_Count = "2";
constexpr const char* kCoderKey_ItemID = "3";
constexpr const char* kCoderKey_ItemLevel = "4";

constexpr ABTestTag kGroupWithoutCapacityBubbles = 1;

// Rewards of one type are added up whatever item they carry, except real items.
std::tuple<RewardType, ItemID, int> kindOf(const Reward* reward) {
    if (reward->getType() != kRewardItem) return {reward->getType(), 0, 0};
    return {kRewardItem, reward->getItemID(), reward->getItemLevel()};
}

bool paysSomething(const Reward* reward) {
    if (reward->getType() == kRewardNone || reward->getCount() < 1) return false;
    return reward->getType() != kRewardItem || (reward->getItemID() != 0 && reward->getItemLevel() >= 1);
}

// "type_count" or "type_count_item_level".
Ptr<Reward> read(const std::vector<int>& numbers) {
    if (numbers.size() < 2) return make<Reward>();
    const bool hasItem = numbers.size() >= 4;
    return make<Reward>(static_cast<RewardType>(numbers[0]), numbers[1], hasItem ? numbers[2] : 0,
                        hasItem ? numbers[3] : 0);
}

}  // namespace

Reward* Reward::create(RewardType type, int count, ItemID itemID, int itemLevel) {
    return pooled(make<Reward>(type, count, itemID, itemLevel));
}

Reward* Reward::create(const Reward* other) {
    return create(other->type_, other->count_, other->itemID_, other->itemLevel_);
}

Reward* Reward::create(const std::string& text) {
    return text.empty() ? nullptr : pooled(read(splitInts(text)));
}

Reward* Reward::create(const TDDictionary* dictionary) {
    if (!dictionary) return nullptr;
    return create(static_cast<RewardType>(dictionary->tryToGetIntValue("Type")),
                  dictionary->tryToGetIntValue("Count"));
}

bool Reward::isSameKind(const Reward* other) const {
    return type_ == other->type_ && itemID_ == other->itemID_ && itemLevel_ == other->itemLevel_;
}

void Reward::encodeWithCoder(TDCoder* coder) {
    if (type_ != kRewardNone) coder->encodeIntForKey(type_, kCoderKey_Type);
    if (count_ > 0) coder->encodeIntForKey(count_, kCoderKey_Count);
    if (itemID_ != 0) coder->encodeIntForKey(itemID_, kCoderKey_ItemID);
    if (itemLevel_ > 0) coder->encodeIntForKey(itemLevel_, kCoderKey_ItemLevel);
}

void Reward::initWithCoder(TDCoder* coder) {
    type_ = static_cast<RewardType>(coder->decodeIntForKey(kCoderKey_Type, type_));
    count_ = decodeAmount(coder, kCoderKey_Count, count_);
    itemID_ = decodeAmount(coder, kCoderKey_ItemID, itemID_);
    itemLevel_ = decodeItemLevel(coder, kCoderKey_ItemLevel, itemLevel_);
}

Vector<Reward*> Reward::parseRewards(std::string_view text) {
    const char separator = text.find('|') == std::string_view::npos ? ';' : '|';
    Vector<Reward*> rewards;
    for (const std::vector<int>& row : splitRows(text, 2, separator))
        if (const Ptr<Reward> reward = read(row); paysSomething(reward)) rewards.append(reward);
    return rewards;
}

Vector<Reward*> Reward::parseItems(std::string_view text) {
    Vector<Reward*> rewards;
    for (const std::vector<int>& row : splitRows(text, 2))
        rewards.append(make<Reward>(kRewardItem, row.size() > 2 ? row[2] : 1, row[0], row[1]));
    return rewards;
}

Vector<Reward*> Reward::combineRewards(const Vector<Reward*>& rewards) {
    Vector<Reward*> sorted = rewards;
    sorted.sort([](const Reward* a, const Reward* b) { return kindOf(a) < kindOf(b); });
    Vector<Reward*> combined;
    for (const Reward* reward : sorted) {
        Reward* last = combined.last();
        if (last && kindOf(last) == kindOf(reward)) last->count_ = addAmounts(last->count_, reward->count_);
        else combined.append(create(reward));
    }
    return combined;
}

void Reward::addUpRewards(Vector<Reward*>& sum, const Vector<Reward*>& rewards) {
    for (const Reward* reward : rewards) {
        const auto same =
            std::ranges::find_if(sum, [&](const Reward* other) { return other->isSameKind(reward); });
        if (same == sum.end()) sum.append(create(reward));
        else (*same)->count_ = addAmounts((*same)->count_, reward->count_);
    }
}

bool Reward::canRewardItem(ItemID itemID) {
    return itemID != kItemCapacityBubble || Player::current().getABTest1() != kGroupWithoutCapacityBubbles;
}

std::string Reward::getRewardName(RewardType type) {
    switch (type) {
        case kRewardCoin: return "金币";
        case kRewardDiamond: return "钻石";
        case kRewardEnergy: return "体力";
        case kRewardItem: return "合成棋子";
        case kRewardFrameValentine: return "情人节头像框";
        case kRewardFrameHarvest: return "战令丰收赛季头像框";
        case kRewardAvatarHarvest: return "战令丰收赛季赛季头像";
        default: return "未知奖励";
    }
}

std::string Reward::getRewardInfo(RewardType type, int count) {
    return getRewardName(type) + "x" + toText(count);
}
