/*
 * Draws a contact sheet for a skeleton and writes it as a PNG: a row for an animation in a skin,
 * with a column for each of three moments. A skeleton is read with its atlas and texture, then
 * posed at a moment, which gives the corners of its pictures in the skeleton's space. The corners
 * are first measured over the whole row and then drawn with one scale and centre, so that the
 * columns can be compared. The first skeleton that cannot be read or written ends the run with 1;
 * sheets written before it stay.
 */
#include <cairo.h>

#include <algorithm>
#include <cstdio>
#include <limits>

#include "compiler/art/ContactSheets.h"
#include "compiler/art/Picture.h"
#include "engine/skeleton/SkeletonPose.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

constexpr int kCell = 230;
constexpr float kMoments[] = {0.2f, 0.5f, 0.8f};  // of an animation's time
constexpr double kGround[] = {0.5, 0.42, 0.34};

// Starts inside out, so that the first point sets all four sides. With no point at all the width
// and height are negative and the centre is 0, which drawMoments survives by its lower bound of 1.
struct Extent {
    float left = std::numeric_limits<float>::max(), bottom = left, right = -left, top = -left;

    void add(engine::Vec2 point) {
        left = std::min(left, point.x), right = std::max(right, point.x);
        bottom = std::min(bottom, point.y), top = std::max(top, point.y);
    }
};

// Calls `use` for every picture of the pose with its corners in the skeleton's space.
template <class Use>
void forEachPicture(const engine::Skeleton& skeleton, const engine::SkeletonPose& pose, int skin, Use use) {
    // The order holds slot indices from back to front: a picture painted later covers the earlier
    // ones.
    for (const int index : pose.getOrder()) {
        const engine::SlotPose& slot = pose.getSlot(index);
        const engine::Skeleton::Picture* const picture = skeleton.getPicture(skin, slot.look);
        // Hidden pictures are left out of the measuring as well as the drawing, so they do not
        // make a row smaller.
        if (!picture || slot.color.a <= 0) continue;
        // A copy, because the skeleton's own corners must stay in the bone's space for the next
        // pose.
        std::array<engine::Vec2, 4> corners = picture->corners;
        for (engine::Vec2& corner : corners) corner = slot.bone->getTransform().apply(corner);
        use(*picture, corners, slot.color.a, skeleton.getData().slots[index].additive);
    }
}

// The matrix that brings three texture points to three places.
cairo_matrix_t matrixBetween(const std::array<engine::Vec2, 4>& from, const std::array<engine::Vec2, 4>& to) {
    // Makes the matrix that takes (0,0), (1,0) and (0,1) to points 0, 1 and 2. Undoing that of
    // `from` and then applying that of `to` leads from texture to skeleton. Point 3 is not read,
    // so it lands right where both shapes are parallelograms.
    const auto axes = [](const std::array<engine::Vec2, 4>& points) {
        const engine::Vec2 x = points[1] - points[0], y = points[2] - points[0];
        return cairo_matrix_t{x.x, x.y, y.x, y.y, points[0].x, points[0].y};
    };
    cairo_matrix_t inverse = axes(from), target = axes(to), result;
    // Texture points on one line have no inverse. The zeros make the result singular too, and
    // drawPose then skips the picture.
    if (cairo_matrix_invert(&inverse) != CAIRO_STATUS_SUCCESS) inverse = {0, 0, 0, 0, 0, 0};
    cairo_matrix_multiply(&result, &inverse, &target);
    return result;
}

void drawPose(cairo_t* context, cairo_surface_t* texture, const engine::Skeleton& skeleton,
              const engine::SkeletonPose& pose, int skin) {
    const int width = cairo_image_surface_get_width(texture),
              height = cairo_image_surface_get_height(texture);
    forEachPicture(skeleton, pose, skin,
                   [&](const auto& picture, const auto& corners, float alpha, bool additive) {
                       // Fractions of the texture become its pixels: 0.5 of a texture 256 wide is
                       // 128.
                       std::array<engine::Vec2, 4> pixels = picture.texCoords;
                       for (engine::Vec2& pixel : pixels) pixel = {pixel.x * width, pixel.y * height};
                       const cairo_matrix_t matrix = matrixBetween(pixels, corners);
                       // Inverting works in place, hence the copy. A singular matrix given to the
                       // context would put it into an error state, and nothing after it would be
                       // drawn.
                       cairo_matrix_t check = matrix;
                       if (cairo_matrix_invert(&check) != CAIRO_STATUS_SUCCESS) return;  // scaled to nothing
                       cairo_save(context);
                       // Corners 1 and 2 are both neighbours of 0, so 0, 1, 3, 2 goes round the
                       // edge, while 0, 1, 2, 3 would cross itself. The clip must come before the
                       // transform, since the corners are in skeleton units and the texture in
                       // pixels.
                       for (const int corner : {0, 1, 3, 2})
                           cairo_line_to(context, corners[corner].x, corners[corner].y);
                       cairo_clip(context);
                       cairo_transform(context, &matrix);
                       cairo_set_source_surface(context, texture, 0, 0);
                       if (additive) cairo_set_operator(context, CAIRO_OPERATOR_ADD);
                       cairo_paint_with_alpha(context, alpha);
                       cairo_restore(context);
                   });
}

void drawMoments(cairo_t* context, cairo_surface_t* texture, const engine::Skeleton& skeleton, int skin,
                 const engine::SkeletonAnimation& animation, int row) {
    engine::SkeletonPose pose(&skeleton);
    Extent extent;
    for (const float moment : kMoments) {
        pose.show(&animation, moment * animation.duration);
        forEachPicture(skeleton, pose, skin, [&](const auto&, const auto& corners, float, bool) {
            for (const engine::Vec2 corner : corners) extent.add(corner);
        });
    }
    // The longer side fills the cell: 460 units by 300 give 0.5. The bound of 1 keeps an empty or
    // tiny extent from dividing by zero or less.
    const double scale = kCell / std::max({extent.right - extent.left, extent.top - extent.bottom, 1.0f});
    for (int column = 0; const float moment : kMoments) {
        // Posed again, as the measuring left the pose at the last moment.
        pose.show(&animation, moment * animation.duration);
        cairo_save(context);
        cairo_rectangle(context, column * kCell, row * kCell, kCell - 4, kCell - 4);
        cairo_clip(context);
        // Points pass these calls from the last to the first: the extent's middle goes to the
        // origin, is scaled and turned over, because y grows upwards in skeletons and downwards in
        // images, and then goes to the middle of the cell.
        cairo_translate(context, (column + 0.5) * kCell, (row + 0.5) * kCell);
        cairo_scale(context, scale, -scale);
        cairo_translate(context, -(extent.left + extent.right) / 2, -(extent.top + extent.bottom) / 2);
        drawPose(context, texture, skeleton, pose, skin);
        cairo_restore(context);
        ++column;
    }
}

}  // namespace

int makeSkeletonSheets(const std::vector<fs::path>& skeletons, const fs::path& target) {
    // A copy, since replace_extension below changes it: from there on `file` names the atlas.
    for (fs::path file : skeletons) {
        std::string problem;
        const std::optional<engine::SkeletonData> data = engine::readSkeleton(readFile(file), problem);
        const std::optional<engine::Sheet> sheet =
            engine::readSheet(readFile(file.replace_extension(".atlas")), problem);
        if (!data || !sheet) {
            std::fprintf(stderr, "%s: %s\n", file.c_str(), problem.c_str());
            return 1;
        }
        engine::SkeletonAtlas atlas;
        atlas.init(*sheet, nullptr);
        engine::Skeleton skeleton;
        skeleton.init(&atlas, *data, 1);

        Picture pixels = fromFile(readFile(file.parent_path() / sheet->texture));
        // Cairo uses the pixels where they are, so `pixels` must outlive the surface.
        cairo_surface_t* const texture = cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(pixels.pixels.data()), CAIRO_FORMAT_ARGB32, pixels.width,
            pixels.height, pixels.width * 4);
        const int skins = static_cast<int>(data->skins.size());
        const int rows = skins * static_cast<int>(data->animations.size());
        // Two skins and three animations give six rows, a page of 690 by 1380. Without animations
        // one blank row remains, as a page needs some height.
        cairo_surface_t* const page = cairo_image_surface_create(
            CAIRO_FORMAT_ARGB32, kCell * std::size(kMoments), std::max(1, rows) * kCell);
        cairo_t* const context = cairo_create(page);
        cairo_set_source_rgb(context, kGround[0], kGround[1], kGround[2]);
        cairo_paint(context);
        // `row` runs on through both loops, which puts the skins of one animation under each
        // other.
        for (int row = 0; const engine::SkeletonAnimation& animation : skeleton.getData().animations)
            for (int skin = 0; skin < skins; ++skin)
                drawMoments(context, texture, skeleton, skin, animation, row++);
        const fs::path output = target / file.filename().replace_extension(".skel.png");
        // The result is kept until the cairo objects are freed, so that both ways out free them.
        const bool isWritten = cairo_surface_write_to_png(page, output.c_str()) == CAIRO_STATUS_SUCCESS;
        cairo_destroy(context);
        cairo_surface_destroy(page);
        cairo_surface_destroy(texture);
        if (!isWritten) {
            std::fprintf(stderr, "cannot write %s\n", output.c_str());
            return 1;
        }
    }
    return 0;
}

}  // namespace pack
