#pragma once

#include <array>

#include "framework/view/TDScrollPageLayer.h"
#include "ui/AlertBoard.h"
#include "ui/SpriteExt.h"

// How the leaderboard is played, on two pages.
class LeaderboardHelpAlert : public AlertBoard {
public:
    static LeaderboardHelpAlert* create() { return createAlert<LeaderboardHelpAlert>(); }
    LeaderboardHelpAlert();

    bool createView() override;

protected:
    void runShowAlertAction(Animation animation) override;
    void runDismissAlertAction(Animation animation, bool done) override;

private:
    engine::Node* createPage(int index);
    void updatePageDots(int page);

    engine::Ptr<tandrel2d::TDScrollPageLayer> pages_;
    std::array<engine::Ptr<SpriteExt>, 2> dots_;
};
