#include "ui/Scale9SpriteExt.h"

using namespace engine;

namespace {

template <class Init>
Scale9SpriteExt* orEmpty(Init&& init) {
    return createWith<Scale9SpriteExt>([&](Scale9SpriteExt& sprite) {
        if (init(sprite)) return true;
        sprite.setCentre({});
        return sprite.init();
    });
}

}  // namespace

Scale9SpriteExt* Scale9SpriteExt::createWithFile(const Rect& centre, const std::string& file) {
    return orEmpty([&](Scale9SpriteExt& sprite) { return sprite.initWithFile(centre, file); });
}

Scale9SpriteExt* Scale9SpriteExt::createWithSpriteFrameName(const std::string& name, const Rect& centre) {
    return orEmpty([&](Scale9SpriteExt& sprite) { return sprite.initWithSpriteFrameName(name, centre); });
}

Scale9SpriteExt* Scale9SpriteExt::createWithSpriteFrame(SpriteFrame* frame, const Rect& centre) {
    return orEmpty([&](Scale9SpriteExt& sprite) { return sprite.initWithSpriteFrame(frame, centre); });
}

Scale9SpriteExt* Scale9SpriteExt::createWithTexture(Texture* texture, const Rect& rect, const Rect& centre) {
    return orEmpty([&](Scale9SpriteExt& sprite) { return sprite.initWithTexture(texture, rect, centre); });
}
