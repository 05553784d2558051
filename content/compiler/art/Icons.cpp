/*
 * Reads the icon set once and hands out single drawings as SVG text. Ids hold for a whole SVG
 * document, so each drawing gets a tag on its ids and on the references to them. Without it, two
 * icons in one picture could take each other's gradients.
 */
#include "compiler/art/Icons.h"

#include "framework/json/TDJson.h"

namespace pack {
namespace {

// Puts the tag behind every mark of `before` up to `end`: id="a" becomes id="a_7".
void tagNames(std::string& svg, std::string_view before, char end, std::string_view tag) {
    for (std::size_t at = svg.find(before); at != std::string::npos; at = svg.find(before, at)) {
        // The tag goes before the closing mark, and the search continues from there: url(#a)
        // becomes url(#a_7).
        at = svg.find(end, at + before.size());
        if (at == std::string::npos) return;
        svg.insert(at, tag);
    }
}

}  // namespace

Icons::Icons(const std::filesystem::path& packages) {
    const auto* const set = tandrel2d::TDJson::parseFile(packages / "@iconify-json/noto/icons.json");
    if (set) icons_ = set->newObjectForKey("icons");
}

std::string Icons::body(std::string_view name, std::string_view tag) const {
    // A set that could not be read acts like one without icons: the answer is empty.
    const auto icon = icons_ ? icons_->newObjectForKey(name) : nullptr;
    std::string svg = icon ? icon->getStringForKey("body") : "";
    tagNames(svg, "id=\"", '"', tag);
    tagNames(svg, "url(#", ')', tag);
    tagNames(svg, "href=\"#", '"', tag);
    return svg;
}

}  // namespace pack
