#include "config/DataConfig.h"

#include "common/Times.h"
#include "config/Tables.h"
#include "engine/base/Log.h"
#include "engine/base/ReleasePool.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "framework/AppConstants.h"
#include "framework/coding/TDKeyedArchiver.h"
#include "framework/json/TDJson.h"
#include "framework/plist/TDPlistHelper.h"
#include "framework/system/TDDeviceHelper.h"
#include "framework/value/ValueCast.h"

using namespace engine;
using namespace tandrel2d;

namespace {

constexpr const char* kBaseFile = "Config/BaseConfig.bin";
constexpr const char* kRestaurantFile = "Config/RestaurantConfig.bin";
constexpr const char* kPinataOverride = "Config/PinataPartyCfg.json";
constexpr const char* kMissionOverride = "Config/MissionCfg.json";
constexpr const char* kMissionBoxOverride = "Config/MissionBoxCfg.json";

constexpr int kSoundVersion = 2;

const TDDictionary* readArchive(const char* file) {
    const TDDictionary* tables = TDKeyedArchiver::unarchiveDictionaryWithFile(file, kGameEncryptKey);
    if (!tables) log(std::string(file) + " is missing or damaged");
    return tables;
}

// A plain file that takes the place of a table, when there is one.
const TDJsonObject* readOverride(const char* file) {
    return Files::shared().exists(file) ? TDJson::parseFile(file) : nullptr;
}

void readSteps(Map<int, EndlessSaleReward*>& steps, const TDArray* table) {
    if (!table) return;
    steps.clear();
    for (const TDDictionary* row : tableRows(table)) {
        EndlessSaleReward* step = EndlessSaleReward::create(nullptr, row);
        steps.insert(step->getIndex(), step);
    }
}

}  // namespace

DataConfig* DataConfig::shareInstance() {
    static DataConfig* const config = [] {
        const ReleaseScope scope;       // no frame lets go of tables while the store's thread takes them
        auto* loaded = new DataConfig;  // never destroyed: records may look here to the end
        loaded->init();
        return loaded;
    }();
    return config;
}

bool DataConfig::init() {
    decrypt();
    return true;
}

MergeGuideCfg* DataConfig::getMergeGuideCfg(int guideID) const {
    const std::string file = "Config/MergeGuide/Guide_" + toText(guideID) + ".plist";
    const TDDictionary* guide = TDPlistHelper::createDictionaryWithPlist(file);
    return guide && !guide->empty() ? MergeGuideCfg::createWithCfg(guide) : nullptr;
}

float DataConfig::getDeviceFPS() {
    if (deviceFPS_ == 0) deviceFPS_ = TDDeviceHelper::getDeviceFPS();
    return deviceFPS_;
}

double DataConfig::getNowTimestamp(bool isLocal) const { return isLocal ? deviceTime() : serverTime(); }

// --- Reading the tables.

void DataConfig::decrypt() {
    loadBase();
    loadOverrides();
    loadRestaurants();
}

void DataConfig::loadBase() {
    const TDDictionary* tables = readArchive(kBaseFile);
    if (!tables) return;
    parseIAPConfig(tables->tryToGetArrayValue(kConfigKey_IAPProductCfg));
    parseVideoSpinRewardConfig(tables->tryToGetArrayValue(kConfigKey_VideoSpinReward));
    parsePinataPartyConfig(tables->tryToGetArrayValue(kConfigKey_PinataParty));
    parseMissionGroupCfg(tables->tryToGetDictionaryValue(kConfigKey_Mission));
    parseMissionRewardCfg(tables->tryToGetArrayValue(kConfigKey_MissionBox));
    parseEndlessSaleCfg_6X(tables->tryToGetArrayValue(kConfigKey_EndlessSaleCfg_6X));
    parseEndlessSaleCfg_3X(tables->tryToGetArrayValue(kConfigKey_EndlessSaleCfg_3X));
    parseEndlessSaleHolidayCfgs(tables->tryToGetArrayValue(kConfigKey_EndlessSaleHolidayCfg));
    parseSeasonPassCfg(tables->tryToGetArrayValue(kConfigKey_SeasonPassLevelCfg),
                       tables->tryToGetArrayValue(kConfigKey_SeasonPassEndlessBoxCfg),
                       tables->tryToGetDictionaryValue(kConfigKey_SeasonPassCfg));
}

void DataConfig::loadOverrides() {
    if (const TDJsonObject* root = readOverride(kPinataOverride)) parsePinataPartyConfig(root->arrayValue());
    if (const TDJsonObject* root = readOverride(kMissionOverride))
        parseMissionGroupCfg(root->dictionaryValue());
    if (const TDJsonObject* root = readOverride(kMissionBoxOverride))
        parseMissionRewardCfg(root->arrayValue());
}

void DataConfig::loadRestaurants() {
    const TDDictionary* tables = readArchive(kRestaurantFile);
    if (!tables) return;
    parseRestaurantCfg(tables->tryToGetDictionaryValue(kConfigKey_RestaurantCfg));
    parseRestaurantSoundCfg(tables->tryToGetDictionaryValue(kConfigKey_RestaurantSoundCfg));
}

void DataConfig::parseIAPConfig(const TDArray* table) {
    if (!table) return;
    products_.clear();
    for (const TDDictionary* row : tableRows(table))
        if (row->tryToGetIntValue("ID") > 0) products_.append(IAPProductCfg::create(row));
}

void DataConfig::parseVideoSpinRewardConfig(const TDArray* table) {
    if (table) videoSpin_ = VideoSpinRewardCfg::createWithCfg(table);
}

// All or nothing: a party needs every step.
void DataConfig::parsePinataPartyConfig(const TDArray* table) {
    if (!table) return;
    Map<int, PinataPartyCfg*> steps;
    for (engine::Ref* entry : *table) {
        PinataPartyCfg* step = PinataPartyCfg::create(valueCast<TDDictionary>(entry));
        if (!step || steps.contains(step->getIndex())) return;
        steps.insert(step->getIndex(), step);
    }
    // The merge tables, which know the items, are read later.
    if (PinataPartyCfg::isValidConfig(steps, false)) pinatas_ = steps;
}

void DataConfig::parseMissionGroupCfg(const TDDictionary* table) {
    if (!table) return;
    missionDays_.clear();
    for (const auto& [key, tasks] : *table)
        if (MissionGroupCfg* day = MissionGroupCfg::create(parseInt(key), valueCast<TDArray>(tasks)))
            missionDays_.insert(day->getDay(), day);
}

void DataConfig::parseMissionRewardCfg(const TDArray* table) {
    if (!table) return;
    missionRewards_.clear();
    for (const TDDictionary* row : tableRows(table))
        if (MissionRewardCfg* reward = MissionRewardCfg::create(row))
            missionRewards_.insert(reward->getIndex(), reward);
}

void DataConfig::parseEndlessSaleCfg_6X(const TDArray* table) { readSteps(endlessSale6X_, table); }

void DataConfig::parseEndlessSaleCfg_3X(const TDArray* table) { readSteps(endlessSale3X_, table); }

void DataConfig::parseEndlessSaleHolidayCfgs(const TDArray* table) {
    if (!table) return;
    holidays_.clear();
    for (const TDDictionary* row : tableRows(table))
        if (EndlessSaleHolidayCfg* holiday = EndlessSaleHolidayCfg::createWithCfg(row))
            holidays_.append(holiday);
}

void DataConfig::parseSeasonPassCfg(const TDArray* levels, const TDArray* endlessBoxes,
                                    const TDDictionary* settings) {
    if (SeasonPassCfg* pass = SeasonPassCfg::create(levels, endlessBoxes, settings)) seasonPass_ = pass;
}

void DataConfig::parseRestaurantCfg(const TDDictionary* table) {
    if (!table) return;
    for (const auto& [key, value] : *table)
        if (const auto* restaurant = valueCast<TDDictionary>(value))
            restaurants_.insert(parseInt(key), make<MainRestaurantCfg>(parseInt(key), restaurant));
}

void DataConfig::parseRestaurantSoundCfg(const TDDictionary* table) {
    if (TDDictionary::tryToGetIntValue(table, "Version") != kSoundVersion) return;
    const TDDictionary* restaurants = table->tryToGetDictionaryValue("Restaurants");
    const TDDictionary* files = table->tryToGetDictionaryValue("SoundFiles");
    if (!restaurants || !files) return;
    for (const auto& [key, steps] : *restaurants) {
        const MainRestaurantCfg* restaurant = getRestaurantCfg(parseInt(key));
        if (!restaurant) continue;
        for (const TDDictionary* row : tableRows(valueCast<TDArray>(steps))) {
            const BuildingChestCfg* chest = restaurant->getChestCfg(row->tryToGetIntValue("ChestID"));
            RestaurantStepCfg* step = chest ? chest->getStepCfg(row->tryToGetIntValue("Step")) : nullptr;
            if (step) step->loadBuildSoundCfg(row, files);
        }
    }
}
