#include "debug/Gallery.h"
#include "merge/inventory/CookingBoostInfoAlert.h"
#include "merge/iteminfo/CookHelpAlert.h"

std::vector<GalleryEntry> Gallery::merge() {
    return {
        {"CookHelp", CookHelpAlert::create},
        {"CookingBoostInfo", CookingBoostInfoAlert::create},
    };
}
