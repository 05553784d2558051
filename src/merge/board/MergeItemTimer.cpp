#include "merge/board/MergeItemTimer.h"

#include "data/merge/MergeItemBox.h"
#include "data/merge/MergeItemData.h"

namespace {

using Kind = MergeItemTimer::Kind;

Kind neededBy(MergeItemData& item) {
    if (item.isItemBubble()) return Kind::Bubble;
    if (item.isLocked()) return Kind::None;
    if (item.isItemProduce()) return item.isProduceEmpty() ? Kind::Clock : Kind::None;
    if (MergeItemBox* const box = item.getBoxData()) return box->isUnlocking() ? Kind::Clock : Kind::None;
    return item.isCooking() ? Kind::Cooking : Kind::None;
}

}  // namespace

void MergeItemTimer::start(MergeItemData& item) {
    kind_ = neededBy(item);
    isHeld_ = false;
}

// A cook that was stopped has no end.
bool MergeItemTimer::isOver(MergeItemData& item) const {
    switch (kind_) {
        case Kind::None: break;
        case Kind::Bubble: return item.isItemBubble() && item.getRemainSeconds() <= 0;
        case Kind::Clock: return neededBy(item) != Kind::Clock;
        case Kind::Cooking: return item.isCookDone();
    }
    return false;
}
