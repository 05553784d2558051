#pragma once

#include <functional>
#include <string>

#include "engine/menu/Menu.h"
#include "ui/CommonItems.h"

// One level in the list of the season: its number between a free and a premium reward. A reward that waits
// has a button to claim it; any other one says why not when it is tapped.
class SeasonPassLevelRow {
public:
    static constexpr float kHeight = 380;
    static constexpr float kFreeX = 310, kNumberX = 690, kPremiumX = 1070;  // its columns

    // Its pieces stand in the list and in the list's menu: a button lies over the light of the row below.
    // `isReached`: as far as the list has caught up.
    SeasonPassLevelRow(engine::Node* list, engine::Menu* menu, float y, int level, bool isReached);
    SeasonPassLevelRow(const SeasonPassLevelRow&) = delete;

    std::function<void(bool isPremium)> claimCallback;
    std::function<void(const std::string& tip, const engine::Node* card)> tipCallback;

    bool isVisible() const { return number_->isVisible(); }
    void setVisible(bool visible);
    void playLevelUp();

private:
    struct Prize {
        const bool isPremium;
        const engine::Vec2 at;
        engine::Ptr<MenuItemSpriteExt> card{};
        engine::Ptr<CommonTitleItem> claim{};  // null unless it can be claimed
    };

    void addPrize(Prize& prize, engine::Menu* menu, int level, bool isReached);
    void addClaimButton(Prize& prize, engine::Menu* menu);

    engine::Ptr<engine::Node> number_;
    Prize free_, premium_;
};
