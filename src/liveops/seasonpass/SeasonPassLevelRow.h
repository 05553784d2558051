#pragma once

#include <functional>
#include <string>

#include "framework/view/TDScrollMenu.h"
#include "ui/CommonItems.h"

// One level of the season: its number between a free and a premium reward. A reward that waits has a button
// to claim it; any other one says why not when it is tapped.
class SeasonPassLevelRow : public engine::Node {
public:
    static constexpr engine::Size kSize{1380, 380};
    static constexpr float kFreeX = 310, kNumberX = 690, kPremiumX = 1070;  // its columns

    // `isReached`: as far as the list has caught up.
    static SeasonPassLevelRow* create(int level, bool isReached) {
        return engine::create<SeasonPassLevelRow>(level, isReached);
    }
    bool init(int level, bool isReached);

    std::function<void(bool isPremium)> claimCallback;
    std::function<void(const std::string& tip, const engine::Node* card)> tipCallback;

    void playLevelUp();

private:
    using engine::Node::init;
    struct Prize {
        const bool isPremium;
        const float x;
        engine::Ptr<MenuItemSpriteExt> card{};
        engine::Ptr<CommonTitleItem> claim{};  // null unless it can be claimed
    };

    void addNumber();
    void addPrize(Prize& prize);
    void addClaimButton(Prize& prize);

    int level_ = 0;
    bool isReached_ = false;
    engine::Ptr<tandrel2d::TDScrollMenu> menu_;
    engine::Ptr<engine::Node> number_;
    Prize free_{false, kFreeX}, premium_{true, kPremiumX};
};
