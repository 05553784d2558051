#include <algorithm>
#include <cmath>

#include "config/MergeConfig.h"
#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "data/player/ValueData.h"
#include "engine/action/Composite.h"
#include "engine/action/Easing.h"
#include "engine/action/IntervalActions.h"
#include "merge/iteminfo/ItemInfoPanel.h"
#include "ui/MergeItemRes.h"
#include "ui/NodeUtil.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kSheet = "MergeGameLayer/ItemInfo/";

constexpr ByLanguage kTimeUnit{65,
                               {{kLanguageSimplifiedChinese, 60},
                                {kLanguageTraditionalChinese, 60},
                                {kLanguageJapanese, 60},
                                {kLanguageKorean, 60},
                                {kLanguageHindi, 60},
                                {kLanguageThai, 75}}};
constexpr ByLanguage kDishTextY{125, {{kLanguageHindi, 115}}};

constexpr Size kStrip{838, 270}, kIngredients{800, 215};
constexpr float kChip = 220, kFirstChip = 18;
constexpr int kScrollingChips = 4;
constexpr float kDishTime = 2.5f;  // of each wanted dish in the strip
constexpr float kBlinkHold = 0.7f, kBlinkOut = 1, kBlinkIn = 0.3f;

std::string named(const char* name) { return std::string(kSheet) + name + ".png"; }

Action* blink() {
    return Repeat::create(Sequence::create(Delay::create(kBlinkHold),
                                           Ease::create(FadeTo::out(kBlinkOut), ease::sineInOut),
                                           Ease::create(FadeTo::in(kBlinkIn), ease::sineOut)));
}

// How far a skip would bring the dish.
float progressAfterSkip(MergeItemData* cookware, float done, int cost, int points) {
    if (points >= cost) return 1;
    if (points < 1) {
        const int diamonds = current::diamonds().getDiamonds();
        return diamonds >= cookware->getAccelerateDiamonds() ? 1 : done;
    }
    const float total = cookware->getCookwareData().getTotalCookTime();
    return total > 0 ? done + points / kCookTimeAcceleratePointRate / total : done;
}

}  // namespace

void ItemInfoPanel::showCookware(MergeItemData* item) {
    if (item->isCooking()) {
        showCookInfoButton();
        showItemIcon(item->getDishItem());
        return showCookProgress();
    }
    if (!item->isCookDone() && !item->isCookwareEmpty()) {
        showCookInfoButton();
        return showCookIngredients(item);
    }
    showTitle(item);
    item->isCookDone() ? showDish(item->getDishItem()) : showInfo(infoText(item));
}

void ItemInfoPanel::showCookInfoButton() {
    show(cookInfo_, [this] {
        return put(menu_.get(),
                   MenuItemSpriteExt::create(named("button_info"), onInfo(), design(Size{145, 130})),
                   anchor::bottomLeft, {35, 270});
    });
}

bool ItemInfoPanel::canGuideCookIngredients() const {
    MergeItemData* const item = node_ ? node_->getItemData() : nullptr;
    return item && item->takesIngredients() && !item->isCookwareEmpty();
}

// --- It cooks ---

bool ItemInfoPanel::canGuideSpeedUpCook() const {
    return node_ && node_->getItemData()->isCooking() && skipCooking_ && skipCooking_->isVisible();
}

void ItemInfoPanel::showCookProgress() {
    show(undoCook_, [this] {
        const auto cancel = onTap([this](MergeItemNode* node) {
            if (cancelCookCallback) cancelCookCallback(node);
        });
        return put(menu_.get(),
                   MenuItemSpriteExt::create(named("button_undo"), cancel, design(Size{100, 100})),
                   anchor::bottomLeft, {245, 220});
    });
    show(cookProgress_, [this] {
        ProgressNode* const bar = ProgressNode::create({.backgroundFrame = named("cookProgressBg"),
                                                        .previewFrame = named("cookProgressBg_green"),
                                                        .barFrame = named("cookProgress"),
                                                        .backgroundWidth = 490,
                                                        .barWidth = 470});
        put(bar, frame(named("icon_clock")), anchor::left, {-10, 5});
        bar->getPreviewProgressSprite()->runAction(blink());
        return put(this, bar, anchor::bottomLeft, {595, 110});
    });
    show(cookTime_, [this] {
        return put(this, CountdownLabel::create(design(65), design(kTimeUnit)), anchor::bottomLeft,
                   {595, 200});
    });
    showAction(skipCooking_, "ItemInfoPanel.Skip", [this] {
        return ItemInfoSkipButton::create(onAction([this](MergeItemNode* node) {
            if (skipCookingCallback) skipCookingCallback(node);
            reload();
        }));
    });
    scheduleUpdate();
    update(0);
}

void ItemInfoPanel::update(float) {
    MergeItemData* const item = node_->getItemData();
    if (!item->isCooking()) return reload();
    const int cost = item->getAccelerateCost();
    const int points = current::cookingBoost().getPoints();
    const bool isFree = cost == 0 || (page_ && page_->canUseFreeCookingSpeedUp());
    const bool takesDiamonds = !isFree && points < 1;
    skipCooking_->updateCost(isFree          ? 0
                             : takesDiamonds ? item->getAccelerateDiamonds()
                                             : std::min(points, cost),
                             takesDiamonds);
    followAction();

    cookTime_->updateLabel(
        std::max(static_cast<int>(std::ceil(item->getRemainSecondsWithoutAccelerate())), 0));
    const float done = (100 - item->getRemainPercentage()) / 100;
    cookProgress_->updateProgress(done, false);
    cookProgress_->updatePreviewProgress(isFree ? 1 : progressAfterSkip(item, done, cost, points));
}

// --- The dish is done ---

void ItemInfoPanel::showDish(MergeItemData* dish) {
    if (!dish) return;
    show(dish_, [this] {
        Node* const view = put(this, group({1100, 300}), anchor::middle);
        put(view, frame(named("smallDishBg")), anchor::bottomLeft, {160, 125});
        dishIcon_ = put(view, SpriteExt::create(), anchor::bottomLeft, {160, 115});
        LabelExt* const tip = label(text("ItemInfoPanel.DishCookTip", kMergeTextFile), style::info.sized(60));
        tip->setAlignment(TextHAlignment::Left, TextVAlignment::Center);
        tip->setLineKerning(design(-15));
        tip->setPerfectDimension(design(Size{730, 160}));
        putLeft(view, tip, {310, kDishTextY});
        return view;
    });
    dishIcon_->setSpriteFrame(MergeItemRes::getItemSpriteFrameName(dish->getItemID(), dish->getItemLevel()));
    dishIcon_->setScale(MergeItemRes::getItemResScale(dish->getItemID()) * 0.8f);
}

// --- Ingredients lie in it ---

// What the orders want and these ingredients can still become. None when they are a wanted dish already.
std::vector<int> ItemInfoPanel::getNeededDishes(MergeItemData* item) const {
    const MergeItemData* const dish = item->getDishItem();
    if (dish && current::orders().isNeededDish(dish->getItemID(), dish->getItemLevel())) return {};
    std::vector<int> needed;
    for (const MergeItemDishCfg* const possible : item->getCookwareData().getCurrentPossibleDishes())
        if (current::orders().isNeededDish(possible->getItemID(), possible->getItemLevel()))
            needed.push_back(
                MergeConfig::shareInstance()->getItemIndex(possible->getItemID(), possible->getItemLevel()));
    return needed;
}

Node* ItemInfoPanel::createStrip() {
    Node* const strip = putLeft(this, group(kStrip), {7, 150});
    put(strip, stretched(named("cookBg"), kStrip), anchor::middle);
    ingredients_ = TDScrollLayer::create(design(kIngredients));
    ingredients_->setDirection(TDScrollLayer::kDirectionHorizontal);
    ingredients_->setMaxBounceDistanceY(0);
    putLeft(strip, ingredients_.get(), {23, kStrip.height / 2 + 2});
    chips_ = TDScrollMenu::create();
    chips_->setPosition(Vec2());
    ingredients_->addChild(chips_);
    Node* const mask = put(strip, stretched(named("cookMask"), kStrip), anchor::middle);
    put(mask, frame(named("cookMask_left")), anchor::bottomLeft, {30, kStrip.height / 2})
        ->setAnchorPoint(anchor::left);
    put(mask, frame(named("cookMask_right")), anchor::bottomLeft, {822, kStrip.height / 2})
        ->setAnchorPoint(anchor::right);
    return strip;
}

void ItemInfoPanel::showCookIngredients(MergeItemData* item) {
    show(strip_, [this] { return createStrip(); });
    if (std::vector<int> needed = getNeededDishes(item); needed != neededDishes_) {
        neededDishes_ = std::move(needed);
        nextDish_ = 0;
        unschedule(&ItemInfoPanel::showNextDish);
        if (neededDishes_.size() > 1) schedule(&ItemInfoPanel::showNextDish, kDishTime);
    }
    showDishInStrip();
}

void ItemInfoPanel::showNextDish(float) {
    nextDish_ = (nextDish_ + 1) % static_cast<int>(neededDishes_.size());
    if (strip_->isVisible()) showDishInStrip();
}

void ItemInfoPanel::showDishInStrip() {
    const MergeConfig* const config = MergeConfig::shareInstance();
    const int dish = neededDishes_.empty() ? 0 : neededDishes_[nextDish_];
    showChips(dish ? config->getItemCfg(config->getItemID(dish), config->getItemLevel(dish)) : nullptr);
    if (dish) return showCookButton(config->getItemID(dish), config->getItemLevel(dish), true);
    const MergeItemData* const made = node_->getItemData()->getDishItem();
    showCookButton(made ? made->getItemID() : 0, made ? made->getItemLevel() : 0, false);
}

// The ingredients, and behind them those that the dish still lacks, first what lies on the board.
std::vector<ItemInfoPanel::Chip> ItemInfoPanel::chipsFor(const MergeItemCfg* dish) const {
    const auto& inside = node_->getItemData()->getIngredientItems();
    std::vector<Chip> chips;
    for (MergeItemData* const ingredient : inside) chips.push_back({.ingredient = ingredient});
    if (!dish) return chips;
    const auto isInside = [&](const MergeItemRecipeCfg* entry) {
        return std::ranges::any_of(inside, [&](const MergeItemData* ingredient) {
            return ingredient->isSameItem(entry->getItemID(), entry->getItemLevel());
        });
    };
    for (const bool isOnBoard : {true, false})
        for (const MergeItemRecipeCfg* const entry : dish->getDishCfg()->getItemRecipeCfgs()) {
            const int count = current::page().getItemCount(entry->getItemID(), entry->getItemLevel());
            if (!isInside(entry) && (count > 0) == isOnBoard)
                chips.push_back({.itemID = entry->getItemID(),
                                 .itemLevel = entry->getItemLevel(),
                                 .isOnBoard = isOnBoard});
        }
    return chips;
}

// A finger may lie on those that stay.
void ItemInfoPanel::showChips(const MergeItemCfg* dish) {
    const std::vector<Chip> chips = chipsFor(dish);
    if (chips == shownChips_) return;
    for (int place = chips_->getChildrenCount() - 1; place >= 0; --place)
        if (place >= std::ssize(chips) || chips[place] != shownChips_[place])
            chips_->getChildByTag(place)->removeFromParent();
    for (int place = 0; place < std::ssize(chips); ++place)
        if (!chips_->getChildByTag(place)) placeIngredient(createChip(chips[place]), place);
    shownChips_ = chips;
    updateIngredientsScrollLayer(chips.size());
}

Node* ItemInfoPanel::createChip(const Chip& chip) {
    if (chip.ingredient) {
        const auto takeOut = [this](MergeItemNode* node, ItemInfoIngredient* tapped) {
            if (returnIngredientCallback)
                returnIngredientCallback(node, tapped->getIngredientData(),
                                         NodeUtil::convertToWorldSpace(tapped));
            reload();
        };
        return ItemInfoIngredient::create(chip.ingredient, onChip<ItemInfoIngredient>(takeOut));
    }
    const auto showInfoOf = [this](MergeItemNode*, ItemInfoIngredientPreview* tapped) {
        if (showItemInfoCallback) showItemInfoCallback(tapped->getItemID(), tapped->getItemLevel());
    };
    auto* const preview = ItemInfoIngredientPreview::create(chip.itemID, chip.itemLevel, chip.isOnBoard,
                                                            onChip<ItemInfoIngredientPreview>(showInfoOf));
    preview->setZoomActionEnable(false);
    return preview;
}

void ItemInfoPanel::placeIngredient(Node* chip, int place) {
    const Vec2 at{(place + 0.5f) * kChip + kFirstChip, kIngredients.height / 2};
    put<Node>(chips_, chip, anchor::bottomLeft, at)->setTag(place);
}

void ItemInfoPanel::updateIngredientsScrollLayer(int chips) {
    const float width = std::max(kIngredients.width, static_cast<float>(chips) * kChip + 10);
    ingredients_->setScrollSize(design(Size{width, kIngredients.height}));
    ingredients_->setContentOffset({0, 0}, false);
    chips >= kScrollingChips ? ingredients_->enableTouch() : ingredients_->disableTouch();
}

void ItemInfoPanel::showCookButton(ItemID dishID, int dishLevel, bool isPreview) {
    action_ = show(cook_, [&] {
        const auto cook = onAction([this](MergeItemNode* node) {
            if (startCookCallback) startCookCallback(node);
        });
        return put(menu_.get(), ItemInfoCookButton::create(dishID, dishLevel, isPreview, cook),
                   anchor::bottomLeft, {960, 150});
    });
    cook_->reloadDish(dishID, dishLevel, isPreview);
}
