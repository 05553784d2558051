#pragma once

#include <functional>

#include "ui/TipNode.h"

enum ItemReminderType : int {
    kReminderIngredient = 1,  // this cookware waits for the item
    kReminderCookwareOccupied = 2,
    kReminderCookwareMissing = 3,
    kReminderOrderYellow = 4,
    kReminderOrderGreen = 5,
};

// Shows an item for a moment above a tile or an order, as what is missing or ready there. It comes, stays and
// leaves by itself.
class MergeItemReminder : public TipNode {
public:
    static MergeItemReminder* create(int itemIndex, ItemReminderType type);  // null for an unknown type

    std::function<void(MergeItemReminder*)> onReminderFinished;  // before it leaves

    using TipNode::showAction;
    void showAction();

protected:
    struct Look {
        const char* background;
        float itemScale = 0.5f;
        engine::Color3 itemColor{};
        const char* mark = nullptr;
    };
    explicit MergeItemReminder(const Look& look);

private:
    bool initPanel(int itemIndex);
    void createContent(ItemID itemID, int itemLevel);

    Look look_;
};

class MergeIngredientReminder : public MergeItemReminder {
public:
    MergeIngredientReminder();
};

class MergeCookwareOccupiedReminder : public MergeItemReminder {
public:
    MergeCookwareOccupiedReminder();
};

class MergeCookwareMissingReminder : public MergeItemReminder {
public:
    MergeCookwareMissingReminder();
};

class MergeOrderReminder : public MergeItemReminder {
public:
    explicit MergeOrderReminder(bool isYellow);
};
