#pragma once

#include <array>
#include <functional>
#include <optional>
#include <vector>

#include "data/merge/MergeOrderData.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "framework/view/TDScrollMenu.h"
#include "merge/orders/MergeOrderItemNode.h"
#include "merge/orders/MergeOrderRewardNode.h"
#include "merge/orders/OrderFire.h"
#include "ui/GridNode.h"

class MergeInventoryData;
class MergeTilePageData;

// One customer with his order. The card shows what the player has of it and whether it can be served; the
// strip places the cards, and the screen serves.
class MergeOrderPanel : public engine::Node {
public:
    static MergeOrderPanel* create(MergeOrderData* order, MergeTilePageData* page,
                                   MergeInventoryData* inventory);  // null when one of them is missing
    ~MergeOrderPanel() override;

    std::function<void(MergeOrderItem*)> onClickOrderItem;
    std::function<void(MergeOrderPanel*)> onClickComplete;

    // --- The order
    MergeOrderData* getOrderData() const { return order_; }
    int getOrderID() const { return order_->getOrderID(); }
    int getPanelPriority() const { return order_->getPanelPriority(); }
    void setPanelPriority(int priority) { order_->setPanelPriority(priority); }
    OrderStatus getOrderStatus() const { return order_->getStatus(); }
    void setOrderStatus(OrderStatus status) { order_->setStatus(status); }
    bool canSubmitOrder() const;  // all is there, and the event that he is of goes on
    const MergeOrderData::Items& getOrderItems() const { return order_->getOrderItems(); }
    MergeOrderData::Rewards getOrderRewards() const { return order_->getOrderRewards(); }

    // As the order manager has counted. True when the need of any item has changed.
    bool updateOrderStatus();
    void updateOrderRewards();  // after every change of what live events pay

    // --- Places in the world; of what isn't there, {0, 0} or the upper part of the card
    MergeOrderItemNode* getOrderItemNode(int index) const { return itemNodes_.at(index); }
    engine::Vec2 getOrderItemPosition(int index) const;
    engine::Vec2 getOrderItemPosition(ItemID itemID, int itemLevel) const;
    engine::Vec2 getCompleteMenuItemPosition() const;
    engine::Vec2 getSeasonPassRewardPosition() const;
    engine::Vec2 getChefMedalRewardPosition() const;
    engine::Node* getHintTargetNode() const { return completeItem_; }  // null until it was first complete

    void checkReminder(int itemIndex, const std::vector<int>& itemIndexes, ItemReminderType type);

    // --- Coming, moving, leaving
    void runCreateAction();  // of a new card
    void runMoveAction(float x);
    void standAt(float x);
    void didSubmitedOrder() { hiddenComplete(false, true); }
    float runDisappearAction(float delay);  // answers the seconds that it takes with the delay

    // --- Flambe mode
    void showFlambeFire() { fire_->show(); }
    void hiddenFlambeFire() { fire_->hide(); }
    void prepareFlambeModeCharge() { fire_->prepareCharge(); }
    void playFlambeModeCharge() { fire_->playCharge(); }

private:
    bool initPanel(MergeOrderData* order, MergeTilePageData* page, MergeInventoryData* inventory);
    void createCustomer();
    void createItems();

    // --- Rewards
    void clearRewards();
    void layOutRewardColumn();
    void createEventRewards(const engine::Vector<MergeOrderRewardNode*>& rewards);

    // --- The complete look
    void showComplete();
    void hiddenComplete(bool playsIdle, bool keepsGlow);
    void createCompleteItem();
    void showGlow();
    void delayCompleteItem();

    engine::Vec2 getRewardPosition(const MergeOrderRewardNode* reward) const;
    void orderItemAction(engine::Ref* sender);
    void completeAction();

    engine::Ptr<MergeOrderData> order_;

    engine::Ptr<UISpineAnimation> customer_;
    engine::Ptr<SpriteExt> background_;
    engine::Ptr<tandrel2d::TDScrollMenu> menu_;
    engine::Vector<MergeOrderItemNode*> itemNodes_;

    engine::Ptr<engine::Node> rewardColumn_;
    engine::Ptr<Scale9SpriteExt> rewardColumnBackground_;
    engine::Vector<MergeOrderRewardNode*> columnRewards_;
    engine::Ptr<GridNode> eventRewards_;
    engine::Ptr<MergeOrderRewardNode> star_, seasonPass_;  // the latter is one of the event rewards

    engine::Ptr<MenuItemSpriteExt> completeItem_;  // all of these are null until they are first shown
    engine::Ptr<UISpineAnimation> submit_, glow_;
    bool isCompleteShown_ = false;
    std::optional<OrderFire> fire_;
    tandrel2d::TDSpriteFrameLoader sheets_;
    std::vector<std::array<int, 4>> shownRewards_;
};
