#pragma once

#include "data/merge/ItemTimer.h"
#include "data/merge/MergeItemBasic.h"
#include "engine/base/Ptr.h"
#include "engine/base/Vector.h"

class MergeItemCookwareCfg;
class MergeItemData;
class MergeItemDishCfg;
class MergeItemRecipeCfg;

// Cookware: takes ingredients, cooks them when they are a whole recipe, and holds the dish until it is taken.
//
//     empty -> filling -> cooking -> done -> empty
class MergeItemCookware : public MergeItemBasic {
public:
    using Dishes = engine::Vector<MergeItemDishCfg*>;
    using Items = engine::Vector<MergeItemData*>;

    MergeItemCookware(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, MergeItemCookwareCfg* cfg);
    MergeItemCookware(tandrel2d::TDCodingMark* mark, ItemID itemID, int itemLevel, tandrel2d::TDCoder* coder);

    static MergeItemCookware& none();  // no recipe is for it, so it never takes anything

    // --- Filling
    bool takesIngredients() { return !isCooking() && !isCookDone(); }
    const Items& getIngredientItems();            // none once they have become the dish
    bool addIngredientItem(MergeItemData* item);  // false when no dish takes it
    bool removeIngredientItem(MergeItemData* item);
    const Dishes& getCurrentPossibleDishes();  // what the ingredients can still become
    void clearPossibleDishItems();
    bool checkIngredientForDish(MergeItemRecipeCfg* entry, MergeItemDishCfg* dish);

    // --- Cooking
    void startCook();
    void cancelCooking();
    void finishCooking();
    void speedUpCooking(double seconds);
    MergeItemData* getDishItem();  // what the ingredients make, or the finished dish; null for neither
    void popDishItem();            // the finished dish has been taken
    void updateCooking();          // a dish whose time is over counts from now on, for missions too
    bool isCooking();
    bool isCookDone();
    bool isEmpty();

    float getTotalCookTime();
    double getStartCookTime() const { return timer_.at; }
    float getCookingTimePercent();
    int getRemainSeconds() override;
    float getRemainPercentage() override { return 100 - getCookingTimePercent(); }
    float getCookingRemainSeconds();
    float getCookingRemainSecondsWithoutAccelerate() { return getCookingRemainSeconds() * getSpeed(); }
    float getRemainSecondsWithoutAccelerate() override { return getCookingRemainSecondsWithoutAccelerate(); }
    float getSecondsToBuy() override { return getCookingRemainSeconds(); }

    bool isAccelerateModeActive() const override { return isAccelerated_; }
    void activateAccelerateMode() override { setAccelerated(true); }
    void deactivateAccelerateMode() override { setAccelerated(false); }

    MergeItemCookwareCfg* getCookwareCfg();
    float getCookTimeScale();
    void setItemLevel(int level);  // what it holds stays

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    static constexpr const char* kCoderKey_DishItem = "1";
    static constexpr const char* kCoderKey_IngredientItems = "2";
    static constexpr const char* kCoderKey_StartCookTime = "3";
    static constexpr const char* kCoderKey_IsCookingDone = "4";
    static constexpr const char* kCoderKey_IsAccelerated = "5";

    const Dishes& allDishes() const;
    Dishes matching(const Dishes& dishes, const Items& ingredients);
    Dishes getPossibleDishItems(const Items& ingredients);
    bool isIngredientsMatchDish(MergeItemDishCfg* dish, const Items& ingredients, bool isWholeRecipe);
    MergeItemDishCfg* getItemDishCfgWithIngredients();  // whose whole recipe they are
    void setIngredients(const Items& ingredients, const Dishes& dishes);

    void setAccelerated(bool isAccelerated);
    float getSpeed() const;
    bool isTimerRunning() { return !isDone_ && timer_.isRunning() && getDishItem(); }
    bool isTimeOver() { return isTimerRunning() && timer_.elapsed(*this) >= getTotalCookTime(); }

    engine::Ptr<MergeItemCookwareCfg> cfg_;
    engine::Ptr<MergeItemData> dish_;
    Items ingredients_;
    ItemTimer timer_;  // of cooking
    bool isDone_ = false;
    bool isAccelerated_ = false;
    Dishes possibleDishes_;  // of the ingredients; empty: not worked out yet
};
