#pragma once

#include "engine/base/Ref.h"

// The game's own events by name, and how each is posted. They reach everybody who listens at the framework's
// event centre, at once and on the game thread. An event about a tile carries its MergeTilePos, one with a
// value a TDNumber.
class EventManager {
public:
    static constexpr const char* kEventUpdatedCoin = "kEventUpdatedCoin";
    static constexpr const char* kEventUpdatedEnergy = "kEventUpdatedEnergy";
    static constexpr const char* kEventUpdatedDiamond = "kEventUpdatedDiamond";
    static constexpr const char* kEventUpdatedCookingBoost = "kEventUpdatedCookingBoost";
    static constexpr const char* kEventUpdatedLanguage = "kEventUpdatedLanguage";
    static constexpr const char* kEventUpdatedProfile = "kEventUpdatedProfile";
    static constexpr const char* kEventUnlockNewProfile = "kEventUnlockNewProfile";
    static constexpr const char* kEventRemovedAds = "kEventRemovedAds";
    static constexpr const char* kEventAppDidEnterBackground = "kEventAppDidEnterBackground";
    static constexpr const char* kEventAppWillEnterForeground = "kEventAppWillEnterForeground";
    static constexpr const char* kEventItemChargeFinished = "kEventItemChargeFinished";
    static constexpr const char* kEventCookwareCookDone = "kEventCookwareCookDone";
    static constexpr const char* kEventItemUnlockFinished = "kEventItemUnlockFinished";
    static constexpr const char* kEventItemBubbleDisappear = "kEventItemBubbleDisappear";
    static constexpr const char* kEventUpdatedStoreItems = "kEventUpdatedStoreItems";
    static constexpr const char* kEventUpdatedEnergyBoost = "kEventUpdatedEnergyBoost";
    static constexpr const char* kEventActivatedEnergyBoost = "kEventActivatedEnergyBoost";
    static constexpr const char* kEventUnlockedEnergyBoost = "kEventUnlockedEnergyBoost";
    static constexpr const char* kEventAddedEnergyBoostDuration = "kEventAddedEnergyBoostDuration";
    static constexpr const char* kEventCheckFlambeMode = "kEventCheckFlambeMode";

    static void postEventUpdatedCoin() { post(kEventUpdatedCoin); }
    static void postEventUpdatedEnergy() { post(kEventUpdatedEnergy); }
    static void postEventUpdatedDiamond() { post(kEventUpdatedDiamond); }
    static void postEventUpdatedCookingBoost() { post(kEventUpdatedCookingBoost); }
    static void postEventUpdatedLanguage() { post(kEventUpdatedLanguage); }
    static void postEventUpdatedProfile() { post(kEventUpdatedProfile); }
    static void postEventUnlockNewProfile() { post(kEventUnlockNewProfile); }
    static void postEventRemovedAds() { post(kEventRemovedAds); }
    static void postEventAppDidEnterBackground() { post(kEventAppDidEnterBackground); }
    static void postEventAppWillEnterForeground() { post(kEventAppWillEnterForeground); }
    static void postEventItemChargeFinished(int row, int col) {
        postTile(kEventItemChargeFinished, row, col);
    }
    static void postEventCookwareCookDone(int row, int col) { postTile(kEventCookwareCookDone, row, col); }
    static void postEventItemUnlockFinished(int row, int col) {
        postTile(kEventItemUnlockFinished, row, col);
    }
    static void postEventItemBubbleDisappear(int row, int col) {
        postTile(kEventItemBubbleDisappear, row, col);
    }
    static void postEventUpdatedStoreItems() { post(kEventUpdatedStoreItems); }
    static void postEventUpdatedEnergyBoost() { post(kEventUpdatedEnergyBoost); }
    static void postEventActivatedEnergyBoost(int boost) { postNumber(kEventActivatedEnergyBoost, boost); }
    static void postEventUnlockedEnergyBoost(int boost) { postNumber(kEventUnlockedEnergyBoost, boost); }
    static void postEventAddedEnergyBoostDuration(int added) {
        postNumber(kEventAddedEnergyBoostDuration, added);
    }
    static void postEventCheckFlambeMode() { post(kEventCheckFlambeMode); }

private:
    static void post(const char* name, engine::Ref* payload = nullptr);
    static void postTile(const char* name, int row, int col);
    static void postNumber(const char* name, int value);
};
