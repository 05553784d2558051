#include "main/LiveEventEntry.h"

#include "data/DataManager.h"
#include "ui/ClaimRewardsLayer.h"

namespace {

constexpr float kUntilNext = 0.5f;

}  // namespace

void LiveEventEntry::settle(const engine::Vector<Reward*>& rewards, const std::string& subtitle,
                            std::function<void()> closed) {
    ClaimRewardsLayer* const layer = rewards.empty() ? nullptr : ClaimRewardsLayer::create(rewards);
    if (layer) layer->setSubtitle(subtitle);
    show(layer, std::move(closed));
}

void LiveEventEntry::resume() { screen_.delayCheckAutoPopup(kUntilNext); }
void LiveEventEntry::save() { DataManager::saveUserData(); }
