#pragma once

#include "ui/ClaimRewardsLayer.h"

// A star chest of the leaderboard flies to the middle, bursts, and shows what was in it.
class LeaderboardStarRewardsAlert : public ClaimRewardsLayer {
public:
    // Null without rewards. `plate` is its frame, the place and width are those on the screen.
    static LeaderboardStarRewardsAlert* create(const engine::Vector<Reward*>& rewards,
                                               const std::string& plate, engine::Vec2 place, float width);
    LeaderboardStarRewardsAlert(const engine::Vector<Reward*>& rewards, std::string plate, engine::Vec2 place,
                                float width);

    void onTouchEnded(engine::Touch* touch, engine::Event* event) override {}  // only the button claims

protected:
    void runShowAlertAction(Animation animation) override;
    void createTapToContinue() override;

private:
    void flyPlate();
    void growShine();

    const std::string plate_;
    const engine::Vec2 place_;
    const float width_;
};
