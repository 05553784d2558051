/*
 * Turns the season of the pass into a theme, and the theme into the folder its pictures come from.
 * The forms without a season ask for the current one at each call.
 */
#include "ui/SeasonPassTheme.h"

#include <algorithm>

#include "common/Design.h"
#include "data/Current.h"
#include "data/events/SeasonPassData.h"
#include "ui/ResourceManager.h"

season::Theme season::theme() { return theme(current::seasonPass().getSeasonPassID()); }

season::Theme season::theme(SeasonPassID season) {
    switch (season) {
        case kSeasonPassOctober: return Halloween;
        case kSeasonPassNovember: return Thanksgiving;
        default: return Music;
    }
}

std::string seasonPassThemeName() { return seasonPassThemeName(current::seasonPass().getSeasonPassID()); }

std::string seasonPassThemeName(SeasonPassID season) {
    // Indexed by season::Theme, so the order must match the enum: Thanksgiving is 2, the third
    // name.
    static constexpr const char* kNames[] = {"Music", "Halloween", "Thanksgiving"};
    return kNames[season::theme(season)];
}

std::string seasonPassThemeFile(const std::string& picture) {
    return "LiveOps/SeasonPass/" + seasonPassThemeName() + "/" + picture + ".webp";
}

SpriteExt* seasonPassPoint() {
    const std::string file = seasonPassThemeFile("point");
    ResourceManager::loadWebpTextureFile(file);
    return SpriteExt::create(file);
}

SpriteExt* seasonPassPoint(float side) {
    SpriteExt* const icon = seasonPassPoint();
    const engine::Size size = icon->getContentSize();
    // The longer side decides: a 100 by 200 picture is divided by 200. The 1 prevents a division
    // by zero for an empty sprite.
    icon->setScale(design(side) / std::max({size.width, size.height, 1.0f}));
    return icon;
}
