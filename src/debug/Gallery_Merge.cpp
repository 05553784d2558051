#include "debug/Gallery.h"
#include "merge/CookHelpAlert.h"
#include "merge/CookingBoostInfoAlert.h"

std::vector<GalleryEntry> Gallery::merge() {
    return {
        {"CookHelp", CookHelpAlert::create},
        {"CookingBoostInfo", CookingBoostInfoAlert::create},
    };
}
