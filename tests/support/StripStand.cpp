#include "support/StripStand.h"

#include "config/MergeConfig.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeTilePageData.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kStripY = 1700;

MergeData& merge() { return *DataManager::currentMergeData(); }

}  // namespace

StripStand* StripStand::create(float scale) {
    return createWith<StripStand>([scale](StripStand& stand) { return stand.initStand(scale); });
}

bool StripStand::initStand(float scale) {
    if (!Layer::init()) return false;
    MergeConfig::shareInstance()->initConfig();  // as the splash does
    for (const char* const sheet :
         {"Common/Common", "MergeLayer/MergeGameLayer/MergeGameLayer", "MergeLayer/MergeItem/MergeItem"})
        sheets_.load(sheet, kTextureWebp);
    strip_ = put(this, MergeOrderLayer::create(merge().getTilePageData(), scale, *this), anchor::bottom,
                 {0, kStripY});
    strip_->setAnchorPoint(anchor::bottom);
    return true;
}

// --- Customers ---

void StripStand::invite(const std::vector<std::vector<Wish>>& orders) {
    MergeConfig::shareInstance()->initConfig();
    merge().orderUpgrade(MergeConfig::shareInstance()->getMaxOrderLevel() + 1);
    for (int i = 0; i < static_cast<int>(orders.size()); ++i) invite(i + 1, orders[i]);
}

MergeOrderData* StripStand::invite(int orderID, const std::vector<Wish>& wishes) {
    MergeOrderManager* const orders = merge().getOrderManager();
    const Ptr<MergeOrderData> order =
        make<MergeOrderData>(nullptr, orderID, kOrderDifficultyEasy, kOrderMain);
    for (const auto& [itemID, itemLevel, count] : wishes)
        order->addOrderItems(make<MergeOrderItem>(nullptr, itemID, itemLevel, count));
    order->createCoinsReward(0);
    orders->addNewOrder(order);
    return order;
}

void StripStand::give(const MergeOrderData* order) {
    MergeTilePageData* const page = merge().getTilePageData();
    for (const MergeOrderItem* const item : order->getOrderItems()) {
        for (int i = 0; i < item->getRequiredCount(); ++i) {
            const MergeTilePos* const tile = page->getEmptyTilePos(false);
            page->setItemData(page->createNewItemData(item->getItemID(), item->getItemLevel(), tile->getRow(),
                                                      tile->getCol()));
        }
    }
    strip_->updateOrderStatus();
}

void StripStand::take(const MergeOrderData* order) {
    MergeTilePageData* const page = merge().getTilePageData();
    for (const MergeOrderItem* const item : order->getOrderItems()) {
        int missing = item->getRequiredCount();
        for (const auto& [key, lying] : MergeTilePageData::Items(page->getItemDatas()))
            if (missing > 0 && !lying->isLocked() &&
                lying->isSameItem(item->getItemID(), item->getItemLevel()))
                page->removeItemData(key), --missing;
    }
}

// --- What the merge screen does ---

void StripStand::onSubmitOrder(MergeOrderPanel* card) {
    hear("onSubmitOrder");
    MergeOrderData* const order = card->getOrderData();
    take(order);
    card->setOrderStatus(kOrderServed);
    merge().getOrderManager()->onOrderDidSubmited(order, nullptr);
    strip_->didSubmitedOrder(card);
    strip_->updateOrderStatus();
}

void StripStand::showOrderLevelUpgradeRewards() {
    hear("showOrderLevelUpgradeRewards");
    merge().getOrderManager()->upgradeOrderLevel(merge().getOrderLevel() + 1);
    strip_->updateFlambeModePanel(false);
    strip_->checkNewOrders(true);
}

bool StripStand::onPopTempInventory(MergeItemData* item, Vec2) {
    hear("onPopTempInventory");
    if (takesItems) merge().getTilePageData()->setItemData(item);
    return takesItems;
}
