#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace pack {

// Letters as outlines, so that pictures need no installed font.
class Lettering {
public:
    explicit Lettering(std::filesystem::path packages);
    ~Lettering();

    struct Line {
        std::string path;  // SVG path data, from x 0 on, the baseline at y 0
        double width = 0;
        double capHeight = 0;  // height of the digits and capitals
    };

    // `font` is a file below the packages' folder; `bend` bows the line over so many degrees, its middle on
    // top. An empty path for a missing font.
    Line line(std::string_view text, const std::string& font, double size, double spacing, double bend = 0);

private:
    struct Face;

    Face* face(const std::string& font);

    std::filesystem::path packages_;
    std::map<std::string, std::unique_ptr<Face>> faces_;
};

}  // namespace pack
