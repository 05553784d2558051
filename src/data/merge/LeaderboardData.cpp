#include "data/merge/LeaderboardData.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "common/FileConfig.h"
#include "common/Lists.h"
#include "common/Records.h"
#include "common/Scenes.h"
#include "config/MergeConfig.h"
#include "data/Current.h"
#include "data/merge/FlambeModeData.h"
#include "data/merge/MergeInventoryData.h"
#include "data/merge/MergeItemCookware.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MergeTilePageData.h"
#include "engine/base/Text.h"
#include "framework/event/TDEventCenter.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;
using namespace LeaderboardConstant;

namespace {

constexpr double kRoundSeconds = 5 * kSecondsPerDay;
constexpr int kSpecialBits = 0b111110;
constexpr int kRanks = LeaderboardConstant::kBotCount + 1;
constexpr int kMostRounds = 1000000;  // that anybody could have played, and groups

// Keys; an index stands behind those of lists.
constexpr const char* kCoderKey_State = "1";
constexpr const char* kCoderKey_Round = "2";
constexpr const char* kCoderKey_Group = "3";
constexpr const char* kCoderKey_PreviousGroupEnergy = "4";
constexpr const char* kCoderKey_CycleEnergy = "5";
constexpr const char* kCoderKey_PreviousCycleEnergy = "6";
constexpr const char* kCoderKey_OrderHistory = "7";
constexpr const char* kCoderKey_NextOrderID = "8";
constexpr const char* kCoderKey_DisplayedStars = "9";
constexpr const char* kCoderKey_DisplayedRank = "a";
constexpr const char* kCoderKey_PendingAutoShow = "b";
constexpr const char* kCoderKey_Medals = "c";
constexpr const char* kCoderKey_StartTime = "d";
constexpr const char* kCoderKey_EndTime = "e";
constexpr const char* kCoderKey_ServerDate = "f";
constexpr const char* kCoderKey_ServerBoot = "g";
constexpr const char* kCoderKey_FinalRank = "h";
constexpr const char* kCoderKey_ClaimedStarMask = "i";
constexpr const char* kCoderKey_CompletedSpecialMask = "j";
constexpr const char* kCoderKey_SpecialDishLevels = "k";
constexpr const char* kCoderKey_ServerAhead = "l";

std::string indexed(const char* key, int index) { return key + toText(index); }

double energyOf(const TDCoder* coder, const char* key) {
    const double energy = coder->decodeDoubleForKey(key, 0);
    return std::isfinite(energy) ? std::max(energy, 0.0) : 0;
}

bool areOrderLevelsDone() {
    const int last = MergeConfig::shareInstance()->getMaxOrderLevel();
    return last >= 1 && current::merge().getOrderLevel() > last;
}

// Takes the event's recipe and dish out of cookware, and into the reward queue what fits no other dish.
void emptyCookware(MergeItemData* item) {
    MergeItemCookware& cookware = item->getCookwareData();
    const MergeItemData* dish = cookware.getDishItem();
    if (dish && dish->getItemID() == kItemLeaderboardDish) {
        if (cookware.isCookDone()) cookware.popDishItem();
        else cookware.cancelCooking();
    }
    const Vector<MergeItemData*> ingredients = cookware.getIngredientItems();
    for (MergeItemData* ingredient : ingredients) {
        if (ingredient->getItemID() != kItemLeaderboardIngredient &&
            ingredient->getItemID() != kItemLeaderboardDish)
            continue;
        cookware.cancelCooking();
        cookware.removeIngredientItem(ingredient);
    }
    cookware.clearPossibleDishItems();
    if (!cookware.getCurrentPossibleDishes().empty()) return;
    const Vector<MergeItemData*> leftovers = cookware.getIngredientItems();
    for (MergeItemData* leftover : leftovers) {
        cookware.removeIngredientItem(leftover);
        current::queue().addItem(leftover->getItemID(), leftover->getItemLevel(), 1);
    }
}

}  // namespace

LeaderboardData::LeaderboardData()
    : SavedRecord(FileConfig::kDataFileName_Leaderboard), nextOrderID_(kFirstOrderID) {}

bool LeaderboardData::save() {
    getNowTimestamp();
    return SavedRecord::save();
}

// --- The round

LeaderboardState LeaderboardData::getState() const {
    return areOrderLevelsDone() ? roundState_ : kLeaderboardIdle;
}

double LeaderboardData::getNowTimestamp() {
    const double now = clock_.now(*this);
    if (roundState_ == kLeaderboardRunning && isAhead(begin_, now)) beginAgain(now);
    return now;
}

// With all medals; the opponents' own attempts are counted from now on.
void LeaderboardData::beginAgain(double now) {
    begin_ = now;
    end_ = now + kRoundSeconds;
    opponents_.beginAgain(now);
    dataChanged();
}

bool LeaderboardData::checkActive() {
    if (!areOrderLevelsDone()) return false;
    if (isOpen()) {
        checkFinished();
        return false;
    }
    for (const MergeOrderData* order : current::orders().getOrderDatas())
        if (!order->isLeaderboardOrder()) return false;
    const double now = getNowTimestamp();
    if (now <= 0) return false;
    startRound(now);
    return true;
}

void LeaderboardData::startRound(double now) {
    current::orders().clearLeaderboardOrders();
    isAlertDue_ = true;
    roundState_ = kLeaderboardRunning;
    ++round_;
    group_ = 0;
    begin_ = now;
    end_ = now + kRoundSeconds;
    orderHistory_.clear();
    groupEnergy_ = cycleEnergy_ = previousCycleEnergy_ = 0;
    medals_ = 0;
    displayedStars_ = displayedRank_ = finalRank_ = claimedStarMask_ = completedSpecialMask_ = 0;
    specialDishLevels_ = {};
    opponents_.initBots();
    opponents_.initBotNames();
    current::flambe().active(CookLevelCfg::kCombeFiveFire);
    dataChanged();
    TAManager::leaderboard(
        TAEventLeaderboard::create(current::merge().getOrderLevel(), kLeaderboardActionStart, round_, 0));
}

bool LeaderboardData::checkFinished() {
    if (!isActive() || isCompleting_) return false;
    const double now = getNowTimestamp();
    updateOpponents(now);
    if (now <= 0 || now < end_) return false;
    finalRank_ = getRank();
    roundState_ = kLeaderboardFinished;
    current::flambe().active(CookLevelCfg::kCombeNone);
    clearActivityItems();
    dataChanged();
    return true;
}

bool LeaderboardData::startNextRound() {
    const double now = getNowTimestamp();
    if (getState() != kLeaderboardClaimed || now <= 0) return false;
    startRound(now);
    current::orders().checkNewOrders();
    return true;
}

bool LeaderboardData::canCollect() {
    checkFinished();
    return isActive();
}

bool LeaderboardData::isExpired() {
    checkFinished();
    return isOpen() && !isActive();
}

int LeaderboardData::getRemainSeconds() {
    if (!canCollect()) return 0;
    const double now = getNowTimestamp();
    return now > 0 ? wholeSeconds(std::ceil(end_ - now)) : -1;
}

bool LeaderboardData::canAutoShowAlert() {
    checkFinished();
    return isActive() ? isAlertDue_ : isOpen();  // a finished one until it is claimed
}

bool LeaderboardData::didShowAlert() {
    if (!isAlertDue_ || !isActive()) return false;
    isAlertDue_ = false;
    dataChanged();
    return true;
}

void LeaderboardData::clearActivityItems() {
    MergeTilePageData& page = current::page();
    for (const auto& [key, item] : page.getItemDatas()) emptyCookware(item);
    for (MergeItemData* item : current::inventory().getItemDatas()) emptyCookware(item);
    for (MergeItemData* item : current::queue().getItemDatas()) emptyCookware(item);
    for (const ItemID id : {kItemLeaderboardIngredient, kItemLeaderboardDish}) {
        page.removeItems(id);
        current::inventory().removeItems(id);
        current::queue().removeItems(id);
    }
    TDEventCenter::sharedInstance()->postEvent(kItemsCleared, this);
}

// --- The ranking

void LeaderboardData::updateOpponents(double now) {
    if (!isActive() || !std::isfinite(now) || now <= 0) return;
    if (opponents_.updateBots({begin_, end_}, now, medals_)) dataChanged();
}

int LeaderboardData::getRank() const {
    return 1 + std::ranges::count_if(opponents_.getBots(),
                                     [this](const auto& bot) { return bot.medals > medals_; });
}

std::vector<LeaderboardData::Entry> LeaderboardData::getRanking() const {
    std::vector<Entry> ranking = {{0, medals_}};
    for (const auto& bot : opponents_.getBots())
        ranking.push_back({static_cast<int>(ranking.size()), bot.medals});
    std::ranges::stable_sort(ranking, std::greater(), &Entry::medals);
    return ranking;
}

bool LeaderboardData::setBotMedals(int round, int slot, int64_t medals) {
    if (!canCollect() || medals < 0 || slot < 1 || slot > kBotCount || round != round_) return false;
    if (opponents_.setBotMedals(slot, medals)) dataChanged();
    return true;
}

void LeaderboardData::didDisplayStars(int stars) {
    stars = std::min(stars, getStars());
    if (stars <= displayedStars_) return;
    displayedStars_ = stars;
    dataChanged();
}

void LeaderboardData::didDisplayRank(int rank) {
    if (rank < 1 || rank > kRanks || rank == displayedRank_) return;
    displayedRank_ = rank;
    dataChanged();
}

// --- Saving

void LeaderboardData::encodeWithCoder(TDCoder* coder) {
    coder->encodeIntForKey(roundState_, kCoderKey_State);
    coder->encodeIntForKey(round_, kCoderKey_Round);
    coder->encodeIntForKey(group_, kCoderKey_Group);
    coder->encodeDoubleForKey(groupEnergy_, kCoderKey_PreviousGroupEnergy);
    coder->encodeDoubleForKey(cycleEnergy_, kCoderKey_CycleEnergy);
    coder->encodeDoubleForKey(previousCycleEnergy_, kCoderKey_PreviousCycleEnergy);
    for (int group = 0; group < static_cast<int>(orderHistory_.size()); ++group) {
        std::string text;
        for (const std::vector<int>& items : orderHistory_[group])
            text += (text.empty() ? "" : "|") + joinInts(items, ',');
        coder->encodeStringForKey(text, indexed(kCoderKey_OrderHistory, group));
    }
    coder->encodeIntForKey(nextOrderID_, kCoderKey_NextOrderID);
    coder->encodeIntForKey(displayedStars_, kCoderKey_DisplayedStars);
    coder->encodeIntForKey(displayedRank_, kCoderKey_DisplayedRank);
    coder->encodeBoolForKey(isAlertDue_, kCoderKey_PendingAutoShow);
    coder->encodeInt64ForKey(medals_, kCoderKey_Medals);
    coder->encodeDoubleForKey(begin_, kCoderKey_StartTime);
    coder->encodeDoubleForKey(end_, kCoderKey_EndTime);
    coder->encodeDoubleForKey(clock_.date, kCoderKey_ServerDate);
    coder->encodeDoubleForKey(clock_.boot, kCoderKey_ServerBoot);
    coder->encodeDoubleForKey(clock_.behind, kCoderKey_ServerAhead);
    coder->encodeIntForKey(finalRank_, kCoderKey_FinalRank);
    coder->encodeIntForKey(claimedStarMask_, kCoderKey_ClaimedStarMask);
    coder->encodeIntForKey(completedSpecialMask_, kCoderKey_CompletedSpecialMask);
    for (int i = 0; i < static_cast<int>(specialDishLevels_.size()); ++i)
        coder->encodeIntForKey(specialDishLevels_[i], indexed(kCoderKey_SpecialDishLevels, i));
    opponents_.encode(coder);
}

void LeaderboardData::initWithCoder(TDCoder* coder) {
    roundState_ = static_cast<LeaderboardState>(
        decodeWithin(coder, kCoderKey_State, kLeaderboardIdle, kLeaderboardClaimed, kLeaderboardIdle));
    const bool hasRound = roundState_ != kLeaderboardIdle;
    round_ = decodeWithin(coder, kCoderKey_Round, hasRound, kMostRounds, hasRound);
    group_ = decodeWithin(coder, kCoderKey_Group, 0, kMostRounds, 0);
    groupEnergy_ = energyOf(coder, kCoderKey_PreviousGroupEnergy);
    cycleEnergy_ = energyOf(coder, kCoderKey_CycleEnergy);
    previousCycleEnergy_ = energyOf(coder, kCoderKey_PreviousCycleEnergy);
    orderHistory_.clear();
    for (int group = 0; group < 2; ++group) {
        const TDString* text = coder->decodeStringForKey(indexed(kCoderKey_OrderHistory, group));
        if (!text) continue;
        std::vector<std::vector<int>> orders = splitRows(text->getString(), 1, '|', ',');
        for (std::vector<int>& items : orders) std::erase_if(items, [](int index) { return index <= 0; });
        std::erase_if(orders, [](const std::vector<int>& items) { return items.empty(); });
        if (!orders.empty()) orderHistory_.push_back(std::move(orders));
    }
    nextOrderID_ = coder->decodeIntForKey(kCoderKey_NextOrderID, kFirstOrderID);
    isAlertDue_ = coder->decodeBoolForKey(kCoderKey_PendingAutoShow, false);
    medals_ = std::max<int64_t>(coder->decodeInt64ForKey(kCoderKey_Medals, 0), 0);
    begin_ = decodeMoment(coder, kCoderKey_StartTime, 0);
    end_ = std::min(decodeMoment(coder, kCoderKey_EndTime, 0), begin_ + kRoundSeconds);
    clock_.date = decodeMoment(coder, kCoderKey_ServerDate);
    clock_.boot = decodeMoment(coder, kCoderKey_ServerBoot);
    clock_.behind = decodeMoment(coder, kCoderKey_ServerAhead, 0);
    finalRank_ = decodeWithin(coder, kCoderKey_FinalRank, 0, kRanks, 0);
    claimedStarMask_ = coder->decodeIntForKey(kCoderKey_ClaimedStarMask, 0);
    completedSpecialMask_ = coder->decodeIntForKey(kCoderKey_CompletedSpecialMask, 0) & kSpecialBits;
    displayedStars_ = std::clamp(coder->decodeIntForKey(kCoderKey_DisplayedStars, 0), 0, getStars());
    displayedRank_ = decodeWithin(coder, kCoderKey_DisplayedRank, 0, kRanks, 0);
    for (int i = 0; i < static_cast<int>(specialDishLevels_.size()); ++i)
        specialDishLevels_[i] = decodeWithin(coder, indexed(kCoderKey_SpecialDishLevels, i), 0, 10, 0);
    opponents_.decode(coder, medals_);
    isCompleting_ = false;
}
