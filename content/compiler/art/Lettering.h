#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "compiler/font/FontLists.h"
#include "engine/text/FontFace.h"

namespace pack {

// Letters as outlines, so that pictures need no installed font.
class Lettering {
public:
    explicit Lettering(const Folders& folders);

    struct Line {
        std::string path;  // SVG path data, from x 0 on, the baseline at y 0
        double width = 0;
        double capHeight = 0;  // height of the digits and capitals
    };

    // `font` is a font of the game by its name, or a file below the packages' folder; `bend` bows the line
    // over so many degrees, its middle on top. An empty path for a missing font.
    Line line(std::string_view text, const std::string& font, double size, double spacing, double bend = 0);

private:
    using Faces = std::vector<engine::Ptr<engine::FontFace>>;

    const Faces& facesOf(const std::string& font);

    std::filesystem::path packages_;
    FontLists lists_;
    std::map<std::string, Faces> faces_;
};

}  // namespace pack
