#pragma once

#include <unordered_map>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ptr.h"
#include "engine/draw/Texture.h"
#include "engine/text/GlyphPainter.h"

namespace engine {

// Where the picture of a glyph lies. Its texture lives at least until the end of the frame.
struct GlyphSpot {
    Texture* texture = nullptr;                    // null: nothing to draw
    int left = 0, top = 0, width = 0, height = 0;  // pixels, as in GlyphPicture
    Rect part;                                     // 0 to 1, from the upper left corner
};

// Keeps the pictures of all glyphs that are on screen, of every font and size, in as few textures as
// possible, so that neighbouring labels go out in one draw call. Glyphs come in when they are first drawn.
//
// A full atlas starts anew and changes its edition; whoever keeps spots of an older edition asks for them
// again.
class GlyphAtlas {
public:
    static GlyphAtlas& shared();
    GlyphAtlas() = default;

    GlyphSpot find(const GlyphLook& look);

    // Points of the textures for lines under and through text: full coverage, and the outline's alone.
    static constexpr float kLinePixel = 2, kLineOutlinePixel = 6;
    Texture* texture();  // the newest

    uint32_t edition() const { return edition_; }
    std::size_t byteCount() const;

private:
    struct Shelf {
        int top = 0, height = 0, used = 0;
    };
    struct Page {
        Ptr<Texture> texture;
        std::vector<Shelf> shelves;
        int bottom = 0;
    };
    struct HashLook {
        std::size_t operator()(const GlyphLook& look) const;
    };

    bool reserve(Page& page, int width, int height, Vec2& corner) const;
    Page* makeRoom(int width, int height, Vec2& corner);
    void addPage();
    void startAnew();
    void refill(Texture& texture);

    std::vector<Page> pages_;
    std::unordered_map<GlyphLook, GlyphSpot, HashLook> spots_;
    uint32_t edition_ = 1;
};

}  // namespace engine
