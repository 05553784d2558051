#include "liveops/sales/EnergySaleAlert.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "config/IAPProductCfg.h"
#include "data/DataManager.h"
#include "data/merge/MergeData.h"
#include "data/player/EnergyData.h"
#include "engine/base/Text.h"
#include "framework/AppConstants.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/DiscountNode.h"
#include "ui/Format.h"
#include "ui/Look.h"
#include "ui/TimerPanel.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kOnlySale = 1;
constexpr Size kPage{1620, 2880};

constexpr TextLook kTitle{.size = 108, .color = 0xfff000ff, .outline = 0xa71290ff, .outlineWidth = 6};
constexpr ByLanguage kTitleDrop{190,
                                {{kLanguageTraditionalChinese, 195},
                                 {kLanguageJapanese, 195},
                                 {kLanguageThai, 200},
                                 {kLanguageHindi, 205}}};
constexpr ByLanguage kTitleArch{2500, {{kLanguageRussian, 3500}}};

constexpr float kRefillY = 269;
constexpr Color3 kHighlight{255, 198, 10};

constexpr TextLook kValue{.size = 70, .color = 0xfdff45ff, .outline = 0xbb420cff};

_DiscountOptions discountLook() {
    const bool isThai = TDLanguageManager::currentGameLanguage() == kLanguageThai;
    const TextLook letters{.size = 60, .outline = 0xab4914ff, .outlineWidth = 6};
    return {.frame = "MergeEnergySaleAlert/sale.png",
            .value = letters.sized(75),
            .text = letters,
            .valueAt = isThai ? Vec2{140, 100} : Vec2{120, 160},
            .textAt = isThai ? Vec2{120, 170} : Vec2{130, 90},
            .textKey = "EnergySale.More",
            .isPercentInChinese = true,
            .width = 200,
            .rotation = -12};
}

}  // namespace

struct EnergySaleAlert::Cell {
    int number;
    Vec2 at;  // from the middle of the window's lower edge
    uint32_t color;
    float energyY, buyY, discountY;     // all from the middle of the cell
    float originalY, strikeX, strikeY;  // of what it costs otherwise
};

EnergySaleAlert* EnergySaleAlert::create() {
    MergeEnergySaleData* const sale = DataManager::currentMergeData()->getEnergySaleData();
    return sale->isActive() && sale->getEnergySaleType() == kOnlySale ? createAlert<EnergySaleAlert>(sale)
                                                                      : nullptr;
}

EnergySaleAlert::EnergySaleAlert(MergeEnergySaleData* sale)
    : SpecialSaleAlert({.size = kPage,
                        .close = "MergeEnergySaleAlert/closeButton.png",
                        .closeAt = {1442, 2551},
                        .sheets = {"MergeLayer/Alert/MergeEnergySaleAlert"}},
                       kPaySceneEnergySale, sale->getProductIDs()),
      sale_(sale) {}

bool EnergySaleAlert::createView() {
    static constexpr Cell kCells[] = {
        {1, {-510, 1283}, 0x1574bdff, -8, 13, 284, -304, 0, -340},
        {2, {0, 1243}, 0xc06e25ff, 32, 21, 325, -389, -10, -431},
        {3, {510, 1175}, 0xbf2ea9ff, 100, 23, 397, -478, -20, -523},
    };
    if (!SpecialSaleAlert::createView()) return false;
    put(this,
        TimerPanel::create({.frame = "MergeEnergySaleAlert/countDownBg.png",
                            .text = {.fontSize = 65, .color = 0xcb634dff},
                            .clockScale = 0.7f,
                            .clockAt = {54, 0}},
                           [this] { return sale_->getRemainSeconds(); }),
        anchor::bottom, {0, 2036}, 100);
    for (int i = 0; i < std::min(getProducts().size(), 3); ++i) createCell(kCells[i], getProducts()[i]);
    createTitle();
    createRefillLabel();
    return true;
}

void EnergySaleAlert::createTitle() {
    Node* const banner =
        put(this, picture("MergeLayer/Alert/MergeEnergySaleAlertBg.webp"), anchor::bottom, {-8, 2316});
    LocalizedLabel* const title =
        put(banner, label(text("EnergySale.Title"), kTitle, {750}), anchor::top, {8, -kTitleDrop});
    title->setArched(design(kTitleArch), 1, -1);
}

// --- Offers ---

void EnergySaleAlert::createCell(const Cell& cell, IAPProduct* product) {
    Node* const paper =
        put(this, picture("MergeLayer/Alert/MergeEnergySaleCellBg_" + std::to_string(cell.number) + ".webp"),
            anchor::bottom, cell.at);
    put(paper, frame("MergeEnergySaleAlert/energy.png"), anchor::middle, {10, cell.energyY});
    const int energy = product->getProductCfg()->getRewardCount(kRewardEnergy);
    put(paper, TDLabelSpriteFrame::create(std::to_string(energy), "MergeEnergySaleAlert/EnergyNumber/"),
        anchor::middle, {0, cell.energyY - 162});
    put(paper, DiscountNode::create(product->getProductCfg()->getDiscount(), discountLook()), anchor::middle,
        {145, cell.discountY});
    const float paperBottom = cell.at.y - paper->getContentSize().height * kDesignScale / 2;
    addBuyItem(product, CommonIAPItem::createSmall(nullptr, 430),
               {cell.at.x, paperBottom + cell.buyY - kPage.height / 2});
    createOriginalPrice(paper, cell, product);
    if (cell.number != 3) return;
    Node* const ribbon = put(paper, frame("MergeEnergySaleAlert/colorLabel.png"), anchor::middle, {-3, -343});
    ribbon->setCascadeOpacityEnabled(true);
    put(ribbon, label(text("EnergySale.Value"), kValue, {400}), anchor::middle);
}

void EnergySaleAlert::createOriginalPrice(Node* paper, const Cell& cell, IAPProduct* product) {
    const std::string price = getOriginalPrice(product->getPrice()->getString());
    if (price.empty() || TDLanguageManager::currentGameLanguage() == kLanguageHindi) return;
    const TextLook look{.size = 60, .color = cell.color};
    put(paper, label(text("EnergySale.Origin"), look, {400}), anchor::middle, {0, cell.originalY});
    put(paper, frame("MergeEnergySaleAlert/redline.png"), anchor::middle, {cell.strikeX, cell.strikeY}, 1);
    LocalizedLabel* const original =
        put(paper, label(price, look, {370}), anchor::middle, {cell.strikeX, cell.strikeY - 30});
    originalPrices_.emplace_back(product, original);
}

void EnergySaleAlert::updateProductPrice() {
    SpecialSaleAlert::updateProductPrice();
    for (const auto& [product, original] : originalPrices_)
        original->setString(getOriginalPrice(product->getPrice()->getString()));
}

std::string EnergySaleAlert::getOriginalPrice(const std::string& price) {
    std::u32string letters = toCodePoints(price).value_or(U"");
    for (size_t i = 0; i < letters.size(); ++i) {
        for (const char32_t zero : {U'0', U'\u0660', U'\u06f0'}) {
            if (letters[i] < zero || letters[i] > zero + 9) continue;
            const char32_t tripled = 3 * (letters[i] - zero);
            if (tripled == 0) return {};  // it could not be told from the price
            std::u32string digits(1, zero + tripled % 10);
            if (tripled > 9) digits.insert(0, 1, zero + tripled / 10);
            return toUtf8(letters.replace(i, 1, digits)).value_or("");
        }
    }
    return {};
}

// --- The energy that comes by itself ---

void EnergySaleAlert::createRefillLabel() {
    refill_ = put(this, label("", {.size = 70}, {1200}), anchor::bottom, {0, kRefillY});
    energyIcon_ = put(this, frame("MergeEnergySaleAlert/energy.png"), anchor::bottom, {0, kRefillY});
    energyIcon_->setScale(0.25f);
    updateRefillLabel(0);
    schedule(&EnergySaleAlert::updateRefillLabel, 1);
}

void EnergySaleAlert::updateRefillLabel(float) {
    EnergyData* const energy = DataManager::currentUser()->getEnergyData();
    energy->updateEnergy();
    const int missing = energy->getMaxNum() - energy->getDisplayEnergys();
    const double next = energy->getDisplayNextEnergyTime();
    const int seconds = static_cast<int>(std::max(next, 0.0)) + DataConstant::kEnergyChargeCD * (missing - 1);
    const bool isComing = missing > 0 && (next < 0 || seconds > 0);
    refill_->setVisible(isComing);
    energyIcon_->setVisible(isComing);
    if (!isComing) return;
    const std::string time = next < 0 ? "--:--:--" : CommonUtil::secondsFormatting(seconds, false);
    const std::string most = "#" + std::to_string(energy->getMaxNum()) + "#";
    refill_->setHightLightString(util::Format(text("EnergySale.Wait"), time, most), Color3::white,
                                 kHighlight);
    const float half = refill_->getContentSize().width * refill_->getScaleX() / 2;
    energyIcon_->setPositionX(refill_->getPositionX() + half + design(10) +
                              energyIcon_->getContentSize().width * energyIcon_->getScaleX() / 2);
}
