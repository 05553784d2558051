/*
 * Makes one build step for each particle description, with a property list and the PNG it names as
 * outputs. The list and the SVG are made while the step is being added; the step itself only turns
 * the SVG into pixels and writes both files.
 */
#include "compiler/art/ArtStep.h"
#include "compiler/art/Picture.h"
#include "engine/base/Text.h"
#include "engine/files/PropertyList.h"

namespace pack {
namespace {

// "1 0.5 0 1" becomes a list, "{0,-50}" stays a text, all else is a number.
engine::Value toValue(std::string_view text) {
    if (text.starts_with('{')) return std::string(text);
    if (text.find(' ') == std::string_view::npos) return engine::parseDouble(text);
    engine::ValueList numbers;
    while (!text.empty()) {
        numbers.emplace_back(engine::parseDouble(text));
        // For the last number find() gives npos, so the minimum takes size - 1 and the whole rest
        // goes.
        text.remove_prefix(std::min(text.find(' '), text.size() - 1) + 1);
    }
    return numbers;
}

void addParticle(Build& build, Kit& kit, pugi::xml_node description) {
    const std::string name = description.attribute("name").value();
    const double side = description.attribute("picture").as_double(64);
    engine::ValueMap entries{{"texture", name + ".png"}};
    for (const pugi::xml_node entry : description.child("entries").children())
        entries[entry.name()] = toValue(entry.text().get());
    const std::string list = engine::propertyListText(entries);
    const Drawn picture{name, side, side, kit.draw(description.child("picture"), side, side)};
    const std::string output = "Particle/" + name;
    // The recipe holds both the drawing and the list, so a change to either changes it. The step
    // keeps copies of its texts but only a reference to `build`, which must outlive it.
    build.add({output,
               recipeOf({picture}) + list,
               {output + ".plist", output + ".png"},
               [=, &build]() -> std::string {
                   std::string problem;
                   const Picture pixels =
                       drawSvg(picture.svg, picture.pixelWidth(1), picture.pixelHeight(1), problem);
                   if (problem.empty()) problem = build.write(output + ".png", toPng(pixels));
                   // The list is written only once its picture is.
                   return problem.empty() ? build.write(output + ".plist", list) : problem;
               }});
}

}  // namespace

void addParticles(Build& build, Kit& kit) {
    for (const auto& file : readArt(build, "particles"))
        for (const pugi::xml_node description : file->child("art").children("particle"))
            addParticle(build, kit, description);
}

}  // namespace pack
