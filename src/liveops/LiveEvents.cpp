#include "liveops/LiveEvents.h"

#include "merge/game/MergeGameLayer.h"

LiveEvents::LiveEvents(MainLayerBoard& screen)
    : pinata(screen), seasonPass(screen), missions(screen), miniMerge(screen), leaderboard(screen) {
    if (screen.getLayerType() == kLayerTypeRestaurant)
        seasonPass.playCallback = miniMerge.playCallback = leaderboard.playCallback = [&screen] {
            screen.dismissBanner();
            screen.replaceSceneWithLoading(MergeGameLayer::scene());
        };
}

void LiveEvents::update() {
    pinata.update();
    missions.update();
    seasonPass.update();
    miniMerge.update();
    leaderboard.update();
}

bool LiveEvents::check() {
    return pinata.check() || seasonPass.check() || missions.check() || miniMerge.check() ||
           leaderboard.check();
}

bool LiveEvents::checkAgain() {
    return pinata.checkEnd() || seasonPass.check() || missions.checkEnd() || miniMerge.check() ||
           leaderboard.check();
}
