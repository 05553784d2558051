/*
 * Packs painted glyphs into a few textures and remembers where each one lies. A lookup that misses
 * paints the glyph, reserves a place on a shelf of some page, writes the pixels there and stores
 * the spot under its look. When the last permitted page is full, pages and spots are dropped
 * together and the edition rises. The looks stored with the spots also serve to paint a texture
 * again when its content has to be refilled.
 */
#include "engine/text/GlyphAtlas.h"

#include <array>
#include <cmath>

#include "engine/base/Create.h"
#include "engine/base/Log.h"

namespace engine {
namespace {

// The first page is enough for most languages.
constexpr int kFirstSide = 1024, kSide = 2048;
// Three pages of 2048 x 2048 pixels with four bytes each take 48 MiB.
constexpr std::size_t kMostPages = 3;
constexpr int kLineBlocks = 8;  // width of the two blocks for lines

// Two blocks of 4 x 4 pixels in the upper left corner: sampled in the middle, they have no neighbours.
void writeLineBlocks(Texture& texture) {
    // The left block is 255 in all channels, the right one has alpha 0. Pixel 13 lies in column 5
    // of its row, so its alpha is cleared. The points kLinePixel and kLineOutlinePixel, 2 and 6,
    // are the middles of the two.
    std::array<uint8_t, kLineBlocks * 4 * 4> pixels;
    pixels.fill(255);
    for (std::size_t pixel = 0; pixel < pixels.size() / 4; ++pixel)
        if (pixel % kLineBlocks >= kLineBlocks / 2) pixels[pixel * 4 + 3] = 0;
    texture.write(0, 0, kLineBlocks, 4, pixels);
}

}  // namespace

GlyphAtlas& GlyphAtlas::shared() {
    static auto& atlas = *new GlyphAtlas;  // labels may outlive everything else
    return atlas;
}

std::size_t GlyphAtlas::HashLook::operator()(const GlyphLook& look) const {
    // Equality compares whole looks, so a collision costs time but does not mix up glyphs. The
    // shift is less than 64 units and fits into the six bits left free below the blur. The last
    // line folds the upper half into the lower, which hash tables tend to use.
    uint64_t hash = std::hash<const void*>()(look.face);
    for (const int64_t part : {int64_t(look.glyph), int64_t(look.size),
                               int64_t(look.outline) << 2 | look.bold << 1 | look.isUnderText,
                               int64_t(look.blur) << 6 | look.shift})
        hash = (hash ^ part) * 0x9E3779B97F4A7C15u;
    return hash ^ hash >> 32;
}

GlyphSpot GlyphAtlas::find(const GlyphLook& look) {
    if (const auto found = spots_.find(look); found != spots_.end()) return found->second;

    const GlyphPicture picture = paintGlyph(look);
    GlyphSpot spot{nullptr, picture.left, picture.top, picture.width, picture.height, {}};
    Vec2 corner;
    // No page means no shape or a picture too large for an empty page; the spot then keeps a null
    // texture.
    Page* const page = picture.isEmpty() ? nullptr : makeRoom(picture.width, picture.height, corner);
    if (page) {
        spot.texture = page->texture;
        spot.texture->write(static_cast<int>(corner.x), static_cast<int>(corner.y), picture.width,
                            picture.height, picture.pixels);
        // Stored as fractions of the side: x 512 on a page of 1024 becomes 0.5.
        const float side = spot.texture->getPixelsWide();
        spot.part = {corner / side,
                     Size{static_cast<float>(picture.width), static_cast<float>(picture.height)} / side};
    }
    // Stored only now, since makeRoom may start anew and empty the map. Spots without a texture
    // are stored too, so such glyphs are not painted at each lookup.
    spots_.emplace(look, spot);
    return spot;
}

Texture* GlyphAtlas::texture() {
    if (pages_.empty()) addPage();
    return pages_.back().texture;
}

std::size_t GlyphAtlas::byteCount() const {
    std::size_t bytes = 0;
    for (const Page& page : pages_)
        bytes += std::size_t(4) * page.texture->getPixelsWide() * page.texture->getPixelsHigh();
    return bytes;
}

// Pictures stand on shelves of about their height.
bool GlyphAtlas::reserve(Page& page, int width, int height, Vec2& corner) const {
    const int side = page.texture->getPixelsWide();
    Shelf* best = nullptr;
    // A picture 30 high accepts shelves from 30 to 44 high, and the lowest of them wins, which
    // wastes least. If none has room, a new shelf of 32 is opened, the height rounded up to a
    // multiple of 4.
    for (Shelf& shelf : page.shelves) {
        const bool fits =
            shelf.height >= height && shelf.height <= height + height / 3 + 4 && shelf.used + width <= side;
        if (fits && (!best || shelf.height < best->height)) best = &shelf;
    }
    if (!best) {
        const int shelfHeight = (height + 3) / 4 * 4;
        // Checked before anything is changed, so a refusal leaves the page as it was.
        if (page.bottom + shelfHeight > side || width > side) return false;
        page.shelves.push_back({page.bottom, shelfHeight, 0});
        page.bottom += shelfHeight;
        best = &page.shelves.back();
    }
    corner = {static_cast<float>(best->used), static_cast<float>(best->top)};
    best->used += width;
    return true;
}

GlyphAtlas::Page* GlyphAtlas::makeRoom(int width, int height, Vec2& corner) {
    if (pages_.empty()) addPage();
    // Older pages come first, so their gaps fill up before a new page is made.
    for (Page& page : pages_)
        if (reserve(page, width, height, corner)) return &page;

    if (pages_.size() == kMostPages) startAnew();
    addPage();
    // The pointer holds until the next addPage, which may move the pages.
    return reserve(pages_.back(), width, height, corner) ? &pages_.back() : nullptr;
}

void GlyphAtlas::addPage() {
    const auto texture = make<Texture>();
    // Only the first page of the first edition is small. An atlas that has been full once starts
    // with large pages.
    const int side = pages_.empty() && edition_ == 1 ? kFirstSide : kSide;
    if (!texture->init(side, side)) log("No room for glyphs on the graphics card");
    writeLineBlocks(*texture);
    texture->setRefill([this](Texture& empty) { refill(empty); });
    // The line blocks are entered as a shelf 4 high with 8 pixels used, so no glyph overwrites
    // them.
    pages_.push_back({texture, {{0, 4, kLineBlocks}}, 4});
}

// What was drawn in this frame still shows the old textures.
void GlyphAtlas::startAnew() {
    for (const Page& page : pages_) {
        // The spots of this texture are about to go, so it must no longer ask the atlas for its
        // content.
        page.texture->setRefill(nullptr);
        pooled(page.texture);
    }
    pages_.clear();
    spots_.clear();
    ++edition_;
}

void GlyphAtlas::refill(Texture& texture) {
    writeLineBlocks(texture);
    const float side = texture.getPixelsWide();
    for (const auto& [look, spot] : spots_) {
        // The same look gives a picture of the same size, so it fits its old place. The sides are
        // powers of two, so the fraction times the side gives back the exact pixel.
        if (spot.texture != &texture) continue;
        texture.write(std::lround(spot.part.x * side), std::lround(spot.part.y * side), spot.width,
                      spot.height, paintGlyph(look).pixels);
    }
}

}  // namespace engine
