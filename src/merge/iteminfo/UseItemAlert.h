/*
 * Declares the cards that ask before a tool is used on a target, or let the player pick one of
 * several items. The base class holds the tool, the shared layout and the callbacks, and the
 * subclasses fill in their own picture in createView(). Where there is a target, it comes after
 * the tool; both have the same type, so the compiler won't notice a swap.
 */
#pragma once

#include <functional>

#include "data/merge/MergeItemData.h"
#include "ui/AlertBoard.h"

class PositiveAlertMenuItem;

// Shows what a rare tool would do before it is used. It changes nothing itself.
class UseItemAlert : public AlertBoard {
public:
    UseItemAlert(MergeItemData* item, engine::Size size, engine::Vec2 closeAt);

    std::function<void()> confirmCallback, cancelCallback;  // one of them, once

    bool createView() override;
    void dismiss(bool animated) override;

protected:
    void putInfo(const char* key, engine::Size fit, float y);
    // Tool + target -> results, around this height; and the two answers.
    void putExchange(MergeItemData* target, float y);
    void putItem(ItemID itemID, int itemLevel, engine::Vec2 at);
    void confirm(const std::function<void()>& call);

    const engine::Ptr<MergeItemData> item_;

private:
    // Set by confirm() and not reset, so an alert object serves for one answer.
    bool isConfirmed_ = false;
};

class UseRainbowItemAlert : public UseItemAlert {
public:
    static UseRainbowItemAlert* create(MergeItemData* rainbow, MergeItemData* target) {
        return createAlert<UseRainbowItemAlert>(rainbow, target);
    }
    UseRainbowItemAlert(MergeItemData* rainbow, MergeItemData* target);
    bool createView() override;

private:
    const engine::Ptr<MergeItemData> target_;
};

class UseScissorsItemAlert : public UseItemAlert {
public:
    static UseScissorsItemAlert* create(MergeItemData* scissors, MergeItemData* target) {
        return createAlert<UseScissorsItemAlert>(scissors, target);
    }
    UseScissorsItemAlert(MergeItemData* scissors, MergeItemData* target);
    bool createView() override;

private:
    const engine::Ptr<MergeItemData> target_;
};

class UseChoiceItemAlert : public UseItemAlert {
public:
    static UseChoiceItemAlert* create(MergeItemData* choice) {
        return createAlert<UseChoiceItemAlert>(choice);
    }
    explicit UseChoiceItemAlert(MergeItemData* choice);
    bool createView() override;

    // Called on OK with the picked item, in place of confirmCallback, which this alert doesn't
    // use. cancelCallback works as in the base.
    std::function<void(MergeItemData*)> choiceCallback;

private:
    engine::MenuItem* createOption(MergeItemData* option);

    // Null until an option is tapped; ok_ stays disabled for as long.
    engine::Ptr<MergeItemData> chosen_;
    engine::Ptr<PositiveAlertMenuItem> ok_;
};
