#include "liveops/sales/EnergySaleAlert.h"

#include <algorithm>

#include "common/CommonUtil.h"
#include "common/Scenes.h"
#include "data/Current.h"
#include "data/player/EnergyData.h"
#include "engine/base/Text.h"
#include "framework/sprite/TDLabelSpriteFrame.h"
#include "ui/DiscountNode.h"
#include "ui/Format.h"
#include "ui/Look.h"
#include "ui/ResourceManager.h"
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

constexpr TextLook kValue{.size = {70, {{kLanguageThai, 60}}}, .color = 0xfdff45ff, .outline = 0xbb420cff};
constexpr ByLanguage kValueLift{0, {{kLanguageThai, 10}}};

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

EnergySaleAlert_BuyAll* EnergySaleAlert::create() {
    MergeEnergySaleData* const sale = current::merge().getEnergySaleData();
    return sale->isActive() && sale->getEnergySaleType() == kOnlySale ? EnergySaleAlert_1::create(sale)
                                                                      : nullptr;
}

EnergySaleAlert_1::EnergySaleAlert_1(MergeEnergySaleData* sale)
    : EnergySaleAlert_BuyAll({.size = kPage,
                              .close = "MergeEnergySaleAlert/closeButton.png",
                              .closeAt = {1442, 2551},
                              .sheets = {"MergeLayer/Alert/MergeEnergySaleAlert"}},
                             kPaySceneEnergySale, sale) {}

bool EnergySaleAlert_1::createView() {
    if (!EnergySaleAlert_BuyAll::createView()) return false;
    createBanner();
    createRefillLabel();
    return true;
}

void EnergySaleAlert_1::createTimer() {
    put(this,
        TimerPanel::create({.frame = "MergeEnergySaleAlert/countDownBg.png",
                            .text = {.fontSize = 65, .color = 0xcb634dff},
                            .clockScale = 0.7f,
                            .clockAt = {54, 0}},
                           [this] { return getRemainSeconds(); }),
        anchor::bottom, {0, 2036}, 100);
}

void EnergySaleAlert_1::createBanner() {
    Node* const banner =
        put(this, picture("MergeLayer/Alert/MergeEnergySaleAlertBg.webp"), anchor::bottom, {-8, 2316});
    LocalizedLabel* const title =
        put(banner, label(text("EnergySale.Title"), kTitle, {750}), anchor::top, {8, -kTitleDrop});
    title->setArched(design(kTitleArch), 1, -1);
}

// --- Offers ---

struct EnergySaleCell_1::Look {
    uint32_t color;
    float energyY, buyY, discountY;     // but for the button all from the middle
    float originalY, strikeX, strikeY;  // of what it costs otherwise
};

SpecialSaleCell* EnergySaleAlert_1::createCell(int index, IAPProduct* product) {
    constexpr Vec2 kPlaces[] = {{-510, 1283}, {0, 1243}, {510, 1175}};
    if (!product) return nullptr;
    EnergySaleCell_1* const cell = makePooled<EnergySaleCell_1>(index, product);
    cell->initCell();
    return put(this, cell, anchor::bottom, kPlaces[index - 1]);
}

EnergySaleCell_1::EnergySaleCell_1(int index, IAPProduct* product)
    : SpecialSaleCell(index, product), look_([index]() -> const Look& {
          static constexpr Look kLooks[] = {
              {0x1574bdff, -8, 13, 284, -304, 0, -340},
              {0xc06e25ff, 32, 21, 325, -389, -10, -431},
              {0xbf2ea9ff, 100, 23, 397, -478, -20, -523},
          };
          return kLooks[index - 1];
      }()) {
    buttonWidth_ = 430;
    buttonY_ = look_.buyY;
}

EnergySaleCell_1::~EnergySaleCell_1() { ResourceManager::removeTextureForKey(getPicture()); }

std::string EnergySaleCell_1::getPicture() const {
    return "MergeLayer/Alert/MergeEnergySaleCellBg_" + std::to_string(getIndex()) + ".webp";
}

void EnergySaleCell_1::createBackgroundNode() {
    Node* const paper = picture(getPicture());
    setContentSize(paper->getContentSize());
    put(this, paper, anchor::middle);
}

void EnergySaleCell_1::createRewards() {
    put(this, frame("MergeEnergySaleAlert/energy.png"), anchor::middle, {10, look_.energyY});
    put(this,
        TDLabelSpriteFrame::create(std::to_string(getRewardCount(kRewardEnergy)),
                                   "MergeEnergySaleAlert/EnergyNumber/"),
        anchor::middle, {0, look_.energyY - 162});
    if (TDLanguageManager::currentGameLanguage() != kLanguageHindi) createOriginalPrice();
    if (getIndex() != 3) return;
    Node* const ribbon = put(this, frame("MergeEnergySaleAlert/colorLabel.png"), anchor::middle, {-3, -343});
    put(ribbon, label(text("EnergySale.Value"), kValue, {320}), anchor::middle, {0, kValueLift});
}

void EnergySaleCell_1::createDiscountNode() {
    put(this, DiscountNode::create(getDiscount(), discountLook()), anchor::middle, {145, look_.discountY});
}

void EnergySaleCell_1::createOriginalPrice() {
    const TextLook look{.size = 60, .color = look_.color};
    original_ = put(this, group({}), anchor::middle);
    put(original_, label(text("EnergySale.Origin"), look, {400}), anchor::middle,
        {look_.strikeX, look_.originalY});
    put(original_, frame("MergeEnergySaleAlert/redline.png"), anchor::middle, {look_.strikeX, look_.strikeY},
        1);
    originalPrice_ =
        put(original_, label("", look, {370}), anchor::middle, {look_.strikeX, look_.strikeY - 30});
}

void EnergySaleCell_1::updatePriceLabel() {
    SpecialSaleCell::updatePriceLabel();
    if (!original_) return;
    const std::string price = getOriginalPrice(getProduct()->getPrice()->getString());
    originalPrice_->setString(price);
    original_->setVisible(!price.empty());
}

std::string EnergySaleCell_1::getOriginalPrice(const std::string& price) {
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

void EnergySaleAlert_1::createRefillLabel() {
    refill_ = put(this, label("", {.size = 70}, {1200}), anchor::bottom, {0, kRefillY});
    energyIcon_ = put(this, frame("MergeEnergySaleAlert/energy.png"), anchor::bottom, {0, kRefillY});
    energyIcon_->setScale(0.25f);
    updateRefillLabel(0);
    schedule(&EnergySaleAlert_1::updateRefillLabel, 1);
}

void EnergySaleAlert_1::updateRefillLabel(float) {
    EnergyData& energy = current::energy();
    energy.updateEnergy();
    const int missing = energy.getMaxNum() - energy.getDisplayEnergys();
    const double next = energy.getDisplayNextEnergyTime();
    const int seconds = static_cast<int>(std::max(next, 0.0)) + DataConstant::kEnergyChargeCD * (missing - 1);
    const bool isComing = missing > 0 && (next < 0 || seconds > 0);
    refill_->setVisible(isComing);
    energyIcon_->setVisible(isComing);
    if (!isComing) return;
    const std::string time = next < 0 ? "--:--:--" : CommonUtil::secondsFormatting(seconds, false);
    const std::string most = "#" + std::to_string(energy.getMaxNum()) + "#";
    refill_->setHightLightString(util::Format(text("EnergySale.Wait"), time, most), Color3::white,
                                 kHighlight);
    const float half = refill_->getContentSize().width * refill_->getScaleX() / 2;
    energyIcon_->setPositionX(refill_->getPositionX() + half + design(10) +
                              energyIcon_->getContentSize().width * energyIcon_->getScaleX() / 2);
}
