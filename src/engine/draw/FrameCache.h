#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Map.h"
#include "engine/draw/SpriteFrame.h"

namespace engine {

// The pictures of all loaded sheets in one flat table. Who loads a sheet removes it; the frames that a sprite
// shows live on. Names are plain keys, never paths.
class FrameCache {
public:
    static FrameCache& shared();

    void addFrames(std::string_view list);     // of a sheet's property list; loads its texture
    void removeFrames(std::string_view list);  // the texture stays in its cache

    SpriteFrame* find(std::string_view name) const { return frames_.find(name); }  // null when missing

private:
    using Frames = std::vector<std::pair<std::string, Ptr<SpriteFrame>>>;

    Map<std::string, SpriteFrame*> frames_;
    std::unordered_map<std::string, Frames> sheets_;
};

}  // namespace engine
