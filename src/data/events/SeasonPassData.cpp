#include "data/events/SeasonPassData.h"

#include <algorithm>
#include <cstdio>

#include "common/FileConfig.h"
#include "common/Records.h"
#include "common/Scenes.h"
#include "config/DataConfig.h"
#include "config/IAPProductCfg.h"
#include "data/Current.h"
#include "engine/base/Random.h"
#include "framework/date/TDDate.h"
#include "platform/IAPTransaction.h"
#include "platform/TAManager.h"

using namespace engine;
using namespace tandrel2d;
using namespace SeasonPassConstant;

namespace {

constexpr int kMostBoxes = 9999;

// Names the month of a season.
std::string keyOf(const TDDate& date) {
    char key[24];
    std::snprintf(key, sizeof key, "%04d-%02d", date.getYear(), date.getMonth());
    return key;
}

Vector<Reward*> realRewards(const TDCoder* coder, const char* key) {
    Vector<Reward*> rewards;
    for (Reward* reward : decodeRecords<Reward>(coder, key, [] { return Reward::create(); }))
        if (reward->getType() != kRewardNone && reward->getCount() >= 1) rewards.append(reward);
    return rewards;
}

}  // namespace

SeasonPassData::SeasonPassData() : SavedRecord(FileConfig::kDataFileName_SeasonPass) {}

SeasonPassData* SeasonPassData::create() { return loaded<SeasonPassData>(); }

bool SeasonPassData::save() {
    getNowTimestamp();
    return SavedRecord::save();
}

// --- The season

double SeasonPassData::getNowTimestamp() {
    const double now = clock_.now(*this);
    if (isActive() && isAhead(begin_, now)) {
        beginMonth(now);
        isPending_ = false;
        forgetLater(startShown_, now);
    }
    return now;
}

void SeasonPassData::beginMonth(double now) {
    TDDate* const date = TDDate::createWithSecondsSince1970(now);
    seasonKey_ = keyOf(*date);
    begin_ = now;
    date->setDate(date->getYear(), date->getMonth() + 1, 1);
    date->setTime(0, 0, 0);
    end_ = date->getSecondsSince1970();
    dataChanged();
}

bool SeasonPassData::isSetUp() const {
    return !seasonKey_.empty() && begin_ > 0 && begin_ < end_ &&
           SeasonPassConstant::isReleasedTheme(seasonID_) && !levels_.empty();
}

bool SeasonPassData::checkActive() {
    if (isActive()) {
        checkFinished();
        return false;
    }
    const SeasonPassCfg* cfg = DataConfig::shareInstance()->getSeasonPassCfg();
    return cfg && current::merge().getOrderLevel() >= cfg->getUnlockLevel() && active(kSeasonPassNone);
}

bool SeasonPassData::active(SeasonPassID season) {
    const double now = getNowTimestamp();
    SeasonPassCfg* const cfg = DataConfig::shareInstance()->getSeasonPassCfg();
    if (now <= 0 || !cfg || !cfg->isValid()) return false;

    const TDDate* const date = TDDate::createWithSecondsSince1970(now);
    if (season == kSeasonPassNone) season = SeasonPassConstant::getSeasonPassIDByMonth(date->getMonth());
    if (!SeasonPassConstant::isReleasedTheme(season) || seasonKey_ == keyOf(*date)) return false;

    beginMonth(now);
    seasonID_ = season;
    startShown_ = -1;
    isClosed_ = isPending_ = hasVip_ = hasSuper_ = isFinalOfferShown_ = false;
    level_ = 1;
    points_ = boxes_ = 0;
    shown_ = shownOnMain_ = {};

    levels_.clear();
    for (const auto& [level, levelCfg] : cfg->getLevels())
        levels_[level] = SeasonPassLevel::create(levelCfg, codingMark);
    boxPool_.clear();
    for (Reward* reward : cfg->getEndlessBoxRewards()) boxPool_.append(Reward::create(reward));
    boxBag_.clear();
    dataChanged();
    TAManager::seasonPass(TAEventSeasonPass::create(current::merge().getOrderLevel(), seasonID_, level_));
    return true;
}

// That of this month may be over, or still to come.
SeasonPassID SeasonPassData::getNextSeason() {
    const double now = getNowTimestamp();
    const TDDate* const date = now > 0 ? TDDate::createWithSecondsSince1970(now) : TDDate::create();
    for (int month = date->getMonth() + (seasonKey_ == keyOf(*date));; ++month)
        if (const SeasonPassID season = getSeasonPassIDByMonth((month - 1) % 12 + 1);
            season != kSeasonPassNone)
            return season;
}

bool SeasonPassData::isExpired() {
    const double now = getNowTimestamp();  // may take back an end that came too early
    return isPending_ || isOver(now);
}

bool SeasonPassData::checkFinished() {
    if (!isActive() || !isExpired()) return false;
    if (!isPending_) {
        isPending_ = true;
        dataChanged();
    }
    return true;
}

int SeasonPassData::getRemainSeconds() {
    const double now = getNowTimestamp();
    return isActive() && !isPending_ && now > 0 ? wholeSeconds(end_ - now) : 0;
}

bool SeasonPassData::canAutoShow() {
    const double now = getNowTimestamp();
    return isActive() && !isPending_ && now > 0 && !isOver(now) && startShown_ <= 0;
}

void SeasonPassData::didAutoShow() {
    const double now = getNowTimestamp();
    if (now <= 0) return;
    startShown_ = now;
    dataChanged();
}

Vector<Reward*> SeasonPassData::claimUnclaimedRewards() {
    if (!checkFinished()) return {};
    Vector<Reward*> owed = getUnclaimedRewards();
    didClaimAllRewards();
    owed.append(drawEndlessBoxRewards());
    claimEndlessBoxRewards();  // also when there was nothing to draw from
    current::user().addRewards(owed, {.scene = kGemBonusSeasonPass, .display = true});
    didFinished();
    return owed;
}

void SeasonPassData::didFinished() {
    if (!checkFinished()) return;
    if ((boxes_ == 0 || boxPool_.empty()) && getUnclaimedRewards().empty()) {
        isClosed_ = true;
        isPending_ = false;
    }
    shown_ = current();
    dataChanged();
}

// --- What is bought

bool SeasonPassData::canPurchase(SeasonPassPurchaseType type) {
    const double now = getNowTimestamp();
    if (!isActive() || now <= 0) return false;
    // The VIP pass is sold after the end too, once more for the rewards that wait.
    if (type == kSeasonPassPurchaseVip) return !hasVip_;
    if (isPending_ || isOver(now)) return false;
    if (type == kSeasonPassPurchaseSuperUpgrade) return hasVip_ && !hasSuper_;
    return type == kSeasonPassPurchaseSuper && !hasVip_ && !hasSuper_;
}

// What is owned already is for the next season.
bool SeasonPassData::canTake(int productID, bool hasWaited) const {
    if (!isActive()) return false;
    if (productID == kVipProduct) return !hasVip_;
    // An upgrade that had to wait opens the whole pass: the one that it was bought for has gone.
    return !hasSuper_ && (productID == kSuperProduct || hasVip_ || hasWaited);
}

bool SeasonPassData::onCompletedPurchase(IAPTransaction* transaction) {
    const IAPProductCfg* product = transaction ? transaction->getProductCfg() : nullptr;
    if (!product || !product->isSeasonPass()) return true;
    const int id = product->getProductID();
    const bool isLastChance = !transaction->getPromised().empty();
    if (!isLastChance && !canTake(id, transaction->isAnnounced())) return false;
    TAManager::seasonPassPurchase(
        TAEventSeasonPassPurchase::create(current::merge().getOrderLevel(), seasonID_, level_, id));
    if (isLastChance) return true;  // it brings what its window has listed, whatever season runs by now

    hasVip_ = true;
    if (id != kVipProduct) hasSuper_ = true;
    dataChanged();
    paidRewards_ = getPurchaseRewards(id);
    current::user().addRewards(paidRewards_, {.scene = kGemBonusSeasonPass, .display = true});
    return true;
}

Vector<Reward*> SeasonPassData::getPurchaseRewards(int productID) {
    Vector<Reward*> rewards;
    const SeasonPassCfg* cfg = DataConfig::shareInstance()->getSeasonPassCfg();
    if (!cfg) return rewards;
    const bool hasEnergy = productID == kVipProduct || productID == kSuperProduct;
    const bool hasPoints = productID == kSuperProduct || productID == kSuperUpgradeProduct;
    if (hasEnergy && cfg->getPurchaseEnergy() > 0)
        rewards.append(Reward::create(kRewardEnergy, cfg->getPurchaseEnergy()));
    if (hasPoints && cfg->getPurchaseExp() > 0)
        rewards.append(Reward::create(kRewardSeasonPassExp, cfg->getPurchaseExp()));
    return rewards;
}

bool SeasonPassData::canShowFinalVipOffer() {
    if (!isActive() || !isExpired() || hasVip_ || isFinalOfferShown_) return false;
    if (level_ < SeasonPassConstant::kVipPassAlertFirstLevel) return false;
    return std::ranges::any_of(levels_, [this](const auto& entry) {
        const SeasonPassLevel& level = *entry.second;
        return entry.first <= level_ && level.canClaimPremiumRewards() && !level.getPremiumRewards().empty();
    });
}

void SeasonPassData::didShowFinalVipOffer() {
    isFinalOfferShown_ = true;
    dataChanged();
}

// --- Points

SeasonPassLevel* SeasonPassData::getLevel(int level) const {
    const auto found = levels_.find(level);
    return found == levels_.end() ? nullptr : found->second.get();
}

int SeasonPassData::targetOf(int level) const {
    const SeasonPassLevel* record = getLevel(level);
    return record ? record->getTarget() : 0;
}

int SeasonPassData::getOrderProgress(int orderID) const {
    const SeasonPassCfg* cfg = DataConfig::shareInstance()->getSeasonPassCfg();
    if (!cfg || orderID < 1) return 0;
    const std::vector<int>& table = cfg->getOrderBaseProgress();
    const int points = orderID <= static_cast<int>(table.size()) ? table[orderID - 1]
                                                                 : cfg->getOrderBaseProgressAfterIndex7();
    return hasSuper_ ? addAmounts(points, cfg->getSuperOrderExtraProgress()) : points;
}

int SeasonPassData::onOrderCompleted(int orderID) {
    return isActive() && !isExpired() ? increaseExp(getOrderProgress(orderID)) : 0;
}

int SeasonPassData::addExp(int points) { return isActive() ? increaseExp(points) : 0; }

int SeasonPassData::increaseExp(int points) {
    const int top = getMaxLevel();
    if (points <= 0 || top == 0 || (level_ >= top && !hasSuper_)) return 0;
    points_ = addAmounts(points_, points);
    for (int target; level_ < top && (target = getLevelNeedExp()) >= 1 && points_ >= target;) {
        ++level_;
        points_ -= target;
        TAManager::seasonPass(TAEventSeasonPass::create(current::merge().getOrderLevel(), seasonID_, level_));
    }
    dataChanged();
    if (level_ < top) return points;

    const int perBox = getMaxLevelNeedExp();
    if (perBox >= 1 && hasSuper_) {
        boxes_ = std::min(addAmounts(boxes_, points_ / perBox), kMostBoxes);
        points_ %= perBox;
        return points;
    }
    return std::max(points - std::exchange(points_, 0), 0);
}

// --- Rewards

bool SeasonPassData::canClaimFreeRewards(int level) const {
    const SeasonPassLevel* record = getLevel(level);
    return record && isActive() && level <= level_ && record->canClaimFreeRewards();
}

bool SeasonPassData::canClaimPremiumRewards(int level) const {
    const SeasonPassLevel* record = getLevel(level);
    return record && isActive() && level <= level_ && hasVip_ && record->canClaimPremiumRewards();
}

void SeasonPassData::claimFreeRewards(int level) {
    if (canClaimFreeRewards(level)) getLevel(level)->didClaimFreeRewards();
}

void SeasonPassData::claimPremiumRewards(int level) {
    if (canClaimPremiumRewards(level)) getLevel(level)->didClaimPremiumRewards();
}

int SeasonPassData::getCanClaimRewardsCount() const {
    int count = 0;
    for (int level = 1; level <= std::min(level_, shown_.level); ++level)
        count += canClaimFreeRewards(level) + canClaimPremiumRewards(level);
    return isActive() && hasSuper_ ? count + shown_.boxes : count;
}

Vector<Reward*> SeasonPassData::getUnclaimedRewards() const {
    Vector<Reward*> rewards;
    for (int level = 1; level <= level_; ++level) {
        if (canClaimFreeRewards(level)) rewards.append(getLevel(level)->getFreeRewards());
        if (canClaimPremiumRewards(level)) rewards.append(getLevel(level)->getPremiumRewards());
    }
    return Reward::combineRewards(rewards);
}

void SeasonPassData::didClaimAllRewards() {
    for (int level = 1; level <= level_; ++level) {
        claimFreeRewards(level);
        claimPremiumRewards(level);
    }
}

Vector<Reward*> SeasonPassData::drawEndlessBoxRewards() {
    Vector<Reward*> rewards;
    if (!isActive() || !hasSuper_) return rewards;
    for (int i = 0; i < boxes_; ++i) {
        Reward* const reward = drawOneEndlessBoxReward();
        if (!reward) break;
        rewards.append(reward);
    }
    return Reward::combineRewards(rewards);
}

Reward* SeasonPassData::drawOneEndlessBoxReward() {
    if (boxBag_.empty()) boxBag_ = boxPool_;
    if (boxBag_.empty()) return nullptr;
    const auto index = static_cast<int>(Random::shared().below(static_cast<uint32_t>(boxBag_.size())));
    Reward* const reward = Reward::create(boxBag_[index]);
    boxBag_.removeAt(index);
    dataChanged();
    return reward;
}

void SeasonPassData::claimEndlessBoxRewards() {
    if (boxes_ < 1) return;
    boxes_ = shown_.boxes = 0;
    dataChanged();
}

// --- What the player has seen

void SeasonPassData::didSyned() {
    if (isSyned()) return;
    shown_ = current();
    dataChanged();
}

void SeasonPassData::didShowMainProgress() {
    shownOnMain_ = current();
    dataChanged();
}

// --- Saving

void SeasonPassData::encodeWithCoder(TDCoder* coder) {
    coder->encodeStringForKey(seasonKey_, "1");
    coder->encodeIntForKey(seasonID_, "2");
    coder->encodeDoubleForKey(begin_, "3");
    coder->encodeDoubleForKey(end_, "4");
    coder->encodeDoubleForKey(clock_.date, "5");
    coder->encodeDoubleForKey(clock_.boot, "6");
    coder->encodeDoubleForKey(clock_.behind, "z");
    coder->encodeDoubleForKey(startShown_, "7");
    coder->encodeBoolForKey(isClosed_, "8");
    coder->encodeBoolForKey(isPending_, "9");
    coder->encodeBoolForKey(hasVip_, "a");
    coder->encodeBoolForKey(hasSuper_, "b");
    coder->encodeBoolForKey(isFinalOfferShown_, "c");
    coder->encodeIntForKey(level_, "d");
    coder->encodeIntForKey(points_, "e");
    coder->encodeIntForKey(shown_.level, "f");
    coder->encodeIntForKey(shown_.points, "g");
    coder->encodeIntForKey(boxes_, "h");
    coder->encodeIntForKey(shown_.boxes, "i");
    Vector<SeasonPassLevel*> levels;
    for (const auto& [number, level] : levels_) levels.append(level);
    encodeRecords(coder, levels, "j");
    encodeRecords(coder, boxPool_, "k");
    encodeRecords(coder, boxBag_, "l");
    coder->encodeIntForKey(shownOnMain_.level, "t");
    coder->encodeIntForKey(shownOnMain_.points, "u");
    coder->encodeIntForKey(shownOnMain_.boxes, "v");
}

// Each number from 1 on has its level: one whose own number is damaged takes what the others leave.
void SeasonPassData::setLevels(const Vector<SeasonPassLevel*>& levels) {
    levels_.clear();
    Vector<SeasonPassLevel*> damaged;
    for (SeasonPassLevel* const level : levels) {
        const int number = level->getLevel();
        if (number < 1 || number > levels.size() || !levels_.try_emplace(number, level).second)
            damaged.append(level);
    }
    for (int number = 1; !damaged.empty(); ++number) {
        if (!levels_.try_emplace(number, damaged.last()).second) continue;
        damaged.last()->setLevel(number);
        damaged.removeLast();
    }
}

void SeasonPassData::initWithCoder(TDCoder* coder) {
    const TDString* key = coder->decodeStringForKey("1");
    seasonKey_ = key ? key->getString() : "";
    seasonID_ = static_cast<SeasonPassID>(coder->decodeIntForKey("2", 0));
    begin_ = decodeMoment(coder, "3");
    end_ = decodeMoment(coder, "4");
    clock_.date = decodeMoment(coder, "5");
    clock_.boot = decodeMoment(coder, "6");
    clock_.behind = decodeMoment(coder, "z", 0);
    startShown_ = decodeMoment(coder, "7");
    isClosed_ = coder->decodeBoolForKey("8", false);
    isPending_ = coder->decodeBoolForKey("9", false);
    hasVip_ = coder->decodeBoolForKey("a", false);
    hasSuper_ = coder->decodeBoolForKey("b", false);
    isFinalOfferShown_ = coder->decodeBoolForKey("c", false);

    setLevels(decodeRecords<SeasonPassLevel>(coder, "j", codingMark));
    boxPool_ = realRewards(coder, "k");
    boxBag_ = realRewards(coder, "l");

    const int top = std::max(getMaxLevel(), 1);
    level_ = std::clamp(coder->decodeIntForKey("d", 1), 1, top);
    points_ = decodeAmount(coder, "e");
    boxes_ = std::min(decodeAmount(coder, "h"), kMostBoxes);
    shown_ = {std::clamp(coder->decodeIntForKey("f", 1), 1, top), decodeAmount(coder, "g"),
              std::min(decodeAmount(coder, "i"), boxes_)};
    shownOnMain_ = {std::clamp(coder->decodeIntForKey("t", shown_.level), 1, level_),
                    decodeAmount(coder, "u", shown_.points), decodeAmount(coder, "v", shown_.boxes)};
}
