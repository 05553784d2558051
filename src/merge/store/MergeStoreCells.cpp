#include "merge/store/MergeStoreCells.h"

#include "config/IAPProductCfg.h"
#include "engine/action/Composite.h"
#include "engine/action/IntervalActions.h"
#include "framework/value/TDString.h"
#include "platform/IAPManager.h"
#include "ui/MergeItemRes.h"
#include "ui/PricePause.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kButtonWidth = 430, kButtonY = 115;
constexpr TextLook kSoldOut{.size = 60, .color = 0x3f5b8aff};
constexpr float kTurn = 2;  // of the wheel that stands for loading

constexpr IAPProductID kPopular = 3, kBestValue = 6;

}  // namespace

MergeStoreCell::MergeStoreCell(const char* ground) : menu_(TDScrollMenu::create()) {
    SpriteExt* const card = frame(ground);
    setContentSize(card->getContentSize());
    put(this, card, anchor::middle);
    menu_->setContentSize(getContentSize());
    addChild(menu_, 100);
}

void MergeStoreCell::putInMenu(MenuItemSpriteExt* button) {
    put(menu_, button, anchor::bottom, {0, kButtonY})->setRepeatBonuceAction(true);
}

// --- Items ---

MergeStoreItemCell::MergeStoreItemCell() : MergeStoreCell("MergeStoreAlert/itemBg_1.png") {
    const auto info = [this] {
        if (item_ && onInfo) onInfo(item_->getItemID(), item_->getItemLevel());
    };
    put(menu_,
        MenuItemSpriteExt::create("MergeStoreAlert/button_help.png", onClick(info), design(Size{110, 110})),
        anchor::bottomLeft, {430, 600});
    const auto buy = onPrice([this] { onPurchase(this); });
    price_ = putButton(CommonDiamondsItem::createSmall(0, buy, kButtonWidth));
    free_ = putButton(CommonTitleItem::createSmall(text("Common.Free"), buy, kButtonWidth));
    video_ =
        putButton(CommonVideoItem::createBlueSmall(onPrice([this] { onWatchVideo(this); }), kButtonWidth));

    picture_ = put(this, SpriteExt::create(), anchor::bottom, {0, 440});
    count_ =
        put(this, TDLabelSpriteFrame::create("", "MergeStoreAlert/ItemNumber/"), anchor::bottom, {0, 250});
    count_->setCharacterOffset(design(Vec2{-2, 0}));
    soldOut_ =
        put(this, stretched("MergeStoreAlert/outStockBg.png", {404, 109}), anchor::bottom, {0, kButtonY});
    put(soldOut_, label(text("MergeStore.SoldOut", kMergeTextFile), kSoldOut, {360}), anchor::middle);
}

void MergeStoreItemCell::reloadCell(MergeStoreItem* item) {
    if (item_ && item != item_) {  // a finger on the price, or on its way to it, means the offer before
        menu_->letGo();
        PricePause::begin();
    }
    item_ = item;
    setVisible(item);
    if (!item) return;
    picture_->setSpriteFrame(MergeItemRes::getItemSpriteFrameName(item->getItemID(), item->getItemLevel()));
    picture_->setScale(1.2f * MergeItemRes::getItemResScale(item->getItemID()));
    updateCount();
}

void MergeStoreItemCell::updateCount() {
    if (!item_) return;
    count_->setString(std::to_string(item_->getRemainCount()) + "/" + std::to_string(item_->getCapacity()));
    const int diamonds = item_->getDiamonds();
    const bool isSoldOut = item_->isSoldOut();
    price_->updateDiamonds(diamonds);
    price_->setVisible(!isSoldOut && !sellsForVideo_ && diamonds >= 1);
    free_->setVisible(!isSoldOut && !sellsForVideo_ && diamonds < 1);
    video_->setVisible(!isSoldOut && sellsForVideo_);
    soldOut_->setVisible(isSoldOut);
}

void MergeStoreItemCell::setVideoAd(bool sellsForVideo) {
    sellsForVideo_ = sellsForVideo;
    updateCount();
}

MenuItemSpriteExt* MergeStoreItemCell::getPurchaseItem() const {
    if (free_->isVisible()) return free_;
    return video_->isVisible() ? static_cast<MenuItemSpriteExt*>(video_) : price_;
}

// --- Diamonds ---

struct MergeStoreDiamondsCell::Sticker {
    const char* frame;
    const char* key;
    TextLook look;
};

MergeStoreDiamondsCell* MergeStoreDiamondsCell::create(IAPProductID productID, int picture,
                                                       std::function<void(IAPProduct*)> buy) {
    static constexpr Sticker kPopularSticker{
        "MergeStoreAlert/icon_sticker_1.png", "CoinsStore.popular2", {.size = 50, .outline = 0x9200a3ff}};
    static constexpr Sticker kBestSticker{
        "MergeStoreAlert/icon_sticker_2.png", "CoinsStore.bestValue", {.size = 40, .outline = 0xb00000ff}};
    auto* const cell = makePooled<MergeStoreDiamondsCell>();
    IAPProduct* const product = IAPManager::sharedInstance()->getProduct(productID);
    cell->setVisible(product);
    if (!product) return cell;
    cell->product_ = product;
    cell->initDiamondContent(product->getProductCfg()->getRewardCount(kRewardDiamond), picture);
    cell->price_ =
        cell->putButton(CommonIAPItem::createSmall(onPrice([product, buy] { buy(product); }), kButtonWidth));
    cell->updatePriceLabel();
    if (productID == kPopular) cell->showSticker(kPopularSticker);
    if (productID == kBestValue) cell->showSticker(kBestSticker);
    return cell;
}

MergeStoreDiamondsCell* MergeStoreDiamondsCell::createVideo(int diamonds, int picture,
                                                            std::function<void()> watch) {
    auto* const cell = makePooled<MergeStoreDiamondsCell>();
    cell->initDiamondContent(diamonds, picture);
    cell->video_ = cell->putButton(CommonVideoItem::createBlueSmallWithIcon(
        onPrice(std::move(watch)), kButtonWidth, "MergeStoreAlert/icon_ad_1.png"));
    return cell;
}

void MergeStoreDiamondsCell::initDiamondContent(int diamonds, int picture) {
    put(this, frame("MergeStoreAlert/icon_diamond_" + std::to_string(picture) + ".png"), anchor::bottom,
        {0, 480});
    constexpr const char* kDigits = "MergeStoreAlert/diamondsNumber/";
    put(this, DiamondsLabel::createWithIcon(diamonds, 280, kDigits, kDigits, 0), anchor::bottom, {0, 260});
}

void MergeStoreDiamondsCell::updatePriceLabel() {
    if (price_) price_->updatePrice(product_->getPrice()->getString());
}

void MergeStoreDiamondsCell::showSticker(const Sticker& sticker) {
    SpriteExt* const ground = put(this, frame(sticker.frame), anchor::topLeft, {60, -60});
    LocalizedLabel* const title = put(ground, label(text(sticker.key), sticker.look, {140}), anchor::middle);
    title->setRotation(-15);
}

// --- New offers ---

MergeStoreAdRefreshItem* MergeStoreAdRefreshItem::create(const Callback& callback) {
    return createWith<MergeStoreAdRefreshItem>([&](MergeStoreAdRefreshItem& item) {
        if (!item.initWithTitle(frame("Common/buttonBg_8_1.png"), frame("Common/buttonBg_8_2.png"),
                                frame("Common/buttonBg_8_3.png"), nullptr, nullptr, nullptr, callback))
            return false;
        item.icon_ = put(&item, frame("MergeStoreAlert/icon_ad_1.png"), anchor::middle);
        return true;
    });
}

void MergeStoreAdRefreshItem::show(const char* icon, float scale) {
    icon_->stopAllActions();
    icon_->setRotation(0);
    icon_->setSpriteFrame(icon);
    icon_->setScale(scale);
}

void MergeStoreAdRefreshItem::showLoading() {
    show("Common/loading.png", 0.8f);
    icon_->runAction(Repeat::create(RotateBy::create(kTurn, 360)));
    setEnabled(false);
}

void MergeStoreAdRefreshItem::showWatch() {
    show("MergeStoreAlert/icon_ad_1.png", 1);
    setEnabled(true);
}

void MergeStoreAdRefreshItem::showCD() {
    show("Common/cd.png", 0.8f);
    setEnabled(false);
}
