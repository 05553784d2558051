/*
 * Maps a resolution type to its screen measures and its definition through one table. A type packs
 * two indexes: the hundreds choose the row of a width, the remainder the column of a height, so
 * table order and enum values must change together. Numbers outside the scheme are measured as 480
 * x 854, while getDefinition() reports kDefinitionNone and getResolutions() gives an empty list.
 */
#include "framework/resolution/TDResolution.h"

#include "engine/base/Create.h"
#include "framework/resolution/TDResolutionManager.h"

namespace tandrel2d {
namespace {

constexpr int kAspects = 7;

// Heights are measured screens, not a formula.
struct Definition {
    int width;
    int heights[kAspects];
};
constexpr Definition kDefinitions[] = {
    {480, {640, 720, 800, 854, 960, 1039, 1152}},
    {720, {960, 1080, 1200, 1280, 1440, 1558, 1728}},
    {1080, {1440, 1620, 1800, 1920, 2160, 2338, 2592}},
    {1620, {2160, 2430, 2700, 2880, 3240, 3506, 3888}},
};

// The remainder check closes the gaps between the hundreds: 107 passes, 108 and 200 do not.
constexpr bool isValid(int type) {
    return type >= 1 && type <= 307 && type % 100 >= 1 && type % 100 <= kAspects;
}

}  // namespace

TDResolution* TDResolution::create(TDResolutionType type) { return engine::makePooled<TDResolution>(type); }

float TDResolution::getPortraitWidth(TDResolutionType type) { return getPortraitWidth(getDefinition(type)); }

float TDResolution::getPortraitHeight(TDResolutionType type) {
    if (!isValid(type)) type = kResolution480x854;
    // 203 gives row 2 and column 2, a height of 1800.
    return kDefinitions[type / 100].heights[type % 100 - 1];
}

float TDResolution::getPortraitWidth(TDDefinitionType definition) {
    // kDefinitionNone lands on row 0, so an unknown type is 480 wide.
    const bool known = definition >= kDefinition480 && definition <= kDefinition1620;
    return kDefinitions[known ? definition - 1 : 0].width;
}

engine::Size TDResolution::getSize(TDResolutionType type, bool forcePortrait) {
    const engine::Size size{getPortraitWidth(type), getPortraitHeight(type)};
    if (forcePortrait || !TDResolutionManager::isLandscapeOrientation()) return size;
    return {size.height, size.width};
}

std::string TDResolution::getDescription(TDResolutionType type) {
    // The casts drop the decimals std::to_string would print for a float.
    return std::to_string(static_cast<int>(getPortraitWidth(type))) + "x" +
           std::to_string(static_cast<int>(getPortraitHeight(type)));
}

TDDefinitionType TDResolution::getDefinition(TDResolutionType type) {
    return isValid(type) ? static_cast<TDDefinitionType>(type / 100 + 1) : kDefinitionNone;
}

std::vector<TDResolutionType> TDResolution::getResolutions(TDDefinitionType definition) {
    std::vector<TDResolutionType> types;
    if (definition < kDefinition480 || definition > kDefinition1620) return types;
    for (int aspect = 1; aspect <= kAspects; ++aspect)
        types.push_back(static_cast<TDResolutionType>((definition - 1) * 100 + aspect));
    return types;
}

}  // namespace tandrel2d
