/*
 * Turns table dictionaries into guides whose steps are filed by number. A guide walks its "Steps"
 * dictionary and makes a step of each entry that is itself a dictionary; the step then reads its
 * own fields, plain values in the initialiser list and flags through a list of key and setter
 * pairs. Both create functions answer a null dictionary with null, and the constructors count on
 * that, since they use the pointer unchecked.
 */
#include "config/MergeGuideCfg.h"

#include "common/Lists.h"
#include "config/Tables.h"
#include "engine/base/Create.h"
#include "engine/base/Text.h"
#include "framework/value/ValueCast.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr float kDefaultPositionY = 500;

using Step = MergeGuideStepCfg;

// Pairs a table key with the setter that takes its value. A new flag that starts as false needs a
// GUIDE_FLAG line in the class and a row here; ShowGuideInfo has no row because its default is
// true.
constexpr struct {
    const char* key;
    void (Step::*set)(bool);
} kFlags[] = {
    {"GuideBuilding", &Step::setGuideBuilding},
    {"GuideTempInventory", &Step::setGuideTempInventory},
    {"GuideInventory", &Step::setGuideInventory},
    {"GuideBoardFull", &Step::setGuideBoardFull},
    {"GuideShop", &Step::setGuideShop},
    {"GuideEnergyBoost", &Step::setGuideEnergyBoost},
    {"GuideMerge", &Step::setGuideMerge},
    {"GuideMergeButton", &Step::setGuideMergeButton},
    {"GuideOrderItemNode", &Step::setGuideOrderItemNode},
    {"GuideItemInfoAlert", &Step::setGuideItemInfoAlert},
    {"GuideItemInfoPanel", &Step::setGuideItemInfoPanel},
    {"GuideCookButton", &Step::setGuideCookButton},
    {"GuideSpeedUpCook", &Step::setGuideSpeedUpCook},
    {"GuideSkipCoolDown", &Step::setGuideSkipCoolDown},
    {"GuideFlambeModePanel", &Step::setGuideFlambeModePanel},
    {"GuideTaskAlertButton", &Step::setGuideTaskAlertButton},
    {"GuideFreeEnergy", &Step::setGuideFreeEnergy},
    {"GuideStoreDailyBox", &Step::setGuideStoreDailyBox},
    {"GuideNewItem", &Step::setGuideNewItem},
    {"GuideCollectItem", &Step::setGuideCollectItem},
    {"TapToContinue", &Step::setTapToContinue},
};

// The match is exact: "tap" or an empty text gives kActionNone, for which isTapAction and
// isDragAction are both false.
Step::ActionType actionNamed(const std::string& name) {
    if (name == "Tap") return Step::kActionTap;
    return name == "Drag" ? Step::kActionDrag : Step::kActionNone;
}

// The texts of a list.
std::vector<std::string> readTexts(const TDDictionary* cfg, const char* key) {
    std::vector<std::string> texts;
    // Entries that are not strings are dropped, so an index in the result can differ from the
    // index in the table.
    if (const TDArray* list = cfg->tryToGetArrayValue(key))
        for (engine::Ref* entry : *list)
            if (const auto* text = valueCast<TDString>(entry)) texts.push_back(text->getString());
    return texts;
}

}  // namespace

MergeGuideStepCfg* MergeGuideStepCfg::createWithCfg(int guideID, const TDDictionary* cfg) {
    return cfg ? pooled(make<MergeGuideStepCfg>(guideID, cfg)) : nullptr;
}

// hasPositionY_ is kept apart because positionY_ holds 500 when the table names no height.
// Likewise hasFixedEndedTile_ comes from the table alone; setEndedTilePos leaves it as it is, so
// it still tells after a move whether the end was given.
MergeGuideStepCfg::MergeGuideStepCfg(int guideID, const TDDictionary* cfg)
    : guideID_(guideID),
      step_(cfg->tryToGetIntValue("Step", 1)),
      actionType_(actionNamed(tableText(cfg, "GuideActionType"))),
      hasPositionY_(cfg->contains("PositionY")),
      positionY_(cfg->tryToGetFloatValue("PositionY", kDefaultPositionY)),
      arrowPosition_(parsePoint(tableText(cfg, "ArrowPosition"))),
      arrowTile_(MergeTilePos::createWithString(tableText(cfg, "ArrowTilePos"))),
      beganTile_(MergeTilePos::createWithString(tableText(cfg, "BeganTilePos"))),
      endedTile_(MergeTilePos::createWithString(tableText(cfg, "EndedTilePos"))),
      hasFixedEndedTile_(cfg->tryToGetStringValue("EndedTilePos")),
      orderID_(cfg->tryToGetIntValue("GuideOrderID")),
      orderLevel_(cfg->tryToGetIntValue("GuideOrderLevel")),
      beganItem_(readItem(tableText(cfg, "BeganGuideItem"))),
      endedItem_(readItem(tableText(cfg, "EndedGuideItem"))) {
    for (const auto& [key, set] : kFlags) (this->*set)(cfg->tryToGetBoolValue(key));
    // A step has to switch this one off explicitly.
    setShowGuideInfo(cfg->tryToGetBoolValue("ShowGuideInfo", true));
    for (const std::string& text : readTexts(cfg, "MaskRects")) maskRects_.push_back(parseRect(text));
    // A text that yields no tile is left out, whereas MaskRects adds a rect for each text.
    for (const std::string& text : readTexts(cfg, "MaskTiles"))
        if (MergeTilePos* tile = MergeTilePos::createWithString(text)) maskTiles_.append(tile);
}

MergeGuideStepCfg::Item MergeGuideStepCfg::readItem(const std::string& text) {
    // The numbers 301 and 2 give id 301 at level 2. With fewer than two numbers both fields stay
    // 0, and numbers after the second are ignored.
    const std::vector<int> numbers = splitInts(text);
    return numbers.size() < 2 ? Item{} : Item{numbers[0], numbers[1]};
}

// Step 2 of guide 7 asks for "MergeGuide_7_2", so renumbering a step also changes which text it
// shows.
std::string MergeGuideStepCfg::getGuideContentKey() const {
    return "MergeGuide_" + toText(guideID_) + "_" + toText(step_);
}

void MergeGuideStepCfg::setGuidePositionY(float y) {
    positionY_ = y;
    // A height set at run time counts like one from the table.
    hasPositionY_ = true;
}

MergeGuideCfg* MergeGuideCfg::createWithCfg(const TDDictionary* cfg) {
    return cfg ? pooled(make<MergeGuideCfg>(cfg)) : nullptr;
}

MergeGuideCfg::MergeGuideCfg(const TDDictionary* cfg) : guideID_(cfg->tryToGetIntValue("GuideID")) {
    const TDDictionary* steps = cfg->tryToGetDictionaryValue("Steps");
    if (!steps) return;
    // The dictionary's own keys play no part: a step is filed under its "Step" value, or 1 without
    // one. Entries that are not dictionaries come back from createWithCfg as null and are skipped.
    for (const auto& [key, value] : *steps)
        if (auto* step = MergeGuideStepCfg::createWithCfg(guideID_, valueCast<TDDictionary>(value)))
            steps_.insert(step->getStep(), step);
}
