#include "config/SeasonPassCfg.h"

#include "common/Lists.h"
#include "config/Tables.h"
#include "engine/base/Create.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kFewestLevels = 2;
constexpr std::size_t kOrdersWithPoints = 7;

}  // namespace

SeasonPassID SeasonPassConstant::getSeasonPassIDByMonth(int month) {
    switch (month) {
        case 9: return kSeasonPassSeptember;
        case 10: return kSeasonPassOctober;
        case 11: return kSeasonPassNovember;
        default: return kSeasonPassNone;
    }
}

bool SeasonPassConstant::isReleasedTheme(SeasonPassID id) {
    return id == kSeasonPassSeptember || id == kSeasonPassOctober || id == kSeasonPassNovember;
}

SeasonPassLevelCfg* SeasonPassLevelCfg::create(const TDDictionary* cfg) {
    return createWith<SeasonPassLevelCfg>([&](SeasonPassLevelCfg& level) { return level.initCfg(cfg); });
}

bool SeasonPassLevelCfg::initCfg(const TDDictionary* cfg) {
    if (!cfg) return false;
    level_ = cfg->tryToGetIntValue("Level");
    target_ = cfg->tryToGetIntValue("Target");
    freeRewards_ = Reward::parseRewards(tableText(cfg, "FreeRewards"));
    premiumRewards_ = Reward::parseRewards(tableText(cfg, "PremiumRewards"));
    return true;
}

SeasonPassCfg* SeasonPassCfg::create(const TDArray* levels, const TDArray* endlessBoxes,
                                     const TDDictionary* settings) {
    return engine::create<SeasonPassCfg>(levels, endlessBoxes, settings);
}

bool SeasonPassCfg::init(const TDArray* levels, const TDArray* endlessBoxes, const TDDictionary* settings) {
    if (!levels || !endlessBoxes || !settings) return false;
    for (const TDDictionary* row : tableRows(levels)) {
        SeasonPassLevelCfg* level = SeasonPassLevelCfg::create(row);
        levels_.insert(level->getLevel(), level);
    }
    for (const TDDictionary* row : tableRows(endlessBoxes)) {
        Reward* reward = Reward::create(tableText(row, "Reward"));
        if (reward && reward->getType() != kRewardNone && reward->getCount() > 0)
            endlessBoxRewards_.append(reward);
    }
    unlockLevel_ = settings->tryToGetIntValue("UnlockLevel", unlockLevel_);
    laterOrderPoints_ = settings->tryToGetIntValue("OrderBaseProgressAfterIndex7", laterOrderPoints_);
    superOrderExtra_ = settings->tryToGetIntValue("SuperOrderExtraProgress", superOrderExtra_);
    purchaseEnergy_ = settings->tryToGetIntValue("PurchaseEnergy", purchaseEnergy_);
    purchaseExp_ = settings->tryToGetIntValue("PurchaseExp", purchaseExp_);
    orderPoints_ = splitInts(tableText(settings, "OrderBaseProgress"), ',');
    return isValid();
}

bool SeasonPassCfg::isValid() const {
    if (levels_.size() < kFewestLevels || endlessBoxRewards_.empty()) return false;
    if (orderPoints_.size() != kOrdersWithPoints || *std::ranges::min_element(orderPoints_) < 1) return false;
    if (unlockLevel_ < 1 || laterOrderPoints_ < 1) return false;
    if (superOrderExtra_ < 0 || purchaseEnergy_ < 0 || purchaseExp_ < 0) return false;
    for (int number = 1; number <= levels_.size(); ++number) {
        const SeasonPassLevelCfg* level = levels_.find(number);
        if (!level || (number == 1 ? level->getTarget() != 0 : level->getTarget() < 1)) return false;
        if (level->getFreeRewards().empty() || level->getPremiumRewards().empty()) return false;
    }
    return true;
}
