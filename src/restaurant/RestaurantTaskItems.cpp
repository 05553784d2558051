#include "restaurant/RestaurantTaskItems.h"

#include "data/Current.h"
#include "data/player/RestaurantBuildData.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kEnergyScale = 1.2f, kItemScale = 1.1f;
constexpr TextLook kStart{.size = 100, .outline = 0x139300ff, .shadow = 0x139300ff, .shadowOffset = {0, -2}};

SpriteExt* scaled(SpriteExt* icon, float scale) {
    icon->setScale(scale);
    return icon;
}

}  // namespace

// --- The card ---

RestaurantTaskRewardCard* RestaurantTaskRewardCard::create(Reward* reward) {
    if (!reward) return nullptr;
    if (reward->getType() == kRewardEnergy)
        return create(scaled(frame("Common/icon_energy.png"), kEnergyScale), reward->getCount());
    if (reward->getType() == kRewardItem)
        return create(itemPicture(reward->getItemID(), reward->getItemLevel(), kItemScale),
                      reward->getCount());
    return nullptr;
}

RestaurantTaskRewardCard* RestaurantTaskRewardCard::createChestCoin() {
    return create(frame("RestaurantTaskAlert/chestCoin.png"), 1);
}

RestaurantTaskRewardCard* RestaurantTaskRewardCard::create(SpriteExt* icon, int count) {
    auto* const card = makePooled<RestaurantTaskRewardCard>();
    SpriteExt* const background = frame("RestaurantTaskAlert/rewardCard_bg.png");
    card->setContentSize(background->getContentSize());
    card->setCascadeColorEnabled(true);
    put(card, background, anchor::middle);
    put(card, icon, anchor::bottom, {0, 240});
    auto* const number =
        TDLabelSpriteFrame::create("x" + std::to_string(count), "RestaurantTaskAlert/RewardNumber/");
    number->setPerfectWidth(design(250));
    put(card, number, anchor::bottom, {0, 63});
    return card;
}

// --- The start button ---

TaskBuildStartMenuItem* TaskBuildStartMenuItem::create(const Callback& callback) {
    return createWith<TaskBuildStartMenuItem>([&](TaskBuildStartMenuItem& item) {
        constexpr Size size{780, 255};
        if (!item.initWithImages(stretched("Common/buttonBg_7_1.png", size),
                                 stretched("Common/buttonBg_7_2.png", size), nullptr, callback))
            return false;
        put(&item, label(text("TaskBuildStartMenuItem.Start", kMergeTextFile), kStart, {270}), anchor::left,
            {200, 5});
        put(&item, frame("Common/icon_coins_1.png"), anchor::left, {425, 0})->setScale(0.96f);
        const RestaurantStepCfg* const step = current::restaurants().getCurrentStepCfg();
        auto* const price = TDLabelSpriteFrame::create(std::to_string(step ? step->getCoinConsume() : 0),
                                                       "RestaurantTaskAlert/CoinNumber/");
        price->setPerfectWidth(design(225));
        put(&item, price, anchor::right, {-260, 0})->setAnchorPoint(anchor::left);
        return true;
    });
}
