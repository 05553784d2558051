#include "settings/PersonalizedAdsAlert.h"

#include "common/CommonUtil.h"
#include "engine/action/Composite.h"
#include "engine/scene/Director.h"
#include "framework/event/TDEventCenter.h"
#include "framework/localization/TDLocalizedFile.h"
#include "platform/AdCallbacks.h"
#include "ui/AlertMenuItem.h"
#include "ui/GridNode.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kPageHeight = 2880;  // a lower screen shrinks the page
constexpr Vec2 kCloseInset{150, 150};
constexpr float kAnswerDelay = 0.1f, kRequestTime = 2;

constexpr ATTPreScene kPrePrompt = 1;

constexpr TextLook kTitle{.size = 120,
                          .color = 0xfde815ff,
                          .outline = 0xdd6300ff,
                          .outlineWidth = 3,
                          .shadow = 0xa61400ff,
                          .shadowOffset = {0, -8}};
constexpr float kTitleY = 950, kFirstTextY = 500;
constexpr ByLanguage kFontSize{70, {{kLanguageThai, 90}}};
constexpr float kLineKerning = -8, kUnderline = 6;
constexpr float kTextX = -720, kTickScale = 0.8f, kTickSpacing = 20;
constexpr ByLanguage kReasonGap{
    30, {{kLanguageRussian, 40}, {kLanguageGerman, 40}, {kLanguageFrench, 40}, {kLanguageIndonesian, 40}}};
constexpr float kMainItemY = -850, kLinkY = -1050;

// The whole screen. Its close button keeps its place there when the page shrinks.
AlertLook page() {
    const Size screen = Director::shared().getWinSize() * kDesignScale;
    const Vec2 middle = screen.corner() / 2;
    const Vec2 corner = screen.corner() - Vec2{0, CommonUtil::getSafeTopEdge() * kDesignScale} - kCloseInset;
    const float scale = std::min(screen.height / kPageHeight, 1.0f);
    return {.size = screen,
            .close = "Common/button_close_5.png",
            .closeAt = middle + (corner - middle) / scale,
            .perfectHeight = kPageHeight};
}

// In exactly this size, which `label` would adapt to the language once more.
LabelExt* paragraph(const std::string& key, const TextLook& look, Size fit, TextHAlignment alignment) {
    LabelExt* const words = LabelExt::createWithLocalizationTTF(text(key), design(look.size));
    applyLook(words, look);
    words->setAlignment(alignment, TextVAlignment::Center);
    words->setLineKerning(design(kLineKerning));
    words->setPerfectDimension(design(fit));
    return words;
}

LabelExt* message(const std::string& key, Size fit, TextHAlignment alignment = TextHAlignment::Left) {
    return paragraph(key, {.size = kFontSize}, fit, alignment);
}

}  // namespace

MenuItemSpriteExt* underlinedItem(const std::string& title, const TextLook& look, float width,
                                  const MenuItem::Callback& callback) {
    LocalizedLabel* const words = label(title, look, {width});
    words->setUnderline(true);
    words->setUnderlineWidth(design(kUnderline));
    Node* const area = group(words->getContentSize() * words->getScale() * kDesignScale);
    put(area, words, anchor::middle);
    return MenuItemSpriteExt::create(area, nullptr, callback);
}

// --- What both say ---

ConsentAlert::ConsentAlert(const char* answerEvent) : AlertBoard(page()), answerEvent_(answerEvent) {}

bool ConsentAlert::createView() {
    if (!AlertBoard::createView()) return false;
    put(this, paragraph("PersonalizedAds.Title", kTitle, {1300, 300}, TextHAlignment::Center), anchor::middle,
        {0, kTitleY});
    return true;
}

// Each may take two lines.
void ConsentAlert::createReasons(float y) {
    float half = 0;
    for (int line = 3; line <= 5; ++line) {
        SpriteExt* const tick = frame("Common/tick.png");
        tick->setScale(kTickScale);
        LabelExt* const words = message("PersonalizedAds.Message" + std::to_string(line), {1300, 160});
        const float above = half;
        half = std::max(tick->getContentSize().height * kTickScale,
                        words->getContentSize().height * words->getScaleY()) *
               kDesignScale / 2;
        if (line > 3) y -= above + kReasonGap + half;
        put(this, GridNode::create(design(kTickSpacing), tick, words), anchor::middle, {kTextX, y})
            ->setAnchorPoint(anchor::left);
    }
}

void ConsentAlert::onEnter() {
    AlertBoard::onEnter();
    TDEventCenter::sharedInstance()->addListener(answerEvent_, this, [this](TDEvent*) {
        runAction(after(kAnswerDelay, [this] { consentAnswered(); }));
    });
}

// --- The consent to advertising ---

PersonalizedAdsAlert::PersonalizedAdsAlert(PersonalizedAdsType type)
    : ConsentAlert(kAdConsentCallbackEventUMPDidObtain), type_(type) {}

bool PersonalizedAdsAlert::createView() {
    if (!ConsentAlert::createView()) return false;
    put(this, message("PersonalizedAds.Message1", {1440, 600}, TextHAlignment::Center), anchor::middle,
        {0, kFirstTextY});
    put(this, message("PersonalizedAds.Message2", {1440, 200}), anchor::middle, {kTextX, 80})
        ->setAnchorPoint(anchor::left);
    createReasons(-60);

    const auto showOptions = onClick([] { AdManager::showUMPConsentOptionsAlert(); });
    if (type_ == kConsentRefused) {
        put(menu_.get(), AlertMenuItem::createWithTitle(text("AboutUs.UpdateConsents2"), showOptions),
            anchor::middle, {0, kMainItemY});
        return true;
    }
    put(menu_.get(),
        AlertMenuItem::createWithTitle(text("Common.OK"),
                                       [this](Ref* sender) { closeMenuItemAction(sender); }),
        anchor::middle, {0, kMainItemY});
    MenuItemSpriteExt* const link =
        underlinedItem(text("AboutUs.UpdateConsents"), {.size = 70}, 1200, showOptions);
    link->setZoomActionEnable(false);
    put(menu_.get(), link, anchor::middle, {0, kLinkY});
    return true;
}

void PersonalizedAdsAlert::consentAnswered() {
    if (AdManager::isUMPConsentObtainedAndAccepted()) dismissAlert();
}

// --- The question about tracking ---

ATTPersonalizedAdsAlert::ATTPersonalizedAdsAlert(ATTDisplayScene scene)
    : ConsentAlert(kAdConsentCallbackEventATTDidObtain), scene_(scene) {}

bool ATTPersonalizedAdsAlert::createView() {
    if (!ConsentAlert::createView()) return false;
    const std::string illustration =
        TDLocalizedFile::sharedInstance()->getLocalizedFile("Alert/ATTPersonalizedAds/ATT.webp", true);
    put(this, picture(illustration), anchor::middle, {0, 460});
    put(this, message("PersonalizedAds.Message6", {1440, 200}), anchor::middle, {kTextX, -50})
        ->setAnchorPoint(anchor::bottomLeft);
    createReasons(-140);
    put(menu_.get(),
        AlertMenuItem::createWithTitle(text("Common.Continue"), onClick([this] { personalizedAdsAction(); })),
        anchor::middle, {0, kMainItemY});
    closeMenuItem_->setVisible(false);
    return true;
}

void ATTPersonalizedAdsAlert::personalizedAdsAction() {
    if (isRequesting_) return;
    if (!AdManager::showATTConsentAlert(scene_, kPrePrompt)) {
        closeMenuItem_->setVisible(true);
        if (!AdManager::isATTConsentRequired()) dismissAlert();
        return;
    }
    isRequesting_ = true;
    runAction(after(kRequestTime, [this] {
        isRequesting_ = false;
        closeMenuItem_->setVisible(true);
    }));
}
