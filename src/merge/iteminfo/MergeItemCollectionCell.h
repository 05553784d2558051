#pragma once

#include <functional>

#include "data/merge/MergeItemCollection.h"
#include "framework/view/TDScrollMenu.h"
#include "framework/view/TDTableLayerCell.h"
#include "ui/GridNode.h"
#include "ui/LocalizedLabel.h"
#include "ui/RadioMenuItem.h"
#include "ui/SpriteExt.h"
#include "ui/UISpineAnimation.h"

class Reward;

// An item in the book: a secret, a faint picture, a reward to claim, or what it is.
class MergeItemCollectionMenuItem : public engine::MenuItem {
public:
    static MergeItemCollectionMenuItem* create(const Callback& callback) {
        return engine::createWith<MergeItemCollectionMenuItem>(
            [&](MergeItemCollectionMenuItem& tile) { return tile.initNode(callback); });
    }

    void reload(ItemID itemID, int itemLevel, CollectionStatus status);
    void setArrowVisible(bool isVisible) { arrow_->setVisible(isVisible); }
    int getItemLevel() const { return itemLevel_; }

private:
    bool initNode(const Callback& callback);

    int itemLevel_ = 0;
    engine::Ptr<SpriteExt> picture_, arrow_, cover_;
    engine::Ptr<UISpineAnimation> reward_;  // null until a reward waited here
};

// All levels of an item under its name.
class MergeItemCollectionCell : public tandrel2d::TDTableLayerCell {
public:
    static MergeItemCollectionCell* create(const std::string& reuseIdentifier) {
        return engine::createWith<MergeItemCollectionCell>(
            [&](MergeItemCollectionCell& cell) { return cell.initCell(reuseIdentifier); });
    }
    static float heightOf(ItemID itemID);  // with the gap below it, in points

    std::function<void(engine::Vec2, Reward*, ItemID)> onClaim;  // paid; from here it flies

    void reload(ItemID itemID);

private:
    bool initCell(const std::string& reuseIdentifier);
    void claim(MergeItemCollectionMenuItem* tile);

    ItemID itemID_ = 0;
    engine::Ptr<engine::Node> titleRow_;
    engine::Ptr<LocalizedLabel> title_;
    engine::Ptr<GridNode> titleGrid_;
    engine::Ptr<tandrel2d::TDScrollMenu> menu_;
    engine::Vector<MergeItemCollectionMenuItem*> tiles_;
};

// A tab of the book, with a dot while rewards wait behind it.
class MergeItemCategoryNode : public RadioMenuItem {
public:
    static MergeItemCategoryNode* create(ItemCategoryID category, const Callback& callback);

    ItemCategoryID getItemCategoryID() const { return category_; }
    void updateReminder();
    engine::Vec2 getReminderPosition() override;
    void switchMenuItem(bool isOn) override;

private:
    ItemCategoryID category_ = kCategoryNone;
};
