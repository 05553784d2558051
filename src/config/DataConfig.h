#pragma once

#include "config/EndlessSaleCfg.h"
#include "config/IAPProductCfg.h"
#include "config/MainRestaurantCfg.h"
#include "config/MergeGuideCfg.h"
#include "config/MissionCfg.h"
#include "config/PinataPartyCfg.h"
#include "config/SeasonPassCfg.h"
#include "config/VideoSpinRewardCfg.h"

// The tables beside those of the merge game: products, events, sales, restaurants. What a table lacks is null
// or empty. Plain JSON files beside the archives replace some of them.
class DataConfig : public engine::Ref {
public:
    static constexpr const char* kConfigKey_IAPProductCfg = "IAPProductCfg";
    static constexpr const char* kConfigKey_VideoSpinReward = "VideoSpinReward";
    static constexpr const char* kConfigKey_PinataParty = "PinataPartyCfg";
    static constexpr const char* kConfigKey_Mission = "MissionCfg";
    static constexpr const char* kConfigKey_MissionBox = "MissionBoxCfg";
    static constexpr const char* kConfigKey_EndlessSaleCfg_6X = "EndlessSaleCfg_6X";
    static constexpr const char* kConfigKey_EndlessSaleCfg_3X = "EndlessSaleCfg_3X";
    static constexpr const char* kConfigKey_EndlessSaleHolidayCfg = "EndlessSaleHolidayCfg";
    static constexpr const char* kConfigKey_SeasonPassLevelCfg = "SeasonPassLevelCfg";
    static constexpr const char* kConfigKey_SeasonPassEndlessBoxCfg = "SeasonPassEndlessBoxCfg";
    static constexpr const char* kConfigKey_SeasonPassCfg = "SeasonPassCfg";
    static constexpr const char* kConfigKey_RestaurantCfg = "RestaurantCfg";
    static constexpr const char* kConfigKey_RestaurantSoundCfg = "RestaurantSoundCfg";

    static DataConfig* shareInstance();  // loads at the first call

    bool init();  // loads again
    void initConfig() {}

    const engine::Vector<IAPProductCfg*>& getAllIAPProductCfgArray() const { return products_; }
    MainRestaurantCfg* getRestaurantCfg(int restaurantID) const { return restaurants_.find(restaurantID); }
    VideoSpinRewardCfg* getVideoSpinRewardCfg() const { return videoSpin_; }
    const engine::Map<int, PinataPartyCfg*>& getPinataPartyCfgs() const { return pinatas_; }
    MissionGroupCfg* getMissionGroupCfg(int day) const { return missionDays_.find(day); }
    MissionRewardCfg* getMissionRewardCfg(int index) const { return missionRewards_.find(index); }
    const engine::Map<int, EndlessSaleReward*>& getEndlessSaleRewards_6X() const { return endlessSale6X_; }
    const engine::Map<int, EndlessSaleReward*>& getEndlessSaleRewards_3X() const { return endlessSale3X_; }
    const engine::Vector<EndlessSaleHolidayCfg*>& getEndlessSaleHolidayCfgs() const { return holidays_; }
    SeasonPassCfg* getSeasonPassCfg() const { return seasonPass_; }
    MergeGuideCfg* getMergeGuideCfg(int guideID) const;  // read anew each time: the caller may change it

    float getDeviceFPS();
    double getNowTimestamp(bool isLocal) const;

    // --- Each reads one table; null changes nothing. Tests give them small tables.
    void decrypt();
    void parseIAPConfig(const tandrel2d::TDArray* table);
    void parseVideoSpinRewardConfig(const tandrel2d::TDArray* table);
    void parsePinataPartyConfig(const tandrel2d::TDArray* table);
    void parseMissionGroupCfg(const tandrel2d::TDDictionary* table);
    void parseMissionRewardCfg(const tandrel2d::TDArray* table);
    void parseEndlessSaleCfg_6X(const tandrel2d::TDArray* table);
    void parseEndlessSaleCfg_3X(const tandrel2d::TDArray* table);
    void parseEndlessSaleHolidayCfgs(const tandrel2d::TDArray* table);
    void parseSeasonPassCfg(const tandrel2d::TDArray* levels, const tandrel2d::TDArray* endlessBoxes,
                            const tandrel2d::TDDictionary* settings);
    void parseRestaurantCfg(const tandrel2d::TDDictionary* table);
    void parseRestaurantSoundCfg(const tandrel2d::TDDictionary* table);

private:
    void loadBase();
    void loadOverrides();
    void loadRestaurants();

    engine::Vector<IAPProductCfg*> products_;
    engine::Map<int, MainRestaurantCfg*> restaurants_;
    engine::Ptr<VideoSpinRewardCfg> videoSpin_;
    engine::Map<int, PinataPartyCfg*> pinatas_;
    engine::Map<int, MissionGroupCfg*> missionDays_;
    engine::Map<int, MissionRewardCfg*> missionRewards_;
    engine::Map<int, EndlessSaleReward*> endlessSale6X_, endlessSale3X_;
    engine::Vector<EndlessSaleHolidayCfg*> holidays_;
    engine::Ptr<SeasonPassCfg> seasonPass_;
    float deviceFPS_ = 0;
};
