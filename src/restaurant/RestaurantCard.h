#pragma once

#include <functional>
#include <string>

#include "engine/scene/Node.h"

class UISpineAnimation;

// A restaurant as a postcard: finished, being built, locked, or yet to come.
class RestaurantCard : public engine::Node {
public:
    enum Status : int { Completed = 0, Current = 1, Locked = 2, Unlocking = 3, ComingSoon = 4 };

    static RestaurantCard* create(Status status, int restaurantID);
    ~RestaurantCard() override;

    std::function<void(int)> enterCallback;  // the player wants to see this restaurant

    void playUnlockAnimation();  // of one that is unlocking

private:
    bool initCard(Status status, int restaurantID);
    void createTitle();
    void createRoomNumber(bool isLocked);
    void createBanner();
    void createEnterButton();
    void createProgress();
    void createLock();
    void createDescription(const std::string& text, float fontSize, bool isDecorated);

    Status status_ = Completed;
    int restaurantID_ = 0;
    std::string preview_;
    engine::Ptr<engine::Node> lockedMask_;  // both only of what is locked
    engine::Ptr<UISpineAnimation> lock_;
};
