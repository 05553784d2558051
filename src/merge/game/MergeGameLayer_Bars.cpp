// The bars: buttons and counters.

#include <algorithm>

#include "data/Current.h"
#include "merge/game/MergeGameLayer.h"
#include "merge/game/MergeGuideLayer.h"
#include "merge/game/MergeTopPanel.h"
#include "merge/inventory/MergeInventoryAlert.h"
#include "merge/inventory/MergeInventoryItem.h"
#include "merge/orders/MergeOrderLayer.h"
#include "merge/orders/MergeTargetAlert.h"
#include "ui/NodeUtil.h"

using namespace engine;

namespace {

constexpr float kButtonX = 135, kFarthestButtonX = 200, kButtonRise = 20;

}  // namespace

// --- Bars ---

void MergeGameLayer::createTopUIItems() {
    MergeTopPanel* const bar = MergeTopPanel::create(getFitScale());
    setTopBar(bar);
    bar->setChefHatCallback(onClick([this, bar] {
        bar->getChefHatMenuItem()->hiddenReminder();
        show(MergeTargetAlert::create());
    }));
    bar->addMenuItem(energyBoost_.createEnergyBoostItem());
}

void MergeGameLayer::createBottomUIItems() {
    const Size size = bottomPanel_->getContentSize();
    const float x = design(std::min(kButtonX / getFitScale(), kFarthestButtonX));
    const float y = size.height / 2 + design(kButtonRise) / getFitScale();
    MenuItemSpriteExt* const back = MenuItemSpriteExt::create(
        "MergeGameLayer/button_map.png", onClick([this] { leaveForRestaurant(false); }), {});
    back->setAnchorPoint(anchor::middle);
    back->setPosition(size.width - x, y);
    bottomPanel_->addMenuItem(back);

    inventory_ = MergeInventoryItem::create(onClick([this] { inventoryAction(); }));
    inventory_->setAnchorPoint(anchor::middle);
    inventory_->setPosition(x, y);
    bottomPanel_->addMenuItem(inventory_);
}

// --- The inventory's button ---

void MergeGameLayer::inventoryAction() {
    MergeGuideID nextGuide = kGuideNone;
    if (MergeGuideLayer* const guide = getGuideLayer()) {
        if (!guide->getMaskInventoryItem()) return;
        if (guide->getGuideData()->getGuideID() == kGuideInventory) nextGuide = kGuideInventoryWindow;
        guide->didClickInventoryItem();
    }
    show(MergeInventoryAlert::create(nextGuide), [this] { board_->popItemFromInventory(); });
}

Rect MergeGameLayer::onGetInventoryRect() {
    return {inventory_->convertToWorldSpace({}), inventory_->getContentSize() * bottomPanel_->getFitScale()};
}

void MergeGameLayer::onPushItemToInventory() {
    if (getGuideLayer()) getGuideLayer()->didPushItemToInventory();
}

void MergeGameLayer::onShowInventoryHint() { inventory_->showHintAnimation(); }
void MergeGameLayer::onHiddenInventoryHint() { inventory_->hiddenHintAnimation(); }

Vec2 MergeGameLayer::getInventoryPosition() const {
    return convertToNodeSpace(NodeUtil::convertToWorldSpace(inventory_));
}

Vec2 MergeGameLayer::getCollectMergeItemPosition() const {
    return convertToNodeSpace(strip_->getLiveOpsPanelsPostion(kPanelTempInventory));
}

// --- The counters ---

bool MergeGameLayer::needsCookingBoosts() const {
    const MergeItemNode* const selected = board_ ? board_->getSelectedNode() : nullptr;
    return selected && selected->getItemData()->isCooking() && current::cookingBoost().getPoints() > 0;
}
