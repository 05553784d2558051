/*
 * Shows a long list with few cells by reusing them while it scrolls. setListView fixes the lanes
 * and lines, makes the cells, sizes the scroll area and fills the cells once by force; after that,
 * each reported scroll runs refreshCells without force. Entry i belongs to cell i % count, so
 * cells whose entries stay in range keep their data.
 */
#include "ui/TDListView.h"

#include <algorithm>

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kSpareLines = 2;

int linesIn(float length, float item) { return item > 0 ? static_cast<int>(length / item) : 0; }

}  // namespace

// --- Entries ---

TDListItemNode* TDListItemData::createItemNode() { return TDListItemNode::create(this); }

TDListItemNode* TDListItemNode::create(TDListItemData* data) {
    return createWith<TDListItemNode>([&](TDListItemNode& node) {
        node.data_ = data;
        return node.initNode();
    });
}

bool TDListItemNode::initNode() {
    if (data_) setContentSize(data_->getSize());
    return true;
}

void TDListItemNode::refreshData(TDListItemData* data, bool force) {
    // Lets a scroll pass over cells whose entry stays the same.
    if (data == data_ && !force) return;
    data_ = data;
    refreshNode();
}

// --- List ---

TDListView* TDListView::create(Size view, Size item, float margin) {
    return createWith<TDListView>([&](TDListView& list) {
        list.item_ = item;
        list.margin_ = margin;
        return list.init(view, view);
    });
}

void TDListView::setDirection(Direction direction) {
    TDScrollLayer::setDirection(direction == kDirectionHorizontal ? direction : kDirectionVertical);
    const Size view = getBoundSize();
    const int across = linesIn(view.width, item_.width), down = linesIn(view.height, item_.height);
    lanes_ = std::max(isHorizontal() ? down : across, 1);
    lines_ = std::max(isHorizontal() ? across : down, 1) + kSpareLines;
}

void TDListView::setListView(const Vector<TDListItemData*>& entries, Direction direction) {
    setDirection(direction);
    entries_ = entries;
    createCells();
    // Rounds up: 10 entries in 3 lanes need (10 + 2) / 3 = 4 lines.
    const int lines = (entries_.size() + lanes_ - 1) / lanes_;
    const Size view = getBoundSize();
    const float length = margin_ + lines * (isHorizontal() ? item_.width : item_.height);
    const float shown = std::max(length, isHorizontal() ? view.width : view.height);
    setScrollSize(isHorizontal() ? Size{shown, view.height} : Size{view.width, shown});
    // y grows upwards, so a vertical list with a view of 500 and a content of 800 shows its top at
    // offset -300.
    setContentOffset({0, isHorizontal() ? 0 : view.height - shown}, false);
    length < shown ? disableTouch() : enableTouch();
    refreshCells(true);
}

void TDListView::createCells() {
    const int wanted = std::min(lanes_ * lines_, entries_.size());
    while (cells_.size() > wanted) {
        cells_.last()->removeFromParent();
        cells_.removeLast();
    }
    while (cells_.size() < wanted) {
        // The cell later shows other entries too, so the entries of a list need cells of a
        // compatible kind.
        TDListItemNode* const cell = entries_[cells_.size()]->createItemNode();
        cells_.append(cell);
        addChild(cell);
    }
}

int TDListView::firstInView() const {
    const Vec2 offset = getContentOffset();
    const float scrolled =
        isHorizontal() ? -offset.x : offset.y + getScrollSize().height - getBoundSize().height;
    const int line = static_cast<int>((scrolled - margin_) / (isHorizontal() ? item_.width : item_.height));
    const int last = entries_.size() - cells_.size();
    // Rounding the limit up to a whole line keeps the end reachable: 31 entries, 21 cells and 3
    // lanes give last = 10 and a limit of 12. A limit of 9 would stop at entry 29.
    return std::clamp(line * lanes_, 0, (last + lanes_ - 1) / lanes_ * lanes_);
}

Vec2 TDListView::placeOf(int index) const {
    const auto line = static_cast<float>(index / lanes_), lane = static_cast<float>(index % lanes_);
    const float top = getScrollSize().height - item_.height;
    if (isHorizontal()) return {margin_ + line * item_.width, top - lane * item_.height};
    return {lane * item_.width, top - margin_ - line * item_.height};
}

void TDListView::refreshCells(bool force) {
    const int first = firstInView(), count = cells_.size();
    for (int i = first; i < first + count && i < entries_.size(); ++i) {
        TDListItemNode* const cell = cells_[i % count];
        cell->setPosition(placeOf(i));
        cell->refreshData(entries_[i], force);
    }
}
