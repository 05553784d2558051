/*
 * Gives a strip button its type and size, and starts the countdown if there is a label; the label
 * asks the virtual getRemainSeconds(), so subclasses supply the time.
 */
#include "merge/orders/MergeLiveOpsPanel.h"

#include "common/Design.h"
#include "ui/NodeUtil.h"

using namespace engine;

bool MergeLiveOpsPanel::initPanel(MergeLiveOpsPanelType type, Size size, const Callback& callback) {
    type_ = type;
    if (!initWithCallback(callback)) return false;
    setContentSize(design(size));
    return true;
}

Vec2 MergeLiveOpsPanel::getCollectPosition() const { return NodeUtil::convertToWorldSpace(this); }

void MergeLiveOpsPanel::scheduleUpdateTime() {
    if (timerLabel_) timerLabel_->countDown([this] { return getRemainSeconds(); });
}
