/*
 * Shows a picture, or a part of one, stretched to the node's size, as a rectangle or as a polygon.
 * The description of the picture is replaced as a whole by show(), while setters for flips,
 * texture and size change single values. They only mark the derived geometry as stale; refresh()
 * works it out when drawing or a question about the picture needs it. From then on the four
 * texture corners carry turning and flipping, so that points inside the picture need no special
 * cases.
 */
#include "engine/draw/Sprite.h"

#include "engine/draw/FrameCache.h"
#include "engine/draw/TextureCache.h"

namespace engine {

Sprite* Sprite::create() { return engine::create<Sprite>(); }

Sprite* Sprite::create(std::string_view file) {
    return createWith<Sprite>([&](Sprite& sprite) { return sprite.initWithFile(file); });
}

Sprite* Sprite::create(std::string_view file, const Rect& rect) {
    return createWith<Sprite>([&](Sprite& sprite) { return sprite.initWithFile(file, rect); });
}

Sprite* Sprite::create(const SpritePolygon& polygon) {
    return createWith<Sprite>([&](Sprite& sprite) { return sprite.initWithPolygon(polygon); });
}

Sprite* Sprite::createWithTexture(Texture* texture) {
    return createWith<Sprite>([&](Sprite& sprite) { return sprite.initWithTexture(texture); });
}

Sprite* Sprite::createWithTexture(Texture* texture, const Rect& rect, bool rotated) {
    return createWith<Sprite>([&](Sprite& sprite) { return sprite.initWithTexture(texture, rect, rotated); });
}

Sprite* Sprite::createWithSpriteFrame(SpriteFrame* frame) {
    return createWith<Sprite>([&](Sprite& sprite) { return sprite.initWithSpriteFrame(frame); });
}

Sprite* Sprite::createWithSpriteFrameName(std::string_view name) {
    return createWith<Sprite>([&](Sprite& sprite) { return sprite.initWithSpriteFrameName(name); });
}

Sprite::Sprite() { setAnchorPoint({0.5f, 0.5f}); }

bool Sprite::init() {
    if (!Node::init()) return false;
    // A sprite without a texture is valid; draw() returns at once until it gets one.
    show(nullptr, nullptr, {}, false, {}, {});
    return true;
}

bool Sprite::initWithFile(std::string_view file) {
    return initWithTexture(TextureCache::shared().load(file));
}

bool Sprite::initWithFile(std::string_view file, const Rect& rect) {
    return initWithTexture(TextureCache::shared().load(file), rect);
}

bool Sprite::initWithTexture(Texture* texture) {
    return texture && initWithTexture(texture, Rect(Vec2{}, texture->getContentSize()));
}

bool Sprite::initWithTexture(Texture* texture, const Rect& rect, bool rotated) {
    if (!texture || !Node::init()) return false;
    show(texture, nullptr, rect, rotated, {}, rect.size());
    return true;
}

bool Sprite::initWithPolygon(const SpritePolygon& polygon) {
    if (!initWithTexture(polygon.texture, polygon.rect)) return false;
    for (const uint16_t index : polygon.triangles)
        if (index >= polygon.corners.size()) return false;
    // These must be set after initWithTexture, because show() clears them. The indices were
    // checked first, so none points past the corners when the mesh is drawn.
    polygon_ = polygon.corners;
    triangles_ = polygon.triangles;
    return true;
}

bool Sprite::initWithSpriteFrame(SpriteFrame* frame) {
    if (!frame || !Node::init()) return false;
    setSpriteFrame(frame);
    return true;
}

bool Sprite::initWithSpriteFrameName(std::string_view name) {
    return initWithSpriteFrame(FrameCache::shared().find(name));
}

// Also drops the polygon, which belonged to the old picture: a polygon sprite that gets a new
// frame goes on as a rectangle.
void Sprite::show(Texture* texture, SpriteFrame* frame, const Rect& rect, bool rotated, Vec2 offset,
                  Size untrimmedSize) {
    texture_ = texture;
    frame_ = frame;
    rect_ = rect;
    rotated_ = rotated;
    offset_ = offset;
    untrimmedSize_ = untrimmedSize;
    polygon_.clear();
    mesh_.clear();
    triangles_.clear();
    stale_ = true;
    // Comes last, when all fields already describe the new picture.
    pictureChanged(untrimmedSize);
}

void Sprite::setSpriteFrame(SpriteFrame* frame) {
    if (!frame) return;
    show(frame->getTexture(), frame, frame->getRect(), frame->isRotated(), frame->getOffset(),
         frame->getOriginalSize());
}

void Sprite::setSpriteFrame(std::string_view name) {
    if (SpriteFrame* frame = FrameCache::shared().find(name)) setSpriteFrame(frame);
}

// A sprite made from a texture and a rectangle gets its frame only when somebody asks, and keeps
// it until the picture changes. Without a texture the answer is null.
SpriteFrame* Sprite::getSpriteFrame() const {
    if (!frame_ && texture_) frame_ = SpriteFrame::create(texture_, rect_, rotated_, offset_, untrimmedSize_);
    return frame_;
}

// Compares what the frame says and not the pointer, so it also holds for a sprite that was set up
// without a frame.
bool Sprite::isShowing(const SpriteFrame* frame) const {
    return frame && texture_ == frame->getTexture() && rect_ == frame->getRect() &&
           rotated_ == frame->isRotated() && offset_ == frame->getOffset();
}

// Rectangle, polygon and size stay as they are. The frame must go because it names the old
// texture, and the texture coordinates are stale because they are shares of the texture's size.
void Sprite::setTexture(Texture* texture) {
    texture_ = texture;
    frame_ = nullptr;
    stale_ = true;
}

void Sprite::setTextureRect(const Rect& rect, bool rotated, Size untrimmedSize) {
    show(texture_, nullptr, rect, rotated, {}, untrimmedSize);
}

void Sprite::setFlippedX(bool flipped) {
    flippedX_ = flipped;
    stale_ = true;
}

void Sprite::setFlippedY(bool flipped) {
    flippedY_ = flipped;
    stale_ = true;
}

void Sprite::setContentSize(const Size& size) {
    Node::setContentSize(size);
    stale_ = true;
}

// The offset leads from the middle of the whole picture to the middle of the trimmed one. With 100
// untrimmed, 60 trimmed and an offset of 10, x is 20 + 10 = 30, and the picture reaches from 30 to
// 90.
Rect Sprite::getTrimmedRect() const {
    return {(untrimmedSize_.width - rect_.width) / 2 + offset_.x,
            (untrimmedSize_.height - rect_.height) / 2 + offset_.y, rect_.width, rect_.height};
}

// `share` runs from 0 to 1 over the upright picture, from its upper left corner downwards. For a
// turned picture 30 wide and 50 high at (10, 20), share (0, 0) is (60, 20) in the texture and
// share (1, 0) is (60, 50). Needs a texture.
Vec2 Sprite::texCoordAt(Vec2 share) const {
    const Size whole = texture_->getContentSize();
    // A turned picture lies on its right side: its top edge runs down the right edge of its place in the
    // texture.
    const Vec2 place = rotated_
                           ? Vec2{rect_.x + (1 - share.y) * rect_.height, rect_.y + share.x * rect_.width}
                           : Vec2{rect_.x + share.x * rect_.width, rect_.y + share.y * rect_.height};
    return {place.x / whole.width, place.y / whole.height};
}

void Sprite::refresh() const {
    if (!stale_) return;
    // Cleared before the work and not after it: buildMesh() calls vertexAt(), which calls
    // refresh() again and would otherwise recurse without end.
    stale_ = false;
    const Size size = getContentSize();
    const float stretchX = untrimmedSize_.width > 0 ? size.width / untrimmedSize_.width : 0;
    const float stretchY = untrimmedSize_.height > 0 ? size.height / untrimmedSize_.height : 0;
    const Rect trimmed = getTrimmedRect();
    pictureRect_ = {trimmed.x * stretchX, trimmed.y * stretchY, trimmed.width * stretchX,
                    trimmed.height * stretchY};
    // Mirrors the place within the node, as trimming may be uneven: in a node 200 wide, a picture
    // from 60 to 180 moves to 20 to 140.
    if (flippedX_) pictureRect_.x = size.width - pictureRect_.maxX();
    if (flippedY_) pictureRect_.y = size.height - pictureRect_.maxY();
    if (!texture_) return;
    for (int corner = 0; corner < 4; ++corner) {
        // Bit 0 of the corner means right, bit 1 upper, which is the order addQuad wants. A flip
        // exchanges the texture's corners: flipped in x, the lower left one shows the picture's
        // lower right. Upper is share 0, because texture coordinates run downwards.
        const bool right = (corner & 1) != flippedX_, upper = (corner >> 1) != flippedY_;
        corners_[corner] = texCoordAt({right ? 1.0f : 0.0f, upper ? 0.0f : 1.0f});
    }
    // Needs corners_ and pictureRect_ in their final state.
    buildMesh();
}

// Polygon corners are measured from the lower left of the unstretched picture. The flip moves the
// points, and the exchanged corners_ move the texture with them: at width 40, x = 10 flipped goes
// to share 0.75, where the texture is still read at a quarter of the picture.
void Sprite::buildMesh() const {
    mesh_.clear();
    for (const Vec2 corner : polygon_) {
        Vec2 share{corner.x / rect_.width, corner.y / rect_.height};
        if (flippedX_) share.x = 1 - share.x;
        if (flippedY_) share.y = 1 - share.y;
        mesh_.push_back(vertexAt(
            {pictureRect_.x + share.x * pictureRect_.width, pictureRect_.y + share.y * pictureRect_.height}));
    }
}

const Rect& Sprite::getPictureRect() const {
    refresh();
    return pictureRect_;
}

// Three corners are enough, since the texture coordinates change evenly across the rectangle. A
// point outside it is continued beyond the picture's edge, and a rectangle without width or height
// counts as share 0. The vertex colour keeps its default; the tint is given when drawing.
Vertex Sprite::vertexAt(Vec2 nodePoint) const {
    refresh();
    const Rect& box = pictureRect_;
    const Vec2 share{box.width > 0 ? (nodePoint.x - box.x) / box.width : 0,
                     box.height > 0 ? (nodePoint.y - box.y) / box.height : 0};
    const Vec2 across = corners_[1] - corners_[0], up = corners_[2] - corners_[0];
    return {nodePoint, corners_[0] + across * share.x + up * share.y};
}

// Only the straight blend takes the colour unmultiplied; for the others alpha must already be in
// it.
Color4 Sprite::displayedTint() const {
    const Color4 color(getDisplayedColor(), getDisplayedOpacity());
    return getBlend() == Blend::straight ? color : premultiplied(color);
}

void Sprite::draw(Renderer& renderer, const Transform& transform, uint32_t flags) {
    if (!texture_) return;
    refresh();
    const Material material = materialFor(texture_);
    const Color4 tint = displayedTint();
    if (!mesh_.empty())
        return renderer.addTriangles(getGlobalZOrder(), material, transform, mesh_, triangles_, tint);

    const Rect& box = pictureRect_;
    // Such a program reads positions in the node's own points, so the transform is handed on and
    // not applied here.
    if (getProgram()->wantsLocalVertices()) {
        const Vertex corners[] = {{{box.minX(), box.minY()}, corners_[0]},
                                  {{box.maxX(), box.minY()}, corners_[1]},
                                  {{box.minX(), box.maxY()}, corners_[2]},
                                  {{box.maxX(), box.maxY()}, corners_[3]}};
        constexpr uint16_t triangles[] = {0, 1, 2, 2, 1, 3};
        return renderer.addTriangles(getGlobalZOrder(), material, transform, corners, triangles, tint);
    }
    // The transform is affine, so one transformed corner and two transformed edges give all four
    // corners.
    const Vec2 corner = transform.apply(box.origin());
    const Vec2 across{transform.a * box.width, transform.b * box.width};
    const Vec2 up{transform.c * box.height, transform.d * box.height};
    const std::span<Vertex, 4> vertices = renderer.addQuad(getGlobalZOrder(), material);
    vertices[0] = {corner, corners_[0], tint};
    vertices[1] = {corner + across, corners_[1], tint};
    vertices[2] = {corner + up, corners_[2], tint};
    vertices[3] = {corner + across + up, corners_[3], tint};
}

// The fan's points are in the node's space. They are cut from the picture's rectangle, even if the
// sprite has a polygon.
void Sprite::drawPart(Renderer& renderer, const Transform& transform, std::span<const Vec2> fan,
                      float globalZOrder) const {
    constexpr std::size_t kMostPoints = 8;
    // Eight points are what the arrays on the stack hold; other counts draw nothing.
    if (!texture_ || fan.size() < 3 || fan.size() > kMostPoints) return;
    Vertex vertices[kMostPoints];
    uint16_t triangles[3 * kMostPoints];
    std::size_t count = 0;
    for (std::size_t i = 0; i < fan.size(); ++i) {
        vertices[i] = vertexAt(fan[i]);
        // From the third point on, each point closes a triangle with the first and the one before
        // it: five points give (0, 1, 2), (0, 2, 3) and (0, 3, 4). This fills convex outlines.
        if (i < 2) continue;
        for (const std::size_t corner : {std::size_t(0), i - 1, i})
            triangles[count++] = static_cast<uint16_t>(corner);
    }
    renderer.addTriangles(globalZOrder, materialFor(texture_), transform, std::span(vertices, fan.size()),
                          std::span(triangles, count), displayedTint());
}

}  // namespace engine
