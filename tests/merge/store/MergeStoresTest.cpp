#include "common/Scenes.h"
#include "data/events/AdData.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "data/player/ValueData.h"
#include "engine/base/Clock.h"
#include "merge/energy/MergeEnergyBoostAlert.h"
#include "merge/energy/MergeEnergyBoostMenuItem.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/store/MergeStoreAlert.h"
#include "platform/AdCallbacks.h"
#include "player/Find.h"
#include "support/BoardFixture.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

class MergeStoresTest : public BoardFixture {
protected:
    void SetUp() override {
        BoardFixture::SetUp();
        latePlayer();
        open({{1001, 5}});
        diamonds = user->getDiamondData();
        diamonds->use(diamonds->getDiamonds(), true);
    }
    template <class T>
    T* opened(T* alert) {
        alert->showInNode(stand, true);
        wait(0.8f);
        return alert;
    }
    // The reward that a window shows for what it gave.
    static void claim(Node* window) {
        wait(2);
        const auto claims = find<ClaimRewardsLayer>(window);
        ASSERT_EQ(claims.size(), 1);
        tap(Vec2{10, 10});
        wait(1);
    }
    static MergeData& merge() { return *DataManager::currentMergeData(); }
    int energy() const { return user->getEnergyData()->getEnergys(); }

    DiamondData* diamonds = nullptr;
};

// --- Energy ---

TEST_F(MergeStoresTest, TheFirstRefillIsFreeTheNextCostsDiamondsOrLeadsToThem) {
    MergeEnergyStoreAlert* const store = opened(MergeEnergyStoreAlert::create());
    int free = 0;
    store->onDidRefillFreeEnergy = [&] { ++free; };
    const int before = energy();
    tap(store->getFreeEnergyItem());
    EXPECT_EQ(energy(), before + 100);
    EXPECT_EQ(free, 1);
    EXPECT_TRUE(store->isDidRefillEnergy());
    claim(store);

    CommonDiamondsItem* const price = find<CommonDiamondsItem>(store).first();
    tap(price);
    EXPECT_EQ(energy(), before + 100);
    wait(1);
    const auto stores = find<MergeStoreAlert>(store);
    ASSERT_EQ(stores.size(), 1) << "who lacks diamonds is led to them";
    stores.first()->dismissAlert();
    wait(1);

    const int cost = merge().getEnergyStoreData()->getEnergyDiamonds();
    diamonds->add(cost, true);
    tap(price);
    EXPECT_EQ(energy(), before + 200);
    EXPECT_EQ(diamonds->getDiamonds(), 0);
    EXPECT_GT(merge().getEnergyStoreData()->getEnergyDiamonds(), cost);
}

TEST_F(MergeStoresTest, MinutesThatComeTogetherAreAllShown) {
    MergeEnergyBoostData& boost = *merge().getEnergyBoostData();
    boost.activeEnergyBoost(kEnergyBoostX2);
    MergeEnergyBoostMenuItem* const button = MergeEnergyBoostMenuItem::create();
    put<Node>(stand, button, anchor::middle);
    LabelExt* const time = find<LabelExt>(button).first();
    const auto minutes = [&] { return std::stoi(time->getString()); };
    const int before = minutes();
    std::string course;
    for (const int purchase : {1, 2}) {
        const int added = boost.getEnergyStoreDurationMinutes(purchase);
        boost.addEnergyStoreDuration(purchase);
        button->prepareCollectAction(added);
    }
    EXPECT_EQ(minutes(), before) << "held back until their action";
    for (const int purchase : {1, 2})
        button->runCollectAction([&, purchase] { course += std::to_string(purchase); });
    EXPECT_EQ(course, "1") << "the second one ends the first";
    wait(2);
    EXPECT_EQ(course, "12");
    const int total = boost.getRemainSeconds();
    EXPECT_EQ(minutes(), total >= 3600 ? total / 3600 : total / 60);
}

TEST_F(MergeStoresTest, MinutesOfABoostThatIsOverAreNotHeldBackFromTheNext) {
    MergeEnergyBoostData& boost = *merge().getEnergyBoostData();
    boost.activeEnergyBoost(kEnergyBoostX2);
    MergeEnergyBoostMenuItem* const button = MergeEnergyBoostMenuItem::create();
    put<Node>(stand, button, anchor::middle);
    boost.addEnergyStoreDuration(1);
    button->prepareCollectAction(boost.getEnergyStoreDurationMinutes(1));
    Clock::shared().advance(boost.getRemainSeconds());
    wait(1.1f);
    boost.activeEnergyBoost(kEnergyBoostX2);
    EXPECT_EQ(std::stoi(find<LabelExt>(button).first()->getString()), boost.getRemainSeconds() / 60);
}

TEST_F(MergeStoresTest, TheBoostSwitchesLevelsAndItsWindowGoesWithIt) {
    for (const MergeGuideID guide : {kGuideBoostX2, kGuideBoostX4})
        merge().getGuideManager()->didFinishGuide(guide);
    MergeEnergyBoostData& boost = *merge().getEnergyBoostData();
    boost.activeEnergyBoost(kEnergyBoostX4);
    boost.setEnergyBoost(kEnergyBoostNone);
    MergeEnergyBoostAlert* const alert = opened(MergeEnergyBoostAlert::create());
    const auto buttons = find<MenuItemSpriteExt>(alert);
    for (const EnergyBoost expected : {kEnergyBoostX2, kEnergyBoostX4, kEnergyBoostNone}) {
        tap(buttons.last());
        EXPECT_EQ(boost.getEnergyBoost(), expected);
        wait(0.3f);
    }
    const Ptr<MergeEnergyBoostAlert> held = alert;
    wait(1);
    EXPECT_FALSE(alert->isDidDismiss());
    Clock::shared().advance(boost.getRemainSeconds());
    EXPECT_TRUE(until([&] { return !alert->isRunning(); }, 3));
}

TEST_F(MergeStoresTest, TheBoostsWindowGoesAlsoWhenItIsOpenedInTheLastSecond) {
    MergeEnergyBoostData& boost = *merge().getEnergyBoostData();
    boost.activeEnergyBoost(kEnergyBoostX2);
    Clock::shared().advance(boost.getRemainSeconds());
    const Ptr<MergeEnergyBoostAlert> alert = opened(MergeEnergyBoostAlert::create());
    EXPECT_TRUE(until([&] { return !alert->isRunning(); }, 3));
}

// --- The store ---

TEST_F(MergeStoresTest, SpecialsAreSoldOnceAndWithoutDiamondsThePacksAreShown) {
    MergeStoreAlert* const store = opened(MergeStoreAlert::create(kPaySceneShop, false));
    MergeStoreItemCell* const special = find<MergeStoreItemCell>(store->getSpecialsPanel()).first();
    const auto scroll = find<tandrel2d::TDScrollLayer>(store).first();
    const float top = scroll->getContentOffset().y;
    tap(special->getPurchaseItem());
    wait(2);
    EXPECT_GT(scroll->getContentOffset().y, top);
    EXPECT_EQ(special->getStoreItem()->getPurchased(), 0);
    scroll->setContentOffset({0, top}, false);

    diamonds->add(special->getStoreItem()->getDiamonds(), true);
    const MergeTempInventoryData& queue = *merge().getTempInventoryData();
    const int queued = queue.getItemCount();
    ItemID claimed = 0;
    store->onDidClaimRewardItem = [&](ItemID itemID, int) { claimed = itemID; };
    tap(special->getPurchaseItem());
    EXPECT_TRUE(special->getStoreItem()->isSoldOut());
    EXPECT_EQ(diamonds->getDiamonds(), 0);
    claim(store);
    EXPECT_EQ(claimed, special->getStoreItem()->getItemID());
    ASSERT_EQ(queue.getItemCount(), queued + 1);
    EXPECT_TRUE(queue.getLastItem()->isSameItem(claimed, special->getStoreItem()->getItemLevel()));
}

TEST_F(MergeStoresTest, AVideoBringsDiamonds) {
    MergeStoreAlert* const store = opened(MergeStoreAlert::create(kPaySceneShop, true));
    MergeStoreDiamondsPanel* const packs = find<MergeStoreDiamondsPanel>(store).first();
    packs->onWatchVideo = [](const VideoAdDelegate::Pay& pay) { pay(true); };
    packs->watchVideo();
    claim(store);
    EXPECT_EQ(diamonds->getDiamonds(), 3);
}

TEST_F(MergeStoresTest, APriceIsNotPaidForAnOfferThatComesUnderTheFinger) {
    diamonds->add(1000, true);
    MergeStoreAlert* const store = opened(MergeStoreAlert::create(kPaySceneShop, false));
    MergeStoreItemPanel* const offers = find<MergeStoreItemPanel>(store).last();
    MergeStoreItemCell* const cell = find<MergeStoreItemCell>(offers).first();
    const Vec2 price = NodeUtil::convertToWorldSpace(cell->getPurchaseItem());
    down(price);
    ASSERT_TRUE(cell->getPurchaseItem()->isSelected());
    offers->refreshItems(true);
    up(price);
    EXPECT_EQ(diamonds->getDiamonds(), 1000);
    wait(1);
    offers->refreshItems(true);
    tap(price);
    EXPECT_EQ(diamonds->getDiamonds(), 1000) << "he was on his way to another offer";
    wait(1);
    tap(price);
    EXPECT_LT(diamonds->getDiamonds(), 1000);
}

TEST_F(MergeStoresTest, WithoutAProductACellIsHidden) {
    opened(MergeStoreAlert::create(kPaySceneShop, false));  // which loads the cells' pictures
    const MergeStoreDiamondsCell* const cell = MergeStoreDiamondsCell::create(999, 1, {});
    EXPECT_FALSE(cell->isVisible());
}

}  // namespace
