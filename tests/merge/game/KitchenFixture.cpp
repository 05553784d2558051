#include "merge/game/KitchenFixture.h"

#include "common/Constants.h"
#include "merge/board/MergeItemNode.h"
#include "ui/LoadingTransitionScene.h"

using namespace engine;

namespace {

constexpr float kThinking = 0.2f;

}  // namespace

void KitchenFixture::openKitchen() { open(MergeGameLayer::scene()); }

void KitchenFixture::open(Scene* scene) {
    Director::shared().replaceScene(LoadingTransitionScene::create(scene, true));
    const auto canPlay = [](const MainLayerBoard* screen) { return screen && screen->isAutoPopupFinished(); };
    ASSERT_TRUE(until(
        [&] {
            if (window<AlertBoard>()) playOn();
            return canPlay(kitchen()) || canPlay(restaurant());
        },
        30));
}

MergeItemNode* KitchenFixture::nodeAt(const MergeTilePos* tile) {
    return tile ? kitchen()->getBoard()->getMergeItemNode(tile->getRow(), tile->getCol()) : nullptr;
}

MergeGuideID KitchenFixture::runningGuide() {
    const MergeGuideLayer* const guide = window<MergeGuideLayer>();
    return guide ? guide->getGuideData()->getGuideID() : kGuideNone;
}

bool KitchenFixture::playUntil(const std::function<bool()>& condition, int moves) {
    for (; moves > 0 && !condition(); --moves) {
        wait(kThinking);
        playOn();
    }
    return condition();
}
