#pragma once

#include "ui/StagedAlert.h"

// Explains where coins come from, and leads there.
class RestaurantHelpAlert : public StagedAlert {
public:
    static RestaurantHelpAlert* create() { return createAlert<RestaurantHelpAlert>(); }
    RestaurantHelpAlert();

    std::function<void()> cookCallback;  // without one there is no button to cook

    bool createView() override;

protected:
    void runShowAlertAction(Animation animation) override;

private:
    MenuItemSpriteExt* createCookItem();

    engine::Ptr<MenuItemSpriteExt> cookItem_;
};
