#include "data/player/RestaurantBuildData.h"

#include <algorithm>

#include "common/FileConfig.h"
#include "common/Records.h"
#include "common/Scenes.h"
#include "config/DataConfig.h"
#include "config/MissionCfg.h"
#include "data/Current.h"
#include "data/player/ValueData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kMostRestaurants = 999;  // that any table will ever have

MainRestaurantCfg* restaurantCfg(int id) { return DataConfig::shareInstance()->getRestaurantCfg(id); }

void pay(const Vector<Reward*>& rewards, bool display) {
    current::user().addRewards(rewards, {.scene = kGemBonusRestaurant, .display = display});
}

}  // namespace

RestaurantBuildData::RestaurantBuildData(int restaurantID, int chestID, int step)
    : SavedRecord(FileConfig::kDataFileName_Restaurant),
      restaurantID_(restaurantID),
      chestID_(chestID),
      step_(step) {}

RestaurantBuildData* RestaurantBuildData::create(int restaurantID, int chestID, int step) {
    return makePooled<RestaurantBuildData>(restaurantID, chestID, step);
}

void RestaurantBuildData::load() {
    SavedRecord::load();
    if (restaurantID_ < 1) {
        restaurantID_ = chestID_ = step_ = 1;
        unclaimedChestID_ = 0;
        dataChanged();
    }
    if (unclaimedChestID_ < 0) {
        unclaimedChestID_ = 0;
        dataChanged();
    }
    skipGaps();
}

// --- The plan

MainRestaurantCfg* RestaurantBuildData::getCurrentRestaurantCfg() const {
    return restaurantCfg(restaurantID_);
}

BuildingChestCfg* RestaurantBuildData::getChestCfg(int chestID) const {
    const MainRestaurantCfg* restaurant = getCurrentRestaurantCfg();
    return restaurant ? restaurant->getChestCfg(chestID) : nullptr;
}

RestaurantStepCfg* RestaurantBuildData::getStepCfg(int step) const {
    const BuildingChestCfg* chest = getCurrentChestCfg();
    return chest ? chest->getStepCfg(step) : nullptr;
}

int RestaurantBuildData::getTotalStep() const {
    const BuildingChestCfg* chest = getCurrentChestCfg();
    return chest ? chest->getTotalStep() : 0;
}

int RestaurantBuildData::getTotalProgressStep() const { return std::max(getTotalStep(), 1); }

int RestaurantBuildData::getCurrentProgressStep() const {
    return std::clamp(step_ - 1, 0, getTotalProgressStep());
}

int RestaurantBuildData::getTotalRestaurantProgressStep() const {
    int total = 0;
    if (const MainRestaurantCfg* restaurant = getCurrentRestaurantCfg())
        for (const auto& [id, chest] : restaurant->getChestCfgs()) total += chest->getTotalStep();
    return std::max(total, 1);
}

int RestaurantBuildData::getCurrentRestaurantProgressStep() const {
    int built = 0;
    if (const MainRestaurantCfg* restaurant = getCurrentRestaurantCfg()) {
        for (const auto& [id, chest] : restaurant->getChestCfgs()) {
            if (id < chestID_) built += chest->getTotalStep();
            if (id == chestID_) built += std::clamp(step_ - 1, 0, chest->getTotalStep());
        }
    }
    return std::min(built, getTotalRestaurantProgressStep());
}

// --- Building

bool RestaurantBuildData::canUpgrade() const {
    const RestaurantStepCfg* step = getCurrentStepCfg();
    return step && current::coins().getCoins() >= step->getCoinConsume();
}

bool RestaurantBuildData::isMajorUpgrade() const {
    const BuildingChestCfg* chest = getCurrentChestCfg();
    return !chest || !chest->getStepCfgFrom(step_ + 1);
}

bool RestaurantBuildData::upgradeBuilding() {
    if (!canUpgrade()) return false;
    const int coins = getCurrentStepCfg()->getCoinConsume();
    if (coins >= 1) current::coins().use(coins, true);
    pay(getUpgradeRewards(), true);
    TAManager::restaurantBuild(restaurantID_, chestID_, step_);

    finishedID_ = 0;  // whoever builds on has moved to the next one
    if (isMajorUpgrade()) completeChest();
    else ++step_;
    skipGaps();
    upgradeRewards_.clear();
    dataChanged();
    current::user().collect(kMissionBuildStep, 1);
    return true;
}

void RestaurantBuildData::completeChest() {
    // Nobody opened the last one: it must not be lost.
    pay(getUnclaimChestRewards(), false);
    unclaimedChestID_ = chestID_;
    step_ = 1;
    ++chestID_;
    const MainRestaurantCfg* restaurant = getCurrentRestaurantCfg();
    if (restaurant && restaurant->getChestCfgFrom(chestID_)) return;
    finishedID_ = restaurantID_++;
    isCompletionSeen_ = false;
    chestID_ = 1;
}

// Tables may have changed since the position was saved, or lack a number.
void RestaurantBuildData::skipGaps() {
    const int from[] = {restaurantID_, chestID_, step_};
    while (const MainRestaurantCfg* restaurant = getCurrentRestaurantCfg()) {
        const BuildingChestCfg* chest = restaurant->getChestCfgFrom(chestID_);
        if (!chest) {
            ++restaurantID_;
            chestID_ = step_ = 1;
            continue;
        }
        if (chest->getChestID() != chestID_) step_ = 1;
        chestID_ = chest->getChestID();
        if (const RestaurantStepCfg* step = chest->getStepCfgFrom(step_)) {
            step_ = step->getStep();
            break;
        }
        ++chestID_;
        step_ = 1;
    }
    if (from[0] == restaurantID_ && from[1] == chestID_ && from[2] == step_) return;
    log("Warning: there is no build step " + toText(from[2]) + " in chest " + toText(from[1]) +
        " of restaurant " + toText(from[0]) + "; the next one takes its place");
    dataChanged();
}

const Vector<Reward*>& RestaurantBuildData::getUpgradeRewards() {
    const RestaurantStepCfg* step = upgradeRewards_.empty() ? getCurrentStepCfg() : nullptr;
    if (step)
        for (Reward* reward : step->getRewards()) upgradeRewards_.append(Reward::create(reward));
    return upgradeRewards_;
}

// --- Chests

Vector<Reward*> RestaurantBuildData::getChestRewards() const {
    const BuildingChestCfg* chest = getCurrentChestCfg();
    return chest ? chest->getRewards() : Vector<Reward*>();
}

Vector<Reward*> RestaurantBuildData::getUnclaimChestRewards() const {
    if (unclaimedChestID_ < 1) return {};
    // A chest that is not behind the current one belongs to the restaurant before.
    const MainRestaurantCfg* before =
        unclaimedChestID_ >= chestID_ ? restaurantCfg(restaurantID_ - 1) : nullptr;
    const BuildingChestCfg* chest = before ? before->getChestCfg(unclaimedChestID_) : nullptr;
    if (!chest) chest = getChestCfg(unclaimedChestID_);
    return chest ? chest->getRewards() : Vector<Reward*>();
}

void RestaurantBuildData::didClaimChestReward() {
    if (unclaimedChestID_ < 1) return;
    unclaimedChestID_ = 0;
    dataChanged();
}

int RestaurantBuildData::getFinishedID() const {
    return finishedID_ < restaurantID_ && restaurantCfg(finishedID_) ? finishedID_ : 0;
}

void RestaurantBuildData::didSeeCompletion() { changeValue(*this, isCompletionSeen_, true); }

void RestaurantBuildData::didCelebrate() {
    if (finishedID_ == 0) return;
    finishedID_ = 0;
    dataChanged();
}

void RestaurantBuildData::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(restaurantID_, "1");
    coder->encodeIntForKey(chestID_, "2");
    coder->encodeIntForKey(step_, "3");
    coder->encodeIntForKey(unclaimedChestID_, "4");
    coder->encodeIntForKey(finishedID_, "5");
    coder->encodeBoolForKey(isCompletionSeen_, "6");
}

void RestaurantBuildData::initWithCoder(TDCoder* coder) {
    restaurantID_ = decodeWithin(coder, "1", 0, kMostRestaurants, 0);  // 0 starts afresh
    chestID_ = coder->decodeIntForKey("2", chestID_);
    step_ = coder->decodeIntForKey("3", step_);
    unclaimedChestID_ = coder->decodeIntForKey("4", unclaimedChestID_);
    finishedID_ = coder->decodeIntForKey("5", finishedID_);
    isCompletionSeen_ = coder->decodeBoolForKey("6", isCompletionSeen_);
}
