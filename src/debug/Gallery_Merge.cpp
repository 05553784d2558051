#include "debug/Gallery.h"
#include "merge/iteminfo/CookHelpAlert.h"
#include "merge/store/CookingBoostInfoAlert.h"

std::vector<GalleryEntry> Gallery::merge() {
    return {
        {"CookHelp", CookHelpAlert::create},
        {"CookingBoostInfo", CookingBoostInfoAlert::create},
    };
}
