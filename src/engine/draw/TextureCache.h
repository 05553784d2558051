#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Map.h"
#include "engine/draw/Texture.h"

namespace engine {

// Loads pictures and keeps them by the name under which they were asked for, until they are removed. Sprites
// hold their texture themselves, so it may be removed while it is shown.
class TextureCache {
public:
    static TextureCache& shared();

    Texture* load(std::string_view name);  // null when there is no such picture
    // The same for several that are needed at once: they are decoded side by side.
    void loadAll(std::span<const std::string> names);
    // Reads and decodes on another thread. The call comes on the game thread, later than this function
    // returns, with null when there is no such picture.
    void loadAsync(std::string_view name, std::function<void(Texture*)> call);

    Texture* find(std::string_view name) const;  // null when it is not loaded
    void remove(std::string_view name);
    void remove(const Texture* texture);

    // Of a file beside a picture that holds its alpha. Our formats have their own, so this changes nothing.
    void setAlphaFileSuffix(std::string_view) {}

private:
    class Loader;
    using Calls = std::vector<std::function<void(Texture*)>>;

    TextureCache();
    void forgetOldFolders();
    Texture* keep(std::string_view name, const Image& image, TextureFormat format);
    void finish(const std::string& name, const Image* image, TextureFormat format);

    Map<std::string, Texture*> textures_;
    std::unordered_map<std::string, Calls> waiting_;
    Loader& loader_;
    uint32_t folders_ = 0;  // the state of the search folders in which the names count
};

}  // namespace engine
