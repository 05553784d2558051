#include "liveops/minimerge/MiniMergeMainAlert.h"

#include <algorithm>

#include "config/MergeConfig.h"
#include "data/Current.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/InstantActions.h"
#include "engine/action/IntervalActions.h"
#include "engine/scene/Director.h"
#include "framework/value/TDRandom.h"
#include "framework/view/TDScrollLayer.h"
#include "framework/view/Tell.h"
#include "liveops/minimerge/MiniMergeCollectionAlert.h"
#include "liveops/minimerge/MiniMergeWindows.h"
#include "merge/board/MergeItemNode.h"
#include "ui/AlertMenuItem.h"
#include "ui/MergeItemRes.h"
#include "ui/MotionActions.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr EventHeader kHeader{
    .title = "SummerGarden.title",
    .titleLook = {.size = 120, .color = 0xfffef2ff, .outline = 0xa23f1cff, .outlineWidth = 6},
    .titleWidth = 1100,
    .titleY = {2825, {{kLanguageHindi, 2810}}},
    .timer =
        {.fontSize = 68, .color = 0xffffffff, .outline = 0x1e5618ff, .outlineWidth = 4, .width = design(240)},
    .clockScale = 0.42f,
    .clockDrop = 6,
    .timerY = 2690};
constexpr TextLook kInfo{.size = 70, .outline = 0x496f0cff, .outlineWidth = 6};
constexpr ByLanguage kInfoY{2530, {{kLanguageHindi, 2515}, {kLanguageThai, 2515}}};

constexpr Size kLevels{1385, 210};
constexpr float kFirstLevel = 130, kLevelStep = 220, kLevelY = kLevels.height / 2 + 7;
constexpr float kLevelScale = 0.75f, kLevelPulse = 0.2f;

constexpr int kBoardZOrder = 30, kAboveBoard = 50;
constexpr float kUnderBoard = 50;
constexpr float kPlayScale = 0.8f, kPlayDelay = 1;

constexpr TextLook kTip{.size = 100, .color = 0x63f2ffff, .outline = 0x006c80ff};
constexpr float kTipWidth = 900, kTipMargin = 40, kTipRise = 70;

// A new plant jumps and shakes itself before it leaves.
constexpr float kJump = 40, kJumpTime = 0.14f, kDrop = 20, kDropTime = 0.12f, kRest = 0.1f;
constexpr float kTilt = 0.06f, kSway = 0.12f;

constexpr float kFlightSpeed = 2000, kShortestFlight = 0.5f, kLongestFlight = 0.7f;

int lastLevel() { return MiniMergeData::getItemMaxLevel(kItemMiniMerge); }
float levelX(int level) { return kFirstLevel + kLevelStep * (std::max(level, 1) - 1); }

// A new plant draws the eye before it leaves.
Action* showOff() {
    return Together::create(
        Sequence::create(RotateBy::create(kTilt, 5), RotateBy::create(kSway, -10),
                         RotateBy::create(kSway, 10), RotateBy::create(kTilt, -5)),
        Sequence::create(ScaleTo::create(kJumpTime, 1.6f), ScaleTo::create(kDropTime, 1.4f),
                         Delay::create(kRest)),
        Sequence::create(MoveBy::create(kJumpTime, design(Vec2{0, kJump})),
                         MoveBy::create(kDropTime, design(Vec2{0, -kDrop})), Delay::create(kRest)));
}

}  // namespace

MiniMergeMainAlert::MiniMergeMainAlert()
    : AlertBoard({.background = "LiveOps/SummerGarden/SummerGardenMainFrame.webp",
                  .close = "SummerGardenMainAlert/button_close.png",
                  .closeAt = {1400, 2810},
                  .perfectHeight = 3200,
                  .sheets = {"LiveOps/SummerGarden/SummerGardenMainAlert",
                             "LiveOps/SummerGarden/SummerGardenTile"}}),
      event_(&current::miniMerge()),
      shownLevel_(event_->getUnlockedItemLevel()) {}

MiniMergeMainAlert::~MiniMergeMainAlert() {
    if (board_) board_->setHost(nullptr);
}

bool MiniMergeMainAlert::createView() {
    MergeItemRes::loadCommonItemRes();
    if (!event_->getTilePageData() || !AlertBoard::createView()) return false;
    addEventHeader(this, kHeader, [event = event_] { return event->getRemainSeconds(); });
    put(this, label(text("SummerGarden.info"), kInfo, {1200, 240}), anchor::bottom, {0, kInfoY});
    put(menu_.get(),
        MenuItemSpriteExt::create(frame("SummerGardenMainAlert/button_help.png"),
                                  onClick([this] { showHelp(); }), design(look_.closeBox)),
        anchor::bottomLeft, {110, 2810});
    book_ = put(menu_.get(), MiniMergeCollectionItem::create(onClick([this] { showBook(); })),
                anchor::bottomLeft, {282, 2330});
    createLevels();

    board_ = put(this, MergeTilePageLayer::create(event_->getTilePageData()), anchor::bottom, {0, 1075},
                 kBoardZOrder);
    board_->setHost(this);
    put(this, frame("SummerGardenMainAlert/plant_1.png"), anchor::bottomLeft, {83, 225}, kAboveBoard);
    put(this, frame("SummerGardenMainAlert/plant_2.png"), anchor::bottomLeft, {1410, 180}, kAboveBoard);
    return true;
}

void MiniMergeMainAlert::refresh() {
    book_->updateItem();
    updateItemBelow();
}

// Whoever comes when it is over needs no help yet.
void MiniMergeMainAlert::showActionDone() {
    AlertBoard::showActionDone();
    if (!isDidDismiss() && !event_->isExpired() && event_->canShowHelp()) showHelp();
}

void MiniMergeMainAlert::dismiss(bool animated) {
    const bool losesItems = event_->isExpired() && event_->getItemCount() > 0;
    MiniMergeFinalAlert* const question =
        losesItems && !mayQuit_ && !isDidDismiss() ? MiniMergeFinalAlert::create() : nullptr;
    if (!question) return AlertBoard::dismiss(animated);
    question->quitCallback = [this] {
        mayQuit_ = true;
        dismiss(true);
    };
    open(question);
}

// --- Touches that no button takes are the board's ---

bool MiniMergeMainAlert::onTouchBegan(Touch* touch, Event* event) {
    if (!AlertBoard::onTouchBegan(touch, event)) return false;
    if (isEnabled()) board_->onTouchBegan(touch, event);
    return true;
}

void MiniMergeMainAlert::onTouchMoved(Touch* touch, Event* event) {
    if (isEnabled()) board_->onTouchMoved(touch, event);
}

void MiniMergeMainAlert::onTouchEnded(Touch* touch, Event* event) { board_->onTouchEnded(touch, event); }

void MiniMergeMainAlert::onTouchCancelled(Touch* touch, Event* event) {
    board_->onTouchCancelled(touch, event);
}

// --- What the board tells ---

void MiniMergeMainAlert::showTip(TipType type, Vec2 at) {
    LocalizedLabel* const tip = label(tipText(type), kTip, {kTipWidth});
    put(this, tip, anchor::bottomLeft, {}, kAboveBoard);
    const float half = tip->getContentSize().width * tip->getScaleX() * alertContainerScale() / 2,
                margin = design(kTipMargin), right = Director::shared().getWinSize().width - margin;
    at.x = std::clamp(at.x, margin + half, std::max(right - half, margin + half));
    tip->setPosition(layerContainer_->convertToNodeSpace(at));
    floatTip(tip, design(kTipRise));
}

void MiniMergeMainAlert::onCollectItemAction(Reward* reward, Vec2 from, float delay) {
    tell(collectCurrencyCallback, reward, from, delay);
}

void MiniMergeMainAlert::onCollectLiveOpsItemAction(Reward* reward, Vec2 from) {
    tell(collectMergeItemCallback, from, reward);
}

bool MiniMergeMainAlert::onDidUnlockNewItem(MergeItemNode* node, float delay) {
    const ItemID id = node->getItemID();
    const int level = node->getItemLevel();
    const Vec2 tile = board_->getTilePosition(node->getRow(), node->getCol());
    const float lift = MergeConfig::shareInstance()->getTileSize() / 2;
    runAction(after(delay, [this, tile, lift] {
        showTip(kTipNewItem, board_->convertToWorldSpace(tile + Vec2{0, lift}));
    }));
    if (id == kItemMiniMerge && level > shownLevel_) {
        for (int skipped = shownLevel_ + 1; skipped < level; ++skipped) showLevel(skipped, false);
        shownLevel_ = level;
        updateProgress(level, true);
        flyToLevel(level, layerContainer_->convertToNodeSpace(board_->convertToWorldSpace(tile)), delay);
    }
    if (id == kItemMiniMerge || id == kItemMiniMergeFlower) event_->didUnlockItem(id, level);
    return true;
}

void MiniMergeMainAlert::onRunUnlockAnimation(int row, int col, ItemLockedLevel lockedLevel) {
    UISpineAnimation* const burst = skeleton(kSpineSummerGardenItem);
    if (!burst) return;
    burst->setPosition(board_->getTilePosition(row, col));
    board_->addChild(burst, kAboveBoard);
    burst->setAnimation(lockedLevel == 2 ? "Unlock_2" : "Unlock_1", false, true);
}

// --- The levels ---

void MiniMergeMainAlert::createLevels() {
    const float length = kLevelStep * lastLevel();
    levels_ = TDScrollLayer::create(design(kLevels), design(Size{length + 50, kLevels.height}));
    levels_->setDirection(TDScrollLayer::kDirectionHorizontal);
    put(this, levels_.get(), anchor::bottom, {0, 2097});
    progress_ = ProgressNode::create({.backgroundFrame = "SummerGardenMainAlert/progressBg_2.png",
                                      .barFrame = "SummerGardenMainAlert/progressBg_1.png",
                                      .backgroundWidth = static_cast<int>(length - kLevelStep),
                                      .barWidth = static_cast<int>(length - kLevelStep) - 18});
    put(levels_.get(), progress_.get(), anchor::left, {kFirstLevel, 0})->setAnchorPoint(anchor::left);
    for (int level = 1; level <= lastLevel(); ++level) {
        icons_.append(put(levels_.get(),
                          frame("SummerGardenMainAlert/ProgressNodeBg/" + std::to_string(level) + ".png"),
                          anchor::bottomLeft, {levelX(level), kLevelY}));
        if (level <= shownLevel_) showLevel(level, false);
    }
    updateProgress(shownLevel_, false);
}

void MiniMergeMainAlert::updateProgress(int level, bool animated) {
    progress_->updateProgress(static_cast<float>(std::max(level, 1) - 1) / (lastLevel() - 1), animated);
    levels_->scrollContainerPositionToCenter(design(Vec2{levelX(level), kLevels.height / 2}), animated);
}

void MiniMergeMainAlert::showLevel(int level, bool animated) {
    if (level < 1 || level > icons_.size()) return;
    SpriteExt* const icon = icons_[level - 1];
    icon->setSpriteFrame(MergeItemRes::getItemSpriteFrameName(kItemMiniMerge, level));
    icon->setScale(kLevelScale);
    if (!animated) return;
    icon->runAction(Ease::create(
        Sequence::create(ScaleTo::create(kLevelPulse, 0.9f), ScaleTo::create(kLevelPulse, kLevelScale)),
        ease::sineInOut));
    UISpineAnimation* const burst = skeleton(kSpineCurrencyCollect);
    if (!burst) return;
    burst->setPosition(layerContainer_->convertToNodeSpace(NodeUtil::convertToWorldSpace(icon)));
    burst->setRotation(TDRandom::randomIntBetween(0, 360));
    burst->setScale(0.7f);
    addChild(burst, kAboveBoard);
    burst->setAnimation("Collect", false, true);
}

// To where its icon stands when the row has come to rest.
void MiniMergeMainAlert::flyToLevel(int level, Vec2 from, float delay) {
    const float half = kLevels.width / 2;
    const float last = levels_->getScrollSize().width * kDesignScale - half;
    const float x = levelX(level), aside = x < half ? x - half : std::max(x - last, 0.0f);
    const Vec2 to = levels_->getPosition() + design(Vec2{aside, 7});
    const float seconds =
        std::clamp(from.distance(to) * kDesignScale / kFlightSpeed, kShortestFlight, kLongestFlight);
    SpriteExt* const plant =
        put(this, itemPicture(kItemMiniMerge, level), anchor::bottomLeft, {}, kAboveBoard);
    plant->setPosition(from);
    plant->setVisible(false);
    plant->runAction(Sequence::create(
        Delay::create(delay), Show::create(), showOff(),
        Together::create(
            Ease::create(MoveTo::create(seconds, to), ease::sineInOut),
            Sequence::create(Ease::create(ScaleTo::create(seconds / 2, 1.6f), ease::sineOut),
                             Ease::create(ScaleTo::create(seconds / 2, kLevelScale), ease::sineIn))),
        Call::create([this, level] { showLevel(level, true); }), RemoveSelf::create()));
}

// --- The buttons ---

void MiniMergeMainAlert::showHelp() {
    MiniMergeHelpAlert* const help = MiniMergeHelpAlert::create();
    if (!help) return;
    event_->didShowHelp();
    open(help);
}

void MiniMergeMainAlert::showBook() { open(MiniMergeCollectionAlert::create()); }

// The items that wait, or the way to more.
void MiniMergeMainAlert::updateItemBelow() {
    const bool isWaiting = event_->getItemCount() > 0;
    if (isWaiting && !waiting_)
        waiting_ = put(menu_.get(), MiniMergeInventoryItem::create(onClick([this] { placeItem(); })),
                       anchor::bottom, {0, kUnderBoard});
    if (waiting_) waiting_->setVisible(isWaiting);
    if (isWaiting || play_) return;
    play_ = put(menu_.get(), AlertMenuItem::createWithTitle(text("Common.Play"), onClick([this] {
                                                                didClickPlay_ = true;
                                                                dismissAlert();
                                                            })),
                anchor::bottom, {0, kUnderBoard});
    play_->setOriginalScale(kPlayScale);
    play_->setRepeatBonuceAction(true);
}

void MiniMergeMainAlert::placeItem() {
    MiniMergeInventory* const inventory = event_->getInventoryData();
    const Ptr<MergeItemData> item = inventory->getFirstItem();
    if (!item) return;
    const Vec2 from = NodeUtil::convertToWorldSpace(waiting_);
    const MergeTilePos* const tile = event_->getTilePageData()->getEmptyTilePos(false);
    if (!tile) return showTip(kTipBoardFull, from + design(Vec2{0, 100}));
    item->setPos(tile->getRow(), tile->getCol());
    board_->onPopTempInventory(item, from);
    inventory->didPopItem();
    waiting_->updateItem(true);
    if (event_->getItemCount() > 0) return;
    updateItemBelow();
    play_->showAction(kPlayDelay);
}
