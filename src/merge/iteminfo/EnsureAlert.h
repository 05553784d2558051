#pragma once

#include <functional>

#include "common/Types.h"
#include "ui/QuestionAlert.h"

class MergeItemNode;

// Asks before an item on the board is changed for good. Who opened it acts when it has closed and
// `isDidClickEnsure` says so.
class EnsureAlert : public QuestionAlert {
public:
    static EnsureAlert* create(ItemID itemID, int itemLevel,
                               const Question& question);  // null without an item
    EnsureAlert(ItemID itemID, int itemLevel, const Question& question)
        : QuestionAlert(question), itemID_(itemID), itemLevel_(itemLevel) {}

    // The question is about this item as it lies there now. Once the item is gone or has changed, the window
    // closes, and the answer is no.
    void askAbout(const MergeItemNode* node);

    bool createView() override;
    bool isDidClickEnsure() const override;
    void update(float seconds) override;

protected:
    void createIcon() override;
    bool canStillDo() const;  // what is asked

    const ItemID itemID_;
    const int itemLevel_;

private:
    std::function<bool(float secondsLeft)> isAsAsked_;  // a dish that cooks needs so long
};

struct BreakBubbleEnsureAlert {
    static EnsureAlert* create(ItemID itemID, int itemLevel);
};

// For a dish of which the orders have enough, and for one that no order wants.
struct CookMoreOrderEnsureAlert {
    static EnsureAlert* create(ItemID dishID, int dishLevel);
};
struct CookNoOrderEnsureAlert {
    static EnsureAlert* create(ItemID dishID, int dishLevel);
};

// Before an item becomes another one of which the orders have enough.
struct IngredientChangeEnsureAlert {
    static EnsureAlert* create(ItemID itemID, int itemLevel);
};

// An item on a plate, with marks.
class CancelCookNode : public engine::Node {
public:
    static CancelCookNode* create(ItemID itemID, int itemLevel) {
        return engine::makePooled<CancelCookNode>(itemID, itemLevel);
    }
    CancelCookNode(ItemID itemID, int itemLevel);

    void showCookingIcon();
    void showCount();
    void showCookDoneIcon();
};

// Takes a diamond for the answer yes and has the cook stopped at once: a dish may need less time than this
// window to close. Without a diamond it opens the store.
class CancelCookEnsureAlert : public EnsureAlert {
public:
    static CancelCookEnsureAlert* create(ItemID dishID, int dishLevel, ItemID cookwareID, int cookwareLevel) {
        return createAlert<CancelCookEnsureAlert>(dishID, dishLevel, cookwareID, cookwareLevel);
    }
    CancelCookEnsureAlert(ItemID dishID, int dishLevel, ItemID cookwareID, int cookwareLevel);

    std::function<void()> stopCookCallback;

protected:
    void createIcon() override;
    void createAnswers() override;

private:
    void pay();

    const ItemID cookwareID_;
    const int cookwareLevel_;
};
