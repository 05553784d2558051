#include "liveops/seasonpass/SeasonPassPurchaseAlert.h"

#include "common/Scenes.h"
#include "config/DataConfig.h"
#include "config/IAPProductCfg.h"
#include "data/Current.h"
#include "framework/view/TDScrollLayer.h"
#include "liveops/seasonpass/SeasonPassUI.h"
#include "platform/IAPManager.h"
#include "platform/IAPTransaction.h"
#include "platform/TAEvents.h"
#include "ui/NodeUtil.h"
#include "ui/PurchaseAlert.h"
#include "ui/UISpineAnimation.h"

using namespace engine;
using namespace tandrel2d;
using namespace SeasonPassConstant;

namespace {

constexpr Size kOffer{1500, 2500};
constexpr Color3 kOwned{153, 153, 153};
constexpr float kBenefitWidth = 310;  // of a text beside another benefit

constexpr Size kList{1200, 1084}, kPlate{380, 400};

std::string purchaseFrame(const char* name) { return std::string("SeasonPassPurchase/") + name + ".png"; }

SeasonPassPurchaseType kindOf(int product) {
    return product == kSuperProduct          ? kSeasonPassPurchaseSuper
           : product == kSuperUpgradeProduct ? kSeasonPassPurchaseSuperUpgrade
                                             : kSeasonPassPurchaseVip;
}

const SeasonPassCfg* settings() { return DataConfig::shareInstance()->getSeasonPassCfg(); }

AlertLook themedLook(Size size, Vec2 closeAt) {
    return {.size = size,
            .close = season::themedFrame("close"),
            .closeAt = closeAt,
            .perfectHeight = season::byTheme(3010.0f, 3010.0f, 3100.0f),
            .sheets = {"LiveOps/SeasonPass/SeasonPassUI", "LiveOps/SeasonPass/SeasonPassPurchase"}};
}

AlertLook offerLook(bool isLastChance) {
    if (isLastChance)
        return themedLook(season::byTheme(Size{1620, 2430}, Size{1620, 2442}, Size{1620, 2440}),
                          season::byTheme(Vec2{1436, 2060}, Vec2{1540, 2080}, Vec2{1510, 2150}));
    AlertLook look = themedLook(kOffer, {1395, 2050});
    look.close = purchaseFrame("close");
    look.perfectHeight = 2800;
    return look;
}

// The frame of a themed window with its tiles.
void createThemedFrame(Node* window) {
    const Size size = window->getContentSize() * kDesignScale;
    float y = 100;
    for (int i = 0; i < 3; ++i) {
        Node* const tile = put(window, picture(seasonPassThemeFile("tile")), anchor::bottom, {0, y}, -2);
        tile->setAnchorPoint(anchor::bottom);
        y += tile->getContentSize().height * kDesignScale;
    }
    put(window, season::dialogBorder(size), anchor::middle, {}, -1);
}

// What the first pass still brings after the season.
Vector<Reward*> lastChanceRewards() {
    Vector<Reward*> all;
    for (int level = 1; level <= current::seasonPass().getCurrentLevel(); ++level) {
        const SeasonPassLevel* const data = current::seasonPass().getLevel(level);
        if (data && !data->isPremiumRewardsClaimed()) all.append(data->getPremiumRewards());
    }
    all.append(SeasonPassData::getPurchaseRewards(kVipProduct));
    return Reward::combineRewards(all);
}

}  // namespace

SeasonPassPurchaseAlert::SeasonPassPurchaseAlert(bool isLastChance)
    : IAPAlert(offerLook(isLastChance)), isLastChance_(isLastChance) {}

bool SeasonPassPurchaseAlert::createView() {
    const bool canSell = isLastChance_ || settings();
    if (!canSell || !IAPAlert::createView()) return false;
    isLastChance_ ? createLastChance() : createOffers();
    return true;
}

void SeasonPassPurchaseAlert::addPriceItem(int product, CommonIAPItem* item, Vec2 at) {
    item->setCallback(onPrice([this, product] { purchase(product); }));
    prices_[product] = put(menu_.get(), item, anchor::bottomLeft, at);
}

// --- While the season runs ---

void SeasonPassPurchaseAlert::createOffers() {
    const auto shine = [this](const char* name, int zOrder) {
        UISpineAnimation* const light = skeleton(kSpineSeasonPassPurchase);
        if (!light) return;
        put(this, light, anchor::bottomLeft, {750, 2050}, zOrder);
        light->setAnimation(name, true);
    };
    shine("RewardBackShine", -3);
    put(this, picture(season::file("purchase_background")), anchor::bottomLeft, {750, 1150}, -2);
    put(this, picture(season::file("purchase_rewards")), anchor::bottomLeft, {750, 2130}, -1);
    shine("RewardFrontShine", 0);
    createPassColumn(false, 370, kVipProduct);
    createPassColumn(true, 1080,
                     current::seasonPass().isVipPassUnlocked() ? kSuperUpgradeProduct : kSuperProduct);
}

void SeasonPassPurchaseAlert::createPassColumn(bool isSuper, float x, int product) {
    Node* const column = group(kOffer);
    column->setCascadeColorEnabled(true);
    put(this, column, anchor::middle);
    const auto add = [column](Node* piece, Vec2 at) {
        piece->setCascadeColorEnabled(true);
        return put(column, piece, anchor::bottomLeft, at);
    };
    add(picture(season::file(isSuper ? "purchase_super" : "purchase_vip")), {x, 1010});
    add(season::passBanner(isSuper ? season::SuperPass : season::VipPass), {x, 1610})
        ->setScale(isSuper ? 1.1f : 1);
    add(season::goldLabel(season::text("PremiumInfo"), 60, {440, 160}),
        {x, ByLanguage(1385, {{kLanguageHindi, 1375}})});
    add(::frame(purchaseFrame("plus")), {x, 1235});
    if (product != kSuperUpgradeProduct) {
        const Vec2 at = isSuper ? Vec2{x - 150, 1150} : Vec2{x, 1090};
        season::fit(add(::frame(purchaseFrame("energy")), at), {190, 190});
        add(season::goldLabel(std::to_string(settings()->getPurchaseEnergy()), 68, {210}), at - Vec2{0, 120});
    }
    if (isSuper) createSuperBenefits(column, x, product == kSuperUpgradeProduct);
    if (!isSuper && current::seasonPass().isVipPassUnlocked()) {
        column->setColor(kOwned);
        put(this, season::frame("claimed"), anchor::bottomLeft, {x, 415});
        return;
    }
    addPriceItem(product,
                 CommonIAPItem::create(nullptr, {.normalFrame = "SeasonPassUI/button.png", .width = 490}),
                 {x, 415});
}

void SeasonPassPurchaseAlert::createSuperBenefits(Node* column, float x, bool isUpgrade) {
    const auto add = [column](Node* piece, Vec2 at) { return put(column, piece, anchor::bottomLeft, at); };
    const Vec2 box = isUpgrade ? Vec2{x, 1065} : Vec2{x + 150, 1150};
    season::fit(add(season::frame("endless"), box), {190, 210});
    add(season::goldLabel(season::text("Endless"), 60, {kBenefitWidth, 120}), box - Vec2{0, 140});

    const float y = isUpgrade ? 735 : 835;
    season::fit(add(seasonPassPoint(), {x - 150, y}), {170, 180});
    add(season::goldLabel("+" + std::to_string(settings()->getPurchaseExp()), 68, {230}), {x - 150, y - 120});
    season::fit(add(seasonPassPoint(), {x + 140, y}), {170, 180});
    add(::frame(purchaseFrame("arrow")), {x + 200, y - 30});
    add(season::goldLabel("+" + std::to_string(settings()->getSuperOrderExtraProgress()), 62, {150}),
        {x + 205, y + 90});
    add(season::goldLabel(season::text("ExtraOrder"), 60, {kBenefitWidth, isUpgrade ? 120.0f : 150.0f}),
        {x + 140, y - 150});

    Node* const tag = put(column, ::frame(purchaseFrame("value")), anchor::bottomLeft, {x + 350, 1320}, 1);
    const TextLook look{.size = ByLanguage(60, {{kLanguageThai, 56}, {kLanguageHindi, 54}}),
                        .outline = 0xb60e00ff};
    LocalizedLabel* const praise =
        put(tag, label(text("CoinsStore.bestValue"), look, {180}), anchor::middle, {0, 4});
    praise->setLineKerning(design(ByLanguage(-20, {{kLanguageThai, -25}, {kLanguageHindi, -30}})));
    praise->setRotation(10);
}

// --- After the season ---

void SeasonPassPurchaseAlert::createLastChance() {
    createThemedFrame(this);
    const TextLook look{.size = 72, .outline = season::byTheme(0x19054dffu, 0x19054dffu, 0x712105ffu)};
    const float lift = ByLanguage(0, {{kLanguageHindi, -10}});
    put(this, label(season::text("LastChanceInfo"), look, {1200}), anchor::bottomLeft,
        {810, season::byTheme(1425.0f, 1425.0f, 1405.0f) + lift});
    const Vec2 dialog{810, season::byTheme(780.0f, 785.0f, 760.0f)};
    put(this, picture(seasonPassThemeFile("dialog"), {1212, 1096}), anchor::bottomLeft, dialog);
    listed_ = lastChanceRewards();
    put(this, createRewardList(listed_), anchor::bottomLeft, dialog);
    addPriceItem(kVipProduct,
                 CommonIAPItem::create(nullptr, {.normalFrame = "Common/buttonBg_7_1.png",
                                                 .selectedFrame = "Common/buttonBg_7_2.png",
                                                 .width = 700,
                                                 .scale = 1.2f}),
                 {810, season::byTheme(75.0f, 80.0f, 60.0f)});
}

Node* SeasonPassPurchaseAlert::createRewardList(const Vector<Reward*>& rewards) {
    const float rows = (rewards.size() + 2) / 3;
    const Size content{kList.width, rewards.size() > 6 ? rows * kPlate.height + 40 : kList.height};
    TDScrollLayer* const list = TDScrollLayer::create(design(kList), design(content));
    list->setDirection(TDScrollLayer::kDirectionVertical);
    Node* const page = group(content);
    put(list, page, anchor::bottomLeft)->setAnchorPoint(anchor::bottomLeft);
    for (int i = 0; i < rewards.size(); ++i) {
        Node* const plate = put(page, picture(season::file("reward_plate")), anchor::topLeft,
                                Vec2{30, -20} + gridPlace(i, 3, kPlate));
        RewardNode* const reward = RewardNode::create(rewards[i], true);
        reward->setScale(0.9f);
        put(plate, reward, anchor::middle, {0, 20});
    }
    list->setContentOffset({0, list->minOffsetY()}, false);
    return list;
}

// --- Purchases ---

void SeasonPassPurchaseAlert::purchase(int productID) {
    IAPProduct* const product = IAPManager::sharedInstance()->getProduct(productID);
    if (isPurchaseSuccess() || !product || !current::seasonPass().canPurchase(kindOf(productID))) return;
    const Ptr<TAEventPay> event = make<TAEventPay>(product, kPaySceneSeasonPass);
    IAPManager::sharedInstance()->purchaseProduct(product, event, listed_);
}

bool SeasonPassPurchaseAlert::isCanHandleProduct(IAPProductCfg* product) {
    return product && product->isSeasonPass();
}

void SeasonPassPurchaseAlert::updateProductPrice() {
    for (const auto& [id, item] : prices_)
        if (IAPProduct* const product = IAPManager::sharedInstance()->getProduct(id))
            item->updatePrice(product->getPrice()->getString());
}

// The season's record has unlocked the pass and paid already. Whoever listens shows it.
void SeasonPassPurchaseAlert::didPurchaseCompleted() {
    IAPTransaction* const transaction = getPurchasedTransaction();
    if (!transaction || transaction->isPending()) return;
    if (didPurchaseCallback) {
        didPurchaseCallback(transaction);
        dismissAlert();
    } else {
        open(SeasonPassPurchaseSuccessAlert::createThanks(transaction),
             [this, held = hold()] { dismissAlert(); });
    }
}

void SeasonPassPurchaseAlert::didPendingPurchaseCompleted(IAPTransaction* transaction) {
    setPurchasedTransaction(transaction);
    didPurchaseCompleted();
}

void SeasonPassPurchaseAlert::showActionDone() {
    IAPAlert::showActionDone();
    checkPendingTransaction();
}

void SeasonPassPurchaseAlert::refresh() {
    if (!isLastChance_ && !isPurchaseSuccess() && current::seasonPass().isExpired() && isEnabled())
        dismissAlert();
}

// --- Thanks ---

AlertBoard* SeasonPassPurchaseSuccessAlert::createThanks(IAPTransaction* transaction) {
    if (!transaction->getPromised().empty()) return PurchaseSuccessLayer::createIAPTransaction(transaction);
    return create(transaction->getProductID());
}

SeasonPassPurchaseSuccessAlert::SeasonPassPurchaseSuccessAlert(int product)
    : AlertBoard(themedLook(season::byTheme(Size{1620, 2200}, Size{1620, 2211}, Size{1620, 2210}),
                            season::byTheme(Vec2{1436, 1830}, Vec2{1540, 1849}, Vec2{1510, 1920}))),
      product_(product) {}

bool SeasonPassPurchaseSuccessAlert::createView() {
    if (!AlertBoard::createView()) return false;
    createThemedFrame(this);
    const TextLook look{.size = 100, .color = 0xfff839ff, .outline = 0x712105ff, .outlineWidth = 6};
    const float lift = ByLanguage(0, {{kLanguageHindi, -10}});
    put(this, label(season::text(product_ == kVipProduct ? "UnlockedVip" : "UnlockedSuper"), look, {1200}),
        anchor::bottomLeft, {810, season::byTheme(1150.0f, 1160.0f, 1150.0f) + lift});
    const float middle = season::byTheme(655.0f, 660.0f, 660.0f);
    put(this, picture(seasonPassThemeFile("dialog"), {1300, product_ == kSuperProduct ? 800.0f : 730.0f}),
        anchor::bottomLeft, {810, middle});
    createRewards(middle);
    createBenefit(middle);
    put(menu_.get(),
        CommonTitleItem::createWide(season::text("Continue"), onClick([this] { dismissAlert(); }), 700),
        anchor::bottomLeft, {810, season::byTheme(75.0f, 80.0f, 60.0f)});
    return true;
}

void SeasonPassPurchaseSuccessAlert::createRewards(float middle) {
    const bool isBoth = product_ == kSuperProduct;
    for (Reward* const reward : current::seasonPass().getPaidRewards()) {
        const bool isEnergy = reward->getType() == kRewardEnergy;
        const Vec2 at = product_ == kVipProduct ? Vec2{430, middle}
                        : isEnergy              ? Vec2{435, middle + (isBoth ? 235.0f : 0)}
                                                : Vec2{290, middle - (isBoth ? 105.0f : 0)};
        rewards_.append(put(this, RewardNode::create(reward, true), anchor::bottomLeft, at));
    }
    if (product_ == kVipProduct) return;
    const float y = middle - (isBoth ? 105.0f : 0);
    put(this, seasonPassPoint(), anchor::bottomLeft, {600, y});
    put(this, ::frame(purchaseFrame("arrow")), anchor::bottomLeft, {660, y - 30});
    put(this, season::goldLabel("+" + std::to_string(settings()->getSuperOrderExtraProgress()), 60, {}),
        anchor::bottomLeft, {675, y + 90});
    put(this, season::goldLabel(season::text("ExtraOrder"), 60, {360, 150}), anchor::bottomLeft,
        {600, y - 150});
}

void SeasonPassPurchaseSuccessAlert::createBenefit(float middle) {
    const bool isVip = product_ == kVipProduct, isUpgrade = product_ == kSuperUpgradeProduct;
    put(this, picture(season::file("benefit_and")), anchor::bottomLeft, {isVip ? 710.0f : 785.0f, middle});
    Node* const benefit = isUpgrade ? static_cast<Node*>(season::frame("endless"))
                                    : picture(season::file(isVip ? "benefit_vip" : "benefit_super"));
    if (isUpgrade) benefit->setScale(0.82f);
    const float x = isVip ? 1140 : 1160;
    put(this, benefit, anchor::bottomLeft, {x, middle});
    const float half = benefit->getContentSize().height * benefit->getScaleY() * kDesignScale / 2;
    put(this, season::goldLabel(season::text(isUpgrade ? "Endless" : "PremiumInfo"), 60, {520, 150}),
        anchor::bottomLeft, {x, middle + (isUpgrade ? 30.0f : 0) - half})
        ->setAnchorPoint(anchor::top);
}

void SeasonPassPurchaseSuccessAlert::dismiss(bool animated) {
    if (!isDidDismiss() && collectRewardCallback)
        for (RewardNode* const reward : rewards_)
            collectRewardCallback(NodeUtil::convertToWorldSpace(reward), reward->getReward());
    AlertBoard::dismiss(animated);
}
