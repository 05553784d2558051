/*
 * Shows a list of rows on a scroll layer and keeps cells only for rows in view. A reload asks the
 * data source for the count and heights, sizes the content and builds the cells anew; scrolling
 * leads to the same refresh, which does nothing while the range of rows stays complete and
 * unchanged. Cells that leave the view are parked before new rows are asked for, so the data
 * source can take one up again. A touch marks one cell, and its end reports that row unless a drag
 * has cleared the mark.
 */
#include "framework/view/TDTableLayer.h"

#include <algorithm>
#include <cmath>

#include "framework/value/TDNumber.h"

namespace tandrel2d {
namespace {

constexpr float kScrollSpeed = 800;  // points per second
constexpr float kShortestScroll = 0.3f, kLongestScroll = 1.5f;
constexpr float kTapDistance = 5;  // beyond it a touch scrolls and chooses nothing
constexpr int kMostParkedCells = 2;

}  // namespace

TDTableLayer::TDTableCellRowInfo* TDTableLayer::TDTableCellRowInfo::create(float start, float end) {
    return engine::createWith<TDTableCellRowInfo>([=](TDTableCellRowInfo& info) {
        info.start = start;
        info.end = end;
        return true;
    });
}

bool TDTableLayer::init(engine::Size size, TDTableLayerDataSource* dataSource) {
    if (!TDScrollLayer::init(size, size)) return false;
    setDirection(kDirectionVertical);
    dataSource_ = dataSource;
    return true;
}

void TDTableLayer::onEnter() {
    TDScrollLayer::onEnter();
    reloadData();
}

void TDTableLayer::setRowHeight(float height) {
    // visibleRows() divides by this height, so it must stay above 0.
    rowHeight_ = height > 0 ? height : 1;
    if (getParent()) reloadData();
}

// --- Rows ---

void TDTableLayer::reloadData() {
    // Taken before the content changes its size, since topOffset() depends on it. With content of
    // 1000, a view of 400 and a position of -500 this is -500 + 600 = 100.
    const float fromTop = rowCount_ > 0 ? container->getPositionY() - topOffset() : 0;
    rowCount_ = dataSource_ ? dataSource_->tableLayerNumberOfRows(this) : 0;
    // Empty means that the rows share one height, so old ends must not survive a reload.
    rowEnds_.clear();
    float height = rowHeight_ * rowCount_;
    // Without a row nobody is asked for its height.
    if (rowCount_ > 0 && dataSource_->tableLayerHeightForRow(this, 0) >= 0) {
        height = 0;
        // Running sums: heights of 30, 50 and 20 give the ends 30, 80 and 100.
        for (int row = 0; row < rowCount_; ++row)
            rowEnds_.push_back(height += dataSource_->tableLayerHeightForRow(this, row));
    }
    const float footer = dataSource_ ? dataSource_->tableLayerHeightForFooter() : 0;
    if (!TDNumber::isFloatEqual(footer, 0)) height += footer;
    // One point more than the view, so that even a short table follows the finger.
    container->setContentSize({boundSize.width, std::max(height, boundSize.height + 1)});

    // If the content shrinks to 450 in a view of 400, a distance of 100 gives -50 + 100 = 50, held
    // at 0, the end of the list.
    const float offset = std::clamp(topOffset() + fromTop, topOffset(), 0.0f);
    shiftContentOffset({0, offset - container->getPositionY()});
    refreshVisibleCells(true);
}

float TDTableLayer::topOffset() const { return boundSize.height - container->getContentSize().height; }

float TDTableLayer::rowStart(int row) const {
    if (!hasOwnHeights()) return rowHeight_ * row;
    return row == 0 ? 0 : rowEnds_[row - 1];
}

float TDTableLayer::rowEnd(int row) const { return hasOwnHeights() ? rowEnds_[row] : rowHeight_ * (row + 1); }

// A row that only touches the view's lower edge counts.
TDTableLayer::Range TDTableLayer::visibleRows() const {
    // Both are measured from the content's top.
    const float bottom = container->getContentSize().height + container->getPositionY();
    // Content of 1000 at -500 in a view of 400 shows 100 to 500: with rows of 44 these are rows 2
    // to 11.
    const float top = bottom - boundSize.height;
    int first = 0;
    if (hasOwnHeights()) {
        if (top > 0)
            while (first < rowCount_ && !(rowStart(first) <= top && rowEnd(first) >= top)) ++first;
    } else {
        first = std::max(static_cast<int>(top / rowHeight_), 0);
    }
    // Starts before first, so that a table without rows yields an empty range.
    int last = first - 1;
    while (last + 1 < rowCount_ && rowStart(last + 1) <= bottom) ++last;
    return {first, last};
}

engine::Vector<TDTableLayer::TDTableCellRowInfo*> TDTableLayer::getVisibleCellRowInfo() {
    engine::Vector<TDTableCellRowInfo*> rows;
    const Range visible = visibleRows();
    for (int row = visible.first; row <= visible.last; ++row) {
        TDTableCellRowInfo* info = TDTableCellRowInfo::create(rowStart(row), rowEnd(row));
        info->row = row;
        rows.append(info);
    }
    return rows;
}

void TDTableLayer::scrollRowToTop(int row, bool animated) {
    // A table that has not entered a scene may not have loaded its rows yet.
    if (rowCount_ == 0) reloadData();
    const float rowTop = rowCount_ == 0 ? 0 : rowStart(std::clamp(row, 0, rowCount_ - 1));
    // Rows near the end cannot reach the top; the clamp below stops them at the highest offset.
    const float wanted = rowTop + boundSize.height - container->getContentSize().height;
    const float target = std::clamp(wanted, std::min(minOffsetY(), maxOffsetY()), maxOffsetY());
    const float way = std::abs(container->getPositionY() - target);
    if (TDNumber::isFloatEqual(way, 0)) return;
    setContentOffset({0, target},
                     animated ? std::clamp(way / kScrollSpeed, kShortestScroll, kLongestScroll) : 0.0f);
    refreshVisibleCells(false);
}

// --- Cells ---

void TDTableLayer::refreshVisibleCells(bool reset) {
    const Range rows = visibleRows();
    // A row whose cell was null keeps this false, so it is asked for again at the next refresh.
    const bool whole = cells_.size() == rows.last - rows.first + 1;
    if (!reset && whole && rows == shown_) return;
    shown_ = rows;
    parkCells(rows, reset);
    if (reset) parked_.clear();  // the old cells may have been made for other data
    for (int row = rows.first; row <= rows.last; ++row)
        if (!cells_.contains(row)) showRow(row);
    while (parked_.size() > kMostParkedCells) parked_.removeAt(0);
}

// Takes the cells of other rows from the content. They may come back, and want their buttons' listeners then.
void TDTableLayer::parkCells(const Range& rows, bool all) {
    const auto leaves = [&](int row) { return all || !rows.contains(row); };
    for (const auto& [row, cell] : cells_)
        if (leaves(row)) parked_.append(cell);
    for (int i = 0; i < parked_.size(); ++i) parked_[i]->removeFromParent(false);
    // Erased only now, because the loop above still walks the map.
    cells_.eraseIf([&](int row, TDTableLayerCell*) { return leaves(row); });
}

void TDTableLayer::showRow(int row) {
    const engine::Ptr<TDTableLayerCell> cell =
        dataSource_ ? dataSource_->tableLayerCellForRow(this, row) : nullptr;
    if (!cell) return;
    // Positions count upwards from the content's bottom, rows downwards from its top: in content
    // of 1000 a row ending at 132 lies at 868.
    cell->setPosition(0, container->getContentSize().height - rowEnd(row));
    cell->setContentSize({boundSize.width, std::abs(rowEnd(row) - rowStart(row))});
    addChild(cell);
    cells_.insert(row, cell);
}

TDTableLayerCell* TDTableLayer::dequeueReusableCellWithIdentifier(const std::string& identifier) {
    for (int i = 0; i < parked_.size(); ++i) {
        if (parked_[i]->getReuseIdentifier() != identifier) continue;
        const engine::Ptr<TDTableLayerCell> cell = parked_[i];
        parked_.removeAt(i);
        return engine::pooled(cell);
    }
    return nullptr;
}

// --- Touches ---

bool TDTableLayer::onTouchBegan(engine::Touch* touch, engine::Event* event) {
    if (!TDScrollLayer::onTouchBegan(touch, event)) return false;
    for (const auto& [row, cell] : cells_) {
        if (!cell->isHit(touch)) continue;
        releaseTouchedCell();  // another finger's
        touchedRow_ = row;
        // A cell that was selected before the touch stays so after it.
        touchedCellWasSelected_ = cell->getIsSelected();
        cell->setSelected(true, true);
        break;
    }
    return true;
}

void TDTableLayer::onTouchMoved(engine::Touch* touch, engine::Event* event) {
    // Measured from the start of the touch, so a slow drag counts too; coming back does not
    // restore the choice.
    if (std::abs(touch->getStartLocation().y - touch->getLocation().y) > kTapDistance) releaseTouchedCell();
    TDScrollLayer::onTouchMoved(touch, event);
}

void TDTableLayer::onTouchEnded(engine::Touch* touch, engine::Event* event) {
    // Told before the release, which forgets the row.
    if (touchedRow_ >= 0 && delegate_) delegate_->tableLayerDidSelectRow(this, touchedRow_);
    TDTableLayer::onTouchCancelled(touch, event);
}

void TDTableLayer::onTouchCancelled(engine::Touch* touch, engine::Event* event) {
    releaseTouchedCell();
    TDScrollLayer::onTouchEnded(touch, event);
}

void TDTableLayer::letGo() {
    releaseTouchedCell();
    TDScrollLayer::letGo();
}

void TDTableLayer::releaseTouchedCell() {
    const int row = std::exchange(touchedRow_, -1);
    if (row < 0 || touchedCellWasSelected_) return;
    // Looked up by row, as the cell may have left the view since the touch began.
    if (TDTableLayerCell* cell = cellForRow(row)) cell->setSelected(false, true);
}

}  // namespace tandrel2d
