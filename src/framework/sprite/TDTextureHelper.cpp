#include "framework/sprite/TDTextureHelper.h"

#include "engine/base/Create.h"
#include "engine/draw/TextureCache.h"
#include "engine/files/Files.h"

namespace tandrel2d {

using engine::TextureCache;

TDTextureHelper* TDTextureHelper::sharedInstance() {
    static TDTextureHelper* helper = new TDTextureHelper;
    return helper;
}

engine::Texture* TDTextureHelper::loadTexture(const std::string& file) {
    const engine::Ptr<engine::Texture> texture = TextureCache::shared().load(file);
    TextureCache::shared().remove(file);
    return engine::pooled(texture);
}

void TDTextureHelper::loadTextureAsync(const std::string& file, engine::Ref* target, Callback callback) {
    const std::string path = file.empty() ? file : engine::Files::shared().fullPath(file);
    if (path.empty()) {
        if (callback) callback(nullptr);
        return;
    }
    if (TDTextureLoader* loader = loaders_.find(path))
        return loader->addCallback(target, std::move(callback));
    const auto loader = engine::make<TDTextureLoader>(path);
    loader->addCallback(target, std::move(callback));
    loaders_.insert(path, loader);
    TextureCache::shared().loadAsync(
        path, [this, path](engine::Texture* texture) { didLoadTexture(path, texture); });
}

void TDTextureHelper::unbindLoadTextureAsync(const std::string& file, engine::Ref* target) {
    if (TDTextureLoader* loader = loaders_.find(engine::Files::shared().fullPath(file)))
        loader->removeCallback(target);
}

void TDTextureHelper::didLoadTexture(const std::string& path, engine::Texture* texture) {
    const engine::Ptr<engine::Texture> held = texture;
    TextureCache::shared().remove(path);
    const engine::Ptr<TDTextureLoader> loader = loaders_.find(path);
    loaders_.erase(path);
    if (loader) loader->callback(texture);
}

}  // namespace tandrel2d
