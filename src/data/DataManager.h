#pragma once

#include "data/UserData.h"
#include "platform/AppData.h"

class MergeData;
class RestaurantBuildData;

// Owns the two roots of all saves, the player's and the app's, and writes what has changed as one state. Made
// at the start of the game; both roots are loaded then.
class DataManager : public engine::Ref {
public:
    static DataManager* sharedInstance();
    static void loadGame();  // the player, then the tables, then what the tables change in his records

    static AppData* sharedAppData() { return sharedInstance()->getAppData(); }
    static AppInfo* sharedAppInfo() { return sharedAppData()->getAppInfo(); }
    static AppSettings* sharedAppSettings() { return sharedAppData()->getAppSettings(); }
    static AppPurchase* sharedAppPurchase() { return sharedAppData()->getAppPurchase(); }
    static UserData* currentUser() { return sharedInstance()->getUserData(); }
    static MergeData* currentMergeData() { return currentUser()->getMergeData(); }
    static RestaurantBuildData* currentRestaurantData() { return currentUser()->getRestaurantBuildData(); }

    // These do nothing before there is a data manager.
    // The game saves itself: every few seconds, at the end of a frame, all that has changed as one state. So
    // whatever belongs together is changed in one frame, and what a later one brings is recorded as owed.
    static void frameDidEnd();
    // At once: only for purchases, and when the player leaves.
    static void saveDataManager();  // his files, then the app's
    static void saveUserData();
    static void saveAppData();
    static void applicationLaunched();

    AppData* getAppData() const { return app_; }
    UserData* getUserData() const { return user_; }
    void save();
    void userDataSave();
    void appDataSave();
    void reset() {}

    // For tests that start the game again: everything is loaded anew at the next call.
    static void forget();

private:
    DataManager();

    engine::Ptr<UserData> user_;
    engine::Ptr<AppData> app_;
    unsigned saved_ = 0;    // of all lasting changes
    int64_t nextSave_ = 0;  // on the steady clock, in nanoseconds
};
