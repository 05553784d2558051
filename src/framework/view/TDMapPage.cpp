#include "framework/view/TDMapPage.h"

#include <utility>

#include "engine/draw/TextureCache.h"
#include "framework/sprite/TDImageHelper.h"
#include "framework/view/TDMapLayer.h"
#include "framework/view/Tell.h"

namespace tandrel2d {

void TDMapPage::load() {
    unloaded_ = false;
    if (sprite_ || loading_) return;
    sprite_ = engine::Sprite::create(textureFile_);
    engine::TextureCache::shared().remove(textureFile_);  // the sprite alone holds it
}

void TDMapPage::loadAsync() {
    unloaded_ = false;
    if (sprite_ || loading_ || image_) return;
    loading_ = true;
    TDImageHelper::sharedInstance()->loadImageAsync(textureFile_, this,
                                                    [this](engine::Image* image) { didLoadImage(image); });
}

void TDMapPage::didLoadImage(engine::Image* image) {
    loading_ = false;
    if (unloaded_) return;
    image_ = image;
    tell(imageLoadedCallback, this);
}

void TDMapPage::cancelLoading() {
    if (std::exchange(loading_, false))
        TDImageHelper::sharedInstance()->unbindLoadImageAsync(textureFile_, this);
}

void TDMapPage::unload() {
    const engine::Ptr<TDMapPage> held = this;  // a pending load may hold the last reference
    unloaded_ = true;
    cancelLoading();
    if (sprite_) sprite_->removeFromParent();
    sprite_ = nullptr;
    image_ = nullptr;
}

bool TDMapPage::showInMap(TDMapLayer* map, engine::Size pageSize) {
    if (!map) return false;
    if (sprite_ && sprite_->getParent()) return true;
    if (!sprite_) {
        engine::Texture* texture = image_ ? engine::Texture::create(*image_) : nullptr;
        if (texture) {
            sprite_ = engine::Sprite::createWithTexture(texture);
            texture->refillFromFile(textureFile_);
        }
        if (!sprite_) {
            image_ = nullptr;  // it is loaded again when it comes near
            return false;
        }
    }
    sprite_->setScale(imageScale_);
    sprite_->setAnchorPoint({0.5f, 0});
    sprite_->setPosition(pageSize.width / 2, pageSize.height * pageIndex_);
    map->addChild(sprite_);
    return true;
}

void TDMapPage::createCache(const TDMapPage& other) {
    pageIndex_ = other.pageIndex_;
    loadFromCache(other);
}

bool TDMapPage::loadFromCache(const TDMapPage& other) {
    if (!other.sprite_ && !other.image_) return false;
    if (other.sprite_) sprite_ = other.sprite_;
    else image_ = other.image_;
    unloaded_ = false;
    return true;
}

}  // namespace tandrel2d
