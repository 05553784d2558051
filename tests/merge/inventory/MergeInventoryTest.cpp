#include "data/merge/MergeInventoryData.h"
#include "data/player/ValueData.h"
#include "merge/inventory/InventoryCookingBoostPanel.h"
#include "merge/inventory/MergeInventoryAlert.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/store/MergeStoreAlert.h"
#include "player/Find.h"
#include "support/BoardFixture.h"
#include "support/StripStand.h"

using namespace engine;

namespace {

class MergeInventoryTest : public BoardFixture {
protected:
    void SetUp() override {
        BoardFixture::SetUp();
        open({{1001, 1}});
        data = DataManager::currentMergeData()->getInventoryData();
        for (const int level : {2, 3, 4}) data->pushItem(MergeItemData::create(1001, level));
        button = MergeInventoryItem::create(nullptr);
        alert = MergeInventoryAlert::create();
        alert->showInNode(stand, true);
        wait(1);
    }
    void TearDown() override {
        alert = nullptr;
        button = nullptr;
        BoardFixture::TearDown();
    }

    MergeInventoryItemNode* place(int index) const {
        for (MergeInventoryItemNode* const found : find<MergeInventoryItemNode>(alert))
            if (found->getIndex() == index) return found;
        return nullptr;
    }
    static int texts(const Node* node, const std::string& wanted) {
        int count = 0;
        for (LabelExt* const label : find<LabelExt>(const_cast<Node*>(node)))
            count += label->isVisibleWithAncestors() && label->getString() == wanted;
        return count;
    }

    MergeInventoryData* data = nullptr;
    Ptr<MergeInventoryItem> button;
    Ptr<MergeInventoryAlert> alert;
};

TEST_F(MergeInventoryTest, WhatIsTakenOutLeavesItsSlotEmpty) {
    tap(place(1));
    EXPECT_EQ(data->getItemDatas().size(), 2);
    EXPECT_TRUE(holds({0, 1}, 1001, 3));
    EXPECT_EQ(place(1)->getItemID(), 0);
    EXPECT_EQ(place(2)->getItemID(), 1001);
    drag(place(2), place(5));
    EXPECT_EQ(data->getItemDatas().size(), 2) << "a long way of the finger is no tap";

    for (int row = 0; row < page->getMaxTileHeight(); ++row)
        for (int col = 0; col < page->getMaxTileWidth(); ++col)
            if (page->isTileEmpty(row, col)) page->setItemData(page->createNewItemData(1005, 1, row, col));
    wait(2);  // until the list stands still
    tap(place(2));
    EXPECT_EQ(data->getItemDatas().size(), 2);
    EXPECT_EQ(texts(alert, text("MergeTip.BoardFull", kMergeTextFile)), 1);
}

TEST_F(MergeInventoryTest, AHandPointsAtWhatCustomersWantUnlessHintsAreOff) {
    StripStand::invite(900, {{2001, 1}});
    EXPECT_TRUE(until([] { return pointedAt().has_value(); }, 1));
    DataManager::sharedAppSettings()->setIsHintOn(false);
    EXPECT_TRUE(until([] { return !pointedAt(); }, 1));
}

TEST_F(MergeInventoryTest, TheNextSlotCanBeBought) {
    DiamondData* const diamonds = user->getDiamondData();
    diamonds->use(diamonds->getDiamonds(), true);
    const Vec2 green = place(6)->convertToWorldSpace(design(Vec2{100, 25}));
    tap(green);
    EXPECT_EQ(data->getCapacity(), 6);
    find<MergeStoreAlert>(alert).first()->dismiss(false);
    diamonds->add(7, true);
    wait(1);
    tap(green);
    EXPECT_EQ(data->getCapacity(), 7);
    EXPECT_EQ(diamonds->getDiamonds(), 1);
    EXPECT_EQ(texts(place(6), text("ItemInventory.NewSlot", kMergeTextFile)), 0);
    EXPECT_EQ(texts(place(7), text("ItemInventory.NewSlot", kMergeTextFile)), 1);
}

TEST_F(MergeInventoryTest, AllDigitsOfTheCookingBoostsAreSeen) {
    InventoryCookingBoostPanel* const panel = InventoryCookingBoostPanel::create();
    stand->addChild(panel);
    user->getCookingBoostData()->add(888888, true);
    panel->updatePoints();
    const Rect digits = find<tandrel2d::TDLabelSpriteFrame>(panel).first()->getBoundingBox();
    const Rect info = find<MenuItemSpriteExt>(panel).first()->getBoundingBox();
    EXPECT_LT(digits.x + digits.width, info.x + info.width / 2 - design(28)) << "the button is round";
}

TEST_F(MergeInventoryTest, AReusedPlaceTellsItsOwnLevel) {
    MergeInventoryProduceNode* const place = makePooled<MergeInventoryProduceNode>();
    stand->addChild(place);
    // Those beyond the last level open with it.
    const std::pair<int, const char*> cases[] = {{1, "Level 100"}, {4, "Level 120"}, {0, "Level 80"}};
    for (const auto& [index, level] : cases) {
        place->reloadNode(index);
        EXPECT_EQ(texts(place, level), 1) << index;
    }
    place->reloadNode(5);
    EXPECT_EQ(texts(place, "Unlock on"), 0);
}

}  // namespace
