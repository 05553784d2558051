#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeTilePageData.h"
#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "merge/orders/ClaimPlateRewardsLayer.h"
#include "merge/orders/MergeBoardPanels.h"
#include "merge/orders/MergeOrderLockPanel.h"
#include "merge/orders/MergeOrderPanel.h"
#include "merge/orders/MergeTargetAlert.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr float kRow = 900;
constexpr ItemID kDish = 2001;

using Items = std::vector<std::pair<ItemID, int>>;
using Rewards = std::vector<std::pair<OrderRewardType, int>>;

// A board with two of the things that customers want, and a dish that cooks.
MergeTilePageData* samplePage() {
    MergeTilePageData* const page = makePooled<MergeTilePageData>(nullptr);
    const auto put = [page](ItemID itemID, int itemLevel, int col) {
        MergeItemData* const item = page->createNewItemData(itemID, itemLevel, 0, col);
        page->setItemData(item);
        return item;
    };
    put(1001, 1, 0);
    put(1005, 2, 1);
    const MergeItemDishCfg* const dish = MergeConfig::shareInstance()->getDishCfg(kDish, 1);
    MergeItemData* const cookware = put(dish->getCookwareItemID(), 4, 2);
    for (const MergeItemRecipeCfg* const part : dish->getItemRecipeCfgs())
        cookware->getCookwareData().addIngredientItem(
            MergeItemData::create(part->getItemID(), part->getItemLevel()));
    cookware->getCookwareData().startCook();
    return page;
}

MergeOrderPanel* cardOf(MergeTilePageData* page, RoleID role, const Items& items, const Rewards& rewards) {
    const Ptr<MergeOrderData> order = make<MergeOrderData>(nullptr, role, kOrderDifficultyEasy, kOrderMain);
    order->setOrderRoleID(role);
    for (const auto& [itemID, itemLevel] : items)
        order->addOrderItems(make<MergeOrderItem>(nullptr, itemID, itemLevel, 1));
    for (const auto& [type, count] : rewards) {
        const ItemID itemID = type == kOrderRewardMiniMerge ? kItemMiniMerge : kItemEnergy;
        order->addOrderReward(make<MergeOrderReward>(nullptr, type, count, itemID, 1));
    }
    MergeOrderPanel* const made = MergeOrderPanel::create(order, page, &current::inventory());
    order->recount(*page, current::inventory());
    made->updateOrderStatus();
    return made;
}

Shelf* shelf() {
    MergeConfig::shareInstance()->initConfig();
    Shelf* const shelf = Shelf::create();
    shelf->load("MergeLayer/MergeGameLayer/MergeGameLayer");
    return shelf;
}

Node* cards() {
    Shelf* const ground = shelf();
    MergeTilePageData* const page = samplePage();
    const auto card = [page](RoleID role, const Items& items, const Rewards& rewards) {
        return cardOf(page, role, items, rewards);
    };
    const Rewards coins{{kOrderRewardCoins, 25}};
    return ground
        ->row({card(1, {{1001, 1}}, coins), card(2, {{1001, 1}, {1005, 2}}, coins),
               card(3, {{1001, 1}, {kDish, 1}, {1009, 3}}, coins)},
              kRow)
        ->row({card(4, {{kDish, 1}}, {{kOrderRewardCoins, 1250}, {kOrderRewardItem, 2}}),
               card(5, {{1009, 1}, {1009, 2}},
                    {{kOrderRewardCoins, 90}, {kOrderRewardPinataParty, 3}, {kOrderRewardMiniMerge, 1}}),
               card(6, {{1009, 1}},
                    {{kOrderRewardChefMedals, 15},
                     {kOrderRewardLeaderboard, 1},
                     {kOrderRewardSeasonPass, 8},
                     {kOrderRewardPinataParty, 3}})},
              kRow)
        ->row({card(7, {{1009, 1}}, {{kOrderRewardSmile, 5}}),
               card(8, {{1001, 1}}, {{kOrderRewardSeasonPass, 12}})},
              kRow);
}

Node* panels() {
    return shelf()
        ->row({MergeBuildingPanel::create(nullptr), MergeTempInventoryPanel::create(nullptr)}, 400)
        ->row({MergeOrderLockPanel::create(3, false, nullptr)}, 400)
        ->row({MergeOrderLockPanel::create(0, true, nullptr)}, 400);
}

AlertBoard* levelUp(int rewardCount) {
    const Vector<Reward*> kinds{Reward::create(kRewardDiamond, 20), Reward::create(kRewardEnergy, 50),
                                Reward::create(kRewardItem, 1, 601, 2),
                                Reward::create(kRewardItem, 1, 501, 4)};
    Vector<Reward*> rewards;
    for (int i = 0; i < rewardCount; ++i) rewards.append(kinds[i % kinds.size()]);
    UISpineAnimation* const plate = UISpineLoader::sharedInstance()->getAnimation(kSpineLevelCompletePlate);
    plate->setPosition(design(Vec2{300, 1900}));
    return ClaimPlateRewardsLayer::create(rewards, plate);
}

}  // namespace

std::vector<GalleryEntry> Gallery::orders() {
    return {
        {"LevelUp", [] { return levelUp(3); }},
        {"LevelUpMany", [] { return levelUp(9); }},
        {"MergeTarget", MergeTargetAlert::create},
        {"OrderCards", cards},
        {"OrderPanels", panels},
    };
}
