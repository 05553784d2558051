#include "config/MergeConfig.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "data/player/ValueData.h"
#include "merge/iteminfo/MergeItemCollectionAlert.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/iteminfo/UseItemAlert.h"
#include "merge/store/MergeStoreAlert.h"
#include "support/BoardFixture.h"
#include "support/Find.h"
#include "ui/AlertMenuItem.h"
#include "ui/DiamondsLabel.h"
#include "ui/Languages.h"
#include "ui/TDRadioMenu.h"

using namespace engine;

namespace {

class ItemWindowsTest : public BoardFixture {
protected:
    void SetUp() override {
        BoardFixture::SetUp();
        open({{1001, 5}, {1001, 1}});
    }

    template <class T>
    T* opened(T* alert) {
        alert->showInNode(stand, true);
        wait(0.6f);
        return alert;
    }
    static MergeItemInfoNode* tile(Node* window, ItemID itemID, int itemLevel) {
        for (MergeItemInfoNode* const found : find<MergeItemInfoNode>(window))
            if (found->getTile()->getItemID() == itemID && found->getTile()->getItemLevel() == itemLevel)
                return found;
        return nullptr;
    }
    static MergeData& merge() { return *DataManager::currentMergeData(); }
};

// --- Information ---

TEST_F(ItemWindowsTest, EveryItemIsExplainedWithinThePage) {
    const Size page = design(Size{1620, 2880});
    const auto check = [&](ItemID itemID, int itemLevel, const std::string& language) {
        const Ptr<MergeItemInfoAlert> info = MergeItemInfoAlert::create(itemID, itemLevel, true, true);
        ASSERT_TRUE(info) << itemID << ", " << itemLevel;
        for (LabelExt* const label : find<LabelExt>(info)) {
            const Size size = label->getContentSize();
            const Vec2 low = info->getLayerContainer()->convertToNodeSpace(label->convertToWorldSpace({})),
                       high = info->getLayerContainer()->convertToNodeSpace(
                           label->convertToWorldSpace(size.corner()));
            EXPECT_TRUE(low.x >= 0 && low.y >= 0 && high.x <= page.width && high.y <= page.height)
                << itemID << ", " << itemLevel << " in " << language << ": " << label->getString();
        }
    };
    const MergeConfig* const config = MergeConfig::shareInstance();
    for (const ItemCategoryID category :
         {kCategoryCurrency, kCategoryCookware, kCategoryProduce, kCategoryIngredient, kCategoryDish})
        for (const ItemID itemID : config->getCollectionItemIDsByType(category))
            for (int level = 1; level <= config->getItemMaxLevel(itemID); ++level) check(itemID, level, "En");
    // Names fit in any language; texts take as many lines as they need.
    for (const tandrel2d::TDLanguageType language :
         tandrel2d::TDLanguageManager::sharedInstance()->getAllSupportLanguage()) {
        const InLanguage spoken(language);
        for (const ItemID itemID : {101, 201, 302, 401, 402, 403, 406, 409, 502, 601, 1001, 2001})
            check(itemID, 1, tandrel2d::TDLanguageManager::getLanguageCode(language));
    }
    EXPECT_FALSE(MergeItemInfoAlert::create(999999, 1, true, true));
}

TEST_F(ItemWindowsTest, InformationLeadsOn) {
    merge().getItemCollection()->setItemCollection(502, 3, kCollectionCollected);
    MergeItemInfoAlert* const pan = opened(MergeItemInfoAlert::create(502, 6, true, false));
    EXPECT_EQ(find<MergeItemPossibleDishCell>(pan).size(), 1);
    tap(tile(pan, 502, 3));
    EXPECT_EQ(find<MergeItemPossibleDishCell>(pan).size(), 0) << "it can't cook yet";
    wait(0.2f);
    EXPECT_FALSE(tile(pan, 502, 3)->getTile()->isEnabled());
    EXPECT_TRUE(tile(pan, 502, 6)->getTile()->isEnabled()) << "what was looked at can be looked at again";
    tap(tile(pan, 502, 6));

    const auto dishes = find<MergeItemPossibleDishCell>(pan);
    ASSERT_EQ(dishes.size(), 1);
    tap(find<MergeItemInfoMenuItem>(dishes.first()).first());
    const auto nested = find<MergeDishItemInfoAlert>(pan);
    ASSERT_EQ(nested.size(), 1);
    EXPECT_TRUE(tile(nested.first(), 502, 6)) << "cooked in the pan that led here";
}

TEST_F(ItemWindowsTest, SellsWhatTheStoreHas) {
    merge().getStoreData()->refreshItems(true);
    MergeStoreItem* const offer = merge().getStoreData()->getStoreItem(0);
    ASSERT_TRUE(offer);
    while (offer->getRemainCount() > 1) offer->didPurchase();
    DiamondData* const diamonds = user->getDiamondData();
    diamonds->use(diamonds->getDiamonds(), true);
    MergeItemInfoAlert* const info =
        opened(MergeItemInfoAlert::create(offer->getItemID(), offer->getItemLevel(), true, false));
    const auto buttons = find<DiamondsLabel>(info);
    ASSERT_FALSE(buttons.empty());
    tap(buttons.first());
    EXPECT_EQ(offer->getRemainCount(), 1);
    find<MergeStoreAlert>(info).first()->dismiss(false);

    diamonds->add(offer->getDiamonds(), true);
    const int queued = merge().getTempInventoryData()->getItemCount();
    tap(buttons.first());
    EXPECT_TRUE(offer->isSoldOut());
    EXPECT_EQ(diamonds->getDiamonds(), 0);
    EXPECT_EQ(merge().getTempInventoryData()->getItemCount(), queued + 1);
    EXPECT_FALSE(buttons.first()->isVisibleWithAncestors());
}

// --- The book ---

TEST_F(ItemWindowsTest, TheBookOpensWhereARewardWaitsAndPaysItOnce) {
    MergeItemCollection& book = *merge().getItemCollection();
    const ItemID dish = MergeConfig::shareInstance()->getCollectionItemIDsByType(kCategoryDish)[5];
    for (const ItemCategoryID category :
         {kCategoryProduce, kCategoryCookware, kCategoryCurrency, kCategoryIngredient, kCategoryDish})
        for (const ItemID itemID : MergeConfig::shareInstance()->getCollectionItemIDsByType(category))
            while (book.checkUnclaimedReward(itemID)) book.clearUnclaimedReward(itemID);
    book.checkItemCollection(dish, 1, kCollectionCollected);
    MergeItemCollectionAlert* const alert = opened(MergeItemCollectionAlert::create());
    int paid = 0;
    alert->collectRewardCallback = [&](Vec2, Reward* reward) { paid += reward->getCount(); };

    const int points = user->getCookingBoostData()->getPoints();
    MergeItemCollectionMenuItem* reward = nullptr;
    for (auto* const found : find<MergeItemCollectionMenuItem>(alert))
        if (found->isEnabled() && found->isVisibleWithAncestors()) reward = found;
    ASSERT_TRUE(reward);
    tap(reward);
    tap(reward);
    EXPECT_EQ(paid, 5);
    EXPECT_EQ(user->getCookingBoostData()->getPoints(), points + 5);
    EXPECT_EQ(book.getItemCollection(dish, 1), kCollectionClaimed);
    wait(2);
}

// --- Tools ---

TEST_F(ItemWindowsTest, AToolGetsOneAnswerHoweverItsWindowCloses) {
    enum Way { Confirm, Cancel, Close, Back };
    for (const Way way : {Confirm, Cancel, Close, Back}) {
        UseRainbowItemAlert* const alert =
            opened(UseRainbowItemAlert::create(MergeItemData::create(401, 1), item({0, 0})));
        int confirmed = 0, cancelled = 0;
        alert->confirmCallback = [&] { ++confirmed; };
        alert->cancelCallback = [&] { ++cancelled; };
        if (way == Confirm) tap(find<PositiveAlertMenuItem>(alert).first());
        else if (way == Cancel) tap(find<NegativeAlertMenuItem>(alert).first());
        else if (way == Close) alert->closeMenuItemAction(nullptr);
        else alert->onKeyBackClicked();
        wait(1);
        EXPECT_EQ(confirmed, way == Confirm) << way;
        EXPECT_EQ(cancelled, way != Confirm) << way;
    }
}

TEST_F(ItemWindowsTest, AChoiceNeedsAnOption) {
    MergeItemData* const choice = MergeItemData::create(403, 1);
    choice->setOptionsItems({MergeItemData::create(1001, 3), MergeItemData::create(1005, 2)});
    UseChoiceItemAlert* const alert = opened(UseChoiceItemAlert::create(choice));
    ItemID chosen = 0;
    alert->choiceCallback = [&](MergeItemData* option) { chosen = option->getItemID(); };
    PositiveAlertMenuItem* const ok = find<PositiveAlertMenuItem>(alert).first();
    tap(ok);
    EXPECT_FALSE(alert->isDidDismiss());
    const auto options = find<MenuItemSpriteExt>(find<TDRadioMenu>(alert).first());
    tap(options[0]);
    tap(options[1]);
    tap(ok);
    EXPECT_EQ(chosen, 1005);
}

}  // namespace
