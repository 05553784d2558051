/*
 * Builds store buttons that show a price, a title or an amount of diamonds over a shared set of
 * background pictures. The size factories pair a ButtonSize with the caller's width, and the
 * item's init then loads the background first and puts the content on top. If the background
 * fails, init returns false and the content pointers stay unset, so the other methods may only be
 * called on an item whose init succeeded. Widths are kept in design units and converted with
 * design() as late as possible.
 */
#include "ui/CommonItems.h"

#include "framework/resolution/TDResolutionManager.h"
#include "ui/Look.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// One row per button size, shared by the item classes. Price buttons read the frames and
// priceScale, title buttons the frames and fontSize, and diamond buttons the frames alone.
struct ButtonSize {
    const char* normal;
    const char* selected;
    const char* disabled;
    float priceScale, fontSize;
};

constexpr ButtonSize kSmall{"Common/buttonGreen_S_1.png", "Common/buttonGreen_S_2.png",
                            "Common/buttonDisable_S.png", 1, 95};
constexpr ButtonSize kMedium{"Common/buttonGreen_M_1.png", "Common/buttonGreen_M_2.png",
                             "Common/buttonDisable_M.png", 1.1f, 100};
constexpr ButtonSize kBig{"Common/buttonGreen_L_1.png", "Common/buttonGreen_L_2.png",
                          "Common/buttonDisable_L.png", 1.2f, 105};

constexpr float kMargin = 100;  // of a button's width that no text takes
// Heights from the middle of the button, in design units. A lone price sits 5 above it; a reduced
// one moves to 25 below, to make room for the full price 45 above.
constexpr float kPriceY = 5, kReducedY = -25, kFullPriceY = 45;
constexpr float kReducedScale = 0.9f, kFullPriceScale = 0.65f, kFullPriceWidth = 0.9f;

constexpr TextLook kTitle{.outline = 0x1aa206ff, .shadow = 0x199800ff, .shadowOffset = {0, -2}};

_IAPItemOptions priceOptions(const ButtonSize& size, float width) {
    return {size.normal, size.selected, size.disabled, width, size.priceScale};
}

// Passes 0 as titleWidth, which makes initItem derive it from the button's width. The values are
// positional, so they must keep the order of the fields in _TitleItemOptions.
_TitleItemOptions titleOptions(const ButtonSize& size, const std::string& title, float width, float scale) {
    return {size.normal, size.selected, size.disabled, title, size.fontSize, width, 0, scale};
}

}  // namespace

// --- Price ---

float priceScale() { return TDResolutionManager::sharedInstance()->getFitBackgroundNodeScale(); }

LabelExt* priceLabel(const std::string& price, float scale) {
    LabelExt* const label = LabelExt::createWithBMFont("Font/StorePrice_1.fnt", price);
    label->setOriginalScale(priceScale() * scale);
    return label;
}

CommonIAPItem* CommonIAPItem::create(const Callback& callback, const _IAPItemOptions& options) {
    return createWith<CommonIAPItem>([&](CommonIAPItem& item) { return item.initItem(callback, options); });
}

CommonIAPItem* CommonIAPItem::createSmall(const Callback& callback, float width) {
    return create(callback, priceOptions(kSmall, width));
}

CommonIAPItem* CommonIAPItem::createMedium(const Callback& callback, float width) {
    return create(callback, priceOptions(kMedium, width));
}

CommonIAPItem* CommonIAPItem::createBig(const Callback& callback, float width) {
    return create(callback, priceOptions(kBig, width));
}

bool CommonIAPItem::initItem(const Callback& callback, const _IAPItemOptions& options) {
    if (!initWithScale9Sprite(options.normalFrame, options.selectedFrame, options.disabledFrame,
                              design(options.width), callback))
        return false;
    // Kept because updatePrice and createFullPrice compute their scales from it again later.
    scale_ = options.scale;
    // The price is only a placeholder until updatePrice sets the real one.
    price_ = put(this, priceLabel("$0.99", scale_), anchor::middle, {0, kPriceY}, 1);
    // A button 500 wide leaves 400 for the price.
    priceWidth_ = options.width - kMargin;
    price_->setPerfectWidth(design(priceWidth_));
    return true;
}

// Runs once, at the first reduced price, so buttons without a discount never carry these nodes. It
// needs scale_ and priceWidth_ from initItem. On a medium button 500 wide the label gets 1.1 *
// 0.65 = 0.715 times priceScale() and a width of 400 * 0.9 = 360.
void CommonIAPItem::createFullPrice() {
    const Vec2 place{0, kFullPriceY};
    fullPrice_ = put(this, LabelExt::createWithBMFont("Font/StorePrice_3.fnt", ""), anchor::middle, place, 2);
    fullPrice_->setOriginalScale(priceScale() * scale_ * kFullPriceScale);
    fullPrice_->setPerfectWidth(design(priceWidth_ * kFullPriceWidth));
    // Shares the label's place and has the higher order, 3 against 2, so the line is drawn over
    // the digits.
    strike_ = put(this, frame("Common/discountLine.png"), anchor::middle, place, 3);
}

// An empty fullPrice means there is no reduction. The struck-through nodes are then hidden, not
// removed, and come back at the next reduced price. Position and scale are set on each call, so a
// button can switch between the two layouts any number of times.
void CommonIAPItem::updatePrice(const std::string& price, const std::string& fullPrice) {
    const bool isReduced = !fullPrice.empty();
    if (isReduced && !fullPrice_) createFullPrice();
    if (fullPrice_) {
        fullPrice_->setVisible(isReduced);
        strike_->setVisible(isReduced);
        fullPrice_->setString(fullPrice);
    }
    // Computes the same place that put gave the label in initItem: the offset counts from half the
    // button's height. Both have to change together.
    price_->setPositionY(getContentSize().height / 2 + design(isReduced ? kReducedY : kPriceY));
    // Starts from scale_ again instead of the current scale, so repeated calls don't shrink the
    // price further. A reduced price on a medium button gets 1.1 * 0.9 = 0.99 times priceScale().
    price_->setOriginalScale(priceScale() * scale_ * (isReduced ? kReducedScale : 1));
    price_->setString(price);
}

// Takes the width of the text itself in design units; kMargin is not taken off here as it is in
// initItem.
void CommonIAPItem::setPricePerfectWidth(float width) {
    priceWidth_ = width;
    price_->setPerfectWidth(design(width));
    if (fullPrice_) fullPrice_->setPerfectWidth(design(width));
}

// --- Title ---

CommonTitleItem* CommonTitleItem::create(const Callback& callback, const _TitleItemOptions& options) {
    return createWith<CommonTitleItem>(
        [&](CommonTitleItem& item) { return item.initItem(callback, options); });
}

CommonTitleItem* CommonTitleItem::createSmall(const std::string& title, const Callback& callback, float width,
                                              float scale) {
    return create(callback, titleOptions(kSmall, title, width, scale));
}

CommonTitleItem* CommonTitleItem::createMedium(const std::string& title, const Callback& callback,
                                               float width, float scale) {
    return create(callback, titleOptions(kMedium, title, width, scale));
}

CommonTitleItem* CommonTitleItem::createBig(const std::string& title, const Callback& callback, float width,
                                            float scale) {
    return create(callback, titleOptions(kBig, title, width, scale));
}

// Brings its own frames and lets the caller choose the font size, so it needs no ButtonSize. With
// titleWidth left at 0, the title gets the button's width less kMargin.
CommonTitleItem* CommonTitleItem::createWide(const std::string& title, const Callback& callback, float width,
                                             float fontSize) {
    return create(callback, {.normalFrame = "Common/buttonBg_7_1.png",
                             .selectedFrame = "Common/buttonBg_7_2.png",
                             .title = title,
                             .fontSize = fontSize,
                             .width = width});
}

bool CommonTitleItem::initItem(const Callback& callback, const _TitleItemOptions& options) {
    if (!initWithScale9Sprite(options.normalFrame, options.selectedFrame, options.disabledFrame,
                              design(options.width), callback))
        return false;
    const float titleWidth = options.titleWidth > 0 ? options.titleWidth : options.width - kMargin;
    title_ = put(this, label(options.title, kTitle.sized(options.fontSize), {titleWidth}), anchor::middle,
                 {0, kButtonTitleLift});
    // Scales the whole button, title included, whereas the scale in _IAPItemOptions applies to the
    // price alone.
    setOriginalScale(options.scale);
    setRepeatBonuceAction(true);
    return true;
}

// --- Diamonds ---

struct CommonDiamondsItem::Look {
    // May be a reference because it is bound to one of the constants above, which last as long as
    // the program. The Look itself lives only for the call to create.
    const ButtonSize& size;
    const char* digits;
    // Between icon and digits, in design units.
    float spacing;
};

CommonDiamondsItem* CommonDiamondsItem::createSmall(int diamonds, const Callback& callback, float width) {
    return create({kSmall, "Common/DiamondsNumber1/", 10}, diamonds, callback, width);
}

CommonDiamondsItem* CommonDiamondsItem::createMedium(int diamonds, const Callback& callback, float width) {
    return create({kMedium, "Common/DiamondsNumber3/", 40}, diamonds, callback, width);
}

CommonDiamondsItem* CommonDiamondsItem::create(const Look& look, int diamonds, const Callback& callback,
                                               float width) {
    return createWith<CommonDiamondsItem>([&](CommonDiamondsItem& item) {
        if (!item.initWithScale9Sprite(look.size.normal, look.size.selected, look.size.disabled,
                                       design(width), callback))
            return false;
        // The two lengths differ in unit: DiamondsLabel converts the width itself, so it goes in
        // as design units, while the spacing is used as given and must be converted here.
        DiamondsLabel* const amount = DiamondsLabel::createWithIcon(
            diamonds, width - kMargin, look.digits, "Common/DiamondsNumber2/", design(look.spacing));
        item.amount_ = put(&item, amount, anchor::middle, {0, kPriceY});
        return true;
    });
}

// The digits and icon have pictures of their own for the disabled state, so the amount has to be
// switched along with the background.
void CommonDiamondsItem::setEnabled(bool enabled) {
    MenuItemSpriteExt::setEnabled(enabled);
    amount_->setEnabled(enabled);
}
