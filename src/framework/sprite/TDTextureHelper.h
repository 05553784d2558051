#pragma once

#include <functional>
#include <string>

#include "engine/base/Map.h"
#include "engine/draw/Texture.h"
#include "framework/sprite/TDLoadCallbacks.h"

namespace tandrel2d {

// Loads textures that only their receivers hold: the engine's cache lets go of them at once.
class TDTextureHelper {
public:
    using Callback = std::function<void(engine::Texture*)>;

    static TDTextureHelper* sharedInstance();

    engine::Texture* loadTexture(const std::string& file);  // null when there is none
    // Every caller is answered, with null when the file is missing or damaged. Requests for one file share
    // its texture.
    void loadTextureAsync(const std::string& file, engine::Ref* target, Callback callback);
    void unbindLoadTextureAsync(const std::string& file, engine::Ref* target);

    class TDTextureLoader : public TDLoadCallbacks<engine::Texture> {
    public:
        using TDLoadCallbacks::TDLoadCallbacks;
        void callback(engine::Texture* texture) { answer(texture); }
    };

private:
    void didLoadTexture(const std::string& path, engine::Texture* texture);

    engine::Map<std::string, TDTextureLoader*> loaders_;  // by full path
};

}  // namespace tandrel2d
