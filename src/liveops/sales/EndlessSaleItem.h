#pragma once

#include "framework/sprite/TDSpriteFrameManager.h"
#include "main/MainMenuItem.h"

// The button of the endless sale, in the colours of its theme.
class EndlessSaleItem : public MainMenuItem {
public:
    static EndlessSaleItem* create();  // null when the running sale has no theme

private:
    tandrel2d::TDSpriteFrameLoader sheet_;
};
