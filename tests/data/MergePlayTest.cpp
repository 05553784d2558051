#include <algorithm>
#include <map>
#include <optional>
#include <set>
#include <sstream>

#include "data/ReadBack.h"
#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"
#include "support/MergeTables.h"

using namespace engine;

namespace {

constexpr int kMoves = 100'000;
constexpr int kMovesOnABoard = 500;

int below(int count) { return static_cast<int>(Random::shared().below(static_cast<uint32_t>(count))); }

struct Board : MergeTilePageData {
    Board(int width, int height) : MergeTilePageData(nullptr, width, height, false) {}
};

// All that the player sees of a board, in one text.
std::string looks(MergeTilePageData& page) {
    std::map<int, std::string> tiles;
    for (const auto& [key, item] : page.getItemDatas()) {
        std::ostringstream text;
        text << item->getItemIndex() << ' ' << item->getItemLockedLevel() << item->isItemBubble() << ' '
             << item->getTotalCapacity() << ' ' << item->isCookDone() << item->isCooking() << ' '
             << item->getRemainSeconds();
        for (const MergeItemData* ingredient : item->getIngredientItems())
            text << " +" << ingredient->getItemIndex();
        tiles[key] = text.str();
    }
    std::string all;
    for (const auto& [key, text] : tiles) all += std::to_string(key) + ": " + text + "\n";
    return all;
}

// Plays whatever the rules allow, and remembers on its own which items there must be.
class MergePlay : public MergeTables {
protected:
    void begin() {
        page = make<Board>(2 + below(4), 2 + below(4));
        rules.emplace(page);
        expected.clear();
        for (int i = below(page->getMaxTileWidth() * page->getMaxTileHeight()); i > 0; --i) {
            const ItemID kinds[] = {1001, 1001, 1001, 1005, 601, 501, 301, 407};
            const MergeTilePos* tile = page->getEmptyTilePos(false);
            const ItemID itemID = kinds[below(8)];
            const int itemLevel = itemID == 1001 ? 1 + below(5) : 1;
            const auto lock = static_cast<ItemLockedLevel>(std::max(below(6) - 3, 0));  // none for most
            const Ptr<MergeItemData> item = make<MergeItemData>(nullptr, itemID, itemLevel, 0, lock);
            item->setPos(tile->getRow(), tile->getCol());
            page->setItemData(item);
            expected.insert(item);
        }
    }

    MergeItemData* any() { return page->getItemDatas().random(); }

    void arrived(MergeItemData* item) {
        if (item) expected.insert(item);
    }
    void produced(const MergeRules::Produced& produced, MergeItemData* source) {
        arrived(produced.item);
        if (produced.emptied == MergeRules::Emptied::Gone) expected.erase(source);
    }

    void drag(const Ptr<MergeItemData>& item, const Ptr<MergeItemData>& target) {
        if (item == target || item->isLocked()) return;
        if (target->canMerge(item)) {
            expected.erase(item);
            arrived(rules->merge(item, target).bubble);
        } else if (rules->addIngredient(item, target)) {
            expected.erase(item);
        } else if (!target->isLocked()) {
            page->removeItemData(item);
            page->removeItemData(target);
            item->exchangeData(target);
            page->setItemData(item);
            page->setItemData(target);
        }
    }

    void tap(const Ptr<MergeItemData>& item) {
        if (item->isLocked()) return;
        if (item->isItemProduce()) return produced(rules->produce(item), item);
        if (item->isItemCookware()) {
            if (item->isCookDone()) return produced(rules->takeDish(item), item);
            if (below(2) == 0) rules->startCooking(item);
            else if (item->isCooking()) rules->cancelCooking(item);
            else if (!item->isCookwareEmpty()) {
                MergeItemData* ingredient = item->getIngredientItems().last();
                if (rules->returnIngredient(ingredient, item)) arrived(ingredient);
            }
            return;
        }
        if (!item->isItemBox()) return;
        if (!item->getBoxData()->isLocked()) return produced(rules->produceFree(item, true), item);
        if (page->checkUnlockingBoxItem()) return;
        page->setUnlockingBoxItem(item);
        item->getBoxData()->unlock();
    }

    void move() {
        if (page->getItemDatas().empty()) return begin();
        const Ptr<MergeItemData> item = any();
        switch (below(8)) {
            case 0: pass(below(200)); break;
            case 1:
                if (item->isItemBubble()) break;
                rules->remove(item);
                expected.erase(item);
                break;
            case 2:
            case 3: tap(item); break;
            default: drag(item, any());
        }
    }

    void check() {
        std::set<Ptr<MergeItemData>> there;
        ItemCounts counts;
        for (const auto& [key, item] : page->getItemDatas()) {
            ASSERT_EQ(item->getTilePosKey(), key);
            there.insert(item);
            if (!item->isLocked() && !item->isItemBubble()) counts.add(item->getItemIndex());
        }
        ASSERT_EQ(there, expected);
        ASSERT_EQ(page->getItemCountCache(), counts);
    }

    Ptr<MergeTilePageData> page;
    std::optional<MergeRules> rules;
    std::set<Ptr<MergeItemData>> expected;
};

TEST_F(MergePlay, NoMoveLosesOrDoublesAnItem) {
    player.merge->orderUpgrade(6);
    Random::shared().seed(11);
    std::set<int> seen;  // item indexes; 0 for a bubble
    for (int i = 0; i < kMoves; ++i) {
        if (i % kMovesOnABoard == 0) begin();
        player.energy->init(100);
        move();
        ASSERT_NO_FATAL_FAILURE(check()) << "after move " << i;
        const Ptr<Board> again = make<Board>(page->getMaxTileWidth(), page->getMaxTileHeight());
        readBack(*page, *again);
        ASSERT_EQ(looks(*again), looks(*page)) << "after move " << i;
        ASSERT_EQ(again->getItemCountCache(), page->getItemCountCache());
        for (const auto& [key, item] : page->getItemDatas())
            seen.insert(item->isItemBubble() ? 0 : item->getItemIndex());
        ReleasePool::shared().drain();
    }
    for (const int index : {0, 10010006, 6010002, 5010002, 20020001, 3010002})
        EXPECT_TRUE(seen.contains(index)) << index << " never came up";
}

}  // namespace
