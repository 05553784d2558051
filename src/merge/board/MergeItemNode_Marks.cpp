#include <utility>

#include "data/Current.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeItemBox.h"
#include "merge/board/ItemMotion.h"
#include "merge/board/MergeItemNode.h"
#include "ui/Look.h"
#include "ui/MotionActions.h"
#include "ui/UISpineLoader.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kNumberWidth = 55;
constexpr int kFlambeChargeTag = 40000;

// What plays already goes on.
void keepPlaying(UISpineAnimation* animation, const std::string& name, bool loops) {
    const SkeletonEntry* const current = animation->getCurrent();
    if (!current || current->getName() != name) animation->setAnimation(name, loops);
}

}  // namespace

// --- One mark ---

struct MergeItemNode::Spot {
    enum Parent { kContent, kIcon, kNode } parent;
    int zOrder;  // the picture lies at 2 in its node and at 1 in the content
    Vec2 place;  // on a tile of 216
};

const MergeItemNode::Spot& MergeItemNode::spotOf(Mark mark) {
    static constexpr Vec2 kMiddle{108, 108}, kUpperRight{175, 175}, kLowerRight{175, 40};
    static constexpr std::array<Spot, kMarkCount> kSpots{{
        {Spot::kContent, -1, kMiddle},     // kMarkFire
        {Spot::kContent, 0, kMiddle},      // kMarkProduce
        {Spot::kContent, 0, kMiddle},      // kMarkCookShine
        {Spot::kContent, 0, kMiddle},      // kMarkShine
        {Spot::kContent, 3, kLowerRight},  // kMarkEnergy
        {Spot::kContent, 4, kUpperRight},  // kMarkClock
        {Spot::kContent, 4, {30, 170}},    // kMarkSandglass
        {Spot::kContent, 5, {40, 30}},     // kMarkMax
        {Spot::kContent, 6, kLowerRight},  // kMarkUses
        {Spot::kContent, 7, kUpperRight},  // kMarkCapacity
        {Spot::kContent, 8, kUpperRight},  // kMarkExclamation
        {Spot::kContent, 10, {175, 30}},   // kMarkTag
        {Spot::kIcon, 2, kMiddle},         // kMarkBubble
        {Spot::kIcon, 3, {108, 40}},       // kMarkBubbleTime
        {Spot::kNode, 3, kMiddle},         // kMarkLock
        {Spot::kNode, 6, kMiddle},         // kMarkHint
        {Spot::kNode, 7, {163, 45}},       // kMarkChecked
        {Spot::kNode, 8, {190, 180}},      // kMarkOccupied
        {Spot::kNode, 8, {20, 180}},       // kMarkCookDone
        {Spot::kNode, 9, {108, 30}},       // kMarkCooking
    }};
    return kSpots[mark];
}

void MergeItemNode::add(Mark mark, Node* node) {
    hide(mark);
    if (!node) return;
    const Spot& spot = spotOf(mark);
    Node* const parent = spot.parent == Spot::kNode   ? this
                         : spot.parent == Spot::kIcon ? iconNode_.get()
                                                      : contentNode_.get();
    marks_[mark] = put(parent, node, anchor::bottomLeft, spot.place, spot.zOrder);
}

void MergeItemNode::hide(Mark mark) {
    const Ptr<Node> node = std::exchange(marks_[mark], nullptr);
    if (!node) return;
    if (auto* const animation = dynamic_cast<UISpineAnimation*>(node.get()))
        UISpineLoader::sharedInstance()->removeAndCacheAnimation(animation);
    else node->removeFromParent();
}

void MergeItemNode::hideMarks() {
    timer_ = {};
    for (int mark = 0; mark < kMarkCount; ++mark)
        if (spotOf(Mark(mark)).parent == Spot::kContent) hide(Mark(mark));
}

void MergeItemNode::showFrame(Mark mark, const std::string& name) {
    if (name.empty()) return hide(mark);
    if (marks_[mark] && marks_[mark]->getName() == name) return;
    add(mark, frame(name));
    marks_[mark]->setName(name);
}

UISpineAnimation* MergeItemNode::showAnimation(Mark mark, int fileID, const std::string& name, bool loops) {
    auto* shown = static_cast<UISpineAnimation*>(marks_[mark].get());
    if (!shown || shown->getFileID() != fileID) {
        shown = fileID ? UISpineLoader::sharedInstance()->getAnimation(fileID) : nullptr;
        add(mark, shown);
    }
    if (shown) keepPlaying(shown, name, loops);
    return shown;
}

void MergeItemNode::showNumber(Mark mark, int number, const std::string& ground, const std::string& digits) {
    if (number < 1) return hide(mark);
    if (marks_[mark] && marks_[mark]->getTag() == number) return;
    SpriteExt* const badge = frame(ground);
    badge->setTag(number);
    put(badge, TDLabelSpriteFrame::create(std::to_string(number), digits), anchor::middle)
        ->setPerfectWidth(design(kNumberWidth));
    add(mark, badge);
}

void MergeItemNode::showBeckoning(Mark mark, const std::string& name) {
    const bool wasShown = marks_[mark];
    showFrame(mark, name);
    if (wasShown || !marks_[mark]) return;
    marks_[mark]->setScale(0.8f);
    marks_[mark]->runAction(beckon());
}

// --- Locks ---

void MergeItemNode::updateLocks() {
    const bool isAreaLocked = itemData_->getAreaUnlockLevel() > 0;
    const int level = itemData_->getItemLockedLevel();
    const bool isOfMiniMerge = getItemID() == kItemMiniMerge || getItemID() == kItemMiniMergeFlower;
    showFrame(kMarkLock, isAreaLocked ? "MergeItem/lock_3.png"
                         : level == kItemUnlocked
                             ? std::string()
                             : (isOfMiniMerge ? "MergeItem/SummerGarden/locked_" : "MergeItem/lock_") +
                                   std::to_string(level) + ".png");
    contentNode_->setVisible(!isAreaLocked && level != kItemLocked);
}

// --- What any item may have ---

void MergeItemNode::updateMarks() {
    const bool isBubble = isItemBubble(), isLocked = itemData_->isLocked();
    const bool isTool = itemData_->isItemRainbow() || itemData_->isItemScissors() || itemData_->isItemClock();
    const bool isTop = itemData_->isMaxLevel() && !isBubble && !isTool && !itemData_->isItemDish() &&
                       !itemData_->isItemCookware();
    showFrame(kMarkMax, isTop ? "MergeItem/max.png" : "");

    const int uses = itemData_->getLimitedUses();
    showNumber(kMarkUses, isTool && !isBubble && uses > 1 ? uses : 0, "MergeItem/countBg.png",
               "MergeItem/CountNumber/");
    if (marks_[kMarkUses] && itemData_->isItemClock())
        marks_[kMarkUses]->setPosition(design(spotOf(kMarkCapacity).place));

    MergeItemBox* const box = isBubble ? nullptr : itemData_->getBoxData();
    showFrame(kMarkExclamation,
              box && box->isLocked() && !box->isUnlocking() ? "MergeItem/exclamation.png" : "");

    const bool isEventGift =
        itemData_->isLiveOps() && !isLocked &&
        (itemData_->isItemChest() || itemData_->isItemRainbow() || itemData_->isItemScissors());
    const bool isGift = (box && itemData_->canProduce()) || itemData_->isItemChoice() ||
                        (itemData_->isItemCurrency() && itemData_->isMaxLevel());
    showAnimation(kMarkShine, isEventGift || isGift ? kSpineBoxItemShine : 0);

    const ItemTag tag = itemData_->getItemTag();
    showFrame(kMarkTag, tag ? "MergeItem/Tag/" + std::to_string(tag) + ".png" : "");

    showFrame(kMarkBubble, isBubble ? "MergeItem/bubble.png" : "");
    if (isBubble) startBubbleIdleAction();
}

void MergeItemNode::hiddenTag() { hide(kMarkTag); }

void MergeItemNode::didCollectItemTag() {
    if (itemData_->getItemTag() == 0) return;
    itemData_->setItemTag(0);
    hiddenTag();
}

// --- Generators ---

void MergeItemNode::updateProduce() {
    const bool isGenerator = itemData_->isItemProduce() && !isItemBubble();
    const bool isReady = isGenerator && !itemData_->isLocked() && !timer_.is(Timer::Clock);
    const bool hasExtraRewards =
        itemData_->isLiveOps() && !itemData_->isLocked() && !itemData_->getExtraRewards().empty();
    showAnimation(kMarkProduce,
                  (isReady && itemData_->canProduce()) || hasExtraRewards ? kSpineItemProduce : 0);
    if (isReady && itemData_->isConsumeEnergy() && itemData_->getTotalCapacity() > 0) showEnergy();
    else hide(kMarkEnergy);
    showNumber(kMarkCapacity, isGenerator ? itemData_->getBoostCapacity() : 0,
               "MergeItem/boostCapacityBg.png", "MergeItem/BoostCapacityNumber/");
}

void MergeItemNode::showEnergy() {
    if (marks_[kMarkEnergy]) return;
    UISpineAnimation* const energy = showAnimation(kMarkEnergy, kSpineItemProduceEnergy);
    if (!energy) return;
    energy->setScale(1.05f);
    energy->runAction(Repeat::create(scales({{0.95f, 0.5f}, {1.05f, 0.5f}})));
    updateEnergy();
}

void MergeItemNode::updateEnergy() {
    auto* const energy = static_cast<UISpineAnimation*>(marks_[kMarkEnergy].get());
    if (!energy) return;
    const int boost =
        itemData_->canEnergyBoost() ? current::energyBoost().getEnergyBoost() : kEnergyBoostNone;
    energy->setSkin("Energy_" + std::to_string(1 << boost));
}

void MergeItemNode::checkCapacity() {
    updateTimer();
    updateProduce();
}

// --- Cookware ---

void MergeItemNode::updateCookware() {
    const bool isCookware = itemData_->isItemCookware() && !isItemBubble();
    const bool isDone = isCookware && itemData_->isCookDone();
    const bool isCooking = isCookware && itemData_->isCooking();
    const bool isOccupied = isCookware && !isDone && !isCooking && !itemData_->isCookwareEmpty();

    showAnimation(kMarkCookShine, isDone ? kSpineCookwareShine : 0, "CookDone");
    showBeckoning(kMarkCookDone, isDone ? "MergeGameLayer/icon_exclamation_green.png" : "");
    showBeckoning(kMarkOccupied, isOccupied ? "MergeGameLayer/icon_exclamation_yellow.png" : "");
    showAnimation(kMarkSandglass, isCookware && !isDone ? kSpineCookwareSandglass : 0,
                  isCooking ? "SpinIdle" : "ShakeIdle");
    if (!isCookware || !iconAnimation_) return;
    keepPlaying(iconAnimation_, isDone ? "CookDone" : isCooking ? getCookingAnimation() : "Idle", !isDone);
}

// --- The fire of flambe mode ---

void MergeItemNode::updateFire() {
    if (!itemData_->isAccelerateModeActive()) {
        isFlambeChargePending_ = false;
        stopActionByTag(kFlambeChargeTag);
        return hide(kMarkFire);
    }
    if (isFlambeChargePending_) return;
    const bool isRelay = current::flambe().isRelayMode();
    showAnimation(kMarkFire, kSpineFlambeProduce + (isRelay ? 0 : 1));
}

void MergeItemNode::prepareFlambeModeCharge() {
    stopActionByTag(kFlambeChargeTag);
    isFlambeChargePending_ = true;
    hide(kMarkFire);
}

bool MergeItemNode::playFlambeModeCharge() {
    if (!isFlambeChargePending_) return false;
    if (!itemData_->isAccelerateModeActive()) {
        finishFlambeModeCharge();
        return false;
    }
    constexpr float kCharge = 1.5f;
    runAction(after(kCharge, [this] { finishFlambeModeCharge(); }), kFlambeChargeTag);
    return true;
}

void MergeItemNode::finishFlambeModeCharge() {
    stopActionByTag(kFlambeChargeTag);
    if (std::exchange(isFlambeChargePending_, false)) updateFire();
}
