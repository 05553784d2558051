#pragma once

#include "data/merge/MergeItemData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/GridNode.h"
#include "ui/LabelExt.h"
#include "ui/MenuItemSpriteExt.h"

// The buttons of the bar that tells about the selected item. They only draw: what a tap does, the bar says.

struct ItemInfoBreakButton {
    static MenuItemSpriteExt* create(const engine::MenuItem::Callback& callback);
};

class ItemInfoDeleteButton : public MenuItemSpriteExt {
public:
    static ItemInfoDeleteButton* create(const Callback& callback);
};

// Tells how long a box needs to open.
class ItemInfoOpenButton : public MenuItemSpriteExt {
public:
    static ItemInfoOpenButton* create(int seconds, const Callback& callback);
    void updateUnlockCD(int seconds);

private:
    engine::Ptr<LabelExt> number_, unit_;
    engine::Ptr<GridNode> row_;
};

// Tells what a sale pays.
class ItemInfoSellButton : public MenuItemSpriteExt {
public:
    static ItemInfoSellButton* create(int energy, const Callback& callback);
    void updateEnergy(int energy) { number_->setString("+" + std::to_string(energy)); }

private:
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> number_;
};

// Tells what the undoing of a sale takes back.
class ItemInfoCancelButton : public MenuItemSpriteExt {
public:
    static ItemInfoCancelButton* create(int energy, const Callback& callback);
    void updateEnergy(int energy);  // below 1 there is nothing to tell

private:
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> number_;
    engine::Ptr<GridNode> row_;  // null until there was something
};

// Tells what it costs to finish at once, in diamonds or in points of the cooking boost.
class ItemInfoSkipButton : public MenuItemSpriteExt {
public:
    static ItemInfoSkipButton* create(const Callback& callback = nullptr);
    void updateCost(int amount, bool isDiamonds);  // cheap enough for every frame
    bool takesDiamonds() const { return isDiamonds_; }

private:
    int amount_ = -1;
    bool isDiamonds_ = false;
    engine::Ptr<SpriteExt> icon_;
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> number_;
    engine::Ptr<LabelExt> free_;
};

// Shows the dish that would be cooked. A preview can't be pressed.
class ItemInfoCookButton : public MenuItemSpriteExt {
public:
    static ItemInfoCookButton* create(ItemID dishID, int dishLevel, bool isPreview,
                                      const Callback& callback = nullptr);
    void reloadDish(ItemID dishID, int dishLevel, bool isPreview);  // id 0: nobody knows what it will be

private:
    engine::Ptr<SpriteExt> dish_;
};

// An ingredient that lies in the cookware; a tap takes it out.
class ItemInfoIngredient : public MenuItemSpriteExt {
public:
    static ItemInfoIngredient* create(MergeItemData* ingredient, const Callback& callback = nullptr);
    MergeItemData* getIngredientData() const { return ingredient_; }

private:
    engine::Ptr<MergeItemData> ingredient_;
};

// An ingredient that a wanted dish still lacks.
class ItemInfoIngredientPreview : public MenuItemSpriteExt {
public:
    static ItemInfoIngredientPreview* create(ItemID itemID, int itemLevel, bool isOnBoard,
                                             const Callback& callback = nullptr);
    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }

private:
    ItemID itemID_ = 0;
    int itemLevel_ = 0;
};
