#include "merge/game/MergeGuideLayer.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/base/Log.h"
#include "engine/input/EventDispatcher.h"
#include "engine/scene/Director.h"
#include "framework/view/Tell.h"
#include "merge/board/MergeItemNode.h"
#include "ui/Look.h"
#include "ui/PricePause.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kLiftedZOrder = 2;
constexpr float kTargetsCheck = 0.5f;
constexpr float kInfoHeight = 500;  // of the bubble above what is lit
constexpr float kInfoSeen = 700;    // of its height, with some air
constexpr float kArrowAbove = 135;
constexpr Vec2 kArrowBeside{-170, -150}, kArrowBesideWay{35, 35};
constexpr float kArrowBesideRotation = -135;
// A new item's bubble stands in the half of the board that the item leaves free.
constexpr int kLastUpperRow = 4;
constexpr float kUpperRows = 1.5f, kLowerRows = 6.5f;

bool holds(const MergeItemNode* node, ItemID item, int level) {
    return node && node->getItemID() == item && node->getItemLevel() == level;
}

}  // namespace

// One kind of control that a step can ask for.
struct MergeGuideLayer::Control {
    enum Pointer { Nothing, Hand, ArrowAbove, ArrowBeside };

    const char* name;
    bool (MergeGuideStepCfg::*isWanted)() const;
    std::function<GuideTarget()> MergeGuideLayer::*find;
    Pointer pointer = Hand;
    bool takesTouches = false;  // of everything else on the screen
};

const MergeGuideLayer::Control MergeGuideLayer::kControls[] = {
    {"item information", &MergeGuideStepCfg::isGuideItemInfoPanel,
     &MergeGuideLayer::maskItemInfoPanelCallback, Control::Nothing, true},
    {"cook button", &MergeGuideStepCfg::isGuideCookButton, &MergeGuideLayer::maskCookPanelCallback},
    {"speed-up button", &MergeGuideStepCfg::isGuideSpeedUpCook, &MergeGuideLayer::maskSpeedUpCookCallback},
    {"cool-down button", &MergeGuideStepCfg::isGuideSkipCoolDown, &MergeGuideLayer::maskSkipCoolDownCallback},
    {"merge button", &MergeGuideStepCfg::isGuideMergeButton, &MergeGuideLayer::maskMergeButtonCallback,
     Control::ArrowAbove},
    {"task button", &MergeGuideStepCfg::isGuideTaskAlertButton, &MergeGuideLayer::maskTaskAlertButtonCallback,
     Control::Hand, true},
    {"free energy", &MergeGuideStepCfg::isGuideFreeEnergy, &MergeGuideLayer::maskFreeEnergyItemCallback,
     Control::Hand, true},
    {"building panel", &MergeGuideStepCfg::isGuideBuilding, &MergeGuideLayer::maskBuildingPanelCallback},
    {"flambe panel", &MergeGuideStepCfg::isGuideFlambeModePanel,
     &MergeGuideLayer::maskFlambeModePanelCallback},
    {"reward queue", &MergeGuideStepCfg::isGuideTempInventory,
     &MergeGuideLayer::maskTempInventoryPanelCallback},
    {"inventory button", &MergeGuideStepCfg::isGuideInventory, &MergeGuideLayer::maskInventoryItemCallback},
    {"store button", &MergeGuideStepCfg::isGuideShop, &MergeGuideLayer::maskShopItemCallback,
     Control::ArrowBeside},
    {"daily box", &MergeGuideStepCfg::isGuideStoreDailyBox, &MergeGuideLayer::maskStoreDailyBoxCallback,
     Control::Hand, true},
    {"energy boost", &MergeGuideStepCfg::isGuideEnergyBoost, &MergeGuideLayer::maskEnergyBoostItemCallback},
};

MergeGuideLayer* MergeGuideLayer::create(MergeGuideData* guide, float scale) {
    if (!guide) return nullptr;
    const Ptr<MergeGuideLayer> layer = make<MergeGuideLayer>(guide, scale);
    return layer->initLayer() ? pooled(layer) : nullptr;
}

MergeGuideLayer::MergeGuideLayer(MergeGuideData* guide, float scale)
    : GuideBaseLayer(scale), guide_(guide), tileSize_(MergeConfig::shareInstance()->getTileSize() * scale) {}

// --- Steps ---

void MergeGuideLayer::startGuide() {
    schedule(&MergeGuideLayer::checkTargets, kTargetsCheck);
    showNextGuideStep();
}

// What is lifted keeps its home, which may be the screen that keeps this guide.
void MergeGuideLayer::cleanup() {
    GuideBaseLayer::cleanup();
    for (auto& [find, target] : targets_) target.giveBack();
}

// Nobody is kept by what he can't do.
void MergeGuideLayer::checkTargets(float) {
    const bool isAnyGone = std::ranges::any_of(targets_, [](const auto& target) {
        const Node* const node = target.second.get();
        return node && !(node->isVisible() && node->isRunning());
    });
    if (isAnyGone || (canGoOnCallback && !canGoOnCallback())) leave(false);
}

void MergeGuideLayer::showNextGuideStep() {
    const Ptr<MergeGuideLayer> held = this;
    if (isEnded_) return;
    clearStep();
    MergeGuideStepCfg* const step = guide_->nextStepCfg();
    if (!step) return endGuide();
    if (const char* const missing = showTargets(*step)) {
        log("Guide " + std::to_string(guide_->getGuideID()) + " ends at step " +
            std::to_string(step->getStep()) + ": no " + missing);
        return endGuide();
    }
    if (step->isTapToContinue()) showTapToContinue();
    showInfo(*step);
    step->isGuideItemInfoAlert() ? fadeOutShadowLayer() : fadeInShadowLayer();
}

void MergeGuideLayer::clearStep() {
    for (auto& [find, target] : targets_) target.giveBack();
    lit_.clear();
    cleanMask();
    hiddenHandSprite();
    hiddenArrowSprite();
    hiddenTapToContinue();
    disableTouch();
    setSwallowTouch(true);
}

// What is missing, or null.
const char* MergeGuideLayer::showTargets(MergeGuideStepCfg& step) {
    if (step.isGuideItemInfoAlert()) {  // the window below gets the touches too
        setSwallowTouch(false);
        enableTouch();
        return nullptr;
    }
    if (step.getBeganTilePos() && step.getEndedTilePos() && !showTileAction(step)) return "item";
    for (const Rect& rect : step.getMaskRects()) light(design(rect), true);
    if (const Node* const subject = subjectCallback ? subjectCallback() : nullptr)
        light(getNodeRect(subject), true);
    for (const MergeTilePos* tile : step.getMaskTiles())
        light(tileRect(tile->getRow(), tile->getCol()), true);
    if ((step.isGuideOrderItemNode() || step.getGuideOrderID() > 0) && !showOrder(step)) return "order";
    for (const Control& control : kControls)
        if ((step.*control.isWanted)() && !showControl(control)) return control.name;
    if (step.isGuideBoardFull() && !showFullBoard(step)) return "item to put away";
    if (step.isGuideNewItem() && !showNewItem(step)) return "new item";
    return nullptr;
}

bool MergeGuideLayer::lift(const void* find, const GuideTarget& target, bool withHand) {
    if (!target.control) return false;
    targets_[find].lift(target.control, this, kLiftedZOrder);
    light(getNodeRect(target.control), false);
    if (target.item) light(tileRect(target.item->getRow(), target.item->getCol()), true);
    if (withHand) showHandDoubleClick(middleOf(target.point ? target.point : target.control));
    PricePause::skip();
    Director::shared().events().forgetTaps();  // nothing else answers: whoever taps on means this
    return true;
}

bool MergeGuideLayer::showControl(const Control& control) {
    const auto& find = this->*control.find;
    const GuideTarget target = find ? find() : GuideTarget{};
    if (!lift(&find, target, control.pointer == Control::Hand)) return false;
    if (control.takesTouches) enableTouch();
    const Rect rect = getNodeRect(target.control);
    if (control.pointer == Control::ArrowAbove)
        showArrowSpriteAt({rect.midX(), rect.maxY() + design(kArrowAbove)});
    if (control.pointer == Control::ArrowBeside)
        showArrowSpriteAt(middleOf(target.control) + design(kArrowBeside) * scale_, kArrowBesideRotation,
                          design(kArrowBesideWay) * scale_);
    return true;
}

bool MergeGuideLayer::showOrder(const MergeGuideStepCfg& step) {
    const auto& find = step.isGuideOrderItemNode() ? maskOrderItemPanelCallback : maskOrderPanelCallback;
    return find && lift(&maskOrderPanelCallback, find(step.getGuideOrderID()), true);
}

// --- Steps on the board ---

bool MergeGuideLayer::showTileAction(const MergeGuideStepCfg& step) {
    const int row = step.getBeganTileRow(), col = step.getBeganTileCol();
    const int endRow = step.getEndedTileRow(), endCol = step.getEndedTileCol();
    if (!itemNodeCallback) return false;
    if (!holds(itemNodeCallback(row, col), step.getBeganGuideItemID(), step.getBeganGuideItemLevel()))
        return false;
    if (!step.isTapAction() &&
        !holds(itemNodeCallback(endRow, endCol), step.getEndedGuideItemID(), step.getEndedGuideItemLevel()))
        return false;

    light(tileRect(row, col).united(tileRect(endRow, endCol)), true);
    const bool isTap = step.isTapAction() || (!step.isDragAction() && row == endRow && col == endCol);
    if (isTap) showHandDoubleClick(tilePosition(row, col));
    else showHandSpriteAt(tilePosition(row, col), tilePosition(endRow, endCol));
    return true;
}

bool MergeGuideLayer::showFullBoard(MergeGuideStepCfg& step) {
    Node* const button = inventoryItemCallback ? inventoryItemCallback() : nullptr;
    const MergeItemData* const item = current::page().getGuideInventoryItem();
    if (!button || !item) return false;
    step.setBeganTilePos(MergeTilePos::create(item->getRow(), item->getCol()));
    light(tileRect(item->getRow(), item->getCol()).united(getNodeRect(button)), true);
    showHandSpriteAt(tilePosition(item->getRow(), item->getCol()), middleOf(button));
    return true;
}

bool MergeGuideLayer::showNewItem(MergeGuideStepCfg& step) {
    const MergeItemData* const item = current::page().getSelectedItem();
    if (!item) return false;
    const int row = item->getRow(), col = item->getCol();
    light(tileRect(row, col), true);
    step.setBeganTilePos(MergeTilePos::create(row, col));
    step.setEndedTilePos(MergeTilePos::create(row, col));
    const float rows = (row <= kLastUpperRow ? kUpperRows : kLowerRows) - row;
    step.setGuidePositionY(kDesignScale * tileSize_ * rows);
    return true;
}

// --- The bubble ---

void MergeGuideLayer::showInfo(const MergeGuideStepCfg& step) {
    if (!step.isShowGuideInfo() || step.isGuideTaskAlertButton()) {
        isInfoShown_ = false;
        info_->stopAllActions();
        info_->setOpacity(0);
        info_->setScale(0);
        return;
    }
    info_->updateContent(text(step.getGuideContentKey(), kMergeTextFile), false);
    info_->setPosition(keepClear(clampGuideInfoPosition(infoPositionOf(step))));
    showGuideInfoNode();
}

Vec2 MergeGuideLayer::infoPositionOf(const MergeGuideStepCfg& step) const {
    const float offset = design(step.hasGuidePositionY() ? step.getGuidePositionY() : kInfoHeight) * scale_;
    const bool isBesidePanel =
        step.isGuideItemInfoPanel() || step.isGuideCookButton() || step.isGuideSpeedUpCook();
    const Node* const panel = isBesidePanel && itemInfoPanelCallback ? itemInfoPanelCallback() : nullptr;
    std::vector<Rect> beside = lit_;
    if (panel) beside = {getNodeRect(panel)};
    if (beside.empty()) return infoPosition_ + Vec2{0, offset};
    Rect all = beside.front();
    for (const Rect& rect : beside) all = all.united(rect);
    return {infoPosition_.x, (offset >= 0 ? all.maxY() : all.minY()) + offset};
}

// As a whole on the screen, clear of cut-outs.
Vec2 MergeGuideLayer::clampGuideInfoPosition(Vec2 position) const {
    const auto within = [](float middle, float length, float low, float high) {
        if (length > high - low) return (low + high) / 2;
        return std::clamp(middle, low + length / 2, high - length / 2);
    };
    const Size screen = getContentSize(), size = info_->getContentSize() * scale_;
    return {within(position.x, size.width, 0, screen.width),
            within(position.y, size.height, CommonUtil::getSafeBottomEdge(),
                   screen.height - CommonUtil::getSafeTopEdge())};
}

// The bubble never hides what it speaks of: it moves above it, or below when there is no room.
Vec2 MergeGuideLayer::keepClear(Vec2 position) const {
    const float half = design(kInfoSeen) * scale_ / 2, width = getContentSize().width;
    const Rect bubble(0, position.y - half, width, 2 * half);
    if (std::ranges::none_of(lit_, [&](const Rect& rect) { return rect.intersects(bubble); }))
        return position;
    Rect all = lit_.front();
    for (const Rect& rect : lit_) all = all.united(rect);
    const float above = all.maxY() + half, below = all.minY() - half;
    const bool hasRoom = above + half <= getContentSize().height - CommonUtil::getSafeTopEdge();
    return {position.x, hasRoom ? above : below};
}

// --- Places ---

void MergeGuideLayer::light(const Rect& rect, bool isHole) {
    if (isHole) addMaskRectAt(rect);
    lit_.push_back(rect);
}

Vec2 MergeGuideLayer::tilePosition(int row, int col) const {
    return tilePositionCallback ? tilePositionCallback(row, col) : Vec2{};
}

Rect MergeGuideLayer::tileRect(int row, int col) const {
    return {tilePosition(row, col) - Vec2{tileSize_, tileSize_} / 2, {tileSize_, tileSize_}};
}

Rect MergeGuideLayer::getNodeRect(const Node* node) const {
    const Transform toOverlay = getWorldToNodeTransform() * node->getNodeToWorldTransform();
    const Vec2 corner = toOverlay.apply(Vec2{}), opposite = toOverlay.apply(node->getContentSize().corner());
    return Rect(corner, {}).united(Rect(opposite, {}));
}

Vec2 MergeGuideLayer::middleOf(const Node* node) const {
    const Rect rect = getNodeRect(node);
    return {rect.midX(), rect.midY()};
}

// --- What the player does ---

bool MergeGuideLayer::canTouchEndedAtInventory() const {
    const MergeGuideStepCfg* const step = guide_->currentStepCfg();
    return step && step->isGuideBoardFull();
}

void MergeGuideLayer::endGuideOf(const void* find) {
    if (lifted(find)) endGuide();
}

void MergeGuideLayer::endGuideOneOf(std::initializer_list<MergeGuideID> guides) {
    if (std::ranges::count(guides, guide_->getGuideID())) endGuide();
}

void MergeGuideLayer::endGuideAt(bool (MergeGuideStepCfg::*isStep)() const) {
    const MergeGuideStepCfg* const step = guide_->currentStepCfg();
    if (step && (step->*isStep)()) endGuide();
}

void MergeGuideLayer::didClickOrderItemNode() { endGuideAt(&MergeGuideStepCfg::isGuideOrderItemNode); }
void MergeGuideLayer::didCookwareCookDone() { endGuideAt(&MergeGuideStepCfg::isGuideSpeedUpCook); }
void MergeGuideLayer::didProduceCoolDownFinished() { endGuideAt(&MergeGuideStepCfg::isGuideSkipCoolDown); }

void MergeGuideLayer::didClickEnergyBoostItem() {
    if (lifted(&maskEnergyBoostItemCallback)) showNextGuideStep();
}

// A guide that lifts the item bar only speaks of it: a tap on its buttons goes on like any other.
bool MergeGuideLayer::letsTouch(const Node& control) const {
    const Node* const bar = getMaskItemInfoPanel();
    if (!bar) return true;
    for (const Node* node = &control; node; node = node->getParent())
        if (node == bar) return false;
    return true;
}

void MergeGuideLayer::onTouchEnded(Touch*, Event*) {
    endGuideAt(&MergeGuideStepCfg::isGuideItemInfoPanel);
    endGuideAt(&MergeGuideStepCfg::isGuideItemInfoAlert);
}

// --- The end ---

void MergeGuideLayer::leave(bool isLearnt) {
    if (std::exchange(isEnded_, true)) return;
    isLearnt_ = isLearnt;
    const Ptr<MergeGuideLayer> held = this;
    clearStep();
    fadeOutShadowLayer();
    moveOutGuideInfoNode();
    menu_->setEnabled(false);
    tell(endGuideCallback, guide_->getGuideID());
}
