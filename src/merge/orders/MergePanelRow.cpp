/*
 * Places the side panels from left to right in the order of kKinds and works out where the things
 * beside them must move. show() and sizeDidChange() mark a change; layOut() then moves the shown
 * panels and records the left edge of each kind in edges_. follow() compares those recorded edges
 * with the ones that the present visibility gives, so it has to be asked between a change and the
 * layout that absorbs it.
 */
#include "merge/orders/MergePanelRow.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "common/Design.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "ui/Look.h"

using namespace engine;

namespace {

constexpr float kGlide = 0.3f;
constexpr int kGlideTag = 7103;
constexpr float kRounding = 1;  // less than a point is no cut
constexpr float kEventY = 5, kGapInColumn = 15;

// A kind's rank is the address of its row in kKinds, so reordering the rows reorders the panels. A
// type that is not listed falls to the last row. edges_ needs room for as many floats as there are
// rows.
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

const Kind* kindOf(MergeLiveOpsPanelType type) {
    const Kind* const found = std::ranges::find(kKinds, type, &Kind::type);
    return found == std::end(kKinds) ? std::prev(found) : found;
}
const Kind* kindOf(const MergeLiveOpsPanel* panel) { return kindOf(panel->getPanelType()); }

}  // namespace

void glideTo(Node* node, Vec2 place, bool isSeen) {
    // An earlier glide would go on pulling the node to its old place, even after a direct
    // setPosition().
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
        if (kindOf(panel) >= kindOf(type)) break;
        // The restaurant's panel adds no width while it stands above the waiting items, so both
        // begin at the same x.
        if (panel->isVisible() && !standsAbove(panel)) x += panel->getContentSize().width;
    }
    return x;
}

// Hidden kinds share their edge with the next one, and upper_bound passes over such ties. Say the
// season pass is 100 wide and the building 200, with nothing else shown: a point at 150 is held by
// the building, 50 in. If the season pass goes, the point moves to 50. If the building goes
// instead, 150 is cut back to 100, where the next kind now begins.
float MergePanelRow::follow(float x) const {
    const int next = std::ranges::upper_bound(edges_, x + kRounding) - edges_.begin();
    const int main = kindOf(kPanelBuilding) - kKinds;
    // Whoever sees the first panel beside the customers also sees one that comes before it.
    const int held = std::abs(x - edges_[main]) < kRounding ? main : std::max(next - 1, 0);
    const float place = getLeftEdge(kKinds[held].type) + x - edges_[held];
    return next < std::ssize(edges_) ? std::min(place, getLeftEdge(kKinds[next].type)) : place;
}

void MergePanelRow::layOut(bool isSeen) {
    const auto place = [&](MergeLiveOpsPanel* panel, Vec2 at) {
        const bool isNew = new_.contains(panel);
        // A new panel has no old place to glide from, so it takes its place at once and fades in.
        glideTo(panel, at, isSeen && !isNew);
        if (isSeen && isNew) {
            panel->setOpacity(0);
            panel->runAction(FadeTo::in(kGlide));
        }
    };
    for (MergeLiveOpsPanel* const panel : panels_) {
        // The panel on top is placed together with the one below, whose height it needs.
        if (!panel->isVisible() || standsAbove(panel)) continue;
        const Size size = panel->getContentSize();
        const float x = getLeftEdge(panel->getPanelType()) + size.width / 2;
        place(panel, {x, design(kindOf(panel)->y)});
        if (panel->getPanelType() == kPanelTempInventory && isShown(kPanelBuilding))
            place(get(kPanelBuilding), {x, size.height + design(kGapInColumn)});
    }
    std::ranges::transform(kKinds, edges_.begin(),
                           [this](const Kind& kind) { return getLeftEdge(kind.type); });
    new_.clear();
    hasChanged_ = false;
}
