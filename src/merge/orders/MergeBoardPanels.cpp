/*
 * Builds two buttons of the strip: one with a beating hammer, and one that shows an item from the
 * waiting queue. The second redraws itself from the queue at every updatePanel(). It shows the
 * item either as a skeleton animation borrowed from UISpineLoader or as a plain sprite, and takes
 * care that the two aren't seen together.
 */
#include "merge/orders/MergeBoardPanels.h"

#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/MergeTempInventoryData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "framework/action/TDActions.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kSize{290, 260};
constexpr const char* kBackground = "MergeGameLayer/hintBg.png";
constexpr float kLowest = 55, kHighest = 75, kBobTime = 0.8f;  // of the arrow

}  // namespace

// --- Building ---

MergeBuildingPanel* MergeBuildingPanel::create(const Callback& callback) {
    return createWith<MergeBuildingPanel>(
        [&](MergeBuildingPanel& panel) { return panel.initPanel(callback); });
}

bool MergeBuildingPanel::initPanel(const Callback& callback) {
    if (!MergeLiveOpsPanel::initPanel(kPanelBuilding, kSize, callback)) return false;
    put(this, frame(kBackground), anchor::middle);
    Node* const icon = put(this, createIcon(), anchor::bottomLeft, {215, 55});
    // Rotation turns about the anchor point, so the hammer swings around a spot near its lower
    // right corner.
    icon->setAnchorPoint({0.85f, 0.1f});
    return true;
}

Node* MergeBuildingPanel::createIcon() {
    constexpr float kBeat = 0.15f, kPause = 1.5f, kUp = 10, kDown = -5;
    const auto beat = [](float degrees, ease::Curve curve) {
        return Ease::create(RotateTo::create(kBeat, degrees), std::move(curve));
    };
    SpriteExt* const icon = frame("MergeGameLayer/buildingIcon.png");
    // Each round ends at this angle too, so the first one starts without a jump.
    icon->setRotation(kDown);
    // Two beats of 0.3 seconds and a pause of 1.5 make a round of 2.1 seconds.
    icon->runAction(Repeat::create(Sequence::create(beat(kUp, ease::sineOut), beat(kDown, ease::sineIn),
                                                    beat(kUp, ease::sineOut), beat(kDown, ease::sineIn),
                                                    Delay::create(kPause))));
    return icon;
}

// --- Waiting items ---

MergeTempInventoryPanel* MergeTempInventoryPanel::create(const Callback& callback) {
    return createWith<MergeTempInventoryPanel>(
        [&](MergeTempInventoryPanel& panel) { return panel.initPanel(callback); });
}

MergeTempInventoryPanel::~MergeTempInventoryPanel() { removeItemAnimation(); }

bool MergeTempInventoryPanel::initPanel(const Callback& callback) {
    if (!MergeLiveOpsPanel::initPanel(kPanelTempInventory, kSize, callback)) return false;
    put(this, frame(kBackground), anchor::middle);
    // The arrow comes first, as updatePanel() shows or hides it without a null check.
    createArrow();
    updatePanel(false);
    return true;
}

void MergeTempInventoryPanel::createArrow() {
    arrow_ = put(this, frame("MergeGameLayer/arrow.png"), anchor::bottomLeft, {245, 50}, 1);
    const auto bob = [](float y) { return TDMoveY::create(kBobTime, design(y)); };
    // The easing spans the whole way up and down, 1.6 seconds, not each half.
    arrow_->runAction(
        Repeat::create(Ease::create(Sequence::create(bob(kHighest), bob(kLowest)), ease::inOut(1.2f))));
}

Vec2 MergeTempInventoryPanel::getReminderPosition() { return design(Vec2{252, 235}); }

void MergeTempInventoryPanel::updatePanel(bool) {
    showReminder(current::queue().getItemCount());
    showItem(current::queue().getLastItem());
}

void MergeTempInventoryPanel::showItem(MergeItemData* item) {
    arrow_->setVisible(item);
    // File ID 0 stands for no animation, and covers both an empty queue and an item that has only
    // a sprite.
    const int fileID = item ? MergeItemRes::getItemSpineFileID(item->getItemID(), item->getItemLevel()) : 0;
    // Kept for later use and only hidden while an animation or nothing is shown.
    if (sprite_) sprite_->setVisible(item && fileID == 0);
    if (fileID != 0) return showItemAnimation(fileID, MergeItemRes::isMirrored(item->getItemID()));
    removeItemAnimation();
    if (item) showItemSprite(item);
}

void MergeTempInventoryPanel::showItemAnimation(int fileID, bool isMirrored) {
    // The same file is kept, so an update with an unchanged item doesn't restart its animation.
    if (animation_ && animation_->getFileID() != fileID) removeItemAnimation();
    if (!animation_) {
        animation_ = put(this, UISpineLoader::sharedInstance()->getAnimation(fileID), anchor::middle);
        // Without an animation the panel stays empty; the next update tries again.
        if (!animation_) return;
        animation_->setAnimation("Idle", true);
    }
    // A negative x scale mirrors the picture. It is set on every update, since two items could
    // share a file and differ in this.
    animation_->setScale(isMirrored ? -kMergeOrderItemScale : kMergeOrderItemScale, kMergeOrderItemScale);
}

void MergeTempInventoryPanel::showItemSprite(const MergeItemData* item) {
    const ItemID itemID = item->getItemID();
    const std::string name = MergeItemRes::getItemSpriteFrameName(itemID, item->getItemLevel());
    if (sprite_) sprite_->setSpriteFrame(name);
    else sprite_ = put(this, frame(name), anchor::middle);
    // Set for a reused sprite as well, because the scale depends on the item.
    sprite_->setScale(MergeItemRes::getItemResScale(itemID) * kMergeOrderItemScale);
}

void MergeTempInventoryPanel::removeItemAnimation() {
    // The animation goes back to the loader, and the member becomes null in the same step, so it
    // can't be returned twice.
    UISpineLoader::sharedInstance()->removeAndCacheAnimation(std::exchange(animation_, nullptr));
}
