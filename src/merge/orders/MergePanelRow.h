#pragma once

#include <array>

#include "engine/menu/Menu.h"
#include "merge/orders/MergeLiveOpsPanel.h"

// Nothing in the strip jumps: whatever stands there glides to its new place, unless it is not seen.
void glideTo(engine::Node* node, engine::Vec2 place, bool isSeen);

// The panels at the left end of the strip: holds them, ranks them by their kind, and places those that are
// shown. The panel of the restaurant stands above that of waiting items, when both are shown.
class MergePanelRow {
public:
    void setMenu(engine::Menu* menu) { menu_ = menu; }  // in which the panels stand

    void add(MergeLiveOpsPanel* panel);                        // hidden
    MergeLiveOpsPanel* get(MergeLiveOpsPanelType type) const;  // null when there is none
    bool isShown(MergeLiveOpsPanelType type) const;
    bool show(MergeLiveOpsPanelType type, bool isShown);  // answers whether that is a change
    void sizeDidChange() { hasChanged_ = true; }

    bool hasChanged() const { return hasChanged_; }  // since it was last laid out
    void layOut(bool isSeen);
    float getWidth() const { return edges_.back(); }
    // Where a kind begins once all have come to rest, shown or not; behind all for kPanelNone.
    float getLeftEdge(MergeLiveOpsPanelType type) const;
    // Where that will be which stands at x since the last layout. What has gone leaves its place to the next.
    float follow(float x) const;

private:
    bool standsAbove(const MergeLiveOpsPanel* panel) const;  // another one, in the same column

    engine::Ptr<engine::Menu> menu_;
    engine::Vector<MergeLiveOpsPanel*> panels_;         // from the left
    engine::Vector<MergeLiveOpsPanel*> new_;            // shown since the last layout
    std::array<float, kPanelLeaderboard + 1> edges_{};  // of all kinds, as last laid out
    bool hasChanged_ = false;
};
