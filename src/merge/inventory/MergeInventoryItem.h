#pragma once

#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/MenuItemSpriteExt.h"
#include "ui/UISpineAnimation.h"

// The button of the inventory, with "3|6". It glows while an item is dragged over it.
class MergeInventoryItem : public MenuItemSpriteExt {
public:
    static MergeInventoryItem* create(const Callback& callback);

    void updateCapacity();
    void showHintAnimation();
    void hiddenHintAnimation();

    // A pulse that calls for a tap.
    void showItemHintAnimation();
    void hiddenItemHintAnimation();

private:
    engine::Ptr<tandrel2d::TDLabelSpriteFrame> counter_;
    engine::Ptr<UISpineAnimation> glow_;  // null until it is first shown
    bool isGlowing_ = false;
};
