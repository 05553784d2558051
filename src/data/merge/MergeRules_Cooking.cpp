// Cookware on the board.

#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/ValueData.h"

using namespace engine;

bool MergeRules::addIngredient(MergeItemData* ingredient, MergeItemData* cookware) {
    if (!cookware->addIngredientItem(ingredient)) return false;
    page_->removeItemData(ingredient);
    boardDidChange();
    return true;
}

bool MergeRules::returnIngredient(MergeItemData* ingredient, MergeItemData* cookware) {
    const Ptr<MergeItemData> held = ingredient;
    const MergeTilePos* tile = page_->getEmptyTilePos(true);
    if (!tile || !cookware->removeIngredientItem(ingredient)) return false;
    ingredient->setPos(tile->getRow(), tile->getCol());
    page_->setItemData(ingredient);
    boardDidChange();
    return true;
}

bool MergeRules::startCooking(MergeItemData* cookware) {
    if (cookware->isCooking() || cookware->isCookDone()) return false;
    cookware->startCook();
    page_->reloadDishCountCache();
    boardDidChange();
    return cookware->isCooking();
}

bool MergeRules::cancelCooking(MergeItemData* cookware) {
    if (!cookware->isCooking()) return false;
    cookware->stopCooking();
    page_->reloadDishCountCache();
    boardDidChange();
    return true;
}

// Free once, then for cooking-boost points as far as they go, and without any for diamonds.
bool MergeRules::skipCooking(MergeItemData* cookware) {
    if (!cookware->isCooking()) return false;
    CookingBoostData& boost = current::cookingBoost();
    const int points = boost.getPoints(), cost = cookware->getAccelerateCost();
    if (page_->tryUseFreeCookingSpeedUp()) {
        cookware->skipCooking();
    } else if (points >= cost) {
        cookware->skipCooking();
        boost.use(cost, true);
    } else if (points > 0) {
        cookware->speedUpCooking(points / kCookTimeAcceleratePointRate);
        boost.use(points, true);
    } else {
        if (!current::diamonds().use(cookware->getAccelerateDiamonds(), kGemConsumeSpeedUp, true))
            return false;
        cookware->skipCooking();
    }
    page_->reloadDishCountCache();
    return true;
}

MergeRules::Produced MergeRules::takeDish(MergeItemData* cookware) {
    Produced produced;
    const MergeTilePos* tile = page_->getProductTilePos(cookware->getRow(), cookware->getCol(), true);
    if (!tile) produced.refusal = Refusal::BoardFull;
    else if (!cookware->isCookDone()) produced.refusal = Refusal::Unready;
    if (produced.refusal != Refusal::None) return produced;

    const Ptr<MergeItemData> dish = cookware->getDishItem();
    cookware->popDishItem();
    produced = place(dish->getItemID(), dish->getItemLevel(), *tile);
    boardDidChange();
    return produced;
}
