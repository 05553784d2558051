#include "debug/Gallery.h"
#include "merge/CookingBoostInfoAlert.h"

std::vector<GalleryEntry> Gallery::merge() {
    return {
        {"CookingBoostInfo", CookingBoostInfoAlert::create},
    };
}
