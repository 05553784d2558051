#include "merge/iteminfo/EnsureAlert.h"

#include "common/Scenes.h"
#include "data/Current.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/ValueData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "main/MainLayerBoard.h"
#include "merge/board/MergeItemNode.h"
#include "ui/AlertMenuItem.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Vec2 kIcon{790, 850};
constexpr float kSecondsToClose = 1;  // a dish that is ready by then can't be stopped any more

// How an item lies on the board and what it does.
struct ItemState {
    ItemID itemID;
    int itemLevel, place;
    bool isBubble, isCooking, isCookDone;
    ItemID dishID;

    explicit ItemState(MergeItemData* item)
        : itemID(item->getItemID()),
          itemLevel(item->getItemLevel()),
          place(item->getTilePosKey()),
          isBubble(item->isItemBubble()),
          isCooking(item->isCooking()),
          isCookDone(item->isCookDone()),
          dishID(item->getDishItem() ? item->getDishItem()->getItemID() : 0) {}
    bool operator==(const ItemState&) const = default;
};

bool liesOnBoard(const MergeItemData* item) {
    return current::page().getItemData(item->getTilePosKey()) == item;
}

}  // namespace

EnsureAlert* EnsureAlert::create(ItemID itemID, int itemLevel, const Question& question) {
    return createAlert<EnsureAlert>(itemID, itemLevel, question);
}

bool EnsureAlert::createView() { return itemID_ != 0 && itemLevel_ >= 1 && QuestionAlert::createView(); }

void EnsureAlert::createIcon() {
    put(this, itemPicture(itemID_, itemLevel_, question_.inBubble ? 1 : 1.3f), anchor::bottomLeft, kIcon);
    if (question_.inBubble)
        put(this, frame("MergeItem/bubble.png"), anchor::bottomLeft, kIcon)->setScale(1.15f);
}

void EnsureAlert::askAbout(const MergeItemNode* node) {
    isAsAsked_ = [item = Ptr<MergeItemData>(node->getItemData()),
                  asked = ItemState(node->getItemData())](float secondsLeft) {
        if (!liesOnBoard(item) || ItemState(item) != asked) return false;
        return !item->isCooking() || item->getRemainSecondsWithoutAccelerate() >= secondsLeft;
    };
    scheduleUpdate();
}

bool EnsureAlert::canStillDo() const { return !isAsAsked_ || isAsAsked_(kSecondsToClose); }

bool EnsureAlert::isDidClickEnsure() const {
    return QuestionAlert::isDidClickEnsure() && (!isAsAsked_ || isAsAsked_(0));
}

// It takes no store away in which the player is just buying.
void EnsureAlert::update(float seconds) {
    if (isDidShow() && !isDidDismiss() && !getChildByTag(kDefaultAlertTag) && !canStillDo()) dismiss(true);
}

// --- The questions ---

EnsureAlert* BreakBubbleEnsureAlert::create(ItemID itemID, int itemLevel) {
    return EnsureAlert::create(
        itemID, itemLevel, {.text = "BreakBubble.info_1", .yes = "ItemInfoPanel.Break", .inBubble = true});
}

EnsureAlert* CookMoreOrderEnsureAlert::create(ItemID dishID, int dishLevel) {
    return EnsureAlert::create(dishID, dishLevel, {.text = "CookMoreOrderEnsureAlert.Info"});
}

EnsureAlert* CookNoOrderEnsureAlert::create(ItemID dishID, int dishLevel) {
    return EnsureAlert::create(dishID, dishLevel, {.text = "CookNoOrderEnsureAlert.Info"});
}

EnsureAlert* IngredientChangeEnsureAlert::create(ItemID itemID, int itemLevel) {
    return EnsureAlert::create(itemID, itemLevel, {.text = "IngredientChangeEnsureAlert.Info"});
}

// --- To stop a cook ---

CancelCookEnsureAlert::CancelCookEnsureAlert(ItemID dishID, int dishLevel, ItemID cookwareID,
                                             int cookwareLevel)
    : EnsureAlert(dishID, dishLevel,
                  {.text = "CancelCookEnsureAlert.Info", .title = "CancelCookEnsureAlert.Title"}),
      cookwareID_(cookwareID),
      cookwareLevel_(cookwareLevel) {
    look_.sheets = {"MergeLayer/Alert/MergeEnsureAlert", "MergeLayer/MergeGameLayer/MergeGameLayer"};
}

void CancelCookEnsureAlert::createIcon() {
    put(this, frame("MergeEnsureAlert/arrow_revised.png"), anchor::bottom, {0, kIcon.y});
    CancelCookNode* const dish = CancelCookNode::create(itemID_, itemLevel_);
    dish->showCount();
    dish->showCookingIcon();
    put(this, dish, anchor::bottom, {-285, kIcon.y});
    CancelCookNode* const cookware = CancelCookNode::create(cookwareID_, cookwareLevel_);
    cookware->showCookDoneIcon();
    put(this, cookware, anchor::bottom, {285, kIcon.y});
}

CancelCookNode::CancelCookNode(ItemID itemID, int itemLevel) {
    SpriteExt* const plate = frame("MergeGameLayer/Order/bg_dish_normal.png");
    setContentSize(plate->getContentSize());
    put(this, plate, anchor::middle)->setScale(1.2f);
    put(this, itemPicture(itemID, itemLevel, 0.95f), anchor::middle);
}

void CancelCookNode::showCookingIcon() {
    put(this, frame("MergeGameLayer/icon_sandglass.png"), anchor::topLeft, {10, -20});
}

void CancelCookNode::showCount() {
    TDLabelSpriteFrame* const count = TDLabelSpriteFrame::create("x1", "MergeEnsureAlert/count/");
    count->setCharacterOffset(design(Vec2{-5, 0}));
    put(this, count, anchor::bottomRight, {-30, 30});
}

void CancelCookNode::showCookDoneIcon() {
    put(this, frame("MergeGameLayer/icon_exclamation_yellow.png"), anchor::topRight, {-10, -15});
}

void CancelCookEnsureAlert::createAnswers() {
    const auto ground = [](const char* name) { return stretched(name, {635, 242}); };
    MenuItemSpriteExt* const yes = MenuItemSpriteExt::create(
        ground("Common/buttonBg_3_1.png"), ground("Common/buttonBg_3_2.png"), onPrice([this] { pay(); }));
    put(yes, frame("Common/icon_diamond.png"), anchor::middle, {-48, 0})->setScale(0.8f);
    put(yes, TDLabelSpriteFrame::create("1", "MergeEnsureAlert/diamondNumber/"), anchor::middle, {48, 0});
    put(menu_, yes, anchor::bottom, {-340, 245});
    MenuItemSpriteExt* const no = PositiveAlertMenuItem::createWithTitle(
        text("Common.Cancel"), [this](Ref* sender) { closeMenuItemAction(sender); });
    put(menu_, no, anchor::bottom, {340, 245})->setRepeatBonuceAction(false);
}

void CancelCookEnsureAlert::pay() {
    if (!canStillDo()) return dismiss(true);
    if (!current::diamonds().pay(1, kGemConsumeCancelCooking)) {
        MainLayerBoard::openShop(*this, kPaySceneCancelCooking);
        return;
    }
    if (stopCookCallback) stopCookCallback();
    dismiss(true);
}
