#pragma once

#include "liveops/sales/EndlessSaleBaseAlert.h"
#include "ui/Look.h"

// What makes the windows of the endless sale different. Lengths are design units.
struct EndlessSaleBaseAlert::Theme {
    struct Timer {
        enum Style { Badge, Panel, Plain } style = Badge;
        int badge = 0;  // number of its frame
        engine::Vec2 at{310, 2910};
        float clockX = 35;
        _TimerOptions text{};  // the width is in design units here
        engine::Vec2 textAt{};
    };
    struct Cells {
        float buttonWidth, buttonY, buttonScale, spacing, rewardY, rewardWidth;
        bool hasLockedPicture;
    };

    EndlessSaleID id;
    int steps;     // shown at once
    int pictures;  // number of its pictures
    int closeButton;
    engine::Vec2 closeAt;

    float headY;
    const char* title;
    TextLook titleLook;
    ByLanguage titleSize, titleY;
    float titleWidth;
    float archRadius = 0;  // of a bent title
    int archDirection = 0;

    ByLanguage infoY;
    TextLook infoLook;
    float bodyY = 0;  // of six steps

    Timer timer;
    float firstRowY, rowStep;
    Cells cells;

    static const Theme* find(EndlessSaleID id);  // null for an unknown one
};
