#include "engine/draw/NineSlice.h"

#include <algorithm>
#include <array>

namespace engine {
namespace {

constexpr float kMiddle = 4;  // points that stretch when no centre is given

// One axis of the picture: where its two cuts lie, and where they come to lie when it is drawn at another
// length.
struct Axis {
    float length, firstCut, secondCut;
    float drawnLength, firstDrawn, secondDrawn;

    Axis(float length, float start, float centre, float drawnLength)
        : length(length), drawnLength(drawnLength) {
        firstCut = std::clamp(start, 0.0f, length);
        secondCut = std::clamp(start + centre, firstCut, length);
        const float first = firstCut, last = length - secondCut;
        const float fit = first + last > drawnLength ? drawnLength / (first + last) : 1;
        firstDrawn = first * fit;
        secondDrawn = drawnLength - last * fit;
    }

    // Where a place of the picture is drawn.
    float draw(float place) const {
        const auto between = [place](float from, float to, float drawnFrom, float drawnTo) {
            return to > from ? drawnFrom + (place - from) / (to - from) * (drawnTo - drawnFrom) : drawnFrom;
        };
        if (place <= firstCut) return between(0, firstCut, 0, firstDrawn);
        if (place < secondCut) return between(firstCut, secondCut, firstDrawn, secondDrawn);
        return between(secondCut, length, secondDrawn, drawnLength);
    }

    // The lines of the mesh: the ends of the trimmed picture and the cuts between them.
    std::array<float, 4> lines(float start, float end) const {
        return {start, std::clamp(firstCut, start, end), std::clamp(secondCut, start, end), end};
    }
};

}  // namespace

NineSlice* NineSlice::create() { return engine::create<NineSlice>(); }

NineSlice* NineSlice::create(const Rect& centre, std::string_view file) {
    return createWith<NineSlice>([&](NineSlice& slice) { return slice.initWithFile(centre, file); });
}

NineSlice* NineSlice::createWithTexture(Texture* texture, const Rect& rect, const Rect& centre) {
    return createWith<NineSlice>(
        [&](NineSlice& slice) { return slice.initWithTexture(texture, rect, centre); });
}

NineSlice* NineSlice::createWithSpriteFrame(SpriteFrame* frame, const Rect& centre) {
    return createWith<NineSlice>([&](NineSlice& slice) { return slice.initWithSpriteFrame(frame, centre); });
}

NineSlice* NineSlice::createWithSpriteFrameName(std::string_view name, const Rect& centre) {
    return createWith<NineSlice>(
        [&](NineSlice& slice) { return slice.initWithSpriteFrameName(name, centre); });
}

bool NineSlice::initWithFile(const Rect& centre, std::string_view file) {
    centre_ = centre;
    return Sprite::initWithFile(file);
}

bool NineSlice::initWithTexture(Texture* texture, const Rect& rect, const Rect& centre) {
    centre_ = centre;
    return Sprite::initWithTexture(texture, rect);
}

bool NineSlice::initWithSpriteFrame(SpriteFrame* frame, const Rect& centre) {
    centre_ = centre;
    return Sprite::initWithSpriteFrame(frame);
}

bool NineSlice::initWithSpriteFrameName(std::string_view name, const Rect& centre) {
    centre_ = centre;
    return Sprite::initWithSpriteFrameName(name);
}

void NineSlice::setCentre(const Rect& centre) {
    centre_ = centre;
    markPictureChanged();
}

void NineSlice::setPreferredSize(const Size& size) {
    hasPreferredSize_ = true;
    setContentSize({std::max(size.width, 0.0f), std::max(size.height, 0.0f)});
}

void NineSlice::pictureChanged(Size size) {
    if (!hasPreferredSize_) setContentSize(size);
}

void NineSlice::buildMesh() const {
    const Size picture = getUntrimmedSize(), size = getContentSize();
    const Rect middle{(picture.width - kMiddle) / 2, (picture.height - kMiddle) / 2, kMiddle, kMiddle};
    const Rect centre = centre_ == Rect::zero ? middle : centre_;
    const Axis across(picture.width, centre.x, centre.width, size.width);
    const Axis down(picture.height, centre.y, centre.height, size.height);

    const Rect trimmed = getTrimmedRect();
    const float top = picture.height - trimmed.maxY();
    const auto columns = across.lines(trimmed.minX(), trimmed.maxX());
    const auto rows = down.lines(top, top + trimmed.height);

    mesh_.clear();
    for (const float y : rows) {
        for (const float x : columns) {
            const Vec2 drawn{across.draw(x), size.height - down.draw(y)};
            const Vec2 share{trimmed.width > 0 ? (x - trimmed.x) / trimmed.width : 0,
                             trimmed.height > 0 ? (y - top) / trimmed.height : 0};
            mesh_.push_back({{isFlippedX() ? size.width - drawn.x : drawn.x,
                              isFlippedY() ? size.height - drawn.y : drawn.y},
                             texCoordAt(share)});
        }
    }
    if (!triangles_.empty()) return;
    for (uint16_t row = 0; row < 3; ++row) {
        for (uint16_t column = 0; column < 3; ++column) {
            const auto corner = static_cast<uint16_t>(4 * row + column);
            for (const int step : {0, 1, 4, 4, 1, 5})
                triangles_.push_back(static_cast<uint16_t>(corner + step));
        }
    }
}

}  // namespace engine
