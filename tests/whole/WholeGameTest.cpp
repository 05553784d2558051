#include <iostream>

#include "common/Constants.h"
#include "common/Times.h"
#include "data/Current.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "framework/date/TDDateOnline.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "player/BoardPlan.h"
#include "restaurant/ComingSoonAlert.h"
#include "support/GameFixture.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr float kLook = 0.1f;  // between two moves
constexpr float kPause = 3;    // without a move, until he puts the phone away
constexpr double kAway = 15 * kSecondsPerMinute;
constexpr double kPatience = 3 * kSecondsPerDay;

constexpr int kLedLevel = 7;                             // at least, when the hints end
constexpr float kLongestDish = 90;                       // until then; he waits so long without one
constexpr float kLongestOrder = 15 * kSecondsPerMinute;  // at the phone
constexpr int kTidyMoves = 20;

// Somebody who knows nothing of the game: he does what guides and hints show him, and answers windows. If he
// is tidy, he puts every now and then what he is shown into the inventory instead.
class LedPlayer : public AutoPlayer {
public:
    explicit LedPlayer(bool isTidy) : isTidy_(isTidy) {}

private:
    Move playInKitchen(const MergeGameLayer& kitchen) override {
        const MergeTilePageLayer& board = *kitchen.getBoard();
        const MergeHint* const hint = board.getHint();
        if (!hint) return {};
        const auto placeOf = [&board](const MergeItemData* item) {
            return board.getTilePositionForWorldSpace(item->getRow(), item->getCol());
        };
        const MergeItemData *const item = hint->getBaseItemData(), *const target = hint->getTargetItemData();
        if (isTidy_ && item && ++moves_ % kTidyMoves == 0)
            return {Move::Drag, placeOf(item), NodeUtil::convertToWorldSpace(kitchen.getInventoryItem())};
        return target ? Move{Move::Drag, placeOf(item), placeOf(target)} : tapWithHand();
    }

    Move answer(const AlertBoard& window) override {
        const Move move = tapWithHand();
        return move.kind == Move::None ? AutoPlayer::answer(window) : move;
    }

    static Move tapWithHand() {
        const std::optional<Vec2> place = GameFixture::pointedAt();
        return place ? Move{Move::Tap, *place} : Move{};
    }

    const bool isTidy_;
    int moves_ = 0;
};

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

    // What he does next; idle time grows while that is nothing.
    void playOn(AutoPlayer& player) {
        const AutoPlayer::Move move = player.next();
        play(move);
        frame(kLook);
        idle_ = move.kind == AutoPlayer::Move::None ? idle_ + kLook : 0;
    }
    void playOn() {
        playOn(player_);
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

    // Without a word of advice but the game's own, as long as it gives any.
    void followHints(bool isTidy) {
        LedPlayer player(isTidy);
        std::pair served(0, 0);
        float working = 0;
        bool wasTired = false;
        while (current::guides().showNewPlayerGuide()) {
            playOn(player);
            const bool isTired = window<MergeEnergyStoreAlert>();
            if (std::exchange(wasTired, isTired) && !isTired) Clock::shared().advance(kAway);

            const std::pair now(current::merge().getOrderLevel(), current::orders().getFinishedOrderCount());
            working = std::exchange(served, now) == now ? working + kLook : 0;
            ASSERT_LT(idle_, kLongestDish) << "Nothing is shown: " << BoardPlan::describe(current::merge());
            ASSERT_LT(working, kLongestOrder)
                << "The hints lead in a circle: " << BoardPlan::describe(current::merge());
        }
        EXPECT_GE(current::merge().getOrderLevel(), kLedLevel);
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

TEST_F(WholeGame, WhoDoesOnlyWhatHeIsShownIsNeverLeftAlone) { followHints(false); }
TEST_F(WholeGame, WhoPutsAwayWhatHeNeedsIsShownWhereItIs) { followHints(true); }
