#include "ui/DiscountNode.h"

#include "framework/AppConstants.h"
#include "ui/Format.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr TextLook kStandard{.outline = 0xae0000ff};

bool isChinese() {
    const TDLanguageType language = TDLanguageManager::currentGameLanguage();
    return language == kLanguageSimplifiedChinese || language == kLanguageTraditionalChinese;
}

// In tenths, as Chinese counts it: 7.5 for 25 % off.
std::string priceLeft(int percentOff) {
    const int left = 100 - percentOff;
    return std::to_string(left / 10) + (left % 10 ? "." + std::to_string(left % 10) : "");
}

}  // namespace

DiscountNode* DiscountNode::create(int percent) {
    const bool isThai = TDLanguageManager::currentGameLanguage() == kLanguageThai;
    return create(percent, {.frame = "Common/discountBg.png",
                            .value = kStandard,
                            .text = kStandard.sized(60),
                            .valueAt = isThai ? Vec2{145, 110} : Vec2{120, 170},
                            .textAt = isThai ? Vec2{120, 180} : Vec2{145, 95},
                            .width = 185,
                            .rotation = -20});
}

DiscountNode* DiscountNode::create(int percent, const _DiscountOptions& options) {
    DiscountNode* const node = makePooled<DiscountNode>();
    node->setContentSize(design(options.size));
    if (!options.frame.empty()) {
        SpriteExt* const background = frame(options.frame);
        node->setContentSize(background->getContentSize());
        put(node, background, anchor::middle);
    }

    if (isChinese() && !options.isPercentInChinese) {
        const Vec2 middle = node->getContentSize().corner() / 2 * kDesignScale;
        node->addText(label(util::Format(text("SpecialOffer.off"), priceLeft(percent)), options.value),
                      options.value, options.chineseAt == Vec2() ? middle : options.chineseAt, options);
        return node;
    }
    LabelExt* const value =
        LabelExt::createWithTTF(std::to_string(percent) + "%", kDefaultFontName, design(options.value.size));
    node->addText(value, options.value, options.valueAt, options);
    node->addText(label(text(options.textKey), options.text), options.text, options.textAt, options);
    return node;
}

void DiscountNode::addText(LabelExt* label, const TextLook& look, Vec2 place,
                           const _DiscountOptions& options) {
    applyLook(label, look);
    if (options.width > 0) label->setPerfectWidth(design(options.width));
    put(this, label, anchor::bottomLeft, place)->setRotation(options.rotation);
}
