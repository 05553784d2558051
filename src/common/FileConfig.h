#pragma once

#include <string>

// The names of the save files, and where they lie. Each has a backup.
class FileConfig {
public:
    static constexpr const char* kDataFileName_UserData = "userdata";
    static constexpr const char* kDataFileName_AppData = "appdata";
    static constexpr const char* kDataFileName_AdData = "adData";
    static constexpr const char* kDataFileName_ProfileData = "profileData";
    static constexpr const char* kDataFileName_Merge = "mergedata";
    static constexpr const char* kDataFileName_EnergySale = "energysale";
    static constexpr const char* kDataFileName_EndlessSale = "endlesssaledata";
    static constexpr const char* kDataFileName_SeasonPass = "seasonpass";
    static constexpr const char* kDataFileName_BeginSale = "beginsale";
    static constexpr const char* kDataFileName_ClockSale = "clocksale";
    static constexpr const char* kDataFileName_CookSale = "cooksale";
    static constexpr const char* kDataFileName_EnergyBoost = "energyboost";
    static constexpr const char* kDataFileName_FlambeMode = "flambemode";
    static constexpr const char* kDataFileName_Leaderboard = "leaderboard";
    static constexpr const char* kDataFileName_PinataParty = "pinataparty";
    static constexpr const char* kDataFileName_Mission = "missiondata";
    static constexpr const char* kDataFileName_MergeGuide = "mergeguide";
    static constexpr const char* kDataFileName_ItemCollection = "itemcollection";
    static constexpr const char* kDataFileName_Restaurant = "restaurant";
    static constexpr const char* kDataFileName_MiniMerge = "minimerge";

    static std::string getDataFolder();
    static std::string getDataFilePath(const std::string& name);
    static std::string getDataFilePathForBackup(const std::string& name);
    static std::string getAppDataFilePath() { return getDataFilePath(kDataFileName_AppData); }
    static std::string getAppDataFilePathForBackup() {
        return getDataFilePathForBackup(kDataFileName_AppData);
    }
    static std::string getUserDataFilePath() { return getDataFilePath(kDataFileName_UserData); }
    static std::string getUserDataFilePathForBackup() {
        return getDataFilePathForBackup(kDataFileName_UserData);
    }

    static void checkDataDirectory();  // makes the folders that are missing
};
