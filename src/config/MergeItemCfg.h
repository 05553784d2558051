#pragma once

#include "config/MergeItemPartCfg.h"
#include "config/Reward.h"
#include "engine/base/Map.h"

class MergeItemRarityCfg;

// One level of an item: its size, its worth, and what it does.
class MergeItemCfg : public MergeItemBasicCfg {
public:
    MergeItemCfg(MergeItemTypeCfg* type, const tandrel2d::TDDictionary* cfg);

    // The parts that it has, else null.
    MergeItemProduceCfg* getProduceCfg() const { return produce_; }
    MergeItemCookwareCfg* getCookwareCfg() const { return cookware_; }
    MergeItemDishCfg* getDishCfg() const { return dish_; }
    MergeItemBoxCfg* getBoxCfg() const { return box_; }
    bool isItemProduce() const { return produce_; }
    bool isItemBox() const { return box_; }
    bool canCookItem() const { return cookware_; }
    bool isItemDish() const { return dish_; }

    int getWidth() const { return width_; }  // in tiles
    int getHeight() const { return height_; }
    int getSellPrice() const { return sellPrice_; }  // -1: none of its own
    int getRewardValue() const { return rewardValue_; }
    const engine::Vector<Reward*>& getRewards() const { return rewards_; }
    ItemRarity getItemRarity() const { return getItemTypeCfg() ? getItemTypeCfg()->getItemRarity() : 0; }
    ItemProduceType getItemProduceType() const {
        return produce_ ? produce_->getProduceType() : kProduceNone;
    }

    // Prices by the item's rarity, 0 without one.
    int getCashReward() const;  // what an order pays
    int getStoreCoins() const;
    int getBubbleRate() const;
    int getBubbleDiamonds() const;

    // By the id alone.
    bool isItemCurrency() const { return isCurrency(getItemID()); }
    bool isItemCookware() const { return isCookware(getItemID()); }
    bool isItemProduceMain() const { return isMainGenerator(getItemID()); }
    bool isItemIngredient() const { return isIngredient(getItemID()); }
    bool isItemBoost() const;

    // Of the generator or box.
    bool canProduceItem() const { return drops() && drops()->canProduceItem(); }
    bool canProduceItem(ItemID itemID) const { return drops() && drops()->canProduceItem(itemID); }
    bool canProduceItem(ItemID itemID, int itemLevel) const {
        return drops() && drops()->canProduceItem(itemID, itemLevel);
    }
    engine::Vector<MergeDropItemCfg*> getDropItemCfgs() const;
    // The drops that `other`, usually the level below, does not have.
    engine::Vector<MergeDropItemCfg*> getNewDropItemCfgs(const MergeItemCfg* other) const;

private:
    const MergeDropsCfg* drops() const;
    const MergeItemRarityCfg* rarityCfg() const;

    int width_, height_, sellPrice_, rewardValue_;
    engine::Vector<Reward*> rewards_;
    engine::Ptr<MergeItemProduceCfg> produce_;
    engine::Ptr<MergeItemCookwareCfg> cookware_;
    engine::Ptr<MergeItemDishCfg> dish_;
    engine::Ptr<MergeItemBoxCfg> box_;
};

// An item with all its levels.
class MergeItemGroupCfg : public engine::Ref {
public:
    explicit MergeItemGroupCfg(const tandrel2d::TDDictionary* cfg);

    ItemID getItemID() const { return type_->getItemID(); }
    ItemCategoryID getCategoryID() const { return type_->getCategoryID(); }
    MergeItemTypeCfg* getItemTypeCfg() const { return type_; }
    int getMaxLevel() const { return type_->getMaxLevel(); }
    MergeItemCfg* getItemCfg(int itemLevel) const { return levels_.find(itemLevel); }
    const engine::Map<int, MergeItemCfg*>& getItemCfgs() const { return levels_; }

    // The lowest level that drops something, or that drops this item, or that cooks. 0: none does.
    int getMinProduceLevel() const;
    int getMinProduceLevel(ItemID itemID) const;
    int getMinCookLevel() const;

    // Which generator drops this item, and what this generator drops. MergeConfig links them.
    ItemID getProduceByItemID() const { return produceByItemID_; }
    void setProduceByItemID(ItemID itemID) { produceByItemID_ = itemID; }
    const std::vector<ItemID>& getProduceItemIDs() const { return produceItemIDs_; }
    void addProduceItemID(ItemID itemID);

private:
    template <class Matches>
    int firstLevel(Matches matches) const;

    engine::Ptr<MergeItemTypeCfg> type_;
    engine::Map<int, MergeItemCfg*> levels_;
    ItemID produceByItemID_ = 0;
    std::vector<ItemID> produceItemIDs_;
};
