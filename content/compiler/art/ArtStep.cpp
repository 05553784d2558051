/*
 * Turns XML descriptions of drawings into goods of the build, as packed sheets of frames or as
 * single pictures. `drawAll` expands a description into `Drawn` pictures at once, and their names,
 * sizes and SVG text form the recipe. Pixels are made only inside the functions given to the
 * build, so unchanged art is never rendered again. For a sheet, `packSheet` renders, trims and
 * packs the frames, and `writeSheet` stores the texture and its list.
 */
#include "compiler/art/ArtStep.h"

#include <algorithm>
#include <cmath>

#include "compiler/Steps.h"
#include "compiler/art/Choices.h"
#include "compiler/art/Expression.h"
#include "compiler/art/Packing.h"
#include "compiler/art/Picture.h"
#include "engine/base/Text.h"
#include "engine/draw/SheetFormat.h"

namespace pack {
namespace {

// Part of every recipe: raise it when the same description gives other pixels than before.
constexpr std::string_view kVersion = "3";

// A frame's border pixels are repeated around it, so that neighbours never shine through.
constexpr int kEdge = 1;
constexpr int kGap = 1;

// The `digit` word of the kit draws letters this large, so frames of digits are as wide as their letter.
constexpr double kDigitSize = 1.05, kDigitEdge = 0.2;

// Walks one edge width beyond the trim on all sides and clamps the source position, which repeats
// the border pixels. The trim must be at least 1 by 1, or the bounds of the clamp would be
// reversed. A rotated frame is turned clockwise: in one 4 wide and 2 high, pixel (0, 0) lands at
// (1, 0) and pixel (3, 1) at (0, 3), so it fills 2 by 4.
void copyWithEdge(const Picture& from, const Trim& trim, Picture& to, const Place& place) {
    for (int y = -kEdge; y < trim.height + kEdge; ++y)
        for (int x = -kEdge; x < trim.width + kEdge; ++x) {
            const uint32_t pixel = from.at(trim.left + std::clamp(x, 0, trim.width - 1),
                                           trim.top + std::clamp(y, 0, trim.height - 1));
            if (place.rotated) to.at(place.x + kEdge + trim.height - 1 - y, place.y + kEdge + x) = pixel;
            else to.at(place.x + kEdge + x, place.y + kEdge + y) = pixel;
        }
}

void addSheet(Build& build, Kit& kit, pugi::xml_node description) {
    const std::string name = description.attribute("name").value();
    const std::string ending = description.attribute("texture").as_string("webp");
    std::vector<Drawn> pictures;
    for (const pugi::xml_node frame : description.children("frame"))
        std::ranges::move(drawAll(kit, frame), std::back_inserter(pictures));

    // One description gives two goods, the same pictures at the scale of each art class, and each
    // has its own list and texture.
    for (const ArtClass& art : {kSmallArt, kLargeArt}) {
        const std::string path = std::string(art.folder) + '/' + name;
        const std::string list = path + ".plist", texture = path + '.' + ending;
        // The function runs later, in `Build::run`, when these locals are gone, so it copies all
        // but the build itself.
        build.add({path, recipeOf(pictures), {list, texture}, [=, &build, scale = art.scale] {
                       return writeSheet(build, pictures, scale, list, texture);
                   }});
    }
}

void addPicture(Build& build, const Drawn& picture, const ArtClass& art, double scale) {
    const std::string output = std::string(art.folder) + '/' + picture.name;
    // The scale belongs to the recipe because the `pixels` attribute can change it while the SVG
    // stays the same.
    build.add({output, recipeOf({picture}) + numberText(scale), {output}, [=, &build]() -> std::string {
                   std::string problem;
                   const Picture pixels =
                       drawSvg(picture.svg, picture.pixelWidth(scale), picture.pixelHeight(scale), problem);
                   if (!problem.empty()) return problem;
                   // The name in the description carries the ending and so picks the format:
                   // anything but ".png" is written as WebP.
                   return build.write(output,
                                      output.ends_with(".png") ? toPng(pixels) : toBackgroundWebp(pixels));
               }});
}

}  // namespace

std::string recipeOf(const std::vector<Drawn>& pictures) {
    // No scale is included here. `addPicture` appends its own, but sheets do not, so a new scale
    // for them needs a new `kVersion`.
    std::string recipe(kVersion);
    for (const Drawn& picture : pictures)
        recipe +=
            picture.name + ' ' + numberText(picture.width) + ' ' + numberText(picture.height) + picture.svg;
    return recipe;
}

int Drawn::pixelWidth(double scale) const {
    // Keeps a thin picture from vanishing: 0.4 rounds to 0 and becomes 1.
    return std::max(1, static_cast<int>(std::lround(width * scale)));
}
int Drawn::pixelHeight(double scale) const {
    return std::max(1, static_cast<int>(std::lround(height * scale)));
}

std::vector<Drawn> drawAll(Kit& kit, pugi::xml_node description) {
    std::vector<Drawn> pictures;
    for (const Choice& choice : expandChoices(description.attribute("name").value())) {
        const std::string size = kit.fill(description.attribute("size").value(), choice.values);
        // In "120x80" the "x" is at 3, so the height is read from "80". Without an "x" the
        // position is the length of the text, and the bounds keep `substr` from throwing: the
        // height is then parsed from nothing.
        const std::size_t times = std::min(size.find('x'), size.size());
        const double height =
            engine::parseDouble(std::string_view(size).substr(std::min(times + 1, size.size())));
        double width = engine::parseDouble(size);
        // A size such as "*x80" takes its width from the letter, which the choice has to supply as
        // "a". At height 80 the letter is measured at size 84 and 16 is added: a letter 41.3 wide
        // gives 57.3, rounded up to 58.
        if (size.starts_with('*')) {
            const std::string font = kit.fill("$font.display", {});
            const double letter =
                kit.lettering().line(choice.values.at("a"), font, height * kDigitSize, 0).width;
            width = std::ceil(letter + height * kDigitEdge);
        }
        pictures.push_back({choice.name, width, height, kit.draw(description, width, height, choice.values)});
    }
    return pictures;
}

std::vector<std::unique_ptr<pugi::xml_document>> readArt(Build& build, const char* folder) {
    std::vector<std::filesystem::path> names;
    // With an error code, a folder that can't be opened yields no entries instead of an exception.
    std::error_code none;
    for (const auto& entry :
         std::filesystem::directory_iterator(build.folders().source / "art" / folder, none))
        names.push_back(entry.path());
    // Folders are listed in no particular order; sorting gives goods and messages the same order
    // on every machine.
    std::ranges::sort(names);
    // Nodes are only handles into their document, so callers keep this list alive while they read
    // from it.
    std::vector<std::unique_ptr<pugi::xml_document>> files;
    for (const std::filesystem::path& name : names) {
        files.push_back(std::make_unique<pugi::xml_document>());
        const pugi::xml_parse_result parsed = files.back()->load_file(name.c_str());
        if (!parsed) build.fail(name.string() + ": " + parsed.description());
    }
    return files;
}

PackedSheet packSheet(const std::vector<Drawn>& pictures, double scale, const std::string& texture,
                      std::string& problem) {
    std::vector<Picture> drawn;
    std::vector<Trim> trims;
    std::vector<BoxSize> boxes;
    // `problem` has to be empty on entry, as any text in it after a drawing counts as that
    // drawing's failure.
    for (const Drawn& picture : pictures) {
        drawn.push_back(drawSvg(picture.svg, picture.pixelWidth(scale), picture.pixelHeight(scale), problem));
        if (!problem.empty()) {
            problem = picture.name + ": " + problem;
            return {};
        }
        trims.push_back(trimOf(drawn.back()));
        // A box holds the trim, an edge on both sides and one gap: a trim of 10 by 6 needs 13 by
        // 9.
        boxes.push_back({trims.back().width + 2 * kEdge + kGap, trims.back().height + 2 * kEdge + kGap});
    }
    const std::optional<Packing> packing = packBoxes(boxes, kLargestSheet);
    if (!packing) {
        problem = "the pictures do not fit into one sheet";
        return {};
    }

    engine::Sheet sheet{texture, packing->width, packing->height, {}};
    Picture whole(packing->width, packing->height);
    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const Trim& trim = trims[i];
        const Place& place = packing->places[i];
        copyWithEdge(drawn[i], trim, whole, place);
        // The position skips the edge, so the repeated pixels lie outside the frame. Width and
        // height stay those of the upright trim even when the frame is rotated, and the full size
        // of the drawing is kept along with the trim's offset in it.
        sheet.frames.push_back({pictures[i].name, place.x + kEdge, place.y + kEdge, trim.width, trim.height,
                                trim.left, trim.top, drawn[i].width, drawn[i].height, place.rotated});
    }
    return {engine::writeSheet(sheet), texture.ends_with(".png") ? toPng(whole) : toSheetWebp(whole)};
}

std::string writeSheet(const Build& build, const std::vector<Drawn>& pictures, double scale,
                       const std::string& list, const std::string& texture) {
    std::string problem;
    // The list names its texture without the folder, so "a/b.webp" becomes "b.webp".
    const PackedSheet sheet = packSheet(pictures, scale, texture.substr(texture.rfind('/') + 1), problem);
    // The texture goes first, and the list is written only if that worked.
    if (problem.empty()) problem = build.write(texture, sheet.texture);
    return problem.empty() ? build.write(list, sheet.list) : problem;
}

void addSheets(Build& build, Kit& kit) {
    for (const auto& file : readArt(build, "sheets"))
        for (const pugi::xml_node sheet : file->child("art").children("sheet")) addSheet(build, kit, sheet);
}

void addPictures(Build& build, Kit& kit) {
    for (const auto& file : readArt(build, "pictures"))
        for (const pugi::xml_node description : file->child("art").children("picture"))
            for (const Drawn& picture : drawAll(kit, description)) {
                // Start screens scale their pictures by width themselves and say how many pixels they want.
                const double pixels = description.attribute("pixels").as_double();
                if (description.attribute("sharp").as_bool()) {
                    addPicture(build, picture, kSmallArt, kSmallArt.scale);
                    addPicture(build, picture, kLargeArt, kLargeArt.scale);
                } else {
                    // A wanted width in pixels is turned into a scale: 1080 pixels for a picture
                    // 360 wide give 3.
                    addPicture(build, picture, kBackgroundArt,
                               pixels > 0 ? pixels / picture.width : kBackgroundArt.scale);
                }
            }
}

void addArt(Build& build) {
    Kit kit(build.folders());
    addSheets(build, kit);
    addPictures(build, kit);
    addSkeletons(build, kit);
    addParticles(build, kit);
    // Comes last because the steps above add to the kit's problems as they draw. Passed on to the
    // build, they make `run` answer false.
    for (const std::string& problem : kit.problems()) build.fail(problem);
}

}  // namespace pack
