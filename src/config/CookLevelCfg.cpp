#include "config/CookLevelCfg.h"

#include "config/Tables.h"

using namespace tandrel2d;

CookLevelCfg::CookLevelCfg(const TDDictionary* cfg)
    : level_(TDDictionary::tryToGetIntValue(cfg, "CookLevel")),
      combeMode_(static_cast<CombeMode>(TDDictionary::tryToGetIntValue(cfg, "FlambeMode"))) {
    const int diamonds = TDDictionary::tryToGetIntValue(cfg, "Diamonds");
    const int energy = TDDictionary::tryToGetIntValue(cfg, "Energy");
    if (diamonds > 0) rewards_.append(Reward::create(kRewardDiamond, diamonds));
    if (energy > 0) rewards_.append(Reward::create(kRewardEnergy, energy));
    rewards_.append(Reward::parseItems(tableText(cfg, "Items")));
}
