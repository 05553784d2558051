/*
 * Packs boxes by trying sheet widths in steps of 64 and keeping the result with the smallest area.
 * For each width packInto feeds the boxes, longest side first, to a fresh Skyline, which picks
 * each place greedily and never moves a box again. Places are stored under the box's own index, so
 * the sorting doesn't show in the result.
 */
#include "compiler/art/Packing.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace pack {
namespace {

// The upper edge of what is packed so far: neighbouring pieces, each as high as the boxes below it.
class Skyline {
public:
    explicit Skyline(int width) : width_(width), pieces_{{0, 0, width}} {}

    // The place where the box's far edge lies lowest.
    Place add(BoxSize box) {
        Place best;
        int lowest = std::numeric_limits<int>::max();
        for (const bool rotated : {false, true}) {
            const int width = rotated ? box.height : box.width, height = rotated ? box.width : box.height;
            for (std::size_t i = 0; i < pieces_.size(); ++i) {
                const int x = pieces_[i].x;
                // The pieces run from left to right, so all later ones stick out as well.
                if (x + width > width_) break;
                const int y = floorUnder(i, x + width);
                // Only a strictly lower edge wins, so ties go to the upright box and the leftmost
                // place. A box of 10 x 30 on an empty sheet 64 wide ends at 30 upright but at 10
                // on its side, and is turned.
                if (y + height >= lowest) continue;
                lowest = y + height;
                best = {x, y, rotated};
            }
        }
        // This y makes the packing higher than any usual side, so packBoxes drops this width; half
        // the maximum leaves room to add the box's height without overflow.
        if (lowest == std::numeric_limits<int>::max()) return {0, lowest / 2, false};  // wider than the sheet
        raise(best.x, best.x + (best.rotated ? box.height : box.width), lowest);
        return best;
    }

private:
    struct Piece {
        int x, y, width;
    };

    int floorUnder(std::size_t first, int right) const {
        int y = 0;
        for (std::size_t i = first; i < pieces_.size() && pieces_[i].x < right; ++i)
            y = std::max(y, pieces_[i].y);
        return y;
    }
    // Keeps the pieces sorted and without gaps. Raising 0 to 30 to y 10 turns {0, 0, 64} into {0,
    // 10, 30} and {30, 0, 34}; pieces wholly below the box vanish.
    void raise(int left, int right, int y) {
        std::vector<Piece> next;
        for (const Piece& piece : pieces_) {
            const int end = piece.x + piece.width;
            if (piece.x < left) next.push_back({piece.x, piece.y, std::min(end, left) - piece.x});
            if (piece.x <= left && left < end) next.push_back({left, y, right - left});
            if (end > right)
                next.push_back({std::max(piece.x, right), piece.y, end - std::max(piece.x, right)});
        }
        pieces_ = std::move(next);
    }

    int width_;
    std::vector<Piece> pieces_;
};

Packing packInto(const std::vector<BoxSize>& boxes, const std::vector<std::size_t>& order, int width) {
    Packing packing{width, 0, std::vector<Place>(boxes.size())};
    Skyline skyline(width);
    for (const std::size_t i : order) {
        const Place place = packing.places[i] = skyline.add(boxes[i]);
        packing.height =
            std::max(packing.height, place.y + (place.rotated ? boxes[i].width : boxes[i].height));
    }
    return packing;
}

}  // namespace

std::optional<Packing> packBoxes(const std::vector<BoxSize>& boxes, int side) {
    std::vector<std::size_t> order(boxes.size());
    std::iota(order.begin(), order.end(), 0u);
    std::ranges::stable_sort(order, [&](std::size_t a, std::size_t b) {
        return std::max(boxes[a].width, boxes[a].height) > std::max(boxes[b].width, boxes[b].height);
    });
    std::optional<Packing> best;
    const auto area = [](const Packing& packing) { return int64_t{packing.width} * packing.height; };
    for (int width = 64; width <= side; width += 64) {
        const Packing packing = packInto(boxes, order, width);
        // Equal areas keep the narrower sheet, which was tried first. A side below 64 tries no
        // width and gives none.
        if (packing.height <= side && (!best || area(packing) < area(*best))) best = packing;
    }
    return best;
}

}  // namespace pack
