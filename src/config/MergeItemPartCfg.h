#pragma once

#include "common/Types.h"
#include "engine/base/Ref.h"
#include "engine/base/Vector.h"

namespace tandrel2d {
class TDArray;
class TDDictionary;
}  // namespace tandrel2d

enum ItemCategoryID : int {
    kCategoryNone = 0,
    kCategoryCurrency = 1,
    kCategoryBooster = 2,
    kCategoryBox = 3,
    kCategorySpecial = 4,
    kCategoryCookware = 5,
    kCategoryProduce = 6,  // generators
    kCategoryIngredient = 7,
    kCategoryDish = 8,
    kCategoryLiveOps = 11,
};

using ItemRarity = int;  // the id of a MergeItemRarityCfg
inline constexpr ItemRarity kRarityCommon = 1, kRarityRare = 2;  // of what generators drop

// What a generator does when it is tapped, and when its charges have run out. From 4 to 8 it falls back by
// one to five levels.
enum ItemProduceType : int {
    kProduceNone = 0,
    kProduceRecharging = 1,
    kProduceAutomatic = 2,  // also fills the tiles beside it, for no energy
    kProduceDisappearing = 3,
    kProduceRollback = 4,
    kProduceRollbackLast = 8,
    kProduceRecharging9 = 9,
    kProduceRecharging10 = 10,
    kProduceRecharging11 = 11,
    kProduceChanging = 12,  // turns into its product
};
constexpr bool canRecharge(int type) {
    return type == kProduceRecharging || type == kProduceAutomatic ||
           (type >= kProduceRecharging9 && type <= kProduceChanging);
}

// What all levels of an item have in common.
class MergeItemTypeCfg : public engine::Ref {
public:
    // Without a dictionary the item has one level and no category.
    MergeItemTypeCfg(ItemID itemID, const tandrel2d::TDDictionary* cfg);

    ItemID getItemID() const { return itemID_; }
    ItemCategoryID getCategoryID() const { return category_; }
    ItemRarity getItemRarity() const { return rarity_; }
    int getMaxLevel() const { return maxLevel_; }
    void setMaxLevel(int maxLevel) { maxLevel_ = maxLevel; }

    bool isCategoryCurrency() const { return category_ == kCategoryCurrency; }
    bool isCategoryBooster() const { return category_ == kCategoryBooster; }
    bool isCategoryBox() const { return category_ == kCategoryBox; }
    bool isCategorySpecial() const { return category_ == kCategorySpecial; }
    bool isCategoryCookware() const { return category_ == kCategoryCookware; }
    bool isCategoryProduce() const { return category_ == kCategoryProduce; }
    bool isCategoryIngredient() const { return category_ == kCategoryIngredient; }
    bool isCategoryDish() const { return category_ == kCategoryDish; }
    bool isCategoryLiveOps() const { return category_ == kCategoryLiveOps; }

private:
    ItemID itemID_;
    ItemCategoryID category_;
    ItemRarity rarity_;
    int maxLevel_;
};

// What describes one level of an item, as a whole or in one of its roles.
class MergeItemBasicCfg : public engine::Ref {
public:
    explicit MergeItemBasicCfg(MergeItemTypeCfg* type, int itemLevel = 1) : type_(type), level_(itemLevel) {}

    MergeItemTypeCfg* getItemTypeCfg() const { return type_; }
    ItemCategoryID getCategoryID() const { return type_ ? type_->getCategoryID() : kCategoryNone; }
    ItemID getItemID() const { return type_ ? type_->getItemID() : 0; }
    int getItemLevel() const { return level_; }
    int getMaxLevel() const { return type_ ? type_->getMaxLevel() : level_; }
    bool isSameItem(ItemID itemID, int itemLevel) const {
        return getItemID() == itemID && level_ == itemLevel;
    }

private:
    engine::Ptr<MergeItemTypeCfg> type_;
    int level_;
};

class MergeDropItemCfg : public engine::Ref {
public:
    explicit MergeDropItemCfg(const tandrel2d::TDDictionary* cfg);

    ItemID getDropItemID() const { return itemID_; }
    int getDropItemLevel() const { return itemLevel_; }
    int getRate() const { return rate_; }

private:
    ItemID itemID_;
    int itemLevel_;
    int rate_;
};

// What generators and boxes have in common: a list of drops with their weights.
class MergeDropsCfg : public MergeItemBasicCfg {
public:
    int getTotalRate() const { return totalRate_; }
    const engine::Vector<MergeDropItemCfg*>& getDropItemCfgs() const { return drops_; }
    MergeDropItemCfg* getDropItemCfg(ItemID itemID, int itemLevel) const;
    MergeDropItemCfg* randomDropItemCfg() const;  // a single drop comes whatever its rate

    // Whether such a drop has a rate above 0.
    bool canProduceItem() const;
    bool canProduceItem(ItemID itemID) const;
    bool canProduceItem(ItemID itemID, int itemLevel) const;

protected:
    MergeDropsCfg(MergeItemTypeCfg* type, int itemLevel, const tandrel2d::TDDictionary* cfg);

private:
    engine::Vector<MergeDropItemCfg*> drops_;
    int totalRate_ = 0;
};

class MergeItemProduceCfg : public MergeDropsCfg {
public:
    MergeItemProduceCfg(MergeItemTypeCfg* type, int itemLevel, const tandrel2d::TDDictionary* cfg);

    ItemProduceType getProduceType() const { return produceType_; }
    int getCapacity() const { return capacity_; }  // charges gained with each period
    int getMaxCapacity() const { return maxCapacity_; }
    int getChargeCD() const { return chargeCD_; }  // seconds of a period
    bool canChargeCapacity() const { return canRecharge(produceType_); }
    bool isConsumeEnergy() const { return produceType_ != kProduceAutomatic; }

private:
    ItemProduceType produceType_;
    int capacity_, maxCapacity_, chargeCD_;
};

class MergeItemBoxCfg : public MergeDropsCfg {
public:
    MergeItemBoxCfg(MergeItemTypeCfg* type, int itemLevel, const tandrel2d::TDDictionary* cfg);

    int getCapacity() const { return capacity_; }
    int getUnlockCD() const { return unlockCD_; }

private:
    int capacity_, unlockCD_;
};

class MergeItemCookwareCfg : public MergeItemBasicCfg {
public:
    MergeItemCookwareCfg(MergeItemTypeCfg* type, int itemLevel, const tandrel2d::TDDictionary* cfg);

    float getTimeScale() const { return timeScale_; }  // of a dish's cook time

private:
    float timeScale_;
};

// One ingredient of a dish.
class MergeItemRecipeCfg : public engine::Ref {
public:
    explicit MergeItemRecipeCfg(const tandrel2d::TDDictionary* cfg);

    ItemID getItemID() const { return itemID_; }
    int getItemLevel() const { return itemLevel_; }

private:
    ItemID itemID_;
    int itemLevel_;
};

class MergeItemDishCfg : public MergeItemBasicCfg {
public:
    MergeItemDishCfg(MergeItemTypeCfg* type, int itemLevel, const tandrel2d::TDDictionary* cfg);

    ItemID getCookwareItemID() const { return cookwareID_; }
    int getCookTime() const { return cookTime_; }
    const engine::Vector<MergeItemRecipeCfg*>& getItemRecipeCfgs() const { return recipes_; }
    int getRecipeCount(ItemID itemID, int itemLevel) const;  // how many of this ingredient it takes

private:
    ItemID cookwareID_;
    int cookTime_;
    engine::Vector<MergeItemRecipeCfg*> recipes_;
};
