#pragma once

#include <string>
#include <unordered_map>

#include "engine/base/Ref.h"

namespace tandrel2d {

// A folder of assets beside the app's own, laid out like them. Remembers what it has found.
class TDAssetPack : public engine::Ref {
public:
    const std::string& getAssetsPath() const { return assetsPath_; }
    void setAssetsPath(const std::string& path);

    std::string fullPathForFile(const std::string& name);  // empty when the pack has no such file
    std::string getPathForFilename(const std::string& name, const std::string& resolutionDirectory,
                                   const std::string& searchPath) const;

private:
    std::string assetsPath_;  // ends with a separator, unless it is empty
    std::unordered_map<std::string, std::string> found_;
};

}  // namespace tandrel2d
