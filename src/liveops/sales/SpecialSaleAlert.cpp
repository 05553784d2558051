#include "liveops/sales/SpecialSaleAlert.h"

#include "config/IAPProductCfg.h"
#include "platform/IAPManager.h"
#include "platform/IAPTransaction.h"
#include "platform/TAEvents.h"
#include "ui/ClaimRewardsLayer.h"
#include "ui/CommonItems.h"
#include "ui/Look.h"
#include "ui/PurchaseAlert.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kLocked{.color = 0x77ffe7ff, .outline = 0x185e72ff, .shadow = 0x185e72ff};
constexpr ByLanguage kLockedSize{90,
                                 {{kLanguageSimplifiedChinese, 80},
                                  {kLanguageTraditionalChinese, 80},
                                  {kLanguageJapanese, 80},
                                  {kLanguageThai, 95}}};

constexpr TextLook kBuyAll{.color = 0xfffd3fff, .outline = 0x9e0a09ff};
constexpr ByLanguage kBuyAllSize{60,
                                 {{kLanguageSimplifiedChinese, 55},
                                  {kLanguageTraditionalChinese, 55},
                                  {kLanguageJapanese, 55},
                                  {kLanguageKorean, 55}}};
constexpr ByLanguage kBuyAllY{205, {{kLanguageHindi, 195}}};
constexpr float kBuyAllPriceScale = 1.5f * 0.7f;

}  // namespace

SpecialSaleAlert_Base::SpecialSaleAlert_Base(AlertLook look, TAPayScene scene,
                                             const std::vector<IAPProductID>& products, int cells)
    : IAPAlert(std::move(look)), scene_(scene), cellCount_(cells) {
    for (const IAPProductID id : products)
        if (IAPProduct* const product = IAPManager::sharedInstance()->getProduct(id))
            products_.append(product);
}

bool SpecialSaleAlert_Base::createView() {
    if (!IAPAlert::createView()) return false;
    createTitle();
    createTimer();
    createCells();
    return true;
}

// --- Cells ---

void SpecialSaleAlert_Base::createCells() {
    for (int index = 1; index <= cellCount_; ++index) {
        IAPProduct* const product = index <= products_.size() ? products_[index - 1] : nullptr;
        SpecialSaleCell* const cell = createCell(index, product);
        if (!cell) continue;
        cell->buyCallback = [this](IAPProduct* bought) { onDidPurchaseProduct(bought); };
        cell->freeCallback = [this](int tapped) { onDidFreeMenuItem(tapped); };
        cell->lockedCallback = [this](int tapped) { onDidLockedMenuItem(tapped); };
        cell->updateCell(getCellStatus(index));
        cells_.append(cell);
    }
}

void SpecialSaleAlert_Base::updateProductPrice() {
    for (SpecialSaleCell* const cell : cells_) cell->updatePriceLabel();
}

void SpecialSaleAlert_Base::showLockedInfo(const char* key) {
    if (!lockedInfo_) {
        lockedInfo_ = put(this, label("", kLocked.sized(kLockedSize), {1400, 200}), anchor::middle, {}, 2000);
        lockedInfo_->setLineKerning(design(-15));
    }
    lockedInfo_->setString(text(key));
    floatAway(lockedInfo_, {0, -400});
}

// --- Purchases ---

void SpecialSaleAlert_Base::onDidPurchaseProduct(IAPProduct* product) {
    const Ptr<TAEventPay> event = make<TAEventPay>(product, scene_);
    IAPManager::sharedInstance()->purchaseProduct(product, event);
}

bool SpecialSaleAlert_Base::isCanHandleProduct(IAPProductCfg* product) {
    if (!product) return false;
    for (const IAPProduct* const own : products_)
        if (own->getProductID() == product->getProductID()) return true;
    return false;
}

void SpecialSaleAlert_Base::didPendingPurchaseCompleted(IAPTransaction* transaction) {
    setPurchasedTransaction(transaction);
    didPurchaseCompleted();
}

void SpecialSaleAlert_Base::showActionDone() {
    IAPAlert::showActionDone();
    checkPendingTransaction();
}

// --- All at once ---

bool SpecialSaleAlert_BuyAll::createView() {
    if (!SpecialSaleAlert_Base::createView()) return false;
    createBuyAllMenuItem();
    return true;
}

void SpecialSaleAlert_BuyAll::createBuyAllMenuItem() {
    MenuItemSpriteExt* const item =
        MenuItemSpriteExt::create("Common/button_buyAll.png", onPrice([this] {
                                      if (!getProducts().empty()) onDidPurchaseProduct(getProducts().last());
                                  }),
                                  Size::zero);
    put(item, label(text("SpecialOffer.BuyAll"), kBuyAll.sized(kBuyAllSize), {500}), anchor::bottom,
        {0, kBuyAllY});
    buyAllPrice_ = put(item, priceLabel(getBuyAllPrice(), kBuyAllPriceScale), anchor::bottom, {0, 105});
    buyAllPrice_->setPerfectWidth(design(700));
    put(menu_.get(), item, anchor::bottom, {0, getBuyAllPositionY()})->setRepeatBonuceAction(true);
}

std::string SpecialSaleAlert_BuyAll::getBuyAllPrice() const {
    return getProducts().empty() ? "" : getProducts().last()->getPrice()->getString();
}

void SpecialSaleAlert_BuyAll::updateProductPrice() {
    if (buyAllPrice_) buyAllPrice_->setString(getBuyAllPrice());
    SpecialSaleAlert_Base::updateProductPrice();
}

// --- One after another ---

void SpecialSaleAlert_Steps::didClaim() {
    isClaimedReward_ = true;
    for (SpecialSaleCell* const cell : getCells()) cell->updateCell(getCellStatus(cell->getIndex()));
}

void SpecialSaleAlert_Steps::didPurchaseCompleted() {
    const Ptr<IAPTransaction> transaction = getPurchasedTransaction();
    if (!transaction) return;
    setPurchasedTransaction(nullptr);
    open(PurchaseSuccessLayer::createIAPTransaction(transaction), [this] { didClaim(); });
}

void SpecialSaleAlert_Steps::onDidFreeMenuItem(int index) {
    if (getCellStatus(index) == OfferButton::FreeLocked) return showLockedInfo(lockedInfoKey_);
    if (getProducts().empty()) return;
    const Vector<Reward*> rewards = getProducts().first()->getProductCfg()->getRewards();
    ClaimRewardsLayer* const layer = ClaimRewardsLayer::create(rewards);
    if (!layer) return;
    layer->claimCallback = [this, index, rewards](Ref*) {
        onDidClaimFreeReward(index, rewards);
        didClaim();
    };
    open(layer);
}
