/*
 * Looks a file up in a second asset folder by trying the app's own search and resolution folders
 * below it, in their order, and remembers each hit until the folder changes.
 */
#include "framework/sprite/TDAssetPack.h"

#include "engine/files/Files.h"

namespace tandrel2d {

using engine::Files;

void TDAssetPack::setAssetsPath(const std::string& path) {
    const std::string folder = path.empty() || path.ends_with('/') ? path : path + "/";
    // Setting the same folder again keeps the remembered paths, but an empty path clears them each
    // time.
    if (!folder.empty() && folder == assetsPath_) return;
    assetsPath_ = folder;
    found_.clear();
}

std::string TDAssetPack::fullPathForFile(const std::string& name) {
    if (Files::isAbsolute(name)) return name;
    if (const auto known = found_.find(name); known != found_.end()) return known->second;

    const Files& files = Files::shared();
    const std::string root = files.root();
    for (std::string folder : files.searchFolders()) {
        if (folder.starts_with(root)) folder.erase(0, root.size());
        for (const std::string& resolution : files.searchResolutionOrder())
            if (std::string path = getPathForFilename(name, resolution, folder); !path.empty())
                return found_[name] = path;
    }
    // Misses are not stored, so the next request searches again.
    return {};
}

std::string TDAssetPack::getPathForFilename(const std::string& name, const std::string& resolutionDirectory,
                                            const std::string& searchPath) const {
    // The resolution folder goes between the name's folder and the file: ui/a.png with hd/ is
    // looked for in ui/hd/.
    const std::size_t file = name.rfind('/') + 1;  // 0 without a folder
    return Files::shared().fullPathInFolder(
        name.substr(file), assetsPath_ + searchPath + name.substr(0, file) + resolutionDirectory);
}

}  // namespace tandrel2d
