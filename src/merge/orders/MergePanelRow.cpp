#include "merge/orders/MergePanelRow.h"

#include <algorithm>
#include <iterator>

#include "common/Design.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "ui/Look.h"

using namespace engine;

namespace {

constexpr float kGlide = 0.3f;
constexpr int kGlideTag = 7103;
constexpr float kEventY = 5, kGapInColumn = 15;

struct Kind {
    MergeLiveOpsPanelType type;
    float y;
    int zOrder;
};
// From the left.
constexpr Kind kKinds[] = {
    {kPanelSeasonPass, kEventY, 0},  {kPanelMission, kEventY, 0},     {kPanelMiniMerge, kEventY, 0},
    {kPanelPinataParty, kEventY, 0}, {kPanelLeaderboard, kEventY, 0}, {kPanelBuilding, 0, 3},
    {kPanelTempInventory, 0, 2},     {kPanelFlambeMode, 0, 1},        {kPanelNone, 0, 0},
};

const Kind* kindOf(const MergeLiveOpsPanel* panel) {
    const Kind* const found = std::ranges::find(kKinds, panel->getPanelType(), &Kind::type);
    return found == std::end(kKinds) ? std::prev(found) : found;
}

}  // namespace

void glideTo(Node* node, Vec2 place, bool isSeen) {
    node->stopActionByTag(kGlideTag);
    if (!isSeen) return node->setPosition(place);
    if (node->getPosition() == place) return;
    Action* const glide = Ease::create(MoveTo::create(kGlide, place), ease::sineOut);
    glide->setTag(kGlideTag);
    node->runAction(glide);
}

void MergePanelRow::add(MergeLiveOpsPanel* panel) {
    panel->setVisible(false);
    panel->setAnchorPoint(anchor::bottom);
    menu_->addChild(panel, kindOf(panel)->zOrder);
    panels_.append(panel);
    panels_.sort([](const auto* a, const auto* b) { return kindOf(a) < kindOf(b); });
}

MergeLiveOpsPanel* MergePanelRow::get(MergeLiveOpsPanelType type) const {
    for (MergeLiveOpsPanel* const panel : panels_)
        if (panel->getPanelType() == type) return panel;
    return nullptr;
}

bool MergePanelRow::isShown(MergeLiveOpsPanelType type) const {
    const MergeLiveOpsPanel* const panel = get(type);
    return panel && panel->isVisible();
}

bool MergePanelRow::show(MergeLiveOpsPanelType type, bool isShown) {
    MergeLiveOpsPanel* const panel = get(type);
    if (!panel || panel->isVisible() == isShown) return false;
    panel->setVisible(isShown);
    if (isShown) new_.append(panel);
    return hasChanged_ = true;
}

bool MergePanelRow::standsAbove(const MergeLiveOpsPanel* panel) const {
    return panel->getPanelType() == kPanelBuilding && isShown(kPanelTempInventory);
}

float MergePanelRow::getLeftEdge(MergeLiveOpsPanelType type) const {
    float x = 0;
    for (const MergeLiveOpsPanel* const panel : panels_) {
        if (panel->getPanelType() == type) break;
        if (panel->isVisible() && !standsAbove(panel)) x += panel->getContentSize().width;
    }
    return x;
}

void MergePanelRow::layOut(bool isSeen) {
    const auto place = [&](MergeLiveOpsPanel* panel, Vec2 at) {
        const bool isNew = new_.contains(panel);
        glideTo(panel, at, isSeen && !isNew);
        if (isSeen && isNew) {
            panel->setOpacity(0);
            panel->runAction(FadeTo::in(kGlide));
        }
    };
    width_ = 0;
    for (MergeLiveOpsPanel* const panel : panels_) {
        if (!panel->isVisible() || standsAbove(panel)) continue;
        const Size size = panel->getContentSize();
        const float x = width_ + size.width / 2;
        place(panel, {x, design(kindOf(panel)->y)});
        if (panel->getPanelType() == kPanelTempInventory && isShown(kPanelBuilding))
            place(get(kPanelBuilding), {x, size.height + design(kGapInColumn)});
        width_ += size.width;
    }
    new_.clear();
    hasChanged_ = false;
}
