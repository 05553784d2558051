#include "liveops/sales/EndlessSaleEntry.h"

#include "data/DataManager.h"
#include "data/events/EndlessSaleData.h"
#include "liveops/sales/EndlessSaleAlert.h"
#include "ui/Look.h"

using namespace engine;

namespace {

EndlessSaleData& sale() { return *DataManager::currentUser()->getEndlessSaleData(); }

_TimerOptions clock(float size, uint32_t outline, float width) {
    return {.fontSize = size,
            .color = 0xffffffff,
            .outline = outline,
            .outlineWidth = width,
            .width = design(220)};
}

MainMenuItem* createButton() {
    struct Face {
        EndlessSaleID id;
        int picture;
        std::optional<_TimerOptions> timer{};
        float timerY = 72;
    };
    static const Face kFaces[] = {{101, 1},
                                  {102, 4},
                                  {103, 6, clock(55, 0xfc00ffff, 2), 75},
                                  {201, 2},
                                  {202, 5},
                                  {301, 7, clock(60, 0x5d008dff, 3), 75},
                                  {302, 10},
                                  {303, 11, clock(60, 0x105e0aff, 2), 70},
                                  {401, 3, clock(60, 0xc11a48ff, 3), 65},
                                  {402, 8},
                                  {403, 9},
                                  {404, 12}};
    for (const Face& face : kFaces) {
        if (face.id != sale().getEndlessSaleID()) continue;
        return MainMenuItem::create(
            {.picture = "MainButton/EndlessSale/button_endlessSale_" + std::to_string(face.picture) + ".png",
             .timer = face.timer,
             .timerY = face.timerY,
             .secondsLeft = [] { return sale().getRemainSeconds(); }});
    }
    return nullptr;
}

}  // namespace

void EndlessSaleEntry::update() {
    if (updatePanel) return updatePanel();
    sale().checkFinished();
    sale().checkActive();
    if (sale().isActive() && buttonID_ != sale().getEndlessSaleID()) {
        screen_.removeMenuItem(button_);
        buttonID_ = sale().getEndlessSaleID();
        sheet_.load("Alert/EndlessSaleAlert/EndlessSaleEntry", tandrel2d::kTextureWebp);
        button_ = createButton();
        if (button_) screen_.addMenuItem(button_, kDirectionRight, [this] { open(); });
    }
    if (!button_) return;
    button_->setVisible(sale().isActive());
    screen_.alignMenuItems();
}

bool EndlessSaleEntry::check() {
    if (!sale().canAutoShow()) return false;
    sale().didAutoShow();
    return open();
}

bool EndlessSaleEntry::open() {
    EndlessSaleAlert* const window = EndlessSaleAlert::create();
    if (!window) return false;
    show(window, [this] {
        const bool isSettling = settleSale();
        update();
        if (!isSettling) resume();
    });
    return true;
}

bool EndlessSaleEntry::settleSale() {
    if (!sale().isActive() || !sale().isExpired()) return false;
    const Vector<Reward*> rewards = sale().getUnclaimedRewards();
    sale().didFinished();
    if (rewards.empty()) return false;
    DataManager::currentUser()->addRewards(rewards, 1, kGemBonusPurchase, true);
    save();
    settle(rewards, text("Common.UnclaimedRewards"), [this] { resume(); });
    return true;
}
