/*
 * Makes pages for looking through a finished pack. It collects the files that match the filter,
 * cuts each sheet back into its frames, groups loose pictures by folder and lays every group out
 * with labels. A sheet's page is written while the files are walked, but loose pictures wait in a
 * map until all of them are known. Skeletons come last, and the answer for them is the answer of
 * the whole run. A failure before that ends the run with 1, and pages already written stay.
 */
#include "compiler/art/ContactSheets.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <map>

#include "compiler/art/Expression.h"
#include "compiler/art/Lettering.h"
#include "compiler/art/Picture.h"
#include "engine/draw/SheetFormat.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

constexpr int kPageWidth = 1800, kGap = 14, kLabelHeight = 16;
constexpr int kLargestShown = 600;  // backgrounds are shown smaller
constexpr uint32_t kGround = 0xffb9a58c;

struct Shown {
    std::string name;
    Picture picture;
};

// Each small pixel is the mean of a block of step x step pixels. A picture of 1920 x 1080 gets
// step 4 and becomes 480 x 270; pixels at the right and bottom edge that fill no whole block are
// dropped.
Picture shrink(const Picture& picture) {
    const int step = (std::max(picture.width, picture.height) + kLargestShown - 1) / kLargestShown;
    if (step <= 1) return picture;
    Picture small(picture.width / step, picture.height / step);
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x) {
            uint32_t sums[4] = {};
            // Walks the block row by row: i % step is the column in it, i / step the row.
            for (int i = 0; i < step * step; ++i)
                for (int channel = 0; channel < 4; ++channel)
                    sums[channel] +=
                        picture.at(x * step + i % step, y * step + i / step) >> channel * 8 & 255;
            for (int channel = 0; channel < 4; ++channel)
                small.at(x, y) |= sums[channel] / (step * step) << channel * 8;
        }
    return small;
}

// Puts the trimmed frame back at its place in the full picture. Width and height are those before
// turning. A rotated frame lies clockwise in the texture: with height 10, its pixel (0, 0) is at
// column frame.x + 9 and row frame.y.
Picture cutOut(const Picture& texture, const engine::SheetFrame& frame) {
    Picture picture(frame.fullWidth, frame.fullHeight);
    for (int y = 0; y < frame.height; ++y)
        for (int x = 0; x < frame.width; ++x)
            picture.at(frame.left + x, frame.top + y) =
                frame.rotated ? texture.at(frame.x + frame.height - 1 - y, frame.y + x)
                              : texture.at(frame.x + x, frame.y + y);
    return picture;
}

bool writePage(const fs::path& file, const std::vector<Shown>& pictures, Lettering& lettering) {
    const std::string font = "@fontsource/nunito/files/nunito-latin-900-normal.woff2";
    struct Position {
        int x, y;
    };
    // The places are worked out first, because the height of the page is known only after the last
    // row.
    std::vector<Position> positions;
    int x = kGap, y = kGap, rowHeight = 0;
    std::string labels;
    for (const Shown& shown : pictures) {
        // The label leaves out the first folder. Without a slash, find answers npos, and npos + 1
        // is 0, so the whole name stays.
        const Lettering::Line label =
            lettering.line(shown.name.substr(shown.name.find('/') + 1), font, 12, 0);
        const int width = std::max(shown.picture.width, static_cast<int>(label.width));
        // The test for x > kGap keeps a picture wider than the page from leaving an empty row
        // above it.
        if (x + width + kGap > kPageWidth && x > kGap) x = kGap, y += rowHeight + kGap, rowHeight = 0;
        positions.push_back({x, y});
        labels += "<path transform=\"translate(" + std::to_string(x) + ' ' +
                  std::to_string(y + shown.picture.height + kLabelHeight - 3) + ")\" d=\"" + label.path +
                  "\"/>";
        x += width + kGap;
        rowHeight = std::max(rowHeight, shown.picture.height + kLabelHeight);
    }
    Picture page(kPageWidth, y + rowHeight + kGap);
    std::ranges::fill(page.pixels, kGround);
    for (std::size_t i = 0; i < pictures.size(); ++i)
        layOver(page, pictures[i].picture, positions[i].x, positions[i].y);
    std::string problem;
    layOver(page,
            drawSvg("<svg xmlns=\"http://www.w3.org/2000/svg\">" + labels + "</svg>", page.width, page.height,
                    problem),
            0, 0);
    std::ofstream stream(file, std::ios::binary);
    // The flush makes a failed write show here and not when the stream closes unheard.
    if (stream << toPng(page) << std::flush) return true;
    std::fprintf(stderr, "cannot write %s\n", file.c_str());
    return false;
}

// Below the folder of its resolution, without its ending.
std::string nameOf(const fs::path& place) {
    // 1080P/menu/a.png becomes menu/a.
    return place.lexically_relative(*place.begin()).replace_extension();
}

// By their own names, and sheets also by those of their frames.
std::vector<fs::path> findPictures(const fs::path& assets, const std::string& filter) {
    const auto isMeant = [&](const fs::path& file) {
        // A list is read only when its own name does not match already. An empty filter matches
        // everything.
        return nameOf(file.lexically_relative(assets)).find(filter) != std::string::npos ||
               (file.extension() == ".plist" && readFile(file).find(filter) != std::string::npos);
    };
    std::vector<fs::path> found;
    for (const char* art : {"1080P", "720P-R"}) {
        if (!fs::exists(assets / art)) continue;
        for (const auto& entry : fs::recursive_directory_iterator(assets / art))
            if (entry.is_regular_file() && isMeant(entry.path())) found.push_back(entry.path());
    }
    return found;
}

std::vector<fs::path> findSkeletons(const fs::path& assets, const std::string& filter) {
    std::vector<fs::path> found;
    for (const auto& entry : fs::recursive_directory_iterator(assets))
        if (entry.path().extension() == ".skel" &&
            entry.path().filename().string().find(filter) != std::string::npos)
            found.push_back(entry.path());
    return found;
}

std::string pageName(std::string path) {
    std::ranges::replace(path, '/', '_');
    return path + ".png";
}

}  // namespace

int makeContactSheets(const Folders& folders, const fs::path& target, const std::string& filter) {
    const std::vector<fs::path> pictures = findPictures(folders.assets, filter);
    const std::vector<fs::path> skeletons = findSkeletons(folders.assets, filter);
    if (pictures.empty() && skeletons.empty()) {
        std::fprintf(stderr, "No picture of the pack is called %s\n", filter.c_str());
        return 1;
    }
    if (!makeFolder(target)) return 1;
    Lettering lettering(folders);
    std::map<std::string, std::vector<Shown>> loose;
    for (const fs::path& file : pictures) {
        const fs::path place = file.lexically_relative(folders.assets);
        const std::string art = *place.begin(), name = nameOf(place);
        if (file.extension() == ".plist") {
            std::string problem;
            const std::optional<engine::Sheet> sheet = engine::readSheet(readFile(file), problem);
            if (!sheet) {
                std::fprintf(stderr, "%s: %s\n", file.c_str(), problem.c_str());
                return 1;
            }
            const Picture texture = fromFile(readFile(file.parent_path() / sheet->texture));
            std::vector<Shown> frames;
            for (const engine::SheetFrame& frame : sheet->frames)
                frames.push_back({frame.name, cutOut(texture, frame)});
            if (!writePage(target / pageName(name), frames, lettering)) return 1;
        } else if (!fs::exists(fs::path(file).replace_extension(".plist"))) {
            // The group is the first folder below the resolution: menu/a of 1080P goes to
            // 1080P/menu, while a picture in no folder gets a group of its own. A picture beside a
            // list of the same name is left out, as the frames of that list show it.
            loose[art + '/' + name.substr(0, name.find('/'))].push_back(
                {name, shrink(fromFile(readFile(file)))});
        }
    }
    for (auto& [folder, shown] : loose) {
        // Directories are walked in no fixed order, so sorting keeps the pages alike from run to
        // run.
        std::ranges::sort(shown, {}, &Shown::name);
        if (!writePage(target / pageName(folder), shown, lettering)) return 1;
    }
    return makeSkeletonSheets(skeletons, target);
}

}  // namespace pack
