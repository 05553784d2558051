#pragma once

#include <optional>

#include "liveops/sales/EndlessSaleBaseAlert.h"
#include "ui/Look.h"

// What makes the windows and buttons of the endless sale different; what a theme doesn't say is as in most.
// Lengths are design units.
struct EndlessSaleBaseAlert::Theme {
    struct Timer {
        enum Style { Badge, Panel, Plain } style = Badge;
        int badge = 0;  // number of its frame
        engine::Vec2 at{310, 2910};
        float clockX = 25;
        float fontSize = 56;
        uint32_t color = 0xffffffff, outline = 0;  // 0: none
        float width = 245;
        engine::Vec2 textAt{210, 0};
    };
    struct Cells {
        float buttonWidth = 520, buttonY = 0, buttonScale = 1;
        float rewardY = 0;
        bool hasLockedPicture = false;
    };

    EndlessSaleID id;
    int steps = 3;  // shown at once
    int pictures;   // number of its pictures, also on the button
    int closeButton = 1;
    engine::Vec2 closeAt{1500, 2900};

    float headY;
    const char* title = "EndlessSale.title";
    TextLook titleLook;
    ByLanguage titleSize, titleY;
    float titleWidth;
    float archRadius = 0;  // of a bent title
    int archDirection = 0;

    ByLanguage infoY;
    TextLook infoLook{.size = 74};
    float bodyY = 1140;  // behind six steps

    Timer timer;
    float firstRowY, rowStep = 700;
    Cells cells;

    std::optional<_TimerOptions> buttonTimer{};  // none: the usual look
    float buttonTimerY = 72;

    static const Theme* find(EndlessSaleID id);  // null for an unknown one
};
