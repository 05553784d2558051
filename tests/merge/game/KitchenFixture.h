#pragma once

#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeGuideManager.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/scene/Scene.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/orders/MergeOrderLayer.h"
#include "player/AutoPlayer.h"
#include "player/Find.h"
#include "restaurant/RestaurantLayer.h"
#include "support/GameFixture.h"

// The real screens, and somebody who plays on them.
class KitchenFixture : public GameFixture {
protected:
    // The running screen, null when it is the other one or changes.
    static MergeGameLayer* kitchen() { return screen<MergeGameLayer>(); }
    static RestaurantLayer* restaurant() { return screen<RestaurantLayer>(); }
    void openKitchen();
    void open(engine::Scene* scene);  // of one of the screens, until the player has it

    static MergeData& merge() { return *DataManager::currentMergeData(); }
    static MergeTilePageData& page() { return *merge().getTilePageData(); }
    static MergeOrderManager& orders() { return *merge().getOrderManager(); }
    static MergeGuideManager& guides() { return *merge().getGuideManager(); }
    static MergeItemNode* nodeAt(const MergeTilePos* tile);
    static MergeItemNode* nodeOf(const MergeItemData* item) {
        return item ? nodeAt(item->getTilePos()) : nullptr;
    }

    static MergeGuideID runningGuide();

    void playOn() { play(player.next()); }  // wherever the player is
    // Plays until the condition holds, with some time to think.
    [[nodiscard]] bool playUntil(const std::function<bool()>& condition, int moves);

private:
    template <class T>
    static T* screen() {
        engine::Scene* const scene = engine::Director::shared().getRunningScene();
        T* const found = scene ? dynamic_cast<T*>(scene->getChildByTag(kSceneLayerTag)) : nullptr;
        return found && found->getLayerCreated() ? found : nullptr;
    }

    AutoPlayer player;
};
