#include "liveops/sales/MergeSaleAlert.h"

#include "common/Scenes.h"
#include "config/IAPProductCfg.h"
#include "data/Current.h"
#include "engine/menu/Menu.h"
#include "framework/view/Tell.h"
#include "merge/iteminfo/MergeItemInfoAlert.h"
#include "ui/GridNode.h"
#include "ui/Look.h"
#include "ui/RewardNode.h"
#include "ui/TimerPanel.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr Size kPage{1620, 3240};
constexpr Size kRewards{1260, 361.5f};
constexpr Vec2 kRewardsAt{0, -540}, kDiscountAt{-617, -383};
constexpr float kBuyY = kPage.height / 2 - 919, kBuyWidth = 635;

std::string frameOf(const char* part, MergeSaleType type) {
    return std::string("BaseSaleAlert/") + part + "_" + std::to_string(type) + ".png";
}

}  // namespace

struct MergeSaleAlert::Look {
    TAPayScene scene;
    const char* title;
    float backgroundY;
    Vec2 closeAt;
    float titleY;
    TextLook titleLook;
    _TimerOptions timer;
    float timerY;
};

const MergeSaleAlert::Look& MergeSaleAlert::lookOf(MergeSaleType type) {
    static const Look kLooks[] = {
        {.scene = kPaySceneBeginSale,
         .title = "Sale.Starter",
         .backgroundY = 174,
         .closeAt = {1473, 2509},
         .titleY = 958,
         .titleLook = {.size = 108,
                       .color = 0xfff993ff,
                       .outline = 0xa83f00ff,
                       .outlineWidth = 5,
                       .shadow = 0x9b3a00ff,
                       .shadowBlur = 4},
         .timer = {.fontSize = 60, .color = 0x882ecdff},
         .timerY = 820},
        {.scene = kPaySceneClockSale,
         .title = "Sale.Supercharged",
         .backgroundY = 194,
         .closeAt = {1497, 2560},
         .titleY = 1017,
         .titleLook = {.size = 108,
                       .color = 0xfff92bff,
                       .outline = 0xb15300ff,
                       .outlineWidth = 5,
                       .shadow = 0xb15300ff,
                       .shadowBlur = 4},
         .timer = {.fontSize = 60, .color = 0xffffffff, .outline = 0x390074ff, .outlineWidth = 3},
         .timerY = 881},
        {.scene = kPaySceneCookSale,
         .title = "Sale.Chef",
         .backgroundY = 171,
         .closeAt = {1499, 2633},
         .titleY = 1065,
         .titleLook =
             {.size = 108, .color = 0xfff335ff, .outline = 0x994c00ff, .shadow = 0x994c00ff, .shadowBlur = 4},
         .timer = {.fontSize = 60, .color = 0xa64d0cff},
         .timerY = 923},
    };
    static_assert(std::size(kLooks) == std::size(kMergeSales));
    return kLooks[type - kMergeSaleBegin];
}

MergeSaleAlert::MergeSaleAlert(MergeSaleType type)
    : SpecialSaleAlert_Single(
          {.size = kPage,
           .close = frameOf("close_button", type),
           .closeAt = lookOf(type).closeAt,
           .closeBox = {},
           .perfectHeight = kPage.height,
           .sheets = {"RestaurantLayer/BaseSaleAlert/BaseSaleAlert", "MergeLayer/Alert/MergeTargetAlert"}},
          lookOf(type).scene, current::merge().getSaleData(type)->getProductID()),
      sale_(lookOf(type)),
      data_(current::merge().getSaleData(type)) {}

bool MergeSaleAlert::createView() {
    if (!SpecialSaleAlert_Single::createView()) return false;
    put(this, picture(std::string("RestaurantLayer/SaleWebp/") + data_->getName() + "Sale_bg.webp"),
        anchor::middle, {0, sale_.backgroundY}, -1);
    return true;
}

void MergeSaleAlert::createTitle() {
    put(this, label(text(sale_.title), sale_.titleLook, {850}), anchor::middle, {0, sale_.titleY});
}

void MergeSaleAlert::createTimer() {
    put(this,
        TimerPanel::create({.frame = frameOf("countdown_bg", data_->getSaleType()),
                            .text = sale_.timer,
                            .clockScale = 0.7f,
                            .clockAt = {55, 0}},
                           [this] { return data_->getRemainSeconds(); }),
        anchor::middle, {0, sale_.timerY}, 10);
}

SpecialSaleCell* MergeSaleAlert::createCell(int, IAPProduct* product) {
    if (!product) return nullptr;
    MergeSaleCell* const cell = makePooled<MergeSaleCell>(product);
    cell->infoCallback = [this](ItemID itemID, int itemLevel) {
        open(MergeItemInfoAlert::create(itemID, itemLevel, false, false));
    };
    cell->initCell();
    return put(this, cell, anchor::middle);
}

// --- What it gives ---

MergeSaleCell::MergeSaleCell(IAPProduct* product) : SpecialSaleCell(1, product) {
    buttonWidth_ = kBuyWidth;
    buttonY_ = kBuyY;
}

void MergeSaleCell::createBackgroundNode() { setContentSize(design(kPage)); }

CommonIAPItem* MergeSaleCell::createBuyMenuItem() {
    return CommonIAPItem::create(nullptr, {.normalFrame = "Common/buttonBg_7_1.png",
                                           .selectedFrame = "Common/buttonBg_7_2.png",
                                           .width = kBuyWidth});
}

void MergeSaleCell::createRewards() {
    Node* const plate =
        put(this, stretched("BaseSaleAlert/reward_bg.png", kRewards), anchor::middle, kRewardsAt);
    Vector<Node*> rewards;
    for (Reward* const reward : getProduct()->getProductCfg()->getRewards())
        rewards.append(createReward(reward));
    GridNode* const row = GridNode::createWithNodes(design(50), rewards);
    row->setPerfectWidth(design(1120));
    put(plate, row, anchor::middle, {0, 15});
}

Node* MergeSaleCell::createReward(Reward* reward) {
    RewardNode* const node = RewardNode::create(reward, false);
    if (reward->getType() == kRewardDiamond || reward->getType() == kRewardEnergy)
        node->setRewardIconScale(1.2f);
    put(node,
        TDLabelSpriteFrame::create("x" + std::to_string(reward->getCount()), "BaseSaleAlert/RewardNumber/"),
        anchor::bottom, {0, -15}, 2);
    if (reward->getType() == kRewardItem) createRewardInfoButton(node, reward);
    return node;
}

void MergeSaleCell::createRewardInfoButton(Node* node, Reward* reward) {
    Menu* const menu = Menu::create();
    menu->setContentSize(node->getContentSize());
    put(node, menu, anchor::bottomLeft, {}, 3)->setAnchorPoint(anchor::bottomLeft);
    const auto tapped = [this, item = reward->getItemID(), level = reward->getItemLevel()] {
        tell(infoCallback, item, level);
    };
    MenuItemSpriteExt* const info = MenuItemSpriteExt::create(frame("MergeTargetAlert/button_info.png"),
                                                              onClick(tapped), design(Size{90, 90}));
    info->setOriginalScale(1.1f);
    put(menu, info, anchor::topRight, {-45, -55});
}

void MergeSaleCell::createDiscountNode() {
    const int percent = getDiscount();
    if (percent < 1) return;
    put(this, frame("BaseSaleAlert/sale_label.png"), anchor::middle, kDiscountAt, 2);
    put(this, TDLabelSpriteFrame::create(std::to_string(percent) + "%", "BaseSaleAlert/SaleNumber/"),
        anchor::middle, kDiscountAt, 3)
        ->setRotation(20);
}
