#pragma once

#include <string>
#include <vector>

#include "common/MergeTilePos.h"
#include "common/Types.h"
#include "engine/base/Geometry.h"
#include "engine/base/Map.h"
#include "engine/base/Vector.h"

namespace tandrel2d {
class TDDictionary;
}

// What each guide teaches. Tables, texts and saves know the numbers.
enum MergeGuideID : int {
    kGuideNone = 0,
    kGuideKitchen = 1,       // the way into it
    kGuideMerge = 2,         // two tomatoes
    kGuideMergeAgain = 3,    // what came of them
    kGuideMergeGarden = 4,   // items that become a generator
    kGuideHarvest = 5,       // a generator gives when it is tapped
    kGuideHarvestAgain = 6,  // and takes energy
    kGuideMergeHarvest = 7,  // for the first guest
    kGuideServe = 8,
    kGuideBuild = 11,       // the strip's way to the restaurant
    kGuideTask = 12,        // the restaurant's button for the next step
    kGuideMergePair = 13,   // wherever the two lie
    kGuideOrderItem = 14,   // an item on an order card can be looked up
    kGuideItemInfo = 15,    // what its window tells
    kGuideFire = 17,        // orders feed it
    kGuideManyGuests = 21,  // served in any order
    kGuideCrate = 29,       // an ingredient that is a generator
    kGuideDelivery = 30,    // cookware in the reward queue
    kGuideMergeCounter = 31,
    kGuideRecipe = 32,  // of the first dish
    kGuideAddIngredient = 33,
    kGuideIngredients = 34,  // the panel that lists them
    kGuideCook = 35,
    kGuideSpeedUpCook = 36,
    kGuideTakeDish = 37,
    kGuideFreeEnergy = 38,   // the first refill
    kGuideTiredGarden = 39,  // the first free wake-up of a generator
    kGuideTiredHens = 40,    // and of another
    kGuideStore = 41,        // it has opened
    kGuideDailyBox = 42,
    kGuideNextDailyBox = 43,  // comes tomorrow
    kGuideTakeClock = 46,     // out of the reward queue
    kGuideUseClock = 47,
    kGuideBoardFull = 51,  // the inventory has room
    kGuideBoostX2 = 53,
    kGuideBoostX4 = 54,
    kGuideInventory = 57,  // its button
    kGuideInventoryWindow = 58,
    kGuideRainbow = 100,
    kGuideScissors = 101,
    kGuideChoice = 102,
    kLastGuide = kGuideChoice,

    // Retired: these never start, and count as seen once they have been asked for.
    kGuideServe2 = 9,
    kGuideServe3 = 10,
    kGuideServe4 = 16,
    kGuideServe5 = 18,
    kGuideServe6 = 22,
    kGuideServe7 = 23,
    kGuideServe8 = 28,
    kGuideBuild2 = 19,
    kGuideBuild3 = 24,
    kGuideBuild4 = 26,
    kGuideTask2 = 20,
    kGuideTask3 = 25,
    kGuideTask4 = 27,
};

// One step of a guide: what it points at, and what the player has to do there. A running guide moves the
// tiles of its own copy.
class MergeGuideStepCfg : public engine::Ref {
public:
    enum ActionType : int { kActionNone = 0, kActionTap = 1, kActionDrag = 2 };

    static MergeGuideStepCfg* createWithCfg(int guideID, const tandrel2d::TDDictionary* cfg);

    MergeGuideStepCfg(int guideID, const tandrel2d::TDDictionary* cfg);

    int getGuideID() const { return guideID_; }
    int getStep() const { return step_; }
    std::string getGuideContentKey() const;  // of the speech bubble's text
    ActionType getGuideActionType() const { return actionType_; }
    bool isTapAction() const { return actionType_ == kActionTap; }
    bool isDragAction() const { return actionType_ == kActionDrag; }

    // The height of the speech bubble, in design units.
    bool hasGuidePositionY() const { return hasPositionY_; }
    float getGuidePositionY() const { return positionY_; }
    void setGuidePositionY(float y);

    engine::Vec2 getArrowPosition() const { return arrowPosition_; }
    MergeTilePos* getArrowTilePos() const { return arrowTile_; }

    // Where the touch begins and ends. A fixed end does not move with the items.
    MergeTilePos* getBeganTilePos() const { return beganTile_; }
    void setBeganTilePos(MergeTilePos* tile) { beganTile_ = tile; }
    int getBeganTileRow() const { return beganTile_ ? beganTile_->getRow() : 0; }
    int getBeganTileCol() const { return beganTile_ ? beganTile_->getCol() : 0; }
    MergeTilePos* getEndedTilePos() const { return endedTile_; }
    void setEndedTilePos(MergeTilePos* tile) { endedTile_ = tile; }
    int getEndedTileRow() const { return endedTile_ ? endedTile_->getRow() : 0; }
    int getEndedTileCol() const { return endedTile_ ? endedTile_->getCol() : 0; }
    bool hasFixedEndedTilePos() const { return hasFixedEndedTile_; }

    int getGuideOrderID() const { return orderID_; }
    int getGuideOrderLevel() const { return orderLevel_; }
    ItemID getBeganGuideItemID() const { return beganItem_.id; }
    int getBeganGuideItemLevel() const { return beganItem_.level; }
    ItemID getEndedGuideItemID() const { return endedItem_.id; }
    int getEndedGuideItemLevel() const { return endedItem_.level; }

    // Holes in the shade.
    const std::vector<engine::Rect>& getMaskRects() const { return maskRects_; }  // design units
    const engine::Vector<MergeTilePos*>& getMaskTiles() const { return maskTiles_; }

    // What the step points at, and how it goes on.
#define GUIDE_FLAG(name, initial)                       \
public:                                                 \
    bool is##name() const { return is##name##_; }       \
    void set##name(bool value) { is##name##_ = value; } \
    void mark##name() { is##name##_ = true; }           \
    void clear##name() { is##name##_ = false; }         \
                                                        \
private:                                                \
    bool is##name##_ = initial;
    GUIDE_FLAG(GuideBuilding, false)
    GUIDE_FLAG(GuideTempInventory, false)
    GUIDE_FLAG(GuideInventory, false)
    GUIDE_FLAG(GuideBoardFull, false)
    GUIDE_FLAG(GuideShop, false)
    GUIDE_FLAG(GuideEnergyBoost, false)
    GUIDE_FLAG(GuideMerge, false)
    GUIDE_FLAG(GuideMergeButton, false)
    GUIDE_FLAG(GuideOrderItemNode, false)
    GUIDE_FLAG(GuideItemInfoAlert, false)
    GUIDE_FLAG(GuideItemInfoPanel, false)
    GUIDE_FLAG(GuideCookButton, false)
    GUIDE_FLAG(GuideSpeedUpCook, false)
    GUIDE_FLAG(GuideSkipCoolDown, false)
    GUIDE_FLAG(GuideFlambeModePanel, false)
    GUIDE_FLAG(GuideTaskAlertButton, false)
    GUIDE_FLAG(GuideFreeEnergy, false)
    GUIDE_FLAG(GuideStoreDailyBox, false)
    GUIDE_FLAG(GuideNewItem, false)
    GUIDE_FLAG(GuideCollectItem, false)
    GUIDE_FLAG(TapToContinue, false)
    GUIDE_FLAG(ShowGuideInfo, true)
#undef GUIDE_FLAG

private:
    struct Item {
        ItemID id = 0;
        int level = 0;
    };

    static Item readItem(const std::string& text);

    int guideID_;
    int step_;
    ActionType actionType_ = kActionNone;
    bool hasPositionY_ = false;
    float positionY_ = 0;
    engine::Vec2 arrowPosition_;
    engine::Ptr<MergeTilePos> arrowTile_, beganTile_, endedTile_;
    bool hasFixedEndedTile_ = false;
    int orderID_, orderLevel_;
    Item beganItem_, endedItem_;
    std::vector<engine::Rect> maskRects_;
    engine::Vector<MergeTilePos*> maskTiles_;
};

// A guide: steps from 1 on, up to the first gap.
class MergeGuideCfg : public engine::Ref {
public:
    static MergeGuideCfg* createWithCfg(const tandrel2d::TDDictionary* cfg);

    explicit MergeGuideCfg(const tandrel2d::TDDictionary* cfg);

    int getGuideID() const { return guideID_; }
    MergeGuideStepCfg* getGuideStepCfg(int step) const { return steps_.find(step); }

private:
    int guideID_;
    engine::Map<int, MergeGuideStepCfg*> steps_;
};
