#include "merge/orders/MergeOrderItemNode.h"

#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/MergeItemCollection.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/MotionActions.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr const char* kNormal = "MergeGameLayer/Order/bg_dish_normal.png";
constexpr const char* kPresent = "MergeGameLayer/Order/bg_dish_all_checked.png";
constexpr const char* kOrderPresent = "MergeGameLayer/Order/bg_dish_checked.png";
constexpr Size kSize{180, 180};

}  // namespace

MergeOrderItemNode* MergeOrderItemNode::create(MergeOrderItem* item, float scale) {
    return createWith<MergeOrderItemNode>(
        [&](MergeOrderItemNode& node) { return node.initNode(item, scale); });
}

bool MergeOrderItemNode::initNode(MergeOrderItem* item, float scale) {
    if (!item || !initWithImages(group(kSize * scale), nullptr, nullptr, nullptr)) return false;
    item_ = item;
    background_ = put(this, frame(kNormal), anchor::middle);
    shownBackground_ = kNormal;
    put(this, itemPicture(getItemID(), getItemLevel(), scale * kMergeOrderItemScale), anchor::middle);
    updateNewIcon();
    return true;
}

// --- What the player has of it ---

bool MergeOrderItemNode::updateStatus(bool isOrderPresent) {
    updateNewIcon();
    const bool isPresent = item_->getCount() >= getRequiredCount();
    const bool isCooked = !isPresent && item_->getCookDoneCount() > 0;
    showBackground(isOrderPresent ? kOrderPresent : isPresent ? kPresent : kNormal);
    showCookDoneIcon(isCooked);
    showCookingIcon(!isPresent && !isCooked && item_->getCookingCount() > 0);
    return std::exchange(isMissing_, item_->isNeedMore()) != item_->isNeedMore();
}

void MergeOrderItemNode::showBackground(const char* name) {
    if (std::exchange(shownBackground_, name) != name) background_->setSpriteFrame(name);
}

void MergeOrderItemNode::showCookDoneIcon(bool isShown) {
    const bool isNew = isShown && !cookDone_;
    mark(cookDone_, isShown, this, "MergeGameLayer/Order/icon_exclamation_dish.png", anchor::bottomLeft,
         {10, 140});
    if (!isNew) return;
    cookDone_->setScale(0.8f);
    cookDone_->runAction(beckon());
}

void MergeOrderItemNode::showCookingIcon(bool isShown) {
    if (isShown && !cooking_) {
        cooking_ = put(this, UISpineLoader::sharedInstance()->getAnimation(kSpineCookwareSandglass),
                       anchor::bottomLeft, {10, 138});
        if (!cooking_) return;
        cooking_->setScale(0.85f);
        cooking_->setAnimation("SpinIdle", true);
    }
    if (cooking_) cooking_->setVisible(isShown);
}

// Dishes that the player has never had.
void MergeOrderItemNode::updateNewIcon() {
    const ItemID itemID = getItemID();
    const bool isNew = isDish(itemID) && current::itemCollection().getItemCollection(itemID, getItemLevel()) <
                                             kCollectionCollected;
    const bool isFirstTime = isNew && !newIcon_;
    mark(newIcon_, isNew, this, "MergeGameLayer/Order/icon_new.png", anchor::topRight, {10, 10});
    if (isFirstTime) newIcon_->setAnchorPoint(anchor::topRight);
}

void MergeOrderItemNode::showReminder(int itemIndex, ItemReminderType type) {
    if (reminder_) reminder_->removeFromParent();
    reminder_ = MergeItemReminder::create(itemIndex, type);
    if (!reminder_) return;
    reminder_->setFitScale(0.8f);
    reminder_->setScale(0);  // so small it doesn't evade the edges of the screen
    put(this, reminder_.get(), anchor::middle, {105, 30});
    reminder_->onReminderFinished = [this](MergeItemReminder*) { reminder_ = nullptr; };
    reminder_->showAction();
}
