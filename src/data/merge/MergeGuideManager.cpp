#include "data/merge/MergeGuideManager.h"

#include <algorithm>

#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "config/DataConfig.h"
#include "data/Current.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/events/MergeEnergyStoreData.h"
#include "data/merge/MergeItemData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/player/EnergyData.h"
#include "data/player/RestaurantBuildData.h"
#include "framework/value/TDNumber.h"

using namespace engine;
using namespace tandrel2d;
using current::energyBoost;

namespace {

constexpr MergeGuideID kRetired[] = {kGuideServe2, kGuideServe3, kGuideServe4, kGuideServe5, kGuideServe6,
                                     kGuideServe7, kGuideServe8, kGuideBuild2, kGuideBuild3, kGuideBuild4,
                                     kGuideTask2,  kGuideTask3,  kGuideTask4};

// Guides that follow another one.
constexpr std::pair<MergeGuideID, MergeGuideID> kPredecessors[] = {{kGuideMergeAgain, kGuideMerge},
                                                                   {kGuideMergeGarden, kGuideMergeAgain},
                                                                   {kGuideHarvest, kGuideMergeGarden},
                                                                   {kGuideHarvestAgain, kGuideHarvest},
                                                                   {kGuideMergeHarvest, kGuideHarvestAgain},
                                                                   {kGuideServe, kGuideMergeHarvest},
                                                                   {kGuideDailyBox, kGuideStore},
                                                                   {kGuideNextDailyBox, kGuideDailyBox}};
constexpr std::pair<MergeGuideID, MergeGuideID> kCookPredecessors[] = {
    {kGuideRecipe, kGuideMergeCounter},
    {kGuideIngredients, kGuideAddIngredient},
    {kGuideSpeedUpCook, kGuideCook}};
// The build step that a guide to a button of the restaurant waits for.
constexpr std::pair<MergeGuideID, int> kBuildButtonSteps[] = {
    {kGuideBuild, 1}, {kGuideBuild2, 2}, {kGuideBuild3, 3}, {kGuideBuild4, 4}};
constexpr std::pair<MergeGuideID, int> kTaskButtonSteps[] = {
    {kGuideTask, 1}, {kGuideTask2, 2}, {kGuideTask3, 3}, {kGuideTask4, 4}};

template <class T, std::size_t N>
T find(const std::pair<MergeGuideID, T> (&table)[N], MergeGuideID guideID) {
    for (const auto& [id, value] : table)
        if (id == guideID) return value;
    return {};
}

const MergeOrderData* openOrder(int level, int id) {
    for (const MergeOrderData* order : current::orders().getOrderDatas())
        if (order->getOrderLevel() == level && order->getOrderID() == id) return order;
    return nullptr;
}

// The delivery's guide waits until the item that it speaks of comes next out of the queue.
bool isQueuedForGuide(MergeGuideID guideID) {
    const MergeGuideCfg* cfg = DataConfig::shareInstance()->getMergeGuideCfg(guideID);
    const MergeGuideStepCfg* step = cfg ? cfg->getGuideStepCfg(1) : nullptr;
    const MergeItemData* next = current::queue().getLastItem();
    return step && next && step->getBeganGuideItemID() != 0 && step->getBeganGuideItemLevel() >= 1 &&
           next->isSameItem(step->getBeganGuideItemID(), step->getBeganGuideItemLevel());
}

}  // namespace

// --- A running guide

MergeGuideData* MergeGuideData::createWithID(MergeGuideID guideID) {
    MergeGuideCfg* const cfg = DataConfig::shareInstance()->getMergeGuideCfg(guideID);
    return cfg ? makePooled<MergeGuideData>(guideID, cfg) : nullptr;
}

MergeGuideStepCfg* MergeGuideData::nextStepCfg() {
    ++step_;
    return currentStepCfg();
}

bool MergeGuideData::canTouchBeganAt(int row, int col) const {
    const MergeGuideStepCfg* step = currentStepCfg();
    return step && step->getBeganTilePos() && step->getBeganTilePos()->isEqual(row, col);
}

bool MergeGuideData::canTouchEndedAt(int row, int col) const {
    const MergeGuideStepCfg* step = currentStepCfg();
    return step && step->getEndedTilePos() && step->getEndedTilePos()->isEqual(row, col);
}

// --- When guides start

MergeGuideManager::MergeGuideManager() : SavedRecord(FileConfig::kDataFileName_MergeGuide) {}

MergeGuideData* MergeGuideManager::checkGuide(MergeGuideID guideID) {
    if (isGuideFinished(guideID)) return nullptr;
    const MergeGuideID before = find(kPredecessors, guideID);
    if (before != kGuideNone && !isGuideFinished(before)) return nullptr;
    const Answer answer = ruleFor(guideID);
    if (answer == Answer::Missed) didFinishGuide(guideID);
    MergeGuideData* const guide = answer == Answer::Start ? MergeGuideData::createWithID(guideID) : nullptr;
    // These two show how to switch the boost on, so it starts a level lower.
    if (guide && guideID == kGuideBoostX2) energyBoost().setEnergyBoost(kEnergyBoostNone);
    if (guide && guideID == kGuideBoostX4) energyBoost().setEnergyBoost(kEnergyBoostX2);
    return guide;
}

MergeGuideManager::Answer MergeGuideManager::ruleFor(MergeGuideID guideID) const {
    if (contains(kRetired, guideID)) return Answer::Missed;
    const int level = current::merge().getOrderLevel();
    const auto startIf = [](bool condition) { return condition ? Answer::Start : Answer::Later; };

    if (guideID >= kGuideDelivery && guideID <= kGuideTakeDish) {
        if (level != 5) return level > 5 ? Answer::Missed : Answer::Later;
        const MergeOrderData* order = openOrder(5, 3);
        const MergeGuideID before = find(kCookPredecessors, guideID);
        const bool isPrepared = guideID == kGuideDelivery ? isQueuedForGuide(guideID)
                                                          : before == kGuideNone || isGuideFinished(before);
        return startIf(isPrepared && order && order->getStatus() < kOrderReady);
    }
    switch (guideID) {
        case kGuideBuild: return buildStepRule(guideID, find(kBuildButtonSteps, guideID), true);
        case kGuideTask: return buildStepRule(guideID, find(kTaskButtonSteps, guideID), false);
        case kGuideMergePair:
        case kGuideOrderItem:
        case kGuideItemInfo: return level == 1 ? Answer::Start : Answer::Missed;
        case kGuideFire:
            if (level != 1) return Answer::Missed;
            return startIf(current::orders().isMainOrderDidFinished(4));
        case kGuideManyGuests: return level < 3 ? Answer::Start : Answer::Missed;
        case kGuideCrate:
            if (level >= 5) return Answer::Missed;
            return startIf(level == 4 && openOrder(4, 4));
        case kGuideFreeEnergy:
            if (current::merge().getEnergyStoreData()->getEnergyDiamonds() > 0) return Answer::Missed;
            return startIf(current::energy().isEmptyReal());
        case kGuideTakeClock:
        case kGuideUseClock: return startIf(level > 10);
        case kGuideBoostX2: {
            const EnergyBoost boost = energyBoost().getAvailableEnergyBoost();
            return boost == kEnergyBoostX4 ? Answer::Missed : startIf(boost == kEnergyBoostX2);
        }
        case kGuideBoostX4: return startIf(energyBoost().getAvailableEnergyBoost() == kEnergyBoostX4);
        default: return Answer::Start;
    }
}

MergeGuideManager::Answer MergeGuideManager::buildStepRule(MergeGuideID guideID, int buildStep,
                                                           bool endsWithLevels) const {
    if (buildStep == 0) return Answer::Later;
    const RestaurantBuildData& progress = current::restaurants();
    if ((endsWithLevels && current::merge().getOrderLevel() >= 4) || progress.getRestaurantID() != 1 ||
        progress.getChestID() != 1 || progress.getStep() > buildStep)
        return Answer::Missed;
    return progress.getStep() == buildStep && progress.canUpgrade() ? Answer::Start : Answer::Later;
}

bool MergeGuideManager::checkBuildStep(MergeGuideID guideID, int buildStep, bool endsWithLevels) {
    const Answer answer = buildStepRule(guideID, buildStep, endsWithLevels);
    if (answer == Answer::Missed) didFinishGuide(guideID);
    return answer == Answer::Start;
}

bool MergeGuideManager::checkBuildButtonGuide(MergeGuideID guideID) {
    return checkBuildStep(guideID, find(kBuildButtonSteps, guideID), true);
}

bool MergeGuideManager::checkTaskAlertButtonGuide(MergeGuideID guideID) {
    return checkBuildStep(guideID, find(kTaskButtonSteps, guideID), false);
}

// --- Progress

bool MergeGuideManager::isGuideFinished(MergeGuideID guideID) const { return contains(finished_, guideID); }

void MergeGuideManager::didFinishGuide(MergeGuideID guideID) {
    if (isGuideFinished(guideID)) return;
    finished_.push_back(guideID);
    dataChanged();
}

void MergeGuideManager::disableNewPlayerGuide() {
    if (!showNewPlayerGuide_) return;
    showNewPlayerGuide_ = false;
    dataChanged();
}

void MergeGuideManager::encodeWithCoder(TDCoder* coder) {
    if (!finished_.empty()) {
        TDArray* const ids = TDArray::create();
        for (const MergeGuideID id : finished_) ids->add(TDNumber::create(int{id}));
        coder->encodeArrayForKey(ids, kCoderKey_FinishedGuideIDs);
    }
    coder->encodeBoolForKey(showNewPlayerGuide_, kCoderKey_ShowNewPlayerGuide);
}

void MergeGuideManager::initWithCoder(TDCoder* coder) {
    if (const TDArray* ids = coder->decodeArrayForKey(kCoderKey_FinishedGuideIDs)) {
        finished_.clear();
        for (Ref* id : *ids)
            if (const auto* number = dynamic_cast<TDNumber*>(id))
                finished_.push_back(static_cast<MergeGuideID>(number->intValue()));
    }
    showNewPlayerGuide_ = coder->decodeBoolForKey(kCoderKey_ShowNewPlayerGuide, true);
}
