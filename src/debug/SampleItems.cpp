/*
 * Prepares board items in chosen states for the gallery. load() has to run first, because items
 * are created from the tables. The cookware helpers build on one another: fill() adds ingredients,
 * cook() also starts the cooking, and cookHalf() and finish() carry it further.
 */
#include "debug/SampleItems.h"

#include "config/MergeConfig.h"
#include "data/merge/MergeItemCookware.h"
#include "framework/sprite/TDSpriteFrameManager.h"
#include "merge/board/MergeItemNode.h"

namespace sample {

void load() {
    MergeConfig::shareInstance()->initConfig();
    // Static, so the loader outlives the call and later calls reuse it.
    static tandrel2d::TDSpriteFrameLoader sheets;
    for (const char* const sheet :
         {"MergeLayer/MergeItem/MergeItem", "MergeLayer/MergeGameLayer/MergeGameLayer"})
        sheets.load(sheet, tandrel2d::kTextureWebp);
}

MergeItemNode* item(ItemID itemID, int itemLevel, const Change& change) {
    MergeItemData* const data = MergeItemData::create(itemID, itemLevel);
    // An empty function would throw if called. The change is made before the node is created, so
    // the node is built from the changed data.
    if (change) change(data);
    return MergeItemNode::createWithData(data);
}

// Ends when no capacity is left or when nothing more is produced, whichever comes first.
void empty(MergeItemData* generator) {
    while (generator->getTotalCapacity() > 0 && generator->produceNewItem()) generator->didProduce();
}

// Of a dish that can always be cooked; the more it takes, the more there is to see.
void fill(MergeItemData* cookware, int missing) {
    const MergeItemDishCfg* largest = nullptr;
    for (const MergeItemDishCfg* const dish :
         MergeConfig::shareInstance()->getDishCfgs(cookware->getItemID())) {
        if (dish->getItemID() == kItemLeaderboardDish) continue;
        // With >= the later dish wins a tie: recipes of 2, 3 and 3 ingredients give the third.
        if (!largest || dish->getItemRecipeCfgs().size() >= largest->getItemRecipeCfgs().size())
            largest = dish;
    }
    // The cookware needs at least one dish other than the leaderboard's, or there is no recipe to
    // read here.
    const auto& recipe = largest->getItemRecipeCfgs();
    // Leaves out the last ingredients: a recipe of 4 with 1 missing gets its first three.
    for (int i = 0; i + missing < recipe.size(); ++i)
        cookware->getCookwareData().addIngredientItem(
            MergeItemData::create(recipe[i]->getItemID(), recipe[i]->getItemLevel()));
}

void cook(MergeItemData* cookware) {
    fill(cookware);
    cookware->getCookwareData().startCook();
}

void cookHalf(MergeItemData* cookware) {
    cook(cookware);
    // The remaining time is known only once cook() has started; with 60 seconds left, it skips 30.
    cookware->getCookwareData().speedUpCooking(cookware->getRemainSeconds() / 2);
}

void finish(MergeItemData* cookware) {
    cook(cookware);
    cookware->getCookwareData().finishCooking();
}

}  // namespace sample
