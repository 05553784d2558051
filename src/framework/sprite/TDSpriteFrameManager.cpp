#include "framework/sprite/TDSpriteFrameManager.h"

#include <algorithm>

#include "engine/base/Create.h"
#include "engine/draw/FrameCache.h"
#include "engine/draw/TextureCache.h"

namespace tandrel2d {

TDSpriteFrameManager* TDSpriteFrameManager::sharedInstance() {
    static TDSpriteFrameManager* manager = new TDSpriteFrameManager;
    return manager;
}

void TDSpriteFrameManager::loadRes(const std::string& name, TDTextureFormat format, TDAssetPack* pack) {
    if (name.empty()) return;
    if (TDSpriteFrameRes* sheet = sheets_.find(name)) {
        sheet->retainRes();
        return;
    }
    const auto sheet = engine::make<TDSpriteFrameRes>(name, format, pack);
    sheet->addToCache();
    sheets_.insert(name, sheet->retainRes());
}

void TDSpriteFrameManager::unloadRes(const std::string& name) {
    TDSpriteFrameRes* sheet = sheets_.find(name);
    if (!sheet || sheet->releaseRes()->getResReference() > 0) return;
    sheet->removeFromCache();
    sheets_.erase(name);
}

void TDSpriteFrameManager::reloadAllRes() {
    for (const auto& [name, sheet] : sheets_) {
        sheet->removeFromCache();
        sheet->addToCache();
    }
}

std::string TDSpriteFrameManager::TDSpriteFrameRes::getFormatSuffix(TDTextureFormat format) {
    switch (format) {
        case kTexturePvr: return "pvr.ccz";
        case kTexturePng: return "png";
        case kTextureWebp: return "webp";
        default: return "";
    }
}

std::string TDSpriteFrameManager::TDSpriteFrameRes::file(const std::string& extension) const {
    const std::string name = name_ + "." + extension;
    return pack_ ? pack_->fullPathForFile(name) : name;
}

TDSpriteFrameManager::TDSpriteFrameRes* TDSpriteFrameManager::TDSpriteFrameRes::retainRes() {
    ++owners_;
    return this;
}

TDSpriteFrameManager::TDSpriteFrameRes* TDSpriteFrameManager::TDSpriteFrameRes::releaseRes() {
    --owners_;
    return this;
}

void TDSpriteFrameManager::TDSpriteFrameRes::addToCache() const {
    engine::FrameCache::shared().addFrames(getPlistFile());
}

void TDSpriteFrameManager::TDSpriteFrameRes::removeFromCache() const {
    engine::FrameCache::shared().removeFrames(getPlistFile());
    engine::TextureCache::shared().remove(getTextureFile());
}

TDSpriteFrameLoader::~TDSpriteFrameLoader() {
    for (const std::string& name : names_) TDSpriteFrameManager::unload(name);
}

void TDSpriteFrameLoader::load(const std::string& name, TDTextureFormat format, TDAssetPack* pack) {
    if (isLoaded(name)) return;
    TDSpriteFrameManager::load(name, format, pack);
    names_.push_back(name);
}

void TDSpriteFrameLoader::unload(const std::string& name) {
    if (std::erase(names_, name)) TDSpriteFrameManager::unload(name);
}

bool TDSpriteFrameLoader::isLoaded(const std::string& name) const {
    return std::ranges::find(names_, name) != names_.end();
}

}  // namespace tandrel2d
