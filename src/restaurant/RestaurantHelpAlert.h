#pragma once

#include "ui/StagedAlert.h"

// Explains where coins come from, and leads there.
class RestaurantHelpAlert : public StagedAlert {
public:
    static RestaurantHelpAlert* create() { return createAlert<RestaurantHelpAlert>(); }
    RestaurantHelpAlert();

    std::function<void()> cookCallback;  // the player wants to cook

    bool createView() override;

private:
    MenuItemSpriteExt* createCookItem();
};
