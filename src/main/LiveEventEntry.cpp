#include "main/LiveEventEntry.h"

#include "ui/ClaimRewardsLayer.h"

void LiveEventEntry::showButton(bool isRunning, const std::function<MainMenuItem*()>& create) {
    if (isRunning && !button_) {
        button_ = create();
        screen_.addMenuItem(button_, [this] { open(); });
    }
    if (!button_) return;
    button_->setVisible(isRunning);
    if (isRunning) button_->updateMenuItem();
    screen_.alignMenuItems();
}

void LiveEventEntry::showRewards(const engine::Vector<Reward*>& rewards, const std::string& subtitle,
                                 std::function<void()> closed) {
    ClaimRewardsLayer* const layer = rewards.empty() ? nullptr : ClaimRewardsLayer::create(rewards);
    if (layer) layer->setSubtitle(subtitle);
    showNext(layer, std::move(closed));
}

void LiveEventEntry::resume() { screen_.delayCheckAutoPopup(); }
