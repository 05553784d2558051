#pragma once

#include "ui/AlertBoard.h"

namespace engine {
class ToggleItem;
}

// Asks for one to five stars. Five lead to the store's page.
class RestaurantRateAlert : public AlertBoard {
public:
    static constexpr int kNeverAgain = 9999;  // no restaurant asks after an answer

    static RestaurantRateAlert* create() { return createAlert<RestaurantRateAlert>(); }
    RestaurantRateAlert();

    bool createView() override;

private:
    void createStarMenuItems();
    void starMenuItemAction(int stars);
    void rateMenuItemAction();

    engine::Vector<engine::ToggleItem*> stars_;
    engine::Ptr<PositiveAlertMenuItem> rateItem_;
    int selected_ = 0;
};
