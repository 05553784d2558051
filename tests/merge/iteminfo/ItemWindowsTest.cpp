#include <set>

#include "config/MergeConfig.h"
#include "data/merge/MergeItemCollection.h"
#include "data/merge/MergeStoreData.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "data/player/ValueData.h"
#include "debug/SampleItems.h"
#include "engine/draw/FrameCache.h"
#include "merge/iteminfo/MergeItemCollectionAlert.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "merge/iteminfo/MergeItemInfoCells.h"
#include "merge/iteminfo/UseItemAlert.h"
#include "merge/store/MergeStoreAlert.h"
#include "player/Find.h"
#include "support/BoardFixture.h"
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

// The box of a node, in its window.
struct Box {
    Vec2 low, high;

    Box(const Node* node, const Node* window) {
        const auto inWindow = [&](Vec2 corner) {
            return window->convertToNodeSpace(node->convertToWorldSpace(corner));
        };
        low = inWindow({});
        high = inWindow(node->getContentSize().corner());
    }
    bool holds(const Box& other) const {
        return other.low.x >= low.x && other.low.y >= low.y && other.high.x <= high.x &&
               other.high.y <= high.y;
    }
    bool meets(const Box& other) const {
        const float touch = design(15);  // lines are higher than their letters
        return low.x < other.high.x - touch && other.low.x < high.x - touch && low.y < other.high.y - touch &&
               other.low.y < high.y - touch;
    }
};

// All texts lie on the card, and none on another one or on a tile. Tiles lead to items that are explained
// too.
void checkInformation(MergeItemInfoAlert* info) {
    const Node* const window = info->getLayerContainer();
    const Node* ground = window->getChildren().first();
    for (const Node* const child : window->getChildren())
        if (child->getLocalZOrder() < ground->getLocalZOrder()) ground = child;
    const Box card(ground, window);
    EXPECT_TRUE(Box(window, window).holds(card)) << "the card leaves the page";
    std::vector<Box> taken;
    for (const MergeItemInfoMenuItem* const tile : find<MergeItemInfoMenuItem>(info)) {
        taken.emplace_back(tile, window);
        if (!tile->isEnabled()) continue;
        EXPECT_TRUE(MergeConfig::shareInstance()->getItemCfg(tile->getItemID(), tile->getItemLevel()));
    }
    for (const LocalizedLabel* const text : find<LocalizedLabel>(info)) {
        const Box box(text, window);
        EXPECT_TRUE(card.holds(box)) << text->getString();
        for (const Box& other : taken) EXPECT_FALSE(box.meets(other)) << text->getString();
        taken.push_back(box);
    }
}

TEST_F(ItemWindowsTest, AnUndiscoveredItemHasTheGroundOfItsPlace) {
    tandrel2d::TDSpriteFrameLoader sheet;
    sheet.load("MergeLayer/Alert/MergeItemInfoAlert", tandrel2d::kTextureWebp);
    using Tile = MergeItemInfoMenuItem;
    const Tile* const tile = Tile::create(1001, 8, true, Tile::kOnPanel, nullptr);
    ASSERT_FALSE(tile->isEnabled());
    EXPECT_EQ(dynamic_cast<Sprite&>(*tile->getNormalImage()).getSpriteFrame(),
              FrameCache::shared().find("MergeItemInfoAlert/MergeItemBg_2.png"));
}

TEST_F(ItemWindowsTest, EveryItemIsExplainedInEveryLanguageWithinItsCard) {
    using namespace tandrel2d;
    const MergeConfig* const config = MergeConfig::shareInstance();
    int explained = 0;
    for (const TDLanguageType language : TDLanguageManager::sharedInstance()->getAllSupportLanguage()) {
        const InLanguage spoken(language);
        for (ItemID itemID = 1; itemID < 10000; ++itemID) {
            if (!config->getItemGroupCfg(itemID)) continue;
            for (int level = 1; level <= config->getItemMaxLevel(itemID); ++level) {
                SCOPED_TRACE(TDLanguageManager::getLanguageCode(language) + ", item " +
                             std::to_string(itemID) + " of level " + std::to_string(level));
                MergeItemInfoAlert* const info = MergeItemInfoAlert::create(itemID, level, true, true);
                ASSERT_TRUE(info);
                checkInformation(info);
                ++explained;
            }
            frame();
        }
    }
    EXPECT_GT(explained, 16 * 300);
    EXPECT_FALSE(MergeItemInfoAlert::create(999999, 1, true, true));
}

TEST_F(ItemWindowsTest, TellsWhatIsTrueOfTheItem) {
    Node* const recipe = opened(MergeItemInfoAlert::create(1501, 3, false, false));
    EXPECT_TRUE(tile(recipe, 1501, 3));
    EXPECT_FALSE(tile(recipe, 1501, 2)) << "it never merges";

    // 65 % of 180 seconds
    Node* const dish = opened(MergeDishItemInfoAlert::createWithSourceCookware(2014, 1, false, 8));
    std::set<std::string> told;
    for (const LabelExt* const label : find<LabelExt>(dish)) told.insert(label->getString());
    EXPECT_TRUE(told.contains("57"));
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
    wait(1);
    const int queued = merge().getTempInventoryData()->getItemCount();
    tap(buttons.first());
    EXPECT_TRUE(offer->isSoldOut());
    EXPECT_EQ(diamonds->getDiamonds(), 0);
    EXPECT_EQ(merge().getTempInventoryData()->getItemCount(), queued + 1);
    EXPECT_TRUE(find<DiamondsLabel>(tile(info, offer->getItemID(), offer->getItemLevel())).empty());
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

TEST_F(ItemWindowsTest, TheBooksListEndsBelowItsTabs) {
    MergeItemCollectionAlert* const alert = opened(MergeItemCollectionAlert::create());
    const Box list(find<tandrel2d::TDTableLayer>(alert).first(), alert->getLayerContainer());
    for (const MergeItemCategoryNode* const tab : find<MergeItemCategoryNode>(alert))
        EXPECT_LE(list.high.y, Box(tab, alert->getLayerContainer()).low.y);
}

// --- Tools ---

TEST_F(ItemWindowsTest, EachToolIsExplainedByWhatTheRulesDo) {
    for (const ItemID tool : {kItemRainbow, kItemScissors, kItemCapacityBubble, kItemClock}) {
        SCOPED_TRACE(tool);
        const Ptr<Node> window = MergeItemInfoAlert::create(tool, 1, true, false);
        // The tool, an item, and what becomes of it.
        const auto tiles = find<MergeItemInfoMenuItem>(find<MergeBoostItemHelpCell>(window).first());
        ASSERT_GE(tiles.size(), 3);
        open({{tool, 1}, {tiles[1]->getItemID(), tiles[1]->getItemLevel()}});
        if (tool == kItemClock) {
            sample::empty(item({0, 1}));
            tapTwice({0, 0});
        } else {
            dragTile({0, 0}, {0, 1});
        }
        rest();
        EXPECT_EQ(page->getItemCount(tool, 1), 0) << "it can't be used so";
        for (int i = 2; i < tiles.size(); ++i)
            EXPECT_EQ(page->getItemCount(tiles[i]->getItemID(), tiles[i]->getItemLevel()), tiles.size() - 2);
    }
}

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
