#include "ui/PurchaseAlert.h"

#include "config/IAPProductCfg.h"
#include "framework/localization/TDLocalizedFile.h"
#include "platform/IAPTransaction.h"
#include "ui/AlertInfoLabel.h"
#include "ui/ClaimChestLayer.h"
#include "ui/GridNode.h"
#include "ui/TitleRibbon.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kSuccessTitle = "Alert/PurchaseAlert/PurchaseSuccessful/PurchaseSuccessful.webp";
constexpr float kTitleSize = 110;
constexpr float kInfoWidth = 1000;
// Two lines of high letters use the room around them.
constexpr ByLanguage kInfoHeight{150, {{kLanguageThai, 190}, {kLanguageHindi, 190}}};

}  // namespace

// --- PurchaseSuccessLayer ---

ClaimRewardsLayer* PurchaseSuccessLayer::createIAPTransaction(IAPTransaction* transaction) {
    if (!transaction) return create(Vector<Reward*>());
    const Vector<Reward*>& rewards = transaction->getRewards();
    if (IAPProductCfg::isPreregPack(transaction->getProductID()))
        return ClaimPreregPackLayer::create(rewards);
    return create(rewards);
}

void PurchaseSuccessLayer::showTitle() {
    const std::string file = TDLocalizedFile::sharedInstance()->getLocalizedFile(kSuccessTitle, true);
    appear(picture(file), getTitlePositionY(), 0.1f);
}

void PurchaseSuccessLayer::showInfo() {
    LabelExt* const info = createInfoLabel(text("Purchase.successfulInfo"));
    info->setMaxLineWidth(design(1160));
    appear(GridNode::create(design(10), frame("Common/tick.png"), info), -rewardsHeight_ / 2 - 180, 0.2f);
}

// --- PurchaseAlert ---

PurchaseAlert::PurchaseAlert(IAPProductID product, bool successful, std::string info)
    : AlertBoard({.background = "Common/AlertBg_2.webp",
                  .size = {1531, 1436},
                  .sheets = {"Alert/PurchaseAlert/PurchaseAlert"}}),
      product_(product),
      successful_(successful),
      info_(std::move(info)) {}

const char* PurchaseAlert::getPurchaseIconFileName() const {
    return IAPProductCfg::isMergeStoreDiamonds(product_) ? "Common/purchaseIcon_gems.webp"
                                                         : "Common/purchaseIcon_box.webp";
}

bool PurchaseAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, titleRibbon(text(successful_ ? "Purchase.successful" : "Purchase.cancelled"), kTitleSize),
        anchor::top, {0, -100});
    put(this, picture(getPurchaseIconFileName()), anchor::bottom, {0, 930});

    SpriteExt* const panel = put(this, frame("PurchaseAlert/bg.png"), anchor::bottom, {0, 530});
    const char* const usual = successful_ ? "Purchase.successfulInfo" : "Purchase.cancelledInfo";
    AlertInfoLabel* const info = AlertInfoLabel::create(info_.empty() ? text(usual) : info_, 0);
    if (info_.empty()) info->setPerfectWidth(design(kInfoWidth));
    else info->setPerfectDimension(design(Size{kInfoWidth, kInfoHeight}));
    put(panel,
        GridNode::create(design(20),
                         frame(successful_ ? "PurchaseAlert/success.png" : "PurchaseAlert/fail.png"), info),
        anchor::middle);

    addAnswer({text("Common.OK")}, 260);
    return true;
}
