#pragma once

#include <functional>
#include <map>
#include <span>

#include "data/merge/MergeTilePageData.h"
#include "engine/base/Create.h"

enum MergeHintType : int {
    kMergeHintNone = 0,
    // Made by the board.
    kMergeHintOrderSubmit = 1,
    kMergeHintBuildButton = 2,
    kMergeHintTempInventory = 3,
    kMergeHintCook = 11,  // in the bubble that offers it
    // Found on the page.
    kMergeHintLockedItem = 4,  // merge a free item into a locked one
    kMergeHintMergeItem = 5,   // merge two free items
    kMergeHintProduceClick = 6,
    kMergeHintCookwareClick = 7,  // take the dish
    kMergeHintIngredientDrag = 8,
    kMergeHintInventory = 9,       // take out what the orders wait for
    kMergeHintCurrencyClick = 10,  // take it, on a full board
    kMergeHintTakeOut = 12,        // of cookware, what keeps out the ingredients of an order
};

// One suggestion.
class MergeHint : public engine::Ref {
public:
    static MergeHint* create(MergeHintType type = kMergeHintNone, MergeItemData* base = nullptr,
                             MergeItemData* target = nullptr) {
        return engine::makePooled<MergeHint>(type, base, target);
    }
    MergeHint(MergeHintType type, MergeItemData* base, MergeItemData* target)
        : type_(type), base_(base), target_(target) {}

    MergeHintType getHintType() const { return type_; }
    void setHintType(MergeHintType type) { type_ = type; }
    MergeItemData* getBaseItemData() const { return base_; }  // what is dragged or tapped
    void setBaseItemData(MergeItemData* item) { base_ = item; }
    MergeItemData* getTargetItemData() const { return target_; }
    void setTargetItemData(MergeItemData* item) { target_ = item; }

private:
    MergeHintType type_;
    engine::Ptr<MergeItemData> base_, target_;
};

// Finds what a player who pauses could do next. It reads a page and the orders, and changes neither.
class MergeMatrixHint : public engine::Ref {
public:
    // Which pairs a search for merges lets through.
    enum ItemHintFilter : int {
        kFilterNone = 0,
        kFilterOrderIngredient = 1,  // they work towards an order
        kFilterNeededProduce = 2,    // generators for what the orders need
        kFilterOther = 3,            // neither
        kFilterSelected = 4,         // one of them is selected
    };

    static MergeMatrixHint* create(MergeTilePageData* page) {
        return engine::makePooled<MergeMatrixHint>(page);
    }
    explicit MergeMatrixHint(MergeTilePageData* page) : page_(page) {}

    // Searches anew, from the most useful kind of suggestion down, and keeps all of the first kind that there
    // is.
    void checkMergeHints(bool isNewPlayer, bool hasMultipleOrders);
    MergeHint* getMergeHint() const { return hints_.random(); }  // one of them; null without any
    int getMergeHintsCount() const { return hints_.size(); }
    MergeItemData* findWantedInInventory();  // null without one, or without a tile for it

private:
    using Hints = engine::Vector<MergeHint*>;

    // Each answers whether it has found anything.
    bool checkMerges(ItemHintFilter filter) {
        return checkLockedItemHint(filter) || checkMergeItemHint(filter);
    }
    bool checkLockedItemHint(ItemHintFilter filter);
    bool checkMergeItemHint(ItemHintFilter filter);
    bool checkProduceClickHint(bool isSelectedOnly);
    bool checkCurrencyHint();
    bool checkCookwareClickHint(bool isSelectedOnly);
    bool checkIngredientDragHint(bool isSelectedOnly, bool isCookwareSelection);
    bool checkIdleCookwareHint();
    bool checkTakeOutHint();
    bool checkInventoryHint();
    bool keepFirst(std::span<const Hints> buckets);      // that isn't empty
    bool keep(MergeHintType type, MergeItemData* base);  // false without one
    using Test = std::function<bool(MergeItemData*)>;
    using Order = std::function<bool(const MergeItemData*, const MergeItemData*)>;
    MergeItemData* choose(bool isSelectedOnly, const Test& isCandidate, const Order& isBetter) const;

    bool canMergeFurther(MergeItemData* item) const;
    bool givesWantedItem(const MergeItemData* item) const;
    bool canUseItemForMergeHint(MergeItemData* item) const;
    bool isLeftByOrders(const MergeItemData* item, int count) const;  // so many of its kind
    bool isMissingCookware(MergeItemData* item) const;
    bool passes(ItemHintFilter filter, MergeItemData* item);
    bool isOrderIngredientHintItem(MergeItemData* item);
    bool isNeededProduceHintItem(MergeItemData* item);
    bool containsSelectedItem(const MergeItemData* first, const MergeItemData* second) const;

    engine::Ptr<MergeTilePageData> page_;
    Hints hints_;
    // What one search has learnt, by item index and by item id.
    std::map<int, bool> orderIngredients_, neededGenerators_;
};
