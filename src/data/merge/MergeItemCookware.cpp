/*
 * Matches ingredients against recipes, times the cooking and holds the finished dish. Each change
 * of the ingredients narrows or rebuilds the list of dishes still possible and drops the cached
 * dish, which getDishItem works out again on demand. Cooking is a running timer plus that dish;
 * its end is noticed when someone asks, but updateCooking has to run before the ingredients are
 * cleared and the mission is counted. The fire of flambe mode shortens both the total time and the
 * time already elapsed, so progress keeps its share.
 */
#include "data/merge/MergeItemCookware.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "common/Records.h"
#include "config/MergeConfig.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeItemData.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kAcceleration = 10;  // by the fire of flambe mode

// The leaderboard's own dish can be cooked while a round runs, at the level that the round asks for.
bool isOnTheMenu(const MergeItemDishCfg& dish) {
    if (dish.getItemID() != kItemLeaderboardDish) return true;
    LeaderboardData& leaderboard = current::leaderboard();
    // Wraps the level into an order from 1 to kSpecialOrders: if that were 3, levels 1, 4 and 7
    // would all belong to order 1. The round then picks the one level that it accepts for that
    // order.
    const int order = (dish.getItemLevel() - 1) % LeaderboardConstant::kSpecialOrders + 1;
    return leaderboard.isActive() && leaderboard.getSpecialDishLevel(order) == dish.getItemLevel();
}

int countSame(const MergeItemCookware::Items& items, const MergeItemData* item) {
    // An item from the list counts itself too, so the result for it is at least 1.
    return std::ranges::count_if(items, [&](MergeItemData* other) { return item->isSameItem(other); });
}

}  // namespace

MergeItemCookware::MergeItemCookware(TDCodingMark* mark, ItemID itemID, int itemLevel,
                                     MergeItemCookwareCfg* cfg)
    : MergeItemBasic(mark, itemID, itemLevel), cfg_(cfg) {}

MergeItemCookware::MergeItemCookware(TDCodingMark* mark, ItemID itemID, int itemLevel, TDCoder* coder)
    : MergeItemBasic(mark, itemID, itemLevel) {
    initWithCoder(coder);
}

MergeItemCookware& MergeItemCookware::none() {
    // The cast picks the constructor that takes a config; a bare nullptr would fit the one with a
    // coder just as well.
    static MergeItemCookware none(nullptr, 0, 0, static_cast<MergeItemCookwareCfg*>(nullptr));
    return none;
}

MergeItemCookwareCfg* MergeItemCookware::getCookwareCfg() {
    if (!cfg_) cfg_ = MergeConfig::shareInstance()->getCookwareCfg(itemID_, itemLevel_);
    return cfg_;
}

void MergeItemCookware::setItemLevel(int level) {
    itemLevel_ = level;
    // The next question looks up the config of the new level. As the cook time is worked out on
    // each call, a dish already cooking gets the new time scale as well.
    cfg_ = nullptr;
}

// --- Filling

bool MergeItemCookware::isIngredientsMatchDish(MergeItemDishCfg* dish, const Items& ingredients,
                                               bool isWholeRecipe) {
    // No ingredients match no dish, so empty cookware has no possible dishes rather than all of
    // them.
    if (!dish || ingredients.empty() || !isOnTheMenu(*dish)) return false;
    if (isWholeRecipe && ingredients.size() != dish->getItemRecipeCfgs().size()) return false;
    // No ingredient may occur more often than the recipe wants it. For A, A, B, the set A, B still
    // fits, while A, B, B fails with two B against one. With the equal size asked of a whole
    // recipe, this leaves no room for a missing piece.
    return std::ranges::all_of(ingredients, [&](MergeItemData* item) {
        return countSame(ingredients, item) <= dish->getRecipeCount(item->getItemID(), item->getItemLevel());
    });
}

MergeItemCookware::Dishes MergeItemCookware::matching(const Dishes& dishes, const Items& ingredients) {
    Dishes matches;
    for (MergeItemDishCfg* dish : dishes)
        if (isIngredientsMatchDish(dish, ingredients, false)) matches.append(dish);
    return matches;
}

const MergeItemCookware::Dishes& MergeItemCookware::allDishes() const {
    return MergeConfig::shareInstance()->getDishCfgs(itemID_);
}

MergeItemCookware::Dishes MergeItemCookware::getPossibleDishItems(const Items& ingredients) {
    return matching(allDishes(), ingredients);
}

const MergeItemCookware::Dishes& MergeItemCookware::getCurrentPossibleDishes() {
    // An empty list stands for not worked out, so ingredients that match nothing are searched
    // again on each call.
    if (possibleDishes_.empty()) possibleDishes_ = getPossibleDishItems(ingredients_);
    return possibleDishes_;
}

void MergeItemCookware::clearPossibleDishItems() { possibleDishes_.clear(); }

const MergeItemCookware::Items& MergeItemCookware::getIngredientItems() {
    static const Items none;
    return isCookDone() ? none : ingredients_;
}

bool MergeItemCookware::addIngredientItem(MergeItemData* item) {
    if (!item || item->isItemBubble() || !takesIngredients()) return false;
    // Works on a copy, so a refused item leaves the ingredients and possible dishes untouched.
    Items filled = ingredients_;
    filled.append(item);
    // A dish that has fallen out stays out, except that a round of the leaderboard may have begun since.
    const bool canNarrow = !possibleDishes_.empty() && item->getItemID() != kItemLeaderboardIngredient;
    Dishes dishes = matching(canNarrow ? possibleDishes_ : allDishes(), filled);
    if (dishes.empty()) return false;
    setIngredients(filled, dishes);
    return true;
}

bool MergeItemCookware::removeIngredientItem(MergeItemData* item) {
    if (!ingredients_.contains(item) || !takesIngredients()) return false;
    Items rest = ingredients_;
    rest.remove(item);
    // Searches all dishes again, since taking an ingredient out can bring back dishes that it had
    // ruled out.
    setIngredients(rest, getPossibleDishItems(rest));
    return true;
}

// The one way in which filling changes the contents. Ingredients, possible dishes and cached dish
// must change together, or getDishItem would go on answering with the dish of the old ingredients.
void MergeItemCookware::setIngredients(const Items& ingredients, const Dishes& dishes) {
    ingredients_ = ingredients;
    possibleDishes_ = dishes;
    dish_ = nullptr;
    dataChanged();
}

bool MergeItemCookware::checkIngredientForDish(MergeItemRecipeCfg* entry, MergeItemDishCfg* dish) {
    // Reads the list as it stands and doesn't fill it: after a load or clearPossibleDishItems,
    // getCurrentPossibleDishes has to run first, or the answer is false.
    if (!entry || !dish || !takesIngredients() || !possibleDishes_.contains(dish)) return false;
    return std::ranges::any_of(ingredients_, [&](MergeItemData* item) {
        return item->isSameItem(entry->getItemID(), entry->getItemLevel());
    });
}

MergeItemDishCfg* MergeItemCookware::getItemDishCfgWithIngredients() {
    for (MergeItemDishCfg* dish : getCurrentPossibleDishes())
        if (isIngredientsMatchDish(dish, ingredients_, true)) return dish;
    return nullptr;
}

// --- Cooking

MergeItemData* MergeItemCookware::getDishItem() {
    // The cached dish comes first, because once cooking is finished the ingredients are gone and
    // it could not be found again. While filling, setIngredients resets it.
    if (dish_) return dish_;
    if (const MergeItemDishCfg* dish = getItemDishCfgWithIngredients())
        dish_ = make<MergeItemData>(codingMark, dish->getItemID(), dish->getItemLevel());
    return dish_;
}

bool MergeItemCookware::isCooking() { return isTimerRunning() && !isTimeOver(); }

// True as soon as the time is over, even before updateCooking has set isDone_, so no ingredient
// can slip in between.
bool MergeItemCookware::isCookDone() { return isDone_ || isTimeOver(); }

bool MergeItemCookware::isEmpty() { return takesIngredients() && ingredients_.empty(); }

void MergeItemCookware::startCook() {
    if (!takesIngredients()) return;
    dish_ = nullptr;  // the leaderboard's round may have ended since it was found
    if (!getDishItem()) return;
    timer_.start();
    dataChanged();
}

void MergeItemCookware::cancelCooking() {
    if (!isCooking()) return;
    // The ingredients and the dish stay, so cooking can start again, but from the beginning. A
    // dish whose time is over no longer counts as cooking and can't be cancelled.
    timer_.stop();
    dataChanged();
}

void MergeItemCookware::updateCooking() {
    if (isTimeOver()) finishCooking();
}

void MergeItemCookware::finishCooking() {
    // Doesn't ask whether the time is over, so a call can end cooking early. The check also makes
    // sure that dish_ is set before the ingredients go, and keeps a second call from counting the
    // mission twice.
    if (!isTimerRunning()) return;
    isDone_ = true;
    timer_.stop();
    ingredients_.clear();
    possibleDishes_.clear();
    dataChanged();
    current::user().collect(kMissionCookDish, 1);
}

void MergeItemCookware::speedUpCooking(double seconds) {
    if (!isCooking()) return;
    // Moves the start back: a dish of 100 seconds, begun 40 ago and sped up by 30, has 70 behind
    // it and 30 to go.
    timer_.at = std::max(timer_.at - seconds, 1.0);  // still running, until the update finds it done
    dataChanged();
    updateCooking();
}

void MergeItemCookware::popDishItem() {
    // A dish whose time has just run out is finished first, so that it counts for the mission
    // before it is taken.
    updateCooking();
    if (!isDone_) return;
    dish_ = nullptr;
    isDone_ = false;
    dataChanged();
}

// The share of the dish that is done stays.
void MergeItemCookware::setAccelerated(bool isAccelerated) {
    // Runs at the old speed, so a dish already over is finished before the times change.
    updateCooking();
    // Setting the same state again must stop here, or the elapsed time would be stretched twice.
    if (std::exchange(isAccelerated_, isAccelerated) == isAccelerated) return;
    // With 40 of 100 seconds done, the fire makes it 4 of 10, which is still 40 percent; when it
    // goes out, the factor of 10 turns that back.
    if (isTimerRunning()) timer_.stretch(isAccelerated ? 1 / kAcceleration : kAcceleration, *this);
    dataChanged();
}

// --- Times

float MergeItemCookware::getCookTimeScale() {
    const float scale = getCookwareCfg() ? getCookwareCfg()->getTimeScale() : 1;
    return scale / getSpeed();
}

float MergeItemCookware::getSpeed() const { return isAccelerated_ ? kAcceleration : 1; }

float MergeItemCookware::getTotalCookTime() {
    if (!getDishItem()) return 0;
    // Multiplying by the speed takes out the fire, so rounding is done on the normal time and the
    // division comes after. A scale of 0.8 on 32 seconds gives 25.6, rounded to 26, and 2.6 with
    // the fire; rounding last would make that 3 and shift the progress.
    return std::round(getCookTimeScale() * getSpeed() * static_cast<float>(dish_->getDishCookTime())) /
           getSpeed();
}

float MergeItemCookware::getCookingRemainSeconds() {
    const float total = getTotalCookTime();
    // Before cooking starts the whole time is left, so a complete recipe already tells how long it
    // will take.
    if (!isTimerRunning()) return total;
    return std::max(total - timer_.elapsed(*this), 0.0);
}

float MergeItemCookware::getCookingTimePercent() {
    const float total = getTotalCookTime();
    // Without a dish the total is 0, and the check avoids dividing by it. With 5 of 20 seconds
    // left the result is 75.
    return total > 0 ? (total - getCookingRemainSeconds()) * 100 / total : 0;
}

int MergeItemCookware::getRemainSeconds() { return wholeSeconds(getCookingRemainSeconds()); }

// --- The save

void MergeItemCookware::encodeWithCoder(TDCoder* coder) {
    // The dish is saved beside the ingredients because a finished one has none left to work it out
    // from. The possible dishes are left out, as they follow from the ingredients.
    coder->encodeObjectForKey(dish_, kCoderKey_DishItem);
    if (!ingredients_.empty()) encodeRecords(coder, ingredients_, kCoderKey_IngredientItems);
    if (timer_.isRunning()) coder->encodeDoubleForKey(timer_.at, kCoderKey_StartCookTime);
    if (isDone_) coder->encodeBoolForKey(true, kCoderKey_IsCookingDone);
    if (isAccelerated_) coder->encodeBoolForKey(true, kCoderKey_IsAccelerated);
}

void MergeItemCookware::initWithCoder(TDCoder* coder) {
    if (TDCoder* dish = coder->decodeObjectForKey(kCoderKey_DishItem)) {
        dish_ = make<MergeItemData>(codingMark);
        dish_->initWithCoder(dish);
    }
    ingredients_.append(decodeRecords<MergeItemData>(coder, kCoderKey_IngredientItems, codingMark));
    timer_.at = decodeMoment(coder, kCoderKey_StartCookTime, timer_.at);
    // Needs the dish decoded above: done without a dish would leave cookware that takes no
    // ingredients and has nothing to hand over.
    isDone_ = dish_ && coder->decodeBoolForKey(kCoderKey_IsCookingDone, isDone_);
    isAccelerated_ = coder->decodeBoolForKey(kCoderKey_IsAccelerated, false);  // until the fire is looked at
    // The tables may have lost it since: the ingredients decide.
    if (!isDone_ && !timer_.isRunning()) dish_ = nullptr;
}
