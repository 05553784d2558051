#include "debug/SampleItems.h"

#include "config/MergeConfig.h"

using namespace engine;

void useUp(MergeItemData* generator) {
    while (generator->getTotalCapacity() > 0 && generator->produceNewItem()) generator->didProduce();
}

void fill(MergeItemData* cookware, int missing) {
    Vector<MergeItemRecipeCfg*> recipe;
    for (const MergeItemDishCfg* const dish :
         MergeConfig::shareInstance()->getDishCfgs(cookware->getItemID()))
        if (dish->getItemRecipeCfgs().size() > recipe.size()) recipe = dish->getItemRecipeCfgs();
    for (int i = 0; i < recipe.size() - missing; ++i)
        cookware->addIngredientItem(MergeItemData::create(recipe[i]->getItemID(), recipe[i]->getItemLevel()));
}

void cook(MergeItemData* cookware) {
    fill(cookware);
    cookware->startCook();
}

void finishCooking(MergeItemData* cookware) {
    cook(cookware);
    cookware->skipCooking();
}
