#pragma once

#include <functional>

#include "common/Types.h"
#include "engine/menu/Menu.h"
#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"

class MergeStoreItem;
class Reward;

// A tile with an item. It can keep secret what the player has not met yet.
class MergeItemInfoMenuItem : public MenuItemSpriteExt {
public:
    enum BackgroundColor : int { kOnCard = 1, kOnPanel, kReady, kSelected, kOnBoard };

    // `isCollection`: the tile belongs to the player's own collection, with its secrets.
    static MergeItemInfoMenuItem* create(ItemID itemID, int itemLevel, bool isCollection,
                                         BackgroundColor background, const Callback& callback);

    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }

    void updateNodeBg(BackgroundColor background);
    void showCurrentSelected(bool changesBackground);
    void hiddenCurrentSelected();

    // --- Marks
    void showInfoIcon(bool isShown);
    void showSandglass();
    void showDoneIcon();
    void showInventoryBubble();
    void showCountDown(float percentage);
    void showBoostCapcity(int capacity);

    void selected() override;
    void unselected() override;

private:
    bool isSeenOnly() const;  // the player knows it, but never had one
    void tint(uint8_t brightness);

    ItemID itemID_ = 0;
    int itemLevel_ = 0;
    bool isCollection_ = true;
    BackgroundColor background_ = kOnCard;
    engine::Ptr<SpriteExt> picture_, frame_, info_, capacity_;
};

// A tile with a button that buys the item while the store has it.
class MergeItemInfoNode : public engine::Node {
public:
    static MergeItemInfoNode* create(ItemID itemID, int itemLevel, bool isCollection,
                                     MergeItemInfoMenuItem::BackgroundColor background) {
        return engine::makePooled<MergeItemInfoNode>(itemID, itemLevel, isCollection, background);
    }
    MergeItemInfoNode(ItemID itemID, int itemLevel, bool isCollection,
                      MergeItemInfoMenuItem::BackgroundColor background);

    std::function<void()> showStoreCallback;  // there are too few diamonds
    std::function<void(ItemID, int)> tapCallback;
    std::function<void(Reward*)> purchaseCallback;

    MergeItemInfoMenuItem* getTile() const { return tile_; }
    void showBuyMenuItem();
    void disableTap() { tile_->setEnabled(false); }

private:
    MergeStoreItem* storeItem() const;
    void buy();

    engine::Ptr<engine::Menu> menu_;
    engine::Ptr<MergeItemInfoMenuItem> tile_;
    engine::Ptr<MenuItemSpriteExt> buy_;  // null until the store had it
};
