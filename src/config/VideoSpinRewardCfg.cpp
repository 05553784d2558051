#include "config/VideoSpinRewardCfg.h"

#include "config/Tables.h"
#include "engine/base/Create.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kSegments = 8;
constexpr int kJackpot = 0;

}  // namespace

VideoSpinRewardCfg* VideoSpinRewardCfg::createWithCfg(const TDArray* cfg) {
    return createWith<VideoSpinRewardCfg>([&](VideoSpinRewardCfg& made) { return made.initWithCfg(cfg); });
}

bool VideoSpinRewardCfg::initWithCfg(const TDArray* cfg) {
    for (const TDDictionary* row : tableRows(cfg)) {
        const TDString* text = row->tryToGetStringValue("Rewards");
        if (!text) continue;
        const int id = row->tryToGetIntValue("ID", -1);
        const Vector<Reward*> rewards = Reward::parseRewards(text->getString());
        if (id == kJackpot) jackpotRewards_ = rewards;
        else if (id >= 1 && id <= kSegments && !rewards.empty()) spinRewards_.insert(id, rewards.first());
    }
    return !jackpotRewards_.empty() && spinRewards_.size() == kSegments;
}
