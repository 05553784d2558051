#pragma once

#include <string>

#include "ui/LabelExt.h"
#include "ui/MenuItemSpriteExt.h"

// Buttons of offers that open one after another. Widths are design units.

class StoreFreeItem : public MenuItemSpriteExt {
public:
    static StoreFreeItem* create(const Callback& callback, float width);

    void setLocked();
    void setUnlocked();
    void setLabelPerfectWidth(float width);

private:
    engine::Ptr<LabelExt> title_;
    engine::Ptr<SpriteExt> lock_;  // null until it is first locked
};

// A price that can't be paid yet.
class StoreLockedIAPItem : public MenuItemSpriteExt {
public:
    static StoreLockedIAPItem* create(const Callback& callback, float width);

    void updatePrice(const std::string& price);

private:
    engine::Ptr<LabelExt> price_;
};
