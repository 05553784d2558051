// Cookware on the board.

#include "common/Scenes.h"
#include "config/MergeConstant.h"
#include "data/Current.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeRules.h"
#include "data/merge/MergeTilePageData.h"
#include "data/player/ValueData.h"

using namespace engine;

bool MergeRules::addIngredient(MergeItemData* ingredient, MergeItemData* cookware) {
    if (!cookware->getCookwareData().addIngredientItem(ingredient)) return false;
    page_->removeItemData(ingredient);
    return true;
}

bool MergeRules::returnIngredient(MergeItemData* ingredient, MergeItemData* cookware) {
    const Ptr<MergeItemData> held = ingredient;
    const MergeTilePos* tile = page_->getEmptyTilePos(true);
    if (!tile || !cookware->getCookwareData().removeIngredientItem(ingredient)) return false;
    ingredient->setPos(tile->getRow(), tile->getCol());
    page_->setItemData(ingredient);
    return true;
}

bool MergeRules::startCooking(MergeItemData* cookware) {
    if (!cookware->takesIngredients()) return false;
    cookware->getCookwareData().startCook();
    return cookware->isCooking();
}

bool MergeRules::cancelCooking(MergeItemData* cookware) {
    if (!cookware->isCooking()) return false;
    cookware->getCookwareData().cancelCooking();
    return true;
}

// Free once, then for cooking-boost points as far as they go, and without any for diamonds.
bool MergeRules::skipCooking(MergeItemData* cookware) {
    if (!cookware->isCooking()) return false;
    MergeItemCookware& pot = cookware->getCookwareData();
    CookingBoostData& boost = current::cookingBoost();
    const int points = boost.getPoints(), cost = cookware->getAccelerateCost();
    if (page_->tryUseFreeCookingSpeedUp()) {
        pot.finishCooking();
    } else if (points >= cost) {
        pot.finishCooking();
        boost.use(cost, true);
    } else if (points > 0) {
        pot.speedUpCooking(points / kCookTimeAcceleratePointRate);
        boost.use(points, true);
    } else {
        if (!current::diamonds().pay(cookware->getAccelerateDiamonds(), kGemConsumeSpeedUp)) return false;
        pot.finishCooking();
    }
    return true;
}

MergeRules::Produced MergeRules::takeDish(MergeItemData* cookware) {
    Produced produced;
    const MergeTilePos* tile = page_->getProductTilePos(cookware->getRow(), cookware->getCol(), true);
    if (!tile) produced.refusal = Refusal::BoardFull;
    else if (!cookware->isCookDone()) produced.refusal = Refusal::Unready;
    if (produced.refusal != Refusal::None) return produced;

    const Ptr<MergeItemData> dish = cookware->getDishItem();
    cookware->getCookwareData().popDishItem();
    produced = place(dish->getItemID(), dish->getItemLevel(), *tile);
    return produced;
}
