/*
 * Notes texture files in one list shared by all callers and drops them from the texture cache
 * together.
 */
#include "ui/ResourceManager.h"

#include <utility>
#include <vector>

#include "common/Lists.h"
#include "engine/draw/TextureCache.h"

namespace {

std::vector<std::string>& noted() {
    static std::vector<std::string> files;
    return files;
}

}  // namespace

void ResourceManager::loadWebpTextureFile(const std::string& file) {
    std::vector<std::string>& files = noted();
    addOnce(files, file);
}

void ResourceManager::unloadWebpTextureFiles() {
    // The exchange empties the list before the first removal, so a second call finds nothing left.
    for (const std::string& file : std::exchange(noted(), {})) removeTextureForKey(file);
}

void ResourceManager::removeTextureForKey(const std::string& file) {
    engine::TextureCache::shared().remove(file);
}
