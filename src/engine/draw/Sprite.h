#pragma once

#include <string_view>
#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/draw/Shading.h"
#include "engine/draw/SpriteFrame.h"
#include "engine/scene/Node.h"

namespace engine {

// A part of a texture cut out along a polygon. Corners are points from the lower left of `rect`, three
// indices make a triangle.
struct SpritePolygon {
    Ptr<Texture> texture;
    Rect rect;  // in the texture, from its upper left corner
    std::vector<Vec2> corners;
    std::vector<uint16_t> triangles;
};

// A picture in the scene. The init functions answer false for a missing file, texture or frame; the same
// object can then be initialised again, also as an empty sprite, which has no size and draws nothing.
class Sprite : public Node, public Shading {
public:
    static Sprite* create();
    static Sprite* create(std::string_view file);
    static Sprite* create(std::string_view file, const Rect& rect);
    static Sprite* create(const SpritePolygon& polygon);
    static Sprite* createWithTexture(Texture* texture);
    static Sprite* createWithTexture(Texture* texture, const Rect& rect, bool rotated = false);
    static Sprite* createWithSpriteFrame(SpriteFrame* frame);
    static Sprite* createWithSpriteFrameName(std::string_view name);

    Sprite();
    bool init() override;
    bool initWithFile(std::string_view file);
    bool initWithFile(std::string_view file, const Rect& rect);
    bool initWithTexture(Texture* texture);
    bool initWithTexture(Texture* texture, const Rect& rect, bool rotated = false);
    bool initWithPolygon(const SpritePolygon& polygon);
    bool initWithSpriteFrame(SpriteFrame* frame);
    bool initWithSpriteFrameName(std::string_view name);

    // Changes picture and content size together. A missing name or frame keeps what is shown.
    void setSpriteFrame(SpriteFrame* frame);
    void setSpriteFrame(std::string_view name);
    SpriteFrame* getSpriteFrame() const;  // null for an empty sprite
    bool isShowing(const SpriteFrame* frame) const;

    // Texture and rectangle can be changed apart.
    Texture* getTexture() const { return texture_; }
    void setTexture(Texture* texture);
    void setTextureRect(const Rect& rect) { setTextureRect(rect, false, rect.size()); }
    void setTextureRect(const Rect& rect, bool rotated, Size untrimmedSize);

    // Mirrors the picture inside the content box.
    bool isFlippedX() const { return flippedX_; }
    bool isFlippedY() const { return flippedY_; }
    void setFlippedX(bool flipped);
    void setFlippedY(bool flipped);

    // A size other than the picture's own stretches it.
    void setContentSize(const Size& size) override;

    // For nodes that draw a part of the picture: where the trimmed picture lies in the content box, and the
    // drawing of a fan of triangles within it, around the first of the points.
    const Rect& getPictureRect() const;
    void drawPart(Renderer& renderer, const Transform& transform, std::span<const Vec2> fan,
                  float globalZOrder) const;

    void draw(Renderer& renderer, const Transform& transform, uint32_t flags) override;

protected:
    // The picture has changed; `size` is its untrimmed one.
    virtual void pictureChanged(Size size) { setContentSize(size); }
    void markPictureChanged() { stale_ = true; }
    Size getUntrimmedSize() const { return untrimmedSize_; }
    // Where the trimmed picture lies in the untrimmed one, from the lower left corner.
    Rect getTrimmedRect() const;
    // The place in the texture for a share of the trimmed picture, from its upper left corner.
    Vec2 texCoordAt(Vec2 share) const;
    // Fills `mesh_` and `triangles_` for pictures that are more than one rectangle. Called when they are
    // needed after a change.
    virtual void buildMesh() const;

    mutable std::vector<Vertex> mesh_;
    mutable std::vector<uint16_t> triangles_;

private:
    void show(Texture* texture, SpriteFrame* frame, const Rect& rect, bool rotated, Vec2 offset,
              Size untrimmedSize);
    void refresh() const;
    Vertex vertexAt(Vec2 nodePoint) const;
    Color4 displayedTint() const;

    Ptr<Texture> texture_;
    mutable Ptr<SpriteFrame> frame_;
    Rect rect_;
    bool rotated_ = false;
    Vec2 offset_;
    Size untrimmedSize_;
    bool flippedX_ = false, flippedY_ = false;
    std::vector<Vec2> polygon_;  // in the trimmed picture, from its lower left corner

    // Computed from the above when it is next needed.
    mutable bool stale_ = true;
    mutable Rect pictureRect_;
    mutable Vec2 corners_[4];  // of the texture: lower left, lower right, upper left, upper right
};

}  // namespace engine
