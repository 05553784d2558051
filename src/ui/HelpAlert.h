#pragma once

#include <array>
#include <string>

#include "ui/StagedAlert.h"

// What a how-to-play page says and where. Heights are design units from the middle of the page, those of
// texts and the offsets of pictures from the middle of their tip.
struct _HelpAlertOptions {
    struct Tip {
        std::string text{}, image{};
        engine::Vec2 imageOffset{};
        float y = 0, textY = -265;
    };
    std::string title = text("HowToPlay.title"), subtitle{};
    float titleY = 1100, subtitleY = 1000;
    std::array<Tip, 3> tips{{{.y = 600}, {.y = -140}, {.y = -880}}};
    std::array<float, 2> arrowY{190, -550};
    float tapY = -1350;
    TextLook subtitleLook = kText, tipLook = kText, tapLook = kText.sized(80);
    engine::Size subtitleFit{1300, 300}, tipFit{1300};

    static constexpr TextLook kText{
        .size = 70, .outline = 0xd65528ff, .outlineWidth = 2, .shadow = 0xc65730ff, .shadowOffset = {0, -2}};
};

// The how-to-play page of a live event: three tips from top to bottom with arrows between them.
class HelpAlert : public StagedAlert {
public:
    static HelpAlert* create(const _HelpAlertOptions& options) { return createAlert<HelpAlert>(options); }
    explicit HelpAlert(_HelpAlertOptions options) : StagedAlert(3000), options_(std::move(options)) {}

    bool createView() override;

private:
    void stageHelpTip(int index, float gap);
    void stageArrow(int index);

    const _HelpAlertOptions options_;
};
