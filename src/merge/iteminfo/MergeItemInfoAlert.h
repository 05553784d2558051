#pragma once

#include "config/MergeItemCfg.h"
#include "merge/iteminfo/MergeItemInfoCells.h"
#include "ui/AlertBoard.h"

// Explains an item: its levels, where it comes from and what it is good for. Each kind of item shows other
// cells; the card grows with them.
class MergeItemInfoAlert : public AlertBoard {
public:
    // `sells`: what the store has today can be bought here. `isOfOrder`: a dish shows what the player has for
    // it. Null for an item that the tables don't know.
    static MergeItemInfoAlert* create(ItemID itemID, int itemLevel, bool sells, bool isOfOrder);
    MergeItemInfoAlert(MergeItemCfg* item, bool sells);

    bool createView() override;
    void updateItemLevel(ItemID itemID, int itemLevel);

protected:
    void refresh() override;
    // What its cells depend on besides the tables: offers of the store, what the player has for a dish.
    virtual std::vector<int> getState() const;
    virtual void addCells() { addLevels(); }
    void addLevels();
    void add(MergeItemInfoCell* cell);  // its tiles lead to their own information
    void addDrops();
    virtual void showItemInfo(ItemID itemID, int itemLevel);

    engine::Ptr<MergeItemCfg> item_;
    const bool sells_;

private:
    void reload();
    void showDiamondStore();
    void showClaimReward(Reward* reward);

    engine::Ptr<engine::Node> ground_;
    std::vector<int> state_;                  // as shown
    engine::Ptr<MergeItemLevelCell> levels_;  // stays; all others are made anew for each level
    engine::Vector<MergeItemInfoCell*> cells_;
};

class MergeGeneratorItemInfoAlert : public MergeItemInfoAlert {
public:
    using MergeItemInfoAlert::MergeItemInfoAlert;

protected:
    void addCells() override;
};

class MergeIngredientItemInfoAlert : public MergeItemInfoAlert {
public:
    using MergeItemInfoAlert::MergeItemInfoAlert;

protected:
    void addCells() override;
};

class MergeCookwareItemInfoAlert : public MergeItemInfoAlert {
public:
    using MergeItemInfoAlert::MergeItemInfoAlert;

protected:
    void addCells() override;
    void showItemInfo(ItemID itemID, int itemLevel) override;
};

class MergeBoostItemInfoAlert : public MergeItemInfoAlert {
public:
    explicit MergeBoostItemInfoAlert(MergeItemCfg* item) : MergeItemInfoAlert(item, false) {}

protected:
    void addCells() override;
};

class MergeDishItemInfoAlert : public MergeItemInfoAlert {
public:
    // From a cookware of this level.
    static MergeDishItemInfoAlert* createWithSourceCookware(ItemID itemID, int itemLevel, bool sells,
                                                            int cookwareLevel);
    MergeDishItemInfoAlert(MergeItemCfg* item, bool sells, bool isOfOrder, int cookwareLevel = 0)
        : MergeItemInfoAlert(item, sells), isOfOrder_(isOfOrder), cookwareLevel_(cookwareLevel) {}

protected:
    std::vector<int> getState() const override;
    void addCells() override;

private:
    MergeDishCookwareCell::CookwareStatus getCookwareStatus() const;

    const bool isOfOrder_;
    const int cookwareLevel_;  // 0: the highest that the player has had
};
