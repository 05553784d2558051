#include "merge/board/MergeItemReminder.h"

#include "config/MergeConfig.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "ui/MergeItemRes.h"
#include "ui/MotionActions.h"

using namespace engine;

namespace {

constexpr const char* kGreen = "MergeGameLayer/reminder_green.png";
constexpr const char* kYellow = "MergeGameLayer/reminder_yellow.png";
constexpr const char* kWhite = "MergeGameLayer/reminder_white.png";
constexpr const char* kOccupied = "MergeGameLayer/icon_exclamation_occupied.png";
constexpr Color3 kMissing{150, 150, 150};
constexpr Size kBubble{167, 151};
constexpr float kItemLift = 10;
constexpr float kStay = 1.5f;

Ptr<MergeItemReminder> newReminder(ItemReminderType type) {
    switch (type) {
        case kReminderIngredient: return make<MergeIngredientReminder>();
        case kReminderCookwareOccupied: return make<MergeCookwareOccupiedReminder>();
        case kReminderCookwareMissing: return make<MergeCookwareMissingReminder>();
        case kReminderOrderYellow: return make<MergeOrderReminder>(true);
        case kReminderOrderGreen: return make<MergeOrderReminder>(false);
    }
    return nullptr;
}

}  // namespace

MergeIngredientReminder::MergeIngredientReminder()
    : MergeItemReminder({.background = kGreen, .itemScale = 0.55f}) {}

MergeCookwareOccupiedReminder::MergeCookwareOccupiedReminder()
    : MergeItemReminder({.background = kWhite, .mark = kOccupied}) {}

MergeCookwareMissingReminder::MergeCookwareMissingReminder()
    : MergeItemReminder({.background = kWhite, .itemColor = kMissing}) {}

MergeOrderReminder::MergeOrderReminder(bool isYellow)
    : MergeItemReminder({.background = isYellow ? kYellow : kGreen}) {}

MergeItemReminder::MergeItemReminder(const Look& look)
    : TipNode({.direction = kDirectionBottom,
               .size = kBubble,
               .sideEdge = 0,
               .topBottomEdge = 0,
               .background = look.background,
               .arrow = ""}),
      look_(look) {}

MergeItemReminder* MergeItemReminder::create(int itemIndex, ItemReminderType type) {
    const Ptr<MergeItemReminder> reminder = newReminder(type);
    return reminder && reminder->initPanel(itemIndex) ? pooled(reminder) : nullptr;
}

bool MergeItemReminder::initPanel(int itemIndex) {
    if (!initNode()) return false;
    createContent(MergeConfig::getItemID(itemIndex), MergeConfig::getItemLevel(itemIndex));
    return true;
}

void MergeItemReminder::createContent(ItemID itemID, int itemLevel) {
    put(this, itemPicture(itemID, itemLevel, look_.itemScale), anchor::middle, {0, kItemLift})
        ->setColor(look_.itemColor);
    if (look_.mark) put(this, frame(look_.mark), anchor::topLeft, {40, -2})->setAnchorPoint(anchor::top);
}

void MergeItemReminder::showAction() {
    setScale(0);
    setOpacity(0);
    stopAllActions();
    const auto finish = [this] {
        if (onReminderFinished) onReminderFinished(this);
    };
    runAction(Sequence::create(growIn(getFitScale()), Delay::create(kStay), shrinkOut(), Call::create(finish),
                               RemoveSelf::create()));
}
