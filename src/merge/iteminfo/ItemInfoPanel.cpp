#include "merge/iteminfo/ItemInfoPanel.h"

#include "ui/Look.h"

ItemInfoPanel::ItemInfoPanel(MergeTilePageData* page) : page_(page) {
    setContentSize(design(engine::Size{1100, 300}));
}

void ItemInfoPanel::updatePanel(MergeItemNode* node) {
    node_ = node;
    reload();
}

void ItemInfoPanel::reload() {}
void ItemInfoPanel::setEnabled(bool enabled) {}

MenuItemSpriteExt* ItemInfoPanel::getSkipButton() const { return nullptr; }
MenuItemSpriteExt* ItemInfoPanel::getSkipCoolDownButton() const { return nullptr; }
void ItemInfoPanel::restoreSkipButton() {}
void ItemInfoPanel::restoreSkipCoolDownButton() {}
bool ItemInfoPanel::canGuideCookIngredients() const { return false; }
bool ItemInfoPanel::canGuideSpeedUpCook() const { return false; }
bool ItemInfoPanel::canGuideSkipCoolDown() const { return false; }

void ItemInfoPanel::onUpdateVideoAdStatus() {}
bool ItemInfoPanel::onVideoAdDidCompleted() { return false; }
