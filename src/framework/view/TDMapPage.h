#pragma once

#include <functional>
#include <string>

#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"

namespace tandrel2d {

class TDMapLayer;

// One picture of a map's column. In memory it is a sprite, or pixels that wait to become one.
class TDMapPage : public engine::Ref {
public:
    TDMapPage() = default;
    TDMapPage(const std::string& file, int index, float scale)
        : pageIndex_(index), imageScale_(scale), textureFile_(file) {}

    std::function<void(TDMapPage*)> imageLoadedCallback;  // after loadAsync

    void load();
    void loadAsync();
    void didLoadImage(engine::Image* image);
    void cancelLoading();
    void unload();

    bool isLoaded() const { return !unloaded_ && (sprite_ || image_); }
    bool isLoading() const { return loading_; }
    bool isDisplayed() const { return !unloaded_ && sprite_ && sprite_->getParent(); }

    bool showInMap(TDMapLayer* map, engine::Size pageSize);
    void createCache(const TDMapPage& other);  // keeps the other page's picture and place
    bool loadFromCache(const TDMapPage& other);

    int getPageIndex() const { return pageIndex_; }  // 0 at the bottom
    const std::string& getTextureFile() const { return textureFile_; }

private:
    int pageIndex_ = 0;
    float imageScale_ = 1;
    std::string textureFile_;
    engine::Ptr<engine::Sprite> sprite_;
    engine::Ptr<engine::Image> image_;
    bool loading_ = false, unloaded_ = false;
};

}  // namespace tandrel2d
