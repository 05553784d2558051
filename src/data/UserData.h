#pragma once

#include "common/Player.h"
#include "common/SavedRecord.h"
#include "engine/base/Vector.h"

class ABTestData;
class AdData;
class CookingBoostData;
class DiamondData;
class EndlessSaleData;
class MissionData;
class ProfileData;
class PurchaseData;

// The root of all that the player owns: amounts in a file of its own, and every other record, made and loaded
// when it is first asked for. It is also the one door through which rewards arrive.
class UserData : public SavedRecord, public Player {
public:
    UserData();
    ~UserData() override;

    bool save() override;  // this file, then those of the records that exist
    bool saveUserData() { return SavedRecord::save(); }
    void saveExtraFiles();
    std::vector<SavedRecord*> getRecords();  // with files beside this one, all loaded

    CoinData* getCoinData() const override { return coins_; }
    DiamondData* getDiamondData() const override { return diamonds_; }
    EnergyData* getEnergyData() const override { return energy_; }
    ABTestData* getABTestData() const { return tests_; }
    PurchaseData* getPurchaseData() const { return purchases_; }
    CookingBoostData* getCookingBoostData() const override { return cookingBoost_; }

    ProfileData* getProfileData();
    AdData* getAdData();
    MergeData* getMergeData() override;
    RestaurantBuildData* getRestaurantBuildData() override;
    MissionData* getMissionData();
    MiniMergeData* getMiniMergeData() override;
    EndlessSaleData* getEndlessSaleData();
    SeasonPassData* getSeasonPassData() override;

    // The main screen that was built last.
    LayerType getMainLayerType() const { return mainLayerType_; }
    void setMainLayerType(LayerType type) { mainLayerType_ = type; }

    void addReward(Reward* reward, const RewardOptions& options = {}) override;

    // Pays what the end of an order level brings, and begins the next one.
    void raiseOrderLevel(const engine::Vector<Reward*>& rewards, bool display);

    int getOrderLevel() override;
    ABTestTag getABTest1() override;
    int getDiamonds() override;
    bool isPaid() override;
    bool isAllBuilt() override;
    void collect(MissionID mission, int amount) override;
    bool completePurchase(IAPTransaction* transaction) override;
    void saveAll() override;

    void encodeWithCoder(tandrel2d::TDCoder* coder) override;
    void initWithCoder(tandrel2d::TDCoder* coder) override;

private:
    void addItems(Reward* reward, const RewardOptions& options);

    engine::Ptr<CoinData> coins_;
    engine::Ptr<DiamondData> diamonds_;
    engine::Ptr<EnergyData> energy_;
    engine::Ptr<ABTestData> tests_;
    engine::Ptr<PurchaseData> purchases_;
    engine::Ptr<CookingBoostData> cookingBoost_;
    LayerType mainLayerType_ = LayerType(0);

    RecordList<ProfileData, AdData, MergeData, RestaurantBuildData, MissionData, MiniMergeData,
               EndlessSaleData, SeasonPassData>
        records_;
};
