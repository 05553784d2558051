#include "debug/Gallery.h"

std::vector<GalleryEntry> Gallery::store() { return {}; }
