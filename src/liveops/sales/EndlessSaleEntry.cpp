#include "liveops/sales/EndlessSaleEntry.h"

#include "data/Current.h"
#include "data/events/EndlessSaleData.h"
#include "liveops/sales/EndlessSaleAlert.h"

using namespace engine;
using current::endlessSale;

void EndlessSaleEntry::update() {
    if (endlessSale().isActive() && buttonID_ != endlessSale().getEndlessSaleID()) {
        screen_.removeMenuItem(button_);
        buttonID_ = endlessSale().getEndlessSaleID();
        button_ = EndlessSaleItem::create();
        if (button_) screen_.addMenuItem(button_, [this] { open(); });
    }
    if (!button_) return;
    button_->setVisible(endlessSale().isActive());
    if (endlessSale().isActive()) button_->updateMenuItem();  // its clock stops at the end of each sale
    screen_.alignMenuItems();
}

bool EndlessSaleEntry::offer() {
    if (!endlessSale().canAutoShow() || !showWindow()) return false;
    endlessSale().didAutoShow();
    return true;
}

bool EndlessSaleEntry::showWindow() {
    EndlessSaleBaseAlert* const window = EndlessSaleAlert::create();
    if (!window) return false;
    show(window, [this] {
        if (!settleSale()) resume();
    });
    return true;
}

bool EndlessSaleEntry::settleSale() {
    const Vector<Reward*> rewards = endlessSale().claimUnclaimedRewards();
    if (rewards.empty()) return false;
    showRewards(rewards, text("Common.UnclaimedRewards"), [this] { resume(); });
    return true;
}
