#include "config/IAPProductCfg.h"

#include <cstdio>

#include "common/Records.h"
#include "config/Tables.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr struct {
    const char* key;
    RewardType type;
} kAmounts[] = {
    {"Coins", kRewardCoin},
    {"Diamonds", kRewardDiamond},
    {"Energy", kRewardEnergy},
    {"CookBoost", kRewardCookingBoost},
};

}  // namespace

IAPProductCfg* IAPProductCfg::create(const TDDictionary* cfg) {
    return cfg ? pooled(make<IAPProductCfg>(cfg)) : nullptr;
}

IAPProductCfg::IAPProductCfg(const TDDictionary* cfg)
    : productID_(cfg->tryToGetIntValue("ID")),
      relatedProductID_(cfg->tryToGetIntValue("RelatedID")),
      identifier_(tableText(cfg, "Identifier")),
      name_(tableText(cfg, "Name")),
      isConsumable_(cfg->tryToGetBoolValue("IsConsumable", true)),
      price_(cfg->tryToGetFloatValue("Price_USD")),
      discount_(cfg->tryToGetIntValue("Discount")) {
    for (const auto& [key, type] : kAmounts)
        if (const int count = cfg->tryToGetIntValue(key); count > 0)
            rewards_.append(make<Reward>(type, count));
    rewards_.append(Reward::parseRewards(tableText(cfg, "Rewards")));
    rewards_.sort([](const Reward* a, const Reward* b) { return a->getType() < b->getType(); });
}

std::string IAPProductCfg::getProductPrice() const {
    char text[64];
    std::snprintf(text, sizeof text, "$%.2f", price_);
    return text;
}

Vector<Reward*> IAPProductCfg::getRewards() const {
    Vector<Reward*> rewards;
    for (Reward* reward : rewards_)
        if (reward->getType() != kRewardItem || Reward::canRewardItem(reward->getItemID()))
            rewards.append(reward);
    return rewards;
}

int IAPProductCfg::getRewardCount(RewardType type) const {
    int count = 0;
    for (const Reward* reward : getRewards())
        if (reward->getType() == type) count = addAmounts(count, reward->getCount());
    return count;
}
