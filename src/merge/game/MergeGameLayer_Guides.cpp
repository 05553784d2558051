// What the board asks the guide that stands, and tells it.

#include "data/Current.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/iteminfo/ItemInfoPanel.h"

namespace {

constexpr int kServeGuideLevels = 5;

}  // namespace

void MergeGameLayer::checkOrderSubmitGuide() {
    if (current::merge().getOrderLevel() < kServeGuideLevels) guides_.check(KitchenGuides::kServed);
}

bool MergeGameLayer::canTouchBeganAt(int row, int col) {
    return !getGuideLayer() || getGuideLayer()->canTouchBeganAt(row, col);
}
bool MergeGameLayer::canTouchEndedAt(int row, int col) {
    return !getGuideLayer() || getGuideLayer()->canTouchEndedAt(row, col);
}
bool MergeGameLayer::canTouchEndedAtInventory() {
    return !getGuideLayer() || getGuideLayer()->canTouchEndedAtInventory();
}
bool MergeGameLayer::isCanCollectItem(MergeItemData* item) {
    return !getGuideLayer() || getGuideLayer()->isCanCollectItem(item);
}

void MergeGameLayer::onGuideDidMergeItem() {
    if (getGuideLayer()) getGuideLayer()->didMergeItem();
    guides_.check(KitchenGuides::kMade);
}
void MergeGameLayer::onGuideDidProduceItem() {
    if (getGuideLayer()) getGuideLayer()->didProduceItem();
}
void MergeGameLayer::onGuideDidAddIngredient() {
    if (getGuideLayer()) getGuideLayer()->didAddIngredient();
}
void MergeGameLayer::onGuideDidUseClockItem() {
    if (getGuideLayer()) getGuideLayer()->didUseClockItem();
}
void MergeGameLayer::onCheckCookDoneGuide() {
    if (getGuideLayer()) getGuideLayer()->didCookwareCookDone();
    guides_.check(KitchenGuides::kMade);
}
void MergeGameLayer::onProduceCoolDownFinished(MergeItemNode* node) {
    if (getGuideLayer() && getItemPanel()->isCurrentItemNode(node))
        getGuideLayer()->didProduceCoolDownFinished();
}
