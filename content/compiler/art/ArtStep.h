#pragma once

#include <string>
#include <vector>

#include "compiler/art/Kit.h"

namespace pack {

constexpr int kLargestSheet = 2048;  // pixels; every phone's driver takes this

// An art class: pictures have design size x scale pixels.
struct ArtClass {
    const char* folder;
    double scale;
};
constexpr ArtClass kSmallArt{"720P", 1 / 2.25};
constexpr ArtClass kLargeArt{"1080P", 1 / 1.5};
constexpr ArtClass kBackgroundArt{"720P-R", 1 / 2.25};

// A picture that is ready to be drawn at any size.
struct Drawn {
    std::string name;
    double width = 0, height = 0;  // design units
    std::string svg;

    int pixelWidth(double scale) const;
    int pixelHeight(double scale) const;
};

// All pictures of one description: its name may stand for several, and "*x60" as a size measures the letters.
std::vector<Drawn> drawAll(Kit& kit, pugi::xml_node description);

// The XML files of a folder below `art/`, in the order of their names. Faults go to the build.
std::vector<std::unique_ptr<pugi::xml_document>> readArt(Build& build, const char* folder);

// One texture with a list of what lies where; `texture` is its file name in the list.
struct PackedSheet {
    std::string list;
    std::string texture;
};
PackedSheet packSheet(const std::vector<Drawn>& pictures, double scale, const std::string& texture,
                      std::string& problem);

// Packs the pictures into these two files of the pack; answers what went wrong, or nothing.
std::string writeSheet(const Build& build, const std::vector<Drawn>& pictures, double scale,
                       const std::string& list, const std::string& texture);

// All that decides about the pixels of these pictures.
std::string recipeOf(const std::vector<Drawn>& pictures);

void addSheets(Build& build, Kit& kit);
void addPictures(Build& build, Kit& kit);
void addSkeletons(Build& build, Kit& kit);
void addParticles(Build& build, Kit& kit);

}  // namespace pack
