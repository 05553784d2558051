/*
 * Turns the nested tables of one restaurant into records: MainRestaurantCfg makes its chests, each
 * chest its steps, each step its slots, and every constructor hands the IDs above it down to the
 * next. The work is done in the constructors, apart from the build sounds, which
 * loadBuildSoundCfg() fills in on a step that already exists. After that the records are only
 * read, by exact number or, where numbers may have gaps, through the getters that look for the
 * next one.
 */
#include "config/MainRestaurantCfg.h"

#include <algorithm>

#include "config/Tables.h"
#include "engine/base/Create.h"
#include "engine/base/Text.h"
#include "framework/value/ValueCast.h"

using namespace engine;
using namespace tandrel2d;

namespace {

// "x,y"
Vec2 readPoint(const TDDictionary* cfg, const char* key) {
    // "120,-40" gives (120, -40). Text with fewer than two parts gives the default point, and
    // parts after the second are ignored.
    const std::vector<std::string> parts =
        TDString::componentsSeparatedByStringV(tableText(cfg, key), ",", false);
    return parts.size() < 2 ? Vec2() : Vec2{parseFloat(parts[0]), parseFloat(parts[1])};
}

Vec2 readPosition(const TDDictionary* cfg) { return tablePoint(cfg, "PositionX", "PositionY"); }

// The action stays empty here, which marks a chef who only waits; the step constructor sets it
// afterwards for the clap. The table is used through the pointer, so it must not be null.
RestaurantRoleCfg readRole(const TDDictionary* cfg) {
    return {.position = readPosition(cfg),
            .scale = cfg->tryToGetFloatValue("Scale", 1),
            .zOrder = cfg->tryToGetIntValue("ZOrder"),
            .action = {}};
}

// The record with the lowest key from this one on.
template <class T, class Matches>
T* findFrom(const Map<int, T*>& records, int key, Matches matches) {
    // A null record means that nothing is found yet, so the 0 beside it is never compared. The
    // whole map is scanned because the search does not rely on its order: with keys 5, 1 and 2, a
    // search from 2 gives 2, from 3 gives 5 and from 6 gives null.
    std::pair<int, T*> first{0, nullptr};
    for (const auto& [number, record] : records)
        if (number >= key && (!first.second || number < first.first) && matches(record.get()))
            first = {number, record};
    return first.second;
}

}  // namespace

RestaurantSlotCfg::RestaurantSlotCfg(int restaurantID, int chestID, int step, const TDDictionary* cfg)
    : restaurantID_(restaurantID),
      chestID_(chestID),
      step_(step),
      slotID_(TDDictionary::tryToGetIntValue(cfg, "SlotID")),
      animationID_(TDDictionary::tryToGetIntValue(cfg, "AnimationID")),
      animationType_(TDDictionary::tryToGetIntValue(cfg, "AnimationType")),
      oldIdle_(tableText(cfg, "OldIdle")),
      renovate_(tableText(cfg, "Renovate")),
      newIdle_(tableText(cfg, "NewIdle")),
      renovateDelay_(TDDictionary::tryToGetFloatValue(cfg, "RenovateDelay")),
      position_(readPosition(cfg)),
      zOrder_(TDDictionary::tryToGetIntValue(cfg, "ZOrder")) {}

RestaurantStepCfg::RestaurantStepCfg(int restaurantID, int chestID, const TDDictionary* cfg)
    : restaurantID_(restaurantID),
      chestID_(chestID),
      step_(TDDictionary::tryToGetIntValue(cfg, "Step")),
      coins_(TDDictionary::tryToGetIntValue(cfg, "CoinConsume")),
      iconPosition_(readPoint(cfg, "IconPosition")),
      buildScale_(TDDictionary::tryToGetFloatValue(cfg, "BuildScale", 1)),
      buildOffset_(readPoint(cfg, "BuildOffset")) {
    // Energy goes in ahead of the listed items, so it comes first wherever the rewards are shown
    // or paid in order.
    if (const int energy = TDDictionary::tryToGetIntValue(cfg, "Energy"); energy > 0)
        rewards_.append(make<Reward>(kRewardEnergy, energy));
    rewards_.append(Reward::parseItems(tableText(cfg, "Items")));
    for (const TDDictionary* row : tableRows(cfg, "Buildings")) {
        // The row does not name its step, so the slot gets it from step_, which the initialiser
        // list has already read.
        const Ptr<RestaurantSlotCfg> slot = make<RestaurantSlotCfg>(restaurantID, chestID, step_, row);
        slots_.insert(slot->getSlotID(), slot);
    }
    // Without this table hasRoleClap_ stays false and roleClap_ keeps its defaults, so ask
    // hasRoleClap() first. A missing action means "Clap", while one that is present but empty
    // stays empty.
    if (const TDDictionary* clap = TDDictionary::tryToGetDictionaryValue(cfg, "RoleClap")) {
        const TDString* action = clap->tryToGetStringValue("Action");
        hasRoleClap_ = true;
        roleClap_ = readRole(clap);
        roleClap_.action = action ? action->getString() : "Clap";
    }
}

// Replaces the sounds of an earlier call. The step's table names sounds by number, and soundFiles
// turns that number, as text, into the file name from which the effect is found.
void RestaurantStepCfg::loadBuildSoundCfg(const TDDictionary* cfg, const TDDictionary* soundFiles) {
    sounds_.clear();
    for (const TDDictionary* row : tableRows(cfg, "Sounds")) {
        // A missing delay reads as -1 and drops the row, since 0 is a valid delay: the sound
        // starts with the build.
        const int soundID = row->tryToGetIntValue("SoundID"), delay = row->tryToGetIntValue("DelayMs", -1);
        if (soundID < 1 || delay < 0) continue;
        const SoundEffect sound = restaurantSoundEffect(tableText(soundFiles, toText(soundID)));
        if (sound != kSoundNone) sounds_.push_back({sound, delay});
    }
    // Stable, so that sounds with the same delay keep the order of the table: delays 300, 0, 300
    // become 0, then the first 300, then the second.
    std::stable_sort(sounds_.begin(), sounds_.end(),
                     [](const auto& a, const auto& b) { return a.delay < b.delay; });
}

BuildingChestCfg::BuildingChestCfg(int restaurantID, int chestID, const TDArray* steps)
    : restaurantID_(restaurantID), chestID_(chestID) {
    for (const TDDictionary* row : tableRows(steps)) {
        const Ptr<RestaurantStepCfg> step = make<RestaurantStepCfg>(restaurantID, chestID, row);
        steps_.insert(step->getStep(), step);
        // The first step that names a reward of the chest.
        if (!rewards_.empty()) continue;
        // The check above runs once a row, so a row with both amounts gives both, energy first. If
        // row 1 names none, row 2 names 20 energy and 5 diamonds and row 3 names 9 diamonds, the
        // chest pays 20 energy and 5 diamonds.
        if (const int energy = row->tryToGetIntValue("ChestEnergy"); energy > 0)
            rewards_.append(make<Reward>(kRewardEnergy, energy));
        if (const int diamonds = row->tryToGetIntValue("ChestDiamond"); diamonds > 0)
            rewards_.append(make<Reward>(kRewardDiamond, diamonds));
    }
}

RestaurantStepCfg* BuildingChestCfg::getStepCfgFrom(int step) const {
    return findFrom(steps_, step, [](const RestaurantStepCfg*) { return true; });
}

MainRestaurantCfg::MainRestaurantCfg(int restaurantID, const TDDictionary* cfg)
    : restaurantID_(restaurantID),
      mapSize_{TDDictionary::tryToGetFloatValue(cfg, "Width"),
               TDDictionary::tryToGetFloatValue(cfg, "Height")} {
    for (const TDDictionary* row : tableRows(cfg, "Bgs"))
        bgs_.push_back({row->tryToGetIntValue("SpriteID"), readPosition(row),
                        tablePoint(row, "AnchorX", "AnchorY"), row->tryToGetIntValue("ZOrder")});
    for (const TDDictionary* row : tableRows(cfg, "RoleIdle")) roleIdles_.push_back(readRole(row));
    // A row without a positive animation ID has nothing to show and is left out; the environments
    // below are held to the same rule by their index.
    for (const TDDictionary* row : tableRows(cfg, "Customer"))
        if (const int id = row->tryToGetIntValue("AnimationID"); id > 0)
            customers_.push_back({id, readPosition(row), row->tryToGetFloatValue("Scale", 1),
                                  row->tryToGetIntValue("ZOrder")});
    for (const TDDictionary* row : tableRows(cfg, "MainEnvironment"))
        if (const int index = row->tryToGetIntValue("Index"); index > 0)
            environments_.push_back({index, row->tryToGetIntValue("ZOrder")});
    // The keys are chest IDs written as text. A chest whose list has no steps still gets a record,
    // which getChestCfg() finds and getChestCfgFrom() passes over.
    if (const TDDictionary* chests = TDDictionary::tryToGetDictionaryValue(cfg, "Chests"))
        for (const auto& [key, steps] : *chests)
            chests_.insert(parseInt(key),
                           make<BuildingChestCfg>(restaurantID, parseInt(key), valueCast<TDArray>(steps)));
}

// With steps in chests 1 and 3 but none in chest 2, a search from 2 gives chest 3, so whoever
// walks through the chests does not stop at an empty one.
BuildingChestCfg* MainRestaurantCfg::getChestCfgFrom(int chestID) const {
    return findFrom(chests_, chestID,
                    [](const BuildingChestCfg* chest) { return chest->getTotalStep() > 0; });
}
