#pragma once

#include <functional>

#include "common/Types.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/TDTableLayerCell.h"
#include "ui/DiamondsLabel.h"
#include "ui/Look.h"
#include "ui/MenuItemSpriteExt.h"

// A place in a drawer of the inventory: an item that a tap takes out, and what the player must know about it.
class MergeInventoryBaseNode : public engine::Node {
public:
    MergeInventoryBaseNode();

    std::function<void()> onTakeOut;
    std::function<void(ItemID, int)> onShowItemInfo;

    virtual void reloadNode(int index) = 0;
    int getIndex() const { return index_; }
    ItemID getItemID() const { return itemID_; }

protected:
    void showItemSprite(ItemID itemID, int itemLevel);
    void hiddenItemSprite();
    void setHeld(bool isHeld);  // an item that lies elsewhere is shown grey and stays
    void setLocked(bool isLocked);
    void setStand(bool isShown);  // of a free place

    int index_ = 0;
    engine::Ptr<tandrel2d::TDScrollMenu> menu_;
    engine::Ptr<engine::Node> front_;  // above the buttons

private:
    ItemID itemID_ = 0;
    int itemLevel_ = 0;
    engine::Ptr<MenuItemSpriteExt> item_, info_;  // null until there was an item
    engine::Ptr<SpriteExt> picture_, lock_, stand_;
};

// A slot. Behind the last one the next can be bought.
class MergeInventoryItemNode : public MergeInventoryBaseNode {
public:
    std::function<void()> onUnlock;

    void reloadNode(int index) override;

private:
    void showCount(int count);
    void showNewSlot(int diamonds);
    void hiddenNewSlot();

    engine::Ptr<SpriteExt> tick_, count_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> digits_;
    engine::Ptr<LabelExt> newSlot_;
    engine::Ptr<MenuItemSpriteExt> buy_;
    engine::Ptr<DiamondsLabel> price_;
};

// The place of one kind of finished generator.
class MergeInventoryProduceNode : public MergeInventoryBaseNode {
public:
    void reloadNode(int index) override;

private:
    void showUnlockLevel(int level);
    void hiddenUnlockLevel();

    engine::Ptr<engine::Node> unlock_;
    engine::Ptr<LabelExt> level_;
};

struct MergeInventoryConstant {
    static constexpr float kTableWidth = 1360, kTableHeight = 1510, kItemCellHeight = 340;
    static constexpr int kItemCountPerRow = 5, kMinRow = 8;
};

// A shelf with five places.
template <class Place>
class MergeInventoryCell : public tandrel2d::TDTableLayerCell {
public:
    static MergeInventoryCell* create(const std::string& reuseIdentifier, engine::Node* shelf) {
        return engine::createWith<MergeInventoryCell>(
            [&](MergeInventoryCell& cell) { return cell.initCell(reuseIdentifier, shelf); });
    }

    std::function<bool(Place*, engine::Vec2)> onTakeOut;  // where it lay in the world; true when it is out

    void reload(int row) {
        for (int i = 0; i < places_.size(); ++i)
            places_[i]->reloadNode(row * MergeInventoryConstant::kItemCountPerRow + i);
    }
    const engine::Vector<Place*>& getPlaces() const { return places_; }

private:
    bool initCell(const std::string& reuseIdentifier, engine::Node* shelf) {
        using Constant = MergeInventoryConstant;
        if (!init(reuseIdentifier)) return false;
        setContentSize(design(engine::Size{Constant::kTableWidth, Constant::kItemCellHeight}));
        put(this, shelf, anchor::bottom)->setAnchorPoint(anchor::bottom);
        for (int i = 0; i < Constant::kItemCountPerRow; ++i) {
            Place* const place = put(this, engine::makePooled<Place>(), anchor::bottom,
                                     {(i - Constant::kItemCountPerRow / 2) * 255.0f, 210});
            place->onTakeOut = [this, place] { takeOut(place); };
            places_.append(place);
        }
        return true;
    }
    void takeOut(Place* place) {
        const engine::Vec2 above{place->getContentSize().width / 2, design(240)};
        if (!onTakeOut || !onTakeOut(place, place->convertToWorldSpace(above))) return;
        for (Place* const other : places_) other->reloadNode(other->getIndex());
    }

    engine::Vector<Place*> places_;
};

using MergeInventoryItemCell = MergeInventoryCell<MergeInventoryItemNode>;
using MergeInventoryProduceCell = MergeInventoryCell<MergeInventoryProduceNode>;
