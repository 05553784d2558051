#include "compiler/art/Icons.h"

#include <rapidjson/document.h>

#include "compiler/Build.h"

namespace pack {
namespace {

// Puts the tag behind every mark of `before` up to `end`: id="a" becomes id="a_7".
void tagNames(std::string& svg, std::string_view before, char end, std::string_view tag) {
    for (std::size_t at = svg.find(before); at != std::string::npos; at = svg.find(before, at)) {
        at = svg.find(end, at + before.size());
        if (at == std::string::npos) return;
        svg.insert(at, tag);
    }
}

}  // namespace

Icons::Icons(const std::filesystem::path& packages) {
    std::string text = readFile(packages / "@iconify-json/noto/icons.json");
    rapidjson::Document document;
    document.ParseInsitu(text.data());
    if (!document.IsObject() || !document.HasMember("icons")) return;
    for (const auto& icon : document["icons"].GetObject())
        if (icon.value.IsObject() && icon.value.HasMember("body"))
            bodies_[icon.name.GetString()] = icon.value["body"].GetString();
}

std::string Icons::body(std::string_view name, std::string_view tag) const {
    const auto found = bodies_.find(std::string(name));
    if (found == bodies_.end()) return {};
    std::string svg = found->second;
    tagNames(svg, "id=\"", '"', tag);
    tagNames(svg, "url(#", ')', tag);
    tagNames(svg, "href=\"#", '"', tag);
    return svg;
}

}  // namespace pack
