#include "debug/Gallery.h"
#include "debug/Shelf.h"
#include "debug/TestGameAlert.h"
#include "ui/AlertInfoLabel.h"
#include "ui/ClaimChestLayer.h"
#include "ui/CommonVideoItem.h"
#include "ui/DiscountNode.h"
#include "ui/Format.h"
#include "ui/LoadingLayer.h"
#include "ui/PurchaseAlert.h"
#include "ui/StoreItems.h"
#include "ui/TimerPanel.h"
#include "ui/TipNode.h"
#include "ui/UISpineLoader.h"

using namespace engine;

namespace {

constexpr IAPProductID kDiamonds = 4, kPack = 401, kPass = 501;
constexpr int kHour = 3600, kDay = 24 * kHour;

Vector<Reward*> rewards(int count) {
    const Vector<Reward*> kinds{
        Reward::create(kRewardCoin, 1500),       Reward::create(kRewardDiamond, 50),
        Reward::create(kRewardEnergy, 100),      Reward::create(kRewardItem, 1, 302, 1),
        Reward::create(kRewardCookingBoost, 20), Reward::create(kRewardSeasonPassExp, 5),
        Reward::create(kRewardItem, 3, 1001, 4)};
    Vector<Reward*> list;
    for (int i = 0; i < count; ++i) list.append(Reward::create(kinds[i % kinds.size()]));
    return list;
}

Node* timers() {
    const auto clock = [](int seconds, const _TimerOptions& options = {}) {
        TimerLabel* const label = TimerLabel::create(options);
        seconds < 0 ? label->showNoNetwork() : label->updateTimerLabel(seconds);
        return label;
    };
    const auto panel = [](int seconds) {
        TimerPanel* const made = TimerPanel::create();
        made->updateTimerLabel(seconds);
        return made;
    };
    constexpr _TimerOptions kSmall{
        .fontSize = 60, .color = 0xffffffff, .outline = 0x950505ff, .outlineWidth = 4, .width = design(200)};
    return Shelf::create()
        ->row({clock(59), clock(kHour), clock(kDay)})
        ->row({clock(kDay + kHour), clock(2 * kDay), clock(8 * kDay + kHour)})
        ->row({clock(0), clock(-1)})
        ->row({clock(kDay, kSmall), clock(6 * kDay + 23 * kHour, kSmall), clock(12 * kDay, kSmall),
               clock(0, kSmall)})
        ->row({panel(kHour), panel(6 * kDay + 23 * kHour)})
        ->row({panel(30 * kDay), panel(0)});
}

Node* videos() {
    enum State { kReady, kNone, kLoading, kWaiting };
    const auto button = [](auto create, State state) {
        CommonVideoItem* const item = create(nullptr, 500);
        if (state == kLoading) item->showLoading();
        else if (state == kWaiting) item->showCD();
        else item->showTitle(state == kReady);
        if (state == kWaiting) item->updateTimeLabel(kHour + 61);
        return item;
    };
    Shelf* const shelf = Shelf::create();
    for (const auto create : {CommonVideoItem::createBlueSmall, CommonVideoItem::createBlueMedium,
                              CommonVideoItem::createBlueBig, CommonVideoItem::createGreenSmall}) {
        shelf->row({button(create, kReady), button(create, kNone)}, 260);
        shelf->row({button(create, kLoading), button(create, kWaiting)}, 260);
    }
    return shelf->row({button(CommonVideoItem::createGreenBig, kReady)}, 260);
}

Node* storeButtons() {
    const auto free = [](float width, bool isLocked) {
        StoreFreeItem* const item = StoreFreeItem::create(nullptr, width);
        if (isLocked) item->setLocked();
        return item;
    };
    const auto locked = [](const char* price) {
        StoreLockedIAPItem* const item = StoreLockedIAPItem::create(nullptr, 500);
        item->updatePrice(price);
        return item;
    };
    return Shelf::create()
        ->row({free(500, false), free(500, true)})
        ->row({free(420, false), free(420, true)})
        ->row({locked("$0.99"), locked("$199.99")})
        ->row({locked("1 299 000,00 ₫")})
        ->row({AlertInfoLabel::create(text("Purchase.successfulInfo"), design(1000))});
}

Node* rewardNodes() {
    Shelf* const shelf = Shelf::create();
    for (const bool showsCount : {true, false}) {
        Vector<RewardNode*> nodes;
        for (Reward* const reward : rewards(7)) nodes.append(RewardNode::create(reward, showsCount));
        shelf->row({nodes[0], nodes[1], nodes[2], nodes[3]}, 400);
        shelf->row({nodes[4], nodes[5], nodes[6]}, 400);
    }
    return shelf;
}

// At their points, which are marked.
Node* tips() {
    Shelf* const shelf = Shelf::create();
    shelf->load("Common/RewardNode");
    const auto show = [&](TipNode* tip, Vec2 at) {
        const Vec2 point = design(at);
        ColorLayer* const mark = ColorLayer::create({200, 0, 0, 255}, design(Size{16, 16}));
        mark->setPosition(point - design(Vec2{8, 8}));
        shelf->addChild(mark, 1);
        shelf->addChild(tip);
        tip->showAction(point);
    };
    const std::string info = text("VideoSpin.updateConsentsTip");
    show(TipNode::createWithInfo(info, {800, 300}, kDirectionBottom), {810, 2400});
    show(TipNode::createWithInfo(info, {800, 300}, kDirectionTop), {130, 2350});
    show(TipNode::createWithInfo(info, {700, 300}, kDirectionLeft), {870, 2150});
    show(TipNode::createWithInfo(info, {700, 300}, kDirectionRight), {870, 1800});
    show(TipNode::createWithRewards(rewards(1), "", kDirectionBottom, 0), {200, 1250});
    show(TipNode::createWithRewards(rewards(3), text("Common.Reward!"), kDirectionBottom, 900), {1500, 1250});
    show(TipNode::createWithRewards(rewards(7), text("Common.Reward!"), kDirectionBottom, 0), {600, 500});
    show(TipNode::createWithRewards(rewards(6), "", kDirectionTop, 0), {1560, 480});
    return shelf;
}

Node* claimMany() {
    ClaimRewardsLayer* const layer = ClaimRewardsLayer::create(rewards(15));
    layer->setSubtitle(text("SummerGardenReward.info") + "\n" + text("Common.UnclaimedRewards"));
    return layer;
}

Node* claimFromChest() {
    UISpineAnimation* const chest = UISpineLoader::sharedInstance()->getAnimation(kSpineBoxReward);
    chest->setSkin("Box_9");
    chest->setPosition(design(Vec2{1300, 700}));
    chest->setScale(0.8f);
    return ClaimRewardsLayer::create(rewards(5), chest);
}

Node* claimMainChest() {
    UISpineAnimation* const chest = UISpineLoader::sharedInstance()->getAnimation(kSpineRestaurantChest);
    chest->setPosition(design(Vec2{300, 300}));
    return ClaimRestaurantMainChestLayer::create(rewards(7), chest);
}

Node* discounts() {
    const _DiscountOptions percent{.size = {300, 300},
                                   .value = {.size = 75, .color = 0xae0000ff},
                                   .text = {.size = 60, .color = 0xcb634dff},
                                   .valueAt = {150, 200},
                                   .textAt = {150, 110},
                                   .textKey = "EnergySale.More",
                                   .isPercentInChinese = true,
                                   .width = 200};
    return Shelf::create()->row(
        {DiscountNode::create(30), DiscountNode::create(25), DiscountNode::create(50, percent)}, 400);
}

}  // namespace

std::vector<GalleryEntry> Gallery::offers() {
    return {
        {"ClaimFromChest", claimFromChest},
        {"ClaimMainChest", claimMainChest},
        {"ClaimMany", claimMany},
        {"ClaimPreregPack", [] { return ClaimPreregPackLayer::create(rewards(5)); }},
        {"Discounts", discounts},
        {"LoadingSign", [] { return LoadingLayer::create(false); }},
        {"LoadingStartup", [] { return LoadingLayer::create(true); }},
        {"PurchasedDiamonds", [] { return PurchaseAlert::createWithProductID(kDiamonds, true); }},
        {"PurchasedPack", [] { return PurchaseAlert::createWithProductID(kPack, true); }},
        {"PurchasedPassWaits",
         [] {
             return PurchaseAlert::createWithInfo(
                 kPass, util::Format(text("SeasonPassVL.Waiting"), text("SeasonPassVL.Thanksgiving")));
         }},
        {"PurchaseFailedDiamonds", [] { return PurchaseAlert::createWithProductID(kDiamonds, false); }},
        {"PurchaseFailedPack", [] { return PurchaseAlert::createWithProductID(kPack, false); }},
        {"PurchaseRewards", [] { return PurchaseSuccessLayer::create(rewards(4)); }},
        {"ClaimRewards", [] { return ClaimRewardsLayer::create(TestGameAlert::getTestRewards(3)); }},
        {"Rewards", rewardNodes},
        {"StoreButtons", storeButtons},
        {"Timers", timers},
        {"Tips", tips},
        {"VideoButtons", videos},
    };
}
