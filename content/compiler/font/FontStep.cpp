/*
 * Adds a step for each font file that copies it unchanged into `Fonts/`, and writes the table from
 * the game's font names to files and faces. Problems in the lists fail the build but do not keep
 * the rest from being added.
 */
#include "compiler/Steps.h"
#include "compiler/font/FontLists.h"
#include "engine/files/PropertyList.h"

namespace fs = std::filesystem;

namespace pack {
namespace {

void addFont(Build& build, const std::string& name, const fs::path& source) {
    std::error_code missing;
    // With an error code a missing file is told as a failure of the build instead of an exception.
    const auto size = fs::file_size(source, missing);
    if (missing) return build.fail("font " + name + ": \"" + source.string() + "\" is not installed");
    const std::string output = "Fonts/" + name;
    build.add({output, source.string() + ' ' + std::to_string(size), {output}, [&build, output, source] {
                   return build.write(output, readFile(source));
               }});
}

}  // namespace

void addFonts(Build& build) {
    Problems problems;
    const FontLists lists = readFontLists(build.folders(), problems);
    for (const std::string& problem : problems) build.fail(problem);
    for (const auto& [name, source] : lists.files) addFont(build, name, source);

    engine::ValueMap table;
    for (const auto& [name, entries] : lists.fonts) {
        // Keeps the order of the entries, as the first font that has a letter draws it.
        engine::ValueList list;
        for (const auto& [file, face] : entries)
            list.push_back(engine::ValueMap{{"file", file}, {"face", face}});
        table[name] = list;
    }
    build.addFile("Fonts/fonts.plist", engine::propertyListText(table));
}

}  // namespace pack
