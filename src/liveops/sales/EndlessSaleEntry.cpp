#include "liveops/sales/EndlessSaleEntry.h"

#include "data/DataManager.h"
#include "data/events/EndlessSaleData.h"
#include "liveops/sales/EndlessSaleAlert.h"

using namespace engine;

namespace {

EndlessSaleData& sale() { return *DataManager::currentUser()->getEndlessSaleData(); }

}  // namespace

void EndlessSaleEntry::update() {
    if (updatePanel) return updatePanel();
    sale().checkFinished();
    sale().checkActive();
    if (sale().isActive() && buttonID_ != sale().getEndlessSaleID()) {
        screen_.removeMenuItem(button_);
        buttonID_ = sale().getEndlessSaleID();
        button_ = EndlessSaleItem::create();
        if (button_) screen_.addMenuItem(button_, kDirectionRight, [this] { open(); });
    }
    if (!button_) return;
    button_->setVisible(sale().isActive());
    if (sale().isActive()) button_->updateMenuItem();  // its clock stops at the end of each sale
    screen_.alignMenuItems();
}

bool EndlessSaleEntry::check() {
    if (!sale().canAutoShow() || !open()) return false;
    sale().didAutoShow();
    save();
    return true;
}

bool EndlessSaleEntry::open() {
    EndlessSaleBaseAlert* const window = EndlessSaleAlert::create();
    if (!window) return false;
    show(window, [this] {
        const bool isSettling = settleSale();
        update();
        if (!isSettling) resume();
    });
    return true;
}

bool EndlessSaleEntry::settleSale() {
    const Vector<Reward*> rewards = sale().claimUnclaimedRewards();
    if (rewards.empty()) return false;
    settle(rewards, text("Common.UnclaimedRewards"), [this] { resume(); });
    return true;
}
