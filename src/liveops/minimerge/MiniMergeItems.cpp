#include "liveops/minimerge/MiniMergeItems.h"

#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;
using current::miniMerge;

namespace {

constexpr _TimerOptions kButtonTimer{
    .fontSize = 60, .color = 0xffffffff, .outline = 0x964a0dff, .outlineWidth = 2, .width = design(220)};

constexpr float kBreath = 0.8f, kBreathSize = 1.05f, kBreathRate = 1.2f;
constexpr float kItemDelay = 0.3f, kItemGrow = 0.3f;

constexpr Size kPanel{460, 530};
constexpr Vec2 kPanelLanding{230, 250};
constexpr _TimerOptions kPanelTimer{
    .fontSize = 50, .color = 0xffffffff, .outline = 0xb46e3dff, .outlineWidth = 3, .width = design(280)};

}  // namespace

MainMenuItem* MiniMergeMainItem::create() {
    return MainMenuItem::create(
        {.button = SideButton::MiniMerge,
         .picture = "LiveOps/SummerGarden/button_summerGarden.png",
         .badgeAt = {300, 270},
         .timer = kButtonTimer,
         .timerY = 80,
         .secondsLeft = [event = Ptr(&miniMerge())] { return event->getRemainSeconds(); },
         .waiting = [event = Ptr(&miniMerge())] { return event->getItemCount(); }});
}

// --- Items that wait ---

MiniMergeInventoryItem::MiniMergeInventoryItem() : event_(&miniMerge()) {}

bool MiniMergeInventoryItem::init(const Callback& callback) {
    if (!initWithImages(group({270, 270}), nullptr, nullptr, callback)) return false;
    SpriteExt* const bubble = put(this, frame("SummerGardenMainAlert/bubble.png"), anchor::middle);
    bubble->runAction(Repeat::create(
        Ease::create(Sequence::create(ScaleTo::create(kBreath, kBreathSize), ScaleTo::create(kBreath, 1)),
                     ease::inOut(kBreathRate))));
    updateItem(false);
    return true;
}

void MiniMergeInventoryItem::updateItem(bool animated) {
    showReminder(event_->getItemCount());
    const MergeItemData* const next =
        event_->getInventoryData() ? event_->getInventoryData()->getFirstItem() : nullptr;
    if (item_) item_->removeFromParent();
    item_ = next ? put(this, itemPicture(next->getItemID(), next->getItemLevel()), anchor::middle) : nullptr;
    if (!item_ || !animated) return;
    const float scale = item_->getScale();
    item_->setScale(0);
    item_->runAction(Sequence::create(Delay::create(kItemDelay),
                                      Ease::create(ScaleTo::create(kItemGrow, scale), ease::backOut)));
}

// --- The book ---

MiniMergeCollectionItem::MiniMergeCollectionItem() : event_(&miniMerge()) {}

bool MiniMergeCollectionItem::init(const Callback& callback) {
    if (!initWithImages(frame("SummerGardenMainAlert/collection.png"), nullptr, nullptr, callback))
        return false;
    count_ = put(this, TDLabelSpriteFrame::create("", "SummerGardenMainAlert/CollectionNumber/"),
                 anchor::bottom, {0, 30});
    count_->setCharacterOffset({-2, 0});
    updateItem();
    return true;
}

void MiniMergeCollectionItem::updateItem() {
    int waiting = 0, collected = 0, total = 0;
    for (const ItemID id : MiniMergeData::getCollectionItemIDs()) {
        waiting += event_->getUnclaimedItemCount(id);
        collected += event_->getCollectedItemCount(id);
        total += MiniMergeData::getItemMaxLevel(id);
    }
    showReminder(waiting);
    count_->setString(std::to_string(collected) + "/" + std::to_string(total));
}

// --- The panel beside the customers ---

MiniMergePanel* MiniMergePanel::create(const Callback& callback) {
    return createWith<MiniMergePanel>([&](MiniMergePanel& panel) { return panel.initPanel(callback); });
}

MiniMergePanel::MiniMergePanel() : event_(&miniMerge()) {}

bool MiniMergePanel::initPanel(const Callback& callback) {
    if (!MergeLiveOpsPanel::initPanel(kPanelMiniMerge, kPanel, callback)) return false;
    setZoomActionEnable(false);
    sheet_.load("LiveOps/SummerGarden/SummerGardenPanel", kTextureWebp);
    SpriteExt* const background =
        put(this, frame("SummerGardenPanel/background.png"), anchor::bottom, {0, -10});
    background->setAnchorPoint(anchor::bottom);
    progress_ = put(background,
                    ProgressNode::create({.backgroundFrame = "SummerGardenPanel/progressBg_2.png",
                                          .barFrame = "SummerGardenPanel/progressBg_1.png",
                                          .labelPrefix = "SummerGardenPanel/ProgressNumber/",
                                          .backgroundWidth = 333,
                                          .barWidth = 330,
                                          .labelWidth = 200,
                                          .minBarWidth = 50}),
                    anchor::bottom, {0, 130});
    createTimer();
    updatePanel(false);
    return true;
}

void MiniMergePanel::createTimer() {
    timerLabel_ = put(this, TimerLabel::create(kPanelTimer), anchor::bottom, {0, 50});
}

void MiniMergePanel::updatePanel(bool animated) {
    scheduleUpdateTime();
    progress_->updateProgress(event_->getUnlockedItemLevel(), MiniMergeData::getItemMaxLevel(kItemMiniMerge),
                              animated);
    showReminder(event_->getItemCount() - itemsInFlight_);
}

void MiniMergePanel::finishCollect() {
    --itemsInFlight_;
    updatePanel(true);
}

Vec2 MiniMergePanel::getCollectPosition() const { return convertToWorldSpace(design(kPanelLanding)); }
