/*
 * Builds a level of the pass from its config or through the coder, marks its two reward lists as
 * claimed and writes it back. Once built from config, the level holds its own target and lists and
 * doesn't ask the config again.
 */
#include "data/events/SeasonPassLevel.h"

#include "common/Records.h"
#include "config/SeasonPassCfg.h"

using namespace engine;
using namespace tandrel2d;

SeasonPassLevel* SeasonPassLevel::create(TDCodingMark* mark) { return makePooled<SeasonPassLevel>(mark); }

SeasonPassLevel* SeasonPassLevel::create(SeasonPassLevelCfg* cfg, TDCodingMark* mark) {
    if (!cfg) return nullptr;
    SeasonPassLevel* const level = create(mark);
    level->level_ = cfg->getLevel();
    level->target_ = cfg->getTarget();
    level->freeRewards_ = cfg->getFreeRewards();
    level->premiumRewards_ = cfg->getPremiumRewards();
    return level;
}

// Works on whichever flag the caller passes by reference. A flag only goes from false to true
// here, and a second claim returns before dataChanged, so it reports no change.
void SeasonPassLevel::claim(bool& isClaimed) {
    if (isClaimed) return;
    isClaimed = true;
    dataChanged();
}

// Leaves out values that say nothing: an unclaimed level writes neither claimed key, and
// initWithCoder reads an absent one as false. A target of 0 is left out too.
void SeasonPassLevel::encodeWithCoder(TDCoder* coder) {
    if (level_ >= 1) coder->encodeIntForKey(level_, kCoderKey_Level);
    if (target_ > 0) coder->encodeIntForKey(target_, kCoderKey_Target);
    if (isFreeClaimed_) coder->encodeBoolForKey(true, kCoderKey_FreeRewardsClaimed);
    if (isPremiumClaimed_) coder->encodeBoolForKey(true, kCoderKey_PremiumRewardsClaimed);
    if (!freeRewards_.empty()) encodeRecords(coder, freeRewards_, kCoderKey_FreeRewards);
    if (!premiumRewards_.empty()) encodeRecords(coder, premiumRewards_, kCoderKey_PremiumRewards);
}

void SeasonPassLevel::initWithCoder(TDCoder* coder) {
    const auto decodeRewards = [coder](const char* key) {
        return decodeRecords<Reward>(coder, key, [] { return Reward::create(); });
    };
    level_ = decodeAmount(coder, kCoderKey_Level, level_);
    target_ = decodeAmount(coder, kCoderKey_Target, target_);
    isFreeClaimed_ = coder->decodeBoolForKey(kCoderKey_FreeRewardsClaimed, false);
    isPremiumClaimed_ = coder->decodeBoolForKey(kCoderKey_PremiumRewardsClaimed, false);
    freeRewards_ = decodeRewards(kCoderKey_FreeRewards);
    premiumRewards_ = decodeRewards(kCoderKey_PremiumRewards);
}
