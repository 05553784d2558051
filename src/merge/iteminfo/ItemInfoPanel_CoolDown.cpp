#include <algorithm>

#include "common/Constants.h"
#include "data/Current.h"
#include "data/events/AdData.h"
#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "platform/AdManager.h"

using namespace engine;

namespace {

constexpr float kRoomForVideo = 85;
constexpr int kMaxVideoSeconds = kSecondsPerHour;  // who waits longer can't refill for a video
constexpr float kTurnTime = 2;
constexpr _TimerOptions kTime{.fontSize = 62, .color = 0x2cb432ff};

constexpr const char* kVideoIcon = "MergeGameLayer/ItemInfo/icon_video_1.png";

}  // namespace

void ItemInfoPanel::showProduceCoolDown() {
    show(coolDown_, [this] {
        Node* const coolDown = put(this, group({1100, 300}), anchor::middle);
        put(coolDown, label(text("ItemInfoPanel.CoolingDown", kMergeTextFile), style::info.sized(62), {750}),
            anchor::bottomLeft, {475, 170});
        coolDownTime_ = put(coolDown, FlambeModeTimerLabel::create(kTime), anchor::bottomLeft, {485, 90});
        put(coolDown, frame("MergeGameLayer/ItemInfo/icon_clock.png"), anchor::bottomLeft, {285, 90})
            ->setScale(0.68f);
        return coolDown;
    });
    showAction(skipCoolDown_, "ItemInfoPanel.Skip", [this] {
        return ItemInfoSkipButton::create(onAction([this](MergeItemNode* node) {
            if (skipCoolDownCallback && skipCoolDownCallback(node)) reload();
        }));
    });
    schedule(&ItemInfoPanel::updateProduceCoolDown, 1);
    updateProduceCoolDown(0);
    if (hasFreeRefill() && freeRefillGuideCallback) freeRefillGuideCallback();
}

void ItemInfoPanel::updateProduceCoolDown(float) {
    MergeItemData* const item = node_->getItemData();
    if (!item->isProduceEmpty()) return reload();
    coolDownTime_->updateTimerLabel(std::max(item->getRemainSeconds(), 0));
    skipCoolDown_->updateCost(getProduceCoolDownCost(), true);
    updateProduceVideoButton();
}

int ItemInfoPanel::getProduceCoolDownCost() const {
    MergeItemData* const item = node_->getItemData();
    return page_ ? page_->getProduceRefillDiamonds(item) : item->getAccelerateDiamonds();
}

bool ItemInfoPanel::hasFreeRefill() const {
    return node_ && page_ && page_->canUseFreeProduceRefill(node_->getItemID(), node_->getItemLevel());
}

bool ItemInfoPanel::canGuideSkipCoolDown() const {
    return hasFreeRefill() && skipCoolDown_ && skipCoolDown_->isVisible();
}

// --- The video ---

void ItemInfoPanel::updateProduceVideoButton() {
    MergeItemData* const item = node_->getItemData();
    const int seconds = item->getRemainSeconds();
    const bool isShown = item->isItemProduceMain() && seconds >= 1 && seconds <= kMaxVideoSeconds &&
                         current::ads().canWatchVideoAd(kVideoAdRechargeProducer);
    coolDown_->setPositionX(getContentSize().width / 2 - (isShown ? design(kRoomForVideo) : 0));
    if (!isShown) {
        if (video_) video_->setVisible(false);
        return;
    }
    if (video_ && video_->isVisible()) return;
    show(video_, [this] {
        const auto ground = [](int number) {
            return "MergeGameLayer/ItemInfo/buttonBg_" + std::to_string(number) + ".png";
        };
        const auto watch = onAction([this](MergeItemNode* node) {
            if (showVideoAdCallback && showVideoAdCallback(node)) video_->resetScale();
        });
        MenuItemSpriteExt* const video = MenuItemSpriteExt::create(ground(1), ground(1), ground(7), watch);
        videoIcon_ = put(video, frame(kVideoIcon), anchor::bottom, {0, 95});
        return put(menu_.get(), video, anchor::bottomLeft, {775, 125});
    });
    if (checkVideoAdStatusCallback) checkVideoAdStatusCallback();
}

void ItemInfoPanel::setProduceVideoButtonLoading(bool isLoading) {
    videoIcon_->stopAllActions();
    videoIcon_->setRotation(0);
    videoIcon_->setSpriteFrame(isLoading ? "Common/loading.png" : kVideoIcon);
    videoIcon_->setScale(isLoading ? 0.8f : 1);
    if (isLoading) videoIcon_->runAction(Repeat::create(RotateBy::create(kTurnTime, 360)));
    video_->setEnabled(!isLoading);
}

void ItemInfoPanel::onUpdateVideoAdStatus() {
    if (video_ && video_->isVisible()) setProduceVideoButtonLoading(!AdManager::isAdVideoCached(true));
}
