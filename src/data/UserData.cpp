#include "data/UserData.h"

#include "common/FileConfig.h"
#include "common/Scenes.h"
#include "config/IAPProductCfg.h"
#include "config/MissionCfg.h"
#include "config/Reward.h"
#include "data/DataManager.h"
#include "data/LiveOpsManager.h"
#include "data/events/AdData.h"
#include "data/events/EndlessSaleData.h"
#include "data/events/MergeEnergyBoostData.h"
#include "data/events/MergeEnergySaleData.h"
#include "data/events/MergeSaleData.h"
#include "data/events/MissionData.h"
#include "data/events/SeasonPassData.h"
#include "data/merge/LeaderboardData.h"
#include "data/merge/MergeData.h"
#include "data/merge/MergeOrderManager.h"
#include "data/merge/MergeTempInventoryData.h"
#include "data/merge/MiniMergeData.h"
#include "data/player/ABTestData.h"
#include "data/player/EnergyData.h"
#include "data/player/ProfileData.h"
#include "data/player/PurchaseData.h"
#include "data/player/RestaurantBuildData.h"
#include "engine/base/Create.h"
#include "engine/base/Number.h"
#include "framework/coding/TDCoder.h"
#include "platform/IAPTransaction.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr int kStartDiamonds = 100;
constexpr int kStartCookingBoost = 150;
constexpr int kCookSaleLevel = 14;  // whose end starts the cook sale, like that of every later one

constexpr const char* kCoderKey_Coin = "1";
constexpr const char* kCoderKey_Diamond = "2";
constexpr const char* kCoderKey_Energy = "3";
constexpr const char* kCoderKey_ABTest = "4";
constexpr const char* kCoderKey_Purchase = "5";
constexpr const char* kCoderKey_CookingBoost = "6";

void holdBack(ValueData& amount, Reward* reward) {
    amount.changeToDisplayTemp();
    amount.addDisplayRewardTemp(reward);
}

}  // namespace

UserData::UserData()
    : SavedRecord(FileConfig::kDataFileName_UserData),
      coins_(make<CoinData>(codingMark, 0)),
      diamonds_(make<DiamondData>(codingMark, kStartDiamonds)),
      energy_(make<EnergyData>(codingMark, DataConstant::kEnergyMaxNum)),
      tests_(make<ABTestData>(codingMark)),
      purchases_(make<PurchaseData>(codingMark)),
      cookingBoost_(make<CookingBoostData>(codingMark, kStartCookingBoost)) {}

UserData::~UserData() = default;

bool UserData::save() {
    const bool isSaved = saveUserData();
    saveExtraFiles();
    return isSaved;
}

void UserData::saveExtraFiles() { records_.save(); }

std::vector<SavedRecord*> UserData::getRecords() { return records_.getAll(); }

ProfileData* UserData::getProfileData() { return records_.get<ProfileData>(); }
AdData* UserData::getAdData() { return records_.get<AdData>(); }
MergeData* UserData::getMergeData() { return records_.get<MergeData>(); }
RestaurantBuildData* UserData::getRestaurantBuildData() { return records_.get<RestaurantBuildData>(); }
MissionData* UserData::getMissionData() { return records_.get<MissionData>(); }
MiniMergeData* UserData::getMiniMergeData() { return records_.get<MiniMergeData>(); }
EndlessSaleData* UserData::getEndlessSaleData() { return records_.get<EndlessSaleData>(); }
SeasonPassData* UserData::getSeasonPassData() { return records_.get<SeasonPassData>(); }

// --- Rewards

void UserData::addReward(Reward* reward, const RewardOptions& options) {
    if (!reward) return;
    const int amount = saturate<int>(int64_t{reward->getCount()} * options.multiplier);
    switch (reward->getType()) {
        case kRewardCoin:
            if (options.display) holdBack(*coins_, reward);
            coins_->add(amount, false);
            break;
        case kRewardDiamond:
            if (options.display) holdBack(*diamonds_, reward);
            diamonds_->add(amount, options.scene, false);
            break;
        case kRewardEnergy:
            if (options.display) holdBack(*energy_, reward);
            energy_->add(amount, false);
            if (amount >= 1)
                getMergeData()->getEnergyBoostData()->checkEnergyBoostActive(energy_->getEnergys());
            break;
        case kRewardItem: addItems(reward, options); break;
        case kRewardCookingBoost: cookingBoost_->add(amount, true); break;  // shown at once
        case kRewardSeasonPassExp: getSeasonPassData()->addExp(amount); break;
        default: break;
    }
}

void UserData::addItems(Reward* reward, const RewardOptions& options) {
    const ItemID id = reward->getItemID();
    const int level = reward->getItemLevel(), count = reward->getCount();
    if (!Reward::canRewardItem(id) || options.multiplier < 1 || count < 1) return;
    getMergeData()->getLeaderboardData()->onItemObtained(id, level);
    MergeTempInventoryData* const queue = getMergeData()->getTempInventoryData();
    // The reward itself flies to the queue and becomes its items there; the others are in the queue at once.
    if (options.display) queue->addTempReward(reward);
    const int atOnce = options.multiplier - (options.display ? 1 : 0);
    queue->addItem(id, level, saturate<int>(int64_t{count} * atOnce));
}

void UserData::raiseOrderLevel(const Vector<Reward*>& rewards, bool display) {
    const int level = getOrderLevel();
    addRewards(rewards, {.scene = kGemBonusOrderLevel, .display = display});
    getMergeData()->getOrderManager()->upgradeOrderLevel(level + 1);
    LiveOpsManager::getInstance()->checkActive();
    if (level >= kCookSaleLevel) getMergeData()->getCookSaleData()->activate();
}

// --- What others ask of the player

int UserData::getOrderLevel() { return getMergeData()->getOrderLevel(); }

ABTestTag UserData::getABTest1() { return tests_->getABTest1(); }

int UserData::getDiamonds() { return diamonds_->getDiamonds(); }

bool UserData::isPaid() { return purchases_->isPaid(); }
bool UserData::isAllBuilt() { return !getRestaurantBuildData()->getCurrentStepCfg(); }

void UserData::collect(MissionID mission, int amount) { getMissionData()->collect(mission, amount); }

bool UserData::completePurchase(IAPTransaction* transaction) {
    const IAPProductCfg* product = transaction->getProductCfg();
    if (!product || !getSeasonPassData()->onCompletedPurchase(transaction)) return false;
    addRewards(transaction->getRewards(), {.scene = kGemBonusPurchase, .display = true});
    if (product->isEndlessSale()) getEndlessSaleData()->didPurchased(transaction);
    if (product->isSeasonPass()) getMergeData()->getOrderManager()->updateLiveOpsReward();
    if (!product->isPreregPack()) {
        collect(kMissionPurchase, 1);
        purchases_->onCompletedPurchase(transaction);
    }
    getMergeData()->getEnergySaleData()->onCompletedPurchase(transaction);
    for (MergeSaleData* const sale : getMergeData()->getSales()) sale->onCompletedPurchase(transaction);
    return true;
}

void UserData::saveAll() { DataManager::saveDataManager(); }

// --- Saving

void UserData::encodeWithCoder(TDCoder* coder) {
    coder->encodeObjectForKey(coins_, kCoderKey_Coin);
    coder->encodeObjectForKey(diamonds_, kCoderKey_Diamond);
    coder->encodeObjectForKey(energy_, kCoderKey_Energy);
    coder->encodeObjectForKey(tests_, kCoderKey_ABTest);
    coder->encodeObjectForKey(purchases_, kCoderKey_Purchase);
    coder->encodeObjectForKey(cookingBoost_, kCoderKey_CookingBoost);
}

void UserData::initWithCoder(TDCoder* coder) {
    const auto read = [coder](TDCoding* record, const char* key) {
        if (TDCoder* values = coder->decodeObjectForKey(key)) record->initWithCoder(values);
    };
    read(coins_, kCoderKey_Coin);
    read(diamonds_, kCoderKey_Diamond);
    read(energy_, kCoderKey_Energy);
    read(tests_, kCoderKey_ABTest);
    read(purchases_, kCoderKey_Purchase);
    read(cookingBoost_, kCoderKey_CookingBoost);
}
