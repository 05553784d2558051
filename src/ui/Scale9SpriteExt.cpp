/*
 * Makes nine-slice pictures from a file, a frame or a texture, with an empty one in place of a
 * picture that can't be had. The create methods pass their own initializer to orEmpty, which
 * handles the failure. createStretched and AlertBackground also work out the centre, the part that
 * stretches, and set the size.
 */
#include "ui/Scale9SpriteExt.h"

#include "common/Design.h"

using namespace engine;

namespace {

template <class Init>
Scale9SpriteExt* orEmpty(Init&& init) {
    return createWith<Scale9SpriteExt>([&](Scale9SpriteExt& sprite) {
        if (init(sprite)) return true;
        // The failed attempt may have left the centre of a picture that isn't there, so it is
        // cleared before the plain init.
        sprite.setCentre({});
        return sprite.init();
    });
}

constexpr float kMiddle = 4;  // points that stretch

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

Scale9SpriteExt* Scale9SpriteExt::createStretched(const std::string& frame, Size size) {
    // Created without a centre, because the centre depends on the frame's own size.
    Scale9SpriteExt* const sprite = createWithSpriteFrameName(frame);
    const Size own = sprite->getContentSize();
    // A frame of 100 by 60 points gets the centre {48, 28, 4, 4}, which leaves borders of 48 and
    // 28 points.
    sprite->setCentre({(own.width - kMiddle) / 2, (own.height - kMiddle) / 2, kMiddle, kMiddle});
    sprite->setPreferredSize(
        {size.width > 0 ? size.width : own.width, size.height > 0 ? size.height : own.height});
    return sprite;
}

AlertBackground* AlertBackground::createWithContentSize(const Size& size, Type type) {
    // These are design units and are converted below, while `size` is already in points.
    const Rect centre = type == 1 || type == 2 ? Rect{160, 160, 10, 10}
                        : type == 3            ? Rect{40, 75, 10, 10}
                                               : Rect{};
    const std::string name = "Common/AlertBackground_" + std::to_string(type) + ".png";
    return createWith<AlertBackground>([&](AlertBackground& background) {
        if (!background.initWithSpriteFrameName(name, design(centre)) && !background.init()) return false;
        background.setPreferredSize(size);
        return true;
    });
}
