#include "config/SoundEffects.h"

#include "engine/base/Text.h"

namespace {

constexpr struct {
    int effect;
    const char* file;
} kFiles[] = {
    {1, "button_click"},
    {2, "alert_show"},
    {3, "coins"},
    {4, "coins_fly"},
    {5, "bonus_life"},
    {6, "win_star"},
    {7, "reward"},
    {8, "new_record"},
    {9, "bonus_moves"},
    {11, "match_1"},
    {12, "match_2"},
    {13, "match_3"},
    {14, "match_4"},
    {15, "match_5"},
    {16, "match_6"},
    {21, "vfx/GREAT"},
    {22, "vfx/EXCELLENT"},
    {23, "vfx/AMAZING"},
    {24, "vfx/WONDERFUL"},
    {25, "vfx/FANTASTIC"},
    {26, "no_match"},
    {30, "effect_creation"},
    {31, "effect_clear_row"},
    {32, "effect_clear_bomb"},
    {33, "effect_clear_butterfly"},
    {34, "effect_clear_raninbow"},
    {35, "effect_clear_coloring"},
    {36, "effect_super_explode"},
    {37, "effect_rainbow_light"},
    {50, "clear_ice"},
    {51, "clear_chain"},
    {52, "clear_crate"},
    {53, "clear_grassplot"},
    {54, "clear_coconut"},
    {71, "game_success"},
    {72, "game_fail"},
    {80, "unlock_level"},
    {81, "final_blast"},
    {83, "level_completed"},
    {90, "item_swap"},
    {91, "show_reward"},
    {1012, "merge_board_full"},
    {1013, "merge_produce_item"},
    {1014, "merge_order_checked"},
    {1015, "merge_order_submit"},
    {1017, "building_unlock"},
    {1018, "building_upgrade"},
    {1019, "smash_pinata"},
    {1023, "count"},
    {1024, "count_updated"},
    {1025, "Board_cut"},
    {1026, "Board_stir"},
    {1027, "Grill"},
    {1028, "Blender"},
    {1029, "Pan"},
    {1030, "Oven"},
    {1031, "Pot"},
    {1032, "areaUnlock"},
    {1033, "move"},
    {1034, "click"},
    {1035, "cookdone"},
    {1036, "buildShine"},
    {1037, "restaurantChest"},
    {1038, "buildCompleted"},
    {1039, "restaurantUnlock"},
    {1040, "plate"},
    {1041, "upgrade"},
    {1042, "firemode_chef"},
    {1043, "firemode_fire"},
};

constexpr std::string_view kBuildPrefix = "restaurant_build_sfx_";
constexpr int kBuildSounds = 59;

// Some numbers of the row have no file, and one file has no leading zero.
std::string buildSoundFileName(int number) {
    if (number < 1 || number > kBuildSounds || number == 31 || number == 32 || number == 56) return {};
    const bool isPadded = number < 10 && number != 9;
    return std::string(kBuildPrefix) + (isPadded ? "0" : "") + engine::toText(number);
}

}  // namespace

std::string soundEffectFileName(SoundEffect effect) {
    if (effect >= kSoundMergeFirst && effect <= kSoundMergeLast)
        return "merge_merge_" + engine::toText(effect - kSoundMergeFirst + 1);
    if (effect > kSoundRestaurantBuild) return buildSoundFileName(effect - kSoundRestaurantBuild);
    for (const auto& [number, file] : kFiles)
        if (number == effect) return file;
    return {};
}

SoundEffect restaurantSoundEffect(std::string_view fileName) {
    if (!fileName.starts_with(kBuildPrefix)) return kSoundNone;
    const int number = engine::parseInt(fileName.substr(kBuildPrefix.size()));
    const bool isKnown = buildSoundFileName(number) == fileName;
    return isKnown ? static_cast<SoundEffect>(kSoundRestaurantBuild + number) : kSoundNone;
}
