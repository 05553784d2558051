/*
 * Builds the list of inventory, energy and store windows for the gallery. Most of the helpers call
 * sample::load() first, since items need the tables and sheets, then bring the player's data to
 * the wanted state and create the window last. These changes are made to the shared data behind
 * current::, so the helpers check what is already there where repeating them would add up.
 */
#include "common/Scenes.h"
#include "config/MainRestaurantCfg.h"
#include "data/Current.h"
#include "data/merge/MergeInventoryData.h"
#include "data/player/RestaurantBuildData.h"
#include "data/player/ValueData.h"
#include "debug/Gallery.h"
#include "debug/SampleItems.h"
#include "debug/Shelf.h"
#include "merge/energy/EnergyBoostHelpAlert.h"
#include "merge/energy/MergeEnergyBoostAlert.h"
#include "merge/energy/MergeEnergyBoostMenuItem.h"
#include "merge/energy/MergeEnergyBoostTipNode.h"
#include "merge/energy/MergeEnergyStoreAlert.h"
#include "merge/inventory/MergeInventoryAlert.h"
#include "merge/store/MergeStoreAlert.h"

using namespace engine;

namespace {

// Some items, one of which has uses left.
Node* inventory() {
    sample::load();
    constexpr std::pair<ItemID, int> kItems[] = {{1001, 5}, {401, 1}, {2001, 1}, {502, 4}};
    for (const auto& [itemID, itemLevel] : kItems) {
        // Stops once the inventory holds four items, so opening the window again adds no more. An
        // inventory that already had three would get only the first item of the list.
        if (current::inventory().getItemDatas().size() >= static_cast<int>(std::size(kItems))) break;
        MergeItemData* const item = MergeItemData::create(itemID, itemLevel);
        // Only a rainbow item gets extra uses, and it gets them before it is stored.
        if (item->isItemRainbow()) item->increaseUses(2);
        current::inventory().pushItem(item);
    }
    return MergeInventoryAlert::create();
}

// Fits any window whose create() takes no arguments and needs no state beyond the loaded tables.
template <class T>
auto window() {
    return [] {
        sample::load();
        return T::create();
    };
}

Node* boost() {
    sample::load();
    // Both guides are marked as finished before the boost is activated and the window opens.
    for (const MergeGuideID guide : {kGuideBoostX2, kGuideBoostX4}) current::guides().didFinishGuide(guide);
    current::energyBoost().activeEnergyBoost(kEnergyBoostX4);
    return MergeEnergyBoostAlert::create();
}

Node* boostButton() {
    sample::load();
    current::energyBoost().activeEnergyBoost(kEnergyBoostX2);
    return Shelf::create()->row({MergeEnergyBoostMenuItem::create()});
}

// Each call makes a tip for one boost; an extraMinutes of 0 gives the plain entries and 15 the
// Extra ones.
auto boostTip(EnergyBoost boost, int extraMinutes) {
    return [=] {
        return Shelf::create()->row({MergeEnergyBoostTipNode::create(boost, 30, extraMinutes, 1)}, 500);
    };
}

// Once the second restaurant has come so far.
auto storeWindow(bool showsDiamonds) {
    return [=] {
        sample::load();
        // Each turn sets the coins to the price of the current step, upgrades the building with
        // them and claims the chest, in that order. It goes on until the store item is active, so
        // a player who is already that far is left unchanged.
        while (!current::store().isStoreItemActive()) {
            current::coins().init(current::restaurants().getCurrentStepCfg()->getCoinConsume());
            current::restaurants().upgradeBuilding();
            current::restaurants().didClaimChestReward();
        }
        return MergeStoreAlert::create(kPaySceneShop, showsDiamonds);
    };
}

}  // namespace

std::vector<GalleryEntry> Gallery::store() {
    return {
        {"Inventory", inventory},
        {"EnergyStore", window<MergeEnergyStoreAlert>()},
        {"EnergyBoost", boost},
        {"EnergyBoostButton", boostButton},
        {"EnergyBoostTipX2", boostTip(kEnergyBoostX2, 0)},
        {"EnergyBoostTipX4", boostTip(kEnergyBoostX4, 0)},
        {"EnergyBoostTipX2Extra", boostTip(kEnergyBoostX2, 15)},
        {"EnergyBoostTipX4Extra", boostTip(kEnergyBoostX4, 15)},
        {"EnergyBoostHelpX2", [] { return EnergyBoostHelpAlert::create(kEnergyBoostX2); }},
        {"EnergyBoostHelpX4", [] { return EnergyBoostHelpAlert::create(kEnergyBoostX4); }},
        {"Store", storeWindow(false)},
        {"StoreDiamonds", storeWindow(true)},
    };
}
