#include "support/BoardStand.h"

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTilePageData.h"
#include "framework/coding/Changes.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kBoardLift = -200;  // from the middle of the screen

}  // namespace

BoardStand* BoardStand::create(MergeTilePageData* page) {
    return createWith<BoardStand>([page](BoardStand& stand) { return stand.initStand(page); });
}

bool BoardStand::initStand(MergeTilePageData* page) {
    if (!Layer::init()) return false;
    MergeConfig::shareInstance()->initConfig();  // as the splash does
    for (const char* const sheet : {"Common/Common", "MergeLayer/MergeGameLayer/MergeGameLayer",
                                    "MergeLayer/MergeGameLayer/MergeTile", "MergeLayer/MergeItem/MergeItem"})
        sheets_.load(sheet, kTextureWebp);
    board_ = put(this, MergeTilePageLayer::create(page), anchor::middle, {0, kBoardLift});
    board_->setHost(this);
    board_->listenToTouches();
    if (page->isLiveOps()) return true;
    board_->checkOrderItems();
    schedule(&BoardStand::followChanges, 0);
    return true;
}

// --- The page ---

void BoardStand::clear(MergeTilePageData* page) {
    for (const auto& [key, item] : MergeTilePageData::Items(page->getItemDatas())) page->removeItemData(key);
}

void BoardStand::fill(MergeTilePageData* page, const std::vector<Spot>& spots) {
    clear(page);
    for (int i = 0; i < static_cast<int>(spots.size()); ++i) {
        const auto& [itemID, itemLevel, lock, isInBubble] = spots[i];
        if (itemID == 0) continue;
        const Ptr<MergeItemData> item = make<MergeItemData>(nullptr, itemID, itemLevel, 0, lock);
        item->setPos(i / page->getMaxTileWidth(), i % page->getMaxTileWidth());
        if (isInBubble) item->setBubble(true);
        page->setItemData(item);
    }
}

const std::vector<BoardStand::Spot>& BoardStand::samples() {
    static const std::vector<Spot> spots{{601, 5},
                                         {602, 4},
                                         {603, 3},
                                         {501, 4},
                                         {502, 5},
                                         {504, 6},
                                         {505, 7},
                                         {1001, 1},
                                         {1001, 1},
                                         {1001, 2},
                                         {1001, 2},
                                         {1001, 3},
                                         {1001, 3},
                                         {1001, 6},
                                         {1005, 1},
                                         {1005, 1},
                                         {1005, 5},
                                         {1006, 4},
                                         {1009, 3},
                                         {1009, 3},
                                         {2001, 1},
                                         {401, 1},
                                         {402, 1},
                                         {409, 1},
                                         {409, 1},
                                         {201, 1},
                                         {201, 2},
                                         {403, 1},
                                         {101, 1},
                                         {101, 1},
                                         {102, 2},
                                         {103, 5},
                                         {104, 1},
                                         {301, 1},
                                         {407, 1},
                                         {1007, 3, kItemLockedMergeable},
                                         {1007, 4, kItemLocked},
                                         {1002, 2, kItemLocked},
                                         {1007, 3},
                                         {1005, 6, kItemUnlocked, true}};
    return spots;
}

// --- The orders ---

void BoardStand::followChanges(float) {
    if (std::exchange(shownChanges_, changes()) != changes()) board_->checkOrderItems();
}

// --- Questions ---

bool BoardStand::askToUseItem(MergeItemData*, MergeItemData*, std::function<void(bool)> answer) {
    hear("askToUseItem");
    if (!canAsk) return false;
    if (consent) {
        answer(*consent);
        return true;
    }
    board_->stopListeningToTouches();  // the question stands in front of the board
    openQuestion = [this, answer = std::move(answer)](bool yes) {
        board_->listenToTouches();
        answer(yes);
    };
    return true;
}

bool BoardStand::askToChoose(MergeItemData* item, std::function<void(const MergeItemData*)> chosen) {
    hear("askToChoose");
    if (const MergeItemData* const option = item->getOptionsItems().at(choice)) chosen(option);
    return true;
}
