#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The sprite-sheet format: one texture with many pictures, and a property list (`<name>.plist`) that says
// where they are. The content compiler writes it, the frame cache reads it, and this is its one description.
//
// The list is a dictionary with three entries:
//     texture   file name of the texture, which lies beside the list
//     size      "width height" of the texture in pixels
//     frames    a dictionary from a frame's name to the numbers of SheetFrame, in their order and parted by
//               blanks; `rotated` is 0 or 1
// Frame names are plain keys and hold any character, also "/" and blanks.

// All numbers are pixels, measured from the upper left corner.
struct SheetFrame {
    std::string name;
    int x = 0, y = 0;                   // place in the texture
    int width = 0, height = 0;          // trimmed size, as the picture is seen
    int left = 0, top = 0;              // where the trimmed picture lies in the whole one
    int fullWidth = 0, fullHeight = 0;  // untrimmed size
    bool rotated = false;  // lies in the texture turned clockwise, `height` wide and `width` high

    int textureWidth() const { return rotated ? height : width; }
    int textureHeight() const { return rotated ? width : height; }

    bool operator==(const SheetFrame&) const = default;
};

struct Sheet {
    std::string texture;
    int width = 0, height = 0;
    std::vector<SheetFrame> frames;

    bool operator==(const Sheet&) const = default;
};

std::string writeSheet(const Sheet& sheet);

// None for a damaged list; `problem` then says what is wrong with it. Every frame of the answer lies inside
// its texture and inside its whole picture.
std::optional<Sheet> readSheet(std::string_view list, std::string& problem);

}  // namespace engine
