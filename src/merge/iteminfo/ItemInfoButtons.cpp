#include "merge/iteminfo/ItemInfoButtons.h"

#include "common/Constants.h"
#include "framework/AppConstants.h"
#include "ui/Look.h"
#include "ui/MergeItemRes.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kGap = 4, kNumberWidth = 120;
constexpr TextLook kTime{.size = 55, .outline = 0x128e1eff};
constexpr ByLanguage kUnitSize{55,
                               {{kLanguageSimplifiedChinese, 50},
                                {kLanguageTraditionalChinese, 50},
                                {kLanguageJapanese, 50},
                                {kLanguageKorean, 50},
                                {kLanguageThai, 65}}};
constexpr ByLanguage kTimeY{0,  // points
                            {{kLanguageSimplifiedChinese, -0.5f},
                             {kLanguageTraditionalChinese, -0.5f},
                             {kLanguageJapanese, -0.5f},
                             {kLanguageKorean, -0.5f},
                             {kLanguageHindi, -2}}};
constexpr TextLook kFree{.size = 62, .outline = 0x0c8717ff};

constexpr float kFreeIconScale = 0.73f;
constexpr float kChip = 220, kChipItemScale = 0.8f, kDishScale = 0.9f;
constexpr uint8_t kFaint = 180;

std::string named(const char* name) { return std::string("MergeGameLayer/ItemInfo/") + name + ".png"; }

template <class T>
T* button(const char* ground, const MenuItem::Callback& callback, const char* disabled = nullptr) {
    return createWith<T>([&](T& item) {
        return item.initWithTitle(frame(named(ground)), nullptr, disabled ? frame(named(disabled)) : nullptr,
                                  nullptr, nullptr, nullptr, callback);
    });
}

template <class T>
T* chip(const char* ground, const MenuItem::Callback& callback) {
    T* const item = createWith<T>([&](T& chip) {
        return chip.initWithTitle(group({kChip, kChip}), nullptr, nullptr, nullptr, nullptr, nullptr,
                                  callback);
    });
    item->setSelectedScaleOffset(0);
    put(item, frame(named(ground)), anchor::middle);
    return item;
}

TDLabelSpriteFrame* digits(const char* kind) {
    return TDLabelSpriteFrame::create("", std::string("MergeGameLayer/ItemInfo/") + kind + "/");
}

// On a green button; its text may change.
TDLabelSpriteFrame* putAmount(Node* parent, float y) {
    TDLabelSpriteFrame* const label = put(parent, digits("greenButtonNumber"), anchor::bottom, {0, y});
    label->setPerfectWidth(design(kNumberWidth));
    return label;
}

}  // namespace

MenuItemSpriteExt* ItemInfoBreakButton::create(const MenuItem::Callback& callback) {
    MenuItemSpriteExt* const item = button<MenuItemSpriteExt>("buttonBg_1", callback);
    put(item, frame(named("icon_pin")), anchor::middle);
    return item;
}

ItemInfoDeleteButton* ItemInfoDeleteButton::create(const Callback& callback) {
    ItemInfoDeleteButton* const item = button<ItemInfoDeleteButton>("buttonBg_3", callback);
    put(item, frame(named("icon_delete")), anchor::middle);
    return item;
}

// --- Open ---

ItemInfoOpenButton* ItemInfoOpenButton::create(int seconds, const Callback& callback) {
    ItemInfoOpenButton* const item = button<ItemInfoOpenButton>("buttonBg_2", callback);
    put(item, frame(named("icon_clock")), anchor::middle);
    item->number_ = LabelExt::createWithTTF("", kDefaultFontName, design(kTime.size));
    item->unit_ = LabelExt::createWithLocalizationTTF("", design(kUnitSize));
    for (LabelExt* const part : {item->number_.get(), item->unit_.get()}) applyLook(part, kTime);
    item->row_ = GridNode::createWithNodes(design(kGap), {item->number_, item->unit_}, {kTimeY});
    put<GridNode>(item, item->row_, anchor::bottom, {0, 35})->setPerfectWidth(design(kNumberWidth));
    item->updateUnlockCD(seconds);
    return item;
}

void ItemInfoOpenButton::updateUnlockCD(int seconds) {
    struct Unit {
        int seconds;
        const char* name;
    };
    constexpr Unit kUnits[] = {
        {kSecondsPerHour, "Hours.Short"}, {kSecondsPerMinute, "Minutes.Short"}, {1, "Seconds.Short"}};
    const Unit* unit = kUnits;
    while (unit->seconds > 1 && seconds < unit->seconds) ++unit;
    number_->setString(std::to_string(seconds / unit->seconds));
    unit_->setString(text(unit->name, kTDDateTextFile));
    row_->updateGridNode();
}

// --- Sell and undo ---

ItemInfoSellButton* ItemInfoSellButton::create(int energy, const Callback& callback) {
    ItemInfoSellButton* const item = button<ItemInfoSellButton>("buttonBg_2", callback);
    put(item, frame(named("icon_energy")), anchor::middle, {0, 25});
    item->number_ = putAmount(item, 48);
    item->updateEnergy(energy);
    return item;
}

ItemInfoCancelButton* ItemInfoCancelButton::create(int energy, const Callback& callback) {
    ItemInfoCancelButton* const item = button<ItemInfoCancelButton>("buttonBg_3", callback);
    put(item, frame(named("icon_undo")), anchor::middle);
    item->updateEnergy(energy);
    return item;
}

void ItemInfoCancelButton::updateEnergy(int energy) {
    if (row_) row_->setVisible(energy >= 1);
    if (energy < 1) return;
    if (!row_) {
        number_ = digits("smallEnergyNumber");
        row_ = GridNode::create(design(kGap), frame(named("icon_smallEnergy")), number_.get());
        put<GridNode>(this, row_, anchor::bottom, {0, 15});
    }
    number_->setString("-" + std::to_string(energy));
    row_->updateGridNode();
}

// --- Skip ---

ItemInfoSkipButton* ItemInfoSkipButton::create(const Callback& callback) {
    return button<ItemInfoSkipButton>("buttonBg_2", callback);
}

void ItemInfoSkipButton::updateCost(int amount, bool isDiamonds) {
    if (amount == amount_ && isDiamonds == isDiamonds_) return;
    const std::string icon = named(isDiamonds ? "icon_diamond" : "icon_accelerate");
    if (!icon_) icon_ = put(this, frame(icon), anchor::middle, {0, 28});
    if (isDiamonds != isDiamonds_) icon_->setSpriteFrame(icon);
    amount_ = amount;
    isDiamonds_ = isDiamonds;

    const bool isFree = amount == 0;
    icon_->setScale(isFree ? kFreeIconScale : 1);
    if (isFree && !free_)
        free_ = put(this, label(text("Common.Free"), kFree, {165}), anchor::bottom, {0, 55});
    if (!isFree && !number_) number_ = putAmount(this, 52);
    if (free_) free_->setVisible(isFree);
    if (number_) number_->setVisible(!isFree);
    if (!isFree) number_->setString(std::to_string(amount));
}

// --- Cook ---

ItemInfoCookButton* ItemInfoCookButton::create(ItemID dishID, int dishLevel, bool isPreview,
                                               const Callback& callback) {
    ItemInfoCookButton* const item =
        button<ItemInfoCookButton>("buttonBg_4", callback, isPreview ? "buttonBg_6" : "buttonBg_5");
    item->reloadDish(dishID, dishLevel, isPreview);
    return item;
}

void ItemInfoCookButton::reloadDish(ItemID dishID, int dishLevel, bool isPreview) {
    const std::string name =
        dishID ? MergeItemRes::getItemSpriteFrameName(dishID, dishLevel) : named("icon_unknownDish");
    dish_ ? dish_->setSpriteFrame(name) : void(dish_ = put(this, frame(name), anchor::middle));
    dish_->setScale(dishID ? MergeItemRes::getItemResScale(dishID) * kDishScale : 1);
    dish_->setOpacity(dishID && isPreview ? kFaint : 255);
    setEnabled(dishID && !isPreview);
}

// --- Ingredients ---

ItemInfoIngredient* ItemInfoIngredient::create(MergeItemData* ingredient, const Callback& callback) {
    ItemInfoIngredient* const item = chip<ItemInfoIngredient>("ingredientBg", callback);
    item->ingredient_ = ingredient;
    if (ingredient)
        put(item, itemPicture(ingredient->getItemID(), ingredient->getItemLevel(), kChipItemScale),
            anchor::middle);
    put(item, frame(named("button_cancel")), anchor::topRight, {-30, -37});
    return item;
}

ItemInfoIngredientPreview* ItemInfoIngredientPreview::create(ItemID itemID, int itemLevel, bool isOnBoard,
                                                             const Callback& callback) {
    auto* const item = chip<ItemInfoIngredientPreview>(
        isOnBoard ? "ingredientBg_preview_green" : "ingredientBg_preview", callback);
    item->itemID_ = itemID;
    item->itemLevel_ = itemLevel;
    if (itemID) put(item, itemPicture(itemID, itemLevel, kChipItemScale), anchor::middle)->setOpacity(kFaint);
    return item;
}
