#pragma once

#include "config/MergeItemCfg.h"
#include "framework/view/TDScrollLayer.h"
#include "merge/iteminfo/MergeItemInfoNode.h"

// The texts that say what an item is for, with "{0}" for what it is worth. Null where there is none.
struct ItemPurpose {
    const char* inWindow = nullptr;
    const char* inBar = inWindow;  // under the board, where generators, boxes and dishes tell how they stand
};
ItemPurpose purposeOf(ItemID itemID);

// A part of an item's information: tiles in rows of four, mostly under a title. Who shows it decides what
// its call-backs do.
class MergeItemInfoCell : public engine::Node {
public:
    MergeItemInfoCell();

    std::function<void()> showStoreCallback;
    std::function<void(Reward*)> claimCallback;
    std::function<void(ItemID, int)> tapCallback;

protected:
    static constexpr float kWidth = 1400, kPitch = 330;  // of the tiles in both directions
    static constexpr TextLook kText = style::info.sized(75);

    void addTitle(const char* key);
    MergeItemInfoNode* createItemNode(ItemID itemID, int itemLevel, bool isCollection,
                                      MergeItemInfoMenuItem::BackgroundColor background);
    void addItems(bool hasPanel);  // all tiles that were created
    void addRow(engine::Node* row);
    virtual void tapItemNode(ItemID itemID, int itemLevel);

    static engine::Node* panelRow(float height);  // an empty one with a ground
    static LocalizedLabel* paragraph(const std::string& text, const TextLook& look = kText);
    static int rowsOf(int tiles);
    static engine::Vec2 tilePlace(int index, int count, float roomAbove);  // with `anchor::top`

    engine::Vector<MergeItemInfoNode*> tiles_;

private:
    engine::Vector<engine::Node*> rows_;
};

// All levels of the item. A tap chooses another one.
class MergeItemLevelCell : public MergeItemInfoCell {
public:
    static MergeItemLevelCell* create(MergeItemCfg* item, bool sells) {
        return engine::makePooled<MergeItemLevelCell>(item, sells);
    }
    MergeItemLevelCell(MergeItemCfg* item, bool sells);

protected:
    void tapItemNode(ItemID itemID, int itemLevel) override;

private:
    void updateInfo(const MergeItemCfg* item);

    const bool hasPanel_;
    int selectedLevel_;
    engine::Ptr<LocalizedLabel> info_;  // null when there is nothing to tell
};

// What the item gives.
class MergeItemProduceCell : public MergeItemInfoCell {
public:
    static MergeItemProduceCell* create(const engine::Vector<MergeDropItemCfg*>& drops);
    MergeItemProduceCell(const char* title, const engine::Vector<MergeDropItemCfg*>& drops);
};

// What its next level gives besides.
struct MergeItemNextProduceCell {
    static MergeItemProduceCell* create(const engine::Vector<MergeDropItemCfg*>& drops);
};

// The generator that gives it.
class MergeItemProduceByCell : public MergeItemInfoCell {
public:
    static MergeItemProduceByCell* create(MergeItemCfg* generator) {
        return engine::makePooled<MergeItemProduceByCell>(generator);
    }
    explicit MergeItemProduceByCell(MergeItemCfg* generator);
};

// What a dish is made of.
class MergeDishRecipeCell : public MergeItemInfoCell {
public:
    // `showsProgress`: marks the ingredients that the player has.
    static MergeDishRecipeCell* create(MergeItemDishCfg* dish, bool showsProgress, bool sells) {
        return engine::makePooled<MergeDishRecipeCell>(dish, showsProgress, sells);
    }
    MergeDishRecipeCell(MergeItemDishCfg* dish, bool showsProgress, bool sells);

    // What the player has of an ingredient.
    enum Progress : int { kMissing, kInCookware, kOnBoard, kBeingCooked, kCooked, kInInventory };
    static Progress progressOf(MergeItemDishCfg* dish, MergeItemRecipeCfg* entry);
};

// The dishes of a cookware, in a list of its own.
class MergeItemPossibleDishCell : public MergeItemInfoCell {
public:
    static MergeItemPossibleDishCell* create(const engine::Vector<MergeItemDishCfg*>& dishes) {
        return engine::makePooled<MergeItemPossibleDishCell>(dishes);
    }
    explicit MergeItemPossibleDishCell(const engine::Vector<MergeItemDishCfg*>& dishes);

private:
    void createScrollPosBar(engine::Node* panel, int rows);
    void updateThumb();

    engine::Ptr<tandrel2d::TDScrollLayer> list_;
    engine::Ptr<engine::Node> track_, thumb_;  // null for few dishes
};

// A large picture of the dish beside a note.
class MergeDishInfoCell : public MergeItemInfoCell {
public:
    static MergeDishInfoCell* create(const MergeItemCfg* dish) {
        return engine::makePooled<MergeDishInfoCell>(dish);
    }
    explicit MergeDishInfoCell(const MergeItemCfg* dish);
};

// In which cookware a dish is made, and how long it takes.
class MergeDishCookwareCell : public MergeItemInfoCell {
public:
    enum CookwareStatus : int { kIdle = 1, kCooking, kDone };
    static MergeDishCookwareCell* create(MergeItemCfg* cookware, float seconds, CookwareStatus status) {
        return engine::makePooled<MergeDishCookwareCell>(cookware, seconds, status);
    }
    MergeDishCookwareCell(MergeItemCfg* cookware, float seconds, CookwareStatus status);
};

// How a tool is used, in pictures.
class MergeBoostItemHelpCell : public MergeItemInfoCell {
public:
    static MergeBoostItemHelpCell* create(const MergeItemCfg* tool) {
        return engine::makePooled<MergeBoostItemHelpCell>(tool);
    }
    explicit MergeBoostItemHelpCell(const MergeItemCfg* tool);
};
