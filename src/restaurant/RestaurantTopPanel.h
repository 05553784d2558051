#pragma once

#include "main/MainTopCommonPanel.h"

// The bar of the restaurant: higher than the common one, with the player's picture and the settings. Each
// button is there once the screen says where it leads.
class RestaurantTopPanel : public MainTopCommonPanel {
public:
    static RestaurantTopPanel* create(float fitScale) { return engine::create<RestaurantTopPanel>(fitScale); }
    bool init(float fitScale) override;

    float getPanelHeight() const override;
    void setProfileCallback(const Callback& callback);
    void setSettingsCallback(const Callback& callback);
    void setSettingsMenuItemVisible(bool visible);
    bool updateShopMenuItem() override;
    void setInStore(bool inStore) override;

private:
    void updateSettingsMenuItemPosition();

    engine::Ptr<MainProfileMenuItem> profile_;
    engine::Ptr<MainSettingsMenuItem> settings_;
};
