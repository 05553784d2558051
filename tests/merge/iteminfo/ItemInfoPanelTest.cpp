#include "merge/iteminfo/ItemInfoPanel.h"

#include "config/MergeConfig.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeItemProduce.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/EnergyData.h"
#include "data/player/ValueData.h"
#include "debug/SampleItems.h"
#include "merge/iteminfo/EnsureAlert.h"
#include "merge/store/MergeStoreAlert.h"
#include "player/Find.h"
#include "support/BoardFixture.h"
#include "support/StripStand.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

// A board with the bar beneath it, bound to each other as the screen does it.
class ItemInfoPanelTest : public BoardFixture {
protected:
    void open(const std::vector<Spot>& spots) {
        BoardFixture::open(spots);
        panel = ItemInfoPanel::create(page);
        put<ItemInfoPanel>(stand, panel, anchor::bottom, {0, 200});
        panel->sellItemCallback = [this](MergeItemNode* node) { board->onSellItemNode(node); };
        panel->deleteItemCallback = [this](MergeItemNode* node) { board->onDeleteItemNode(node); };
        panel->undoItemCallback = [this](MergeItemNode* node) { return board->onCancelItemNode(node); };
        panel->skipCoolDownCallback = [this](MergeItemNode* node) {
            return board->onItemDidDiamondsSkip(node);
        };
        panel->skipCookingCallback = [this](MergeItemNode* node) { board->onSkipCooking(node); };
        panel->startCookCallback = [this](MergeItemNode* node) {
            board->onStartCooking(node);
            panel->updatePanel(node);
        };
        panel->returnIngredientCallback = [this](MergeItemNode* node, MergeItemData* ingredient, Vec2 from) {
            board->onReturnIngredient(node, ingredient, from);
        };
    }
    void TearDown() override {
        panel = nullptr;
        BoardFixture::TearDown();
    }

    void select(Tile tile) { panel->updatePanel(node(tile)); }
    static constexpr float kPause = 1;  // until what costs something answers again
    template <class T>
    T* button() const {
        for (T* const found : find<T>(panel))
            if (found->isVisibleWithAncestors()) return found;
        return nullptr;
    }
    bool tells(const std::string& key) const {
        for (LabelExt* const label : find<LabelExt>(panel))
            if (label->isVisibleWithAncestors() &&
                label->getString().find(text(key, kMergeTextFile)) != std::string::npos)
                return true;
        return false;
    }

    Ptr<ItemInfoPanel> panel;
};

TEST_F(ItemInfoPanelTest, OffersWhatTheItemAllows) {
    open({{1001, 5},
          {1001, 3, kItemLocked},
          {1001, 3, kItemLockedMergeable},
          {301, 1},
          {301, 1},
          {501, 4},
          {1501, 3}});
    EXPECT_TRUE(tells("ItemInfoPanel.Info"));
    select({0, 0});
    EXPECT_TRUE(button<ItemInfoSellButton>());
    EXPECT_TRUE(tells("ItemInfoPanel.Merge"));
    select({0, 1});
    EXPECT_TRUE(tells("ItemInfoPanel.Locked"));
    EXPECT_FALSE(tells("ItemInfoPanel.Merge"));
    select({0, 2});
    EXPECT_TRUE(tells("ItemInfoPanel.Merge"));
    EXPECT_FALSE(button<ItemInfoSellButton>());
    select({0, 5});
    EXPECT_TRUE(tells("ItemInfoPanel.Cookware"));
    select({0, 6});
    EXPECT_TRUE(tells("ItemInfoPanel.Recipe"));
    EXPECT_FALSE(tells("ItemInfoPanel.Merge"));
    item({0, 0})->setBubble(true);
    select({0, 0});
    EXPECT_TRUE(tells("ItemInfoPanel.Break"));
}

TEST_F(ItemInfoPanelTest, ASaleCanBeUndoneButNotRepeated) {
    open({{1001, 5}, {1001, 5}});
    select({0, 0});
    const int before = user->getEnergyData()->getEnergys();
    const int price = item({0, 0})->getSellPrice();
    ASSERT_GT(price, 0);
    tap(button<ItemInfoSellButton>());
    EXPECT_FALSE(item({0, 0}));
    panel->reload();  // as when some generator has recharged
    EXPECT_FALSE(button<ItemInfoSellButton>());
    ASSERT_TRUE(button<ItemInfoCancelButton>());
    wait(kPause);

    user->getEnergyData()->use(user->getEnergyData()->getEnergys(), true);
    tap(button<ItemInfoCancelButton>());
    EXPECT_FALSE(item({0, 0})) << "the energy is spent already";
    ASSERT_TRUE(button<ItemInfoCancelButton>());

    user->getEnergyData()->add(before + price, true);
    wait(kPause);
    tap(button<ItemInfoCancelButton>());
    EXPECT_TRUE(holds({0, 0}, 1001, 5));
    EXPECT_EQ(user->getEnergyData()->getEnergys(), before);
    EXPECT_TRUE(tells("ItemInfoPanel.Info"));

    rest();
    select({0, 1});
    tap(button<ItemInfoSellButton>());
    select({0, 0});
    EXPECT_FALSE(button<ItemInfoCancelButton>()) << "another item is selected";
}

TEST_F(ItemInfoPanelTest, SellsNothingThatIsSelectedUnderTheFinger) {
    open({{1001, 5}, {1001, 6}, {601, 7}});  // a garden has no price
    for (const Tile other : {Tile{0, 1}, Tile{0, 2}}) {
        select({0, 0});
        const ItemInfoSellButton* const sell = button<ItemInfoSellButton>();
        const Vec2 at = NodeUtil::convertToWorldSpace(sell);
        down(at);
        ASSERT_TRUE(sell->isSelected());
        select(other);
        up(at);
        EXPECT_TRUE(item({0, 0}));
        EXPECT_TRUE(item(other)) << other.col;
    }
}

TEST_F(ItemInfoPanelTest, FollowsAGeneratorAndAPotInTime) {
    open({{601, 6}, {501, 6}});
    sample::empty(item({0, 0}));
    select({0, 0});
    ASSERT_TRUE(tells("ItemInfoPanel.CoolingDown"));
    EXPECT_TRUE(button<ItemInfoSkipButton>());
    item({0, 0})->getProduceData()->speedUpCharge(item({0, 0})->getRemainSeconds() - 2);
    EXPECT_TRUE(until([&] { return tells("ItemInfoPanel.Produce"); }));
    EXPECT_FALSE(tells("ItemInfoPanel.CoolingDown"));

    sample::fill(item({0, 1}));
    select({0, 1});
    const int ingredients = item({0, 1})->getIngredientItems().size();
    EXPECT_EQ(find<ItemInfoIngredient>(panel).size(), ingredients);
    tap(button<ItemInfoIngredient>());
    EXPECT_EQ(item({0, 1})->getIngredientItems().size(), ingredients - 1);
    EXPECT_EQ(find<ItemInfoIngredient>(panel).size(), ingredients - 1);

    rest();
    item({0, 1})->getCookwareData().cancelCooking();
    while (!item({0, 1})->isCookwareEmpty())
        item({0, 1})->getCookwareData().removeIngredientItem(item({0, 1})->getIngredientItems().first());
    sample::fill(item({0, 1}));
    panel->reload();
    tap(button<ItemInfoCookButton>());
    ASSERT_TRUE(item({0, 1})->isCooking());
    EXPECT_TRUE(panel->canGuideSpeedUpCook());
    rest();
    tap(panel->getSkipButton());
    EXPECT_TRUE(item({0, 1})->isCookDone()) << "the first time is free";
    EXPECT_TRUE(tells("ItemInfoPanel.DishCookTip"));
}

TEST_F(ItemInfoPanelTest, ShowsWantedDishesInTurnOnlyForThePotThatMakesThem) {
    open({{501, 6}, {502, 6}});
    MergeItemData* const pot = item({0, 0});
    // Something that two dishes begin with.
    for (const MergeItemDishCfg* const dish : MergeConfig::shareInstance()->getDishCfgs(pot->getItemID())) {
        if (pot->getCookwareData().getCurrentPossibleDishes().size() > 1) break;
        if (!pot->isCookwareEmpty())
            pot->getCookwareData().removeIngredientItem(pot->getIngredientItems().first());
        const MergeItemRecipeCfg* const part = dish->getItemRecipeCfgs().first();
        pot->getCookwareData().addIngredientItem(
            MergeItemData::create(part->getItemID(), part->getItemLevel()));
    }
    ASSERT_GT(pot->getCookwareData().getCurrentPossibleDishes().size(), 1);
    std::vector<std::vector<StripStand::Wish>> orders;
    for (const MergeItemDishCfg* const dish : pot->getCookwareData().getCurrentPossibleDishes())
        orders.push_back({{dish->getItemID(), dish->getItemLevel()}});
    StripStand::invite(orders);
    select({0, 0});
    select({0, 1});
    wait(3);
    EXPECT_FALSE(button<ItemInfoCookButton>());
}

// The second tap of a hasty finger comes before the player can see what the first one has done.
TEST_F(ItemInfoPanelTest, ASecondTapDoesNothingMore) {
    const struct {
        const char* name;
        Spot spot;
        std::function<void(MergeItemData*)> prepare;
        std::function<Node*()> button;
    } cases[] = {
        {"sell", {1001, 5}, {}, [this] { return button<ItemInfoSellButton>(); }},
        {"refill", {1007, 4}, sample::empty, [this] { return button<ItemInfoSkipButton>(); }},
        {"cook",
         {501, 6},
         [](auto* pan) { sample::fill(pan); },
         [this] { return button<ItemInfoCookButton>(); }},
        {"skip", {501, 6}, sample::cook, [this] { return button<ItemInfoSkipButton>(); }},
    };
    for (const auto& [name, spot, prepare, button] : cases) {
        SCOPED_TRACE(name);
        open({spot});
        page->tryUseFreeCookingSpeedUp();
        user->getDiamondData()->init(1000);
        user->getCookingBoostData()->init(1);  // too few to finish a dish
        if (prepare) prepare(item({0, 0}));
        select({0, 0});
        const auto state = [&] {
            MergeItemData* const left = item({0, 0});
            return std::tuple(left != nullptr, left && left->isCooking(), user->getDiamonds(),
                              user->getCookingBoostData()->getPoints(), user->getEnergyData()->getEnergys());
        };
        const auto before = state();
        const Vec2 finger = NodeUtil::convertToWorldSpace(button());
        tap(finger);
        const auto after = state();
        EXPECT_NE(after, before);
        tap(finger);
        wait(0.3f);
        tap(finger);
        EXPECT_EQ(state(), after);
    }
}

// He taps on because nothing happens.
TEST_F(ItemInfoPanelTest, AnImpatientPlayerIsHeardWithoutAPause) {
    open({{501, 6}});
    sample::fill(item({0, 0}));
    select({0, 0});
    const Vec2 finger = NodeUtil::convertToWorldSpace(button<ItemInfoCookButton>());
    node({0, 0})->setStatus(kItemStatusBusy);  // the last ingredient still flies
    for (int taps = 0; taps < 5; ++taps) {
        tap(finger);
        node({0, 0})->setStatus(kItemStatusIdle);
        wait(0.5f);
    }
    EXPECT_TRUE(item({0, 0})->isCookDone()) << "the first skip is free";
}

// --- Questions before an item changes ---

class EnsureAlertTest : public BoardFixture {
protected:
    template <class T>
    T* ask(T* alert, Tile tile) {
        alert->askAbout(node(tile));
        alert->showInNode(stand, true);
        wait(0.5f);
        return alert;
    }
    // The red one.
    void tapYes(AlertBoard* alert) {
        MenuItemSpriteExt* yes = nullptr;
        for (MenuItemSpriteExt* const item : find<MenuItemSpriteExt>(alert))
            if (!yes || item->getPositionX() < yes->getPositionX()) yes = item;
        tap(yes);
    }
    static int diamonds() { return DataManager::currentUser()->getDiamondData()->getDiamonds(); }
};

TEST_F(EnsureAlertTest, AnItemThatChangesMeanwhileEndsTheQuestion) {
    open({{1001, 5}, {1001, 5}});
    item({0, 0})->setBubble(true);
    EXPECT_FALSE(BreakBubbleEnsureAlert::create(0, 1));
    EXPECT_FALSE(BreakBubbleEnsureAlert::create(1001, 0));
    Ptr<EnsureAlert> alert = ask(BreakBubbleEnsureAlert::create(1001, 5), {0, 0});
    tapYes(alert);
    EXPECT_TRUE(alert->isDidClickEnsure());
    item({0, 0})->setBubble(false);
    EXPECT_FALSE(alert->isDidClickEnsure()) << "freed while the window closed";
    wait(1);

    item({0, 0})->setBubble(true);
    alert = ask(BreakBubbleEnsureAlert::create(1001, 5), {0, 0});
    board->onBreakBubbleItemNode(node({0, 0}));
    EXPECT_TRUE(until([&] { return !alert->isRunning(); }, 1));
    EXPECT_FALSE(alert->isDidClickEnsure());
}

TEST_F(EnsureAlertTest, ADishThatIsDoneFirstCostsNothingToStop) {
    open({{501, 6}});
    sample::cook(item({0, 0}));
    const auto question = [&] {
        const MergeItemData* const dish = item({0, 0})->getDishItem();
        return ask(CancelCookEnsureAlert::create(dish->getItemID(), dish->getItemLevel(), 501, 6), {0, 0});
    };
    DataManager::currentUser()->getDiamondData()->use(diamonds(), true);
    Ptr<CancelCookEnsureAlert> alert = question();
    tapYes(alert);
    EXPECT_FALSE(alert->isDidClickEnsure()) << "who can't pay is led to the store";
    EXPECT_TRUE(alert->isRunning());

    DataManager::currentUser()->getDiamondData()->add(5, true);
    item({0, 0})->getCookwareData().speedUpCooking(item({0, 0})->getRemainSeconds() - 0.5f);
    wait(1);
    ASSERT_TRUE(alert->isRunning()) << "the store is open on it";
    find<MergeStoreAlert>(alert).first()->dismissAlert();
    EXPECT_TRUE(until([&] { return !alert->isRunning(); }, 2));
    EXPECT_FALSE(alert->isDidClickEnsure());
    EXPECT_EQ(diamonds(), 5);
}

}  // namespace
