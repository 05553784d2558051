#include "liveops/LiveEvents.h"

#include "merge/game/MergeGameLayer.h"

LiveEvents::LiveEvents(MainLayerBoard& screen)
    : pinata(screen), seasonPass(screen), missions(screen), leaderboard(screen) {
    if (screen.getLayerType() == kLayerTypeRestaurant)
        leaderboard.playCallback = [&screen] { screen.replaceSceneWithLoading(MergeGameLayer::scene()); };
}

void LiveEvents::update() {
    pinata.update();
    missions.update();
    seasonPass.update();
    leaderboard.update();
}

bool LiveEvents::check() {
    return pinata.check() || seasonPass.check() || missions.check() || leaderboard.check();
}

bool LiveEvents::checkAgain() { return seasonPass.check() || leaderboard.check(); }
