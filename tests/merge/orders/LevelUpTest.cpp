#include <algorithm>
#include <optional>

#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "merge/orders/ClaimPlateRewardsLayer.h"
#include "merge/orders/MergeTargetAlert.h"
#include "support/GameFixture.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr Vec2 kAnywhere{100, 100};

// The layer that the merge screen opens when an order level is done.
class LevelUpTest : public GameFixture {
protected:
    void open(int level) {
        DataManager::currentMergeData()->orderUpgrade(level);
        UISpineAnimation* const plate =
            UISpineLoader::sharedInstance()->getAnimation(kSpineLevelCompletePlate);
        celebration = ClaimPlateRewardsLayer::create(
            {Reward::create(kRewardDiamond, 5), Reward::create(kRewardEnergy, 30)}, plate);
        celebration->collectRewardCallback = [this](Vec2, Reward* reward) {
            collected += reward->getCount();
        };
        celebration->onCollectChefHat = [this](Vec2 from) { hat = from; };
        Layer* const layer = Layer::create();
        show(layer);
        celebration->showInNode(layer, true);
        DataManager::currentMergeData()->orderUpgrade(level + 1);
    }
    bool isGone() const { return !celebration->getParent(); }

    Ptr<ClaimPlateRewardsLayer> celebration;
    int collected = 0;
    std::optional<Vec2> hat;
};

}  // namespace

TEST_F(LevelUpTest, RewardsFirstThenTheHat) {
    open(1);
    wait(1);
    tap(kAnywhere);  // too early
    EXPECT_EQ(collected, 0);
    ASSERT_TRUE(until([this] { return celebration->isEnabled(); }, 2));
    EXPECT_FALSE(celebration->getSkipItem()->isVisible());  // the first time is seen whole
    celebration->onKeyBackClicked();
    EXPECT_FALSE(celebration->isDidDismiss());
    tap(kAnywhere);
    tap(kAnywhere);
    EXPECT_EQ(collected, 35);
    wait(1.5f);
    tap(kAnywhere);  // the number still turns
    EXPECT_FALSE(celebration->isDidDismiss());
    ASSERT_TRUE(until([this] { return tap(kAnywhere), isGone(); }, 5));
    ASSERT_TRUE(hat);
    EXPECT_GT(hat->y, 0);
    EXPECT_EQ(collected, 35);
}

TEST_F(LevelUpTest, ImpatientPlayersSkip) {
    for (const float untilSkip : {0.0f, 1.5f}) {  // the rewards, or the hat
        collected = 0;
        hat.reset();
        open(5);
        ASSERT_TRUE(until([this] { return celebration->isEnabled(); }, 4));
        if (untilSkip > 0) tap(kAnywhere);
        wait(untilSkip);
        tap(celebration->getSkipItem());
        EXPECT_TRUE(until([this] { return isGone(); }, 2.5f));
        EXPECT_EQ(collected, 35);
        EXPECT_TRUE(hat);
    }
}

TEST_F(LevelUpTest, TheTargetShowsWithoutOrdersAndPromisesALevelThatThereIs) {
    Layer* const layer = Layer::create();
    show(layer);
    for (const auto& [level, promises] : {std::pair{1, true}, {5, true}, {100000, false}}) {
        DataManager::currentMergeData()->orderUpgrade(level);
        MergeTargetAlert* const alert = MergeTargetAlert::create();
        ASSERT_TRUE(alert) << level;
        alert->showInNode(layer, true);
        EXPECT_TRUE(until([alert] { return alert->isEnabled(); }));
        const auto texts = find<LabelExt>(alert);
        const auto says = [&](const char* key) {
            return std::ranges::any_of(texts, [key](const LabelExt* text) {
                return text->getString() == ::text(key, kMergeTextFile);
            });
        };
        EXPECT_EQ(says("MergeTargetAlert.Info"), promises) << level;
        EXPECT_EQ(says("ItemInfoPanel.MaxLevel"), !promises) << level;
        alert->dismiss(false);
    }
}
