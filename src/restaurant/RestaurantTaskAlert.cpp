#include "restaurant/RestaurantTaskAlert.h"

#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/action/Composite.h"
#include "engine/action/InstantActions.h"
#include "engine/files/Files.h"
#include "restaurant/RestaurantTaskItems.h"
#include "ui/GridNode.h"
#include "ui/Look.h"
#include "ui/MotionActions.h"
#include "ui/ProgressNode.h"
#include "ui/TitleRibbon.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kText = style::info.sized(77);
constexpr float kChestX = 510;  // an end of the bar, from its middle

// A text between two ornaments.
GridNode* heading(const std::string& title, const char* ornament) {
    SpriteExt* const left = frame(ornament);
    left->setFlippedX(true);
    return GridNode::create(design(45), left, label(title, kText, {600}), frame(ornament));
}

std::string slotPicture(const RestaurantStepCfg& step) {
    const RestaurantSlotCfg* last = nullptr;
    for (const auto& [id, slot] : step.getSlotCfgs())
        if (!last || id > last->getSlotID()) last = slot;
    if (!last) return {};
    const std::string restaurant = std::to_string(last->getRestaurantID());
    return "RestaurantLayer/Webp/RestaurantTask_" + restaurant + '/' + restaurant + '_' +
           std::to_string(last->getAnimationID()) + ".webp";
}

const char* chestRewardIcon(RewardType type) {
    return type == kRewardEnergy    ? "Common/icon_energy.png"
           : type == kRewardDiamond ? "Common/icon_diamond.png"
                                    : nullptr;
}

}  // namespace

RestaurantTaskAlert::RestaurantTaskAlert()
    : AlertBoard({.background = "Common/AlertBg_2.webp",
                  .size = {1545, 2230},
                  .close = "Common/button_close_8.png",
                  .closeAt = {1400, 2090},
                  .sheets = {"RestaurantLayer/RestaurantTaskAlert/RestaurantTaskAlert",
                             "RestaurantLayer/RestaurantLayer/RestaurantLayer"}}),
      step_(current::restaurants().getCurrentStepCfg()) {}

bool RestaurantTaskAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, titleRibbon(text("RestaurantTaskAlert.Title", kMergeTextFile)), anchor::bottom, {0, 2150});
    createRewards();
    createSlotImage();
    createProgress();
    startMenuItem_ =
        put(menu_.get(), TaskBuildStartMenuItem::create(onPrice([this] { startMenuItemAction(); })),
            anchor::bottom, {0, 275});
    addDecoration(anchor::topLeft, {120, -120}, 1, 1);
    addDecoration(anchor::bottomLeft, {120, 160}, 1, -1);
    addDecoration(anchor::bottomRight, {-120, 160}, -1, -1);
    return true;
}

void RestaurantTaskAlert::addDecoration(Vec2 corner, Vec2 offset, float scaleX, float scaleY) {
    put(this, frame("RestaurantTaskAlert/background_decoration.png"), corner, offset)
        ->setScale(scaleX, scaleY);
}

void RestaurantTaskAlert::createRewards() {
    put(this, heading(text("Common.Reward"), "RestaurantTaskAlert/rewardTitle_decoration.png"),
        anchor::bottom, {0, 1330});
    Vector<Node*> cards{RestaurantTaskRewardCard::createChestCoin()};
    if (step_)
        for (Reward* const reward : step_->getRewards())
            if (auto* const card = RestaurantTaskRewardCard::create(reward)) cards.append(card);
    GridNode* const row = GridNode::createWithNodes(design(100), cards);
    row->setPerfectWidth(design(1300));
    put(this, row, anchor::bottom, {0, 1045});
}

void RestaurantTaskAlert::createSlotImage() {
    SpriteExt* const background =
        put(this, frame("RestaurantTaskAlert/slot_bg.png"), anchor::bottomLeft, {450, 1725});
    const std::string file = step_ ? slotPicture(*step_) : "";
    if (!Files::shared().exists(file)) return;
    put(background, picture(file), anchor::middle);
    put(this, label(text("RestaurantTaskAlert.Info", kMergeTextFile), kText, {550, 300}), anchor::bottomLeft,
        {1130, 1700});
}

void RestaurantTaskAlert::createProgress() {
    chestPanel_ =
        put(this, stretched("RestaurantTaskAlert/chest_bg.png", {1420, 360}), anchor::bottom, {0, 620});
    put(chestPanel_.get(),
        heading(text("Common.Progress"), "RestaurantTaskAlert/progressTitle_decoration.png"), anchor::top,
        {0, -70});

    auto* const progress = ProgressNode::create({.backgroundFrame = "RestaurantTaskAlert/progress_bg.png",
                                                 .barFrame = "RestaurantTaskAlert/progress_bar.png",
                                                 .labelPrefix = "RestaurantTaskAlert/ProgressNumber/",
                                                 .backgroundWidth = 1020,
                                                 .barWidth = 1000});
    const RestaurantBuildData& build = current::restaurants();
    progress->updateProgress(build.getCurrentProgressStep(), build.getTotalProgressStep(), false);
    put(chestPanel_.get(), progress, anchor::bottom, {0, 110});
    put(chestPanel_.get(), frame("RestaurantTaskAlert/chestCoin.png"), anchor::bottom, {-kChestX, 110});
    auto* const chest = MenuItemSpriteExt::create(frame("RestaurantLayer/restaurant_chest.png"), nullptr,
                                                  [this](Ref*) { chestMenuItemAction(); });
    put(menu_.get(), chest, anchor::bottom, {kChestX, 620 - 180 + 110});
}

// --- Taps ---

bool RestaurantTaskAlert::onTouchBegan(Touch* touch, Event* event) {
    hiddenChestRewardPreview();
    return AlertBoard::onTouchBegan(touch, event);
}

void RestaurantTaskAlert::startMenuItemAction() {
    hiddenChestRewardPreview();
    if (startCallback && startCallback()) dismissAlert();
}

void RestaurantTaskAlert::chestMenuItemAction() {
    playEffect(kSoundButtonClick);
    previewShown_ ? hiddenChestRewardPreview() : showChestRewardPreview();
}

// --- What is in the chest ---

void RestaurantTaskAlert::createChestRewardPreview() {
    Vector<Node*> rewards;
    for (const Reward* const reward : current::restaurants().getChestRewards()) {
        const char* const icon = chestRewardIcon(reward->getType());
        if (!icon) continue;
        auto* const count = TDLabelSpriteFrame::create("x" + std::to_string(reward->getCount()),
                                                       "RestaurantTaskAlert/ChestRewardNumber/");
        count->setPerfectWidth(design(180));
        Node* const both = group({200, 230});
        put(both, frame(icon), anchor::bottom, {0, 150});
        put(both, count, anchor::bottom, {0, 50});
        rewards.append(both);
    }
    preview_ = put(chestPanel_.get(), frame("RestaurantTaskAlert/chest_preview.png"), anchor::bottom,
                   {kChestX, 200}, 1);
    preview_->setAnchorPoint(anchor::bottom);
    put(preview_.get(), GridNode::createWithNodes(design(10), rewards), anchor::middle, {0, 5});
}

void RestaurantTaskAlert::showChestRewardPreview() {
    if (!preview_) createChestRewardPreview();
    previewShown_ = true;
    preview_->stopAllActions();
    preview_->setVisible(true);
    preview_->setScale(0);
    preview_->setOpacity(0);
    preview_->runAction(growIn(1));
}

void RestaurantTaskAlert::hiddenChestRewardPreview() {
    if (!std::exchange(previewShown_, false)) return;
    preview_->stopAllActions();
    preview_->runAction(Sequence::create(shrinkOut(), Show::hide()));
}
