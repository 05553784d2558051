#include "data/merge/MergeItemBox.h"
#include "data/player/EnergyData.h"
#include "data/player/ValueData.h"
#include "debug/SampleItems.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/game/KitchenFixture.h"
#include "merge/iteminfo/ItemInfoButtons.h"
#include "merge/store/MergeStoreAlert.h"
#include "support/BoardStand.h"
#include "ui/IAPAlert.h"

using namespace engine;

namespace {

// Somebody late in the game who has neither energy nor diamonds.
class ShortageTest : public KitchenFixture {
protected:
    void SetUp() override {
        KitchenFixture::SetUp();
        latePlayer();
        finishGuides();
        UserData* const user = DataManager::currentUser();
        energy = user->getEnergyData();
        diamonds = user->getDiamondData();
        energy->use(energy->getEnergys(), true);
        diamonds->use(diamonds->getDiamonds(), true);
        user->getCookingBoostData()->use(user->getCookingBoostData()->getPoints(), true);
    }
    static MergeItemData* select(int column) {
        MergeItemData* const item = page().getItemData(0, column);
        tap(nodeOf(item));
        wait(0.5f);
        return item;
    }
    // What costs diamonds: in the bar, or in the tip above the item.
    static Node* payButton() {
        for (ItemInfoSkipButton* const skip : find<ItemInfoSkipButton>(kitchen()))
            if (skip->isVisibleWithAncestors()) return skip;
        for (CommonDiamondsItem* const price : find<CommonDiamondsItem>(kitchen()))
            if (price->isVisibleWithAncestors()) return price;
        return nullptr;
    }
    static void close(AlertBoard* alert) {
        alert->dismissAlert();
        ASSERT_TRUE(until([] { return !kitchen()->isAlertShowedInLayer(); }));
        wait(0.5f);
    }

    EnergyData* energy = nullptr;
    DiamondData* diamonds = nullptr;
};

TEST_F(ShortageTest, WhoLacksDiamondsIsLedToThemAndBackToTheItem) {
    BoardStand::fill(&page(), {{601, 6}, {501, 6}, {407, 1}, {1001, 6}});
    sample::empty(page().getItemData(0, 0));
    sample::cook(page().getItemData(0, 1));
    page().tryUseFreeCookingSpeedUp();
    page().getItemData(0, 2)->getBoxData()->unlock();
    page().getItemData(0, 3)->setBubble(true);
    openKitchen();
    for (const int column : {0, 1, 2, 3}) {
        SCOPED_TRACE(column);
        select(column);
        ASSERT_TRUE(payButton());
        tap(payButton());
        ASSERT_TRUE(awaitWindow<MergeStoreAlert>());
        close(window<MergeStoreAlert>());

        diamonds->add(1000, true);
        ASSERT_TRUE(payButton()) << "the item is still selected";
        tap(payButton());
        EXPECT_LT(diamonds->getDiamonds(), 1000);
        diamonds->use(diamonds->getDiamonds(), true);
        wait(1);
    }
}

TEST_F(ShortageTest, WhoLacksEnergyIsLedToItAndBackToTheGenerator) {
    BoardStand::fill(&page(), {{601, 6}});
    openKitchen();
    const MergeItemData* const garden = select(0);
    tap(nodeOf(garden));
    ASSERT_TRUE(awaitWindow<MergeEnergyStoreAlert>());
    tap(window<MergeEnergyStoreAlert>()->getFreeEnergyItem());
    EXPECT_EQ(energy->getEnergys(), 100);
    wait(3);
    tap(Vec2{10, 10});
    wait(1);
    close(window<MergeEnergyStoreAlert>());
    tap(nodeOf(garden));
    EXPECT_LT(energy->getEnergys(), 100);
    EXPECT_GT(page().getItemDatas().size(), 1);
}

TEST_F(ShortageTest, WhoLeavesTheEnergyStoreWithEmptyHandsGetsAnOfferAfterAnyGuide) {
    BoardStand::fill(&page(), {{601, 6}});
    openKitchen();
    tap(nodeOf(select(0)));
    ASSERT_TRUE(awaitWindow<MergeEnergyStoreAlert>());
    ASSERT_TRUE(kitchen()->addGuideLayer(MergeGuideData::createWithID(kGuideStore), 1));
    close(window<MergeEnergyStoreAlert>());
    wait(1);
    EXPECT_FALSE(window<IAPAlert>());
    kitchen()->removeGuideLayer();
    EXPECT_TRUE(awaitWindow<IAPAlert>());
}

}  // namespace
