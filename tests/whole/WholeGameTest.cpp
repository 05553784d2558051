#include <iostream>

#include "common/Constants.h"
#include "common/Times.h"
#include "data/Current.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "framework/date/TDDateOnline.h"
#include "player/BoardPlan.h"
#include "restaurant/ComingSoonAlert.h"
#include "support/GameFixture.h"

using namespace engine;

namespace {

constexpr float kLook = 0.1f;  // between two moves
constexpr float kPause = 3;    // without a move, until he puts the phone away
constexpr double kAway = 15 * kSecondsPerMinute;
constexpr double kPatience = 3 * kSecondsPerDay;

// Somebody who has just installed the game plays it on its real screens, with all that opens by itself.
//
// RESTAURANTS=5 lets him play to "Coming soon" instead of building the first one only: two minutes in
// the release build. SEED gives him other luck.
class WholeGame : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        isDrawn = false;
        untilFrame = kLook;
        Random::shared().seed(setting("SEED", 1));
        tandrel2d::TDDateOnline::setServerDate(tandrel2d::TDDate::now());
    }
    void TearDown() override {
        tandrel2d::TDDateOnline::setServerDate(nullptr);
        GameFixture::TearDown();
    }

    // What he does next, or a while in which he does nothing.
    void playOn() {
        const AutoPlayer::Move move = player_.next();
        play(move);
        frame(kLook);
        idle_ = move.kind == AutoPlayer::Move::None ? idle_ + kLook : 0;
        if (idle_ < kPause) return;
        Clock::shared().advance(kAway);
        idle_ = 0;
    }

    // Whether customers are served at least every few days.
    bool goesOn() {
        const std::pair served(current::merge().getOrderLevel(), current::orders().getFinishedOrderCount());
        if (served != served_) lastServed_ = deviceTime();
        served_ = served;
        return deviceTime() - lastServed_ < kPatience;
    }

private:
    AutoPlayer player_;
    float idle_ = 0;
    std::pair<int, int> served_;
    double lastServed_ = 0;
};

}  // namespace

TEST_F(WholeGame, IsPlayedFromTheFirstStartOn) {
    const double start = deviceTime();
    const RestaurantBuildData& restaurants = current::restaurants();
    const auto isBuilt = [&](int restaurant) {
        // Behind the last one nothing is left to build.
        return restaurants.getRestaurantID() > restaurant &&
               (restaurants.getCurrentRestaurantCfg() || isOpen<ComingSoonAlert>());
    };
    for (int restaurant = 1; restaurant <= setting("RESTAURANTS", 1); ++restaurant) {
        while (!isBuilt(restaurant)) {
            playOn();
            ASSERT_TRUE(goesOn()) << "No customer was served any more: "
                                  << BoardPlan::describe(current::merge());
        }
        std::cout << "Restaurant " << restaurant << " after " << (deviceTime() - start) / kSecondsPerDay
                  << " days, at order level " << current::merge().getOrderLevel() << ", with "
                  << current::user().getCoinData()->getCoins() << " coins and "
                  << current::user().getDiamonds() << " diamonds" << std::endl;
    }
}
