#pragma once

#include "framework/view/TDScrollLayer.h"
#include "restaurant/RestaurantCard.h"
#include "ui/AlertBoard.h"

class BigAlertMenuItem;

// All restaurants as cards, one above the other. The finished ones can be visited.
class RestaurantChoseAlert : public AlertBoard {
public:
    static RestaurantChoseAlert* create() { return createAlert<RestaurantChoseAlert>(); }
    RestaurantChoseAlert();

    // Both run once the window has gone.
    std::function<void(int)> enterRestaurantCallback;
    std::function<void()> returnCallback;

    static RestaurantCard::Status getCardStatus(int restaurantID, int currentID);

    bool createView() override;

protected:
    void runShowAlertAction(Animation animation) override;
    void runDismissAlertAction(Animation animation, bool done) override;

private:
    void createScrollLayer();
    void enterRestaurantAction(int restaurantID);
    void returnAction();
    void leaveFor(std::function<void()> next);

    engine::Ptr<tandrel2d::TDScrollLayer> scroll_;
    engine::Ptr<engine::Node> bottom_;
    engine::Ptr<BigAlertMenuItem> returnItem_;
    engine::Vector<RestaurantCard*> cards_;
};
