#pragma once

#include "ui/AlertBoard.h"

class BigAlertMenuItem;
class RestaurantCard;

// The next restaurant opens: its lock falls off, then the player can go there.
class RestaurantUnlockAlert : public AlertBoard {
public:
    static constexpr int kTag = 8891;

    // Null for a restaurant without a picture.
    static RestaurantUnlockAlert* create(int restaurantID) {
        return createAlert<RestaurantUnlockAlert>(restaurantID);
    }
    explicit RestaurantUnlockAlert(int restaurantID);

    bool createView() override;

protected:
    int alertTag() override { return kTag; }
    void showActionDone() override;

private:
    void createTitle();
    void showConfirmMenuItem();

    const int restaurantID_;
    engine::Ptr<RestaurantCard> card_;
    engine::Ptr<BigAlertMenuItem> confirmItem_;
};
